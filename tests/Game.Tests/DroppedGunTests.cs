/*
 * Lets guns fall in running maps and follows them: who is offered them, how their rounds pass
 * over, when a wave clears them, and what host and guest agree on. Tests with one player start
 * with Fight, which loads the map, starts wave 1 through Begin and puts him at Stand. Tests with a
 * guest get him from Coop.Match, call Begin for the host and give the guest's game a
 * PresentationManager of its own. Code in partner.Do and partner.Get runs in the guest's game, and
 * Partner.Play lets time pass between the two. Seen and PlayerCombat.Local therefore mean
 * something different inside those calls than outside.
 */
namespace Quellor.Game.Tests;

/// <summary>Guns on the ground: where they come from, who gets them, and when they are gone.</summary>
public sealed class DroppedGunTests : GameTest
{
    private static readonly Vector3 Stand = PortStreet.Place;

    /// <summary>
    /// Asks for Local at each use instead of keeping it, so the same helper serves the host and,
    /// inside partner.Do, the guest.
    /// </summary>
    private static WeaponDropVisuals Seen => WeaponDropVisuals.Local!;

    /// <summary>
    /// A string lists who dropped the guns that lie there, oldest first, with places for 8. In
    /// "1211" player 1 has three already, so his oldest, at 0, goes although there is room. In
    /// "211EE223" the ground is full and the first soldier's gun, at 3, gives way. A soldier gets
    /// no place among eight guns of players, but a player who has none there pushes out the oldest,
    /// at 0.
    /// </summary>
    [Theory]
    [InlineData("1211", '1', 0)]
    [InlineData("2111EE22", '1', 1)]
    [InlineData("211EE22", '1', GunDropRules.Room)]
    [InlineData("211EE223", 'E', 3)]
    [InlineData("21133223", 'E', GunDropRules.Refuse)]
    [InlineData("21133223", '4', 0)]
    public void Soldiers_guns_give_way_to_others_and_a_players_fourth_to_his_own_oldest(string droppers, char incoming, int goes)
    {
        Assert.Equal(goes, GunDropRules.EvictFor([.. droppers.Select(Client)], Client(incoming), 8));

        static ulong Client(char who) => who == 'E' ? GunDropRules.Enemy : (ulong)(who - '0');
    }

