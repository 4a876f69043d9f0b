using System.Globalization;

namespace Quellor;

/// <summary>How people, rooms and maps are called on the pages where players find one another.</summary>
public static class FindCoopRules
{
    /// <summary>Without letters that look like one another.</summary>
    private const string TagLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

    /// <summary>Whoever has never chosen a name is told apart from others like him.</summary>
    public static string Shown(string callsign, string player)
    {
        if (callsign is not ("" or GameSettings.DefaultCallsign)) return callsign;
        var name = Loc.T(GameSettings.DefaultCallsign);
        return player.Length > 0 ? $"{name}·{Tag(player)}" : name;
    }

    /// <summary>Four letters that follow from an id.</summary>
    public static string Tag(string player)
    {
        var hash = 2_166_136_261u;
        foreach (var letter in player) hash = (hash ^ letter) * 16_777_619u;
        return string.Create(4, hash, static (tag, rest) =>
        {
            for (var i = 0; i < tag.Length; i++, rest >>= 5) tag[i] = TagLetters[(int)(rest & 31)];
        });
    }

    public static string InviteWaitLine(string friend) => $"JOINING {Loc.AsTyped(friend)}\nTHE ROOM IS OPENING...";

    public static (string First, string Second) InvitedLines(string friend, bool roomIsUp) => roomIsUp ? ($"INVITE SENT TO {Loc.AsTyped(friend)}", "WAITING FOR THEM...") : ("OPENING THE ROOM...", $"INVITING {Loc.AsTyped(friend)}");

    public static string MapLine(string mapName, int tier, string tierName, int checkpoint) => string.Join(" · ", new[]
    {
        mapName.ToUpperInvariant(),
        tier > 0 ? $"TIER {Number(tier)}" : "",
        tierName.ToUpperInvariant(),
        checkpoint >= 1 ? $"FROM WAVE {Number(checkpoint + 1)}" : "",
    }.Where(static part => part.Length > 0));

    /// <param name="hours">Since he was last seen; below 0 for never.</param>
    public static string FriendLine(bool online, bool inMatch, string status, double hours) =>
        online ? inMatch ? "ONLINE · IN MATCH" : status.Length == 0 ? "ONLINE" : $"ONLINE · {status.ToUpperInvariant()}"
        : hours < 0 ? "OFFLINE"
        : hours < 1 ? $"OFFLINE · LAST SEEN {Number(Math.Max(1, (int)(hours * 60)))} MIN AGO"
        : hours < 48 ? $"OFFLINE · LAST SEEN {Number((int)hours)} H AGO"
        : $"OFFLINE · LAST SEEN {Number((int)(hours / 24))} D AGO";

    private static string Number(int number) => number.ToString(CultureInfo.InvariantCulture);
}
