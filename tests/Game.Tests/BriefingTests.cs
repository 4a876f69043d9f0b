/*
 * Follows unlocks from the XP that earns them to the card that tells them. Begin puts a profile at
 * a rank with everything up to it known; added XP then makes BriefingLedger.Due list cards, and
 * UnlockBriefing shows them and settles each one as the player presses on. The tests steer with
 * keys and time steps, and read the ids still due, the screen on top and scene objects found by
 * name. Loading a scene in the middle stands for a player who is torn out of the reel.
 */
namespace Quellor.Game.Tests;

/// <summary>Whatever happens to a briefing: each unlock is told once, and none is forgotten.</summary>
public sealed class BriefingTests : GameTest
{
    /// <summary>How a player leaves the reel.</summary>
    public enum Way { Reads, Skips, Killed, HostRestarts }

    public static TheoryData<int, int, Way> Careers
    {
        get
        {
            var data = new TheoryData<int, int, Way>();
            // Six climbs times four ways make 24 cases. (3, 3) adds zero XP and covers a match
            // that brings no new rank, while (60, 96) covers a long climb in one go.
            foreach (var (from, to) in ((int, int)[])[(3, 3), (11, 12), (12, 18), (49, 50), (38, 41), (60, 96)])
                foreach (var way in Enum.GetValues<Way>()) data.Add(from, to, way);
            return data;
        }
    }

    [Theory]
    [MemberData(nameof(Careers))]
    public void Each_unlock_is_told_once_and_none_forgotten(int from, int to, Way way)
    {
        Begin(from);
        // Adding the difference lands exactly on the first XP of the target rank.
        Profile.AddXP(Profile.XpForRank(to) - Profile.XP);
        var due = Names(BriefingLedger.Due());
        // Compared without regard to order. Ids that start with "prestige" are left out, since the
        // news between ranks is compared without them.
        Assert.Equal(UnlockBriefs.NewsBetween(from, to).Select(static info => info.id).Order(), due.Where(static id => !id.StartsWith("prestige", StringComparison.Ordinal)).Order());
        List<string> told = [];
        for (var visits = 0; BriefingLedger.Pending; visits++)
        {
            // Each visit must settle at least one card, so there can be no more visits than cards
            // were due. A card that came back for ever would stop the test here.
            Assert.True(visits <= due.Count, "never ends");
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(0.3f);
            UnlockBriefing.OpenReel();
            Loop.StepFor(0.5f);
            // Read anew on each visit: what an earlier visit has settled must not be there any
            // more.
            var cards = Names(BriefingLedger.Due());
            if (way == Way.Skips)
            {
                told.AddRange(cards);
                // Skipping settles the whole reel, so all its cards were counted as told just
                // before. The button may be missing, and a single card is left with Enter.
                Scenes.FindObject("SKIP ALL")?.Get<UiButton>()!.Click();
                if (cards.Count == 1) InputDevices.Tap("key/enter");
                Loop.StepFor(0.5f);
                continue;
            }

            // Killed at each card in turn, and while the next one is just coming.
            for (var i = 0; i < (way == Way.Reads ? cards.Count : 1); i++)
            {
                // Noted when the card is shown. One that returns on a later visit is noted twice
                // and fails the comparison at the end.
                told.Add(cards[i]);
                // One press may only make a film end that comes before the words.
                for (var presses = 0; presses < 2 && Names(BriefingLedger.Due()).Contains(cards[i]); presses++)
                {
                    if (presses > 0) Loop.StepFor(0.2f);
                    InputDevices.Tap("key/enter");
                    // After 0.05 s the next card is only just coming when the following visit
                    // loads the menu. The others wait until it is there.
                    Loop.StepFor(way == Way.Killed ? 0.05f : 0.5f);
                }
            }

            // Here the scene is replaced with the reel still open, half a second after the card
            // was settled.
            if (way == Way.HostRestarts) Scenes.LoadNow("MainMenu");
        }

        // Sorted lists and not sets, so a card told twice fails just like one forgotten.
        Assert.Equal(due.Order(), told.Order());
        Assert.Equal(to, BriefingLedger.BriefedRank);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(90,  "+2 PRESTIGE POINTS")]
    [InlineData(103, "+15 PRESTIGE POINTS")]
    public void The_points_of_a_long_match_are_told_as_its_report_counts_them(int level, string said)
    {
        Begin(88);
        Profile.AddXP(Profile.XpForRank(level) - Profile.XP);
        // The points are the levels gained since rank 88: 90 gives 2 and 103 gives 15. Single also
        // fails if the points were split over several cards.
        Assert.Equal(said, BriefingLedger.Due().Single(static card => card.info.id == BriefingLedger.PointsId).info.name);
    }

