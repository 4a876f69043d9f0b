using System.Globalization;
using System.Security.Cryptography;

namespace Quellor.Benchmarks;

/// <summary>The game that <see cref="SavesBench"/> kills: it starts, goes on with the run that waits, saves wave after wave, quits, and starts again.</summary>
internal static class SavesLife
{
    public const string Argument = "saves-life", Ready = "ready", Nothing = "-";

    /// <summary>Said before a step and after it, and when the game starts. The run stands behind it.</summary>
    public const string Tries = "tries", Keeps = "keeps", Refused = "refused", Held = "held", Finds = "finds";

    private const string Map = "zirodidez", Ballast = "ballast";

    /// <summary>Bytes. Only a disk that was made for this is filled.</summary>
    private const long SmallDisk = 1 << 20;

    public static void Live(string folder, int seed)
    {
        Log.ToConsole = false;
        Content.ContentRoot.AddGame();
        File.Delete(Path.Combine(folder, Ballast));
        var chance = new Random(seed);
        for (var life = 0; ; life++)
        {
            Loop.Begin();
            DataFolder.Claim(folder);
            Preferences.Open(folder);
            Play(chance);
            Preferences.Close();
            DataFolder.Release();
            // From the second time on all of it is as fast as in a game that has run for a while.
            if (life == 0) Say(Ready);
        }
    }

    private static void Play(Random chance)
    {
        var path = Path.Combine(RunSave.Folder, $"run_{Map}{RunSaveFormat.FileExtension}");
        if (chance.Next(4) == 0 && File.Exists(path))
        {
            using var held = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None);
            RunSave.Peek(Map);
            Say(Held);
        }

        RunSave.LoadChecked(Map, out var run);
        Say(Finds, run);
        if (RunSave.TryTakeNotice(out _, out var fault)) Say(fault);
        if (run is null) run = Begin(chance);
        else Settle(run);
        for (var waves = chance.Next(1, 8); waves > 0; waves--)
        {
            run.wavesCleared++;
            run.players[0].money += chance.Next(2_000);
            run.players[0].placedClaymores = chance.Next(4);
            run.savedAtUtcTicks++;
            Keep(run, left: chance.Next(6) == 0 ? chance.Next(3) * Environment.SystemPageSize : null);
            if (chance.Next(12) > 0) continue;
            // The squad falls, or a wave begins that can't be begun anew.
            Say(Tries, null);
            if (chance.Next(2) == 0) RunSave.MarkEndedAndDelete(Map, run.runId);
            else RunSave.DeleteFile(Map);
            Say(Keeps, null);
            run = Begin(chance);
        }
    }

    private static RunSaveFile Begin(Random chance)
    {
        var kit = new RunSaveKit { frags = 2, claymores = 1, guns = [new RunSaveGun { id = "Kestrel", tier = 2, mag = 17, reserve = 90, value = 2_500 }] };
        var player = new RunSavePlayer { present = true, callsign = "OPERATOR", money = 500, health = 100f, hasKit = true, kit = kit };
        return new RunSaveFile { gameVersion = RunSave.GameVersion, mapId = Map, runId = (ulong)chance.NextInt64(1, long.MaxValue), resumesLeft = 1, players = [player] };
    }

    /// <summary>As a match does it once everybody has his things back.</summary>
    private static void Settle(RunSaveFile run)
    {
        var player = run.players[0];
        player.money += RunSaveRules.Settle(player, player.kit, RunSave.GamePrices(null, bandolier: false), out _);
        Keep(run, left: null);
    }

    /// <param name="left">Only so many bytes are free on the disk.</param>
    private static void Keep(RunSaveFile run, int? left)
    {
        run.seq++;
        Say(Tries, run);
        if (left is { } free) Fill(free);
        var kept = RunSave.Write(run);
        if (left is not null) File.Delete(DataFolder.At(Ballast));
        Say(kept ? Keeps : Refused, run);
    }

    private static void Fill(int free)
    {
        if (new DriveInfo(DataFolder.Path).TotalSize > SmallDisk) return;
        using var ballast = new FileStream(DataFolder.At(Ballast), FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
        try
        {
            while (true) ballast.Write(new byte[Environment.SystemPageSize]);
        }
        catch (IOException)
        {
            ballast.SetLength(Math.Max(0, ballast.Length - free));
        }
    }

    private static void Say(string word) => Console.Out.WriteLine(word);

    private static void Say(string word, RunSaveFile? run) =>
        Say(string.Create(CultureInfo.InvariantCulture, $"{word} {(run is null ? Nothing : $"{run.runId:X}/{run.seq}/{Convert.ToHexString(SHA256.HashData(RunSaveCodec.Encode(run)!))[..12]}")}"));
}
