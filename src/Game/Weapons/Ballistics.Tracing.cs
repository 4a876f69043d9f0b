namespace Quellor;

/// <summary>What a bullet meets first.</summary>
public static partial class Ballistics
{
    private static readonly RayHit[] Crossed = new RayHit[24];
    private static readonly RayHit[] ManyCrossed = new RayHit[256];
    private static bool _overflowWarned;

    /// <summary>All layers that stop bullets.</summary>
    public static int ShotMask { get; } =
        ~(1 << GameLayers.ViewModel | 1 << GameLayers.Corpse | 1 << GameLayers.PlayerClip | 1 << GameLayers.NoQuery | 1 << Layers.IgnoreRays | 1 << Layers.Interface);

    /// <summary>The nearest thing that counts: bullets pass the shooter, living allies and the dead.</summary>
    public static bool Trace(Vector3 origin, Vector3 direction, float range, SceneObject? owner, Team team, out RayHit hit)
    {
        var found = TraceNow(origin, direction, range, owner, team, out hit);
        if (!LagRewind.Active) return found;
        var nearest = found ? hit.Distance : range;
        if (LagRewind.TryRewoundHit(origin, direction, range, team, nearest, out var rewound)) (hit, found, nearest) = (rewound, true, rewound.Distance);
        if (found && IsEnemyOf(hit.Collider, team)) return true;
        if (!LagRewind.TryPoseSlackHit(origin, direction, range, team, nearest, out var slack)) return found;
        hit = slack;
        return true;
    }

    public static bool IsEnemyOf(Collider? collider, Team team) =>
        Hitbox.Resolve(collider, out _, out _) is { } health && health.team != Team.Neutral && health.team != team;

    private static bool TraceNow(Vector3 origin, Vector3 direction, float range, SceneObject? owner, Team team, out RayHit hit)
    {
        // Most shots end at the first thing in their way; only the others need the list.
        if (!Physics.Ray(origin, direction, range, ShotMask, out hit)) return false;
        if (Stops(hit.Collider, owner, team)) return true;
        var count = Physics.RayAll(origin, direction, range, ShotMask, Crossed);
        if (FirstThatStops(Crossed, count, owner, team, out hit)) return true;
        if (count < Crossed.Length) return false;
        if (!_overflowWarned) Log.Warn($"[Ballistics] shot trace crossed {count}+ colliders (range {range:0} m); re-traced with a {ManyCrossed.Length}-slot buffer.");
        _overflowWarned = true;
        count = Physics.RayAll(origin, direction, range, ShotMask, ManyCrossed);
        return FirstThatStops(ManyCrossed, count, owner, team, out hit);
    }

    private static bool FirstThatStops(RayHit[] hits, int count, SceneObject? owner, Team team, out RayHit hit)
    {
        for (var i = 0; i < count; i++)
        {
            if (!Stops(hits[i].Collider, owner, team)) continue;
            hit = hits[i];
            return true;
        }

        hit = default;
        return false;
    }

    private static bool Stops(Collider collider, SceneObject? owner, Team team)
    {
        if (owner.Exists() && collider.Transform.IsBelow(owner.Transform)) return false;
        // A glass roof never breaks, nor does a net of wire. Whoever is seen through it can be shot through it too, or two would fight in vain.
        if (Hitbox.Resolve(collider, out _, out _) is not { } health) return !ThrowGlass.IsWindow(collider);
        return !health.IsDead && (team == Team.Neutral || health.team != team) && !HasPierced(health);
    }
}
