/*
 * Holds the table of themes for waves 22 to 99, with one row per wave and one column per map, and
 * turns a column into the wave rows of that map. For finds the column, asks each Planned row for
 * its entry through On, and keeps the finished array in Rows for later calls. Cells are written as
 * sums of short theme names, which ThemeMix collects into up to three slots. The static fields
 * depend on their order in the text: the short names must come before Plan, and Maps before Rows.
 */
using static Quellor.WaveBeat;

namespace Quellor;

/// <summary>Which themes come when, for each map. The beats are the same everywhere, and so is how many themes share a wave.</summary>
internal static class ThemePlan
{
    // Short names keep the plan readable.
    private static readonly ThemeMix Blz = WaveTheme.Blitz;
    /// <summary>
    /// These are typed as ThemeMix, not WaveTheme, because C# has no addition of two enum values.
    /// With this type a cell such as Dem + Ngt finds the plus operator declared below.
    /// </summary>
    private static readonly ThemeMix Snp = WaveTheme.SniperNest;
    private static readonly ThemeMix Shd = WaveTheme.ShieldWall;
    private static readonly ThemeMix Gas = WaveTheme.GasAttack;
    private static readonly ThemeMix Air = WaveTheme.AirRaid;
    private static readonly ThemeMix Stl = WaveTheme.Stealth;
    private static readonly ThemeMix Hvy = WaveTheme.HeavyArmour;
    private static readonly ThemeMix Dog = WaveTheme.DogHunt;
    private static readonly ThemeMix Hrd = WaveTheme.Horde;
    private static readonly ThemeMix Sge = WaveTheme.Siege;
    private static readonly ThemeMix Cmd = WaveTheme.Command;
    private static readonly ThemeMix Dem = WaveTheme.Demolition;
    private static readonly ThemeMix Ngt = WaveTheme.NightRaid;
    private static readonly ThemeMix CA = WaveTheme.CombinedArms;
    private static readonly ThemeMix Drn = WaveTheme.DroneSwarm;

    /// <summary>
    /// Beats use one or two letters and themes two or three, so H is Hard and not Horde, and S is
    /// Spike and not Siege or Stealth. Inside ThemeMix, B means that struct's own second theme and
    /// not the Boss beat.
    /// </summary>
    private const WaveBeat N = Normal, H = Hard, S = Spike, Br = Breather, B = Boss, GL = GunLine;

    /// <summary>In the order of the columns.</summary>
    private static readonly string[] Maps =
        ["zirodidez", "redline", "dustline", "rimeyard", "chaffmoor", "nightweir", "stillcrane", "panefall", "emberloft", "kilnscar"];

