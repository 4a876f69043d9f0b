using System.Globalization;

namespace Quellor.Benchmarks;

/// <summary>
/// The game that <see cref="RewardsBench"/> kills: a player who takes all that each day brings, and carries his money into a run. What he has after each step
/// follows from the step alone.
/// </summary>
internal static class RewardsLife
{
    public const string Argument = "rewards-life", Ready = "ready", Finds = "finds", Keeps = "keeps";

    /// <summary>Steps of a day, and all there are.</summary>
    private const int OfDay = 9, Days = 60, Steps = OfDay * Days;

    private const string StepKey = "bench.step", Map = "zirodidez";

    private static readonly DateTime Begin = new(2027, 1, 4, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>What the player must have after each step, as a game tells it that nobody kills.</summary>
    public static string[] Truth(string folder)
    {
        Start(folder);
        var truth = new string[Steps + 1];
        truth[0] = State();
        for (var step = 1; step <= Steps; step++)
        {
            Do(step);
            truth[step] = State();
        }

        End();
        return truth;
    }

    public static void Live(string folder)
    {
        for (var life = 0; ; life++)
        {
            Start(folder);
            var step = Preferences.GetInt(StepKey);
            Clock.SetUtc(Begin.AddDays(Math.Max(0, step - 1) / OfDay));
            LiveRuz.Refresh();
            Say(Finds, step);
            for (var last = Math.Min(step + OfDay, Steps); step < last;)
            {
                Do(++step);
                Say(Keeps, step);
            }

            End();
            // From the second time on all of it is as fast as in a game that has run for a while.
            if (life == 0) Console.Out.WriteLine(Ready);
            if (step == Steps) return;
        }
    }

    private static void Start(string folder)
    {
        Log.ToConsole = false;
        Content.ContentRoot.AddGame();
        Loop.Begin();
        LiveRuzClock.Zone = TimeZoneInfo.Utc;
        SupplyCashSection.Install();
        DataFolder.Claim(folder);
        Preferences.Open(folder);
    }

    private static void End()
    {
        Preferences.Close();
        DataFolder.Release();
    }

    /// <summary>The step's number is set before, and written by whoever writes first: a reward that is only half written is found out.</summary>
    private static void Do(int step)
    {
        Clock.SetUtc(Begin.AddDays((step - 1) / OfDay));
        Preferences.Set(StepKey, step);
        var set = LiveRuz.D.challenges.daily;
        switch ((step - 1) % OfDay)
        {
            case 0:
                LiveRuz.Refresh();
                break;
            case 1:
                LiveRuz.ClaimLogin(out _);
                break;
            case 2:
            case 3:
            case 4:
                var task = (step - 1) % OfDay - 2;
                set.slots[task].progress = 1000;
                LiveRuz.ClaimChallenge(weekly: false, task, out _);
                break;
            case 5:
                LiveRuz.ClaimChallengeBonus(weekly: false, out _);
                break;
            case 6:
                LiveRuz.Report(LiveStat.Kills, 150, Map);
                Achievements.Evaluate(LiveRuz.D.achievements);
                LiveRuz.Save();
                break;
            case 7:
                LiveRuz.ClaimAllAchievements(out _, out _);
                break;
            default:
                CarryCash();
                break;
        }
    }

    /// <summary>As a match does it: the money first, then the run, then the receipt.</summary>
    private static void CarryCash()
    {
        RunSave.LoadChecked(Map, out var run);
        run ??= new RunSaveFile
        {
            gameVersion = RunSave.GameVersion, mapId = Map, runId = RunSave.NewRunId(), wavesCleared = 1, resumesLeft = 1, players = [new RunSavePlayer { present = true, callsign = "OPERATOR", health = 100f }],
        };
        var amount = LiveRuz.TakeCash(run.runId, Map);
        if (amount == 0) LiveRuz.Save();
        run.players[0].money += amount;
        run.seq++;
        run.sections.Clear();
        RunSave.CaptureSections(run);
        RunSave.Write(run);
        LiveRuz.SettleCash();
    }

    /// <summary>All that the player owns. Money counts the same in the bank and in the run.</summary>
    private static string State()
    {
        RunSave.LoadChecked(Map, out var run);
        var (daily, deeds) = (LiveRuz.D.challenges.daily, LiveRuz.D.achievements);
        return string.Create(CultureInfo.InvariantCulture,
            $"xp={Profile.XP},tokens={XpBoost.Tokens},cash={LiveRuz.D.supply.cash + LiveRuz.D.supply.taken + (run?.players[0].money ?? 0)},skins={GunSkins.D.owned.Count},tasks={daily.slots.Count(static slot => slot.claimed)}/{daily.bonusClaimed},titles={deeds.ownedTitles.Count},deeds={deeds.states.Sum(static state => state.claimed)},logins={LiveRuz.D.login.dates.count}");
    }

    private static void Say(string word, int step) => Console.Out.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{word} {step} {State()}"));
}
