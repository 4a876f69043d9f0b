/*
 * Turns gunship groups into groups of one with a variant each, following a string with one letter
 * per gunship. Plan keeps these strings in Plans by map and tier. To make them, Build reads all
 * waves, then goes through them in order: Candidates lists the mixes, Pool narrows them by what
 * flew before and what must come next, and Cheapest picks one. The random numbers are seeded from
 * the key, so the same waves give the same plan.
 */
namespace Quellor;

/// <summary>
/// Which aircraft fill the places of gunships: K has a minigun, R rockets, M riflemen in its doors. A map's hundred waves are planned together,
/// so that each kind has its debut, no mix comes twice in a row, and boss waves stay plain.
/// </summary>
public static partial class AirMix
{
    private const int RocketDebut = 15;
    private const int MilitiaDebut = 21;
    private const int RepeatWindow = 8;
    private const int ManyMarksmen = 3;
    private const double TieBreak = 0.12;
    private const float ShareK = 0.4f, ShareR = 0.35f, ShareM = 0.25f;

    private static readonly Dictionary<string, string?[]> Plans = [];
    /// <summary>
    /// Makes Apply return waves untouched while Plan builds. Otherwise it would ask for the plan
    /// that isn't in Plans yet, and so start another build.
    /// </summary>
    private static bool _building;

    private static string Key => string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{MapCatalog.Current?.id ?? "none"}|{MapCatalog.Tier}");

    /// <summary>What a wave's gunships are asked for.</summary>
    private readonly record struct Slot(int slots, bool boss, int marksmen)
    {
        public static Slot Of(WaveDef def) => new(
            Count(def, EnemyRole.Kite), BossDefs.HasBoss(def), Count(def, EnemyRole.Marksman));

        private static int Count(WaveDef def, EnemyRole role) => def.Groups.Sum(group => group.role == role ? Math.Max(0, group.count) : 0);
    }

    /// <summary>Gives each gunship of a wave its kind.</summary>
    public static WaveDef Apply(int wave, WaveDef def)
    {
        if (_building || wave is < 1 or > ClimbTuning.FinalWave || Slot.Of(def).slots is var slots && slots == 0) return def;
        // A mix of another length would run out of letters or leave some over, so such a wave
        // keeps its groups.
        if (Plan()[wave] is not { } mix || mix.Length != slots || mix.All(letter => letter == 'K')) return def;
        var next = 0;
        return def with { pushes = Array.ConvertAll(def.pushes, push => push with { groups = [.. push.groups.SelectMany(Split)] }) };

        // Each push is spread at once and in order, so next walks through the mix: with KRM, a
        // group of two and then a group of one become None, RocketKite and Militia.
        IEnumerable<GroupDef> Split(GroupDef group) => group is { role: EnemyRole.Kite, count: > 0 }
            ? Enumerable.Range(0, group.count).Select(_ => group with { count = 1, variant = VariantOf(mix[next++]) })
            : [group];
    }

    /// <summary>Index = wave; null where nothing flies. It asks for all waves, which come as they are before this pass.</summary>
    internal static string?[] Plan()
    {
        if (Plans.TryGetValue(Key, out var known)) return known;
        _building = true;
        try
        {
            return Plans[Key] = Build(Key);
        }
        finally
        {
            // Also after an exception, or Apply would go on returning waves unchanged.
            _building = false;
        }
    }

    /// <summary>A hundred waves take a while to build, so it isn't left to the first break that needs them.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Plan());

    [LoadHook(LoadPhase.StaticReset)]
    internal static void Reset() => Plans.Clear();

    private static EnemyVariant VariantOf(char letter) => letter switch { 'R' => EnemyVariant.RocketKite, 'M' => EnemyVariant.Militia, _ => EnemyVariant.None };

    internal static int Seed(string key) => (int)(StableHash.Of(key) & int.MaxValue);

    private static bool SetPiece(int wave, Slot slot) => wave is RocketDebut or MilitiaDebut or ClimbTuning.FinalWave || slot is { boss: false, slots: > 2 };

    /// <summary>
    /// The one mix that a wave must have, or null if there is a choice. Build also asks for that of
    /// the next wave with gunships, so that the wave before it can avoid the same mix.
    /// </summary>
    private static string? Fixed(int wave, Slot slot) => (wave, slot.slots) switch
    {
        (RocketDebut, 2) => "KR",
        (MilitiaDebut or ClimbTuning.FinalWave, 3) => "KRM",
        (not ClimbTuning.FinalWave, > 0) when slot.boss => new string('K', slot.slots),
        _ => null,
    };

