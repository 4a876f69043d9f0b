/*
 * Fires the same prepared volley with a rifle and then a shotgun, and reports time, allocations
 * and the share of hits. Run places the enemies and draws all origins and directions first, so the
 * measured part holds only the shots. Stand builds the targets, and Volley adds to two counters
 * that outlive the single measurements.
 */
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Rifle shots all over the first map's yard, where most things stand, among forty enemies' worth of hit volumes.</summary>
public sealed class ShotsBench : Bench
{
    private const int Shots = 10_000;

    public override string Name => "shots";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        Scenes.LoadNow("Zirodidez");
        var dice = new Dice(8);
        for (var i = 0; i < 40; i++) Stand(new Vector3(dice.Range(-25f, 25f), 0f, dice.Range(-25f, 25f)));

        var rifle = EnemyLoadout.W("Kestrel")!;
        var shotgun = EnemyLoadout.W("Mauler")!;
        var origins = new Vector3[Shots];
        var directions = new Vector3[Shots];
        for (var i = 0; i < Shots; i++)
        {
            origins[i] = new Vector3(dice.Range(-25f, 25f), 1.6f, dice.Range(-25f, 25f));
            // Height is cut to a tenth before the length is set right again, so most shots fly
            // nearly level: (0.6, 0.8, 0) becomes (0.6, 0.08, 0), about 8 degrees up instead of
            // 53.
            directions[i] = (dice.OnSphere() * new Vector3(1f, 0.1f, 1f)).Direction();
        }

        int hits = 0, fired = 0;
        var cost = Measure.Of(() => Volley(rifle), 1, 9);
        report.Row("10,000 rifle shots", cost.Microseconds / 1000, "ms");
        // One measured call is a whole volley, hence the division by Shots.
        report.AtMost("a rifle shot, with all that one sees and hears of it", cost.Calibrated / Shots, "x calibration", 0.85);
        report.AtMost("a rifle shot, allocated", cost.Bytes / Shots, "bytes", 0);
        cost = Measure.Of(() => Volley(shotgun), 1, 3);
        report.Row("10,000 shotgun shots", cost.Microseconds / 1000, "ms");
        report.AtMost("a shotgun shot, allocated", cost.Bytes / Shots, "bytes", 0);
        // Covers both guns and every round, since Volley counts its own shots. The 100.0 keeps the
        // division from being one of whole numbers.
        report.Row("shots that hit somebody", 100.0 * hits / fired, "%");

        void Volley(WeaponData gun)
        {
            fired += Shots;
            for (var i = 0; i < Shots; i++)
                hits += Ballistics.FireShot(new Gunshot(gun, ShotAim.Along(origins[i], directions[i]) with { Spread = 1f }, ShotMake.Plain, null, Team.Players, i)).hits;
        }
    }

    /// <summary>A body that lasts for the whole benchmark, with a hit volume for each limb.</summary>
    private static void Stand(Vector3 at)
    {
        var body = new SceneObject("Enemy") { Layer = GameLayers.Enemy };
        body.Transform.Position = at;
        // So much health that the shots don't kill it, and later rounds meet the same targets as
        // the first.
        body.Add<Health>(health => (health.team, health.max) = (Team.Enemies, 1e7f));
        for (var i = 0; i < 10; i++)
        {
            var limb = new SceneObject("Limb", body.Transform) { Layer = GameLayers.Enemy };
            // Five pairs, 0.1 to the left and right: limbs 0 and 1 at height 0.3, limbs 8 and 9 at
            // 1.5. The pairs rely on i / 2 dropping the remainder.
            limb.Transform.LocalPosition = new Vector3(i % 2 * 0.2f - 0.1f, 0.3f + i / 2 * 0.3f, 0f);
            limb.Add<CapsuleCollider>(volume => (volume.Radius, volume.Height) = (0.1f, 0.35f));
            limb.Add<Hitbox>();
        }
    }
}
