namespace Quellor;

/// <summary>
/// A host's room has one place for a partner, and that of a quick match is open to everybody. Whoever takes the place and never comes to the match would keep all
/// others out.
/// </summary>
public sealed partial class NetSession
{
    /// <summary>Seconds. By then a way through the relay is found or given up.</summary>
    private const double ComesWithin = 45;

    private readonly List<string> _inRoom = [];

    /// <summary>Since when somebody could have come. He gets this time once.</summary>
    private readonly Dictionary<string, double> _expectedSince = [];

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
            // Who has been here may come back to his place.
            if (Clock.RealTime - _expectedSince[player] < ComesWithin || _players.ContainsValue(player)) continue;
            _inRoom.RemoveAt(i);
            _ = Meeting.Rooms.Remove(_room!.Id, player);
        }
    }

    private void ForgetPlaces()
    {
        _inRoom.Clear();
        _expectedSince.Clear();
    }
}
