namespace Quellor;

/// <summary>Who sits at the other end.</summary>
public sealed partial class NetSession
{
    /// <summary>The partner's id at the online service, which vouches for it; empty without one, and where nobody knows.</summary>
    public string PartnerPlayer
    {
        get
        {
            if (Kind == SessionKind.OnlineClient) return (_link as RelayLink)?.Host ?? "";
            if (Kind != SessionKind.OnlineHost || NetworkManager.Current is not { } manager) return "";
            foreach (var client in manager.ConnectedClients)
                if (client != 0 && !WasRefused(client) && !WasReplaced(client) && _players.TryGetValue(client, out var player)) return player;
            return "";
        }
    }
}
