namespace Quellor.Content;

/// <summary>Each trick of the soldiers as the player meets it: the sign that warns, then what it warned of.</summary>
public sealed class Tricks : Shot
{
    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);
    private const float StandYaw = 117.4f;

    private EnemyAI? _soldier;

    public override string Name => "tricks";

    public override int Width => 1600;

    public override int Height => 900;

    private static PlayerCombat Player => PlayerCombat.Local!;

    public override IEnumerable<float> Prepare() => new Zirodidez().Prepare();

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Dice.Rules.Seed(7);
        Run(1f);
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        foreach (var name in Smoke()) yield return name;
        foreach (var name in Gas()) yield return name;
    }

    private IEnumerable<string> Smoke()
    {
        Meet(EnemyRole.Shroud, 19f);
        Until(() => _soldier!.SpecialWindingUp);
        Run(0.35f);
        yield return "smoke-1-arm";
        Until(() => Scenes.FindFirst<SmokeCanister>() is not null);
        Run(0.4f);
        yield return "smoke-2-can";
        Until(() => SmokeScreen.Count > 0);
        Run(0.5f);
        yield return "smoke-3-opens";
        Run(3f);
        yield return "smoke-4-stands";
        Leave();
        Run(20f);
    }

    private IEnumerable<string> Gas()
    {
        Meet(EnemyRole.Censer, 15f);
        Until(() => _soldier!.SpecialWindingUp);
        Run(0.6f);
        yield return "gas-1-arm";
        Until(() => Scenes.FindFirst<GasCanister>() is not null);
        Run(0.5f);
        yield return "gas-2-can";
        Player.motor!.AddLook(0f, 12f);
        Until(() => GasCloud.Active.Count > 0);
        Run(0.5f);
        yield return "gas-3-ring";
        Run(2.5f);
        yield return "gas-4-inside";
        Player.motor.Teleport(Stand - Look.Yaw(StandYaw).Forward() * 9f, StandYaw);
        Run(0.5f);
        yield return "gas-5-from-outside";
        Leave();
        Run(14f);
    }

    /// <summary>The player stands where he stood, and this one comes from ahead.</summary>
    private void Meet(EnemyRole role, float ahead, float aside = 0f)
    {
        Player.motor!.Teleport(Stand, StandYaw);
        var (way, right) = (Look.Yaw(StandYaw).Forward(), Look.Yaw(StandYaw).Right());
        var at = Stand + way * ahead + right * aside;
        _soldier = EnemyPool.Spawn(GameAssets.I!.Enemy(role), at, Look.Yaw(StandYaw + 180f), EnemyScaling.Default, EnemyVariant.None)!;
        // Nobody does anything special in his first seconds.
        (_soldier.Enabled, _soldier.Object.Get<NavigationAgent>()!.Enabled) = (false, false);
        Run(5f);
        (_soldier.Enabled, _soldier.Object.Get<NavigationAgent>()!.Enabled) = (true, true);
    }

    private void Leave()
    {
        EnemyPool.DespawnAll();
        _soldier = null;
    }

    private static void Until(Func<bool> happens, float longest = 25f)
    {
        for (; longest > 0f && !happens(); longest -= 1f / 60f) Run(1f / 60f);
    }
}
