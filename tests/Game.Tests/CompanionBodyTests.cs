/*
 * Watches companions as others see them, through the gaps between hands and guns, animation
 * layers, head movement and hidden renderers. Tests of looks alone build a body with Stand and
 * steer it through Preview, with no match around it. Tests that need a player choose the squad
 * before the map starts, switch off the waves and take the companion from CompanionAI.All. Poses
 * follow only when the Loop is stepped, so a change must be stepped before it is measured.
 */
namespace Quellor.Game.Tests;

/// <summary>What companions do with their bodies, as everybody sees it.</summary>
public sealed class CompanionBodyTests : GameTest
{
    private const float Delta = 1f / 60f;

    /// <summary>
    /// Stances are flags and can be joined, as in crouching, which also aims. Speed is in metres a
    /// second and is walked by the test itself: 5 makes about 0.083 m a frame.
    /// </summary>
    private static readonly (string Name, int Stance, float Speed)[] Doings =
    [
        ("at ease", 0, 0f), ("aiming", PlayerNet.StanceAds, 0f), ("strolling", 0, 1.5f), ("crouching", PlayerNet.StanceCrouch | PlayerNet.StanceAds, 0f), ("running", PlayerNet.StanceSprint, 5f),
    ];

    [Fact]
    public void Everybody_keeps_his_hands_on_every_gun_he_carries()
    {
        // Faults are gathered instead of asserted one by one, so a single run names every
        // companion, gun and movement that fails.
        var faults = new List<string>();
        foreach (var who in CompanionDefs.All)
        foreach (var gun in who.ladder)
        {
            var body = Stand(who, Vector3.Zero);
            foreach (var (name, stance, speed) in Doings)
            {
                body.Preview = new PlayerBody.State(stance, 4f, Ballistics.WeaponIndex(GameAssets.I!.Find(gun)));
                // Eighty frames, 1.3 s, let the hands settle after the change of stance before the
                // gaps are read.
                for (var i = 0; i < 80; i++)
                {
                    body.Transform.Position += body.Transform.Forward * (speed * Delta);
                    Loop.Step(Delta);
                }

                // Whoever carries a shield has his left hand there.
                var (left, right) = body.GripGaps;
                // More than three centimetres from the grip is a fault, and so is a negative gap.
                // The left hand is excused for the shield bearer only.
                if (right is < 0f or > 0.03f || (who.kind != CompanionKind.Shield && left is < 0f or > 0.03f)) faults.Add($"{who.displayName} {name} with {gun}: left {left:0.000}, right {right:0.000}");
            }

            body.Object.DestroyNow();
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Fact]
    public void The_launcher_goes_over_the_shoulder_before_the_other_gun_comes()
    {
        var brant = Stand(CompanionDefs.Grenadier, Vector3.Zero);
        Loop.StepFor(1f);
        var look = brant.Object.Get<ShoulderedLauncher>()!;
        Assert.NotNull(look.Instead);
        // The checks follow at 0.2, 0.33 and 0.63 s after this: launcher in one hand, then on the
        // back with empty hands, then both hands on the other gun. Faster or slower movements miss
        // these windows.
        look.stowed = true;
        Loop.StepFor(0.2f);
        Assert.True(look.Instead is not null && look.InOneHand, "still in his right hand");
        Loop.StepFor(0.13f);
        Assert.True(look.Instead is null && look.TakesHands, "on his back, nothing in his hands yet");
        Loop.StepFor(0.3f);
        Assert.True(!look.TakesHands && !look.InOneHand && brant.GripGaps.Right is >= 0f and < 0.03f, "both hands on the other gun");
    }

    [Fact]
    public void Who_helps_somebody_up_does_it_face_to_face()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Loop.Start("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Loop.StepFor(1f);
        var (player, wren) = (PlayerCombat.Local!, CompanionAI.All[0]);
        player.health!.ApplyDamage(new DamageInfo { amount = 1000f, attackerTeam = Team.Enemies });
        Assert.True(player.health.IsDowned);
        // Waits up to 15 s for the companion to arrive and stops as soon as the help begins, so
        // the pose is measured from a known moment.
        for (var i = 0; i < 150 && !wren.Shows(CompanionFlags.Reviving); i++) Loop.StepFor(0.1f);
        Assert.True(wren.Shows(CompanionFlags.Reviving));
        Loop.StepFor(0.8f);
        // The drawn body is measured, not the companion's own object: the two may stand apart
        // during the help, and that gap is checked at the end.
        var body = wren.Object.GetInChildren<Skeleton>()!.Transform;
        var (at, way) = (body.Position, (player.Transform.Position - body.Position).Flat());
        // He keeps a little back from the eyes of whom he helps.
        Assert.InRange(way.Length(), 1.1f, 1.3f);
        Assert.InRange(Look.Angle(body.Forward.Flat(), way), 0f, 4f);
        // Enemies aim at him where he kneels.
        Assert.Equal(0.85f, wren.Combatant.chestHeight, 0.01f);

        // Whom he has got up walks off, and he slides back to his own place.
        for (var left = 1200; left > 0 && player.health.IsDowned; left--) Loop.Step(Delta);
        Assert.False(player.health.IsDowned);
        InputDevices.Feed("key/s", 1f);
        // How far the drawn body is from its owner. Its change from frame to frame is the slide
        // back: at least 1 cm shows that there is one, at most 12 cm that it doesn't jump.
        var (off, farthest) = (body.Position - wren.Transform.Position, 0f);
        for (var frame = 0; frame < 150; frame++)
        {
            Loop.Step(Delta);
            var now = body.Position - wren.Transform.Position;
            farthest = Math.Max(farthest, Vector3.Distance(off, now));
            off = now;
        }

        Assert.InRange(farthest, 0.01f, 0.12f);
    }

    /// <summary>Each movement begins with its own first step, and nobody's head is elsewhere for that.</summary>
    [Fact]
    public void Whoever_walks_off_out_of_a_turn_sways_on()
    {
        new SceneObject("Ground").Add<BoxCollider>(static box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(90f, 1f, 90f)));
        // Six bodies of each companion start walking at frames 20, 26 and so on to 50, so the
        // steps begin in different moments of the turn's end. ToList keeps them; a lazy query
        // would dress new ones at each pass.
        var bodies = CompanionDefs.All.SelectMany((who, row) => Enumerable.Range(0, 6).Select(i => (Body: Stand(who, new Vector3(i * 4f - 12f, 0f, row * 4f - 12f)), Walks: 20 + 6 * i, who.displayName))).ToList();
        var (heads, ways, jumps) = (new Vector3[bodies.Count], new Vector3[bodies.Count], new List<string>());
        for (var frame = 0; frame < 120; frame++)
        {
            foreach (var (body, walks, _) in bodies)
            {
                // Nine frames of ten degrees make a quarter turn before anybody walks.
                if (frame is > 2 and < 12) body.Transform.Rotation *= Look.Yaw(10f);
                // The walk grows to 1.5 m/s over twelve frames, so a jolt of the head can't be
                // blamed on a sudden start.
                if (frame > walks) body.Transform.Position += body.Transform.Forward * (1.5f * Delta * Math.Min(1f, (frame - walks) / 12f));
            }

            Loop.Step(Delta);
            for (var i = 0; i < bodies.Count; i++)
            {
                var head = bodies[i].Body.Head!.Position - bodies[i].Body.Transform.Position;
                var way = head - heads[i];
                // Compares the head's movement in this frame with that in the last, both relative
                // to the body. A steady sway changes little; more than 4 cm is a jump. Frames up
                // to 14 are left out because of the turn.
                if (frame > 14 && Vector3.Distance(way, ways[i]) > 0.04f) jumps.Add($"{bodies[i].displayName}, who walks from frame {bodies[i].Walks} on: {Vector3.Distance(way, ways[i]):0.00} m in frame {frame}");
                (heads[i], ways[i]) = (head, way);
            }
        }

        Assert.True(jumps.Count == 0, string.Join("\n", jumps));
    }

