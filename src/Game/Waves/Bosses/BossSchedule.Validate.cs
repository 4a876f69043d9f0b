/*
 * Holds the plan against its rules and returns the faults as text, none if it keeps them. The text
 * is parsed afresh, so a draft can be tested without touching the plan in use. After the checks on
 * waves and map names, ValidateMap goes through the maps in order and notes in one Appearances who
 * came where. ValidateRoles then judges what only the whole plan can show: how often a boss comes,
 * where he is first met, and who may stand in for him.
 */
using System.Globalization;

namespace Quellor;

// The plan may be rewritten freely within these rules.
public static partial class BossSchedule
{
    private const int Waves = 4;

    /// <summary>Maps before this one have one boss a wave, each only once.</summary>
    private const int SharedFromMap = 4;

    private const float LeastStagger = 20f, MostStagger = 30f;

    /// <summary>One line for each rule that the plan breaks.</summary>
    /// <param name="checkpoints">Waves at which a run may begin; no boss meets a fresh squad.</param>
    public static List<string> Validate(int[]? checkpoints = null) => Validate(Table, checkpoints);

    internal static List<string> Validate(string text, int[]? checkpoints)
    {
        var plan = Parse(text);
        // Begins with what the parser couldn't read, so a dropped row shows up here and again in
        // the count of maps below.
        var faults = new List<string>(plan.errors);
        if (plan.waves.Length != Waves) faults.Add(Say($"@waves: {plan.waves.Length} waves, {Waves} expected"));
        if (plan.staggerMin < LeastStagger || plan.staggerMax > MostStagger || plan.staggerMin > plan.staggerMax) faults.Add("@stagger outside 20-30 s");
        if (plan.maps.Count != MapCatalog.All.Length) faults.Add(Say($"{plan.maps.Count} map rows, {MapCatalog.All.Length} maps"));
        // Order matters as well as the names, since the index decides which maps are early. The
        // smaller count keeps the loop inside both lists.
        for (var i = 0; i < Math.Min(plan.maps.Count, MapCatalog.All.Length); i++)
            if (plan.maps[i] != MapCatalog.All[i].id) faults.Add(Say($"row {i} is {plan.maps[i]}, the catalog says {MapCatalog.All[i].id}"));
        foreach (var wave in plan.waves)
        {
            if (LateSquads.GunCrewWave(wave)) faults.Add(Say($"wave {wave} belongs to the gun crew"));
            // Without a list of checkpoints this rule is skipped.
            if (checkpoints?.Contains(wave) == true) faults.Add(Say($"wave {wave} is a checkpoint start"));
        }

        var met = new Appearances();
        for (var map = 0; map < plan.maps.Count; map++) ValidateMap(plan, map, met, faults);
        // The set holds each role once, so 4 maps with 4 waves need 16 different bosses. A
        // repeated one leaves it short.
        if (plan.maps.Count >= SharedFromMap && met.Early.Count != SharedFromMap * Waves) faults.Add(Say($"maps 1-4 have {met.Early.Count} different bosses, 16 expected"));
        ValidateRoles(plan, met, faults);
        return faults;
    }

    /// <summary>Who was met where so far.</summary>
    private sealed class Appearances
    {
        public readonly HashSet<EnemyRole> Early = [];
        /// <summary>
        /// Number of cells on the later maps, by role.
        /// </summary>
        public readonly Dictionary<EnemyRole, int> Late = [];
        /// <summary>
        /// Index of the first map with this role. It is right only if the maps are visited in
        /// order, because later ones don't overwrite it.
        /// </summary>
        public readonly Dictionary<EnemyRole, int> FirstMap = [];
        /// <summary>
        /// From the sorted names of a shared wave to the place where they first came together.
        /// </summary>
        public readonly Dictionary<string, string> Combos = [];
    }

    private static void ValidateMap(Plan plan, int map, Appearances met, List<string> faults)
    {
        var id = plan.maps[map];
        var early = map < SharedFromMap;
        var helicopters = 0;
        for (var i = 0; i < plan.waves.Length; i++)
        {
            var cell = plan.rows[id][i];
            var where = Say($"{id} wave {plan.waves[i]}");
            if (cell.Length == 0) faults.Add($"{where}: no boss");
            if (early && cell.Length != 1) faults.Add($"{where}: maps 1-4 have one boss a wave");
            var bodies = 0;
            for (var j = 0; j < cell.Length; j++)
            {
                var role = cell[j];
                // IndexOf finds the first place of the role, so it is below j only for a
                // repetition.
                if (Array.IndexOf(cell, role) < j) faults.Add($"{where}: {role} twice");
                bodies += cell.Length == 1 ? (BossDefs.For(role)?.escortCount ?? plan.Team(role)) + 1 : plan.ComboBodies(role);
                if (!early) met.Late[role] = met.Late.GetValueOrDefault(role) + 1;
                else if (!met.Early.Add(role)) faults.Add($"{where}: {role} again on maps 1-4");
                met.FirstMap.TryAdd(role, map);
                if (role >= Bosses2.FirstRole && !plan.fallback.ContainsKey(role)) faults.Add($"{role}: no @fallback");
            }

            var flying = cell.Count(plan.heli.Contains);
            // Added up over the waves of the map, for the limit on early maps at the end.
            helicopters += flying;
            if (flying >= 2) faults.Add($"{where}: two helicopters");
            if (flying >= 1 && plan.noHeli.Contains(id)) faults.Add($"{where}: a helicopter boss on {id}");
            if (bodies > plan.maxBodies) faults.Add(Say($"{where}: {bodies} bodies (cap {plan.maxBodies})"));
            if (cell.Length < 2) continue;
            // Sorted, so that the same bosses in another order, or with another lead, count as the
            // same combo.
            var combo = string.Join('+', cell.Select(role => role.ToString()).Order(StringComparer.Ordinal));
            if (!met.Combos.TryAdd(combo, where)) faults.Add($"{where}: the same combo as {met.Combos[combo]}");
        }

        if (early && helicopters >= 2) faults.Add($"{id}: two helicopters on one of maps 1-4");
    }

    private static void ValidateRoles(Plan plan, Appearances met, List<string> faults)
    {
        foreach (var (role, count) in met.Late)
            if (count is < 2 or > 5 && !plan.once.Contains(role)) faults.Add(Say($"{role}: {count} appearances on maps 5-10 (2-5)"));
        foreach (var role in plan.once)
        {
            // The count is bound only if it isn't 1. It is 0 for a boss who doesn't come on the
            // later maps; early ones aren't counted.
            if (met.Late.GetValueOrDefault(role) is not 1 and var count) faults.Add(Say($"{role}: {count} appearances, exactly one expected"));
            if (plan.maps.Count > 0 && !plan.rows[plan.maps[^1]][^1].Contains(role)) faults.Add($"{role}: must come on the last map's last wave");
        }

        foreach (var (role, map) in plan.debut)
        {
            // The three tests build on each other, so a debut gets at most one fault.
            if (!plan.maps.Contains(map)) faults.Add($"@debut: unknown map {map}");
            else if (!met.FirstMap.TryGetValue(role, out var first)) faults.Add($"{role}: never comes");
            else if (plan.maps[first] != map) faults.Add($"{role}: first seen on {plan.maps[first]}, debut is {map}");
        }

        // A substitute must come from the first roster, or he could need one himself.
        foreach (var substitute in plan.fallback.Values)
            if (substitute >= Bosses2.FirstRole) faults.Add($"@fallback: {substitute} may be missing, too");
    }

    /// <summary>
    /// For texts with numbers, which then read the same in every culture.
    /// </summary>
    private static string Say(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
