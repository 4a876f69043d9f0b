/*
 * Has six bullets strike the shield from 2.3 to 3.15 s and three shots answer from 3.6 s on, all
 * timed by the seconds that the script yields in rising order.
 */
namespace Quellor;

/// <summary>Rook: bullets ring on his shield, and he answers past it.</summary>
public sealed class ShieldScene : CompanionScene
{
    public override float Length => 5f;

    protected override IEnumerable<float> Play()
    {
        Enter();
        // From the side, where one sees him as well as his shield.
        Stage.Watch(new Vector3(2.5f, 1.45f, -4.6f), new Vector3(0.4f, 0.95f, 0.05f), 24f, wide: 2.1f);
        Hero.Stance |= PlayerNet.StanceAds;
        yield return 1.95f;
        var enemy = new Vector3(16f, 1.45f, -0.4f);
        Hero.AimAt(enemy);
        for (var hit = 0; hit < 6; hit++)
        {
            yield return 2.3f + 0.17f * hit;
            // The remainders scatter the hits without chance: the heights run 0.75, 1.6, 1.43,
            // 1.26, 1.09, 0.92, while the sideways steps run 0, 3, 1, 4, 2, 0.
            var at = new Vector3(0.62f, 0.75f + 0.17f * (hit * 5 % 6), 0.2f - 0.07f * (hit * 3 % 5));
            Fx.Tracer(World(new Vector3(15f, 1.6f + 0.2f * hit, -2.5f + 0.7f * hit)), World(at), new Color(1f, 0.72f, 0.4f));
            Strike(at, new Vector3(0.95f, 0.1f, -0.3f).Direction(), SurfaceType.Metal);
            Stage.Hear(static () => AudioPlayer.Cue2D("Impacts/impact__metal", Sfx.ShieldHit, 0.4f, 1f));
        }

        for (var shot = 0; shot < 3; shot++)
        {
            yield return 3.6f + 0.3f * shot;
            Hero.Fires = true;
            Shoot(enemy, 0.4f);
            // Fires stays on for only 0.08 s of each 0.3 s, which keeps the shots single.
            yield return 3.68f + 0.3f * shot;
            Hero.Fires = false;
        }
    }
}
