using System.Globalization;

namespace Quellor;

/// <summary>The menu over a running match. It stops nothing itself: it tells the session what was chosen.</summary>
public sealed partial class PauseMenu : Component
{
    public enum Role { Solo, Host, Client }

    public enum Choice { None, Resume, Settings, Restart, Quit, Prestige }

    private const int CanvasOrder = 100;
    private const float Left = 96f, ColumnWidth = 480f;

    private readonly List<(UiButton Button, Choice Choice)> _rows = [];
    private readonly List<SceneObject> _rules = [];
    private Role? _builtFor;
    private float _rowY;
    private LocText _room = null!;
    private LocText _roomHint = null!;
    private double _copiedUntil;
    private readonly LocText[] _facts = new LocText[4];
    private Canvas _canvas = null!;
    private BlurBackdrop _blur = null!;
    private UiImage _dim = null!;
    private CanvasGroup _all = null!;
    private UiRect _column = null!;
    private LocText _kicker = null!;
    private LocText _status = null!;
    private LocText _note = null!;
    private Choice _pending;
    private long _pendingFrame;

    public Signal<Choice> Chosen { get; } = new();

    public bool Shown { get; private set; }

    /// <summary>Of the row that keys and pads are on.</summary>
    public Choice CurrentChoice => _rows.Find(static row => row.Button.IsSelected) is { Button: not null } row ? row.Choice : Choice.Resume;

    public static PauseMenu Create(Transform parent) => new SceneObject("PauseMenu", parent).Add<PauseMenu>();

    /// <param name="kicker">Mode, map and wave.</param>
    /// <param name="frozen">Time stands still; otherwise the match goes on behind the menu.</param>
    public void Show(Role role, string kicker, bool frozen)
    {
        // A partner who comes or goes takes nobody's place in the menu.
        var chosen = Shown ? CurrentChoice : Choice.Resume;
        if (role != _builtFor) BuildRows(role);
        _kicker.Text = kicker;
        _status.Text = frozen ? "" : "MATCH STILL LIVE";
        _room.Text = NetSession.I.Live()?.HostRoomCode ?? "";
        _copiedUntil = 0;
        RefreshFacts();
        // A match that goes on stays in sight.
        if (!frozen) _blur.Clear();
        else if (!Shown || !_blur.HasImage) _blur.Capture();
        _dim.Color = Color.Black.WithAlpha(_blur.HasImage ? 0.3f : 0.62f);
        _canvas.Object.SetActive(true);
        if (!Shown)
        {
            UiEvents.Open(this);
            _column.Object.GetOrAdd<PageFade>().Play();
        }

        Shown = true;
        Select(chosen);
    }

    /// <summary>Raises the row's events anew.</summary>
    public void Select(Choice choice)
    {
        if (!_rows.Exists(row => row.Choice == choice)) choice = Choice.Resume;
        UiEvents.Select(null);
        UiEvents.Select(_rows.Find(row => row.Choice == choice).Button.Object);
    }

    public void Hide()
    {
        if (!Shown) return;
        Shown = false;
        _pending = Choice.None;
        _blur.Clear();
        _canvas.Object.SetActive(false);
        UiEvents.Close(this);
    }

    protected override void OnCreated()
    {
        _canvas = MenuKit.Canvas("Canvas", CanvasOrder, Object.Transform);
        var root = _canvas.Rect;
        _blur = BlurBackdrop.Create(root);
        _dim = MenuKit.FillImage("Dim", root, Color.Black);
        _dim.IsTarget = true;
        UiTheme.MenuShade(root, 0.8f);
        UiKit.ScrimSide(root, left: true, width: 0.6f, alpha: 0.9f);
        var safe = MenuKit.Safe(root);
        _all = safe.Object.Add<CanvasGroup>();
        _column = UiKit.Stretch("Column", safe);
        var top = new Vector2(0f, 1f);
        UiKit.Text("Title", _column, top, top, new Vector2(Left, -96f), new Vector2(900f, 110f), 88, TextAlign.Left, UiKit.Ink, bold: true).Text = "PAUSED";
        _kicker = UiKit.Text("Kicker", _column, top, top, new Vector2(Left + 2f, -208f), new Vector2(900f, 30f), 24, TextAlign.Left, UiTheme.Accent, bold: true);
        _status = UiKit.Text("Status", _column, top, top, new Vector2(Left + 2f, -244f), new Vector2(900f, 30f), 20, TextAlign.Left, UiTheme.AccentA(0.9f), bold: true);
        _note = UiKit.Text("Desc", _column, Vector2.Zero, Vector2.Zero, new Vector2(Left, 120f), new Vector2(640f, 60f), 23, TextAlign.BottomLeft, UiTheme.InkDim);
        _room = UiKit.Text("RoomCode", _column, Vector2.Zero, Vector2.Zero, new Vector2(Left, 190f), new Vector2(640f, 56f), 44, TextAlign.BottomLeft, UiTheme.Accent, bold: true);
        (_room.Raw, _room.IsTarget) = (true, true);
        var copy = _room.Object.Add<UiButton>();
        copy.Walk = UiWalk.Explicit;
        copy.Clicked += CopyRoom;
        _roomHint = UiKit.Text("RoomHint", _column, Vector2.Zero, Vector2.Zero, new Vector2(Left + 2f, 248f), new Vector2(640f, 26f), 18, TextAlign.BottomLeft, UiTheme.InkDim, bold: true);
        BuildCard(_column);
        KeyHintBar.Create(safe, new Vector2(1f, 0f), new Vector2(-64f, 40f), MenuKit.Compact ? 28 : 24).Set(KeyHintBar.Select, new KeyHintBar.Hint("SETTINGS", "O", "Y"), new KeyHintBar.Hint("RESUME", "ESC", "B", () => Choose(Choice.Resume)));
        _canvas.Object.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (!Shown) return;
        _all.Alpha = SettingsMenu.IsOpen ? 0f : 1f;
        _roomHint.Text = _room.Text.Length == 0 ? "" : Clock.RealTime < _copiedUntil ? "COPIED" : "YOUR PARTNER JOINS AT THIS ADDRESS";
        if (SettingsMenu.Blocking || ConfirmDialog.Blocking) return;
        MenuInput.KeepFocus(_rows[0].Button);
        // A frame later, so that the click which chose it can't reach what the choice opens.
        if (_pending == Choice.None || Clock.Frame <= _pendingFrame) return;
        var choice = _pending;
        _pending = Choice.None;
        if (choice == Choice.Settings) SettingsMenu.Open(() => Select(Choice.Settings));
        else Chosen.Raise(choice);
    }

