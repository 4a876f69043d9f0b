/*
 * Keeps the boss plan as text and reads it into a Plan, which the rest of BossSchedule asks
 * through Current. Parse goes line by line: settings fill the lists and numbers, and map rows
 * become arrays of roles, one for each wave. The settings must name the waves before the first
 * row, because a row is accepted only if it has as many cells as there are waves. Problems are
 * collected in errors and don't stop the reading; Validate reports them. HashInput takes the raw
 * text, not the parsed plan.
 */
using System.Globalization;

namespace Quellor;

// The plan as designers write it, and how it is read.
public static partial class BossSchedule
{
    /// <summary>
    /// Part of HashInput, so a new number changes the hash even if the text stays the same.
    /// </summary>
    public const int Version = 1;

    /// <summary>Answers for maps that the plan doesn't know.</summary>
    public const string DefaultMap = "zirodidez";

    /// <summary>Settings begin with an at sign; below them a row for each map, with a cell for each boss wave. The first of a cell leads.</summary>
    private const string Table = """

        @waves 25 50 75 100
        @stagger 20 30
        @maxbodies 6
        @team GunTrio=2 ShadowCell=2 MercMedic=1 ShotgunTwins=1
        @comboescort Warlord=2 Houndmaster=2
        @heli AttackHelicopter DoorGunChopper RocketHeli
        @noheli panefall
        @debut SignalJammerBoss=chaffmoor RocketHeli=stillcrane Warlord=kilnscar
        @once Warlord
        @fallback PlagueDoctor=FlameJuggernaut SiegeShield=MercenaryCaptain ShadowCell=GunTrio MercMedic=MercenaryCaptain MinigunBrute=MercenaryCaptain ShotgunTwins=DemolitionChief DroneOperator=SniperAce AttackHelicopter=Warlord DoorGunChopper=DemolitionChief RocketHeli=SniperAce SignalJammerBoss=SniperAce MortarCommander=DemolitionChief
        zirodidez  | SniperAce | SiegeShield | DemolitionChief | MercenaryCaptain
        redline    | DroneOperator | ShotgunTwins | MinigunBrute | AttackHelicopter
        dustline   | GunTrio | MortarCommander | DoorGunChopper | FlameJuggernaut
        rimeyard   | MercMedic | Houndmaster | PlagueDoctor | ShadowCell
        chaffmoor  | SignalJammerBoss | PlagueDoctor + Houndmaster | MortarCommander + ShotgunTwins | FlameJuggernaut + MercenaryCaptain
        nightweir  | SniperAce + DroneOperator | ShadowCell + SignalJammerBoss | MinigunBrute + SiegeShield | AttackHelicopter + Houndmaster + DemolitionChief
        stillcrane | RocketHeli | SiegeShield + PlagueDoctor | MercMedic + MinigunBrute + MortarCommander | DoorGunChopper + FlameJuggernaut + ShotgunTwins
        panefall   | PlagueDoctor + ShotgunTwins | DroneOperator + SignalJammerBoss + SniperAce | FlameJuggernaut + MinigunBrute + MercenaryCaptain | DemolitionChief + SiegeShield + Houndmaster
        emberloft  | GunTrio + DroneOperator + ShotgunTwins | ShadowCell + MortarCommander + PlagueDoctor | RocketHeli + SiegeShield + MercMedic + SignalJammerBoss | AttackHelicopter + MinigunBrute + Houndmaster + DemolitionChief
        kilnscar   | GunTrio + MortarCommander + FlameJuggernaut | DoorGunChopper + SignalJammerBoss + PlagueDoctor + SniperAce | MinigunBrute + ShotgunTwins + DroneOperator + SiegeShield | Warlord + RocketHeli + MercMedic

        """;

    private static readonly char[] Spaces = [' ', '\t'];

    private static Plan? _plan;

    /// <summary>
    /// Parsed at first use and then kept. Callers share this one object, so changing its lists
    /// would change the schedule for the whole run.
    /// </summary>
    internal static Plan Current => _plan ??= Parse(Table);

