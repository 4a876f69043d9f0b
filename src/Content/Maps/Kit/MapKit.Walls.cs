namespace Quellor.Content;

/// <summary>Walls with openings, and houses of them.</summary>
internal sealed partial class MapKit
{
    private const float FrameWide = 0.09f;

    /// <summary>Higher walls carry barbed wire.</summary>
    private const float Barbed = 3.5f;

    /// <summary>A free-standing wall; it runs along its longer side. Gaps are ranges on that axis.</summary>
    public SceneObject Wall(string name, (float From, float To) x, (float From, float To) z, float height, params ReadOnlySpan<(float From, float To)> gaps)
    {
        var piece = new Piece(name);
        var alongX = x.To - x.From > z.To - z.From;
        var run = alongX ? x : z;
        var openings = Opening.Gaps(gaps, height);
        Run(piece, alongX, run, alongX ? z : x, 0f, height, openings);
        piece.Shape.Painted(new Color(0.88f, 0.87f, 0.85f), Color.White);
        var wires = new List<(Vector3, Vector3, float)>();
        foreach (var (from, to) in Between(run, openings))
        {
            Coping(piece, alongX, (from, to), alongX ? z : x, height);
            Posts(piece.Shape, alongX, (from, to), alongX ? z : x, height);
            if (height > Barbed)
                foreach (var up in (ReadOnlySpan<float>)[0.3f, 0.5f, 0.7f])
                    wires.Add(alongX ? (new(from, height + up, (z.From + z.To) * 0.5f), new(to, height + up, (z.From + z.To) * 0.5f), 0f)
                        : (new((x.From + x.To) * 0.5f, height + up, from), new((x.From + x.To) * 0.5f, height + up, to), 0f));
        }

        if (wires.Count > 0) Wires(0.014f, [.. wires]);
        Weather(piece.Shape, 0f, height);
        return piece.Stand(_group, Palette.Concrete);
    }

    /// <summary>Nothing to see, and only players feel it: shots, soldiers and what is thrown pass.</summary>
    public void Bar(Vector3 from, Vector3 to) => new Piece("Bar").Solid(from, to).Stand(_group).Layer = GameLayers.PlayerClip;

    /// <summary>Four walls and a flat roof. Openings as <see cref="Opening.Read"/> knows them.</summary>
    /// <param name="roof">Null leaves it open.</param>
    public void House(string name, (float From, float To) x, (float From, float To) z, float height, string openings, Material walls, Material? roof)
    {
        var holes = Opening.Read(openings);
        var frames = new Piece(name + " trim");
        foreach (var (side, alongX, run, across) in (ReadOnlySpan<(char, bool, (float, float), (float, float))>)
                 [
                     ('S', true, x, (z.From, z.From + WallThick)), ('N', true, x, (z.To - WallThick, z.To)),
                     ('W', false, (z.From + WallThick, z.To - WallThick), (x.From, x.From + WallThick)),
                     ('E', false, (z.From + WallThick, z.To - WallThick), (x.To - WallThick, x.To)),
                 ])
        {
            var piece = new Piece($"{name} wall {side}");
            Opening[] own = [.. holes.Where(hole => hole.Side == side)];
            Run(piece, alongX, run, across, 0f, height, own);
            Weather(piece.Shape, 0f, height);
            piece.Stand(_group, walls);
            foreach (var hole in own) Frame(frames.Shape, alongX, across, hole);
        }

        frames.Stand(_group, Palette.Trim);
        if (roof is null) return;
        var top = new Piece(name + " roof");
        top.Block(new Vector3(x.From, height, z.From), new Vector3(x.To, height + 0.3f, z.To));
        top.Stand(_group, roof);
    }

    /// <summary>Boards along the foot of a house's inner walls, up to the window sills.</summary>
    public void Panelling((float From, float To) x, (float From, float To) z, float height, string openings, Material material)
    {
        const float Thick = 0.03f;
        var holes = Opening.Read(openings);
        var shape = new MeshBuilder().Painted(new Color(0.9f, 0.9f, 0.9f), Color.White);
        foreach (var (side, alongX, run, at) in (ReadOnlySpan<(char, bool, (float From, float To), float)>)
                 [
                     ('S', true, x, z.From + WallThick + Thick * 0.5f), ('N', true, x, z.To - WallThick - Thick * 0.5f),
                     ('W', false, z, x.From + WallThick + Thick * 0.5f), ('E', false, z, x.To - WallThick - Thick * 0.5f),
                 ])
            foreach (var (from, to) in Between((run.From + WallThick, run.To - WallThick), [.. holes.Where(hole => hole.Side == side && !hole.IsWindow).Select(hole => hole with { Width = hole.Width + FrameWide * 2f })]))
            {
                float middle = (from + to) * 0.5f, length = to - from;
                Board(height * 0.5f, height, Thick);
                Board(height - 0.03f, 0.06f, Thick + 0.03f);
                Board(0.06f, 0.12f, Thick + 0.02f);

                void Board(float y, float tall, float thick) => shape.BevelBox(
                    alongX ? new Vector3(middle, y, at) : new Vector3(at, y, middle), alongX ? new Vector3(length, tall, thick) : new Vector3(thick, tall, length), 0.006f);
            }

        Backdrop("Panelling", shape.Build("Panelling"), material);
    }

