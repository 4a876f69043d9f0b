using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Quellor.Service;

/// <summary>What whoever starts a service wants to know: the address for his friends, and which ports must be open.</summary>
internal static class Greeting
{
    public static void Print(OnlineService service)
    {
        var settings = service.Settings;
        var port = settings.Port == 7780 ? "" : $":{settings.Port}";
        Console.WriteLine("The Quellor online service runs. Ctrl+C ends it; nothing is lost.");
        Console.WriteLine();
        foreach (var address in Addresses()) Console.WriteLine($"  On this network, friends type   {address}{port}");
        Console.WriteLine($"  From elsewhere, they type the address of your router, which must lead TCP {settings.Port} and UDP {settings.RelayPortInUse} to this machine.");
        Console.WriteLine();
        Console.WriteLine(settings.Postgres is null ? $"  Everything it keeps is in {Path.GetFullPath(settings.Data)}" : "  Everything it keeps is in the database.");
    }

    private static IEnumerable<string> Addresses() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(card => card.OperationalStatus == OperationalStatus.Up && card.NetworkInterfaceType != NetworkInterfaceType.Loopback)
        .SelectMany(card => card.GetIPProperties().UnicastAddresses)
        .Where(address => address.Address.AddressFamily == AddressFamily.InterNetwork)
        .Select(address => address.Address.ToString());
}
