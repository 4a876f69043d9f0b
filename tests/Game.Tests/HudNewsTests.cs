/*
 * Plays short matches in simulated time and checks which messages the player can read, in which
 * order, and which are dropped because they have become untrue. A test loads a match through Begin
 * or Coop.Match, causes events on the wave director, the equipment or the display, and lets time
 * pass with Loop.StepFor or Partner.Play. It then reads the drawn pieces by object name through
 * Seen, Said and Titles. Holds on PlayerHud.Silenced and PlayerHud.Opacity take the place of menus
 * and films, and are released with the same key that took them. Much of the state is static, such
 * as GameSession.SquadInstead, Loc.Choice and the display mode, so what a match needs from its
 * first frame is set before it is loaded.
 */
using System.Reflection;

namespace Quellor.Game.Tests;

/// <summary>What the display tells, and when: danger first, then what there is to do, then what is nice to know.</summary>
public sealed class HudNewsTests : GameTest
{
    /// <summary>
    /// Tests that need the card of unlocks spread this list into each promotion, while those
    /// concerned with the rank alone pass an empty list. The names below must stay the ones of
    /// pieces that the display builds.
    /// </summary>
    private static readonly UnlockKinds.Info[] Unlocks = [new("weapon.Kestrel", 12, "KESTREL AR", "Assault rifle"), new("equip.C4", 12, "C4", "Equipment")];

    /// <summary>It waits for its turn when the wave begins; where much is shown, something urgent takes its place at once.</summary>
    [Theory]
    [InlineData(HudMode.Clean)]
    [InlineData(HudMode.Full)]
    public void A_notice_that_a_wave_interrupts_is_shown_after_it(HudMode mode)
    {
        var director = Begin();
        HudPrefs.SetMode(mode);
        // In the clean mode this banner holds the stage for 3.5 seconds, and the wave starts after
        // 0.4, so the notice is still waiting when the fight begins. Without it the notice could
        // be read in the break, and nothing would be left to come later.
        if (mode == HudMode.Clean) PlayerHud.Local!.ShowBanner("WAVE 2 CLEARED", "", 3.5f);
        SideNotice.Show("CONNECTION LOST", "Playing solo.");
        Loop.StepFor(0.4f);
        director.StartWave(3);
        PlayerHud.Local!.ShowBanner("HEAVY INBOUND", "", 3f);
        Loop.StepFor(1f);
        // Seen gives the alpha of the piece itself, and 0 as well if the piece is missing or
        // inactive. A 0 thus means "not to be seen" and says nothing about whether the notice
        // still waits.
        Assert.Equal(0f, Seen("SideNotice"));
        if (mode == HudMode.Clean)
        {
            // Nine seconds outlast the banner of three, so an empty stage alone must not let the
            // notice in during a clean fight. In the full mode the wave is left running, and the
            // notice has to come back in the middle of it.
            Loop.StepFor(9f, 1f / 30f);
            Assert.Equal(0f, Seen("SideNotice"));
            director.CompleteWave();
        }

        Assert.True(Until(() => Seen("SideNotice") > 0.9f, 25f));
        Assert.Equal("CONNECTION LOST", Said("Title", "SideNotice"));
        Loop.StepFor(7f, 1f / 30f);
        Assert.False(SideNotice.Showing);
    }

    /// <summary>Most displays keep such news until the wave is over, and all of them while somebody shops.</summary>
    [Fact]
    public void What_has_become_untrue_before_it_could_be_read_is_not_said()
    {
        var director = Begin();
        var wallet = PlayerCombat.Local!.wallet!;
        // The test object is the key of the hold, so the release has to name the same object.
        // While it is held, the advice about 9,000 can be asked for but not read, and by the
        // release the wallet has only 100.
        PlayerHud.Silenced.Hold(this);
        wallet.money = 9_000;
        SpendingAdvice.Give(PlayerCombat.Local);
        wallet.money = 100;
        PlayerHud.Silenced.Release(this);
        director.StartWave(18);
        // No frame runs between the end of wave 18 and the start of wave 19. News for that break
        // is therefore outdated before the display has had one chance to draw it.
        director.CompleteWave();
        // The squad is ready at once.
        director.StartWave(19);
        Loop.StepFor(1f);
        director.CompleteWave();
        var said = Titles(25f);
        Assert.DoesNotContain(said, static title => title.StartsWith("NEXT WAVE", StringComparison.Ordinal) || title.EndsWith("TO SPEND", StringComparison.Ordinal));
    }

    /// <summary>The match goes on behind a menu.</summary>
    [Fact]
    public void Nobody_who_was_in_a_menu_counts_on_a_shield_that_is_over()
    {
        Begin();
        PlayerHud.Silenced.Hold(this);
        PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ServerSecondWindUsed();
        // The toast about the shield is asked for at the start of these ten seconds. After the
        // release the text is read from the toast itself, so the test fails even if the old words
        // would stand there only for a moment.
        Loop.StepFor(10f, 1f / 30f);
        PlayerHud.Silenced.Release(this);
        Loop.StepFor(0.5f);
        Assert.DoesNotContain("SECOND WIND", Said("Toast", "Phys"), StringComparison.Ordinal);
    }

