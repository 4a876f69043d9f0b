/*
 * Tests the mix's settings and menu against fixed limits and returns the broken rules as text; an
 * empty list means that none was found. It calls Ramp rather than repeating its formula, so the
 * result also depends on Enabled: while that is false, Ramp is 0 and the two checks on untouched
 * waves pass.
 */
using System.Globalization;

namespace Quellor;

// What has to hold of the mix, whatever a designer makes of its numbers.
public static partial class VeteranMix
{
    private const int LastUnmixedWave = 30;
    private const int LeastAliveFloor = 6;

    /// <summary>One line for each rule that the tables break.</summary>
    public static List<string> Validate()
    {
        // Ramp and the checks below read Settings directly, so null has to end the run here.
        if (Settings is null) return ["Settings is null"];
        var faults = new List<string>();
        void Check(bool sound, string fault)
        {
            if (!sound) faults.Add(fault);
        }

        Check(Settings.fromWave > LastUnmixedWave, string.Create(CultureInfo.InvariantCulture, $"the mix must start after wave {LastUnmixedWave}"));
        Check(Settings.fullAtWave >= Settings.fromWave, "fullAtWave before fromWave");
        Check(Settings.keepAtFull is > 0f and <= 1f, "keepAtFull must be in (0, 1]");
        Check(Settings.threatBack is >= 0f and <= 1.5f, "threatBack out of range");
        Check(Settings.hardAliveSolo >= 2 && Settings.hardAliveCoop >= Settings.hardAliveSolo, "hard alive caps");
        Check(Settings.aliveFloor >= LeastAliveFloor, "alive floor under 6");
        // Stops at the first touched wave, so one bad ramp gives one line and not dozens.
        for (var wave = 1; wave < Settings.fromWave; wave++)
        {
            if (Ramp(wave) == 0f) continue;
            faults.Add(string.Create(CultureInfo.InvariantCulture, $"the mix touches wave {wave}"));
            break;
        }

        Check(Ramp(ClimbTuning.FinalWave) == 0f, "the mix must not touch the extraction wave");
        foreach (var pick in Menu)
        {
            Check(pick is { cost: > 0f, count: >= 1, maxPerWave: > 0 }, $"menu row '{pick.label}'");
            Check(pick.role is not (EnemyRole.Heavy or EnemyRole.Kite or EnemyRole.MortarCrew or EnemyRole.GunCrew),
                $"menu row '{pick.label}': the heavies keep their own schedules");
        }

        return faults;
    }
}
