namespace Quellor;

/// <summary>Which control each action is on now.</summary>
public static partial class GameSettings
{
    private const string KeyPrefix = P + "bind.";
    private const string PadPrefix = P + "padbind.";

    public static string PadShiftPath => PadFor(PadShiftRow, "pad/leftShoulder");

    /// <summary>The player can command somebody with the pad now. The menu can't know of the next match, but behind the shift button his gear is in any.</summary>
    public static bool CompanionPadLive => MatchConfig.mode == MatchMode.Solo || CompanionAI.FollowLocal || MenuScreen.Find<MainMenu>().Exists();

    /// <summary>The path of the key; empty when the action has none.</summary>
    public static string KeyFor(string action, string fallback)
    {
        if (string.IsNullOrEmpty(action) || !KeyBindRules.Handles(fallback)) return fallback;
        return KeyBindRules.Resolve(Row(Rebindable, action)?.path ?? fallback, Preferences.GetString(KeyPrefix + action));
    }

    /// <summary>Null while the action is where it was at first.</summary>
    public static string? ChosenKey(string action) => Preferences.GetString(KeyPrefix + action) is { Length: > 0 } stored ? stored : null;

    public static string PadFor(string action, string fallback)
    {
        if (string.IsNullOrEmpty(action) || !fallback.StartsWith("pad/", StringComparison.Ordinal)) return fallback;
        return Preferences.GetString(PadPrefix + PadRow(action)) is { Length: > 0 } stored ? stored : fallback;
    }

    /// <summary>On the pad, using things sits on the reload button.</summary>
    public static string PadRow(string action) => action == "Interact" ? "Reload" : action;

    public static string? PadDefault(string action) => Row(PadRebindable, PadRow(action))?.path;

    public static bool IsPadShiftLayer(string action) => Array.IndexOf(PadShiftLayer, action) >= 0;

    public static bool PadNeedsShift(string action) => PadNeedsShift(action, CompanionPadLive);

    /// <summary>Whether its button alone does something else.</summary>
    public static bool PadNeedsShift(string action, bool companion)
    {
        if (!IsPadShiftLayer(action)) return false;
        // Nobody takes one by mistake.
        if (IsReward(action)) return true;
        var path = PadFor(action, PadDefault(action)!);
        foreach (var row in PadRebindable)
            if (!IsPadShiftLayer(row.action) && (companion || !row.action.StartsWith("Cmd", StringComparison.Ordinal)) && PadFor(row.action, row.path) == path)
                return true;
        return false;
    }

    /// <summary>Whether an action on this button could never be reached. Rewards make room for the shift button.</summary>
    public static bool PadLayerClash(string action, string path)
    {
        if (IsPadShiftLayer(action)) return path == PadShiftPath;
        return action == PadShiftRow && Array.Exists(PadRebindable, row => IsPadShiftLayer(row.action) && !IsReward(row.action) && PadFor(row.action, row.path) == path);
    }

    /// <param name="path">Empty for the default, "none" for no key.</param>
    public static void SetKey(string action, string path) => Bind(KeyPrefix + action, path);

    public static void SetPad(string action, string path) => Bind(PadPrefix + PadRow(action), path);

    public static void ResetKeys() => Reset(KeyPrefix, Rebindable);

    public static void ResetPads() => Reset(PadPrefix, PadRebindable);

    private static bool IsReward(string action) => action.StartsWith("Reward", StringComparison.Ordinal);

    private static void Bind(string key, string path)
    {
        if (path.Length == 0) Preferences.Delete(key);
        else Preferences.Set(key, path);
        BindingsChanged();
    }

    private static void Reset(string prefix, Binding[] rows)
    {
        foreach (var row in rows) Preferences.Delete(prefix + row.action);
        BindingsChanged();
    }

    private static void BindingsChanged()
    {
        ClearTextCache();
        Preferences.Flush();
        NotifyChanged();
    }

    private static Binding? Row(Binding[] rows, string action)
    {
        foreach (var row in rows)
            if (row.action == action) return row;
        return null;
    }
}