    /// <summary>A partner may come before the wave is over, and then all but one go home.</summary>
    [Fact]
    public void Who_has_gone_home_again_is_not_said_to_join_the_squad()
    {
        var director = Begin();
        GameSession.SquadInstead = [CompanionKind.Wren];
        // The first companion is brought in before the wave, while the list has one entry. The
        // list then grows to three, so the wave itself adds the other two, and the count of three
        // below proves that they came.
        GameSession.I!.ServerEnsureCompanions(PlayerCombat.Local!);
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman];
        director.StartWave(3);
        Loop.StepFor(1f);
        Assert.Equal(3, CompanionAI.All.Count);
        // Index 1 has to be the companion that is announced as ROOK. If the order of
        // CompanionAI.All changes, another one is sent home, and the two assertions about the
        // titles fail.
        CompanionAI.All[1].NetworkObject!.Despawn();
        director.CompleteWave();
        var said = Titles(25f);
        Assert.Contains("FINCH JOINS YOUR SQUAD", said);
        Assert.DoesNotContain("ROOK JOINS YOUR SQUAD", said);
    }

    [Fact]
    public void Whoever_has_been_at_a_shelf_isnt_told_what_was_true_before()
    {
        Begin();
        var player = PlayerCombat.Local!;
        player.wallet!.money = 9_000;
        PlayerHud.Silenced.Hold(this);
        SpendingAdvice.Give(player);
        // Two pieces of news now wait behind the shelf: 9,000 to spend, and a lost team. Paying
        // 3,000 leaves 6,000 and calling a team replaces the lost one, so neither is true any more
        // and fifteen seconds must pass without a title.
        AlliedTeams.OnTeamLost(player.Object.Get<PlayerEquipment>()!, TeamKind.Rifle);
        Assert.True(player.wallet.TrySpend(3_000) && AlliedTeams.ServerCallIn(player, TeamKind.Rifle));
        PlayerHud.Silenced.Release(this);
        Assert.Empty(Titles(15f));
    }

    /// <summary>A free one takes none of his money.</summary>
    [Fact]
    public void Nobody_is_sent_for_a_team_once_another_is_on_its_way()
    {
        Profile.AddXP(Profile.XpForRank(40));
        Begin();
        var player = PlayerCombat.Local!;
        // Begin opens the break of wave 2, and shelves that open later could change which offer is
        // best. With 0 for all of them, the advice depends on rank, gear and money alone.
        foreach (var shelf in Interactable.All) shelf.opensAfterWave = 0;
        player.Object.Get<PlayerEquipment>()!.OwnerTakeShield();
        player.wallet!.money = 9_000;
        // A precondition: the best offer must be the support team, or the rest of the test would
        // show nothing. The money stays at 9,000 afterwards, so the amount in the title would
        // still be right, and it is the team on its way that makes the advice outdated.
        Assert.Equal(SupportKind.SupportTeam, SpendingAdvice.Best(player, 9_000)!.Value.Offer.kind);
        SpendingAdvice.Give(player);
        Assert.True(AlliedTeams.ServerCallIn(player, TeamKind.Rifle));
        Assert.DoesNotContain($"{MenuText.Money(9_000)} TO SPEND", Titles(25f));
    }

    /// <summary>A guest hears of it a moment before he sees that nobody is left.</summary>
    [Fact]
    public void A_team_is_said_to_be_lost_also_while_its_last_soldier_still_counts()
    {
        Begin();
        var gear = PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;
        // One soldier still counts when the loss is reported, and a tenth of a second passes
        // before the count drops to 0. A check that drops the news because "a team is there" must
        // not act on that short overlap.
        gear.ServerSetTeam(1, TeamKind.Rifle, 4);
        AlliedTeams.OnTeamLost(gear, TeamKind.Rifle);
        Loop.StepFor(0.1f);
        gear.ServerSetTeam(0, TeamKind.Rifle, 4);
        Assert.Contains("TEAM LOST", Titles(15f));
    }

    /// <summary>
    /// The partner pauses for 27 seconds in the open and 5 more behind the menu, so the toast must
    /// be written by 32 seconds. After his return it has 0.8 seconds from the release to show that
    /// the old line is gone.
    /// </summary>
    [Fact]
    public void Whoever_has_been_at_a_shelf_isnt_told_that_a_partner_is_away_who_is_back()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.BeginIntermission(2, 600f);
        // Do runs the action as the partner, so GameSession.I inside it is his session and not the
        // one that the test's own lines see.
        partner.Do(static () => GameSession.I!.SetPaused(true));
        Partner.Play(27f, 1f / 30f);
        PlayerHud.Silenced.Hold(this);
        Partner.Play(5f, 1f / 30f);
        Assert.True(IsSaid());
        partner.Do(static () => GameSession.I!.SetPaused(false));
        Partner.Play(0.5f);
        PlayerHud.Silenced.Release(this);
        Partner.Play(0.8f);
        Assert.False(IsSaid());

        // It compares the end of the line, since the player's name comes first. It reads the text
        // and not how visible it is, which is why it can be true while the display is silenced.
        static bool IsSaid() => Said("Toast", "Phys").EndsWith(" IS AWAY", StringComparison.Ordinal);
    }

    /// <summary>
    /// The partner has a fixed identity here, so that the second guest counts as the same person
    /// who left. Both the loss and the return happen within one hold, and the toast about the loss
    /// must not outlive them.
    /// </summary>
    [Fact]
    public void Whoever_has_been_in_a_menu_isnt_told_that_a_partner_left_who_is_back()
    {
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        // With the director disabled, its own updates don't carry the wave on during the many
        // seconds that the test plays.
        WaveDirector.I.Enabled = false;
        Partner.Play(6f);
        PlayerHud.Silenced.Hold(this);
        partner.Do(static () => NetworkManager.Current!.Shutdown());
        Partner.Play(2f);
        // The leaving must have been noticed before the new guest connects. Otherwise the test
        // would pass without any news of a loss having come up.
        Assert.Single(GameSession.I!.players);

        using var again = Coop.Guest(Coop.Ada);
        Partner.Play(4f);
        Assert.Equal(2, GameSession.I.players.Count);
        PlayerHud.Silenced.Release(this);
        Partner.Play(1f);
        Assert.DoesNotContain(Scenes.FindAll<UiText>(), static text => text is { Text: "PARTNER LEFT", Object.Name: "Toast" });
    }

    /// <summary>Anybody may take the place that he has left.</summary>
    [Theory]
    [InlineData(false, "PARTNER JOINED")]
    [InlineData(true, "PARTNER IS BACK")]
    public void Only_who_has_played_here_before_is_said_to_be_back(bool isSame, string title)
    {
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Partner.Play(1f);
        WaveDirector.I!.BeginIntermission(2, 600f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(2f);
        Assert.Single(GameSession.I!.players);

        // With null the newcomer isn't the one who left, though he takes the same free place. The
        // title has to follow from who he is and not from the place being filled again.
        using var next = Coop.Guest(isSame ? Coop.Ada : null);
        HashSet<string> said = [];
        // Forty samples of half a second make twenty seconds. The set keeps a title once, however
        // many samples see it.
        for (var left = 40; left > 0; left--)
        {
            Partner.Play(0.5f, 1f / 30f);
            if (Seen("SideNotice") > 0f) said.Add(Said("Title", "SideNotice"));
        }

        // Comparing with a list of one entry rejects three results at once: neither title, the
        // wrong title, and both of them after each other. Other notices of the break are filtered
        // out first.
        Assert.Equal([title], said.Where(static text => text is "PARTNER JOINED" or "PARTNER IS BACK"));
    }

    [Theory]
    [InlineData(HudMode.Clean)]
    [InlineData(HudMode.Full)]
    public void Whoever_joins_the_squad_with_a_wave_is_told_of_in_that_wave_and_not_after_it(HudMode mode)
    {
        HudPrefs.SetMode(mode);
        GameSession.SquadInstead = [CompanionKind.Wren];
        var director = Begin();
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        // The list changes after the match has begun, so the engineer isn't there from the start
        // but comes with wave 12.
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Engineer];
        director.StartWave(12);
        // The modes may use different places for this news, so a toast and a visible side notice
        // both count. The notice needs the check of Seen, because its text could be read while it
        // is hidden.
        Assert.True(Until(() => Said("Toast", "Phys").EndsWith(Joins, StringComparison.Ordinal) || (Seen("SideNotice") > 0f && Said("Title", "SideNotice").EndsWith(Joins, StringComparison.Ordinal)), 20f));
        Assert.Equal(WavePhase.Active, director.Phase);
        // Half a minute lets the news run out in the wave, so that a title seen after the end of
        // it can only be a repetition.
        Loop.StepFor(30f, 1f / 30f);
        director.CompleteWave();
        Assert.DoesNotContain(Titles(15f), static title => title.EndsWith(Joins, StringComparison.Ordinal));
    }

    /// <summary>
    /// The shield shares a place with the gun that he might buy, so the advice has to look at his
    /// gear and not just at price and purse. The line below the title names the armory, and that is
    /// what the test compares.
    /// </summary>
    [Fact]
    public void Who_has_a_pistol_behind_a_shield_isnt_sent_for_a_gun_that_would_cost_him_the_shield()
    {
        Begin();
        var player = PlayerCombat.Local!;
        foreach (var shelf in Interactable.All) shelf.opensAfterWave = 0;
        player.Object.Get<PlayerEquipment>()!.OwnerTakeShield();
        player.wallet!.money = 9_000;
        SpendingAdvice.Give(player);
        Assert.True(Until(static () => Seen("SideNotice") > 0f && Said("Title", "SideNotice").EndsWith(" TO SPEND", StringComparison.Ordinal), 20f));
        Assert.EndsWith(", at the support armory", Said("Sub", "SideNotice"), StringComparison.Ordinal);
    }

    [Fact]
    public void Nobody_is_sent_to_buy_while_he_may_choose_something_for_free()
    {
        var director = Begin();
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        player.wallet!.money = 9_000;
        // Wave 5 ends with a free choice and wave 6 doesn't, so the pair must turn around: offered
        // without advice, then advice without an offer.
        Assert.Equal((true, false), AfterWave(5));
        Assert.Equal((false, true), AfterWave(6));

        (bool Offered, bool Advised) AfterWave(int wave)
        {
            director.StartWave(wave);
            Loop.StepFor(0.2f);
            director.CompleteWave();
            // The parts of a tuple are worked out from left to right. After wave 5 the wait ends
            // as soon as choices exist; after wave 6 it runs its full 15 seconds, so the advice
            // has to be seen in the 12 seconds that follow.
            return (Until(static () => WaveRewardOffer.Choices.Count > 0, 15f), Titles(12f).Any(static title => title.EndsWith(" TO SPEND", StringComparison.Ordinal)));
        }
    }

    [Fact]
    public void Advice_to_take_cover_makes_room_once_it_is_gone()
    {
        Begin();
        var health = PlayerCombat.Local!.health!;
        // A fifth of his health brings the hint. It must have appeared before he is healed, or the
        // toast would have had a free place from the start.
        health.RestoreState(0.2f * health.max, 0f);
        Assert.True(Until(static () => Scenes.FindAll<UiText>().Exists(static text => text.Object.Name == "LowHpHint"), 5f));
        health.Heal(health.max);
        PlayerHud.Local!.ShowToast("Ammo resupplied");
        Assert.True(Until(static () => Said("Toast", "Phys") == "Ammo resupplied", 4f));
    }

    /// <summary>The pay of a wave comes after the news that it is over.</summary>
    [Fact]
    public void A_guest_is_told_of_all_the_money_that_he_has_to_spend()
    {
        using var partner = Coop.Match("Zirodidez");
        var director = WaveDirector.I!;
        // Both start from the same round sum, so whatever the guest has above 9,000 at the end is
        // pay from this wave.
        foreach (var player in GameSession.I!.players) player.wallet!.SetMoney(9_000);
        director.StartWave(8);
        Partner.Play(1f);
        director.CompleteWave();
        var (said, has) = ("", 0);
        for (var left = 60; left > 0 && said.Length == 0; left--)
        {
            Partner.Play(0.5f, 1f / 30f);
            // Title and wallet are read together on the guest's side. If the money were read
            // later, pay that arrives in between would make a correct title look wrong.
            partner.Do(() => (said, has) = (Scenes.FindAll<UiText>().Find(static text => text.Text.EndsWith(" TO SPEND", StringComparison.Ordinal))?.Text ?? "", PlayerCombat.Local!.wallet!.Money));
        }

        // The first part proves that pay has come at all; without it a title of 9,000 that ignores
        // the pay would pass. If no title came in thirty seconds, the text is still empty and the
        // comparison fails.
        Assert.Equal((true, $"{MenuText.Money(has)} TO SPEND"), (has > 9_000, said));
    }

    /// <summary>So does its experience, which may bring him the rank that the map's gun waits for.</summary>
    [Theory]
    [InlineData(1, "REACH RANK 10 FIRST")]
    [InlineData(9, "SECONDARY  ·  WEAPON ARMORY")]
    public void A_guest_is_told_to_reach_a_rank_only_if_he_still_has_to(int rank, string told)
    {
        MapPackDelivery.Boot();
        using var partner = Coop.Match("Redline", () =>
        {
            MapPackDelivery.Boot();
            // This leaves him one point short of the next rank. With 1 he stands just below rank 2
            // and stays far from 10; with 9 he stands just below rank 10, and the experience of
            // the wave carries him over it.
            Profile.AddXP(Profile.XpForRank(rank + 1) - 1);
        });
        Coop.Uncover(partner);
        Partner.Play(1f);
        partner.Do(static () => ProgressionTracker.I!.Believable.Begin(MapRewardRules.SecondaryWave, Clock.Time));
        var director = WaveDirector.I!;
        director.StartWave(MapRewardRules.SecondaryWave);
        Partner.Play(0.2f);
        // The enemies are removed before the wave is completed by hand, so none of them is left to
        // fight on into the break.
        EnemyPool.DespawnAll();
        director.CompleteWave();
        var said = "";
        for (var left = 40; left > 0 && said.Length == 0; left--)
        {
            Partner.Play(0.5f, 1f / 30f);
            // Either of the two lines ends the search, so a wrong one is caught and reported by
            // the comparison instead of being waited out.
            said = partner.Get(static () => Scenes.FindAll<UiText>().Find(static text => text.Text is "REACH RANK 10 FIRST" or "SECONDARY  ·  WEAPON ARMORY")?.Text ?? "");
        }

        Assert.Equal(told, said);
    }

    /// <summary>
    /// The banner is meant to stand for 2 seconds, but it is covered for 6 or 30. Its time must not
    /// run while nobody can see it, whichever of the three covers is in use.
    /// </summary>
    [Theory]
    [InlineData("film",            6f)]
    [InlineData("shop",            30f)]
    [InlineData("loading picture", 6f)]
    public void What_is_said_while_nobody_can_read_it_is_read_afterwards(string cover, float seconds)
    {
        Begin();
        if (cover == "film") PlayerHud.Opacity.Hold(this, 0f);
        else if (cover == "shop") PlayerHud.Silenced.Hold(this);
        else LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez"));
        PlayerHud.Local!.ShowBanner("TO THE ROOF", "", 2f);
        Loop.StepFor(seconds, 1f / 30f);
        // All three are ended whatever the case was, so ending a cover that was never begun has to
        // do nothing.
        PlayerHud.Silenced.Release(this);
        PlayerHud.Opacity.Release(this);
        LoadingScreen.Cancel();
        Loop.StepFor(0.8f);
        Assert.Equal((1f, "TO THE ROOF"), (Seen("Banner"), Said("Title", "Banner")));
    }

    [Fact]
    public void A_notice_that_is_untrue_when_a_film_ends_is_not_read_after_it()
    {
        Begin();
        var isOver = false;
        PlayerHud.Opacity.Hold(this, 0f);
        // The notice asks this function whether it is still true. The local variable is captured,
        // so changing it later changes the answer for a notice that has already been handed over.
        SideNotice.Show("$9,000 TO SPEND", outdated: () => isOver);
        Loop.StepFor(1f);
        // Visible is true although the opacity is held at 0: the notice has taken its place but
        // can't be read. This is the state from which it has to be withdrawn when the film ends.
        Assert.True(SideNotice.Visible);
        isOver = true;
        // The frames before the release are needed, since the notice has to find out that it is
        // outdated while the film still hides it.
        Loop.StepFor(0.1f);
        PlayerHud.Opacity.Release(this);
        Assert.Empty(Titles(3f));
    }

    /// <summary>The one before it had asked for its turn already.</summary>
    [Fact]
    public void Of_a_partner_who_is_back_before_one_could_read_that_he_left_it_is_said_that_he_is_back()
    {
        Begin();
        var isBack = false;
        PlayerHud.Local!.ShowBanner("TO THE ROOF", "", 4f);
        Assert.True(Until(static () => Seen("Banner") > 0.9f, 3f));
        // Both notices carry the same subject. The first is already waiting behind the banner when
        // it becomes untrue, and dropping it must not take the second one along.
        SideNotice.Show("PARTNER LEFT", about: "partner", outdated: () => isBack);
        Loop.StepFor(0.5f);
        Assert.False(SideNotice.Visible);
        isBack = true;
        SideNotice.Show("PARTNER IS BACK", about: "partner");
        Assert.Contains("PARTNER IS BACK", Titles(8f));
    }

    /// <summary>Else he would read the rest of it when he comes back.</summary>
    [Fact]
    public void A_warning_that_a_shelf_has_covered_is_gone_when_it_is_over()
    {
        Begin();
        var isOver = false;
        // About 1.4 of its 4 seconds have passed when the shelf is left, so there would be plenty
        // of time left to show it. Only the answer of this function can end it earlier.
        PlayerHud.Local!.ShowBanner("HEAVY INBOUND", "", 4f, Color.Clear, outdated: () => isOver);
        Loop.StepFor(0.8f);
        Assert.Equal(1f, Seen("Banner"));
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(0.5f);
        isOver = true;
        Loop.StepFor(0.1f);
        PlayerHud.Silenced.Release(this);
        Loop.StepFor(0.1f);
        Assert.Equal(0f, Seen("Banner"));
    }

    /// <summary>
    /// The test ticks its own feed by hand, so no frame of the game lies between the fall of the
    /// enemy and the release. Reach must be above 0 first, to prove that the line had taken its
    /// place even though the display was silenced.
    /// </summary>
    [Fact]
    public void Whoever_comes_from_a_shelf_reads_nothing_of_a_last_enemy_who_has_fallen()
    {
        Begin();
        var (feed, hasFallen) = (new KillFeed(PlayerHud.Local!.Root), false);
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(0.1f);
        feed.Push("LAST ENEMY", "", CalloutStyle.Alert, () => hasFallen);
        feed.Tick();
        Assert.True(KillFeed.Reach > 0f);
        hasFallen = true;
        // It ends in one frame, and its place is free in the next.
        feed.Tick();
        feed.Tick();
        PlayerHud.Silenced.Release(this);
        Assert.Equal(0f, KillFeed.Reach);
    }

    /// <summary>
    /// The second line is handed over as a function and not as finished text. It is asked for again
    /// when the banner is drawn, so 8 at the time of the call has become 3 by the time it can be
    /// read.
    /// </summary>
    [Fact]
    public void Whoever_has_been_at_a_shelf_reads_how_soon_a_heavy_comes_now()
    {
        Begin();
        var seconds = 8;
        PlayerHud.Silenced.Hold(this);
        PlayerHud.Local!.ShowBanner("HEAVY INBOUND - NORTH GATE", () => $"PREPARE: {seconds} s", 4f, Color.Clear);
        Loop.StepFor(1f);
        seconds = 3;
        PlayerHud.Silenced.Release(this);
        Loop.StepFor(0.8f);
        Assert.Equal("PREPARE: 3 s", Said("Sub", "Banner"));
    }

    /// <param name="before">Seconds for which news from the break has stood when the wave begins.</param>
    [Theory]
    [InlineData(0f)]
    [InlineData(1f)]
    [InlineData(5f)]
    public void What_is_in_the_supply_crate_of_a_wave_can_be_read_after_the_title(float before)
    {
        new SceneObject("Presentation").Add<PresentationManager>();
        var director = Begin();
        if (before > 0f) SideNotice.Show("SIGHT EARNED");
        // With 0 no notice is made and no time passes, so the wave begins on an empty stage. With
        // 5 the older notice has been up for a while when the title of the wave needs the place.
        Loop.StepFor(before);
        director.StartWave(19);
        // The seven seconds are counted from the start of the wave, not from the end of its title,
        // so title and toast have to fit into them together.
        Assert.True(Until(static () => Said("Toast", "Phys").StartsWith("SUPPLY CRATE INBOUND: ", StringComparison.Ordinal), 7f));
    }

    /// <summary>Where much is shown, other news may come first.</summary>
    [Fact]
    public void Whoever_reads_late_that_the_landing_zone_is_to_be_held_reads_for_how_long_now()
    {
        var director = Begin();
        HudPrefs.SetMode(HudMode.Full);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        director.StartWave(ClimbTuning.FinalWave);
        Assert.True(Until(() => director.Extraction == ExtractPhase.Called, 5f));
        // He is put into the zone before the display is silenced, so that the hold can begin and
        // its countdown can run while he reads nothing.
        PlayerCombat.Local.motor!.Teleport(director.ExtractionZone, 0f);
        PlayerHud.Silenced.Hold(this);
        Assert.True(Until(() => director.Extraction == ExtractPhase.Hold, 30f));
        Loop.StepFor(20f, 1f / 30f);
        PlayerHud.Silenced.Release(this);
        Assert.True(Until(static () => Said("Title", "SideNotice") == "HOLD THE LANDING ZONE", 30f));
        // A second may have passed since it came.
        Assert.Contains(Said("Sub", "SideNotice"), Enumerable.Range(director.ExtractionSeconds, 2).Select(static left => $"Helicopter in {ClimbRecords.Clock(left)}"));
    }

    /// <summary>The letters come larger than they stay.</summary>
    [Fact]
    public void The_sign_of_a_warning_never_covers_its_first_letter()
    {
        Begin();
        PlayerHud.Local!.ShowBanner("HEAVY INBOUND - NORTH GATE", "", 4f);
        Assert.True(Until(static () => Seen("Banner") > 0f, 3f));
        // Several pieces have a text called Title, so the parent decides which is meant. Single
        // also fails if two banners exist at once.
        var title = Scenes.FindAll<UiText>().Single(static text => text is { Object.Name: "Title" } && text.Object.Transform.Parent is { Object.Name: "Banner" });
        var sign = title.Object.Transform.Parent!.FindDeep("Sign")!.Object.Get<UiRect>()!;
        for (var i = 0; i < 40; i++)
        {
            // The bounds of the box say nothing about where the letters are. The width is measured
            // for the nominal size, so it is carried over to the size that is drawn and then to
            // the scale of the moment, which is larger while the banner comes in.
            var letters = title.PreferredWidth * title.DrawnFontSize / title.FontSize * title.Rect.Scale.X;
            // The letters are centred, so the first one begins half their width left of the
            // middle. For a middle of 960 and letters 600 wide that is 660, and the right edge of
            // the sign must lie between 0 and there in each of the 40 frames.
            Assert.InRange(sign.CanvasBounds().Right, 0f, title.Rect.CanvasBounds().Center.X - 0.5f * letters);
            Loop.StepFor(1f / 60f);
        }
    }

    /// <summary>The German words get smaller, to fit.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void The_star_before_a_line_of_prestige_stands_close_to_its_words(string language)
    {
        // The language is chosen before the match loads, so the row is built in it and is shrunk
        // to fit from the start.
        Loc.Choice = language;
        Begin();
        SideNotice.ShowRows("PRESTIGE", ("SQUAD +157.5% HP · +187.5% DAMAGE · REVIVE -42.9%", HudIcons.Perks));
        Assert.True(Until(static () => Seen("SideNotice") > 0.9f, 3f));
        var panel = Scenes.FindObject("SideNotice")!.Transform;
        var (words, star) = (panel.Find("Row0")!.Object.Get<UiText>()!, panel.Find("Row0Icon")!.Object.Get<UiRect>()!.CanvasBounds());
        var letters = words.Measure(words.Text, words.DrawnFontSize).Width * panel.Object.Get<UiRect>()!.Scale.X;
        // The gap runs from the right edge of the star to the first letter, measured at the size
        // that is drawn. Below 0 they would overlap; above 10 the star would stay at the edge of
        // the box while shrunken words move away from it.
        Assert.InRange(words.Rect.CanvasBounds().Center.X - 0.5f * letters - star.Right, 0f, 10f);
    }

    /// <summary>
    /// Eight notices are asked for at once and NEWS 1 comes first, so just NEWS 0 was given up.
    /// Each has six rows, of which four are drawn, and it still stands after 9.5 seconds, longer
    /// than a plain notice needs.
    /// </summary>
    [Fact]
    public void Too_many_notices_forget_the_oldest_and_long_lists_stay_longer()
    {
        Begin();
        for (var i = 0; i < 8; i++) SideNotice.ShowRows($"NEWS {i}", [.. Enumerable.Repeat(("Line", HudIcons.Perks), 6)]);
        Loop.StepFor(0.5f);
        Assert.Equal("NEWS 1", Said("Title", "SideNotice"));
        Loop.StepFor(9f);
        Assert.Equal((true, 4), (Seen("SideNotice") > 0.9f, Scenes.FindAll<UiText>().Count(text => text.Enabled && text.Text == "Line")));
        Assert.True(Until(() => Said("Title", "SideNotice") == "NEWS 2", 3f));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_plays_on_is_told_that_the_partner_left(bool fights)
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        Assert.False(SideNotice.Showing);
        // In a break the side notice is free and tells it at once. In a fight it has to be a
        // toast, and that toast must survive the wait behind a banner of four seconds, which is
        // why six seconds are played in that case.
        if (fights)
        {
            WaveDirector.I!.StartWave(1);
            Partner.Play(5f);
            PlayerCombat.Local!.health!.Invulnerable.Hold(this);
            // It stands there longer than most messages wait.
            PlayerHud.Local!.ShowBanner("HEAVY INBOUND - NORTH GATE", "", 4f);
        }

        partner.Do(() => NetworkManager.Current!.Shutdown());
        Partner.Play(fights ? 6f : 2f);
        // The notice with the code waits for the end of the wave.
        Assert.Equal(fights ? 0f : 1f, Seen("SideNotice"));
        // The name of the object tells the place: Toast for the short line in a fight, Title for
        // the side notice.
        Assert.Contains(Scenes.FindAll<UiText>(), text => text.Text == "PARTNER LEFT" && text.Object.Name == (fights ? "Toast" : "Title"));
    }

    [Fact]
    public void Whoever_comes_back_from_the_dead_is_told_that_his_perks_are_gone()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.BeginIntermission(2, 600f);
        // He must own a perk before he dies, or there would be nothing to lose and nothing to
        // tell. The partner stays alive, so the run goes on without him.
        PlayerCombat.Local!.perks!.Grant(Perk.FlakLiner, Perk.None, out _);
        PlayerCombat.Local.health!.Kill(default);
        Partner.Play(18f, 1f / 30f);
        WaveDirector.I.CompleteWave();
        WaveDirector.I.BeginIntermission(3, 600f);
        HashSet<string> said = [];
        // Up to forty seconds are searched, because other news of the new break may come before
        // this. The loop ends as soon as the title has been seen.
        for (var left = 80; left > 0 && !said.Contains("CONDITIONING LOST"); left--)
        {
            Partner.Play(0.5f, 1f / 30f);
            if (Seen("SideNotice") > 0f) said.Add(Said("Title", "SideNotice"));
        }

        Assert.Contains("CONDITIONING LOST", said);
    }

    /// <summary>He may go while the last film still plays.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_reads_the_report_is_told_that_the_partner_left(bool early)
    {
        using var partner = Coop.Match("Zirodidez");
        // Without films the report comes soon after the end. The film of the early case is
        // replaced by the hold on GameOverPanel.HoldForCamera, so the test decides when it ends.
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        CheckpointUnlocks.Record("Zirodidez", 10);
        Partner.Play(1f);
        if (early) GameOverPanel.HoldForCamera.Hold(GameSession.I!);
        GameSession.I!.ServerEndRun();
        Partner.Play(3f);
        Assert.Equal(early, Scenes.FindFirst<GameOverPanel>() is null);
        // The recorded start at wave 10 brings a line that sends him to the change of map. It has
        // to be there first, or its absence after the partner has left would prove nothing.
        Assert.Equal(!early, SendsToLaterStart());
        partner.Do(() => NetworkManager.Current!.Shutdown());
        Partner.Play(2f);
        // In the late case nothing was held, and the release must then change nothing. In the
        // early case the report is built now, after the partner has gone, and has to know of it
        // from the start.
        GameOverPanel.HoldForCamera.Release(GameSession.I);
        Partner.Play(1f);
        Assert.Contains("PARTNER LEFT", Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Sub" && text.Object.GetInParents<GameOverPanel>() is not null).Text);
        // In the room he would need a partner for it.
        Assert.False(SendsToLaterStart());

        static bool SendsToLaterStart() => Scenes.FindAll<LocText>().Exists(static text => text.Text.Contains("CHANGE MAP  ·", StringComparison.Ordinal) || text.Text.EndsWith(": CHANGE MAP", StringComparison.Ordinal));
    }

    [Fact]
    public void Who_is_asked_whether_his_partner_shall_come_along_reads_that_he_left()
    {
        Profile.AddXP(Profile.XpForRank(12));
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        GameSession.I!.ServerEndRun();
        Partner.Play(3f);
        Scenes.FindObject("ChangeMap")!.Get<UiButton>()!.Click();
        Partner.Play(1f);
        // The question counts on the partner at first. The same open dialog must then change its
        // words, for the player could otherwise agree to something that is no longer so.
        Assert.Equal("YOUR PARTNER COMES ALONG TO THE LOBBY", Asked());
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        Assert.Equal("PARTNER LEFT", Asked());

        // It reads the first text in the list of the dialog and fails with an exception if no
        // dialog is open. The second call thus also proves that the question wasn't closed when
        // the partner left.
        static string Asked() => Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<MenuList>()!.Content.Object.GetInChildren<LocText>()!.Text;
    }

    /// <summary>He has followed him until then, and has no display on which he could read it.</summary>
    [Fact]
    public void A_dead_host_reads_in_his_report_that_the_run_is_over_because_his_partner_left()
    {
        using var partner = Coop.Match("Zirodidez");
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Partner.Play(1f);
        PlayerCombat.Local!.health!.Kill(default);
        Partner.Play(1f);
        // The host is dead, but the run must still be going on, so that the partner's leaving is
        // what ends it.
        Assert.False(GameSession.I!.IsGameOver);
        partner.Do(() => NetworkManager.Current!.Shutdown());
        Partner.Play(2f);
        Assert.Contains("PARTNER LEFT", Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Sub" && text.Object.GetInParents<GameOverPanel>() is not null).Text);
    }

    /// <summary>The display is gone, and with it whatever would explain the sound.</summary>
    [Fact]
    public void No_notice_chimes_behind_the_report_of_a_run()
    {
        Begin();
        GameSession.I!.ServerEndRun();
        SideNotice.Show("ACHIEVEMENT UNLOCKED", "LAST FLIGHT");
        // The sound isn't listened for. The test takes a notice that doesn't become visible within
        // four seconds as one that makes no sound.
        Assert.False(Until(static () => SideNotice.Visible, 4f));
    }

    /// <summary>While the host is silent, the warning leaves it too little time at once.</summary>
    [Fact]
    public void A_notice_that_warnings_cut_short_again_and_again_does_not_come_back_for_ever()
    {
        Begin();
        SideNotice.Show("ACHIEVEMENT UNLOCKED", "FOUR STRONG");
        var (times, was) = (0, false);
        for (var step = 0; step < 400; step++)
        {
            // Step 0 counts too, so a warning comes every 2.5 seconds, sixteen of them in the
            // forty seconds.
            if (step % 25 == 0) PlayerHud.Local!.ShowBanner(LinkWatchRules.LostTitle, LinkWatchRules.Line(9), LinkWatchRules.BannerSeconds, Color.Clear, CentrePrio.Danger);
            Loop.StepFor(0.1f, 1f / 30f);
            // It counts the moments at which the notice appears and not the steps in which it
            // stands there. The result may be 1 to 3: it has to be seen, but must not return after
            // each warning.
            if (SideNotice.Visible && !was) times++;
            was = SideNotice.Visible;
        }

        Assert.InRange(times, 1, 3);
    }

    /// <summary>No other place says that a gun has a new sight.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 2)]
    public void What_the_player_has_earned_is_told_again_only_if_a_warning_came_over_it(int warnings, int times)
    {
        const string News = "HOLO SIGHT UNLOCKED FOR THE KESTREL AR";
        Begin();
        PlayerHud.Local!.ShowReward(News, icon: null);
        var (told, was) = (0, false);
        for (var step = 0; step < 120; step++)
        {
            Loop.StepFor(0.1f, 1f / 30f);
            // The check stands behind the step, so at step 4 half a second has passed and the
            // reward is already on the display. A warning before that would only delay it and
            // wouldn't show that it is told again.
            if (step == 4 && warnings > 0) PlayerHud.Local.ShowAlarm("GUNSHIP LOCKED ON - GET UNDER COVER", static () => false);
            var shows = Scenes.FindAll<UiText>().Exists(static text => text.Object.Name == "Toast" && text.Text == News);
            if (shows && !was) told++;
            was = shows;
        }

        // One showing without a warning, two with one. The false at the end makes sure that the
        // last showing is over after twelve seconds and not still standing.
        Assert.Equal((times, false), (told, was));
    }

    /// <summary>
    /// While the banner of the same wave stands, the saving is added to its second line and the
    /// corner stays empty. Once that banner is over the corner is used, where a later notice
    /// replaces the earlier one at once instead of waiting for it.
    /// </summary>
    [Fact]
    public void A_saved_run_is_told_with_the_cleared_wave_or_quietly_in_the_corner()
    {
        Begin();
        PlayerHud.Local!.ShowBanner("WAVE 2 CLEARED", "+$450", 3f);
        CornerNotice.Show("RUN SAVED", "WAVE 2 CLEARED");
        Loop.StepFor(1f);
        Assert.Equal(("+$450  ·  RUN SAVED", 0f), (Said("Sub", "Banner"), Seen("CornerNotice")));
        Loop.StepFor(3f);
        CornerNotice.Show("FIRST");
        CornerNotice.Show("SECOND");
        Loop.StepFor(1f);
        Assert.Equal((1f, "SECOND"), (Seen("CornerNotice"), Said("Title", "CornerNotice")));
        Assert.True(Until(() => Seen("CornerNotice") == 0f, 3f));
    }

    [Fact]
    public void In_a_fight_a_new_rank_waits_for_the_boss_and_its_unlocks_for_the_end()
    {
        var director = Begin();
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        director.StartWave(3);
        Loop.StepFor(6f, 1f / 30f);
        var boss = EnemyPool.Spawn(EnemyRole.MercenaryCaptain, PlayerCombat.Local.Transform.Position + new Vector3(12f, 0f, 0f));
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, [.. Unlocks]));
        Loop.StepFor(3f, 1f / 30f);
        // The rank has waited for three seconds although the stage is free of banners, so it is
        // the boss that keeps it back. Once he is gone it may come in the same wave.
        Assert.False(PromotionHud.LockupVisible);
        EnemyPool.Despawn(boss);
        Assert.True(Until(() => PromotionHud.LockupVisible, 6f));
        Loop.StepFor(2f);
        // Two seconds later the rank still stands alone. The card of its unlocks takes longer to
        // read and has to wait for the end of the wave.
        Assert.Equal((true, 0f), (PromotionHud.LockupVisible, Seen("Unlocks")));
        Assert.Equal("CORPORAL III   ·   RANK 12", Said("Rank", "Lockup"));

        // An order takes its place.
        PlayerHud.Local!.ShowBanner("TO THE ROOF", "", 2f);
        Loop.StepFor(0.5f);
        Assert.Equal((false, 1f), (PromotionHud.LockupVisible, Seen("Banner")));
        director.CompleteWave();
        Assert.True(Until(() => Seen("Unlocks") > 0.9f, 20f));
        // The unlocks share the break with the report of the wave and with the rank itself. They
        // may come only when both have made room.
        Assert.False(PromotionHud.LockupVisible || PlayerHud.Local.Report.Visible);
    }

    [Fact]
    public void Each_rank_of_a_fight_is_told_in_it_and_the_unlocks_of_all_come_after_it()
    {
        GameSession.SquadInstead = [];
        var director = Begin();
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        director.StartWave(3);
        foreach (var rank in (int[])[12, 13]) PromotionHud.Enqueue(new PromotionHud.Promotion(rank - 1, rank, [.. Unlocks]));
        // Waiting for rank 13 means that rank 12 has been told before, as the two were handed over
        // in that order.
        Assert.True(Until(static () => PromotionHud.LockupVisible && Said("Rank", "Lockup").EndsWith("RANK 13", StringComparison.Ordinal), 30f));
        // Here the wait is meant to fail: for 1.5 seconds no unlocks may follow the last rank
        // while the fight goes on.
        Assert.False(Until(static () => PromotionHud.ShowsUnlocks, 1.5f));
        // Until then, enemies who are new are shown as ever.
        Assert.True(Until(static () => !PromotionHud.Busy, 8f));
        Assert.Equal(WavePhase.Active, director.Phase);
        director.BeginIntermission(4, 600f);
        foreach (var rank in (int[])[12, 13])
            Assert.True(Until(() => Seen("Unlocks") > 0.9f && Said("Header", "Unlocks").EndsWith($"RANK {rank}", StringComparison.Ordinal), 20f));
    }

    /// <summary>Many spend all of a break at a shelf, and read nothing of what their ranks have brought.</summary>
    [Fact]
    public void Unlocks_that_nobody_reads_keep_no_later_rank_from_being_told()
    {
        GameSession.SquadInstead = [];
        var director = Begin();
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        director.StartWave(3);
        // Ranks 12 to 17, six in one fight. Their unlocks pile up since the wave doesn't end, and
        // a limit on what waits must not push out a rank that hasn't been told.
        foreach (var rank in Enumerable.Range(12, 6))
        {
            PromotionHud.Enqueue(new PromotionHud.Promotion(rank - 1, rank, [.. Unlocks]));
            Assert.True(Until(() => PromotionHud.LockupVisible && Said("Rank", "Lockup").EndsWith($"RANK {rank}", StringComparison.Ordinal), 30f));
        }
    }

    [Fact]
    public void The_insignia_of_a_new_rank_keeps_beside_its_word_in_another_language()
    {
        Begin();
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, []));
        Assert.True(Until(static () => PromotionHud.LockupVisible, 6f));
        var lockup = Scenes.FindObject("Lockup")!.Transform;
        var (badge, word) = (lockup.Find("Badge")!.Object.Get<UiRect>()!, lockup.Find("Title")!.Object.Get<UiText>()!);
        // The gap is measured before the language changes, so the test needs no fixed number and
        // keeps working if the design moves both pieces together.
        var room = Between();
        Loc.Choice = "tr";
        // Changing the choice alone leaves texts on the display as they are, so they are
        // translated by hand and then given a few frames to be laid out again.
        LocText.TranslateAll();
        Loop.StepFor(0.1f);
        Assert.InRange(Between(), room - 1f, room + 1f);

        // The word is centred on its position, so half its width to the left lies the first
        // letter. If it gets 40 wider, the badge has to move 20 to the left to keep the gap.
        float Between() => word.Rect.Position.X - 0.5f * word.PreferredWidth - badge.Position.X;
    }

    [Fact]
    public void The_emblem_keeps_beside_the_title_of_a_wave_in_another_language()
    {
        var director = Begin();
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(0.1f);
        director.StartWave(3);
        Assert.True(Until(static () => Seen("WaveTitleCard") > 0.9f, 8f));
        var card = Scenes.FindObject("WaveTitleCard")!.Transform;
        var (emblem, word) = (card.Find("Emblem")!.Object.Get<UiRect>()!, card.Find("Title")!.Object.Get<UiText>()!);
        Loc.Choice = "es";
        LocText.TranslateAll();
        Loop.StepFor(0.1f);
        Assert.StartsWith("OLEADA", word.Text, StringComparison.Ordinal);
        // The position of the emblem is compared with the half width of the Spanish title, so it
        // must have moved out to the left of the first letter.
        Assert.True(emblem.Position.X < -0.5f * word.PreferredWidth);
    }

    [Fact]
    public void The_lines_beside_the_heading_of_new_unlocks_keep_off_it_in_another_language()
    {
        Begin();
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, [.. Unlocks]));
        Assert.True(Until(static () => Seen("Unlocks") > 0.9f, 8f));
        var card = Scenes.FindObject("Unlocks")!.Transform;
        Loc.Choice = "de";
        LocText.TranslateAll();
        Loop.StepFor(0.1f);
        // The line on the right must begin beyond the right half of the German heading, which is
        // measured after the translation and not from the English width.
        Assert.True(card.Find("RuleR")!.Object.Get<UiRect>()!.Position.X > 0.5f * card.Find("Header")!.Object.Get<UiText>()!.PreferredWidth);
    }

    [Fact]
    public void Ranks_and_cards_of_the_last_match_are_no_news_in_the_next()
    {
        Begin();
        foreach (var rank in (int[])[12, 13]) PromotionHud.Enqueue(new PromotionHud.Promotion(rank - 1, rank, []));
        Assert.True(Until(static () => PromotionHud.LockupVisible, 6f));
        // It would come once the cleared wave has been announced.
        CheckpointUnlockCinematic.Play("Zirodidez", 10);
        // The second match is loaded while one rank is on the display, another waits and the card
        // of a later start has been asked for. That state is static and outlives the scene, so
        // loading has to clear all of it.
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        Assert.False(PromotionHud.Busy);
        Assert.False(Until(static () => HudCentre.ActiveOf(CentreChannel.Checkpoint) > 0, 4f));
    }

    /// <summary>It lies over the crosshair. Its player was ready at once, and still bought something.</summary>
    [Fact]
    public void The_card_of_a_later_start_comes_after_the_wave_that_has_begun_before_it()
    {
        var director = Begin();
        PlayerCombat.Local!.health!.Invulnerable.Hold(director);
        PlayerHud.Silenced.Hold(this);
        CheckpointUnlockCinematic.Play("zirodidez", 10);
        Loop.StepFor(3f);
        director.StartWave(11);
        Loop.StepFor(0.5f);
        PlayerHud.Silenced.Release(this);
        // The card is ready when he leaves the shelf, but wave 11 has begun by then. It must stay
        // away for eight seconds of free display, and come after the wave instead of being thrown
        // away.
        Assert.False(Until(Shows, 8f));
        director.CompleteWave();
        Assert.True(Until(Shows, 8f));

        static bool Shows() => Scenes.FindObject("CheckpointUnlock").Exists();
    }

    /// <summary>Other news waits no longer than 15 seconds for him.</summary>
    [Fact]
    public void Whoever_spends_a_break_at_a_shelf_sees_the_card_of_a_later_start_when_he_leaves()
    {
        Begin();
        PlayerHud.Silenced.Hold(this);
        CheckpointUnlockCinematic.Play("zirodidez", 10);
        // Twenty-five seconds lie well beyond the 15 for which other news waits, so the card has
        // to be exempt from that limit.
        Loop.StepFor(25f, 1f / 30f);
        PlayerHud.Silenced.Release(this);
        Assert.True(Until(static () => Scenes.FindObject("CheckpointUnlock").Exists(), 4f));
    }

    [Fact]
    public void Whoever_goes_to_a_shelf_before_he_has_read_his_unlocks_reads_them_when_he_leaves()
    {
        Begin();
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, [.. Unlocks]));
        // The card must already have had its turn before the shelf covers it. It is thus the
        // interrupted card that is kept, and not one that was still waiting.
        Assert.True(Until(static () => PromotionHud.ShowsUnlocks, 6f));
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(25f, 1f / 30f);
        PlayerHud.Silenced.Release(this);
        Assert.True(Until(static () => Seen("Unlocks") > 0.9f, 4f));
    }

    /// <summary>Both are told in the middle, and only the unlocks can wait.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_goes_down_reads_about_his_unlocks_when_he_is_up_again(bool whileTheyShow)
    {
        // With a companion in the squad, the player goes down and can be revived; the run doesn't
        // end with him.
        GameSession.SquadInstead = [CompanionKind.Wren];
        Begin();
        var health = PlayerCombat.Local!.health!;
        if (!whileTheyShow) Down(health);
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, [.. Unlocks]));
        if (whileTheyShow)
        {
            Assert.True(Until(static () => PromotionHud.ShowsUnlocks, 6f));
            Down(health);
        }

        Loop.StepFor(1.2f);
        // Both orders must lead to the same picture: what he has to know while he is down is fully
        // there, and the unlocks are not, whether they came first or were asked for later.
        Assert.Equal((1f, false), (Seen("DownOverlay"), PromotionHud.ShowsUnlocks));
        health.Revive(0.5f);
        Assert.True(Until(static () => PromotionHud.ShowsUnlocks, 6f));
        Assert.Equal(0f, Seen("DownOverlay"));
    }

    /// <summary>With large letters, there is no room for both.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    [InlineData(3, false)]
    public void A_new_rank_never_lies_on_what_whoever_is_down_has_to_know(int size, bool stays)
    {
        Options.HudSize.Set(size);
        GameSession.SquadInstead = [CompanionKind.Wren];
        Begin();
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, []));
        Assert.True(Until(static () => PromotionHud.LockupVisible, 6f));
        Down(PlayerCombat.Local!.health!);
        Loop.StepFor(1f);
        // At the smallest setting tested the rank may stay beside the overlay; from 1 on it has to
        // give way. The overlay itself must be complete in each case.
        Assert.Equal((1f, stays), (Seen("DownOverlay"), PromotionHud.LockupVisible));
    }

    /// <summary>The same kill may bring all of it.</summary>
    [Fact]
    public void What_a_guns_kills_have_opened_is_read_after_a_new_rank()
    {
        Begin();
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, []));
        Assert.True(Until(static () => PromotionHud.LockupVisible, 6f));
        // Both are raised while the rank stands, with nothing in between. They must queue up
        // behind it and behind each other, for a toast that replaces the waiting one would lose
        // the laser module.
        foreach (var what in (string[])["Laser Module", "Woodland camo"]) GunProgress.Unlocked.Raise(PlayerCombat.Local!.Current!.data, what);
        foreach (var what in (string[])["LASER MODULE", "WOODLAND CAMO"]) Assert.True(Until(() => Said("Toast", "Phys").Contains(what, StringComparison.Ordinal), 12f));
    }

    /// <summary>Both stand in the same place.</summary>
    [Fact]
    public void A_new_rank_makes_way_for_what_the_last_one_standing_has_to_know()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Begin();
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, []));
        Assert.True(Until(static () => PromotionHud.LockupVisible, 6f));
        // The one companion goes down and the player becomes the last one standing. Unlike the
        // overlay of the test before, this leaves no room for a rank at any size.
        Down(CompanionAI.All[0].Health);
        Loop.StepFor(0.6f);
        Assert.Equal((1f, false), (Seen("LastStand"), PromotionHud.LockupVisible));
    }

    /// <summary>Both wait for the report of a wave, and large letters leave no room for them side by side.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_long_notice_never_lies_on_what_a_new_rank_has_brought(bool comesFirst)
    {
        HudPrefs.SetMode(HudMode.Full);
        Options.HudSize.Set(1);
        Begin();
        if (!comesFirst) ShowUnlocks();
        SideNotice.Show("NEXT WAVE: LAUNCHER HEAVIES", "Rockets and C4 hit them twice as hard. A supply crate drops at the start.", HudIcons.ItemRocket);
        Loop.StepFor(0.3f);
        if (comesFirst) ShowUnlocks();

        var (told, shown) = (false, false);
        // Fifteen seconds are looked through in steps of a tenth. The two must not overlap in any
        // of them, and both must have been seen by the end, so hiding one for good doesn't pass
        // either.
        for (var left = 150; left > 0; left--)
        {
            Loop.StepFor(0.1f, 1f / 30f);
            Assert.False(SideNotice.Visible && PromotionHud.ShowsUnlocks);
            (told, shown) = (told || SideNotice.Visible, shown || PromotionHud.ShowsUnlocks);
        }

        Assert.Equal((true, true), (told, shown));

        static void ShowUnlocks()
        {
            PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, [.. Unlocks], reprise: true));
            Loop.StepFor(0.3f);
        }
    }

    /// <summary>Its last step may bring both, and with large letters they would lie on each other.</summary>
    [Fact]
    public void Where_much_is_shown_a_new_rank_waits_until_a_challenge_that_was_done_was_read()
    {
        HudPrefs.SetMode(HudMode.Full);
        Begin();
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(0.1f);
        PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.ColdSteel, ChallengeState.Complete, 3, 3, 300));
        Assert.True(Until(static () => Seen("ChallengeBanner") > 0.9f, 10f));
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, []));
        Assert.True(Until(static () => PromotionHud.LockupVisible, 6f));
        // The check is made in the very moment in which the rank appears, so the banner of the
        // challenge must already be gone completely and not just be fading.
        Assert.Equal(0f, Seen("ChallengeBanner"));
    }

    [Fact]
    public void Experience_of_a_wave_is_shown_after_it()
    {
        var director = Begin();
        director.StartWave(3);
        Loop.StepFor(0.5f);
        foreach (var amount in (int[])[10, 15])
        {
            // The profile gets the experience, and the display is told of the same amount on its
            // own. Both calls are needed, once for the total and once for what the bar gathers
            // during the wave.
            Profile.AddXP(amount);
            PromotionHud.AddXp(amount);
        }

        Loop.StepFor(2f);
        Assert.Equal(0f, Seen("XpBar"));
        director.CompleteWave();
        Assert.True(Until(() => Seen("XpBar") > 0.9f, 2f));
        Assert.EndsWith(" XP", Said("Chip", "XpBar"), StringComparison.Ordinal);
        // The cut takes away the first character and the three of " XP" at the end, so "+25 XP"
        // becomes 25. That is 10 and 15 added up; more is allowed, as the wave may bring its own.
        Assert.True(int.Parse(Said("Chip", "XpBar")[1..^3], System.Globalization.CultureInfo.InvariantCulture) >= 25);
        Assert.True(Until(() => Seen("XpBar") == 0f, 8f));
    }

    [Fact]
    public void The_last_one_standing_is_told_what_depends_on_him()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Marksman];
        Begin().StartWave(3);
        // The title of the wave has gone.
        Loop.StepFor(8f, 1f / 30f);
        // A copy of the list, so that the loops keep the same two companions in the same order
        // whatever happens to them.
        var squad = CompanionAI.All.ToArray();
        // The other one still stands, whichever it is.
        foreach (var one in squad)
        {
            Down(one.Health);
            Loop.StepFor(0.5f);
            Assert.Equal(0f, Seen("LastStand"));
            // The first is put back on his feet so that somebody stands while the second goes
            // down. Each of them is thus tried as the one who is missing.
            if (one == squad[0]) one.Health.Revive(1f);
        }

        Down(squad[0].Health);
        Down(squad[1].Health);
        Loop.StepFor(0.5f);
        Assert.Equal((1f, "Get your partner up — if you go down, the run ends"), (Seen("LastStand"), Said("Sub", "LastStand")));
        // While they are down he is told to get one up. Once both are dead nobody is left to help,
        // so the line has to drop that advice, and it changes again when he has a kit for himself.
        foreach (var one in squad) one.Health.Kill(new DamageInfo { amount = 1e5f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.1f);
        Assert.Equal("If you go down, the run ends", Said("Sub", "LastStand"));
        PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ServerGrantSelfRevive();
        Loop.StepFor(0.1f);
        Assert.StartsWith("Second Wind kit ready", Said("Sub", "LastStand"), StringComparison.Ordinal);
    }

    [Fact]
    public void The_scoreboard_shows_while_its_key_is_held()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Begin();
        PlayerCombat.Local!.wallet!.Add(1_234_067, PayKind.Revive);
        InputDevices.Feed("key/tab", 1f);
        Loop.StepFor(0.5f);
        // The companion has no money of its own, so its cell shows a dash. The tag is looked up
        // from the end, because the player's row may have a plate of the same name.
        Assert.Equal((1f, $"${PlayerCombat.Local.wallet.Money:N0}", "—", "AI PARTNER"), (Seen("Scoreboard"), Said("V4", "Row0"), Said("V4", "Row1"), Said("Tag", "TagPlate", last: true)));
        SettingsMenu.Open();
        Loop.StepFor(0.5f);
        Assert.Equal(0f, Seen("Scoreboard"));
        // Seconds are cut off and not rounded, so 59.9 gives 0:59. 247 is four minutes and 7, and
        // 3725 is an hour, two minutes and 5, which adds a third part. What isn't a number counts
        // as 0.
        Assert.Equal(["0:59", "4:07", "1:02:05", "0:00"], [Scoreboard.Time(59.9f), Scoreboard.Time(247f), Scoreboard.Time(3725f), Scoreboard.Time(float.NaN)]);
    }

    /// <summary>Whoever looks at it before the first wave has it before there are any.</summary>
    [Fact]
    public void No_news_lie_on_the_scoreboard()
    {
        Begin();
        // The first press builds the scoreboard before any notice exists, so a notice made later
        // is added behind it among the children of the display. Without this press the order would
        // be right by chance.
        Press("key/tab", held: 0.3f, after: 0.5f);
        SideNotice.Show("CONNECTION LOST", "Playing solo.");
        Loop.StepFor(1f);
        InputDevices.Feed("key/tab", 1f);
        Loop.StepFor(0.3f);
        Assert.Equal((1f, 1f), (Seen("Scoreboard"), Seen("SideNotice")));
        // The last child lies on top, so the scoreboard has to move there again when it is shown.
        Assert.Equal("Scoreboard", PlayerHud.Local!.Root.Transform.Children[^1].Object.Name);
    }

    [Fact]
    public void The_scoreboard_says_behind_all_names_that_the_squad_is_down()
    {
        Loc.Choice = "de";
        GameSession.SquadInstead = [CompanionKind.Marksman, CompanionKind.Grenadier, CompanionKind.Engineer];
        Begin();
        foreach (var one in CompanionAI.All.ToArray()) Down(one.Health);
        InputDevices.Feed("key/tab", 1f);
        Loop.StepFor(0.5f);
        Assert.Equal("AM BODEN", Said("Down", "DownPlate"));
        var names = Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Name" && text.Transform.Parent is { Object.Name: "Row1", Parent.Object.Name: "Scoreboard" });
        // Both the names of the squad and the sign AM BODEN stand in this row. The width is
        // measured at the size that is drawn and may pass the box by 1 at most, so the names have
        // to shrink to keep clear of the sign.
        Assert.InRange(names.Measure(names.Text, names.DrawnFontSize).Width, 1f, names.Rect.Width + 1f);
    }

    [Theory]
    [InlineData(1280, false)]
    [InlineData(1920, true)]
    public void How_fast_experience_comes_is_not_written_across_the_bar_of_a_boss(int width, bool both)
    {
        Screen.Resize(width, 1024);
        Begin();
        DoubleXpHud.Boot();
        Loop.StepFor(0.5f);
        // Inactive objects are searched as well and the piece is kept, because it is switched off
        // later and an ordinary search would then miss it.
        var boost = Scenes.FindAll<UiRect>(includeInactive: true).Find(static rect => rect.Object.Name == "DoubleXp")!;
        Assert.True(boost.Object.Active);
        EnemyPool.Spawn(EnemyRole.MercenaryCaptain, PlayerCombat.Local!.Transform.Position + new Vector3(12f, 0f, 0f));
        Assert.True(Until(static () => Seen("BossBar") > 0.9f, 5f));
        Loop.StepFor(0.5f);
        // The height is the same in both cases, so the width alone decides. At 1280 the line must
        // go once the bar of the boss is there; at 1920 both fit side by side.
        Assert.Equal(both, boost.Object.Active);
    }

    [Fact]
    public void Four_times_the_experience_is_told_also_while_tokens_are_saved()
    {
        XpBoost.AddFreeTokens(1);
        Begin();
        DoubleXpHud.Boot();
        Loop.StepFor(0.5f);
        Assert.Equal(("4X XP", "ALWAYS ON"), (Said("Head", "DoubleXp"), Said("Time", "DoubleXp")));
    }

    /// <summary>
    /// The priority follows from the words alone, so changing a message can change how urgent it
    /// is. ROCKET, MORTAR TEAM or WARNING don't decide it: each also occurs in a line that is a
    /// mere hint.
    /// </summary>
    [Theory]
    [InlineData("SNIPER LASER ON YOU - BREAK LINE OF SIGHT",    true)]
    [InlineData("ROCKET SALVO - GET OUT OF THE RED RINGS",      true)]
    [InlineData("MORTAR TEAM FIRING",                           true)]
    [InlineData("BULWARK IS HERE",                              true)]
    [InlineData("MORTAR TEAM DOWN - BARRAGE CALLED OFF",        false)]
    [InlineData("SUPPLY CRATE INBOUND: ROCKET LAUNCHER",        false)]
    [InlineData("ROCKET SALVO WARNING",                         false)]
    public void Only_what_threatens_the_player_is_a_warning(string message, bool warns) => Assert.Equal(warns ? CentrePrio.Danger : CentrePrio.Hint, HudRules.ToastPrio(message));

    /// <summary>In a fight; only what is said anew may cost something.</summary>
    [Fact]
    public void The_display_of_a_fight_allocates_nothing()
    {
        Begin().StartWave(12);
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        // The method isn't public, so it is fetched by reflection and made into a delegate that
        // takes the component as its argument. Calling it through Invoke would allocate by itself
        // and spoil the measurement.
        var show = typeof(Component).GetMethod("OnLateUpdate", BindingFlags.NonPublic | BindingFlags.Instance)!.CreateDelegate<Action<Component>>();
        Loop.StepFor(15f, 1f / 30f);
        var display = Scenes.FindAll<Component>().FindAll(static one => one is PlayerHud or TeamHud or SquadStrip or Scoreboard or WaveHud or RadarHud or BossBar or BossPlates or LauncherHud or SideNotice or PromotionHud);
        Assert.True(display.Count > 8);
        // Code that was just compiled in haste allocates more, and a busy machine takes its time to compile it well.
        var dear = new int[display.Count];
        // The first round has to be forced, as the counts start at 0 and would end the loop at
        // once. Up to twenty rounds follow, and they stop as soon as no component allocated in
        // more than 10 of the 200 frames.
        for (var round = 0; round < 20 && (round == 0 || dear.Max() > 10); round++)
        {
            Thread.Sleep(round * 20);
            // Each round is judged alone, or what was allocated before the code was compiled well
            // would stay in the counts for good.
            Array.Clear(dear);
            for (var frame = 0; frame < 200; frame++)
            {
                Loop.Step(1f / 60f);
                for (var i = 0; i < display.Count; i++)
                {
                    var before = GC.GetAllocatedBytesForCurrentThread();
                    // The frame as a whole has run already, and this is one more update of a
                    // single component. What it allocates can't come from the enemies, the sound
                    // or any other part of the fight.
                    show(display[i]);
                    // It counts frames and not bytes, and looks at this thread alone. A rare large
                    // allocation, such as a new text, costs no more than a small one, while
                    // something small in each frame reaches 200.
                    if (GC.GetAllocatedBytesForCurrentThread() > before) dear[i]++;
                }
            }
        }

        // Each entry is the name of a component and its count, as in "RadarHud 14". The number is
        // read back from it, so that a failure says which component is to blame and how often.
        Assert.DoesNotContain(display.Select((one, i) => $"{one.GetType().Name} {dear[i]}"), static line => int.Parse(line.Split(' ')[1], System.Globalization.CultureInfo.InvariantCulture) > 10);
    }

    private const string Joins = " JOINS YOUR SQUAD";

    /// <summary>
    /// A break of 600 seconds keeps the next wave from starting by itself, so that waves begin when
    /// a test says so. The frames before it let the match come up, and those after it let the
    /// display follow the new phase.
    /// </summary>
    private static WaveDirector Begin()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.BeginIntermission(2, 600f);
        Loop.StepFor(0.5f);
        return WaveDirector.I;
    }

    /// <summary>
    /// Two hits, each sized by what is left at that moment. With 100 health and no armor the first
    /// takes 60 and the second is 200 against the remaining 40. This goes through damage as in a
    /// fight, unlike Kill, which skips being down.
    /// </summary>
    private static void Down(Health health)
    {
        foreach (var amount in (float[])[0.6f, 5f]) health.ApplyDamage(new DamageInfo { amount = amount * (health.Current + health.Armor), attackerTeam = Team.Enemies });
    }

    /// <summary>
    /// It looks before the first step, so something already true costs no time, and once more after
    /// the last. The condition is called many times and should change nothing. Something shorter
    /// than the tenth of a second between two looks can be missed.
    /// </summary>
    private static bool Until(Func<bool> happens, float longest)
    {
        for (; longest > 0f && !happens(); longest -= 0.1f) Loop.StepFor(0.1f, 1f / 30f);
        return happens();
    }

    /// <summary>Of the notices that show within so many seconds.</summary>
    private static HashSet<string> Titles(float seconds)
    {
        HashSet<string> said = [];
        for (; seconds > 0f; seconds -= 0.5f)
        {
            // Time passes before each look, so what stands there at the moment of the call isn't
            // noted unless it lasts another half second. Ten seconds make twenty looks, and a
            // title that comes and goes between two of them is missed.
            Loop.StepFor(0.5f, 1f / 30f);
            if (Seen("SideNotice") > 0f) said.Add(Said("Title", "SideNotice"));
        }

        return said;
    }

    /// <summary>How visible a piece is.</summary>
    private static float Seen(string name) =>
        Scenes.FindAll<CanvasGroup>(includeInactive: true).Find(group => group.Object.Name == name) is { } piece && piece.Object.Active ? piece.Alpha : 0f;

    /// <summary>
    /// It finds a text by its own name and that of its parent, since names like Title and Sub occur
    /// in many pieces. It fails with an exception if there is none, and returns hidden words too,
    /// so callers ask Seen where it matters.
    /// </summary>
    private static string Said(string name, string below, bool last = false)
    {
        var texts = Scenes.FindAll<UiText>().FindAll(text => text.Object.Name == name && text.Object.Transform.Parent!.Object.Name == below);
        return (last ? texts[^1] : texts[0]).Text;
    }
}
