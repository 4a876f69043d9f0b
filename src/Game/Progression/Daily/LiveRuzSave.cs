namespace Quellor;

/// <summary>All that days, weeks and deeds have brought the player, as it is stored.</summary>
public sealed class LiveRuzSave
{
    public int version = 1;
    public LoginRewardSave login = new();
    public LiveChallengeSave challenges = new();
    public AchievementSave achievements = new();

    /// <summary>Waits for the service.</summary>
    public List<HeldGrant> held = [];

    /// <summary>For the next matches.</summary>
    public SupplyCash supply = new();

    /// <summary>Runs that have counted already. One that goes on later doesn't count again.</summary>
    public List<ulong> fullSquadRuns = [], rideOutRuns = [];

    /// <summary>Minutes by which the player's clock is ahead of universal time, and since when (ticks).</summary>
    public int offset;

    public long offsetSince;

    /// <summary>Experience that rewards have brought, and no match.</summary>
    public int paidXp;

    public void Repair()
    {
        (login, challenges, achievements) = (login ?? new LoginRewardSave(), challenges ?? new LiveChallengeSave(), achievements ?? new AchievementSave());
        (held, supply, fullSquadRuns, rideOutRuns) = (held ?? [], supply ?? new SupplyCash(), fullSquadRuns ?? [], rideOutRuns ?? []);
        login.Repair();
        challenges.Repair();
        achievements.Repair();
        HeldGrants.Repair(held);
        supply.Repair();
    }
}