    [Fact]
    public void The_gun_of_a_killed_soldier_can_be_taken_and_the_next_one_like_it_gives_its_rounds()
    {
        var player = Fight();
        Kill(player);
        LookAtGun(player);
        Assert.Equal("PICK UP", Seen.Offered!.Verb);
        Press("key/f", after: 0.5f);
        var gun = player.Current!;
        Assert.Equal("Kestrel", gun.data.Name);
        // A soldier's gun comes with a varying number of rounds, so only the range can be checked
        // here and for the second gun.
        Assert.InRange(gun.TotalAmmo, 45, 60);
        Assert.Null(Seen.Offered);

        // The next gun is of the kind in his hand, so no key is pressed from here on: being near
        // it is enough. With 50 rounds before, he must end with 95 to 110, and the emptied gun
        // must be gone.
        var before = gun.TotalAmmo;
        Kill(player);
        // It may have fallen out of his reach.
        if (Seen.Places.Any()) LookAtGun(player);
        Assert.InRange(gun.TotalAmmo, before + 45, before + 60);
        Assert.Empty(Seen.Places);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_promotion_opens_the_gun_that_one_is_looking_at()
    {
        var player = Fight();
        WeaponDropVisuals.DropSwapped(player, new WeaponInstance(EnemyLoadout.W("Bison")!));
        Loop.StepFor(1f);
        LookAtGun(player);
        // The gun is offered but has no verb while his rank is too low. The experience for the
        // rank that unlocks it is then added with him standing still, so the offer has to change
        // without his looking away and back.
        Assert.Null(Seen.Offered!.Verb);
        Profile.AddXP(Profile.XpForRank(Profile.UnlockRank("weapon.Bison")));
        Loop.StepFor(0.1f);
        Assert.Equal("PICK UP", Seen.Offered!.Verb);
    }

    /// <summary>Feet glide over a slope that runs through the steps.</summary>
    [Fact]
    public void On_stairs_guns_and_medkits_lie_on_the_steps_that_one_sees()
    {
        Fight();
        var stair = Scenes.FindAll<MeshRenderer>().First(static one => one.Object.Name == "Steel stair");
        // This collider is made from the mesh that is drawn, and the rays below are put to it
        // alone. They thus find the visible step and not the slope that feet use.
        var steps = new SceneObject("Seen") { Layer = Layers.Interface }.Add<MeshCollider>(hull => hull.Mesh = stair.Mesh);
        var gun = DroppedGun.Take(EnemyLoadout.W("Kestrel")!);
        for (var place = 0; place < 8; place++)
        {
            // Eight spots, 0.07 apart on both axes, reach 0.49 from the centre, so that guns and
            // medkits also come to lie near the edges of steps. The gun turns by 40 degrees from
            // one to the next.
            var at = stair.Bounds.Center + new Vector3(0.07f, 0f, 0.07f) * place;
            Assert.True(steps.Ray(at + Vector3.UnitY * 3f, -Vector3.UnitY, 6f, out var step));
            gun.Lie(step.Point, 40f * place, held: null);
            Medkit.Place(step.Point);
            // The ray starts 2 above the thing and is 2 long, so it ends at the thing itself.
            // Whatever it hits lies over the gun or the medkit's case and would hide it.
            foreach (var thing in (ReadOnlySpan<Vector3>)[gun.Center, Medkit.All[^1].Transform.Find("MedkitCase")!.Position + Vector3.UnitY * 0.02f])
                Assert.False(steps.Ray(thing + Vector3.UnitY * 2f, -Vector3.UnitY, 2f, out _), $"{thing} is covered");
        }
    }

    /// <summary>Guns would stick in the wall, or hang in the air over a rail that is under one end.</summary>
    [Theory]
    [InlineData(2f)]
    [InlineData(0.4f)]
    public void Beside_walls_and_low_things_a_gun_lies_on_the_ground_or_leans_on_them(float high)
    {
        Fight();
        // The box is centred at half its height and so stands on the ground: at 0.4 it reaches
        // from 0 to 0.4. It is 0.1 thick and 0.3 away, which puts its near face only 0.25 from
        // where the gun is laid.
        var thing = new SceneObject("Thing") { Transform = { Position = Stand + new Vector3(0f, 0.5f * high, 0.3f) } }.Add<BoxCollider>(box => box.Size = new Vector3(3f, high, 0.1f));
        var kestrel = EnemyLoadout.W("Kestrel")!;
        // Twelve directions turn the gun towards the box, along it and away from it.
        for (var yaw = 0f; yaw < 360f; yaw += 30f)
        {
            var gun = DroppedGun.Take(kestrel);
            gun.Lie(Stand, yaw, held: null);
            var model = Scenes.FindObject($"[GunDrop] {kestrel.displayName}")!.Transform.FindDeep("Gun")!;
            var size = GunArt.LocalBounds(model);
            var (butt, muzzle) = (model.TransformPoint(size.Center with { Z = size.Min.Z }), model.TransformPoint(size.Center with { Z = size.Max.Z }));
            // Only the lower end has to be near the ground, since the other may rest higher up
            // against the box.
            Assert.InRange(Math.Min(butt.Y, muzzle.Y), 0f, 0.1f);
            // The ray runs from butt to muzzle and no farther than the gun is long, so a hit means
            // that the gun sticks in the box.
            Assert.False(thing.Ray(butt, muzzle - butt, Vector3.Distance(butt, muzzle), out _), $"At {yaw} degrees it goes through");
            // The model is looked up by the name of its kind, so this one has to go before the
            // next Kestrel is laid down.
            gun.PutAway();
        }
    }

    /// <summary>Inside a crate that waits for somebody with room, nobody would find his own gun again, or see what he steps on.</summary>
    [Fact]
    public void No_crate_from_the_sky_comes_down_on_a_gun_or_a_mine()
    {
        var player = Fight();
        // He goes to a place where a crate would land and drops the gun there. The mine is planted
        // at the next place that the search gives. Both thus lie on ground that suits a crate, and
        // the search has to avoid them for their own sake.
        player.motor!.Teleport(Land(), 0f);
        WeaponDropVisuals.DropSwapped(player, new WeaponInstance(EnemyLoadout.W("Bison")!));
        Loop.StepFor(0.2f);
        Vector3[] taken = [Seen.Places.Single(), Land()];
        EnemyMine.Plant(null, taken[1], 0f);
        // One answer could miss them by chance, so twelve are asked for, and each must be more
        // than 1 from both, measured flat.
        Assert.All(Enumerable.Range(0, 12), _ => Assert.True(Land() is var at && taken.All(place => Maths.FlatDistance(at, place) > 1f)));

        static Vector3 Land() => CareDropSpot.Find(Stand, Stand, Vector3.UnitZ).Ground;
    }

    /// <summary>Such a gun takes three at a time.</summary>
    [Fact]
    public void No_shell_of_a_launcher_on_the_ground_is_lost()
    {
        var player = Fight();
        var launcher = GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_GrenadeLauncher_Rimeyard");
        player.AddWeapon(launcher, equip: true);
        // With nothing in his own launcher he has room for precisely what the full one on the
        // ground holds, so a single shell that gets lost shows in the total.
        player.Current!.SetAmmo(0, 0);
        WeaponDropVisuals.DropSwapped(player, new WeaponInstance(launcher));
        // He stays where he dropped it, long enough for the portions to pass over one after
        // another.
        Loop.StepFor(5f);
        Assert.Equal(launcher.magSize + launcher.maxReserve, player.Current.TotalAmmo);
        Assert.Empty(Seen.Places);
    }

    /// <summary>Two partners who hand it to and fro would never run out of them.</summary>
    [Fact]
    public void A_partners_crossbow_brings_no_new_explosive_bolts()
    {
        var player = Fight();
        var bow = GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_Crossbow_Dustline");
        // Hands him a gun by numbers alone: none was laid down in this test, and the dropper, 7,
        // is somebody else. The 1 in the magazine and 5 in reserve make 6 rounds, while the
        // special shots that a new bow would bring must stay at 0.
        Seen.Taken(id: 99, Net.LocalClientId, Ballistics.WeaponIndex(bow), mag: 1, reserve: 5, dropper: 7, token: 1);
        var taken = player.Current!;
        Assert.Equal((bow, 6, 0), (taken.data, taken.TotalAmmo, taken.RewardAltLeft));
    }

    /// <summary>Kills, a better tier and a perk have each made its pouch larger.</summary>
    [Fact]
    public void No_round_of_a_maps_gun_is_lost_while_it_lies_there()
    {
        var player = Fight();
        var pair = GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_Akimbo_Zirodidez");
        // The kills, the perk and the tier have to come before the rounds are counted, because the
        // count is only a test if it goes beyond what the plain gun holds.
        GunProgress.AddKills(pair, RewardGunUpgrades.AmmoKills);
        player.perks!.Grant(Perk.QuickDraw, Perk.None, out _);
        player.AddWeapon(pair, equip: true);
        var mine = player.Current!;
        mine.Upgrade(1000);
        var rounds = mine.TotalAmmo;
        player.AddWeapon(GameAssets.I.startingSidearm, equip: true, replace: mine);
        // LastReplaced is the very instance that the sidearm has just pushed out of his hands.
        WeaponDropVisuals.DropSwapped(player, player.LastReplaced);
        Loop.StepFor(0.5f);
        // Guns on the ground are numbered from 1 in the order they are laid down, so this claims
        // the pair. As it was he who dropped it, he must get the same instance back and not a new
        // one with the same numbers.
        PresentationNet.GunClaim(1);
        Loop.StepFor(0.5f);
        Assert.Same(mine, player.Current);
        Assert.Equal(rounds, mine.TotalAmmo);
    }

    [Fact]
    public void No_round_in_a_partners_larger_magazine_is_lost()
    {
        var player = Fight();
        var kestrel = EnemyLoadout.W("Kestrel")!;
        // The 54 in the magazine and the 10 in reserve must come to 64 in his hands. Rounds beyond
        // what a plain Kestrel's magazine takes may not be cut off.
        Seen.Taken(id: 99, Net.LocalClientId, Ballistics.WeaponIndex(kestrel), mag: 54, reserve: 10, dropper: 7, token: 1);
        Assert.Equal((kestrel, 64), (player.Current!.data, player.Current.TotalAmmo));
    }

    /// <summary>On the ground all of a kind look alike, and he may have taken up the wrong one.</summary>
    [Fact]
    public void A_players_better_gun_still_lies_there_after_he_has_taken_its_rounds_for_a_plain_one()
    {
        var player = Fight();
        var kestrel = EnemyLoadout.W("Kestrel")!;
        player.AddWeapon(kestrel, equip: true);
        player.Current!.SetAmmo(10, 0);
        var better = new WeaponInstance(kestrel);
        better.Upgrade(1000);
        // The better gun holds 10 + 20 = 30 rounds and he has 10. He ends with 39 and not 40: 29
        // pass over, and the gun is not used up but stays for him to take.
        better.SetAmmo(10, 20);
        WeaponDropVisuals.DropSwapped(player, better);
        Loop.StepFor(2f);
        Assert.Equal((39, 1), (player.Current.TotalAmmo, Seen.Places.Count()));
    }

    [Fact]
    public void Who_throws_a_grenade_back_leaves_the_gun_beside_it()
    {
        var player = Fight();
        Kill(player);
        LookAtGun(player);
        var (held, thrower) = (player.Current, Spawn());
        // Switched off, the soldier does nothing of his own accord, and the only grenade is the
        // one launched here. It starts just above the gun without any speed, so that the key could
        // mean either of them.
        thrower.Enabled = false;
        thrower.LaunchGrenade(EnemyGrenadeKind.Frag, Seen.Places.Single() + Vector3.UnitY * 0.2f, Vector3.Zero, 2.4f);
        Assert.True(TrickYard.Until(static () => GrenadeIndicator.OffersThrowBack, 1f));
        // Nobody presses it only once.
        Press("key/f");
        Press("key/f", after: 0.3f);
        // That the grenade now belongs to the players shows that it was thrown back. The same gun
        // in his hand and one still on the ground show that neither press was taken for a pick-up.
        Assert.Equal((Team.Players, held, 1), (EnemyGrenade.Live.Single().Team, player.Current, Seen.Places.Count()));
    }

    /// <summary>It has to be held to take the sentry up, and many let it go only when that stands again.</summary>
    [Fact]
    public void Who_keeps_the_key_down_while_he_moves_a_sentry_leaves_the_gun_that_he_then_looks_at()
    {
        var player = Fight();
        var (held, gear) = (player.Current, player.Object.Get<PlayerEquipment>()!);
        WeaponDropVisuals.DropSwapped(player, new WeaponInstance(EnemyLoadout.W("Kestrel")!));
        // He looks down at the ground ahead, puts the sentry there and so has it in focus at once
        // for the key that picks it up.
        player.motor!.SetLook(PortStreet.Yaw, 40f);
        gear.AddSentries(1);
        Press("key/3");
        Loop.StepFor(0.2f);
        Press("mouse/leftButton", after: 0.3f);
        Assert.True(gear.SentryPickupFocused);
        // Feed leaves the key down until the 0 further below. It is thus still the same press when
        // he looks at the gun and puts the sentry down.
        InputDevices.Feed("key/f", 1f);
        Loop.StepFor(1f);
        Assert.True(gear.IsCarryingSentry);
        LookAtGun(player);
        Press("mouse/rightButton", after: 0.5f);
        Assert.Equal((false, held), (gear.IsCarryingSentry, player.Current));

        // Only a new press may take the gun. That this one does shows that it was in reach before,
        // and that the old press was ignored for being old.
        InputDevices.Feed("key/f", 0f);
        Loop.StepFor(0.1f);
        Press("key/f", after: 0.5f);
        Assert.Equal("Kestrel", player.Current!.data.Name);
    }

    [Fact]
    public void Who_buys_a_third_gun_finds_the_old_one_at_his_feet_for_one_more_wave_just_as_it_was()
    {
        var player = Fight();
        player.AddWeapon(EnemyLoadout.W("Bison"), equip: true);
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        // The upgrade marks this Kestrel, and the reference is kept to see later that he gets this
        // one back and not just one like it.
        var old = player.Current!;
        old.Upgrade(100);
        player.wallet!.SetMoney(10_000);
        var rack = new SceneObject("Rack").Add<WeaponRack>(made => (made.weapon, made.mode) = (EnemyLoadout.W("Gnat") ?? EnemyLoadout.W("Wasp"), RackMode.Gun));
        Assert.Equal(PlayerCombat.PurchaseResult.Sent, player.TryPurchase(rack));
        // Sent means only that the purchase is on its way, so time has to pass before the old gun
        // lies there.
        Loop.StepFor(1f);
        Assert.Single(Seen.Places);
        // Unlike a soldier's gun, which goes when its wave ends, one that a player laid down has
        // to outlast this and still be there in the pause.
        WaveDirector.I!.CompleteWave();
        WaveDirector.I.BeginIntermission(2, 30f);
        Loop.StepFor(0.2f);
        LookAtGun(player);
        Assert.Equal("SWAP", Seen.Offered!.Verb);
        Press("key/f", after: 0.5f);
        Assert.Same(old, player.Current);
        // One gun lies there again, but now it is the bought one, which the swap has put in the
        // old one's place.
        Assert.Single(Seen.Places);

        // The bought gun was laid down in the pause before wave 2. Once waves 2 and 3 have both
        // ended, it must be gone as well.
        WaveDirector.I.StartWave(2);
        WaveDirector.I.CompleteWave();
        WaveDirector.I.StartWave(3);
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.2f);
        Assert.Empty(Seen.Places);
        Assert.Empty(Errors);
    }

