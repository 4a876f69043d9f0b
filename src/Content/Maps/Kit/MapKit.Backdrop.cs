namespace Quellor.Content;

/// <summary>What is only looked at: the world beyond the edges, marks on the ground, wires.</summary>
internal sealed partial class MapKit
{
    /// <summary>Something far away, or something that nothing should ever bump into.</summary>
    public SceneObject Backdrop(string name, Mesh mesh, Material material, Vector3 at = default, float yaw = 0f, bool shadows = false)
    {
        var made = Put(name, mesh, material, at, yaw);
        made.Layer = GameLayers.NoQuery;
        if (!shadows) made.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        return made;
    }

    /// <summary>Painted lines on the ground, worn where wheels run. Each is given by its ends; a width, and metres of paint and gap for a broken one.</summary>
    public void Lines(string name, Color paint, float y, params ReadOnlySpan<(Vector2 From, Vector2 To, float Width, float Dash)> lines)
    {
        const float Step = 0.9f;
        var shape = new MeshBuilder();
        foreach (var (from, to, width, dash) in lines)
        {
            var along = Vector2.Normalize(to - from);
            var aside = new Vector2(along.Y, -along.X) * width * 0.5f;
            var length = Vector2.Distance(from, to);
            for (var at = 0f; at < length - 0.05f; at += Step)
            {
                if (dash > 0f && (int)(at / dash) % 2 == 1) continue;
                var wear = Noise.Layered((from.X + along.X * at) * 0.35f + 50f, (from.Y + along.Y * at) * 0.35f + 50f, 3);
                if (wear < 0.36f) continue;
                Vector2 a = from + along * at, b = from + along * Math.Min(at + Step, length);
                shape.Paint = paint.Times(0.6f + 0.5f * wear);
                shape.Quad(Flat(a - aside), Flat(b - aside), Flat(b + aside), Flat(a + aside), Vector3.UnitY);
            }
        }

        Backdrop(name, shape.Build(name), Palette.Marking);

        Vector3 Flat(Vector2 point) => new(point.X, y + 0.007f, point.Y);
    }

    /// <summary>Standing water with a ragged edge.</summary>
    public void Puddle(float x, float z, float radius, float y = 0f)
    {
        const int Sides = 18;
        var rim = new Vector3[Sides];
        for (var i = 0; i < Sides; i++)
        {
            var angle = i * MathF.Tau / Sides;
            var reach = radius * (0.55f + 0.8f * Noise.At(x + MathF.Cos(angle) * 1.3f + 90f, z + MathF.Sin(angle) * 1.3f + 90f));
            rim[i] = new Vector3(MathF.Cos(angle) * reach * 1.35f, 0f, MathF.Sin(angle) * reach);
        }

        var shape = new MeshBuilder();
        for (var i = 0; i < Sides; i++) shape.Triangle(Vector3.Zero, rim[i], rim[(i + 1) % Sides], Vector3.UnitY);
        Backdrop("Puddle", shape.Build("Puddle"), _puddle, new Vector3(x, y + 0.005f, z), _dice.Range(0f, 180f));
    }

    /// <summary>Salt that the wind has piled up along the foot of a wall.</summary>
    /// <param name="away">The side on which the wall stands not.</param>
    public void Drift(Vector2 from, Vector2 to, Vector2 away)
    {
        var shape = new MeshBuilder();
        var length = Vector2.Distance(from, to);
        var count = Math.Max(2, (int)(length / 1.1f));
        Vector3 lastFoot = default, lastTop = default;
        for (var i = 0; i <= count; i++)
        {
            var at = Vector2.Lerp(from, to, (float)i / count);
            var heap = i == 0 || i == count ? 0f : Math.Max(0f, Noise.Layered(at.X * 0.3f + 11f, at.Y * 0.3f + 70f, 2) - 0.3f) * 1.6f;
            var foot = at + away * (0.05f + heap * 1.1f);
            Vector3 low = new(foot.X, 0.004f, foot.Y), top = new(at.X, 0.004f + heap * 0.34f, at.Y);
            if (i > 0) shape.Quad(lastFoot, lastTop, top, low, new Vector3(away.X * 0.3f, 1f, away.Y * 0.3f).Direction());
            (lastFoot, lastTop) = (low, top);
        }

        Backdrop("Salt drift", shape.Build("Salt drift"), Palette.Salt);
    }

    /// <summary>A word on a wall. It is read by whoever looks along the yaw.</summary>
    public void Sign(string text, Vector3 at, float yaw, float height, Color paint)
    {
        var shape = new MeshBuilder { Paint = paint };
        shape.Append(Lettering.Word(text, height));
        Backdrop("Lettering", shape.Build(text), Palette.Painted, at, yaw);
    }

    private readonly Material _puddle = new("Puddle") { Color = Color.Hex("#3a4044"), Smoothness = 0.97f };
}
