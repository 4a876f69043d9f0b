using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// Questions about what is where: rays, sweeps and overlaps over all enabled colliders. Start reading here.
/// Directions need not have length 1. A question with a number that isn't finite is refused with a log line.
/// </summary>
public static partial class Physics
{
    public const int Everything = ~0;

    private static readonly List<Collider> Moved = [];
    private static readonly HashSet<(int, int)> Exceptions = [];
    private static readonly int[] Partners = [.. Enumerable.Repeat(~0, 32)];
    private static bool _refused;

    internal static QueryWorld World { get; private set; } = new();

    /// <summary>Metres a second squared.</summary>
    public static Vector3 Gravity { get; set; } = new(0f, -9.81f, 0f);

    /// <summary>The nearest collider that a ray enters from outside.</summary>
    public static bool Ray(Vector3 origin, Vector3 direction, float reach, int mask, out RayHit hit, Triggers triggers = Triggers.Ignore)
    {
        hit = default;
        if (!Accepts(origin, direction, reach) || !Normalize(ref direction)) return false;
        Follow();
        return World.Ray(origin, direction, reach, new QueryFilter(mask, triggers), out hit);
    }

    /// <summary>Everything that a ray enters, nearest first and one hit a collider. A full buffer may mean that there was more.</summary>
    public static int RayAll(Vector3 origin, Vector3 direction, float reach, int mask, Span<RayHit> hits, Triggers triggers = Triggers.Ignore)
    {
        if (!Accepts(origin, direction, reach) || !Normalize(ref direction)) return 0;
        Follow();
        return World.RayAll(origin, direction, reach, new QueryFilter(mask, triggers), hits);
    }

    /// <summary>True when something lies between two points.</summary>
    public static bool Line(Vector3 from, Vector3 to, int mask) => Line(from, to, mask, out _);

    public static bool Line(Vector3 from, Vector3 to, int mask, out RayHit hit) => Ray(from, to - from, Vector3.Distance(from, to), mask, out hit);

    public static bool SphereCast(
        Vector3 origin, float radius, Vector3 direction, float reach, int mask, out RayHit hit,
        StartOverlap start = StartOverlap.Skip, Triggers triggers = Triggers.Ignore) =>
        CapsuleCast(origin, origin, radius, direction, reach, mask, out hit, start, triggers);

    public static int SphereCastAll(
        Vector3 origin, float radius, Vector3 direction, float reach, int mask, Span<RayHit> hits,
        StartOverlap start = StartOverlap.Report, Triggers triggers = Triggers.Ignore)
    {
        if (!Accepts(origin, direction, reach + radius) || !Normalize(ref direction)) return 0;
        Follow();
        return World.CapsuleCastAll(origin, origin, radius, direction, reach, new QueryFilter(mask, triggers), start, hits);
    }

    /// <param name="a">One end of the capsule's core; its round caps reach a radius beyond.</param>
    /// <param name="b">The other end.</param>
    public static bool CapsuleCast(
        Vector3 a, Vector3 b, float radius, Vector3 direction, float reach, int mask, out RayHit hit,
        StartOverlap start = StartOverlap.Skip, Triggers triggers = Triggers.Ignore)
    {
        hit = default;
        if (!Accepts(a, direction, reach + radius) || !Maths.IsFinite(b) || !Normalize(ref direction)) return false;
        Follow();
        return World.CapsuleCast(a, b, radius, direction, reach, new QueryFilter(mask, triggers), start, out hit);
    }

    public static bool BoxCast(
        Vector3 center, Vector3 halfSize, Quaternion rotation, Vector3 direction, float reach, int mask, out RayHit hit,
        StartOverlap start = StartOverlap.Skip, Triggers triggers = Triggers.Ignore)
    {
        hit = default;
        if (!Accepts(center, direction, reach) || !Maths.IsFinite(halfSize) || !Maths.IsFinite(rotation) || !Normalize(ref direction)) return false;
        Follow();
        return World.BoxCast(QueryShape.Box(center, halfSize, rotation), direction, reach, new QueryFilter(mask, triggers), start, out hit);
    }

    /// <summary>Fills the buffer with the colliders that a ball touches; returns how many.</summary>
    public static int OverlapSphere(Vector3 center, float radius, int mask, Span<Collider> found, Triggers triggers = Triggers.Ignore) =>
        OverlapCapsule(center, center, radius, mask, found, triggers);

    [SkipLocalsInit]
    public static int OverlapCapsule(Vector3 a, Vector3 b, float radius, int mask, Span<Collider> found, Triggers triggers = Triggers.Ignore)
    {
        if (!Accepts(a, b, radius)) return 0;
        Follow();
        Span<int> shapes = stackalloc int[Math.Min(found.Length * 2 + 8, 512)];
        return Owners(shapes[..World.OverlapCapsule(a, b, radius, new QueryFilter(mask, triggers), shapes)], found);
    }

