namespace Quellor.Content;

/// <summary>What one stands on.</summary>
internal sealed partial class MapKit
{
    private const float Depth = 1f;

    /// <summary>A floor whose surface is painted point by point.</summary>
    /// <param name="field">Metres between two points.</param>
    public void Land(string name, (float From, float To) x, (float From, float To) z, float y, Material material, float field, Func<float, float, Color> paint, params ReadOnlySpan<Hole> holes)
    {
        // Without the underside and the rims, which nobody sees.
        var ground = new Carving(new Vector3(x.From, y - Depth, z.From), new Vector3(x.To, y, z.To), Cut(holes, (y - Depth, y)));
        foreach (var (from, to) in ground.Boxes())
        {
            var made = Put(name, Field(name, (from.X, to.X), (from.Z, to.Z), y, field, paint), material, Vector3.Zero);
            made.Add<BoxCollider>(box => (box.Center, box.Size) = ((from + to) * 0.5f, to - from));
        }
    }

    /// <summary>
    /// Anything massive with upright sides: a quay, a slab, an upper floor, a roof, a whole city block with rooms in it.
    /// Holes go right through; rooms have heights of their own.
    /// </summary>
    public SceneObject Block(string name, (float From, float To) x, (float From, float To) z, Storey y, Material material, params ReadOnlySpan<Hole> holes)
    {
        var piece = new Piece(name);
        piece.Block(new Vector3(x.From, y.Floor, z.From), new Vector3(x.To, y.Top, z.To), Cut(holes, y));
        Grime(piece.Shape, (y.Floor, Math.Max(y.Top, y.Floor + 3f)));
        return piece.Stand(_group, material);
    }

    /// <summary>A flat surface with a colour of its own at every point.</summary>
    public static Mesh Field(string name, (float From, float To) x, (float From, float To) z, float y, float field, Func<float, float, Color> paint) =>
        Surface(name, x, z, field, (_, _) => y, (px, pz, _) => paint(px, pz));

    /// <summary>The solid parts of something that stands like a wall, around its gaps.</summary>
    private static IEnumerable<(Vector3 From, Vector3 To)> Upright((float From, float To) x, (float From, float To) z, Storey y, bool alongX, Gap[] gaps) =>
        new Carving(new Vector3(x.From, y.Floor, z.From), new Vector3(x.To, y.Top, z.To),
            Cut([.. gaps.Select(gap => alongX ? new Hole((gap.From, gap.To), z, gap.Y) : new Hole(x, (gap.From, gap.To), gap.Y))], y)).Boxes();

    private static (Vector3 From, Vector3 To)[] Cut(ReadOnlySpan<Hole> holes, Storey all)
    {
        var cuts = new (Vector3, Vector3)[holes.Length];
        for (var i = 0; i < holes.Length; i++)
        {
            var (x, z, y) = holes[i];
            cuts[i] = (new Vector3(x.From, y?.Floor ?? all.Floor, z.From), new Vector3(x.To, y?.Top ?? all.Top, z.To));
        }

        return cuts;
    }
}
