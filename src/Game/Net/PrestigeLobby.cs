namespace Quellor;

/// <summary>In the lobby partners show each other where they have put their prestige points. Nothing in a match depends on it.</summary>
public static class PrestigeLobby
{
    private static readonly Announcement<(PrestigeNetBuild build, string callsign)> ToHost =
        new(SendTo.Host, static said => Hear(said.build, said.callsign), name: "zorvik.lobby.prestige", anywhere: true);

    private static readonly Announcement<(PrestigeNetBuild build, string callsign)> ToGuests =
        new(SendTo.Clients, static said => Hear(said.build, said.callsign), name: "zorvik.lobby.prestige.host", anywhere: true);

    private static (PrestigeNetBuild Build, string Callsign, int Peers)? _sent;

    /// <summary>Null before he has told anything.</summary>
    public static PrestigeBuild? PartnerBuild { get; private set; }

    public static string PartnerCallsign { get; private set; } = "";

    /// <summary>Called each frame. Tells whatever has changed.</summary>
    /// <param name="inMatch">There, builds travel with their players.</param>
    public static void Tick(bool inMatch)
    {
        var peers = NetworkManager.Current is not { IsListening: true, ShuttingDown: false } net ? 0 : net.IsServer ? net.ConnectedClients.Count - 1 : net.IsConnectedClient ? 1 : 0;
        if (peers < 1)
        {
            if (_sent is not null || PartnerBuild is not null) Forget();
            return;
        }

        var now = (PrestigeWeb.NetBuild, GameSettings.Callsign, peers);
        if (inMatch || _sent == now) return;
        _sent = now;
        var said = (now.NetBuild, now.Callsign);
        if (Net.IsServer) ToGuests.Send(said);
        else ToHost.Send(said);
    }

    private static void Hear(PrestigeNetBuild told, string callsign)
    {
        PartnerBuild = new PrestigeBuild();
        PartnerBuild.LoadWire(told.low, told.high, told.Ceiling);
        PartnerCallsign = GameSettings.SanitizeCallsign(callsign);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void Forget() => (_sent, PartnerBuild, PartnerCallsign) = (null, null, "");
}
