/*
 * Turns the values that the rest of the class reads and decides, such as a card's status, an ask
 * state or an outcome, into short display lines. Each method builds its text from its arguments
 * and keeps no state, so callers ask again when a value changes. Optional pieces carry their own
 * leading space or dot, so an absent one leaves no gap.
 */
namespace Quellor;

// What the co-op pages say about a card and about asking its owner.
public static partial class OnlinePresenceRules
{
    public static string CountLine(int players) => $"{Numbers.Of(players)} {(players == 1 ? "PLAYER" : "PLAYERS")} ONLINE";

    /// <summary>
    /// Own, Blocked and OtherVersion give an empty label. CanAsk also returns Full for an Unknown
    /// status, so such a card reads as full here, while RowLine says "ONLINE".
    /// </summary>
    public static string AskLabel(AskState state) => state switch
    {
        AskState.Free or AskState.CannotHost => "ASK TO JOIN",
        AskState.InMatch => "IN MATCH",
        AskState.Full => Loc.Sense("FULL", "UP"),
        AskState.JustAsked => "ASKED",
        _ => "",
    };

    public static string RowLine(PresenceEntry entry, string mapName)
    {
        var (card, map) = (entry.Card, mapName.ToUpperInvariant());
        // A checkpoint is the last wave already behind the room, hence the one added: 5 gives "
        // FROM WAVE 6", 0 gives nothing.
        var from = card.Checkpoint >= 1 ? $" FROM WAVE {Number(card.Checkpoint + 1)}" : "";
        // Follows the map name directly, as in "· RUINS WAVE 7"; without a map it needs its own
        // dot.
        var wave = card.Wave < 1 ? "" : map.Length > 0 ? $" WAVE {Number(card.Wave)}" : $" · WAVE {Number(card.Wave)}";
        return card.Status switch
        {
            PresenceStatus.Full => "IN CO-OP · ROOM FULL",
            PresenceStatus.Hosting => "HOSTING" + Behind(map) + from,
            PresenceStatus.QuickRoom => "OPEN ROOM" + Behind(map) + from,
            PresenceStatus.Menu => card.CanHost ? "IN MENU · READY FOR CO-OP" : "IN MENU · HOSTS AT RANK 5",
            PresenceStatus.InMatch => (card.Coop ? "PLAYING CO-OP" : "PLAYING SOLO") + Behind(map) + wave,
            _ => "ONLINE",
        };

        static string Behind(string map) => map.Length > 0 ? $" · {map}" : "";
    }

    /// <summary>Empty when there is nothing to say.</summary>
    public static string OutcomeLine(AskOutcome outcome, string callsign)
    {
        var name = callsign.Length > 0 ? Loc.AsTyped(callsign) : "PLAYER";
        // Accepted and Cancelled fall through to the empty line.
        return outcome switch
        {
            AskOutcome.Declined => $"{name} SAID NO",
            AskOutcome.NoAnswer => $"NO ANSWER FROM {name}",
            AskOutcome.Offline => $"{name} WENT OFFLINE",
            AskOutcome.Full => $"{name}'S ROOM IS FULL",
            AskOutcome.Version => JoinRecovery.OtherVersionLine,
            AskOutcome.Busy => $"{name} IS BUSY · TRY AGAIN",
            AskOutcome.NoHost => $"{name} CAN'T HOST YET",
            AskOutcome.Failed => "NO CONNECTION",
            _ => "",
        };
    }

    public static string PopupLine(string mapName, int checkpoint) =>
        $"WANTS TO PLAY CO-OP WITH YOU{(mapName.Length > 0 ? $" ON {mapName.ToUpperInvariant()}" : "")}{(checkpoint >= 1 ? $" FROM WAVE {Number(checkpoint + 1)}" : "")}";

    /// <summary>
    /// Rounds up, so 0.2 still shows 1, and anything below zero shows 0.
    /// </summary>
    public static string ClosesLine(double left) => $"CLOSES IN {WholeSeconds(left)} S";

    /// <summary>For a mark: never below nothing, and of two digits at most.</summary>
    public static int DotCount(int friendRequests, int joinRequests) => Math.Min(99, Math.Max(0, friendRequests) + Math.Max(0, joinRequests));

    /// <summary>Those that have begun count.</summary>
    public static string WholeSeconds(double left) => Number((int)Math.Ceiling(Math.Max(0, left)));
}