    protected override void OnDestroyed() => UiEvents.Close(this);

    private void Choose(Choice choice)
    {
        if (!Shown || ConfirmDialog.Blocking || SettingsMenu.Blocking) return;
        if (choice == Choice.Resume) MenuSound.Back();
        else MenuSound.Confirm();
        (_pending, _pendingFrame) = (choice, Clock.Frame);
    }

    private void CopyRoom()
    {
        if (_room.Text.Length == 0 || ConfirmDialog.Blocking || SettingsMenu.Blocking) return;
        Device.Clipboard = _room.Text;
        _copiedUntil = Clock.RealTime + 3;
    }

    private void BuildRows(Role role)
    {
        _builtFor = role;
        foreach (var row in _rows) row.Button.Object.DestroyNow();
        foreach (var rule in _rules) rule.DestroyNow();
        _rows.Clear();
        _rules.Clear();
        _rowY = -300f;
        Row("RESUME", Choice.Resume, "");
        Row("SETTINGS", Choice.Settings, "");
        Rule("MATCH");
        if (role != Role.Client) Row("RESTART", Choice.Restart, role == Role.Host ? "BOTH PLAYERS" : "");
        Row(role switch { Role.Solo => "QUIT", Role.Host => "END MATCH", _ => "LEAVE MATCH" }, Choice.Quit, role == Role.Host ? "BOTH PLAYERS" : "");
        MenuKit.Chain([.. _rows.Select(static row => row.Button)]);
    }

    private void Row(string label, Choice choice, string note)
    {
        var top = new Vector2(0f, 1f);
        var row = MenuKit.Item(_column, label, label, top, top, new Vector2(Left, _rowY), new Vector2(ColumnWidth, 66f), 38, TextAlign.Left, () => Choose(choice));
        row.Object.Get<FocusVisual>()!.onFocus = focused => _note.Text = focused ? note : "";
        _rows.Add((row, choice));
        _rowY -= 70f;
    }

    private void Rule(string label)
    {
        _rules.AddRange(MenuKit.GroupRule(_column, new Vector2(Left, _rowY - 24f), ColumnWidth, label));
        _rowY -= 48f;
    }

    private void BuildCard(UiRect parent)
    {
        var card = MenuKit.Panel("MatchCard", parent, Vector2.One, Vector2.One, new Vector2(-72f, -96f), new Vector2(460f, 300f), "THIS RUN");
        for (var i = 0; i < _facts.Length; i++)
        {
            var y = -84f - i * 50f;
            UiKit.Text("Key", card, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(28f, y), new Vector2(200f, 40f), 21, TextAlign.Left, UiTheme.InkDim, bold: true).Text =
                ((ReadOnlySpan<string>)["MAP", "WAVE", "KILLS", "BEST WAVE"])[i];
            _facts[i] = UiKit.Text("Value", card, Vector2.One, Vector2.One, new Vector2(-28f, y), new Vector2(240f, 40f), 25, TextAlign.Right, UiKit.Ink, bold: true);
        }
    }

    private void RefreshFacts()
    {
        var map = MapCatalog.Current;
        _facts[0].Text = MapCatalog.CurrentDisplayName.ToUpperInvariant();
        _facts[1].Text = Number(Math.Max(1, WaveDirector.I.Live()?.ShownWave ?? 1));
        _facts[2].Text = Number(ProgressionTracker.I.Live()?.Kills ?? 0);
        _facts[3].Text = Profile.BestWave(map) is > 0 and var best ? Number(best) : "-";

        static string Number(int value) => value.ToString("N0", CultureInfo.InvariantCulture);
    }
}
