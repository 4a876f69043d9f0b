namespace Quellor;

/// <summary>Why a reward can't be taken now.</summary>
public enum ClaimGate
{
    Ok,

    /// <summary>The service that says which day it is can't be reached.</summary>
    NeedOnline,

    /// <summary>It came with a day that isn't there yet: the clock stood ahead.</summary>
    WaitForDay,

    /// <summary>Nobody knows which day it is: the machine's clock stands before this version was made.</summary>
    WrongClock,
}

// What the day brings, and what can be taken.
public static partial class LiveRuz
{
    private static readonly List<LiveGrant> Left = [];

    public static bool LoginClaimable => D.login.dates.Allows(Date);

    /// <summary>False for whoever has taken more than there were days, by a clock that stood ahead.</summary>
    public static bool LoginPaysTomorrow => D.login.dates.Wait(Date) == 1;

    public static ClaimGate LoginGate => !CanPay ? ClaimGate.NeedOnline : ClockIsWrong ? ClaimGate.WrongClock : ClaimGate.Ok;

    /// <summary>The card opens by itself once a day.</summary>
    public static bool ShouldShowLoginCard => CanPay && LoginClaimable && D.login.lastShownDay != Today;

    /// <summary>1 to 7: what the next claim brings.</summary>
    public static int LoginNextDay => LoginRewards.NextDay(D.login);

    /// <summary>Days of this round that were taken.</summary>
    public static int LoginTaken => LoginRewards.Taken(D.login, Date);

    /// <summary>Rewards that wait to be taken: tasks, their bonuses, and the day's own.</summary>
    public static int ChallengesBadge => LiveChallenges.ClaimableCount(D.challenges.daily) + LiveChallenges.ClaimableCount(D.challenges.weekly) + (LoginClaimable ? 1 : 0);

    /// <summary>Something waits for nothing but the service.</summary>
    public static bool WaitsForService => OnlineCheck.KnownOffline && Online.Web.KeepsTime && (ChallengesBadge > 0 || HeldRewards > 0 || XpBoost.D.heldFreeTokens > 0);

    public static string Label(ClaimGate gate, bool weekly = false) => gate switch
    {
        ClaimGate.NeedOnline => "CLAIM WHEN ONLINE",
        ClaimGate.WaitForDay => ComesTomorrow(weekly) ? "CLAIM TOMORROW" : "LATER",
        ClaimGate.WrongClock => "CHECK THE CLOCK",
        _                    => "",
    };

    /// <summary>A new day or week may have begun, or the service may be back. Called when a menu opens, a match begins, or the line changes.</summary>
    public static void Refresh()
    {
        if (Date == 0) return;
        using var together = Preferences.Together();
        FindLostCash();
        // While the service is being asked for the first time, this machine's clock doesn't count yet.
        if (OnlineCheck.Known || !Online.Web.KeepsTime)
        {
            _dirty |= D.login.dates.Note(Date);
            Renew(weekly: false, Date);
            Renew(weekly: true, Week);
            ReleaseHeld();
            NoteOffset();
            XpBoost.GrantDaily(Date, CanPay);
        }

        if (_dirty) SaveAndTell();
    }

    public static void MarkLoginShown()
    {
        D.login.lastShownDay = Today;
        Save();
    }

    /// <returns>The day of the round, or 0 when there was nothing to take.</returns>
    public static int ClaimLogin(out LoginRewardDay reward)
    {
        reward = default;
        using var together = Preferences.Together();
        if (LoginGate != ClaimGate.Ok || LoginRewards.Claim(D.login, Date) is not (> 0 and var day)) return 0;
        reward = day == LoginRewards.Days ? GunSkins.ClaimDay7(Today) : LoginRewards.Cycle[day - 1];
        D.login.lastShownDay = Today;
        Pay(new LiveGrant(tokens: reward.kind == LiveReward.XpToken ? reward.amount : 0, cash: reward.kind == LiveReward.SupplyCash ? reward.amount : 0));
        SaveAndTell();
        return day;
    }

