namespace Quellor.Engine;

// Leaves are flat cards that hang on nothing, so no point of them can go. From afar, fewer and larger ones look the same, but for
// the shadows that they cast on one another.
internal sealed partial class MeshSimplifier
{
    /// <summary>A card begins to stand for its neighbours when it is so many times as long as what goes unnoticed, and never grows by more than this.</summary>
    private const float LeafLength = 9f, MostGrowth = 1.9f, MostFromAfar = 2.2f;

    /// <summary>Share of what they cover that is left: they hang in several layers, and each is painted.</summary>
    private const float Density = 0.6f;

    /// <summary>Metres that go unnoticed where a whole crown is a few pixels wide.</summary>
    private const float Afar = 0.9f;

    /// <summary>All cards of what is leafy.</summary>
    private readonly List<Leaf> _leaves = [];

    /// <param name="Points">Its corners.</param>
    /// <param name="Places">Where they were at first.</param>
    /// <param name="Chance">From 0 to 1, spread evenly: the highest go first.</param>
    private sealed record Leaf(int[] Points, Vector3[] Places, float Length, float Chance);

    private void FindLeaves()
    {
        if (!_mesh.IsLeafy) return;
        for (var face = 0; face + 1 < _parts.Count; face += 2)
        {
            int[] points = [.. _points.GetRange(face * 3, 6).Distinct()];
            var places = Array.ConvertAll(points, point => _places[point]);
            var chance = face / 2 * 0.618034f % 1f;
            _leaves.Add(new Leaf(points, places, Vector3.Distance(places[0], places[1]), chance));
        }
    }

    private void ThinLeaves(float unnoticed)
    {
        var gone = new HashSet<int>();
        foreach (var leaf in _leaves)
        {
            var growth = Math.Clamp(LeafLength * unnoticed / leaf.Length, 1f, unnoticed < Afar ? MostGrowth : MostFromAfar);
            if (leaf.Chance * growth * growth > Density) gone.UnionWith(leaf.Points);
            var middle = leaf.Places.Aggregate(Vector3.Add) / leaf.Places.Length;
            for (var i = 0; i < leaf.Points.Length; i++) _places[leaf.Points[i]] = middle + (leaf.Places[i] - middle) * growth;
        }

        for (var face = 0; face < _parts.Count; face++)
            if (gone.Contains(_points[face * 3])) _points[face * 3] = -1;
        DropEmpty();
    }
}
