namespace Quellor;

/// <summary>Rey: a drone comes in over the roofs, and a rocket from her shoulder fetches it down.</summary>
public sealed class AircraftScene : CompanionScene
{
    private const float FiresAt = 2.7f, Flight = 0.45f, FallsFor = 0.8f;

    private static readonly Vector3 From = new(26f, 9.5f, 7f), To = new(6f, 5.2f, 0.6f);

    private SceneObject? _drone, _rocket;
    private Vector3 _start, _hit;

    public override float Length => 5f;

    protected override IEnumerable<float> Play()
    {
        Stage.Watch(new Vector3(4.1f, 1.35f, -3.0f), new Vector3(0.2f, 1.05f, 0f), 27f, wide: 2.3f);
        Stage.Ground(new Vector3(0.1f, 0f, 0f), new Vector2(4.6f, 2.6f));
        Stage.Ground(new Vector3(12f, 0f, 1f), new Vector2(14f, 9f));
        _drone = new SceneObject("Drone", Stage.Root);
        var body = _drone.Add<DroneBody>(static made => made.PreviewVariant = EnemyVariant.Bomber);
        body.Build(GameAssets.I!.Enemy(EnemyRole.Hornet));
        _drone.Transform.LocalScale = new Vector3(2f);
        var tube = Hero.Object.Get<AirTube>()!;
        Hero.Stand(new Vector3(-1.7f, 0f, 0.4f), Downrange);
        Hero.WalkTo(Vector3.Zero, Downrange);
        yield return 1.3f;
        tube.shown = true;
        Hero.AimAt(Course(FiresAt));
        yield return 1.9f;
        Stage.Watch(new Vector3(-4.9f, 1.3f, -2.2f), new Vector3(4.5f, 2.9f, 0.8f), 40f);
        yield return FiresAt;
        _hit = Course(FiresAt + Flight);
        _start = tube.Mouth is { } mouth ? Stage.Root.InverseTransformPoint(mouth) : Hero.Muzzle;
        var way = (_hit - _start).Direction();
        Fx.WorldMuzzleFlash(World(_start), way, null, suppressed: false);
        tube.Fire();
        Stage.Hear(static () => AudioPlayer.Play2D(SoundBank.Named("Weapons/mortar__launch"), 0.5f, 1.25f));
        _rocket = Templates.Find("Rocket")?.Spawn(parent: Stage.Root);
        _rocket.Live()?.Transform.SetLocalPose(_start, Look.Along(way));
        yield return FiresAt + Flight;
        _rocket.Live()?.Destroy();
        _rocket = null;
        Fx.Explosion(World(_hit), Fx.BlastKind.Grenade, 1f);
        Stage.Hear(static () => AudioPlayer.Play2D(Sfx.Explosion, 0.35f, 1.15f));
        yield return FiresAt + Flight + FallsFor;
        Fx.Explosion(World(_drone.Transform.LocalPosition), Fx.BlastKind.Small, 1f);
        _drone.Destroy();
        yield return 4.3f;
        tube.shown = false;
        Hero.AimAt(null);
    }

    protected override void Animate()
    {
        if (_rocket.Exists())
        {
            _rocket.Transform.LocalPosition = Vector3.Lerp(_start, _hit, (Now - FiresAt) / Flight);
            Fx.AirSmoke(_rocket.Transform.Position, Vector3.UnitY * 0.05f, 0.3f, 0.9f, new Color(0.66f, 0.65f, 0.63f, 0.5f));
        }

        if (!_drone.Exists()) return;
        var falls = Maths.Clamp01((Now - FiresAt - Flight) / FallsFor);
        if (falls <= 0f)
        {
            _drone.Transform.SetLocalPose(Course(Now), Look.Yaw(-110f));
            if (Now < FiresAt) Hero.AimAt(Course(Now + 0.2f));
            return;
        }

        _drone.Transform.SetLocalPose(new Vector3(_hit.X + 1.6f * falls, Maths.Lerp(_hit.Y, 0.25f, falls * falls), _hit.Z + 0.5f * falls), Look.Euler(140f * falls, 220f * falls - 110f, 95f * falls));
        Fx.AirSmoke(_drone.Transform.Position, Vector3.UnitY * 0.3f, 0.5f, 1.4f, new Color(0.2f, 0.19f, 0.18f, 0.6f));
    }

    private static Vector3 Course(float time) => Vector3.Lerp(From, To, Maths.Clamp01(time / 4.2f)) + Vector3.UnitY * (0.12f * MathF.Sin(5.1f * time));
}
