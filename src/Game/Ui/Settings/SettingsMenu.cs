namespace Quellor;

/// <summary>
/// All options, over the menu or over a paused match. Each counts from the moment it is changed, and stays. The rows are made anew for
/// each tab, so only what this machine has is shown.
/// </summary>
public sealed partial class SettingsMenu : MenuScreen
{
    public enum Tab { Sound, Controls, Graphics, View, Account }

    private const float TabTop = 180f;

    private static readonly string[] TabNames = ["SOUND", "CONTROLS", "GRAPHICS", "VIEW", "ACCOUNT"];

    private static Tab _lastTab;

    private static float ListTop => TabTop + UiTheme.ButtonH(primary: false) + 24f;

    private MenuTabs _tabs = null!;
    private bool? _hintsPress;
    private bool _rebuild;

    /// <summary>What the rows tell of.</summary>
    private Quality? _quality;

    public static bool IsOpen => Find<SettingsMenu>() is not null;

    public override string Stage => "Settings";

    protected override string Title => "SETTINGS";

    protected override int Layer => 300;

    protected override UiSelectable First => _rows[0];

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Program, 10, "SETTINGS", static () => Open()) { Name = "Settings", Icon = HudIcons.Settings });

    /// <param name="closed">Called once, when it closes.</param>
    /// <param name="section">The heading to begin at; none for where the player was last.</param>
    public static void Open(Action? closed = null, string section = "")
    {
        if (IsOpen) return;
        if (section.Length > 0) _lastTab = TabOf(section);
        Open<SettingsMenu>(closed).ShowSection(section);
    }

    /// <summary>Together with what can be opened from it in a match.</summary>
    public static void CloseIfOpen()
    {
        DropHalfWord();
        Find<PadKeypad>()?.Close();
        Find<ControlsPage>()?.Close();
        Find<TouchLayoutEditor>()?.Close();
        Find<SettingsMenu>()?.Close();
    }

    /// <summary>Where a heading is found.</summary>
    public static Tab TabOf(string section) => section.ToUpperInvariant() switch
    {
        "CONTROLS" or "TOUCH CONTROLS" or "AIM & LOOK" or "CONTROLLER" or "KEYBOARD" or "GAMEPAD" => Tab.Controls,
        "GRAPHICS" or "PICTURE" or "EFFECTS" or "PERFORMANCE" => Tab.Graphics,
        "VIEW" or "ON SCREEN" or "COMFORT & ACCESSIBILITY" => Tab.View,
        "SOUND" or "VOICE CHAT" => Tab.Sound,
        _ => Tab.Account,
    };

    /// <summary>Shows a tab with its rows.</summary>
    public void Show(Tab tab)
    {
        _lastTab = tab;
        BuildRows(tab);
        // The second half of a double click would land on an option.
        if (InputDevices.LastUsed is InputKind.Mouse or InputKind.Touch) Settle();
        Focus(_rows[0]);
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
        _quality = Quality.Now;
    }

    protected override void Build()
    {
        if (Gamepad.All.Count > 0) ControllerSettings.NoteConnected();
        InputDevices.DevicesChanged += NoteDevices;
        Screen.Resized += NoteSize;
        _tabs = MenuTabs.Create(Safe, TabNames, tab => Turn((Tab)tab));
        _tabs.Object.Get<UiRect>()!.Place(new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(Margin, -TabTop), new Vector2(NarrowList, 0f));
        BuildList();
        BuildSide();
        BuildRows(_lastTab);
    }

    protected override void ReadKeys()
    {
        WatchAccount();
        // A phone gets hot or cool by itself, and its pixels belong to a quality.
        if (_quality != Quality.Now) Refresh();
        if (_rebuild) Rebuild();
        _tabs.ReadKeys();
    }

    protected override void OnDestroyed()
    {
        InputDevices.DevicesChanged -= NoteDevices;
        Screen.Resized -= NoteSize;
        base.OnDestroyed();
    }

    /// <param name="press">The chosen row is pressed, not stepped through.</param>
    private void Hint(bool press)
    {
        if (_hintsPress == press) return;
        _hintsPress = press;
        var change = press ? new KeyHintBar.Hint("CHANGE", "ENTER", "A") : new KeyHintBar.Hint("CHANGE", "← →", "← →");
        Hints.Set(MenuTabs.Hint, change, KeyHintBar.Back(Back));
    }

    private void Turn(Tab tab)
    {
        if (!Listening) Show(tab);
    }

    private void NoteDevices(InputKind kind)
    {
        if (Gamepad.All.Count > 0) ControllerSettings.NoteConnected();
        // The device that was to answer is gone.
        if (Listening && (_listeningPad ? Gamepad.All.Count == 0 : !Device.Profile.HasKeyboard)) EndListening();
        _rebuild = true;
    }

    /// <summary>A window may have any size, and the page names the one that it has.</summary>
    private void NoteSize()
    {
        _rebuild |= _lastTab == Tab.View;
        RefreshSummary();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _lastTab = Tab.Sound;
}
