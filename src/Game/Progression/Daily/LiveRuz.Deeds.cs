namespace Quellor;

// What the player has done, and what it has won him.
public static partial class LiveRuz
{
    public static int AchievementsBadge => Achievements.ClaimableCount(D.achievements);

    /// <summary>Something was done in a match.</summary>
    /// <param name="finished">Takes the tasks that this has completed.</param>
    public static void Report(LiveStat stat, int amount, string map, List<LiveChallengeSlot>? finished = null)
    {
        if (amount < 1) return;
        LiveChallenges.Report(D.challenges, stat, amount, map, finished);
        Achievements.Add(D.achievements, Achievements.KeyOf(stat), amount);
        _dirty = true;
    }

    /// <summary>The player has come to a wave.</summary>
    public static void ReportWave(int wave, string map, bool coop, List<LiveChallengeSlot>? finished = null)
    {
        if (wave < 1) return;
        LiveChallenges.ReportBest(D.challenges, LiveStat.WaveReached, wave, map, finished);
        Achievements.Max(D.achievements, Achievements.BestWave, wave);
        if (map.Length > 0 && MayEarnOn(map)) Achievements.Max(D.achievements, Achievements.MapWave(map), wave);
        if (coop) Achievements.Max(D.achievements, Achievements.BestCoopWave, wave);
        _dirty = true;
    }

    /// <summary>The player has cleared a wave. Tasks of several maps ask for that, also of whoever goes home before the next one begins.</summary>
    public static void ReportCleared(int wave, string map, List<LiveChallengeSlot>? finished = null)
    {
        LiveChallenges.ReportMap(D.challenges, LiveStat.WaveReached, wave + 1, map, finished);
        _dirty = true;
    }

    /// <summary>One of the deeds that are done or not.</summary>
    public static void ReportDeed(string key)
    {
        Achievements.Max(D.achievements, key, 1);
        _dirty = true;
    }

    /// <summary>One of several different things.</summary>
    public static void ReportOne(string set, string item) => _dirty |= Achievements.AddToSet(D.achievements, set, item);

    /// <summary>Paths of prestige that are full. They count for good: who has too few points for all of them takes some back to fill the next.</summary>
    public static void ReportPaths()
    {
        for (var path = PrestigePath.Player; path <= PrestigePath.Sentry; path++)
            if (PrestigeWebData.RowsOf(path).All(PrestigeWeb.Active.IsMaxed)) ReportOne(Achievements.SetPaths, path.ToString());
    }

    /// <summary>Opens the steps that have been done, as far as matches count them.</summary>
    /// <param name="newly">Takes those that are new.</param>
    public static void Evaluate(List<(AchievementDef Def, int Tier)> newly) => _dirty |= Achievements.Evaluate(D.achievements, newly);

    /// <summary>The same with all that the player's other records know, such as runs from before there were deeds.</summary>
    public static void EvaluateAll(List<(AchievementDef Def, int Tier)>? newly = null)
    {
        TakeOver(D.achievements);
        if (Achievements.Evaluate(D.achievements, newly)) SaveAndTell();
    }

    public static bool ClaimAchievement(AchievementDef def, out LiveGrant grant, out int xp)
    {
        (grant, xp) = (default, 0);
        using var together = Preferences.Together();
        var before = Prizes;
        if (!Achievements.Claim(D.achievements, def, RankCost, out grant)) return false;
        xp = Pay(grant);
        WearFirst(before);
        SaveAndTell();
        return true;
    }

    /// <returns>How many deeds were paid.</returns>
    public static int ClaimAllAchievements(out int xp, out int tokens)
    {
        (xp, tokens) = (0, 0);
        using var together = Preferences.Together();
        var (count, rankCost, before) = (0, RankCost, Prizes);
        foreach (var def in Achievements.All)
        {
            if (!Achievements.Claim(D.achievements, def, rankCost, out var grant)) continue;
            count++;
            xp += Pay(grant);
            tokens += grant.tokens;
        }

        if (count == 0) return 0;
        WearFirst(before);
        SaveAndTell();
        return count;
    }

