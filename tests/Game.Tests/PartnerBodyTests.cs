/*
 * Checks how a PlayerBody poses its skeleton, by stepping the game loop a frame at a time and
 * measuring where bones end up. Most tests set Preview to a PlayerBody.State, run the loop until
 * that pose has settled, change the state, and then compare bone positions, speeds or the models
 * found under the body. The tests for smooth motion keep the last position and speed of a limb and
 * limit how much its speed may change within one frame. The co-op tests feed input inside
 * partner.Do instead, and read the outcome from the host's players[1]. Settling comes before
 * measuring throughout, since a pose still on its way would spoil the comparison.
 */
namespace Quellor.Game.Tests;

/// <summary>What is seen of a partner, whatever he does.</summary>
public sealed class PartnerBodyTests : GameTest
{
    /// <summary>
    /// Speeds are worked out as distance divided by this value, so the loops that measure them must
    /// step by the same length.
    /// </summary>
    private const float Delta = 1f / 60f;

    /// <summary>Brings somebody in while a frame runs, as a host does.</summary>
    private sealed class Door : Component
    {
        /// <summary>
        /// Preview is set in the callback of Add, so the body has its state from the start.
        /// Switching itself off afterwards keeps the door from bringing in another partner on the
        /// next update.
        /// </summary>
        protected override void OnUpdate()
        {
            new SceneObject("Partner").Add<PlayerBody>(static body => body.Preview = new PlayerBody.State(0, 0f, 0));
            Enabled = false;
        }
    }

    [Fact]
    public void Nobody_stands_there_as_he_was_modelled_in_his_first_picture()
    {
        new SceneObject("Door").Add<Door>();
        // A single step is all there is: the partner is made within it, and must also have been
        // posed within it.
        Loop.Step(Delta);
        Assert.True(Scenes.FindFirst<PlayerBody>()!.Object.GetInChildren<Skeleton>()!.PoseStamp > 0);
    }

