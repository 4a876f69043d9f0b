namespace Quellor;

// A match opens with a film from far above that dives into the player's own eyes. Until it is known whether there is one, the map stays black.
public sealed partial class CinematicDirector
{
    private const float LongestHold = 15f;

    /// <summary>Seconds of the first break that must be left, and after which a press isn't the one that began the match.</summary>
    private const float LeastBreak = 6f, SkipAfter = 0.3f;

    /// <summary>Metres that the film keeps above a roof.</summary>
    private const float RoofGap = 5f;

    /// <summary>Whoever stands under a roof sees nothing but that roof from here on, and metres to every side of him that it has to cover.</summary>
    private const float RoofFrom = 3f, RoofAround = 2f;

    /// <summary>Metres below which fog stays as it is.</summary>
    private const float FogTop = 40f;

    /// <summary>Seconds before the picture is in the player's eyes at which he lowers his gun: all he sees of it is how it comes up.</summary>
    private const float GunDown = 0.07f;

    /// <summary>What is heard when. The riser and the blow that ends it peak as the view lands.</summary>
    private static readonly (float At, Action Play)[] Cues =
    [
        (0f, CinematicAudio.EntryChatter),
        (1f, static () => CinematicAudio.EntryZoom(0.42f, 1f)),
        (1.95f, static () => CinematicAudio.EntryZoom(0.55f, 1.06f)),
        (2.85f, static () => CinematicAudio.EntryZoom(1f, 1.12f)),
        (MatchIntro.DiveEnd - CinematicAudio.EntryRiserLead, CinematicAudio.EntryRiser),
        (MatchIntro.DiveEnd - CinematicAudio.EntryLandLead, CinematicAudio.EntryLand),
    ];

    private readonly List<IntroMark> _squad = new(4);
    private UiImage _hold = null!;
    private IntroFeed? _feed;
    private float _heldSince = -1f;
    private float _intro = -1f;
    private int _heard;
    private bool _decided, _owesWords;

    /// <summary>When the picture jumped through a roof.</summary>
    private float _jumpedAt;

    public static bool IntroPlaying => I is { _intro: >= 0f };

    /// <summary>It shows the map from above; afterwards only the display has to come back.</summary>
    private bool IntroHasView => _intro is >= 0f and < MatchIntro.DiveEnd;

    /// <summary>The radio asks as a match begins. Whoever answers yes has to say its first words.</summary>
    private bool IntroOwnsRadio() => _owesWords = _intro >= 0f || (!(_decided && _match == WaveDirector.I.Live()) && IsEligible(Scenes.Active.Name));

    /// <summary>A run that goes on, or begins later, is no news.</summary>
    private static bool IsEligible(string scene) =>
        GameSettings.Cinematics == GameSettings.CinematicsFull && MapCatalog.ForScene(scene) is not null && !RunSave.ResumePending && !RunSave.IsResume && !CheckpointRun.Active;

    private void OnSceneLoaded(Scene scene) => _heldSince = IsEligible(scene.Name) ? Now : -1f;

    private void DecideIntro()
    {
        // Slow machines may take longer to load than to give up.
        if (_heldSince >= 0f && LoadingScreen.Visible) _heldSince = Now;
        if (_heldSince >= 0f && Now - _heldSince > LongestHold) _heldSince = -1f;
        if (!_decided && _match is { IsSpawned: true } match && _player is { input: not null, rig.cam: not null, health: { } health } && !LoadingScreen.Visible)
        {
            var plays = IsFresh(match) && !IsOver && health.IsAlive && IsEligible(Scenes.Active.Name);
            (_decided, _heldSince) = (true, -1f);
            if (plays) BeginIntro();
            else SayEntering();
        }

        if (_hold.Enabled != _heldSince >= 0f) _hold.Enabled = _heldSince >= 0f;
    }

    /// <summary>The first break, with enough of it left.</summary>
    private static bool IsFresh(WaveDirector match) => match.Phase switch
    {
        WavePhase.Waiting => true,
        WavePhase.Intermission => match.CurrentWave <= Math.Max(match.startWave, 1) && match.IntermissionTimeLeft >= LeastBreak,
        _ => false,
    };

    private void BeginIntro()
    {
        _feed ??= new IntroFeed(_overlay.Over);
        _feed.Setup(MapCatalog.CurrentDisplayName, MatchIntro.LocationFor(Scenes.Active.Name), DateTime.Now, _match!.HumansConnected, CutInput.SkipHint);
        (_intro, _heard, _owesWords, _jumpedAt) = (0f, 0, true, -1f);
    }

