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

    /// <summary>
    /// The router at which the machine is by cable or radio, where it goes out by another way: programs may send all that leaves the house through a tunnel. Null where
    /// there is none, or where it goes out by that one.
    /// </summary>
    /// <param name="outward">The machine's address on its way out.</param>
    public static IPAddress? PassedRouter(IPAddress outward)
    {
        try
        {
            var homes = Cards().Where(static card => card.NetworkInterfaceType is NetworkInterfaceType.Ethernet or NetworkInterfaceType.Wireless80211).Select(static card => card.GetIPProperties())
                .Where(static facts => RouterOf(facts) is not null).ToList();
            return homes.Exists(facts => facts.UnicastAddresses.Any(own => own.Address.Equals(outward))) ? null : homes.Select(RouterOf).FirstOrDefault();
        }
        catch (Exception fault) when (fault is NetworkInformationException or IOException or UnauthorizedAccessException)
        {
            return null;
        }

        static IPAddress? RouterOf(IPInterfaceProperties facts) =>
            facts.GatewayAddresses.Select(static way => way.Address).FirstOrDefault(static way => way.AddressFamily == AddressFamily.InterNetwork && !way.Equals(IPAddress.Any));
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
    private static IEnumerable<IPInterfaceProperties> Networks() => Cards().Select(static card => card.GetIPProperties());

    private static IEnumerable<NetworkInterface> Cards() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(static card => card.NetworkInterfaceType != NetworkInterfaceType.Loopback && card.OperationalStatus is OperationalStatus.Up or OperationalStatus.Unknown);

    private static void AddUnique(List<IPAddress> targets, IPAddress address)
    {
        if (targets.Count < MostTargets && !targets.Contains(address)) targets.Add(address);
    }
}