    public static ClaimGate Gate(bool weekly) =>
        LoginGate is not ClaimGate.Ok and var gate ? gate : LiveRuzClock.IsLater(D.challenges.Of(weekly).key, weekly ? ThisWeek : Today) ? ClaimGate.WaitForDay : ClaimGate.Ok;

    /// <returns>False when there is nothing to take. What it came to can be no experience at all.</returns>
    public static bool ClaimChallenge(bool weekly, int index, out int xp)
    {
        xp = 0;
        using var together = Preferences.Together();
        if (Gate(weekly) != ClaimGate.Ok || !LiveChallenges.Claim(D.challenges.Of(weekly), weekly, index, RankCost, out var grant)) return false;
        xp = Pay(grant);
        SaveAndTell();
        return true;
    }

    public static bool ClaimChallengeBonus(bool weekly, out LiveGrant grant)
    {
        grant = default;
        using var together = Preferences.Together();
        if (Gate(weekly) != ClaimGate.Ok || !LiveChallenges.ClaimBonus(D.challenges.Of(weekly), weekly, BannerOf(weekly), out grant)) return false;
        Pay(grant);
        SaveAndTell();
        return true;
    }

    /// <summary>What the task would pay now.</summary>
    public static int XpFor(LiveChallengeSlot slot) =>
        LiveChallenges.TryGet(slot.id, out var def) ? Worth(def.Weekly ? LiveXpKind.Weekly : LiveXpKind.Daily, LiveChallenges.PayXp(def, RankCost)) : 0;

    /// <summary>In words, with the map's name.</summary>
    public static string TextOf(LiveChallengeSlot slot) =>
        !LiveChallenges.TryGet(slot.id, out var def) ? "" : def.Text.Replace("{map}", slot.map.Length == 0 ? "any map" : MapCatalog.Get(slot.map)?.displayName ?? slot.map);

    /// <summary>The banner that a whole week brings; none for a day, nor for whoever has it already.</summary>
    public static string BannerOf(bool weekly) => weekly && Achievements.WeekBanner(D.challenges.weekly.key) is var banner && !D.achievements.ownedBanners.Contains(banner) ? banner : "";

    /// <summary>The clock was put right, or the player has flown over the date line: the next date's tasks stay, and are that one's as well.</summary>
    private static bool CameEarly(LiveChallengeSet set, string key, int date) => LiveRuzClock.IsLater(set.key, key) && set.dates.paid.Contains(date + 1);

    /// <summary>New ones. The ledger alone doesn't know: tasks that came early stay over the dates before their own.</summary>
    private static bool BringsTasks(bool weekly, int date)
    {
        var set = D.challenges.Of(weekly);
        return set.dates.Allows(date) && KeyOf(weekly, date) is var key && set.key != key && !CameEarly(set, key, date);
    }

    /// <summary>With the next midnight the date of these tasks is there, or new ones are, and these are paid. After a clock that stood far ahead it takes longer.</summary>
    private static bool ComesTomorrow(bool weekly)
    {
        var day = LiveRuzClock.Day(Now).AddDays(1);
        var date = weekly ? LiveRuzClock.WeekStart(day).DayNumber / 7 : day.DayNumber;
        return !LiveRuzClock.IsLater(D.challenges.Of(weekly).key, KeyOf(weekly, date)) || BringsTasks(weekly, date);
    }

    /// <summary>New tasks, if this date has any. What was done and never taken is paid.</summary>
    private static void Renew(bool weekly, int date)
    {
        var set = D.challenges.Of(weekly);
        _dirty |= set.dates.Note(date);
        if (!BringsTasks(weekly, date)) return;
        set.dates.Take(date);
        Left.Clear();
        LiveChallenges.TakeAll(set, weekly, RankCost, BannerOf(weekly), Left);
        foreach (var grant in Left) PayOrHold(grant, set.key);
        LiveChallenges.Roll(set, weekly, KeyOf(weekly, date), Profile.Rank, OpenMaps());
        _dirty = true;
    }

    private static List<string> OpenMaps()
    {
        var maps = MapCatalog.Available().FindAll(static map => map.Unlocked).ConvertAll(static map => map.id);
        return maps.Count > 0 ? maps : [MapCatalog.DefaultId];
    }
}
