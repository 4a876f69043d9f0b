namespace Quellor;

/// <summary>
/// All options, over the menu or over a paused match. Each counts from the moment it is changed, and stays. The rows are made anew for
/// each tab, so only what this machine has is shown.
/// </summary>
public sealed partial class SettingsMenu : Component
{
    public enum Tab { Sound, Controls, Graphics, View }

    private const int CanvasOrder = 300;
    private const float Left = 96f, ListWidth = 1160f, ListTop = 262f, ListBottom = 98f;

    private static readonly string[] TabNames = ["SOUND", "CONTROLS", "GRAPHICS", "VIEW"];

    private static SettingsMenu? _inst;
    private static long _closedFrame = -10;
    private static Tab _lastTab;

    private readonly List<UiButton> _tabs = [];
    private BlurBackdrop _blur = null!;
    private KeyHintBar _hints = null!;
    private bool? _hintsPress;
    private Action? _closed;
    private bool _rebuild;

    public static bool IsOpen => _inst.Exists();

    /// <summary>What lies below ignores its keys while this is true, and a moment longer.</summary>
    public static bool Blocking => IsOpen || Clock.Frame - _closedFrame < 2;

    /// <param name="closed">Called once, when it closes.</param>
    /// <param name="section">The heading to begin at; none for where the player was last.</param>
    public static void Open(Action? closed = null, string section = "")
    {
        if (IsOpen) return;
        if (section.Length > 0) _lastTab = TabOf(section);
        _inst = new SceneObject("[SettingsMenu]").Add<SettingsMenu>();
        _inst._closed = closed;
        if (section.Length > 0) _inst.ShowSection(section);
    }

    public static void CloseIfOpen() => _inst.Live()?.Close();

    /// <summary>A shortcut of the pause menu. Returns whether it was used.</summary>
    public static bool HandlePauseInput()
    {
        if (Blocking || !(Keyboard.Pressed("o") || Gamepad.Pressed("north"))) return false;
        MenuSound.Confirm();
        Open();
        return true;
    }

    /// <summary>Where a heading is found.</summary>
    public static Tab TabOf(string section) => section.ToUpperInvariant() switch
    {
        "CONTROLS" or "AIM & LOOK" or "CONTROLLER" or "KEYBOARD" or "GAMEPAD" => Tab.Controls,
        "GRAPHICS" or "PICTURE" or "EFFECTS" or "PERFORMANCE" => Tab.Graphics,
        "VIEW" or "ON SCREEN" or "COMFORT & ACCESSIBILITY" => Tab.View,
        _ => Tab.Sound,
    };

    /// <summary>Shows a tab with its rows.</summary>
    public void Show(Tab tab)
    {
        _lastTab = tab;
        for (var i = 0; i < _tabs.Count; i++) _tabs[i].Object.Get<RaisedButton>()!.SetLook(i == (int)tab ? ButtonLook.Primary : ButtonLook.Recessed);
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

        RefreshSummary();
    }

    protected override void OnCreated()
    {
        UiEvents.Open(this);
        if (Gamepad.All.Count > 0) ControllerSettings.NoteConnected();
        InputDevices.DevicesChanged += NoteDevices;
        var root = MenuKit.Canvas("Canvas", CanvasOrder, Object.Transform).Rect;
        _blur = BlurBackdrop.Create(root);
        MenuKit.FillImage("Dim", root, new Color(0.012f, 0.014f, 0.017f, BlurBackdrop.Supported ? 0.8f : 0.9f)).IsTarget = true;
        UiTheme.MenuShade(root, 0.6f);
        var safe = MenuKit.Safe(root);
        var top = new Vector2(0f, 1f);
        UiKit.Text("Title", safe, top, top, new Vector2(Left, -64f), new Vector2(900f, 80f), 60, TextAlign.Left, UiKit.Ink, bold: true).Text = "SETTINGS";
        MenuKit.Rule_(safe, "TitleRule", top, top, new Vector2(Left + 2f, -152f), new Vector2(84f, 4f), UiTheme.Accent);
        BuildTabs(safe);
        BuildList(safe);
        BuildSide(safe);
        _hints = KeyHintBar.Create(safe, new Vector2(1f, 0f), new Vector2(-64f, 40f), MenuKit.Compact ? 28 : 24);
        Show(_lastTab);
    }

    protected override void OnUpdate()
    {
        // By now the menu below has made itself invisible.
        if (!_blur.HasImage) _blur.Capture();
        if (Listening || Clock.Frame - _captureEnded < 2) return;
        // Only now, so that the key which was captured doesn't press the row once more. A notice over the rows wants keys, too.
        UiEvents.SendNavigation = true;
        if (ConfirmDialog.Blocking) return;
        if (_rebuild) Rebuild();
        MenuInput.KeepFocus(_rows[0]);
        if (MenuInput.BackPressed()) Close();
        else if (Keyboard.Pressed("e") || Keyboard.Pressed("pageDown") || Gamepad.Pressed("rightShoulder")) Step(1);
        else if (Keyboard.Pressed("q") || Keyboard.Pressed("pageUp") || Gamepad.Pressed("leftShoulder")) Step(-1);

        void Step(int by) => Turn((Tab)(((int)_lastTab + by + TabNames.Length) % TabNames.Length));
    }

    protected override void OnDestroyed()
    {
        InputDevices.AnyPressed -= Capture;
        InputDevices.DevicesChanged -= NoteDevices;
        UiEvents.SendNavigation = true;
        UiEvents.Close(this);
        if (_inst == this) _inst = null;
    }

    private void BuildTabs(UiRect safe)
    {
        var top = new Vector2(0f, 1f);
        for (var i = 0; i < TabNames.Length; i++)
        {
            var tab = (Tab)i;
            var button = MenuKit.Button(safe, TabNames[i], TabNames[i], top, top, new Vector2(Left + i * 293f, -180f), 281f, false, () => Turn(tab), 58f);
            button.Walk = UiWalk.Explicit;
            // Keys and pads that walk along the tabs turn them; a mouse that only passes doesn't.
            button.StateChanged += () =>
            {
                if (!button.IsSelected || button.Hovered || tab == _lastTab || MenuInput.Last == MenuDevice.Touch) return;
                Turn(tab);
                UiEvents.Select(button.Object);
            };
            _tabs.Add(button);
        }

        for (var i = 0; i < _tabs.Count; i++)
            (_tabs[i].Left, _tabs[i].Right) = (_tabs[(i + _tabs.Count - 1) % _tabs.Count], _tabs[(i + 1) % _tabs.Count]);
    }

    /// <param name="press">The chosen row is pressed, not stepped through.</param>
    private void Hint(bool press)
    {
        if (_hintsPress == press) return;
        _hintsPress = press;
        var change = press ? new KeyHintBar.Hint("CHANGE", "ENTER", "A") : new KeyHintBar.Hint("CHANGE", "← →", "← →");
        _hints.Set(new KeyHintBar.Hint("TAB", "Q / E", "LB / RB"), change, KeyHintBar.Back(Close));
    }

    private void Turn(Tab tab)
    {
        if (Listening) return;
        MenuSound.Hover();
        Show(tab);
    }

    private void NoteDevices(InputKind kind)
    {
        if (Gamepad.All.Count > 0) ControllerSettings.NoteConnected();
        if (Listening && _listeningPad && Gamepad.All.Count == 0) EndListening();
        _rebuild = true;
    }

    private void Close()
    {
        MenuSound.Back();
        _closedFrame = Clock.Frame;
        var closed = _closed;
        Object.DestroyNow();
        closed?.Invoke();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _closedFrame, _lastTab) = (null, -10, Tab.Sound);
}
