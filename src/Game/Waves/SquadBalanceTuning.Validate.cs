/*
 * Checks the squad mix settings and the menu of picks, and returns the broken rules as text; an
 * empty list means that all of them hold. Each check adds its own line and the rest still run, so
 * one call reports several faults. Only a missing Mix ends it early, because the later checks read
 * from it.
 */
using System.Globalization;

namespace Quellor;

// What has to hold of the mix, whatever a designer makes of its numbers.
public static partial class SquadBalanceTuning
{
    private const int LastUnmixedWave = 30;
    /// <summary>
    /// The fault text spells this number out, so change both together.
    /// </summary>
    private const int LeastAliveFloor = 6;

    /// <summary>One line for each rule that the tables break.</summary>
    public static List<string> Validate()
    {
        if (Mix is null) return ["Mix is null"];
        var faults = new List<string>();
        void Check(bool sound, string fault)
        {
            if (!sound) faults.Add(fault);
        }

        Check(Mix.fromWave > LastUnmixedWave, string.Create(CultureInfo.InvariantCulture, $"the mix must start after wave {LastUnmixedWave}"));
        Check(Mix.fullAtWave >= Mix.fromWave, "fullAtWave before fromWave");
        Check(Mix.keepAtFull is > 0f and <= 1f, "keepAtFull must be in (0, 1]");
        Check(Mix.threatBack is >= 0f and <= 1.5f, "threatBack out of range");
        Check(Mix.hardAliveSolo >= 2 && Mix.hardAliveCoop >= Mix.hardAliveSolo, "hard alive caps");
        Check(Mix.aliveFloor >= LeastAliveFloor, "alive floor under 6");
        // Tests the ramp itself, not just its settings: it must be exactly zero before fromWave.
        // Only the first wave that breaks this is reported.
        for (var wave = 1; wave < Mix.fromWave; wave++)
        {
            if (Ramp(wave) == 0f) continue;
            faults.Add(string.Create(CultureInfo.InvariantCulture, $"the mix touches wave {wave}"));
            break;
        }

        // Checked on its own because the final wave may lie after fromWave, where the loop doesn't
        // reach.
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
