/*
 * Keeps running totals for the squad in static state, while what players do goes to their own
 * PlayerNet. Kills are reported by calls from outside; downs and revives arrive through the
 * Downable events that Reset listens to. Capture and Restore carry the totals through a saved run.
 * Restore has to come after Reset, which would otherwise zero what was loaded.
 */
namespace Quellor;

/// <summary>What companions and called-in troops did in a match, for the report and the scoreboard.</summary>
public static class SquadTally
{
    public static int CompanionKills { get; private set; }

    public static int CompanionHeadshots { get; private set; }

    public static int CompanionDowns { get; private set; }

    public static int CompanionRevives { get; private set; }

    public static int TeamKills { get; private set; }

    public static int TeamHeadshots { get; private set; }

    /// <summary>Players count for themselves, everybody else for the squad.</summary>
    private static void OnDowned(Downable body)
    {
        // The player is asked first, so a body counts once at most; one that is neither player nor
        // companion counts nowhere.
        if (body.Object.Get<PlayerNet>() is { } player) player.ServerAddDown();
        else if (body.Object.Get<ICompanionCredit>() is not null) CompanionDowns++;
    }

    private static void OnRevived(Downable body)
    {
        // Without a reviver that still exists, nobody gets the credit.
        if (!body.LastReviver.Exists()) return;
        // Unlike in OnDowned, the parents are searched too, so the reviver may sit on a child of
        // the player or companion.
        if (body.LastReviver.Object.GetInParents<PlayerNet>() is { } player) player.ServerAddRevive();
        else if (body.LastReviver.Object.GetInParents<ICompanionCredit>() is not null) CompanionRevives++;
    }

    /// <summary>
    /// A wallet whose object has no PlayerNet counts for nothing.
    /// </summary>
    public static void HumanKill(Wallet wallet, bool headshot) => wallet.Object.Get<PlayerNet>()?.ServerAddKill(headshot);

    public static void CompanionKill(bool headshot)
    {
        // A headshot raises both totals, so headshots are a part of the kills and not an addition
        // to them.
        CompanionKills++;
        if (headshot) CompanionHeadshots++;
    }

    public static void TeamKill(bool headshot)
    {
        TeamKills++;
        if (headshot) TeamHeadshots++;
    }

    internal static void Capture(RunSaveFile file)
    {
        (file.companionKills, file.companionHeadshots, file.companionDowns, file.companionRevives) = (CompanionKills, CompanionHeadshots, CompanionDowns, CompanionRevives);
        (file.teamKills, file.teamHeadshots) = (TeamKills, TeamHeadshots);
    }

    /// <summary>The run goes on.</summary>
    internal static void Restore(RunSaveFile file)
    {
        (CompanionKills, CompanionHeadshots, CompanionDowns, CompanionRevives) = (file.companionKills, file.companionHeadshots, file.companionDowns, file.companionRevives);
        (TeamKills, TeamHeadshots) = (file.teamKills, file.teamHeadshots);
    }

    /// <summary>A new match begins.</summary>
    public static void Reset()
    {
        CompanionKills = CompanionHeadshots = CompanionDowns = CompanionRevives = TeamKills = TeamHeadshots = 0;
        DamageShare.Reset();
        CombatStats.Reset();
        Downable.AnyDowned.ListenAlways(OnDowned);
        Downable.AnyRevived.ListenAlways(OnRevived);
    }

    /// <summary>
    /// Clears the totals only; listening and the other tallies are left to Reset.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => CompanionKills = CompanionHeadshots = CompanionDowns = CompanionRevives = TeamKills = TeamHeadshots = 0;
}
