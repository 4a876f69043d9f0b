/*
 * Plays through what a player can throw, plant, buy and strike with, by pressing keys and stepping
 * the loop, and then reads the counts, positions and health that result. The tests for one player
 * start with Enter or TrickYard and drive the local player. Those for two open a Coop match, in
 * which plain calls act on the host, partner.Do and partner.Get act in the guest's game, and
 * Partner.Play moves both on. Stock is kept on both sides there, so a test that hands the guest
 * gear also tells the host of it with ServerStock. Spoil makes the line between them slow, lossy
 * or dead.
 */
namespace Quellor.Game.Tests;

/// <summary>What a player throws and plants.</summary>
public sealed class GearTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Looked up anew at each use, so it follows the local player of the scene that is loaded. It
    /// needs a scene with a player in it.
    /// </summary>
    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    /// <summary>An open street, with nobody in it but one soldier who does nothing by himself.</summary>
    private static EnemyAI Enter(float ahead)
    {
        PortStreet.Enter();
        WaveDirector.I!.Object.DestroyNow();
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, Player.Transform.Position + Player.Transform.Forward * ahead);
        Loop.StepFor(0.1f);
        // Only his AI is switched off. Body and health stay, so the tests can put him somewhere by
        // setting his position and see what a blast or a blade does to him.
        enemy.Enabled = false;
        return enemy;
    }

    /// <summary>
    /// Leaves exactly one mine standing and none in the pouch. The player must already stand and
    /// look where one fits, as the click plants nothing elsewhere and the check here then fails.
    /// </summary>
    private static void PlantMine()
    {
        Gear.SetStartKit(0, 0, 1);
        Press("key/h", after: 0.3f);
        Press("mouse/leftButton", after: 2f);
        Assert.Equal(1, Gear.PlacedClaymores);
    }

    [Fact]
    public void A_cooked_frag_goes_off_early_and_one_kept_too_long_in_the_hand()
    {
        Enter(30f);
        Assert.Equal((2, 2, 0), (Gear.Frags, Gear.Flashbangs, Gear.Claymores));
        InputDevices.Feed("key/g", 1f);
        Loop.StepFor(1.25f, 1f / 60f);
        Assert.True(Gear.ThrowPreviewActive && Gear.Cooking);
        // 1.25 s after the press 1.1 to 1.3 s are left, so the frag bursts 2.35 to 2.55 s after
        // the key went down. The other times in this test follow from that.
        Assert.InRange(Gear.FragFuseLeft, 1.1f, 1.3f);
        InputDevices.ReleaseAll();
        Loop.StepFor(0.5f, 1f / 60f);
        var frag = Scenes.FindAll<ThrownGrenade>().Single();
        // The fuse runs on in flight: 0.5 s after the release about 0.6 to 0.8 s should be left.
        // The next 1.3 s are longer than the widest value allowed here, so the grenade must be
        // gone after them.
        Assert.InRange(frag.FuseLeft, 0.4f, 1.2f);
        Assert.True(Vector3.Distance(frag.Transform.Position, Player.Transform.Position) > 1f);
        Loop.StepFor(1.3f, 1f / 60f);
        Assert.Empty(Scenes.FindAll<ThrownGrenade>());

        Assert.Equal(1, Gear.Frags);
        // Without armour the blast is enough to down him. The key is then held for 2.7 s, longer
        // than the fuse, so the frag bursts in his hand.
        Player.health!.LoseArmor();
        Press("key/g", 2.7f);
        Assert.True(Player.health.IsDowned, "it went off at the thrower's feet");
        Player.health.Revive(1f);
        // One frag was thrown and one burst in the hand, which uses up the two he began with. This
        // press must therefore bring forth nothing, and no error either.
        Press("key/g", 0.1f);
        Assert.Empty(Scenes.FindAll<ThrownGrenade>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_hand_that_holds_a_frag_neither_loads_a_gun_nor_opens_a_shelf()
    {
        Enter(30f);
        var shelf = Interactable.All.OfType<Armory>().First();
        Player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
        var gun = Player.Current!;
        // The magazine is not full, so a reload can begin. The count must still be 3 at the end,
        // which shows that pulling the pin broke the reload off and that it did not go on behind
        // the throw.
        gun.SetAmmo(3, 30);
        Loop.StepFor(0.3f);
        Press("key/r", 0.1f);
        Assert.True(gun.IsReloading);
        InputDevices.Feed("key/g", 1f);
        Loop.StepFor(0.2f, 1f / 60f);
        InputDevices.Feed("key/f", 1f);
        // The pin has been out for 1.4 s by the end, less than the fuse, so the frag is still in
        // his hand when the shelf is checked.
        Loop.StepFor(1.2f, 1f / 60f);
        Assert.Equal((true, false, 3), (Gear.IsHoldingThrow, MenuScreen.HasHands, gun.Mag));
    }

    [Theory]
    [InlineData("key/h", "key/4")]
    [InlineData("key/3", "key/q")]
    [InlineData("key/j", "key/3")]
    public void Of_two_keys_at_once_only_one_counts(string one, string other)
    {
        Enter(30f);
        // He gets some of everything, so that either key would work by itself and an empty pouch
        // cannot be why one of them does nothing.
        Gear.SetStartKit(2, 2, 2);
        Gear.AddSentries(1);
        Gear.TryGiveSupport(SupportKind.CarePackage);
        if (one == "key/j")
        {
            // With a charge out, that key raises the remote.
            Gear.AddC4(2);
            Press(one, after: 1f);
            // The first press threw a charge and left the remote in his hand. Going back to a gun
            // empties the hand, so that the pair of keys below starts from nothing held.
            Press("key/2", after: 1f);
            Assert.Equal((1, HeldGear.None), (Gear.C4OutCount, Gear.Held));
        }

        // Both keys go down before a single step is made, so the game sees them in the same frame.
        InputDevices.Feed(one, 1f);
        InputDevices.Feed(other, 1f);
        Loop.StepFor(0.1f);
        // Exactly one of the three may be true. Two would mean that both keys were heeded, none
        // that they cancelled each other out.
        Assert.Single(new[] { Gear.Held != HeldGear.None, Gear.IsCarryingSentry, Gear.HasPendingRelease }, true);
    }

    /// <summary>The arc is asked in the frame before the key is let go, the grenade in the one in which it goes off.</summary>
    [Theory]
    [InlineData("key/g", 30f)]
    [InlineData("key/g", 240f)]
    [InlineData("key/q", 30f)]
    [InlineData("key/q", 240f)]
    [InlineData("key/j", 30f)]
    [InlineData("key/j", 240f)]
    public void It_lands_where_the_arc_ends_however_fast_the_pictures_come(string key, float rate)
    {
        Enter(30f);
        Gear.AddC4(1);
        // A negative pitch looks up, here by 8 degrees.
        Player.motor!.AddLook(0f, -8f);
        InputDevices.Feed(key, 1f);
        Loop.StepFor(0.4f, 1f / rate);
        // Must be read while the key is down, as there is an arc to foretell only while he holds
        // the throw.
        var promised = Gear.Foretold!.Value;
        InputDevices.ReleaseAll();
        var last = Vector3.Zero;
        for (var left = 3f * rate; left > 0f; left--)
        {
            Loop.Step(1f / rate);
            // Keeps the place where the thing was last seen, because a grenade is gone from the
            // scene after it has burst.
            if (Scenes.FindFirst<ThrownThing>() is { } thing) last = thing.Transform.Position;
        }

        Assert.InRange(Vector3.Distance(promised, last), 0f, 0.2f);
        // An arc that ended at his own feet would pass the check above, so the throw must also
        // have gone somewhere.
        Assert.True(Vector3.Distance(last, Player.Transform.Position) > 5f);
    }

    [Theory]
    [InlineData(30f)]
    [InlineData(3.333333f)]
    public void A_frag_that_was_cooked_bursts_in_the_air_where_the_arc_ends(float rate)
    {
        Enter(30f);
        var burst = Vector3.Zero;
        Explosions.Exploded.ListenAlways(blast => burst = blast.At);
        Player.motor!.AddLook(0f, -8f);
        InputDevices.Feed("key/g", 1f);
        // At 3.33 frames a second each lasts 0.3 s, so this is six frames, and some 0.6 s of fuse
        // remain for the flight. The fuse may run out in the middle of a frame, yet the burst has
        // to lie within 0.2 of the promise.
        Loop.StepFor(1.8f, 1f / rate);
        var promised = Gear.Foretold!.Value;
        InputDevices.ReleaseAll();
        Loop.StepFor(2f, 1f / rate);
        // Makes sure that the arc ends in the air. On the ground a grenade at rest would agree
        // with the arc whatever its timing was.
        Assert.True(promised.Y > 1f);
        Assert.InRange(Vector3.Distance(promised, burst), 0f, 0.2f);
    }

    /// <summary>It may come to lie so near to the floor that it touches it.</summary>
    [Fact]
    public void Nothing_that_is_thrown_slips_through_the_floor()
    {
        TrickYard.Enter();
        // The fixed seed gives the same 3,000 throws in each run, so a failure can be repeated.
        var (dice, path) = (new Dice(1), new Vector3[120]);
        for (var i = 0; i < 3_000; i++)
        {
            // From 50 degrees up to 70 degrees down, in any direction, at a speed of 17. The start
            // lies between 0.8 and 4 above the floor, so steep throws strike it at once and flat
            // ones come down late.
            var way = Look.Euler(dice.Range(-50f, 70f), dice.Range(0f, 360f)).Forward() * 17f;
            var flight = new ThrowFlight(i % 2 == 0 ? ThrowForm.Grenade : ThrowForm.Marker, Vector3.UnitY * dice.Range(0.8f, 4f), way);
            // The flight is only computed, without a step of the loop. An end below 0 would lie
            // under the floor, one above 20 would mean that a bounce had flung it away.
            Assert.InRange(flight.Foretell(3.5f, path).End.Y, 0f, 20f);
        }
    }

    [Fact]
    public void No_claymore_is_planted_inside_a_crate_from_the_sky()
    {
        Enter(12f);
        var ahead = Player.Transform.Forward;
        CarePackage.Create(1, new CareDropSpot.Spot(Player.Transform.Position + ahead * 1.4f, ahead), CareContent.Armor, 0, Gear, CarePackage.LandsAfter);
        Gear.SetStartKit(0, 0, 1);
        // The same look from the same place finds a valid spot in
        // A_claymore_waits_for_whoever_walks_into_its_beams. What makes it invalid here is the
        // crate 1.4 ahead.
        Player.motor!.AddLook(0f, 40f);
        Press("key/h", 0.1f);
        Assert.Equal((true, false), (Gear.IsHoldingClaymore, Gear.ClaymoreSpotValid));
    }

    /// <summary>It stands out before the plain front that one bumps into.</summary>
    [Fact]
    public void No_claymore_is_planted_inside_rock()
    {
        Enter(30f);
        var (here, ahead) = (Player.Transform.Position, Player.Transform.Forward);
        // Each box is 2 deep and its centre lies 1 beyond the given distance, so the near faces
        // are at 1.5 and 1.2. The one on the Planted layer thus stands out by 0.3.
        foreach (var (layer, away) in new[] { (Layers.Default, 1.5f), (GameLayers.Planted, 1.2f) })
            new SceneObject("Rock") { Layer = layer, Transform = { Position = here + ahead * (away + 1f), Rotation = Player.Transform.Rotation } }.Add<BoxCollider>(static box => box.Size = new Vector3(4f, 6f, 2f));
        Gear.SetStartKit(0, 0, 1);
        // The steeper the look, the nearer the spot. From an eye 1.6 above the ground, for
        // example, 50 degrees would meet it 1.34 away, behind the face at 1.2, and 60 degrees at
        // 0.92, before it.
        foreach (var (down, fits) in new[] { (50f, false), (60f, true) })
        {
            Player.motor!.SetLook(PortStreet.Yaw, down);
            // In the second round the mine is still in his hand, and another press of this key
            // would plant it.
            if (!Gear.IsHoldingClaymore) Press("key/h", 0.1f);
            Loop.StepFor(0.1f);
            Assert.Equal((true, fits), (Gear.IsHoldingClaymore, Gear.ClaymoreSpotValid));
        }
    }

    [Fact]
    public void A_claymore_waits_for_whoever_walks_into_its_beams()
    {
        var enemy = Enter(12f);
        Gear.SetStartKit(0, 0, 2);
        Player.motor!.AddLook(0f, 40f);
        Press("key/h", 0.1f);
        Assert.True(Gear.IsHoldingClaymore && Gear.ClaymoreSpotValid);
        // The click that plants must not fire the gun as well, so the magazine is compared
        // afterwards.
        var rounds = Player.Current!.Mag;
        Loop.StepFor(0.2f, 1f / 60f);
        Press("mouse/leftButton", 0.1f);
        Assert.Equal((false, 1, rounds), (Gear.IsHoldingClaymore, Gear.Claymores, Player.Current.Mag));
        Loop.StepFor(1.2f, 1f / 60f);
        Assert.True(enemy.Health!.IsAlive);
        // Worked out before the player is moved, as it counts from where he planted. He then goes
        // 8 back, out of the way of the blast, and the soldier is put in front of the mine.
        var ahead = Player.Transform.Position + Player.Transform.Forward * 3.2f;
        Player.motor.Teleport(Player.Transform.Position - Player.Transform.Forward * 8f, PortStreet.Yaw);
        enemy.Transform.Position = ahead;
        Loop.StepFor(0.4f, 1f / 60f);
        Assert.False(enemy.Health.IsAlive);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Gear_is_sold_by_the_pair_and_never_beyond_what_fits()
    {
        Enter(30f);
        var frags = Interactable.All.OfType<EquipmentStation>().Single(station => station.kind == EquipmentKind.Frags);
        var armor = Interactable.All.OfType<EquipmentStation>().Single(station => station.kind == EquipmentKind.Armor);
        var (net, wallet, told) = (Player.Object.Get<PlayerNet>()!, Player.wallet!, new List<string>());
        Player.Toast.Listen(Player, told.Add);
        wallet.SetMoney(1_000);
        Gear.SetStartKit(1, 0, 0);
        // One frag in the pouch and room for four: the first pair fits whole, giving 3 for $300.
        Assert.Equal("Buy 2 Frag Grenades  $300", frags.Prompt(Player));
        net.RequestInteract(frags);
        Assert.Equal((3, 700), (Gear.Frags, wallet.money));
        // Now just one more fits, so the price is halved to $150, although the prompt goes on
        // naming the pair. The purchase gives 4 frags and leaves $550.
        Assert.Equal(("Buy 2 Frag Grenades  $150", 150), (frags.Prompt(Player), frags.GetMenuQuote(Player).price));
        net.RequestInteract(frags);
        Assert.Equal((4, 550), (Gear.Frags, wallet.money));
        Assert.Equal(("Grenades full", false), (frags.Prompt(Player), frags.CanInteract(Player)));
        net.RequestInteract(frags);
        Assert.Equal((4, 550), (Gear.Frags, wallet.money));
        // The third request was refused, so it took no money and told him nothing.
        Assert.Equal(["2 Frag Grenades acquired", "1 Frag Grenade acquired"], told);

        wallet.SetMoney(2_000);
        net.RequestInteract(armor);
        // The armour cost $900 of the $2,000. He is full now, so asking again must not be charged.
        Assert.Equal((250f, 1_100), (Player.health!.Armor, wallet.money));
        net.RequestInteract(armor);
        Assert.Equal(1_100, wallet.money);
    }

    /// <summary>By players, what the squad has standing, and what is one's own of it.</summary>
    [Theory]
    [InlineData(1, 9, 0, true,  false)]
    [InlineData(2, 3, 0, true,  false)]
    [InlineData(2, 4, 0, false, false)]
    [InlineData(2, 4, 1, true,  true)]
    public void A_squad_has_its_limit_and_who_has_something_standing_may_replace_it(int players, int team, int own, bool may, bool replaces) =>
        Assert.Equal((may, replaces), (TeamGearRules.MayPlace(players, team, own, TeamGearRules.TeamClaymores), TeamGearRules.ReplacesOwn(players, team, own, TeamGearRules.TeamClaymores)));

    [Fact]
    public void A_saved_kit_comes_back_as_far_as_anybody_can_carry_it()
    {
        Enter(30f);
        Gear.SetStartKit(3, 1, 2);
        Gear.AddC4(2);
        Gear.TryGiveSupport(SupportKind.CarePackage);
        var kit = new RunSaveKit();
        Gear.RunSaveCaptureOwner(kit);
        // Everything is emptied after the capture, so whatever he has later can only come from the
        // saved kit.
        Gear.SetStartKit(0, 0, 0);
        Gear.ClearSupportSlot();
        // A number that nobody could carry is cut down to the limit, here from 60 to 6, and the
        // rest of the kit is still restored.
        kit.flashbangs = 60;
        Gear.RunSaveRestoreOwner(kit);
        Assert.Equal((3, 6, 2, 2, SupportKind.CarePackage), (Gear.Frags, Gear.Flashbangs, Gear.Claymores, Gear.C4, Gear.HeldSupport));
        // This kind is not accepted from a kit. The slot must then be empty, and the package
        // restored just before may not stay in it.
        kit.supportSlot = (int)SupportKind.RocketLauncher;
        Gear.RunSaveRestoreOwner(kit);
        Assert.False(Gear.SupportSlotFull);
    }

    [Theory]
    [InlineData(0f, 2.9f, 0f, true)]
    [InlineData(0f, 3.1f, 0f, false)]
    [InlineData(0f, -0.5f, 0f, true)]
    [InlineData(0f, -2f, 0f, false)]
    [InlineData(1.95f, 2f, 0f, true)]
    [InlineData(2.05f, 2f, 0f, false)]
    [InlineData(0f, 1f, 1.7f, false)]
    public void A_claymore_sees_what_is_close_or_in_front(float side, float ahead, float up, bool trips) =>
        Assert.Equal(trips, PlayerEquipment.ClaymoreTrips(Vector3.Zero, Vector3.UnitZ, new Vector3(side, up, ahead)));

    [Fact]
    public void A_guest_throws_and_the_host_believes_no_more_than_it_must()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        partner.Do(() => InputDevices.Feed("key/g", 1f));
        Partner.Play(0.1f);
        partner.Do(() => InputDevices.ReleaseAll());
        Partner.Play(0.6f);
        Assert.Single(Scenes.FindAll<ThrownGrenade>());
        // The guest sees one grenade too, not a second one beside his own, and has one frag left
        // of two.
        Assert.Equal((1, 1), partner.Get(() => (Scenes.FindAll<ThrownGrenade>().Count, PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Frags)));
        Partner.Play(2f);
        Assert.Empty(Scenes.FindAll<ThrownGrenade>());
        Assert.Equal(0, partner.Get(() => Scenes.FindAll<ThrownGrenade>().Count));

        // A guest who claims to stand elsewhere throws nothing.
        partner.Do(() => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ThrowFrom(PlayerCombat.Local.Transform.Position + Vector3.UnitX * 4f, Vector3.UnitY));
        // Comparisons with NaN are false, so a test for "too far away" would let this place pass
        // unless it is written with that in mind. After both claims the guest must still be in the
        // match.
        partner.Do(() => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ThrowFrom(new Vector3(float.NaN), Vector3.UnitY));
        Partner.Play(0.3f);
        Assert.Empty(Scenes.FindAll<ThrownGrenade>());
        Assert.True(guest.Exists());
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_a_bandolier_gives_a_guest_the_host_lets_him_throw()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        partner.Do(() => PlayerCombat.Local!.perks!.Grant(Perk.Bandolier, Perk.None, out _));
        Partner.Play(0.3f);
        // He starts with two frags and gets one more in each of the two intermissions, which makes
        // four.
        for (var wave = 2; wave <= 3; wave++)
        {
            WaveDirector.I.BeginIntermission(wave, 10f);
            Partner.Play(0.3f);
        }

        Assert.Equal(4, partner.Get(() => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Frags));
        // The guest's own count is not enough: the host keeps its own stock and has to let all
        // four fly.
        Assert.Equal(4, FragsThrownBy(partner, 4));
    }

    [Fact]
    public void A_guest_who_dies_as_the_wave_is_over_has_lost_his_perks_too()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(2);
        WaveDirector.I.Enabled = false;
        partner.Do(static () => PlayerCombat.Local!.perks!.Grant(Perk.FlakLiner, Perk.None, out _));
        Partner.Play(0.3f);
        // No step lies between his death and the end of the wave, so the guest hears of both
        // together. He is alive again at once, and the death must still have cost him his perks.
        GameSession.I!.players[1].health!.Kill(default);
        WaveDirector.I.CompleteWave();
        Partner.Play(0.3f);
        Assert.Equal((true, 0), partner.Get(static () => (PlayerCombat.Local!.health!.IsAlive, PlayerCombat.Local.perks!.Count)));
    }

    /// <summary>His pouch was full, so there is room for one more as soon as he has pulled a pin.</summary>
    [Fact]
    public void A_guest_who_holds_a_frag_when_the_wave_ends_can_throw_all_that_he_has_then()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        // Seven frags go off around him, and he has to live to throw the last.
        guest.health!.Invulnerable.HoldWhile(partner, true);
        // The host's stock and the guest's pouch both get four on top of the two he starts with,
        // so they agree at six, the most he can carry with this perk.
        guest.Object.Get<PlayerEquipment>()!.ServerStock(EquipmentUse.Frag, 4);
        partner.Do(() =>
        {
            PlayerCombat.Local!.perks!.Grant(Perk.Bandolier, Perk.None, out _);
            PlayerCombat.Local.Object.Get<PlayerEquipment>()!.AddFrags(4);
        });
        Partner.Play(0.3f);
        partner.Do(() => InputDevices.Feed("key/g", 1f));
        Partner.Play(0.2f);
        WaveDirector.I.BeginIntermission(2, 10f);
        Partner.Play(0.3f);
        // The pin he pulled left five in the pouch and the intermission adds one. That makes six
        // besides the one in his hand, hence the seven throws below, the first of which only lets
        // go of what he holds.
        Assert.Equal((true, 6), partner.Get(() => (PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.IsHoldingThrow, PlayerCombat.Local.Object.Get<PlayerEquipment>()!.Frags)));
        Assert.Equal(7, FragsThrownBy(partner, 7));
    }

    /// <summary>One after the other, as the host sees them.</summary>
    private static int FragsThrownBy(Partner partner, int tries)
    {
        // A try takes 1 s, less than the fuse, so a grenade can still be there when the next one
        // is counted. Collecting the ids counts it once.
        var seen = new HashSet<int>();
        for (var i = 0; i < tries; i++)
        {
            partner.Do(() => InputDevices.Feed("key/g", 1f));
            Partner.Play(0.1f);
            partner.Do(() => InputDevices.ReleaseAll());
            Partner.Play(0.9f);
            seen.UnionWith(Scenes.FindAll<ThrownGrenade>().Select(static frag => frag.ThrownId));
        }

        return seen.Count;
    }

    /// <summary>Packets take a tenth of a second and some get lost.</summary>
    [Fact]
    public void On_a_slow_line_a_guest_throws_where_his_arc_ends_and_an_enemys_grenade_back()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var net = GameSession.I!.players[1].Object.Get<PlayerNet>()!;
        // He is placed while the line is still good, so that the delay and the losses touch only
        // the throw.
        net.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        partner.Spoil(delay: 0.1f, jitter: 0.03f, loss: 0.05f);
        Partner.Play(1f);

        partner.Do(() => InputDevices.Feed("key/g", 1f));
        Partner.Play(1.1f);
        var promised = partner.Get(() => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Foretold!.Value);
        partner.Do(() => InputDevices.ReleaseAll());
        var (here, there) = (Vector3.Zero, Vector3.Zero);
        for (var left = 150; left > 0; left--)
        {
            Partner.Step(1f / 60f);
            if (Scenes.FindFirst<ThrownGrenade>() is { } mine) here = mine.Transform.Position;
            // When the grenade has burst, the guest's answer is the old value, so the last place
            // seen is kept on his side as it is on the host's.
            there = partner.Get(() => Scenes.FindFirst<ThrownGrenade>() is { } theirs ? theirs.Transform.Position : there);
        }

        Assert.InRange(Vector3.Distance(promised, here), 0f, 0.2f);
        Assert.InRange(Vector3.Distance(promised, there), 0f, 0.2f);

        var ahead = net.Transform.Forward;
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, net.Transform.Position + ahead * 17f);
        Loop.StepFor(0.1f);
        enemy.Enabled = false;
        // Dropped without any speed at the guest's feet, with 3 s to go. He waits 1 s, needs 0.5 s
        // to pick it up and throw, and the 2 s after that take it past its end.
        enemy.LaunchGrenade(EnemyGrenadeKind.Frag, net.Transform.Position + ahead * 0.9f + Vector3.UnitY * 0.3f, Vector3.Zero, 3f);
        partner.Do(() => PlayerCombat.Local!.motor!.AddLook(0f, 62f));
        Partner.Play(1f);
        Assert.True(partner.Get(() => EnemyGrenade.Live[0].CanThrowBack(PlayerCombat.Local)));
        partner.Do(() => InputDevices.Feed("key/f", 1f));
        Partner.Play(0.1f);
        partner.Do(() => InputDevices.ReleaseAll());
        Partner.Play(0.4f);
        // Both sides must know it as the players' grenade. That it then hurt the soldier and not
        // the guest shows that it really flew back.
        Assert.Equal((Team.Players, Team.Players), (Assert.Single(EnemyGrenade.Live).Team, partner.Get(() => EnemyGrenade.Live.Single().Team)));
        Partner.Play(2f);
        Assert.Equal(1f, net.Object.Get<Health>()!.Fraction);
        Assert.True(enemy.Health!.Fraction < 1f);
        Assert.Empty(Errors);
    }

    /// <summary>When his word comes he is far from there.</summary>
    [Fact]
    public void What_a_guest_plants_as_he_runs_stands_also_over_a_bad_line()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var gear = GameSession.I!.players[1].Object.Get<PlayerEquipment>()!;
        gear.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        gear.ServerStock(EquipmentUse.Claymore, 4);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.AddClaymores(4));
        Partner.Play(3f);
        partner.Spoil(delay: 0.3f, loss: 0.1f);
        // Four is the limit for two players: with three standing a fourth may be placed, with four
        // no other. A mine refused for being planted too far away would be missed in the count at
        // the end.
        for (var mine = 0; mine < 4; mine++)
        {
            partner.Do(static () =>
            {
                PlayerCombat.Local!.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
                InputDevices.Tap("key/h");
            });
            Partner.Play(0.5f);
            partner.Do(static () =>
            {
                // The click and the run begin together, so he is already on his way when the word
                // reaches the host 0.3 s later or, if a packet was lost, later still.
                InputDevices.Tap("mouse/leftButton");
                InputDevices.Feed("key/w", 1f);
                InputDevices.Feed("key/leftShift", 1f);
            });
            Partner.Play(2.5f);
            partner.Do(InputDevices.ReleaseAll);
        }

        Assert.Equal(4, gear.PlacedClaymores);
        Assert.Empty(Errors);
    }

    /// <summary>His own game goes on without the host, who hears of all of it at once.</summary>
    [Fact]
    public void What_a_guest_throws_and_plants_while_his_line_is_gone_comes_when_it_is_back()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        var gear = GameSession.I!.players[1].Object.Get<PlayerEquipment>()!;
        gear.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        gear.ServerStock(EquipmentUse.Claymore, 1);
        gear.ServerStock(SupportKind.CarePackage);
        partner.Do(static () =>
        {
            var own = PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;
            own.AddClaymores(1);
            own.TryGiveSupport(SupportKind.CarePackage);
        });
        Partner.Play(3f);
        partner.Spoil(delay: 0.15f, cut: true);
        partner.Do(static () => InputDevices.Feed("key/w", 1f));
        // The first key sends for the package, the second takes the mine in hand and the third
        // plants it. He walks all the while, so the two things come from different places, neither
        // of which the host has seen him at.
        foreach (var key in (ReadOnlySpan<string>)["key/4", "key/h", "key/h"])
        {
            Partner.Play(1f);
            partner.Do(() => InputDevices.Tap(key));
        }

        Partner.Play(1.5f);
        partner.Do(InputDevices.ReleaseAll);
        // The line is back, still slow. The host now has to accept both deeds, and each of them
        // just once.
        partner.Spoil(delay: 0.15f);
        Partner.Play(4f);
        Assert.Equal((1, 1), (gear.PlacedClaymores, CarePackage.Dropped.Count));
        Assert.Empty(Errors);
    }

    /// <summary>He has run on to the shelf meanwhile, 40 metres away.</summary>
    [Fact]
    public void What_a_guest_buys_while_his_line_is_gone_is_his_when_it_is_back()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        guest.wallet!.SetMoney(5_000);
        // Gives the money time to reach the guest before the line is cut, as his own game has to
        // know that he can pay.
        Partner.Play(4f);
        partner.Spoil(delay: 0.15f, cut: true);
        Partner.Play(5f);
        partner.Do(static () =>
        {
            var shelf = Interactable.All.OfType<EquipmentStation>().First(static one => one.kind == EquipmentKind.Flashbang);
            // One twentieth of the way from the shelf back to where the host last saw him: about 2
            // m from the shelf if the whole way is 40.
            PlayerCombat.Local!.motor!.Teleport(Vector3.Lerp(shelf.Transform.Position, PortStreet.Place, 0.05f), 0f);
            PlayerCombat.Local.Object.Get<PlayerNet>()!.RequestInteract(shelf);
        });
        Partner.Play(0.5f);
        partner.Spoil(delay: 0.15f);
        Partner.Play(4f);
        Assert.True(partner.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Flashbangs) > 0);
        // Less than the 5,000 he had shows that the host took the price.
        Assert.InRange(guest.wallet.Money, 1, 4_999);
        Assert.Empty(Errors);
    }

    /// <summary>His throw comes before the host has seen him anywhere else than two seconds ago.</summary>
    [Fact]
    public void What_a_guest_throws_as_he_runs_flies_also_when_his_hosts_machine_stood_still()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(3f);
        partner.Do(static () =>
        {
            InputDevices.Feed("key/w", 1f);
            InputDevices.Feed("key/leftShift", 1f);
        });
        // Steps the guest's game alone, one second running before the throw and one after it. The
        // host stands still meanwhile and does not see him move.
        for (var left = 60; left > 0; left--) partner.StepAlone(1f / 60f);
        partner.Do(static () => InputDevices.Tap("key/g"));
        for (var left = 60; left > 0; left--) partner.StepAlone(1f / 60f);
        Assert.Equal(1, partner.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Throws));
        // The host makes up for the two seconds in one step, in which the run and the throw reach
        // it together.
        Loop.Step(2f);
        Assert.Single(Scenes.FindAll<ThrownGrenade>());
        Assert.Empty(Errors);
    }

    /// <summary>The throw and the press of the button come together, and the first charge lies far away.</summary>
    [Fact]
    public void No_charge_bursts_in_the_hand_of_a_guest_whose_hosts_machine_stood_still()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var gear = guest.Object.Get<PlayerEquipment>()!;
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        gear.ServerStock(EquipmentUse.C4, 3);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.AddC4(3));
        Partner.Play(3f);
        partner.Do(static () => InputDevices.Tap("key/j"));
        Partner.Play(2.5f);
        // Takes him 9 back from the first charge, so that its burst cannot hurt him.
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place - Look.Yaw(PortStreet.Yaw).Forward() * 9f, PortStreet.Yaw);
        Partner.Play(1f);
        partner.Do(static () => InputDevices.Tap("key/j"));
        for (var left = 90; left > 0; left--) partner.StepAlone(1f / 60f);
        // Each of the three taps on the other key throws a charge. This click falls between the
        // second and the third, so it is meant for the first two and the last has to stay.
        partner.Do(static () => InputDevices.Tap("mouse/leftButton"));
        for (var left = 20; left > 0; left--) partner.StepAlone(1f / 60f);
        partner.Do(static () => InputDevices.Tap("key/j"));
        for (var left = 40; left > 0; left--) partner.StepAlone(1f / 60f);
        Loop.Step(2f);
        // After the host's one long step all three charges are out and none has burst yet. Two go
        // off in the seconds that follow, one remains, and the guest is unhurt.
        Assert.Equal(3, gear.C4OutCount);
        Partner.Play(2f);
        Assert.Equal((1, 1f), (gear.C4OutCount, guest.health!.Fraction));
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_a_guest_has_planted_goes_with_him()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        var gear = guest.Object.Get<PlayerEquipment>()!;
        gear.ServerStock(EquipmentUse.C4, 1);
        gear.ServerStock(EquipmentUse.Claymore, 1);
        partner.Do(() =>
        {
            var own = PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;
            own.SetStartKit(2, 0, 1);
            own.AddC4(1);
        });
        Partner.Play(0.5f);
        // A charge is thrown, the mine taken in hand and planted, and a frag thrown. The click
        // comes while he holds the mine, so it plants and does not set off the charge, which is
        // still counted below.
        foreach (var key in (string[])["key/j", "key/h", "mouse/leftButton", "key/g"])
        {
            partner.Do(() => InputDevices.Feed(key, 1f));
            Partner.Play(0.1f);
            partner.Do(() => InputDevices.ReleaseAll());
            Partner.Play(0.9f);
        }

        Assert.Equal((1, 1, 1), (gear.C4OutCount, gear.PlacedClaymores, Scenes.FindAll<ThrownGrenade>().Count));
        partner.Do(() => NetworkManager.Current!.Shutdown());
        Partner.Play(3f);
        Assert.False(gear.Exists());
        // Asks for anything thrown, so the charge must be gone as well as the grenade. The beams
        // of the mine are looked for by name, since they are drawn as lines of their own.
        Assert.Empty(Scenes.FindAll<ThrownThing>());
        Assert.DoesNotContain(Scenes.FindAll<LineRenderer>(), static line => line.Object.Name == "Lasers");
        Assert.Empty(Errors);
    }

    /// <summary>Over a low wall one strikes, but a mine's blast comes from its foot.</summary>
    [Theory]
    [InlineData(0f, false, false)]
    [InlineData(0.8f, false, true)]
    [InlineData(3f, true, true)]
    public void Neither_a_knife_nor_a_mine_minds_who_stands_behind_a_wall(float high, bool stopsKnife, bool stopsMine)
    {
        var soldier = Enter(1.45f);
        var ahead = Player.Transform.Forward;
        var (here, way) = (Player.Transform.Position, Player.Transform.Rotation);
        // The wall stands on the ground from 0.6 to 0.9 ahead, between him and the soldier at
        // 1.45. A height of 0 means no wall at all.
        if (high > 0f)
            new SceneObject("Wall") { Transform = { Position = here + ahead * 0.75f + Vector3.UnitY * (0.5f * high), Rotation = way } }.Add<BoxCollider>(box => box.Size = new Vector3(10f, high, 0.3f));
        var whole = soldier.Health!.Current;
        Press("key/v", after: 0.5f);
        Assert.Equal(stopsKnife, soldier.Health.Current == whole);

        // Out of the scene while the mine is planted, so that he cannot set it off too early. He
        // is put behind the wall before the next step after his return.
        soldier.Object.SetActive(false);
        Player.motor!.Teleport(here - ahead * 1.9f, Look.YawOf(ahead));
        Player.motor.SetLook(Look.YawOf(ahead), 20f);
        Loop.StepFor(0.3f);
        PlantMine();
        Player.motor.Teleport(here - ahead * 12f, Look.YawOf(ahead));
        soldier.Object.SetActive(true);
        soldier.Transform.Position = here + ahead * 1.6f;
        Loop.StepFor(0.5f);
        // A mine that has gone off is no longer counted. Where the wall shields the soldier it
        // must still be standing, not have burst in vain.
        Assert.Equal(stopsMine ? 1 : 0, Gear.PlacedClaymores);
        Assert.Empty(Errors);
    }

    /// <summary>Its blast comes from the top of the first step, not from inside.</summary>
    [Fact]
    public void A_mine_at_the_foot_of_a_stair_goes_off_for_whoever_comes_down()
    {
        var soldier = Enter(12f);
        PlantMine();
        var (here, ahead) = (Player.Transform.Position, Player.Transform.Forward);
        // Set down after the mine, it reaches from 2.2 to 5.2 ahead with its top at 0.2. The
        // soldier stands on it at 3.5, higher than the ground on which the mine was planted.
        new SceneObject("Step") { Transform = { Position = here + ahead * 3.7f + Vector3.UnitY * 0.1f, Rotation = Player.Transform.Rotation } }.Add<BoxCollider>(static step => step.Size = new Vector3(4f, 0.2f, 3f));
        soldier.Transform.Position = here + ahead * 3.5f + Vector3.UnitY * 0.2f;
        Loop.StepFor(0.3f);
        Assert.Equal((0, false), (Gear.PlacedClaymores, soldier.Health!.IsAlive));
    }

    [Fact]
    public void A_mine_waits_until_whoever_trips_it_can_be_hurt()
    {
        var soldier = Enter(12f);
        PlantMine();
        // The hold is kept under this test's name, so it has to be released with the same one.
        soldier.Health!.Invulnerable.Hold(this);
        soldier.Transform.Position = Player.Transform.Position + Player.Transform.Forward * 2.5f;
        Loop.StepFor(0.5f);
        // He stands before the mine all this time. It must not be spent on somebody whom it cannot
        // hurt, but go off as soon as he can be.
        Assert.Equal(1, Gear.PlacedClaymores);
        soldier.Health.Invulnerable.Release(this);
        Loop.StepFor(0.2f);
        Assert.Equal((0, true), (Gear.PlacedClaymores, soldier.Health.Current < soldier.Health.max));
    }

    [Fact]
    public void Whoever_holds_a_mine_strikes_with_the_first_press()
    {
        var soldier = Enter(1.45f);
        Gear.SetStartKit(0, 0, 1);
        Press("key/h", after: 0.3f);
        Assert.True(Gear.IsHoldingClaymore);
        Press("key/v", after: 0.5f);
        // The mine goes back into the pouch and is not lost, and the same press that put it away
        // has already struck.
        Assert.Equal((false, 1, 1), (Gear.IsHoldingClaymore, Gear.Claymores, Player.Blows));
        Assert.True(soldier.Health!.Current < soldier.Health.max);
    }

    [Fact]
    public void Whoever_strikes_while_he_throws_a_charge_has_the_remote_in_his_hand_after_the_knife()
    {
        Enter(30f);
        Gear.AddC4(1);
        var arms = Player.viewModel!.Arms!;
        InputDevices.Tap("key/j");
        Loop.StepFor(0.1f);
        InputDevices.Tap("key/v");
        Loop.StepFor(0.15f);
        // He counts as holding the remote as soon as the charge is thrown, but the hand shows the
        // knife until the blow is over. What he holds and what is shown are two things here.
        Assert.Equal((true, false, true), (Gear.IsHoldingDetonator, arms.DetonatorShown, arms.lSupport.Find("FieldKnife")!.Object.ActiveSelf));
        Loop.StepFor(0.5f);
        Assert.True(arms.DetonatorShown);
    }

    [Fact]
    public void A_knife_reaches_past_friends_however_many_crowd_before_it()
    {
        var soldier = Enter(1.8f);
        for (var i = 0; i < 4; i++)
        {
            // The friends stand at 0.4, 0.5, 0.6 and 0.7 ahead, all between him and the soldier at
            // 1.8. Their AI and navigation are off, so they do not step aside.
            var friend = CompanionAI.Spawn(CompanionKind.Wren, i, Player, Player.Transform.Position + Player.Transform.Forward * (0.4f + 0.1f * i));
            friend.Enabled = friend.Object.Get<NavigationAgent>()!.Enabled = false;
        }

        Loop.StepFor(0.1f);
        Player.ServerMelee(Player.rig!.AimOrigin, Player.rig.AimForward);
        Assert.True(soldier.Health!.Current < soldier.Health.max);
    }
}
