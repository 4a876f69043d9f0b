namespace Quellor.Content;

/// <summary>The refinery: a long hall under a saw-tooth roof whose panes let the evening sun in.</summary>
public sealed partial class Zirodidez
{
    private const float HallWest = -24f, HallEast = 15f, HallSouth = 18f, HallNorth = 36f;
    private const float HallEaves = 9f;
    private const float Tooth = 7.8f;
    private const float ToothHeight = 2.5f;

    private void BuildHall()
    {
        _kit.Group("Refinery");
        _kit.House("Hall", (HallWest, HallEast), (HallSouth, HallNorth), HallEaves,
            "S 5@-14 h4, S 4@-3 h4, S 4@8 h4, N 4@-10 h4, N 3@8 h3.2, W 4@27 h4, E 4@26 h4", _kit.Palette.Sheet, roof: null);
        for (var x = HallWest; x < HallEast - 1f; x += Tooth) RoofTooth(x);
        BuildFrame();
        SaltPan((-18f, -10f), (24f, 27f), 0.9f);
        SaltPan((-2f, 4f), (29f, 32f), 0.9f);
        _kit.Boiler(new Vector3(11f, 0f, 32f), 2f, 4f);
        _kit.Gallery("Steel gallery", (HallWest + 0.3f, -12f), (32.5f, HallNorth - 0.3f), 3.6f, "S, E 32.5..34.2");
        _kit.Stairs("Steel stair", (-12f, -5.5f), (32.5f, 34.2f), 3.6f, towards: 270f, rails: "NS");
        _kit.Costly(new Vector3(-24f, 0.4f, 32f), new Vector3(-5.5f, 4.6f, 36f));
        _kit.Backdrop("Sign board", new MeshBuilder().Painted(Color.Hex("#27434c"), Color.Hex("#7f949a")).BevelBox(Vector3.Zero, new Vector3(10.9f, 1.5f, 0.08f), 0.02f).Build("Sign board"), _kit.Palette.Painted, new Vector3(8.65f, 6.5f, HallSouth - 0.05f), shadows: true);
        _kit.Sign("SALT REFINERY", new Vector3(8.65f, 6.5f, HallSouth - 0.11f), 0f, 0.94f, Color.Hex("#f0e4c6"));
        _kit.Park("Forklift", Vehicles.Forklift(), new Vector3(-20.6f, 0f, 30.4f), 62f, Vehicles.ForkliftSolids);
        _kit.Sign("2", new Vector3(HallWest - 0.05f, 6.3f, 27f), 90f, 2f, Color.Hex("#e9dcbc"));
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-20f, 22f), (-14f, 30f), (-4f, 22.5f), (2f, 27f), (10f, 22f), (8f, 31f)]) _kit.HangingLamp(new Vector3(x, 6.2f, z), HallEaves + ToothHeight * (1f - (x - HallWest) / Tooth % 1f));
    }

    /// <summary>A slope that falls to the east, with a row of panes on its high side.</summary>
    private void RoofTooth(float west)
    {
        var east = west + Tooth;
        Span<Vector2> slope = [new(west - 0.25f, HallEaves + ToothHeight), new(west - 0.25f, HallEaves + ToothHeight + 0.16f), new(east, HallEaves + 0.2f), new(east, HallEaves)];
        var slab = new MeshBuilder().Push(new Vector3(0f, 0f, HallSouth - 0.4f)).Extrude(slope, HallNorth - HallSouth + 0.8f).Pop();
        Piece.PlainRims(slab, _kit.Palette.Roof);
        var plate = slab.Build("Hall roof");
        var made = _kit.Put("Hall roof", plate, _kit.Palette.Roof, Vector3.Zero);
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (plate, true));

        var gables = new MeshBuilder();
        Span<Vector2> gable = [new(west, HallEaves), new(west, HallEaves + ToothHeight), new(east, HallEaves)];
        foreach (var z in (ReadOnlySpan<float>)[HallSouth, HallNorth - 0.3f]) gables.Push(new Vector3(0f, 0f, z)).Extrude(gable, 0.3f).Pop();
        var ends = gables.Build("Hall gable");
        _kit.Put("Hall gable", ends, _kit.Palette.Sheet, Vector3.Zero).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (ends, false));

        MeshBuilder bars = new() { Paint = Color.Hex("#5e6d70") }, panes = new();
        var field = 0;
        for (var z = HallSouth + 0.3f; z < HallNorth - 0.4f; z += 1.45f)
        {
            bars.Box(new Vector3(west, HallEaves + ToothHeight * 0.5f, z), new Vector3(0.1f, ToothHeight - 0.02f, 0.09f));
            // A third of the panes lie on the floor.
            if (field++ * 7 % 10 < 6) panes.Box(new Vector3(west, HallEaves + ToothHeight * 0.5f, z + 0.72f), new Vector3(0.02f, ToothHeight - 0.1f, 1.34f));
        }

        foreach (var y in (ReadOnlySpan<float>)[0.06f, ToothHeight * 0.5f, ToothHeight - 0.06f]) bars.Box(new Vector3(west, HallEaves + y, 27f), new Vector3(0.12f, 0.09f, 17.4f));
        _kit.Backdrop("Roof bars", bars.Build("Roof bars"), _kit.Palette.Painted, shadows: true);
        _kit.Backdrop("Roof panes", panes.Build("Roof panes"), Surfaces.Glass("#b7c4b4", 0.35f));
    }

    /// <summary>Posts and ties inside, buttresses outside.</summary>
    private void BuildFrame()
    {
        var frame = new Piece("Steel frame");
        frame.Shape.Painted(Color.Hex("#8d6f55"), Color.Hex("#c9ab8c"));
        for (var x = HallWest + Tooth; x < HallEast - 1f; x += Tooth)
        {
            foreach (var z in (ReadOnlySpan<float>)[22.4f, 28.4f]) frame.Bevelled(new Vector3(x - 0.16f, 0f, z - 0.16f), new Vector3(x + 0.16f, HallEaves, z + 0.16f), 0.03f);
            frame.Shape.BevelBox(new Vector3(x, HallEaves - 0.2f, 27f), new Vector3(0.26f, 0.4f, HallNorth - HallSouth - 0.6f), 0.03f);
        }

        foreach (var z in (ReadOnlySpan<float>)[22.4f, 28.4f]) frame.Shape.BevelBox(new Vector3(-4.5f, HallEaves - 0.55f, z), new Vector3(HallEast - HallWest - 0.6f, 0.28f, 0.2f), 0.03f);
        frame.Stand(_kit.Root, _kit.Palette.Painted);

        var outside = new Piece("Concrete buttress");
        outside.Shape.Painted(Color.White, new Color(0.96f, 0.96f, 0.96f));
        foreach (var (z, places) in (ReadOnlySpan<(float, float[])>)[(HallSouth - 0.15f, [-23.7f, -18.6f, -8.4f, 2.6f, 14.7f]), (HallNorth + 0.15f, [-23.7f, -16f, -4f, 2.4f, 14.7f])])
            foreach (var x in places)
            {
                Vector3 from = new(x - 0.28f, 0f, z - 0.17f), to = new(x + 0.28f, HallEaves - 0.4f, z + 0.17f);
                outside.Solid(from, to);
                MapKit.Pillar(outside.Shape, (from + to) * 0.5f, to - from, 0.05f);
            }

        outside.Stand(_kit.Root, _kit.Palette.Concrete);
    }
}
