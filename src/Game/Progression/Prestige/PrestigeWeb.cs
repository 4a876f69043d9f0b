namespace Quellor;

/// <summary>
/// The local player's prestige. Points are never booked: what he has earned follows from his best level and wave, what he has spent from his
/// build, and the rest is left to spend. <see cref="PrestigeHooks"/> is where a match asks what it comes to.
/// </summary>
public static partial class PrestigeWeb
{
    private const string Key = "zorvik.prestige.v1";

    private static PrestigeSaveData? _data;
    private static readonly PrestigeBuild Own = new();

    /// <summary>Something was spent or taken back.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>His best, even if his profile has fallen back since.</summary>
    public static int Level => Math.Min(Math.Max(Profile.Level, Data.bestLevel), PrestigeWebData.PointCapLevel);

    public static int BestWave => Data.bestWave;

    /// <summary>As far as it was written down.</summary>
    public static int StoredBestLevel => Data.bestLevel;

    public static bool Unlocked => Level >= PrestigeWebData.FirstPointLevel;

    public static string LockedText => $"UNLOCKS AT LEVEL {PrestigeWebData.FirstPointLevel}";

    public static int EarnedPoints => PrestigeWebData.LevelPoints(Level) + PrestigeWebData.MilestonePoints(BestWave);

    public static int AvailablePoints => Math.Max(0, EarnedPoints - OwnBuild.Spent - ExclusiveSpent);

    public static bool FullyInvested => Active.Spent >= PrestigeWebData.TotalCost;

    /// <summary>What counts now: the build that a saved run was begun with, else the player's own.</summary>
    public static PrestigeBuild Active => MatchBuild ?? OwnBuild;

    /// <summary>Null while he hasn't come far enough to have any prestige.</summary>
    public static PrestigeBuild? Local => Unlocked ? Active : null;

    /// <summary>Nobody grows stronger in the middle of a fight.</summary>
    public static bool CanEdit => GameSession.I.Live() is not { IsGameOver: false };

    /// <summary>There are points, and a track that is open for them.</summary>
    public static bool CanSpend => PointsToSpend > 0;

    /// <summary>What the player is called to spend. Levels open tracks more slowly than they bring points, so some often have to wait.</summary>
    public static int PointsToSpend => CanEdit ? PointsForTracks : 0;

    /// <summary>The same for whoever is in a match: what he can spend after it.</summary>
    public static int PointsForTracks
    {
        get
        {
            if (!Unlocked) return 0;
            var open = 0;
            foreach (var track in PrestigeWebData.AutoOrder) open += Math.Max(0, PrestigeWebData.BarLock(track, Level) - OwnBuild.Level(track));
            return Math.Clamp(EarnedPoints - OwnBuild.Spent - ExclusiveSpent, 0, open);
        }
    }

    /// <summary>An older kind of prestige was taken back in full, and the player hasn't heard of the new one.</summary>
    public static bool NewCardPending => Data.newCard && CanSpend;

    /// <summary>Where his points were when he took them back; null once he is through with giving them out anew.</summary>
    internal static int[]? Before { get; set; }

    private static PrestigeSaveData Data => _data ?? Load();

    private static PrestigeBuild OwnBuild
    {
        get
        {
            _ = Data;
            return Own;
        }
    }

    public static bool CanBuy(PrestigeTrack track, out string why)
    {
        why = !Unlocked ? $"{LockedText}." : !CanEdit ? "NOT DURING A MATCH" : "";
        return why.Length == 0 && Active.CanBuy(track, AvailablePoints, Level, out why);
    }

    /// <summary>Buys levels up to a mark of the bar, as far as points and level go.</summary>
    public static bool BuyTo(PrestigeTrack track, int mark) => Unlocked && CanEdit && Active.FillTo(track, mark, AvailablePoints, Level) > 0 && Keep();

    public static bool AutoSpend() => Unlocked && CanEdit && PrestigeAutoSpend.Spend(Active, AvailablePoints, Level) > 0 && Keep();

    /// <summary>Every point comes back.</summary>
    public static bool ResetActive()
    {
        if (!CanEdit) return false;
        Active.Clear();
        if (!ExclusiveRules.PointsRemoved) Array.Clear(Data.exclusive);
        return Keep();
    }

    /// <summary>A guest's host may have begun while he still gave out his points, and in a match he can't. What is left of them goes back to where it was.</summary>
    internal static void MatchBegins()
    {
        if (Before is not { } before) return;
        Before = null;
        var returned = 0;
        foreach (var track in PrestigeWebData.AutoOrder) returned += OwnBuild.FillTo(track, before[(int)track], EarnedPoints - OwnBuild.Spent - ExclusiveSpent, Level);
        if (returned > 0) Keep();
    }

    /// <summary>Bests of single maps may have come from another machine, and bring points here, too.</summary>
    internal static void NoteBestWaves()
    {
        foreach (var map in MapCatalog.All) Data.bestWave = Math.Max(Data.bestWave, Profile.BestWave(map));
    }

    /// <summary>Takes over what was chosen on another machine.</summary>
    public static void Adopt(string record)
    {
        var levels = PrestigeSave.Read(record, out _).levels;
        if (OwnBuild.Levels.SequenceEqual(levels)) return;
        Own.Load(levels, EarnedPoints);
        // He was told there of the points that they cost.
        Data.notified = EarnedPoints;
        Save();
        Changed.Raise();
    }

    public static void ConsumeNewCard()
    {
        Data.newCard = false;
        Save();
    }

    public static void Save()
    {
        if (_data is not { } data) return;
        data.levels = Own.Levels.ToArray();
        Preferences.Set(Key, PrestigeSave.Write(data));
        Preferences.Flush();
    }

    private static bool Keep()
    {
        Save();
        LiveRuz.ReportPaths();
        Changed.Raise();
        CloudSync.RequestUpload();
        return true;
    }

    private static PrestigeSaveData Load()
    {
        var text = Preferences.GetString(Key);
        _data = PrestigeSave.Read(text, out var note);
        if (note is not ("new" or "ok")) Log.Info($"[PrestigeWeb] save: {note}");
        if (note == PrestigeSave.Unreadable) Profile.KeepDamaged(Key, text);
        // The next change is written in this version's form, and would take from the newer game what only that one knows.
        if (_data.fromNewer) Preferences.Set($"{Key}.newer", text);

        _data.bestLevel = Math.Max(_data.bestLevel, Profile.Level);
        NoteBestWaves();
        var clean = Own.Load(_data.levels, PrestigeWebData.LevelPoints(_data.bestLevel) + PrestigeWebData.MilestonePoints(_data.bestWave));
        clean &= MendCards(_data);
        if (note != "new" && !_data.fromNewer && (note != "ok" || !clean)) Save();
        return _data;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_data, Before) = (null, null);
        Own.Clear();
        _ownerToken = 0;
        Forget();
    }
}
