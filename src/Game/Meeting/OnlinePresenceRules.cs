using System.Globalization;
using System.Text;

namespace Quellor;

/// <summary>
/// How a card is written and read, who may be asked, and what is answered by itself. A card is a public room: anybody reads its data, and whoever
/// wants to join its owner enters, with his request in what he says of himself. The answers stand inside.
/// </summary>
public static partial class OnlinePresenceRules
{
    public const int CardMembers = 4;

    // Seconds.
    public const double HeartbeatEvery = 20, HeartbeatWithoutEvents = 5, PushGap = 2.5, WaveGap = 20, ListEvery = 12, FindGap = 1.1, RetryAfter = 20, LookAgainAfter = 120;
    public const double MenuGone = 1.5, BetweenScenes = 25;
    public const double AskCooldown = 60, PopupLife = 30, AskWait = 40, AcceptedWait = 45, AskPoll = 3, AskPollWithoutEvents = 1.5, StaleAsker = 60;

    public const string AnswerOk = "OK", AnswerNo = "NO", AnswerFull = "FULL", AnswerVersion = "VER", AnswerNoHost = "NOHOST";

    public const string KeyRequest = "rq";

    private const int LongestRequest = 80, HighestRank = 9_999, HighestWave = 99_999;

    /// <summary>Cards of other versions are never found.</summary>
    public static string IndexKey(string version) => "qlp1|" + CleanVersion(version);

    /// <summary>What anybody may read.</summary>
    public static Dictionary<string, string> Write(in PresenceCard card, bool hidden, string version) => new()
    {
        ["k"] = IndexKey(version),
        ["st"] = StatusCode(card.Status),
        ["cs"] = GameSettings.SanitizeCallsign(card.Callsign),
        ["rk"] = Number(Math.Clamp(card.Rank, 0, HighestRank)),
        ["mp"] = CleanToken(card.MapId, 32),
        ["cp"] = Number(Math.Max(0, card.Checkpoint)),
        ["ch"] = card.CanHost ? "1" : "0",
        ["qc"] = card.Status == PresenceStatus.QuickRoom ? CleanToken(card.RoomCode, 12).ToUpperInvariant() : "",
        ["hd"] = hidden ? "1" : "0",
        ["md"] = card.Coop ? "C" : "S",
        ["wv"] = Number(Math.Clamp(card.Wave, 0, HighestWave)),
    };

    /// <summary>Null for what is no card of this version.</summary>
    public static PresenceEntry? Read(Room room, string version)
    {
        if (Said("k") != IndexKey(version)) return null;
        var checkpoint = ParseInt(Said("cp"), 0, 1_000);
        return new PresenceEntry(room.Id, room.Host, Said("hd") == "1", CleanVersion(version), new PresenceCard(
            ParseStatus(Said("st")), GameSettings.SanitizeCallsign(Said("cs")), ParseInt(Said("rk"), 0, HighestRank), CleanToken(Said("mp"), 32),
            CleanToken(Said("qc"), 12).ToUpperInvariant(), CheckpointRules.IsCheckpoint(checkpoint) ? checkpoint : 0, ParseInt(Said("wv"), 0, HighestWave),
            Said("ch") == "1", Said("md") == "C"));

        string Said(string key) => room.Data.GetValueOrDefault(key, "");
    }

    public static PresenceStatus ParseStatus(string text) =>
        text.Length > 0 && text[0] != '?' && Enum.IsDefined((PresenceStatus)text[0]) ? (PresenceStatus)text[0] : PresenceStatus.Unknown;

    public static string StatusCode(PresenceStatus status) => ((char)(status == PresenceStatus.Unknown ? PresenceStatus.Menu : status)).ToString();

    public static string EncodeRequest(string callsign, int rank, string version) =>
        string.Join('|', GameSettings.SanitizeCallsign(callsign), Number(Math.Clamp(rank, 0, HighestRank)), CleanVersion(version));

    /// <summary>Null for whoever says nothing of himself, or too much.</summary>
    public static (string Callsign, int Rank, string Version)? DecodeRequest(string? text)
    {
        if (text is not { Length: > 0 and <= LongestRequest } || text.Split('|') is not [var callsign, var rank, var version, ..]) return null;
        return GameSettings.SanitizeCallsign(callsign) is { Length: > 0 } name ? (name, ParseInt(rank, 0, HighestRank), CleanVersion(version)) : null;
    }