    /// <summary>What ends the film, or takes it to its last moment.</summary>
    private void TickIntro()
    {
        if (_intro < 0f)
        {
            if (_decided) SayEntering();
            return;
        }

        if (_player is not { health.IsAlive: true } || IsOver) EndIntro();
        else if (_intro < MatchIntro.SkipTo && (_match is { Phase: WavePhase.Active } || (_intro > SkipAfter && CutInput.AnyPress))) SkipIntro();
        else if (_intro is >= RoofFrom and < MatchIntro.DiveStart && IsUnderRoof(_player.Transform.Position))
        {
            SkipIntro();
            _jumpedAt = _intro;
        }
    }

    private void SkipIntro()
    {
        // What belongs to the way there isn't heard any more.
        while (_heard < Cues.Length && Cues[_heard].At <= MatchIntro.SkipTo) _heard++;
        _intro = MatchIntro.SkipTo;
    }

    private static bool IsUnderRoof(Vector3 feet)
    {
        for (var angle = 0f; angle < 360f; angle += 90f)
            if (!Physics.Ray(feet + Look.Yaw(angle).Forward() * RoofAround + Vector3.UnitY, Vector3.UnitY, MatchIntro.LastHeight, Combatant.EnvMask, out _)) return false;
        return true;
    }

    /// <summary>Whoever is called away while it plays sees the rest when he is back.</summary>
    private void PlayIntro(float delta)
    {
        if (_intro < 0f || GameSession.I.Live() is { IsPaused: true }) return;
        var before = _intro;
        while (_heard < Cues.Length && Cues[_heard].At <= _intro) Cues[_heard++].Play();
        if (_intro >= MatchIntro.RadioAt) SayEntering();
        if (IntroHasView && _eye.Live() is { Running: true } eye && _player!.rig.Live()?.cam.Live() is { } own) ShowIntro(eye, own);
        _intro += delta;
        if (Passes(MatchIntro.DiveEnd - GunDown)) _player.Live()?.viewModel.Live()?.Arms?.Play("swap_in", fadeIn: 0.03f);
        if (Passes(MatchIntro.DiveEnd)) Land();
        if (_intro >= MatchIntro.Length) EndIntro();

        bool Passes(float moment) => before < moment && _intro >= moment;
    }

    private void ShowIntro(Camera eye, Camera own)
    {
        var feet = _player!.Transform.Position;
        var radius = Math.Max(PlayArea.HalfX, PlayArea.HalfZ);
        var eyes = CinematicMoments.Pose.Of(own);
        var pose = MatchIntro.Evaluate(_intro, new IntroRig(PlayArea.Centre, radius, feet, _player.Transform.Forward, eyes), GameSettings.CameraShake);
        // Nobody flies through a roof: the picture breaks up above it and is back in the player's eyes.
        if (_jumpedAt < 0f && _intro > MatchIntro.DiveStart && Physics.Line(eyes.Position, pose.Position, Combatant.EnvMask, out var roof) && Vector3.Distance(roof.Point, pose.Position) < RoofGap) _jumpedAt = _intro;
        (_jumpedAt >= 0f ? eyes : pose).Apply(eye);
        var height = eye.Transform.Position.Y - feet.Y;
        eye.Near = NearAt(height);
        Fog.Opening.Hold(this, Math.Max(height, FogTop) / FogTop);
        _squad.Clear();
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.IsActive) continue;
            if (body.Object == _player.Object) _squad.Insert(0, new IntroMark(body.Transform.Position, "YOU", Self: true));
            else _squad.Add(new IntroMark(body.Transform.Position, GameSettings.ReadCallsign(body.callsign).ToUpperInvariant(), Self: false));
        }

        _feed!.Paint(_intro, eye, radius, _squad);
    }

    /// <summary>The player is back in his own eyes, and takes his gun up.</summary>
    private void Land()
    {
        Fog.Opening.Release(this);
        _feed?.Hide();
        AudioPlayer.Play2D(Sfx.WeaponSwap, 0.35f);
        HoldView();
    }

    private void EndIntro()
    {
        if (_intro < 0f) return;
        SayEntering();
        _intro = -1f;
        Fog.Opening.Release(this);
        _feed?.Hide();
    }

    /// <summary>As soon as the radio is free.</summary>
    private void SayEntering()
    {
        if (!_owesWords || RadioVoice.Speaking) return;
        _owesWords = false;
        RadioVoice.Say(RadioLine.EnteringHostileTerritory);
    }
}
