using System.Globalization;

namespace Quellor;

/// <summary>What belongs together on the first page of the menu, in this order. What makes a player rise faster stands with his rank.</summary>
public enum HubGroup { Play, Coop, Squad, Profile, Program, Rise }

/// <summary>
/// A way on from the first page of the menu. A feature adds its own beside its page, when the code is loaded; the menu draws whatever
/// there is.
/// </summary>
/// <param name="Order">Within the group.</param>
/// <param name="Label">In English.</param>
/// <param name="Open">What choosing it does, unless it is locked.</param>
public sealed record HubEntry(HubGroup Group, int Order, string Label, Action Open)
{
    private static readonly List<HubEntry> Added = [];

    /// <summary>All there are, as they stand on the page.</summary>
    public static IReadOnlyList<HubEntry> All => Added;

    /// <summary>Of its control.</summary>
    public string Name { get; init; } = Label;

    /// <summary>For a label that changes.</summary>
    public Func<string>? Says { get; init; }

    /// <summary>The line below the label holds names, which no language changes.</summary>
    public bool Raw { get; init; }

    /// <summary>A line below the label, where there is room for one.</summary>
    public Func<string>? Detail { get; init; }

    /// <summary>Whether there is anything behind it yet.</summary>
    public Func<bool>? Shown { get; init; }

    /// <summary>What it takes to get in, such as a rank; empty when it is open.</summary>
    public Func<string>? Lock { get; init; }

    /// <summary>Tells more to somebody who chose it while it is locked.</summary>
    public Action? Refuse { get; init; }

    /// <summary>Something new waits behind it.</summary>
    public Func<bool>? IsNew { get; init; }

    /// <summary>How many new things wait there, if they can be counted.</summary>
    public Func<int>? News { get; init; }

    /// <summary>One of <see cref="HudIcons"/>, for tiles.</summary>
    public string Icon { get; init; } = "";

    /// <summary>Fingers find it among the small tools, so that the pages leave the people of the scene in sight.</summary>
    public bool IsSmall { get; init; }

    /// <summary>Covers its tile.</summary>
    public Func<Texture?>? Picture { get; init; }

    internal bool IsShown => Shown?.Invoke() ?? true;

    internal string Text => Says?.Invoke() ?? Label;

    internal string LockText => Lock?.Invoke() ?? "";

    /// <summary>For the mark beside it: null without news, else their number, or nothing where they can't be counted.</summary>
    internal string? Mark => News?.Invoke() switch
    {
        > 9 => "9+",
        > 0 and var count => count.ToString(CultureInfo.InvariantCulture),
        _ => IsNew?.Invoke() == true ? "" : null,
    };

    public static void Add(HubEntry entry)
    {
        var at = Added.FindIndex(other => (other.Group, other.Order).CompareTo((entry.Group, entry.Order)) > 0);
        Added.Insert(at < 0 ? Added.Count : at, entry);
    }

    public void Choose()
    {
        if (LockText.Length > 0)
        {
            MenuSound.Refuse();
            Refuse?.Invoke();
            return;
        }

        MenuSound.Confirm();
        Open();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Added.Clear();
}
