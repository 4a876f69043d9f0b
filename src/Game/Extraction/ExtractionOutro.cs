namespace Quellor;

/// <summary>
/// The last film of a run that was won: the squad runs to the helicopter, sits down in its door and leaves, while the report waits. It has the
/// camera until the next run begins; the report comes up beside it.
/// </summary>
[Order(update: 1_041, late: 1_041)]
public sealed partial class ExtractionOutro : Component
{
    private const string TitleText = "EXTRACTED";

    /// <summary>Seconds for which it waits for a camera that something else still has.</summary>
    private const float WaitsForCamera = 2f;

    /// <summary>Metres above the ground from which the fog opens, and how much of it (density times metres) may lie below.</summary>
    private const float FogOpensFrom = 40f, FogDepth = 0.45f;

    private static ExtractionOutro? _instance;

    private ExtractionEvents.Boarding _story;
    private WaveDirector? _match;
    private PlayerCombat? _player;
    private Camera? _camera;
    private string? _subLine;
    private float _time, _waited, _skippedAt, _releasedAt;
    private CinematicMoments.Pose _skippedFrom;
    private OutroTimeline.Shot? _lastShot;
    private Vector3 _look, _place, _centre, _high;

    /// <summary>The key that ends the film does nothing else.</summary>
    private readonly CutInput.Block _hands = new();

    private enum Stage { Idle, Waits, Plays }