    /// <summary>Two peers that play together must have the same.</summary>
    public static uint HashValue => StableHash.Of(HashInput);

    /// <summary>
    /// Carriage returns are dropped so that line endings don't make two equal plans differ. Other
    /// edits count, even a space.
    /// </summary>
    internal static string HashInput => $"{Version}|{Table.Replace("\r", "")}|{WaveThemes.ScheduleStamp}";

    /// <summary>What the text says. A line that can't be read is noted in <see cref="errors"/> and left out.</summary>
    internal sealed class Plan
    {
        /// <summary>
        /// The position of a wave here is also the position of its cell in each row.
        /// </summary>
        public int[] waves = [];

        /// <summary>Seconds between two bosses of one wave.</summary>
        public float staggerMin = 20f;

        public float staggerMax = 30f;

        /// <summary>Most bosses, teammates and escorts at once.</summary>
        public int maxBodies = 6;

        /// <summary>Who always comes with a boss, and whom he keeps when he shares his wave.</summary>
        public readonly Dictionary<EnemyRole, int> team = [];

        /// <summary>
        /// Men besides the teammates in a shared wave. Whoever isn't listed brings none, whatever
        /// his own escort is when he comes alone.
        /// </summary>
        public readonly Dictionary<EnemyRole, int> comboEscort = [];
        public readonly HashSet<EnemyRole> heli = [];
        public readonly HashSet<string> noHeli = [];

        /// <summary>The map on which a boss is first met.</summary>
        public readonly Dictionary<EnemyRole, string> debut = [];

        /// <summary>Come exactly once on the later maps: at the very end.</summary>
        public readonly HashSet<EnemyRole> once = [];

        /// <summary>Who comes instead of a boss that isn't there.</summary>
        public readonly Dictionary<EnemyRole, EnemyRole> fallback = [];

        /// <summary>
        /// The accepted rows in the order of the text. Validation goes by this order to tell early
        /// maps from late ones.
        /// </summary>
        public readonly List<string> maps = [];
        /// <summary>
        /// By map, then by index of the wave, then by place in the cell, lead first.
        /// </summary>
        public readonly Dictionary<string, EnemyRole[][]> rows = [];
        public readonly List<string> errors = [];

        /// <summary>
        /// Gives -1 for a wave without bosses. With waves 25 50 75 100, wave 75 gives 2.
        /// </summary>
        public int WaveIndex(int wave) => Array.IndexOf(waves, wave);

        public int Team(EnemyRole role) => team.GetValueOrDefault(role);

        /// <summary>Bodies of a boss who shares his wave.</summary>
        public int ComboBodies(EnemyRole role) => Team(role) + comboEscort.GetValueOrDefault(role) + 1;
    }

    internal static Plan Parse(string text)
    {
        var plan = new Plan();
        foreach (var raw in text.Split('\n'))
        {
            // Trimming also takes off a carriage return that the split leaves behind.
            var line = raw.Trim();
            if (line.StartsWith('@')) ParseSetting(plan, line);
            else if (line.Length > 0) ParseRow(plan, line);
        }

        return plan;
    }