    [Fact]
    public void A_profile_that_comes_from_elsewhere_is_not_told_what_it_knows()
    {
        // Without the stored rank the ledger cannot know what has been told. Baseline then takes
        // the present rank, 96, as known.
        Preferences.Delete("zorvik.briefedRank");
        Profile.AddXP(Profile.XpForRank(96));
        BriefingLedger.Baseline();
        Assert.False(BriefingLedger.Pending);

        // Another machine has told everything up to rank 94, and the climb of Redline is new.
        Preferences.Set("zorvik.briefedRank", 94);
        Preferences.Set("zorvik.best.Redline", 101);
        // The best wave was written straight into the preferences, so the reward guns have to read
        // it again before Due can include them.
        MapRewardGuns.Reload();
        // The order counts here: first the news of the ranks above 94, then the points, then the
        // guns of the map.
        Assert.Equal(["weapon.Winnower", "prestige.points", "weapon.MG_Magnum_Redline", "weapon.MG_Magnum_Redline_Gold"], Names(BriefingLedger.Due()));
    }

    /// <summary>After the numbers of the report; what is left there comes in the menu, and leads to the new map.</summary>
    [Fact]
    public void What_a_match_has_earned_is_told_over_its_report_and_then_in_the_menu()
    {
        Begin(18);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        var before = Profile.XP;
        Profile.AddXP(Profile.XpForRank(21) - Profile.XP);
        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        report.Show(new RunSummary { wave = 9, xpAtStart = before, xpEnd = Profile.XP }, host: true, skipBeat: true);
        // Long enough for the report to finish its numbers, after which the reel opens over it by
        // itself.
        Loop.StepFor(15f);
        Assert.IsType<UnlockBriefing>(MenuScreen.Top);
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.5f);
        // Closed with cards still left. The 3 s that follow make sure the reel does not open a
        // second time over the same report.
        MenuScreen.Top!.Close();
        Assert.Same(report, MenuScreen.Top);
        Loop.StepFor(3f);
        Assert.Same(report, MenuScreen.Top);

        Scenes.LoadNow("MainMenu");
        Loop.StepFor(2.5f);
        var reel = Assert.IsType<UnlockBriefing>(MenuScreen.Top);
        // Turns cards until the one that offers the new map. Pending ends the loop if that card
        // never comes.
        while (Scenes.FindObject("DEPLOY") is null && BriefingLedger.Pending)
        {
            InputDevices.Tap("key/enter");
            Loop.StepFor(0.5f);
        }

        Assert.Same(reel, MenuScreen.Top);
        InputDevices.Tap("key/m");
        Loop.StepFor(0.5f);
        // The key leads from the card to the map page with the map already chosen, and leaving
        // this way settles the card as well.
        Assert.Equal((true, "dustline", false), (MenuScreen.Top is MapPage, MatchConfig.mapId, BriefingLedger.Pending));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_presses_once_too_often_at_the_last_card_still_has_his_report()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start("Zirodidez");
        Loop.StepFor(1f);
        // As long as this test holds the player invulnerable, he could not be killed below.
        PlayerCombat.Local!.health!.Invulnerable.Release(this);
        // Works on a copy, because the deaths may change the list that is being walked.
        foreach (var one in Combatant.PlayerSide.ToArray()) one.health!.Kill(default);
        // Waits up to 30 s, in steps of half a second, for the report to come up.
        for (var left = 60; left > 0 && MenuScreen.Top is not GameOverPanel; left--) Loop.StepFor(0.5f);
        Loop.StepFor(4f);
        var report = Assert.IsType<GameOverPanel>(MenuScreen.Top);
        UnlockBriefing.OpenArchive();
        Loop.StepFor(0.5f);
        // The first press closes the archive, the second falls on the report beneath, which must
        // not close from it.
        for (var presses = 0; presses < 2; presses++)
        {
            InputDevices.Tap("key/escape");
            Loop.StepFor(0.1f);
        }

