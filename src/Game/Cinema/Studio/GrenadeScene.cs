/*
 * Shows one grenade felling a squad, split between a script and a per-step animation. Play,
 * resumed at the scene seconds it yields, walks the men in, spawns the shell at Launch and removes
 * it at Launch plus Flight, when the men are thrown. In between, Animate moves the shell through
 * the shared _round and _from; the base advances the script before it calls Animate in a step, so
 * both are set by then.
 */
namespace Quellor;

/// <summary>Brant: four of them come close together, and one grenade is enough.</summary>
public sealed class GrenadeScene : CompanionScene
{
    private const float Launch = 1.6f, Flight = 1.1f, Arc = 1.6f;

    private static readonly Vector3 Blast = new(11.6f, 0f, 1f);

    /// <summary>Where each is when it bursts, and what becomes of him.</summary>
    private static readonly (Vector3 Mark, float Speed, float Thrown, float Hop, float Spin, CineEnemy.Death Death)[] Squad =
    [
        (new(10.65f, 0f, 0.55f), 1f, 1.1f, 0.5f, 8f, CineEnemy.Death.Backward),
        (new(11.45f, 0f, -0.4f), 0.95f, 1.35f, 0.6f, -10f, CineEnemy.Death.FromRight),
        (new(12.55f, 0f, 1.15f), 1f, 1.5f, 0.65f, 12f, CineEnemy.Death.Backward),
        (new(11.8f, 0f, 2.25f), 0.92f, 1.3f, 0.55f, -75f, CineEnemy.Death.Pitch),
    ];

    private Transform? _round;
    private Vector3 _from;

    public override float Length => 5.6f;

    protected override IEnumerable<float> Play()
    {
        Enter();
        Stage.Watch(new Vector3(2.6f, 1.4f, -4.5f), new Vector3(0.35f, 0.97f, 0f), 24f, wide: 2.2f);
        Stage.Ground(Blast + new Vector3(0.8f, 0f, 0f), new Vector2(12f, 10f));
        var enemies = Array.ConvertAll(Squad, one =>
        {
            // Each man starts as far out as he walks in 2.7 s, so that all reach their marks at
            // the burst: speed 1 gives 2.7, speed 0.92 gives 2.484.
            var enemy = CineEnemy.Create(Stage, one.Mark + new Vector3((Launch + Flight) * one.Speed, 0f, 0f), -Downrange);
            enemy.WalkTo(one.Mark, one.Speed);
            return enemy;
        });
        Hero.Stand(Vector3.Zero, Downrange);
        yield return 0.5f;
        Hero.AimAt(Blast + Vector3.UnitY * 3.2f);
        yield return 1.15f;
        Stage.Watch(new Vector3(-5f, 2.1f, -2.2f), new Vector3(6f, 1.05f, 0.75f), 24f);
        yield return Launch;
        _from = Hero.Muzzle;
        var way = (Blast + Vector3.UnitY * 3.2f - _from).Direction();
        Hero.Object.Get<ShoulderedLauncher>()?.Kick();
        Fx.WorldMuzzleFlash(World(_from), way, null, suppressed: false);
        for (var puff = 0; puff < 5; puff++) Fx.AirSmoke(World(_from + (0.1f + 0.1f * puff) * way), way * (1.4f - 0.25f * puff) + 0.25f * Vector3.UnitY, 0.2f + 0.07f * puff, 1.1f, new Color(0.66f, 0.65f, 0.63f, 0.45f));
        Stage.Hear(static () => AudioPlayer.Play2D(SoundBank.Named("Weapons/mortar__launch"), 0.5f, 1.6f));
        _round = Templates.Find("LauncherShell")?.Spawn(parent: Stage.Root).Transform;
        yield return Launch + Flight;
        _round.Live()?.Object.DestroyNow();
        _round = null;
        Fx.Explosion(World(Blast + Vector3.UnitY * 0.1f), Fx.BlastKind.Grenade, 1f);
        Stage.Hear(static () => AudioPlayer.Play2D(Sfx.Explosion, 0.42f, 0.95f));
        for (var i = 0; i < Squad.Length; i++)
        {
            var one = Squad[i];
            enemies[i].Die(one.Death, from: 0.45f, new CineEnemy.Throw((enemies[i].Place - Blast).Flat().Direction() * one.Thrown, one.Hop, one.Spin));
        }

        yield return 4.2f;
        Hero.AimAt(null);
    }

    protected override void Animate()
    {
        // Before the launch, after the burst or when the template isn't found there is no shell to
        // move, and the script goes on alone.
        if (!_round.Exists()) return;
        var part = (Now - Launch) / Flight;
        var before = _round.LocalPosition;
        // A straight line plus a parabola that is 0 at both ends and tops out at Arc: halfway, 4 *
        // 1.6 * 0.5 * 0.5 = 1.6.
        _round.LocalPosition = Vector3.Lerp(_from, Blast, part) + Vector3.UnitY * (4f * Arc * part * (1f - part));
        Fx.AirSmoke(_round.Position, 0.05f * Vector3.UnitY, 0.16f, 0.5f, new Color(0.66f, 0.65f, 0.63f, 0.3f));
        // Just after the launch the previous position may still be the one it was spawned at, off
        // the path, so that difference gives no heading.
        if (part > 0.02f) _round.LocalRotation = Look.Along(_round.LocalPosition - before);
    }
}
