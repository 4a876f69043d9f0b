/*
 * Shows one ranking at a time, chosen by a board and a span of time, beside the player's own card.
 * Build lays the parts out once and listens for changes in the service. Opening, choosing and
 * retrying all go through Ask, which calls on the service and then draws; answers that come later
 * reach Refresh through the Changed event. Refresh reads everything from the current Slot and
 * holds no copy of a page, so it can be called at any time after Build.
 */
namespace Quellor;

/// <summary>The best runs of everybody at the player's service, the highest levels and the most stars: the first ten, and who stands next to him.</summary>
public sealed partial class LeaderboardScreen : MenuScreen
{
    private const float ColumnWidth = 580f, TabsWidth = 690f;

    /// <summary>Seconds after which the page says anew how old it is.</summary>
    private const double TellEvery = 10;

    private static readonly string[] Spans = ["ALL TIME", "WEEK", "TODAY"];

    private readonly LeaderboardRow[] _top = new LeaderboardRow[LeaderboardRules.TopCount];
    private MenuTabs _tabs = null!;
    private readonly List<(string Board, UiButton Button)> _boards = [];
    private UiButton _action = null!;
    private LocText _centre = null!;
    private LocText _status = null!;
    private string _board = BoardRules.Auto;
    private BoardSpan _span;
    /// <summary>
    /// In the seconds of Clock.RealTime; Refresh moves it on, whatever caused the drawing.
    /// </summary>
    private double _tellAt;

    protected override string Title => "LEADERBOARD";

    protected override UiSelectable First => _tabs.Button((int)_span);

