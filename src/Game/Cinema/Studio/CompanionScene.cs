namespace Quellor;

/// <summary>
/// A few seconds in which a companion shows what he is good for, without a word. The script runs on the stage, by its clock, and gives the second at
/// which it goes on. He stands in the middle; whatever he fights is in the direction of x.
/// </summary>
public abstract class CompanionScene : Component
{
    /// <summary>Yaw towards whatever he fights.</summary>
    protected const float Downrange = 90f;

    private IEnumerator<float> _script = null!;
    private float _next;
    private int _steps;
    private float _time;

    /// <summary>Seconds until everything has been shown.</summary>
    public abstract float Length { get; }

    public bool IsOver => _time >= Length;

    protected CineStage Stage { get; private set; } = null!;

    protected CineFigure Hero { get; private set; } = null!;

    /// <summary>Seconds since the scene began.</summary>
    protected float Now => _time;

    /// <summary>Sets the scene of a companion up on an empty stage.</summary>
    public static CompanionScene Begin(CineStage stage, CompanionKind who)
    {
        stage.Clear(seed: 1 + (int)who);
        using var _ = stage.Enter();
        var place = new SceneObject("Scene", stage.Root);
        var scene = who switch
        {
            CompanionKind.Shield => place.Add<ShieldScene>(),
            CompanionKind.Marksman => place.Add<FarShotScene>(),
            CompanionKind.Grenadier => place.Add<GrenadeScene>(),
            CompanionKind.Engineer => place.Add<MachineGunScene>(),
            CompanionKind.Harrier => place.Add<AircraftScene>(),
            _ => (CompanionScene)place.Add<RifleScene>(),
        };
        (scene.Stage, scene.Hero) = (stage, CineFigure.Companion(stage, who));
        scene._script = scene.Play().GetEnumerator();
        // The first picture has everybody in his place.
        scene._script.MoveNext();
        scene._next = scene._script.Current;
        return scene;
    }

    /// <summary>Gives the second of the scene at which it goes on.</summary>
    protected abstract IEnumerable<float> Play();

    /// <summary>In each step, for what moves all the time.</summary>
    protected virtual void Animate() { }

    protected sealed override void OnUpdate()
    {
        _time = ++_steps * CineStage.Step;
        while (_time >= _next) _next = _script.MoveNext() ? _script.Current : float.MaxValue;
        Animate();
    }

    /// <summary>He comes up from behind, seen from the front.</summary>
    protected void Enter()
    {
        Near();
        Stage.Ground(new Vector3(0.05f, 0f, 0.1f), new Vector2(3.6f, 2.2f));
        Hero.Stand(new Vector3(-2f, 0f, 0.5f), Downrange);
        Hero.WalkTo(Vector3.Zero, Downrange);
    }

    protected void Near() => Stage.Watch(new Vector3(4.1f, 1.4f, -3.2f), new Vector3(0.3f, 0.93f, 0.05f), 24f, wide: 2.1f);

    protected Vector3 World(Vector3 point) => Stage.Root.TransformPoint(point);

    /// <summary>One shot of his gun, to there.</summary>
    protected void Shoot(Vector3 at, float volume)
    {
        var (muzzle, target) = (World(Hero.Muzzle), World(at));
        Fx.WorldMuzzleFlash(muzzle, target - muzzle, Hero.Gun, suppressed: false);
        Fx.Tracer(muzzle, target, new Color(1f, 0.86f, 0.6f));
        var gun = Hero.Gun;
        Stage.Hear(() => AudioPlayer.Play2D(SoundBank.Gun(gun), volume));
    }

    /// <summary>What a bullet throws up where it strikes.</summary>
    protected void Strike(Vector3 at, Vector3 normal, SurfaceType surface) => Fx.Impact(World(at), normal, surface, decal: false, Vector3.UnitX, 1f, silent: true);
}
