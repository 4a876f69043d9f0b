namespace Quellor.Content;

/// <summary>Free-standing walls.</summary>
internal sealed partial class MapKit
{
    private const float WallThick = 0.3f;

    /// <summary>It runs along its longer side. Gaps are ranges on that axis.</summary>
    public SceneObject Wall(string name, (float From, float To) x, (float From, float To) z, Storey y, params ReadOnlySpan<Gap> gaps) => Wall(name, x, z, y, Palette.Wall, gaps);

    public SceneObject Wall(string name, (float From, float To) x, (float From, float To) z, Storey y, Material material, params ReadOnlySpan<Gap> gaps) => Wall(name, x, z, y, new WallLook(material), gaps);

    public SceneObject Wall(string name, (float From, float To) x, (float From, float To) z, Storey y, WallLook look, params ReadOnlySpan<Gap> gaps)
    {
        var alongX = x.To - x.From > z.To - z.From;
        var holes = new Hole[gaps.Length];
        var breaks = new List<(float, float)>();
        var openings = new List<(float From, float To)>();
        for (var i = 0; i < gaps.Length; i++)
        {
            var (from, to, heights) = gaps[i];
            holes[i] = alongX ? new Hole((from, to), z, heights) : new Hole(x, (from, to), heights);
            openings.Add((from, to));
            if ((heights?.Top ?? y.Top) >= y.Top - 0.01f) breaks.Add((from, to));
        }

        var piece = new Piece(name);
        piece.Block(new Vector3(x.From, y.Floor, z.From), new Vector3(x.To, y.Top, z.To), Cut(holes, y));
        piece.Shape.Painted(new Color(0.88f, 0.87f, 0.85f), Color.White);
        var across = alongX ? z : x;
        var wires = new List<(Vector3, Vector3, float)>();
        var wired = y.Height > look.WireAbove;
        foreach (var (from, to) in Between(alongX ? x : z, breaks))
        {
            if (look.Coping) Coping(piece.Shape, alongX, (from, to), across, y.Top);
            if (look.Posts) Posts(piece.Shape, alongX, (from, to), across, y, wired, openings, look.IsRibbed);
            if (!wired) continue;
            var aside = (across.From + across.To) * 0.5f;
            foreach (var up in (ReadOnlySpan<float>)[0.3f, 0.5f, 0.7f])
                wires.Add(alongX ? (new(from, y.Top + up, aside), new(to, y.Top + up, aside), 0f) : (new(aside, y.Top + up, from), new(aside, y.Top + up, to), 0f));
        }

        if (wires.Count > 0) Wires(0.014f, [.. wires]);
        Grime(piece.Shape, y);
        return piece.Stand(_group, look.Material);
    }

    /// <summary>Nothing to see, and only players feel it: shots, soldiers and what is thrown pass.</summary>
    public void Bar(Vector3 from, Vector3 to) => new Piece("Bar").Solid(from, to).Stand(_group).Layer = GameLayers.PlayerClip;

    /// <summary>Bars on all four sides of a map.</summary>
    public void KeepIn((float From, float To) x, (float From, float To) z, Storey y)
    {
        const float Thick = 0.3f;
        Group("Bars");
        Bar(new Vector3(x.From - Thick, y.Floor, z.From), new Vector3(x.From, y.Top, z.To));
        Bar(new Vector3(x.To, y.Floor, z.From), new Vector3(x.To + Thick, y.Top, z.To));
        Bar(new Vector3(x.From, y.Floor, z.From - Thick), new Vector3(x.To, y.Top, z.From));
        Bar(new Vector3(x.From, y.Floor, z.To), new Vector3(x.To, y.Top, z.To + Thick));
    }

    /// <summary>Cast in boards that stood upright: seams around it would bend at each of its edges. It is narrower than a board.</summary>
    public static void Pillar(MeshBuilder shape, Vector3 middle, Vector3 size, float bevel)
    {
        const float BetweenSeams = 0.3f;
        var pillar = new MeshBuilder().Painted(shape.Paint, shape.EdgePaint).BevelBox(middle, size, bevel);
        shape.Join(pillar.Lay((at, normal, old) => MathF.Abs(normal.Y) > 0.9f ? old : new Vector2(at.Y, BetweenSeams + Vector3.Dot(at - middle, Vector3.Cross(Vector3.UnitY, normal).Direction()))));
    }

    /// <summary>Posts between the fields of a wall, a little proud of it.</summary>
    private static void Posts(MeshBuilder shape, bool alongX, (float From, float To) run, (float From, float To) across, Storey y, bool wired, List<(float From, float To)> openings, bool ribbed)
    {
        const float Step = 5.6f;
        var aside = (across.From + across.To) * 0.5f;
        var count = Math.Max(1, (int)MathF.Round((run.To - run.From) / Step));
        for (var i = 0; i <= count; i++)
        {
            // They are proud of its ends and its top, too, which would flicker through them.
            var at = Maths.Lerp(run.From + 0.16f, run.To - 0.16f, (float)i / count);
            if (wired) shape.Box(Place(at, y.Top + 0.36f), Size(0.05f, 0.74f, 0.05f));
            if (openings.Exists(gap => at > gap.From - 0.2f && at < gap.To + 0.2f)) continue;
            Vector3 middle = Place(at, (y.Floor + y.Top) * 0.5f + 0.01f), size = Size(0.36f, y.Height + 0.02f, across.To - across.From + 0.13f);
            if (ribbed) shape.BevelBox(middle, size, 0.025f);
            else Pillar(shape, middle, size, 0.025f);
        }

        Vector3 Place(float along, float up) => alongX ? new Vector3(along, up, aside) : new Vector3(aside, up, along);

        Vector3 Size(float along, float tall, float thick) => alongX ? new Vector3(along, tall, thick) : new Vector3(thick, tall, along);
    }

    private static void Coping(MeshBuilder shape, bool alongX, (float From, float To) run, (float From, float To) across, float top)
    {
        float length = run.To - run.From + 0.08f, middle = (run.From + run.To) * 0.5f, aside = (across.From + across.To) * 0.5f, width = across.To - across.From + 0.12f;
        shape.BevelBox(
            alongX ? new Vector3(middle, top + 0.03f, aside) : new Vector3(aside, top + 0.03f, middle),
            alongX ? new Vector3(length, 0.12f, width) : new Vector3(width, 0.12f, length), 0.025f);
    }
}
