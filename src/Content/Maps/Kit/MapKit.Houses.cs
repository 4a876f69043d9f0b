namespace Quellor.Content;

/// <summary>Houses of four walls, at any height: a storey on another is one more house. Openings are as <see cref="Opening.Read"/> knows them.</summary>
internal sealed partial class MapKit
{
    private const float FrameWide = 0.09f;
    private const float RoofThick = 0.3f;

    /// <param name="roof">Null leaves it open.</param>
    public void House(string name, (float From, float To) x, (float From, float To) z, Storey y, string openings, Material walls, Material? roof, params ReadOnlySpan<Hole> roofHoles)
    {
        var holes = Opening.Read(openings);
        var trim = new MeshBuilder();
        foreach (var (side, alongX, run, across) in Sides(x, z))
        {
            Opening[] own = [.. holes.Where(hole => hole.Side == side)];
            Hole[] cuts = [.. own.Select(hole => (Storey)(y.Floor + hole.Sill, y.Floor + hole.Head)).Zip(own, (heights, hole) =>
                alongX ? new Hole((hole.From, hole.To), across, heights) : new Hole(across, (hole.From, hole.To), heights))];
            var piece = new Piece($"{name} wall {side}");
            piece.Block(
                alongX ? new Vector3(run.From, y.Floor, across.From) : new Vector3(across.From, y.Floor, run.From),
                alongX ? new Vector3(run.To, y.Top, across.To) : new Vector3(across.To, y.Top, run.To), Cut(cuts, y));
            Grime(piece.Shape, y);
            piece.Stand(_group, walls);
            foreach (var hole in own)
            {
                trim.Push(
                    alongX ? new Vector3(hole.At, y.Floor, (across.From + across.To) * 0.5f) : new Vector3((across.From + across.To) * 0.5f, y.Floor, hole.At),
                    Look.Yaw(Look.YawOf(-Compass(side))));
                Frame(trim, hole);
                Leaves(trim, hole, own, run, mirrored: side is 'N' or 'W');
                trim.Pop();
            }
        }

        if (trim.VertexCount > 0) Backdrop(name + " trim", trim.Build(name + " trim"), Palette.Trim, shadows: true);
        if (roof is null) return;
        var top = new Piece(name + " roof");
        top.Block(new Vector3(x.From, y.Top, z.From), new Vector3(x.To, y.Top + RoofThick, z.To), Cut(roofHoles, (y.Top, y.Top + RoofThick)));
        top.Stand(_group, roof);
    }

    /// <summary>Boards along the foot of a house's inner walls, up to the window sills.</summary>
    /// <param name="y">From the house's floor to their upper edge.</param>
    public void Panelling((float From, float To) x, (float From, float To) z, Storey y, string openings, Material material)
    {
        const float Board = 0.03f;
        var holes = Opening.Read(openings);
        var shape = new MeshBuilder().Painted(new Color(0.9f, 0.9f, 0.9f), Color.White);
        foreach (var (side, alongX, run, across) in Sides(x, z))
        {
            var at = side is 'S' or 'W' ? across.To + Board * 0.5f : across.From - Board * 0.5f;
            var inner = alongX ? (run.From + WallThick, run.To - WallThick) : run;
            Opening[] gaps = [.. holes.Where(hole => hole.Side == side && hole.Sill < y.Height)];
            foreach (var (from, to) in Between(inner, gaps.Select(hole => (hole.From - FrameWide, hole.To + FrameWide))))
            {
                Lay(from, to, 0f, y.Height, Board);
                Lay(from, to, y.Height - 0.06f, y.Height, Board + 0.03f);
                Lay(from, to, 0f, 0.12f, Board + 0.02f);
            }

            foreach (var hole in gaps.Where(static hole => hole.IsWindow))
            {
                Lay(hole.From - FrameWide, hole.To + FrameWide, 0f, hole.Sill - FrameWide, Board);
                Lay(hole.From - FrameWide, hole.To + FrameWide, 0f, 0.12f, Board + 0.02f);
            }

            void Lay(float from, float to, float low, float high, float thick)
            {
                float along = (from + to) * 0.5f, up = y.Floor + (low + high) * 0.5f;
                shape.BevelBox(alongX ? new Vector3(along, up, at) : new Vector3(at, up, along), alongX ? new Vector3(to - from, high - low, thick) : new Vector3(thick, high - low, to - from), 0.006f);
            }
        }

        Cladding("Panelled wall", shape.Build("Panelling"), material);
    }

