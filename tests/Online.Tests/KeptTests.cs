using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Configuration;
using Microsoft.Extensions.DependencyInjection;

namespace Quellor.Service.Tests;

/// <summary>The service's file, and what whoever runs it may say and do.</summary>
public sealed class KeptTests(TestService service) : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-kept-").FullName;

    private string Data => Path.Combine(_folder, "kept.db");

    /// <summary>Rows that grow and shrink push each other about, and leave copies where they were.</summary>
    [Fact]
    public void What_is_deleted_leaves_no_copy_between_other_rows_which_stay_as_they_were()
    {
        var chance = new Random(1);
        var all = new Dictionary<string, (string Text, string? Version)>();
        var gone = new HashSet<string>();
        using (var rows = new SqliteRows(Data))
        {
            for (var i = 0; i < 6000; i++) Write(rows);
            foreach (var key in all.Keys.Order(StringComparer.Ordinal).Where(static (_, n) => n % 3 == 0).ToArray()) Change(rows, key, null);
            rows.Tidy();
            Assert.NotEmpty(Traces());
            for (var steps = 0; rows.Rest >= 0; steps++)
            {
                Assert.True(rows.Wipe() && steps < 1000);
                // Life goes on, and somebody is deleted whose row has moved already.
                if (steps < 20) Write(rows);
                if (steps == 5) Change(rows, all.Keys.Order(StringComparer.Ordinal).First(), null);
            }
        }

        Assert.Empty(Traces());
        using var again = new SqliteRows(Data);
        foreach (var (key, (text, version)) in all)
        {
            var (state, now) = again.Read("player", key);
            Assert.Equal((text, version), (Encoding.Latin1.GetString(state!), now));
        }

        void Write(SqliteRows rows)
        {
            var key = $"player {chance.Next(1500)}!";
            Change(rows, key, $"{key} {new string('x', chance.Next(3000))}");
        }

        void Change(SqliteRows rows, string key, string? text)
        {
            var version = all.GetValueOrDefault(key).Version;
            rows.Begin();
            Assert.True(rows.Write("player", key, text is null ? null : Encoding.Latin1.GetBytes(text), ref version));
            if (text is null) rows.NoteTraces();
            rows.Keep();
            rows.End();
            if (text is null) all.Remove(key);
            else all[key] = (text, version);
            if (text is null) gone.Add(key);
            else gone.Remove(key);
        }

        string[] Traces()
        {
            var file = File.ReadAllText(Data, Encoding.Latin1);
            return [.. gone.Where(key => file.Contains(key, StringComparison.Ordinal))];
        }
    }

    /// <summary>Two would each answer with what the other has replaced. Copies and gift codes may be had meanwhile.</summary>
    [Fact]
    public void One_file_serves_one_service()
    {
        var settings = new ServiceSettings { Data = Data };
        using (FileHold.Take(Data))
        {
            ServiceKeys.Open(settings);
            Assert.Contains("--Data", Assert.Throws<IOException>(() => FileHold.Take(Data)).Message);
            if (!OperatingSystem.IsWindows()) Assert.Throws<IOException>(() => FileHold.Take(File.CreateSymbolicLink(Data + "-too", Data).FullName));
        }

        FileHold.Take(Data).Dispose();
    }

    /// <summary>It may be somebody else's, named by mistake: closed to other users, a file of the system would take the rest of it along.</summary>
    [Fact]
    public void A_damaged_file_is_named_and_left_as_it_is()
    {
        const UnixFileMode ForAll = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.GroupRead | UnixFileMode.OtherRead;
        File.WriteAllText(Data, new string('x', 5000));
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(Data, ForAll);
        Assert.Contains(Data, Assert.Throws<InvalidDataException>(() => ServiceKeys.Open(new ServiceSettings { Data = Data })).Message);
        Assert.Equal(new string('x', 5000), File.ReadAllText(Data));
        if (!OperatingSystem.IsWindows()) Assert.Equal(ForAll, File.GetUnixFileMode(Data));
    }

    /// <summary>Root has made it for a service that runs as somebody else. Nobody may read a folder, so it stands for such a file whoever tests.</summary>
    [Fact]
    public void A_certificate_that_may_not_be_read_isnt_called_a_wrong_one() =>
        Assert.Contains("may not read", Assert.Throws<InvalidDataException>(() => ServiceKeys.Open(new ServiceSettings { Data = Data, Certificate = _folder })).Message);

    /// <summary>A mistyped file would mean a new, empty one, and to players a service that has forgotten them.</summary>
    [Theory]
    [InlineData("--Dta=/srv/friends.db", "--Dta")]
    [InlineData("Port=3", "Port")]
    [InlineData("--Clock=3", "--Clock")]
    [InlineData("--Port", "--Port")]
    [InlineData("--RelayPort=77810", "--RelayPort")]
    [InlineData("--LeaveFree=half", "--LeaveFree")]
    [InlineData("--OnlyLocal=yes", "--OnlyLocal")]
    public void Options_that_there_are_not_are_refused_by_name(string option, string named) =>
        Assert.Contains(named, Assert.Throws<FormatException>(() => ServiceSettings.Read(["--Plain", option])).Message);

    [Fact]
    public void Options_are_read_as_people_write_them()
    {
        var settings = ServiceSettings.Read(["--port", "7790", "--Data=a=b.db", "--Plain", "--OnlyLocal=false"]);
        Assert.Equal((7790, "a=b.db", true, false), (settings.Port, settings.Data, settings.Plain, settings.OnlyLocal));
        Assert.True(System.Net.IPAddress.IsLoopback(settings.CallsAt));
    }

    /// <summary>Where the system starts the service, every folder of the machine lies below its own.</summary>
    [Fact]
    public void No_folder_is_watched_for_settings()
    {
        var settings = (IConfigurationRoot)service.Running.Services.GetRequiredService<IConfiguration>();
        Assert.DoesNotContain(settings.Providers.OfType<FileConfigurationProvider>(), static file => file.Source.ReloadOnChange);
    }

    /// <summary>Friends type one name for all machines, and a match is at one of them.</summary>
    [Theory]
    [InlineData("us|America|us.example.org:7781, eu|Europe|eu.example.org:7781", "eu.example.org:7781")]
    [InlineData("us|America|us.example.org:7781", "games.example.org:7781")]
    public void Partners_are_led_to_the_machine_of_their_host(string regions, string own)
    {
        var call = new DefaultHttpContext { Request = { Host = new HostString("games.example.org:7780") } };
        Assert.Equal([("eu", own), ("us", "us.example.org:7781")], new Regions(new ServiceSettings { RegionId = "eu", Regions = regions }).Seen(call).Select(static one => (one.Id, one.Address)));
    }

    /// <summary>Games would look for its matches in vain, and tell their players of a bad line.</summary>
    [Fact]
    public void A_region_without_a_port_is_refused_at_the_start() =>
        Assert.Throws<FormatException>(() => new Regions(new ServiceSettings { Regions = "eu|Europe|eu.example.org" }));

    /// <summary>Nobody finds what is written nowhere.</summary>
    [Fact]
    public void Help_and_docs_name_every_option()
    {
        var root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "Quellor.slnx"))) root = Path.GetDirectoryName(root)!;
        foreach (var text in (string[])[Greeting.Help, File.ReadAllText(Path.Combine(root, "docs", "online.md"))])
            Assert.DoesNotContain(ServiceSettings.Options, option => !text.Contains($"--{option.Name}", StringComparison.Ordinal));
    }

    /// <summary>Earlier services kept those of all players as one text.</summary>
    [Fact]
    public async Task Invitations_of_earlier_services_are_taken_over()
    {
        await using var there = new TestService();
        await there.InitializeAsync();
        var (inviter, friend) = (await there.Join(), await there.Join());
        var now = there.Clock.GetUtcNow().ToUnixTimeMilliseconds();
        var all = new InviteServerSim.State();
        var rules = new InviteServerSim(new Random(1).NextDouble, all);
        var code = rules.Status(inviter.Id, "one", now).code;
        rules.Link(friend.Id, code, "two", "PAL", 3, now);
        using (var file = new SqliteConnection($"Data Source={there.Settings.Data}"))
        {
            file.Open();
            using var old = file.CreateCommand();
            old.CommandText = "INSERT INTO OwnState VALUES ('invitations', 'invitations/0', $state, 1)";
            old.Parameters.AddWithValue("$state", JsonSerializer.SerializeToUtf8Bytes(all, Json.Options));
            old.ExecuteNonQuery();
        }

        Assert.Equal(code, (await Ask(inviter, "status", new { dev = "one" })).GetProperty("code").GetString());
        Assert.Equal("PAL", (await Ask(inviter, "status", new { dev = "one" })).GetProperty("friends")[0].GetProperty("name").GetString());
        Assert.True((await Ask(friend, "report", new { rank = 4 })).GetProperty("linked").GetBoolean());
        // Somebody who plays on the friend's machine is nobody new.
        Assert.Equal("DEVICE_USED", (await Ask(await there.Join(), "link", new { code, rank = 1, dev = "two" })).GetProperty("reason").GetString());

        static async Task<JsonElement> Ask(TestPlayer player, string action, object args) =>
            (await player.Call<ScriptResult>(HttpMethod.Post, "projects/quellor/scripts/quellor_invite", new ScriptCall(new ScriptParams(action, JsonSerializer.SerializeToElement(args))))).Value!.Output;
    }

    public void Dispose()
    {
        SqliteConnection.ClearAllPools();
        Directory.Delete(_folder, recursive: true);
    }
}
