namespace Quellor;

/// <summary>Which part this process plays in the match. Without a session it decides everything itself.</summary>
public static class Net
{
    public static bool IsRunning => NetworkManager.Current is { IsListening: true };

    public static bool IsServer => NetworkManager.Decides;

    /// <summary>A guest in somebody else's match.</summary>
    public static bool IsClientOnly => !NetworkManager.Decides;

    /// <summary>This process hosts, and somebody has joined.</summary>
    public static bool HasRemotePeers => NetworkManager.Current is { IsListening: true, IsServer: true, ConnectedClients.Count: > 1 };

    public static ulong LocalClientId => NetworkManager.LocalId;
}
