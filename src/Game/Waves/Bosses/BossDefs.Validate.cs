/*
 * Tests a roster of bosses row by row and returns the broken rules as text; an empty list means
 * that they all hold. The overload without arguments reads the first roster only. Nothing is
 * thrown or changed, so what follows from a fault is up to the caller.
 */
using System.Globalization;

namespace Quellor;

// What has to hold of the first roster.
public static partial class BossDefs
{
    private const int MostEscorts = 4;
    private const int LongestLine = 36;

    /// <summary>One line for each rule that the table breaks.</summary>
    public static List<string> Validate() => Validate(All);

    internal static List<string> Validate(BossDef[] bosses)
    {
        var faults = new List<string>();
        // Debuts and milestones share this set, so a wave can be claimed only once in the whole
        // table. Of two rows that name wave 30, the later one is reported.
        var taken = new HashSet<int>();
        foreach (var boss in bosses)
        {
            void Check(bool sound, FormattableString fault)
            {
                // The text is formatted only for a broken rule, and alike in every culture.
                if (!sound) faults.Add($"{boss.name}: {fault.ToString(CultureInfo.InvariantCulture)}");
            }

            Check(boss.role >= EnemyRole.SniperAce, $"a boss role must be one of the appended values (19+)");
            Check(boss.id.Length > 0 && boss.name.Length > 0 && boss.file.Length > 0, $"id / name / file");
            Check(boss.health > 0f, $"health");
            Check(boss.job.Length is > 0 and <= LongestLine, $"a card line is empty or longer than {LongestLine}");
            Check(taken.Add(boss.wave), $"two bosses debut on wave {boss.wave}");
            foreach (var wave in boss.milestones)
            {
                Check(wave > boss.wave, $"milestone {wave} is not after his debut");
                Check(ClimbTuning.IsMilestone(wave), $"wave {wave} is not a milestone");
                Check(!LateSquads.GunCrewWave(wave), $"wave {wave} belongs to the gun crew");
                Check(taken.Add(wave), $"two bosses on wave {wave}");
            }

            Check(boss.escortCount is >= 0 and <= MostEscorts, $"escort count");
            // With teamSize 3 he brings two escorts: he is the third body himself.
            Check(!boss.IsTeam || (boss.escortRole == boss.role && boss.escortCount == boss.teamSize - 1 && boss is { escortElite: false, escortVariant: EnemyVariant.None }),
                $"a team boss brings teamSize - 1 plain men of his own role (his teammates)");
        }

        return faults;
    }
}