    /// <summary>The solid parts of a wall around its openings.</summary>
    /// <param name="across">Where it lies on the other axis.</param>
    private static void Run(Piece piece, bool alongX, (float From, float To) run, (float From, float To) across, float bottom, float top, Opening[] openings)
    {
        foreach (var (from, to) in Between(run, openings)) Part(from, to, bottom, top);
        foreach (var hole in openings)
        {
            if (hole.Sill > 0f) Part(hole.From, hole.To, bottom, bottom + hole.Sill);
            if (bottom + hole.Head < top - 0.01f) Part(hole.From, hole.To, bottom + hole.Head, top);
        }

        void Part(float from, float to, float low, float high) => piece.Block(
            alongX ? new Vector3(from, low, across.From) : new Vector3(across.From, low, from),
            alongX ? new Vector3(to, high, across.To) : new Vector3(across.To, high, to));
    }

    private static List<(float From, float To)> Between((float From, float To) run, Opening[] openings)
    {
        var parts = new List<(float, float)>();
        var from = run.From;
        foreach (var hole in openings.OrderBy(hole => hole.From))
        {
            if (hole.From > from + 0.01f) parts.Add((from, hole.From));
            from = hole.To;
        }

        if (run.To > from + 0.01f) parts.Add((from, run.To));
        return parts;
    }

    /// <summary>Posts between the fields of a wall, a little proud of it.</summary>
    private static void Posts(MeshBuilder shape, bool alongX, (float From, float To) run, (float From, float To) across, float height)
    {
        const float Step = 5.6f;
        var aside = (across.From + across.To) * 0.5f;
        var count = Math.Max(1, (int)MathF.Round((run.To - run.From) / Step));
        for (var i = 0; i <= count; i++)
        {
            var at = Maths.Lerp(run.From + 0.18f, run.To - 0.18f, (float)i / count);
            shape.BevelBox(Place(at, height * 0.5f), Size(0.36f, height, across.To - across.From + 0.13f), 0.025f);
            if (height > Barbed) shape.Box(Place(at, height + 0.38f), Size(0.05f, 0.7f, 0.05f));
        }

        Vector3 Place(float along, float y) => alongX ? new Vector3(along, y, aside) : new Vector3(aside, y, along);

        Vector3 Size(float along, float tall, float thick) => alongX ? new Vector3(along, tall, thick) : new Vector3(thick, tall, along);
    }

    private static void Coping(Piece piece, bool alongX, (float From, float To) run, (float From, float To) across, float height)
    {
        var length = run.To - run.From + 0.08f;
        var middle = (run.From + run.To) * 0.5f;
        var aside = (across.From + across.To) * 0.5f;
        var width = across.To - across.From + 0.12f;
        piece.Shape.BevelBox(
            alongX ? new Vector3(middle, height + 0.03f, aside) : new Vector3(aside, height + 0.03f, middle),
            alongX ? new Vector3(length, 0.12f, width) : new Vector3(width, 0.12f, length), 0.025f);
    }

    /// <summary>Posts, lintel and sill. They stand proud of the wall and reach a little into the opening, so that no two faces share a plane.</summary>
    private static void Frame(MeshBuilder shape, bool alongX, (float From, float To) across, Opening hole)
    {
        const float Lap = 0.025f;
        var aside = (across.From + across.To) * 0.5f;
        var depth = across.To - across.From + 0.08f;
        float low = hole.IsWindow ? hole.Sill + Lap : 0f, high = hole.Head - Lap;
        shape.Push(alongX ? new Vector3(hole.At, 0f, aside) : new Vector3(aside, 0f, hole.At), Look.Yaw(alongX ? 0f : 90f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            shape.BevelBox(new Vector3(side * (hole.Width + FrameWide - Lap) * 0.5f, (low + high) * 0.5f, 0f), new Vector3(FrameWide + Lap, high - low, depth), 0.012f);
        shape.BevelBox(new Vector3(0f, (high + hole.Head + FrameWide) * 0.5f, 0f), new Vector3(hole.Width + FrameWide * 2f, FrameWide + Lap, depth), 0.012f);
        if (hole.IsWindow) shape.BevelBox(new Vector3(0f, (low + hole.Sill - FrameWide) * 0.5f, 0f), new Vector3(hole.Width + 0.3f, FrameWide + Lap, depth + 0.14f), 0.012f);
        shape.Pop();
    }

    /// <summary>Salt creeps up from the ground, soot and rain come down from above, and no two fields are quite alike.</summary>
    private static void Weather(MeshBuilder shape, float bottom, float top) => shape.Repaint((at, normal, color) =>
    {
        var patch = Noise.Layered(at.X * 0.13f + at.Y * 0.31f + 7f, at.Z * 0.13f + 3f, 3);
        var low = 1f - Maths.SmoothStep(0f, 1f, (at.Y - bottom) / Math.Max(0.8f, (top - bottom) * 0.45f));
        var worn = color.Times(0.72f + 0.3f * patch - 0.1f * (1f - low));
        return Color.Lerp(worn, new Color(0.97f, 0.97f, 0.98f), low * 0.55f * Maths.Clamp01(patch * 1.7f - 0.2f) * (1f - Math.Abs(normal.Y)));
    });
}
