namespace Quellor;

/// <summary>What stays of a player's matches: experience and the level it amounts to, best waves, and counts of everything.</summary>
public static partial class Profile
{
    public const int MaxRank = 100;

    /// <summary>Levels above the last rank are a veteran's.</summary>
    public const int MaxLevel = 150;

    private const string Key = "zorvik.profile.v1";
    private const string BestKey = "zorvik.best.";

    private static Data? _data;

    /// <summary>Once for each level gained, with what it unlocks.</summary>
    public static Signal<int, List<string>> RankedUp { get; } = new();

    /// <summary>The record as it is stored.</summary>
    public sealed class Data
    {
        public string outfit = "";
        public int xp;

        /// <summary>The curve that the experience was earned on.</summary>
        public int curve;

        public int curveFromXp;
        public int curveToXp;
        public int runs;
        public int kills;
        public int headshots;
        public int wavesCleared;
    }

    public static Data D => _data ??= Read();

    public static int XP => D.xp;

    /// <summary>1 to 150.</summary>
    public static int Level => LevelFor(XP);

    /// <summary>1 to 100.</summary>
    public static int Rank => RankFor(XP);

    public static bool AtMaxLevel => XP >= XpForRank(MaxLevel);

    /// <summary>The way into the level, 0 to 1.</summary>
    public static float RankProgress => ProgressAt(XP, Level);

    public static string OutfitKey
    {
        get => D.outfit;
        set
        {
            if (D.outfit == value) return;
            D.outfit = value;
            Save();
        }
    }

    /// <summary>The experience at which a rank or level begins.</summary>
    public static int XpForRank(int rank) => XpCurve.XpForLevel(rank, v2: true);

    public static int RankFor(int xp) => XpCurve.RankFor(xp, v2: true);

    public static int LevelFor(int xp) => Math.Min(XpCurve.LevelFor(xp, v2: true), MaxLevel);

    public static float ProgressAt(int xp, int level)
    {
        if (level >= MaxLevel) return 1f;
        var from = XpForRank(level);
        return Maths.Clamp01((xp - from) / (float)Math.Max(1, XpForRank(level + 1) - from));
    }

    /// <summary>Not saved at once: callers save at the next good moment.</summary>
    public static void AddXP(int amount)
    {
        if (amount < 1 || AtMaxLevel) return;
        var before = Level;
        D.xp = (int)Math.Min((long)D.xp + amount, XpForRank(MaxLevel));
        for (var level = before + 1; level <= Level; level++) RankedUp.Raise(level, UnlocksAt(level));
    }

    public static int BestWave(MapInfo? map) => map is null ? 0 : BestWave(map.sceneName);

    public static int BestWave(string scene) => Preferences.GetInt(BestKey + scene);

    /// <summary>Books a finished run.</summary>
    public static void RecordRun(string scene, int waveReached, int kills, int headshots, int wavesCleared)
    {
        D.runs++;
        D.kills = Sum(D.kills, kills);
        D.headshots = Sum(D.headshots, headshots);
        D.wavesCleared = Sum(D.wavesCleared, wavesCleared);
        RecordWave(scene, waveReached);
        Save();
    }

    /// <summary>False when he had come as far before.</summary>
    internal static bool RecordWave(string scene, int waveReached)
    {
        if (waveReached <= BestWave(scene)) return false;
        Preferences.Set(BestKey + scene, waveReached);
        return true;
    }

    /// <summary>A count that is full stays full.</summary>
    internal static int Sum(int count, int more) => (int)Math.Clamp((long)count + more, 0, int.MaxValue);

    public static void Save() => Records.Store(Key, D);

    /// <summary>Keeps a record that could not be read, so that it isn't lost for good. The first one stays.</summary>
    public static void KeepDamaged(string key, string raw)
    {
        if (key.Length == 0 || raw.Length == 0 || Preferences.Has($"{key}.damaged")) return;
        Preferences.Set($"{key}.damaged", raw);
        Preferences.Flush();
        Log.Warn($"[Profile] the save '{key}' could not be read: started fresh, the old text is kept in '{key}.damaged'");
    }

    private static Data Read()
    {
        var data = Records.Load<Data>(Key);
        data.xp = Math.Max(0, data.xp);
        data.outfit ??= "";
        Migrate(data);
        return data;
    }

    private static void Migrate(Data data)
    {
        if (data.curve >= XpCurve.Version) return;
        data.curve = XpCurve.Version;
        data.curveFromXp = data.xp;
        data.curveToXp = data.xp = XpCurve.MigrateFromV1(data.xp);
        if (data.curveToXp > data.curveFromXp)
            Log.Info($"[Profile] XP curve {XpCurve.Version}: level {Level(data)} kept ({data.curveFromXp} XP on the fast curve -> {data.xp} XP).");

        static int Level(Data data) => XpCurve.LevelFor(data.curveFromXp, v2: false);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _data = null;
    }
}
