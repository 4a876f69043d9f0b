/*
 * Rates all companions twice, with paid bodies counted as usual ones (plain) and as they are
 * (full), and returns one sentence for each limit that a row breaks. Both tables keep the order of
 * CompanionDefs.All, so one index serves both and row 0 is Wren. An empty list means that every
 * row keeps the limits.
 */
using System.Globalization;

namespace Quellor;

// What a designer should hear before players find out.
public static partial class CompanionBalance
{
    /// <summary>Points by which those whom everybody earns may differ, and by which the others may lead Wren.</summary>
    private const float EqualBand = 5f, PaidLead = 30f, LauncherLead = 62f, LauncherBodyLead = 32f, SpecialistBelow = 10f;

    private const float PaidHealth = 500f, UsualHealth = 100f;

    public static List<string> Problems()
    {
        var problems = new List<string>();
        var (plain, full) = (Table(premium: false), Table());
        var free = plain.Where(static row => !row.Def.paid).Select(static row => row.Index).ToArray();
        if (free.Max() - free.Min() > EqualBand) Say("everybody", $"those whom one earns differ by {free.Max() - free.Min():0.0} points, more than {EqualBand}");
        for (var i = 0; i < plain.Length; i++)
        {
            var (def, row) = (plain[i].Def, plain[i]);
            if (i > 0 && row.ReviveSeconds <= plain[0].ReviveSeconds) Say(def.displayName, $"gets people up as fast as Wren");
            if (def.health != (def.paid ? PaidHealth : UsualHealth)) Say(def.displayName, $"has {def.health:0} health");
            if (!def.paid) continue;
            // Repairs, medkits and anti-air add nothing to the index, so gun and plain body alone
            // must land in this range.
            if (def.Specialist && (row.Index < free.Min() - SpecialistBelow || row.Index > free.Max())) Say(def.displayName, $"fights with {row.Index:0.0} points; a trade is the lead, not the gun");
            if (def.HasCloseGun && row.Index > plain[0].Index + LauncherBodyLead) Say(def.displayName, $"has {row.Index:0.0} points without the body");
            if (full[i].Index > full[0].Index + (def.HasCloseGun ? LauncherLead : PaidLead)) Say(def.displayName, $"has {full[i].Index:0.0} points");
        }

        return problems;

        // Takes a FormattableString, since a plain string would already have been formatted in the
        // machine's culture.
        void Say(string who, FormattableString what) => problems.Add(who + ": " + what.ToString(CultureInfo.InvariantCulture));
    }
}
