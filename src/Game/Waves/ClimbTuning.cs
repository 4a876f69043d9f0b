namespace Quellor;

/// <summary>The road from wave 50 to the extraction at 100, and the milestones every ten waves from 30.</summary>
public static partial class ClimbTuning
{
    public const int FinalWave = 100;
    public const int ClimbFromWave = 50;
    public const int MaxAliveSolo = 18;
    public const int MaxAliveCoop = 21;

    private const int FirstMilestone = 30;
    private const int LastMilestone = 90;
    private const int MilestoneEvery = 10;
    private const float EliteShareCap = 0.26f;

    // One column a milestone: waves 30, 40, 50, 60, 70, 80, 90.
    private static readonly int[] MilestoneBulwarks  = [2,     2,     3,     3,     2,    2,    3];
    private static readonly bool[] MilestoneElite    = [false, false, false, false, true, true, true];
    private static readonly int[] MilestoneGunships  = [2,     3,     3,     3,     2,    2,    4];

    /// <summary>Specialists whose own rows say that they join late waves.</summary>
    public static IEnumerable<LateSpecialSlot> LateSpecials => (GameAssets.I?.enemies ?? []).SelectMany(static type => type.joins);

    /// <summary>0 to 6 for waves 30, 40 ... 90, else -1.</summary>
    public static int MilestoneIndex(int wave) =>
        wave is >= FirstMilestone and <= LastMilestone && wave % MilestoneEvery == 0 ? (wave - FirstMilestone) / MilestoneEvery : -1;

    public static bool IsMilestone(int wave) => MilestoneIndex(wave) >= 0;

    public static int MilestoneHeavies(int wave) => MilestoneIndex(wave) is >= 0 and var index ? MilestoneBulwarks[index] : 0;

    public static bool MilestoneEliteHeavy(int wave) => MilestoneIndex(wave) is >= 0 and var index && MilestoneElite[index];

    public static int MilestoneKites(int wave) => MilestoneIndex(wave) is >= 0 and var index ? MilestoneGunships[index] : 0;

    public static bool Handles(int wave) => IsMilestone(wave) || wave > ClimbFromWave;

    /// <summary>Each player gets a launcher crate at the start of these waves.</summary>
    public static bool IsLauncherWave(int wave)
    {
        if (wave == 19) return true;
        if (WaveThemes.Themed(wave)) return WaveThemes.HasLauncher(wave);
        return wave is >= 25 and <= 99 && !IsMilestone(wave) && (wave - 25) % 6 == 0;
    }

    /// <param name="today">The break as the director would make it.</param>
    public static float Intermission(int upcomingWave, float today)
    {
        if (upcomingWave <= ClimbFromWave) return today;
        return upcomingWave >= FinalWave ? Math.Max(today, 45f) : today - Math.Min(0.1f * (upcomingWave - ClimbFromWave), 5f);
    }

    public static float Health(int wave) => Ramp(wave, 0.002f, 1.1f);

    public static float Aim(int wave) => Ramp(wave, 0.001f, 1.05f);

    public static float HeavyHealth(int wave) => Ramp(wave, 0.002f, 1.1f);

    /// <summary>Share of the rank and file that come as elites.</summary>
    public static float EliteShare(int wave) => wave <= ClimbFromWave ? 0f : Math.Min(0.04f + 0.0045f * (wave - 51), EliteShareCap);

    private static float Ramp(int wave, float perWave, float cap) => Math.Min(1f + perWave * Math.Max(wave - ClimbFromWave, 0), cap);
}