    /// <summary>What needs no decision of the player's; null when he is to be asked.</summary>
    public static string? AutoAnswer(string askersVersion, string myVersion, PresenceStatus mine, bool canHost) =>
        CleanVersion(askersVersion) != CleanVersion(myVersion) ? AnswerVersion
        : mine is PresenceStatus.InMatch or PresenceStatus.Full ? AnswerFull
        : mine == PresenceStatus.Menu && !canHost ? AnswerNoHost
        : null;

    /// <summary>An answer as it was read; empty until there is one.</summary>
    public static string CleanWord(string? word) => CleanToken(word, 16).ToUpperInvariant();

    /// <summary>What an answer comes to; null while there is more to wait for. Any other word is the code of the room.</summary>
    public static AskOutcome? ReadAnswer(string word) => word switch
    {
        "" or AnswerOk => null,
        AnswerNo => AskOutcome.Declined,
        AnswerFull => AskOutcome.Full,
        AnswerVersion => AskOutcome.Version,
        AnswerNoHost => AskOutcome.NoHost,
        _ => AskOutcome.Accepted,
    };

    /// <param name="acceptedAt">0 before that.</param>
    public static double AskDeadline(double sentAt, double acceptedAt) => acceptedAt <= 0 ? sentAt + AskWait : Math.Max(sentAt + AskWait, acceptedAt + AcceptedWait);

    /// <param name="sinceLastAsk">Seconds; below 0 for never.</param>
    public static AskState CanAsk(PresenceEntry entry, string myVersion, string me, bool blocked, double sinceLastAsk)
    {
        if (me.Length > 0 && entry.PlayerId == me) return AskState.Own;
        if (blocked) return AskState.Blocked;
        if (entry.Version != CleanVersion(myVersion)) return AskState.OtherVersion;
        return entry.Status switch
        {
            PresenceStatus.InMatch => AskState.InMatch,
            PresenceStatus.Full or PresenceStatus.Unknown => AskState.Full,
            PresenceStatus.Menu when !entry.Card.CanHost => AskState.CannotHost,
            _ => sinceLastAsk is >= 0 and < AskCooldown ? AskState.JustAsked : AskState.Free,
        };
    }

    public static bool Listed(PresenceEntry entry, string me, bool blocked) => !entry.Hidden && !blocked && entry.PlayerId != me && entry.Callsign.Length > 0;

    /// <summary>Whoever can be joined first, then the most experienced.</summary>
    public static void Sort(List<PresenceEntry> list) => list.Sort(static (one, other) =>
        Order(one.Status) != Order(other.Status) ? Order(one.Status) - Order(other.Status)
        : one.Card.Rank != other.Card.Rank ? other.Card.Rank - one.Card.Rank
        : string.CompareOrdinal(one.Callsign, other.Callsign));

    /// <summary>Who hides himself still has a card while his quick room is open, or nobody would find it.</summary>
    public static bool CardWanted(bool here, bool reachable, bool showOnline, bool quickRoom) => here && reachable && (showOnline || quickRoom);

    /// <param name="sinceLast">Seconds since the card was last written.</param>
    public static bool PushDue(bool changed, bool onlyWave, bool inMatch, double sinceLast) => changed && sinceLast >= (onlyWave && inMatch ? WaveGap : PushGap);

    /// <summary>Letters, digits, "_" and "-".</summary>
    public static string CleanToken(string? text, int longest) => Clean(text, longest, static letter => char.IsLetterOrDigit(letter) || letter is '_' or '-');

    public static string CleanVersion(string? version) => Clean(version, 16, static letter => char.IsLetterOrDigit(letter) || letter is '.' or '-') is { Length: > 0 } clean ? clean : "0";

    public static int ParseInt(string text, int min, int max) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? Math.Clamp(number, min, max) : min;

    private static int Order(PresenceStatus status) => status switch { PresenceStatus.Hosting => 0, PresenceStatus.QuickRoom => 1, PresenceStatus.Menu => 2, PresenceStatus.Full => 3, _ => 4 };

    private static string Clean(string? text, int longest, Func<char, bool> allowed)
    {
        var clean = new StringBuilder();
        foreach (var letter in text ?? "")
        {
            if (clean.Length == longest) break;
            if (allowed(letter)) clean.Append(letter);
        }

        return clean.ToString();
    }

    private static string Number(int number) => number.ToString(CultureInfo.InvariantCulture);
}
