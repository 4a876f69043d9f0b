using System.Globalization;

namespace Quellor;

// The last of a wave mustn't sit in a corner while the squad looks for them.
public sealed partial class WaveDirector
{
    private readonly Dictionary<EnemyAI, float> _stallDistances = [];
    private readonly List<Transform> _nearPoints = [];
    private WaveStallRules.Clock _stallClock;
    private float _stallSeenAt;
    private float _stallDiagAt;

    private void ResetStall()
    {
        _stallClock = default;
        _stallDistances.Clear();
        (_stallSeenAt, _stallDiagAt) = (Clock.Time, Clock.Time);
    }

    private void StallStep()
    {
        var now = Clock.Time;
        if (!WaveStallRules.InTail(Phase == WavePhase.Active, true, EnemiesRemaining, false)) _stallDiagAt = now;
        else if (WaveStallRules.DiagDue(Phase == WavePhase.Active, EnemiesRemaining, now, _stallDiagAt))
        {
            _stallDiagAt = now;
            foreach (var enemy in EnemyAI.Alive) Log.Info(string.Create(CultureInfo.InvariantCulture, $"[WaveDirector] Wave {CurrentWave}, {EnemiesRemaining} left: {enemy.DebugState} at {enemy.Transform.Position:0}"));
        }

        var alive = EnemyAI.Alive.Count;
        var inTail = WaveStallRules.InTail(Phase == WavePhase.Active, AllHaveCome, alive, GoesOn);
        var progress = inTail && AnybodyHurtSince(_stallSeenAt);
        _stallSeenAt = now;
        if (!inTail || progress) _stallDistances.Clear();
        var act = WaveStallRules.Step(ref _stallClock, inTail, alive, progress, now);
        if (act == WaveStallRules.Act.None) return;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.IsDead || enemy.Archetype is not { } type
                || WaveStallRules.Exempt(type.Is(EnemyTraits.Flies), enemy.WoundedActive, type.role is EnemyRole.MortarCrew or EnemyRole.GunCrew)) continue;
            var target = NearestHuman(enemy.Transform.Position);
            if (act == WaveStallRules.Act.Relocate && BringNear(enemy, target)) target = NearestHuman(enemy.Transform.Position);
            enemy.ServerStallHunt(target);
            _stallDistances[enemy] = DistanceTo(target, enemy);
            Log.Info(string.Create(CultureInfo.InvariantCulture, $"[WaveDirector] Wave {CurrentWave} {act}: {enemy.Name} goes after {target.Live()?.callsign ?? "nobody"} at {_stallDistances[enemy]:0} m"));
        }
    }

    private static float DistanceTo(Combatant? target, EnemyAI enemy) => target.Exists() ? Vector3.Distance(target.Transform.Position, enemy.Transform.Position) : 0f;

    /// <summary>Puts an enemy that gets nowhere on a hidden spawn point near the squad.</summary>
    private bool BringNear(EnemyAI enemy, Combatant? target)
    {
        var at = enemy.Transform.Position;
        var before = _stallDistances.GetValueOrDefault(enemy, float.MaxValue);
        if (!WaveStallRules.NeedsRelocate(Navigation.Sample(at, NearGround, out _), ReachesSquad(at), before, DistanceTo(target, enemy))) return false;
        var centre = GatherRefs();
        _nearPoints.Clear();
        for (var i = 0; i < _regions.Length; i++)
            if (IsOpen(i)) _nearPoints.AddRange(_regions[i].points);
        _nearPoints.Sort((one, other) => Vector3.DistanceSquared(one.Position, centre).CompareTo(Vector3.DistanceSquared(other.Position, centre)));

        // Looking for a way takes time, so the first that has one will do.
        Vector3? best = null;
        foreach (var point in _nearPoints)
        {
            if (!PointValid(point) || !Navigation.Sample(point.Position, NearGround, out var ground) || !ReachesSquad(ground)) continue;
            best = ground;
            break;
        }

        return (best ?? GateToSquad(centre)) is { } place && enemy.ServerPutAt(place);
    }

    private static bool AnybodyHurtSince(float time)
    {
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Health.Live()?.LastDamageTime >= time) return true;
        foreach (var body in Combatant.PlayerSide)
            if (body.health.Live()?.LastDamageTime >= time) return true;
        return Combatant.Structures.Exists(body => body.health.Live()?.LastDamageTime >= time);
    }
}
