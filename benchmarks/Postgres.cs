using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>A database server for as long as a bench needs one.</summary>
internal sealed class Postgres : IDisposable
{
    private const int Port = 32123;

    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-postgres-").FullName;
    private readonly string _programs = Directory.GetDirectories("/usr/lib/postgresql").Order().Last() + "/bin";

    public Postgres()
    {
        Shell($"chmod 755 '{_folder}'; mkdir '{_folder}/data'; chown -R postgres '{_folder}'");
        Shell($"su postgres -c \"'{_programs}/initdb' -A trust -D '{_folder}/data' > '{_folder}/log'\"");
        Shell($"su postgres -c \"'{_programs}/pg_ctl' -w -D '{_folder}/data' -o '-k {_folder} -p {Port} -c listen_addresses=127.0.0.1' -l '{_folder}/log' start > /dev/null\"");
    }

    /// <summary>For a service.</summary>
    public string Setting => $"--Postgres=Host=127.0.0.1;Port={Port};Username=postgres;Database=postgres";

    public void Dispose()
    {
        Shell($"su postgres -c \"'{_programs}/pg_ctl' -m immediate -D '{_folder}/data' stop > /dev/null\"");
        Directory.Delete(_folder, recursive: true);
    }

    private static void Shell(string command)
    {
        using var shell = Process.Start("sh", ["-c", command]);
        shell.WaitForExit();
        if (shell.ExitCode != 0) throw new InvalidOperationException($"Failed: {command}");
    }
}
