using System.Globalization;
using Quellor.Contract;

namespace Quellor.Benchmarks;

/// <summary>
/// The game that <see cref="CloudBench"/> kills: a player who saves, takes over another machine's progress, brings the old one back, and has himself deleted.
/// All that he owns shows the same number, so that a half of each is found out.
/// </summary>
internal static class CloudLife
{
    public const string Argument = "cloud-life", Ready = "ready", Finds = "finds", Tries = "tries", Keeps = "keeps", Torn = "torn";

    private const string Name = "RAVEN";

    private static readonly string[] Counts = ["zorvik.best.Zirodidez", "zorvik.ckpt.Redline", "quellor.tutorial.v1"];

    private static SimulatedWorld _world = null!;

    public static void Live(string folder, int seed)
    {
        Log.ToConsole = false;
        LoadHooks.AddAssembly(typeof(RunSave).Assembly);
        var chance = new Random(seed);
        for (var life = 0; ; life++)
        {
            Start(folder);
            Say(Finds, State(folder));
            var now = int.TryParse(State(folder), CultureInfo.InvariantCulture, out var number) ? number : 0;
            // Whoever was killed while he was being deleted still is.
            if (Preferences.Has("quellor.privacy.begun")) Delete();
            else
                switch (now == 0 ? 0 : chance.Next(6))
                {
                    case 0 or 1 or 2:
                        Say(Tries, now + 1);
                        Own(now + 1);
                        Say(Keeps, now + 1);
                        break;
                    case 3:
                        Restore(now + 100);
                        break;
                    case 4 when CloudSync.CanBringBack:
                        CloudSyncRules.TryRead(Preferences.GetString("quellor.cloud.replacedBackup"), out var before, out _);
                        Say(Tries, before!.prefs[Counts[0]].i);
                        CloudSync.BringBack();
                        Answer();
                        Answer();
                        if (Device.RestartAsked) Say(Keeps, before.prefs[Counts[0]].i);
                        break;
                    case 5:
                        Delete();
                        break;
                }

            Preferences.Close();
            DataFolder.Release();
            // From the second time on all of it is as fast as in a game that has run for a while.
            if (life == 2) Console.Out.WriteLine(Ready);
        }
    }

    private static void Start(string folder)
    {
        DataFolder.Claim(folder);
        Preferences.Open(folder);
        Loop.Begin();
        Online.Use(SimulatedServices.Make(_world = new SimulatedWorld(), "ann", new SimulatedLine()));
        Loop.Start();
    }

    private static void Own(int number)
    {
        using var one = Preferences.Together();
        foreach (var key in Counts) Preferences.Set(key, number);
        Preferences.Set("zorvik.settings.callsign", $"{Name} {number}");
        // Long enough for a file of its own.
        Preferences.Set("zorvik.gunsmith.v1", new string(' ', 5000 + number % 7) + number.ToString(CultureInfo.InvariantCulture));
        Preferences.Set("zorvik.profile.v1", string.Create(CultureInfo.InvariantCulture, $$"""{"curve":2,"xp":1000,"runs":{{number}}}"""));
    }

    /// <summary>Another machine has come farther; the player says yes.</summary>
    private static void Restore(int number)
    {
        var there = CloudSync.BuildLocal(flush: false);
        foreach (var key in Counts) there.prefs[key] = CloudPref.Int(number);
        there.prefs["zorvik.settings.callsign"] = CloudPref.Str($"{Name} {number}");
        there.prefs["zorvik.gunsmith.v1"] = CloudPref.Str(new string(' ', 5000 + number % 7) + number.ToString(CultureInfo.InvariantCulture));
        there.prefs["zorvik.profile.v1"] = CloudPref.Str(string.Create(CultureInfo.InvariantCulture, $$"""{"curve":2,"xp":1000,"runs":{{number}}}"""));
        there.progress = there.progress with { runs = number };
        there.savedUtcTicks++;
        _world.WriteSave("ann", CloudSync.CloudKey, CloudSyncRules.Write(there), null);
        Say(Tries, number);
        CloudSync.SignIn();
        Answer();
        if (!Device.RestartAsked) Answer();
        if (Device.RestartAsked) Say(Keeps, number);
    }

    private static void Delete()
    {
        Say(Tries, 0);
        PrivacyData.DeleteEverything(static _ => PrivacyData.RestartFresh());
        while (!Device.RestartAsked) Loop.Step(0.1f);
        Say(Keeps, 0);
    }

    private static void Answer()
    {
        for (var i = 0; i < 200 && !ConfirmDialog.IsOpen; i++)
        {
            Loop.Step(0.1f);
            if (!CloudSync.Busy) HubPopups.OpenNext();
        }

        if (!ConfirmDialog.IsOpen) return;
        // What opens by itself takes no press in its first second.
        Loop.Step(1.1f);
        Scenes.FindObject("Yes")!.Get<UiButton>()!.Click();
        Loop.Step(0.1f);
        Loop.Step(0.1f);
    }

    /// <summary>The number that everything shows.</summary>
    private static string State(string folder)
    {
        var all = Counts.Select(static key => Preferences.GetInt(key)).Append(int.TryParse(GameSettings.Callsign.Replace(Name, "", StringComparison.Ordinal), CultureInfo.InvariantCulture, out var called) ? called : 0)
            .Append(int.TryParse(Preferences.GetString("zorvik.gunsmith.v1"), CultureInfo.InvariantCulture, out var guns) ? guns : 0).Distinct().ToArray();
        if (all is not [var number]) return $"{Torn}:{string.Join('/', all)}";
        // Nothing may be left of somebody who is gone.
        var left = number > 0 ? null : Directory.GetFiles(folder, "*", SearchOption.AllDirectories).FirstOrDefault(static file => !file.EndsWith("in-use", StringComparison.Ordinal) && File.ReadAllText(file).Contains(Name, StringComparison.Ordinal));
        return left is null ? number.ToString(CultureInfo.InvariantCulture) : $"{Torn}:{Path.GetFileName(left)}";
    }

    private static void Say(string word, object what) => Console.Out.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{word} {what}"));
}