    /// <summary>Each wall: along which axis it runs from where to where, and where it lies on the other.</summary>
    private static (char Side, bool AlongX, (float From, float To) Run, (float From, float To) Across)[] Sides((float From, float To) x, (float From, float To) z) =>
    [
        ('S', true, x, (z.From, z.From + WallThick)), ('N', true, x, (z.To - WallThick, z.To)),
        ('W', false, (z.From + WallThick, z.To - WallThick), (x.From, x.From + WallThick)), ('E', false, (z.From + WallThick, z.To - WallThick), (x.To - WallThick, x.To)),
    ];

    /// <summary>
    /// Posts, lintel and sill around an opening, seen from outside. They stand proud of the wall and reach a little into the opening,
    /// so that no two faces share a plane.
    /// </summary>
    private static void Frame(MeshBuilder shape, Opening hole)
    {
        const float Lap = 0.025f, Deep = WallThick + 0.08f;
        float low = hole.Sill > 0f ? hole.Sill + Lap : 0.0035f, high = hole.Head - Lap;
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            shape.BevelBox(new Vector3(side * (hole.Width + FrameWide - Lap) * 0.5f, (low + high) * 0.5f, 0f), new Vector3(FrameWide + Lap, high - low, Deep), 0.012f);
        shape.BevelBox(new Vector3(0f, (high + hole.Head + FrameWide) * 0.5f, 0f), new Vector3(hole.Width + FrameWide * 2f, FrameWide + Lap, Deep), 0.012f);
        if (hole.IsWindow) shape.BevelBox(new Vector3(0f, (low + hole.Sill - FrameWide) * 0.5f, 0f), new Vector3(hole.Width + 0.3f, FrameWide + Lap, Deep + 0.14f), 0.012f);
    }

    /// <summary>Doors stand open, folded back against the outer wall, where there is room for them.</summary>
    private static void Leaves(MeshBuilder shape, Opening hole, Opening[] others, (float From, float To) run, bool mirrored)
    {
        const float Widest = 2.6f, Thin = 0.05f;
        if (hole.IsWindow || hole.Width > Widest) return;
        var wide = hole.Width * 0.5f - 0.02f;
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Along the wall's own axis, which a visitor from the north or west sees the other way around.
            var way = mirrored ? -side : side;
            float hinge = hole.At + way * (hole.Width * 0.5f + FrameWide), end = hinge + way * wide, from = Math.Min(hinge, end), to = Math.Max(hinge, end);
            if (from < run.From || to > run.To || others.Any(other => other != hole && other.From - 0.2f < to && other.To + 0.2f > from)) continue;
            float tall = hole.Head - hole.Sill - 0.06f, middle = (hole.Head + hole.Sill) * 0.5f;
            shape.Push(new Vector3(side * (hole.Width * 0.5f + FrameWide), middle, -WallThick * 0.5f - 0.07f), Look.Yaw(side * 7f));
            shape.BevelBox(new Vector3(side * wide * 0.5f, 0f, 0f), new Vector3(wide, tall, Thin), 0.01f);
            foreach (var y in (ReadOnlySpan<float>)[-0.24f, 0.24f]) shape.BevelBox(new Vector3(side * wide * 0.5f, y * tall, -0.02f), new Vector3(wide * 0.7f, tall * 0.36f, Thin), 0.012f);
            shape.Cylinder(new Vector3(side * wide * 0.88f, 0f, -0.02f), new Vector3(side * wide * 0.88f, 0f, -0.1f), 0.02f, 6).Pop();
        }
    }
}
