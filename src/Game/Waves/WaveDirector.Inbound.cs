using System.Globalization;

namespace Quellor;

// Specials are announced at their gate, and come through it some seconds later.
public sealed partial class WaveDirector
{
    private readonly List<PendingHeavy> _heavyPending = new(2);

    /// <summary>A special on its way to a gate.</summary>
    /// <param name="announceAt">When everybody is told of it; 0 once they know.</param>
    private record struct PendingHeavy(SpawnOrder order, int region, float spawnAt, float rerouteAt, float blockedSince, float announceAt = 0f);

    private static bool IsAnnounced(EnemyRole role) => role == EnemyRole.Heavy || BossDefs.IsBoss(role);

    /// <summary>Brings a special later than the rest of its push: only then does it choose a gate, and everybody hears of it.</summary>
    internal void AnnounceLater(SpawnOrder order, float seconds) =>
        _heavyPending.Add(new PendingHeavy(order, order.region, float.MaxValue, float.MaxValue, -1f, Clock.Time + seconds));

    private void AnnounceHeavy(SpawnOrder order, int region, float delay)
    {
        var now = Clock.Time;
        _heavyPending.Add(new PendingHeavy(order, region, now + delay, now + delay + DirectorTuning.HeavyBlockedReroute, -1f));
        var (landmark, gate, hasGate) = GateOf(order.role, region);
        HeavyInboundRpc(order, landmark, gate, hasGate, delay, arrived: false);
        Decide(string.Create(CultureInfo.InvariantCulture, $"{order.role} inbound: {(hasGate ? landmark : "no")} gate in {delay:0}s"));
    }

    /// <summary>Where players are told to look. Whoever is let down on ropes lands beside the squad, not at the gate whose turn it is.</summary>
    private (string landmark, Vector3 gate, bool hasGate) GateOf(EnemyRole role, int region) =>
        region >= 0 && role != EnemyRole.ShadowCell ? (Landmark(_regions[region]), _regions[region].GatePosition, true) : ("", default, false);

    /// <summary>Nobody else comes before him, or is announced and on his way.</summary>
    private bool IsNext(in PendingHeavy heavy)
    {
        foreach (var other in _heavyPending)
            if (other.announceAt < heavy.announceAt) return false;
        return true;
    }

    private void TickHeavies()
    {
        for (var i = _heavyPending.Count - 1; i >= 0; i--)
        {
            var heavy = _heavyPending[i];
            if (heavy.announceAt > 0f)
            {
                // Players don't wait for a fight that only the clock holds back. The last one announced may have come in this very frame.
                if (Clock.Time < heavy.announceAt && !(EnemyAI.Alive.Count == 0 && _queue.Count == 0 && IsNext(heavy))) continue;
                var boss = BossDefs.IsBoss(heavy.order.role);
                if (!HasRoomFor(heavy.order.role) || FreeGate(boss ? _lastBossGate : heavy.region) is not (>= 0 and var free))
                {
                    _heavyPending[i] = heavy with { announceAt = Clock.Time + BlockedRetry };
                    continue;
                }

                _heavyPending.RemoveAt(i);
                if (boss) _lastBossGate = free;
                AnnounceHeavy(heavy.order, free, DirectorTuning.HeavyInboundDelay);
                continue;
            }

            if (Clock.Time < heavy.spawnAt) continue;
            if (Archetype(heavy.order.role) is not { } type)
            {
                Log.Warn($"[WaveDirector] No EnemyArchetype for role {heavy.order.role}; dropping announced Heavy.");
                _heavyPending.RemoveAt(i);
                continue;
            }

            if (HeavyPoint(ref heavy) is { } point)
            {
                _heavyPending.RemoveAt(i);
                var enemy = SpawnOrderAt(heavy.order, type, heavy.region, point);
                var (landmark, gate, hasGate) = GateOf(heavy.order.role, heavy.region);
                HeavyInboundRpc(heavy.order, landmark, gate, hasGate, 0f, arrived: true);
                if (enemy is not null) BringEscort(enemy);
            }
            else if (Rerouted(ref heavy))
            {
                _heavyPending.RemoveAt(i);
            }
            else
            {
                _heavyPending[i] = heavy with { spawnAt = Clock.Time + BlockedRetry };
            }
        }
    }

    /// <summary>-1 while players see them all.</summary>
    private int FreeGate(int avoid)
    {
        EvaluateRegions();
        return RegionForTactic(SpawnTactic.Assault, avoid);
    }

    private Transform? HeavyPoint(ref PendingHeavy heavy)
    {
        EnsureRotation();
        if (PickRotated(heavy.region, strict: false) is { } point) return point;
        if (heavy.blockedSince < 0f) heavy.blockedSince = Clock.Time;
        return Clock.Time - heavy.blockedSince >= EscapeAfter ? HeavyEscapePoint(heavy.region) : null;
    }

    /// <summary>A gate that stays blocked sends its heavy to another one.</summary>
    private bool Rerouted(ref PendingHeavy heavy)
    {
        if (Clock.Time < heavy.rerouteAt) return false;
        var other = FreeGate(heavy.region);
        if (other >= 0 && other != heavy.region)
        {
            AnnounceHeavy(heavy.order, other, DirectorTuning.HeavyRerouteDelay);
            return true;
        }

        heavy.rerouteAt = Clock.Time + RerouteAgainAfter;
        return false;
    }
}
