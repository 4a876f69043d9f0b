namespace Quellor.Content;

/// <summary>One recording: what somebody says, and the sound it serves.</summary>
/// <param name="Key">See <see cref="SoundLibrary.ClipSet"/>.</param>
/// <param name="Take">From 1.</param>
public sealed record SpokenLine(Speaker Who, string Key, int Take, string Words)
{
    /// <summary>Below the folder of all recordings.</summary>
    public string File => $"{Who.Name}/{Key[(Key.IndexOf('/') + 1)..]}__{Take:00}.opus";
}

/// <summary>Everything that is said in this game. After a change here, <c>./voices</c> records it anew.</summary>
public static class SpokenLines
{
    private static readonly (Speaker Who, string Line, string[] Words)[] Squad =
    [
        (Speaker.Wren, "contact",      ["Contact!", "Movement.", "Got one.", "Hostile!"]),
        (Speaker.Wren, "contactmany",  ["Multiple hostiles!", "Group pushing!", "Lots of them, heads up!"]),
        (Speaker.Wren, "rusher",       ["Runner!", "Fast mover, watch it!", "One's charging!"]),
        (Speaker.Wren, "flanker",      ["They're working around!", "Flanker, I've got it.", "Someone's sneaking up!"]),
        (Speaker.Wren, "marksman",     ["Marksman, keep your head down!", "Long gun!", "Sharpshooter!"]),
        (Speaker.Wren, "heavy",        ["Bulwark! Don't trade with it head-on!", "Big one! Hit it from behind!", "Heavy, spread out!"]),
        (Speaker.Wren, "reloading",    ["Reloading!", "Changing mags!", "Reloading, cover me!", "Fresh mag!"]),
        (Speaker.Wren, "movingtoyou",  ["Moving to you!", "On my way!", "Coming to you!"]),
        (Speaker.Wren, "retreat",      ["Falling back!", "Too hot, repositioning!", "Pulling back!"]),
        (Speaker.Wren, "revivecoming", ["Hang on, I'm coming!", "Stay with me, on my way!", "Hold on, I've got you!"]),
        (Speaker.Wren, "revivedone",   ["You're up, move!", "Back on your feet!", "Up! Find cover!"]),
        (Speaker.Wren, "selfdowned",   ["I'm down!", "I'm hit bad, I'm down!", "Down! I'm down!"]),
        (Speaker.Wren, "downedhelp",   ["Need a hand here!", "Can't get up, help me!", "Losing it here, get me up!"]),
        (Speaker.Wren, "wavecleared",  ["That's the last of them.", "Quiet for now. Reload up.", "Wave down. Nice work.", "Clear for now."]),
        (Speaker.Wren, "wavestart",    ["Here they come.", "Eyes up, they're back.", "Another wave inbound."]),
        (Speaker.Wren, "ackfollow",    ["With you.", "Following.", "On your flank."]),
        (Speaker.Wren, "ackhold",      ["Holding here.", "Staying put.", "Locked down."]),
        (Speaker.Wren, "ackregroup",   ["Coming to you!", "Regrouping!", "On my way!"]),
        (Speaker.Wren, "ackdefend",    ["I'll hold that spot.", "Moving to defend.", "Setting up there."]),
        (Speaker.Wren, "ackfocus",     ["On it.", "Targeting that one.", "Focusing fire!"]),

        (Speaker.Rook, "contact",      ["Contact front!"]),
        (Speaker.Rook, "heavy",        ["Big one coming, stay behind me!"]),
        (Speaker.Rook, "reloading",    ["Reloading!"]),
        (Speaker.Rook, "retreat",      ["Backing up, stay on me!"]),
        (Speaker.Rook, "ackregroup",   ["On you!"]),
        (Speaker.Rook, "ackfocus",     ["Pushing that one!"]),
        (Speaker.Rook, "revivecoming", ["Coming, I'll cover you!"]),
        (Speaker.Rook, "revivedone",   ["You're up, get behind the shield!"]),
        (Speaker.Rook, "selfdowned",   ["I need a medic!"]),

        (Speaker.Finch, "contact",      ["Eyes on."]),
        (Speaker.Finch, "marksman",     ["Sharpshooter, I have him."]),
        (Speaker.Finch, "heavy",        ["Bulwark in sight, taking the shot."]),
        (Speaker.Finch, "reloading",    ["Reloading."]),
        (Speaker.Finch, "retreat",      ["Too close, moving back!"]),
        (Speaker.Finch, "ackregroup",   ["Moving to you."]),
        (Speaker.Finch, "ackfocus",     ["Target marked."]),
        (Speaker.Finch, "revivecoming", ["Hold on, coming down to you!"]),
        (Speaker.Finch, "revivedone",   ["You're up."]),
        (Speaker.Finch, "selfdowned",   ["I need a medic!"]),

        (Speaker.Brant, "contact",      ["Contact!"]),
        (Speaker.Brant, "contactmany",  ["Group ahead, grenade out!"]),
        (Speaker.Brant, "heavy",        ["Bulwark! Grenade out!"]),
        (Speaker.Brant, "reloading",    ["Loading!"]),
        (Speaker.Brant, "outofammo",    ["Launcher's dry!"]),
        (Speaker.Brant, "ackregroup",   ["On my way!"]),
        (Speaker.Brant, "ackfocus",     ["On it!"]),
        (Speaker.Brant, "revivecoming", ["Coming, hang on!"]),
        (Speaker.Brant, "revivedone",   ["Back on your feet!"]),
        (Speaker.Brant, "selfdowned",   ["I need a medic!"]),

        (Speaker.Dunlin, "contact",      ["Contact!"]),
        (Speaker.Dunlin, "heavy",        ["Big one! Putting rounds on it!"]),
        (Speaker.Dunlin, "reloading",    ["Changing belts!"]),
        (Speaker.Dunlin, "outofammo",    ["Gun's dry!"]),
        (Speaker.Dunlin, "ackregroup",   ["On you!"]),
        (Speaker.Dunlin, "ackfocus",     ["Putting fire on it!"]),
        (Speaker.Dunlin, "revivecoming", ["Hang on, I'm coming!"]),
        (Speaker.Dunlin, "revivedone",   ["You're up. Back to it."]),
        (Speaker.Dunlin, "selfdowned",   ["I need a medic!"]),
        (Speaker.Dunlin, "repairstart",  ["Fixing your sentry."]),
        (Speaker.Dunlin, "repairdone",   ["Sentry's patched up."]),

        (Speaker.Rey, "contact",      ["Contact!"]),
        (Speaker.Rey, "heavy",        ["Big one, keep it busy!"]),
        (Speaker.Rey, "reloading",    ["Reloading!"]),
        (Speaker.Rey, "ackregroup",   ["On you."]),
        (Speaker.Rey, "ackfocus",     ["Got it."]),
        (Speaker.Rey, "revivecoming", ["Hold on, I'm coming!"]),
        (Speaker.Rey, "revivedone",   ["You're up. Move!"]),
        (Speaker.Rey, "selfdowned",   ["I need a medic!"]),
    ];

