namespace Quellor.Content;

/// <summary>Fighters that never got off the ground.</summary>
public sealed partial class Redline
{
    private void BuildJets()
    {
        _kit.Group("Stands");
        Jet(new Vector3(33.5f, 0f, 3f), 0f);
        Jet(new Vector3(45.5f, 0f, -14f), 180f);
        Jet(new Vector3(-32f, 0f, -21f), 90f);
    }

    private void Jet(Vector3 at, float yaw)
    {
        var mesh = _jet ??= JetModel();
        // Hull, swept wings, fins, and the wheels that it stands on.
        _kit.PutSolid("Jet_Metal", mesh, _kit.Palette.Painted, at, yaw,
            new(new(-0.85f, 1f, -5.4f), new(0.85f, 2.1f, 5.2f)), new(new(-1.7f, 1.05f, -3.5f), new(1.7f, 1.4f, 0.3f)), new(new(-3.3f, 1.05f, -3.2f), new(3.3f, 1.4f, -0.8f)), new(new(-1.5f, 1.3f, -5.6f), new(1.5f, 3.4f, -3.6f)),
            new(new(-1.05f, 0f, -1.5f), new(-0.75f, 1f, -0.9f)), new(new(0.75f, 0f, -1.5f), new(1.05f, 1f, -0.9f)), new(new(-0.1f, 0f, 3.45f), new(0.1f, 1f, 3.95f)));
    }

    private Mesh? _jet;

    private static Mesh JetModel()
    {
        Color grey = Color.Hex("#87919a"), edge = Color.Hex("#c3ccd2"), belly = Color.Hex("#9aa3a8");
        var jet = new MeshBuilder().Painted(grey, edge);
        jet.Push(Vector3.Zero, scale: new Vector3(1f, 0.86f, 1f));
        jet.Loft([(new(0f, 1.62f, 6.1f), 0.03f), (new(0f, 1.66f, 5.1f), 0.26f), (new(0f, 1.74f, 3.6f), 0.48f), (new(0f, 1.8f, 1.6f), 0.62f), (new(0f, 1.76f, -2f), 0.66f), (new(0f, 1.74f, -4.6f), 0.5f)], 12).Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            jet.Painted(grey, edge).BevelBox(new Vector3(side * 0.62f, 1.36f, -0.9f), new Vector3(0.62f, 0.74f, 6f), 0.1f);
            // Red covers keep birds out of the intakes.
            jet.Painted(RedPaint, Color.Hex("#e08070")).BevelBox(new Vector3(side * 0.62f, 1.36f, 2.14f), new Vector3(0.56f, 0.66f, 0.14f), 0.03f);
            jet.Painted(Color.Hex("#3c4144")).Cylinder(new Vector3(side * 0.42f, 1.5f, -4.2f), new Vector3(side * 0.42f, 1.5f, -5.5f), 0.42f, 12, 0.34f);
            jet.Painted(Color.Hex("#141617")).Cylinder(new Vector3(side * 0.42f, 1.5f, -5.48f), new Vector3(side * 0.42f, 1.5f, -5.52f), 0.3f, 12);
            jet.Painted(grey, edge).Push(new Vector3(side * 0.8f, 1.32f, 0f), Look.Euler(90f, 0f));
            Span<Vector2> wing = [new(0f, 0.7f), new(side * 2.5f, -1.9f), new(side * 2.5f, -2.9f), new(0f, -3.5f)];
            if (side < 0f) wing.Reverse();
            jet.Extrude(wing, 0.13f, 0.03f).Pop();
            jet.Push(new Vector3(side * 0.6f, 1.4f, 0f), Look.Euler(90f, 0f));
            Span<Vector2> rudder = [new(0f, -4f), new(side * 1.5f, -5.3f), new(side * 1.5f, -5.9f), new(0f, -5.5f)];
            if (side < 0f) rudder.Reverse();
            jet.Extrude(rudder, 0.09f, 0.02f).Pop();
            // Fins lean outwards.
            jet.Push(new Vector3(side * 0.78f, 1.7f, 0f), Look.Euler(0f, -90f, 0f) * Look.Euler(side * -14f, 0f));
            jet.Extrude([new(-3f, 0f), new(-4.5f, 1.9f), new(-5.3f, 1.9f), new(-5.2f, 0f)], 0.09f, 0.02f);
            jet.Painted(RedPaint).Push(new Vector3(0f, 0f, -0.012f)).Extrude([new(-4.08f, 1.4f), new(-4.33f, 1.72f), new(-5.31f, 1.72f), new(-5.29f, 1.4f)], 0.114f).Pop().Pop();
            jet.Painted(Color.Hex("#c9cdce")).Cylinder(new Vector3(side * 0.9f, 0.3f, -1.2f), new Vector3(side * 0.7f, 1.2f, -1.2f), 0.06f, 6);
            jet.Painted(Color.Hex("#1b1c1d")).Cylinder(new Vector3(side * 0.82f, 0.32f, -1.2f), new Vector3(side * 1.02f, 0.32f, -1.2f), 0.32f, 12);
        }

        jet.Painted(Color.Hex("#c9cdce")).Cylinder(new Vector3(0f, 0.3f, 3.7f), new Vector3(0f, 1.3f, 3.6f), 0.05f, 6);
        jet.Painted(Color.Hex("#1b1c1d")).Cylinder(new Vector3(-0.08f, 0.26f, 3.7f), new Vector3(0.08f, 0.26f, 3.7f), 0.26f, 12);
        // The canopy leans forward, as the hull does below it.
        jet.Painted(Color.Hex("#2a3138"), Color.Hex("#5f7480")).Push(new Vector3(0f, 1.91f, 2.9f), Look.Euler(6f, 0f)).Ellipsoid(Vector3.Zero, new Vector3(0.36f, 0.48f, 1.15f), 12).Pop();
        jet.Painted(belly).Cylinder(new Vector3(0f, 1.39f, 6.05f), new Vector3(0f, 1.39f, 6.7f), 0.02f, 4);
        return jet.Occlude(0.35f, 0.45f, floor: 0f).Build("Jet");
    }
}
