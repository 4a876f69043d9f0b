namespace Quellor;

/// <summary>
/// The room only brought the players together: when the service loses it, or passes it on while its host is cut off, the match goes on. A partner finds back for a
/// while, as he knows the way to the host himself.
/// </summary>
public sealed partial class NetSession
{
    private double? _partnerSeenAt;

    /// <summary>The room of this match is gone.</summary>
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
    }

    private void OnRoomGone(string id)
    {
        if (_room?.Id != id || Leaving || _lostHandled || RoomLost) return;
        if (InMatch)
        {
            RoomLost = true;
            Log.Info($"{Diag}ev={(Kind == SessionKind.OnlineHost ? "HOST" : "CLIENT")}_ROOM_LOST kept={NetDiag.Flag(Net.IsRunning)} why=gone");
        }
        else if (Kind == SessionKind.OnlineHost && !Net.HasRemotePeers)
        {
            // Nobody could come in any more. The lobby sees that it is closed, and opens another.
            DropSession("room_gone");
            SetStatus(ClosingLine);
        }
    }

    private void PartnerSeenTick()
    {
        if (Kind == SessionKind.OnlineHost && Net.HasRemotePeers) _partnerSeenAt = Clock.RealTime;
    }
}
