namespace Quellor;

/// <summary>
/// What <see cref="PlagueCloud"/>s do to those inside: on the host, harm after the first breath, however many clouds overlap; on each peer,
/// green before the local player's eyes, and cotton in his ears.
/// </summary>
public sealed class PlagueGas : Component
{
    /// <summary>Damage of a bite, seconds between two, and until the first.</summary>
    private const float Bite = 4.5f, Every = 0.25f, Grace = 0.5f;

    /// <summary>Whoever steps out for less than this has not caught his breath.</summary>
    private const float Forgets = 0.3f;

    /// <summary>Hertz above which one hears nothing in gas, and how fast the senses go and come back, a second.</summary>
    private const float Muffled = 1_500f, Dulls = 2.5f, Clears = 1.1f;

    private const float SeesFrom = 0.001f;

    private static readonly List<Combatant> Scratch = new(16);

    private static PlagueGas? _instance;

    private readonly Dictionary<Combatant, (float Since, float Last)> _breath = new(8);
    private float _nextBite, _strength;

    /// <summary>0 to 1: how dull the local player's senses are.</summary>
    public static float Strength => _instance.Live()?._strength ?? 0f;

    public static void Ensure()
    {
        if (!_instance.Exists()) _instance = new SceneObject("[PlagueGas]").Add<PlagueGas>();
    }

    protected override void OnUpdate()
    {
        if (Net.IsServer) Harm();
        Dull(Clock.Delta);
    }

    protected override void OnDisabled() => SoundListener.ReleaseFilter(this);

    private void Harm()
    {
        if (PlagueCloud.Active.Count == 0 || EnemyAI.MatchOver)
        {
            _breath.Clear();
            return;
        }

        if ((_nextBite -= Clock.Delta) > 0f) return;
        _nextBite += Every;
        // Whoever dies leaves the list.
        Scratch.AddRange(Combatant.PlayerSide);
        foreach (var body in Scratch)
            if (body.Exists() && body.IsActive && !body.IsDowned && !body.isStructure) Breathe(body);
        Scratch.Clear();
    }

    private void Breathe(Combatant body)
    {
        var now = Clock.Time;
        if (PlagueCloud.BreathedBy(body) is not { } cloud)
        {
            if (_breath.TryGetValue(body, out var before) && now - before.Last > Forgets) _breath.Remove(body);
            return;
        }

        var since = _breath.TryGetValue(body, out var breath) ? breath.Since : now;
        _breath[body] = (since, now);
        if (now - since < Grace) return;
        var way = (body.Transform.Position - cloud.Transform.Position).Flat();
        body.health!.ApplyDamage(new DamageInfo
        {
            amount = Bite, point = body.ChestPoint, direction = way.Length() < 0.1f ? Vector3.UnitY : way.Direction(), attacker = cloud.Owner, origin = cloud.Transform.Position,
            attackerTeam = Team.Enemies, kind = DamageKind.Explosion,
        });
    }

    private void Dull(float delta)
    {
        var inside = PlayerCombat.Local.Live() is { health: { IsAlive: true } } me && me.Object.Get<Combatant>() is { } body && PlagueCloud.Shrouds(body);
        var before = _strength;
        _strength = Maths.MoveTowards(_strength, inside ? 1f : 0f, (inside ? Dulls : Clears) * delta);
        if (_strength > SeesFrom) SoundListener.HoldFilter(this, SoundListener.OpenCutoff * MathF.Pow(Muffled / SoundListener.OpenCutoff, _strength));
        else if (before > SeesFrom) SoundListener.ReleaseFilter(this);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}
