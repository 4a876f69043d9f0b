namespace Quellor;

/// <summary>
/// All options, over the menu or over a paused match. Each counts from the moment it is changed, and stays. The rows are made anew for
/// each tab, so only what this machine has is shown.
/// </summary>
public sealed partial class SettingsMenu : Component
{
    public enum Tab { Sound, Controls, Graphics, View }

    private const int CanvasOrder = 300;
    private const float Left = 96f, ListWidth = 1140f, ListTop = 262f, ListHeight = 720f;

    private static readonly string[] TabNames = ["SOUND", "CONTROLS", "GRAPHICS", "VIEW"];

    private static SettingsMenu? _inst;
    private static long _closedFrame = -10;
    private static Tab _lastTab;

    private readonly List<UiButton> _tabs = [];
    private readonly List<Action> _refreshers = [];
    private UiScroll _scroll = null!;
    private UiRect _content = null!;
    private LocText _noteTitle = null!;
    private LocText _note = null!;
    private Action? _closed;

    public static bool IsOpen => _inst.Exists();

    /// <summary>What lies below ignores its keys while this is true, and a moment longer.</summary>
    public static bool Blocking => IsOpen || Clock.Frame - _closedFrame < 2;

    public static void Open(Action? closed = null)
    {
        if (IsOpen) return;
        _inst = new SceneObject("[SettingsMenu]").Add<SettingsMenu>();
        _inst._closed = closed;
    }

    public static void CloseIfOpen() => _inst.Live()?.Close();

    /// <summary>Shows a tab with its rows.</summary>
    public void Show(Tab tab)
    {
        _lastTab = tab;
        for (var i = 0; i < _tabs.Count; i++) _tabs[i].Object.Get<RaisedButton>()!.SetLook(i == (int)tab ? ButtonLook.Selected : ButtonLook.Recessed);
        BuildRows(tab);
        if (MenuInput.Last != MenuDevice.Touch) UiEvents.Select(_rows[0].Object);
    }

    /// <summary>Shows what is in force, in every row. One that fails doesn't stop the others.</summary>
    public void Refresh()
    {
        foreach (var refresh in _refreshers)
        {
            try
            {
                refresh();
            }
            catch (Exception fault) when (fault is not OutOfMemoryException)
            {
                Log.Error($"[Settings] A row can't show its value: {fault}");
            }
        }
    }

    protected override void OnCreated()
    {
        UiEvents.Open(this);
        if (Gamepad.All.Count > 0) ControllerSettings.NoteConnected();
        var root = MenuKit.Canvas("Canvas", CanvasOrder, Object.Transform).Rect;
        MenuKit.FillImage("Dim", root, new Color(0.012f, 0.014f, 0.017f, 0.86f)).IsTarget = true;
        UiTheme.MenuShade(root, 0.6f);
        var safe = MenuKit.Safe(root);
        var top = new Vector2(0f, 1f);
        UiKit.Text("Title", safe, top, top, new Vector2(Left, -64f), new Vector2(900f, 80f), 60, TextAlign.Left, UiKit.Ink, bold: true).Text = "SETTINGS";
        MenuKit.Rule_(safe, "TitleRule", top, top, new Vector2(Left + 2f, -152f), new Vector2(84f, 4f), UiTheme.Accent);
        for (var i = 0; i < TabNames.Length; i++)
        {
            var tab = (Tab)i;
            var button = MenuKit.Button(safe, TabNames[i], TabNames[i], top, top, new Vector2(Left + i * 290f, -180f), 270f, false, () => Turn(tab), 60f);
            // Keys turn tabs with their own buttons.
            button.Walk = UiWalk.Explicit;
            _tabs.Add(button);
        }

        BuildList(safe);
        BuildNote(safe);
        KeyHintBar.Create(safe, new Vector2(1f, 0f), new Vector2(-64f, 40f), MenuKit.Compact ? 28 : 24)
            .Set(new KeyHintBar.Hint("TAB", "Q / E", "LB / RB"), new KeyHintBar.Hint("CHANGE", "← →", "← →"), KeyHintBar.Back(Close));
        Show(_lastTab);
    }

    protected override void OnUpdate()
    {
        if (Listening || ConfirmDialog.Blocking || Clock.Frame == _captureEnded) return;
        // Only now, so that the key which was captured doesn't press the row once more.
        UiEvents.SendNavigation = true;
        MenuInput.KeepFocus(_rows[0]);
        if (MenuInput.BackPressed()) Close();
        else if (Keyboard.Pressed("e") || Gamepad.Pressed("rightShoulder")) Turn((Tab)(((int)_lastTab + 1) % TabNames.Length));
        else if (Keyboard.Pressed("q") || Gamepad.Pressed("leftShoulder")) Turn((Tab)(((int)_lastTab + TabNames.Length - 1) % TabNames.Length));
    }

    protected override void OnDestroyed()
    {
        InputDevices.AnyPressed -= Capture;
        UiEvents.SendNavigation = true;
        UiEvents.Close(this);
        if (_inst == this) _inst = null;
    }

    private void Turn(Tab tab)
    {
        if (Listening) return;
        MenuSound.Hover();
        Show(tab);
    }

    private void Close()
    {
        MenuSound.Back();
        _closedFrame = Clock.Frame;
        var closed = _closed;
        Object.DestroyNow();
        closed?.Invoke();
    }

    private void BuildList(UiRect safe)
    {
        var top = new Vector2(0f, 1f);
        var view = UiKit.Image("List", safe, top, top, new Vector2(Left, -ListTop), new Vector2(ListWidth, ListHeight), UiTheme.PanelFill.WithAlpha(0.5f));
        view.IsTarget = true;
        view.Object.Add<UiMask>();
        _content = UiKit.Rect("Content", view.Rect, top, top, Vector2.Zero, new Vector2(ListWidth, 0f));
        _scroll = view.Object.Add<UiScroll>();
        _scroll.Content = _content;
        var track = UiKit.Image("Bar", safe, top, top, new Vector2(Left + ListWidth + 8f, -ListTop), new Vector2(6f, ListHeight), UiKit.Ink.WithAlpha(0.06f));
        track.IsTarget = true;
        var handle = UiKit.Image("Handle", track.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.AccentA(0.7f));
        (handle.Rect.AnchorMax, handle.Rect.SizeDelta) = (Vector2.One, Vector2.Zero);
        _scroll.Bar = track.Object.Add<UiScrollBar>(bar => bar.Handle = handle.Rect);
    }

    private void BuildNote(UiRect safe)
    {
        var card = MenuKit.Panel("Note", safe, Vector2.One, Vector2.One, new Vector2(-72f, -ListTop), new Vector2(500f, 300f));
        var top = new Vector2(0f, 1f);
        _noteTitle = UiKit.Text("Title", card, top, top, new Vector2(28f, -24f), new Vector2(444f, 40f), 28, TextAlign.TopLeft, UiTheme.Accent, bold: true);
        MenuSkin.OneLine(_noteTitle);
        _note = UiKit.Text("Text", card, top, top, new Vector2(28f, -76f), new Vector2(444f, 200f), 23, TextAlign.TopLeft, UiKit.Ink.WithAlpha(0.86f));
        (_note.Wrap, _note.LineSpacing) = (true, 1.12f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _closedFrame, _lastTab) = (null, -10, Tab.Sound);
}
