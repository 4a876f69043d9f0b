/*
 * Lets hounds loose on the local player and steps the game loop by hand, so that each test decides
 * how much time passes and in how fine frames. A hound's attack is followed through
 * HoundAttack.Doing, from Windup over Leap to Pin, or to Recover when it misses. Some tests wait
 * for a walking dog to do all this by itself; others set one down two metres away and call
 * BeginPin, when just the hold matters. Tests in which he is to be hurt first release the player's
 * invulnerability.
 */
namespace Quellor.Game.Tests;

/// <summary>Dogs run somebody down, leap, and hold him; and how one gets free.</summary>
public sealed class HoundTests : GameTest
{
    /// <summary>
    /// Asked anew at each use, so it is the player of the running test. In a match it is the
    /// host's; the guest's is read through PlayerCombat.Local inside partner.Get.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>It comes, warns, leaps and holds the player.</summary>
    private static HoundAttack MeetOneThatPins()
    {
        TrickYard.Enter();
        // Lifts the invulnerability held in the player's own name, without which bites would cost
        // him nothing.
        Player.health!.Invulnerable.Release(Player);
        var hound = TrickYard.Meet(EnemyRole.Hound, 16f, walks: true).Object.Get<HoundAttack>()!;
        // Below zero means that no warning has been seen. The first frame of the windup sets it
        // and later ones leave it alone; if it never came, the time measured below would be a
        // second more than the whole clock and fall out of range.
        var warned = -1f;
        Assert.True(TrickYard.Until(() =>
        {
            if (hound.Doing == HoundAttack.Phase.Windup && warned < 0f) warned = Clock.Time;
            return Player.DogPinned;
        }, 12f));
        // Measured from the start of the warning to the hold, so windup and leap together.
        Assert.InRange(Clock.Time - warned, 0.5f, 1.1f);
        Assert.Equal(HoundAttack.Phase.Pin, hound.Doing);
        Assert.True(Player.motor!.Frozen);
        return hound;
    }

    /// <summary>
    /// Puts a crate six metres from the player and him on top of it. The middle lies half the
    /// height up: a crate 1 m high has its middle at 0.5 and its top at 1, and he is set down at
    /// 1.05, just clear of it, then given half a second to settle. The obstacle has the same size
    /// as the collider, so that paths go round what bodies bump into.
    /// </summary>
    private static SceneObject StandOnCrate(float high, float wide)
    {
        var crate = new SceneObject("Crate") { Transform = { Position = Player.Transform.Position + new Vector3(0f, high * 0.5f, 6f) } };
        crate.Add<BoxCollider>(box => box.Size = new Vector3(wide, high, wide));
        crate.Add<NavigationObstacle>(obstacle => obstacle.Size = new Vector3(wide, high, wide));
        Player.motor!.Teleport(crate.Transform.Position + Vector3.UnitY * (high * 0.5f + 0.05f), 0f);
        Loop.StepFor(0.5f);
        return crate;
    }

    /// <summary>It sees him across a pit, but would slide along the edge, or he stands where no way leads.</summary>
    [Theory]
    [InlineData(3.2f, 2.3f, 8f, 3f)]
    [InlineData(0f, 0f, 2.4f, 2.4f)]
    public void A_dog_leaps_from_where_it_reaches_whom_it_sees(float east, float north, float wide, float deep)
    {
        TrickYard.Enter();
        Player.health!.Invulnerable.Release(Player);
        // The pit is an obstacle for paths and has no collider, so a dog can see and leap over it
        // but not walk there. In the first case it reaches from 0.8 m to 3.8 m in front of the
        // player, in the second 1.2 m to each side of him, so that he stands inside it. The half
        // second after it passes before the dog appears.
        new SceneObject("Pit") { Transform = { Position = Player.Transform.Position + new Vector3(east, 0f, north) } }.Add<NavigationObstacle>(pit => pit.Size = new Vector3(wide, 1f, deep));
        Loop.StepFor(0.5f);
        var hound = TrickYard.Meet(EnemyRole.Hound, 12f, walks: true).Object.Get<HoundAttack>()!;
        Assert.True(TrickYard.Until(() => hound.Doing == HoundAttack.Phase.Leap, 12f));
        // It need not hold him; a bite is enough, but it must come within 0.6 s of leaving the
        // ground.
        Assert.True(TrickYard.Until(() => Player.DogPinned || Player.health.LastDamageTime > 0f, 0.6f), $"It leapt to {hound.Transform.Position:0.0}");
    }