    [Fact]
    public void Brant_lets_go_of_his_launcher_to_help_somebody_up()
    {
        var brant = Stand(CompanionDefs.Grenadier, Vector3.Zero);
        var anim = brant.Object.GetInChildren<Animator>()!;
        Assert.Equal(1f, anim.LayerWeight(LocomotionConfig.UpperLayer));
        // Only the stance changes and the weapon stays the same, so the upper layer must let go
        // because of the help.
        brant.Preview = brant.Preview!.Value with { Stance = PlayerNet.StanceReviving };
        Loop.StepFor(0.5f);
        Assert.Equal(0f, anim.LayerWeight(LocomotionConfig.UpperLayer));
    }

    [Fact]
    public void A_shield_shakes_when_it_is_hit()
    {
        var rook = Stand(CompanionDefs.Shield, Vector3.Zero);
        var anim = rook.Object.GetInChildren<Animator>()!;
        // A shot three metres beside him comes first and must leave the layer at zero, which shows
        // that the shield answers to the place of the hit and not to each shot.
        ShieldProp.FeelShot(rook.Transform.Position + Vector3.UnitX * 3f);
        Loop.Step(Delta);
        Assert.Equal(0f, anim.LayerWeight(LocomotionConfig.HitLayer));
        ShieldProp.FeelShot(rook.Transform.FindDeep("Shield")!.Position);
        Loop.Step(Delta);
        Assert.True(anim.LayerWeight(LocomotionConfig.HitLayer) > 0.5f);
    }

