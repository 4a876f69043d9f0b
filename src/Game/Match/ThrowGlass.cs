namespace Quellor;

/// <summary>
/// Makes window panes behave like glass: one looks through them, and what is thrown goes through, a little slower, and breaks them.
/// Bullets break panes as they break anything.
/// </summary>
public static class ThrowGlass
{
    /// <summary>Speed that a thrown thing keeps, a pane.</summary>
    public const float ThrownKeep = 0.8f;

    public const float LauncherKeep = 0.9f;

    /// <summary>Seconds for which shards still slow what follows.</summary>
    private const float RecentBreak = 2f;

    private static readonly RayHit[] Hits = new RayHit[16];
    private static Pane[] _panes = [];
    private static int _paneCount;
    private static DestructibleManager? _source;
    private static bool _built;
    private static int _layer = -2;

    /// <param name="n">Across the pane.</param>
    /// <param name="hu">Half its size along u.</param>
    private readonly record struct Pane(Destructible d, Vector3 c, Vector3 n, Vector3 u, Vector3 v, float hu, float hv);

    private static int Layer => _layer == -2 ? _layer = DestructibleManager.Layer : _layer;

    /// <summary>Breaks when something flies through it.</summary>
    public static bool IsPane(Collider? collider) =>
        collider.Exists() && collider.Object.Layer == Layer && collider.Object.Get<Destructible>() is { kind: DestructibleKind.Glass };

    /// <summary>Can be looked through: panes, roofs of glass, nets of wire.</summary>
    public static bool IsWindow(Collider? collider)
    {
        if (!collider.Exists() || collider.Object.Layer != Layer) return false;
        if (collider.Object.Get<Destructible>() is { } item) return item.kind == DestructibleKind.Glass;
        return collider.Object.Name.StartsWith("DX_Glass", StringComparison.Ordinal) || collider.Object.Name.StartsWith("DX_Net", StringComparison.Ordinal);
    }

    /// <summary>The first thing but glass that a moving ball touches.</summary>
    /// <param name="throughRoofs">Glass roofs don't stop it either.</param>
    public static bool Cast(Vector3 from, float radius, Vector3 dir, out RayHit hit, float len, int mask, StartOverlap start, bool throughRoofs = false)
    {
        if (!Physics.SphereCast(from, radius, dir, len, mask, out hit, start)) return false;
        return !LetsThrough(hit.Collider, throughRoofs) || FirstSolid(Physics.SphereCastAll(from, radius, dir, len, mask, Hits, start), throughRoofs, out hit);
    }

    /// <summary>Lets something that moved from a to b cross the panes on its way; true when one broke.</summary>
    /// <param name="keep">Share of the speed left after each pane.</param>
    /// <param name="later">Seconds until then: shards that still fall now may be gone.</param>
    public static bool Through(Vector3 a, Vector3 b, float radius, ref Vector3 velocity, float keep, bool breakPanes = true, float later = 0f)
    {
        if (!Ensure()) return false;
        var broke = false;
        for (var i = 0; i < _paneCount; i++)
        {
            ref readonly var pane = ref _panes[i];
            float before = Vector3.Dot(a - pane.c, pane.n), after = Vector3.Dot(b - pane.c, pane.n);
            if (after > 0f == before > 0f || !pane.d.Exists()) continue;
            var at = a + (b - a) * (before / (before - after)) - pane.c;
            if (MathF.Abs(Vector3.Dot(at, pane.u)) > pane.hu + radius || MathF.Abs(Vector3.Dot(at, pane.v)) > pane.hv + radius) continue;
            if (pane.d.isBroken && Clock.Time + later - pane.d.brokenAt > RecentBreak) continue;
            velocity *= keep;
            if (!breakPanes || pane.d.isBroken) continue;
            DestructibleManager.ThrownThrough(pane.d);
            broke = true;
        }

        return broke;
    }

    private static bool Ensure()
    {
        var manager = DestructibleManager.I.Live();
        if (manager is null) return false;
        if (_built && ReferenceEquals(_source, manager)) return _paneCount > 0;
        (_source, _built, _paneCount) = (manager, true, 0);
        if (_panes.Length < manager.Count) _panes = new Pane[manager.Count];
        for (var i = 0; i < manager.Count; i++)
            if (manager.items[i].Live() is { kind: DestructibleKind.Glass } item && Array.Find(item.colliders, collider => collider is BoxCollider) is BoxCollider box) _panes[_paneCount++] = Measure(item, box);
        return _paneCount > 0;
    }

    private static Pane Measure(Destructible item, BoxCollider box)
    {
        var turn = box.Transform.Rotation;
        var half = Vector3.Abs(box.Size * box.Transform.Scale) * 0.5f;
        var center = box.Transform.TransformPoint(box.Center);
        if (half.X <= half.Y && half.X <= half.Z) return new Pane(item, center, turn.Right(), turn.Up(), turn.Forward(), half.Y, half.Z);
        return half.Y <= half.Z
            ? new Pane(item, center, turn.Up(), turn.Right(), turn.Forward(), half.X, half.Z)
            : new Pane(item, center, turn.Forward(), turn.Right(), turn.Up(), half.X, half.Y);
    }

    private static bool LetsThrough(Collider collider, bool roofs) => roofs ? IsWindow(collider) : IsPane(collider);

    private static bool FirstSolid(int count, bool throughRoofs, out RayHit hit)
    {
        for (var i = 0; i < count; i++)
        {
            if (!Hits[i].Collider.Exists() || LetsThrough(Hits[i].Collider, throughRoofs)) continue;
            hit = Hits[i];
            return true;
        }

        hit = default;
        return false;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _panes = [];
        _paneCount = 0;
        _source = null;
        _built = false;
        _layer = -2;
    }
}
