/*
 * Writes what the console shows to whoever runs the service: the greeting after a start, the help
 * text and the list of gift codes. Print chooses one of four texts by how the service can be
 * reached, and only the last of them, for a home network without a certificate, looks at the
 * network cards. PrintCodes needs no running service, as it works the codes out anew from the
 * stored keys. Both name the place of the data through Kept.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Quellor.Service;

/// <summary>What whoever starts a service wants to know: the address for his friends, and which ports must be open.</summary>
internal static class Greeting
{
    public static void Print(ServiceSettings settings)
    {
        // Left out at 7780, so that friends type a bare address; with 7790, each address below
        // ends in ":7790".
        var port = settings.Port == 7780 ? "" : $":{settings.Port}";
        var behind = port.Length > 0 ? $" with {port} behind it" : "";
        Console.WriteLine("The Quellor online service runs. Ctrl+C ends it; nothing is lost.");
        Console.WriteLine();
        // The order of the branches counts: Plain goes before OnlyLocal, so a service with both
        // gets the text about the proxy, and a certificate is mentioned only when neither is set.
        if (settings is { OnlyLocal: true, Plain: false })
        {
            Console.WriteLine($"  It answers this machine only: games on it type   127.0.0.1{port}");
        }
        else if (settings.Plain)
        {
            Console.WriteLine($"  Your proxy leads calls to http://{settings.CallsAt}:{settings.Port}, and friends type its name. UDP {settings.RelayPortInUse} must come straight to this machine.");
        }
        else if (settings.Certificate is not null)
        {
            // Whoever comes by a number is somebody else there than under the name.
            Console.WriteLine($"  Friends type the name on its certificate{behind}. TCP {settings.Port} and UDP {settings.RelayPortInUse} must reach this machine.");
        }
        else
        {
            // May be empty when the system hides its cards. Both loops then print nothing, and the
            // line about the router still comes.
            var cards = Cards();
            // Containers and virtual machines have networks of their own here, which have no router.
            var home = cards.Where(HasRouter).ToArray() is { Length: > 0 } found ? found : cards;
            foreach (var address in home.SelectMany(Addresses)) Console.WriteLine($"  On this network, friends type   {address}{port}");
            // Without a router on any card, home is the whole array and nothing remains here.
            // Otherwise this lists the rest, such as a virtual network's card; Except finds the
            // same objects again because both arrays come from one call of Cards.
            foreach (var address in cards.Except(home).SelectMany(Addresses)) Console.WriteLine($"  On this machine's other networks   {address}{port}");
            Console.WriteLine($"  From elsewhere, they type the address of your router{behind}. The router must lead TCP {settings.Port} and UDP {settings.RelayPortInUse} to this machine.");
        }

        Console.WriteLine();
        if (settings.Postgres is not null) Console.WriteLine($"  Its other machines reach this one at {settings.ClusterAt}, TCP {settings.ClusterPortInUse}.");
        Console.WriteLine($"  Everything it keeps is in {Kept(settings)}");
    }

    /// <summary>
    /// The full path shows where a relative one leads from the current folder. It ends without a
    /// full stop, while the database brings its own, so callers add none.
    /// </summary>
    private static string Kept(ServiceSettings settings) => settings.Postgres is null ? Path.GetFullPath(settings.Data) : "the database.";

    /// <summary>
    /// Plain text that nothing computes: a default changed in the settings has to be changed here
    /// by hand, and 7780 also in Print.
    /// </summary>
    public const string Help = """
        The Quellor online service. Everything has a default that works at home.

          --Port=7780               TCP, for calls
          --RelayPort=7781          UDP, for matches; unless named, the one after --Port
          --Data=FILE               everything that it keeps
          --Certificate=FILE        a certificate with its key (PFX, no password) for a name on the internet
          --Versions=FILE           which versions of the game there are; unless named, version.json beside --Data
          --LeaveFree=256           megabytes of the disk that players' saves don't fill
          --NewPlayersPerHour=10    from one address
          --ConnectionsFromOne=1000 at a time, from one address
          --Handshake=10            seconds within which a connection has to be safe
          --OnlyLocal               answers this machine only

          --Plain                   behind a proxy that has the certificate
          --PlainAddress=127.0.0.1  where plain calls are taken; another address if the proxy runs elsewhere

          --Postgres=CONNECTION     instead of --Data; several machines may share one
          --ClusterAddress=IP       where the other machines reach this one
          --ClusterPort=7782        TCP, for them; unless named, the second after --Port
          --RegionId=eu --RegionDescription=Europe
                                    names this machine's relay
          --Regions="eu|Europe|eu.example.org:7781,us|America|us.example.org:7781"
                                    the relays of all machines

          --codes                   prints the gift codes, and when each is good
          --help                    prints this

        Each may stand in the environment instead, as QUELLOR_PORT or QUELLOR_POSTGRES: others on this machine can read a command, but not its environment.
        """;

    /// <summary>For whoever gives them away: the code, and from when until when it is good.</summary>
    public static void PrintCodes(ServiceSettings settings)
    {
        // The same key and first start give the same codes and weeks as in the running service, so
        // this must read the settings that the service runs with.
        var list = new GiftCodeList(ServiceKeys.Open(settings));
        // Codes are numbered from 1 but listed from 0: number 1 stands at Codes[0]. They go to
        // standard output and the note below to the error stream, so a list redirected to a file
        // holds codes only.
        for (var n = 1; n <= CodeRules.CodeCount; n++)
            Console.WriteLine($"{list.Codes[n - 1]}   {Time(list.Rules.StartsMs(n))} to {Time(list.Rules.EndsMs(n))} UTC");
        // Another file has other codes, and one that wasn't there is made.
        Console.Error.WriteLine($"These are good at the service that keeps everything in {Kept(settings)}");

        // The invariant culture keeps digits and calendar the same on every machine.
        static string Time(long ms) => DateTimeOffset.FromUnixTimeMilliseconds(ms).ToString("yyyy-MM-dd HH:mm", System.Globalization.CultureInfo.InvariantCulture);
    }

    private static IPInterfaceProperties[] Cards()
    {
        try
        {
            // The spread runs the query here, inside the try. Returned as a lazy query, it would
            // read the cards only in Print, where nothing catches the fault. One card that fails
            // empties the whole list.
            return [.. NetworkInterface.GetAllNetworkInterfaces()
                .Where(static card => card.OperationalStatus == OperationalStatus.Up && card.NetworkInterfaceType != NetworkInterfaceType.Loopback)
                .Select(static card => card.GetIPProperties())];
        }
        catch (Exception fault) when (fault is NetworkInformationException or IOException or UnauthorizedAccessException)
        {
            // The system may hide its network cards from a service, which runs all the same.
            return [];
        }
    }

    /// <summary>
    /// IPv4 only; a card that has nothing but IPv6 gives no line.
    /// </summary>
    private static IEnumerable<IPAddress> Addresses(IPInterfaceProperties card) =>
        card.UnicastAddresses.Select(static own => own.Address).Where(static own => own.AddressFamily == AddressFamily.InterNetwork);

    private static bool HasRouter(IPInterfaceProperties card) => card.GatewayAddresses.Any(static way => way.Address.AddressFamily == AddressFamily.InterNetwork && !way.Address.Equals(IPAddress.Any));
}
