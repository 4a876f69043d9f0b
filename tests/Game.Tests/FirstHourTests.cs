/*
 * Checks the words on the screen during a player's first matches: names, silence of the other
 * machine, questions before leaving, the report after a run and advice on money. Tests alone load
 * a map and step the loop; tests for two hold a second game, in which partner.Do and partner.Get
 * run code as the guest, while Partner.Play and Partner.Step move both games on. Questions and
 * reports depend on the state of wave and partner at that moment, so the tests change that state
 * while the text is open and read it again.
 */
namespace Quellor.Game.Tests;

/// <summary>What new players read of where they stand, whom they play with, and what to do next.</summary>
public sealed class FirstHourTests : GameTest
{
    [Fact]
    public void Two_players_without_names_are_told_apart_and_whoever_falls_silent_is_told_of_everywhere()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        // Each side calls itself OPERATOR and the other PARTNER, so the same two words come out in
        // both games, with the local player first.
        Assert.Equal(["OPERATOR", "PARTNER"], Names());
        Assert.Equal(["OPERATOR", "PARTNER"], partner.Get(Names));

        // The host's game stands still while his guest looks at a menu.
        partner.Do(() => GameSession.I!.SetPaused(true));
        // Both games go on here, so a paused guest alone raises no note.
        Partner.Play(0.5f);
        Assert.Equal("", partner.Get(Silence));
        // Steps the guest's game by itself. For six seconds it hears nothing from the host, which
        // is the silence to be told of.
        partner.Do(() => Loop.StepFor(6f, 1f / 30f));
        // Either digit will do, as rounding may fall on both sides. Silence and time left add up
        // to about a minute, as in 6 and 54.
        Assert.Matches(@"^HOST NOT RESPONDING: [56] S  ·  BACK TO THE MENU IN 5[45] S$", partner.Get(Silence));
        Partner.Play(1.5f);
        Assert.Equal("", partner.Get(Silence));

        // Now it is the other way round: the host runs alone, and his own screen has to say that
        // the guest has no signal.
        Loop.StepFor(4f, 1f / 30f);
        Assert.Contains(Scenes.FindAll<UiText>(), static text => text.Text.Contains("NO SIGNAL", StringComparison.Ordinal));
        Assert.Empty(Errors);

        // True sorts after false, so the descending order puts the local player first. Run through
        // partner.Get, PlayerCombat.Local is the guest.
        static string[] Names() => [.. Scenes.FindAll<PlayerCombat>().OrderByDescending(static player => player == PlayerCombat.Local).Select(static player => player.Object.Get<Combatant>()!.callsign)];

