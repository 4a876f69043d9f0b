using System.Net;

namespace Quellor;

/// <summary>The relay of the online service, sealed from end to end. The service's signed word tells the host who a partner is.</summary>
/// <param name="invite">The room's code.</param>
/// <param name="relay">Where <paramref name="place"/> says, already looked up.</param>
/// <param name="host">Who hosts there, by his id at the service.</param>
/// <param name="knowsWay">Guest: he has been there before.</param>
public sealed class RelayLink(string invite, RelayPlace place, IPEndPoint relay, string host, bool knowsWay = false) : IMatchLink
{
    private RelayTransport? _transport;

    public string Invite => invite;

    public string Host => host;

    /// <summary>The relay refuses this end, or is silent.</summary>
    public bool IsLost => _transport?.IsLost ?? false;

    /// <summary>The relay knows this end no more: nothing will come that way again.</summary>
    public bool IsRefused => _transport?.IsRefused ?? false;

    public ITransport Open() => _transport = new RelayTransport(relay, place.Ticket, place.Slot, slot => place.Slot == 0 ? RelayKeys.ForSlot(place.Key, slot) : place.Key)
    {
        Name = place.Address, ConnectAttempts = CoopFix2Rules.RoomConnectAttempts(knowsWay), DisconnectTimeout = NetSession.LongestSilenceMs,
    };

    public byte[] Introduce()
    {
        var said = new NetWriter(120);
        said.Text(place.Word);
        return said.Written.ToArray();
    }

    public string? Recognise(int link, NetReader said)
    {
        var word = said.Text();
        if (_transport is not null) return RelayKeys.Who(place.Key, _transport.SlotOf(link), word);
        // Partners in this process have a line of their own, without slots.
        for (byte slot = 1; slot < 8; slot++)
            if (RelayKeys.Who(place.Key, slot, word) is { } player) return player;
        return null;
    }
}