    [Fact]
    public void No_drum_comes_back_on_top_of_a_gun()
    {
        GameSession.SquadInstead = [];
        var player = Fight();
        WeaponDropVisuals.DropSwapped(player, new WeaponInstance(EnemyLoadout.W("Bison")!));
        var drums = Array.FindAll(DestructibleManager.I!.items, static item => item.kind == DestructibleKind.ExplosiveBarrel);
        // The first drum is moved onto the gun, and the other stays where it was to prove that
        // drums do come back in this pause.
        var (drum, other) = (drums[0], drums[^1]);
        drum.Transform.Position = Seen.Places.Single().Flat();
        DestructibleManager.I.ServerBreak(drum);
        DestructibleManager.I.ServerBreak(other);
        // He steps 6 away, so that the gun alone can keep the drum from coming back, and not his
        // standing there.
        player.motor!.Teleport(Stand + Look.Yaw(PortStreet.Yaw).Forward() * 6f, 0f);
        Loop.StepFor(0.1f);
        WaveDirector.I!.CompleteWave();
        WaveDirector.I.BeginIntermission(2, 30f);
        Assert.Equal((true, false), (drum.isBroken, other.isBroken));
        Assert.Single(Seen.Places);
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(90f)]
    public void Nothing_falls_through_a_wall(float turned)
    {
        var player = Fight();
        // The wall stands 0.4 from Stand: ahead of him at 0 degrees, where he drops a gun himself,
        // and to the right at 90, where a soldier dies on the same spot. Its centre is 1 up and it
        // is 2 high, so it reaches the ground.
        var wall = new SceneObject("Wall") { Transform = { Position = Stand + Look.Yaw(turned).Forward() * 0.4f + Vector3.UnitY, LocalRotation = Look.Yaw(turned) } };
        wall.Add<BoxCollider>(box => box.Size = new Vector3(6f, 2f, 0.1f));
        if (turned == 0f)
        {
            player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
            WeaponDropVisuals.DropSwapped(player, new WeaponInstance(EnemyLoadout.W("Bison")!));
        }
        else
        {
            // He looks north and carries his gun on the right.
            EnemyPool.Spawn(EnemyRole.Standard, Stand, 0f).Health!.Kill(Hit(player));
        }

        Loop.StepFor(1f);
        // A clear line from his eyes to the gun means that it has stayed on his side of the wall.
        Assert.True(Combatant.CanSee(player.rig!.AimOrigin, Seen.Places.Single()));
    }

