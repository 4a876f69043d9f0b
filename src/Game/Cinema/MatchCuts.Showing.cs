namespace Quellor;

// One after the other is shown: with the whole screen, in a small picture, or on a card.
public sealed partial class MatchCuts
{
    /// <summary>Real seconds: a cut and its end, from when on a key ends it, when its words come, and a small picture with its fades.</summary>
    private const float CutSeconds = 1.9f, CutOut = 0.26f, SkipAfter = 0.25f, WordsFrom = 0.1f, WordsIn = 0.38f, PipSeconds = 2.5f, PipFade = 0.25f;

    /// <summary>Seconds between two tries, and for which the cloud of a hit hangs before whoever was hit.</summary>
    private const float TryEvery = 0.4f, BloodFor = 0.5f;

    /// <summary>Seconds after a cut until the display is back: whoever came together with the one who was shown is told of there.</summary>
    private const float DisplayBack = 0.8f;

    private readonly CutInput.Block _hands = new();
    private CutMode _showing;
    private CutRequest _request = null!;
    private CutShot _shot;
    private Camera? _eye;
    private float _shownFor, _nextTry;

    public bool CutPlaying => _showing == CutMode.FullCut;

    public bool PipPlaying => _showing == CutMode.Pip;

    private void ShowNext()
    {
        if (_queue.Count == 0 || Now < _nextTry || _queue.Next(Situation()) is not var (request, mode) || mode == CutMode.None) return;
        if (mode > CutMode.Notice && request.IsThere)
        {
            // Whoever still stands in a doorway makes no picture; a moment later he may.
            var shot = CutShot.For(request, _player!.rig!.cam!.Transform.Position);
            if ((shot is not { IsOpen: true } || WasJustHit(request.Who) || WasJustHit(_player.Object.Get<Combatant>())) && _queue.PutBack(request, Now))
            {
                _nextTry = Now + TryEvery;
                return;
            }

            if (shot is { } found) _shot = found;
            else mode = CutMode.Notice;
        }

        _request = request;
        if (!request.IsThere || mode == CutMode.Notice || !(mode == CutMode.FullCut ? BeginCut() : BeginPip())) ShowNotice(request);
    }

    private static bool WasJustHit(Combatant? who) => who.Live()?.health.Live() is { } health && Clock.Time - health.LastDamageTime < BloodFor;

    private CutSituation Situation()
    {
        var player = _player;
        var blocked = player is not { health: not null, rig.cam: not null } || _match is not { IsSpawned: true } || GameSession.I.Live() is { IsGameOver: true }
            || CinematicDirector.IntroPlaying || LoadingScreen.Visible || !PlayerHud.Local.Exists();
        var busy = !blocked && (player!.health is not { IsAlive: true } || player.HandsAreBusy || MenuScreen.HasHands || player.HoldingInteract
            || player.InteractProgress > 0f || player.Current is { IsReloading: true } or { LauncherReloading: true } || PromotionHud.Busy || CinematicDirector.I is not { ViewTaken: false, CutActive: false } || CinematicDirector.HidesHud || Clock.Scale < 0.99f);
        // Most displays keep notices until the wave is over. Till then they stand in nobody's way.
        var noticed = SideNotice.Visible || (SideNotice.Showing && !SideNotice.WaitsForWave) || RewardThermal.IsOn || GrenadeIndicator.Blinds;
        return new CutSituation(CinematicDirector.PlaysAlone, GameSettings.Cinematics, blocked, busy, noticed, Now, _waveAt < 0f ? -1f : Now - _waveAt, MenuStage.LowTier);
    }

    /// <summary>Time stands still meanwhile, so that it costs nobody anything.</summary>
    private bool BeginCut()
    {
        if (CinematicDirector.I?.CutBegin(_player!) is not { } eye) return false;
        _eye = eye;
        TimeScale.Hold(this, 0f);
        _hands.Hold(_player);
        Begin(CutMode.FullCut);
        // Grass, lights and signs go by where the camera is, and look for it before it is posed.
        Frame(eye);
        return true;
    }

    private bool BeginPip()
    {
        if (PlayerHud.Local.Live()?.Root.Live() is not { } hud) return false;
        _pip.Begin(hud, _player!.rig!.cam!, _request.Intel, TitleOf(_request), CounterOf(_request));
        Begin(CutMode.Pip);
        if (_request.Arrival) CinematicDirector.I?.ArrowAt(_request.Who);
        return true;
    }

    private void Begin(CutMode mode)
    {
        (_showing, _shownFor) = (mode, 0f);
        _queue.NoteCut(Now);
        if (_request.FirstEver) SeenFlags.Mark(_request.Intel.id);
        if (_request.Intel.silent) return;
        if (_request.Arrival) CinematicAudio.Arrival(0.6f);
        else CinematicAudio.Chirp(0.3f, 0.92f);
    }

