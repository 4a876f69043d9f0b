namespace Quellor;

/// <summary>A task of today or this week, as it is stored.</summary>
public sealed class LiveChallengeSlot
{
    public string id = "";

    /// <summary>For a task of one map.</summary>
    public string map = "";

    public int progress;
    public bool claimed;

    /// <summary>For a task of several maps, those that are done.</summary>
    public List<string> maps = [];
}

/// <summary>Three tasks, and the day or week that they came with.</summary>
public sealed class LiveChallengeSet
{
    public string key = "";
    public List<LiveChallengeSlot> slots = [];

    /// <summary>What all three together bring was taken.</summary>
    public bool bonusClaimed;

    /// <summary>Tasks completed in all sets.</summary>
    public int done;

    public DayLedger dates = new();

    public void Repair()
    {
        (key, slots, dates) = (key ?? "", slots ?? [], dates ?? new DayLedger());
        dates.Repair();
        slots.RemoveAll(static slot => slot is null);
        foreach (var slot in slots) (slot.id, slot.map, slot.maps, slot.progress) = (slot.id ?? "", slot.map ?? "", slot.maps ?? [], Math.Max(0, slot.progress));
    }
}

public sealed class LiveChallengeSave
{
    public LiveChallengeSet daily = new();
    public LiveChallengeSet weekly = new();

    public LiveChallengeSet Of(bool weekly) => weekly ? this.weekly : daily;

    public void Repair()
    {
        (daily, weekly) = (daily ?? new LiveChallengeSet(), weekly ?? new LiveChallengeSet());
        daily.Repair();
        weekly.Repair();
    }
}
