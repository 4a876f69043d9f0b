namespace Quellor.Engine;

// The stones of a wall and the blocks on a pallet go unnoticed long before the whole does, which hides whoever stands behind it. So from afar that is one box.
internal sealed partial class MeshSimplifier
{
    /// <summary>Share of its bounds that small pieces have to fill.</summary>
    private const float Heaped = 0.5f;

    private const int BoxFaces = 12;

    /// <summary>What has to go unnoticed before so many pieces would go.</summary>
    private float _heapFrom = float.PositiveInfinity;

    private bool _isHeap;

    private void FindHeap(Dictionary<int, Piece> pieces)
    {
        if (_leaves.Count > 0 || _mesh.Weights.Length > 0 || _mesh.Parts.Length != 1) return;
        var (size, filled) = (_mesh.Bounds.Size, 0f);
        foreach (var piece in pieces.Values.Distinct().OrderBy(Lasts))
        {
            filled += Math.Clamp(piece.Volume, 0f, piece.Room);
            if (filled < Heaped * size.X * size.Y * size.Z) continue;
            // Letters on a wall fill their bounds too.
            if (Lasts(piece) < Math.Min(size.X, Math.Min(size.Y, size.Z))) _heapFrom = Lasts(piece);
            return;
        }

        static float Lasts(Piece piece) => Math.Max(piece.Thickness, piece.Length / Large);
    }

    /// <summary>As large as the mesh, and as bright as it is from without: between two stones it is dark.</summary>
    private Mesh AsBox()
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
        return new MeshBuilder { Paint = new Color(sum.X, sum.Y, sum.Z, sum.W) }.Box(_mesh.Bounds.Center, _mesh.Bounds.Size).Build(_mesh.Name);
    }
}
