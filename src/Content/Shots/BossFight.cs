namespace Quellor.Content;

/// <summary>One boss as the player meets him: from far and near, each of his attacks, and his end. <c>./shots bosses</c> plays them all.</summary>
public abstract class BossFight : YardFight
{
    protected EnemyAI Boss { get; private set; } = null!;

    /// <summary>Nobody else shoots at him, or he would look elsewhere.</summary>
    public override void Build()
    {
        GameSession.SquadInstead = [];
        base.Build();
    }

    protected static void Begin() => Enter(50, seed: 11);

    protected void Meet(EnemyRole role, float ahead)
    {
        Player.motor!.Teleport(Stand, StandYaw);
        var at = Stand + Look.Yaw(StandYaw).Forward() * ahead;
        Boss = EnemyPool.Spawn(GameAssets.I!.Enemy(role), at, Look.Yaw(StandYaw + 180f), ScalingTuning.ForWave(50, WaveModifier.None, false, role), EnemyVariant.None)!;
        Run(1.2f);
        LookAtBoss();
    }

    protected void Until(byte phase)
    {
        Until(() => Boss.Object.Get<BossMove>()!.Phase == phase);
        LookAtBoss();
    }

    protected void LookAtBoss() => Watch(Boss.Combatant!.ChestPoint);

    protected static void Watch(Vector3 place)
    {
        LookAt(place);
        Run(0.05f);
    }

    protected IEnumerable<int> Near() => Near(Boss);

    /// <param name="leaves">Share of his health that is left of it.</param>
    protected void HurtTo(float leaves) => Boss.Health!.ApplyDamage(new DamageInfo
    {
        amount = Boss.Health.Current - leaves * Boss.Health.max, kind = DamageKind.Explosion, attackerTeam = Team.Players, origin = Player.Transform.Position, point = Boss.EyePoint, attacker = Player.Object,
    });

    protected void Kill() => Boss.Health!.Kill(
        new DamageInfo { kind = DamageKind.Bullet, attackerTeam = Team.Players, origin = Player.Transform.Position, point = Boss.EyePoint, attacker = Player.Object });
}
