namespace Quellor;

/// <summary>What belongs together on the account tab of the settings, in this order. Each is also the heading that <see cref="SettingsMenu.Open"/> begins at.</summary>
public enum AccountSection { Profile, Online, CloudSave, DoubleXp, Privacy, About }

/// <summary>
/// A row of the account tab. A feature adds its own beside its page, when the code is loaded; the tab shows whatever there is. One with a
/// <see cref="Press"/> or <see cref="Copies"/> does something, one with an <see cref="Option"/> is a switch.
/// </summary>
/// <param name="Order">Within the section.</param>
/// <param name="Label">In English, as all words here.</param>
/// <param name="Note">A line about it; may be empty.</param>
public sealed record AccountRow(AccountSection Section, int Order, string Label, string Note)
{
    private static readonly List<AccountRow> Added = [];

    /// <summary>All there are, as they stand on the tab.</summary>
    public static IReadOnlyList<AccountRow> All => Added;

    /// <summary>Where it leads to, or how things stand.</summary>
    public Func<string> Value { get; init; } = static () => "OPEN";

    public Action? Press { get; init; }

    /// <summary>A press puts this text where it can be pasted elsewhere.</summary>
    public Func<string>? Copies { get; init; }

    public (Func<bool> Read, Action<bool> Write)? Option { get; init; }

    /// <summary>Words of the player's own: which letters, how many, what stands there, and where it goes.</summary>
    public (string Letters, int Longest, Func<string> Read, Action<string> Write)? Typed { get; init; }

    /// <summary>Colour of the value; that of other rows without one.</summary>
    public Func<Color>? Tint { get; init; }

    /// <summary>Whether there is anything behind it now.</summary>
    public Func<bool>? Shown { get; init; }

    /// <summary>Also over a paused match.</summary>
    public bool InMatch { get; init; }

    internal bool IsShown => (InMatch || !GameSession.I.Exists()) && (Shown?.Invoke() ?? true);

    /// <summary>One of the same section and label is replaced.</summary>
    public static void Add(AccountRow row)
    {
        Added.RemoveAll(old => (old.Section, old.Label) == (row.Section, row.Label));
        var after = Added.FindIndex(old => (old.Section, old.Order).CompareTo((row.Section, row.Order)) > 0);
        Added.Insert(after < 0 ? Added.Count : after, row);
    }
}
