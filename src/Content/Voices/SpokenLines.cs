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
        .. Enum.GetValues<CompanionKind>().SelectMany(Companion),
        .. CompanionVoice.Cues.SelectMany(cue => Takes(Speaker.Wren, cue.Key, cue.Words)),
        .. Takes(Speaker.Command, "Voice/radio__line", Radio),
        .. Takes(Speaker.Command, "Voice/radio__extra", MoreRadio),
        .. Allies.SelectMany(row => Takes(Speaker.Ally, $"Voice/ally__{row.Line}", row.Words)),
        .. Enum.GetValues<EnemyVoice.Line>().SelectMany(line => Takes(Speaker.Hostile, EnemyVoice.KeyOf(line), EnemyVoice.Texts(line))),
        .. Takes(Speaker.Ally, "Cinematic/entry__chatter", "Bravo two, yard in sight. Thirty seconds."),
    ];

    /// <summary>Where something is stands in the captions only.</summary>
    private static IEnumerable<SpokenLine> Companion(CompanionKind who) => CompanionVoice.LinesOf(who).SelectMany(line =>
        Takes(Speaker.Of(who), CompanionVoice.KeyOf(who, line), [.. CompanionVoice.Texts(who, line).Select(text => text.Replace(" " + CompanionVoice.Way, "", StringComparison.Ordinal))]));

    private static IEnumerable<SpokenLine> Takes(Speaker who, string key, params string[] words) => words.Select((text, i) => new SpokenLine(who, key, i + 1, text));
}
