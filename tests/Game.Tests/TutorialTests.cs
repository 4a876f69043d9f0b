/*
 * Checks the tutorial by playing it: a test sets the state that it needs (lesson state, device,
 * squad), calls Enter to load the scene, steps the game loop by hand and reads what TutorialCoach
 * shows. Input is fed as keys, pad sticks or fingers, while waves, money, damage and places are
 * set directly to reach a moment quickly. The full run of the lesson collects words in _words, and
 * Answer, Shop, Push and Fight respond to them like an obedient player; other tests borrow Fight
 * to bring him before an enemy. The last three tests load no scene and give TutorialRules plain
 * values.
 */
namespace Quellor.Game.Tests;

/// <summary>The first lesson: whom it is for, and that anybody can follow it.</summary>
public sealed class TutorialTests : GameTest
{
    /// <summary>
    /// A fixed spot in the street, used where a test needs a known place for a hound or for the
    /// player.
    /// </summary>
    private static readonly Vector3 Yard = PortStreet.Place;

    /// <summary>
    /// The words seen so far, in order. xUnit makes a new instance for each test case, so it starts
    /// empty. Fight reads it as its memory of how far the lesson has come, so a test that doesn't
    /// fill it gets a Fight that just places the player.
    /// </summary>
    private readonly List<string> _words = [];
    /// <summary>
    /// Null means keyboard and mouse. Answer, Shop and Push choose their input by it, so it has to
    /// be set before the first word is answered.
    /// </summary>
    private Gamepad? _pad;

    /// <summary>
    /// Looked up at each use and not kept, because Enter loads the scene and one test calls it
    /// twice. It can be used once a scene with a player is loaded.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Plays the whole lesson by keyboard and by pad, then enters the scene a second time to see
    /// that a finished lesson neither runs nor holds the break.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_player_is_led_from_move_to_ready_once(bool pad)
    {
        TutorialState.State = TutState.Pending;
        if (pad) _pad = Gamepad.Connect("Pad");
        // The radio is started and its source fetched before the scene loads. The same source is
        // read after Enter, so the test relies on it outliving the load.
        RadioVoice.Boot();
        var radio = Scenes.FindObject("[RadioVoice]")!.Get<SoundSource>()!;
        HashSet<SoundClip?> heard = [];
        Enter();
        var director = WaveDirector.I!;
        // The limit is 3,000 steps of 0.05 s, 150 s of play besides the time that Answer spends. A
        // lesson that gets stuck therefore ends in a failed assertion and not in an endless loop.
        for (var i = 0; i < 3_000 && TutorialState.State == TutState.Pending; i++)
        {
            Loop.Step(0.05f);
            // Fight puts him right before enemies, so he is healed at each step; otherwise their
            // damage would add up over the run.
            Player.health!.Heal(1_000f);
            heard.Add(radio.Clip);
            var word = TutorialCoach.I!.Word;
            // A word that stays on the chip is answered once. Empty moments aren't noted, so MOVE,
            // nothing, MOVE counts as one MOVE; a word that returns after a different one is noted
            // and answered again.
            if (word.Length > 0 && _words.LastOrDefault() != word)
            {
                _words.Add(word);
                Answer(word);
            }

            // Nobody comes near, so he goes to them.
            if (director.Phase == WavePhase.Active && i % 20 == 0) Fight(word);
        }

        // Distinct keeps the order of first appearance, so this checks the order of the lesson but
        // lets a word come back later.
        Assert.Equal(["MOVE", "LOOK", "FIRE", "CASH", "AIM", "RELOAD", "ARMORY", "READY"], _words.Distinct());
        Assert.Equal((TutState.Done, 2), (TutorialState.State, director.CurrentWave));
        // The clip is sampled once per turn of the loop above, so the line about ammunition must
        // have been on the radio at one of these moments.
        Assert.Contains(RadioLineRules.Clip(RadioLine.WatchYourAmmo), heard);
        Assert.Empty(Errors);

        // The state is now Done and is left so: the same scene must come up without the lesson.
        Enter();
        Loop.StepFor(1f);
        Assert.False(TutorialCoach.CoreRunning);
        Assert.False(WaveDirector.I!.BreakHeld);
    }

