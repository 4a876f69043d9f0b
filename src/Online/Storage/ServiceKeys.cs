using System.Data.Common;
using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Microsoft.Data.Sqlite;
using Npgsql;

namespace Quellor.Service;

/// <summary>
/// What makes a service itself wherever its data moves: the key that signs tokens and tickets, the certificate that games remember, and since when it is there.
/// All are made at the first start.
/// </summary>
/// <param name="Issuers">Who stands behind a certificate of its own. Without them some games couldn't tell that it is good.</param>
/// <param name="Cluster">By it, machines that share a database know each other. A service by itself has none.</param>
internal sealed record ServiceKeys(byte[] Key, X509Certificate2 Certificate, X509Certificate2Collection Issuers, DateTimeOffset Since, X509Certificate2? Cluster)
{
    public const string CertificateName = "localhost";

    private const int FirstStart = 7782;

    public static ServiceKeys Open(ServiceSettings settings)
    {
        if (settings.Postgres is null && !File.Exists(settings.Data)) MakeFile(settings.Data);
        try
        {
            return Read(settings);
        }
        catch (SqliteException fault)
        {
            throw Damage.Explain(fault, settings.Data);
        }
    }

    private static ServiceKeys Read(ServiceSettings settings)
    {
        using DbConnection database = settings.Postgres is { } postgres ? Connect(postgres) : new SqliteConnection($"Data Source={settings.Data}");
        database.Open();
        if (settings.Postgres is null)
        {
            Run(database, $"PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; {KeyTable("blob")}");
            // Not before: somebody else's file, named by mistake, stays open to all whom it was open to.
            MakeFile(settings.Data);
        }
        else
        {
            // Machines that start together on a new database would make its tables at the same time. The lock ends with this one command.
            Run(database, $"SELECT pg_advisory_xact_lock({FirstStart}); {Script("storage")} {Script("cluster")} {KeyTable("bytea")}");
        }

        var key = Keep(database, "signing", () => RandomNumberGenerator.GetBytes(32));
        var (certificate, issuers) = settings.Certificate is { } file ? ReadCertificate(file) : (X509CertificateLoader.LoadPkcs12(Keep(database, "certificate", MakeCertificate), null), []);
        var since = Keep(database, "since", () => BitConverter.GetBytes(settings.Clock.GetUtcNow().ToUnixTimeMilliseconds()));
        var cluster = settings.Postgres is null ? null : X509CertificateLoader.LoadPkcs12(Keep(database, "cluster", MakeCertificate), null);
        return new ServiceKeys(key, certificate, issuers, DateTimeOffset.FromUnixTimeMilliseconds(BitConverter.ToInt64(since)), cluster);

        static string KeyTable(string bytes) => $"CREATE TABLE IF NOT EXISTS ServiceKey (Name varchar(32) PRIMARY KEY, Value {bytes} NOT NULL)";
    }

    private static (X509Certificate2 Own, X509Certificate2Collection Issuers) ReadCertificate(string file)
    {
        try
        {
            var all = X509CertificateLoader.LoadPkcs12CollectionFromFile(file, null);
            var own = all.First(static one => one.HasPrivateKey);
            all.Remove(own);
            return (own, all);
        }
        catch (Exception fault) when (fault is CryptographicException or InvalidOperationException)
        {
            // The command that makes one as root keeps it from the service's own user.
            throw new InvalidDataException(
                fault.InnerException is UnauthorizedAccessException ? $"--Certificate: the user who runs the service may not read {Path.GetFullPath(file)}."
                : File.Exists(file) ? $"--Certificate takes a PFX file with the key in it and without a password. {Path.GetFullPath(file)} is none."
                : $"--Certificate: there is no file {Path.GetFullPath(file)}.");
        }
    }

    private static NpgsqlConnection Connect(string postgres)
    {
        try
        {
            return new NpgsqlConnection(postgres);
        }
        catch (ArgumentException)
        {
            // What was given may hold a password.
            throw new FormatException("--Postgres takes a connection like \"Host=db.example.org;Database=quellor;Username=quellor;Password=...\".");
        }
    }

    /// <summary>Whoever reads the file can speak as the service, so no other user of the machine may. What the database puts beside it is guarded alike.</summary>
    internal static void MakeFile(string path)
    {
        const UnixFileMode Own = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        if (!File.Exists(path))
        {
            var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, Share = FileShare.ReadWrite };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = Own;
            using var file = new FileStream(path, options);
            return;
        }

        if (OperatingSystem.IsWindows()) return;
        // Those that were there before may be open to all.
        foreach (var kept in (string[])[path, path + "-wal", path + "-shm"])
            if (File.Exists(kept) && File.GetUnixFileMode(kept) is var mode && (mode & ~Own) != 0) File.SetUnixFileMode(kept, mode & Own);
    }

    /// <summary>Whoever comes first decides; machines that start at the same time end up with the same.</summary>
    private static byte[] Keep(DbConnection database, string name, Func<byte[]> make)
    {
        if (Read() is { } kept) return kept;
        using var write = Command(database, "INSERT INTO ServiceKey VALUES (@name, @value) ON CONFLICT DO NOTHING", ("@name", name), ("@value", make()));
        write.ExecuteNonQuery();
        return Read()!;

        byte[]? Read()
        {
            using var read = Command(database, "SELECT Value FROM ServiceKey WHERE Name = @name", ("@name", name));
            return (byte[]?)read.ExecuteScalar();
        }
    }

    internal static byte[] MakeCertificate()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Quellor", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName(CertificateName);
        names.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(names.Build());
        var now = DateTimeOffset.UtcNow;
        using var made = request.CreateSelfSigned(now.AddDays(-1), now.AddYears(50));
        return made.Export(X509ContentType.Pfx);
    }

    private static void Run(DbConnection database, string sql)
    {
        using var command = Command(database, sql);
        command.ExecuteNonQuery();
    }

    private static DbCommand Command(DbConnection database, string sql, params (string Name, object Value)[] values)
    {
        var command = database.CreateCommand();
        command.CommandText = sql;
        foreach (var (name, value) in values)
        {
            var parameter = command.CreateParameter();
            (parameter.ParameterName, parameter.Value) = (name, value);
            command.Parameters.Add(parameter);
        }

        return command;
    }

    private static string Script(string name)
    {
        using var reader = new StreamReader(typeof(ServiceKeys).Assembly.GetManifestResourceStream(name)!);
        return reader.ReadToEnd();
    }
}
