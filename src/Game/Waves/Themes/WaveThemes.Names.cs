namespace Quellor;

// What a themed wave is called, and what stands below its number.
public static partial class WaveThemes
{
    private const int FirstPlainHaze = 22;

    public static string ThemeName(WaveTheme theme) => Def(theme)?.name ?? "";

    public static string Name(int wave)
    {
        var row = Row(wave);
        if (row.beat == WaveBeat.GunLine) return "GUN LINE";
        if (row.beat == WaveBeat.Boss && BossDefs.At(wave) is { } boss) return BossSchedule.WaveName(boss.name.ToUpperInvariant(), BossSchedule.Here(wave).Length);
        return string.Join(" + ", row.Themes.Select(ThemeName));
    }

    public static bool PhaseStart(int wave) => wave >= 1 && (wave == 1 || ThreatTuning.Phase(wave) != ThreatTuning.Phase(wave - 1));

    /// <summary>A new part of the run says so; waves beyond the plan say their name.</summary>
    public static string BannerLine(int wave, string title, WaveModifier modifier)
    {
        var text = modifier == WaveModifier.Haze && wave < FirstPlainHaze ? "LOW VISIBILITY" : wave > LastThemed ? title : "";
        if (!PhaseStart(wave)) return text;
        var phase = ThreatTuning.PhaseName(ThreatTuning.Phase(wave));
        return text.Length > 0 ? $"{phase} · {text}" : phase;
    }
}
