namespace Quellor;

/// <summary>
/// The waves 22 to 99. Each has one to three themes that spend a budget on their kit; riflemen fill the wave up.
/// Read the themes and <see cref="ThemePlan"/> first, then Build.
/// </summary>
public static partial class WaveThemes
{
    public const int FirstThemed = 22;
    public const int LastThemed = 99;

    /// <summary>Names the plan of bosses that these waves were laid out around; two peers must have the same.</summary>
    public const string ScheduleStamp = "f413f825ec08";

    public static bool Themed(int wave) => wave is >= FirstThemed and <= LastThemed;

    /// <summary>How far through the themed waves, 0 to 1.</summary>
    internal static float Progress(int wave) => Maths.InverseLerp(FirstThemed, LastThemed, wave);

    public static ThemeDef? Def(WaveTheme theme) => Array.Find(Themes, def => def.id == theme);

    public static WaveRow[] SequenceFor(string? mapId) => ThemePlan.For(mapId);

    /// <summary>The wave's place in the current map's plan; an empty row outside of it.</summary>
    public static WaveRow Row(int wave) => Themed(wave) ? SequenceFor(MapCatalog.Current?.id)[wave - FirstThemed] : default;

    /// <summary>The current map has a plan of its own.</summary>
    public static bool OwnOrder() => ThemePlan.HasOwn(MapCatalog.Current?.id);

    public static bool IsBomber(GroupDef? group) => group is { role: EnemyRole.Hornet, variant: EnemyVariant.Bomber };

    /// <summary>A heavy with a launcher comes.</summary>
    public static bool HasLauncher(int wave) => Themed(wave)
        && Build(wave).Groups.Any(static group => group is { role: EnemyRole.Heavy, variant: EnemyVariant.Explosive, count: > 0 });

    public static bool WantsMortar(int wave)
    {
        var row = Row(wave);
        return Has(row, theme => theme.mortarInMix || row.Count == 1 ? theme.mortarFrom : 0, wave);
    }

    public static bool WantsHeli(int wave) => Row(wave) is { beat: not (WaveBeat.Boss or WaveBeat.GunLine) } row && Has(row, theme => theme.heliFrom, wave);

    private static bool Has(WaveRow row, Func<ThemeDef, int> from, int wave) => Array.Exists(row.Themes, theme => from(Def(theme)!) is > 0 and var first && wave >= first);
}
