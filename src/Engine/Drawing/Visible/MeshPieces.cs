using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>Sorts a mesh's triangles by where they stand. What hangs together stays together, so that no gap can open between two pieces.</summary>
internal static class MeshPieces
{
    /// <param name="corners">Three a triangle.</param>
    /// <param name="square">Metres a side.</param>
    /// <returns>The corners in each square of the world.</returns>
    public static Dictionary<(int X, int Z), int[]> Of(Vector3[] positions, ReadOnlySpan<int> corners, in Matrix4x4 pose, float square)
    {
        // Each place points at another of its piece, and the last one at itself.
        var places = new Dictionary<Vector3, int>();
        var (place, next) = (new int[positions.Length], new List<int>());
        foreach (var corner in corners)
        {
            if (!places.TryGetValue(positions[corner], out place[corner]))
            {
                places[positions[corner]] = place[corner] = next.Count;
                next.Add(next.Count);
            }
        }

        for (var i = 0; i < corners.Length; i += 3)
        {
            var piece = Last(next, place[corners[i]]);
            next[Last(next, place[corners[i + 1]])] = piece;
            next[Last(next, place[corners[i + 2]])] = piece;
        }

        var boxes = new Dictionary<int, (Vector3 Low, Vector3 High)>();
        foreach (var corner in corners)
        {
            var at = Vector3.Transform(positions[corner], pose);
            ref var box = ref CollectionsMarshal.GetValueRefOrAddDefault(boxes, Last(next, place[corner]), out var known);
            box = known ? (Vector3.Min(box.Low, at), Vector3.Max(box.High, at)) : (at, at);
        }

        var sorted = new Dictionary<(int X, int Z), List<int>>();
        for (var i = 0; i < corners.Length; i += 3)
        {
            var (low, high) = boxes[Last(next, place[corners[i]])];
            var middle = (low + high) / (2f * square);
            var key = ((int)MathF.Floor(middle.X), (int)MathF.Floor(middle.Z));
            if (!sorted.TryGetValue(key, out var list)) sorted[key] = list = [];
            list.AddRange(corners.Slice(i, 3));
        }

        return sorted.ToDictionary(static pair => pair.Key, static pair => pair.Value.ToArray());
    }

    private static int Last(List<int> next, int at)
    {
        while (next[at] != at) at = next[at] = next[next[at]];
        return at;
    }
}
