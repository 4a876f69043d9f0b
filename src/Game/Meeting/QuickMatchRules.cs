using System.Globalization;

namespace Quellor;

public enum QuickMatchPhase { Idle, Searching, Joining, NoRoom }

/// <summary>Which open room is joined, who gives way when two have opened one, and what the player is told meanwhile.</summary>
public static class QuickMatchRules
{
    public const float SearchMin = 10f, SearchMax = 16f;

    // Seconds between two looks while searching, and while an own room waits; the longest search, and how long it goes on after a room was full.
    public const double PollEvery = 4, YieldEvery = 3, LongestWait = 45, GoOnFor = 4, NoRoomFor = 6;

    public const string WaitingLine = "WAITING FOR A PARTNER · START SOLO";

    /// <summary>Before the search of whoever can't open a room yet.</summary>
    public const string OnlyJoinsLine = "JOIN AN OPEN ROOM";

    public static string WaitingForRoomLine => HasFinger ? "A ROOM IS OPENING · JOINING SOON · TAP TO STOP" : "A ROOM IS OPENING · JOINING SOON · PRESS TO STOP";

    private static bool HasFinger => MenuInput.Last == MenuDevice.Touch;

    /// <summary>What one player may join.</summary>
    /// <param name="Highest">The wave of the highest checkpoint that he has reached on a map.</param>
    public sealed record Seeker(string Me, string Version, Func<string, bool> Blocked, Func<string, int> Highest)
    {
        public bool Knows(PresenceEntry room) => room.Checkpoint < 1 || Highest(room.Card.MapId) >= room.Checkpoint;

        public bool MayMeet(PresenceEntry card) =>
            card.Status == PresenceStatus.QuickRoom && card.PlayerId != Me && card.Version == OnlinePresenceRules.CleanVersion(Version) && !Blocked(card.PlayerId);
    }

    /// <summary>The first that begins with wave 1, else the first whose start he has reached himself.</summary>
    /// <param name="tried">Codes of rooms that he didn't get into.</param>
    public static PresenceEntry? PickRoom(IReadOnlyList<PresenceEntry> cards, Seeker seeker, IReadOnlySet<string> tried)
    {
        var open = cards.Where(card => card.RoomCode.Length > 0 && seeker.MayMeet(card) && seeker.Knows(card) && !tried.Contains(card.RoomCode)).ToArray();
        return open.FirstOrDefault(static card => card.Checkpoint < 1) ?? open.FirstOrDefault();
    }

    /// <summary>Somebody's room has no code yet, and will soon.</summary>
    public static bool SomeoneOpening(IReadOnlyList<PresenceEntry> cards, Seeker seeker) => cards.Any(card => card.RoomCode.Length == 0 && seeker.MayMeet(card) && seeker.Knows(card));

    /// <summary>Of rooms that begin with the same wave, that of the lowest id stays, and all others go there. Null for whoever stays.</summary>
    public static PresenceEntry? YieldTo(IReadOnlyList<PresenceEntry> cards, Seeker seeker, int myCheckpoint) => seeker.Me.Length == 0 ? null : cards
        .Where(card => card.RoomCode.Length > 0 && seeker.MayMeet(card) && seeker.Knows(card)
            && card.Checkpoint == myCheckpoint && card.PlayerId.Length > 0 && string.CompareOrdinal(seeker.Me, card.PlayerId) > 0)
        .MinBy(static card => card.PlayerId, StringComparer.Ordinal);

    public static string Line(QuickMatchPhase phase, double left, string who, string mapName, int checkpoint) => phase switch
    {
        QuickMatchPhase.NoRoom => "NO OPEN ROOM RIGHT NOW · TRY AGAIN",
        QuickMatchPhase.Searching when HasFinger => $"SEARCHING · {OnlinePresenceRules.WholeSeconds(left)} S · TAP TO STOP",
        QuickMatchPhase.Searching => $"SEARCHING · {OnlinePresenceRules.WholeSeconds(left)} S · PRESS TO STOP",
        QuickMatchPhase.Joining => $"JOINING {(who.Length > 0 ? GameSettings.CallsignInText(who) : "ROOM")}{(mapName.Length > 0 ? $" · {mapName.ToUpperInvariant()}" : "")}"
            + (checkpoint >= 1 ? string.Create(CultureInfo.InvariantCulture, $" FROM WAVE {checkpoint + 1}") : ""),
        _ => "JOIN AN OPEN ROOM OR START ONE",
    };
}