    [Fact]
    public void A_gun_that_is_let_go_in_a_leap_comes_down_to_the_ground()
    {
        var player = Fight();
        player.motor!.Teleport(Stand + Vector3.UnitY * 3f, 0f);
        WeaponDropVisuals.DropSwapped(player, new WeaponInstance(EnemyLoadout.W("Bison")!));
        // No time passes after the drop. Places must already give the spot on the ground, although
        // he let the gun go 3 above it.
        Assert.InRange(Seen.Places.Single().Y, -0.1f, 0.3f);
    }

    [Fact]
    public void Who_crouches_lets_his_gun_fall_below_his_eyes()
    {
        var player = Fight();
        InputDevices.Tap("key/c");
        Loop.StepFor(0.5f);
        var bison = EnemyLoadout.W("Bison")!;
        WeaponDropVisuals.DropSwapped(player, new WeaponInstance(bison));
        // The model is looked at before time goes on, at the height where its fall begins. That
        // height has to follow his lowered eyes; from where a standing man holds it, the gun would
        // drop across his view.
        var gun = Scenes.FindObject($"[GunDrop] {bison.displayName}")!.Transform.FindDeep("Gun")!;
        Assert.True(player.motor!.IsCrouching);
        Assert.InRange(player.rig!.AimOrigin.Y - gun.Position.Y, 0.3f, 0.8f);
    }

