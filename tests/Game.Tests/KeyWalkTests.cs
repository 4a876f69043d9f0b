namespace Quellor.Game.Tests;

/// <summary>Players without a mouse get everywhere, and back.</summary>
public sealed class KeyWalkTests : GameTest
{
    public static TheoryData<string, string, string> Hands => new()
    {
        { "key/{0}Arrow", "key/enter", "key/escape" },
        { "pad/dpad/{0}", "pad/south", "pad/east" },
    };

    [Theory]
    [MemberData(nameof(Hands))]
    public void On_every_screen_each_control_is_reached_from_each_other(string way, string submit, string back)
    {
        _ = (submit, back);
        if (way.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Profile.AddXP(Profile.XpForRank(60));
        List<string> faults = [];
        foreach (var type in EveryScreenTests.All)
        {
            var canvas = EveryScreenTests.Open(type).Transform.Find("Canvas")!.Object;
            var start = UiEvents.Selected.Live()?.Get<UiSelectable>();
            List<UiSelectable> controls = [];
            canvas.GetInChildren(controls);
            controls.RemoveAll(static control => !control.Usable || IsForPointers(control));
            if (controls.Count == 0) continue;
            if (start is null)
            {
                faults.Add($"{type.Name} begins nowhere");
                continue;
            }

            var ways = controls.ToDictionary(static control => control, control => Steps(control, way, type == typeof(ArmoryMenu)));
            foreach (var from in controls)
            {
                var reached = Reach(from, ways);
                faults.AddRange(controls.Where(to => !reached.Contains(to)).Take(1).Select(to => $"{type.Name}: no way from {from.Object.Name} to {to.Object.Name}"));
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(60)));
    }

    [Theory]
    [MemberData(nameof(Hands))]
    public void Back_leads_to_the_row_one_came_from(string way, string submit, string back)
    {
        if (way.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Profile.AddXP(Profile.XpForRank(60));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        foreach (var entry in HubEntry.All.Where(static entry => entry.Shown?.Invoke() ?? true))
        {
            UiEvents.Select(Scenes.FindObject(entry.Name));
            Loop.StepFor(0.1f);
            InputDevices.Tap(submit);
            Loop.StepFor(0.4f);
            Assert.False(MenuScreen.Top is MainMenu, entry.Name);
            InputDevices.Tap(back);
            Loop.StepFor(0.4f);
            Assert.Equal((true, entry.Name), (MenuScreen.Top is MainMenu, UiEvents.Selected?.Name));
        }
    }

    /// <summary>Keys have no business there: a click copies an address.</summary>
    private static bool IsForPointers(UiSelectable control) => control is { Walk: UiWalk.Explicit, Up: null, Down: null, Left: null, Right: null };

    /// <summary>Where one step leads. Tabs turn their page when one walks along them, and so lead to one another.</summary>
    /// <param name="onlyAlong">Left and right lead to other pages.</param>
    private static List<UiSelectable> Steps(UiSelectable from, string way, bool onlyAlong)
    {
        List<UiSelectable> to = [];
        var tabs = from.Object.GetInParents<MenuTabs>();
        if (tabs.Exists())
        {
            foreach (var tab in tabs.Object.Transform.Children) to.Add(tab.Object.Get<UiSelectable>()!);
            if (tabs.Button(tabs.Shown) != from) return to;
        }

        foreach (var direction in onlyAlong || tabs.Exists() ? (ReadOnlySpan<string>)["up", "down"] : ["up", "down", "left", "right"])
        {
            UiEvents.Select(null);
            UiEvents.Select(from.Object);
            InputDevices.Tap(string.Format(System.Globalization.CultureInfo.InvariantCulture, way, direction));
            Loop.Step(1f / 60f);
            if (UiEvents.Selected?.Get<UiSelectable>() is { } next && next != from) to.Add(next);
        }

        return to;
    }

    private static HashSet<UiSelectable> Reach(UiSelectable from, Dictionary<UiSelectable, List<UiSelectable>> ways)
    {
        HashSet<UiSelectable> reached = [from];
        Queue<UiSelectable> left = new([from]);
        while (left.TryDequeue(out var at))
            foreach (var next in ways.GetValueOrDefault(at, []))
                if (reached.Add(next)) left.Enqueue(next);
        return reached;
    }
}
