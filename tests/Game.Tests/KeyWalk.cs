namespace Quellor.Game.Tests;

/// <summary>Walks the screen that is open with keys or a pad, from each control into every direction.</summary>
public static class KeyWalk
{
    /// <param name="way">What is pressed, with a place for the direction.</param>
    /// <returns>For each control from which not all others are reached, one that isn't.</returns>
    public static List<string> Missing(string way)
    {
        var screen = MenuScreen.Top!;
        var (name, canvas) = (screen.GetType().Name, screen.Transform.Find("Canvas")!.Object);
        var controls = Controls(canvas);
        if (controls.Count == 0) return [];
        if (UiEvents.Selected is not { } start) return [$"{name} begins nowhere"];
        var (first, ways) = (Id(start), new Dictionary<string, List<string>>());
        foreach (var from in controls.Keys)
        {
            ways[from] = Steps(canvas, from, way, onlyAlong: screen is ArmoryMenu);
            // Some lists follow the choice beside them.
            UiEvents.Select(Controls(canvas).GetValueOrDefault(first)?.Object);
            Loop.Step(1f / 60f);
        }

        List<string> missing = [];
        foreach (var from in controls.Keys)
        {
            var reached = Reach(from, ways);
            missing.AddRange(controls.Keys.Where(to => !reached.Contains(to)).Take(1).Select(to => $"{name}: no way from {from} to {to}"));
        }

        return missing;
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

    /// <summary>Rows of a list differ only in their place.</summary>
    private static string Id(SceneObject control)
    {
        var id = $"{control.Transform.Parent!.Object.Name}/{control.Name}";
        for (var at = control.Transform; at.Parent is { } parent; at = parent) id += $".{at.SiblingIndex}";
        return id;
    }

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