    [SkipLocalsInit]
    public static int OverlapBox(Vector3 center, Vector3 halfSize, Quaternion rotation, int mask, Span<Collider> found, Triggers triggers = Triggers.Ignore)
    {
        if (!Accepts(center, halfSize, 0f) || !Maths.IsFinite(rotation)) return 0;
        Follow();
        Span<int> shapes = stackalloc int[Math.Min(found.Length * 2 + 8, 512)];
        return Owners(shapes[..World.OverlapBox(QueryShape.Box(center, halfSize, rotation), new QueryFilter(mask, triggers), shapes)], found);
    }

    public static bool CheckSphere(Vector3 center, float radius, int mask) => CheckCapsule(center, center, radius, mask);

    /// <summary>True when a capsule touches anything.</summary>
    public static bool CheckCapsule(Vector3 a, Vector3 b, float radius, int mask)
    {
        if (!Accepts(a, b, radius)) return false;
        Follow();
        Span<int> one = stackalloc int[1];
        return World.OverlapCapsule(a, b, radius, new QueryFilter(mask), one) > 0;
    }

    public static bool CheckBox(Vector3 center, Vector3 halfSize, Quaternion rotation, int mask)
    {
        if (!Accepts(center, halfSize, 0f) || !Maths.IsFinite(rotation)) return false;
        Follow();
        Span<int> one = stackalloc int[1];
        return World.OverlapBox(QueryShape.Box(center, halfSize, rotation), new QueryFilter(mask), one) > 0;
    }

    /// <summary>Lets two colliders pass through one another, or bump again.</summary>
    public static void IgnorePair(Collider a, Collider b, bool ignore = true)
    {
        var pair = a.Id < b.Id ? (a.Id, b.Id) : (b.Id, a.Id);
        if (!ignore) Exceptions.Remove(pair);
        else if (Exceptions.Add(pair)) a.HasExceptions = b.HasExceptions = true;
    }

    /// <summary>Lets the bodies of two layers pass through one another, or bump again. Queries go by their masks alone.</summary>
    public static void IgnoreLayers(int a, int b, bool ignore = true)
    {
        if (ignore)
        {
            Partners[a] &= ~(1 << b);
            Partners[b] &= ~(1 << a);
        }
        else
        {
            Partners[a] |= 1 << b;
            Partners[b] |= 1 << a;
        }
    }

    public static bool LayersCollide(int a, int b) => (Partners[a] & (1 << b)) != 0;

    /// <summary>Whether a moving collider bumps into another.</summary>
    public static bool Collides(Collider mover, Collider other) =>
        !ReferenceEquals(mover, other) && LayersCollide(mover.Object.Layer, other.Object.Layer)
        && !(mover.HasExceptions && other.HasExceptions && Exceptions.Contains(mover.Id < other.Id ? (mover.Id, other.Id) : (other.Id, mover.Id)));

    internal static void NoteMoved(Collider collider)
    {
        if (collider.IsMoved) return;
        collider.IsMoved = true;
        Moved.Add(collider);
    }

    /// <summary>Takes over the poses of everything that has moved since the last query.</summary>
    internal static void Follow()
    {
        if (Moved.Count == 0) return;
        for (var i = 0; i < Moved.Count; i++) Moved[i].Follow();
        Moved.Clear();
    }

    internal static bool Accepts(Vector3 a, Vector3 b, float length)
    {
        if (Maths.IsFinite(a) && Maths.IsFinite(b) && float.IsFinite(length)) return true;
        if (!_refused) Log.Error($"[Physics] A query with {a}, {b}, {length} was refused; further ones are refused silently.\n{Environment.StackTrace}");
        _refused = true;
        return false;
    }

    internal static bool Normalize(ref Vector3 direction)
    {
        var length = direction.LengthSquared();
        if (length < 1e-14f) return false;
        if (Math.Abs(length - 1f) > 1e-5f) direction /= MathF.Sqrt(length);
        return true;
    }

    private static int Owners(ReadOnlySpan<int> shapes, Span<Collider> found)
    {
        var count = 0;
        foreach (var index in shapes)
        {
            var owner = World[index].Owner!;
            var known = false;
            for (var i = count - 1; i >= 0 && !known; i--) known = ReferenceEquals(found[i], owner);
            if (known) continue;
            if (count == found.Length) break;
            found[count++] = owner;
        }

        return count;
    }

    private static void LayerChanged(SceneObject changed)
    {
        foreach (var component in changed.Components)
            if (component is Collider collider && collider.Shapes.Length > 0) NoteMoved(collider);
    }

    [LoadHook(LoadPhase.StaticReset, 100)]
    internal static void ResetStatics()
    {
        World.Dispose();
        World = new QueryWorld();
        Moved.Clear();
        Exceptions.Clear();
        Array.Fill(Partners, ~0);
        Gravity = new Vector3(0f, -9.81f, 0f);
        _refused = false;
        SceneObject.LayerChanged = LayerChanged;
        ResetBodies();
    }
}
