/*
 * Reads the kind byte of an incoming message and passes the rest to the objects, scenes, poses,
 * calls or announcements it concerns, by one switch for a host and another for a client. A joining
 * client sends its hello first; the host checks it, answers with a welcome and then invites the
 * client to its scene. Messages about objects may cross a despawn or a change of owner, so late
 * ones are dropped quietly, while impossible ones throw BadMessageException, which ends the link.
 * Returning early with bytes unread is fine, since the receiving loop moves to the message's end.
 */
namespace Quellor.Engine;

/// <summary>The messages themselves: what a host takes from a client, and a client from its host.</summary>
public sealed partial class NetworkManager
{
    private void Take(Remote remote, NetReader from)
    {
        // The cast accepts any byte; a value without a case ends in the default branch of either
        // switch and throws.
        var kind = (Message)from.Byte();
        if (IsServer) TakeAsHost(remote, kind, from);
        else TakeAsClient(remote, kind, from);
    }

    private void TakeAsHost(Remote remote, Message kind, NetReader from)
    {
        // Equal means wrong both ways: approved and a hello (true == true) is a second one, not
        // approved and anything else (false == false) comes too early.
        if (remote.Approved == (kind == Message.Hello)) throw new BadMessageException(remote.Approved ? "a second hello" : "no hello");
        switch (kind)
        {
            case Message.Hello: Greet(remote, from); break;
            case Message.SceneLoaded: Scenes.Loaded(remote, from); break;
            case Message.Synchronised: Scenes.Synchronised(remote); break;
            case Message.Values:
                if (DrivenBy(remote, from.PackedULong(), "values") is { } changed) changed.ReadValues(from, fromOwner: true, announce: true);
                break;
            case Message.Poses: Poses.Take(remote, from); break;
            case Message.Call: TakeCall(remote, from); break;
            case Message.Announcement: TakeAnnouncement(remote, from); break;
            default: throw new BadMessageException($"a message ({kind}) that only a host sends");
        }
    }

    private void TakeAsClient(Remote host, Message kind, NetReader from)
    {
        switch (kind)
        {
            case Message.Welcome: Enter(host, from.PackedULong()); break;
            case Message.LoadScene:
                IsSynchronised = false;
                Scenes.Follow(from);
                break;
            case Message.Synchronised:
                IsSynchronised = true;
                // The host hears back only after the flag is set here, and Open announces waiting
                // spawns ahead of this answer.
                Tell(host, Open(Message.Synchronised));
                break;
            case Message.Spawn: Objects.Appear(from); break;
            case Message.Despawn: Objects.Vanish(from.PackedULong()); break;
            case Message.Owner: Objects.Find(from.PackedULong())?.ChangeOwner(from.PackedULong()); break;
            case Message.Values: Objects.Find(from.PackedULong())?.ReadValues(from, fromOwner: false, announce: true); break;
            case Message.Poses: Poses.Take(host, from); break;
            case Message.Call: TakeCall(host, from); break;
            case Message.Announcement: TakeAnnouncement(host, from); break;
            default: throw new BadMessageException($"a message ({kind}) that no host sends");
        }
    }

    /// <summary>
    /// The order of the fields must stay the one in which Greet reads them.
    /// </summary>
    private void SayHello(Remote host)
    {
        var message = Open(Message.Hello);
        message.Text(Version);
        message.UInt(NetworkType.HashOfAll);
        message.Block(JoinData);
        Tell(host, message);
    }

    private void Greet(Remote remote, NetReader from)
    {
        var version = from.Text();
        var hash = from.UInt();
        // The reader gets its own copy of the block, so Approve can't read beyond the join data.
        var said = new NetReader(from.Block());
        from.Finish();
        // Only a candidate: _lastClient moves once the client is accepted. After client 2, a
        // refused one and the next to try are both offered 3.
        var number = _lastClient + 1;
        // Approve is asked only if version and hash both match; without a handler, null lets the
        // client in.
        var refusal = version != Version || hash != NetworkType.HashOfAll ? OtherVersion : Approve?.Invoke(number, remote.Link, said);
        if (refusal is not null)
        {
            Log.Info($"[Net] Somebody was refused: {refusal}.");
            Dismiss(remote, refusal, tell: true);
            return;
        }

        remote.ClientId = _lastClient = number;
        remote.Approved = true;
        var message = Open(Message.Welcome);
        message.PackedULong(number);
        Tell(remote, message);
        Welcome(number);
        // Handlers of ClientConnected ran inside Welcome and may have disconnected this client
        // already.
        if (_remotes.Contains(remote)) Scenes.Invite(remote);
    }

    private void Enter(Remote host, ulong number)
    {
        host.Approved = true;
        LetWatch(host, true);
        LocalClientId = number;
        // The host's 0 is added without an event, so ClientConnected is raised once, for our own
        // number, when LocalClientId is already set.
        _clients.Add(0);
        Welcome(number);
    }

    private void TakeCall(Remote remote, NetReader from)
    {
        var id = from.PackedULong();
        var part = from.Byte();
        var index = from.Byte();
        if (Objects.Find(id) is not { } target)
        {
            // A client just ignores a call on an object it doesn't find; the host does so only if
            // the id once existed.
            if (IsServer && !Objects.WasKnown(id)) throw new BadMessageException($"a call on object {id}, which never was");
            return;
        }

        // Part and index come from the wire, so both are checked before they are used to index.
        if (part >= target.Parts.Length) throw new BadMessageException($"a call on a part that \"{target.Name}\" hasn't got");
        var on = target.Parts[part];
        var calls = NetworkType.Of(on.GetType()).Calls;
        if (index >= calls.Length) throw new BadMessageException($"a call that {on.GetType().Name} hasn't got");
        var call = calls[index];
        if (IsServer)
        {
            if (call.Reach != SendTo.Host) throw new BadMessageException($"{call.Name}, which only the host may call");
            // Null means the sender lost the object while the call was under way, so it is dropped
            // without penalty.
            if (call.Right == CallRight.Owner && DrivenBy(remote, id, call.Name) is null) return;
        }
        else if (call.Reach == SendTo.Owner && !target.IsOwner)
        {
            // It has been given to somebody else, who alone could answer.
            return;
        }

        call.Receive(on, from, remote.ClientId);
    }

    private void TakeAnnouncement(Remote remote, NetReader from)
    {
        var hash = from.UInt();
        if (Announcement.Find(hash) is not { } said) throw new BadMessageException($"an announcement ({hash}) that nobody knows");
        if (IsServer && said.Reach != SendTo.Host) throw new BadMessageException($"{said.Name}, which only the host may say");
        said.Receive(from, remote.ClientId);
    }

    /// <summary>
    /// Host: the object that a client speaks for. Null when it is gone or was given to another meanwhile: the message crossed that.
    /// </summary>
    internal NetworkObject? DrivenBy(Remote remote, ulong id, string what)
    {
        if (Objects.Find(id) is not { } target)
            return Objects.WasKnown(id) ? null : throw new BadMessageException($"{what} for object {id}, which never was");
        // If an object went from client 3 to client 5, a message from 5 gets it, a late one from 3
        // gets null, and one from 7, which never owned it, throws.
        if (target.OwnerId == remote.ClientId) return target;
        return target.WasOwnedBy(remote.ClientId) ? null : throw new BadMessageException($"{what} for \"{target.Name}\", which it doesn't own");
    }
}
