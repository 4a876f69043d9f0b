using System.Globalization;

namespace Quellor.Content;

/// <summary>Railings. They stop players' feet and nothing else: soldiers know where ledges are, and bullets pass.</summary>
internal sealed partial class MapKit
{
    private const float RailHeight = 1.05f;

    /// <summary>A railing along the edges of a floor: "S, E 3..5 8..9" is one along the whole south side, and one along the east side with two gaps.</summary>
    public void Rails((float From, float To) x, (float From, float To) z, float floor, string sides)
    {
        const float Inset = 0.05f;
        foreach (var text in sides.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var side = words[0][0];
            var alongX = side is 'N' or 'S';
            var at = side switch { 'N' => z.To - Inset, 'S' => z.From + Inset, 'E' => x.To - Inset, 'W' => x.From + Inset, _ => throw new FormatException($"\"{text}\" names no side.") };
            var gaps = words.Skip(1).Select(word => word.Split("..")).Select(ends => (Number(ends[0]), Number(ends[1])));
            foreach (var (from, to) in Between(alongX ? x : z, gaps))
                Rail(alongX ? new Vector3(from, floor, at) : new Vector3(at, floor, from), alongX ? new Vector3(to, floor, at) : new Vector3(at, floor, to));
        }

        static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <summary>A railing between two points on the floor, level or along stairs.</summary>
    public void Rail(Vector3 from, Vector3 to)
    {
        var way = new Incline(from, to, 0.08f);
        var shape = new MeshBuilder().Painted(new Color(0.78f, 0.8f, 0.82f), Color.White);
        var length = way.Run;
        var posts = Math.Max(1, (int)MathF.Ceiling(length / 1.7f));
        for (var i = 0; i <= posts; i++)
        {
            var foot = Vector3.Lerp(from, to, (float)i / posts);
            shape.Cylinder(foot - new Vector3(0f, 0.03f, 0f), foot + Vector3.UnitY * RailHeight, 0.024f, 5, caps: false);
        }

        foreach (var (up, radius) in (ReadOnlySpan<(float, float)>)[(RailHeight, 0.03f), (RailHeight * 0.52f, 0.02f)])
            shape.Cylinder(from + Vector3.UnitY * up, to + Vector3.UnitY * up, radius, 6);
        Backdrop("Railing", shape.Build("Railing"), Palette.Steel, shadows: true);

        var stop = way.Slab(new MeshBuilder(), 0f, RailHeight).Build("Bar");
        var bar = new SceneObject("Bar", _group) { Layer = GameLayers.PlayerClip };
        bar.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (stop, true));
    }

    /// <summary>What is left of a stretch between its gaps.</summary>
    private static List<(float From, float To)> Between((float From, float To) run, IEnumerable<(float From, float To)> gaps)
    {
        var parts = new List<(float, float)>();
        var from = run.From;
        foreach (var gap in gaps.Order())
        {
            if (gap.From > from + 0.01f) parts.Add((from, Math.Min(gap.From, run.To)));
            from = Math.Max(from, gap.To);
        }

        if (run.To > from + 0.01f) parts.Add((from, run.To));
        return parts;
    }
}
