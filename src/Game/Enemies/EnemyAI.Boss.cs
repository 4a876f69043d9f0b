namespace Quellor;

// Those whom a boss has brought or called belong to him, and he may make them stronger.
public sealed partial class EnemyAI
{
    private const float RageAggression = 2f;

    /// <summary>Of a grenade that only drives somebody from his place.</summary>
    private const float LobDamage = 45f;

    private const float BoostShows = 1.001f;
    private const float AimShows = 0.02f;

    /// <summary>Whoever fights with a player's gun has more for it than a player, or a long fight would end with him standing about.</summary>
    private const int SpareRounds = 100_000;

    private readonly List<EnemyAI> _escort = [];
    private EnemyAI? _bossMaster;
    private float _gunShare = 1f;
    private BossMove? _bossMove;

    /// <summary>The boss whose man it is; known on the host.</summary>
    [Live]
    public EnemyAI? BossMaster => _bossMaster.Live();

    /// <summary>His men, in the order in which they joined him; known on the host.</summary>
    public IReadOnlyList<EnemyAI> BossEscort => _escort;

    /// <summary>Those with whom he shares his health; known on the host.</summary>
    public BossTeam? BossTeam { get; internal set; }

    /// <summary>Another member of its boss team still stands.</summary>
    public bool BossTeamPartialKill => BossTeam?.HasOthersThan(this) == true;

    /// <summary>Smoke that it has made itself, and sees out of.</summary>
    [Live]
    internal SmokeScreen? OwnSmoke { get => field.Live(); set; }

    /// <summary>What its guns do, of what they did when it came. Each who wants a change holds a factor.</summary>
    public Held<float> Strength { get; } = Held.Factor();

    /// <summary>Its attacks, if it is a boss.</summary>
    [Live]
    public BossMove? BossMove => _bossMove.Exists() ? _bossMove : _bossMove = Object.Get<BossMove>();

    /// <summary>Whether a boss that nothing can hurt just now stands this near to a point.</summary>
    public static bool BossShieldAt(Vector3 point)
    {
        foreach (var boss in BossMove.All)
            if (boss is { IsInvincible: true, Enemy.IsDead: false } && Vector3.Distance(boss.Transform.Position + Vector3.UnitY, point) <= 2.2f) return true;
        return false;
    }

    /// <summary>Host.</summary>
    public void ServerSetBossMaster(EnemyAI? boss)
    {
        if (!IsServer || !boss.Exists() || boss == this) return;
        BossClearMaster();
        _bossMaster = boss;
        Show(EnemySign.BossMan, true);
        boss._escort.Add(this);
    }

    /// <summary>It is nobody's man any more.</summary>
    public void BossClearMaster()
    {
        BossMaster?._escort.Remove(this);
        _bossMaster = null;
    }

    /// <summary>Everybody sees where it aims.</summary>
    internal void ShowAim(Vector3 point)
    {
        if (Vector3.DistanceSquared(point, _laserPoint.Value) > AimShows * AimShows) _laserPoint.Value = point;
    }

    /// <summary>What it shoots with from now on.</summary>
    /// <param name="share">Of the gun's damage.</param>
    internal void Arm(WeaponData gun, float share)
    {
        _gunShare = share;
        _weapon = new WeaponInstance(gun) { damageScale = Scaling.damage * share };
        _weapon.SetAmmo(_weapon.Mag, SpareRounds);
        if (EnemyLoadout.Attachments(Archetype!.role) != 0) _weapon.Mount(Attachment.Suppressor, 0);
    }

    /// <summary>Host: throws a weak grenade without any sign. False if there is no way for it.</summary>
    internal bool Lob(Vector3 at)
    {
        var hand = HandPoint();
        if (!PlanGrenade(hand, at, EnemyGrenade.FragFuse, hurts: true, out var velocity)) return false;
        LaunchGrenade(EnemyGrenadeKind.Frag, hand, velocity, EnemyGrenade.FragFuse, damage: LobDamage);
        return true;
    }

    /// <summary>From now on it presses harder.</summary>
    internal void Enrage()
    {
        var scaling = Scaling;
        scaling.aggression = Math.Max(scaling.aggression, RageAggression);
        Scaling = scaling;
    }

    private void TakeStrength()
    {
        var strength = Strength.Value;
        if (_weapon is not null) _weapon.damageScale = Scaling.damage * strength * _gunShare;
        Show(EnemySign.Boosted, strength > BoostShows && !IsDead);
    }

    private void OrphanEscort()
    {
        foreach (var escort in _escort.ToArray())
        {
            if (!escort.Exists() || escort.IsDead || !escort.IsSpawned) continue;
            BossMove?.Orphans(escort);
            escort._bossMaster = null;
        }

        _escort.Clear();
    }
}
