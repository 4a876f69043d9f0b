/*
 * Drives the buy menu as a player would, with fed keys, pad buttons, mouse moves and taps, and
 * checks what is sold, charged and written on the rows. Open loads the map, sets the money, puts
 * the player before a shelf and opens it; after that a test presses its way through the pages or
 * calls a purchase directly, steps the loop and reads wallet, gun, equipment and texts. Tests that
 * need a pad, a rank or a kind of device mostly set it before Open. The co-op tests do without
 * Open and compare what the guest holds with what the host charges.
 */
namespace Quellor.Game.Tests;

/// <summary>The buy menu, by keys alone, and the rules of what its shelves sell.</summary>
public sealed class ArmoryTests : GameTest
{
    /// <summary>
    /// Looked up anew at each use, as Open loads the scene again and a player kept from before
    /// would belong to the old one. It is null until a scene has a local player.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static ArmoryMenu Menu => Player.Object.Get<ArmoryMenu>()!;

    /// <summary>
    /// Leaves the menu open on the shelf of this kind. A pad must be connected before, if use is
    /// one of its buttons. Single throws unless the map has exactly one shelf of the kind.
    /// </summary>
    private static void Open(ArmoryKind kind, int money, string use = "key/f", bool keepsWaves = false)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // Removed so that no wave comes in between. Tests that call BeginIntermission pass
        // keepsWaves, as they need the director.
        if (!keepsWaves) WaveDirector.I!.Object.DestroyNow();
        Player.wallet!.SetMoney(money);
        var shelf = Interactable.All.OfType<Armory>().Single(shelf => shelf.kind == kind);
        // 1.7 m in front of the shelf and turned back toward it, so that the use key reaches it.
        Player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
        Loop.StepFor(0.3f);
        Press(use, 0.9f);
        Loop.StepFor(0.2f);
        Assert.True(Menu.IsOpen);
    }

    [Theory]
    [InlineData("key/f", "key/s", "key/enter", "key/escape")]
    [InlineData("pad/west", "pad/dpad/down", "pad/south", "pad/east")]
    public void A_gun_is_found_bought_and_fitted_by_keys_or_a_pad_alone(string use, string down, string choose, string back)
    {
        if (use.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Open(ArmoryKind.Weapons, 5_000, use);
        var from = Player.Transform.Position;
        // The fifth row below the first leads to the SMGs: the first choice opens that page, the
        // second buys.
        for (var i = 0; i < 5; i++) Press(down);
        Press(choose);
        Press(choose);
        var gun = Player.Current!;
        Assert.Equal(WeaponCategory.SMG, gun.data.Category);
        Assert.Equal(5_000 - gun.data.price, Player.wallet!.money);
        Assert.True(Vector3.Distance(from, Player.Transform.Position) < 0.01f, "the keys chose and did not walk");

        // Its row now leads to the gunsmith, and the way back is the way in.
        Press(choose);
        // Three pages deep now: two steps back lead to the first page, and the third closes the
        // menu.
        Press(back);
        Press(back);
        Assert.True(Menu.IsOpen);
        Press(back);
        Assert.False(Menu.IsOpen);
        Assert.False(GameSession.I!.IsPaused);
        Loop.StepFor(0.3f, 1f / 60f);
        Assert.False(Player.motor!.IsCrouching, "the button that goes back is no more than that");
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("key/f", "key/s", "key/enter")]
    [InlineData("pad/west", "pad/dpad/down", "pad/south")]
    [InlineData("key/f", null, "mouse/leftButton")]
    public void A_refill_a_rifle_and_a_scope_are_bought_in_the_breath_between_two_waves(string use, string? down, string choose)
    {
        const float glance = 0.5f, next = 0.1f, aim = 0.4f;
        if (use.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Profile.AddXP(100_000_000);
        Open(ArmoryKind.Weapons, 9_000, use);
        // Unscaled, so the count does not depend on the speed of the game. The 1.1 s are what Open
        // spent on the key, 0.9 s and 0.2 s, before this clock was read.
        var (start, holding) = (Clock.UnscaledTime, 1.1f);
        Player.Current!.SetAmmo(3, 0);
        Loop.StepFor(0.3f);
        Choose("REFILL AMMO");
        Assert.True(Player.Current.IsFull);
        Choose("ASSAULT RIFLES");
        Choose("KESTREL AR");
        // The first choice bought the gun, and the same row now opens its gunsmith, where the
        // scope is sold.
        Choose("KESTREL AR");
        Choose("3X COMBAT SCOPE");
        Assert.Equal(("Kestrel", true), (Player.Current.data.Name, Player.Current.Has(Attachment.Scope)));
        // With the mouse, five choices of 0.9 s, the 0.3 s above and the 1.1 s of the key make 5.9
        // s, and the presses come on top.
        Assert.InRange(Clock.UnscaledTime - start + holding, 3f, 10f);

        // Somebody who reads each page before he goes on.
        void Choose(string label)
        {
            Loop.StepFor(glance);
            if (down is null) Point(RowOf(label).Object);
            // Goes down until the row is selected. After 20 presses it gives up, and whatever is
            // selected then gets chosen, so that a check further on fails.
            for (var i = 0; down is not null && i < 20 && UiEvents.Selected != RowOf(label).Object; i++)
            {
                Press(down);
                Loop.StepFor(next);
            }

            if (down is null) Loop.StepFor(aim);
            Press(choose);
        }

        static UiRect RowOf(string label) => Scenes.FindAll<LocText>(includeInactive: false).First(text => text.Object.Name == "Label" && text.Text == label).Transform.Parent!.Object.Get<UiRect>()!;
    }

    [Theory]
    [InlineData("key/f", "key/escape")]
    [InlineData("pad/west", "pad/east")]
    public void Keys_that_are_held_while_the_menu_closes_do_nothing_more(string use, string back)
    {
        if (use.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Open(ArmoryKind.Weapons, 500, use);
        var rounds = Player.Current!.Mag;
        // The keys are fed and not let go, so all three are down at the end. The back key comes
        // last, because it closes the menu while the other two are still held.
        foreach (var key in (ReadOnlySpan<string>)[use, "mouse/leftButton", back])
        {
            InputDevices.Feed(key, 1f);
            Loop.StepFor(0.3f, 1f / 60f);
        }

        Loop.StepFor(1f, 1f / 60f);
        Assert.False(Menu.IsOpen);
        Assert.Equal((rounds, false, false), (Player.Current.Mag, Player.motor!.IsCrouching, Player.motor.IsProne));
    }

    /// <summary>The shelf closes by itself, and the key that bought also says "ready", or throws a grenade.</summary>
    [Theory]
    [InlineData("key/enter", 0.1f)]
    [InlineData("key/e", 0.1f)]
    [InlineData("key/e", 0.6f)]
    public void Calling_for_support_leaves_the_break_as_long_as_it_is_and_grenades_in_the_pouch(string buy, float frame)
    {
        Profile.AddXP(100_000_000);
        Open(ArmoryKind.Support, 50_000, keepsWaves: true);
        WaveDirector.I!.BeginIntermission(5, 40f);
        Loop.StepFor(0.3f);
        // The shelf closes once a call is bought; until then it goes one row down. The limit of 12
        // ends the loop if nothing sells.
        for (var i = 0; i < 12 && Menu.IsOpen; i++)
        {
            Press(buy);
            if (!Menu.IsOpen) break;
            Loop.StepFor(0.3f);
            Press("key/s");
        }

        // Some press twice, and a slow machine may need long for those who were called.
        Loop.Step(frame);
        Press(buy);
        Assert.False(Menu.IsOpen);
        Assert.False(WaveDirector.I.LocalReady || Player.Object.Get<PlayerEquipment>()!.HasPendingRelease);
        // Nor does the key that was to close it pause the game.
        Press("key/escape");
        Assert.False(GameSession.I!.IsPaused);
        // The break began with 40 s. More than 20 left means that no key cut it short; the rest
        // went by while he chose.
        Assert.True(WaveDirector.I.IntermissionSeconds > 20f, $"{WaveDirector.I.IntermissionSeconds}");
    }

    /// <summary>He has put the call on that key, and some press twice.</summary>
    [Fact]
    public void The_key_that_buys_an_air_strike_does_not_call_it_too()
    {
        // Null means that the new key was accepted. From here on key/e both buys in the menu and
        // calls the air strike outside it.
        Assert.Null(KeyBindRules.Rebind(Array.Find(GameSettings.Rebindable, static row => row.action == "AirStrike"), "key/e"));
        Profile.AddXP(100_000_000);
        Open(ArmoryKind.Support, 50_000, keepsWaves: true);
        WaveDirector.I!.BeginIntermission(5, 40f);
        Loop.StepFor(0.3f);
        UiEvents.Select(RowOf("AIR STRIKE").Object);
        Press("key/e");
        Assert.False(Menu.IsOpen);
        Loop.StepFor(0.1f);
        Press("key/e");
        // The second press came 0.1 s after the shelf closed and is swallowed, so the strike is
        // still in hand. Half a second later the same key uses it up.
        Assert.Equal(SupportKind.AirStrike, Player.Object.Get<PlayerEquipment>()!.HeldSupport);
        // Later on it does.
        Loop.StepFor(0.5f);
        Press("key/e");
        Assert.Null(Player.Object.Get<PlayerEquipment>()!.HeldSupport);
    }

    /// <summary>The first click closes the shelf, and the launcher is up before a slow second one.</summary>
    [Fact]
    public void Whoever_buys_the_rocket_launcher_by_a_double_click_has_both_rockets()
    {
        Profile.AddXP(100_000_000);
        Open(ArmoryKind.Equipment, 50_000);
        Loop.StepFor(0.3f);
        RowOf("ROCKET LAUNCHER x2").Object.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        Assert.False(Menu.IsOpen);
        Press("mouse/leftButton", after: 0.6f);
        Assert.Equal(("RocketLauncher", 2), (Player.Current!.data.Name, Player.Object.Get<PlayerEquipment>()!.RocketsLeft));
        // A trigger has clicked nothing, and fires at once.
        Gamepad.Connect("Pad");
        // The pad button closes the pause menu, and 0.25 s later the trigger must fire: two
        // rockets become one. The wait that follows a click does not hold for it.
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.3f);
        Press("pad/east", after: 0.25f);
        Press("pad/rightTrigger");
        Assert.Equal(1, Player.Object.Get<PlayerEquipment>()!.RocketsLeft);
    }

    /// <summary>There it buys.</summary>
    [Fact]
    public void Nobody_at_a_shelf_reads_that_enter_is_for_the_next_wave()
    {
        Profile.AddXP(100_000_000);
        Open(ArmoryKind.Support, 500, keepsWaves: true);
        WaveDirector.I!.BeginIntermission(5, 40f);
        Loop.StepFor(0.3f);
        var hint = Scenes.FindObject("WavePanel")!.Transform.Find("Hint")!.Object;
        Assert.Equal((true, false), (Menu.IsOpen, hint.Active));
        Menu.Close();
        Loop.StepFor(0.1f);
        Assert.True(hint.Active);
    }

    [Fact]
    public void A_purchase_that_cannot_be_paid_costs_nothing_and_leaving_closes_the_menu()
    {
        // 310 pays for one pair of grenades at 300 and leaves 10, so the second press has to fail.
        Open(ArmoryKind.Equipment, 310);
        Player.Object.Get<PlayerEquipment>()!.SetStartKit(0, 0, 0);
        Loop.StepFor(0.3f);
        Press("key/enter");
        Assert.Equal((2, 10), (Player.Object.Get<PlayerEquipment>()!.Frags, Player.wallet!.money));
        Press("key/enter");
        Assert.Equal((2, 10), (Player.Object.Get<PlayerEquipment>()!.Frags, Player.wallet.money));
        // 3.5 m up is out of the shelf's reach. The 0.05 s are three frames, so the menu must
        // notice at once.
        Player.motor!.Teleport(Player.Transform.Position + Vector3.UnitY * 3.5f, 0f);
        Loop.StepFor(0.05f, 1f / 60f);
        Assert.False(Menu.IsOpen);
    }

    /// <summary>A cleared wave, or a challenge.</summary>
    [Fact]
    public void Whoever_is_paid_while_he_buys_gets_all_that_he_presses_for()
    {
        Open(ArmoryKind.Equipment, 700);
        Player.Object.Get<PlayerEquipment>()!.SetStartKit(0, 0, 0);
        Loop.StepFor(0.3f);
        Press("key/enter");
        // Paid between two presses: 700 - 300 + 1,000 - 300 = 1,100. The pay must not make the
        // menu swallow the second press, which would leave two grenades and 1,400.
        Player.wallet!.Add(1_000, new PayReason(PayKind.Other, "CHALLENGE"));
        Press("key/enter");
        Assert.Equal((4, 1_100), (Player.Object.Get<PlayerEquipment>()!.Frags, Player.wallet.money));
    }

    /// <summary>Rounds cost more with each wave, and the next one comes while he chooses.</summary>
    [Fact]
    public void Nobody_pays_more_than_he_reads_as_a_new_wave_comes()
    {
        Open(ArmoryKind.Weapons, 5_000, keepsWaves: true);
        for (var wave = 12; wave < 20; wave += 2)
        {
            Player.Current!.SetAmmo(0, 0);
            Loop.StepFor(0.6f);
            WaveDirector.I!.BeginIntermission(wave, 40f);
            // So soon after the new wave the row may still show the old price. Whatever it shows
            // is what must be charged.
            Loop.StepFor(0.03f);
            var (said, before) = (RowOf("REFILL AMMO").Transform.Find("Right")!.Object.Get<LocText>()!.Text, Player.wallet!.money);
            Press("key/enter");
            Assert.Equal(said, MenuText.Money(before - Player.wallet.money));
        }
    }

    [Fact]
    public void A_mouse_buys_what_it_clicks_and_goes_back()
    {
        Open(ArmoryKind.Equipment, 1_000);
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.SetStartKit(0, 0, 0);
        Loop.StepFor(0.3f);
        // Row1 sells flashbangs in pairs at 400: 1,000, then 600, then 200.
        Click("Row1");
        Assert.Equal((0, 2, 600), (gear.Frags, gear.Flashbangs, Player.wallet!.money));
        // Waiting 0.5 s after the press ends the double click, so the next press counts as a new
        // one.
        Press("mouse/leftButton", after: 0.5f);
        Assert.True(gear.Flashbangs == 2, "the second half of a double click buys nothing");
        Press("mouse/leftButton");
        Assert.Equal((4, 200), (gear.Flashbangs, Player.wallet.money));
        Click("Hint_BACK");
        Assert.False(Menu.IsOpen);

        static void Click(string name)
        {
            Point(Menu.Transform.Find("Canvas")!.FindDeep(name)!.Object);
            Press("mouse/leftButton");
        }
    }

    [Theory]
    [InlineData("mouse/leftButton")]
    [InlineData("key/e")]
    public void A_mouse_that_moves_on_a_row_of_another_page_chooses_it(string choose)
    {
        Open(ArmoryKind.Weapons, 9_000);
        Point(RowOf("HANDGUNS").Object);
        Press(choose, after: 0.5f);
        // The page has changed below a pointer that stood still. The row under it is not selected
        // until the mouse moves, by 5 units here.
        MoveOnRow();
        // Not in its middle, which would lie between two rows of the page before.
        var first = Part("Row0");
        Mouse.FeedMove(first.ToScreen(first.Size * new Vector2(0.5f, 0.25f)), new Vector2(0f, 50f));
        Loop.StepFor(0.05f);
        Assert.Equal(first.Object, UiEvents.Selected);
        Press("key/escape", after: 0.5f);
        MoveOnRow();

        static void MoveOnRow()
        {
            var row = UiEvents.Hit(Mouse.Position)!.GetInParents<UiButton>()!.Object;
            Assert.NotEqual(row, UiEvents.Selected);
            Mouse.FeedMove(Mouse.Position + new Vector2(5f, 0f), new Vector2(5f, 0f));
            Loop.StepFor(0.05f);
            Assert.Equal(row, UiEvents.Selected);
        }
    }

    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.25f)]
    public void A_double_click_on_a_heading_buys_nothing_behind_it(float between)
    {
        Open(ArmoryKind.Weapons, 9_000);
        var heading = Scenes.FindAll<LocText>(includeInactive: false).First(static text => text.Text == "HANDGUNS").Transform.Parent!.Object;
        Point(heading);
        Press("mouse/leftButton", after: between);
        // The second click falls on the page that the first one opened, over a row that sells. It
        // comes 0.05 s or 0.25 s later, by the table.
        Press("mouse/leftButton", after: 0.6f);
        Assert.Equal(9_000, Player.wallet!.money);
        Press("mouse/leftButton", after: 0.3f);
        Assert.True(Player.wallet.money < 9_000, "who has looked at the page is taken at his word");
    }

    [Fact]
    public void The_price_beside_the_perks_is_one_that_a_new_player_finds_behind_it()
    {
        Open(ArmoryKind.Support, 5_000);
        var perks = Scenes.FindAll<LocText>(includeInactive: false).Single(static text => text.Object.Name == "Label" && text.Text == "PERKS").Transform.Parent!.Object;
        var promised = perks.Transform.Find("Gist")!.Object.Get<LocText>()!.Text;
        Click(perks, after: 0.5f);
        // The promised text is the word FROM and a price, and one of the rows behind must show
        // that very price.
        Assert.Contains(Scenes.FindAll<LocText>(includeInactive: false), text => text.Object.Name == "Right" && $"FROM {text.Text}" == promised);
    }

    /// <summary>A tap of the same button of a pad changes guns.</summary>
    [Theory]
    [InlineData("key/f", "TOGGLE [5]")]
    [InlineData("pad/west", "HOLD [Y]")]
    public void A_launcher_says_how_it_is_brought_up(string use, string how)
    {
        if (use.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Profile.AddXP(Profile.XpForRank(60));
        Open(ArmoryKind.Weapons, 5_000, use);
        var rifle = EnemyLoadout.W("Kestrel")!;
        Player.AddWeapon(rifle, equip: true);
        foreach (var row in new[] { MenuText.Category(WeaponCategory.Rifle), rifle.displayName })
        {
            Row(row).Click();
            Loop.StepFor(0.3f);
        }

        // Selected, not clicked: this fills the description without buying.
        UiEvents.Select(Row(Attachments.Name(Attachment.Launcher)).Object);
        Loop.StepFor(0.1f);
        Assert.EndsWith(how, Scenes.FindObject("Desc")!.Get<LocText>()!.Text);
        // The pad is put away.
        GameSettings.PromptsOverride = GameSettings.PromptScheme.Keyboard;
        // Nothing is selected anew, so the text must follow the change of prompts by itself.
        Loop.StepFor(0.5f);
        Assert.EndsWith("TOGGLE [5]", Scenes.FindObject("Desc")!.Get<LocText>()!.Text);

        static UiButton Row(string label) => Scenes.FindAll<UiButton>().First(one => string.Equals(one.Object.GetInChildren<LocText>()?.Text, label, StringComparison.OrdinalIgnoreCase));
    }

    [Fact]
    public void A_finger_buys_what_costs_much_with_the_second_tap()
    {
        Profile.AddXP(Profile.XpForRank(60));
        Device.Profile = DeviceProfile.SimulatedPhone;
        Open(ArmoryKind.Support, 50_000);
        var wallet = PlayerCombat.Local!.wallet!;
        var row = RowOf("RIFLE TEAM");
        Assert.True(row.Size.Y * MenuKit.MmPerUnit >= MenuKit.FingerMm - 0.1f);
        Tap(row.ToScreen(row.Size * 0.5f));
        Assert.Equal(50_000, wallet.Money);
        Tap(row.ToScreen(row.Size * 0.5f));
        Assert.True(wallet.Money < 50_000);
    }

    /// <summary>The row of a gun's tier stays under the finger, and sells the next, dearer one.</summary>
    [Fact]
    public void A_third_tap_buys_nothing_more()
    {
        Profile.AddXP(Profile.XpForRank(60));
        Device.Profile = DeviceProfile.SimulatedPhone;
        Open(ArmoryKind.Weapons, 50_000);
        var gun = Player.Current!;
        // Brings the gun to tier 2, so the row offers MK III next.
        gun.Upgrade(0);
        TapRow("HANDGUNS");
        TapRow(gun.data.displayName.ToUpperInvariant());
        TapRow("UPGRADE TO MK III");
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "TAP AGAIN: $2,200");
        // The first tap only asked. This one pays, and the row then offers MK IV in the same
        // place, for which a single tap is again no more than the question.
        TapRow("UPGRADE TO MK III");
        Assert.Equal(3, gun.Tier);
        Loop.StepFor(1f);
        TapRow("UPGRADE TO MK IV");
        Assert.Equal(3, gun.Tier);
    }

    /// <summary>
    /// Takes the first usable button whose first text is the label, in exactly these capitals, and
    /// throws if there is none. The object comes from the current page, so a row has to be looked
    /// up again after a page changes.
    /// </summary>
    private static UiRect RowOf(string label) =>
        Scenes.FindAll<UiButton>().First(one => one.Usable && one.Object.GetInChildren<LocText>()?.Text == label).Object.Get<UiRect>()!;

    private static void TapRow(string label)
    {
        var row = RowOf(label);
        Tap(row.ToScreen(row.Size * 0.5f));
    }

    [Theory]
    [InlineData("")]
    [InlineData("small")]
    [InlineData("tablet")]
    public void A_finger_leaves_by_the_close_button_or_beside_the_panel(string device)
    {
        Device.Profile = DeviceProfile.Simulated[device];
        Open(ArmoryKind.Weapons, 5_000);
        var (panel, close) = (Part("Panel"), Part("CloseX"));
        // The right edge of the button and the left edge of the panel have to lie inside the safe
        // area.
        Assert.True(close.ToScreen(close.Size).X <= Device.SafeArea.Right && panel.ToScreen(Vector2.Zero).X >= Device.SafeArea.X);
        Assert.True(close.Height * MenuKit.MmPerUnit >= MenuKit.FingerMm - 0.1f);
        // Screen Y grows downward, so except on the tablet the description lies above the first
        // row.
        Assert.Equal(device != "tablet", Part("Info").ToScreen(Vector2.Zero).Y < Part("Row0").ToScreen(Vector2.Zero).Y);
        // What there is to know is no way out.
        Tap(Part("Info").ToScreen(new Vector2(8f)));
        Assert.True(Menu.IsOpen);
        Tap(close.ToScreen(close.Size * 0.5f));
        Assert.False(Menu.IsOpen);
        Menu.Open(Interactable.All.OfType<Armory>().First(static shelf => shelf.kind == ArmoryKind.Weapons));
        Loop.StepFor(0.3f);
        Tap(panel.ToScreen(new Vector2(panel.Width + 40f, 20f)));
        Assert.False(Menu.IsOpen);
    }

    [Fact]
    public void Rows_fit_a_screen_that_changes_under_the_open_menu()
    {
        Open(ArmoryKind.Weapons, 5_000);
        var before = Part("Row0").Height;
        // The profile changes while the menu is open, and 0.2 s later the rows must have grown to
        // a finger's size with the panel still on the screen.
        Device.Profile = DeviceProfile.SmallPhone;
        Loop.StepFor(0.2f);
        var (row, panel) = (Part("Row0"), Part("Panel"));
        Assert.True(row.Height > before && row.Height * MenuKit.MmPerUnit >= MenuKit.FingerMm - 0.1f);
        Assert.True(panel.ToScreen(Vector2.Zero).Y >= 0f && panel.ToScreen(panel.Size).Y <= Screen.Height);
    }

    /// <summary>
    /// Finds by name, at whatever depth below the canvas, in the menu of the current player; a
    /// missing name ends in a null reference.
    /// </summary>
    private static UiRect Part(string name) => Menu.Transform.Find("Canvas")!.FindDeep(name)!.Object.Get<UiRect>()!;

    private static void Tap(Vector2 at)
    {
        // 0.1 s of touch is a tap, and the 0.4 s after it let the page change and keep two taps
        // half a second apart.
        var finger = TouchScreen.Land(at);
        Loop.StepFor(0.1f);
        TouchScreen.Lift(finger);
        Loop.StepFor(0.4f);
    }

    [Fact]
    public void A_new_rifle_takes_the_place_of_a_riot_shield()
    {
        Open(ArmoryKind.Weapons, 9_000);
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.OwnerTakeShield();
        Loop.StepFor(0.3f);
        var rack = Interactable.All.OfType<WeaponRack>().First(static rack => rack is { mode: RackMode.Gun, weapon.Name: "Wasp" });
        Assert.Equal("DROPS RIOT SHIELD", rack.GetMenuQuote(Player).note);
        // Sent says that the purchase is under way, not that it is done, hence the wait before the
        // result is read.
        Assert.Equal(PlayerCombat.PurchaseResult.Sent, Player.TryPurchase(rack));
        Loop.StepFor(0.3f);
        Assert.Equal((false, "Wasp"), (gear.HasShield, Player.Current!.data.Name));
    }

    [Fact]
    public void A_refill_speaks_of_both_guns_only_to_those_who_carry_two()
    {
        Open(ArmoryKind.Weapons, 5_000);
        var refill = Interactable.All.OfType<AmmoCrate>().First();
        Assert.Equal(("REFILLS THIS GUN", "REFILLS THIS GUN"), (BuyRules.ShortLine(refill), refill.MenuDescription));
        // A rocket launcher is no second gun here: the wording changes when the Kestrel joins the
        // first.
        Player.Object.Get<PlayerEquipment>()!.OwnerTakeRocketLauncher();
        Assert.Equal(("REFILLS THIS GUN", "REFILLS THIS GUN"), (BuyRules.ShortLine(refill), refill.MenuDescription));
        Player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        Assert.Equal(("REFILLS BOTH GUNS", "REFILLS BOTH GUNS: MAGAZINES AND RESERVE"), (BuyRules.ShortLine(refill), refill.MenuDescription));
    }

    /// <summary>Only strings of shots wander aside, and a slow gun fires none.</summary>
    [Fact]
    public void What_steadies_a_gun_promises_less_sideways_kick_only_where_there_is_some()
    {
        Open(ArmoryKind.Weapons, 5_000);
        List<string> said = [];
        foreach (var gun in GameAssets.I!.weapons)
        {
            Player.AddWeapon(gun, equip: true);
            var (shots, aside) = (new FeelV4Recoil.Burst(), 0f);
            // Ten shots at the gun's own rate. Absolute values are added, since kicks to the left
            // and to the right could cancel each other out.
            for (var shot = 0; shot < 10; shot++) aside += MathF.Abs(FeelV4Recoil.Kick(gun, shots.Next(gun, shot * (double)gun.FireInterval), 1f, 1f, 0f).Horizontal);
            // The pattern takes both attachments together, so Fits applies to either: a bench for
            // a part that does not go on this gun is passed over.
            foreach (var bench in Interactable.All.OfType<AttachmentStation>().Where(bench => bench.fixedAttachment is Attachment.Compensator or Attachment.Foregrip && Attachments.Fits(bench.fixedAttachment, gun)))
            {
                Assert.Equal((gun.Name, aside > 0f), (gun.Name, bench.MenuDescription.Contains("SIDEWAYS", StringComparison.Ordinal)));
                said.Add(bench.MenuDescription);
                said.Add(BuyRules.ShortLine(bench));
            }
        }

        Assert.Contains("-12% CLIMB", said);
        // The lines were collected before the language changes, so they are in the wording that
        // Loc is asked for.
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            Assert.All(said, text => Assert.True(Loc.Knows(text), $"{language}: {text}"));
        }
    }

    /// <summary>What bursts has no bullets whose damage could be counted, and no refill fills it.</summary>
    [Theory]
    [InlineData("MG_GrenadeLauncher_Rimeyard", "210", "180 m", 3)]
    [InlineData("MG_LockOn_Stillcrane", "500", "140 m", 3)]
    [InlineData("MG_Crossbow_Dustline", "160", "120 m", 0)]
    public void A_maps_gun_says_what_it_does_and_what_a_refill_brings(string name, string damage, string range, int some)
    {
        // Results of 51 on each map and a high rank, so that the guns of the maps are open to him.
        // The gold ones are tested further down with 101.
        foreach (var map in MapCatalog.All) Preferences.Set($"zorvik.best.{map.sceneName}", 51);
        Profile.AddXP(Profile.XpForRank(100));
        Open(ArmoryKind.Weapons, 5_000);
        Player.AddWeapon(Array.Find(GameAssets.I!.mapRewardWeapons, one => one.Name == name), equip: true);
        var gun = Player.Current!;
        Assert.Equal((damage, range), (GunStats.Of(gun, 0).Text, GunStats.Of(gun, 1).Text));
        Assert.Equal(name == "MG_LockOn_Stillcrane" ? "Loud" : "Quiet", GunStats.Of(gun, 8).Text);
        Assert.Contains($"  ·  {damage} DMG  ·  ", MenuText.WeaponCard(gun.data));
        // From empty, the total after one purchase is what the refill brought. A zero in the table
        // stands for a full refill, magazine and reserve, as with the crossbow.
        gun.SetAmmo(0, 0);
        var rack = Interactable.All.OfType<WeaponRack>().Single(rack => rack.mode == RackMode.Ammo && rack.weapon == gun.data);
        Assert.Equal(PlayerCombat.PurchaseResult.Sent, Player.TryPurchase(rack));
        Assert.Equal(some > 0 ? some : gun.MagSize + gun.MaxReserve, gun.TotalAmmo);
        Assert.Equal(some > 0 ? $"+{some} RDS" : "REFILLS THIS GUN", rack.MenuDescription);
        Assert.Equal("DOESN'T FIT THIS GUN", Interactable.All.OfType<RoundsCrate>().First().GetMenuQuote(Player).note);
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            Assert.True(Loc.Knows(rack.MenuDescription), language);
        }
    }

    /// <summary>With all upgrades it takes four and a half at a time, and at last only what still fits. The panel above the rows says the same.</summary>
    [Fact]
    public void Every_refill_of_a_launcher_brings_what_its_row_says()
    {
        Open(ArmoryKind.Weapons, 5_000);
        Player.AddWeapon(Array.Find(GameAssets.I!.mapRewardWeapons, static one => one.Name == "MG_GrenadeLauncher_Rimeyard"), equip: true);
        var gun = Player.Current!;
        GunProgress.AddKills(gun.data, RewardGunUpgrades.RefillKills);
        Loop.StepFor(0.1f);
        gun.SetAmmo(0, 0);
        var rack = Interactable.All.OfType<WeaponRack>().Single(rack => rack.mode == RackMode.Ammo && rack.weapon == gun.data);
        RowOf("MAP GUNS").Object.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        Scenes.FindAll<UiButton>().First(static one => one.Usable && one.Object.GetInChildren<LocText>()?.Text.StartsWith("RIMEBREAK GL", StringComparison.Ordinal) == true).Click();
        Loop.StepFor(0.3f);
        UiEvents.Select(RowOf("AMMO").Object);
        Loop.StepFor(0.1f);
        // 4.5 rounds at a time add up to 4.5, 9, 13.5, 18 and 22.5. Whole rounds make that 4, 9,
        // 13 and 18, so 4, 5, 4 and 5 are added; the last time just 3 fit, up to 21.
        foreach (var rounds in (ReadOnlySpan<int>)[4, 5, 4, 5, 3])
        {
            // Read before the purchase, since afterwards the texts speak of the next refill.
            var (said, before) = ((rack.MenuDescription, Part("Desc").Object.Get<LocText>()!.Text), gun.TotalAmmo);
            Assert.Equal(PlayerCombat.PurchaseResult.Sent, Player.TryPurchase(rack));
            Assert.Equal((rounds, ($"+{rounds} RDS", $"+{rounds} RDS")), (gun.TotalAmmo - before, said));
            Loop.StepFor(0.5f);
        }
    }

    [Fact]
    public void Whoever_carries_a_maps_gun_reads_how_many_kills_make_it_better()
    {
        Open(ArmoryKind.Weapons, 5_000);
        var gun = GameAssets.I!.mapRewardWeapons[0];
        Player.AddWeapon(gun, equip: true);
        // 40 kills are short of the step at 100, which the note has to name.
        GunProgress.AddKills(gun, 40);
        RowOf("MAP GUNS").Object.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        UiEvents.Select(Part("Row0").Object);
        Loop.StepFor(0.1f);
        Assert.Equal("40 KILLS  ·  AMMO AT 100", Part("Note").Object.Get<LocText>()!.Text);
    }

    /// <summary>Beside the guns for sale, the player's own stood there as it is sold. Whoever bought the one with more damage had less.</summary>
    [Fact]
    public void The_row_of_the_players_gun_says_what_he_has_made_of_it()
    {
        Profile.AddXP(Profile.XpForRank(30));
        Open(ArmoryKind.Weapons, 5_000);
        Player.AddWeapon(GameAssets.I!.weapons.Single(static gun => gun.Name == "Kestrel"), equip: true);
        RowOf("ASSAULT RIFLES").Object.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        Assert.Equal("AUTO  ·  33 DMG  ·  30 RDS", Gist());
        RowOf("KESTREL AR").Object.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        RowOf("UPGRADE TO MK II").Object.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        Press("key/escape", after: 0.5f);
        // The numbers are taken from the gun itself, so the test holds whatever MK II adds.
        Assert.Equal($"AUTO  ·  {GunStats.Of(Player.Current!, 0).Text} DMG  ·  {Player.Current!.Mag} RDS", Gist());
        Assert.Equal(2, Player.Current.Tier);

        static string Gist() => RowOf("KESTREL AR").Object.Transform.Find("Gist")!.Object.Get<LocText>()!.Text;
    }

    /// <summary>A run that goes on brings the plain one along. Its row above goes once it is given up.</summary>
    [Fact]
    public void The_row_of_a_gold_gun_that_was_just_bought_leads_to_its_gunsmith()
    {
        foreach (var map in MapCatalog.All) Preferences.Set($"zorvik.best.{map.sceneName}", 101);
        Profile.AddXP(Profile.XpForRank(100));
        Open(ArmoryKind.Weapons, 5_000);
        Player.AddWeapon(GameAssets.I!.mapRewardWeapons[0], equip: true);
        RowOf("MAP GUNS").Object.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        Press("key/s");
        // The first Enter takes the gold gun, which costs nothing, and the row of the plain one
        // above goes. The selection must move with the gun, or the second Enter would choose
        // another row.
        Press("key/enter", after: 0.5f);
        Press("key/enter", after: 0.5f);
        Assert.Equal((GameAssets.I.mapRewardWeapons[1].Name, 5_000), (Player.Current!.data.Name, Player.wallet!.money));
    }

    /// <summary>The row of its gold version comes below it.</summary>
    [Fact]
    public void Keys_stay_on_their_gun_when_another_one_is_earned_meanwhile()
    {
        // Nothing reached yet on Zirodidez, so its gun can still be earned while the menu is open.
        foreach (var map in MapCatalog.All) Preferences.Set($"zorvik.best.{map.sceneName}", map.sceneName == "Zirodidez" ? 0 : 51);
        Profile.AddXP(Profile.XpForRank(100));
        Open(ArmoryKind.Weapons, 5_000);
        RowOf("MAP GUNS").Object.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        Press("key/s");
        // A title comes back when the gun is newly earned. That adds a row above the selected one,
        // so the selection must hold to the gun and not to the row's number.
        Assert.NotNull(MapRewardGuns.EarnedNowTitle("Zirodidez", MapRewardRules.SecondaryWave));
        Loop.StepFor(0.5f);
        Press("key/enter", after: 0.5f);
        Assert.Equal(GameAssets.I!.mapRewardWeapons[2].Name, Player.Current!.data.Name);
    }

    [Fact]
    public void A_third_perk_takes_the_place_of_the_oldest()
    {
        Open(ArmoryKind.Support, 9_000);
        Profile.AddXP(2_000_000);
        var net = Player.Object.Get<PlayerNet>()!;
        foreach (var perk in (ReadOnlySpan<Perk>)[Perk.SnapSight, Perk.FleetFoot, Perk.Bandolier])
        {
            var rack = Interactable.All.OfType<PerkStation>().Single(rack => rack.fixedPerk == perk);
            Assert.True(rack.CanInteract(Player));
            net.RequestInteract(rack);
        }

        Assert.Equal([Perk.FleetFoot, Perk.Bandolier], Player.perks!.Held);
        Assert.Equal(9_000 - 1_750 - 2_250 - 2_000, Player.wallet!.money);
        // Bandolier raises the limit to 6, and the labels of the pairs must name it.
        Assert.Equal(6, Player.Object.Get<PlayerEquipment>()!.FragCap);
        Assert.All(Interactable.All.OfType<EquipmentStation>().Where(static offer => offer.IsPair), static offer => Assert.EndsWith("(6 MAX)", offer.MenuLabel));
    }

    [Theory]
    [InlineData("es")]
    [InlineData("ru")]
    public void Every_page_of_every_shelf_speaks_the_players_language(string language)
    {
        // A companion is set so that the partner's rows appear; PARTNER KIT is checked below.
        GameSession.SquadInstead = [CompanionKind.Wren];
        var texts = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var kind in Enum.GetValues<ArmoryKind>())
        {
            Open(kind, 3_000);
            if (kind == ArmoryKind.Weapons)
            {
                Player.AddWeapon(GameAssets.I!.weapons.Single(static gun => gun.Name == "Kestrel"), equip: true);
                GunProgress.AddKills(Player.Current!.data, 130);
            }

            Read(0);
        }

        Assert.Contains("PARTNER KIT", texts);
        // Changed after the reading: the texts were gathered in the wording that Loc knows them
        // by.
        Loc.Choice = language;
        // Names of guns and maps are cut off the front of a text before it is looked up, and the
        // longest that matches is taken, so that a short name does not leave half of a longer one.
        string[] names = [.. GameAssets.I!.weapons.Concat(GameAssets.I.mapRewardWeapons).Select(static gun => gun.displayName.ToUpperInvariant()), .. MapCatalog.All.Select(static map => map.displayName.ToUpperInvariant())];
        string[] ranks = [.. Enumerable.Range(1, Profile.MaxLevel).Select(Profile.RankShort)];
        // Rank labels are let through, and so are short texts that begin with a digit, such as 30
        // RDS.
        string[] missing = [.. texts.Select(Named).Where(text => !Loc.Knows(text) && !ranks.Any(text.StartsWith) && !(char.IsAsciiDigit(text[0]) && text.Length < 8))];
        Assert.True(missing.Length == 0, $"Without {language}:\n{string.Join('\n', missing)}");

        // Names are the same everywhere; what stands behind them is not.
        string Named(string text) => text[(names.Where(text.StartsWith).Max(static name => (int?)name.Length) ?? 0)..].Trim(' ', '·');

        // Goes through all rows of a page, and into those that lead further.
        void Read(int depth)
        {
            // Has no end of its own: it stops when a press down leaves the selection where it was,
            // at the last row.
            for (var row = 0; ; row++)
            {
                var chosen = UiEvents.Selected;
                foreach (var text in Scenes.FindAll<LocText>(includeInactive: false))
                    if (!text.Raw && text.Enabled && text.Transform.IsBelow(Menu.Transform.Find("Canvas")!)) texts.Add(text.Text);
                // A > at the right marks a row that leads to another page. Depth ends at 3, and
                // Escape has to come back to the same row, or rows would be skipped or read twice.
                if (chosen!.Transform.Find("Right")!.Object.Get<LocText>()!.Text.EndsWith('>') && depth < 3)
                {
                    Press("key/enter");
                    Read(depth + 1);
                    Press("key/escape");
                }

                Press("key/downArrow");
                if (UiEvents.Selected == chosen) return;
            }
        }
    }

    [Fact]
    public void A_guest_buys_from_the_same_shelf_and_the_host_charges()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        // The guest as the host sees him; his own side is reached through partner.
        var guest = GameSession.I!.players[1];
        guest.wallet!.SetMoney(5_000);
        Partner.Play(0.3f);
        // Runs on the guest's side, where Interactable.All and PlayerCombat.Local are his and not
        // the host's.
        partner.Do(() =>
        {
            var shelf = Interactable.All.OfType<Armory>().Single(shelf => shelf.kind == ArmoryKind.Weapons);
            var rack = shelf.Offers.OfType<WeaponRack>().Single(rack => rack is { mode: RackMode.Gun, weapon.Name: "Wasp" });
            Assert.Equal(PlayerCombat.PurchaseResult.Sent, PlayerCombat.Local!.TryPurchase(rack));
        });
        Partner.Play(0.4f);
        // The gun is read on his side and the money on the host's, after 0.4 s for the way there
        // and back.
        Assert.Equal("Wasp", partner.Get(() => PlayerCombat.Local!.Current!.data.Name));
        Assert.Equal(5_000 - GameAssets.I!.weapons.Single(gun => gun.Name == "Wasp").price, guest.wallet.money);
        Assert.Empty(Errors);
    }

    /// <summary>Nothing has come yet, so he has pressed again.</summary>
    [Fact]
    public void Over_a_slow_line_a_guest_pays_only_for_the_grenades_that_fit()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Partner.Play(1f);
        var (guest, shelf) = (GameSession.I!.players[1], Interactable.All.OfType<Armory>().Single(static shelf => shelf.kind == ArmoryKind.Equipment).Transform);
        guest.wallet!.SetMoney(5_000);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(shelf.Position + shelf.Forward * 2f, 0f);
        // One grenade at the start, so that one pair fits whole and the next by half.
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.SetStartKit(1, 0, 0));
        Partner.Play(1f);
        partner.Spoil(delay: 0.3f);
        // 0.2 s lie between the presses and the line holds things back for 0.3 s, so he presses
        // again before he knows of the first purchase.
        for (var press = 0; press < 2; press++)
        {
            partner.Do(static () => PlayerCombat.Local!.TryPurchase(Interactable.All.OfType<EquipmentStation>().Single(static offer => offer.kind == EquipmentKind.Frags)));
            Partner.Play(0.2f);
        }

        Partner.Play(1.5f);
        // 1 + 2 + 1 = 4: of the second pair one grenade fits, and he pays half, 150 instead of
        // 300.
        Assert.Equal((4, 5_000 - 300 - 150), (partner.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Frags), guest.wallet.money));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// A full stop ends the sentence in the first row, but not in the second, where a digit comes
    /// after it; blanks at both ends go. The sentence keeps its own stop.
    /// </summary>
    [Theory]
    [InlineData("Two of them. Throw.", "Two of them.")]
    [InlineData("  From 2. 5 on  ", "From 2. 5 on")]
    [InlineData("A.", "A.")]
    public void The_first_sentence_says_what_it_does(string text, string first) => Assert.Equal(first, BuyRules.FirstSentence(text));
}
