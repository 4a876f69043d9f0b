/*
 * Plays the twins' fight in two parts. First both brothers stand together, the second is killed,
 * and the first is followed through his rage to his end. Kicks then meets a new boss behind a row
 * of doorways, and Play passes its names on. The shared Boss therefore means another man once
 * Kicks has called Meet.
 */
namespace Quellor.Content;

/// <summary>How the twins arrive, rack, fire, kick in a door, and what becomes of the second one.</summary>
public sealed class BossTwins : BossFight
{
    public override string Name => "bosses-twins";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.ShotgunTwins, 16f);
        var way = Look.Yaw(StandYaw);
        // Meet brings only the one twin, so the brother is spawned here, 3 m beside him and facing
        // the stand, and then tied to him as his master.
        var brother = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.ShotgunTwinB), Boss.Transform.Position + way.Right() * 3f, Look.Yaw(StandYaw + 180f), ScalingTuning.ForWave(50, WaveModifier.None, false, EnemyRole.ShotgunTwinB), EnemyVariant.None)!;
        brother.ServerSetBossMaster(Boss);
        LookAtBoss();
        yield return "1-far";
        foreach (var _ in Near()) yield return "1-near";
        Until(1);
        Run(0.25f);
        yield return "2-racks";
        foreach (var _ in Near()) yield return "2-racks-near";
        // Either phase will do, so the wait ends with whichever of the two comes first.
        Until(() => Boss.BossMove!.Phase is 2 or 3);
        Run(0.1f);
        LookAtBoss();
        yield return "3-fires";
        foreach (var _ in Near()) yield return "3-fires-near";
        // The brother has to die before the wait for phase 5, which is the rage over his death.
        brother.Health!.Kill(new DamageInfo { kind = DamageKind.Bullet, attackerTeam = Team.Players, origin = Player.Transform.Position, point = brother.EyePoint, attacker = Player.Object });
        Until(5);
        Run(0.8f);
        yield return "4-rages";
        foreach (var _ in Near()) yield return "4-rages-near";
        Kill();
        Run(0.7f);
        LookAtBoss();
        yield return "5-falls";
        foreach (var name in Kicks()) yield return name;
    }

    /// <summary>A row of doorways, so that he comes through one wherever he runs.</summary>
    private IEnumerable<string> Kicks()
    {
        var (way, blocks) = (Look.Yaw(StandYaw), new List<SceneObject>());
        // Eleven posts from -7.5 to 7.5 m, 11 m ahead and so halfway to the boss at 22 m. Each is
        // 0.22 m wide, which leaves gaps of 1.28 m.
        for (var i = -5; i <= 5; i++) Block(Stand + way.Forward() * 11f + way.Right() * (i * 1.5f) + Vector3.UnitY * 1.2f, new Vector3(0.22f, 2.4f, 1.4f));
        // One lintel for all the doorways: it reaches from 2.3 to 2.8 m and so overlaps the posts,
        // which end at 2.4 m.
        Block(Stand + way.Forward() * 11f + Vector3.UnitY * 2.55f, new Vector3(16f, 0.5f, 1.4f));
        Meet(EnemyRole.ShotgunTwins, 22f);
        Until(4);
        // Or they would hide what he does.
        foreach (var block in blocks) block.Destroy();
        Run(0.3f);
        foreach (var _ in Near()) yield return "6-kicks-near";
        Until(() => Boss.BossMove!.PhaseTime >= 0.46f);
        LookAtBoss();
        foreach (var _ in Near()) yield return "7-door-near";
        Run(0.1f);
        yield return "7-door";

        void Block(Vector3 at, Vector3 size)
        {
            var block = new SceneObject("Frame");
            block.Transform.SetPose(at, way);
            block.Add<BoxCollider>(box => box.Size = size);
            blocks.Add(block);
        }
    }
}
