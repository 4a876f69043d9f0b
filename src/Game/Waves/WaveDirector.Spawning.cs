/*
 * Turns queued orders into enemies on the field. TrySpawnNext handles at most one order per call:
 * PromoteUncappedOrder brings one that the caps allow to the front, FindSpawnPoint looks for a
 * place, and SpawnOrderAt spawns there and notes the gate and point as used. SpawnAt settles
 * variant, scaling and tactic, and also serves the rope drops, which have no gate. When caps or
 * gates block, the order stays queued and _nextSpawnAt is put off.
 */
namespace Quellor;

// From an order to an enemy on the field.
public sealed partial class WaveDirector
{
    private const float BlockedRetry = 1f;

    /// <summary>Seconds for which nobody comes while friends stand at every open gate.</summary>
    private const float GuardedAtMost = 8f;

    private const float EscapeAfter = 3f;
    private const float RerouteAgainAfter = 10f;
    private const float BossScale = 3f;
    private const float BombHoundHealth = 100f;

    private readonly HashSet<EnemyAI> _elites = [];
    private float _nextSpawnAt;

    /// <summary>Seconds for which they have stood there.</summary>
    private float _guardedFor;

    private int _eliteHuntCursor;

    private static int AliveOf(EnemyRole role)
    {
        var count = 0;
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Archetype?.role == role) count++;
        return count;
    }

    private static int HardAlive()
    {
        var count = 0;
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Archetype is { } type && VeteranMix.IsHard(type.role)) count++;
        return count;
    }

    /// <summary>
    /// Gives the Standard archetype for a role that is kept back. Where there is none at all the
    /// result is null, and TrySpawnNext drops the order.
    /// </summary>
    private static EnemyArchetype? Archetype(EnemyRole role) =>
        GameAssets.I?.Enemy(role) is { keptBack: true } ? GameAssets.I.Enemy(EnemyRole.Standard) : GameAssets.I?.Enemy(role);

    /// <summary>Whether waves bring this role.</summary>
    public static bool Brings(EnemyRole role) => GameAssets.I?.Enemy(role) is { keptBack: false };

    private void TrySpawnNext()
    {
        // False for an empty queue, too, so past this point _queue[0] exists.
        if (!PromoteUncappedOrder())
        {
            _nextSpawnAt = Clock.Time + BlockedRetry;
            return;
        }

        var order = _queue[0];
        if (Archetype(order.role) is not { } type)
        {
            Log.Warn($"[WaveDirector] No EnemyArchetype for role {order.role} in GameAssets.enemies; dropping order.");
            _queue.RemoveAt(0);
            return;
        }

        var region = order.region;
        if (FindSpawnPoint(order, ref region, out var point, out var wait))
        {
            // Removed first, or else SendMateBy would find this same order instead of the second
            // man's.
            _queue.RemoveAt(0);
            SpawnOrderAt(order, type, region, point!);
            if (order.role == EnemyRole.GunCrew) SendMateBy(region);
        }
        else
        {
            _nextSpawnAt = Clock.Time + wait;
        }
    }

    /// <summary>Friends who guard every gate wait for their fight: after a while somebody comes near them, too, though never before their eyes.</summary>
    private bool FindSpawnPoint(SpawnOrder order, ref int region, out Transform? point, out float wait)
    {
        if (PickSpawnPoint(order, ref region, out point, out wait))
        {
            _guardedFor = 0f;
            return true;
        }

        // Adds up the waits asked for, not time measured. With waits of 1 s, the eighth miss in a
        // row reaches 8 and searches again with no distance to keep. A find in that second search
        // doesn't reset the sum, so later misses search twice at once until a normal find does.
        if ((_guardedFor += wait) < GuardedAtMost) return false;
        _awayFromSquad = 0f;
        var found = PickSpawnPoint(order, ref region, out point, out wait);
        _awayFromSquad = DirectorTuning.MinSpawnDistance;
        return found;
    }

    /// <summary>Two who carry one gun come by one gate.</summary>
    private void SendMateBy(int region)
    {
        var mate = _queue.FindIndex(static order => order.role == EnemyRole.GunCrew);
        if (mate >= 0) _queue[mate] = _queue[mate] with { region = region };
    }

    /// <summary>Brings the first order that may spawn now to the front.</summary>
    private bool PromoteUncappedOrder()
    {
        // The others keep their order: if A and B are capped, A B C becomes C A B.
        for (var i = 0; i < _queue.Count; i++)
        {
            if (!MaySpawn(_queue[i])) continue;
            if (i == 0) return true;
            var order = _queue[i];
            _queue.RemoveAt(i);
            _queue.Insert(0, order);
            return true;
        }

        return false;
    }

    /// <summary>
    /// Every cap must leave room: the one for the role, the one for bombers (a third waits while
    /// two live) and the one that all hard roles share.
    /// </summary>
    private bool MaySpawn(SpawnOrder order) => AliveOf(order.role) < DirectorTuning.RoleAliveCap(order.role, _squad.useCoopMaxAlive)
        && (order is not { role: EnemyRole.Hornet, variant: EnemyVariant.Bomber } || EnemyAI.AliveBombers <= 1)
        && (!VeteranMix.IsHard(order.role) || HardAlive() < VeteranMix.HardAliveCap(CurveWave, _squad.useCoopMaxAlive));

    private EnemyAI? SpawnOrderAt(SpawnOrder order, EnemyArchetype type, int region, Transform point)
    {
        if (SpawnAt(order, type, region, point.Position, point.Rotation) is not { } enemy) return null;
        if (region >= 0) _regions[region].LastUsedTime = Clock.Time;
        _pointLastUse[point] = Clock.Time;
        NoteSpawnPoint(point);
        return enemy;
    }

    /// <summary>Anywhere on the map; no gate counts as used.</summary>
    private EnemyAI? SpawnAt(SpawnOrder order, EnemyArchetype type, int region, Vector3 place, Quaternion facing)
    {
        var wave = CurveWave;
        var (elite, variant) = (order.elite, order.role == EnemyRole.Hound ? WaveDefinitions.HoundVariant(wave, order.variant) : order.variant);
        // Both calls can change elite and variant, so they come before the scaling that reads
        // them.
        EliteOperators.OperatorOrder(wave, order.role, ref elite, ref variant);
        LateSquads.SentinelOrder(wave, order.role, ref elite, ref variant);
        var scaling = ScalingTuning.ForWave(wave, _def?.modifier ?? WaveModifier.None, elite, order.role);
        scaling.health = ScalingTuning.SpawnHealthScale(order.role, variant, wave, scaling.health, _squad.heavyHealth, PrestigeHooks.EnemyToughness(wave), MapBadges.EnemyHealthMult,
            BossScale, type.health, BombHoundHealth) * NightmareRules.Mult(CurrentWave);
        if (EnemyPool.Spawn(type, place, facing, scaling, variant) is not { } enemy) return null;
        // Feeds WaveParSeconds, rope drops included: 10 enemies make a par of 10 * 3.5 + 30 = 65
        // s.
        _spawnedThisWave++;
        // RewardMultiplier pays by this set, so an enemy that comes from the pool as a plain one
        // must be taken out.
        if (elite) _elites.Add(enemy);
        else _elites.Remove(enemy);
        ApplyTactic(enemy, order, region);
        return enemy;
    }

    private void ApplyTactic(EnemyAI enemy, SpawnOrder order, int region)
    {
        // Cleared first, since an order that is neither Rush nor Flank sets nothing and an enemy
        // from the pool could keep its old aims.
        enemy.SetPressureTarget(null);
        enemy.SetApproachPoint(null);
        // After a rope drop region is -1, and the nearest player is sought from where he landed.
        var gate = region >= 0 ? _regions[region].GatePosition : enemy.Transform.Position;
        var target = NearestHuman(gate);
        if (target.Exists())
        {
            if (order.tactic == SpawnTactic.Rush) enemy.SetPressureTarget(target);
            else if (order.tactic == SpawnTactic.Flank) enemy.SetApproachPoint(FlankPoint(target, gate));
        }

        // Comes last, so that it replaces the target of a Rush. The cursor moves on with each such
        // elite, so the next one asks for the next player.
        if (order.elite && _def?.modifier == WaveModifier.EliteHunt) enemy.SetPressureTarget(HumanByIndex(_eliteHuntCursor++));
    }
}