    private Stage _stage;

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (!_instance.Exists()) _instance = new SceneObject("[ExtractionOutro]").Persist().Add<ExtractionOutro>();
    }

    protected override void OnEnabled() => ExtractionEvents.Boarded.Listen(this, Begin);

    protected override void OnDisabled()
    {
        ExtractionEvents.Boarded.Forget(Begin);
        End();
    }

    protected override void OnUpdate()
    {
        if (_stage == Stage.Idle) return;
        if (WaveDirector.I.Live() != _match || !_match.Exists() || !_player.Exists() || !_story.Cast.Exists())
        {
            End();
            return;
        }

        if (_stage == Stage.Waits)
        {
            TakeCamera();
            if (_stage == Stage.Waits && (_waited += Step) > WaitsForCamera) End();
            if (_stage != Stage.Plays) return;
        }

        var before = _time;
        _time += Step;
        if (_releasedAt < 0f) Steer();
        _hands.Hold(_releasedAt < 0f && _skippedAt < 0f ? _player : null);
        if (_time >= OutroTimeline.LiftAt) _story.Helicopter.Live()?.LiftOff(ExtractionHelicopter.FilmFlyOut);
        if (before < OutroTimeline.DepartureShot && _time >= OutroTimeline.DepartureShot && _skippedAt < 0f) CinematicAudio.Zoom(0.22f, 0.62f);
    }

    protected override void OnLateUpdate()
    {
        if (_stage != Stage.Plays) return;
        if (CinematicDirector.I is not { CutActive: true } director || !_camera.Exists())
        {
            End();
            return;
        }

        var craft = _story.Helicopter.Live()?.Transform;
        _story.Cast.Play(_time, craft);
        // Once it has flown out of sight beside the report, the last picture stays.
        var stays = !craft.Exists() && _releasedAt >= 0f;
        var pose = stays ? CinematicMoments.Pose.Of(_camera) : Direct(craft);
        if (_skippedAt >= 0f && !stays) pose = GlideAway(pose, craft);
        pose.Apply(_camera);
        var above = Math.Max(0f, pose.Position.Y - _story.Zone.Y);
        _camera.Near = CinematicDirector.NearAt(above);
        // The fog lies on the ground; who looks down from above sees the place.
        Fog.Opening.Hold(this, Math.Max(Math.Max(FogOpensFrom, above) / FogOpensFrom, Fog.Mode == FogMode.Exponential ? Fog.BaseDensity * Math.Max(FogOpensFrom, above) / FogDepth : 1f));
        director.CutLetterbox = OutroTimeline.Letterbox(_time, _releasedAt);
        var title = OutroTimeline.TitleAlpha(_time, _skippedAt, _releasedAt);
        if (title > 0f) _subLine ??= OutroTimeline.SubLine(MapCatalog.CurrentDisplayName, _match!.ExtractionRunSeconds);
        MatchCuts.I?.Words.Title(TitleText, _subLine ?? "", title);
    }

    /// <summary>The film goes by the time in which its helicopter flies. Whoever stops that stops both.</summary>
    private static float Step => Clock.Delta;

    private void Begin(ExtractionEvents.Boarding story)
    {
        if (_stage != Stage.Idle || GameSettings.Cinematics == GameSettings.CinematicsOff || PlayerCombat.Local.Live() is not { } player || CinematicDirector.I is null) return;
        (_story, _match, _player, _stage) = (story, WaveDirector.I.Live(), player, Stage.Waits);
        (_time, _waited, _skippedAt, _releasedAt, _lastShot, _subLine) = (0f, 0f, -1f, -1f, null, null);
        ExtractionEvents.OutroActive = true;
        GameOverPanel.HoldForCamera.Hold(this);
        GameOverPanel.Film.Hold(this);
        MatchCuts.I?.ClearStage();
        TakeCamera();
    }

    private void TakeCamera()
    {
        if (CinematicDirector.I is not { } director || director.CutBegin(_player!) is not { } camera) return;
        director.CancelWaveMoments();
        RopeTransport.ClearSky();
        CarePackage.ClearGround();
        KiteWreck.ClearGround(_story.Zone, ExtractionCast.RunsWithin);
        _camera = camera;
        _stage = Stage.Plays;
        (_centre, var reach) = (PlayArea.Centre with { Y = _story.Zone.Y }, Math.Max(30f, Math.Max(PlayArea.HalfX, PlayArea.HalfZ)));
        _high = _centre - _story.Heading * (0.9f * reach) + Vector3.UnitY * Math.Clamp(1.5f * reach + 70f, 90f, 240f);
        (_place, _look) = (_camera.Transform.Position, _camera.Transform.Position + _camera.Transform.Forward * 8f);
        Prepare();
        // Squad and helicopter are there from the first picture on: they look for the camera before it is posed.
        var craft = _story.Helicopter.Live()?.Transform;
        _story.Cast.Play(_time, craft);
        Direct(craft).Apply(camera);
    }

    /// <summary>A key ends the film early, and the report comes when it may.</summary>
    private void Steer()
    {
        if (_skippedAt < 0f && _time > OutroTimeline.SkipAfter && CutInput.AnyPress) (_skippedAt, _skippedFrom) = (_time, CinematicMoments.Pose.Of(_camera!));
        if (_time < OutroTimeline.ReportDue(_skippedAt)) return;
        GameSession.I.Live()?.WantReport();
        if (GameSession.I.Live() is not { IsGameOver: true } && _time < OutroTimeline.ReportAt + OutroTimeline.ReportGrace) return;
        _releasedAt = _time;
        GameOverPanel.HoldForCamera.Release(this);
        CinematicAudio.Report();
    }

    /// <summary>Up and back over the map, where the title stands well.</summary>
    private CinematicMoments.Pose GlideAway(in CinematicMoments.Pose film, Transform? craft)
    {
        var (part, after) = (Maths.Rise(0f, OutroTimeline.SkipBlend, _time - _skippedAt), Math.Max(0f, _time - _skippedAt - OutroTimeline.SkipBlend));
        var at = _high + Vector3.UnitY * Math.Min(24f, 1.5f * after) - _story.Heading * Math.Min(20f, 1.2f * after);
        var aim = craft.Exists() ? Vector3.Lerp(_centre, craft.Position, 0.18f) : _centre;
        return CinematicMoments.Pose.Between(_skippedFrom, new(at, Vector3.DistanceSquared(aim, at) > 0.01f ? Look.Along(aim - at) : film.Rotation, 40f), part, part);
    }

    /// <summary>Everything that it held is free again, whatever ended it.</summary>
    private void End()
    {
        if (_stage == Stage.Idle) return;
        var hadCamera = _stage == Stage.Plays;
        (_stage, _camera, ExtractionEvents.OutroActive) = (Stage.Idle, null, false);
        GameOverPanel.HoldForCamera.Release(this);
        GameOverPanel.Film.Release(this);
        Fog.Opening.Release(this);
        _hands.Hold(null);
        MatchCuts.I?.Words.Title("", "", 0f);
        if (hadCamera) CinematicDirector.I?.CutEnd(fadeHud: false);
        // It outlives the match and would keep all of it.
        (_story, _match, _player) = (default, null, null);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}