    [Fact]
    public void A_dog_shot_on_the_run_over_an_edge_falls_to_the_ground()
    {
        const float height = 6f, speed = 8f, step = 1f / 60f;
        TrickYard.Enter();
        var hound = TrickYard.Meet(EnemyRole.Hound, 20f);
        // The ledge is 12 m long with the dog at its middle, so the edge lies 6 m further along
        // its way.
        var ledge = new SceneObject("Ledge") { Transform = { Position = hound.Transform.Position + Vector3.UnitY * (height * 0.5f) } };
        ledge.Add<BoxCollider>(box => box.Size = new Vector3(4f, height, 12f));
        var (edge, at) = (ledge.Transform.Position.Z - 6f, hound.Transform.Position with { Y = height });
        // The dog is carried along by hand, 8 / 60 or about 0.13 m a frame, and stops half a metre
        // short of the edge. The corpse can take its speed from nothing but this movement.
        for (; at.Z > edge + 0.5f; at.Z -= speed * step)
        {
            hound.Transform.Position = at;
            Loop.Step(step);
        }

        hound.Health!.ApplyDamage(new DamageInfo { amount = 10_000f, attackerTeam = Team.Players, attacker = Player.Object });
        Loop.StepFor(3f, step);
        var corpse = Assert.Single(Scenes.FindAll<Ragdoll>());
        // It must have gone over the edge, but by no more than two metres: dropping where it was
        // shot would leave it on the ledge.
        Assert.InRange(corpse.Transform.Position.Z, edge - 2f, edge);
        Assert.Equal(0f, corpse.Transform.Position.Y, 0.1f);
    }

    [Fact]
    public void A_dog_that_zigzags_rolls_from_side_to_side_without_a_jerk()
    {
        TrickYard.Enter();
        var hound = TrickYard.Meet(EnemyRole.Hound, 30f);
        // Its own behaviour is off, so that nothing but the poses set below turns or moves it.
        hound.Enabled = false;
        var bones = hound.Object.GetInChildren<Skeleton>()!;
        var (up, yaw) = (Vector3.UnitY, 180f);
        for (var frame = 0; frame < 240; frame++)
        {
            // Twelve frames one way and twelve back, at 6 degrees each: a swing of 72 degrees,
            // reversed at once.
            yaw += frame / 12 % 2 == 0 ? 6f : -6f;
            hound.Transform.SetPose(hound.Transform.Position + Look.Yaw(yaw).Forward() * (8f / 60f), Look.Yaw(yaw));
            Loop.Step(1f / 60f);
            // Compares each frame with the one before it, not with upright. The dog may lean far
            // over, as long as it gets there by no more than 8 degrees a frame.
            Assert.InRange(Look.Angle(up, bones.Transform.Up), 0f, 8f);
            up = bones.Transform.Up;
        }
    }

    [Fact]
    public void A_dog_comes_down_from_whom_it_has_mauled_without_another_leap()
    {
        var hound = MeetOneThatPins();
        while (hound.Doing == HoundAttack.Phase.Pin) Loop.Step(1f / 60f);
        var bones = hound.Object.GetInChildren<Skeleton>()!;
        for (var (frame, paw) = (0, Paw()); frame < 30; frame++)
        {
            Loop.Step(1f / 60f);
            // At 60 frames a second a quarter of a metre is already 15 m/s, so a sudden change of
            // pose shows up as a greater jump.
            Assert.InRange(Vector3.Distance(paw, Paw()), 0f, 0.25f);
            paw = Paw();
        }

        // Measured in the skeleton's own space, so that the dog's way across the yard does not
        // count as movement of the paw.
        Vector3 Paw() => bones.Transform.InverseTransformPoint(bones.Bone("Fingers_L")!.Position);
    }

