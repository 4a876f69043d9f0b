/*
 * Registers the spoken lines of six squad members with Recordings, one numbered set for each
 * pairing of speaker and line. The speakers hold pitch and strain, the Lines table says who has
 * which phrases, and Record walks the table once. For each phrase Speech first gives the length of
 * the recording and then speaks it onto the tape, with the same strain and pace both times. A new
 * phrase needs only an entry in the table.
 */
namespace Quellor.Content;

/// <summary>What the squad says. The words stand in the subtitles too; a place that is named there is left out here.</summary>
internal static class CompanionVoices
{
    /// <param name="Pitch">Of the voice, in hertz.</param>
    /// <param name="Strain">0 keeps calm, 1 shouts.</param>
    private readonly record struct Speaker(string Id, float Pitch, float Strain);

    /// <summary>
    /// The first value goes into the recording's name and need not match the field: Wren is filed
    /// under "partner", Rey under "harrier". Changing it renames every recording of that speaker.
    /// These fields must stay above Lines, because static fields are set in the order they are
    /// written; a table built earlier would copy empty speakers with no id and a pitch of 0.
    /// </summary>
    private static readonly Speaker Wren = new("partner", 132f, 0.5f);
    private static readonly Speaker Rook = new("rook", 96f, 0.6f);
    private static readonly Speaker Finch = new("finch", 206f, 0.25f);
    private static readonly Speaker Brant = new("brant", 114f, 0.8f);
    private static readonly Speaker Dunlin = new("dunlin", 122f, 0.4f);
    private static readonly Speaker Rey = new("harrier", 188f, 0.6f);

