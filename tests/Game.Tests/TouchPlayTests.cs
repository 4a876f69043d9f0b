/*
 * Plays matches and short scenes by simulated fingers and then asks the game what came of them. A
 * test sets the device and the arrangement, usually with Hold, loads a map or enters the
 * TrickYard, and then takes turns between touches and steps of the Loop, which let the game see
 * them. Touch presses a named button, Tap presses any UiRect, and tests about timing use
 * TouchScreen directly. Options, device and scene are static state, so what a scene reads while it
 * loads has to be set before. Tests with a partner let time pass through Partner.Play instead.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Matches that are played on the glass.</summary>
public sealed class TouchPlayTests : GameTest
{
    /// <summary>
    /// Looked up at each use, so it follows the player into a newly loaded scene. Glass and Gear
    /// rest on it and can't be read before a scene with a player is there.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static TouchControls Glass => Player.Object.Get<TouchControls>()!;

    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    /// <summary>
    /// Plays from the first word of the lesson to the start of the second wave, with touches alone
    /// from the moment the scene stands. The rows mix devices, arrangements and hands, because each
    /// of them moves or hides buttons that the way leads over.
    /// </summary>
    [Theory]
    [InlineData("",       TouchTable.Simple,  false)]
    [InlineData("",       TouchTable.Simple,  true)]
    [InlineData("laptop", TouchTable.Clean,   false)]
    [InlineData("small",  TouchTable.Clean,   true)]
    [InlineData("tablet", TouchTable.Classic, false)]
    [InlineData("laptop", TouchTable.Classic, true)]
    public void Fingers_play_the_first_lesson_and_the_first_wave(string device, TouchTable layout, bool leftHanded)
    {
        Hold(device, layout, leftHanded);
        // The lesson and the squad are set before LoadNow, so that the scene finds them when it
        // starts.
        TutorialState.State = TutState.Pending;
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(1f, 1f / 30f);
        // Thumbs turns wishes into touches. It is destroyed after the wave, so that its fingers
        // don't mix with those that the test itself puts down.
        var thumbs = Player.Object.Add<Thumbs>();
        var words = new List<string>();
        // Ends by game time as well, so a player who is stuck fails at the count of waves below
        // instead of running forever.
        while (WaveDirector.I!.WavesCleared < 1 && Clock.Time < 300f)
        {
            // Each word is kept once, in the order of its first showing. The check below looks at
            // the first three only and skips the hint to go out, which depends on how soon an
            // enemy is found.
            if (TutorialCoach.I!.Word is { Length: > 0 } word && !words.Contains(word)) words.Add(word);
            Obey(thumbs);
            Loop.StepFor(0.1f, 1f / 30f);
        }

        // Who doesn't find the enemies at once is told to go out. A phone's gun fires by itself.
        Assert.Equal(["MOVE", "LOOK", device == "laptop" ? "FIRE" : "TARGET"], words.Where(static word => word != "GO AND MEET THEM").Take(3));
        // More than 5 shots prove that the scripted player took part, and that the wave wasn't
        // cleared by the companion alone.
        Assert.Equal((1, true), (WaveDirector.I.WavesCleared, thumbs.Mind!.Shots > 5));

        // Behind the wave lies the shop.
        thumbs.Destroy();
        var shelf = Interactable.All.OfType<Armory>().First(static shop => shop.kind == ArmoryKind.Weapons);
        StandBefore(shelf);
        Touch(TouchKey.Use, 0.1f);
        // The finger is up again by now. The wait covers the whole hold time and a margin, before
        // Buy looks for an open menu.
        Loop.StepFor(shelf.holdTime + 0.4f);
        Assert.Equal("buys", Buy());
        // The button for the next wave may come back only some time after the shop has closed. The
        // phase and the vote stand in the message, because a missing button alone wouldn't tell
        // which of them is to blame.
        Assert.True(TrickYard.Until(static () => Glass.ButtonRectPx(TouchKey.Ready) is not null, 5f), $"{WaveDirector.I.Phase} {WaveDirector.I.LocalReady}");
        Touch(TouchKey.Ready, 0.1f);
        Assert.True(TrickYard.Until(static () => WaveDirector.I!.CurrentWave == 2 && WaveDirector.I.Phase == WavePhase.Active, 15f), $"{WaveDirector.I.Phase} {WaveDirector.I.LocalReady} {WaveDirector.I.IntermissionTimeLeft}");
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Both kinds of news, the report of a wave and a promotion, have to stay clear of the Ready
    /// button, which is on the glass during the same intermission.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("small")]
    [InlineData("tablet")]
    public void What_a_wave_brought_is_read_below_the_button_for_the_next(string device)
    {
        Hold(device, TouchTable.Simple, leftHanded: false);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        WaveDirector.I!.StartWave(1);
        Assert.True(TrickYard.Until(static () => WaveDirector.I!.Phase == WavePhase.Active, 15f));
        // Finished does more than ask: each poll kills whoever is alive, so enemies that appear
        // later in the wave fall as well. The report is looked for only once the intermission has
        // begun.
        Assert.True(TrickYard.Until(static () => Finished() && Shown("WaveReport"), 60f));
        IsBelow("WaveReport", "Header");
        // The report has to be gone first, so that the promotion is measured alone.
        Assert.True(TrickYard.Until(static () => !Shown("WaveReport"), 15f));
        PromotionHud.Enqueue(new PromotionHud.Promotion(1, 2, []));
        Assert.True(TrickYard.Until(static () => Shown("Promotion"), 15f));
        IsBelow("Lockup", "Title");

        static void IsBelow(string news, string title)
        {
            // A second passes before measuring, so that a panel that is still moving in doesn't
            // count at a passing place.
            Loop.StepFor(1f, 1f / 30f);
            var head = Scenes.FindAll<LocText>().First(text => text.Object.Name == title && text.Rect.Parent!.Object.Name == news).Rect;
            // Y grows upwards. The corner at the full size is the upper edge of the title, and Y
            // of the button is its lower edge, so the title may touch the button but not reach
            // into it.
            Assert.True(head.ToScreen(head.Size).Y <= Glass.ButtonRectPx(TouchKey.Ready)!.Value.Y, news);
        }

        static bool Shown(string name) => Scenes.FindObject(name)?.Get<CanvasGroup>() is { Alpha: > 0.9f };

        static bool Finished()
        {
            // The copy lets the loop go on when a death takes an enemy out of the list.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.ApplyDamage(new DamageInfo { amount = 9_999f, attacker = Player.Object, attackerTeam = Team.Players });
            return WaveDirector.I!.Phase == WavePhase.Intermission;
        }
    }

    /// <summary>
    /// When Ready is tapped its button goes away and leaves room above the notice. The notice must
    /// not slide into that room while somebody reads it.
    /// </summary>
    [Fact]
    public void A_notice_is_read_where_it_stands_when_the_button_above_it_was_tapped()
    {
        Hold("", TouchTable.Simple, leftHanded: false);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        // A long intermission keeps the Ready button there until the test taps it.
        WaveDirector.I!.BeginIntermission(3, 60f);
        SideNotice.Show("CONNECTION LOST", "Playing solo.");
        // Waits for full opacity, so that the place taken next is the one where the notice rests.
        Assert.True(TrickYard.Until(static () => Scenes.FindObject("SideNotice")?.Get<CanvasGroup>() is { Alpha: 1f }, 15f));
        var notice = Scenes.FindObject("SideNotice")!.Get<UiRect>()!;
        var before = notice.Position.Y;
        Touch(TouchKey.Ready, 0.1f);
        // The button has to be gone before the second look, or an unmoved notice would prove
        // nothing.
        Assert.True(TrickYard.Until(static () => Glass.ButtonRectPx(TouchKey.Ready) is null, 1f));
        Loop.StepFor(0.1f);
        Assert.True(SideNotice.Visible);
        // A button swells a little under the finger.
        Assert.Equal(before, notice.Position.Y, 5f);
    }

    /// <summary>
    /// The box, the line and the hint are separate rects, and each of them has to take the tap.
    /// </summary>
    [Theory]
    [InlineData("ReadyBox")]
    [InlineData("Ready")]
    [InlineData("Hint")]
    public void The_words_for_the_next_wave_can_be_tapped(string name)
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        Scenes.LoadNow("Zirodidez");
        Assert.True(TrickYard.Until(static () => Scenes.FindObject("WavePanel")?.Get<CanvasGroup>() is { Alpha: 1f }, 15f));
        // Makes sure that the vote below comes from the tap and wasn't there before.
        Assert.Equal((WavePhase.Intermission, false), (WaveDirector.I!.Phase, WaveDirector.I.LocalReady));
        Tap(Scenes.FindObject("WavePanel")!.Transform.Find(name)!.Object.Get<UiRect>()!);
        // Alone, one vote is enough to end the intermission, so the phase may have moved on by now
        // and the vote with it.
        Assert.True(WaveDirector.I.LocalReady || WaveDirector.I.Phase != WavePhase.Intermission);
    }

    /// <summary>His partner would wait for somebody who thinks that he is ready.</summary>
    [Fact]
    public void A_double_tap_on_the_words_for_the_next_wave_votes_once()
    {
        // Set before the match begins, so that neither a cinematic nor the question about the fire
        // mode lies over the panel when it is tapped.
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        FireModeChoice.MarkAsked();
        Hold("", TouchTable.Clean, leftHanded: false);
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(2f);
        var row = Scenes.FindObject("WavePanel")!.Transform.Find("Ready")!.Object.Get<UiRect>()!;
        // The partner doesn't vote, so the intermission stays. If a tap switched the vote over,
        // the second one would take it back, and the same expectation in both rounds would catch
        // that.
        for (var tap = 0; tap < 2; tap++)
        {
            var finger = TouchScreen.Land(row.ToScreen(row.Size * 0.5f));
            Partner.Play(0.1f);
            TouchScreen.Lift(finger);
            Partner.Play(0.1f);
            Assert.Equal((WavePhase.Intermission, true), (WaveDirector.I!.Phase, WaveDirector.I.LocalReady));
        }
    }

    /// <summary>
    /// StandBefore returns only when the player is focused on the shelf. So the missing button is
    /// due to opensAfterWave, not to a bad place: with 1 and no wave cleared it is absent, with 0
    /// it comes within a tenth of a second.
    /// </summary>
    [Fact]
    public void A_shop_has_a_button_once_it_is_open()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        var shelf = Interactable.All.OfType<Armory>().First(static shop => shop.kind == ArmoryKind.Weapons);
        shelf.opensAfterWave = 1;
        StandBefore(shelf);
        Assert.Null(Glass.ButtonRectPx(TouchKey.Use));
        shelf.opensAfterWave = 0;
        Loop.StepFor(0.1f);
        Assert.NotNull(Glass.ButtonRectPx(TouchKey.Use));
    }

    /// <summary>
    /// Goes through the buttons in one sitting. The order counts, since each step relies on the
    /// state that the one before it left.
    /// </summary>
    [Theory]
    [InlineData(TouchTable.Simple)]
    [InlineData(TouchTable.Clean)]
    [InlineData(TouchTable.Classic)]
    public void Each_button_does_what_it_says(TouchTable layout)
    {
        Hold("", layout, leftHanded: false);
        // In manual mode only the button fires, so a magazine that shrinks is its doing.
        Options.TouchFireMode.Set(FireMode.Manual);
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        Loop.StepFor(1f);

        var mag = Player.Current!.Mag;
        // Firing comes first, so that the magazine isn't full when Reload is pressed.
        Touch(TouchKey.Fire, 0.2f);
        Assert.True(Player.Current.Mag < mag);
        Touch(TouchKey.Reload, 0.05f);
        Assert.True(Player.Current.IsReloading);
        Touch(TouchKey.Ads, 0.05f);
        // The first tap raises the sight and the second lowers it. The longer limit here leaves
        // time for the reload that has just begun.
        Assert.True(TrickYard.Until(static () => Player.AdsBlend > 0.9f, 4f));
        Touch(TouchKey.Ads, 0.05f);
        Assert.True(TrickYard.Until(static () => Player.AdsBlend < 0.1f, 1f));
        Touch(TouchKey.Crouch, 0.05f);
        Loop.StepFor(0.5f);
        Assert.True(Player.motor!.IsCrouching);
        // A jump out of a crouch has to end the crouch, so no second tap on Crouch is needed.
        Touch(TouchKey.Jump, 0.05f);
        Loop.StepFor(0.5f);
        Assert.False(Player.motor.IsCrouching);

        var frags = Gear.Frags;
        // Classic has a button for grenades. In the others the one for gadgets throws, but only
        // when held: half a second is a hold, a short tap would open the wheel.
        Touch(layout == TouchTable.Classic ? TouchKey.Grenade : TouchKey.Gadget, 0.5f);
        Loop.StepFor(1.5f);
        Assert.Equal(frags - 1, Gear.Frags);

        // The simple arrangement has no button for the squad: its names are one.
        if (layout != TouchTable.Simple) Touch(TouchKey.Cmd, 0.05f);
        else Tap(Scenes.FindAll<UiRect>().Single(static rect => rect.Object.Name == "SquadStrip"));
        Loop.StepFor(0.1f);
        // The order lies in a list that has just opened. Leaving out inactive objects makes Single
        // fail if it didn't.
        Tap(Scenes.FindAll<UiRect>(includeInactive: false).Single(static rect => rect.Object.Name == "DEFEND"));
        Loop.StepFor(0.3f);
        Assert.Equal(CompanionCommand.DefendHere, CompanionAI.All[0].StandingOrder);

        Touch(TouchKey.Pause, 0.05f);
        Assert.True(GameSession.I!.IsPaused);
        // The pause takes the fighting buttons off the glass, and the first button of its menu has
        // to bring them back.
        Assert.Null(Glass.ButtonRectPx(TouchKey.Fire));
        Loop.StepFor(0.5f);
        Tap(Scenes.FindFirst<PauseMenu>()!.Object.GetInChildren<UiButton>()!.Object.Get<UiRect>()!);
        Loop.StepFor(0.3f);
        Assert.False(GameSession.I.IsPaused);
        Assert.NotNull(Glass.ButtonRectPx(TouchKey.Fire));
        Assert.Empty(Errors);
    }

    /// <summary>A tablet has no key for it, and a wave may last for minutes.</summary>
    [Fact]
    public void Who_lies_dead_while_his_partner_fights_on_gets_to_the_menu()
    {
        // The partner lives on, so the death doesn't end the game. The HUD is faded out and the
        // Fire button is gone, yet Touch must still find the one for Pause.
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        CinematicDirector.Boot();
        Thumbs.Tap(Vector2.One);
        Player.health!.Kill(default);
        Partner.Play(1f);
        Assert.Equal((0f, false), (PlayerHud.Opacity.Value, GameSession.I!.IsGameOver));
        Assert.Null(Glass.ButtonRectPx(TouchKey.Fire));
        Touch(TouchKey.Pause, 0.05f);
        Assert.True(GameSession.I.IsPaused);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// With PadAimMode.Tap one press of the trigger keeps the aim on. Were it kept after the change
    /// to the glass, the player would aim without having asked his fingers for it.
    /// </summary>
    [Fact]
    public void Who_takes_the_glass_in_place_of_a_pad_aims_no_longer()
    {
        Options.PadAim.Set(PadAimMode.Tap);
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Gamepad.Connect("Pad");
        Press("pad/leftTrigger");
        Assert.True(Player.input!.Frame.aimHeld);
        Thumbs.Tap(Vector2.One);
        Loop.StepFor(0.1f);
        Assert.False(Player.input.Frame.aimHeld);
    }

    /// <summary>Also when the player wants the corners nearer on his monitor.</summary>
    [Fact]
    public void The_display_makes_way_for_buttons_where_they_are()
    {
        Options.HudWidth.Set(1);
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        // Button rects are in pixels and the places to keep free are in units of the HUD, hence
        // the factor. The two centres may differ by less than 5 units.
        var fire = Glass.ButtonRectPx(TouchKey.Fire)!.Value.Center * HudScale.PerPixel;
        Assert.Contains(HudPlacement.KeepOut, button => Vector2.Distance(new Vector2(button.Cx, button.Cy), fire) < 5f);
    }

    /// <summary>
    /// With the only strike raised there is none left to wait for, but the finger is still on its
    /// button. The button must last until the lift, because the lift is what throws.
    /// </summary>
    [Fact]
    public void The_last_of_a_kind_keeps_its_button_until_the_finger_lifts()
    {
        Hold("", TouchTable.Classic, leftHanded: false);
        TrickYard.Enter();
        Gear.TryGiveSupport(SupportKind.AirStrike);
        Loop.StepFor(0.5f);
        var finger = TouchScreen.Land(Glass.ButtonRectPx(TouchKey.Support)!.Value.Center);
        Loop.StepFor(1f);
        Assert.True(Gear.ThrowPreviewIsStrike);
        TouchScreen.Lift(finger);
        Loop.StepFor(1f);
        // One throw was counted, and now that the finger is up the button is gone too.
        Assert.Equal((1, (Rect?)null), (Gear.Throws, Glass.ButtonRectPx(TouchKey.Support)));
        Assert.Empty(Errors);
    }

    /// <summary>One rocket is on the back, the other is steered from the air.</summary>
    [Fact]
    public void No_two_buttons_on_the_glass_read_alike_in_any_language()
    {
        Hold("", TouchTable.Classic, leftHanded: false);
        TrickYard.Enter();
        // The player gets a second gun, each kind of gear, a launcher and a missile, so that as
        // many buttons as possible show their words at the same time.
        Player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        Gear.SetStartKit(1, 1, 1);
        Gear.OwnerTakeRocketLauncher();
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        Loop.StepFor(1.5f);
        Touch(TouchKey.Swap, 0.1f);
        Loop.StepFor(1.5f);
        // A caption counts when it is active, not empty and lies beside a Plate, as in a button.
        // LeftFire is left out of the comparison.
        var captions = Scenes.FindAll<LocText>().Where(static text => text.Object is { Name: "Label", Active: true } && text.Rect.Parent!.Object is { Name: not "LeftFire" } button && button.Transform.Find("Plate") is not null)
            .Select(static text => text.Text).Where(static word => word.Length > 0).ToArray();
        // Guards the test itself: if one of these four were not on the glass, the comparison could
        // pass without the pair that is easily confused.
        Assert.Superset(new HashSet<string> { "ROCKET", "MISSILE", "NADE", "MINE" }, captions.ToHashSet());
        foreach (var language in Loc.Codes)
        {
            // Two captions that differ in English may still meet in a translation, so they are
            // compared anew in each language.
            Loc.Choice = language;
            Assert.Distinct(captions.Select(Loc.T));
        }
    }

    /// <summary>A tap on that button opens the wheel, so the ring has to say that it takes a hold.</summary>
    [Fact]
    public void Who_does_what_the_hint_at_grenades_shows_throws_one()
    {
        Hold("", TouchTable.Simple, leftHanded: false);
        Options.TouchFireMode.Set(FireMode.Manual);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        // Keeps the player alive however long the wave takes to bring up the hint.
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(2);
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "GADGET", 40f));
        var (frags, ring) = (Gear.Frags, Scenes.FindObject("TutorialCoach")!.Transform.Find("Chip/HoldRing")!.Object);
        // Does just what the picture says: a visible ring means half a second, otherwise a tap. If
        // the ring were missing, the tap would open the wheel, no grenade would fly and the count
        // below would fail.
        Touch(TouchKey.Gadget, ring.ActiveSelf ? 0.5f : 0.05f);
        Loop.StepFor(1.5f);
        Assert.Equal(frags - 1, Gear.Frags);
    }

    /// <summary>
    /// The same hold does two things in turn. The first raises the claymore and the second plants
    /// it, which leaves 1 of the 2.
    /// </summary>
    [Fact]
    public void The_button_that_raises_a_claymore_plants_it_too()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Gear.SetStartKit(0, 0, 2);
        Loop.StepFor(0.1f);
        Touch(TouchKey.Gadget, 0.5f);
        Assert.True(Gear.IsHoldingClaymore);
        Touch(TouchKey.Gadget, 0.5f);
        Assert.Equal((false, 1), (Gear.IsHoldingClaymore, Gear.Claymores));
    }

    /// <summary>The simple arrangement shows the button for guns only while it is of use.</summary>
    [Fact]
    public void Who_has_one_gun_gets_it_back_without_planting_the_claymore_in_his_hand()
    {
        Hold("", TouchTable.Simple, leftHanded: false);
        TrickYard.Enter();
        Gear.SetStartKit(0, 0, 2);
        Loop.StepFor(0.1f);
        Touch(TouchKey.Gadget, 0.5f);
        // One gun in the slots is the point here: there is no other gun to change to, and still
        // Swap has to be on the glass.
        Assert.Equal((true, 1), (Gear.IsHoldingClaymore, Player.slots.Count));
        Touch(TouchKey.Swap, 0.1f);
        // Both claymores are still owned, so the one in the hand was put away and not planted.
        Assert.Equal((false, 2), (Gear.IsHoldingClaymore, Gear.Claymores));
    }

    [Fact]
    public void The_button_for_guns_names_the_one_that_comes_back_for_a_claymore()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        Gear.SetStartKit(0, 0, 2);
        Loop.StepFor(1.5f);
        Touch(TouchKey.Gadget, 0.5f);
        // Read while the claymore is up, since the label has to promise the gun before the tap.
        // The name is in capitals on the button, so it is compared in both spellings.
        var named = Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Label" && text.Transform.Parent is { Object.Name: "Swap" }).Text;
        Touch(TouchKey.Swap, 0.1f);
        Assert.Equal((false, "KESTREL AR", "Kestrel AR"), (Gear.IsHoldingClaymore, named, Player.Current!.data.displayName));
    }

    /// <summary>On a slow machine nobody sees the trigger up between two clicks.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Clicks_that_meet_within_a_frame_all_fire(bool byFinger)
    {
        if (byFinger) Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Player.AddWeapon(EnemyLoadout.W("Pike9"), equip: true);
        Loop.StepFor(1.5f);
        var (rounds, finger) = (Player.Current!.Mag, 0);
        // Release and press arrive together before each frame of 0.2 seconds. The game finds the
        // trigger down in each frame and can count 3 clicks only by the presses in between. The
        // first release has nothing to let go of.
        for (var i = 0; i < 3; i++)
        {
            if (byFinger) TouchScreen.Lift(finger);
            else InputDevices.Feed("mouse/leftButton", 0f);
            if (byFinger) finger = TouchScreen.Land(Glass.ButtonRectPx(TouchKey.Fire)!.Value.Center);
            else InputDevices.Feed("mouse/leftButton", 1f);
            Loop.Step(0.2f);
        }

        // Clicks that came faster than the gun can fire get time to be worked off.
        Loop.StepFor(1f);
        Assert.Equal(rounds - 3, Player.Current.Mag);
    }

    /// <summary>It did nothing while he had the launcher, or the mine.</summary>
    [Theory]
    [InlineData(true,  false)]
    [InlineData(false, false)]
    [InlineData(true,  true)]
    [InlineData(false, true)]
    public void A_tap_to_aim_a_rocket_or_a_mine_does_not_raise_the_rifle_that_comes_after_it(bool byFinger, bool mine)
    {
        Options.AimByClick.Set(true);
        if (byFinger) Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        Gear.SetStartKit(0, 0, 1);
        if (!mine) Gear.OwnerTakeRocketLauncher();
        Loop.StepFor(1.5f);
        // One rocket and none in reserve, so the launcher leaves the hands after its shot and the
        // rifle follows. The mine has to be raised first, by a hold on the glass or by a key.
        if (!mine) Player.Current!.SetAmmo(1, 0);
        else if (byFinger) Touch(TouchKey.Gadget, 0.5f);
        else InputDevices.Tap("key/h");
        Loop.StepFor(0.3f);
        Assert.Equal(mine, Gear.IsHoldingClaymore);
        // A click to aim stays on until the next one. Here it falls on something that can't use
        // it, and must not wait for the rifle.
        if (byFinger) Touch(TouchKey.Ads, 0.05f);
        else InputDevices.Tap("mouse/rightButton");
        Loop.StepFor(0.1f);
        if (byFinger) Touch(TouchKey.Fire, 0.05f);
        else InputDevices.Tap("mouse/leftButton");
        // True at once for the mine, as no launcher was taken.
        Assert.True(TrickYard.Until(static () => !Gear.HasRocketLauncher, 3f));
        Loop.StepFor(2f);
        // The rifle is up and its sight is down. The claymore is spent only in the rows where it
        // was in the hand; with the launcher it is still there.
        Assert.Equal(("Kestrel", 0f, mine ? 0 : 1), (Player.Current!.data.Name, Player.AdsBlend, Gear.Claymores));
    }

    /// <summary>However long the finger stays on it.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.5f)]
    public void The_button_for_gadgets_puts_a_carried_sentry_away_and_does_no_more(float seconds)
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        // Without grenades or claymores the sentry is what a hold on Gadget brings up.
        Gear.SetStartKit(0, 0, 0);
        Gear.AddSentries(1);
        Loop.StepFor(0.1f);
        Touch(TouchKey.Gadget, 0.5f);
        Assert.True(Gear.IsCarryingSentry);
        // On free hands 0.1 seconds would open the wheel and 0.5 would raise the sentry again.
        // While one is carried, both lengths only put it away, so neither the sentry nor the wheel
        // may be there afterwards.
        Touch(TouchKey.Gadget, seconds);
        Assert.Equal((false, false), (Gear.IsCarryingSentry, Player.input!.Gadgets.Spread));
    }

    /// <summary>The player may have put it where the wheel opens.</summary>
    [Fact]
    public void The_button_that_kills_a_dog_is_there_also_when_the_wheel_was_open()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        var gadget = TouchLayoutTests.Spec("Gadget");
        // Puts Melee 170 units above Gadget, in the room of the open wheel, so that the two want
        // the same place.
        MobileControlSettings.SetOverrides(new Dictionary<string, HudButtonOverride> { ["Melee"] = new(gadget.x, gadget.y + 170f, 1f, 1f) });
        TrickYard.Enter();
        Loop.StepFor(0.1f);
        Touch(TouchKey.Gadget, 0.05f);
        Assert.True(Player.input!.Gadgets.Spread);
        // The wheel is open when the dog jumps. The player has only a short window to strike, so
        // the button must win over the wheel without another tap.
        Player.BeginPin(TrickYard.Meet(EnemyRole.Hound, 2f), HoundAttack.PinWindow);
        Loop.StepFor(0.1f);
        Assert.Equal((true, true), (Player.DogPinned, Glass.ButtonRectPx(TouchKey.Melee) is not null));
    }

    /// <summary>He would put the sentry away with it, or look for it while the dog bites.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_button_that_a_new_player_is_told_of_glows_only_while_his_hands_are_free(bool dog)
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Gear.SetStartKit(0, 0, 0);
        Gear.AddSentries(1);
        Loop.StepFor(0.1f);
        // Shows that the halo works with free hands. Without this, its absence below would prove
        // nothing.
        Assert.True(Glows());
        if (dog) Player.BeginPin(TrickYard.Meet(EnemyRole.Hound, 2f), HoundAttack.PinWindow);
        else Touch(TouchKey.Gadget, 0.5f);
        // In each row one thing keeps the hands busy: the dog holds him, or he carries the sentry.
        // Either is enough to keep the halo off.
        Assert.Equal((dog, !dog, false), (Player.DogPinned, Gear.IsCarryingSentry, Glows()));

        static bool Glows()
        {
            // The halo is asked for and read after a single frame, so the answer belongs to the
            // state of this moment.
            Glass.CoachHalo(TouchKey.Gadget, 1f);
            Loop.Step(1f / 60f);
            return Scenes.FindObject("Gadget")!.Transform.Find("Halo")!.Object.ActiveSelf;
        }
    }

    /// <summary>
    /// The finger neither lifts nor lands again around the pause. The stick has to take up a touch
    /// that it has seen before, or the push of 120 pixels upwards would do nothing.
    /// </summary>
    [Fact]
    public void A_thumb_that_stays_on_the_glass_walks_on_after_a_pause()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        TrickYard.Enter();
        Loop.StepFor(0.3f);
        var thumb = TouchScreen.Land(new Vector2(400f, 300f));
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.5f);
        GameSession.I.SetPaused(false);
        Loop.StepFor(0.2f);
        TouchScreen.Move(thumb, new Vector2(400f, 420f));
        Loop.StepFor(0.1f);
        Assert.True(Player.input!.Frame.move.Y > 0.5f);
    }

    /// <summary>
    /// One finger serves two purposes without lifting. It lands while the missile flies and must be
    /// handed over to the view after the strike.
    /// </summary>
    [Fact]
    public void The_thumb_that_steered_a_missile_looks_around_once_it_has_struck()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        TrickYard.Enter();
        Gear.TryGiveSupport(SupportKind.GuidedMissile);
        InputDevices.Tap("key/4");
        Loop.StepFor(0.3f);
        var at = new Vector2(Screen.Width * 0.7f, Screen.Height * 0.6f);
        var thumb = TouchScreen.Land(at);
        Assert.True(Gear.FlyingMissile);
        Assert.True(TrickYard.Until(static () => !Gear.FlyingMissile, 20f));
        Loop.StepFor(0.1f);
        // Taken after the strike, so only the move of 60 pixels that follows can turn the player.
        var yaw = Player.motor!.Yaw;
        TouchScreen.Move(thumb, at + new Vector2(60f, 0f));
        Loop.StepFor(0.1f);
        Assert.True(Maths.DeltaAngle(yaw, Player.motor.Yaw) > 2f);
    }

    /// <summary>The pilot sees other things there than his squad.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tap_on_a_companion_brings_the_orders_unless_a_missile_flies(bool flies)
    {
        Hold("", TouchTable.Simple, leftHanded: false);
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        Loop.StepFor(1f);
        var mate = CompanionAI.All[0].Transform;
        // Turns the player towards his companion, so that there is somebody on the screen to tap.
        Player.motor!.SetLook(Look.YawOf(mate.Position - Player.Transform.Position), 0f);
        Loop.StepFor(0.1f);
        if (flies)
        {
            Gear.TryGiveSupport(SupportKind.GuidedMissile);
            InputDevices.Tap("key/4");
            Loop.StepFor(0.3f);
        }

        // Aims 1.5 above the position of the companion, so that the tap meets the body and not the
        // ground.
        var seen = Player.rig!.cam!.WorldToScreen(mate.Position + 1.5f * Vector3.UnitY);
        Thumbs.Tap(new Vector2(seen.X, seen.Y));
        Loop.StepFor(0.1f);
        Assert.Equal((flies, !flies), (Gear.FlyingMissile, Scenes.FindAll<UiRect>(includeInactive: false).Any(static rect => rect.Object.Name == "DEFEND")));
    }

    /// <summary>
    /// The call may come in the middle of a fight or while the map still loads. In both cases the
    /// match has to stand still until the player himself goes on.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_call_stops_the_match_and_lets_go_of_everything(bool whileLoading)
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        // Focus is lost before there is a match to pause, so the match has to look at it when it
        // starts.
        if (whileLoading) Device.NoteFocus(false);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 1f / 30f);
        if (!whileLoading)
        {
            // This finger is never lifted by the test. Fire must be let go of all the same, as the
            // system may not report the lift to a game that is out of sight.
            TouchScreen.Land(Glass.ButtonRectPx(TouchKey.Fire)!.Value.Center);
            Loop.StepFor(0.1f);
            Assert.True(Player.input!.Frame.fireHeld);
            Device.NoteFocus(false);
            Loop.StepFor(0.5f);
        }

        Assert.True(GameSession.I!.IsPaused);
        // Coming back alone must not resume the match, so the menu is still there to be tapped.
        Device.NoteFocus(true);
        Loop.StepFor(0.5f);
        Tap(Scenes.FindFirst<PauseMenu>()!.Object.GetInChildren<UiButton>()!.Object.Get<UiRect>()!);
        Loop.StepFor(0.3f);
        Assert.Equal((false, false, true), (GameSession.I.IsPaused, Player.input!.Frame.fireHeld, Glass.ButtonRectPx(TouchKey.Fire) is not null));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The second column sets a moment, the third lists what happens after it, one word at a time.
    /// In "touch plug pull" the touch brings the buttons, the pad takes them away, and pulling it
    /// out pauses the match: no buttons, a free pointer, hints for the keyboard. In "plug pull
    /// touch" the touch comes last and wins. With "keeps" the option leaves the buttons on the
    /// glass beside the pad, while the hints still speak of the pad.
    /// </summary>
    [Theory]
    // A pad that goes away pauses the match.
    //          before                then               buttons  pointer  hints
    [InlineData("laptop", "",         "",                false,   false,   GameSettings.PromptScheme.Keyboard)]
    [InlineData("laptop", "",         "touch",           true,    false,   GameSettings.PromptScheme.Touch)]
    [InlineData("laptop", "",         "touch key",       false,   false,   GameSettings.PromptScheme.Keyboard)]
    [InlineData("laptop", "",         "touch mouse",     false,   false,   GameSettings.PromptScheme.Keyboard)]
    [InlineData("laptop", "",         "touch plug",      false,   false,   GameSettings.PromptScheme.Gamepad)]
    [InlineData("laptop", "",         "touch plug pull", false,   true,    GameSettings.PromptScheme.Keyboard)]
    [InlineData("laptop", "",         "plug pull touch", true,    false,   GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "",         "",                true,    false,   GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "",         "plug",            false,   false,   GameSettings.PromptScheme.Gamepad)]
    [InlineData("phone",  "",         "plug touch",      true,    false,   GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "",         "plug touch pad",  false,   false,   GameSettings.PromptScheme.Gamepad)]
    [InlineData("phone",  "",         "plug pull",       false,   false,   GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "",         "key",             true,    false,   GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "keeps",    "plug pad",        true,    false,   GameSettings.PromptScheme.Gamepad)]
    [InlineData("laptop", "keeps",    "plug pad",        true,    false,   GameSettings.PromptScheme.Gamepad)]
    [InlineData("phone",  "",         "mousein",         true,    false,   GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "",         "mousein mouse mouseout", true, false, GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "menu",     "mousein",         false,   true,    GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "menu",     "",                false,   false,   GameSettings.PromptScheme.Touch)]
    [InlineData("laptop", "menu",     "touch",           false,   true,    GameSettings.PromptScheme.Touch)]
    [InlineData("phone",  "wheel",    "plug",            false,   false,   GameSettings.PromptScheme.Gamepad)]
    [InlineData("phone",  "missile",  "plug pull",       false,   false,   GameSettings.PromptScheme.Touch)]
    public void Buttons_and_hints_are_for_whatever_the_player_holds(string device, string moment, string then, bool buttons, bool pointer, GameSettings.PromptScheme hints)
    {
        if (device == "phone") Device.Profile = DeviceProfile.SimulatedPhone;
        Options.PadTouchButtons.Set(moment == "keeps");
        // Its glass was touched another day.
        Options.TouchSeen.Set(device == "laptop" && moment == "keeps");
        TrickYard.Enter();
        Loop.StepFor(0.3f);
        if (moment == "menu") GameSession.I!.SetPaused(true);
        if (moment == "missile")
        {
            Gear.TryGiveSupport(SupportKind.GuidedMissile);
            InputDevices.Tap("key/4");
        }

        if (moment == "wheel") Touch(TouchKey.Gadget, 0.05f);
        // On a phone in an ordinary moment a finger rests on Fire through all the steps. 0 means
        // that there is none.
        var held = device == "phone" && moment.Length == 0 ? TouchScreen.Land(Glass.ButtonRectPx(TouchKey.Fire)!.Value.Center) : 0;
        Loop.StepFor(0.05f);
        Gamepad? pad = null;
        // An empty list still splits into one empty word. It matches no step, and 0.1 seconds pass
        // as with the others.
        foreach (var step in then.Split(' '))
        {
            if (step == "touch") Thumbs.Tap(Vector2.One);
            if (step == "key") InputDevices.Tap("key/k");
            if (step == "mouse") Mouse.FeedMove(new Vector2(300f), new Vector2(20f));
            if (step == "mousein") Device.Profile = DeviceProfile.SimulatedPhone with { HasMouse = true };
            if (step == "mouseout") Device.Profile = DeviceProfile.SimulatedPhone;
            // Kept for "pad" and "pull", which need the same pad and so have to come after "plug"
            // in a row.
            if (step == "plug") pad = Gamepad.Connect("Pad");
            if (step == "pad") pad!.Feed("dpad/up", 1f);
            if (step == "pull") pad!.Disconnect();
            Loop.StepFor(0.1f);
        }

        // During the flight of a missile Fire has no button anyway, so its own Boost is asked for.
        var shown = moment == "missile" ? TouchKey.Boost : TouchKey.Fire;
        // The pointer counts only if the device has a mouse, it is shown and it isn't locked to
        // the view.
        var points = Device.Profile.HasMouse && Mouse.Visible && !Mouse.Locked;
        Assert.Equal((buttons, pointer, hints), (Glass.ButtonRectPx(shown) is not null, points, GameSettings.Prompts));
        // What was held when the buttons went is held no more, though the finger is still there.
        if (held != 0 && then.StartsWith("plug", StringComparison.Ordinal)) Assert.False(Player.input!.Frame.fireHeld);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Keys normally take the buttons off the glass. On a device that has both, walking by key must
    /// leave the fingers their view and their Fire button, even when the key is pressed while a
    /// finger is down.
    /// </summary>
    [Fact]
    public void Whoever_walks_by_keys_at_a_tablet_goes_on_turning_and_firing_by_finger()
    {
        Device.Profile = DeviceProfile.SimulatedPhone with { HasKeyboard = true };
        TrickYard.Enter();
        Loop.StepFor(0.3f);
        var place = Player.Transform.Position;
        var finger = TouchScreen.Land(new Vector2(Screen.Width * 0.6f, Screen.Height * 0.6f));
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.1f);
        var yaw = Player.motor!.Yaw;
        TouchScreen.Move(finger, new Vector2(Screen.Width * 0.7f, Screen.Height * 0.6f));
        Loop.StepFor(0.3f);
        // Both have to happen in the same stretch of time: the finger turns by more than 5 degrees
        // and the key walks.
        Assert.True(Player.motor.Yaw > yaw + 5f && Vector3.Distance(place, Player.Transform.Position) > 0.5f);
        TouchScreen.Lift(finger);
        TouchScreen.Land(Glass.ButtonRectPx(TouchKey.Fire)!.Value.Center);
        Loop.StepFor(0.1f);
        Assert.True(Player.input!.Frame.fireHeld);
    }

    /// <summary>
    /// Compares the memory taken per frame for the same play by keys and by fingers. The keys are
    /// measured first, while the laptop has not been touched.
    /// </summary>
    [Fact]
    public void Fingers_cost_no_more_memory_than_keys()
    {
        TrickYard.Enter();
        // Walks for 20 of 40 frames and fires for 10 of 20. The mouse goes 6 to one side and 6
        // back, so there is input in each frame, but the view stays about where it is.
        var keys = Measure(static turn =>
        {
            InputDevices.Feed("key/w", turn % 40 < 20 ? 1f : 0f);
            InputDevices.Feed("mouse/leftButton", turn % 20 < 10 ? 1f : 0f);
            Mouse.FeedMove(default, new Vector2(turn % 2 == 0 ? 6f : -6f, 0f));
        });
        Hold("laptop", TouchTable.Clean, leftHanded: false);
        Loop.StepFor(0.2f);
        int stick = 0, fire = 0;
        var middle = Glass.ButtonRectPx(TouchKey.Fire)!.Value.Center;
        // Follows the same rhythm as the keys: the stick is down for 20 of 40 frames and Fire for
        // 10 of 20, with small moves in each frame.
        var fingers = Measure(turn =>
        {
            if (turn % 40 == 0) stick = TouchScreen.Land(new Vector2(300f, 300f));
            TouchScreen.Move(stick, new Vector2(300f + turn % 3, 380f));
            if (turn % 40 == 20) TouchScreen.Lift(stick);
            if (turn % 20 == 0) fire = TouchScreen.Land(middle);
            TouchScreen.Move(fire, middle + new Vector2(turn % 2 == 0 ? 6f : 0f, 0f));
            if (turn % 20 == 10) TouchScreen.Lift(fire);
        });
        // Allows 5 percent and 40 bytes on top. If keys take 1000 bytes a frame, fingers may take
        // 1090.
        Assert.True(fingers <= keys * 1.05 + 40, $"{fingers:0} bytes a frame instead of {keys:0}");

        static double Measure(Action<int> play)
        {
            // The first 200 frames aren't counted, since they hold what is made once, such as
            // buffers that grow. The mean is over the 400 after them.
            const int warm = 200, frames = 400;
            var before = 0L;
            for (var turn = 0; turn < warm + frames; turn++)
            {
                if (turn == warm) before = GC.GetAllocatedBytesForCurrentThread();
                // Refilled every 40 frames, so that neither run is measured with an empty gun.
                if (turn % 40 == 0) Player.Current!.SetAmmo(15, 60);
                play(turn);
                Loop.Step(1f / 60f);
                // Brings the canvases up to date as well, so that the cost of redrawing labels and
                // buttons is part of the figure.
                Canvas.UpdateAll();
            }

            return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
        }
    }

    /// <summary>
    /// A finger on a button belongs to it at first. Only after it has moved far enough does it
    /// become one that looks around.
    /// </summary>
    [Fact]
    public void A_finger_that_leaves_a_button_looks_around()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Loop.StepFor(0.3f);
        var (yaw, from) = (Player.motor!.Yaw, Glass.ButtonRectPx(TouchKey.Reload)!.Value.Center);
        var finger = TouchScreen.Land(from);
        Loop.StepFor(0.05f);
        // Two millimetres are still the button's.
        TouchScreen.Move(finger, from + new Vector2(32f, 0f));
        Loop.StepFor(0.05f);
        // Compared without any tolerance: within the 32 pixels the view must not move at all.
        Assert.Equal(yaw, Player.motor.Yaw);
        TouchScreen.Move(finger, from + new Vector2(48f, 0f));
        Loop.StepFor(0.05f);
        // The upper limit matters too. It catches a view that makes a great jump when the finger
        // is let go by the button.
        Assert.InRange(Maths.DeltaAngle(yaw, Player.motor.Yaw), 5f, 12f);
        // Slow fingers that lift don't twitch.
        yaw = Player.motor.Yaw;
        Loop.StepFor(0.3f);
        // Moves by 2 pixels and lifts before the next frame. After a rest this is the roll of a
        // fingertip and not a look.
        TouchScreen.Move(finger, from + new Vector2(50f, 0f));
        TouchScreen.Lift(finger);
        Loop.StepFor(0.1f);
        Assert.Equal(yaw, Player.motor.Yaw);
    }

    /// <summary>
    /// The button and the view each get their part of one quick swipe. The press counts from where
    /// the finger landed, the turn from where it went.
    /// </summary>
    [Fact]
    public void A_finger_that_lands_on_a_button_and_leaves_it_within_a_frame_presses_it_too()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Loop.StepFor(1f);
        // With 1 round in the magazine and 90 in reserve there is something to reload.
        Player.Current!.SetAmmo(1, 90);
        var (yaw, from) = (Player.motor!.Yaw, Glass.ButtonRectPx(TouchKey.Reload)!.Value.Center);
        TouchScreen.Move(TouchScreen.Land(from), from + new Vector2(60f, 0f));
        Loop.StepFor(0.1f);
        Assert.Equal((true, true), (Player.Current.IsReloading, Maths.DeltaAngle(yaw, Player.motor.Yaw) > 5f));
    }

    /// <summary>A frame may last longer than the hold that throws, and the finger was down for a moment of it only.</summary>
    [Fact]
    public void A_tap_that_a_slow_frame_swallows_opens_the_wheel_and_throws_nothing()
    {
        Hold("", TouchTable.Simple, leftHanded: false);
        TrickYard.Enter();
        // With grenades at hand a hold would throw one, so an unchanged count means that the touch
        // was taken for a tap.
        Gear.AddFrags(2);
        Loop.StepFor(1f, 0.25f);
        var frags = Gear.Frags;
        // Lands and lifts with no frame between. Measured by frames, the touch would seem to last
        // a whole quarter of a second.
        TouchScreen.Lift(TouchScreen.Land(Glass.ButtonRectPx(TouchKey.Gadget)!.Value.Center));
        Loop.StepFor(2f, 0.25f);
        Assert.Equal((true, frags), (Player.input!.Gadgets.Spread, Gear.Frags));
    }

    /// <summary>Machines that are slow show where a finger is, not where it landed.</summary>
    [Fact]
    public void A_thumb_that_lands_and_pushes_within_a_frame_walks_and_does_not_fire()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Loop.StepFor(0.3f);
        var (from, mag, fire) = (Player.Transform.Position, Player.Current!.Mag, Glass.ButtonRectPx(TouchKey.LeftFire)!.Value);
        // Lands one button height below the centre of LeftFire, so outside it, and is on the
        // button when the first frame comes. The place of landing decides, so it is a push of the
        // stick and costs no round.
        var finger = TouchScreen.Land(fire.Center - new Vector2(0f, fire.Height));
        TouchScreen.Move(finger, fire.Center);
        Loop.StepFor(1f);
        TouchScreen.Lift(finger);
        Assert.Equal((mag, true), (Player.Current.Mag, Vector3.Distance(from, Player.Transform.Position) > 1f));
    }

    /// <summary>
    /// The sensor reports radians a second. A rate of 1 for half a second is 0.5 radians, about
    /// 28.6 degrees, which lies in the range below. Only the amount is checked, not the side.
    /// </summary>
    [Fact]
    public void Who_turns_the_device_looks_around()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        Options.Gyro.Set(GyroMode.Always);
        TrickYard.Enter();
        Loop.StepFor(0.3f);
        var yaw = Player.motor!.Yaw;
        // Held with its long side down, it turns around its short axis.
        MotionSensor.Gyroscope.Feed(new Vector3(1f, 0f, 0f));
        Loop.StepFor(0.5f);
        Assert.InRange(Math.Abs(Maths.DeltaAngle(yaw, Player.motor.Yaw)), 25f, 30f);
        Gamepad.Connect("Pad");
        Loop.StepFor(0.1f);
        // The pad switches the sensor off although the option says Always, because nobody turns
        // the device itself while he holds a pad.
        Assert.False(MotionSensor.Gyroscope.Enabled);
    }

    /// <summary>
    /// A marksman's gun aims while the finger is down and fires once when it lifts. If the gun
    /// isn't up yet, the shot waits for it: down for 0.2 seconds and up from 0.5 still gives 1. An
    /// upFrom of 9 never comes within the 3 seconds, so there is no shot. A rifle, or a marksman's
    /// gun while busy, fires in each frame of the touch instead.
    /// </summary>
    [Theory]
    //          gun                 touch   up from   what                 shots  while down
    [InlineData("marksman",         1f,     0.5f,     "",                  1,     0)]
    [InlineData("marksman",         0.2f,   0.5f,     "",                  1,     0)]
    [InlineData("marksman",         0.2f,   9f,       "",                  0,     0)]
    [InlineData("marksman",         0.04f,  0f,       "",                  0,     0)]
    [InlineData("marksman",         1f,     0.5f,     "swap",              0,     0)]
    [InlineData("rifle",            0.2f,   9f,       "",                  6,     6)]
    [InlineData("marksman",         0.2f,   9f,       "busy",              6,     6)]
    public void The_fire_button_of_a_marksman_shoots_when_the_finger_lifts(string kind, float touch, float upFrom, string what, int held, int whileDown)
    {
        const float step = 1f / 30f;
        var trigger = new FireAimRules();
        var (gun, other) = (new object(), new object());
        var (all, early) = (0, 0);
        for (var frame = 0; frame < 90; frame++)
        {
            var now = frame * step;
            // The hundredth keeps rounding from adding a frame. A touch of 0.2 covers frames 0 to
            // 5, which is where the 6 comes from; one of 0.04 covers only frame 0.
            var down = now < touch - 0.01f;
            // The gun is told apart by its object, so the swap hands over another object of the
            // same category after 0.6 seconds. The finger stays down, yet its lift must not fire
            // the new gun.
            var input = new FireAimInput(FireAimMode.Marksman, what == "busy", what == "swap" && now > 0.6f ? other : gun, kind == "rifle" ? WeaponCategory.Rifle : WeaponCategory.Marksman,
                Automatic: false, down, frame == 0, Up: now >= upFrom, Loading: false, Empty: false, 0f, now);
            var fire = trigger.Step(input);
            if (fire.Held) (all, early) = (all + 1, early + (down ? 1 : 0));
            // After a swap the aim may last until 0.9 seconds, then it has to be gone although the
            // finger is still down. What Aim says after the lift is left open, hence the last
            // condition.
            Assert.Equal(kind == "marksman" && what != "busy" && down && !(what == "swap" && now > 0.9f), fire.Aim && down);
        }

        Assert.Equal((held, whileDown), (all, early));
    }

    /// <summary>The same touch closes the wheel.</summary>
    [Fact]
    public void The_fire_button_of_a_marksman_aims_also_when_the_wheel_was_open()
    {
        // The touch that closes an open wheel could be used up by that. Here it has to aim as
        // well, and its lift has to fire.
        Hold("", TouchTable.Simple, leftHanded: false);
        Options.TouchFireMode.Set(FireMode.Manual);
        TrickYard.Enter();
        Player.AddWeapon(EnemyLoadout.W("Longreach"), equip: true);
        Loop.StepFor(1.5f);
        var mag = Player.Current!.Mag;
        Touch(TouchKey.Gadget, 0.05f);
        Assert.True(Player.input!.Gadgets.Spread);
        var finger = TouchScreen.Land(Glass.ButtonRectPx(TouchKey.Fire)!.Value.Center);
        Loop.StepFor(1f);
        // After a second the wheel is shut, the sight is fully up and no round is gone, so the
        // button is waiting for the lift.
        Assert.Equal((false, 1f, mag), (Player.input.Gadgets.Spread, Player.AdsBlend, Player.Current.Mag));
        TouchScreen.Lift(finger);
        Loop.StepFor(0.3f);
        Assert.Equal(mag - 1, Player.Current.Mag);
    }

    [Fact]
    public void The_thumb_that_aims_a_rifle_keeps_it_from_firing_by_itself()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        Options.TouchFireMode.Set(FireMode.Auto);
        TrickYard.Enter();
        var rifle = Take("MG_Thermal_Nightweir");
        // Disabled, so that the enemy stays where he is and doesn't fight back.
        TrickYard.Meet(EnemyRole.Standard, 15f).Enabled = false;
        // It may land while the rifle is still on its way up.
        Player.Equip(Player.CurrentSlot, force: true);
        var finger = TouchScreen.Land(Glass.ButtonRectPx(TouchKey.Fire)!.Value.Center);
        Loop.StepFor(2f);
        // The rifle is scoped and on its target, which is when auto fire would shoot. The full
        // magazine shows that the resting thumb holds it back.
        Assert.Equal((true, true, rifle.MagSize), (Player.IsScoped, AutoFire.Red, rifle.Mag));
        TouchScreen.Lift(finger);
        Loop.StepFor(0.1f);
        // Just one round is gone: the lift fires, and auto fire doesn't add any within the tenth
        // of a second.
        Assert.Equal(rifle.MagSize - 1, rifle.Mag);
    }

    [Fact]
    public void A_gun_without_a_sight_fires_by_itself_at_whoever_is_far_once_the_button_that_asks_for_it_is_tapped()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        Options.TouchFireMode.Set(FireMode.Auto);
        TrickYard.Enter();
        var minigun = Take("MG_Minigun_Panefall");
        TrickYard.Meet(EnemyRole.Standard, 25f).Enabled = false;
        Loop.StepFor(2f);
        // At this distance the gun waits and AimToFire says why. The full magazine is checked
        // first, so that the shots further down are owed to the tap.
        Assert.Equal((true, minigun.MagSize), (AutoFire.AimToFire, minigun.Mag));
        Touch(TouchKey.Ads, 0.05f);
        Loop.StepFor(2f);
        Assert.True(minigun.Mag < minigun.MagSize);
    }

    /// <summary>Barrels that turn hold him back until he taps it again.</summary>
    [Theory]
    [InlineData("MG_Minigun_Panefall", true)]
    [InlineData("MG_Magnum_Redline",   false)]
    public void The_button_to_aim_glows_while_nothing_else_shows_that_it_is_on(string gun, bool glows)
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        TrickYard.Enter();
        Take(gun);
        // The first tap switches the aim on and the second off. The halo must follow for the
        // minigun and stay dark both times for the other gun, whose raised sight is sign enough.
        foreach (var on in (ReadOnlySpan<bool>)[true, false])
        {
            Touch(TouchKey.Ads, 0.05f);
            Loop.StepFor(0.1f);
            Assert.Equal(on && glows, Scenes.FindObject("Ads")!.Transform.Find("Halo")!.Object.ActiveSelf);
        }
    }

    /// <summary>Nobody aims behind a shield, so its button can't help with somebody who is too far away.</summary>
    /// <summary>With these in the hands, the button that fires has another name.</summary>
    [Theory]
    [InlineData(TouchKey.Claymore, "equip.Claymores")]
    [InlineData(TouchKey.C4,       "equip.C4")]
    [InlineData(TouchKey.Sentry,   "support.Sentry")]
    public void What_one_is_told_to_press_stands_on_the_button_by_then(TouchKey key, string gear)
    {
        Profile.AddXP(Profile.XpForRank(96));
        Hold("", TouchTable.Classic, leftHanded: false);
        TrickYard.Enter();
        Gear.AddClaymores(1);
        Gear.AddC4(1);
        Gear.AddSentries(1);
        Loop.StepFor(0.1f);
        // Takes the gear in hand, and the Fire button gets the word for what it does now.
        Touch(key, 0.05f);
        Loop.StepFor(0.5f);
        var button = Scenes.FindObject("Fire")!.Transform.Find("Label")!.Object.Get<LocText>()!.Text;
        // If the label were still the usual one, the texts below would be compared with the wrong
        // word.
        Assert.NotEqual("FIRE", button);
        foreach (var language in Loc.Codes)
        {
            Loc.Choice = language;
            // The name after "equip." is that of the EquipmentKind, so "equip.C4" gives C4. The
            // sentry is sold at a SupportStation and needs its own way.
            IMenuOffer offer = gear == "support.Sentry" ? new SceneObject("Offer").Add<SupportStation>(static offer => offer.kind = SupportKind.Sentry)
                : new SceneObject("Offer").Add<EquipmentStation>(offer => offer.kind = Enum.Parse<EquipmentKind>(gear["equip.".Length..]));
            var said = Loc.T(offer.MenuDescription);
            Assert.Contains(Loc.T(button), said, StringComparison.Ordinal);
            // No sentence may go on in small letters after a full stop, as happens when a
            // translated word is put at its beginning.
            Assert.DoesNotMatch(@"\. \p{Ll}", said);
            // The second step of the card in the archive tells the same thing, so it has to use
            // the same word. Single also fails when the card is missing or there twice.
            Assert.Contains(Loc.T(button), Loc.T(BriefingLedger.Archive().Single(card => card.info.id == gear).steps[1].Text), StringComparison.Ordinal);
        }
    }

    /// <summary>
    /// The target is too far, so AimToFire is on, the state in which Ads would glow for a gun.
    /// Behind a shield that button does something else, and the halo must stay off.
    /// </summary>
    [Fact]
    public void The_button_that_raises_a_shield_never_asks_to_aim()
    {
        Hold("", TouchTable.Clean, leftHanded: false);
        Options.TouchFireMode.Set(FireMode.Auto);
        TrickYard.Enter();
        Gear.OwnerTakeShield();
        TrickYard.Meet(EnemyRole.Standard, 25f).Enabled = false;
        Loop.StepFor(2f);
        Assert.True(AutoFire.AimToFire);
        Assert.False(Scenes.FindObject("Ads")!.Transform.Find("Halo")!.Object.ActiveSelf);
    }

    [Theory]
    [InlineData(TouchTable.Simple,  false)]
    [InlineData(TouchTable.Classic, true)]
    public void A_shield_is_sold_for_blows_only_to_whoever_has_a_button_for_them(TouchTable layout, bool strikes)
    {
        Hold("", layout, leftHanded: false);
        TrickYard.Enter();
        Gear.OwnerTakeShield();
        Loop.StepFor(0.3f);
        var said = new SceneObject("Offer").Add<SupportStation>(static offer => offer.kind = SupportKind.RiotShield).MenuDescription;
        // Button and text are compared together: the offer may promise a melee blow only in an
        // arrangement that has the button for it.
        Assert.Equal((strikes, strikes), (Glass.ButtonRectPx(TouchKey.Melee) is not null, said.Contains("melee", StringComparison.Ordinal)));
        Loc.Choice = "de";
        // English words left in the German text would mean that this variant of the description
        // has no full translation.
        Assert.DoesNotContain("primary slot", Loc.T(said), StringComparison.Ordinal);
    }

    /// <summary>
    /// The button depends on what is left. It selects the explosive bolts while there are some and
    /// goes as soon as RewardAltLeft is 0, though the crossbow is still in the hands.
    /// </summary>
    [Fact]
    public void Bolts_that_burst_have_a_button_while_there_are_any()
    {
        Hold("", TouchTable.Simple, leftHanded: false);
        TrickYard.Enter();
        var bow = Take("MG_Crossbow_Dustline");
        Touch(TouchKey.Launcher, 0.05f);
        Assert.True(Player.RewardExplosiveSelected);
        bow.RewardAltLeft = 0;
        Loop.StepFor(0.1f);
        Assert.Null(Glass.ButtonRectPx(TouchKey.Launcher));
    }

    /// <summary>Who leads whom is decided elsewhere.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_guest_gives_orders_by_touch(bool isSimple)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        // The settings go in as an argument, so that Match can apply them as part of its own
        // set-up, before the test goes on.
        using var partner = Coop.Match("Zirodidez", () =>
        {
            GameSettings.SetCinematics(GameSettings.CinematicsOff);
            FireModeChoice.MarkAsked();
            Hold("", isSimple ? TouchTable.Simple : TouchTable.Classic, leftHanded: false);
        });
        Coop.Uncover(partner);
        Partner.Play(1f);
        // The simple arrangement has no button for it.
        Press(isSimple ? "SquadStrip" : "");
        Press("DEFEND");
        Partner.Play(0.3f);
        // Asked outside the partner's calls, about the second player's companion. So the order has
        // to have travelled from the guest to this side.
        Assert.Equal(CompanionCommand.DefendHere, CompanionAI.For(GameSession.I!.players[1])!.StandingOrder);

        void Press(string name)
        {
            // The search and the touch both run inside partner.Get, so that Glass and the scene
            // are the guest's. An empty name means the Cmd button, which has no fixed rect to look
            // up by name.
            var finger = partner.Get(() => TouchScreen.Land(name.Length == 0 ? Glass.ButtonRectPx(TouchKey.Cmd)!.Value.Center : Middle(name)));
            Partner.Play(0.05f);
            partner.Do(() => TouchScreen.Lift(finger));
            Partner.Play(0.15f);
        }

        static Vector2 Middle(string name)
        {
            var rect = Scenes.FindAll<UiRect>().Single(rect => rect.Object.Name == name);
            return rect.ToScreen(rect.Size * 0.5f);
        }
    }

    /// <summary>
    /// Sets all that a test needs to play by touch. It is called before the scene loads where the
    /// scene should start this way, but it also works in a running match.
    /// </summary>
    private static void Hold(string device, TouchTable layout, bool leftHanded)
    {
        // A laptop keeps the profile that the test began with. Any other name has to be among the
        // simulated devices, or the lookup throws.
        if (device != "laptop") Device.Profile = DeviceProfile.Simulated[device];
        // Both options are written each time, so nothing remains of an earlier choice. Classic is
        // what is left when both are off.
        Options.TouchSimple.Set(layout == TouchTable.Simple);
        Options.TouchClean.Set(layout == TouchTable.Clean);
        Options.TouchLeftHanded.Set(leftHanded);
        // On a laptop, somebody has to touch the glass before there is anything on it.
        Thumbs.Tap(Vector2.One);
    }

    /// <summary>
    /// Gives the player a gun from the map rewards by the name of its asset and waits until it is
    /// up. The return value is whatever he holds then, which is the new gun because of equip.
    /// </summary>
    private static WeaponInstance Take(string gun)
    {
        Player.AddWeapon(Array.Find(GameAssets.I!.mapRewardWeapons, one => one.Name == gun), equip: true);
        Loop.StepFor(1.5f);
        return Player.Current!;
    }

    /// <summary>
    /// Also serves as a check that the button is there, as a missing one fails with its name. The
    /// length decides what is meant: tests use about 0.05 seconds for a tap and 0.5 for a hold.
    /// </summary>
    private static void Touch(TouchKey key, float seconds)
    {
        var place = Glass.ButtonRectPx(key);
        Assert.True(place is not null, $"There is no button for {key}.");
        var finger = TouchScreen.Land(place.Value.Center);
        Loop.StepFor(seconds);
        TouchScreen.Lift(finger);
        // The lift is seen only in a later frame, so a caller may read its effect right after the
        // return.
        Loop.StepFor(0.05f);
    }

    /// <summary>
    /// For things that aren't a TouchKey, such as menu rows and words. The middle is turned from
    /// the rect's own units into pixels, so it works at any scale.
    /// </summary>
    private static void Tap(UiRect rect)
    {
        var finger = TouchScreen.Land(rect.ToScreen(rect.Size * 0.5f));
        Loop.StepFor(0.05f);
        TouchScreen.Lift(finger);
        Loop.StepFor(0.05f);
    }

    /// <summary>
    /// Tries four sides, since a shelf may have its back to a wall. A side counts only when there
    /// is ground to walk on near it and the player, set there facing the shelf, focuses on this one
    /// and not on a neighbour.
    /// </summary>
    private static void StandBefore(Armory shelf)
    {
        foreach (var angle in (float[])[0f, 90f, 180f, 270f])
        {
            if (!Navigation.Sample(shelf.Transform.Position + Look.Yaw(angle).Forward() * 1.6f, 1f, out var spot)) continue;
            Player.motor!.Teleport(spot, Look.YawOf(shelf.Transform.Position - spot));
            Loop.StepFor(0.2f);
            if (Player.FocusedInteractable == shelf) return;
        }

        Assert.Fail("No way to the shelf.");
    }

    /// <summary>Goes through the rows of the open shop until something costs money, and leaves.</summary>
    private static string Buy()
    {
        var menu = Player.Object.Get<ArmoryMenu>();
        if (menu is not { IsOpen: true }) return "shut";
        Player.wallet!.SetMoney(9_000);
        // Money that differs from 9000 is the sign of a purchase. The limit of 12 taps ends the
        // search when no row sells anything.
        for (var i = 0; i < 12 && menu.IsOpen && Player.wallet.Money == 9_000; i++)
        {
            // Collected again before each tap, because a tap may change the rows, for example by
            // opening another page. The remainder starts over at the top when the list is shorter
            // than the count.
            var rows = new List<UiSelectable>();
            menu.Object.GetInChildren(rows);
            Tap(rows[i % rows.Count].Object.Get<UiRect>()!);
            Loop.StepFor(0.3f);
        }

        if (Player.wallet.Money == 9_000) return "nothing";
        menu.Close();
        Loop.StepFor(0.3f);
        return "buys";
    }

    /// <summary>
    /// Called every tenth of a second. Until the wave is active it does what the coach's word says;
    /// from then on a ScriptedPlayer does the thinking.
    /// </summary>
    private static void Obey(Thumbs thumbs)
    {
        if (WaveDirector.I!.Phase == WavePhase.Active)
        {
            if (thumbs.Mind is not null) return;
            var mind = Player.Object.Add<ScriptedPlayer>();
            // The mind would otherwise feed the player's input directly. Taken off that list and
            // given to Thumbs, it can act only through fingers on the glass.
            Player.input!.extraSources.Remove(mind);
            thumbs.Mind = mind;
            return;
        }

        // Any other word means no wish, so the thumbs rest.
        thumbs.Wants = TutorialCoach.I!.Word switch
        {
            "MOVE" => new InputFrame { move = Vector2.UnitY },
            "LOOK" => new InputFrame { lookDegrees = new Vector2(4f, 0f) },
            _ => default,
        };
    }
}
