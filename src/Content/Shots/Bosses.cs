namespace Quellor.Content;

/// <summary>Each boss from far and near, then his attacks as the player meets them, and his end.</summary>
public sealed class Bosses : Shot
{
    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);
    private const float StandYaw = 117.4f;

    private EnemyAI _boss = null!;
    private Camera? _near;

    public override string Name => "bosses";

    public override int Width => 1600;

    public override int Height => 900;

    private static PlayerCombat Player => PlayerCombat.Local!;

    public override IEnumerable<float> Prepare() => new Zirodidez().Prepare();

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Dice.Rules.Seed(11);
        WaveDirector.I!.startWave = 50;
        Run(1f);
        WaveDirector.I.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        foreach (var name in Captain()) yield return name;
    }

    private IEnumerable<string> Captain()
    {
        Meet(EnemyRole.MercenaryCaptain, 21f);
        yield return "captain-1-far";
        foreach (var _ in Near()) yield return "captain-1-near";
        Until(1);
        Run(0.7f);
        yield return "captain-2-winds-up";
        foreach (var _ in Near()) yield return "captain-2-winds-up-near";
        Until(2);
        Run(2f);
        yield return "captain-3-sweeps";
        foreach (var _ in Near()) yield return "captain-3-sweeps-near";
        Until(3);
        Run(1.5f);
        _boss.Health!.ApplyDamage(new DamageInfo { amount = _boss.Health.Current * 0.6f, kind = DamageKind.Bullet, origin = Player.Transform.Position, point = _boss.EyePoint, attacker = Player.Object });
        Run(0.2f);
        yield return "captain-4-loads";
        foreach (var _ in Near()) yield return "captain-4-loads-near";
        Until(0);
        _boss.Health.Kill(new DamageInfo { kind = DamageKind.Bullet, origin = Player.Transform.Position, point = _boss.EyePoint, attacker = Player.Object });
        Run(0.7f);
        yield return "captain-5-falls";
        Run(2f);
        yield return "captain-6-lies";
    }

    private void Meet(EnemyRole role, float ahead)
    {
        Player.motor!.Teleport(Stand, StandYaw);
        var at = Stand + Look.Yaw(StandYaw).Forward() * ahead;
        _boss = EnemyPool.Spawn(GameAssets.I!.Enemy(role), at, Look.Yaw(StandYaw + 180f), ScalingTuning.ForWave(50, WaveModifier.None, false, role), EnemyVariant.None)!;
        Run(1.2f);
    }

    private void Until(byte phase)
    {
        for (var left = 25f; left > 0f && _boss.Object.Get<BossMove>()!.Phase != phase; left -= 1f / 60f) Run(1f / 60f);
        var way = _boss.Combatant!.ChestPoint - Player.rig!.AimOrigin;
        Player.motor!.SetLook(Look.YawOf(way), -MathF.Asin(way.Direction().Y) * Maths.RadiansToDegrees);
    }

    /// <summary>As somebody sees him who stands before him.</summary>
    private IEnumerable<int> Near()
    {
        if (!_near.Exists()) _near = new SceneObject("Near").Add<Camera>(eyes => (eyes.Order, eyes.Mask, eyes.FieldOfView) = (10, ~(1 << GameLayers.ViewModel), 45f));
        var (at, ahead, right) = (_boss.Transform.Position, _boss.Transform.Forward, _boss.Transform.Right);
        _near.Object.SetActive(true);
        _near.Transform.Position = at + ahead * 3.6f + right * 1.6f + Vector3.UnitY * 1.6f;
        _near.Transform.LookAt(at + Vector3.UnitY * 1.25f);
        // Until nothing of the old view is left in the picture.
        Run(0.05f);
        yield return 0;
        _near.Object.SetActive(false);
    }
}
