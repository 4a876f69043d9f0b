using System.Net;
using Npgsql;

namespace Quellor.Service;

/// <summary>Machines that share a database must reach each other. Two that give the same address would push each other out, and one that gives "127.0.0.1" is found by nobody.</summary>
internal static class ClusterPlace
{
    /// <summary>Whoever is there says so every half minute. The machine itself may have failed a moment ago and come back.</summary>
    private const string Others = """
        SELECT HostName, Address, Port FROM ClusterMember
        WHERE Status IN (2, 3) AND HostName <> @own AND IAmAliveTime > now() AT TIME ZONE 'utc' - interval '90 seconds'
        """;

    /// <exception cref="IOException">It isn't.</exception>
    public static void MustBeOwn(ServiceSettings settings, string postgres)
    {
        using var database = new NpgsqlConnection(postgres);
        database.Open();
        using var read = new NpgsqlCommand(Others, database);
        read.Parameters.AddWithValue("own", Dns.GetHostName());
        using var others = read.ExecuteReader();
        while (others.Read())
        {
            var (name, address, port) = (others.GetString(0), IPAddress.Parse(others.GetString(1)), others.GetInt32(2));
            if (IPAddress.IsLoopback(address) || IPAddress.IsLoopback(settings.ClusterAt) || (address.Equals(settings.ClusterAt) && port == settings.ClusterPortInUse))
                throw new IOException($"The machine \"{name}\" of this service gives {address} as its address, and this one {settings.ClusterAt}. "
                    + "Give each one that the others reach: --ClusterAddress=IP.");
        }
    }
}
