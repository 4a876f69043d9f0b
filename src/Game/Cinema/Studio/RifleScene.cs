/*
 * Fires two bursts of four at fixed scene seconds, with Fires held on through each burst and
 * cleared one Pause after its last shot.
 */
namespace Quellor;

/// <summary>Wren: comes up, lifts her rifle and fires two short bursts.</summary>
public sealed class RifleScene : CompanionScene
{
    private const float Pause = 0.11f;

    public override float Length => 5f;

    protected override IEnumerable<float> Play()
    {
        Enter();
        yield return 1.8f;
        Hero.AimAt(new Vector3(32f, 1.5f, 0.2f));
        foreach (var from in (float[])[2.4f, 3.15f])
        {
            for (var shot = 0; shot < 4; shot++)
            {
                yield return from + shot * Pause;
                Hero.Fires = true;
                // Each shot goes 0.1 higher and 0.3 further aside, from 1.5 up to 1.8 by the
                // fourth.
                Shoot(new Vector3(30f, 1.5f + 0.1f * shot, 0.3f * shot), 0.35f);
            }

            yield return from + 4f * Pause;
            Hero.Fires = false;
        }

        yield return 4.1f;
        Hero.AimAt(null);
    }
}
