/*
 * Walks through the returning player's week in the menu and ends in a match. Play sets clock, rank
 * and kills and photographs the hub, then runs Cards, Tasks, Deeds and Fight in that order. They
 * share the profile, the live state and a clock that only moves forward, so each begins with what
 * the last one claimed. Fight comes last because it leaves the menu for a map.
 */
using Quellor.Contract;

namespace Quellor.Content;

/// <summary>What brings players back: the day's card, tasks, deeds, skins, and the boost over a fight.</summary>
public sealed class Daily : Shot
{
    /// <summary>
    /// A real Monday, so that seven days later both a new day and a new week have begun.
    /// </summary>
    private static readonly DateTime Monday = new(2027, 1, 4, 15, 0, 0, DateTimeKind.Utc);

    public override string Name => "daily";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        // Fixed to UTC, so that the day changes at the same moment on machines in different time
        // zones.
        LiveRuzClock.Zone = TimeZoneInfo.Utc;
        Clock.SetUtc(Monday);
        Profile.AddXP(Profile.XpForRank(31));
        GunProgress.AddKills(EnemyLoadout.W("Kestrel"), 812);
        OnlineCheck.Boot();
        LiveRuzTracker.Boot();
        LiveRuz.Refresh();
        // Marked as shown before time runs, to keep the login card from covering the hub.
        LiveRuz.MarkLoginShown();
        Run(2f);
        yield return "hub";
        foreach (var picture in Cards()) yield return picture;
        foreach (var picture in Tasks()) yield return picture;
        foreach (var picture in Deeds()) yield return picture;
        foreach (var picture in Fight()) yield return picture;
    }

    private static IEnumerable<string> Cards()
    {
        for (var day = 1; day <= LoginRewards.Days; day++)
        {
            Clock.SetUtc(Monday.AddDays(day - 1));
            LiveRuz.Refresh();
            if (day is not (1 or 3 or LoginRewards.Days))
            {
                // Days without a picture are claimed all the same, so that the row of logins has
                // no gap before the last day.
                LiveRuz.ClaimLogin(out _);
                continue;
            }

            var card = MenuScreen.Open<LiveRuzLoginCard>();
            Run(0.6f);
            yield return $"card-{day}";
            Choose("CLAIM");
            Run(0.6f);
            yield return day == LoginRewards.Days ? "skin-won" : $"card-{day}-claimed";
            // The reward may not be on the screen after a claim, hence the question mark.
            MenuScreen.Find<GunSkinRewardCard>()?.Close();
            card.Close();
        }

        MenuScreen.Open<OutfitsPage>();
        Run(0.3f);
        Choose("GUN SKINS");
        Run(1f);
        yield return "skins";
        MenuScreen.Find<OutfitsPage>()!.Close();
    }

    private static IEnumerable<string> Tasks()
    {
        Clock.SetUtc(Monday.AddDays(7));
        LiveRuz.Refresh();
        // Read after the refresh, so that these are the new week's tasks.
        var all = LiveRuz.D.challenges;
        SetProgress(0.6f, 0.2f, 0f);
        MenuScreen.Open<LiveRuzChallengesPage>();
        Run(0.6f);
        yield return "tasks-begun";
        MenuScreen.Find<LiveRuzChallengesPage>()!.Close();
        SetProgress(1f, 1f, 1f);
        MenuScreen.Open<LiveRuzChallengesPage>();
        Run(0.6f);
        yield return "tasks-done";
        Choose("Daily1");
        yield return "tasks-claimed";
        MenuScreen.Find<LiveRuzChallengesPage>()!.Close();

        // A line that fails with a network error shows how the page and the hub look while rewards
        // wait for the service.
        var before = new SimulatedLine { Fault = OnlineError.NetworkError };
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", before));
        OnlineCheck.Request(force: true);
        Run(0.5f);
        MenuScreen.Open<LiveRuzChallengesPage>();
        Run(0.6f);
        yield return "tasks-wait-for-service";
        MenuScreen.Find<LiveRuzChallengesPage>()!.Close();
        Run(1.2f);
        yield return "hub-wait-for-service";
        // Takes the failing line away again, so that the deeds are not photographed in the same
        // waiting state.
        Online.Use(AbsentServices.Make());
        OnlineCheck.Request(force: true);
        Run(0.5f);

        void SetProgress(params float[] parts)
        {
            // Slot i takes part i, so no set may have more slots than parts given. Fractions are
            // cut off: 0.6 of a target of 12 gives 7. Tasks with an unknown id keep their
            // progress.
            foreach (var set in (LiveChallengeSet[])[all.daily, all.weekly])
                for (var i = 0; i < set.slots.Count; i++)
                    if (LiveChallenges.TryGet(set.slots[i].id, out var def)) set.slots[i].progress = (int)(def.Target * parts[i]);
        }
    }

    private static IEnumerable<string> Deeds()
    {
        // Reported before the page opens, so that it already has deeds to claim.
        LiveRuz.Report(LiveStat.Kills, 6_200, "zirodidez");
        LiveRuz.Report(LiveStat.Headshots, 1_240, "zirodidez");
        LiveRuz.Report(LiveStat.KillsRifle, 2_300, "zirodidez");
        LiveRuz.ReportWave(56, "zirodidez", coop: false);
        LiveRuz.ReportDeed(Achievements.Collateral);
        MenuScreen.Open<LiveRuzAchievementsPage>();
        Run(0.6f);
        yield return "deeds";
        Choose("SURVIVAL");
        yield return "deeds-survival";
        Choose("ach_wave");
        yield return "deeds-claimed";
        LiveRuz.MarkLoginShown();
        MenuScreen.Find<LiveRuzAchievementsPage>()!.Close();
        Run(1.2f);
        yield return "hub-titled";
    }

    private static IEnumerable<string> Fight()
    {
        // Switched on before the map loads, so the match starts with it.
        XpBoost.UseTokens = true;
        Scenes.LoadNow("Zirodidez");
        DoubleXpHud.Boot();
        Run(1f);
        WaveDirector.I!.StartWave(3);
        Run(4f);
        yield return "boost-in-a-fight";
    }

    /// <summary>With whatever the device has.</summary>
    private static void Choose(string name)
    {
        Run(0.3f);
        // Finds the button by its object's name; it must exist and carry a UiButton. The wait
        // before gives a page just opened time to settle, the one after lets the click take
        // effect.
        var button = Scenes.FindObject(name)!.Get<UiButton>()!;
        if (!Device.IsMobile) UiEvents.Select(button.Object);
        button.Click();
        Run(0.3f);
    }
}