    /// <summary>
    /// A replay asked for from the help page, just after hosting, must end in a solo session with
    /// the lesson running, not in the room that is being closed.
    /// </summary>
    [Fact]
    public void Who_repeats_the_lesson_right_after_a_room_waits_until_that_is_closed()
    {
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        Assert.True(NetSession.Ensure().HostLan(0));
        Loop.StepFor(0.2f);
        SettingsMenu.Open(section: "HELP");
        // No step of the loop lies between these two calls, so the replay is requested before the
        // game has had a frame to act on the end of the room. A step in between would no longer
        // test the waiting.
        NetSession.I!.EndLobby();
        TutorialState.StartReplay();
        Loop.StepFor(4f);
        Assert.Equal(("Zirodidez", SessionKind.Solo, true), (Scenes.Active.Name, NetSession.I.Kind, TutorialCoach.CoreRunning));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_wants_no_lesson_refuses_it_in_the_pause_menu()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        Loop.StepFor(1f);
        // The lesson must be holding the break here, or the false at the end would prove nothing
        // about the refusal.
        Assert.True(WaveDirector.I!.BreakHeld);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.3f);
        var menu = Scenes.FindFirst<PauseMenu>()!;
        menu.Select(PauseMenu.Choice.SkipTutorial);
        // Shows that the entry really took the selection; Enter would otherwise press whatever
        // else is selected.
        Assert.Equal(PauseMenu.Choice.SkipTutorial, menu.CurrentChoice);
        Press("key/enter");
        Loop.StepFor(0.5f);
        Assert.Equal((TutState.Skipped, false, false), (TutorialState.State, GameSession.I.IsPaused, WaveDirector.I.BreakHeld));
        Assert.Equal("", TutorialCoach.I!.Word);
    }

    [Fact]
    public void The_lesson_calls_no_stick_what_the_pad_calls_a_shoulder_button()
    {
        TutorialState.State = TutState.Pending;
        var pad = Gamepad.Connect("Switch Pro Controller");
        Enter();
        // The trigger is pulled and let go so that the pad has given some input before the chip is
        // read, which is expected to name a stick and not a key.
        pad.Feed("leftTrigger", 1f);
        pad.Feed("leftTrigger", 0f);
        Loop.StepFor(1.5f);
        Assert.Equal("MOVE", TutorialCoach.I!.Word);
        var key = Scenes.FindObject("TutorialCoach")!.Transform.Find("Chip/Key/Key")!.Object.Get<UiText>()!;
        // On this pad the shoulder button is labelled L. The stick must therefore be written out,
        // since a short L on the chip would send the player to the wrong control.
        Assert.Equal(("L", "LEFT STICK"), (GameSettings.PadLabel("pad/leftShoulder"), key.Text));
    }

    /// <summary>
    /// The chip fades for a toast, but its lesson step stays open: the word is MOVE before and
    /// after, and just the alpha goes from 1 to 0 and back.
    /// </summary>
    [Fact]
    public void A_chip_makes_room_for_news_and_comes_back()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        Loop.StepFor(1.5f);
        var shown = Scenes.FindObject("TutorialCoach")!.Get<CanvasGroup>()!;
        Assert.Equal(("MOVE", 1f), (TutorialCoach.I!.Word, shown.Alpha));
        Player.ShowToast("FINAL PUSH  NORTH");
        // After 0.6 s the chip must be gone, and 4 s later it must be back in full, so a change to
        // the length of toasts or fades can break this test.
        Loop.StepFor(0.6f);
        Assert.Equal(0f, shown.Alpha);
        Loop.StepFor(4f);
        Assert.Equal(("MOVE", 1f), (TutorialCoach.I.Word, shown.Alpha));
    }

    [Fact]
    public void With_a_dog_upon_him_nobody_is_told_of_another_key()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        Loop.StepFor(1.5f);
        var shown = Scenes.FindObject("TutorialCoach")!.Get<CanvasGroup>()!;
        // The chip has to be fully visible first; an alpha of 0 later would otherwise also fit a
        // chip that had not appeared yet.
        Assert.Equal(("MOVE", 1f), (TutorialCoach.I!.Word, shown.Alpha));
        // The pin is started directly, without waiting for the hound to attack.
        Player.BeginPin(EnemyPool.Spawn(EnemyRole.Hound, Yard, 180f), HoundAttack.PinWindow);
        Loop.StepFor(0.6f);
        // The pin is checked together with the alpha, so that a pin which had already ended can't
        // pass for a hidden chip.
        Assert.Equal((true, 0f), (Player.DogPinned, shown.Alpha));
    }

    [Fact]
    public void With_a_sentry_in_his_hands_nobody_is_told_of_another_key()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        Loop.StepFor(1.5f);
        var (gear, shown) = (Player.Object.Get<PlayerEquipment>()!, Scenes.FindObject("TutorialCoach")!.Get<CanvasGroup>()!);
        Assert.Equal(("MOVE", 1f), (TutorialCoach.I!.Word, shown.Alpha));
        // He gets the sentry first, for the key that takes it in hand needs one to carry.
        gear.AddSentries(1);
        Press("key/3");
        Loop.StepFor(0.6f);
        Assert.Equal((true, 0f), (gear.IsCarryingSentry, shown.Alpha));
    }

    [Fact]
    public void The_plate_of_a_chip_follows_its_word_into_another_language()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        Loop.StepFor(1.5f);
        Assert.Equal("MOVE", TutorialCoach.I!.Word);
        var chip = Scenes.FindObject("TutorialCoach")!.Transform.Find("Chip")!;
        var (plate, word) = (chip.Object.Get<UiRect>()!, chip.Find("Word")!.Object.Get<UiText>()!);
        // Taken while the word is still English, as the measure for the translated one.
        var room = Beside();
        // The language is changed while the chip is on screen, so the plate has to follow a word
        // that it already shows.
        Loc.Choice = "ru";
        LocText.TranslateAll();
        Loop.StepFor(0.1f);
        Assert.InRange(Beside(), room - 1f, room + 1f);

        // The room to the right of the word: width of the plate, less where the word starts, less
        // the width it wants. With a plate of 200, a start of 60 and a word of 100, 40 remain; if
        // the word grows to 130, the plate must grow to about 230 to keep them.
        float Beside() => plate.Size.X - word.Rect.Position.X - word.PreferredWidth;
    }

    /// <summary>
    /// The lesson holds the break while he looks at the shelf, but not for ever: it is still held
    /// after 5 s, and 90 s later the wave must be running although he has done nothing.
    /// </summary>
    [Fact]
    public void The_second_break_ends_also_for_who_stands_before_the_shelf_and_wonders()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        var director = WaveDirector.I!;
        director.BeginIntermission(2, 20f);
        // Single throws unless exactly one weapons shelf exists, so a second one in the scene
        // would stop this test here.
        var shelf = Interactable.All.OfType<Armory>().Single(static shelf => shelf.kind == ArmoryKind.Weapons);
        // He stands 1.7 m out on the side that the shelf faces and looks back along its forward
        // direction, which brings it into focus.
        Player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
        Loop.StepFor(5f);
        Assert.True(director.BreakHeld && Player.FocusedInteractable is Armory);
        // Steps of 0.1 s keep this long wait cheap.
        Loop.StepFor(90f, 0.1f);
        Assert.Equal(WavePhase.Active, director.Phase);
    }

    /// <param name="goesOn">He closed the game before the open shelf, and goes on with that run.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_buys_a_gun_from_a_bench_has_learnt_to_shop(bool goesOn)
    {
        TutorialState.State = TutState.Pending;
        // Stands for an earlier run that got as far as the shelf: the step is already recorded
        // when the scene loads, and the chip must still say ARMORY below.
        if (goesOn) TutorialState.MarkStep(TutStep.C6Armory, 0f);
        Enter();
        WaveDirector.I!.BeginIntermission(2, 20f);
        Player.wallet!.SetMoney(5_000);
        Loop.StepFor(0.5f);
        Assert.Equal("ARMORY", TutorialCoach.I!.Word);
        // Takes a rack that sells directly, not one that just opens the menu, and that this player
        // may use now; the money is given beforehand.
        var gun = Interactable.All.OfType<WeaponRack>().First(static rack => !rack.menuOnly && rack.CanInteract(Player));
        Player.motor!.Teleport(gun.Transform.Position.Flat() + gun.Transform.Forward * 1.2f, Look.YawOf(-gun.Transform.Forward));
        // Negative pitch looks up in these tests (-85 is the sky), so 25 looks down at the rack.
        Player.motor.SetLook(Player.motor.Yaw, 25f);
        Loop.StepFor(0.2f);
        Press("key/f", 0.8f);
        // Proves that holding the key bought something. Without it, READY could come for another
        // reason.
        Assert.True(Player.wallet.Money < 5_000);
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "READY", 8f));
    }

    /// <summary>
    /// He buys half a second after the wave is completed, before the test waits for the
    /// intermission. That purchase must count for the break that follows.
    /// </summary>
    [Fact]
    public void No_break_waits_for_a_second_purchase_of_who_has_bought_a_gun_right_after_the_last_shot()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        var director = WaveDirector.I!;
        director.StartWave(1);
        director.CompleteWave();
        Player.wallet!.SetMoney(5_000);
        Loop.StepFor(0.5f);
        Assert.Equal(PlayerCombat.PurchaseResult.Sent, Player.TryPurchase(Interactable.All.OfType<WeaponRack>().First(static rack => !rack.menuOnly && rack.CanInteract(Player))));
        Assert.True(TrickYard.Until(() => director.Phase == WavePhase.Intermission, 8f));
        Loop.StepFor(0.5f);
        // The lesson must still be running while the break is free; a lesson that had simply ended
        // would also leave the break free.
        Assert.Equal((true, false), (TutorialCoach.CoreRunning, director.BreakHeld));
    }

    [Fact]
    public void The_word_beside_the_way_to_the_shelf_lies_under_no_button_and_not_on_the_crosshair()
    {
        // The phone layout is chosen before the scene loads, since its touch buttons are what the
        // chip has to avoid.
        Device.Profile = DeviceProfile.SimulatedPhone;
        TutorialState.State = TutState.Pending;
        Enter();
        new SceneObject("Presentation").Add<PresentationManager>();
        WaveDirector.I!.BeginIntermission(2, 20f);
        Loop.StepFor(0.5f);
        var (hud, chip) = (PlayerHud.Local!.Root, Scenes.FindObject("TutorialCoach")!.Transform.Find("Chip")!.Object.Get<UiRect>()!);
        // With no button areas the check below would compare the chip with the crosshair alone and
        // pass too easily.
        Assert.NotEmpty(HudPlacement.KeepOut);
        var middle = 0.5f * hud.Size;
        // A square of 80 units around the middle of the HUD. On a HUD of 1920 by 1080 it runs from
        // (920, 500) to (1000, 580).
        var aim = new HudBox(middle.X - 40f, middle.Y - 40f, middle.X + 40f, middle.Y + 40f);
        // The direction from the yard to the nearest weapons shelf. The loop tries 24 directions,
        // 15 degrees apart, and six more at 4, 8 and 12 degrees to either side of this one: 30
        // views in total.
        var shelf = Look.YawOf(StationKinds.Nearest(StationKind.Weapons, Yard)!.Transform.Position - Yard);
        // All around, and a little beside it, where its mark is near the crosshair.
        foreach (var yaw in Enumerable.Range(0, 24).Select(static step => step * 15f).Concat([shelf - 12f, shelf - 8f, shelf - 4f, shelf + 4f, shelf + 8f, shelf + 12f]))
        {
            Player.motor!.Teleport(Yard, yaw);
            Loop.StepFor(0.5f);
            Assert.Equal("ARMORY", TutorialCoach.I!.Word);
            // Both corners of the chip are converted into the space of the HUD, because the button
            // areas and the crosshair box are compared there.
            var (low, high) = (hud.From(chip, Vector2.Zero), hud.From(chip, chip.Size));
            Assert.DoesNotContain(HudPlacement.KeepOut.Append(aim), taken => taken.Overlaps(new HudBox(low.X, low.Y, high.X, high.Y), 0f));
        }
    }

    /// <summary>Neither the stick nor the side that looks around can be seen before somebody touches it.</summary>
    [Theory]
    [InlineData("", false)]
    [InlineData("small", true)]
    [InlineData("tablet", false)]
    public void On_the_glass_a_thumb_shows_where_one_walks_and_where_one_looks(string device, bool leftHanded)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        Options.TouchLeftHanded.Set(leftHanded);
        TutorialState.State = TutState.Pending;
        Enter();
        Loop.StepFor(1f);
        Assert.Equal("MOVE", TutorialCoach.I!.Word);
        var from = Player.Transform.Position;
        // Up on the glass means forward, and to the right means a turn; these are shares of the
        // screen width.
        Follow(new Vector2(0f, 0.1f));
        Assert.True(Vector3.Distance(from, Player.Transform.Position) > 1f);
        // The thumb must have satisfied the first step, so that the word moves on by itself. It
        // may take up to 25 s.
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "LOOK", 25f));
        var yaw = Player.motor!.Yaw;
        Follow(new Vector2(0.1f, 0f));
        // DeltaAngle takes the short way round, so a turn from 358 to 4 degrees counts as 6 and
        // not as 354.
        Assert.True(Math.Abs(Maths.DeltaAngle(yaw, Player.motor.Yaw)) > 5f);

        // Puts a finger where the coach shows its thumb and drags it. If the picture were drawn
        // away from the real control, he would not move or turn, and the assertions after the call
        // would fail.
        static void Follow(Vector2 way)
        {
            var thumb = Scenes.FindObject("TutorialCoach")!.Transform.Find("Thumb")!.Object.Get<UiImage>()!;
            // Waits until the picture can be seen; its place is read after that.
            Assert.True(TrickYard.Until(() => thumb.Color.A > 0.3f, 5f));
            var finger = TouchScreen.Land(thumb.Rect.ToScreen(thumb.Rect.Size * 0.5f));
            // Gives the game time to notice the landing before the finger moves, so that the drag
            // has a beginning.
            Loop.StepFor(0.05f);
            // Width is used for both directions: 0.1 on a screen 1,000 pixels wide is a drag of
            // 100 pixels, sideways or up.
            TouchScreen.Move(finger, thumb.Rect.ToScreen(thumb.Rect.Size * 0.5f) + way * Screen.Width);
            Loop.StepFor(1f);
            TouchScreen.Lift(finger);
            Loop.StepFor(0.1f);
        }
    }

    /// <param name="inHand">He holds the new one.</param>
    /// <param name="swapKey">What he has given to the swap of weapons, which has no key at first.</param>
    [Theory]
    [InlineData(true,  "")]
    [InlineData(false, "")]
    [InlineData(true,  "key/2")]
    public void Who_has_a_second_gun_is_told_the_key_that_brings_it(bool inHand, string swapKey)
    {
        // Rebind gives null when it accepts the key, so this makes sure that the swap really has
        // the new key before the scene loads.
        if (swapKey.Length > 0) Assert.Null(KeyBindRules.Rebind(Array.Find(GameSettings.Rebindable, static row => row.action == "Swap")!, swapKey));
        Enter();
        Player.AddWeapon(Array.Find(GameAssets.I!.weapons, static gun => PlayerCombat.IsPrimaryWeapon(gun)), equip: inHand);
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "SWAP", 5f));
        var held = Player.Current;
        // Presses whatever key the chip names and doesn't expect a certain one. The test asks
        // whether that key brings the other gun, in each of the three cases.
        Press("key/" + Scenes.FindObject("TutorialCoach")!.Transform.Find("Chip/Key/Key")!.Object.Get<UiText>()!.Text);
        Loop.StepFor(0.5f);
        Assert.NotSame(held, Player.Current);
    }

    /// <summary>The one that he was lent on the ground was no second gun, and the word comes only once.</summary>
    [Fact]
    public void Who_fell_with_an_empty_pistol_is_told_how_to_swap_once_he_has_two_guns()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Enter();
        // A break of 600 s keeps waves out of the way while he falls, gets up and takes the new
        // gun.
        WaveDirector.I!.BeginIntermission(1, 600f);
        Player.Current!.SetAmmo(0, 0);
        // One blow of his full health need not put him down, so it is repeated with 0.6 s in
        // between until he is.
        while (!Player.health!.IsDowned)
        {
            Player.health.ApplyDamage(new DamageInfo { amount = Player.health.max, attackerTeam = Team.Enemies });
            Loop.StepFor(0.6f);
        }

        // Makes sure that he really came through the last stand, the case in which he is lent a
        // gun.
        Assert.True(Player.OnLastStand);
        Player.health.Revive(1f);
        // Leaves 6 s in which the word could come wrongly. As it comes once, a SWAP spent on the
        // lent gun would be missing when he gets his real second one.
        Loop.StepFor(6f);
        Player.AddWeapon(EnemyLoadout.W("Wasp"), equip: true);
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "SWAP", 5f));
    }

    /// <summary>Whoever repeats the lesson may have a pair of guns in place of his pistol.</summary>
    [Fact]
    public void Who_holds_guns_without_a_sight_is_told_to_aim_and_heard_when_he_does()
    {
        TutorialState.State = TutState.Pending;
        // With the shooting step already recorded, the lesson goes on at aiming.
        TutorialState.MarkStep(TutStep.C3Shoot, 0f);
        Enter();
        Player.AddWeapon(Array.Find(GameAssets.I!.mapRewardWeapons, static gun => gun.Name == "MG_Akimbo_Zirodidez"), equip: true);
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(1);
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "AIM", 10f));
        Press("mouse/rightButton", 0.3f);
        // Reads the recorded step and not the chip: the word could vanish for another reason, but
        // the mark shows that his aiming was noticed.
        Assert.True(TutorialRules.Has(TutorialState.Steps, (int)TutStep.C4Aim));
    }

    /// <summary>Many throw their frags in the first wave. Another kind of grenade has another key, and whoever swaps guns by one of these has none for its grenade.</summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "key/e")]
    public void Who_is_told_of_grenades_is_told_the_key_of_one_that_he_has(int frags, string swapKey)
    {
        if (swapKey.Length > 0) Assert.Null(KeyBindRules.Rebind(Array.Find(GameSettings.Rebindable, static row => row.action == "Swap")!, swapKey));
        Enter();
        var gear = Player.Object.Get<PlayerEquipment>()!;
        // The first number is frags, the second gives him one grenade of another kind. In the
        // first case he has that one alone; in the second he has both, but the swap has taken the
        // key E.
        gear.SetStartKit(frags, 1, 0);
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(2);
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "GRENADE", 40f));
        // The chip shows a letter as a capital while key names are in lower case: a G on the chip
        // becomes key/g.
        Press("key/" + Scenes.FindObject("TutorialCoach")!.Transform.Find("Chip/Key/Key")!.Object.Get<UiText>()!.Text.ToLowerInvariant());
        Loop.StepFor(1f);
        // One throw shows that the named key works with what he carries. A key for a kind that he
        // lacks, or one taken by the swap, would leave this at 0.
        Assert.Equal(1, gear.Throws);
    }

    /// <summary>
    /// The hint must go with the wave: it is on the chip when the wave is completed, and 0.1 s
    /// later it must not be.
    /// </summary>
    [Fact]
    public void Nobody_is_told_to_throw_a_grenade_when_the_wave_is_over()
    {
        Enter();
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(2);
        Assert.True(TrickYard.Until(static () => TutorialCoach.I!.Word == "GRENADE", 40f));
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.1f);
        Assert.NotEqual("GRENADE", TutorialCoach.I!.Word);
    }

    /// <param name="isRead">Otherwise another word still had the place when he went there.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_been_at_the_new_shelf_is_not_told_of_it_when_he_closes_it(bool isRead)
    {
        Enter();
        var shelf = Interactable.All.OfType<Armory>().Single(static shelf => shelf.kind == ArmoryKind.Equipment);
        // Makes this shelf new exactly when wave 3 ends, which is when the coach has news of it.
        shelf.opensAfterWave = 3;
        WaveDirector.I!.StartWave(3);
        Player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
        Loop.StepFor(0.3f);
        // A second gun calls for the word SWAP, which then holds the chip when the shelf opens.
        // The news of the shelf is still waiting while he goes there.
        if (!isRead) Player.AddWeapon(Array.Find(GameAssets.I!.weapons, static gun => PlayerCombat.IsPrimaryWeapon(gun)), equip: true);
        Loop.StepFor(0.1f);
        WaveDirector.I.CompleteWave();
        Assert.True(TrickYard.Until(() => TutorialCoach.I!.Word == (isRead ? "ARMORY" : "SWAP"), 1f));
        // Opens the shelf by holding the key; the next line makes sure that it is this shelf and
        // not another.
        Press("key/f", 0.9f);
        Assert.Equal(ArmoryKind.Equipment, Player.Object.Get<ArmoryMenu>()!.OpenKind);
        Press("key/escape");
        // Watches for 5 s after the menu closes, long enough for waiting news to show up if his
        // visit had not settled it.
        for (var i = 0; i < 50; i++)
        {
            Loop.StepFor(0.1f);
            Assert.NotEqual("ARMORY", TutorialCoach.I!.Word);
        }
    }

    [Fact]
    public void Who_sees_a_comrade_fall_is_told_to_help_him_until_another_does()
    {
        // Two comrades are needed: one falls, and the other gets to him while the player does
        // nothing.
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Engineer];
        Enter();
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(1);
        Loop.StepFor(1f);
        // The first on the player's side that is no human, so one of the two comrades.
        var fallen = Combatant.PlayerSide.Find(static one => !one.isHuman)!.Object.Get<Downable>()!;
        fallen.health!.ApplyDamage(new DamageInfo { amount = 10_000f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.2f);
        Assert.Equal("REVIVE", TutorialCoach.I!.Word);
        // The hint has to end as soon as the other one starts to help, not when the fallen one is
        // up again.
        Assert.True(TrickYard.Until(() => fallen.IsHelped, 20f));
        Loop.StepFor(0.1f);
        Assert.Equal("", TutorialCoach.I.Word);
    }

    /// <summary>Once he wants hints again, he isn't sent from the fight to shelves that opened long ago.</summary>
    [Fact]
    public void Who_has_switched_hints_off_gets_none_after_the_lesson()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        // Every armory shelf opens after wave 3, so completing it would be the moment for news of
        // them. Hints are off by then.
        foreach (var shelf in Interactable.All.OfType<Armory>()) shelf.opensAfterWave = 3;
        Player.health!.Invulnerable.Hold(Player);
        Options.HudHints.Set(false);
        WaveDirector.I!.StartWave(3);
        WaveDirector.I.CompleteWave();
        WaveDirector.I.StartWave(4);
        Assert.Empty(Told());
        Options.HudHints.Set(true);
        // With hints on again in wave 4, the sole word may be the one that fits the fight. An
        // ARMORY here would mean that old news had been kept for later.
        Assert.Equal(["GO AND MEET THEM"], Told());

        // Collects the words of 25 s, 250 steps of 0.1 s. He is turned to the sky at each step so
        // that no enemy comes into view, which is what calls for the advice to go out.
        static HashSet<string> Told()
        {
            HashSet<string> words = [];
            for (var i = 0; i < 250; i++)
            {
                Player.motor!.SetLook(0f, -85f);
                Loop.StepFor(0.1f);
                if (TutorialCoach.I!.Word is { Length: > 0 } word) words.Add(word);
            }

            return words;
        }
    }

    [Fact]
    public void The_squad_leaves_a_new_player_the_first_shot_until_he_has_been_down()
    {
        TutorialState.State = TutState.Pending;
        GameSession.SquadInstead = [CompanionKind.Wren];
        Enter();
        WaveDirector.I!.StartWave(1);
        Loop.StepFor(0.2f);
        Assert.True(TutorialCoach.WrenHoldFire);
        // Repeated because one blow of his full health may not be enough. Going down is what must
        // release the comrade's fire.
        while (!Player.health!.IsDowned)
        {
            Player.health.ApplyDamage(new DamageInfo { amount = Player.health.max, attackerTeam = Team.Enemies });
            Loop.StepFor(0.6f);
        }

        Assert.Equal((false, false), (TutorialCoach.WrenHoldFire, GameSession.I!.IsGameOver));
        Player.health.Revive(0.4f);
        Loop.StepFor(0.2f);
        // Being up again must not bring the restraint back.
        Assert.Equal((true, false), (Player.health.IsAlive, TutorialCoach.WrenHoldFire));
    }

    /// <summary>In the lesson, after one in whose wave it never fired, and for whoever needs none any more.</summary>
    [Theory]
    [InlineData(TutState.Pending, 1, "TARGET", "AUTO-FIRE")]
    [InlineData(TutState.Pending, 2, "AUTO-FIRE")]
    [InlineData(TutState.Done, 1, "AUTO-FIRE")]
    public void Whose_gun_fires_by_itself_is_told_so_once(TutState state, int wave, params string[] told)
    {
        // The gun fires by itself with this phone profile, so it has to be set before the scene
        // loads.
        Device.Profile = DeviceProfile.SimulatedPhone;
        TutorialState.State = state;
        Enter();
        WaveDirector.I!.StartWave(wave);
        Assert.True(TrickYard.Until(static () => EnemyAI.Alive.Count > 0, 20f));
        Player.health!.Invulnerable.Hold(Player);
        for (var i = 0; i < 150; i++)
        {
            if (EnemyAI.Alive.Count == 0) break;
            var enemy = EnemyAI.Alive[0];
            // Heals the enemy at each step, so that he outlives the gun and stays there for the
            // words to come.
            enemy.Health!.Heal(1_000f);
            // Six metres before the enemy's face. In the case that expects TARGET the player looks
            // 15 degrees past him until that word has come, and straight at him afterwards.
            var before = enemy.Transform.Position + enemy.Transform.Forward * 6f;
            // He looks past him until he is told whom to aim at.
            Player.motor!.Teleport(before, Look.YawOf(enemy.Transform.Position - before) + (told[0] == "TARGET" && !_words.Contains("TARGET") ? 15f : 0f));
            Loop.StepFor(0.1f);
            if (TutorialCoach.I!.Word is { Length: > 0 } word && _words.LastOrDefault() != word) _words.Add(word);
        }

        // Intersect drops other words and repeats but keeps the order: TARGET, CASH, AUTO-FIRE
        // becomes TARGET, AUTO-FIRE.
        Assert.Equal(told, _words.Intersect(["FIRE", "TARGET", "AUTO-FIRE"]));
        // The comparison above hides repeats, so this counts that AUTO-FIRE was noted a single
        // time.
        Assert.Single(_words, "AUTO-FIRE");
        Assert.Empty(Errors);
    }

    /// <summary>The gun that fires by itself soon kills, and the money for it comes in between.</summary>
    [Fact]
    public void News_that_others_interrupt_are_shown_as_long_as_any()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        TutorialState.State = TutState.Pending;
        Enter();
        WaveDirector.I!.StartWave(1);
        Assert.True(TrickYard.Until(static () => EnemyAI.Alive.Count > 0, 20f));
        Player.health!.Invulnerable.Hold(Player);
        var shown = 0f;
        for (var i = 0; i < 150; i++)
        {
            // First he is placed before the enemy until the gun has been explained, then that
            // enemy is killed in his name so that the word CASH cuts in.
            if (!_words.Contains("AUTO-FIRE")) Fight("");
            else if (!_words.Contains("CASH")) EnemyAI.Alive[0].Health!.ApplyDamage(new DamageInfo { amount = 1_000f, attacker = Player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet });
            Loop.StepFor(0.1f);
            var word = TutorialCoach.I!.Word;
            // Adds up the time in pieces of 0.1 s, whether or not they follow each other: 1.2 s
            // before CASH and 1.2 s after it make 2.4 s, within the range asked for below.
            if (word == "AUTO-FIRE") shown += 0.1f;
            _words.Add(word);
        }

        Assert.Contains("CASH", _words);
        Assert.InRange(shown, 1.8f, 3.2f);
    }

    /// <summary>Many fire at everything before the first enemy comes.</summary>
    [Fact]
    public void Who_has_no_rounds_left_is_told_neither_to_fire_nor_to_reload()
    {
        TutorialState.State = TutState.Pending;
        Enter();
        // Empties both the magazine and the reserve, so there is nothing to fire and nothing to
        // reload with.
        Player.Current!.SetAmmo(0, 0);
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(1);
        Assert.True(TrickYard.Until(static () => EnemyAI.Alive.Count > 0, 20f));
        for (var i = 0; i < 120; i++)
        {
            // For 4 s he faces an enemy, when FIRE would be due. Then one dies by a melee blow in
            // his name, which earns money without a round.
            if (i < 40) Fight("");
            else if (i == 40) EnemyAI.Alive[0].Health!.ApplyDamage(new DamageInfo { amount = 1_000f, attacker = Player.Object, attackerTeam = Team.Players, kind = DamageKind.Melee });
            Loop.StepFor(0.1f);
            _words.Add(TutorialCoach.I!.Word);
        }

        // CASH shows that the coach was speaking during this time; otherwise the absence of the
        // other two words would say little.
        Assert.Contains("CASH", _words);
        Assert.Empty(_words.Intersect(["FIRE", "RELOAD"]));
    }

    /// <summary>Else his squad has the first waves to itself.</summary>
    [Fact]
    public void Who_sees_no_enemy_is_told_to_go_out_until_he_sees_one()
    {
        const string word = "GO AND MEET THEM";
        TutorialState.State = TutState.Pending;
        Enter();
        Player.health!.Invulnerable.Hold(Player);
        var director = WaveDirector.I!;
        // Lets the first wave come by itself, for at most 60 s, instead of starting it.
        for (var i = 0; i < 600 && director.Phase != WavePhase.Active; i++) Loop.StepFor(0.1f);
        Loop.StepFor(3f);
        // Three seconds into the wave is too early for the advice; he must have had a chance to
        // see somebody.
        Assert.NotEqual(word, TutorialCoach.I!.Word);
        // He looks at the sky.
        for (var i = 0; i < 150 && TutorialCoach.I.Word != word; i++)
        {
            Player.motor!.SetLook(0f, -85f);
            Loop.StepFor(0.1f);
        }

        Assert.Equal(word, TutorialCoach.I.Word);
        // _words is empty in this test, so Fight does no harm to the enemy and just turns the
        // player to face him.
        Fight("");
        Loop.StepFor(1.5f);
        Assert.NotEqual(word, TutorialCoach.I.Word);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_refused_the_lesson_or_is_shot_at_is_not_sent_out(bool refused)
    {
        // Both cases share the 20 s of looking at the sky, longer than the 15 s within which the
        // test before this one expects the advice. What keeps it away is the refusal or the shots.
        TutorialState.State = TutState.Pending;
        Enter();
        WaveDirector.I!.StartWave(1);
        if (refused) TutorialCoach.Skip();
        HashSet<string> words = [];
        for (var i = 0; i < 200; i++)
        {
            Player.motor!.SetLook(0f, -85f);
            Player.health!.Heal(1_000f);
            // A light hit at once and then every 5 s, small enough for the healing to make good.
            if (!refused && i % 50 == 0) Player.health.ApplyDamage(new DamageInfo { amount = 5f, attackerTeam = Team.Enemies, kind = DamageKind.Bullet });
            Loop.StepFor(0.1f);
            words.Add(TutorialCoach.I!.Word);
        }

        Assert.DoesNotContain("GO AND MEET THEM", words);
    }

    /// <summary>
    /// The first row is the plain case for a new player. The next ones spoil it: not solo although
    /// he asks, rank 3, another map, wave 3, lesson skipped. The last has everything wrong but
    /// being solo, and is due because he asks, so asking outweighs all of these except company.
    /// </summary>
    [Theory]
    [InlineData(true,  TutState.Pending, 1, true,  1, false, true)]
    [InlineData(false, TutState.Pending, 1, true,  1, true,  false)]
    [InlineData(true,  TutState.Pending, 3, true,  1, false, false)]
    [InlineData(true,  TutState.Pending, 1, false, 1, false, false)]
    [InlineData(true,  TutState.Pending, 1, true,  3, false, false)]
    [InlineData(true,  TutState.Skipped, 1, true,  1, false, false)]
    [InlineData(true,  TutState.Done,    9, false, 7, true,  true)]
    public void The_lesson_is_for_who_is_new_and_alone_or_asks_for_it(bool solo, TutState state, int rank, bool firstMap, int wave, bool asked, bool due) =>
        Assert.Equal(due, TutorialRules.ShouldAutoRun(solo, state, rank, firstMap, wave, asked));

    /// <summary>
    /// With 900 he can just pay for the gun at index 2; index 3 costs the same, and the first wins.
    /// The cheaper ones fall out as a sidearm, not automatic, locked or owned. With 899 none is
    /// left, so the index is -1 and the advice is ammunition, if that is on offer.
    /// </summary>
    [Theory]
    [InlineData(900, true,  TutSuggest.Gun,  2)]
    [InlineData(899, true,  TutSuggest.Ammo, -1)]
    [InlineData(899, false, TutSuggest.None, -1)]
    public void The_cheapest_gun_that_fires_by_itself_is_advised(int money, bool ammo, TutSuggest advice, int gun)
    {
        TutGunOffer[] shelf =
        [
            new(300, unlocked: true,  owned: false, automatic: true,  sidearm: true),
            new(500, unlocked: true,  owned: false, automatic: false, sidearm: false),
            new(900, unlocked: true,  owned: false, automatic: true,  sidearm: false),
            new(900, unlocked: true,  owned: false, automatic: true,  sidearm: false),
            new(100, unlocked: false, owned: false, automatic: true,  sidearm: false),
            new(100, unlocked: true,  owned: true,  automatic: true,  sidearm: false),
        ];
        Assert.Equal((advice, gun), (TutorialRules.Suggest(shelf, money, ammo, out var index), index));
    }

    /// <summary>
    /// The text keeps the furthest step as f and a time for each step, with one decimal. 4.24
    /// becomes 4.2, and -1 becomes 0.0. Recording C2 when f is C3 adds its time but doesn't move f
    /// back. A step that has a time keeps it, so 9 doesn't replace 4.2, and broken pieces such as
    /// =3 and x are dropped.
    /// </summary>
    [Theory]
    [InlineData("",                  TutStep.C1Move,  4.24f, "f=C1;C1=4.2")]
    [InlineData("f=C1;C1=4.2",       TutStep.C2Look,  6f,    "f=C2;C1=4.2;C2=6.0")]
    [InlineData("f=C3;C1=4.2",       TutStep.C2Look,  -1f,   "f=C3;C1=4.2;C2=0.0")]
    [InlineData("f=C1;C1=4.2;=3;x;", TutStep.C1Move,  9f,    "f=C1;C1=4.2")]
    public void It_is_kept_how_far_a_new_player_got_and_how_fast(string before, TutStep step, float seconds, string after) =>
        Assert.Equal(after, TutorialRules.FunnelSet(before, step, seconds));

    /// <summary>
    /// The half second lets the scene settle before a test looks at the coach or the director.
    /// State that must hold from the start of the scene has to be set before this call.
    /// </summary>
    private static void Enter()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
    }

    /// <summary>Does what the chip says, with the device in his hands.</summary>
    private void Answer(string word)
    {
        // A short pause before he reacts. FIRE and CASH have no case below: Fight deals with the
        // first, and the second asks for nothing.
        Loop.StepFor(0.3f);
        switch (word)
        {
            case "MOVE" when _pad is not null: Push("leftStick", Vector2.UnitY); break;
            case "MOVE": Press("key/w", 1f); break;
            case "LOOK" when _pad is not null: Push("rightStick", Vector2.UnitX); break;
            case "LOOK":
                // A mouse movement is a difference and not a position, so it is fed anew before
                // each step: 40 times 60, over 0.8 s.
                for (var i = 0; i < 40; i++)
                {
                    InputDevices.Feed("mouse/delta", new Vector2(60f, 0f));
                    Loop.Step(0.02f);
                }

                break;
            case "AIM": Press(_pad is null ? "mouse/rightButton" : "pad/leftTrigger", 0.6f); break;
            case "RELOAD": Press(_pad is null ? "key/r" : "pad/west"); break;
            case "ARMORY": Shop(); break;
            case "READY": Press(_pad is null ? "key/enter" : "pad/select"); break;
        }
    }

    /// <summary>
    /// Opens the weapons shelf, checks that the selected entry is the one advised, and closes it
    /// without buying. In the full run READY must still follow, so a look at the shelf is enough.
    /// </summary>
    private void Shop()
    {
        var shelf = Interactable.All.OfType<Armory>().Single(static shelf => shelf.kind == ArmoryKind.Weapons);
        Player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
        Loop.StepFor(0.3f);
        Press(_pad is null ? "key/f" : "pad/west", 0.9f);
        Loop.StepFor(0.4f);
        var advised = Player.Object.Get<ArmoryMenu>()!.Advised;
        Assert.NotNull(advised);
        Assert.Equal(advised, UiEvents.Selected!.Transform.Find("Label")!.Object.Get<LocText>()!.Text);
        Press(_pad is null ? "key/escape" : "pad/east");
    }

    /// <summary>He waits until he is told to fire, and fires a magazine nearly empty.</summary>
    private void Fight(string word)
    {
        // Does a different thing at each stage of the lesson, judged by the words told so far. The
        // caller may come between waves or after a kill, when nobody is alive; then there is
        // nothing to do.
        if (EnemyAI.Alive.Count == 0) return;
        var enemy = EnemyAI.Alive[0];
        // Minus forward times -6 is six metres in front of the enemy, where the two can see each
        // other.
        var seen = enemy.Transform.Position - enemy.Transform.Forward * -6f;
        if (!_words.Contains("FIRE"))
        {
            Player.motor!.Teleport(seen, Look.YawOf(enemy.Transform.Position - seen));
            // Sets the pitch to 0 as well, since a test may have left him looking at the sky.
            Player.motor.SetLook(Look.YawOf(enemy.Transform.Position - seen), 0f);
            return;
        }

        // Kills while FIRE is on the chip, and again once RELOAD has been told, so that the wave
        // can end. Between AIM and RELOAD it leaves 2 rounds in the magazine instead, which calls
        // for the reload. No shot is fired: the damage and the rounds are set directly, with the
        // player named as attacker so that the kill is his.
        if (word == "FIRE" || _words.Contains("RELOAD")) enemy.Health!.ApplyDamage(new DamageInfo { amount = 1_000f, attacker = Player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet });
        else if (_words.Contains("AIM")) Player.Current!.SetAmmo(2, Player.Current.Reserve);
    }

    /// <summary>
    /// Holds a stick for 1.5 s and then centres it; left pushed, it would go on moving or turning
    /// him during the following steps. Needs _pad.
    /// </summary>
    private void Push(string stick, Vector2 way)
    {
        _pad!.Feed(stick, way);
        Loop.StepFor(1.5f);
        _pad.Feed(stick, Vector2.Zero);
    }
}
