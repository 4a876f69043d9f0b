namespace Quellor;

/// <summary>The menu over a running match. It stops nothing itself: it tells the session what was chosen.</summary>
public sealed partial class PauseMenu : MenuScreen
{
    public enum Role { Solo, Host, Client }

    public enum Choice { None, Resume, Settings, Restart, Quit, Prestige, SkipTutorial, QuitNow, Stay }

    private const float ColumnWidth = 480f, ChoicesTop = 300f;

    private readonly List<(UiButton Button, Choice Choice)> _rows = [];
    private (Role Role, bool Lesson, bool Prestige, bool Later, bool Leaves)? _builtFor;
    private UiRect _column = null!;
    private UiRect _choices = null!;

    private LocText _kicker = null!;
    private LocText _status = null!;
    private LocText _note = null!;
    private UiRect _roomBlock = null!;
    private LocText _room = null!;
    private StatusLine _roomHint = null!;
    private Choice _pending;
    private long _pendingFrame;
    private bool _frozen;
    private double _refreshAt;

    public Signal<Choice> Chosen { get; } = new();

    /// <summary>The match can be left when the wave that is under way is cleared, and isn't about to be.</summary>
    public static bool QuitsAfterWave => RunSaveRuntime.I.Live() is { LeaveAfterWave: false, CanLeaveAfterWave: true };

    /// <summary>Of the row that keys and pads are on.</summary>
    public Choice CurrentChoice => _rows.Find(row => ReferenceEquals(row.Button, Focused)) is { Button: not null } row ? row.Choice : Choice.Resume;

    protected override bool Stays => true;

    protected override bool ActsLate => true;

    protected override UiSelectable First => _rows[0].Button;

    public static PauseMenu Create(Transform parent) => new SceneObject("PauseMenu", parent).Add<PauseMenu>();

    /// <summary>Opens the menu, or tells an open one that the session is another now, wherever the player is in it.</summary>
    /// <param name="kicker">Mode, map and wave.</param>
    /// <param name="frozen">Time stands still; otherwise the match goes on behind the menu.</param>
    public void Show(Role role, string kicker, bool frozen)
    {
        var (chosen, opens) = (CurrentChoice, !Showing);
        if (RowsFor(role) != _builtFor) BuildRows(role);
        RefreshQuit(role);
        _kicker.Text = kicker;
        _frozen = frozen;
        // Whose match goes on sees his health and his rounds below.
        Hints.Object.Get<UiRect>()!.Position = new Vector2(-64f, frozen ? 40f : 200f);
        _room.Text = NetSession.I.Live()?.HostRoomCode ?? "";
        _roomBlock.Object.SetActive(_room.Text.Length > 0);
        RefreshFacts();
        Open();
        // A match that goes on stays in sight.
        if (!frozen) Blur.Clear();
        else if (!Blur.HasImage) Blur.Capture();
        Dim.Color = Color.Black.WithAlpha(Blur.HasImage ? 0.3f : 0.62f);
        if (opens) _column.Object.GetOrAdd<PageFade>().Play();
        // Whoever is at the voices or the boost stays there.
        else if (Focused is null || _rows.Exists(row => ReferenceEquals(row.Button, Focused))) Select(chosen);
    }

    public void Select(Choice choice) => Focus(_rows.Find(row => row.Choice == choice).Button.Live() ?? First);

    public void Hide()
    {
        _pending = Choice.None;
        Close();
    }

    protected override void BuildBackdrop()
    {
        base.BuildBackdrop();
        UiKit.ScrimSide(Root, left: true, width: 0.6f, alpha: 0.9f);
    }

    /// <summary>Only <see cref="Show"/> knows whether time stands still.</summary>
    protected override void CoverBelow() { }

    protected override void Build()
    {
        _column = UiKit.Stretch("Column", Safe);
        var top = new Vector2(0f, 1f);
        UiKit.Text("Title", _column, top, top, new Vector2(Margin, -96f), new Vector2(900f, 110f), 88, TextAlign.Left, UiKit.Ink, bold: true).Text = "PAUSED";
        _kicker = UiKit.Text("Kicker", _column, top, top, new Vector2(Margin + 2f, -208f), new Vector2(900f, 30f), 24, TextAlign.Left, UiTheme.Accent, bold: true);
        _status = UiKit.Text("Status", _column, top, top, new Vector2(Margin + 2f, -244f), new Vector2(900f, 30f), 20, TextAlign.Left, UiTheme.AccentA(0.9f), bold: true);
        _choices = (MenuKit.ForFingers ? _column.Grid(2, 16f) : _column.Column(4f)).Place(top, top, new Vector2(Margin, -ChoicesTop), new Vector2(ColumnWidth, 0f));
        _choices.Object.Get<UiStack>()!.FitSelf = true;
        // Rows for fingers are so high that a small screen holds them only in pairs, which reach up to the cards.
        if (MenuKit.ForFingers) (_choices.AnchorMax, _choices.SizeDelta) = (Vector2.One, new Vector2(-Margin - CardsWidth, 0f));
        BuildRoom(_column.Column(2f).Place(Vector2.Zero, Vector2.Zero, new Vector2(Margin, 170f), new Vector2(640f, 90f)));
        _note = UiKit.Text("Desc", _column, Vector2.Zero, Vector2.Zero, new Vector2(Margin, 110f), new Vector2(640f, 40f), 23, TextAlign.BottomLeft, UiTheme.InkDim);
        BuildCard(_column);
        // As buttons they would lie on those of the card while a match goes on.
        Hints.KeysOnly = true;
        Hints.Set(KeyHintBar.Select, new KeyHintBar.Hint("SETTINGS", "O", "Y", () => Choose(Choice.Settings), "o", "north"), new KeyHintBar.Hint("RESUME", "ESC", "B", Back, button: "start"));
    }

