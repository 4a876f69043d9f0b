namespace Quellor;

/// <summary>What the player has done in all his matches, and what he has won with it, as it is stored.</summary>
public sealed class AchievementSave
{
    public List<LiveStatEntry> stats = [];
    public List<AchState> states = [];

    /// <summary>"set.guns|Kestrel".</summary>
    public List<string> sets = [];

    public List<string> ownedTitles = [];
    public List<string> ownedBanners = [];

    /// <summary>Worn now; empty for none.</summary>
    public string title = "", banner = "";

    public void Repair()
    {
        (stats, states, sets) = (stats ?? [], states ?? [], sets ?? []);
        (ownedTitles, ownedBanners, title, banner) = (ownedTitles ?? [], ownedBanners ?? [], title ?? "", banner ?? "");
        stats.RemoveAll(static stat => string.IsNullOrEmpty(stat?.k));
        states.RemoveAll(static state => Achievements.Get(state?.id) is null);
        foreach (var state in states)
        {
            state.unlocked = Math.Clamp(state.unlocked, 0, Achievements.Get(state.id)!.Tiers.Length);
            state.claimed = Math.Clamp(state.claimed, 0, state.unlocked);
        }

        if (!ownedTitles.Contains(title)) title = "";
        if (!ownedBanners.Contains(banner)) banner = "";
    }
}

public sealed class LiveStatEntry
{
    public string k = "";
    public long v;
}

/// <summary>Steps of a deed that were done, and those that were paid.</summary>
public sealed class AchState
{
    public string id = "";
    public int unlocked;
    public int claimed;
}