        Loop.StepFor(2f);
        Assert.Same(report, MenuScreen.Find<GameOverPanel>());
    }

    /// <summary>Who has won with a host reads of it also when that one is gone. Nobody else picks the next map then.</summary>
    [Fact]
    public void A_report_without_a_host_leads_to_the_new_map_too()
    {
        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        report.Show(new RunSummary { wave = 100 }, host: false, skipBeat: true);
        Loop.StepFor(1f);
        UnlockBriefing.OpenOn(UnlockBriefs.Build(UnlockKinds.Describe("map.zirodidez")));
        Loop.StepFor(0.5f);
        Scenes.FindObject("DEPLOY")!.Get<UiButton>()!.Click();
        Loop.StepFor(0.6f);
        // The button only leaves a wish behind. The report hands it out as Leave on its next tick,
        // and the map waits in PendingMapSelect for the menu.
        Assert.Equal((GameOverPanel.Choice.Leave, "zirodidez"), (report.Tick(false, false), MainMenu.PendingMapSelect));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(18, true)]
    public void Keys_that_turn_cards_are_named_where_there_are_others(int rank, bool named)
    {
        // Rank 1 must yield no hint and rank 18 must, so the hint depends on how many cards the
        // archive holds.
        Begin(rank);
        UnlockBriefing.OpenArchive();
        Loop.StepFor(0.5f);
        Assert.Equal(named, Scenes.FindObject("Hint_CARD") is not null);
    }

    [Fact]
    public void Who_turns_back_goes_on_turning_back()
    {
        Gamepad.Connect("Pad");
        Begin(18);
        UnlockBriefing.OpenArchive();
        Loop.StepFor(0.5f);
        var from = Shown();
        UiEvents.Select(Scenes.FindObject("PREVIOUS"));
        // The selection is set once, before the first press. If turning a card moved it elsewhere,
        // the second or third press would no longer go back.
        for (var turn = 0; turn < 3; turn++) Press("pad/south", after: 0.8f);
        Assert.Equal(from - 3, Shown());

        // The text of the counter begins with the number of the card shown, followed by a space.
        static int Shown() => int.Parse(Scenes.FindObject("Count")!.Get<LocText>()!.Text.Split(' ')[0]);
    }

    /// <summary>He shows what he is good for before anything is said of him, and whoever is impatient misses none of it.</summary>
    [Fact]
    public void A_new_companion_comes_with_his_scene()
    {
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        var id = CompanionDefs.Get(CompanionKind.Shield).unlockId;
        var rank = Profile.UnlockRank(id);
        // One rank below his unlock, so that the XP added in the menu brings him as news.
        Begin(rank - 1);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        Profile.AddXP(Profile.XpForRank(rank) - Profile.XP);
        UnlockBriefing.OpenReel();
        Loop.StepFor(1f);
        var scene = Assert.Single(Scenes.FindAll<CompanionClip>());
        var words = Assert.Single(Scenes.FindAll<BriefingWords>()).Object.Get<UiRect>()!;
        Assert.Equal((CompanionKind.Shield, true, false), (scene.Who, scene.Playing, IsSaid()));
        // Some press twice.
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.1f);
        // The first press ends the scene. This one follows after 0.1 s and must not settle the
        // card, whose words have hardly appeared.
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.3f);
        Assert.Equal((true, true), (IsSaid(), Names(BriefingLedger.Due()).Contains(id)));
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.5f);
        Assert.DoesNotContain(id, Names(BriefingLedger.Due()));
        Assert.Empty(Errors);

        // The last child is looked at, so the words count as said only when the end of them has
        // nearly faded in.
        bool IsSaid() => words.Transform.Children[^1].Object.Get<CanvasGroup>()!.Alpha > 0.9f;
    }

    /// <summary>What the next card shows may take as long to make.</summary>
    [Fact]
    public void A_press_in_a_long_frame_skips_no_cards()
    {
        Begin(12);
        Profile.AddXP(Profile.XpForRank(18) - Profile.XP);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        UnlockBriefing.OpenReel();
        Loop.StepFor(1f);
        InputDevices.Feed("key/enter", 1f);
        Loop.StepFor(0.05f);
        // One frame of 1.5 s passes between press and release. By the clock the key is held that
        // long, yet the player only tapped it, so the reel must not take it for a wish to skip
        // everything.
        Loop.Step(1.5f);
        InputDevices.Feed("key/enter", 0f);
        Loop.StepFor(0.3f);
        Assert.True(BriefingLedger.Pending);
    }

    [Fact]
    public void A_card_keeps_its_shapes_in_a_window_that_gets_another_one()
    {
        Screen.Resize(2560, 1080);
        UnlockBriefing.OpenOn(UnlockBriefs.Build(UnlockKinds.Describe("weapon.Kestrel")), UnlockBriefs.Moment());
        Loop.StepFor(1f);
        // The card was laid out for a wide window and now stands in a nearly square one. Its
        // picture must keep the proportions of its texture, within 0.01.
        Screen.Resize(1280, 1024);
        Loop.StepFor(0.2f);
        var picture = Scenes.FindObject("Picture")!.Get<UiRawImage>()!;
        Assert.Equal((float)picture.Texture!.Width / picture.Texture.Height, picture.Rect.Width / picture.Rect.Height, 0.01f);

        InputDevices.Tap("key/enter");
        // Back to the wide window before the second card is made, so that this one too has to live
        // through the change.
        Screen.Resize(2560, 1080);
        Loop.StepFor(1f);
        Screen.Resize(1280, 1024);
        Loop.StepFor(0.2f);
        var plate = Scenes.FindObject("Plate")!.Get<UiRect>()!.CanvasBounds();
        var paths = Scenes.FindAll<UiText>().Where(static text => text.Object.Name == "Path").Select(static text => text.Rect.CanvasBounds()).ToArray();
        // All three texts must lie within the plate, with one unit of tolerance at each side. The
        // count keeps an empty search from passing.
        Assert.True(paths.Length == 3 && paths.Min(static path => path.X) > plate.X - 1f && paths.Max(static path => path.Right) < plate.Right + 1f);
    }

    [Fact]
    public void A_card_names_the_controls_of_the_device_in_hand()
    {
        Gamepad.Connect("Pad");
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        UnlockBriefing.OpenOn(UnlockBriefs.Build(UnlockKinds.Describe("equip.Flashbang")));
        Loop.StepFor(0.5f);
        var before = Said();
        Press("pad/dpad/left");
        Assert.NotEqual(before, Said());
        // The list must hold the binding as an entry of its own; a longer text that merely
        // contains it would not do.
        Assert.Contains(GameSettings.KeyText("Flashbang", "key/q"), Said());
        Gamepad.Connect("DualSense").Feed("dpad/left", 1f);
        Loop.StepFor(0.1f);
        Assert.Contains("[L1+R1]", Said());

        // Only texts below a BriefingSteps count, so hints elsewhere on the screen cannot satisfy
        // the checks.
        static List<string> Said() => [.. Scenes.FindAll<LocText>().Where(static text => text.Object.GetInParents<BriefingSteps>() is not null).Select(static text => text.Text)];
    }

    /// <summary>Command has a word for each gun of a map.</summary>
    [Fact]
    public void Whoever_turns_the_cards_quickly_hears_one_voice_at_a_time()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(1f);
        UnlockBriefing.OpenOn([.. Enumerable.Range(0, 5).Select(static map => UnlockBriefs.Reward(map, gold: map % 2 == 0))]);
        var (voices, most) = (0, 0);
        using var heard = Mixer.Record(clip =>
        {
            if (clip.Name.StartsWith("Voice/", StringComparison.Ordinal)) voices++;
            return false;
        });
        // 300 frames are 5 s, with a card turned every 50 frames, about 0.83 s, before a voice
        // need have finished.
        for (var frame = 0; frame < 300; frame++)
        {
            if (frame % 50 == 49) InputDevices.Tap("key/e");
            // Counted anew for each frame, so the maximum is the number of voices sounding
            // together and not the number of cards.
            voices = 0;
            Loop.Step(1f / 60f);
            most = Math.Max(most, voices);
        }

        // Exactly 1: silence would fail as well as two voices at once.
        Assert.Equal(1, most);
    }

    /// <summary>A stranger learns from a card alone what is new, what it is better at and where to get it, in his own language.</summary>
    [Theory]
    [InlineData("es")]
    [InlineData("ru")]
    public void Every_card_is_whole_and_speaks_the_players_language(string language)
    {
        Begin(1);
        Profile.AddXP(Profile.XpForRank(96));
        Loc.Choice = language;
        // Faults are gathered and reported together, so one run names every faulty card. The set
        // drops repeated texts.
        var faults = new SortedSet<string>();
        foreach (var card in BriefingLedger.Archive().Append(UnlockBriefs.Points(3)).Concat(Enumerable.Range(0, MapRewardRules.Count).Select(static map => UnlockBriefs.Reward(map, gold: map % 2 == 0))))
        {
            // The sum is tested only together with a missing reward, as && binds tighter than ||.
            // A reward card may thus lack body, facts, steps and stats, but no card may lack title
            // or place.
            if (card.title.Length == 0 || card.where.Length == 0 || card.body.Length + card.facts.Count + card.steps.Length + card.stats.Length == 0 && card.reward is null) faults.Add($"{card.info.id} says too little");
            if (card.kind is BriefKind.Gun or BriefKind.Attachment or BriefKind.Upgrade && !card.gun.Exists()) faults.Add($"{card.info.id} has no gun to show");
            string[] said = [card.kicker, card.sub, card.body, card.where, .. card.steps.SelectMany(static step => (string[])[step.Head, step.Text]), .. card.facts.SelectMany(static fact => (string[])[fact.Name, fact.Text]), .. card.stats.Select(static stat => stat.Name)];
            // Joined lines are looked up part by part, split at the middle dot. Parts that begin
            // with [ or $ and the texts of reward cards are not looked up.
            foreach (var text in said.SelectMany(static text => text.Split('·', StringSplitOptions.TrimEntries)))
                if (text.Length > 0 && text[0] is not ('[' or '$') && card.reward is null && !Loc.Knows(text)) faults.Add(text);
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static void Begin(int rank)
    {
        // Adds to whatever the profile has, so it reaches the given rank exactly only from zero
        // XP.
        Profile.AddXP(Profile.XpForRank(rank));
        BriefingLedger.KnowUpTo(rank);
    }

    private static List<string> Names(List<Brief> cards) => cards.ConvertAll(static card => card.info.id);
}
