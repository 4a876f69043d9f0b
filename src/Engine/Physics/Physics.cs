using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// Questions about what is where: rays, sweeps and overlaps over all enabled colliders. Start reading here.
/// Directions need not have length 1. A question with a number that isn't finite is refused with a log line.
/// </summary>
public static partial class Physics
{
    /// <summary>The mask of all layers.</summary>
    public const int Everything = ~0;

    private const int MostOverlaps = 1024;

    /// <summary>For each layer the colliders that have moved since it was last asked about.</summary>
    private static readonly List<Collider>[] Moved = [.. Enumerable.Range(0, Layers.Count).Select(static _ => new List<Collider>())];

    private static int _movedLayers;
    private static bool _refused;

    internal static QueryWorld World { get; private set; } = new();

    /// <summary>Metres a second squared.</summary>
    public static Vector3 Gravity { get; set; } = new(0f, -9.81f, 0f);

    /// <summary>The nearest collider that a ray enters from outside. It doesn't see what it starts in, nor the backs of meshes.</summary>
    public static bool Ray(Vector3 origin, Vector3 direction, float reach, int mask, out RayHit hit, Triggers triggers = Triggers.Ignore)
    {
        hit = default;
        if (!Accepts(origin, direction, reach) || !Normalize(ref direction)) return false;
        Follow(mask);
        return World.Ray(origin, direction, reach, new QueryFilter(mask, triggers), out hit);
    }

    /// <summary>Everything that a ray enters, nearest first and one hit a collider. A full buffer may mean that there was more.</summary>
    public static int RayAll(Vector3 origin, Vector3 direction, float reach, int mask, Span<RayHit> hits, Triggers triggers = Triggers.Ignore)
    {
        if (!Accepts(origin, direction, reach) || !Normalize(ref direction)) return 0;
        Follow(mask);
        return World.RayAll(origin, direction, reach, new QueryFilter(mask, triggers), hits);
    }

    /// <summary>True when something lies between two points.</summary>
    public static bool Line(Vector3 from, Vector3 to, int mask) => Line(from, to, mask, out _);

    public static bool Line(Vector3 from, Vector3 to, int mask, out RayHit hit) => Ray(from, to - from, Vector3.Distance(from, to), mask, out hit);

    /// <summary>The first collider that a moving ball touches.</summary>
    public static bool SphereCast(
        Vector3 origin, float radius, Vector3 direction, float reach, int mask, out RayHit hit,
        StartOverlap start = StartOverlap.Skip, Triggers triggers = Triggers.Ignore) =>
        CapsuleCast(origin, origin, radius, direction, reach, mask, out hit, start, triggers);

    /// <summary>Everything that a moving ball touches, nearest first.</summary>
    public static int SphereCastAll(
        Vector3 origin, float radius, Vector3 direction, float reach, int mask, Span<RayHit> hits,
        StartOverlap start = StartOverlap.Report, Triggers triggers = Triggers.Ignore)
    {
        if (!Accepts(origin, direction, reach + radius) || !Normalize(ref direction)) return 0;
        Follow(mask);
        return World.All(new CapsuleProbe(origin, origin, radius, direction, start), reach, new QueryFilter(mask, triggers), hits);
    }

    /// <param name="a">One end of the capsule's core; its round caps reach a radius beyond.</param>
    /// <param name="b">The other end.</param>
    public static bool CapsuleCast(
        Vector3 a, Vector3 b, float radius, Vector3 direction, float reach, int mask, out RayHit hit,
        StartOverlap start = StartOverlap.Skip, Triggers triggers = Triggers.Ignore)
    {
        hit = default;
        if (!Accepts(a, b, reach + radius) || !Accepts(direction, direction, 0f) || !Normalize(ref direction)) return false;
        Follow(mask);
        return World.First(new CapsuleProbe(a, b, radius, direction, start), reach, new QueryFilter(mask, triggers), out hit);
    }

    /// <summary>Fills the buffer with the colliders that a ball touches; returns how many.</summary>
    public static int OverlapSphere(Vector3 center, float radius, int mask, Span<Collider> found, Triggers triggers = Triggers.Ignore) =>
        OverlapCapsule(center, center, radius, mask, found, triggers);

    public static int OverlapCapsule(Vector3 a, Vector3 b, float radius, int mask, Span<Collider> found, Triggers triggers = Triggers.Ignore) =>
        Accepts(a, b, radius) ? Overlap(new CapsuleVolume(a, b, radius), mask, found, triggers) : 0;

    public static int OverlapBox(Vector3 center, Vector3 halfSize, Quaternion rotation, int mask, Span<Collider> found, Triggers triggers = Triggers.Ignore) =>
        Accepts(center, halfSize, rotation.LengthSquared())
            ? Overlap(new BoxVolume(QueryShape.Box(center, halfSize, rotation)), mask, found, triggers)
            : 0;

    /// <summary>True when a ball touches anything.</summary>
    public static bool CheckSphere(Vector3 center, float radius, int mask) => CheckCapsule(center, center, radius, mask);

    public static bool CheckCapsule(Vector3 a, Vector3 b, float radius, int mask)
    {
        Collider? one = null;
        return OverlapCapsule(a, b, radius, mask, new Span<Collider>(ref one!)) > 0;
    }

    public static bool CheckBox(Vector3 center, Vector3 halfSize, Quaternion rotation, int mask)
    {
        Collider? one = null;
        return OverlapBox(center, halfSize, rotation, mask, new Span<Collider>(ref one!)) > 0;
    }

    internal static void NoteMoved(Collider collider)
    {
        Moved[collider.Object.Layer].Add(collider);
        _movedLayers |= 1 << collider.Object.Layer;
    }

    /// <summary>
    /// Takes over the poses of everything on these layers that has moved since they were last asked about. The rest can wait: bodies move
    /// several times a frame, and most questions are only about walls.
    /// </summary>
    internal static void Follow(int mask = Everything)
    {
        for (var layers = _movedLayers & mask; layers != 0; layers &= layers - 1)
        {
            var moved = Moved[BitOperations.TrailingZeroCount(layers)];
            for (var i = 0; i < moved.Count; i++) moved[i].Follow();
            moved.Clear();
        }

        _movedLayers &= ~mask;
    }

    internal static bool Accepts(Vector3 a, Vector3 b, float length)
    {
        if (Maths.IsFinite(a) && Maths.IsFinite(b) && float.IsFinite(length)) return true;
        if (!_refused) Log.Error($"[Physics] A question with {a}, {b}, {length} was refused; further ones are refused silently.\n{Environment.StackTrace}");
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

    [SkipLocalsInit]
    private static int Overlap<TVolume>(in TVolume volume, int mask, Span<Collider> found, Triggers triggers) where TVolume : struct, IVolume
    {
        Follow(mask);
        Span<int> shapes = stackalloc int[Math.Min(found.Length, MostOverlaps)];
        var count = World.Overlap(volume, new QueryFilter(mask, triggers), shapes);
        for (var i = 0; i < count; i++) found[i] = World[shapes[i]].Owner!;
        return count;
    }

    [LoadHook(LoadPhase.StaticReset, 100)]
    internal static void ResetStatics()
    {
        World.Dispose();
        World = new QueryWorld();
        foreach (var moved in Moved) moved.Clear();
        _movedLayers = 0;
        Gravity = new Vector3(0f, -9.81f, 0f);
        _refused = false;
        ResetPairs();
        ResetBodies();
    }
}
