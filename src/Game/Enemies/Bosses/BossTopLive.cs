namespace Quellor;

/// <summary>
/// Reads on the host how hard bosses lean on this squad, once a second. As long as they do, whoever of the players stays in one place for some
/// seconds gets a grenade from the nearest boss.
/// </summary>
public sealed class BossTopLive : Component
{
    private const float ReadsEvery = 1f, WatchesEvery = 0.25f;

    /// <summary>Metres around a spot that count as staying there, seconds until he is driven out, and until it may happen again.</summary>
    private const float SpotRadius = 3f, StaysFor = 5f, Again = 20f;

    /// <summary>Metres from which a boss still throws.</summary>
    private const float Reach = 45f;

    private static BossTopLive? _instance;

    private readonly Dictionary<Combatant, (Vector3 At, float Since, float Next)> _stays = new(4);
    private float _pressure, _nextRead, _nextWatch;

    /// <summary>What a player has spent.</summary>
    internal Func<SceneObject, float> PointsOf { get; set; } = PrestigeHooks.PointsSpent;

    /// <summary>0 for nearly every squad.</summary>
    public static float Pressure => _instance.Live()?._pressure ?? 0f;

    /// <summary>A player's own doing, also what he has called from the sky, but not that of a companion or a sentry.</summary>
    public static bool IsFromPlayer(in DamageInfo hit) =>
        hit.attacker.Live() is { } attacker && !PlayerEquipment.IsSentryProxy(attacker) && attacker.GetInParents<Combatant>() is { isHuman: true };

    protected override void OnCreated() => _instance = this;

    protected override void OnUpdate()
    {
        if (!Net.IsServer) return;
        if (Clock.Time >= _nextRead)
        {
            _nextRead = Clock.Time + ReadsEvery;
            _pressure = Read();
            if (_pressure > 0f) Health.PeopleIncoming.Hold(this, Incoming);
            else Health.PeopleIncoming.Release(this);
        }

        if (_pressure <= 0f || Clock.Time < _nextWatch) return;
        _nextWatch = Clock.Time + WatchesEvery;
        foreach (var body in Combatant.PlayerSide)
            if (body.isHuman) Watch(body);
    }

    private float Read()
    {
        if (BossMove.All.Count == 0) return 0f;
        var (points, companions, paid) = (float.MaxValue, 0, 0);
        foreach (var body in Combatant.PlayerSide)
        {
            if (body.isHuman) points = Math.Min(points, PointsOf(body.Object));
            else if (body.Object.Get<CompanionAI>() is { } companion) (companions, paid) = (companions + 1, paid + (companion.Def.paid || body.isHired ? 1 : 0));
        }

        return companions == 0 || points == float.MaxValue ? 0f : BossTop.Pressure(points, paid / (float)companions, MainBosses());
    }

    /// <summary>Several bodies of one boss count once.</summary>
    private static int MainBosses()
    {
        var alive = BossMove.All.Where(static boss => !boss.Enemy.IsDead).Select(static boss => boss.Enemy.Archetype!.role).ToList();
        var planned = WaveDirector.I.Live() is { } director ? BossSchedule.Here(director.CurrentWave).Count(alive.Contains) : 0;
        return planned > 0 ? planned : alive.Count;
    }

    private float Incoming(DamageInfo hit) =>
        hit.attackerTeam == Team.Enemies && hit.attacker.Live()?.Get<EnemyAI>() is { IsBoss: true } ? BossTop.HitOnPeople(hit, _pressure) : 1f;

    private void Watch(Combatant body)
    {
        var at = body.Transform.Position;
        // Whoever helps a friend up isn't hiding.
        if (Combatant.PlayerSide.Exists(other => other != body && other.IsDowned && Vector3.Distance(other.Transform.Position, at) <= SpotRadius))
        {
            _stays.Remove(body);
            return;
        }

        // Nor is whoever lies there himself: his time begins when he is up.
        var stay = _stays.GetValueOrDefault(body);
        if (stay.Since <= 0f || !body.IsTargetable || Vector3.Distance(stay.At, at) > SpotRadius) stay = (at, Clock.Time, stay.Next);
        else if (Clock.Time - stay.Since >= StaysFor && Clock.Time >= stay.Next && Nearest(at) is { } boss && boss.Lob(at)) stay.Next = Clock.Time + Again;
        _stays[body] = stay;
    }

    private static EnemyAI? Nearest(Vector3 at)
    {
        EnemyAI? nearest = null;
        var least = Reach;
        foreach (var boss in BossMove.All)
        {
            var away = Vector3.Distance(boss.Transform.Position, at);
            if (boss.Enemy.IsDead || boss.Enemy.WoundedActive || !boss.Enemy.Walk.OnMesh || away > least) continue;
            (nearest, least) = (boss.Enemy, away);
        }

        return nearest;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}
