namespace Quellor;

/// <summary>
/// The report at the end of a run: the picture darkens, then come the title, seven numbers that count up, the way through the ranks, and
/// what next. It answers once with what the player chose.
/// </summary>
public sealed partial class GameOverPanel : MenuScreen
{
    public enum Choice { None, PlayAgain, Leave, ChangeMap }

    private const float W = 860f, Pad = 30f;

    /// <summary>Seconds: the opening beat, the panel's fade, and how long nothing can be chosen after the beat.</summary>
    private const float Beat = 2.2f, PanelFade = 0.5f, InputGrace = 0.55f, ExitFadeTime = 0.45f;

    private const float RowsStart = 0.35f, RowStagger = 0.07f, CountTime = 0.5f;

    private UiImage _vignette = null!;
    private UiRect _panel = null!;
    private CanvasGroup _group = null!;
    private LocText _title = null!;
    private LocText _sub = null!;
    private UiImage _newBest = null!;
    private string _place = "";
    private bool _bestSounded;
    private int _filledXp;

    /// <summary>What stands below the title, in English: read from the screen, it would be translated twice.</summary>
    private string _about = "";

    private RunSummary _data = new();
    private bool _host;

    /// <summary>On the steady clock: its first pictures may take long, and nobody has read them before he sees them.</summary>
    private double _t0;

    private double _exitAt = -1;
    private Choice _pending;

    /// <summary>The player has chosen, and the report fades.</summary>
    public bool IsLeaving => _exitAt >= 0;

    protected override bool Stays => true;

    protected override UiSelectable First => _host ? _again : _leave;

    public static GameOverPanel Create(Transform parent) => new SceneObject("GameOverPanel", parent).Add<GameOverPanel>();

    /// <param name="host">May play again and change the map.</param>
    /// <param name="skipBeat">The player came when all was over.</param>
    public void Show(RunSummary? summary, bool host, bool skipBeat)
    {
        _data = summary ?? new RunSummary { wave = 1 };
        (_host, _pending, _exitAt, _waited, _section, _countedAt) = (host, Choice.None, -1, false, -1, -1);
        _t0 = Clock.SteadyTime - (skipBeat ? Beat : 0f);
        BeginMusic();
        Fill();
        Open();
        Animate();
    }

    /// <summary>Called each frame. Answers once with what the player chose.</summary>
    public Choice Tick(bool confirm, bool cancel)
    {
        if (!Showing) return Choice.None;
        FulfilWish();
        if (_exitAt >= 0)
        {
            // The host's next match would take a guest along before his report has faded.
            if (_pending == Choice.None || (Clock.SteadyTime - _exitAt < ExitFadeTime && Scenes.Pending is null)) return Choice.None;
            var chosen = _pending;
            _pending = Choice.None;
            return chosen;
        }

        if (confirm || Gamepad.Pressed("south")) SkipBeat();
        if (cancel && BackReady) Back();
        return Choice.None;
    }

    /// <summary>First to the report, then out of it.</summary>
    protected override void Back()
    {
        SkipBeat();
        Take(Choice.Leave);
    }

    protected override void BuildBackdrop()
    {
        Blur = BlurBackdrop.Create(Root);
        Dim = MenuKit.FillImage("Dim", Root, Color.Clear);
        Dim.IsTarget = true;
        _vignette = MenuKit.FillImage("Vignette", Root, Color.Clear);
        _vignette.Sprite = UiKit.Vignette;
        BuildFilmShades();
    }

    /// <summary>The fight stays sharp until the report comes.</summary>
    protected override void CoverBelow() { }

    protected override void Build()
    {
        _panel = UiKit.Rect("Panel", Safe, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(W, 0f));
        _group = _panel.Object.Add<CanvasGroup>();
        BuildHead();
        BuildCard();
        BuildWide();
        BuildRows();
        BuildPartner();
        BuildRank();
        BuildUnlocks();
        BuildButtons();
        BuildPoints();
        UiTheme.FramePanel(_panel, 26f, -6f);
        Hints.Set();
    }

    protected override void ReadKeys()
    {
        if (Keyboard.Pressed("tab")) Focus(Focused?.Neighbour(Vector2.UnitX) ?? First);
        if (Keyboard.Pressed("m") || Gamepad.Pressed("north")) Take(Choice.ChangeMap);
        if (_besideShown.Points > 0 && (Keyboard.Pressed("p") || Gamepad.Pressed("west"))) OpenPrestige();
    }

    protected override void OnDestroyed()
    {
        EndSound();
        base.OnDestroyed();
    }

    /// <summary>Whoever still fires and runs in the last fight shall see how it ends.</summary>
    private void SkipBeat()
    {
        var time = Clock.SteadyTime - _t0;
        if (time is > 0.8 and < Beat) _t0 = Clock.SteadyTime - Beat;
    }

