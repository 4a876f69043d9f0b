/*
 * Plays whole waves in the running game and checks when the reward card comes up, what it offers
 * and what a choice gives. The usual path is that Enter loads the map at a rank, Clear finishes a
 * wave and Waits steps the game until WaveRewardOffer.Choices fills; keys, pad buttons or touches
 * then act on the card. The co-op tests start a Coop match instead, step it with Partner.Play and
 * read the guest's side through partner.Get. Player, wave director and choices are reached through
 * statics, so they can be used once a map is loaded. The helpers at the end set up and read what
 * the player carries.
 */
namespace Quellor.Game.Tests;

/// <summary>The free reward after every fifth wave.</summary>
public sealed class RewardCardTests : GameTest
{
    /// <summary>
    /// Looked up anew at each use, so it follows the local player through a reload of the map, and
    /// gives the guest's own equipment inside a lambda that the partner runs.
    /// </summary>
    private static PlayerEquipment Gear => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;

    /// <summary>
    /// The player exists only after the map is loaded and has run for a moment, so his health is
    /// touched last. The hold on Invulnerable keeps enemies from ending a test that is about the
    /// card.
    /// </summary>
    private static void Enter(int rank)
    {
        Profile.AddXP(Profile.XpForRank(rank));
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(PlayerCombat.Local);
    }

