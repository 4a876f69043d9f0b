using Quellor.Content;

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
        foreach (var type in EveryScreen.All)
        {
            var canvas = EveryScreen.Open(type).Transform.Find("Canvas")!.Object;
            var controls = Controls(canvas);
            if (controls.Count == 0) continue;
            if (UiEvents.Selected is not { } start)
            {
                faults.Add($"{type.Name} begins nowhere");
                continue;
            }

            var (first, ways) = (Id(start), new Dictionary<string, List<string>>());
            foreach (var from in controls.Keys)
            {
                ways[from] = Steps(canvas, from, way, type == typeof(ArmoryMenu));
                // Some lists follow the choice beside them.
                UiEvents.Select(Controls(canvas).GetValueOrDefault(first)?.Object);
                Loop.Step(1f / 60f);
            }

            foreach (var from in controls.Keys)
            {
                var reached = Reach(from, ways);
                faults.AddRange(controls.Keys.Where(to => !reached.Contains(to)).Take(1).Select(to => $"{type.Name}: no way from {from} to {to}"));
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

    /// <summary>All that keys may use, by where it stands: lists may be built anew at any time.</summary>
    private static Dictionary<string, UiSelectable> Controls(SceneObject canvas)
    {
        List<UiSelectable> controls = [];
        canvas.GetInChildren(controls);
        Dictionary<string, UiSelectable> known = [];
        foreach (var control in controls)
            if (control.Usable && control.Walk != UiWalk.PointersOnly) known[Id(control.Object)] = control;
        return known;
    }

    private static string Id(SceneObject control) => $"{control.Transform.Parent!.Object.Name}/{control.Name}.{control.Transform.SiblingIndex}";

    /// <summary>Where one step leads. Tabs turn their page when one walks along them, and so lead to one another.</summary>
    /// <param name="onlyAlong">Left and right lead to other pages.</param>
    private static List<string> Steps(SceneObject canvas, string from, string way, bool onlyAlong)
    {
        List<string> to = [];
        var tabs = Controls(canvas).GetValueOrDefault(from)?.Object.GetInParents<MenuTabs>();
        if (tabs.Exists())
        {
            foreach (var tab in tabs.Object.Transform.Children) to.Add(Id(tab.Object));
            if (Id(tabs.Button(tabs.Shown).Object) != from) return to;
        }

        foreach (var direction in onlyAlong || tabs.Exists() ? (ReadOnlySpan<string>)["up", "down"] : ["up", "down", "left", "right"])
        {
            UiEvents.Select(null);
            UiEvents.Select(Controls(canvas).GetValueOrDefault(from)?.Object);
            Loop.Step(1f / 60f);
            InputDevices.Tap(string.Format(System.Globalization.CultureInfo.InvariantCulture, way, direction));
            Loop.Step(1f / 60f);
            if (UiEvents.Selected is { } next) to.Add(Id(next));
        }

        return to;
    }

    private static HashSet<string> Reach(string from, Dictionary<string, List<string>> ways)
    {
        HashSet<string> reached = [from];
        Queue<string> left = new([from]);
        while (left.TryDequeue(out var at))
            foreach (var next in ways.GetValueOrDefault(at, []))
                if (reached.Add(next)) left.Enqueue(next);
        return reached;
    }
}
