namespace Quellor;

// Where rewards go.
public static partial class LiveRuz
{
    private static int _promotedTo;

    /// <summary>What came by itself since a page last told of it.</summary>
    public static List<LiveGrant> Paid { get; } = [];

    public static int HeldRewards => D.held.Count;

    private static int RankCost => LiveXpCap.RankCost(Profile.Rank);

    /// <summary>The rank that the last reward has brought, for whoever tells of a claim; 0 for none, and once matches have led further. Told once.</summary>
    public static int TakePromotion()
    {
        var rank = _promotedTo == Profile.Rank ? _promotedTo : 0;
        _promotedTo = 0;
        return rank;
    }

    /// <summary>Takes money along into a run. It leaves the bank before anybody has it, and is on its way until <see cref="SettleCash"/>.</summary>
    public static int TakeCash(ulong run, string map)
    {
        var amount = D.supply.Take(run, map);
        if (amount > 0) Save();
        return amount;
    }

    /// <summary>The run is saved with its money, goes on without a save, or has ended.</summary>
    public static void SettleCash()
    {
        if (D.supply.taken == 0) return;
        D.supply.Settle();
        Save();
    }

    /// <summary>The experience that a reward would bring now. The last level takes only what is left to earn.</summary>
    private static int Worth(LiveXpKind kind, int listed) => Math.Min(LiveXpCap.Cap(kind, listed, RankCost), Math.Max(0, Profile.XpForRank(Profile.MaxLevel) - Profile.XP));

    /// <summary>Everything but the write, which the caller makes for all of it.</summary>
    /// <returns>The experience that it came to.</returns>
    private static int Pay(LiveGrant grant)
    {
        var (rank, xp) = (Profile.Rank, Worth(grant.kind, grant.xp));
        if (xp > 0)
        {
            Profile.AddXP(xp);
            D.paidXp += xp;
            Profile.Save();
            PrestigeWeb.CheckPoints();
        }

        if (Profile.Rank > rank)
        {
            _promotedTo = Profile.Rank;
            TakeOver(D.achievements);
            Achievements.Evaluate(D.achievements);
        }

        XpBoost.AddFreeTokens(grant.tokens);
        D.supply.Add(grant.cash);
        Achievements.Win(D.achievements.ownedBanners, grant.banner ?? "");
        _dirty = true;
        // Rewards are taken in the menu, after the match whose end has saved the rest.
        CloudSync.RequestUpload();
        return xp;
    }

    private static void PayOrHold(LiveGrant grant, string day)
    {
        if (CanPay)
        {
            PayAndTell(grant);
        }
        else
        {
            HeldGrants.Hold(D.held, day, grant);
        }
    }

    /// <summary>Each reward has its limit, and at the last level it brings no experience: told is what the player got.</summary>
    private static void PayAndTell(LiveGrant grant) => Paid.Add(grant with { xp = Pay(grant) });

    private static void ReleaseHeld()
    {
        if (!CanPay || D.held.Count == 0) return;
        var due = HeldGrants.Release(D.held, Today, ahead: !D.challenges.daily.dates.Owes(Date));
        if (due.Count == 0) return;
        due.ForEach(PayAndTell);
        Log.Info($"[LiveRuz] {due.Count} reward(s) that waited for the service are paid");
    }

    /// <summary>Money that was on its way into a run when the game broke off. The run's file says whether it got there.</summary>
    private static void FindLostCash()
    {
        var supply = D.supply;
        if (supply.taken < 1 || GameSession.I.Exists()) return;
        RunSave.LoadChecked(supply.map, out var file);
        if (RunSave.HasEnded(supply.run) || file?.runId == supply.run && file.Section(SupplyCashSection.Key) == supply.Receipt) supply.Settle();
        else supply.GiveBack();
        _dirty = true;
    }
}