    [Fact]
    public void A_gun_on_crates_comes_down_when_they_break()
    {
        var player = Fight();
        // The box is 2 high with its centre at 1, so its top is at 2. The gun has to rest between
        // 1.9 and 2.3, and come down to the ground when the box is switched off.
        var crates = new SceneObject("Crates") { Transform = { Position = Stand + Vector3.UnitY } }.Add<BoxCollider>(static box => box.Size = new Vector3(2f, 2f, 2f));
        player.motor!.Teleport(Stand + Vector3.UnitY * 2f, 0f);
        WeaponDropVisuals.DropSwapped(player, new WeaponInstance(EnemyLoadout.W("Bison")!));
        Loop.StepFor(1f);
        Assert.InRange(Seen.Places.Single().Y, 1.9f, 2.3f);
        crates.Enabled = false;
        Loop.StepFor(1f);
        Assert.InRange(Seen.Places.Single().Y, -0.1f, 0.3f);
    }

    /// <summary>Bars keep players out of both.</summary>
    [Theory]
    [InlineData(5f)]
    [InlineData(1.2f)]
    public void Whoever_falls_behind_a_gate_or_in_it_leaves_his_gun_before_it(float behind)
    {
        var player = Fight();
        var gates = Scenes.FindAll<SpawnRegion>();
        // One soldier dies at each gate of the map, 5 or 1.2 beyond its place in the direction it
        // faces. The counts must agree, so a gun may not simply vanish to keep it out of there.
        foreach (var gate in gates) EnemyPool.Spawn(EnemyRole.Standard, gate.GatePosition + gate.Transform.Forward * behind, 0f).Health!.Kill(Hit(player));
        Assert.Equal(gates.Count, Seen.Places.Count());
        Assert.All(Seen.Places, static place => Assert.False(SpawnPockets.BarsPlayers(place)));
    }

    [Fact]
    public void The_last_of_a_wave_keeps_his_gun_as_none_would_lie_there_any_longer()
    {
        var player = Fight();
        WaveDirector.I!.StartWave(1, new WaveDef { name = "Last" });
        var (other, last) = (Spawn(), Spawn());
        // While this one dies the last is still alive, so his gun falls. After the next line
        // nobody is left, and the count has to stay at one.
        other.Health!.Kill(Hit(player));
        last.Health!.Kill(Hit(player));
        Assert.Single(Seen.Places);
    }

    [Fact]
    public void What_nobody_has_taken_sinks_into_the_ground_when_the_wave_is_over()
    {
        var player = Fight();
        Kill(player);
        Loop.StepFor(1f);
        var gun = Scenes.FindObject($"[GunDrop] {EnemyLoadout.W("Kestrel")!.displayName}")!;
        var parts = new List<MeshRenderer>();
        gun.Transform.Find("Gun")!.Object.GetInChildren(parts);
        var lay = Top();
        Assert.InRange(lay, 0.03f, 0.2f);
        WaveDirector.I!.CompleteWave();
        // It can no longer be taken from the moment the wave ends, although its model is still to
        // be seen and takes a while to sink.
        Assert.Empty(Seen.Places);
        // The loop allows 120 steps of a sixtieth, two seconds. It keeps the last height of the
        // gun's top while it was shown and the longest way it sank in one step.
        var (last, farthest) = (lay, 0f);
        for (var left = 120; left > 0 && gun.Active; left--)
        {
            var now = Top();
            (last, farthest) = (now, Math.Max(farthest, last - now));
            Loop.Step(1f / 60f);
        }

        Assert.False(gun.Active);
        // It may vanish only when its top is at the ground or below, and no step may be longer
        // than 0.01, so that it glides and doesn't jump. The lower limit of 0.0001 rules out that
        // it never moved.
        Assert.InRange(last, -0.2f, 0.005f);
        Assert.InRange(farthest, 0.0001f, 0.01f);
        // The next one like it lies on the ground again.
        WaveDirector.I.StartWave(1);
        Kill(player);
        Loop.StepFor(1f);
        // The variable still holds the object of the first gun, which is used again for the next.
        // Its parts must be back at their old height and not stay sunk.
        Assert.True(gun.Active);
        Assert.InRange(Top(), 0.03f, 0.2f);

        float Top() => parts.Max(static part => part.Bounds.Max.Y);
    }