    private void TickShowing(float delta)
    {
        var goesOn = _player.Exists() && _match.Exists() && GameSession.I.Live() is not { IsGameOver: true };
        // Behind a pause, in the white of a flash, or while he steers a missile nobody sees the small picture.
        if (_showing == CutMode.Pip && goesOn && (Clock.Scale <= 0f || ((GrenadeIndicator.Blinds || CinematicDirector.IsCovered) && _request.IsThere))) return;
        _shownFor += delta;
        if (_showing == CutMode.Pip)
        {
            if (!goesOn || _shownFor >= PipSeconds + PipFade) StopShowing(goesOn);
            return;
        }

        // Somebody may join, or the window lose its focus: then he is pointed to whoever has come when he sees the match again.
        var plays = goesOn && CinematicDirector.PlaysAlone && CinematicDirector.I is { CutActive: true } && GameSession.I.Live() is not { IsPaused: true };
        if (plays && _shownFor is > SkipAfter and < CutSeconds - CutOut && CutInput.AnyPress) _shownFor = CutSeconds - CutOut;
        if (!plays || _shownFor >= CutSeconds) StopShowing(goesOn);
    }

    private void PoseShowing()
    {
        if (_showing == CutMode.FullCut && _eye.Exists() && CinematicDirector.I is { } director)
        {
            // Time stops a frame late. On a slow machine a dog has run behind something by then.
            FollowHim();
            Frame(_eye);
            var leaving = 1f - Maths.Rise(CutSeconds - CutOut, CutSeconds, _shownFor);
            director.CutLetterbox = leaving * Maths.Rise(0f, 0.14f, _shownFor);
            Words.Card(_request.Intel.kicker, TitleOf(_request), _request.Intel.job, CounterOf(_request), leaving * Maths.Rise(WordsFrom, WordsIn, _shownFor));
        }
        else if (_showing == CutMode.Pip)
        {
            var alpha = Math.Min(Maths.Rise(0f, PipFade, _shownFor), 1f - Maths.Rise(PipSeconds, PipSeconds + PipFade, _shownFor));
            // Without a place to see him from the last picture stays, and so it does while he is a white shape.
            var sees = FollowHim();
            _pip.Tick(PipPose(), alpha, sees && _request.IsThere && Clock.Scale > 0f && !RewardThermal.IsOn && !CinematicDirector.IsCovered);
        }
    }

    /// <summary>He has run on, and something stands between: from another side, then.</summary>
    private bool FollowHim()
    {
        if (_shot.StillSees(_request.Focus)) return true;
        if (CutShot.For(_request, _player!.Transform.Position) is not { } other) return false;
        _shot = other;
        return true;
    }

    private void Frame(Camera eye) => _shot.Pose(_request.Focus, Maths.Clamp01(_shownFor / CutSeconds), eye.Aspect, 0.64f).Apply(eye);

    private CinematicMoments.Pose PipPose() => _shot.Pose(_request.Focus, Maths.Clamp01(_shownFor / (PipSeconds + PipFade)), _pip.Aspect, 0.5f);

    /// <param name="goesOn">The match does, whether he has seen all of it, skipped the rest or was called away.</param>
    private void StopShowing(bool goesOn)
    {
        var shown = _showing;
        _showing = CutMode.None;
        if (shown == CutMode.None) return;
        TimeScale.Release(this);
        _hands.Hold(null);
        _pip.End();
        if (shown == CutMode.FullCut)
        {
            Words.Clear();
            CinematicDirector.I?.CutEnd(fadeHud: true);
            _nextTry = Now + DisplayBack;
            if (goesOn && _request.Arrival) CinematicDirector.I?.ArrowAt(_request.Who);
        }

        if (_request.FirstEver) ShowCard(_request, cue: false);
    }

    private void ShowNotice(CutRequest request)
    {
        // Whoever steers a missile reads it afterwards.
        if (PlayerHud.Opacity < 0.99f || !PlayerHud.Local.Exists()) return;
        if (request.FirstEver) SeenFlags.Mark(request.Intel.id);
        ShowCard(request, cue: true);
        if (request.Arrival) CinematicDirector.I?.ArrowAt(request.Who);
    }

    /// <summary>Whoever is known already only gets a line.</summary>
    private void ShowCard(CutRequest request, bool cue)
    {
        if (request.FirstEver && _cards.Offer(request.Intel, request.Name, cue)) return;
        // A known threat is none any more once it has fallen, or the wave is over, for whose end most displays keep notices.
        SideNotice.Show($"{request.Intel.kicker}: {TitleOf(request)}", request.FirstEver ? request.Intel.NoticeLine : request.Intel.job, outdated: request.FirstEver ? null : () => !HudWave.Active || !request.IsThere);
    }

    private static string CounterOf(CutRequest request) => request.FirstEver ? request.Intel.counter : "";

    /// <summary>Several of a kind in one wave are counted. A boss's name says how many he is.</summary>
    private string TitleOf(CutRequest request) =>
        (request.Arrival && BossDefs.Find(request.Intel.id) is null ? _ledger.Title(request.Name, request.Intel.id) : request.Name).ToUpperInvariant();
}