    /// <summary>In short frames its head would touch the player before it bites, push him along, and slip past him.</summary>
    [Theory]
    [InlineData(60f)]
    [InlineData(240f)]
    public void A_dog_that_leaps_at_somebody_holds_him_where_he_stands(float rate)
    {
        TrickYard.Enter();
        Player.health!.Invulnerable.Release(Player);
        var hound = TrickYard.Meet(EnemyRole.Hound, 14f, walks: true).Object.Get<HoundAttack>()!;
        var place = Player.Transform.Position;
        // Ends with the hold, with a miss or after ten seconds. Recover has to end it too, or a
        // dog that slipped past could leap again and hide the failure.
        for (var left = 10f; left > 0f && hound.Doing is not (HoundAttack.Phase.Pin or HoundAttack.Phase.Recover); left -= 1f / rate) Loop.Step(1f / rate);
        Assert.Equal(HoundAttack.Phase.Pin, hound.Doing);
        // He must be held where he stood; being pushed along by the leaping body would show here.
        Assert.InRange(Vector3.Distance(place, Player.Transform.Position), 0f, 0.3f);
    }

    /// <summary>He has stepped behind it while the dog was in the air.</summary>
    [Fact]
    public void No_dog_bites_through_a_thin_wall()
    {
        TrickYard.Enter();
        Player.health!.Invulnerable.Release(Player);
        var hound = TrickYard.Meet(EnemyRole.Hound, 14f, walks: true).Object.Get<HoundAttack>()!;
        Assert.True(TrickYard.Until(() => hound.Doing == HoundAttack.Phase.Leap, 10f));
        // The flat direction from the player to the dog. The wall goes 0.4 m along it, turned so
        // that its thin side of 6 cm lies across the leap, and reaches from the ground to 2 m.
        var way = (hound.Transform.Position - Player.Transform.Position).Flat().Direction();
        var wall = new SceneObject("Wall") { Transform = { Position = Player.Transform.Position + way * 0.4f + Vector3.UnitY, Rotation = Look.Along(way) } };
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(6f, 2f, 0.06f));
        wall.Add<NavigationObstacle>(static obstacle => obstacle.Size = new Vector3(6f, 2f, 0.06f));
        while (hound.Doing == HoundAttack.Phase.Leap) Loop.Step(1f / 60f);
        // Recover without Pin means that the leap came to nothing.
        Assert.Equal(HoundAttack.Phase.Recover, hound.Doing);
    }

    [Fact]
    public void One_blow_in_time_frees_the_player()
    {
        var hound = MeetOneThatPins();
        Loop.StepFor(0.6f);
        // While he is held, his view is tilted.
        Assert.InRange(Player.motor!.Pitch, 30f, 45f);
        InputDevices.Tap("key/v");
        Loop.StepFor(0.2f);
        Assert.True(hound.Enemy.IsDead);
        Assert.False(Player.motor.Frozen);
        // A blow in time costs him nothing at all, not even part of a bite.
        Assert.Equal(Player.health!.max, Player.health.Current);
        Loop.StepFor(0.4f);
        // The view needs a moment to come back level, hence the further 0.4 s.
        Assert.Equal(0f, Player.motor.Pitch, 0.5f);
        Assert.Empty(Errors);
    }

    /// <summary>One that waited for an empty rocket launcher comes while he is held.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_caught_as_he_takes_up_a_heavy_gun_strikes_back_all_the_same(bool isHeld)
    {
        TrickYard.Enter();
        var hound = TrickYard.Meet(EnemyRole.Hound, 2f);
        // The order is the whole test: the gun is taken up either after the hold has begun or just
        // before it, and the blow must land in both cases.
        if (isHeld) Player.BeginPin(hound, HoundAttack.PinWindow);
        Player.AddWeapon(EnemyLoadout.W("Mammoth"), equip: true);
        if (!isHeld) Player.BeginPin(hound, HoundAttack.PinWindow);
        Press("key/v");
        Assert.Equal(1, Player.Blows);
    }

    /// <summary>A pull that came too early waits for the gun, but not for this.</summary>
    [Fact]
    public void No_gun_goes_off_with_a_dog_upon_him()
    {
        TrickYard.Enter();
        var hound = TrickYard.Meet(EnemyRole.Hound, 2f);
        Player.AddWeapon(EnemyLoadout.W("Mammoth"), equip: true);
        // No time passes after the press, so the gun is still coming up when the dog takes hold,
        // and the pull is left waiting.
        Press("mouse/leftButton", after: 0f);
        Player.BeginPin(hound, HoundAttack.PinWindow);
        Loop.StepFor(0.3f);
        // A full magazine shows that the waiting shot did not go off, and DogPinned that he was
        // still held at that moment.
        Assert.Equal((true, Player.Current!.MagSize), (Player.DogPinned, Player.Current.Mag));
    }

    [Fact]
    public void Nobody_is_asked_to_reload_with_a_dog_upon_him()
    {
        TrickYard.Enter();
        var hound = TrickYard.Meet(EnemyRole.Hound, 2f);
        // An empty magazine with 30 rounds to spare, the case in which a hint to reload would make
        // sense.
        Player.Current!.SetAmmo(0, 30);
        Player.BeginPin(hound, HoundAttack.PinWindow);
        Loop.StepFor(0.3f);
        Assert.Equal((true, 0), (Player.DogPinned, Player.Current.Mag));
        Assert.Equal("", Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "ReloadHint").Text);
        // It bites a moment after his time is over.
        Loop.StepFor(HoundAttack.PinWindow - 0.2f);
        // By now PinWindow + 0.1 s have passed (0.3 - 0.2 beyond it), so he has just come free,
        // and no reload may have begun yet.
        Assert.Equal((false, false), (Player.DogPinned, Player.Current.IsReloading));
    }

    [Fact]
    public void Nobody_loads_a_grenade_with_a_dog_upon_him()
    {
        TrickYard.Enter();
        Player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        var gun = Player.Current!;
        Player.MountAttachment(gun, Attachment.Launcher, 0);
        Loop.StepFor(1.5f);
        Press("key/5", after: 0.5f);
        gun.TryFireLauncher(Clock.Time);
        Loop.StepFor(0.5f);
        // Makes sure that there is a reload to break off; otherwise the last assertion would hold
        // by itself.
        Assert.True(gun.LauncherReloading);
        Player.BeginPin(TrickYard.Meet(EnemyRole.Hound, 2f), HoundAttack.PinWindow);
        Loop.StepFor(0.5f);
        // The hold breaks off the loading, and no new one starts while it lasts.
        Assert.Equal((true, false), (Player.DogPinned, gun.LauncherReloading));
    }

    [Theory]
    [InlineData(1f, true)]
    [InlineData(0f, false)]
    public void A_dog_shakes_the_view_as_much_as_the_player_likes(float shake, bool moves)
    {
        TrickYard.Enter();
        Options.CameraShake.Set(shake);
        var hound = TrickYard.Meet(EnemyRole.Hound, 2f);
        Player.BeginPin(hound, HoundAttack.PinWindow);
        var lowest = 0f;
        for (var i = 0; i < 20; i++)
        {
            Loop.Step(1f / 60f);
            // Keeps the deepest point of the view over a third of a second. It starts at zero, so
            // a view that does not move, or just rises, counts as still.
            lowest = Math.Min(lowest, Player.rig!.Transform.LocalPosition.Y);
        }

        // More than a centimetre down counts as shaking. With the option at zero not even that is
        // allowed.
        Assert.Equal(moves, lowest < -0.01f);
    }

    [Fact]
    public void A_pause_takes_nobody_his_chance_to_strike_back()
    {
        var hound = MeetOneThatPins();
        GameSession.I!.SetPaused(true);
        // If the time to strike back ran on during the pause, these two seconds would use it up.
        Loop.StepFor(2f);
        GameSession.I.SetPaused(false);
        Loop.StepFor(0.4f);
        // Looked at before the blow, so that his freedom afterwards comes from the blow and not
        // from a hold that had already ended.
        Assert.Equal((true, true), (Player.DogPinned, Player.motor!.Frozen));
        InputDevices.Tap("key/v");
        Loop.StepFor(0.2f);
        Assert.Equal((true, false), (hound.Enemy.IsDead, Player.motor.Frozen));
    }

    [Fact]
    public void Who_does_nothing_is_mauled_and_thrown_off()
    {
        var hound = MeetOneThatPins();
        // Health and armour are added up, since a bite may take from either.
        var (feet, before) = (Player.Transform.Position, Player.health!.Current + Player.health.Armor);
        Loop.StepFor(HoundAttack.PinWindow + 0.6f);
        Assert.InRange(before - Player.health.Current - Player.health.Armor, 40f, 70f);
        Assert.False(Player.motor!.Frozen);
        // He is thrown off and does not just come free: at least 0.6 m from where he was held.
        Assert.InRange(Vector3.Distance(feet, Player.Transform.Position), 0.6f, 1.8f);
        Assert.False(hound.Enemy.IsDead);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_dog_stays_with_whom_it_holds_when_a_blow_throws_him_off()
    {
        var hound = MeetOneThatPins();
        EnemyAI.Push(Player.Object.Get<Combatant>()!, Vector3.UnitX * 2.6f);
        Loop.StepFor(0.5f);
        Assert.True(Player.DogPinned);
        // The dog must follow him after the push, neither left behind nor standing inside him.
        Assert.InRange(Vector3.Distance(hound.Transform.Position, Player.Transform.Position), 0.5f, 1.5f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_shoots_the_dog_or_takes_it_away_sets_its_victim_free(bool shot)
    {
        var hound = MeetOneThatPins();
        // Once it dies in the usual way, once it vanishes without dying. The second has no death
        // to set him free, so the hold must also end when the dog is gone.
        if (shot) hound.Enemy.Health!.ApplyDamage(new DamageInfo { amount = 200f, attackerTeam = Team.Players });
        else hound.NetworkObject!.Despawn();
        Loop.StepFor(0.1f);
        Assert.False(Player.motor!.Frozen);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Of_a_pack_only_two_leap_at_a_time()
    {
        TrickYard.Enter();
        // Six dogs side by side, 1.5 m apart, from -4 to 3.5.
        HoundAttack[] pack = [.. Enumerable.Range(0, 6).Select(i => TrickYard.Meet(EnemyRole.Hound, 14f, i * 1.5f - 4f, walks: true).Object.Get<HoundAttack>()!)];
        var (most, leaps) = (0, 0);
        for (var i = 0; i < 20 * 30; i++)
        {
            Loop.StepFor(1f / 30f, 1f / 30f);
            // Windup counts as well as Leap, so a third may not even begin while two are at it.
            // The highest count over 20 seconds (600 frames of 1/30 s) is kept.
            most = Math.Max(most, pack.Count(hound => hound.Doing is HoundAttack.Phase.Windup or HoundAttack.Phase.Leap));
            // Adds one for each dog in the air in each frame; two leaping together count twice.
            leaps += pack.Count(hound => hound.Doing == HoundAttack.Phase.Leap);
        }

        // Exactly two, so a pack that came one after the other would fail as well.
        Assert.Equal(2, most);
        Assert.True(leaps > 30, $"{leaps} frames in the air");
        Assert.Empty(Errors);
    }

    [Theory]
    //          high   wide  bitten
    [InlineData(1.0f,  1.2f, true)]
    [InlineData(1.45f, 1.2f, true)]
    [InlineData(1.4f,  6f,   true)]
    [InlineData(1.7f,  1.2f, false)]
    public void Who_stands_on_something_is_safe_only_if_he_could_not_climb_it(float high, float wide, bool bitten)
    {
        TrickYard.Enter();
        var crate = StandOnCrate(high, wide);
        var (bites, highest) = (0, 0f);
        // Listens before the invulnerability goes, so that the first bite is counted too.
        Player.health!.Damaged.Listen(Player, _ => bites++);
        Player.health.Invulnerable.Release(Player);
        // Half the height below the crate's middle, where the dog starts and to where it must come
        // back.
        var ground = crate.Transform.Position.Y - high * 0.5f;
        var hound = EnemyPool.Spawn(EnemyRole.Hound, crate.Transform.Position with { Y = ground, Z = crate.Transform.Position.Z + 12f }, 180f);
        for (var i = 0; i < 15 * 30; i++)
        {
            // Healed and put back on the crate in each frame, so that neither death nor being
            // thrown off ends the trial before its 15 seconds are over.
            Player.health.ServerSetCurrent(Player.health.max);
            Player.motor!.Teleport(crate.Transform.Position + Vector3.UnitY * (high * 0.5f), 0f);
            Loop.StepFor(1f / 30f, 1f / 30f);
            highest = Math.Max(highest, hound.Transform.Position.Y - ground);
        }

        Assert.Equal(bitten, bites > 0);
        // A dog that bites must truly have come up, at least 0.6 m and at most half a metre above
        // the top: up to 1.95 for a crate of 1.45. One that cannot reach him must stay near the
        // ground and not hop at the side.
        Assert.InRange(highest, bitten ? 0.6f : 0f, bitten ? high + 0.5f : 0.3f);
        // Whatever it did, it may not stay hanging in the air or on the crate.
        Assert.True(TrickYard.Until(() => hound.Transform.Position.Y < ground + 0.1f, 4f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_dog_whose_master_falls_while_it_leaps_up_comes_down_before_it_flees()
    {
        TrickYard.Enter();
        var crate = StandOnCrate(high: 1f, wide: 1.2f).Transform.Position;
        var hound = EnemyPool.Spawn(EnemyRole.Hound, crate with { Y = 0f, Z = crate.Z + 12f }, 180f);
        // Higher than 0.6 m on its way to a crate 1 m high, so it is caught in the middle of the
        // leap.
        Assert.True(TrickYard.Until(() => hound.Transform.Position.Y > 0.6f, 15f));
        hound.Object.Get<HoundAttack>()!.Flee();
        Loop.StepFor(3f, 1f / 30f);
        Assert.Equal(0f, hound.Transform.Position.Y, 0.1f);
        // Being down is not enough; it must then have run away as well.
        Assert.True(Maths.FlatDistance(hound.Transform.Position, crate) > 5f);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(9,  true)]
    [InlineData(10, false)]
    public void Two_charges_at_once_end_nobody_who_was_well_in_the_first_waves(int wave, bool lives)
    {
        TrickYard.Enter();
        // Just the number of the wave matters here, so its plan holds a single empty push. Nine
        // and ten are the two sides of the limit.
        WaveDirector.I!.StartWave(wave, new WaveDef { pushes = [new PushDef()] });
        Player.health!.Invulnerable.Release(Player);
        foreach (var aside in (ReadOnlySpan<float>)[-0.6f, 0.6f])
            TrickYard.Meet(EnemyRole.Hound, 1.4f, aside, EnemyVariant.Bomb).Health!.ApplyDamage(new DamageInfo { amount = 500f, attacker = Player.Object, attackerTeam = Team.Players });
        // Both were killed in the same moment, so both fuses end together, with a second to spare.
        Loop.StepFor(BombCorpse.Fuse + 1f);
        Assert.Empty(BombCorpse.All);
        Assert.Equal(lives, Player.health.IsAlive);
        // He lives, but barely: between 1 and 20 percent are left, so the blasts have not been
        // switched off.
        if (lives) Assert.InRange(Player.health.Fraction, 0.01f, 0.2f);
    }

    /// <summary>He falls to the next one a moment later.</summary>
    [Theory]
    [InlineData(9,  true)]
    [InlineData(10, false)]
    public void Several_bites_at_once_end_nobody_who_was_well_in_the_first_waves(int wave, bool lives)
    {
        TrickYard.Enter();
        WaveDirector.I!.StartWave(wave, new WaveDef { pushes = [new PushDef()] });
        Player.health!.Invulnerable.Release(Player);
        // Without armour each bite counts against his health alone, and the sums are plain.
        Player.health.LoseArmor();
        var dog = TrickYard.Meet(EnemyRole.Hound, 20f);
        // Three bites of 0.6 make 1.8 times his full health within 0.3 s, which would kill him if
        // each counted in full.
        for (var i = 0; i < 3; i++) Bite();
        Assert.Equal(lives, Player.health.IsAlive);
        // The mercy is short: 0.6 s later one more bite must end him. In wave ten he is dead
        // before that, and the last assertion holds already.
        Loop.StepFor(0.6f);
        Bite();
        Assert.False(Player.health.IsAlive);

        void Bite()
        {
            // The dog stands 20 m off and is merely named as the attacker; the damage is dealt
            // directly, so its timing belongs to the test.
            Player.health!.ApplyDamage(new DamageInfo { amount = 0.6f * Player.health.max, kind = DamageKind.Melee, attacker = dog.Object, attackerTeam = Team.Enemies });
            Loop.StepFor(0.1f);
        }
    }

    [Fact]
    public void A_guest_is_held_sees_it_and_frees_himself()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        // Without the director no wave can bring other enemies into the scene.
        WaveDirector.I!.Object.DestroyNow();
        var guest = GameSession.I!.players[1];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        // The host stands 8 m behind the guest and the dog comes 7 m in front of him, so the guest
        // is much the nearer prey.
        Player.motor!.Teleport(PortStreet.Place - Look.Yaw(PortStreet.Yaw).Forward() * 8f, PortStreet.Yaw);
        Partner.Play(0.3f);
        var hound = EnemyPool.Spawn(EnemyRole.Hound, guest.Transform.Position + Look.Yaw(PortStreet.Yaw).Forward() * 7f, 297.4f);
        // Asks the guest's own copy, for ten seconds at most (200 times 0.05).
        for (var i = 0; i < 200 && !partner.Get(() => PlayerCombat.Local!.DogPinned); i++) Partner.Play(0.05f);
        Assert.True(partner.Get(() => PlayerCombat.Local!.DogPinned && PlayerCombat.Local.motor!.Frozen.Value));
        Partner.Play(0.3f);
        partner.Do(() => InputDevices.Tap("key/v"));
        Partner.Play(0.5f);
        // The key was pressed at the guest, but the dog is looked at on the host, so the blow must
        // have come across.
        Assert.True(hound.IsDead);
        Assert.False(partner.Get(() => PlayerCombat.Local!.motor!.Frozen.Value));
        Assert.Empty(Errors);
    }

    [Theory]
    //          metres  hurts
    [InlineData(3f,     true)]
    [InlineData(9f,     false)]
    public void A_dead_bomb_dog_warns_for_three_seconds(float ahead, bool hurts)
    {
        TrickYard.Enter();
        WaveDirector.I!.Object.DestroyNow();
        Player.health!.Invulnerable.Release(Player);
        var dog = TrickYard.Meet(EnemyRole.Hound, ahead, variant: EnemyVariant.Bomb);
        var comrade = TrickYard.Meet(EnemyRole.Hound, ahead, 0.4f, EnemyVariant.Bomb);
        // Neither may walk or attack, so the distance stays as given and the blast alone can hurt.
        dog.Enabled = comrade.Enabled = false;
        var before = Player.health.Current + Player.health.Armor;
        dog.Health!.ApplyDamage(new DamageInfo { amount = 500f, attacker = Player.Object, attackerTeam = Team.Players });
        Loop.StepFor(BombCorpse.Fuse - 0.2f);
        // Just before the fuse ends nothing may have happened yet. The 0.3 s that follow carry it
        // 0.1 s past the end.
        Assert.Equal(before, Player.health.Current + Player.health.Armor);
        Loop.StepFor(0.3f);
        Assert.Equal(hurts, Player.health.Current + Player.health.Armor < before);
        // The second dog stands 0.4 m beside the first and dies of its blast. Its own fuse starts
        // then, hence one more full wait before none may be left.
        Assert.True(comrade.IsDead);
        Loop.StepFor(BombCorpse.Fuse + 0.2f);
        Assert.Empty(BombCorpse.All);
        Assert.Empty(Errors);
    }

    /// <summary>Of all the dead it is the only one out of sight, and so the first who would have to make room.</summary>
    [Fact]
    public void A_dead_bomb_dog_lies_there_until_it_blows()
    {
        TrickYard.Enter();
        // Room for eight bodies, and the eight laid out in front of the player fill it. The dog
        // dies behind him as the ninth.
        GameSettings.SetBodies(8);
        WaveDirector.I!.Object.DestroyNow();
        for (var i = 0; i < 8; i++)
        {
            var fallen = new SceneObject("Corpse") { Transform = { Position = Player.Transform.Position + new Vector3(i - 3.5f, 0f, 10f) } };
            Ragdoll.AdoptStatic(fallen.Transform, null, 0.6f);
        }

        var dog = TrickYard.Meet(EnemyRole.Hound, -9f, variant: EnemyVariant.Bomb);
        dog.Health!.ApplyDamage(new DamageInfo { amount = 500f, attacker = Player.Object, attackerTeam = Team.Players });
        Loop.StepFor(BombCorpse.Fuse - 0.2f);
        // Nine are over the limit, and still none may be on its way out, neither the dog nor one
        // of the others in its stead.
        Assert.Equal(9, Scenes.FindAll<Ragdoll>().Count(static body => !body.Retiring));
        Loop.StepFor(2.5f);
        // Some 2.3 s after the blast the dog is gone and the eight others are still there.
        Assert.Equal(8, Ragdoll.CorpseCount);
    }
}
