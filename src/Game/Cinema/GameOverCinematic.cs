namespace Quellor;

/// <summary>
/// The last film of a lost run: the view falls out of the player's eyes, a crane lifts it up and around his body, and it settles into a slow
/// drift while the report comes up beside it. With each section of the report it finds another picture.
/// </summary>
public sealed partial class GameOverCinematic(SceneObject owner)
{
    /// <summary>Seconds of the film after which the report comes at the latest.</summary>
    public const float ReportAt = 4.3f;

    /// <summary>The fall, and when the crane takes over and arrives.</summary>
    private const float FallEnd = 1.2f, CraneStart = 0.9f, CraneEnd = 4.6f;

    /// <summary>From when on a press leads straight to the report, how long the way there takes, and how long one to another picture.</summary>
    private const float SkipAfter = 0.6f, SkipBlend = 0.8f, MoveTime = 1.8f;

    private const float SlowScale = 0.3f, SlowHold = 1f, SlowRamp = 0.7f;
    private const float MateReach = 18f, EnemyReach = 45f;

    /// <summary>Metres that the camera looks after a body that is thrown, how far that is at least, and how little it still moves at its end.</summary>
    private const float MostSlide = 2.5f, LeastSlide = 0.5f, AtRest = 0.1f;

    /// <summary>Heartbeats: when, and how loud.</summary>
    private static readonly (float At, float Volume)[] Beats = [(0.12f, 0.55f), (1.05f, 0.42f), (2.2f, 0.3f), (3.6f, 0.18f)];

    private static readonly Color Blood = new(0.3f, 0f, 0f);

    private Setup _s = null!;
    private Vector3 _body, _focus, _slid;
    private float _time = -1f, _skipAt, _releasedAt;
    private readonly float[] _sectionAt = new float[3];
    private CinematicMoments.Pose _skipFrom;
    private Combatant? _mate;
    private Vector3 _mateLook;
    private int _beats;

    /// <param name="Focus">Whose body it is about.</param>
    /// <param name="From">What was seen when it began.</param>
    /// <param name="FromEyes">That was the player's own view.</param>
    /// <param name="Late">The player came when all was over: no fall, no crane.</param>
    public sealed record Setup(Combatant Focus, CinematicMoments.Pose From, bool FromEyes, bool Late);

    public bool Active => _time >= 0f;

    public float Letterbox => _s.Late ? 0f : Maths.Rise(0.2f, 0.95f, _time) * (1f - Since(_releasedAt, 0.85f));

    /// <summary>Colour drains away, and comes back as that of a late evening.</summary>
    public GradeLook Grade => GradeLook.Lerp(GradeLook.Fallen, GradeLook.Dusk, _s.Late ? 1f : Math.Max(Maths.Rise(1.3f, CraneEnd, _time), Since(_skipAt, 0.5f))) with { weight = _s.Late ? 1f : Maths.Rise(0f, 0.35f, _time) };

    public Color Edge => _s.Late ? Color.Clear : Blood.WithAlpha(0.5f * Maths.Rise(0f, 0.15f, _time) * (1f - Maths.Rise(0.6f, 2.1f, _time)));

    /// <summary>How fast time runs for whoever plays alone.</summary>
    public float Pace => !Active || _s.Late || _skipAt >= 0f ? 1f : Maths.Lerp(SlowScale, 1f, Maths.Rise(SlowHold, SlowHold + SlowRamp, _time));

    public void Begin(Setup setup)
    {
        End();
        _s = setup;
        (_time, _skipAt, _releasedAt, _beats, _mate) = (0f, -1f, -1f, 0, null);
        Array.Fill(_sectionAt, -1f);
        // He is about to fall there.
        PlanAround(setup.Focus.Transform.Position + Vector3.UnitY * 0.3f);
        Dress();
        GameOverPanel.Film.Hold(this);
        if (setup.Late) SkipFrom(PoseOf(_hero, Screen.Aspect), sound: false);
        else
        {
            GameOverPanel.HoldForCamera.Hold(this);
            CinematicAudio.LastKill(0.5f);
            BlastConcussion.Ring(0.85f, sawIt: false);
        }
    }