    /// <summary>What the announcer says, in the order of <see cref="RadioLine"/>.</summary>
    private static readonly string[] Radio =
    [
        "Watch your six!", "Hostiles inbound.", "Take out that sniper!", "Tango down.", "Area clear.", "Get to extraction!",
        "Enemy helicopter inbound!", "Target neutralized.", "Enemy drone overhead.", "Artillery strike inbound!", "Watch your ammo.",
        "Enemy chopper down!", "Good work, soldier.", "Sniper down.", "We are losing ground!", "Enemy on the move.", "Objective secured.",
        "Objective lost.", "Care package inbound.", "Mission accomplished.", "Air support inbound.", "Secure the perimeter.",
        "Hold your position.", "Fire at will!", "We are under attack!", "Entering hostile territory.", "You are on your own.",
    ];

    private static readonly string[] MoreRadio = ["All clear.", "Troops in contact.", "Forty mike mike."];

    /// <summary>What soldiers of allied teams say.</summary>
    private static readonly (string Line, string Words)[] Allies =
    [
        ("engaging", "Engaging enemy!"), ("spotted", "Enemy target spotted, permission to fire."), ("overhere", "Over here!"), ("charge", "Charge!"),
        ("medivac", "Roger, prepare for medevac."), ("medic", "I need a medic!"), ("cavalry", "Send in the cavalry!"),
    ];

    // Below the tables, which it reads.
    public static readonly SpokenLine[] All =
    [
        .. Squad.SelectMany(row => Takes(row.Who, $"Voice/{(row.Who == Speaker.Wren ? "partner" : row.Who == Speaker.Rey ? "harrier" : row.Who.Name.ToLowerInvariant())}__{row.Line}", row.Words)),
        .. Takes(Speaker.Command, "Voice/radio__line", Radio),
        .. Takes(Speaker.Command, "Voice/radio__extra", MoreRadio),
        .. Allies.SelectMany(row => Takes(Speaker.Ally, $"Voice/ally__{row.Line}", row.Words)),
        .. Takes(Speaker.Ally, "Cinematic/entry__chatter", "Bravo two, yard in sight. Thirty seconds."),
    ];

    private static IEnumerable<SpokenLine> Takes(Speaker who, string key, params string[] words) => words.Select((text, i) => new SpokenLine(who, key, i + 1, text));
}
