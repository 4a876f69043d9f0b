namespace Quellor;

/// <summary>Tabs side by side. A click turns them, as do Q and E, the shoulder buttons, and keys that walk along them.</summary>
public sealed class MenuTabs : Component
{
    private readonly List<UiButton> _tabs = [];
    private Action<int> _turned = null!;

    /// <summary>One of them was chosen in the last frame.</summary>
    private bool _inside;

    public int Shown { get; private set; } = -1;

    /// <summary>For the row of hints.</summary>
    public static KeyHintBar.Hint Hint => new("TAB", "Q / E", "LB / RB");

    /// <param name="turned">Told the new tab after the player has turned to it.</param>
    public static MenuTabs Create(UiRect parent, string[] names, Action<int> turned, float gap = 12f)
    {
        var grid = parent.Grid(names.Length, gap);
        grid.Object.Name = "Tabs";
        var tabs = grid.Object.Add<MenuTabs>(made => made._turned = turned);
        foreach (var name in names) tabs.Add(grid, name);
        for (var i = 0; i < names.Length; i++)
            (tabs._tabs[i].Left, tabs._tabs[i].Right) = (tabs._tabs[(i + names.Length - 1) % names.Length], tabs._tabs[(i + 1) % names.Length]);
        return tabs;
    }

    public UiButton Button(int tab) => _tabs[tab];

    /// <summary>Shows which tab is in front, and where keys go from there.</summary>
    public void Show(int tab, UiSelectable? below = null)
    {
        Shown = tab;
        for (var i = 0; i < _tabs.Count; i++)
        {
            _tabs[i].Object.Get<RaisedButton>()!.SetLook(i == tab ? ButtonLook.Primary : ButtonLook.Recessed);
            _tabs[i].Down = below;
        }
    }

    /// <summary>For the screen's own keys.</summary>
    public void ReadKeys()
    {
        if (Keyboard.Pressed("e") || Keyboard.Pressed("pageDown") || Gamepad.Pressed("rightShoulder")) Turn((Shown + 1) % _tabs.Count);
        else if (Keyboard.Pressed("q") || Keyboard.Pressed("pageUp") || Gamepad.Pressed("leftShoulder")) Turn((Shown + _tabs.Count - 1) % _tabs.Count);
    }

    protected override void OnLateUpdate() => _inside = _tabs.Exists(static tab => tab.IsSelected);

    private void Add(UiRect grid, string name)
    {
        var tab = _tabs.Count;
        var button = grid.Button(name, () => Turn(tab));
        // Keys and pads that walk along the tabs turn them; a mouse that only passes doesn't.
        button.StateChanged += () =>
        {
            if (!button.IsSelected || tab == Shown || Shown < 0 || InputDevices.LastUsed is InputKind.Mouse or InputKind.Touch) return;
            // Whoever comes up from the page comes to its own tab.
            if (_inside) Turn(tab);
            UiEvents.Select(_tabs[_inside ? tab : Shown].Object);
        };
        _tabs.Add(button);
    }

    private void Turn(int tab)
    {
        MenuSound.Hover();
        _turned(tab);
        // Neither the tab before nor what has gone with its page stays chosen.
        if (UiEvents.Selected is { } chosen && (!chosen.Active || _tabs.Exists(static other => other.IsSelected))) UiEvents.Select(_tabs[tab].Object);
    }
}
