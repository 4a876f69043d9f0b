namespace Quellor.Engine;

/// <summary>
/// What stands in a box, gathered once for many questions about the same place: several times faster than asking the whole world each time.
/// Gather again whenever something may have moved.
/// </summary>
public sealed class Neighbourhood
{
    private const int Most = 256;

    private readonly BoxTree _tree = new();
    private readonly int[] _shapes = new int[Most];
    private readonly Bounds[] _boxes = new Bounds[Most];
    private QueryFilter _filter;
    private int _mask;

    /// <summary>There are too many for that: questions go to the whole world.</summary>
    private bool _crowded;

    /// <param name="place">Holds all that will be asked about; rays that leave it miss what stands outside.</param>
    public void Gather(in Bounds place, int mask)
    {
        (_mask, _filter) = (mask, new QueryFilter(mask));
        Physics.Follow(mask);
        var count = Physics.World.Near(place, _filter, _shapes);
        _crowded = count == Most;
        if (_crowded) return;
        for (var i = 0; i < count; i++) _boxes[i] = Physics.World[_shapes[i]].Bounds();
        _tree.Build(_boxes.AsSpan(0, count));
        for (var i = 0; i < count; i++) _tree.Fill(i, _shapes[i]);
    }

    /// <summary>As <see cref="Physics.Ray"/>. The direction has length 1.</summary>
    public bool Ray(Vector3 origin, Vector3 direction, float reach, out RayHit hit) =>
        _crowded ? Physics.Ray(origin, direction, reach, _mask, out hit) : Physics.World.First(_tree, new RayProbe(origin, direction), reach, _filter, out hit);

    /// <summary>As <see cref="Physics.SphereCast"/>. The direction has length 1.</summary>
    public bool SphereCast(Vector3 origin, float radius, Vector3 direction, float reach, out RayHit hit) =>
        _crowded
            ? Physics.SphereCast(origin, radius, direction, reach, _mask, out hit)
            : Physics.World.First(_tree, new CapsuleProbe(origin, origin, radius, direction, StartOverlap.Skip), reach, _filter, out hit);

    /// <summary>False when nothing reaches into a box, which is far cheaper to say than where it would be hit.</summary>
    public bool MayReach(in Bounds box)
    {
        var any = new AnyBox();
        return _crowded || !_tree.Overlap(box.Min, box.Max, ref any);
    }

    private struct AnyBox : IBoxVisitor
    {
        public readonly bool Visit(int content) => false;
    }
}