    private static void ParseSetting(Plan plan, string line)
    {
        var parts = line.Split(Spaces, StringSplitOptions.RemoveEmptyEntries);
        // There is a first part in any case, since the line begins with an at sign.
        var (keyword, said) = (parts[0], parts[1..]);
        switch (keyword)
        {
            case "@waves":
                plan.waves = Array.ConvertAll(said, word =>
                {
                    // A word that is no number is noted but stays in the list as 0, so the waves
                    // after it keep their columns: "25 x 75" gives 25, 0, 75.
                    if (!TryInt(word, out var wave)) plan.errors.Add($"@waves: {word}");
                    return wave;
                });
                break;
            case "@stagger":
                // The count is tested first, so a wrong one leaves the defaults. A number that
                // can't be read has already put 0 into its field.
                if (said.Length != 2 || !TryFloat(said[0], out plan.staggerMin) || !TryFloat(said[1], out plan.staggerMax)) plan.errors.Add("@stagger needs two numbers");
                break;
            case "@maxbodies":
                if (said.Length != 1 || !TryInt(said[0], out plan.maxBodies)) plan.errors.Add("@maxbodies needs a number");
                break;
            case "@team":
                // The lambda's types are spelled out because it has an out parameter; they also
                // tell Pairs that the values are whole numbers.
                Pairs(plan, keyword, said, (string word, out int count) => TryInt(word, out count), plan.team);
                break;
            case "@comboescort":
                Pairs(plan, keyword, said, (string word, out int count) => TryInt(word, out count), plan.comboEscort);
                break;
            case "@heli":
                plan.heli.UnionWith(Roles(plan, said));
                break;
            case "@noheli":
                plan.noHeli.UnionWith(said);
                break;
            case "@debut":
                // Takes any word as a map. Whether there is such a map is asked in ValidateRoles.
                Pairs(plan, keyword, said, (string word, out string map) => (map = word) is not null, plan.debut);
                break;
            case "@once":
                plan.once.UnionWith(Roles(plan, said));
                break;
            case "@fallback":
                // An unknown substitute is noted twice, by TryRole as a role and by Pairs as a
                // setting.
                Pairs(plan, keyword, said, (string word, out EnemyRole role) => TryRole(plan, word, out role), plan.fallback);
                break;
            default:
                plan.errors.Add($"unknown setting {keyword}");
                break;
        }
    }

    private static void ParseRow(Plan plan, string line)
    {
        var cells = line.Split('|');
        var map = cells[0].Trim();
        // The first row of a map stands; a second is noted and not read.
        if (plan.rows.ContainsKey(map)) plan.errors.Add($"{map}: two rows");
        else if (cells.Length - 1 != plan.waves.Length) plan.errors.Add(string.Create(CultureInfo.InvariantCulture, $"{map}: {cells.Length - 1} cells, {plan.waves.Length} waves"));
        else
        {
            // The name of the map is cell 0, so the waves start at cell 1. "A + B" gives two roles
            // with A in the lead. An empty cell is noted as an unknown role and becomes an empty
            // array, which keeps the later cells in their columns.
            plan.rows[map] = Array.ConvertAll(cells[1..], cell => Roles(plan, cell.Split('+', StringSplitOptions.TrimEntries)));
            plan.maps.Add(map);
        }
    }

    private delegate bool Reader<T>(string word, out T value);

    /// <summary>Reads settings of the form Role=value.</summary>
    private static void Pairs<T>(Plan plan, string keyword, string[] said, Reader<T> read, Dictionary<EnemyRole, T> into)
    {
        foreach (var word in said)
        {
            // There must be exactly one equals sign, so "A=1=2" is refused. If a role is named
            // twice, the later value wins.
            if (word.Split('=') is [var name, var rest] && TryRole(plan, name, out var role) && read(rest, out var value)) into[role] = value;
            else plan.errors.Add($"{keyword}: {word}");
        }
    }

    /// <summary>
    /// Names that aren't roles are noted by TryRole and skipped; the others keep their order.
    /// </summary>
    private static EnemyRole[] Roles(Plan plan, string[] names)
    {
        var roles = new List<EnemyRole>(names.Length);
        foreach (var name in names)
            if (TryRole(plan, name, out var role)) roles.Add(role);
        return [.. roles];
    }

    private static bool TryRole(Plan plan, string name, out EnemyRole role)
    {
        role = default;
        // Enum.TryParse alone would also take numbers and lists with commas. The letter test and
        // the comparison with the enum's own name leave just one name, spelled exactly.
        if (name.Length > 0 && char.IsLetter(name[0]) && Enum.TryParse(name, out role) && Enum.GetName(role) == name) return true;
        plan.errors.Add($"unknown role '{name}'");
        // TryParse may have set a value that the name test then refused, such as one made from a
        // list.
        role = default;
        return false;
    }

    /// <summary>
    /// No spaces or thousands separators are allowed, and the machine's language plays no part. On
    /// failure the value is 0.
    /// </summary>
    private static bool TryInt(string text, out int value) => int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out value);

    private static bool TryFloat(string text, out float value) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
}