    /// <summary>
    /// Looked up at each use, so it follows _board and _span without being told of a change.
    /// </summary>
    private LeaderboardService.Slot Slot => LeaderboardService.Get(_board, _span);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 40, "LEADERBOARD", static () => Open<LeaderboardScreen>())
    {
        Name = "Leaderboard", Icon = HudIcons.Crown, IsSmall = true, Shown = static () => StoreGamesServices.Available,
    });

    protected override void Build()
    {
        _tabs = MenuTabs.Create(Safe, Spans, span => Choose(_board, (BoardSpan)span));
        // Hangs at most 72 below the top, and less when the title has little room, so that 14 stay
        // free beneath the tabs: a room of 120 and a button height of 60 give 46.
        _tabs.Object.Get<UiRect>()!.Place(Vector2.One, Vector2.One, new Vector2(-Margin, -Math.Min(72f, TitleRoom - 14f - UiTheme.ButtonH(primary: false))), new Vector2(TabsWidth, 0f));
        var halves = Body.Line(gap: 36f);
        var left = halves.Column(14f);
        var list = left.Card();
        (list.Grow, list.Object.Get<UiStack>()!.FitSelf) = (1f, false);
        var rows = UiKit.Stretch("Rows", list).Stretch(10f, 10f, 10f, 10f);
        rows.Floats = true;
        for (var i = 0; i < _top.Length; i++) _top[i] = new LeaderboardRow(rows, i, _top.Length, 30, medals: true);
        _centre = UiKit.Text("Centre", list, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(900f, 60f), 38, TextAlign.Center, UiTheme.InkDim, bold: true);
        _centre.Rect.Floats = true;
        var foot = left.Line(UiTheme.ButtonH(primary: false), 24f);
        _action = foot.Column(0f, 280f).Button("RETRY", Act);
        _status = foot.Text(UiTheme.TypeRole.Caption);
        (_status.Rect.Grow, _status.Align) = (1f, TextAlign.Left);
        MenuSkin.OneLine(_status);

        var right = halves.Column(14f, ColumnWidth);
        var boards = right.Grid(2, 12f);
        foreach (var (board, name) in (ReadOnlySpan<(string, string)>)[(BoardRules.Auto, "AUTO-FIRE"), (BoardRules.Manual, "MANUAL"), (BoardRules.Level, "LEVEL"), (BoardRules.Stars, "STARS")])
            _boards.Add((board, boards.Button(name, () => Choose(board, _span))));
        // Must be set before BuildYou fills it and before the first Refresh, since ShowYou
        // switches it on and off.
        _you = right.Card();
        (_you.Grow, _you.Object.Get<UiStack>()!.FitSelf) = (1f, false);
        BuildYou(_you);
        Hints.Set(MenuTabs.Hint, KeyHintBar.Select, KeyHintBar.Back(Back));
        LeaderboardService.Changed.Listen(this, Refresh);
    }

    /// <summary>
    /// Takes the remembered choice directly and not through Choose, which returns early for an
    /// unchanged pair and would then leave the screen unfilled.
    /// </summary>
    protected override void OnOpened()
    {
        (_board, _span) = LeaderboardService.Last;
        Ask(force: false);
        StoreGamesServices.SendSoon();
    }

    /// <summary>
    /// Asking redraws as well, so the age is only told anew in frames where nothing was due. While
    /// loading, the centre text swings between 0.15 and 0.75 in alpha; otherwise it rests at 0.62.
    /// </summary>
    protected override void Animate()
    {
        _centre.Color = UiTheme.InkDim.WithAlpha(Slot.Status == LbStatus.Loading ? 0.45f + 0.3f * MathF.Sin((float)Clock.RealTime * 5f) : 0.62f);
        // The player has gone to another service, whose pages are others, or this one has just heard of his run.
        if (Slot.IsDue) Ask(force: false);
        else if (Clock.RealTime >= _tellAt) Refresh();
    }

    protected override void ReadKeys() => _tabs.ReadKeys();

    private void Choose(string board, BoardSpan span)
    {
        // Pressing the current board or tab again must not ask the service or make a sound.
        if ((board, span) == (_board, _span)) return;
        if (board != _board) MenuSound.Confirm();
        (_board, _span) = (board, span);
        // OnOpened reads this pair back the next time.
        LeaderboardService.Remember(board, span);
        Ask(force: false);
    }

    private void Act()
    {
        MenuSound.Confirm();
        // True means that the question has taken over: its callback asks later, and going on here
        // would ask at once as well.
        if (ServiceQuestion.Ask(() => Ask(force: true))) return;
        Ask(force: true);
        // The button is gone until the answer comes.
        Focus(First);
    }

    private void Ask(bool force)
    {
        LeaderboardService.Refresh(_board, _span, force);
        // Drawn without waiting for the answer, so the new choice and its state show immediately.
        Refresh();
    }

    private void Refresh()
    {
        _tellAt = Clock.RealTime + TellEvery;
        var (page, status) = (Slot.Page, Slot.Status);
        _tabs.Show((int)_span);
        foreach (var (board, button) in _boards) button.Object.Get<RaisedButton>()!.SetLook(board == _board ? ButtonLook.Primary : ButtonLook.Recessed);
        for (var i = 0; i < _top.Length; i++)
        {
            // The page may be missing or hold fewer entries than there are lines; both give null,
            // which hides the line. Ties is then not called, so page! holds.
            var row = page?.top.ElementAtOrDefault(i);
            _top[i].Show(_board, row, row is not null && LeaderboardRules.Ties(page!, row));
        }

        _centre.Text = LeaderboardRules.Centre(status, page);
        var action = LeaderboardRules.Action(status);
        // Switches the button's parent, the column made for it in Build, and not the button alone.
        _action.Object.Transform.Parent!.Object.SetActive(action != LbAction.None);
        MenuKit.LabelOf(_action).Text = action == LbAction.SignIn ? "SIGN IN" : "RETRY";
        // The age comes from UTC ticks, 10 million to the second, because the page stores the
        // moment it was loaded and not its age.
        _status.Text = page is null ? "" : LeaderboardRules.Status(status, LeaderboardRules.Ago(new TimeSpan(Clock.UtcNow.Ticks - page.loadedUtcTicks).TotalSeconds));
        _status.Color = action == LbAction.None ? UiTheme.InkDim : UiTheme.Accent;
        ShowYou(page);
    }
}