    /// <summary>
    /// Cells follow the order of Maps, so a new map needs its name there and a cell at the same
    /// position in each row. Rows run in wave order without gaps, 78 in all, so wave 22 is at index
    /// 0 and wave 99 at index 77. Waves up to 60 have one theme. From 61 to 94 they have two,
    /// except 70, 75 and 90, which have one, as does 95. Waves 96 to 99 have three. Keep the number
    /// of themes equal across a row. The theme written first in a cell becomes the first theme of
    /// the wave.
    /// </summary>
    private static readonly Planned[] Plan =
    [
        //   beat zirodidez  redline  dustline  rimeyard  chaffmoor  nightweir  stillcrane  panefall  emberloft  kilnscar
        new(22, N,  Blz,       Gas,     Blz,      Gas,      Shd,       Shd,       Dog,        Snp,      Dog,       Hvy),
        new(23, H,  Snp,       Snp,     Shd,      CA,       Ngt,       Dog,       Sge,        Shd,      Snp,       Dog),
        new(24, Br, Shd,       Dog,     Dog,      Air,      Dog,       Blz,       Blz,        Hrd,      Gas,       Gas),
        new(25, B,  Gas,       Blz,     Hrd,      Gas,      Blz,       Ngt,       Hrd,        Air,      Stl,       Blz),
        new(26, Br, Air,       Shd,     Ngt,      Dog,      Hvy,       Hvy,       Hvy,        Hvy,      Shd,       Snp),
        new(27, N,  Stl,       CA,      CA,       Stl,      CA,        CA,        Stl,        Dog,      Blz,       Shd),
        new(28, H,  Hvy,       Hvy,     Stl,      Ngt,      Stl,       Snp,       Shd,        Gas,      Ngt,       Ngt),
        new(29, S,  Dog,       Stl,     Snp,      Blz,      Snp,       Ngt,       Snp,        Ngt,      Stl,       Stl),
        new(30, N,  Hrd,       Hrd,     Blz,      Shd,      Blz,       Air,       CA,         Stl,      Air,       Blz),
        new(31, N,  Sge,       Sge,     Sge,      Sge,      Sge,       Sge,       Sge,        Sge,      Sge,       Sge),
        new(32, H,  Cmd,       Cmd,     Cmd,      Cmd,      Cmd,       Cmd,       Cmd,        Cmd,      Cmd,       Cmd),
        new(33, S,  Dem,       Dem,     Dem,      Dem,      Dem,       Dem,       Dem,        Dem,      Dem,       Dem),
        new(34, Br, Ngt,       Dog,     Dog,      Dog,      Shd,       Blz,       Gas,        Shd,      Snp,       CA),
        new(35, N,  CA,        Ngt,     Ngt,      CA,       Air,       CA,        Blz,        Air,      Blz,       Gas),
        new(36, N,  Blz,       Hvy,     Shd,      Hvy,      Dog,       Shd,       Dog,        Blz,      Dog,       Shd),
        new(37, H,  Snp,       Gas,     Gas,      Snp,      Gas,       Dog,       Snp,        Hvy,      Hvy,       Snp),
        new(38, S,  Shd,       Shd,     Hvy,      Shd,      Hvy,       Hvy,       Ngt,        Snp,      CA,        Dog),
        new(39, Br, Gas,       Sge,     Sge,      Gas,      Ngt,       Sge,       CA,         Sge,      Shd,       Sge),
        new(40, N,  Air,       CA,      Blz,      Air,      Blz,       Air,       Cmd,        Gas,      Air,       Air),
        new(41, N,  Stl,       Stl,     Stl,      Stl,      Stl,       Stl,       Stl,        Stl,      Stl,       Stl),
        new(42, H,  Hvy,       Cmd,     Cmd,      Drn,      Drn,       Dem,       Drn,        Dog,      Drn,       Dem),
        new(43, S,  Dog,       Air,     Drn,      Dem,      Shd,       Drn,       Air,        CA,       Cmd,       Drn),
        new(44, Br, Hrd,       Hrd,     Hrd,      Hrd,      Hrd,       Hrd,       Hrd,        Hrd,      Hrd,       Hrd),
        new(45, N,  Sge,       Gas,     Ngt,      Ngt,      CA,        CA,        Blz,        Blz,      Sge,       Gas),
        new(46, N,  Cmd,       Hvy,     Shd,      Shd,      Cmd,       Dog,       Snp,        Snp,      Hvy,       Shd),
        new(47, H,  Dem,       Snp,     Air,      Cmd,      Sge,       Cmd,       Dog,        Ngt,      Snp,       Snp),
        new(48, S,  Ngt,       Blz,     Hvy,      Hvy,      Snp,       Gas,       Ngt,        Hvy,      Dog,       Hvy),
        new(49, Br, CA,        Dog,     Snp,      Snp,      Blz,       Snp,       Shd,        Gas,      Shd,       Cmd),
        new(50, B,  Blz,       Hrd,     Blz,      Sge,      Ngt,       Blz,       Blz,        Blz,      Cmd,       Ngt),
        new(51, N,  Snp,       Ngt,     Dem,      Dog,      Hvy,       Hvy,       Hvy,        Dog,      Blz,       Blz),
        new(52, H,  Shd,       Drn,     Hrd,      Hrd,      Air,       Hrd,       Hrd,        Drn,      Hrd,       Hrd),
        new(53, S,  Gas,       Hrd,     Gas,      Ngt,      Dog,       Shd,       Gas,        Air,      Ngt,       Dog),
        new(54, Br, Drn,       Shd,     Ngt,      Shd,      Hrd,       Ngt,       Dem,        Cmd,      Hvy,       Gas),
        new(55, N,  Stl,       CA,      Sge,      Stl,      Sge,       Sge,       CA,         CA,       CA,        Stl),
        new(56, N,  Hvy,       Snp,     Hvy,      Sge,      Snp,       Stl,       Cmd,        Shd,      Dem,       Hvy),
        new(57, H,  Dog,       Blz,     Snp,      Snp,      Blz,       Snp,       Shd,        Stl,      Sge,       Ngt),
        new(58, S,  Hrd,       Dem,     Dog,      Hvy,      Dem,       Air,       Blz,        Dem,      Gas,       Air),
        new(59, Br, Sge,       Ngt,     Blz,      Blz,      Gas,       Gas,       Hvy,        Blz,      Air,       Blz),
        new(60, N,  Cmd,       Blz,     Air,      Cmd,      Blz,       Stl,       Air,        Air,      CA,        Hrd),

        //   beat zirodidez  redline  dustline  rimeyard  chaffmoor  nightweir  stillcrane  panefall  emberloft  kilnscar
        new(61, N,  Dem+Ngt,   Hvy+Drn, Snp+Shd,  Shd+Hrd,  Shd+Dog,   Snp+Dog,   Snp+Hvy,    Hrd+Dog,  Stl+Blz,   Ngt+Dem),
        new(62, H,  Blz+CA,    Snp+Stl, Hrd+Ngt,  Air+Dog,  Dem+Cmd,   Hvy+Drn,   Ngt+Dog,    Cmd+Dem,  Snp+Air,   Shd+Snp),
        new(63, S,  Snp+Shd,   Dog+Ngt, Hvy+Dem,  Shd+Drn,  Dog+Hvy,   Stl+Hrd,   Snp+Cmd,    Dog+Drn,  Shd+Dem,   Air+Sge),
        new(64, Br, Gas+Air,   Cmd+CA,  Hrd+Cmd,  Ngt+CA,   Snp+CA,    Snp+Shd,   Hvy+CA,     Air+Hvy,  Cmd+Dog,   Shd+Dog),
        new(65, N,  Dem+Blz,   Blz+Gas, CA+Stl,   Dem+Dog,  Stl+Cmd,   Air+Ngt,   Air+Gas,    Blz+Dem,  Air+Ngt,   Stl+Blz),
        new(66, N,  Stl+Hvy,   Ngt+Air, Dem+Gas,  Shd+Stl,  Dog+Drn,   Blz+Shd,   Ngt+Snp,    Dog+Shd,  Blz+Dem,   Snp+Hrd),
        new(67, H,  Dog+Hrd,   Hrd+Sge, Hvy+Sge,  Air+Blz,  CA+Blz,    Dog+CA,    Dog+Stl,    Cmd+Gas,  Snp+Gas,   Shd+Ngt),
        new(68, N,  Sge+Cmd,   Shd+Ngt, Dog+CA,   Dog+Ngt,  Dog+Gas,   Blz+Ngt,   Dem+Shd,    Dog+Dem,  Stl+Hvy,   Gas+Dog),
        new(69, Br, Drn+Ngt,   Dem+CA,  Snp+Drn,  Dem+Snp,  Dem+Blz,   CA+Dem,    Dog+Air,    Blz+Ngt,  Dem+Dog,   Ngt+Hrd),
        new(70, GL, CA,        CA,      CA,       CA,       CA,        CA,        CA,         CA,       CA,        CA),
        new(71, Br, Snp+Gas,   Dem+Blz, Dog+Ngt,  Blz+Hrd,  Dog+Snp,   Ngt+Dem,   Snp+Dog,    Dog+Blz,  Blz+Snp,   Dog+Ngt),
        new(72, N,  Shd+Dog,   Air+Dog, Hrd+Blz,  CA+Dog,   CA+Dem,    Hrd+Snp,   Ngt+Air,    CA+Ngt,   Drn+CA,    Dem+Hrd),
        new(73, N,  Stl+Dem,   Blz+Hrd, Dog+Snp,  Drn+Dem,  Snp+Ngt,   Dem+Air,   Dog+Hrd,    Snp+Air,  Ngt+Snp,   Dog+CA),
        new(74, H,  Hvy+Dog,   Dog+Drn, Air+Dem,  Snp+Dog,  Drn+Hrd,   Hrd+Ngt,   Ngt+CA,     Ngt+Hrd,  Hrd+Dog,   Ngt+Blz),
        new(75, B,  Blz,       Dog,     Blz,      Blz,      Ngt,       Blz,       Stl,        Blz,      Dog,       Ngt),
        new(76, N,  Hrd+Sge,   Snp+Ngt, CA+Hrd,   Hrd+Snp,  Snp+Hrd,   Snp+Ngt,   Hrd+Dem,    Snp+Dem,  Ngt+Hrd,   Dog+Blz),
        new(77, H,  Cmd+Ngt,   Dog+CA,  Air+Ngt,  Ngt+Dem,  Ngt+Air,   Hrd+Dog,   Drn+Blz,    CA+Hrd,   Air+Dog,   Drn+Hrd),
        new(78, N,  Snp+CA,    Sge+Gas, Shd+Sge,  Blz+CA,   Sge+Shd,   Shd+Sge,   Sge+Cmd,    Shd+Sge,  Cmd+Stl,   Gas+Cmd),
        new(79, Br, Shd+Gas,   Cmd+Stl, Cmd+Gas,  Hvy+Sge,  Gas+Stl,   Gas+Cmd,   Shd+Stl,    Cmd+Stl,  Shd+Sge,   Stl+Shd),
        new(80, N,  Air+Ngt,   Air+Snp, Dog+Air,  Dog+Hrd,  Ngt+Hrd,   Snp+Dem,   Air+Snp,    Dog+CA,   Ngt+Blz,   Dog+Dem),
        new(81, N,  Stl+Dog,   Sge+Shd, Gas+Stl,  Snp+Ngt,  Hvy+Stl,   Hvy+Sge,   Shd+Sge,    Shd+Ngt,  Gas+Sge,   Gas+Sge),
        new(82, H,  Hvy+Dem,   Gas+Stl, Sge+Snp,  Shd+Sge,  Cmd+Gas,   Gas+Stl,   Gas+Dem,    Gas+Blz,  Hvy+Dog,   Cmd+Air),
        new(83, S,  Blz+Hrd,   Hvy+Dog, Stl+Hvy,  Gas+Dem,  Shd+Hrd,   Shd+Dog,   Sge+Hvy,    Hvy+Sge,  Gas+Cmd,   Gas+Blz),
        new(84, Br, Sge+Drn,   Cmd+Sge, Gas+Dog,  Stl+Hvy,  Sge+Dog,   Gas+Sge,   Gas+Drn,    Gas+Dem,  Shd+Ngt,   Hvy+Snp),
        new(85, N,  Snp+Cmd,   Shd+Dog, Stl+Shd,  Gas+Sge,  Hvy+Dem,   Shd+Stl,   Shd+Hrd,    Hvy+Stl,  Gas+Dem,   Dem+Sge),
        new(86, H,  Shd+CA,    Dem+Gas, Cmd+Dog,  Stl+Hrd,  Ngt+Cmd,   Gas+Air,   Gas+Cmd,    Gas+Hrd,  Hvy+Sge,   Shd+CA),
        new(87, S,  Gas+Stl,   Hvy+Blz, Stl+Sge,  Hvy+CA,   Shd+Snp,   Cmd+Blz,   Dem+Stl,    Shd+CA,   CA+Ngt,    Snp+Stl),
        new(88, Br, Air+Dog,   Snp+Dem, Hvy+Blz,  Ngt+Cmd,  Hrd+Sge,   Hvy+Dog,   Shd+Blz,    Drn+Snp,  Hvy+Hrd,   Hvy+Sge),
        new(89, H,  Blz+Hvy,   Shd+Hrd, Dog+Dem,  Dog+Sge,  Hvy+Air,   Snp+Stl,   Gas+Snp,    Ngt+Sge,  CA+Dog,    Cmd+Stl),
        new(90, GL, Hrd,       Hrd,     Hrd,      Hrd,      Hrd,       Hrd,       Hrd,        Hrd,      Hrd,       Hrd),
        new(91, N,  Sge+Dem,   Shd+Snp, Ngt+Shd,  Shd+Ngt,  Shd+Ngt,   Dog+Sge,   Hvy+Dog,    Hvy+Snp,  Shd+Snp,   Hvy+CA),
        new(92, H,  Snp+Ngt,   Gas+Hrd, Snp+CA,   Snp+Cmd,  Sge+Stl,   Hvy+Dem,   Ngt+Hrd,    Stl+Sge,  Sge+Hrd,   Snp+Drn),
        new(93, S,  Shd+Hrd,   Hvy+Snp, Shd+Drn,  Hvy+Dog,  Ngt+Gas,   CA+Cmd,    CA+Sge,     Shd+Snp,  Shd+Stl,   Dem+Hvy),
        new(94, N,  Dog+Ngt,   Stl+Ngt, Ngt+Blz,  Snp+Blz,  Blz+Stl,   Ngt+Drn,   Stl+Blz,    Stl+Dog,  Ngt+Drn,   Dog+Stl),
        new(95, Br, Stl,       Snp,     Gas,      Gas,      Gas,       Snp,       Gas,        Snp,      Stl,       Gas),

        //   beat zirodidez    redline      dustline     rimeyard     chaffmoor    nightweir    stillcrane   panefall     emberloft    kilnscar
        new(96, H,  Blz+Dog+Drn, Stl+Shd+Drn, Blz+Dem+Stl, Blz+Dog+Shd, Dog+Hrd+Cmd, Hrd+Shd+Dem, Shd+Snp+Drn, Dem+Shd+Stl, Dem+Sge+Cmd, Dem+Blz+Shd),
        new(97, S,  Hvy+Hrd+Air, Hrd+Air+Cmd, Hrd+Shd+Dog, Air+Cmd+Drn, Sge+Drn+Hvy, Stl+Sge+Cmd, Dog+Dem+Cmd, Cmd+Snp+Blz, Air+Blz+Hvy, Sge+Hrd+Cmd),
        new(98, H,  Snp+Sge+Stl, Hvy+Sge+Dem, Sge+Drn+Cmd, Hvy+Dem+Hrd, Blz+Air+Snp, Hvy+Snp+Blz, Hrd+Stl+Hvy, Hvy+Hrd+Drn, Snp+Stl+Dog, Hvy+Stl+Drn),
        new(99, S,  Shd+Dem+Cmd, Blz+Dog+Snp, Hvy+Snp+Air, Snp+Stl+Sge, Shd+Stl+Dem, Dog+Air+Drn, Air+Blz+Sge, Sge+Dog+Air, Shd+Hrd+Drn, Dog+Snp+Air),
    ];

