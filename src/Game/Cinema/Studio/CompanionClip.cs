namespace Quellor;

/// <summary>One companion on a page: he turns like a figure on a turntable, or plays the scene that shows what he is good for.</summary>
public sealed class CompanionClip : Component
{
    /// <summary>Degrees a second, and the yaw in which he is seen first.</summary>
    private const float Turns = 11f, ShownAt = 165f, ShownBesideShield = 108f;

    /// <summary>Seconds until a shield stands on the ground, so that one sees who is behind it.</summary>
    private const float ShieldDown = 3.4f;

    /// <summary>Steps a frame on the way to the end of a scene, so that nothing stalls for it.</summary>
    private const int SkipSteps = 40;

    /// <summary>Seconds at which a still is taken of a scene: what he is good for is to be seen there.</summary>
    private static readonly float[] Stills = [2.42f, 2.5f, 3.52f, 2.84f, 2.95f, 3.2f];

    private CineStage _stage = null!;
    private CineFigure? _figure;
    private CompanionScene? _scene;
    private float _yaw;
    private bool _skips;

    /// <summary>Whom it shows; null until somebody was asked for.</summary>
    public CompanionKind? Who { get; private set; }

    /// <summary>The scene goes on.</summary>
    public bool Playing => !_stage.Held && _scene.Live() is { IsOver: false };

    /// <summary>Seconds of the scene; 0 without one.</summary>
    public float Length => _scene.Live()?.Length ?? 0f;

    /// <param name="place">Filled by the picture.</param>
    public static CompanionClip Create(UiRect place) => place.Object.Add<CompanionClip>();

    /// <summary>Stands there and turns.</summary>
    public void Idle(CompanionKind who)
    {
        if (Who == who && _figure.Exists()) return;
        _stage.Clear(seed: 1);
        (Who, _scene, _skips, _yaw, _stage.Held) = (who, null, false, who == CompanionKind.Shield ? ShownBesideShield : ShownAt, false);
        _stage.Watch(new Vector3(0f, 1.2f, -5.6f), new Vector3(0f, 0.94f, 0f), 24f);
        _stage.Ground(Vector3.Zero, new Vector2(2.6f, 1.9f));
        _figure = CineFigure.Companion(_stage, who);
        _figure.Stand(Vector3.Zero, _yaw);
        if (who == CompanionKind.Shield) _stage.Advance(Maths.RoundToInt(ShieldDown / CineStage.Step));
    }

    /// <summary>His scene from its beginning. Where nothing moves, its best moment.</summary>
    public void Play(CompanionKind who)
    {
        Who = who;
        if (!MenuCine.Live) PoseAt(Stills[(int)who]);
        else Begin(who);
    }

    /// <summary>Holds a second of the scene.</summary>
    public void PoseAt(float seconds)
    {
        if (Who is not { } who) return;
        Begin(who);
        _stage.Held = true;
        _stage.Advance(Maths.RoundToInt(seconds / CineStage.Step));
    }

    /// <summary>To the end of the scene, within a few frames.</summary>
    public void Skip() => _skips = Playing;

    protected override void OnCreated() => _stage = CineStage.Create(Object.Get<UiRect>()!);

    protected override void OnUpdate()
    {
        if (_skips)
        {
            for (var left = SkipSteps; left > 0 && Playing; left--) _stage.Advance(1);
            _skips = Playing;
        }

        if (!_stage.Moves || !_figure.Exists()) return;
        _yaw += Turns * Math.Min(Clock.UnscaledDelta, 0.05f);
        _figure.Face(_yaw);
    }

    private void Begin(CompanionKind who) => (_figure, _skips, _stage.Held, _scene) = (null, false, false, CompanionScene.Begin(_stage, who));
}
