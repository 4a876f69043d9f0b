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

    public static void HumanKill(Wallet wallet, bool headshot) => wallet.Object.Get<PlayerNet>()?.ServerAddKill(headshot);

    public static void CompanionKill(bool headshot)
    {
        CompanionKills++;
        if (headshot) CompanionHeadshots++;
    }

    public static void TeamKill(bool headshot)
    {
        TeamKills++;
        if (headshot) TeamHeadshots++;
    }

    [LoadHook(LoadPhase.StaticReset)]
    public static void Reset() =>
        CompanionKills = CompanionHeadshots = CompanionDowns = CompanionRevives = TeamKills = TeamHeadshots = 0;
}