    /// <summary>
    /// One slot per map, null until that map is first asked for. Its length comes from Maps, which
    /// must therefore be initialized earlier in the text.
    /// </summary>
    private static readonly WaveRow[]?[] Rows = new WaveRow[]?[Maps.Length];

    /// <summary>Maps that aren't planned here follow the first.</summary>
    public static bool HasOwn(string? mapId) => Array.IndexOf(Maps, mapId) > 0;

    /// <summary>
    /// Returns the whole plan of a map in wave order. Every caller for the same map gets the same
    /// cached array, and so do callers with unplanned maps, who share the first map's. Treat it as
    /// read-only: writing to an element would change the plan for later callers as well.
    /// </summary>
    public static WaveRow[] For(string? mapId)
    {
        // IndexOf gives -1 for an unknown or null id, and Max turns that into column 0. HasOwn
        // tests for an index above 0, so it is false both for such maps and for the first map
        // itself, although that one is in the table.
        var map = Math.Max(0, Array.IndexOf(Maps, mapId));
        // Built once per map and then reused. For "redline" the column is 1, so the first element
        // is wave 22 with the Normal beat and GasAttack as its only theme.
        return Rows[map] ??= Array.ConvertAll(Plan, planned => planned.On(map));
    }

    /// <summary>Up to three themes, joined by a plus sign.</summary>
    private readonly record struct ThemeMix(WaveTheme A, WaveTheme B = WaveTheme.None, WaveTheme C = WaveTheme.None)
    {
        /// <summary>
        /// Makes a mix of a single theme, with the other two slots left at None. The short names
        /// above are initialized through this conversion.
        /// </summary>
        public static implicit operator ThemeMix(WaveTheme theme) => new(theme);

        /// <summary>
        /// Fills the second slot if it is free, otherwise the third. Blz + Dog + Drn runs from left
        /// to right: Blz + Dog sets B to DogHunt, then + Drn finds B taken and sets C to
        /// DroneSwarm. Only the first theme of the right operand is read, so Blz + (Dog + Drn)
        /// would lose the drones, and a fourth term would overwrite the third. Write cells as plain
        /// sums of at most three names.
        /// </summary>
        public static ThemeMix operator +(ThemeMix mix, ThemeMix other) => mix.B == WaveTheme.None ? mix with { B = other.A } : mix with { C = other.A };
    }

    /// <summary>
    /// One line of the table. Because the cells are a params array, the compiler accepts a row with
    /// any number of them. A row that is too short fails only when On asks for a missing column,
    /// with an index error the first time For builds that map.
    /// </summary>
    private readonly struct Planned(int wave, WaveBeat beat, params ThemeMix[] maps)
    {
        /// <summary>
        /// Spreads the cell of one map into a WaveRow. For nightweir, column 5, wave 61 holds
        /// Snp+Dog and becomes the Normal beat with SniperNest, DogHunt and None. Unused slots stay
        /// None, which WaveRow leaves out of its Count and Themes.
        /// </summary>
        public WaveRow On(int map) => new(wave, beat, maps[map].A, maps[map].B, maps[map].C);
    }
}
