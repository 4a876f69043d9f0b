/*
 * Answers ray, overlap, depth and closest-point queries against a mesh whose scale is already
 * worked into its corners. The constructor fills flat arrays and a box tree; only the simulation's
 * mesh is made later, on first use. Queries through the tree turn the probe or volume into the
 * surface's own space, where the tree picks triangles by their boxes. A visitor then tests each
 * candidate in world space, or just lists it for Near. It is passed by reference, so it also
 * carries the result out.
 */
using System.Runtime.CompilerServices;
using Jitter2.Collision.Shapes;

namespace Quellor.Engine;

/// <summary>
/// The triangles of a mesh in its own space, with a tree to find them by. It is hollow: only its triangles can be touched.
/// </summary>
internal sealed class TriangleSurface
{
    private readonly BoxTree _tree = new();
    /// <summary>
    /// Three in a row for each triangle, so triangle 4 has corners 12, 13 and 14. Normals and tree
    /// boxes use the same numbering.
    /// </summary>
    private readonly Vector3[] _corners;
    private readonly Vector3[] _normals;
    private TriangleMesh? _forSimulation;

    public TriangleSurface(Vector3[] positions, int[] indices, Vector3 scale)
    {
        var corners = new List<Vector3>(indices.Length);
        var normals = new List<Vector3>(indices.Length / 3);
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var a = positions[indices[i]] * scale;
            var b = positions[indices[i + 1]] * scale;
            var c = positions[indices[i + 2]] * scale;
            var across = Vector3.Cross(b - a, c - a);
            // The cross product is as long as twice the triangle's area, and one this small gives
            // no reliable normal. Legs of 0.0005 and 0.001 at a right angle give 5e-7, squared
            // 2.5e-13, and are dropped. Later triangles move up, so numbers here can differ from
            // the mesh's own.
            if (across.LengthSquared() < 1e-12f) continue;
            corners.AddRange([a, b, c]);
            normals.Add(Vector3.Normalize(across));
        }

        _corners = [.. corners];
        _normals = [.. normals];
        Bounds = Bounds.Empty;
        var boxes = new Bounds[_normals.Length];
        for (var i = 0; i < boxes.Length; i++)
        {
            boxes[i] = Bounds.Empty.With(_corners[i * 3]).With(_corners[i * 3 + 1]).With(_corners[i * 3 + 2]);
            Bounds = Bounds.With(boxes[i]);
        }