    /// <summary>
    /// Goes straight to the given wave, so a test may jump from 5 to 9. The enemies are removed
    /// before the wave is completed, and the short step between lets the wave start first.
    /// </summary>
    private static void Clear(int wave)
    {
        WaveDirector.I!.StartWave(wave);
        Loop.StepFor(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
    }

    /// <summary>
    /// A drag of zero is a tap. At 60 frames a second the finger rests three frames, moves, rests
    /// three more and is lifted; the last six frames let the game act on it.
    /// </summary>
    private static void Touch(Vector2 at, Vector2 drag)
    {
        var finger = TouchScreen.Land(at);
        Loop.StepFor(0.05f, 1f / 60f);
        TouchScreen.Move(finger, at + drag);
        Loop.StepFor(0.05f, 1f / 60f);
        TouchScreen.Lift(finger);
        Loop.StepFor(0.1f, 1f / 60f);
    }

    /// <summary>
    /// Returns as soon as there are choices, at most a step of 0.1 s after they appear. A false
    /// answer has used up all the seconds, so expecting false also proves that nothing came in that
    /// time.
    /// </summary>
    private static bool Waits(float seconds)
    {
        for (var left = seconds; left > 0f && WaveRewardOffer.Choices.Count == 0; left -= 0.1f) Loop.StepFor(0.1f);
        return WaveRewardOffer.Choices.Count > 0;
    }

    /// <summary>
    /// Waves 4 and 9 stand for those without a card: there Waits must run its full 15 s in vain.
    /// After 5, 10, 15 and 20 it must succeed, but not yet while the report is open.
    /// </summary>
    [Fact]
    public void A_card_comes_after_every_fifth_wave_once_the_report_is_read_and_goes_with_the_next_wave()
    {
        Enter(rank: 20);
        foreach (var wave in (int[])[4, 5, 9, 10, 15, 20])
        {
            Clear(wave);
            Loop.StepFor(1f);
            Assert.True(WaveReportPanel.AnyOpen);
            Assert.Empty(WaveRewardOffer.Choices);
            Assert.Equal(wave % 5 == 0, Waits(15f));
            if (wave % 5 != 0) continue;
            Assert.False(WaveReportPanel.AnyOpen);
            // The card has just come up in full view, so the next wave takes it away at once. One
            // that was covered outlives the start of the wave, as the shelf tests below show.
            WaveDirector.I!.BeginWave();
            Loop.StepFor(0.1f);
            Assert.Empty(WaveRewardOffer.Choices);
        }

        Assert.Empty(Errors);
    }

    /// <summary>They would lie on each other. After wave 5 most players reach a rank that unlocks something.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_card_and_the_unlocks_of_a_new_rank_come_one_after_the_other(bool rankFirst)
    {
        Enter(rank: 4);
        Clear(5);
        // With the card first, the promotion is queued while the card already stands; with the
        // rank first, it is queued before there is any card.
        if (!rankFirst) Assert.True(Waits(15f));
        PromotionHud.Enqueue(new PromotionHud.Promotion(4, 5, [.. UnlockKinds.InfoAt(5)]));
        var (card, unlocks) = (false, false);
        // 250 steps of 0.1 s make 25 s. The overlap is checked after each step, while card and
        // unlocks only remember whether each was seen at all.
        for (var left = 250; left > 0; left--)
        {
            Loop.StepFor(0.1f);
            Assert.False(WaveRewardOffer.Choices.Count > 0 && PromotionHud.ShowsUnlocks);
            card |= WaveRewardOffer.Choices.Count > 0;
            unlocks |= PromotionHud.ShowsUnlocks;
        }

        // The card comes in both cases. The unlocks are seen within the 25 s only if the rank came
        // first; otherwise they are still held back by the card, which nobody has answered.
        Assert.Equal((true, rankFirst), (card, unlocks));
    }

    /// <summary>After wave 10, a later start is told before the report. The rank then comes just before the card, which has waited long enough.</summary>
    [Fact]
    public void Unlocks_of_which_only_the_rank_shows_yet_make_room_for_the_card_and_come_after_it()
    {
        Enter(rank: 4);
        Clear(10);
        PromotionHud.Enqueue(new PromotionHud.Promotion(4, 5, [.. UnlockKinds.InfoAt(5)]));
        Assert.True(Waits(15f));
        // The rank itself may stand together with the card here. Only the unlocks that follow it
        // have to wait, and the next 6 s show that they do.
        Assert.True(PromotionHud.LockupVisible);
        for (var left = 60; left > 0; left--)
        {
            Loop.StepFor(0.1f);
            Assert.False(PromotionHud.ShowsUnlocks);
        }

        // Taking a reward closes the card, and that is what lets the waiting unlocks through
        // within a second.
        Press("key/f5", 0.1f);
        Loop.StepFor(1f);
        Assert.True(PromotionHud.ShowsUnlocks);
    }

    /// <summary>There the button for the next wave takes the place at the top, and all three would stand below it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void On_a_phone_the_card_a_new_rank_and_a_notice_come_one_after_the_other(bool rankFirst)
    {
        Device.Profile = DeviceProfile.SmallPhone;
        Enter(rank: 4);
        Clear(5);
        if (!rankFirst) Assert.True(Waits(15f));
        // The list of unlocks is empty, so only the rank lockup competes with the card and the
        // notice.
        PromotionHud.Enqueue(new PromotionHud.Promotion(11, 12, []));
        if (!rankFirst) SideNotice.Show("PARTNER LEFT");
        var (card, rank, notice) = (false, false, false);
        for (var left = 250; left > 0; left--)
        {
            Loop.StepFor(0.1f);
            // The lockup is the one that may share the screen with neither of the others, so it is
            // tested against both.
            Assert.False(PromotionHud.LockupVisible && (WaveRewardOffer.Choices.Count > 0 || SideNotice.Visible));
            // Sent in the first step that shows the lockup. The flag rank is set only on the line
            // below, so it is still false here and stops a second notice in later steps.
            if (PromotionHud.LockupVisible && !rank) SideNotice.Show("PARTNER LEFT");
            (card, rank, notice) = (card || WaveRewardOffer.Choices.Count > 0, rank || PromotionHud.LockupVisible, notice || SideNotice.Visible);
        }

        // Card and notice are seen in both cases. A rank queued behind a card that nobody answers
        // stays hidden for the whole 25 s.
        Assert.Equal((true, rankFirst, true), (card, rank, notice));
    }

    /// <summary>The last seconds of a break are all he leaves for it.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(3f)]
    [InlineData(8f)]
    public void Whoever_is_ready_at_once_still_has_time_to_choose(float readyAfter)
    {
        Enter(rank: 4);
        Clear(5);
        // Queued before the break begins, so the unlocks compete with the card for the few seconds
        // that are left once the player is ready.
        PromotionHud.Enqueue(new PromotionHud.Promotion(4, 5, [.. UnlockKinds.InfoAt(5)]));
        var director = WaveDirector.I!;
        while (director.Phase != WavePhase.Intermission) Loop.StepFor(0.1f);
        Loop.StepFor(readyAfter);
        Press("key/enter");
        var seconds = 0f;
        // The step stands in the loop's last part, so each pass first looks at the state and then
        // moves on. Every look that finds the card adds 0.1 s; 40 of them give about 4 s, which
        // lies within the range below.
        for (; director.Phase == WavePhase.Intermission; Loop.StepFor(0.1f))
        {
            Assert.False(WaveRewardOffer.Choices.Count > 0 && PromotionHud.ShowsUnlocks);
            if (WaveRewardOffer.Choices.Count > 0) seconds += 0.1f;
        }

        Assert.InRange(seconds, 3.5f, 5.5f);
        Assert.Empty(Errors);
    }

    /// <summary>It is wider than what a shelf's page leaves beside it, and its keys do nothing there.</summary>
    [Fact]
    public void No_part_of_the_card_looks_out_from_behind_a_shelf()
    {
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        // Silenced stands in here for an open shelf. It is held and released in the name of the
        // same object, and the card's canvas must follow it both ways within a step.
        var card = Scenes.FindObject("RewardCard")!.Get<UiRect>()!;
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(0.1f);
        Assert.False(card.Canvas!.Enabled);
        PlayerHud.Silenced.Release(this);
        Loop.StepFor(0.1f);
        Assert.True(card.Canvas!.Enabled);
    }

    /// <summary>Whoever is ready as soon as he leaves a shelf has only seconds to choose, and the tenth wave has also brought him a later start.</summary>
    [Fact]
    public void The_card_stands_before_the_band_of_a_later_start()
    {
        Enter(rank: 20);
        Clear(10);
        Loop.StepFor(1f);
        // The card is kept covered for 5 s, then the break is cut to 5 s just as the cover goes,
        // so the card has to come within one second.
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(5f);
        PlayerHud.Silenced.Release(this);
        WaveDirector.I!.ServerSetBreak(5f);
        Assert.True(Waits(1f));
        // The band may come later than the card, so up to 4 s are allowed for it. If it never
        // appeared, the lookup below would fail instead of passing unnoticed.
        for (var left = 40; left > 0 && !Scenes.FindObject("CheckpointUnlock").Exists(); left--) Loop.StepFor(0.1f);
        // Of two siblings the one with the higher index is in front, so the card must come after
        // the band.
        Assert.True(Scenes.FindObject("RewardCard")!.Transform.SiblingIndex > Scenes.FindObject("CheckpointUnlock")!.Transform.SiblingIndex);
    }

    /// <summary>Below the map stand the seconds to the next wave, and who is ready for it.</summary>
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1920, 1200)]
    public void However_large_the_display_the_card_stands_beside_the_map(int width, int height)
    {
        Screen.Resize(width, height);
        Options.HudSize.Set(3);
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        Loop.StepFor(0.5f);
        var card = Scenes.FindObject("RewardCard")!.Get<UiRect>()!.CanvasBounds();
        // Compares the card's left edge with the map's right edge, both in canvas units, so the
        // window's size in pixels doesn't matter.
        Assert.True(card.X > Scenes.FindObject("Radar")!.Get<UiRect>()!.CanvasBounds().Right);
    }

    /// <summary>It stands nearer to them in a small window, and some languages need more room on a large display.</summary>
    [Theory]
    [InlineData(1024, 768, 0, "de")]
    [InlineData(1920, 1080, 3, "ru")]
    public void The_card_leaves_the_words_below_the_map_free(int width, int height, int size, string language)
    {
        Screen.Resize(width, height);
        Options.HudSize.Set(size);
        Loc.Choice = language;
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        Loop.StepFor(0.5f);
        // The name Hint alone isn't enough, so the parent is checked too. Single throws if none or
        // more than one fits, so a renamed object fails here and not in the comparison of edges.
        var ready = Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Hint" && text.Rect.Parent!.Object.Name == "WavePanel");
        // Makes sure that the line measured is the one about being ready, and that it is already
        // in the chosen language, since its length decides the room it needs.
        Assert.Equal(Loc.T("TO READY"), ready.Text);
        // Heights count upwards: the card's top may reach the lower edge of the words but not pass
        // it. The lower limit of 1 rules out a card that has slipped off the bottom.
        Assert.InRange(Scenes.FindObject("RewardCard")!.Get<UiRect>()!.CanvasBounds().Top, 1f, ready.Rect.CanvasBounds().Y);
    }

    /// <summary>A shelf covers the card. Many spend all of a break there.</summary>
    [Theory]
    [InlineData(0.5f, true)]
    [InlineData(12f, false)]
    public void Whoever_is_at_a_shelf_until_the_wave_begins_chooses_after_it(float after, bool chooses)
    {
        Enter(rank: 20);
        Clear(5);
        // After 0.5 s the report is still open and no card has been drawn; after 12 s the player
        // has had far longer before he goes to the shelf.
        Loop.StepFor(after);
        var (player, director) = (PlayerCombat.Local!, WaveDirector.I!);
        var shelf = Interactable.All.OfType<Armory>().First(static shelf => shelf.kind == ArmoryKind.Weapons);
        player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, 0f);
        Loop.StepFor(0.1f);
        ArmoryMenu.For(player).Open(shelf);
        while (director.Phase != WavePhase.Active) Loop.StepFor(0.1f);
        Loop.StepFor(2f);
        ArmoryMenu.For(player).Close();
        Loop.StepFor(3f);
        // The pause must not use up the time to choose. The card would otherwise have run for 3 +
        // 10 s, and the last check shows that 6 more seconds of play are enough to end it.
        GameSession.I!.SetPaused(true);
        Loop.StepFor(10f);
        GameSession.I.SetPaused(false);
        Loop.StepFor(0.5f);
        Assert.Equal(2, WaveRewardOffer.Choices.Count);
        // One round in the magazine and one in reserve make 2, so a total above 2 can only come
        // from a refill. Carried leaves ammunition out, hence the two conditions below.
        player.Current!.SetAmmo(1, 1);
        var before = Carried();
        if (chooses) Press("key/f5");
        // If he doesn't choose, nothing may change; the card then simply runs out.
        Assert.Equal(chooses, Carried() != before || player.Current.TotalAmmo > 2);
        Loop.StepFor(6f);
        Assert.Empty(WaveRewardOffer.Choices);
    }

    /// <summary>The last seconds of a break are heard there.</summary>
    [Fact]
    public void Whoever_leaves_a_shelf_as_the_wave_begins_still_has_time_to_choose()
    {
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        // A cover of a single step is enough to change what the start of the wave does: the card
        // still stands 4 s into the wave and is gone after 10.
        PlayerHud.Silenced.Hold(this);
        Loop.StepFor(0.1f);
        PlayerHud.Silenced.Release(this);
        Loop.StepFor(1f);
        WaveDirector.I!.BeginWave();
        Loop.StepFor(4f);
        Assert.NotEmpty(WaveRewardOffer.Choices);
        Loop.StepFor(6f);
        Assert.Empty(WaveRewardOffer.Choices);
    }

    /// <summary>It lay over the bars that tell how long he has left, and how far his rescue is.</summary>
    [Fact]
    public void Whoever_is_down_has_the_card_when_he_is_up_again()
    {
        // Set before the map loads. The squad gives him a companion, so going down doesn't have to
        // end the run.
        GameSession.SquadInstead = [CompanionKind.Wren];
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        var (health, card) = (PlayerCombat.Local!.health!, Scenes.FindObject("RewardCard")!.Get<CanvasGroup>()!);
        health.LieDown();
        Loop.StepFor(0.1f);
        Assert.Equal(0f, card.Alpha);
        WaveDirector.I!.BeginWave();
        Loop.StepFor(1f);
        health.Revive(1f);
        Loop.StepFor(1f);
        // The CanvasGroup was fetched before he went down, so this also shows that the same card
        // is hidden and shown again, with both choices kept.
        Assert.Equal((2, 1f), (WaveRewardOffer.Choices.Count, card.Alpha));
    }

    /// <summary>The card is drawn only when he can see it.</summary>
    [Fact]
    public void Whoever_fills_his_pockets_at_a_shelf_is_offered_only_what_he_has_room_for()
    {
        Enter(rank: 20);
        Clear(5);
        // Covered before any card can be drawn, since the draw is what has to wait until he can
        // see it.
        PlayerHud.Silenced.Hold(this);
        while (WaveDirector.I!.Phase != WavePhase.Intermission) Loop.StepFor(0.1f);
        // The wait of 35 s and up to 15 s more in Waits make 50 s, so a break of 60 s can't end
        // before the card is checked.
        WaveDirector.I.ServerSetBreak(60f);
        Loop.StepFor(35f);
        Fill();
        PlayerHud.Silenced.Release(this);
        Assert.True(Waits(15f));
        // Fill leaves only ammunition with room. A draw made while the card was covered would have
        // found room for other rewards and offered them.
        Assert.Equal(WaveRewardKind.AmmoRefill, Assert.Single(WaveRewardOffer.Choices));
    }

    /// <summary>The shelf closes at once, and what he has called for reaches him a moment later.</summary>
    [Fact]
    public void A_guest_who_calls_for_support_at_a_shelf_is_offered_only_what_he_has_room_for()
    {
        using var partner = Coop.Match("Zirodidez", static () => Profile.AddXP(Profile.XpForRank(20)));
        Coop.Uncover(partner);
        PlayerCombat.Local!.health!.Invulnerable.Hold(PlayerCombat.Local);
        var (director, guest, shelf) = (WaveDirector.I!, GameSession.I!.players[1], Shelf());
        guest.Object.Get<PlayerNet>()!.ServerTeleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, 0f);
        guest.wallet!.SetMoney(9_000);
        director.StartWave(5);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        director.CompleteWave();
        Partner.Play(0.5f);
        // The guest's menu keeps the card from being drawn for him until his report has closed and
        // the shelf can take over.
        partner.Do(static () => GameSession.I!.SetPaused(true));
        while (director.Phase != WavePhase.Intermission) Partner.Play(0.1f);
        director.ServerSetBreak(60f);
        for (var left = 400; left > 0 && partner.Get(static () => WaveReportPanel.AnyOpen); left--) Partner.Play(0.1f);
        // All in one call, so no step lies between the end of the pause and the open shelf in
        // which a card could be drawn. Afterwards only the support slot has room.
        partner.Do(static () =>
        {
            GameSession.I!.SetPaused(false);
            ArmoryMenu.For(PlayerCombat.Local!).Open(Shelf());
            Fill();
            Gear.ClearSupportSlot();
        });
        Partner.Play(0.5f);
        // The delay opens a gap between the closing of the shelf and the arrival of the air
        // strike. In that gap the slot still looks empty, and a card drawn then could offer
        // support.
        partner.Spoil(delay: 0.1f);
        // The button carries no text of its own, so it is found through its label and clicked
        // through the label's parent.
        partner.Do(static () => Scenes.FindAll<LocText>(includeInactive: false).First(static text => text.Object.Name == "Label" && text.Text == "AIR STRIKE").Transform.Parent!.Object.Get<UiButton>()!.Click());
        for (var left = 50; left > 0 && partner.Get(static () => WaveRewardOffer.Choices.Count == 0); left--) Partner.Play(0.1f);
        // The choices are joined to one string on the guest's side, which checks their number and
        // kind at once.
        Assert.Equal("AmmoRefill", partner.Get(static () => string.Join(' ', WaveRewardOffer.Choices)));
        Assert.Empty(Errors);

        // Called on both sides, each time finding the shelf of the map on that side. It captures
        // nothing, so it can be used within the static lambdas.
        static Armory Shelf() => Interactable.All.OfType<Armory>().First(static shelf => shelf.kind == ArmoryKind.Support);
    }

    /// <summary>So does the menu, and with a partner the break goes on behind it; and so does the loading picture of one who comes back in the break.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_in_his_menu_or_still_loads_until_the_wave_begins_for_both_chooses_after_it(bool loads)
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        PlayerCombat.Local!.health!.Invulnerable.Hold(PlayerCombat.Local);
        var director = WaveDirector.I!;
        director.StartWave(5);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        director.CompleteWave();
        // Up to 20 s for both conditions, because the card must already have come up before it is
        // covered, and the break must have begun before it can be shortened.
        for (var left = 200; left > 0 && (!IsAsked() || director.Phase != WavePhase.Intermission); left--) Partner.Play(0.1f);
        if (loads) partner.Do(static () => LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez")));
        else GameSession.I!.SetPaused(true);
        director.ServerSetBreak(1f);
        Partner.Play(3f);
        // With a partner the break of 1 s runs out behind the host's menu, so the wave has begun
        // while the card was covered.
        Assert.Equal(WavePhase.Active, director.Phase);
        if (loads) partner.Do(static () => LoadingScreen.Cancel());
        else GameSession.I!.SetPaused(false);
        Partner.Play(0.5f);
        Assert.True(IsAsked());
        Partner.Play(12f);
        Assert.False(IsAsked());

        // Asks the side whose screen is covered: the guest if he loads, the host if he is in his
        // menu.
        bool IsAsked() => loads ? partner.Get(static () => WaveRewardOffer.Choices.Count > 0) : WaveRewardOffer.Choices.Count > 0;
    }

    /// <summary>Both were ready, and the next wave begins before he has read of the last.</summary>
    [Fact]
    public void Whose_line_stands_still_until_the_wave_begins_chooses_after_it()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        foreach (var player in GameSession.I!.players) player.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        director.StartWave(5);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        director.CompleteWave();
        Partner.Play(0.5f);
        // Cut half a second after the wave is completed. The host goes through the break and into
        // the next wave while the guest hears nothing of it.
        partner.Cut();
        while (director.Phase != WavePhase.Intermission) Partner.Play(0.1f);
        director.ServerSetBreak(4f);
        while (director.Phase != WavePhase.Active) Partner.Play(0.1f);
        partner.Cut(cut: false);
        for (var left = 50; left > 0 && !IsAsked(); left--) Partner.Play(0.1f);
        Assert.True(IsAsked());
        Partner.Play(10f);
        Assert.False(IsAsked());

        // The phase is read on the guest's side too, so a card that shows before he learns of the
        // new wave doesn't count.
        bool IsAsked() => partner.Get(static () => WaveDirector.I!.Phase == WavePhase.Active && WaveRewardOffer.Choices.Count > 0);
    }

    /// <summary>So does what a missile sees that is to meet the wave.</summary>
    [Fact]
    public void Whoever_steers_a_missile_when_the_wave_begins_chooses_after_it()
    {
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press("key/4");
        WaveDirector.I!.ServerSetBreak(1f);
        Loop.StepFor(2f);
        // Checks that the wave did begin during the flight; without that the last check would
        // prove nothing.
        Assert.Equal((WavePhase.Active, true), (WaveDirector.I.Phase, Gear.FlyingMissile));
        while (Gear.FlyingMissile) Loop.StepFor(0.1f);
        Assert.NotEmpty(WaveRewardOffer.Choices);
    }

    /// <summary>A pad has no line for that, so it goes from under his finger.</summary>
    [Fact]
    public void Whoever_touches_the_line_that_sends_the_card_away_and_takes_up_a_pad_keeps_it()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        var line = Scenes.FindObject("RewardCard")!.Transform.Find("Later")!.Object.Get<UiRect>()!;
        // The finger is still down when the pad is pressed, and lifted only after the line has
        // gone from under it.
        var finger = TouchScreen.Land(line.ToScreen(line.Size * 0.5f));
        Loop.StepFor(0.2f);
        Press("pad/south");
        TouchScreen.Lift(finger);
        // Long enough for a hold that went on counting to send the card away, since 0.9 s on the
        // key does that in another test.
        Loop.StepFor(1.5f);
        Assert.Equal((false, 2), (line.Object.Active, WaveRewardOffer.Choices.Count));
    }

    [Fact]
    public void A_key_that_is_changed_while_the_card_stands_is_shown_on_it()
    {
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        // Tiles are numbered from zero and actions from one, so Reward2 belongs to Choice1.
        foreach (var (action, place) in ((string, string)[])[("Reward2", "Choice1"), ("RewardLater", "Later")])
        {
            // A null answer means that the new key was accepted.
            Assert.Null(KeyBindRules.Rebind(Array.Find(GameSettings.Rebindable, row => row.action == action), action == "Reward2" ? "key/o" : "key/u"));
            Loop.StepFor(0.1f);
            Assert.Equal(action == "Reward2" ? "O" : "U", Scenes.FindObject("RewardCard")!.Transform.Find(place)!.Find("Key")!.Find("Key")!.Object.Get<LocText>()!.Text);
        }
    }

    /// <summary>Beside another reward, a single grenade is hardly worth the choice.</summary>
    [Fact]
    public void Whoever_has_room_for_one_grenade_is_promised_one()
    {
        Enter(rank: 20);
        // The expected names fit a limit of four and a reward of two: with three carried there is
        // room for one, with two carried for both.
        Gear.SetStartKit(3, 3, 3);
        // Built by hand with three kinds of the test's choosing, so no wave is needed, and the
        // choice goes nowhere.
        var card = new RewardCard(PlayerHud.Local!.Root, [WaveRewardKind.Frag, WaveRewardKind.Flashbang, WaveRewardKind.Claymore], [0, 0, 0], static _ => { });
        Assert.Equal(["1 FRAG GRENADE", "1 FLASHBANG", "1 CLAYMORE"], Names());
        // The English text is the key of the translation, so each language that has a table needs
        // the singular names as well.
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            Assert.All(["1 FRAG GRENADE", "1 FLASHBANG", "1 CLAYMORE"], static name => Assert.True(Loc.Knows(name), $"{Loc.Lang}: {name}"));
        }

        // He throws one of them before he chooses.
        Loc.Choice = "en";
        Gear.SetStartKit(2, 3, 3);
        // Ticked by hand to make the card count the room again; only the first name may change.
        card.Tick(0f, 0f);
        Assert.Equal(["2 FRAG GRENADES", "1 FLASHBANG", "1 CLAYMORE"], Names());

        // Sorted by the tile's name, because the search promises no order that the comparison
        // could rely on.
        static IEnumerable<string> Names() => Scenes.FindAll<LocText>().Where(static text => text.Object.Name == "Name" && text.Rect.Parent!.Object.Name.StartsWith("Choice", StringComparison.Ordinal))
            .OrderBy(static text => text.Rect.Parent!.Object.Name, StringComparer.Ordinal).Select(static text => text.Text);
    }

    /// <summary>
    /// The check for two choices covers two attempts at once: F5 while paused, and F8 let go after
    /// 0.7 s. F8 held for 0.9 s at the end does send the card away.
    /// </summary>
    [Fact]
    public void Its_keys_give_what_the_tile_says_unless_a_screen_has_the_hands()
    {
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        GameSession.I!.SetPaused(true);
        Press("key/f5", 0.1f);
        GameSession.I.SetPaused(false);
        Loop.StepFor(0.5f);
        Press("key/f8", 0.7f);
        Assert.Equal(2, WaveRewardOffer.Choices.Count);
        var before = Carried();
        var gun = PlayerCombat.Local!.Current!;
        gun.SetAmmo(1, 1);
        Press("key/f6", 0.1f);
        Assert.Empty(WaveRewardOffer.Choices);
        Assert.True(Carried() != before || gun.TotalAmmo > 2);

        // The pad's buttons do nothing else then, wherever the player has put them.
        foreach (var (wave, button) in ((int, string)[])[(10, "pad/west"), (15, "pad/rightTrigger")])
        {
            Assert.Null(KeyBindRules.RebindPad("Reward1", button));
            Clear(wave);
            Assert.True(Waits(15f));
            // With 3 rounds loaded and 90 in reserve the gun could both fire and reload, so a
            // button that still did its other work would show in Mag or IsReloading.
            gun.SetAmmo(3, 90);
            InputDevices.Feed("pad/leftShoulder", 1f);
            Press(button, 0.1f);
            Assert.Equal((0, 3, false), (WaveRewardOffer.Choices.Count, gun.Mag, gun.IsReloading));
            // Let go before the next wave, so that the following round starts without the shift.
            InputDevices.Feed("pad/leftShoulder", 0f);
        }

        Clear(20);
        Assert.True(Waits(15f));
        Press("key/f8", 0.9f);
        Assert.Empty(WaveRewardOffer.Choices);
        Assert.Empty(Errors);
    }

    /// <summary>With the shift, one button does both.</summary>
    [Fact]
    public void Whoever_aims_an_air_strike_with_a_pad_turns_its_run_and_takes_no_reward()
    {
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        Gear.TryGiveSupport(SupportKind.AirStrike);
        InputDevices.Feed("pad/leftShoulder", 1f);
        // While the direction is held the strike is being aimed, so pad/west turns its run by 90
        // degrees and the card keeps both choices. Once it is released, the same button with the
        // same shift takes a reward.
        InputDevices.Feed("pad/dpad/right", 1f);
        Loop.StepFor(0.3f);
        Press("pad/west");
        Assert.Equal((2, 90f), (WaveRewardOffer.Choices.Count, Gear.StrikeRunYawOffset));
        InputDevices.Feed("pad/dpad/right", 0f);
        Loop.StepFor(0.1f);
        Press("pad/west");
        Assert.Empty(WaveRewardOffer.Choices);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The first return comes with the question unanswered, so the card must be back. The second
    /// comes after a choice, so 15 s must pass without one.
    /// </summary>
    [Fact]
    public void Whoever_left_without_choosing_is_asked_again_and_nobody_twice()
    {
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        Resume();
        Assert.True(Waits(15f));
        Press("key/f5", 0.1f);
        Assert.Empty(WaveRewardOffer.Choices);
        Resume();
        Assert.False(Waits(15f));
        Assert.Empty(Errors);

        // Leaves the run and takes it up from its save as a player would. Enter isn't used again,
        // as it would add the experience a second time.
        static void Resume()
        {
            GameSession.I!.Leave();
            Loop.StepFor(1f);
            Assert.True(RunSave.BeginResume("zirodidez"));
            Scenes.LoadNow("Zirodidez");
            Loop.StepFor(0.5f);
        }
    }

    /// <summary>
    /// Four touches on one tile: a drag, a tap on a button lying over it, the removal of that
    /// button, and a plain tap. Only the last may take the reward.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_finger_takes_a_tile_by_tapping_and_nothing_by_dragging_or_by_a_button(bool leftHanded)
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Options.TouchLeftHanded.Set(leftHanded);
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        // The centres of the touch buttons are divided by PerPixel to bring them into the screen
        // pixels that Covers expects.
        Assert.DoesNotContain(HudPlacement.KeepOut, static button => WaveRewardOffer.Covers(new Vector2(button.Cx, button.Cy) / HudScale.PerPixel));
        var tile = Scenes.FindObject("Choice1")!.Get<UiRect>()!;
        var middle = tile.ToScreen(tile.Size * 0.5f);
        Touch(middle, Vector2.UnitX * 80f);
        Assert.Equal(2, WaveRewardOffer.Choices.Count);

        // The player may have put one there.
        var jump = TouchLayoutTests.Spec("Jump");
        var (canvas, safe) = (TouchLayout.CanvasUnits, Device.SafeArea);
        // Turns a screen point into canvas units within the safe area. If the canvas were 1080
        // high and the safe area 540 pixels, a point 100 pixels from its edge would lie at 200
        // units.
        var there = TouchHudLayout.PlacedAt(jump, (middle - new Vector2(safe.X, safe.Y)) * (canvas.Y / safe.Height), canvas, leftHanded);
        MobileControlSettings.SetOverrides(new Dictionary<string, HudButtonOverride> { ["Jump"] = new(there.x, there.y, 1f, 1f) });
        Loop.StepFor(0.1f);
        // Without this the next tap might miss the button, and the test would no longer show which
        // of the two wins.
        Assert.True(TouchControls.Covers(middle));
        Touch(middle, Vector2.Zero);
        Assert.Equal(2, WaveRewardOffer.Choices.Count);
        MobileControlSettings.SetOverrides(new Dictionary<string, HudButtonOverride>());
        Loop.StepFor(0.1f);
        Assert.Equal(2, WaveRewardOffer.Choices.Count);
        var yaw = PlayerCombat.Local!.motor!.Yaw;
        Touch(middle, Vector2.Zero);
        Assert.Empty(WaveRewardOffer.Choices);
        // The tap that takes the reward must not reach the view as well, so the yaw stays exactly
        // as it was.
        Assert.Equal(yaw, PlayerCombat.Local.motor.Yaw);
        Assert.Empty(Errors);
    }

    /// <summary>Many computers tell of their glass only once somebody touches it.</summary>
    [Fact]
    public void The_first_touch_of_all_takes_a_reward()
    {
        Enter(rank: 20);
        Clear(5);
        Assert.True(Waits(15f));
        var tile = Scenes.FindObject("Choice1")!.Get<UiRect>()!;
        // Changed only after the card has been built, so a card made without touch must still take
        // the tap.
        Device.Profile = Device.Profile with { HasTouch = true };
        Touch(tile.ToScreen(tile.Size * 0.5f), Vector2.Zero);
        Assert.Empty(WaveRewardOffer.Choices);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Each kind is chosen twice: with empty pockets, where it must arrive and be used up, and with
    /// full ones, where ammunition must come in its place. The lambdas run on the side named by
    /// who.
    /// </summary>
    [Theory]
    [InlineData("alone")]
    [InlineData("host")]
    [InlineData("guest")]
    public void Every_reward_can_be_used_or_is_made_good_with_ammunition(string who)
    {
        using var partner = who == "alone" ? null : Coop.Match("Zirodidez");
        if (who == "alone") Scenes.LoadNow("Zirodidez");
        Partner.Play(0.5f);
        List<string> refused = [];
        Log.Written += Note;
        var cleared = 0;
        foreach (var kind in Enum.GetValues<WaveRewardKind>())
        {
            Run(Empty);
            // A team that still lives would leave no room for this one, and the choice would turn
            // into ammunition.
            if (kind == WaveRewardKind.ShieldTeam) LoseTeam();
            Choose(kind);
            Assert.True(Get(() => Got(kind)), $"{kind} for {who}: {Get(Carried)}");
            Run(() => Use(kind));
            Partner.Play(0.4f);
            // One press serves all kinds: the key has brought the thing to hand or begun the
            // aiming, and the click throws, places or confirms it.
            Run(() => InputDevices.Tap("mouse/leftButton"));
            Partner.Play(1.2f);
            Run(InputDevices.ReleaseAll);
            // Got compares exact numbers, so one grenade thrown from two is enough to make it
            // false. Ammunition and teams aren't used by a key and are left out.
            if (kind is not (WaveRewardKind.AmmoRefill or WaveRewardKind.RifleTeam or WaveRewardKind.ShieldTeam)) Assert.False(Get(() => Got(kind)), $"{kind} can't be used by {who}");
            // The guided missile gets time to end its flight before the next kind is tried.
            Partner.Play(kind == WaveRewardKind.GuidedMissile ? 10f : 0.5f);

            Run(Fill);
            Choose(kind);
            Assert.True(Get(() => Got(WaveRewardKind.AmmoRefill)), $"{kind} for {who}, who has no room");
        }

        // One a wave.
        Run(Empty);
        // No new break has begun since the last choice, so this is a second one for the same wave.
        // Exactly one refusal in the log also shows that no choice in the loop was refused.
        Run(() => Gear.ChooseWaveReward(WaveRewardKind.Claymore));
        Partner.Play(0.3f);
        Assert.Equal(0, Get(() => Gear.Claymores));
        Log.Written -= Note;
        Assert.Single(refused);
        Assert.Empty(Errors);

        void Note(LogLevel level, string line)
        {
            if (line.Contains("refused", StringComparison.Ordinal)) refused.Add(line);
        }

        // There is room for one. They come down one after another.
        static void LoseTeam()
        {
            // Soldiers still on their way down aren't in the list yet, so it is gone through again
            // each second until the team is gone, for 60 rounds at most. FindAll gives a list of
            // its own, so a death can't disturb the loop.
            for (var left = 60; left > 0 && AlliedTeam.All.Count > 0; left--)
            {
                foreach (var soldier in CompanionAI.All.FindAll(static one => one.IsTeam)) soldier.Health.Kill(default);
                Partner.Play(1f);
            }
        }

        // Every call counts as a new fifth wave, because only one reward is given for each. The
        // first adds 5 and opens the break before wave 6, the next the one before wave 11. The
        // break is always begun by the host.
        void Choose(WaveRewardKind kind)
        {
            WaveDirector.I!.BeginIntermission((cleared += 5) + 1, 600f);
            Run(() => Gear.ChooseWaveReward(kind));
            Partner.Play(0.3f);
        }

        void Run(Action act)
        {
            if (who == "guest") partner!.Do(act);
            else act();
        }

        T Get<T>(Func<T> ask) => who == "guest" ? partner!.Get(ask) : ask();
    }

    /// <summary>
    /// The guest joins after wave 5 is cleared. In the break before wave 6 his choice gives
    /// nothing, in the one before wave 11 it does. He chooses directly, so the result doesn't
    /// depend on whether a card is shown.
    /// </summary>
    [Fact]
    public void Whoever_comes_after_a_wave_gets_nothing_for_it()
    {
        Coop.MatchAlone("Zirodidez");
        Clear(5);
        using var guest = Coop.Guest();
        // 900 steps of a sixtieth make 15 s for him to load and get a player.
        for (var left = 900; left > 0 && !guest.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Step(1f / 60f);
        foreach (var wave in (int[])[5, 10])
        {
            WaveDirector.I!.BeginIntermission(wave + 1, 600f);
            guest.Do(Empty);
            guest.Do(static () => Gear.ChooseWaveReward(WaveRewardKind.Frag));
            Partner.Play(0.5f);
            Assert.Equal(wave == 10, guest.Get(static () => Got(WaveRewardKind.Frag)));
        }
    }

    [Fact]
    public void Cards_are_drawn_by_weight_from_the_latest_band_and_show_something_from_ahead()
    {
        var bands = AdTuningLoader.Current.waveRewardBands;
        // The band is the last one that starts at or before the wave: 9 falls to the one from 5,
        // 37 to the one from 20. Wave 4 comes before the first band and gives 0.
        Assert.Equal([0, 5, 10, 20], ((int[])[4, 9, 12, 37]).Select(wave => WaveRewards.BandFor(wave, bands)?.fromWave ?? 0));
        // Covers the odd entries: an unknown name, a repeated one in other letters, a weight of
        // zero and a missing weight. Frag 1, Sentry 3 and AirStrike remain.
        var band = new WaveRewardBand { pool = ["Frag", "nothing", "frag", "Sentry", "Claymore", "AirStrike"], weights = [1, 9, 9, 3, 0] };
        // Taking the missing weight as 1, half of 5 is 2.5, which lies past Frag in Sentry. Half
        // of the remaining 2 is 1, past Frag again, so AirStrike follows. Nine are asked for, but
        // only three can come.
        Assert.Equal([WaveRewardKind.Sentry, WaveRewardKind.AirStrike, WaveRewardKind.Frag], WaveRewards.Pick(band, 9, static _ => true, static () => 0.5f));
        List<WaveRewardKind> picks = [WaveRewardKind.Frag, WaveRewardKind.Sentry];
        // Neither pick is from ahead, so the last is replaced in the list itself and the first
        // stays.
        WaveRewards.EnsureOneAhead(picks, band, static kind => kind == WaveRewardKind.AirStrike, static () => 0f);
        Assert.Equal([WaveRewardKind.Frag, WaveRewardKind.AirStrike], picks);
    }

    /// <summary>
    /// Meant for comparing before and after, and for messages. Ammunition isn't in it, so a refill
    /// has to be checked by TotalAmmo.
    /// </summary>
    private static string Carried() => $"{Gear.Frags} {Gear.Flashbangs} {Gear.Claymores} {Gear.Sentries} {Gear.HeldSupport} {Gear.TeamAlive}";

    /// <summary>
    /// Sentries are taken away by adding their negative number. Two rounds are left in all, the
    /// mark that Got measures a refill against.
    /// </summary>
    private static void Empty()
    {
        Gear.SetStartKit(0, 0, 0);
        Gear.AddSentries(-Gear.Sentries);
        Gear.ClearSupportSlot();
        PlayerCombat.Local!.Current!.SetAmmo(1, 1);
    }

    /// <summary>
    /// Leaves no room for grenades, sentries or support, but keeps the gun at two rounds so that a
    /// refill still shows.
    /// </summary>
    private static void Fill()
    {
        Gear.SetStartKit(9, 9, 9);
        Gear.AddSentries(1);
        Gear.TryGiveSupport(SupportKind.AirStrike);
        PlayerCombat.Local!.Current!.SetAmmo(1, 1);
    }

    /// <summary>
    /// Only meaningful after Empty or Fill, since it expects exact amounts: two grenades from none,
    /// one sentry of the right sort, or more than the two rounds left in the gun. Kinds without an
    /// arm of their own are support and are compared through SupportOf.
    /// </summary>
    private static bool Got(WaveRewardKind kind) => kind switch
    {
        WaveRewardKind.Frag => Gear.Frags == 2,
        WaveRewardKind.Flashbang => Gear.Flashbangs == 2,
        WaveRewardKind.Claymore => Gear.Claymores == 2,
        WaveRewardKind.Sentry or WaveRewardKind.GrenadeSentry => Gear.Sentries == 1 && Gear.CarriedSentryIsGrenade == (kind == WaveRewardKind.GrenadeSentry),
        WaveRewardKind.RifleTeam => Gear is { TeamAlive: > 0, TeamKindHeld: TeamKind.Rifle },
        WaveRewardKind.ShieldTeam => Gear is { TeamAlive: > 0, TeamKindHeld: TeamKind.Shield },
        WaveRewardKind.AmmoRefill => PlayerCombat.Local!.Current!.TotalAmmo > 2,
        _ => Gear.HeldSupport == WaveRewards.SupportOf(kind),
    };

    /// <summary>
    /// All support kinds share the AirStrike key, as they share one slot. The view turns by a
    /// quarter for each kind, so neighbours in the enum never face the same way, though every
    /// fourth one does.
    /// </summary>
    private static void Use(WaveRewardKind kind)
    {
        var action = kind switch
        {
            WaveRewardKind.Frag => "Grenade",
            WaveRewardKind.Flashbang => "Flashbang",
            WaveRewardKind.Claymore => "Claymore",
            WaveRewardKind.Sentry or WaveRewardKind.GrenadeSentry => "Sentry",
            _ => "AirStrike",
        };
        // Where the one before doesn't stand.
        PlayerCombat.Local!.motor!.SetLook(90f * (int)kind, 0f);
        // The key is looked up by action, so the test follows the bindings and not fixed keys.
        InputDevices.Tap(GameSettings.KeyFor(action, ""));
    }
}