    /// <summary>
    /// Each pair of speaker and line stands here once, since the two together make the recording's
    /// name. Not everyone has every line: eight, such as "contact" and "selfdowned", are shared by
    /// all six, while "repairstart" belongs to Dunlin alone, so there is no rook__repairstart to
    /// ask for. Wren has three or four phrases per line, the others one. A phrase reworded here no
    /// longer matches its subtitle until that is changed too.
    /// </summary>
    private static readonly (Speaker Who, string Line, string[] Words)[] Lines =
    [
        (Wren, "contact",      ["Contact!", "Movement.", "Got one.", "Hostile!"]),
        (Wren, "contactmany",  ["Multiple hostiles!", "Group pushing!", "Lots of them, heads up!"]),
        (Wren, "rusher",       ["Runner!", "Fast mover, watch it!", "One's charging!"]),
        (Wren, "flanker",      ["They're working around!", "Flanker, I've got it.", "Someone's sneaking up!"]),
        (Wren, "marksman",     ["Marksman, keep your head down!", "Long gun!", "Sharpshooter!"]),
        (Wren, "heavy",        ["Bulwark! Don't trade with it head-on!", "Big one! Hit it from behind!", "Heavy, spread out!"]),
        (Wren, "reloading",    ["Reloading!", "Changing mags!", "Reloading, cover me!", "Fresh mag!"]),
        (Wren, "movingtoyou",  ["Moving to you!", "On my way!", "Coming to you!"]),
        (Wren, "retreat",      ["Falling back!", "Too hot, repositioning!", "Pulling back!"]),
        (Wren, "revivecoming", ["Hang on, I'm coming!", "Stay with me, on my way!", "Hold on, I've got you!"]),
        (Wren, "revivedone",   ["You're up, move!", "Back on your feet!", "Up! Find cover!"]),
        (Wren, "selfdowned",   ["I'm down!", "I'm hit bad, I'm down!", "Down! I'm down!"]),
        (Wren, "downedhelp",   ["Need a hand here!", "Can't get up, help me!", "Losing it here, get me up!"]),
        (Wren, "wavecleared",  ["That's the last of them.", "Quiet for now. Reload up.", "Wave down. Nice work.", "Clear for now."]),
        (Wren, "wavestart",    ["Here they come.", "Eyes up, they're back.", "Another wave inbound."]),
        (Wren, "ackfollow",    ["With you.", "Following.", "On your flank."]),
        (Wren, "ackhold",      ["Holding here.", "Staying put.", "Locked down."]),
        (Wren, "ackregroup",   ["Coming to you!", "Regrouping!", "On my way!"]),
        (Wren, "ackdefend",    ["I'll hold that spot.", "Moving to defend.", "Setting up there."]),
        (Wren, "ackfocus",     ["On it.", "Targeting that one.", "Focusing fire!"]),

        (Rook, "contact",      ["Contact front!"]),
        (Rook, "heavy",        ["Big one coming, stay behind me!"]),
        (Rook, "reloading",    ["Reloading!"]),
        (Rook, "retreat",      ["Backing up, stay on me!"]),
        (Rook, "ackregroup",   ["On you!"]),
        (Rook, "ackfocus",     ["Pushing that one!"]),
        (Rook, "revivecoming", ["Coming, I'll cover you!"]),
        (Rook, "revivedone",   ["You're up, get behind the shield!"]),
        (Rook, "selfdowned",   ["I need a medic!"]),

        (Finch, "contact",      ["Eyes on."]),
        (Finch, "marksman",     ["Sharpshooter, I have him."]),
        (Finch, "heavy",        ["Bulwark in sight, taking the shot."]),
        (Finch, "reloading",    ["Reloading."]),
        (Finch, "retreat",      ["Too close, moving back!"]),
        (Finch, "ackregroup",   ["Moving to you."]),
        (Finch, "ackfocus",     ["Target marked."]),
        (Finch, "revivecoming", ["Hold on, coming down to you!"]),
        (Finch, "revivedone",   ["You're up."]),
        (Finch, "selfdowned",   ["I need a medic!"]),

        (Brant, "contact",      ["Contact!"]),
        (Brant, "contactmany",  ["Group ahead, grenade out!"]),
        (Brant, "heavy",        ["Bulwark! Grenade out!"]),
        (Brant, "reloading",    ["Loading!"]),
        (Brant, "outofammo",    ["Launcher's dry!"]),
        (Brant, "ackregroup",   ["On my way!"]),
        (Brant, "ackfocus",     ["On it!"]),
        (Brant, "revivecoming", ["Coming, hang on!"]),
        (Brant, "revivedone",   ["Back on your feet!"]),
        (Brant, "selfdowned",   ["I need a medic!"]),

        (Dunlin, "contact",      ["Contact!"]),
        (Dunlin, "heavy",        ["Big one! Putting rounds on it!"]),
        (Dunlin, "reloading",    ["Changing belts!"]),
        (Dunlin, "outofammo",    ["Gun's dry!"]),
        (Dunlin, "ackregroup",   ["On you!"]),
        (Dunlin, "ackfocus",     ["Putting fire on it!"]),
        (Dunlin, "revivecoming", ["Hang on, I'm coming!"]),
        (Dunlin, "revivedone",   ["You're up. Back to it."]),
        (Dunlin, "selfdowned",   ["I need a medic!"]),
        (Dunlin, "repairstart",  ["Fixing your sentry."]),
        (Dunlin, "repairdone",   ["Sentry's patched up."]),

        (Rey, "contact",      ["Contact!"]),
        (Rey, "heavy",        ["Big one, keep it busy!"]),
        (Rey, "reloading",    ["Reloading!"]),
        (Rey, "ackregroup",   ["On you."]),
        (Rey, "ackfocus",     ["Got it."]),
        (Rey, "revivecoming", ["Hold on, I'm coming!"]),
        (Rey, "revivedone",   ["You're up. Move!"]),
        (Rey, "selfdowned",   ["I need a medic!"]),
    ];

    public static void Record(Recordings recordings)
    {
        foreach (var (who, line, words) in Lines)
        {
            // Strain lowers the pace value a little: Finch at 0.25 gets 0.9625, Brant at 0.8 gets
            // 0.88. It is set inside the loop, so the two functions below keep the value of their
            // own speaker even if they run after the loop has moved on.
            var pace = 1f - 0.15f * who.Strain;
            // The length is worked out for each phrase by itself, from the same strain and pace
            // that Say gets below. If the two calls drift apart, the recording no longer fits the
            // words. The extra 0.2 s leaves room after the last sound.
            recordings.AddNumbered($"Voice/{who.Id}__{line}", words, said => Speech.Length(said, who.Strain, pace) + 0.2f, 0.6f, (tape, said) =>
            {
                Speech.Say(tape, 0f, said, who.Pitch, who.Strain, pace);
                // The filters come after Say because they work on what is already on the tape. All
                // six pitches, 96 to 206 Hz, lie below the 220 Hz limit, so a voice is carried
                // mostly by its overtones; raising the limit thins the deep ones, such as Rook,
                // first.
                tape.High(220f).Low(5_000f);
            });
        }
    }
}