    [Fact]
    public void Nobody_lets_go_of_his_gun_while_time_stands_still()
    {
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Preview = new PlayerBody.State(0, 40f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")));
        // The arms get a second to reach the aim first. Otherwise the hand could still be
        // travelling when time stops, and the distance would say nothing about the grip.
        Loop.StepFor(1f, Delta);
        var hand = body.Object.GetInChildren<Skeleton>()!.Bone(HumanBone.RightHand)!;
        var held = hand.Position;
        // The loop goes on stepping for six frames with time held at zero, so the body is still
        // updated while no game time passes. The right hand may stray by a centimetre at most.
        TimeScale.Hold(this, 0f);
        Loop.StepFor(0.1f, Delta);
        Assert.Equal(0f, Vector3.Distance(held, hand.Position), 0.01f);
    }

    /// <summary>
    /// The direction is in degrees relative to the way he faces: ahead, sideways and backwards. The
    /// last row lies still, and there the feet must not step at all.
    /// </summary>
    [Theory]
    [InlineData(0.9f, 0f)]
    [InlineData(0.9f, 90f)]
    [InlineData(0.9f, 180f)]
    [InlineData(0f, 0f)]
    public void Who_is_down_pushes_himself_along_without_sliding(float speed, float way)
    {
        // The box is one metre high and centred half a metre down, so its top lies at zero and the
        // Y of a bone is its height above the ground.
        new SceneObject("Ground").Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f)));
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Preview = new PlayerBody.State(0, 0f, 0, Downed: true);
        Loop.StepFor(1.2f, Delta);
        var bones = body.Object.GetInChildren<Skeleton>()!;
        // The order matters: the loops below take the first two entries as the feet, and only the
        // height check at the end of each frame covers the hand too.
        var limbs = new[] { HumanBone.LeftFoot, HumanBone.RightFoot, HumanBone.LeftHand };
        var before = limbs.Select(limb => bones.Bone(limb)!.Position).ToArray();
        var (slid, hung, steps) = (0f, 0, 0);
        for (var frame = 0; frame < 240; frame++)
        {
            // The test itself moves the body, as nothing else drives it here. At 0.9 m/s that is
            // 0.015 m a frame, or 3.6 m over the 240 frames.
            body.Transform.Position += Look.Yaw(way).Forward() * (speed * Delta);
            Loop.Step(Delta);
            var now = limbs.Select(limb => bones.Bone(limb)!.Position).ToArray();
            // A foot counts as planted only if it is below 0.081 in both this frame and the last,
            // so lifting and landing are left out. A planted foot that was dragged along with the
            // body would move 0.015 in a frame, well over the 0.004 allowed below.
            for (var limb = 0; limb < 2; limb++)
                if (now[limb].Y < 0.081f && before[limb].Y < 0.081f) slid = Math.Max(slid, Vector3.Distance(now[limb], before[limb]));
            if (now[0].Y > 0.09f && now[1].Y > 0.09f) hung++;
            // One step is one rise of the left foot through 0.09. Comparing with the frame before
            // keeps a foot that stays up from being counted again.
            if (now[0].Y > 0.09f && before[0].Y <= 0.09f) steps++;
            Assert.All(now, limb => Assert.InRange(limb.Y, 0.03f, 0.3f));
            before = now;
        }

        Assert.True(slid < 0.004f && hung == 0, $"slid {slid}, both heels up in {hung} frames");
        // Over four seconds, moving needs at least five steps. For the body at rest this line
        // would still let up to four pass, so the next one narrows that to none; for a moving body
        // the next one compares zero with zero.
        Assert.Equal(speed > 0f, steps > 4);
        Assert.Equal(0, speed > 0f ? 0 : steps);
    }

    [Fact]
    public void Who_lies_on_a_ramp_lies_along_it()
    {
        var ramp = new SceneObject("Ramp").Transform;
        ramp.Rotation = Look.Euler(20f, 0f);
        // The top face of the box passes through the ramp's own origin, which is also the world's.
        // The dot product of a world position with the ramp's up axis is therefore the height
        // above the slope, whatever its tilt.
        ramp.Object.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(10f, 1f, 10f)));
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Preview = new PlayerBody.State(PlayerNet.StanceProne, 0f, 0);
        Loop.StepFor(2f, Delta);
        // Feet kept level with the body, as on flat ground, would end up inside the slope or well
        // above it. Between 0 and 0.25 above the surface they follow it.
        foreach (var foot in (ReadOnlySpan<HumanBone>)[HumanBone.LeftFoot, HumanBone.RightFoot])
            Assert.InRange(Vector3.Dot(body.Object.GetInChildren<Skeleton>()!.Bone(foot)!.Position, ramp.Up), 0f, 0.25f);
    }

    /// <summary>From anything to anything, no limb is somewhere else from one frame to the next.</summary>
    [Fact]
    public void A_partner_moves_over_from_one_occupation_to_the_next()
    {
        // This limits the change of speed between two frames, not the speed itself. A limb at rest
        // that is suddenly 0.27 m away one frame later has gained 16 m/s and is right at the
        // limit.
        const float fastestBlow = 16f;
        new SceneObject("Ground").Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f)));
        var rifle = Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel"));
        var aims = new PlayerBody.State(0, 0f, rifle);
        // The first and the last entry have a special part: the pairs below are built from index
        // 0, standing with the rifle, and the last index, lying downed.
        PlayerBody.State[] all =
        [
            aims, aims with { Stance = PlayerNet.StanceCrouch }, aims with { Stance = PlayerNet.StanceProne }, aims with { Stance = PlayerNet.StanceReload }, aims with { Weapon = 0 },
            aims with { Gear = EquipmentUse.Frag }, aims with { Gear = EquipmentUse.Claymore }, aims with { Acts = new(Throws: 1) }, aims with { Acts = new(Blows: 1) }, aims with { Acts = new(Plants: 1) },
            aims with { Carries = CarriedGear.Sentry }, aims with { Carries = CarriedGear.Missile }, aims with { Stance = PlayerNet.StanceReviving }, aims with { Weapon = 0, Downed = true },
        ];
        HumanBone[] limbs = [HumanBone.Head, HumanBone.LeftHand, HumanBone.RightHand, HumanBone.LeftFoot, HumanBone.RightFoot, HumanBone.LeftLowerArm, HumanBone.RightLowerArm];
        var bodies = new List<(PlayerBody Body, Skeleton Bones, int From, int To)>();
        // Each of the 14 states is paired with the first and the last one, in both directions,
        // which makes 14 * 2 * 2 = 56 bodies. They run side by side in one pass. The few that pair
        // a state with itself must simply stay calm.
        for (var i = 0; i < all.Length; i++)
            foreach (var to in (ReadOnlySpan<int>)[0, all.Length - 1])
                for (var back = 0; back < 2; back++)
                {
                    var body = new SceneObject("Partner").Add<PlayerBody>();
                    // Eight to a row and three metres apart, seven rows in all. The integer
                    // division gives the row, and the whole grid lies well within the ground of 60
                    // by 60.
                    body.Transform.Position = new Vector3(bodies.Count % 8 * 3f - 12f, 0f, bodies.Count / 8 * 3f - 12f);
                    body.Preview = all[back == 0 ? i : to];
                    // The skeleton is left null here and filled in once the loop has run, so
                    // nothing may read Bones before then.
                    bodies.Add((body, null!, back == 0 ? i : to, back == 0 ? to : i));
                }

        Loop.StepFor(1.5f, Delta);
        // The entries are value tuples, so changing one inside a loop would only change a copy.
        // The list is built anew instead.
        bodies = bodies.ConvertAll(one => one with { Bones = one.Body.Object.GetInChildren<Skeleton>()! });
        var (places, speeds) = (new Vector3[bodies.Count, limbs.Length], new Vector3[bodies.Count, limbs.Length]);
        var jumps = new List<string>();
        for (var frame = 0; frame < 90; frame++)
        {
            // The switch waits until frame 3 because the measuring needs a run-up. Frame 0
            // measures from the zeros of a new array and gets a false speed, frame 1 gets a true
            // speed but has the false one to compare with, and frame 2 is the first that can be
            // judged.
            if (frame == 3) bodies.ForEach(one => one.Body.Preview = all[one.To]);
            Loop.Step(Delta);
            for (var i = 0; i < bodies.Count; i++)
                for (var limb = 0; limb < limbs.Length; limb++)
                {
                    var at = bodies[i].Bones.Bone(limbs[limb])!.Position;
                    var speed = (at - places[i, limb]) / Delta;
                    // Jumps are collected rather than asserted at once, so a failing run lists
                    // every pair, limb and frame that broke the limit.
                    if (frame > 1 && (speed - speeds[i, limb]).Length() > fastestBlow) jumps.Add($"{all[bodies[i].From]} to {all[bodies[i].To]}: {limbs[limb]} {(speed - speeds[i, limb]).Length():0} m/s in frame {frame}");
                    (places[i, limb], speeds[i, limb]) = (at, speed);
                }
        }

        Assert.True(jumps.Count == 0, string.Join("\n", jumps));
    }

    /// <summary>A shield comes to the arm, and a launcher takes the place of a gun that points the other way.</summary>
    [Fact]
    public void Hands_are_seen_on_their_way_to_a_shield_and_over_the_shoulder()
    {
        const float fastest = 16f;
        new SceneObject("Ground").Add<BoxCollider>(static box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f)));
        var bodies = new List<PlayerBody>();
        // Bodies 0 and 1 carry a shield and no gun, the second of them with another angle. Bodies
        // 2 and 3 are dressed as grenadiers with a rifle, the last one in the aiming stance.
        for (var i = 0; i < 4; i++)
        {
            var who = new SceneObject("Partner");
            who.Transform.Position = new Vector3(i * 3f, 0f, 0f);
            if (i < 2) who.Add<PlayerShield>();
            else CompanionLook.Dress(who, CompanionDefs.Grenadier);
            // A body that is already on the object is used as it is, so there is no second one to
            // pose the same partner.
            var body = who.GetOrAdd<PlayerBody>();
            body.Preview = new PlayerBody.State(i == 3 ? PlayerNet.StanceAds : 0, i == 1 ? -35f : 0f, i < 2 ? 0 : Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")));
            bodies.Add(body);
        }

        HumanBone[] hands = [HumanBone.LeftHand, HumanBone.RightHand];
        var (places, speeds, jumps) = (new Vector3[bodies.Count, 2], new Vector3[bodies.Count, 2], new List<string>());
        for (var frame = 0; frame < 360; frame++)
        {
            // The state flips every 90 frames: at 90 and 270 to the arm or to stowed, at 180 back
            // again. Both directions are thus seen, with a second and a half to finish each.
            var other = frame / 90 % 2 == 1;
            foreach (var body in bodies)
                if (body.Object.Get<PlayerShield>() is { } shield) shield.shown = other ? ShieldState.Arm : ShieldState.Slung;
                else body.Object.Get<ShoulderedLauncher>()!.stowed = other;
            Loop.Step(Delta);
            for (var i = 0; i < bodies.Count; i++)
                for (var hand = 0; hand < 2; hand++)
                {
                    var at = bodies[i].Object.GetInChildren<Skeleton>()!.Bone(hands[hand])!.Position;
                    var speed = (at - places[i, hand]) / Delta;
                    // The first second is left out while the bodies settle from their starting
                    // pose. The first flip, at frame 90, comes well after that.
                    if (frame > 60 && Vector3.Distance(speed, speeds[i, hand]) > fastest) jumps.Add($"{i}: {hands[hand]} {Vector3.Distance(speed, speeds[i, hand]):0} m/s in frame {frame}");
                    (places[i, hand], speeds[i, hand]) = (at, speed);
                }
        }

        Assert.True(jumps.Count == 0, string.Join("\n", jumps));
    }

    /// <summary>He holds one thing up while the last one flies.</summary>
    [Fact]
    public void Who_throws_a_charge_is_seen_to_take_its_remote()
    {
        const float fastestThrow = 16f;
        var body = new SceneObject("Partner").Add<PlayerBody>();
        var holds = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")), Gear: EquipmentUse.C4);
        body.Preview = holds;
        Loop.StepFor(1f, Delta);
        HumanBone[] hands = [HumanBone.LeftHand, HumanBone.RightHand];
        var bones = body.Object.GetInChildren<Skeleton>()!;
        var (places, speeds) = (new Vector3[2], new Vector3[2]);
        for (var frame = 0; frame < 60; frame++)
        {
            // Gear and throw count change in the same frame, so the hands have to finish the throw
            // and reach for the remote at once.
            if (frame == 5) body.Preview = holds with { Gear = EquipmentUse.Detonate, Acts = new(Throws: 1) };
            Loop.Step(Delta);
            for (var i = 0; i < 2; i++)
            {
                var at = bones.Bone(hands[i])!.Position;
                var speed = (at - places[i]) / Delta;
                if (frame > 1) Assert.True(Vector3.Distance(speed, speeds[i]) < fastestThrow, $"{hands[i]} {Vector3.Distance(speed, speeds[i]):0} m/s in frame {frame}");
                (places[i], speeds[i]) = (at, speed);
            }
        }
    }

    [Fact]
    public void Who_lies_on_his_belly_is_seen_and_heard_to_strike_but_throws_nothing()
    {
        new SceneObject("Ground").Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f)));
        var lies = new PlayerBody.State(PlayerNet.StanceProne, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")));
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Preview = lies;
        Loop.StepFor(2.5f, Delta);
        var hand = body.Object.GetInChildren<Skeleton>()!.Bone(HumanBone.LeftHand)!;
        // The order of these calls matters. The throw comes first and must barely move the hand,
        // and the second call keeps Throws at 1, so only the blow is new and the movement must
        // come from it.
        Assert.InRange(Moves(new(Throws: 1)), 0f, 0.1f);
        Assert.False(body.Transform.FindDeep("FieldKnife").Exists());
        Assert.InRange(Moves(new(Throws: 1, Blows: 1)), 0.25f, 1f);
        Assert.True(body.Transform.FindDeep("FieldKnife").Exists());
        // The blow was watched for 18 frames, or 0.3 seconds, with the knife still out at the end.
        // Half a second more must be enough to put it away.
        Loop.StepFor(0.5f, Delta);
        Assert.False(body.Transform.FindDeep("FieldKnife").Exists());

        float Moves(HandActs acts)
        {
            // Takes the farthest distance from the starting place rather than the last one, since
            // a hand that strikes and returns would end close to where it began. It also checks on
            // each frame that the hand stays above the ground.
            var (from, farthest) = (hand.Position, 0f);
            body.Preview = lies with { Acts = acts };
            for (var i = 0; i < 18; i++)
            {
                Loop.Step(Delta);
                farthest = Math.Max(farthest, Vector3.Distance(from, hand.Position));
                Assert.True(hand.Position.Y > 0f);
            }

            return farthest;
        }
    }

    [Theory]
    [InlineData(ShieldState.Slung, true)]
    [InlineData(ShieldState.Arm, false)]
    public void A_partner_strikes_with_his_knife_unless_that_hand_has_a_shield(ShieldState shield, bool knife)
    {
        var stands = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Pike9")));
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Object.Add<PlayerShield>().shown = shield;
        body.Preview = stands;
        Loop.StepFor(1f, Delta);
        body.Preview = stands with { Acts = new(Blows: 1) };
        // The look is taken in the middle of the blow, because the knife is only there for a short
        // while.
        Loop.StepFor(0.2f, Delta);
        Assert.Equal(knife, body.Transform.FindDeep("FieldKnife").Exists());
    }

    [Fact]
    public void A_shield_on_the_back_of_a_partner_lies_down_with_him()
    {
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Object.Add<PlayerShield>().shown = ShieldState.Slung;
        body.Preview = new PlayerBody.State(PlayerNet.StanceProne, 0f, 0);
        Loop.StepFor(1.5f, Delta);
        // The Y of a unit axis is the cosine of its angle to the vertical. Within 0.6 either way,
        // the shield's up axis leans at least 53 degrees from upright, so it can't still stand as
        // on a walking man.
        Assert.InRange(body.Transform.FindDeep("Shield")!.Up.Y, -0.6f, 0.6f);
    }

    [Theory]
    [InlineData(0, CarriedGear.Sentry, "SentryGun")]
    [InlineData((int)PlayerNet.StanceProne, CarriedGear.Sentry, "SentryGun")]
    [InlineData((int)PlayerNet.StanceProne, CarriedGear.GrenadeSentry, "GrenadeSentry")]
    public void A_partner_holds_a_sentry_over_the_ground(int stance, CarriedGear load, string model)
    {
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Preview = new PlayerBody.State(stance, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")), Carries: load);
        Loop.StepFor(2f, Delta);
        var sentry = body.Transform.FindDeep(model)!.Position;
        var hand = body.Object.GetInChildren<Skeleton>()!.Bone(HumanBone.LeftHand)!.Position;
        // The body stands at height zero, so the sentry's origin must not sink below his feet. The
        // left hand has to be 0.4 to 0.6 above it, both standing and prone.
        Assert.True(sentry.Y > -0.01f && hand.Y - sentry.Y is > 0.4f and < 0.6f, $"{sentry} {hand}");
    }

    [Fact]
    public void A_partner_takes_one_hand_off_his_rocket_launcher_to_throw()
    {
        var aims = new PlayerBody.State(0, 0f, -1);
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Object.Add<PlayerLauncher>().raised = true;
        body.Preview = aims;
        Loop.StepFor(1.5f, Delta);
        var hand = body.Object.GetInChildren<Skeleton>()!.Bone(HumanBone.LeftHand)!;
        var onTube = hand.Position;
        body.Preview = aims with { Gear = EquipmentUse.Frag };
        Loop.StepFor(0.6f, Delta);
        // The position on the tube was copied before the gear changed. The hand must leave it by
        // at least 0.3, yet stay within an arm's reach.
        Assert.InRange(Vector3.Distance(onTube, hand.Position), 0.3f, 1f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData((int)PlayerNet.StanceProne)]
    public void A_partner_aims_his_rocket_launcher_from_the_shoulder(int stance)
    {
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Object.Add<PlayerLauncher>().raised = true;
        body.Preview = new PlayerBody.State(stance, 0f, -1);
        Loop.StepFor(2f, Delta);
        var shoulder = body.Object.GetInChildren<Skeleton>()!.Bone(HumanBone.RightUpperArm)!.Position;
        Assert.InRange(body.Transform.FindDeep("Gun_RocketLauncher")!.Position.Y - shoulder.Y, -0.1f, 0.2f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData((int)PlayerNet.StanceReviving)]
    public void A_partner_has_one_rocket_launcher(int stance)
    {
        // The launcher is asked for twice here, as the weapon of the state and as the raised
        // PlayerLauncher, yet only one model may be seen.
        var aims = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(RocketLauncherWeapon.Data));
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Object.Add<PlayerLauncher>().raised = true;
        body.Preview = aims;
        Loop.StepFor(1.5f, Delta);
        // With stance 0 this is the same state again, so that row checks plain aiming. The other
        // row checks the change to reviving.
        body.Preview = aims with { Stance = stance };
        Loop.StepFor(1.5f, Delta);
        Assert.Equal(1, Tubes(body.Transform));

        // Walks the whole tree below the body and counts objects of that exact name that are
        // active, so a hidden model doesn't count.
        static int Tubes(Transform at)
        {
            var count = at.Object is { Active: true, Name: "Gun_RocketLauncher" } ? 1 : 0;
            foreach (var part in at.Children) count += Tubes(part);
            return count;
        }
    }

    /// <summary>Whoever is helped up has a hand that pulls him, and whoever isn't props himself on his own.</summary>
    [Fact]
    public void A_partner_is_on_his_feet_before_he_takes_up_his_rocket_launcher()
    {
        var aims = new PlayerBody.State(0, 0f, -1);
        var body = new SceneObject("Partner").Add<PlayerBody>();
        var launcher = body.Object.Add<PlayerLauncher>();
        launcher.raised = true;
        body.Preview = aims with { Downed = true };
        Loop.StepFor(1.5f, Delta);
        body.Preview = aims;
        // The launcher stays raised throughout; only the body's state changes. It must not have
        // the hands 0.9 seconds after he starts to rise, and must have them after 2.4.
        Loop.StepFor(0.9f, Delta);
        Assert.False(launcher.TakesHands);
        Loop.StepFor(1.5f, Delta);
        Assert.True(launcher.TakesHands);
    }

    /// <summary>Rounds left, a better gun and quick hands halve the time that it usually takes.</summary>
    [Theory]
    [InlineData(0.51f, true)]
    [InlineData(0.2f, false)]
    public void A_partners_new_magazine_is_heard_however_quick_he_is_unless_he_leaves_off(float part, bool heard)
    {
        var rifle = EnemyLoadout.W("Kestrel")!;
        var aims = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(rifle));
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Preview = aims;
        Loop.StepFor(0.5f, Delta);
        body.Preview = aims with { Stance = PlayerNet.StanceReload };
        // The time is a share of the rifle's own reload time, so the rows hold if that is retuned.
        // At 0.51 he is just past half and counts as done, at 0.2 he has broken off.
        Loop.StepFor(part * rifle.reloadTime, Delta);
        body.Preview = aims;
        Loop.Step(Delta);
        // The sound is looked for one frame after the reload ends, among sources that are playing,
        // by the beginning of the clip's name.
        Assert.Equal(heard, Scenes.FindAll<SoundSource>().Exists(static source => source is { Playing: true, Clip: not null } && source.Clip.Name.StartsWith("GunMech/magin", StringComparison.Ordinal)));
    }

    /// <summary>A bolt has flown away with the shot, and a tube under the barrel has no magazine.</summary>
    [Theory]
    [InlineData("Kestrel", false, true)]
    [InlineData("Kestrel", true, false)]
    [InlineData("MG_Crossbow_Dustline", false, false)]
    public void A_partner_drops_only_magazines_when_he_reloads(string name, bool tube, bool drops)
    {
        var aims = new PlayerBody.State(tube ? PlayerNet.StanceLauncher : 0, 0f, Ballistics.WeaponIndex(RunSave.FindWeapon(name)));
        var body = new SceneObject("Partner").Add<PlayerBody>();
        body.Preview = aims;
        Loop.StepFor(0.5f, Delta);
        // The stance is a set of flags, so the reload is added with an or. Replacing it would lose
        // the launcher flag, and the tube row would test an ordinary reload.
        body.Preview = aims with { Stance = aims.Stance | PlayerNet.StanceReload };
        Loop.StepFor(1f, Delta);
        Assert.Equal(drops, Scenes.FindAll<MeshRenderer>().Exists(static part => part.Object.Name == "DroppedMag"));
    }

    [Fact]
    public void The_host_sees_what_a_guests_hands_do()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var (net, bones) = (guest.Object.Get<PlayerNet>()!, guest.Object.GetInChildren<Skeleton>()!);
        // Measured in the guest's own space, so walking or turning doesn't count as reaching
        // forward.
        float HandAhead() => guest.Transform.InverseTransformPoint(bones.Bone(HumanBone.LeftHand)!.Position).Z;

        partner.Do(() => InputDevices.Tap("key/v"));
        var (farthest, knife) = (0f, false);
        for (var i = 0; i < 40; i++)
        {
            Partner.Step(Delta);
            farthest = Math.Max(farthest, HandAhead());
            // Knife and reach are gathered over all 40 frames, since both pass during the blow.
            // Afterwards the knife must be gone and the one tap counted as one blow.
            knife |= guest.Transform.FindDeep("FieldKnife").Exists();
        }

        Assert.True(farthest > 0.55f && knife, $"{farthest} {knife}");
        Assert.False(guest.Transform.FindDeep("FieldKnife").Exists());
        Assert.Equal(1, net.Acts.Blows);

        // Feed holds the button down until ReleaseAll, unlike the tap above. Fires must be seen at
        // some point while it is held, and must be off again 0.4 seconds after the release.
        partner.Do(() => InputDevices.Feed("mouse/leftButton", 1f));
        var fires = false;
        for (var i = 0; i < 20; i++)
        {
            Partner.Step(Delta);
            fires |= net.Acts.Fires;
        }

        Assert.True(fires);
        partner.Do(InputDevices.ReleaseAll);
        Partner.Play(0.4f);
        Assert.False(net.Acts.Fires);

        // The grenade is looked for while the key is still held, and the throw is counted after it
        // is let go.
        partner.Do(() => InputDevices.Feed("key/g", 1f));
        Partner.Play(0.6f);
        Assert.True(guest.Transform.FindDeep("FragGrenade").Exists());
        partner.Do(InputDevices.ReleaseAll);
        Partner.Play(0.6f);
        Assert.Equal(1, net.Acts.Throws);
        Assert.Empty(Errors);
    }

    /// <summary>A machine without a graphics card may take that long for a picture.</summary>
    [Fact]
    public void A_partner_with_five_pictures_a_second_is_seen_to_fire()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        var net = GameSession.I!.players[1].Object.Get<PlayerNet>()!;
        Partner.Play(2f, 0.2f);
        partner.Do(static () => InputDevices.Feed("mouse/leftButton", 1f));
        var fires = false;
        // Ten frames of 0.2 seconds make two seconds of held fire, and one of them showing Fires
        // is enough.
        for (var i = 0; i < 10; i++)
        {
            Partner.Step(0.2f);
            fires |= net.Acts.Fires;
        }

        Assert.True(fires);
        partner.Do(InputDevices.ReleaseAll);
        Partner.Play(0.6f, 0.2f);
        Assert.False(net.Acts.Fires);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_guest_takes_his_rocket_launcher_off_the_shoulder_to_steer_a_missile()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        // The missile is stocked on the host's copy of the guest here, and given on the partner's
        // own side below.
        guest.Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.GuidedMissile);
        partner.Do(static () =>
        {
            var gear = PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;
            gear.OwnerTakeRocketLauncher();
            gear.TryGiveSupport(SupportKind.GuidedMissile);
        });
        Partner.Play(1.5f);
        var launcher = guest.Object.Get<PlayerLauncher>()!;
        // Without this check the last assertion could pass for a guest who never had the launcher
        // in his hands.
        Assert.True(launcher.TakesHands);
        partner.Do(static () => InputDevices.Tap("key/4"));
        Partner.Play(1.5f);
        Assert.Equal((CarriedGear.Missile, false), (guest.Object.Get<PlayerNet>()!.Carries, launcher.TakesHands));
    }

    /// <summary>Four fields of one number, and counts that tell what is new.</summary>
    [Fact]
    public void Hands_travel_in_one_number()
    {
        var held = GunSkinRules.PackHeld(0xabc, 0x9d);
        // The first count goes in as 7 and comes back as 3, which is what two bits keep of it. The
        // other counts fit and return unchanged, and neither attachments nor camo may be touched
        // by the overflow.
        var word = NetAnimRules.Pack(held, CarriedGear.Missile, new HandActs(true, 7, 2, 1));
        Assert.Equal((0xabc, 0x9d, CarriedGear.Missile, new HandActs(true, 3, 2, 1)), (NetAnimRules.AttachmentsOf(word), GunSkinRules.UnpackCamo(word), NetAnimRules.GearOf(word), NetAnimRules.ActsOf(word)));
        Assert.Equal(CarriedGear.None, NetAnimRules.GearOf(0xf000));
        // One attachment more would look like a sentry in his hands.
        Assert.All(Attachments.All, static one =>
        {
            // Each attachment is packed alone as its own bit. It must come back as that bit and
            // must not spill into the gear field.
            var dressed = NetAnimRules.Pack(GunSkinRules.PackHeld(1 << (int)one, 0), CarriedGear.None, default);
            Assert.Equal((1 << (int)one, CarriedGear.None), (NetAnimRules.AttachmentsOf(dressed), NetAnimRules.GearOf(dressed)));
        });
        NetAnimRules.Counter seen = default;
        // The first count only sets the starting point, so 3 gives 0, and a repeated count gives 0
        // too. From 3 to 1 is two new ones, as the count wraps at four: 3, 0, 1. The lambda
        // captures the counter itself, so its state carries over from one count to the next.
        Assert.Equal([0, 0, 2, 0, 1], new[] { 3, 3, 1, 1, 2 }.Select(count => seen.New(count)));
    }
}