    protected override void Animate()
    {
        if (Clock.RealTime >= _refreshAt) RefreshFacts();
        else _voice.Refresh();
        // A frame later, so that the click which chose it can't reach what the choice opens.
        if (_pending == Choice.None || Clock.Frame <= _pendingFrame) return;
        var choice = _pending;
        _pending = Choice.None;
        if (choice == Choice.Settings) SettingsMenu.Open();
        else Chosen.Raise(choice);
    }

    protected override void Back() => Choose(Choice.Resume);

    private void Choose(Choice choice)
    {
        if (!Ready || _pending != Choice.None) return;
        if (choice == Choice.Resume) MenuSound.Back();
        else MenuSound.Confirm();
        (_pending, _pendingFrame) = (choice, Clock.Frame);
    }

    private void BuildRoom(UiRect block)
    {
        _roomBlock = block;
        _roomHint = StatusLine.Create(block);
        _room = block.Text(UiTheme.TypeRole.Title, ink: UiTheme.Accent);
        (_room.Object.Name, _room.Raw, _room.IsTarget) = ("RoomCode", true, true);
        var copy = _room.Object.Add<UiButton>();
        copy.Walk = UiWalk.PointersOnly;
        copy.Clicked += () =>
        {
            Device.Clipboard = NetSession.I.Live()?.Invitation ?? _room.Text;
            _roomHint.Say("COPIED", 3f);
        };
    }

    private void BuildRows(Role role)
    {
        _builtFor = RowsFor(role);
        foreach (var old in _choices.Transform.Children.ToArray()) old.Object.DestroyNow();
        _rows.Clear();
        Row("RESUME", Choice.Resume, "");
        Row("SETTINGS", Choice.Settings, "");
        if (PrestigeWeb.Unlocked) Row("PRESTIGE", Choice.Prestige, "");
        if (!MenuKit.ForFingers)
        {
            _choices.Gap(8f);
            _choices.Heading("MATCH");
        }

        if (role != Role.Client) Row("RESTART", Choice.Restart, role == Role.Host ? "BOTH PLAYERS" : "");
        if (TutorialCoach.CoreRunning) Row("SKIP TUTORIAL", Choice.SkipTutorial, "");
        if (_builtFor.Value.Leaves) Row("STAY IN THE RUN", Choice.Stay, "");
        Row("", Choice.Quit, "");
        // Whoever has to go now shall not have to close the window.
        if (_builtFor.Value.Later) Row(role == Role.Host ? "END MATCH NOW" : "QUIT NOW", Choice.QuitNow, role == Role.Host ? "BOTH PLAYERS" : "");
        if (!MenuKit.ForFingers) MenuKit.Chain([.. _rows.Select(static row => row.Button)]);
        _voice.Beside = First;
    }

    private static (Role, bool, bool, bool, bool) RowsFor(Role role) => (role, TutorialCoach.CoreRunning, PrestigeWeb.Unlocked, role != Role.Client && QuitsAfterWave, LeavesAfterWave(role));

    /// <summary>He has chosen to, and may still stay.</summary>
    private static bool LeavesAfterWave(Role role) => role != Role.Client && RunSaveRuntime.I.Live() is { LeaveAfterWave: true };

    /// <summary>While a wave is under way, one leaves after it.</summary>
    private void RefreshQuit(Role role)
    {
        var quit = _rows.Find(static row => row.Choice == Choice.Quit).Button;
        var name = role switch { Role.Solo => "QUIT", Role.Host => "END MATCH", _ => "LEAVE MATCH" };
        var armed = LeavesAfterWave(role);
        var later = role != Role.Client && QuitsAfterWave;
        MenuKit.LabelOf(quit).Text = armed ? $"{name} NOW" : later ? $"{name} AFTER THIS WAVE" : name;
        Note(quit, later && !RunSaveRuntime.IsNeverSaved ? "RUN IS SAVED" : role == Role.Host && !armed ? "BOTH PLAYERS" : "");
    }

    private void Note(UiButton row, string note) => row.Object.Get<FocusVisual>()!.onFocus = focused => _note.Text = focused ? note : "";

    private void Row(string label, Choice choice, string note)
    {
        var row = _choices.Item(label, () => Choose(choice), MenuKit.TouchUnits(66f, MenuKit.FingerMm));
        UiTheme.Style(MenuKit.LabelOf(row), 38, bold: true);
        MenuSkin.OneLine(MenuKit.LabelOf(row), 0.5f);
        Note(row, note);
        _rows.Add((row, choice));
    }
}
