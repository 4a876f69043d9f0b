/*
 * Plays one long-range kill as an iterator whose yields are absolute seconds of the scene; the
 * base runs the setup before the first yield at once, and each later part when the clock reaches
 * its second.
 */
namespace Quellor;

/// <summary>Finch: kneels, takes her time, and somebody far away falls.</summary>
public sealed class FarShotScene : CompanionScene
{
    private const float Far = 34f;

    public override float Length => 5f;

    protected override IEnumerable<float> Play()
    {
        var mark = new Vector3(Far, 0f, 2.2f);
        Enter();
        Stage.Ground(mark, new Vector2(14f, 6f));
        var target = CineEnemy.Create(Stage, mark + new Vector3(0f, 0f, 2.2f), -150f);
        yield return 1.65f;
        Hero.Stance |= PlayerNet.StanceCrouch;
        yield return 2f;
        Hero.AimAt(mark + Vector3.UnitY * 1.35f);
        yield return 2.7f;
        // Over her shoulder, through a long lens.
        Stage.Watch(new Vector3(-7f, 1.6f, -2f), new Vector3(12f, 0.25f, 1.6f), 15f);
        // He has 2.2 to walk at 1.4, about 1.57 s, but the shot comes after 0.8 s, so it aims at
        // Place and not at the mark.
        target.WalkTo(mark, 1.4f);
        yield return 3.5f;
        Hero.Fires = true;
        Shoot(target.Place + Vector3.UnitY * 1.35f, 0.5f);
        yield return 3.55f;
        Hero.Fires = false;
        Strike(target.Place + new Vector3(-0.2f, 1.35f, 0f), -Vector3.UnitX, SurfaceType.Flesh);
        target.Die(CineEnemy.Death.FromRight);
    }
}
