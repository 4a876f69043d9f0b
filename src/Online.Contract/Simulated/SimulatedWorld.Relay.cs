using System.Security.Cryptography;

namespace Quellor.Contract;

/// <summary>Places at a relay that carries nothing: players in one process have lines of their own.</summary>
public sealed partial class SimulatedWorld
{
    private readonly Dictionary<string, (string Host, byte[] Key, byte Slots)> _relays = [];

    /// <summary>Hosts who have left. Their places at the relay are known a while longer.</summary>
    public HashSet<string> SilentHosts { get; } = [];

    public Region[] Regions { get; set; } = [new("home", "Home", "127.0.0.1:9")];

    public RelayPlace HostRelay(string player)
    {
        var code = new string(_chance.GetItems<char>(RoomRules.CodeLetters, RoomRules.CodeLength));
        _relays[code] = (player, RandomNumberGenerator.GetBytes(32), 0);
        return new RelayPlace(code, Regions[0].Id, Regions[0].Address, [], 0, _relays[code].Key);
    }

    public Answer<RelayPlace> JoinRelay(string player, string code)
    {
        if (!_relays.TryGetValue(code, out var relay) || relay.Host == player) return OnlineError.RelayGone;
        var slot = (byte)(relay.Slots + 1);
        _relays[code] = relay with { Slots = slot };
        Tell(relay.Host, new OnlineEvent(Partner: new RelayPartner(code, slot, player)));
        return new RelayPlace(code, Regions[0].Id, Regions[0].Address, [], slot, RelayKeys.ForSlot(relay.Key, slot), RelayKeys.Word(relay.Key, slot, player));
    }

    public bool HasRelay(string code) => _relays.TryGetValue(code, out var relay) && !SilentHosts.Contains(relay.Host);
}