    [Fact]
    public void Who_went_down_wounded_has_lost_his_gun_only_if_somebody_took_it()
    {
        var player = Fight();
        foreach (var taken in (bool[])[false, true])
        {
            player.motor!.Teleport(Stand, 0f);
            var soldier = Spawn();
            var hit = Hit(player);
            soldier.Object.Get<Wounds>()!.GoDown(hit);
            Loop.StepFor(0.1f);
            Assert.Single(Seen.Places);
            if (taken)
            {
                LookAtGun(player);
                Press("key/f", after: 0.5f);
            }

            WeaponDropServer.EnemyRevived(soldier);
            // Nothing lies there in either case, but for different reasons: he has taken his gun
            // back, or the player has it. Only his death afterwards tells which, as he drops one
            // gun in the first case and none in the second.
            Assert.Empty(Seen.Places);
            soldier.Health!.Kill(hit);
            Assert.Equal(taken ? 0 : 1, Seen.Places.Count());
            // Ending a wave clears the gun that the first pass leaves behind. Otherwise the second
            // pass would find two where it expects one.
            WaveDirector.I!.StartWave(1);
            WaveDirector.I.CompleteWave();
            WaveDirector.I.StartWave(1);
        }
    }

    [Fact]
    public void A_guest_fires_the_gun_he_took_and_lays_down_only_what_he_held()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        Begin();
        partner.Do(static () => new SceneObject("Presentation").Add<PresentationManager>());
        // This is the guest as the host's game knows him. Its Guns is the host's own record of
        // what he holds, and it decides what he may fire or lay down.
        var net = GameSession.I!.players[1].Object.Get<PlayerNet>()!;
        net.ServerTeleport(Stand, 0f);
        Partner.Play(0.5f);
        Spawn().Health!.Kill(Hit(PlayerCombat.Local!));
        Partner.Play(0.3f);
        var kestrel = EnemyLoadout.W("Kestrel")!;
        Assert.False(net.Guns.Has(kestrel));
        partner.Do(static () =>
        {
            Assert.Single(Seen.Places);
            PresentationNet.GunClaim(1);
        });
        Partner.Play(0.5f);
        Assert.Empty(Seen.Places);
        Assert.Equal("Kestrel", partner.Get(static () => $"{PlayerCombat.Local!.Current!.data.Name}{(Seen.Places.Any() ? " and another" : "")}"));
        Assert.True(net.Guns.Has(kestrel));

