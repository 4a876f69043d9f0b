/*
 * Starts a fight of nine enemies against the local player and shows it at four moments. Play stops
 * the waves, makes the player invulnerable, spawns the Squad in front of him, then lets time run
 * and turns him to the nearest enemy before each yield.
 */
namespace Quellor.Content;

/// <summary>A real fight in the port, seen by the player whom they shoot at.</summary>
public sealed class SoldiersFight : Shot
{
    private static readonly EnemyRole[] Squad =
        [EnemyRole.Standard, EnemyRole.Standard, EnemyRole.Marksman, EnemyRole.Rusher, EnemyRole.Armored, EnemyRole.Heavy, EnemyRole.Bastion, EnemyRole.Flanker, EnemyRole.Medic];

    public override string Name => "soldiers-fight";

    public override int Width => 1600;

    public override int Height => 900;

    public override IEnumerable<float> Prepare() => new Zirodidez().Prepare();

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        // Seeded before any time runs, so that the rolls of the rules start from the same point on
        // each run.
        Dice.Rules.Seed(5);
        Run(1f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(player);
        player.motor!.Teleport(new Vector3(-25f, 0.1f, -9f), 62f);
        for (var i = 0; i < Squad.Length; i++)
        {
            // A fan of 28 degrees to either side of his view, at 14, 19 and 24 m in turn. Where no
            // walkable spot lies within 4 m, the point is used as it is.
            var at = player.Transform.Position + Look.Yaw(62f + (i - 4) * 7f).Forward() * (14f + i % 3 * 5f);
            if (Navigation.Sample(at, 4f, out var spot)) at = spot;
            EnemyPool.Spawn(GameAssets.I!.Enemy(Squad[i]), at, Look.Yaw(242f), ScalingTuning.ForWave(5, WaveModifier.None, false, Squad[i]), EnemyVariant.None);
        }

        foreach (var seconds in (float[])[1.5f, 1.5f, 2f, 2f])
        {
            Run(seconds);
            // Null once nobody is alive; he then keeps his last view.
            var nearest = EnemyAI.Alive.MinBy(enemy => Vector3.Distance(enemy.Transform.Position, player.Transform.Position));
            if (nearest is not null) player.motor.SetLook(Look.YawOf(nearest.Transform.Position - player.Transform.Position), 2f);
            Run(0.05f);
            // The waits are longer than a second, so the rounded times make distinct names.
            yield return $"{Clock.Time:0}";
        }
    }
}
