using System.Net;

namespace Quellor.Service;

/// <summary>What whoever runs a service may choose: <c>--Port=7780</c> and the like. Everything has a default that works at home.</summary>
public sealed record ServiceSettings
{
    /// <summary>TCP, for calls and events.</summary>
    public int Port { get; init; } = 7780;

    /// <summary>UDP, for matches. 0 is the one after <see cref="Port"/>.</summary>
    public int RelayPort { get; init; }

    /// <summary>One file holds everything there is to keep, the certificate and the signing key among it.</summary>
    public string Data { get; init; } = "quellor-online.db";

    /// <summary>Several machines that share a PostgreSQL: its connection. <see cref="Data"/> isn't used then.</summary>
    public string? Postgres { get; init; }

    /// <summary>Several machines: where the others reach this one.</summary>
    public string ClusterAddress { get; init; } = "127.0.0.1";

    public int ClusterPort { get; init; }

    /// <summary>A certificate with its private key (PFX), for a name on the internet. Without one the service makes its own.</summary>
    public string? Certificate { get; init; }

    /// <summary>Behind a proxy that has the certificate: plain HTTP. Who calls stands in the proxy's "X-Forwarded-For".</summary>
    public bool Plain { get; init; }

    /// <summary>Where plain calls are taken. Only this machine gets there, unless the proxy runs on another: whoever goes past it may say that he is anybody.</summary>
    public string PlainAddress { get; init; } = "127.0.0.1";

    /// <summary>A file that tells which versions of the game there are: latest, latestCode, minCode and notes. Unless it is named, it lies beside <see cref="Data"/>.</summary>
    public string? Versions { get; init; }

    /// <summary>Relays of all machines, each "id|description|host:port", separated by commas. They run this program on the same database.</summary>
    public string Regions { get; init; } = "";

    /// <summary>Of the relay in this program. Machines that share a database have one each, as partners are led by it to the relay of their host.</summary>
    public string RegionId { get; init; } = "home";

    public string RegionDescription { get; init; } = "Home";

    /// <summary>Only this machine is answered, as in tests.</summary>
    public bool OnlyLocal { get; init; }

    /// <summary>New players from one address within an hour.</summary>
    public int NewPlayersPerHour { get; init; } = 10;

    /// <summary>Connections from one address at a time. Whole towns share some, but nobody who opens ever more takes all that the service has.</summary>
    public int ConnectionsFromOne { get; init; } = 1000;

    /// <summary>Megabytes of the disk that saves leave free. Anybody can fill the rest with them, and on a full disk no room opens.</summary>
    public int LeaveFree { get; init; } = 256;

    /// <summary>Seconds within which a connection has to be safe. Tests give more, as their machine has other things to do.</summary>
    public int Handshake { get; init; } = 10;

    /// <summary>Tests move it.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    public string VersionsInUse => Path.GetFullPath(Versions ?? Path.Combine(Path.GetDirectoryName(Path.GetFullPath(Data))!, "version.json"));

    public int RelayPortInUse => RelayPort == 0 ? Port + 1 : RelayPort;

    public int ClusterPortInUse => ClusterPort == 0 ? Port + 2 : ClusterPort;

    public IPAddress CallsAt => OnlyLocal ? IPAddress.Loopback : !Plain ? IPAddress.Any : Address(nameof(PlainAddress), PlainAddress);

    public IPAddress MatchesAt => OnlyLocal ? IPAddress.Loopback : IPAddress.Any;

    /// <summary>A service by itself has nobody to talk to.</summary>
    public IPAddress ClusterAt => Postgres is null ? IPAddress.Loopback : Address(nameof(ClusterAddress), ClusterAddress);

    /// <exception cref="FormatException">There is no such option: passed over, a mistyped file would mean a new, empty one.</exception>
    public static ServiceSettings Read(string[] args)
    {
        var said = new Dictionary<string, string?>();
        for (var i = 0; i < args.Length; i++)
        {
            var (name, value) = args[i].Split('=', 2) is [var before, var after] ? (before, after) : (args[i], null);
            if (!name.StartsWith("--", StringComparison.Ordinal) || Option(name[2..]) is not { } option) throw new FormatException($"There is no option \"{name}\". --help lists them.");
            // "--Port 7790" is as good as "--Port=7790", and "--Plain" alone says all.
            var isSwitch = option.PropertyType == typeof(bool);
            if (value is null && i + 1 < args.Length && (isSwitch ? bool.TryParse(args[i + 1], out _) : !args[i + 1].StartsWith("--", StringComparison.Ordinal))) value = args[++i];
            said[option.Name] = value ?? (isSwitch ? "true" : throw new FormatException($"{name} needs a value: {name}=..."));
        }

        var all = new ConfigurationBuilder().AddEnvironmentVariables("QUELLOR_").AddInMemoryCollection(said).Build();
        foreach (var option in Options)
            if (all[option.Name] is { } value && Wanted(option, value) is { } wanted) throw new FormatException($"--{option.Name} takes {wanted}, not \"{value}\".");
        return all.Get<ServiceSettings>() ?? new ServiceSettings();
    }

    /// <summary>Null when the value will do.</summary>
    private static string? Wanted(System.Reflection.PropertyInfo option, string value)
    {
        if (option.PropertyType == typeof(bool)) return bool.TryParse(value, out _) ? null : "true or false";
        if (option.PropertyType != typeof(int)) return null;
        var most = option.Name.EndsWith(nameof(Port), StringComparison.Ordinal) ? IPEndPoint.MaxPort : int.MaxValue;
        return int.TryParse(value, System.Globalization.CultureInfo.InvariantCulture, out var number) && number >= 0 && number <= most ? null : $"a number from 0 to {most}";
    }

    /// <summary>What may be chosen from outside.</summary>
    internal static IEnumerable<System.Reflection.PropertyInfo> Options =>
        typeof(ServiceSettings).GetProperties().Where(static one => one.CanWrite && one.PropertyType != typeof(TimeProvider));

    private static IPAddress Address(string option, string value) =>
        IPAddress.TryParse(value, out var address) ? address : throw new FormatException($"--{option} takes an IP address, not \"{value}\".");

    private static System.Reflection.PropertyInfo? Option(string name) => Options.FirstOrDefault(one => one.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
}
