using System.Globalization;

namespace Quellor;

// Bosses call for more men while they fight.
public sealed partial class WaveDirector
{
    private const float CallGap = 0.4f, CallAgain = 0.5f;
    private const float TroopsLandWithin = 4f;

    private static readonly RemoteCall<WaveDirector, Vector3> BossAnswer =
        new(SendTo.Everyone, static (_, at) => AudioPlayer.Cue3D("Enemy/hound__bark", Sfx.Beep, at, 1f, 0.9f, 70f));

    private readonly List<BossCall> _bossCalls = [];

    /// <param name="left">Still to come.</param>
    /// <param name="until">Whoever hasn't come by then stays away.</param>
    private record struct BossCall(EnemyAI boss, EnemyRole role, EnemyVariant variant, int left, float until, float nextTry);

    private int CalledByBosses
    {
        get
        {
            var sum = 0;
            foreach (var call in _bossCalls)
                if (IsHeard(call)) sum += call.left;
            return sum;
        }
    }

    /// <summary>Enemies that may be on the field at once.</summary>
    public int BossAliveCap => Phase == WavePhase.Active ? AliveCap : 0;

    /// <summary>Brings so many one by one, through the gate nearest to the boss, as long as he lives.</summary>
    /// <param name="timeout">Seconds.</param>
    public void ServerBossReinforce(EnemyAI? boss, EnemyRole role, int count, float timeout, EnemyVariant variant)
    {
        if (IsServer && boss.Exists() && count > 0) _bossCalls.Add(new BossCall(boss, role, variant, count, Clock.Time + timeout, Clock.Time));
    }

    /// <summary>Brings so many at once through the best gate. Returns who came.</summary>
    public List<EnemyAI> ServerRallyReinforce(int count)
    {
        var came = new List<EnemyAI>();
        if (!IsServer || Phase != WavePhase.Active || _def is null) return came;
        EvaluateRegions();
        var gate = RegionForTactic(SpawnTactic.Assault, -1);
        for (var i = 0; i < count; i++)
        {
            var order = i % 3 == 2 ? new SpawnOrder(EnemyRole.Rusher, SpawnTactic.Assault, false, EnemyVariant.None) : new SpawnOrder(EnemyRole.Standard, SpawnTactic.Assault, true, EnemyVariant.None);
            var region = gate;
            if (Archetype(order.role) is not { } type || !PickSpawnPoint(order, ref region, out var point, out _) || SpawnOrderAt(order, type, region, point!) is not { } enemy) break;
            came.Add(enemy);
        }

        if (came.Count > 0) Decide(string.Create(CultureInfo.InvariantCulture, $"Rally: {came.Count} reinforcement(s) in"));
        return came;
    }

    /// <summary>Puts one of a boss's men, or his drone, right where he wants it.</summary>
    public EnemyAI? ServerBoss2Spawn(EnemyRole role, EnemyVariant variant, Vector3 place, Quaternion facing) =>
        IsServer && Archetype(role) is { } type ? SpawnAt(new SpawnOrder(role, SpawnTactic.Escort, false, variant), type, -1, place, facing) : null;

    /// <summary>Where a boss's mortar could stand, and the way it looks.</summary>
    public (Vector3 At, float Yaw)? ServerBoss2Pit(Vector3 hint) => IsServer && LateSpots.MortarPit(_regions, hint) is { } pit ? (pit.position, pit.yaw) : null;

    /// <summary>A soldier whom a helicopter lets down. None while several bosses share the wave.</summary>
    /// <param name="slot">His number.</param>
    public EnemyAI? ServerHeliTroop(EnemyAI? boss, Vector3 place, Quaternion facing, int slot)
    {
        if (!IsServer || Phase != WavePhase.Active || boss.Live()?.Archetype is not { } helicopter || !Bosses2.IsHeli(helicopter.role) || !BossSchedule.AllowsTroops(CurrentWave)) return null;
        var role = slot % 2 == 1 ? EnemyRole.Rusher : EnemyRole.Standard;
        if (!Navigation.Sample(place, TroopsLandWithin, out var ground) || Archetype(role) is not { } type) return null;
        var troop = SpawnAt(new SpawnOrder(role, SpawnTactic.Escort, true, EnemyVariant.None), type, -1, ground, facing);
        troop?.ServerSetBossMaster(boss);
        return troop;
    }

    /// <summary>Whether another boss still has to be beaten.</summary>
    public bool ScheduleBossesLeft(EnemyAI dying) =>
        EnemyAI.Alive.Exists(enemy => enemy != dying && enemy is { IsBoss: true, IsDead: false }) || BossesComing;

    /// <summary>Nobody comes any more for one who has fallen.</summary>
    private static bool IsHeard(in BossCall call) => call.boss.Live() is { IsDead: false };

    private void BossTick()
    {
        for (var i = _bossCalls.Count - 1; i >= 0; i--)
        {
            var call = _bossCalls[i];
            if (!IsHeard(call) || call.left <= 0 || Clock.Time >= call.until || Archetype(call.role) is not { } type) _bossCalls.RemoveAt(i);
            else if (Clock.Time >= call.nextTry) _bossCalls[i] = Answer(call, type);
        }
    }

    private BossCall Answer(BossCall call, EnemyArchetype type)
    {
        var order = new SpawnOrder(call.role, SpawnTactic.Rush, false, call.variant);
        var region = NearestRegion(call.boss.Transform.Position);
        if (!PickSpawnPoint(order, ref region, out var point, out var wait)) return call with { nextTry = Clock.Time + Math.Max(CallAgain, wait) };
        if (SpawnOrderAt(order, type, region, point!) is { } enemy)
        {
            enemy.ServerSetBossMaster(call.boss);
            BossAnswerRpc(point!.Position);
        }

        Decide(string.Create(CultureInfo.InvariantCulture, $"Boss call: {call.role} in at {Landmark(_regions[region])} gate for {call.boss.Name}, {call.left - 1} to come"));
        return call with { left = call.left - 1, nextTry = Clock.Time + CallGap };
    }

    private int NearestRegion(Vector3 from)
    {
        var nearest = -1;
        for (var i = 0; i < _regions.Length; i++)
            if (_regions[i].Exists() && (nearest < 0 || Vector3.DistanceSquared(_regions[i].GatePosition, from) < Vector3.DistanceSquared(_regions[nearest].GatePosition, from))) nearest = i;
        return nearest;
    }

    private void BossAnswerRpc(Vector3 at) => BossAnswer.Send(this, at);
}
