namespace Quellor;

/// <summary>Whoever loses a key to another action gets that action's old one, so nothing ends up without a control by accident.</summary>
public static class KeyBindRules
{
    /// <summary>What is stored for an action without a key; nothing stored means its default.</summary>
    public const string NoKey = "none";

    /// <summary>Whether a control can be exchanged at all: the wheel and the like stay where they are.</summary>
    public static bool Handles(string? path) => path is not null && (path.Length == 0 || path.StartsWith("key/", StringComparison.Ordinal) || IsMouse(path));

    public static bool IsMouse(string path) => path.StartsWith("mouse/", StringComparison.Ordinal) && path.EndsWith("Button", StringComparison.Ordinal);

    /// <summary>The main mouse button goes only to what is done with the mouse anyway: a stray click would leave the player without a trigger.</summary>
    public static bool MayHave(Binding row, string path) => path != "mouse/leftButton" || IsMouse(row.path);

    /// <summary>The key in force; empty for none.</summary>
    public static string Resolve(string? missing, string? stored) => string.IsNullOrEmpty(stored) ? missing ?? "" : stored == NoKey ? "" : stored;

    /// <summary>What to store for an action whose key was taken: it gets the taker's old one. Nothing when that is its default.</summary>
    public static string GiveBack(string mine, string otherDefault) => mine == otherDefault ? "" : mine.Length == 0 ? NoKey : mine;

    /// <summary>An older game gave away keys that now stay where they are, and others that have become somebody's default. Whoever loses his gets what the taker has left.</summary>
    public static void Mend()
    {
        foreach (var row in GameSettings.Rebindable)
            if (GameSettings.ChosenKey(row.action) is { } chosen && UseOf(chosen) is not null) GameSettings.SetKey(row.action, "");
        foreach (var row in GameSettings.Rebindable)
        {
            if (GameSettings.ChosenKey(row.action) is not null) continue;
            var path = row.path;
            while (path.Length > 0 && Array.Find(GameSettings.Rebindable, other => GameSettings.ChosenKey(other.action) == path) is { action: not null } taker) path = taker.path;
            if (path != row.path) GameSettings.SetKey(row.action, GiveBack(path, row.path));
        }

        // There were no rewards either, so the pad's shift button may lie where one is taken now.
        if (BehindShift(GameSettings.PadShiftPath) is not { action: not null } reward) return;
        var free = GameSettings.PadDefault(GameSettings.PadShiftRow)!;
        while (BehindShift(free) is { action: not null } taker) free = taker.path;
        Put(reward.action, free);
    }

    /// <summary>Puts an action on a key. Returns why it can't be, or null.</summary>
    public static string? Rebind(Binding row, string path)
    {
        var mine = GameSettings.KeyFor(row.action, row.path);
        if (mine == path) return null;
        if (UseOf(path) is { } use) return UsedBy(GameSettings.KeyLabel(path), use);
        foreach (var other in GameSettings.Rebindable)
            if (other.action != row.action && GameSettings.KeyFor(other.action, other.path) == path)
                GameSettings.SetKey(other.action, GiveBack(mine, other.path));
        GameSettings.SetKey(row.action, path == row.path ? "" : path);
        return null;
    }

    /// <summary>Puts an action on a pad button. Returns why it can't be, or null.</summary>
    public static string? RebindPad(string action, string path)
    {
        var old = Now(action);
        if (old == path) return null;
        var layer = GameSettings.IsPadShiftLayer(action);
        List<string> takers = [], sharers = [], followers = [];
        foreach (var row in GameSettings.PadRebindable)
        {
            if (row.action == action || GameSettings.IsPadShiftLayer(row.action) != layer) continue;
            var other = Now(row.action);
            if (other == path) takers.Add(row.action);
            else if (other == old) sharers.Add(row.action);
        }

        if (takers.Count == 1 && IsPadPair(takers[0], action))
        {
            Put(action, path);
            return null;
        }

        if (action == "Swap" && sharers.Remove("Launcher")) followers.Add("Launcher");
        if (takers.Count > 0)
        {
            List<string> together = [.. sharers, .. takers];
            if (together.Count >= 2 && !(together.Count == 2 && IsPadPair(together[0], together[1])))
                return action == "Launcher" ? "REBIND SWAP WEAPON" : UsedBy(GameSettings.PadLabel(path), LabelOf(takers[0]));
            // The shift button would move onto a button that is only reached by holding it.
            if (takers.Exists(taker => GameSettings.PadLayerClash(taker, old)))
                return UsedBy(GameSettings.PadLabel(old), LabelOf(BehindShift(old).action));
            foreach (var taker in takers) Put(taker, old);
        }

        Put(action, path);
        foreach (var follower in followers) Put(follower, path);
        return null;
    }

    /// <summary>A tap swaps guns, a hold takes the launcher: these two may share a button.</summary>
    public static bool IsPadPair(string a, string b) => (a, b) is ("Swap", "Launcher") or ("Launcher", "Swap");

    /// <summary>What a match always has on a key; null for those that can be given away.</summary>
    private static string? UseOf(string path) => path switch { "key/tab" => "SCOREBOARD", "key/enter" => "READY", _ => null };

    private static string Now(string action) => GameSettings.PadFor(action, GameSettings.PadDefault(action)!);

    /// <summary>What is done with this pad button while the shift button is held; its action is null for nothing.</summary>
    private static Binding BehindShift(string path) => Array.Find(GameSettings.PadRebindable, row => GameSettings.IsPadShiftLayer(row.action) && Now(row.action) == path);

    private static void Put(string action, string path)
    {
        // A reward is taken with the shift button held, so the two change places.
        if (action == GameSettings.PadShiftRow && BehindShift(path) is { action: not null } reward) Put(reward.action, Now(action));
        GameSettings.SetPad(action, path == GameSettings.PadDefault(action) ? "" : path);
    }

    /// <summary>An action's name inside of a text: at its slashes, the text would be taken apart.</summary>
    public static string Named(string label) => Loc.AsTyped(Loc.T(label));

    private static string UsedBy(string control, string action) => $"{Loc.Key(control.ToUpperInvariant())} USED BY {Named(action)}";

    private static string LabelOf(string action) => Array.Find(GameSettings.PadRebindable, row => row.action == action).label;
}