        // He never held a Mammoth as far as the host knows, so the request must leave nothing on
        // the ground.
        partner.Do(static () => PresentationNet.GunDrop(new WeaponInstance(EnemyLoadout.W("Mammoth")!), 7, Stand, 0f));
        Partner.Play(0.3f);
        Assert.Empty(Seen.Places);
        // A shield needs the room of the long gun.
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.OwnerTakeShield());
        Partner.Play(0.3f);
        Assert.Single(Seen.Places);
        Assert.False(net.Guns.Has(kestrel));
        Assert.Equal(1, partner.Get(static () => Seen.Places.Count()));
    }

    /// <summary>The line holds up his word, but not where he goes.</summary>
    [Fact]
    public void A_guest_gets_the_gun_that_he_has_run_past_when_his_word_comes()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        Begin();
        partner.Do(static () => new SceneObject("Presentation").Add<PresentationManager>());
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(Stand, 0f);
        Partner.Play(0.5f);
        Spawn().Health!.Kill(Hit(PlayerCombat.Local!));
        Partner.Play(0.3f);
        // The delay is on for only the one step in which his claim goes out. His move is sent
        // without it and so arrives first: the host sees him 5 away from the gun when the claim
        // comes, and has to grant it all the same.
        partner.Spoil(delay: 0.7f);
        partner.Do(static () => PresentationNet.GunClaim(1));
        Partner.Step(1f / 60f);
        partner.Spoil();
        partner.Do(static () => PlayerCombat.Local!.motor!.Teleport(Stand + Look.Yaw(PortStreet.Yaw).Forward() * 5f, 0f));
        Partner.Play(1.5f);
        Assert.Equal("Kestrel", partner.Get(static () => PlayerCombat.Local!.Current!.data.Name));
    }

    /// <summary>The old one falls right before his eyes, while his thumb is still on the button.</summary>
    [Fact]
    public void A_guest_swaps_guns_once_however_long_he_holds_the_button_of_his_pad()
    {
        using var partner = Coop.Match("Zirodidez", static () => GameSettings.SetCinematics(GameSettings.CinematicsOff));
        Coop.Uncover(partner);
        Begin();
        partner.Do(static () => new SceneObject("Presentation").Add<PresentationManager>());
        var (host, guest) = (PlayerCombat.Local!, GameSession.I!.players[1].Object.Get<PlayerNet>()!);
        host.motor!.Teleport(Stand, 0f);
        guest.ServerTeleport(Stand, 0f);
        // The host's record has to name the Wasp that the guest's own game gives him further
        // below, because the host lets him lay down only what it knows him to hold.
        guest.Guns.Fill(EnemyLoadout.W("Wasp")!);
        Partner.Play(0.5f);
        WeaponDropVisuals.DropSwapped(host, new WeaponInstance(EnemyLoadout.W("Kestrel")!));
        host.motor.Teleport(Stand + Vector3.UnitX * 6f, 0f);
        Partner.Play(0.5f);
        partner.Do(static () =>
        {
            var player = PlayerCombat.Local!;
            player.AddWeapon(EnemyLoadout.W("Wasp"), equip: true);
            LookAtGun(player);
        });
        Partner.Play(0.5f);
        partner.Do(static () =>
        {
            Gamepad.Connect("Pad");
            // The button goes down once and is never let go. The Wasp falls before his eyes in the
            // swap, and if the held button counted again he would take it back: Kestrel, then
            // Wasp, two changes instead of one.
            InputDevices.Feed("pad/west", 1f);
        });
        var (inHand, swaps) = ("Wasp", 0);
        for (var left = 60; left > 0; left--)
        {
            Partner.Step(1f / 60f);
            var now = partner.Get(static () => PlayerCombat.Local!.Current!.data.Name);
            if (now != inHand) swaps++;
            inHand = now;
        }

        Assert.Equal(("Kestrel", 1), (inHand, swaps));
    }

    /// <summary>He asks for both before the first answer is there.</summary>
    [Fact]
    public void A_guest_takes_the_rounds_he_has_room_for_out_of_two_guns_and_leaves_both_to_whoever_laid_them_down()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        Begin();
        partner.Do(static () => new SceneObject("Presentation").Add<PresentationManager>());
        var (host, guest, kestrel) = (PlayerCombat.Local!, GameSession.I!.players[1].Object.Get<PlayerNet>()!, EnemyLoadout.W("Kestrel")!);
        host.motor!.Teleport(Stand, 0f);
        // He is kept 6 away until both guns lie there, so that he draws nothing from the first
        // before the second has fallen.
        guest.ServerTeleport(Stand + Vector3.UnitX * 6f, 0f);
        guest.Guns.Fill(kestrel);
        partner.Do(static () =>
        {
            var player = PlayerCombat.Local!;
            player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
            // His reserve has room for 40 rounds, and the two guns below hold 30 each. When he is
            // full, 60 - 40 = 20 must be left in them.
            player.Current!.SetAmmo(player.Current.MagSize, player.Current.MaxReserve - 40);
        });
        Partner.Play(0.5f);
        for (var i = 0; i < 2; i++)
        {
            var gun = new WeaponInstance(kestrel);
            gun.SetAmmo(0, 30);
            WeaponDropVisuals.DropSwapped(host, gun);
        }

        // From 2.4 away the host draws no rounds himself, but his claim further below is still
        // granted.
        host.motor.Teleport(Stand + Vector3.UnitX * 2.4f, 0f);
        guest.ServerTeleport(Stand + Vector3.UnitZ * 0.5f, 0f);
        Partner.Play(2f);
        // Zero means that the reserve is full. Without a gun in his hand the answer is -1, which
        // cannot pass for it.
        Assert.Equal(0, partner.Get(static () => PlayerCombat.Local!.Current is { } gun ? gun.MaxReserve - gun.Reserve : -1));

        // The host may have paid for more than the rounds in them: he can take up the empty one, and what is left in the other.
        PresentationNet.GunClaim(1);
        Partner.Play(0.5f);
        Assert.Equal((kestrel, 0), (host.Current!.data, host.Current.TotalAmmo));
        guest.ServerTeleport(Stand + Vector3.UnitX * 6f, 0f);
        host.motor.Teleport(Stand, 0f);
        Partner.Play(1f);
        // Standing over the other gun, the host gets the 20 that the guest had no room for, so
        // none was lost or counted twice.
        Assert.Equal(20, host.Current.TotalAmmo);
        Assert.Empty(Seen.Places);
    }

    /// <summary>They have bought their shields in the same second, face to face, and both guns lie between them.</summary>
    [Fact]
    public void Of_two_alike_that_lie_together_each_partner_takes_up_his_own()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Begin();
        partner.Do(static () => new SceneObject("Presentation").Add<PresentationManager>());
        var guest = GameSession.I!.players[1].Object.Get<PlayerNet>()!;
        PlayerCombat.Local!.motor!.Teleport(Stand, 0f);
        guest.ServerTeleport(Stand + Vector3.UnitZ * 1.4f, 180f);
        guest.Guns.Fill(EnemyLoadout.W("Kestrel")!);
        Partner.Play(0.5f);
        Both(static () =>
        {
            var player = PlayerCombat.Local!;
            player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
            // Only the guest's gun is upgraded. Tier 1 for the host and 2 for the guest then tell
            // two guns apart that otherwise have the same name.
            if (!Net.IsServer) player.Current!.Upgrade(1000);
            player.Object.Get<PlayerEquipment>()!.OwnerTakeShield();
        });
        Assert.Equal(2, Seen.Places.Count());
        Both(static () =>
        {
            var player = PlayerCombat.Local!;
            player.Object.Get<PlayerEquipment>()!.OwnerDropShield(told: false);
            player.motor!.SetLook(player.motor.Yaw, 65f);
        });
        Both(static () => InputDevices.Tap("key/f"));
        Assert.Equal((("Kestrel", 1, false), ("Kestrel", 2, false)), (InHand(), partner.Get(static () => InHand())));

        static (string, int, bool) InHand() => PlayerCombat.Local!.Current is { } gun ? (gun.data.Name, gun.Tier, gun.Scavenged) : default;

        // Both act before time goes on, so neither game has heard of the other's step when it
        // takes its own. The second afterwards lets the news cross.
        void Both(Action act)
        {
            act();
            partner.Do(act);
            Partner.Play(1f);
        }
    }

    [Fact]
    public void A_guest_gets_no_rounds_for_a_gun_that_he_lays_down_and_takes_up_again()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        Begin();
        partner.Do(static () => new SceneObject("Presentation").Add<PresentationManager>());
        var guns = GameSession.I!.players[1].Object.Get<PlayerNet>()!.Guns;
        GameSession.I.players[1].Object.Get<PlayerNet>()!.ServerTeleport(Stand, 0f);
        Partner.Play(0.5f);
        Spawn().Health!.Kill(Hit(PlayerCombat.Local!));
        Partner.Play(0.3f);
        partner.Do(static () => PresentationNet.GunClaim(1));
        Partner.Play(0.5f);
        var (kestrel, tier) = (EnemyLoadout.W("Kestrel")!, 1);
        // The first shot is checked by itself. If the host's record were empty from the start, the
        // loop would end at once and the test would prove nothing.
        Assert.True(guns.Fire(kestrel, ref tier));
        while (guns.Fire(kestrel, ref tier))
        {
            // Until he has none left.
        }

        // His game says that it is full.
        partner.Do(static () => PresentationNet.GunDrop(new WeaponInstance(EnemyLoadout.W("Kestrel")!), 7, Stand, 0f));
        Partner.Play(0.3f);
        // The gun that he laid down is the second of this match and so has the number 2. He gets
        // it back but cannot fire, since the host goes by its own count of rounds and not by the
        // full gun he reported.
        partner.Do(static () => PresentationNet.GunClaim(2));
        Partner.Play(0.3f);
        Assert.True(guns.Has(kestrel));
        Assert.False(guns.Fire(kestrel, ref tier));
    }

    /// <summary>Only his own game knows what he has earned.</summary>
    [Fact]
    public void A_guest_can_lay_down_the_maps_gun_that_he_brought_without_having_fired_it()
    {
        var (guest, bow) = (new GunLedger(), GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_Crossbow_Dustline"));
        // Nothing was entered in this ledger, yet the first time the bow is accepted at tier 1
        // with at least a full load. Tier 0 the second time is a refusal: he brought one bow, not
        // two.
        var (tier, shots) = guest.LayDown(bow);
        Assert.Equal((1, true), (tier, shots >= bow.magSize + bow.maxReserve));
        Assert.Equal(0, guest.LayDown(bow).Tier);
    }

    /// <summary>
    /// Loads the map afresh, so that no gun of an earlier test lies there. The player is looked up
    /// only after that, and half a second lets him settle at Stand.
    /// </summary>
    private static PlayerCombat Fight()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Begin();
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Stand, 0f);
        Loop.StepFor(0.5f);
        return player;
    }

    private static void Begin()
    {
        new SceneObject("Presentation").Add<PresentationManager>();
        WaveDirector.I!.StartWave(1);
        // Switched off only after the wave has begun. From here the tests themselves bring in
        // soldiers and start and end waves, by calling the director's methods.
        WaveDirector.I.Enabled = false;
        Loop.StepFor(0.1f);
    }

    /// <summary>
    /// Names the player as the one who did it, so that the death counts as a kill by the players'
    /// side.
    /// </summary>
    private static DamageInfo Hit(PlayerCombat killer) => new() { attacker = killer.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet, direction = Vector3.UnitZ };

    private static EnemyAI Spawn() =>
        EnemyPool.Spawn(EnemyRole.Standard, Stand + Vector3.UnitZ * 2f, 180f);

    private static void Kill(PlayerCombat killer)
    {
        Spawn().Health!.Kill(Hit(killer));
        // The gun needs this second to fall and come to rest. Tests that look at the moment of
        // death call Kill on the soldier's health themselves.
        Loop.StepFor(1f);
    }

    /// <summary>
    /// Puts him 0.9 short of the first gun, facing it and looking 60 degrees down, and waits until
    /// the offer has caught up. A gun must lie there, or First throws. Being this near also lets
    /// rounds pass over to a gun of the same kind.
    /// </summary>
    private static void LookAtGun(PlayerCombat player)
    {
        player.motor!.Teleport(Seen.Places.First().Flat() - Vector3.UnitZ * 0.9f, 0f);
        player.motor.SetLook(0f, 60f);
        Loop.StepFor(0.3f);
    }
}
