namespace Quellor.Engine;

// The stones of a wall and the blocks on a pallet go unnoticed long before the whole does, which hides whoever stands behind it. So from afar that is a box, or
// a few: where a corner of the stack is missing, shots pass.
internal sealed partial class MeshSimplifier
{
    /// <summary>Share of its bounds that small pieces have to fill.</summary>
    private const float Heaped = 0.5f;

    /// <summary>Share of a box that must be empty before two smaller ones take its place.</summary>
    private const float Spared = 0.08f;

    /// <summary>Metres by which boxes reach into one another, or light would shine through between them.</summary>
    private const float Joint = 0.015f;

    private const int BoxFaces = 12;

    /// <summary>What has to go unnoticed before so many pieces would go.</summary>
    private float _heapFrom = float.PositiveInfinity;

    private bool _isHeap;

    /// <summary>What a heap becomes.</summary>
    private readonly List<Bounds> _boxes = [];

    private void FindHeap(Dictionary<int, Piece> pieces)
    {
        if (_leaves.Count > 0 || _mesh.Weights.Length > 0 || _mesh.Parts.Length != 1) return;
        var (size, filled) = (_mesh.Bounds.Size, 0f);
        var all = pieces.Values.Distinct().OrderBy(Lasts).ToArray();
        foreach (var piece in all)
        {
            filled += Math.Clamp(piece.Volume, 0f, piece.Room);
            if (filled < Heaped * size.X * size.Y * size.Z) continue;
            // Letters on a wall fill their bounds too.
            if (Lasts(piece) >= Math.Min(size.X, Math.Min(size.Y, size.Z))) return;
            _heapFrom = Lasts(piece);
            Enclose(Array.ConvertAll(all, static one => one.Bounds));
            return;
        }

        static float Lasts(Piece piece) => Math.Max(piece.Thickness, piece.Length / Large);
    }

    /// <summary>Puts pieces into one box, or on either side of the cut that spares most room.</summary>
    private void Enclose(Bounds[] pieces)
    {
        var whole = Around(pieces);
        var (least, first, second) = (Room(whole) * (1f - Spared), Array.Empty<Bounds>(), Array.Empty<Bounds>());
        foreach (var axis in (ReadOnlySpan<Vector3>)[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ])
        {
            Bounds[] sorted = [.. pieces.OrderBy(piece => Vector3.Dot(piece.Center, axis))];
            var beyond = new float[sorted.Length];
            var box = Bounds.Empty;
            for (var i = sorted.Length - 1; i > 0; i--) beyond[i] = Room(box = box.With(sorted[i]));
            box = Bounds.Empty;
            for (var cut = 1; cut < sorted.Length; cut++)
            {
                var room = Room(box = box.With(sorted[cut - 1])) + beyond[cut];
                if (room < least) (least, first, second) = (room, sorted[..cut], sorted[cut..]);
            }
        }

        if (first.Length == 0)
        {
            whole = whole.Grown(Joint);
            _boxes.Add(new Bounds(Vector3.Max(whole.Min, _mesh.Bounds.Min), Vector3.Min(whole.Max, _mesh.Bounds.Max)));
            return;
        }

        Enclose(first);
        Enclose(second);

        static Bounds Around(Bounds[] pieces) => pieces.Aggregate(Bounds.Empty, static (all, piece) => all.With(piece));

        static float Room(Bounds box) => box.Size.X * box.Size.Y * box.Size.Z;
    }

    /// <summary>As large as the mesh, and as bright as it is from without: between two stones it is dark.</summary>
    private Mesh AsBoxes()
    {
        var (sum, weight) = (Vector4.Zero, 0f);
        for (var i = 0; i + 2 < _mesh.Indices.Length; i += 3)
        {
            int a = _mesh.Indices[i], b = _mesh.Indices[i + 1], c = _mesh.Indices[i + 2];
            Vector3 at = _mesh.Positions[a], normal = Vector3.Cross(_mesh.Positions[b] - at, _mesh.Positions[c] - at);
            var outwards = Math.Max(Vector3.Dot(normal.Direction(), (at - _mesh.Bounds.Center) / _mesh.Bounds.Extents), 0f);
            var counts = normal.Length() * outwards * outwards * outwards * outwards;
            (sum, weight) = (sum + counts * (Tone(_mesh.Colors, a) + Tone(_mesh.Colors, b) + Tone(_mesh.Colors, c)) / 3f, weight + counts);
        }

        sum /= weight;
        var builder = new MeshBuilder { Paint = new Color(sum.X, sum.Y, sum.Z, sum.W) };
        foreach (var box in _boxes) builder.Box(box.Center, box.Size);
        return builder.Build(_mesh.Name);
    }
}
