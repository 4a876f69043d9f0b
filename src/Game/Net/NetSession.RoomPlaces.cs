namespace Quellor;

/// <summary>
/// A host's room has one place for a partner, and that of a quick match is open to everybody. Whoever takes the place and never comes to the match would keep all
/// others out.
/// </summary>
public sealed partial class NetSession
{
    /// <summary>
    /// Seconds. By then a way through the relay is found or given up. After each who didn't come, the next one has less: one stranger may have many names, and
    /// whoever is on his way gets in also when he has lost his place in the room.
    /// </summary>
    private const double ComesWithin = 45, ComesAtOnce = 10;

    private readonly List<string> _inRoom = [];
    private int _neverCame;

    /// <summary>Since when somebody could have come. He gets this time once, and again when his line breaks.</summary>
    private readonly Dictionary<string, double> _expectedSince = [];

    /// <summary>The room's code stands on the host's card. Those whom he has blocked read it, too.</summary>
    public bool IsOpenToAll { get; private set; }

    /// <summary>Anybody may come who is looking for a match, but nobody whom this player has blocked.</summary>
    public void OpenToAll() => IsOpenToAll = Kind == SessionKind.OnlineHost;

    /// <summary>Whoever is blocked while he plays here goes on, but doesn't come back.</summary>
    private bool KeepsOut(string player) => IsOpenToAll && VoiceChat.I.IsBlocked(player) && player != PartnerPlayer;

    private void SeeRoom(Room room)
    {
        if (Kind != SessionKind.OnlineHost || room.Id != _room?.Id) return;
        _inRoom.Clear();
        _inRoom.AddRange(room.Members.Select(static member => member.Player).Where(player => player != Meeting.Accounts.Player));
        foreach (var player in _inRoom) _expectedSince.TryAdd(player, Clock.RealTime);
    }

    private void KeepPlaceFree()
    {
        for (var i = _inRoom.Count - 1; i >= 0; i--)
        {
            var player = _inRoom[i];
            if (player == PartnerPlayer) (_expectedSince[player], _neverCame) = (Clock.RealTime, 0);
            if (!KeepsOut(player) && Clock.RealTime - _expectedSince[player] < Math.Max(ComesAtOnce, ComesWithin / (1 + _neverCame))) continue;
            _inRoom.RemoveAt(i);
            _neverCame++;
            _ = Meeting.Rooms.Remove(_room!.Id, player);
        }
    }

    private void ForgetPlaces()
    {
        _inRoom.Clear();
        _expectedSince.Clear();
        (_neverCame, IsOpenToAll) = (0, false);
    }
}