    /// <summary>What some steps would pay together now.</summary>
    public static int XpForTiers(ReadOnlySpan<int> listed)
    {
        var xp = 0;
        foreach (var step in listed) xp += LiveXpCap.Cap(LiveXpKind.AchievementTier, step, RankCost);
        return Worth(LiveXpKind.Other, xp);
    }

    /// <summary>What the player wears for his deeds; empty for nothing.</summary>
    public static string Title => D.achievements.title;

    /// <summary>Shines behind his name; clear without one.</summary>
    public static Color Banner => Achievements.TryBanner(D.achievements.banner, out var banner) ? banner.color.WithAlpha(0.85f) : Color.Clear;

    public static void EquipTitle(string title)
    {
        if (Achievements.EquipTitle(D.achievements, title)) Worn();
    }

    public static void EquipBanner(string banner)
    {
        if (Achievements.EquipBanner(D.achievements, banner)) Worn();
    }

    private static void Worn()
    {
        SaveAndTell();
        CloudSync.RequestUpload();
    }

    internal static bool MayEarnOn(string map) => MapCatalog.Get(map) is not { } info || MapRewardRules.MayEarn(Profile.Rank, info.unlockRank);

    private static (int Titles, int Banners) Prizes => (D.achievements.ownedTitles.Count, D.achievements.ownedBanners.Count);

    /// <summary>The first title and the first banner are worn at once.</summary>
    private static void WearFirst((int Titles, int Banners) before)
    {
        var deeds = D.achievements;
        if (before.Titles == 0 && deeds.ownedTitles.Count > 0) deeds.title = deeds.ownedTitles[0];
        if (before.Banners == 0 && deeds.ownedBanners.Count > 0) deeds.banner = deeds.ownedBanners[0];
    }

    /// <summary>Raises counts to what the player's other records say.</summary>
    private static void TakeOver(AchievementSave deeds)
    {
        var profile = Profile.D;
        Raise(Achievements.KeyOf(LiveStat.Kills), profile.kills);
        Raise(Achievements.KeyOf(LiveStat.Headshots), profile.headshots);
        Raise(Achievements.KeyOf(LiveStat.WavesCleared), profile.wavesCleared);
        Raise(Achievements.KeyOf(LiveStat.RunsFinished), profile.runs);
        Raise(Achievements.Rank, Profile.Rank);

        var gotOut = 0;
        foreach (var map in MapCatalog.All)
        {
            Raise(Achievements.BestWave, Profile.BestWave(map));
            if (MayEarnOn(map.id)) Raise(Achievements.MapWave(map.id), Profile.BestWave(map));
            gotOut += ClimbRecords.Extractions(map.sceneName);
        }

        Raise(Achievements.KeyOf(LiveStat.Extractions), gotOut);
        Raise(Achievements.PrestigePoints, PrestigeWeb.EarnedPoints);
        ReportPaths();
        Raise(Achievements.PrestigePaths, Achievements.Value(deeds, Achievements.SetPaths));

        if (GameAssets.I is not { } assets) return;
        foreach (var kind in Enum.GetValues<WeaponClass>()) Raise(Achievements.KeyOf(StatOf(kind)), assets.weapons.Where(gun => gun.weaponClass == kind).Sum(static gun => (long)GunProgress.Kills(gun)));
        Raise(Achievements.GunMaxKills, assets.weapons.Concat(assets.mapRewardWeapons).Max(static gun => gun.IsRewardGun ? MapRewardGuns.UpgradeKills(gun) : GunProgress.Kills(gun)));

        void Raise(string? key, long value) => Achievements.Max(deeds, key, value);
    }

    internal static LiveStat StatOf(WeaponClass kind) => LiveStat.KillsSidearm + (int)kind;
}