        // Without triangles the loop never ran, and Bounds would still hold the empty value that
        // With grows from.
        if (boxes.Length == 0) Bounds = default;
        _tree.Build(boxes);
    }

    public static TriangleSurface Nothing { get; } = new([], [], Vector3.One);

    public int Count => _normals.Length;

    public Bounds Bounds { get; }

    /// <summary>The same triangles, in the same order, as the simulation of bodies wants them.</summary>
    public TriangleMesh ForSimulation => _forSimulation ??= TriangleMesh.Create<Vector3>(_corners, [.. Enumerable.Range(0, _corners.Length)]);

    /// <summary>In the surface's own space.</summary>
    public ReadOnlySpan<Vector3> Corners => _corners;

    /// <summary>The first triangle that a probe meets.</summary>
    public bool Meets<TProbe>(in QueryShape placed, in TProbe probe, float reach, out Contact contact) where TProbe : struct, IProbe
    {
        var visitor = new FirstTriangle<TProbe>(this, placed, probe);
        // The position is taken off the center but not off the direction, which only turns. Scale
        // is in the corners already, so reach needs no conversion.
        _tree.Ray(placed.ToLocal(probe.Center - placed.Position), placed.ToLocal(probe.Direction), Turned(placed, probe.Extents), reach, ref visitor);
        contact = visitor.Contact;
        return visitor.Found;
    }

    /// <summary>Every triangle that a probe meets, in no order; returns how many, at most the buffer's length.</summary>
    public int MeetsAll<TProbe>(in QueryShape placed, in TProbe probe, float reach, Span<Contact> contacts) where TProbe : struct, IProbe
    {
        var visitor = new EveryTriangle<TProbe>(this, placed, probe, contacts);
        _tree.Ray(placed.ToLocal(probe.Center - placed.Position), placed.ToLocal(probe.Direction), Turned(placed, probe.Extents), reach, ref visitor);
        return visitor.Count;
    }

    public bool Touches<TVolume>(in QueryShape placed, in TVolume volume) where TVolume : struct, IVolume
    {
        var visitor = new AnyTriangle<TVolume>(this, placed, volume);
        var bounds = volume.Bounds;
        var center = placed.ToLocal(bounds.Center - placed.Position);
        // Must enclose the volume however the surface is turned, or the tree misses triangles.
        // With a quarter turn about the up axis, extents (1, 5, 2) become (2, 5, 1).
        var extents = Turned(placed, bounds.Extents);
        // The visitor answers false at the first touch to end the search, so a search that was cut
        // short means a hit.
        return !_tree.Overlap(center - extents, center + extents, ref visitor);
    }

    /// <summary>How deep a capsule is in the deepest triangle, and the way out; 0 or less when it touches none.</summary>
    public float Depth(in QueryShape placed, in CapsuleVolume capsule, out Vector3 normal)
    {
        // Its depth starts at 0 and only grows, so without a touch the result is 0 and a zero
        // normal.
        var visitor = new DeepestTriangle(this, placed, capsule);
        var bounds = capsule.Bounds;
        var center = placed.ToLocal(bounds.Center - placed.Position);
        var extents = Turned(placed, bounds.Extents);
        _tree.Overlap(center - extents, center + extents, ref visitor);
        normal = visitor.Normal;
        return visitor.Depth;
    }

    /// <summary>The numbers of triangles in or near an upright box; returns how many, at most the buffer's length.</summary>
    public int Near(in QueryShape placed, in Bounds place, Span<int> found)
    {
        // Nothing is tested beyond the boxes, so a triangle can be listed although its face stays
        // outside.
        var visitor = new Collect(found);
        var center = placed.ToLocal(place.Center - placed.Position);
        var extents = Turned(placed, place.Extents);
        _tree.Overlap(center - extents, center + extents, ref visitor);
        return visitor.Count;
    }

    /// <summary>
    /// Goes through all triangles without the tree. Of equally near ones the lowest number wins,
    /// and a surface without triangles gives the point itself back.
    /// </summary>
    public Vector3 Closest(in QueryShape placed, Vector3 point)
    {
        var local = placed.ToLocal(point - placed.Position);
        var best = float.MaxValue;
        var closest = local;
        for (var i = 0; i < Count; i++)
        {
            var on = new Triangle(_corners[i * 3], _corners[i * 3 + 1], _corners[i * 3 + 2], _normals[i]).Closest(local);
            var distance = Vector3.DistanceSquared(on, local);
            if (distance >= best) continue;
            best = distance;
            closest = on;
        }

        return placed.Position + placed.ToWorld(closest);
    }

    /// <summary>Half size of the local box around an upright one.</summary>
    private static Vector3 Turned(in QueryShape placed, Vector3 extents) => new(
        Vector3.Dot(Vector3.Abs(placed.Right), extents),
        Vector3.Dot(Vector3.Abs(placed.Up), extents),
        Vector3.Dot(Vector3.Abs(placed.Forward), extents));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private Triangle Place(in QueryShape placed, int index)
    {
        var at = index * 3;
        return new Triangle(
            placed.Position + placed.ToWorld(_corners[at]),
            placed.Position + placed.ToWorld(_corners[at + 1]),
            placed.Position + placed.ToWorld(_corners[at + 2]),
            placed.ToWorld(_normals[index]));
    }

    private ref struct FirstTriangle<TProbe>(TriangleSurface surface, in QueryShape placed, in TProbe probe) : IRayVisitor
        where TProbe : struct, IProbe
    {
        private readonly ref readonly QueryShape _placed = ref placed;
        private readonly ref readonly TProbe _probe = ref probe;

        public Contact Contact;
        public bool Found;

        public float Visit(int item, float reach)
        {
            // The first hit may lie exactly at the reach. After that, reach is the distance of the
            // best hit, and an equal one is refused: after a hit at 4, only one nearer than 4
            // replaces it.
            if (!_probe.Meets(surface.Place(_placed, item), reach, out var contact) || (Found && contact.Distance >= reach)) return reach;
            Contact = contact;
            Found = true;
            return contact.Distance;
        }
    }

    private ref struct EveryTriangle<TProbe>(TriangleSurface surface, in QueryShape placed, in TProbe probe, Span<Contact> contacts) : IRayVisitor
        where TProbe : struct, IProbe
    {
        private readonly ref readonly QueryShape _placed = ref placed;
        private readonly ref readonly TProbe _probe = ref probe;
        private readonly Span<Contact> _contacts = contacts;

        public int Count;

        public float Visit(int item, float reach)
        {
            // The count is checked first, so a full buffer is never indexed. A miss may write to
            // the slot, but the next test reuses it; only the first Count contacts mean anything.
            // The reach stays as it was, since farther triangles count too.
            if (Count < _contacts.Length && _probe.Meets(surface.Place(_placed, item), reach, out _contacts[Count])) Count++;
            return reach;
        }
    }

    private ref struct AnyTriangle<TVolume>(TriangleSurface surface, in QueryShape placed, in TVolume volume) : IBoxVisitor
        where TVolume : struct, IVolume
    {
        private readonly ref readonly QueryShape _placed = ref placed;
        private readonly ref readonly TVolume _volume = ref volume;

        public bool Visit(int item) => !_volume.Touches(surface.Place(_placed, item));
    }

    private ref struct Collect(Span<int> found) : IBoxVisitor
    {
        private readonly Span<int> _found = found;

        public int Count;

        public bool Visit(int item)
        {
            if (Count < _found.Length) _found[Count++] = item;
            // Stops as soon as the last slot is filled: with room for two, the second visit
            // returns false.
            return Count < _found.Length;
        }
    }

    private ref struct DeepestTriangle(TriangleSurface surface, in QueryShape placed, in CapsuleVolume capsule) : IBoxVisitor
    {
        private readonly ref readonly QueryShape _placed = ref placed;
        private readonly ref readonly CapsuleVolume _capsule = ref capsule;

        public float Depth;
        public Vector3 Normal;

        public bool Visit(int item)
        {
            var triangle = surface.Place(_placed, item);
            // Radius less distance: a capsule of radius 0.5 whose line passes 0.3 away is 0.2
            // deep.
            var depth = _capsule.Radius - triangle.ToSegment(_capsule.A, _capsule.B, out var way, out _);
            // A line that meets the triangle has no direction away from it. The depth is then how
            // far the line reaches through, plus the radius: 0.1 through with radius 0.5 makes
            // 0.6.
            if (way == default) depth = _capsule.Radius + triangle.Depth(_capsule.A, _capsule.B, out way);
            if (depth <= Depth) return true;
            Depth = depth;
            Normal = way;
            return true;
        }
    }
}
