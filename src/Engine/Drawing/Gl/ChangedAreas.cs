using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// Where a page differs from the picture before. Without a graphics processor each pixel of it is dear, and mostly only a choice moves. Canvases are
/// compared quad by quad: what both have in the same order looks the same wherever nothing else is.
/// </summary>
internal sealed class ChangedAreas
{
    /// <summary>How many quads that came or went in one place are still looked for; beyond, all that follow count as changed.</summary>
    private const int LongestJump = 64;

    /// <summary>Share of the picture that may be drawn for nothing rather than in another round.</summary>
    private const float Idle = 0.01f;

    /// <summary>Each costs another round over all canvases.</summary>
    private const int Most = 4;

    /// <summary>Forgotten with their canvases: each page that a player opens has new ones.</summary>
    private readonly ConditionalWeakTable<CanvasBatch, Page> _pages = [];

    private readonly List<Area> _areas = new(Most + 1);
    private Surface? _picture;
    private int _setting;
    private double _allAt = double.MinValue;

    private sealed class Page
    {
        public int Version = -1;
        public List<Quad> Quads = [], Before = [];
    }

    /// <summary>What a quad looks like, in short, and where.</summary>
    private readonly record struct Quad(ulong Look, Area Area);

    /// <summary>In shares of the picture's size, from its lower left corner.</summary>
    public readonly record struct Area(Vector2 Low, Vector2 High)
    {
        public static Area All { get; } = new(Vector2.Zero, Vector2.One);

        public float Size => (High.X - Low.X) * (High.Y - Low.Y);

        public Area With(Area other) => new(Vector2.Min(Low, other.Low), Vector2.Max(High, other.High));
    }

    /// <summary>The picture that is drawn now has nothing in common with the next one.</summary>
    public void Forget() => _allAt = double.MinValue;

    /// <summary>Asked once for each picture that only has canvases.</summary>
    /// <param name="picture">Holds the one before, if that was all canvases too.</param>
    public ReadOnlySpan<Area> Take(Surface picture)
    {
        var setting = new HashCode();
        _areas.Clear();
        foreach (var canvas in Canvas.Layered)
        {
            if (!canvas.Running || !canvas.IsLayer) continue;
            setting.Add((canvas.Id, canvas.Order));
            var page = _pages.GetOrCreateValue(canvas.Batch);
            if (page.Version == canvas.Batch.Version) continue;
            page.Version = canvas.Batch.Version;
            (page.Quads, page.Before) = (page.Before, page.Quads);
            Read(canvas.Batch, page.Quads);
            Compare(page.Before, page.Quads);
        }

        var now = Clock.RealTime;
        var known = now >= _allAt && now - _allAt < StillPicture.Longest && ReferenceEquals(picture, _picture) && setting.ToHashCode() == _setting;
        (_picture, _setting) = (picture, setting.ToHashCode());
        if (!known)
        {
            _allAt = now;
            _areas.Clear();
            _areas.Add(Area.All);
        }

        return CollectionsMarshal.AsSpan(_areas);
    }

    private static void Read(CanvasBatch canvas, List<Quad> quads)
    {
        quads.Clear();
        var vertices = canvas.Vertices;
        var toShare = Vector2.One / canvas.Size;
        foreach (ref readonly var draw in canvas.Draws)
            for (var i = draw.Start; i < draw.Start + draw.Count; i += 4)
            {
                var look = ((ulong)draw.Texture.Id << 1) | (uint)draw.Paint;
                var (low, high) = (vertices[i].Position, vertices[i].Position);
                foreach (ref readonly var vertex in vertices.Slice(i, 4))
                {
                    look = Mix(Mix(Mix(look, vertex.Position), vertex.Coordinate), vertex.Color);
                    (low, high) = (Vector2.Min(low, vertex.Position), Vector2.Max(high, vertex.Position));
                }

                quads.Add(new Quad(look, new Area(Vector2.Clamp(low * toShare, Vector2.Zero, Vector2.One), Vector2.Clamp(high * toShare, Vector2.Zero, Vector2.One))));
            }
    }

    private static ulong Mix(ulong look, Vector2 part) => Mix(look, (ulong)BitConverter.SingleToUInt32Bits(part.X) << 32 | BitConverter.SingleToUInt32Bits(part.Y));

    private static ulong Mix(ulong look, ulong part)
    {
        look = (look ^ part) * 0x9E3779B97F4A7C15;
        return look ^ look >> 29;
    }

    private void Compare(List<Quad> before, List<Quad> now)
    {
        var (i, j) = (0, 0);
        while (i < before.Count || j < now.Count)
        {
            if (i < before.Count && j < now.Count && before[i].Look == now[j].Look)
            {
                i++;
                j++;
                continue;
            }

            var (goneTo, newTo) = NextAlike(before, i, now, j);
            for (; i < goneTo; i++) Add(before[i].Area);
            for (; j < newTo; j++) Add(now[j].Area);
        }
    }

    /// <summary>Joins it with others where that adds little, and at last wherever it adds least.</summary>
    private void Add(Area area)
    {
        if (area.Size <= 0f) return;
        while (true)
        {
            var (best, least) = (-1, float.MaxValue);
            for (var i = 0; i < _areas.Count; i++)
                if (_areas[i].With(area).Size - _areas[i].Size - area.Size is var added && added < least) (best, least) = (i, added);
            if (best < 0 || (least > Idle && _areas.Count < Most)) break;
            area = area.With(_areas[best]);
            _areas.RemoveAt(best);
        }

        _areas.Add(area);
    }

    /// <summary>Where the two go on alike, after as few as possible that only one of them has.</summary>
    private static (int Before, int Now) NextAlike(List<Quad> before, int i, List<Quad> now, int j)
    {
        for (var apart = 1; apart <= LongestJump; apart++)
            for (var gone = Math.Max(0, apart - (now.Count - 1 - j)); gone <= apart && i + gone < before.Count; gone++)
                if (before[i + gone].Look == now[j + apart - gone].Look) return (i + gone, j + apart - gone);
        return (before.Count, now.Count);
    }
}
