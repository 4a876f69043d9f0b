using System.Globalization;

namespace Quellor;

/// <summary>
/// Whoever clears every tenth wave of a run that he began at wave 1 and played alone may begin later runs on that map behind it. Such a run
/// brings money and armour along, pays less, and counts only the waves that were played.
/// </summary>
public static class CheckpointRules
{
    /// <summary>The section of a saved run that tells how it began, and the one of the leaderboards, which knows whether it was played alone.</summary>
    public const string SectionKey = "ckpt", GamesKey = "gamesrun";

    /// <summary>Tasks, deeds, points and guns that ask for a wave know nothing of later starts.</summary>
    public const string GoalsTip = "Goals to reach a wave only count in runs from wave 1.";

    private const string Mark = "c1";
    private const int LongestState = 24, LongestGames = 16, LastStart = 100_000;

    public static CheckpointTuning Tuning { get; } = new();

    /// <summary>How a run began.</summary>
    public readonly record struct RunState(int startWave, bool soloAllAlong)
    {
        /// <summary>A run that began at a checkpoint, or beyond wave 100.</summary>
        public bool IsLate => startWave > 1;
    }

    public static bool IsCheckpoint(int wave) => IndexOf(wave) >= 0;

    public static int IndexOf(int checkpoint) => Array.IndexOf(Tuning.waves, checkpoint);

    public static int StartWave(int checkpoint) => checkpoint < 1 ? 1 : checkpoint + 1;

    /// <summary>0 for a run that began at wave 1, or beyond 100.</summary>
    public static int CheckpointOfStart(int startWave) => IsCheckpoint(startWave - 1) ? startWave - 1 : 0;

    /// <summary>Never less than the map gives anyway.</summary>
    public static int StartCash(int checkpoint, int mapCash) => IndexOf(checkpoint) is >= 0 and var index ? Math.Max(Tuning.cash[index], mapCash) : Math.Max(0, mapCash);

    /// <summary>What a cleared wave pays in a run that began there.</summary>
    public static int WaveXp(float usual, int startWave)
    {
        var factor = IndexOf(CheckpointOfStart(startWave)) is >= 0 and var index ? Tuning.waveXp[index] : 1f;
        return (int)MathF.Round(Math.Max(0f, usual) * factor, MidpointRounding.AwayFromZero);
    }

    public static float FirstBreak(float usual, bool newCheckpointRun) => newCheckpointRun ? Math.Max(usual, Tuning.firstBreakSeconds) : usual;

    /// <summary>The waves that were played, for records.</summary>
    public static int Credited(int waveReached, int startWave) => Math.Max(0, waveReached - Math.Max(0, startWave - 1));

    /// <summary>The highest checkpoint that was reached; 0 for none.</summary>
    public static int Sanitize(int stored)
    {
        var best = 0;
        foreach (var wave in Tuning.waves)
            if (wave <= stored) best = Math.Max(best, wave);
        return best;
    }

    public static bool IsUnlocked(int highest, int checkpoint) => checkpoint > 0 && highest >= checkpoint;

    /// <summary>The checkpoint that a cleared wave opens; 0 for none.</summary>
    public static int UnlockOnClear(int wave, RunState run) => run is { soloAllAlong: true, IsLate: false } && IsCheckpoint(wave) ? wave : 0;

    /// <summary>With a partner only whole runs go on.</summary>
    public static bool CoopMayResume(int startWave) => startWave < 2;

    public static RunState NewRun(int startWave, bool solo) => new(Math.Max(1, startWave), solo);

    public static string Encode(RunState run) =>
        string.Create(CultureInfo.InvariantCulture, $"{Mark};{Math.Clamp(run.startWave, 1, LastStart)};{(run.soloAllAlong ? 1 : 0)}");

    public static bool TryDecode(string? text, out RunState run)
    {
        run = new RunState(1, false);
        if (text is null or { Length: > LongestState } || text.Split(';') is not [Mark, var start, "0" or "1"]) return false;
        if (!int.TryParse(start, NumberStyles.None, CultureInfo.InvariantCulture, out var wave) || wave is < 1 or > LastStart) return false;
        run = new RunState(wave, text[^1] == '1');
        return true;
    }

    /// <summary>A run that goes on keeps how it began. It was played alone only if it is, too.</summary>
    public static RunState Resumed(RunSaveFile file, bool coopNow)
    {
        if (!TryDecode(file.Section(SectionKey), out var run)) run = new RunState(1, SoloFromGames(file.Section(GamesKey)));
        return file.IsCoop || coopNow ? run with { soloAllAlong = false } : run;
    }

    /// <summary>Says of an older save whether it was played alone.</summary>
    public static bool SoloFromGames(string? text) =>
        text is { Length: <= LongestGames } && text.Contains("c0", StringComparison.Ordinal) && text.Contains("u0", StringComparison.Ordinal)
        && !text.Contains("c1", StringComparison.Ordinal) && !text.Contains("u1", StringComparison.Ordinal);

    public static string ArtName(string? mapId, int checkpoint, bool locked) =>
        string.Create(CultureInfo.InvariantCulture, $"{(mapId ?? "").ToLowerInvariant()}_w{checkpoint:00}_{(locked ? "locked" : "unlocked")}");

    public static string UnlockLine(int checkpoint) => string.Create(CultureInfo.InvariantCulture, $"WAVE {checkpoint} UNLOCKED");

    public static string FromLine(int startWave) => string.Create(CultureInfo.InvariantCulture, $"FROM WAVE {Math.Max(1, startWave)}");

    public static string RestartLine(int startWave) => string.Create(CultureInfo.InvariantCulture, $"BACK TO WAVE {Math.Max(1, startWave)}  ·  XP IS KEPT");
}