    private static string?[] Build(string key)
    {
        var waves = new Slot[ClimbTuning.FinalWave + 1];
        for (var wave = 1; wave < waves.Length; wave++) waves[wave] = Slot.Of(WaveDefinitions.Get(wave));
        var chance = new Random(Seed(key));
        var plan = new string?[waves.Length];
        var flown = new int[3];
        string? previous = null;
        for (var wave = 1; wave < waves.Length; wave++)
        {
            if (waves[wave].slots == 0) continue;
            // In the last wave the search starts at the array's length, which is allowed and finds
            // nothing.
            var following = Array.FindIndex(waves, wave + 1, slot => slot.slots > 0);
            var nextFixed = following < 0 ? null : Fixed(following, waves[following]);
            previous = plan[wave] = Cheapest(Pool(wave, waves[wave], plan, previous, nextFixed), wave, flown, chance);
            if (wave >= MilitiaDebut) Add(flown, previous);
        }

        return plan;
    }

    /// <summary>
    /// Goes from the strictest rule to the loosest and stops at the first that leaves a mix. The
    /// result is never empty, which Cheapest relies on when it reads pool[0].
    /// </summary>
    private static List<string> Pool(int wave, Slot slot, string?[] plan, string? previous, string? nextFixed)
    {
        var (candidates, spare) = Candidates(wave, slot);
        if (wave >= RocketDebut && Fixed(wave, slot) is { } only) candidates = [only];
        if (candidates.Count == 0) candidates = [new string('K', slot.slots)];

        bool Fresh(string mix) => mix != previous && mix != nextFixed;
        bool Calm(string mix) => Fresh(mix) && !(mix.Contains('M') && previous?.Contains('M') == true);
        // Wave 30 looks back at waves 22 to 29. A single gunship has only the mixes K, R and M,
        // too few for such a window.
        bool New(string mix) => Calm(mix) && (slot.slots == 1 || !plan[Math.Max(1, wave - RepeatWindow)..wave].Contains(mix));
        foreach (var rule in (ReadOnlySpan<Predicate<string>>)[New, Calm, Fresh])
            if (candidates.FindAll(rule) is { Count: > 0 } pool) return pool;
        return spare.FindAll(Fresh) is { Count: > 0 } others ? others : candidates;
    }

    /// <summary>All mixes that a wave may have; where many snipers wait already, those with riflemen are only a way out.</summary>
    private static (List<string> candidates, List<string> spare) Candidates(int wave, Slot slot)
    {
        var militiaAllowed = wave >= MilitiaDebut && (!slot.boss || wave == ClimbTuning.FinalWave);
        var militiaDue = wave == MilitiaDebut || (militiaAllowed && (slot.slots >= 4 || wave == ClimbTuning.FinalWave));
        var (candidates, spare) = (new List<string>(), new List<string>());
        for (var rockets = 0; rockets <= Math.Min(2, slot.slots); rockets++)
            for (var militia = 0; militia <= Math.Min(1, slot.slots - rockets); militia++)
            {
                var plain = slot.slots - rockets - militia;
                var mix = new string('K', plain) + new string('R', rockets) + new string('M', militia);
                if (wave < RocketDebut ? rockets + militia > 0 : militia > 0 && !militiaAllowed) continue;
                // Wave 30 with three gunships, no boss and two marksmen may have KKR, KRM or KRR:
                // a set piece needs both K and R, which rules out KKK, KKM and RRM.
                if (militia > 0 && slot.marksmen >= ManyMarksmen) spare.Add(mix);
                else if (wave < RocketDebut || ((!SetPiece(wave, slot) || (rockets > 0 && plain > 0)) && (!militiaDue || militia == 1) && (wave != RocketDebut || rockets == 1)))
                    candidates.Add(mix);
            }

        return (candidates, spare);
    }

    /// <summary>The mix that brings the kinds flown so far closest to their shares.</summary>
    private static string Cheapest(List<string> pool, int wave, int[] flown, Random chance)
    {
        var (best, least) = (pool[0], double.MaxValue);
        foreach (var mix in pool)
        {
            // One draw for each mix, so a pool of another size shifts the picks of later waves,
            // too. Before MilitiaDebut the draw alone decides.
            var score = chance.NextDouble() * TieBreak;
            if (wave >= MilitiaDebut)
            {
                int[] then = [.. flown];
                Add(then, mix);
                var all = (float)Math.Max(1, then.Sum());
                // After 4 K, 3 R and 2 M, another K scores 0.1 + 0.05 + 0.05 = 0.2, an R or an M
                // 0.1; the draw decides between those two.
                score += Math.Abs(then[0] / all - ShareK) + Math.Abs(then[1] / all - ShareR) + Math.Abs(then[2] / all - ShareM);
            }

            if (score < least) (best, least) = (mix, score);
        }

        return best;
    }

    /// <summary>
    /// Counts in place, in the order K, R, M that Cheapest expects. Another letter would give index
    /// -1 and throw.
    /// </summary>
    private static void Add(int[] flown, string mix)
    {
        foreach (var letter in mix) flown["KRM".IndexOf(letter)]++;
    }
}
