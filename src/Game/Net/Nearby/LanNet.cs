using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Quellor;

/// <summary>Sockets that speak to a whole network, and the addresses at which it listens.</summary>
internal static class LanNet
{
    private const int MostTargets = 24;

    /// <param name="port">Where the others look. When another program sits there, any free one is taken.</param>
    /// <param name="near">Speaks with this machine only.</param>
    public static Socket Open(int port, bool near, out bool onPort)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { EnableBroadcast = true };
        var address = near ? IPAddress.Loopback : IPAddress.Any;
        try
        {
            // Two copies of the game on one machine both listen.
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, true);
            socket.Bind(new IPEndPoint(address, port));
            onPort = port != 0;
        }
        catch (SocketException)
        {
            socket.Bind(new IPEndPoint(address, 0));
            onPort = false;
        }

        return socket;
    }

    /// <summary>Broadcast addresses of all networks that this machine is in.</summary>
    /// <param name="gateways">Also the machines that usually lead out of them: a phone that shares its line may be the host.</param>
    public static List<IPAddress> Targets(bool near, bool gateways)
    {
        if (near) return [IPAddress.Loopback];
        List<IPAddress> targets = [IPAddress.Broadcast];
        var found = false;
        try
        {
            foreach (var facts in Networks())
            {
                foreach (var own in facts.UnicastAddresses)
                {
                    if (own.Address.AddressFamily != AddressFamily.InterNetwork || IPAddress.IsLoopback(own.Address)) continue;
                    found = true;
                    AddSubnet(targets, own.Address, own.IPv4Mask, gateways);
                }

                foreach (var gateway in gateways ? facts.GatewayAddresses.Select(static way => way.Address) : [])
                    if (gateway.AddressFamily == AddressFamily.InterNetwork) AddUnique(targets, gateway);
            }
        }
        catch (Exception fault) when (fault is NetworkInformationException or IOException or UnauthorizedAccessException)
        {
            // What was found until then will do.
        }

        if (!found && IPAddress.Parse(LanLink.OwnAddress()) is var outward && !IPAddress.IsLoopback(outward)) AddSubnet(targets, outward, null, gateways);
        AddUnique(targets, IPAddress.Loopback);
        return targets;
    }

    /// <summary>This machine's own in the first of its networks; null where it is in none.</summary>
    public static IPAddress? FirstAddress()
    {
        try
        {
            return Networks().SelectMany(static facts => facts.UnicastAddresses).Select(static own => own.Address).FirstOrDefault(static own => own.AddressFamily == AddressFamily.InterNetwork);
        }
        catch (Exception fault) when (fault is NetworkInformationException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>This machine has the address in a network with a way out. Those that programs make up for themselves have none.</summary>
    public static bool LeadsOut(string address)
    {
        try
        {
            return Networks().Any(facts => facts.GatewayAddresses.Count > 0 && facts.UnicastAddresses.Any(own => own.Address.ToString() == address));
        }
        catch (Exception fault) when (fault is NetworkInformationException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    internal static void AddSubnet(List<IPAddress> targets, IPAddress own, IPAddress? mask, bool gateways)
    {
        var (address, bits) = (own.GetAddressBytes(), mask?.GetAddressBytes() is [_, _, _, _] known && known.AsSpan().ContainsAnyExcept((byte)0) ? known : [255, 255, 255, 0]);
        // Somebody alone in his network.
        if (bits[3] == 255) return;
        AddUnique(targets, new IPAddress([.. address.Select((part, i) => (byte)(part | ~bits[i]))]));
        if (!gateways) return;
        var first = address.Select((part, i) => (byte)(part & bits[i])).ToArray();
        first[3] |= 1;
        if (!first.AsSpan().SequenceEqual(address)) AddUnique(targets, new IPAddress(first));
    }

    /// <summary>Those that this machine is in. The system may refuse to tell.</summary>
    private static IEnumerable<IPInterfaceProperties> Networks() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(static card => card.NetworkInterfaceType != NetworkInterfaceType.Loopback && card.OperationalStatus is OperationalStatus.Up or OperationalStatus.Unknown)
        .Select(static card => card.GetIPProperties());

    private static void AddUnique(List<IPAddress> targets, IPAddress address)
    {
        if (targets.Count < MostTargets && !targets.Contains(address)) targets.Add(address);
    }
}
