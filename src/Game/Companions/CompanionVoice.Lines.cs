namespace Quellor;

// When somebody may speak, and what Wren then says. The others have a script of their own.
public sealed partial class CompanionVoice
{
    /// <summary>An occasion to speak. The numbers travel.</summary>
    public enum Line : byte
    {
        Contact, ContactMany, Rusher, Flanker, Marksman, Heavy, HeavyFlank, HeavyBackOpen, Surrounded, Reloading, Sidearm, LowAmmo, OutOfAmmo, Resupplied,
        MovingToYou, Retreat, TakingFire, Kill, FocusDown, ReviveComing, ReviveClear, ReviveReposition, ReviveStart, ReviveDone, ReviveAbort, SelfDowned,
        DownedHelp, DownedCant, SelfRevived, Respawned, WaveCleared, WaveStart, Upgrade, GiftThanks, AckFollow, AckHold, AckRegroup, AckDefend, AckFocus,
        FocusNone, TierFieldKit, TierHeavy, TierVeteran, RepairStart, RepairDone,
    }

    /// <summary>Stands in the captions for where something is, as seen by whoever reads them. The voice leaves it out.</summary>
    public const string Way = "{dir}";

    /// <param name="Priority">0 is chatter, 3 must be heard.</param>
    /// <param name="Cooldown">Seconds until the same may be said again.</param>
    /// <param name="Texts">In the order of the recordings.</param>
    public readonly record struct Info(byte Priority, float Cooldown, params string[] Texts);

    /// <summary>Whoever has nothing to say on an occasion keeps silent.</summary>
    private static readonly Dictionary<Line, Info> Table = new()
    {
        //                     priority, seconds, words
        [Line.Contact]      = new(1,  8f, "Contact {dir}!", "Movement {dir}.", "Got one {dir}.", "Hostile {dir}!"),
        [Line.ContactMany]  = new(2, 10f, "Multiple hostiles {dir}!", "Group pushing {dir}!", "Lots of them {dir}, heads up!"),
        [Line.Rusher]       = new(2,  7f, "Runner {dir}!", "Fast mover {dir}, watch it!", "One's charging {dir}!"),
        [Line.Flanker]      = new(2,  9f, "They're working around {dir}!", "Flanker {dir}, I've got it.", "Someone's sneaking up {dir}!"),
        [Line.Marksman]     = new(2, 12f, "Marksman {dir}, keep your head down!", "Long gun {dir}!", "Sharpshooter {dir}!"),
        [Line.Heavy]        = new(3, 15f, "Bulwark {dir}! Don't trade with it head-on!", "Big one {dir}! Hit it from behind!", "Heavy {dir}, spread out!"),
        [Line.Reloading]    = new(1,  6f, "Reloading!", "Changing mags!", "Reloading, cover me!", "Fresh mag!"),
        [Line.OutOfAmmo]    = new(2, 15f),
        [Line.MovingToYou]  = new(1, 12f, "Moving to you!", "On my way!", "Coming to you!"),
        [Line.Retreat]      = new(1, 10f, "Falling back!", "Too hot, repositioning!", "Pulling back!"),
        [Line.ReviveComing] = new(3,  6f, "Hang on, I'm coming!", "Stay with me, on my way!", "Hold on, I've got you!"),
        [Line.ReviveDone]   = new(3,  4f, "You're up, move!", "Back on your feet!", "Up! Find cover!"),
        [Line.SelfDowned]   = new(3,  3f, "I'm down!", "I'm hit bad, I'm down!", "Down! I'm down!"),
        [Line.DownedHelp]   = new(3,  8f, "Need a hand here!", "Can't get up, help me!", "Losing it here, get me up!"),
        [Line.WaveCleared]  = new(1,  8f, "That's the last of them.", "Quiet for now. Reload up.", "Wave down. Nice work.", "Clear for now."),
        [Line.WaveStart]    = new(1,  8f, "Here they come.", "Eyes up, they're back.", "Another wave inbound."),
        [Line.AckFollow]    = new(3, 0.5f, "With you.", "Following.", "On your flank."),
        [Line.AckHold]      = new(3, 0.5f, "Holding here.", "Staying put.", "Locked down."),
        [Line.AckRegroup]   = new(3, 0.5f, "Coming to you!", "Regrouping!", "On my way!"),
        [Line.AckDefend]    = new(3, 0.5f, "I'll hold that spot.", "Moving to defend.", "Setting up there."),
        [Line.AckFocus]     = new(3, 0.5f, "On it.", "Targeting that one.", "Focusing fire!"),
        [Line.RepairStart]  = new(1, 20f),
        [Line.RepairDone]   = new(1, 20f),
    };

    /// <summary>What somebody says on an occasion, one text a recording.</summary>
    public static string[] Texts(CompanionKind who, Line line) => who == CompanionKind.Wren ? Table.GetValueOrDefault(line).Texts ?? [] : CompanionVoiceScript.Words(who, line) is { } words ? [words] : [];

    /// <summary>Everything that somebody has to say.</summary>
    public static IEnumerable<Line> LinesOf(CompanionKind who) => Enum.GetValues<Line>().Where(line => Texts(who, line).Length > 0);

    /// <summary>Under which his recordings of a line are found.</summary>
    public static string KeyOf(CompanionKind who, Line line) =>
        $"Voice/{(who == CompanionKind.Wren ? "partner" : CompanionDefs.Get(who).id)}__{line.ToString().ToLowerInvariant()}";
}
