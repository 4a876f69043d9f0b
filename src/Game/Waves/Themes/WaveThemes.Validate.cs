/*
 * Checks the plan of themed waves and collects a line of text for each broken rule, so an empty
 * list means that none was found. Validate hands each map's rows to ValidateOrder, which judges
 * them as a sequence, and compares them with the plan for a null map id. ValidateWave then looks
 * at single waves through Row, which reads the current map's plan, so that part of the result
 * depends on which map is current.
 */
using System.Globalization;

namespace Quellor;

// The plan may be rewritten freely within these rules: new things have their day, and nothing comes back too soon.
public static partial class WaveThemes
{
    private const int MixedFrom = 60;
    /// <summary>
    /// Counts for single-theme waves below MixedFrom: a theme alone on wave 34 may stand alone
    /// again on 42 at the earliest, as 41 - 34 = 7 is still too soon.
    /// </summary>
    private const int ThemeRest = 7;
    private const int DroneSwarms = 4;

    private static readonly (int wave, WaveTheme theme)[] Debuts =
    [
        (31, WaveTheme.Siege), (32, WaveTheme.Command), (33, WaveTheme.Demolition), (41, WaveTheme.Stealth), (44, WaveTheme.Horde),
    ];

    /// <summary>One line for each rule that a map's plan or the current map's waves break.</summary>
    public static List<string> Validate()
    {
        var faults = new List<string>();
        var common = SequenceFor(null);
        foreach (var map in MapCatalog.All)
        {
            var rows = SequenceFor(map.id);
            ValidateOrder(map.id, rows, faults);
            for (var i = 0; i < rows.Length; i++)
                if (rows[i].beat != common[i].beat || rows[i].Count != common[i].Count)
                    faults.Add(Say($"{map.id} wave {rows[i].wave}: beat / theme count differ from Zirodidez (the budgets must match)"));
        }

        for (var wave = FirstThemed; wave <= LastThemed; wave++) ValidateWave(wave, faults);
        foreach (var theme in Themes)
        {
            if (theme.name.Length == 0 || theme.threat.Length == 0 || theme.counter.Length == 0) faults.Add($"theme {theme.id}: name / threat / counter");
            if (theme.kit.Length == 0) faults.Add($"theme {theme.id}: no kit");
        }

        return faults;
    }

    internal static void ValidateOrder(string id, WaveRow[] rows, List<string> faults)
    {
        // A wrong row count ends the check here, because the debut check at the end indexes rows
        // by wave and relies on all 78 being there.
        if (rows.Length != LastThemed - FirstThemed + 1)
        {
            faults.Add(Say($"{id}: the table has {rows.Length} rows"));
            return;
        }

        var last = new Dictionary<WaveTheme, int>();
        var pairs = new Dictionary<(WaveTheme, WaveTheme), int>();
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            var wave = i + FirstThemed;
            if (row.wave != wave) faults.Add(Say($"{id}: row {i} is wave {row.wave}"));
            // Comes before the skip below, so Boss and GunLine rows count as neighbours here,
            // though the rest and pair rules pass them over.
            if (i > 0 && Hard(row) && Hard(rows[i - 1])) faults.Add(Say($"{id}: hard waves back to back at {wave - 1}-{wave}"));
            if (row.beat is WaveBeat.Boss or WaveBeat.GunLine) continue;
            var themes = row.Themes;
            if (wave < MixedFrom && themes is [var theme])
            {
                if (last.TryGetValue(theme, out var seen) && wave - seen <= ThemeRest) faults.Add(Say($"{id} wave {wave}: {theme} again after {wave - seen} waves"));
                // Moves on even after a fault, so the next gap is measured from the latest wave
                // with this theme alone.
                last[theme] = wave;
            }

            // Three themes give three pairs. The lower enum value goes first in the key, so either
            // order is the same pair, and TryAdd keeps the first wave for the message.
            for (var a = 0; wave >= MixedFrom && a < themes.Length; a++)
                for (var b = a + 1; b < themes.Length; b++)
                    if (!pairs.TryAdd(themes[a] < themes[b] ? (themes[a], themes[b]) : (themes[b], themes[a]), wave))
                        faults.Add(Say($"{id} wave {wave}: pair {themes[a]} + {themes[b]} already on {pairs[themes[a] < themes[b] ? (themes[a], themes[b]) : (themes[b], themes[a])]}"));
        }

        var swarms = rows.Count(row => row.Has(WaveTheme.DroneSwarm));
        if (swarms != DroneSwarms) faults.Add(Say($"{id}: Drone Swarm {swarms} times ({DroneSwarms} expected)"));
        foreach (var (wave, theme) in Debuts)
            if (rows[wave - FirstThemed].a != theme) faults.Add(Say($"{id} wave {wave}: the debut wave must be {theme}"));
    }

    private static void ValidateWave(int wave, List<string> faults)
    {
        // Takes the text unformatted, so it is put together only when a check fails.
        void Check(bool sound, FormattableString fault)
        {
            if (!sound) faults.Add(Say($"wave {wave}: ") + Say(fault));
        }

        var beat = Row(wave).beat;
        var boss = BossDefs.At(wave);
        // Compares two yes-or-no answers, so it fails for a Boss row without a planned boss and
        // for a planned boss on another row.
        Check(beat == WaveBeat.Boss == (boss is not null), $"boss row {beat == WaveBeat.Boss} but the plan of bosses has {boss?.name ?? "none"}");
        Check(beat == WaveBeat.GunLine == LateSquads.GunCrewWave(wave), $"the gun line and its crew disagree");
        var def = Build(wave);
        Check(def.maxAliveSolo <= ClimbTuning.MaxAliveSolo && def.maxAliveCoop <= ClimbTuning.MaxAliveCoop, $"alive cap above the ceiling");
        if (ClimbTuning.IsMilestone(wave) && beat is WaveBeat.Boss or WaveBeat.GunLine) Check(def.modifier == WaveModifier.Boss, $"a milestone must be a Boss wave");
        foreach (var push in def.pushes)
        {
            Check(push.groups.Length > 0, $"an empty push");
            foreach (var group in push.groups) Check(group.count > 0, $"an empty {group.role} group");
        }

        // Adds up the counts inside boss groups, so one group of two weighs as two.
        var found = def.pushes.Sum(push => push.groups.Where(group => BossDefs.IsBoss(group.role)).Sum(group => group.count));
        Check(found == BossSchedule.Here(wave).Length, $"{found} bosses, {BossSchedule.Here(wave).Length} expected");
    }

    private static bool Hard(WaveRow row) => row.Has(WaveTheme.ShieldWall) || row.Has(WaveTheme.HeavyArmour);

    private static string Say(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