        static string Silence() => Scenes.FindFirst<SilenceNote>()?.Text ?? "";
    }

    [Theory]
    [InlineData("", "PARTNER")]
    [InlineData("OPERATOR", "PARTNER")]
    [InlineData("ASH", "ASH")]
    [InlineData("ABCDEFGHIJKLMN", "ABCDEFGHIJKL 2")]
    public void Nobody_is_called_like_the_player_himself(string theirs, string read)
    {
        // Gives the player the same name as the other, except for "" and ASH. So ASH stays as it
        // is, OPERATOR turns into PARTNER, and the long name is cut to twelve letters with " 2"
        // added to tell the two apart.
        if (theirs.Length > 3) GameSettings.SetCallsign(theirs);
        Assert.Equal(read, GameSettings.CallsignOfOther(theirs));
    }

    [Fact]
    public void In_the_middle_of_a_wave_one_may_leave_after_it_or_at_once()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.StartWave(1);
        Loop.StepFor(0.3f);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.3f);
        var menu = Scenes.FindFirst<PauseMenu>()!;
        // Compares the whole sequence, so a third line that begins with QUIT, or another order,
        // fails too.
        Assert.Equal(["QUIT AFTER THIS WAVE", "QUIT NOW"], Scenes.FindAll<LocText>().Select(static text => text.Text).Where(static text => text.StartsWith("QUIT", StringComparison.Ordinal)));
        menu.Select(PauseMenu.Choice.QuitNow);
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.3f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "QUIT TO MAIN MENU?");
    }

    /// <summary>What he has read of the saved run holds no more.</summary>
    [Fact]
    public void A_host_who_is_about_to_end_the_match_is_asked_again_when_a_wave_begins_or_ends()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        // A long intermission keeps waves from starting on their own, so the question changes just
        // when the test wants it.
        WaveDirector.I!.BeginIntermission(2, 600f);
        GameSession.I!.SetPaused(true);
        Partner.Play(0.5f);
        Scenes.FindFirst<PauseMenu>()!.Select(PauseMenu.Choice.Quit);
        Press("key/enter", after: 0.4f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "END THE MATCH FOR BOTH?");
        // The wave starts while the question is open, so the question on the screen no longer says
        // what a Yes would do.
        WaveDirector.I.StartWave(3);
        Partner.Play(0.5f);
        // This Yes answers an outdated question. It must not end the match but bring the question
        // that now holds; after CompleteWave the same happens in the other direction.
        Click(Scenes.FindObject("Yes")!, after: 0.4f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "END THE MATCH AFTER THIS WAVE?");
        WaveDirector.I.CompleteWave();
        Partner.Play(0.5f);
        Click(Scenes.FindObject("Yes")!, after: 0.4f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "END THE MATCH FOR BOTH?");
    }

    /// <summary>His run is saved, as he reads, but time runs again, and the match is no longer his alone.</summary>
    [Theory]
    [InlineData(PauseMenu.Choice.Quit, "QUIT TO MAIN MENU?", "END THE MATCH FOR BOTH?")]
    [InlineData(PauseMenu.Choice.Restart, "RESTART THE RUN?", "RESTART FOR BOTH PLAYERS?")]
    public void A_lone_host_who_is_about_to_end_his_run_is_asked_again_when_a_friend_comes(PauseMenu.Choice choice, string alone, string both)
    {
        Coop.MatchAlone("Zirodidez");
        // Waits until the loading screen has gone, for 600 frames or ten seconds at most, so a map
        // that hangs cannot hang the test.
        for (var left = 600; left > 0 && LoadingScreen.Visible; left--) Loop.Step(1f / 60f);
        WaveDirector.I!.BeginIntermission(2, 600f);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.5f);
        Scenes.FindFirst<PauseMenu>()!.Select(choice);
        Press("key/enter", after: 0.4f);
        Assert.Contains(Scenes.FindAll<LocText>(), text => text.Text == alone);
        // The friend joins while the question for one is still open.
        using var friend = Coop.Guest();
        // Both games must step for him to get in. Should he not arrive within ten seconds, the
        // loop ends and the last assertion fails.
        for (var left = 600; left > 0 && GameSession.I.players.Count < 2; left--) Partner.Step(1f / 60f);
        Click(Scenes.FindObject("Yes")!, after: 0.4f);
        Assert.Contains(Scenes.FindAll<LocText>(), text => text.Text == both);
    }

    /// <summary>
    /// The reverse of a friend who joins: the question was meant for two, and one is left when it
    /// is answered.
    /// </summary>
    [Fact]
    public void A_host_who_is_about_to_begin_anew_for_both_is_asked_again_when_his_partner_has_gone()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.BeginIntermission(2, 600f);
        GameSession.I!.SetPaused(true);
        Partner.Play(0.5f);
        Scenes.FindFirst<PauseMenu>()!.Select(PauseMenu.Choice.Restart);
        Press("key/enter", after: 0.4f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "RESTART FOR BOTH PLAYERS?");
        partner.Do(static () => GameSession.I!.Leave());
        // Leaving happens in the guest's game; the host needs these steps to learn of it before he
        // clicks.
        Partner.Play(2f);
        Click(Scenes.FindObject("Yes")!, after: 0.4f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "RESTART THE RUN?");
    }

    [Fact]
    public void The_report_names_the_later_start_and_what_a_gun_opens_next()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.3f);
        var gun = PlayerCombat.Local!.Current!.data;
        // One kill short of the first camo, which gives the "in 1 kill" at the end of the line.
        GunProgress.AddKills(gun, Camos.UnlockKills(1) - 1);
        // Wave 10 as a checkpoint opens a start from wave 11.
        CheckpointUnlocks.Record("Zirodidez", 10);
        var panel = GameOverPanel.Create(new SceneObject("Here").Transform);
        panel.Show(new RunSummary { wave = 6 }, host: true, skipBeat: true);
        Assert.StartsWith($"You can now start from wave 11: CHANGE MAP  ·  {gun.displayName}: ", Near(), StringComparison.Ordinal);
        Assert.EndsWith(" in 1 kill", Near(), StringComparison.Ordinal);
        // This run began at wave 11 itself, so the later start is no news, and the line begins
        // with the gun.
        panel.Show(new RunSummary { wave = 14, startWave = 11 }, host: true, skipBeat: true);
        Assert.StartsWith(gun.displayName, Near(), StringComparison.Ordinal);

        // Single throws on none and on two, so showing the panel a second time must not leave an
        // old line behind.
        static string Near() => Scenes.FindAll<LocText>().Single(static text => text.Object.Name == "Near").Text;
    }

    [Fact]
    public void The_report_of_a_run_that_brought_many_ranks_fits_on_the_screen()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.3f);
        GunProgress.AddKills(PlayerCombat.Local!.Current!.data, Camos.UnlockKills(1) - 1);
        var panel = GameOverPanel.Create(new SceneObject("Here").Transform);
        // With no XP given for the start, the run climbs to rank 6 at one go and fills the report
        // with unlocks.
        panel.Show(new RunSummary { wave = 7, xpEnd = Profile.XpForRank(6) }, host: true, skipBeat: true);
        panel.SetDamageShare("GUN 48%");
        Loop.StepFor(3f);
        // It stands beside the report's upper edge.
        var share = Scenes.FindObject("Share")!.Get<UiRect>()!;
        // Heights are counted upwards, so the top edge has to stay at least 20 units below the
        // upper edge of the canvas.
        Assert.InRange(share.CanvasBounds().Top, 0f, share.Canvas!.Rect.Height - 20f);
    }

    /// <summary>The last line sends whoever wants to see the rest to the armories.</summary>
    [Theory]
    [InlineData(1, 5, "CO-OP", "+1 more unlock  ·  see the armories")]
    [InlineData(4, 10, "NEW MAP: REDLINE", "+3 more unlocks  ·  see the armories")]
    public void The_report_of_many_ranks_names_what_no_armory_sells(int from, int to, string named, string rest)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.3f);
        // Start and end are taken from XpForRank, so the unlocks in the report follow from the
        // ranks alone, whatever XP a rank costs.
        GameOverPanel.Create(new SceneObject("Here").Transform).Show(new RunSummary { wave = 7, xpAtStart = Profile.XpForRank(from), xpEnd = Profile.XpForRank(to) }, host: true, skipBeat: true);
        var ranks = Scenes.FindObject("RankBlock")!;
        List<UiText> texts = [];
        ranks.GetInChildren(texts);
        // The three blanks on both sides make sure that the name is an entry of its own and not
        // part of a longer one.
        Assert.Contains(texts, text => text.Text.Contains($"   {named}   ", StringComparison.Ordinal));
        Assert.Equal(rest, texts.Single(static text => text.Object.Name == "More").Text);
    }

    /// <summary>A line above the unlocks may have been meant for two.</summary>
    [Fact]
    public void What_a_run_has_unlocked_keeps_clear_of_the_buttons_when_the_partner_leaves()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.3f);
        CheckpointUnlocks.Record("Zirodidez", 10);
        var panel = GameOverPanel.Create(new SceneObject("Here").Transform);
        panel.Show(new RunSummary { wave = 7, xpEnd = Profile.XpForRank(12) }, host: true, skipBeat: true);
        // Changes the value stored for the map between Show and PartnerIsGone, so the panel has to
        // lay itself out under other conditions than those it was shown with.
        Preferences.Set("zorvik.ckpt.Zirodidez", 0);
        panel.PartnerIsGone();
        Loop.StepFor(3f);
        var more = Scenes.FindObject("RankBlock")!.Transform.Find("More")!.Object.Get<UiRect>()!;
        // The lower edge of the last line must lie above the upper edge of the button; touching is
        // already too close.
        Assert.True(more.CanvasBounds().Y > Scenes.FindObject("PlayAgain")!.Get<UiRect>()!.CanvasBounds().Top);
    }

    [Fact]
    public void A_rich_player_hears_what_his_money_could_do()
    {
        // XP comes before the map is loaded, so that rank 12 holds when the shelves and the advice
        // are looked at.
        Profile.AddXP(Profile.XpForRank(12));
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        // With 300 nothing is worth a hint, and the answer is null rather than some poor offer.
        Assert.Null(SpendingAdvice.Best(PlayerCombat.Local!, 300));
        // Opens the shelves at once, as no wave has been played that would open the later ones.
        foreach (var shelf in Interactable.All) shelf.opensAfterWave = 0;
        var (offer, price) = SpendingAdvice.Best(PlayerCombat.Local!, 50_000)!.Value;
        Assert.True(Profile.IsUnlocked(offer.UnlockId));
        // With one coin less the same offer is out of reach: the advice is then either nothing or
        // something cheaper.
        Assert.True(SpendingAdvice.Best(PlayerCombat.Local!, price - 1) is not { } cheaper || cheaper.Price < price);

        // A pistol is all he has.
        PlayerCombat.Local!.wallet!.money = 50_000;
        SpendingAdvice.Give(PlayerCombat.Local);
        Loop.StepFor(1f);
        Assert.Contains(Scenes.FindAll<UiText>(), static text => text.Text == "Buy a better gun between waves");
    }

    [Fact]
    public void A_mouse_may_aim_from_one_click_to_the_next()
    {
        Scenes.LoadNow("Zirodidez");
        Options.AimByClick.Set(true);
        Loop.StepFor(1f);
        // The first click raises the sights to 1, the second lowers them to 0. A tap lets the
        // button go at once, so sights that stay up are held by the option and not by the finger.
        foreach (var sights in (float[])[1f, 0f])
        {
            InputDevices.Tap("mouse/rightButton");
            Loop.StepFor(1f);
            Assert.Equal(sights, PlayerCombat.Local!.AdsBlend, 0.05f);
        }
    }

    /// <summary>
    /// One rank short reads as NEXT RANK; from further away, as with 3 of 8, the rank itself is
    /// named.
    /// </summary>
    [Theory]
    [InlineData(8, 7, "NEXT RANK")]
    [InlineData(8, 3, "RANK 8")]
    public void A_shop_says_how_far_a_locked_thing_is(int rank, int own, string said) => Assert.Equal(said, BuyRules.RankText(rank, own));

    /// <summary>
    /// The forms run from the longest to the shortest: whole names, then four letters, then one. AL
    /// is unchanged at four letters and A at one, while the partner keeps his full name. Forms that
    /// would repeat are left out, so a partner without mates has a single one. RemoveEmptyEntries
    /// turns "" into no mates instead of one without a name.
    /// </summary>
    [Theory]
    [InlineData(null, "", "SOLO")]
    [InlineData(null, "BRANT,AL", "SQUAD: BRANT · AL|SQUAD: BRAN · AL|SQUAD: B · A")]
    [InlineData("ASH", "", "WITH: ASH")]
    [InlineData("ASH", "BRANT", "WITH: ASH · BRANT|WITH: ASH · BRAN|WITH: ASH · B")]
    public void The_loading_picture_says_who_comes_along(string? partner, string mates, string forms) =>
        Assert.Equal(forms.Split('|'), MenuSquadLine.SquadForms(mates.Split(',', StringSplitOptions.RemoveEmptyEntries), partner));
}