    public void End()
    {
        if (!Active) return;
        _time = -1f;
        Undress();
        GameOverPanel.HoldForCamera.Release(this);
        GameOverPanel.Film.Release(this);
    }

    /// <summary>A section of the report has come up.</summary>
    public void OnSection(int section)
    {
        if (!Active || _sectionAt[section] >= 0f) return;
        _sectionAt[section] = _time;
        if (section > 0) CinematicAudio.Zoom(0.17f, 0.8f);
    }

    /// <summary>Each frame, in real seconds.</summary>
    public void Tick(float delta, Camera camera)
    {
        var before = _time;
        _time += delta;
        if (_skipAt < 0f)
        {
            while (_beats < Beats.Length && Beats[_beats].At <= _time) CinematicAudio.Heartbeat(Beats[_beats++].Volume);
            if (before < CraneStart && _time >= CraneStart) CinematicAudio.Zoom(0.22f, 0.62f);
        }

        if (_releasedAt < 0f && _time > SkipAfter && CutInput.AnyPress) SkipFrom(CinematicMoments.Pose.Of(camera), sound: true);
        else if (_releasedAt < 0f && _time >= ReportAt) Release(sound: true);
        Follow(delta, camera.Transform.Position);
        WatchMate(delta);
        var pose = Now(camera.Aspect);
        pose = pose with { Position = CinematicMoments.Clear(_focus, pose.Position) };
        pose.Apply(camera);
        UpdateDressing(pose.Position);
    }

    /// <summary>A blast may throw him away or behind something, also while the report is read: then the film cuts to another place.</summary>
    private void Follow(float delta, Vector3 eye)
    {
        // A friend who has lost, too, may leave while he is shown, and his body goes with him.
        if (!_s.Focus.Exists() && PlayerCombat.Local.Live()?.Object.Get<Combatant>() is { } own) _s = _s with { Focus = own };
        var body = CinematicDirector.BodyPoint(_s.Focus);
        var slid = body - _body;
        var followed = slid.Length() > MostSlide ? slid.Direction() * MostSlide : slid;
        _slid = Vector3.Lerp(_slid, followed, Maths.Approach(3f, delta));
        var isSettled = _skipAt < 0f ? _time >= CraneEnd : _time >= _skipAt + SkipBlend;
        if (!isSettled || slid.Length() < LeastSlide || Vector3.Distance(_slid, followed) > AtRest) return;
        if (slid.Length() > MostSlide || Physics.Line(eye, body + Vector3.UnitY * 0.3f, Combatant.EnvMask)) PlanAround(body);
    }

    private CinematicMoments.Pose Now(float aspect)
    {
        if (_skipAt < 0f && _time < CraneEnd) return Crane(_time, aspect);
        var settled = PoseOf(Settled(), aspect);
        var part = _skipAt < 0f ? 1f : Maths.Smoother((_time - _skipAt) / SkipBlend);
        return part >= 1f ? settled : CinematicMoments.Pose.Between(_skipFrom, settled, part, part);
    }

    private void SkipFrom(CinematicMoments.Pose pose, bool sound)
    {
        (_skipAt, _skipFrom) = (_time, pose);
        Release(sound);
    }

    /// <summary>The report may come.</summary>
    private void Release(bool sound)
    {
        _releasedAt = _time;
        GameOverPanel.HoldForCamera.Release(this);
        if (sound) CinematicAudio.Report();
    }

    /// <summary>Somebody who is still on his feet nearby belongs into the picture.</summary>
    private void WatchMate(float delta)
    {
        if (_mate is not { IsTargetable: true } || Vector3.Distance(_mate.Transform.Position, _focus) > MateReach)
        {
            _mate = null;
            foreach (var body in Combatant.PlayerSide)
                if (body != _s.Focus && body.IsTargetable && Vector3.Distance(body.Transform.Position, _focus) < MateReach) _mate = body;
            if (_mate.Exists()) _mateLook = _mate.ChestPoint;
        }

        if (_mate.Exists()) _mateLook = Vector3.Lerp(_mateLook, _mate.ChestPoint, Maths.Approach(2f, delta));
    }

    /// <summary>0 until a moment of the film, then up to 1 within so many seconds.</summary>
    private float Since(float moment, float seconds) => moment < 0f ? 0f : Maths.Rise(moment, moment + seconds, _time);
}
