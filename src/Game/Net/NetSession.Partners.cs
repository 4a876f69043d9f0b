namespace Quellor;

/// <summary>Who may join, and what becomes of a partner's old connection when the same partner comes back.</summary>
public sealed partial class NetSession
{
    /// <summary>The reason given to whoever finds both places taken.</summary>
    private const string ReasonFull = "full";

    private const string ReasonStranger = "stranger";

    /// <summary>Which player is behind a client number.</summary>
    private readonly Dictionary<ulong, string> _players = [];
    private readonly HashSet<ulong> _replacedClients = [];
    private readonly List<ulong> _staleToDrop = [];

    /// <summary>The client went because the same player has come back under a new number.</summary>
    public bool WasReplaced(ulong client) => _replacedClients.Contains(client);

    /// <summary>Host: the player behind a client number, under the same name each time he comes; empty where nobody knows.</summary>
    internal string PlayerAt(ulong client) => _players.GetValueOrDefault(client, "");

    /// <summary>Lets one partner in, and again the same one while the old connection still lingers.</summary>
    private string? Admit(ulong client, int link, NetReader said)
    {
        if (_link.Recognise(link, said) is not { Length: > 0 } player) return ReasonStranger;
        if (KeepsOut(player)) return ReasonFull;
        // Before the map is on its way: who has begun to load it can't be told to wait.
        if (client != 0 && GameSession.I.Live() is { IsDecided: true }) return CoopFix2Rules.ReasonMatchOver;
        foreach (var other in NetworkManager.Current!.ConnectedClients)
        {
            if (other == 0 || _players.GetValueOrDefault(other) == player || WasRefused(other)) continue;
            if (!IsCutOff(other, NetworkManager.Current.Transport.OriginOf(link))) return ReasonFull;
            _players[other] = player;
        }

        _players[client] = player;
        return null;
    }

    /// <summary>
    /// Nothing is heard of him any more, and now somebody comes from the same machine: it is he. On the own network he has another name for each address of his host,
    /// who may have changed from cable to radio.
    /// </summary>
    private static bool IsCutOff(ulong client, string origin) =>
        origin.Length > 0 && NetworkManager.Current!.OriginOf(client) == origin && !NetworkManager.Current.Hears(client, LinkWatchRules.AbsentSeconds);

    /// <summary>A player who rejoins has a new number, while the old connection may linger for a minute, and with it a body that nobody drives.</summary>
    private void NoteNewcomer(ulong newcomer)
    {
        foreach (var other in NetworkManager.Current!.ConnectedClients)
        {
            if (other == 0 || other == newcomer || _players.GetValueOrDefault(other) != _players.GetValueOrDefault(newcomer)) continue;
            if (!_replacedClients.Add(other)) continue;
            _staleToDrop.Add(other);
            Log.Info($"[NetSession] Partner reconnected as client {newcomer}: dropping the old connection {other}");
        }
    }

    private void DropReplacedClients()
    {
        if (_staleToDrop.Count == 0) return;
        foreach (var client in _staleToDrop) NetworkManager.Current?.Disconnect(client);
        _staleToDrop.Clear();
    }

    private void ForgetPartners()
    {
        _players.Clear();
        _replacedClients.Clear();
        _staleToDrop.Clear();
        ForgetRefused();
    }
}
