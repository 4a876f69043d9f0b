/*
 * Checks the climb's curves, its built waves and the late special rows, and gathers what it finds
 * as text instead of throwing. Validate tests the curves first, then builds the waves that Handles
 * accepts and passes them to ValidateWave, which adds to the same list. An empty list means that
 * no rule was broken.
 */
using System.Globalization;

namespace Quellor;

// The climb may be retuned freely within these bounds: nothing below wave 51 changes, and no wave outgrows the field.
public static partial class ClimbTuning
{
    /// <summary>
    /// CapBodies stops early when no rifleman group larger than one is left, so a wave may end
    /// above its cap. This much is tolerated: 34 for a cap of 30, 29 for the final 25.
    /// </summary>
    private const int BodySlack = 4;

    /// <summary>One line for each rule that the tables or the built waves break.</summary>
    public static List<string> Validate()
    {
        var faults = new List<string>();
        for (var wave = 1; wave <= ClimbFromWave; wave++)
        {
            // Exact comparison works because Ramp adds a multiple of zero up to wave 50 and so
            // returns 1 itself. One report is enough, hence the break.
            if (Health(wave) == 1f && Aim(wave) == 1f && HeavyHealth(wave) == 1f) continue;
            faults.Add(Text($"wave {wave}: a climb curve is not x1 (the game up to wave 50 must not change)"));
            break;
        }

        // The extra 0.0001 absorbs float rounding, since both curves arrive at their caps of 1.1
        // and 1.05 exactly at wave 100.
        if (Health(FinalWave) > 1.1001f || Aim(FinalWave) > 1.0501f) faults.Add(Text($"a curve passes its cap at wave {FinalWave}"));
        for (var wave = FirstMilestone; wave <= FinalWave; wave++)
            if (Handles(wave)) ValidateWave(wave, Build(wave), faults);
        // LateSpecials is empty while no game assets are loaded; then this loop checks nothing and
        // the waves above were built without them.
        foreach (var slot in LateSpecials)
        {
            if (slot.toWave < slot.fromWave) faults.Add($"late special '{slot.label}': fromWave is after toWave");
            if (slot.count < 1 || slot.count > slot.maxCount) faults.Add(Text($"late special '{slot.label}': count {slot.count} / max {slot.maxCount}"));
            if (slot.every < 1) faults.Add($"late special '{slot.label}': every must be 1 or more");
        }

        return faults;
    }

    private static void ValidateWave(int wave, WaveDef def, List<string> faults)
    {
        if (def.pushes.Length == 0)
        {
            faults.Add(Text($"wave {wave}: no pushes"));
            return;
        }

        // Pace clamps both values, so this catches a wave that was built without it.
        if (def.maxAliveSolo > MaxAliveSolo || def.maxAliveCoop > MaxAliveCoop) faults.Add(Text($"wave {wave}: alive cap above the ceiling"));
        var cap = wave == FinalWave ? FinalBodyCap : BodyCap;
        if (Bodies(def) > cap + BodySlack) faults.Add(Text($"wave {wave}: {Bodies(def)} bodies, cap {cap}"));
        if (IsMilestone(wave) && def.modifier != WaveModifier.Boss) faults.Add(Text($"wave {wave}: a milestone must be a Boss wave"));
        foreach (var push in def.pushes)
            foreach (var group in push.groups)
                if (group.count < 1) faults.Add(Text($"wave {wave}: an empty {group.role} group"));
    }

    /// <summary>
    /// Bodies can end in a half, and the invariant culture prints it as 30.5 whatever the machine's
    /// language.
    /// </summary>
    private static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
