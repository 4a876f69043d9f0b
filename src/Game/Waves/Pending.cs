/*
 * Answers the calls of other wave code in the plainest way: themes, launchers and gun crews are
 * denied, and a definition passed in comes back as the same object, not a copy.
 */
namespace Quellor;

/// <summary>The waves 22 to 99 by theme.</summary>
[Pending("Wave themes")]
public static class WaveThemes
{
    /// <summary>
    /// While this is false, LateSquads.HeliWave and MortarWave go by their own start waves and
    /// intervals and ask no theme.
    /// </summary>
    public static bool Themed(int wave) => false;

    public static WaveDef Build(int wave) => WaveDefinitions.Repeat(wave);

    public static bool HasLauncher(int wave) => false;

    /// <summary>What stands below the wave's number when it starts.</summary>
    public static string BannerLine(int wave, string title, WaveModifier modifier) => modifier == WaveModifier.Haze ? "LOW VISIBILITY" : "";

    public static WaveDef FinalBossOnTop(int wave, WaveDef def) => def;

    public static bool IsBomber(GroupDef group) => group is { role: EnemyRole.Hornet, variant: EnemyVariant.Bomber };
}

/// <summary>Which aircraft come with a wave.</summary>
[Pending("Air-unit mix")]
public static class AirMix
{
    /// <summary>
    /// Never calls build, so nothing may rely on its side effects.
    /// </summary>
    public static WaveDef Apply(int wave, WaveDef def, Func<int, WaveDef> build) => def;
}

[Pending("Late enemies")]
public static class LateEnemyTuning
{
    public static WaveDef Apply(int wave, WaveDef def) => def;
}

[Pending("Late enemies")]
public static class LateEnemyTuning2
{
    public static WaveDef Apply(int wave, WaveDef def) => def;

    public static bool GunCrewWave(int wave) => false;
}
