using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Quellor.Service;

/// <summary>What whoever starts a service wants to know: the address for his friends, and which ports must be open.</summary>
internal static class Greeting
{
    public static void Print(ServiceSettings settings)
    {
        var port = settings.Port == 7780 ? "" : $":{settings.Port}";
        Console.WriteLine("The Quellor online service runs. Ctrl+C ends it; nothing is lost.");
        Console.WriteLine();
        foreach (var address in Addresses()) Console.WriteLine($"  On this network, friends type   {address}{port}");
        Console.WriteLine($"  From elsewhere, they type the address of your router, which must lead TCP {settings.Port} and UDP {settings.RelayPortInUse} to this machine.");
        Console.WriteLine();
        Console.WriteLine(settings.Postgres is null ? $"  Everything it keeps is in {Path.GetFullPath(settings.Data)}" : "  Everything it keeps is in the database.");
    }

    /// <summary>For whoever gives them away: the code, and from when until when it is good.</summary>
    public static void PrintCodes(ServiceSettings settings)
    {
        var list = new GiftCodeList(ServiceKeys.Open(settings));
        for (var n = 1; n <= CodeRules.CodeCount; n++)
            Console.WriteLine($"{list.Codes[n - 1]}   {Day(list.Rules.StartsMs(n))} to {Day(list.Rules.EndsMs(n))}");

        static string Day(long ms) => DateTimeOffset.FromUnixTimeMilliseconds(ms).ToString("yyyy-MM-dd", System.Globalization.CultureInfo.InvariantCulture);
    }

    private static IEnumerable<string> Addresses() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(card => card.OperationalStatus == OperationalStatus.Up && card.NetworkInterfaceType != NetworkInterfaceType.Loopback)
        .SelectMany(card => card.GetIPProperties().UnicastAddresses)
        .Where(address => address.Address.AddressFamily == AddressFamily.InterNetwork)
        .Select(address => address.Address.ToString());
}