    [Fact]
    public void Rey_has_the_suppressed_gun_that_her_card_promises()
    {
        var (rey, wren) = (Stand(CompanionDefs.Harrier, Vector3.Zero), Stand(CompanionDefs.Wren, Vector3.UnitX * 3f));
        // Both get the very same state, weapon included, so a muzzle that lies 10 cm further out
        // can come only from who carries it.
        wren.Preview = rey.Preview;
        Loop.StepFor(2f);
        Assert.True(rey.Muzzle!.LocalPosition.Z > wren.Muzzle!.LocalPosition.Z + 0.1f);
    }

    [Theory]
    [InlineData(CompanionKind.Wren)]
    [InlineData(CompanionKind.Shield)]
    public void A_friend_who_walks_through_somebody_neither_shoves_him_nor_shows_his_inside(CompanionKind kind)
    {
        GameSession.SquadInstead = [kind];
        Loop.Start("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Loop.StepFor(1f);
        var (player, friend) = (PlayerCombat.Local!.Transform, CompanionAI.All[0]);
        // His own will is switched off, as the test moves him five centimetres a frame through the
        // player.
        friend.Enabled = false;
        var (stood, way) = (player.Position, player.Right);
        for (var x = -1.2f; x < 1.2f; x += 0.05f)
        {
            friend.Object.Get<NavigationAgent>()!.Warp(stood + way * x);
            friend.Transform.Rotation = Look.Along(way);
            Loop.Step(Delta);
            var seen = friend.Object.GetInChildren<SkinnedRenderer>() is { Hidden: false };
            // The comparison with 1 is worked out first: within 0.2 m he must be hidden, beyond
            // 1.1 m seen. Between these he may be either, so the exact distance of the change is
            // left open.
            if (Math.Abs(x) is < 0.2f or > 1.1f) Assert.True(seen == Math.Abs(x) > 1f, $"seen from {x:0.00} m: {seen}");
        }

        Assert.InRange(Vector3.Distance(player.Position, stood), 0f, 0.02f);
    }

    [Fact]
    public void Whoever_stands_in_a_friend_sees_nothing_of_what_he_takes_in_hand()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Loop.Start("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Loop.StepFor(1f);
        var friend = CompanionAI.All[0];
        // Both would go on steering the body; with them off, the Preview set below stays as it is.
        friend.Enabled = friend.Object.Get<CompanionBody>()!.Enabled = false;
        friend.Object.Get<NavigationAgent>()!.Warp(PlayerCombat.Local!.Transform.Position);
        // He is hidden first and gets the new things afterwards, so the test is about parts that
        // are made while he is already out of sight.
        Loop.StepFor(0.2f, Delta);
        var body = friend.Object.Get<PlayerBody>()!;
        body.Preview = body.Preview!.Value with { Weapon = Ballistics.WeaponIndex(EnemyLoadout.W("Bison")), Gear = EquipmentUse.Frag };
        Loop.StepFor(1.5f, Delta);
        // Without this the check below could pass simply because no grenade was ever made.
        Assert.True(body.Transform.FindDeep("FragGrenade").Exists());
        var parts = new List<Renderer>();
        body.Object.GetInChildren(parts);
        Assert.All(parts, static part => Assert.True(part.Hidden, part.Object.Name));
    }

    /// <summary>
    /// Dresses a bare object as the companion, gives him the first gun of his ladder and steps half
    /// a second so that the pose is there. That time passes for bodies made earlier as well.
    /// </summary>
    private static PlayerBody Stand(CompanionDef who, Vector3 at)
    {
        var one = new SceneObject(who.displayName);
        one.Transform.Position = at;
        CompanionLook.Dress(one, who);
        var body = one.Get<PlayerBody>()!;
        body.Preview = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(GameAssets.I!.Find(who.ladder[0])));
        Loop.StepFor(0.5f, Delta);
        return body;
    }
}
