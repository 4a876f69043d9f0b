/*
 * Holds the words of the companions other than Wren and settles which line one of them speaks when
 * he has none for the occasion. CompanionVoice.Choose first asks ScriptLine for the line to use,
 * then reads its text through Texts, which comes to Words. Both methods rest on the same table,
 * which is only read once it is built. A null from either ends in silence.
 */
namespace Quellor;

using static CompanionVoice;

/// <summary>What the five beside Wren say: fewer words, each with one recording.</summary>
public static class CompanionVoiceScript
{
    /// <summary>
    /// A pair that is absent means that this kind has no words of his own there. Each pair holds a
    /// single text, so the variant that is sent, which also picks the recording, is 0. A pair
    /// entered twice would not fail: the later text replaces the earlier one.
    /// </summary>
    private static readonly Dictionary<(CompanionKind, Line), string> Lines = new()
    {
        [(CompanionKind.Shield, Line.Contact)]      = "Contact front!",
        [(CompanionKind.Shield, Line.Heavy)]        = "Big one coming, stay behind me!",
        [(CompanionKind.Shield, Line.Reloading)]    = "Reloading!",
        [(CompanionKind.Shield, Line.Retreat)]      = "Backing up, stay on me!",
        [(CompanionKind.Shield, Line.AckRegroup)]   = "On you!",
        [(CompanionKind.Shield, Line.AckFocus)]     = "Pushing that one!",
        [(CompanionKind.Shield, Line.ReviveComing)] = "Coming, I'll cover you!",
        [(CompanionKind.Shield, Line.ReviveDone)]   = "You're up, get behind the shield!",
        [(CompanionKind.Shield, Line.SelfDowned)]   = "I need a medic!",

        [(CompanionKind.Marksman, Line.Contact)]      = "Eyes on.",
        [(CompanionKind.Marksman, Line.Marksman)]     = "Sharpshooter, I have him.",
        [(CompanionKind.Marksman, Line.Heavy)]        = "Bulwark in sight, taking the shot.",
        [(CompanionKind.Marksman, Line.Reloading)]    = "Reloading.",
        [(CompanionKind.Marksman, Line.Retreat)]      = "Too close, moving back!",
        [(CompanionKind.Marksman, Line.AckRegroup)]   = "Moving to you.",
        [(CompanionKind.Marksman, Line.AckFocus)]     = "Target marked.",
        [(CompanionKind.Marksman, Line.ReviveComing)] = "Hold on, coming down to you!",
        [(CompanionKind.Marksman, Line.ReviveDone)]   = "You're up.",
        [(CompanionKind.Marksman, Line.SelfDowned)]   = "I need a medic!",

        [(CompanionKind.Grenadier, Line.Contact)]      = "Enemy contact!",
        [(CompanionKind.Grenadier, Line.ContactMany)]  = "Group ahead, grenade out!",
        [(CompanionKind.Grenadier, Line.Heavy)]        = "Bulwark! Grenade out!",
        [(CompanionKind.Grenadier, Line.Reloading)]    = "Loading!",
        [(CompanionKind.Grenadier, Line.OutOfAmmo)]    = "Launcher's dry!",
        [(CompanionKind.Grenadier, Line.AckRegroup)]   = "On my way!",
        [(CompanionKind.Grenadier, Line.AckFocus)]     = "On it!",
        [(CompanionKind.Grenadier, Line.ReviveComing)] = "Coming, hang on!",
        [(CompanionKind.Grenadier, Line.ReviveDone)]   = "Back on your feet!",
        [(CompanionKind.Grenadier, Line.SelfDowned)]   = "I need a medic!",

        [(CompanionKind.Engineer, Line.Contact)]      = "Contact!",
        [(CompanionKind.Engineer, Line.Heavy)]        = "Big one! Putting rounds on it!",
        [(CompanionKind.Engineer, Line.Reloading)]    = "Changing belts!",
        [(CompanionKind.Engineer, Line.OutOfAmmo)]    = "Gun's dry!",
        [(CompanionKind.Engineer, Line.AckRegroup)]   = "On you!",
        [(CompanionKind.Engineer, Line.AckFocus)]     = "Putting fire on it!",
        [(CompanionKind.Engineer, Line.ReviveComing)] = "Hang on, I'm coming!",
        [(CompanionKind.Engineer, Line.ReviveDone)]   = "You're up. Back to it.",
        [(CompanionKind.Engineer, Line.SelfDowned)]   = "I need a medic!",
        [(CompanionKind.Engineer, Line.RepairStart)]  = "Fixing your sentry.",
        [(CompanionKind.Engineer, Line.RepairDone)]   = "Sentry's patched up.",

        [(CompanionKind.Harrier, Line.Contact)]      = "Contact!",
        [(CompanionKind.Harrier, Line.Heavy)]        = "Big one, keep it busy!",
        [(CompanionKind.Harrier, Line.Reloading)]    = "Reloading!",
        [(CompanionKind.Harrier, Line.AckRegroup)]   = "On you.",
        [(CompanionKind.Harrier, Line.AckFocus)]     = "Got it.",
        [(CompanionKind.Harrier, Line.ReviveComing)] = "Hold on, I'm coming!",
        [(CompanionKind.Harrier, Line.ReviveDone)]   = "You're up. Move!",
        [(CompanionKind.Harrier, Line.SelfDowned)]   = "I need a medic!",
    };

    /// <summary>
    /// Gives null for an absent pair instead of throwing, and Texts turns that into an empty array.
    /// Wren has no entries here, since Texts reads his words from the table in CompanionVoice.
    /// </summary>
    public static string? Words(CompanionKind who, Line line) => Lines.GetValueOrDefault((who, line));

    /// <summary>What somebody says on an occasion for which he has no words of his own, or null.</summary>
    /// <param name="isAhead">Whoever it is about is before the player.</param>
    public static Line? ScriptLine(CompanionKind who, Line line, bool isAhead)
    {
        if (HasWords(line)) return line;
        // Choose takes priority and cooldown from the line asked for, but stamps the time on both.
        // A Rusher spoken as Contact at 100 s therefore also holds back a plain Contact until 140
        // s, as OnlyWordsRepeat is 40.
        Line? other = line switch
        {
            Line.ContactMany or Line.Rusher or Line.Flanker or Line.Marksman => Line.Contact,
            Line.MovingToYou => Line.AckRegroup,
            Line.DownedHelp => Line.SelfDowned,
            _ => null,
        };
        return other is { } known && HasWords(known) ? known : null;

        // These say that the enemy is in front, and whoever hears them looks there.
        bool HasWords(Line one) => Words(who, one) is not null && (isAhead || (who, one) is not ((CompanionKind.Shield, Line.Contact) or (CompanionKind.Grenadier, Line.ContactMany)));
    }
}