    private void BuildHead()
    {
        var top = new Vector2(0f, 1f);
        UiKit.Image("Bg", _panel, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.018f, 0.021f, 0.024f, 0.93f)).Rect.Stretch();
        UiKit.Image("Header", _panel, top, top, Vector2.Zero, new Vector2(W, 124f), new Color(0.008f, 0.010f, 0.012f, 0.94f));
        UiKit.Image("Rule", _panel, top, top, Vector2.Zero, new Vector2(W, 4f), UiTheme.Accent);
        if (MapBadges.Level > 0) MapBadgeArt.Show(UiKit.Rect("MapBadge", _panel, top, top, new Vector2(24f, -18f), new Vector2(90f)), MapBadges.Level);
        else UiTheme.EmblemImage(_panel, "Emblem", top, top, new Vector2(24f, -18f), 90f);
        _title = UiKit.Text("Title", _panel, top, top, new Vector2(130f, -18f), new Vector2(W - 318f, 60f), 50, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(_title);
        _sub = UiKit.Text("Sub", _panel, top, top, new Vector2(132f, -80f), new Vector2(W - 160f, 28f), 22, TextAlign.Left, UiKit.Dim, bold: true);
        MenuSkin.OneLine(_sub);
        _newBest = UiKit.Image("NewBest", _panel, Vector2.One, new Vector2(0.5f), new Vector2(-Pad - 66f, -48f), new Vector2(132f, 36f), UiTheme.Accent);
        _newBest.Object.Add<CanvasGroup>();
        var label = UiKit.Text("Label", _newBest.Rect, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(116f, 36f), 21, TextAlign.Center, ButtonSkin.DarkInk, bold: true);
        MenuSkin.OneLine(label);
        label.Text = "NEW BEST";
        label.Object.Get<UiShadow>()!.Enabled = false;
    }

    /// <summary>Null for a run from wave 1. Beyond 100 the best wave says it all.</summary>
    private static string? FromLine(int startWave) => startWave > 1 && !NightmareRules.IsStart(startWave) ? CheckpointRules.FromLine(startWave) : null;

    private static string? UnlockedLine(int checkpoint) =>
        CheckpointRules.IsCheckpoint(checkpoint) ? $"<color=#FFB840>{CheckpointRules.UnlockLine(checkpoint)}</color>" : null;

    private void Fill()
    {
        _title.Text = _data.extracted ? $"EXTRACTED AT WAVE {_data.wave}" : $"{(_data.wavesCleared > 0 ? "SURVIVED TO WAVE" : "DOWN IN WAVE")} {Math.Max(1, _data.wave)}";
        var best = _data.nightmareBest > 0 ? NightmareRules.ReportLine(_data.nightmareBest)
            : !_data.newBest ? $"BEST  WAVE {_data.bestWave}"
            : _data.previousBest < 1 ? "FIRST RECORD ON THIS MAP" : $"PREVIOUS BEST  WAVE {_data.previousBest}";
        (_about, _place) = (string.Join("   ·   ", new[] { _data.mapName.ToUpperInvariant(), FromLine(_data.startWave) ?? best, UnlockedLine(_data.checkpointUnlocked) }.Where(static part => !string.IsNullOrEmpty(part))), "");
        _sub.Text = _about;
        _newBest.Object.SetActive(_data.newBest);
        _bestSounded = false;
        FillCard();
        FillEarned();
        FillButtons();
    }

    private void FillEarned()
    {
        _filledXp = _data.xpEnd;
        FillRows();
        FillPartner();
        PrepareRank();
    }

    protected override void Animate()
    {
        RefreshPartner();
        SeePartnerGone();
        WaitForFilm();
        AudioFocusPause.ReportUp = Clock.SteadyTime - _t0 >= Beat;
        var time = (float)(Clock.SteadyTime - _t0);
        var since = time - Beat;
        // A grenade that was still in the air may have brought the next rank.
        if (since < 0f && _data.xpEnd != _filledXp) FillEarned();
        var beat = Maths.Rise(0f, Beat, time);
        var darkest = Film ? FilmDim : 1f;
        Dim.Color = Color.Black.WithAlpha(Math.Min(darkest, since < 0f ? 0.45f * beat : 0.45f + 0.1f * Maths.Clamp01(since / 1.2f)));
        _vignette.Color = Color.Black.WithAlpha(Math.Min(darkest, 0.9f * beat));
        var shown = Maths.Rise(0f, PanelFade, since);
        if (since > 0f && !Blur.HasImage && !Film) Blur.Capture(live: true);
        Blur.Alpha = shown;
        var leaving = _exitAt < 0 ? 0f : Maths.Clamp01((float)(Clock.SteadyTime - _exitAt) / ExitFadeTime);
        _group.Alpha = shown * (1f - leaving);
        _group.BlocksPointer = since > InputGrace;
        _panel.Position = PlaceBesideFilm(shown, since, leaving);
        TellPlace();
        TellSections(since);
        if (_data.newBest) StampBest(since - 0.6f);
        AnimateRows(since - NumbersAt);
        AnimateRank(since - RankAt);
        TickPoints(since);
    }

    /// <summary>Among all players at the service, as soon as it has answered.</summary>
    private void TellPlace()
    {
        if (_place.Length > 0 || LeaderboardService.RunLine.Length == 0) return;
        _place = LeaderboardService.RunLine;
        _sub.Text = _about += $"   ·   <color=#FFB840>{_place}</color>";
    }

    /// <summary>The tag comes down on the panel like a stamp.</summary>
    private void StampBest(float since)
    {
        var part = Maths.Clamp01(since / 0.22f);
        _newBest.Object.Get<CanvasGroup>()!.Alpha = part;
        _newBest.Rect.Scale = new Vector2(1.4f - 0.4f * Maths.Rise(0f, 1f, part));
        if (since <= 0f || _bestSounded) return;
        _bestSounded = true;
        AudioPlayer.Cue2D("UI/chime__best", Sfx.WaveEnd, 0.6f, 1.45f);
    }
}
