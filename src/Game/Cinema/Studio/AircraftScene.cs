/*
 * Plays a timed scene in which a rocket brings down a helicopter. Play sets the cues: it makes and
 * removes the bodies, moves the camera and sets off blasts and sounds, while Animate places rocket
 * and helicopter between those cues from Now. Both share _craft, _rocket, _start and _smoked, so
 * Play fills the last two before Animate draws smoke from them.
 */
namespace Quellor;

/// <summary>Rey: a helicopter comes in low, and one rocket from her shoulder fetches it down.</summary>
public sealed class AircraftScene : CompanionScene
{
    private const float FiresAt = 2.8f, Flight = 0.55f, HitAt = FiresAt + Flight, FallsFor = 1.35f;

    private static readonly Vector3 From = new(88f, 24f, -30f), Over = new(31f, 11.5f, -3.6f), Wreck = new(36f, 0f, -3f);

    private Airframe? _craft;
    private SceneObject? _rocket;
    /// <summary>
    /// _start is in stage coordinates, _smoked in world ones: there the last stretch of smoke
    /// ended.
    /// </summary>
    private Vector3 _start, _smoked;

    public override float Length => 6f;

    /// <summary>
    /// The yields are moments of the scene's clock, not waits: 1.1, 2, 2.8, 3.35, 4.7 and 5.4, so
    /// they have to rise.
    /// </summary>
    protected override IEnumerable<float> Play()
    {
        Enter();
        Stage.Ground(Wreck, new Vector2(30f, 22f));
        _craft = Airframe.Create(AircraftArt.MilitiaChopper, Stage.Root);
        if (_craft.Exists()) _craft.Washes = false;
        var tube = Hero.Object.Get<AirTube>()!;
        yield return 1.1f;
        tube.shown = true;
        Hero.AimAt(Course(FiresAt));
        yield return 2f;
        Stage.Watch(new Vector3(-4.6f, 1.35f, -1.5f), new Vector3(5.4f, 2.25f, -0.5f), 40f);
        yield return FiresAt;
        _start = tube.Mouth is { } mouth ? Stage.Root.InverseTransformPoint(mouth) : Hero.Muzzle;
        var way = (Over - _start).Direction();
        Fx.WorldMuzzleFlash(World(_start), way, null, suppressed: false);
        tube.Fire();
        Stage.Hear(static () => AudioPlayer.Play2D(SoundBank.Named("Weapons/mortar__launch"), 0.5f, 1.25f));
        _rocket = Templates.Find("Rocket")?.Spawn(parent: Stage.Root);
        _rocket.Live()?.Transform.SetLocalPose(_start, Look.Along(way));
        _smoked = World(_start);
        yield return HitAt;
        _rocket.Live()?.DestroyNow();
        _rocket = null;
        if (!_craft.Exists()) yield break;
        _craft.Lit = false;
        // The trail passes to the helicopter here; otherwise its first stretch would start where
        // the rocket was last.
        _smoked = _craft.Exhaust;
        Fx.Explosion(_smoked, Fx.BlastKind.Barrel, 1.3f);
        Fx.AirSparks(_smoked, Vector3.UnitY * 2f, 16);
        Stage.Hear(static () => AudioPlayer.Play2D(Sfx.Explosion, 0.35f, 1.15f));
        yield return HitAt + FallsFor;
        Fx.Explosion(World(Wreck + Vector3.UnitY * 0.6f), Fx.BlastKind.Vehicle, 1.4f);
        Stage.Hear(static () => AudioPlayer.Play2D(Sfx.Explosion, 0.5f, 0.85f));
        _craft.Object.DestroyNow();
        yield return 5.4f;
        tube.shown = false;
        Hero.AimAt(null);
    }

    protected override void Animate()
    {
        if (_rocket.Exists())
        {
            _rocket.Transform.LocalPosition = Vector3.Lerp(_start, Over, (Now - FiresAt) / Flight);
            var at = _rocket.Transform.Position;
            // Puffs at 0, 0.25, 0.5 and 0.75 of the way since the last step; the next step begins
            // with the end of this one.
            for (var i = 0; i < 4; i++) Fx.AirSmoke(Vector3.Lerp(_smoked, at, 0.25f * i), Vector3.UnitY * 0.05f, 0.34f, 1.3f, new Color(0.7f, 0.69f, 0.67f, 0.5f));
            _smoked = at;
        }

        if (!_craft.Exists()) return;
        var body = _craft.Transform;
        if (Now < HitAt)
        {
            // Course slows towards Over: at 1.675, half of HitAt, it has covered 1 - 0.5^1.6,
            // about 0.67 of the way.
            body.SetLocalPose(Course(Now), Look.Yaw(Look.YawOf(Over - From) + 24f) * Look.Euler(9f, 0f, 5f * MathF.Sin(1.7f * Now)));
            // AimAt itself raises the gun, so this only follows once Play has raised it, 0.3
            // seconds ahead of the helicopter.
            if (Now < FiresAt && (Hero.Stance & PlayerNet.StanceAds) != 0) Hero.AimAt(Course(Now + 0.3f));
            return;
        }

        var part = (Now - HitAt) / FallsFor;
        var (place, turn) = KiteFall.Path(Over, Wreck, 1f, part);
        body.SetLocalPose(place, Look.Yaw(Look.YawOf(Over - From) + 24f + turn) * Look.Euler(10f + 16f * part, 0f, 16f + 28f * part));
        Fx.AirTrail(_smoked, _craft.Exhaust, Vector3.UnitY * 1.5f, 1.9f, 1f);
        _smoked = _craft.Exhaust;
        Fx.AirFire(_smoked, Vector3.UnitY * 0.8f, 1.3f, 0.3f, new Color(1f, 0.52f, 0.18f));
    }

    /// <summary>It slows down as it comes over.</summary>
    private static Vector3 Course(float time) => Vector3.Lerp(From, Over, 1f - MathF.Pow(1f - Maths.Clamp01(time / HitAt), 1.6f));
}
