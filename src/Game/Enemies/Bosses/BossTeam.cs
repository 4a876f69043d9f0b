namespace Quellor;

/// <summary>Several bosses with one health: whoever is hit, all lose it, and one falls at each equal part of it. Known on the host.</summary>
public sealed class BossTeam
{
    private const float Roundings = 0.0001f;

    private readonly List<EnemyAI> _members = [];
    private readonly List<EnemyAI> _falling = [];
    private readonly float _pool;
    private bool _shares;

    private BossTeam(EnemyAI leader)
    {
        _pool = Math.Max(1f, leader.Health!.max);
        Add(leader);
        foreach (var escort in leader.BossEscort)
            if (escort.Archetype?.role == leader.Archetype!.role && Stands(escort)) Add(escort);
        Size = _members.Count;
    }

    /// <summary>How many they were.</summary>
    public int Size { get; }

    /// <summary>When one of them last began an attack, so that they don't all begin at once.</summary>
    public float LastBegan { get; set; } = -99f;

    /// <summary>What they have done to each target lately, all together.</summary>
    public DamageWindow Dealt { get; } = new(most: 40f, seconds: 1f);

    public int Standing => _members.Count(Stands);

    /// <summary>Those who still stand.</summary>
    public IEnumerable<EnemyAI> Members => _members.Where(Stands);

    /// <summary>Makes one team of a boss and those of his men who are like him.</summary>
    public static BossTeam Form(EnemyAI leader)
    {
        var team = new BossTeam(leader);
        foreach (var member in team._members) member.BossTeam = team;
        return team;
    }

    /// <summary>How many of a team stand while this share of its health is left.</summary>
    public static int StandingAt(float share, int size) => share <= 0f || size < 1 ? 0 : Math.Clamp((int)MathF.Ceiling(size * share - Roundings), 1, size);

    public bool HasOthersThan(EnemyAI member) => _members.Exists(other => other != member && Stands(other));

    private static bool Stands(EnemyAI member) => member.Exists() && member.IsSpawned && member.Health.Live() is { IsAlive: true };

    private void Add(EnemyAI member)
    {
        _members.Add(member);
        var health = member.Health!;
        var left = Math.Clamp(_members[0].Health!.Current, 1f, _pool);
        health.max = _pool;
        health.ServerSetCurrent(left);
        health.Damaged.Listen(member, hit => Share(member, hit));
    }

    /// <summary>Whoever was hit falls first when somebody has to, then those who stand nearest to him. Whom nothing can hurt now loses his health, but not his life.</summary>
    private void Share(EnemyAI struck, DamageInfo hit)
    {
        if (_shares) return;
        _shares = true;
        var left = Math.Max(0f, struck.Health!.Current);
        _falling.Clear();
        foreach (var member in _members)
        {
            if (member == struck || !Stands(member)) continue;
            member.Health!.ServerSetCurrent(Math.Max(left, 1f));
            _falling.Add(member);
        }

        var drops = _falling.Count + 1 - StandingAt(left / _pool, Size);
        if (drops > 0)
        {
            _falling.RemoveAll(static member => member.BossMove is { IsInvincible: true });
            _falling.Sort((one, other) => Away(one, struck).CompareTo(Away(other, struck)));
            for (var i = 0; i < Math.Min(drops - 1, _falling.Count); i++)
            {
                _falling[i].Health!.Kill(hit with { point = _falling[i].Combatant!.ChestPoint, headshot = false });
                // A shot or a blast counts only those whom it has struck itself.
                PlayerNet.ServerDiedLater(hit.attacker, hit.weapon);
            }

            struck.Health.ServerSetCurrent(0f);
        }

        _shares = false;
    }

    private static float Away(EnemyAI member, EnemyAI from) => Vector3.DistanceSquared(member.Transform.Position, from.Transform.Position);
}
