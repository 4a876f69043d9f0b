namespace Quellor;

/// <summary>
/// The room only brought the players together: when the service loses it, or passes it on while its host is cut off, the match goes on. A partner finds back for a
/// while, as he knows the way to the host himself.
/// </summary>
public sealed partial class NetSession
{
    private double? _partnerSeenAt;
    private bool _hearsOfRoom;

    /// <summary>The room of this session is gone.</summary>
    public bool RoomLost { get; private set; }

    /// <summary>What a partner has to type now; empty where that would lead nowhere.</summary>
    public string HostRoomCode => Kind switch
    {
        SessionKind.LanHost => JoinCode,
        SessionKind.OnlineHost when CoopFix2Rules.ShowHostCode(true, RelayLost, RoomLost, Net.HasRemotePeers, (Clock.RealTime - _partnerSeenAt) / 60 ?? -1) => JoinCode,
        _ => "",
    };

    /// <summary>The same as somebody elsewhere needs it: with the service at which the room is.</summary>
    public string Invitation => Kind == SessionKind.OnlineHost ? RoomInvite.Of(HostRoomCode).ToString() : HostRoomCode;

    private void WatchRoom(Room room)
    {
        _room = room;
        Meeting.Rooms.Gone.Forget(OnRoomGone);
        Meeting.Rooms.Gone.Listen(this, OnRoomGone);
        Meeting.Rooms.Changed.Forget(SeeRoom);
        Meeting.Rooms.Changed.Listen(this, SeeRoom);
    }

    private void OnRoomGone(string id)
    {
        if (_room?.Id != id || Leaving || _lostHandled || RoomLost) return;
        RoomLost = true;
        NetStopDiag.Log(Kind == SessionKind.OnlineHost ? "HOST_ROOM_LOST" : "CLIENT_ROOM_LOST", $"kept={NetDiag.Flag(Net.IsRunning)} why=gone reach={Device.Profile.Network}");
    }

    private void RoomTick()
    {
        if (_hearsOfRoom != Meeting.Rooms.HasEvents)
        {
            _hearsOfRoom = !_hearsOfRoom;
            if (_hearsOfRoom && _room is { } room) AskForRoom(room.Id);
        }

        if (Kind == SessionKind.LanHost && Clock.RealTime >= _nextAddressAt && _link is LanLink lan && NetworkManager.Current!.Transport is UdpTransport) FollowAddress(lan);
        if (Kind != SessionKind.OnlineHost) return;
        KeepPlaceFree();
        if (Net.HasRemotePeers) _partnerSeenAt = Clock.RealTime;
        else if (RoomLost && !InMatch && !LoadingScreen.Visible)
        {
            // Nobody could come in any more. The lobby sees that it is closed, and opens another.
            DropSession("room_gone");
            SetStatus(ClosingLine);
        }
    }

    /// <summary>The service forgets whom it hasn't heard for long, and he wasn't there to be told.</summary>
    private async void AskForRoom(string id)
    {
        var room = await Wait.For(this, Meeting.Rooms.Read(id), Patience);
        if (room.Error == OnlineError.LobbyNotFound || room.Ok && !RoomRules.IsIn(room.Value, Meeting.Accounts.Player)) OnRoomGone(id);
        else if (room.Ok) SeeRoom(room.Value);
    }
}
