namespace Quellor.Content;

/// <summary>Roofs with a slope.</summary>
internal sealed partial class MapKit
{
    /// <summary>Two slopes over a house of these walls, and what closes them at both ends. One sees its rafters from inside.</summary>
    /// <param name="y">From the top of the walls to the ridge.</param>
    /// <param name="along">The axis of the ridge, 'x' or 'z'.</param>
    public void GableRoof(string name, (float From, float To) x, (float From, float To) z, Storey y, char along, Material roof, Material gables)
    {
        const float Over = 0.55f, Slab = 0.2f;
        var (run, span) = along == 'x' ? (x, z) : (z, x);
        float half = (span.To - span.From) * 0.5f, slope = y.Height / half, length = run.To - run.From;
        var turn = Look.Yaw(along == 'x' ? 90f : 0f);
        var foot = along == 'x' ? new Vector3(run.From, 0f, span.From + half) : new Vector3(span.From + half, 0f, run.From);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Span<Vector2> outline = [new(0f, y.Top), new(0f, y.Top + Slab), new(side * (half + Over), y.Floor + Slab - Over * slope), new(side * (half + Over), y.Floor - Over * slope)];
            var slab = new MeshBuilder { Paint = new Color(0.85f, 0.85f, 0.85f) }.Push(foot, turn).Push(new Vector3(0f, 0f, -Over)).Extrude(outline, length + Over * 2f).Pop().Pop();
            Piece.PlainRims(slab, roof);
            var plate = slab.Build(name + " roof");
            Put(name + " roof", plate, roof, Vector3.Zero).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (plate, true));
        }

        foreach (var end in (ReadOnlySpan<float>)[0f, length - WallThick])
        {
            var gable = new MeshBuilder().Push(foot, turn).Push(new Vector3(0f, 0f, end)).Extrude([new(-half, y.Floor), new(0f, y.Top), new(half, y.Floor)], WallThick).Pop().Pop().Build(name + " gable");
            Put(name + " gable", gable, gables, Vector3.Zero).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (gable, true));
        }

        var rafters = new MeshBuilder().Painted(Color.Hex("#5b4a3b"), Color.Hex("#8d7760")).Push(foot, turn);
        for (var at = 2.4f; at < length - 1f; at += 2.8f) rafters.BevelBox(new Vector3(0f, y.Floor - 0.12f, at), new Vector3(half * 2f - 0.62f, 0.2f, 0.16f), 0.02f).BevelBox(new Vector3(0f, (y.Floor + y.Top) * 0.5f, at), new Vector3(0.16f, y.Height + 0.08f, 0.16f), 0.02f);
        if (length > 3.5f) Backdrop(name + " rafters", rafters.Pop().Build(name + " rafters"), Palette.Painted, shadows: true);
    }

    /// <summary>Timber below a ceiling, from south to north; its grain runs along it.</summary>
    /// <param name="x">From the first to the last.</param>
    /// <param name="y">Their middle.</param>
    public void Beams((float From, float To) x, float apart, (float From, float To) z, float y, Color paint)
    {
        var shape = new MeshBuilder().Painted(paint, Color.White);
        for (var at = x.From; at < x.To; at += apart) shape.BevelBox(new Vector3(at, y, (z.From + z.To) * 0.5f), new Vector3(0.17f, 0.2f, z.To - z.From), 0.015f);
        shape.Lay(static (_, normal, old) => MathF.Abs(normal.Y) > 0.9f ? new Vector2(old.Y, old.X) : old);
        Backdrop("Ceiling beams", shape.Build("Ceiling beams"), Palette.Wood);
    }

    /// <summary>Steel below a flat roof, from wall to wall.</summary>
    /// <param name="y">From its lower edge to the roof.</param>
    /// <param name="along">The axis that each truss runs along, 'x' or 'z'.</param>
    /// <param name="at">Where each stands on the other axis.</param>
    public void Trusses((float From, float To) span, Storey y, char along, Color paint, params ReadOnlySpan<float> at)
    {
        const float Thick = 0.12f;
        var shape = new MeshBuilder().Painted(paint, Color.Lerp(paint, Color.White, 0.35f));
        var (length, high) = (span.To - span.From, y.Height - Thick);
        var fields = Math.Max(2, (int)MathF.Round(length / (high * 2f)) * 2);
        foreach (var place in at)
        {
            shape.Push(along == 'x' ? new Vector3(span.From, y.Floor + Thick * 0.5f, place) : new Vector3(place, y.Floor + Thick * 0.5f, span.From), Look.Yaw(along == 'x' ? 90f : 0f));
            foreach (var up in (ReadOnlySpan<float>)[0f, high]) shape.Box(new Vector3(0f, up, length * 0.5f), new Vector3(0.2f, Thick, length));
            for (var i = 0; i < fields; i++)
            {
                Vector3 from = new(0f, i % 2 * high, length * i / fields), to = new(0f, (i + 1) % 2 * high, length * (i + 1) / fields);
                shape.Push((from + to) * 0.5f, Look.Along(to - from)).Box(Vector3.Zero, new Vector3(0.08f, 0.08f, Vector3.Distance(from, to))).Pop();
            }

            shape.Pop();
        }

        Backdrop("Trusses", shape.Build("Trusses"), Palette.Painted, shadows: true);
    }

    /// <summary>Ice that hangs from an edge.</summary>
    public void Icicles(Vector3 from, Vector3 to, float longest = 0.7f)
    {
        var shape = new MeshBuilder();
        var length = Vector3.Distance(from, to);
        for (var at = _dice.Range(0f, 0.3f); at < length; at += _dice.Range(0.12f, 0.5f))
        {
            var foot = Vector3.Lerp(from, to, at / length);
            var down = longest * MathF.Pow(_dice.Range(0.2f, 1f), 2f) * (0.4f + 0.9f * Noise.At(at * 0.5f, foot.X + foot.Z));
            shape.Cylinder(foot, foot - new Vector3(0f, down, 0f), 0.02f + down * 0.045f, 3, 0.003f, caps: false);
        }

        Backdrop("Icicles", shape.Build("Icicles"), _ice);
    }

    private readonly Material _ice = new("Ice") { Color = Color.Hex("#c3dcea"), Smoothness = 0.9f };
}
