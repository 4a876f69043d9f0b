/*
 * Kills soldiers, bosses, players and companions, steps the game loop, and measures where the
 * bones of their ragdolls are. Some tests go through Health, and so through the whole way from hit
 * to corpse; others pose a body with Stand and throw it with Fell, or put down a motionless one
 * with Lay where only the number of bodies matters. Ground has to be there before anybody falls,
 * from Block or from the yard of TrickYard. The results depend on simulated time, so the waits
 * belong to what is checked.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>How the dead fall, lie and go.</summary>
public sealed class CorpseTests : GameTest
{
    /// <summary>
    /// Height and depth of one step in metres. The blocks of the stair and GroundAt both count with
    /// them, and would disagree if either used numbers of its own.
    /// </summary>
    private const float Rise = 0.16f, Tread = 0.3f;

    /// <summary>
    /// One round of falls for each. "run forward" is also compared by name, to give that body the
    /// speed of a run.
    /// </summary>
    private static readonly string[] Poses = ["idle aiming", "run forward", "crouch idle", "walk forward"];

    /// <summary>
    /// The bones that are watched. Where the muzzle is watched too, it is appended after them, so
    /// the index Ends.Length means the muzzle.
    /// </summary>
    private static readonly HumanBone[] Ends =
        [HumanBone.Hips, HumanBone.UpperChest, HumanBone.Head, HumanBone.LeftHand, HumanBone.RightHand, HumanBone.LeftFoot, HumanBone.RightFoot];

    /// <summary>Shots and blasts from all around, on level ground and on a stair.</summary>
    [Fact]
    public void Whoever_falls_lies_still_within_four_seconds_close_by_and_above_the_ground()
    {
        Block(new Vector3(30f, -0.5f, 0f), new Vector3(140f, 1f, 80f));
        // Each step is a block that reaches from the ground to its own top, hence the centre at
        // half its height. The first covers z 20 to 20.3 and is 0.16 m high, the last ends at z
        // 27.2 with 3.84 m.
        for (var step = 0; step < 24; step++) Block(new Vector3(30f, (step + 1) * Rise * 0.5f, 20f + (step + 0.5f) * Tread), new Vector3(140f, (step + 1) * Rise, Tread));
        // Faults are gathered instead of asserted at once, so that one run names every body that
        // fell badly.
        var faults = new List<string>();
        for (var round = 0; round < Poses.Length; round++)
        {
            var falls = new List<(string Name, Ragdoll Body, Vector3 From)>();
            for (var i = 0; i < 8; i++)
            {
                // The whole-number division puts two bodies at each x, 15 m from the next pair:
                // the even one on level ground, the odd one on the stair. At z 24 that is step 14,
                // 2.24 m up.
                var place = new Vector3(i / 2 * 15f, 0f, i % 2 == 0 ? 0f : 24f);
                place.Y = GroundAt(place.Z);
                // Eight directions 45 degrees apart, shifted by 11 in each round so that no pose
                // repeats those of another.
                var way = Look.Yaw(i * 45f + round * 11f).Forward();
                falls.Add(($"{Poses[round]}, {(i % 2 == 0 ? "level" : "stair")}, {(Manner)(i % 3)} towards {i * 45 + round * 11}", Fell(Stand(place, Poses[round]), way, (Manner)(i % 3), Poses[round] == "run forward"), place));
            }

            // 330 frames are 5.5 seconds: the last second and a half shows whether they stay at
            // rest after the four they are given.
            for (var frame = 0; frame < 330; frame++)
            {
                Loop.Step(1f / 60f);
                foreach (var (name, body, from) in falls)
                    foreach (var bone in Ends)
                    {
                        var at = Bone(body, bone);
                        if (at.Y > from.Y + 2.3f) faults.Add($"{name}: {bone} flies at {at.Y - from.Y:0.0} m");
                        // The first second is left out. Measuring the ground 8 cm further down the
                        // stair lets a bone at the edge of a step count for the lower one, and
                        // another 8 cm of depth is forgiven.
                        if (frame > 60 && at.Y < GroundAt(at.Z - 0.08f) - 0.08f) faults.Add($"{name}: {bone} is {GroundAt(at.Z) - at.Y:0.00} m in the ground");
                        if (frame > 240 && !body.AtRest) faults.Add($"{name}: moves after {frame / 60f:0.0} s");
                    }
            }

            foreach (var (name, body, from) in falls)
            {
                var hips = Bone(body, HumanBone.Hips);
                if (Vector3.Distance(hips, from) > 5f) faults.Add($"{name}: lies {Vector3.Distance(hips, from):0.0} m away");
                if (Bone(body, HumanBone.Head).Y > GroundAt(hips.Z) + 0.9f) faults.Add($"{name}: sits");
                // The next round uses the same places, and its bodies would otherwise fall onto
                // these.
                body.Object.DestroyNow();
            }
        }

        // A fault can come back in every frame, so only the first of each body is shown. What
        // stands before the colon is its name, which therefore mustn't contain one.
        Assert.True(faults.Count == 0, string.Join("\n", faults.DistinctBy(fault => fault[..fault.IndexOf(':')])));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_oldest_that_nobody_sees_go_first_and_players_bodies_stay()
    {
        GameSettings.SetBodies(8);
        // The camera stands at the origin and looks along +Z: bodies at z 10 are in view, those at
        // -9 and -12 behind it.
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Add<Camera>();
        var seen = Enumerable.Range(0, 3).Select(i => Lay(new Vector3(i, 0f, 10f))).ToList();
        var player = Lay(new Vector3(0f, 0f, -9f));
        player.Pinned = true;
        var unseen = Enumerable.Range(0, 12).Select(i => Lay(new Vector3(i, 0f, -12f))).ToList();
        Loop.StepFor(0.5f);
        Assert.All(seen, one => Assert.False(one.Retiring));
        Assert.False(player.Retiring);
        // Three seen and twelve unseen make 15 against a limit of 8, as the pinned player doesn't
        // count: seven go. The two counts together say that they are the seven oldest and nobody
        // else.
        Assert.Equal(7, unseen.TakeWhile(one => one.Retiring).Count());
        Assert.Equal(7, unseen.Count(one => one.Retiring));
        // Whoever goes sinks into the ground, and still exists while he does.
        Assert.True(unseen[0].Transform.Position.Y < 0f);
        Loop.StepFor(1.5f);
        // By now the seven have sunk: of 16 bodies, eight and the player are left.
        Assert.Equal(9, Ragdoll.CorpseCount);

        // Of those in view, eight more than wanted may stay.
        for (var i = 0; i < 20; i++) Lay(new Vector3(i * 0.2f, 0f, 12f));
        // Twenty more bring those that aren't pinned to 28. Twelve of them have to go, which
        // leaves 16 and the player.
        Loop.StepFor(2.5f);
        Assert.Equal(8 + 8 + 1, Ragdoll.CorpseCount);
    }

    [Fact]
    public void A_killed_soldier_drops_his_gun_beside_him_and_stays_when_the_enemy_is_gone()
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var enemy = new SceneObject("Enemy");
        var health = enemy.Add<Health>(made => made.team = Team.Enemies);
        var body = enemy.Add<SoldierBody>();
        body.Build(GameAssets.I!.Enemy(EnemyRole.Standard));
        Loop.StepFor(0.3f);
        var muzzle = body.MuzzlePosition;
        // The gun is held up before the shot; otherwise its place near the ground later on would
        // prove no fall.
        Assert.True(muzzle.Y > 1.1f);
        health.ApplyDamage(new DamageInfo
        {
            amount = 500f, kind = DamageKind.Bullet, direction = -Vector3.UnitZ, point = new Vector3(0f, 1.3f, 0.1f), origin = new Vector3(0f, 1.4f, 3f), attackerTeam = Team.Players,
        });
        Loop.StepFor(4f);
        Assert.InRange(body.MuzzlePosition.Y, 0f, 0.25f);
        // The corpse has to outlive the enemy, so it is looked up after he has been destroyed.
        enemy.DestroyNow();
        Loop.StepFor(0.1f);
        var corpse = Scenes.FindFirst<Ragdoll>()!;
        // The shot flies towards -Z, so he has to end up on that side of where he stood.
        Assert.True(Bone(corpse, HumanBone.Hips).Z < -0.3f, "he fell against the shot");
        Assert.InRange(Bone(corpse, HumanBone.Head).Y, 0f, 0.5f);
        Assert.Empty(Errors);
    }

    /// <summary>Over a bad line, a guest hears of the fall before he hears of the hit.</summary>
    [Fact]
    public void A_guest_sees_a_blast_throw_whoever_it_kills()
    {
        var health = new SceneObject("Enemy").Add<Health>(static made => (made.team, made.IsMirror) = (Team.Enemies, true));
        var death = default(DeathRagdoll.Hit);
        // The last argument points along X while the blast pushes along Z, so a result of Z shows
        // that the way was read from the hit.
        health.Died.ListenAlways(hit => death = DeathRagdoll.Read(hit, health, Vector3.UnitX));
        health.MirrorFall(new DamageInfo { amount = 200f, kind = DamageKind.Explosion, direction = Vector3.UnitZ });
        Assert.True(death.IsBlast);
        Assert.Equal(Vector3.UnitZ, death.Way);
    }

    /// <summary>A guest is told where the thrower stands: here, behind whom he has killed.</summary>
    [Theory]
    [InlineData(2f)]
    [InlineData(-4f)]
    public void A_blast_throws_whoever_it_kills_away_from_where_it_burst(float told)
    {
        var chest = new Vector3(0f, 1.3f, 0f);
        // The direction leads from a burst at z 2 to the chest, while the origin is the place of
        // the thrower. With -4 he stands on the other side, and a centre taken from him would
        // throw the dead man the wrong way.
        var hit = new DamageInfo { amount = 100f, kind = DamageKind.Explosion, point = chest, direction = (chest - new Vector3(0f, 0.4f, 2f)).Direction(), origin = new Vector3(0f, 0.05f, told) };
        Assert.InRange(DeathRules.BlastCenter(hit, Vector3.Zero, Vector3.UnitX).Z, 1f, 2f);
    }

    /// <summary>Nobody stays on his knees, with his seat up or his knees drawn up.</summary>
    [Fact]
    public void Who_has_been_shot_lies_flat()
    {
        Block(new Vector3(20f, -0.5f, 0f), new Vector3(80f, 1f, 40f));
        EnemyRole[] roles = [EnemyRole.Standard, EnemyRole.Heavy, EnemyRole.Bastion];
        var healths = new List<Health>();
        for (var i = 0; i < 6; i++)
        {
            var enemy = new SceneObject("Enemy");
            enemy.Transform.Position = new Vector3(i * 6f, 0f, 0f);
            healths.Add(enemy.Add<Health>(made => (made.team, made.max) = (Team.Enemies, 100f)));
            enemy.Add<SoldierBody>().Build(GameAssets.I!.Enemy(roles[i % 3]));
        }

        Loop.StepFor(0.3f);
        for (var i = 0; i < 6; i++)
        {
            // Two of each role, shot from directions 70 degrees apart, so that they fall forwards,
            // backwards and sideways.
            var (at, way) = (healths[i].Transform.Position + Vector3.UnitY * 1.3f, Look.Yaw(160f + i * 70f).Forward());
            healths[i].ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Bullet, direction = way, point = at, origin = at - way * 3f, attackerTeam = Team.Players });
        }

        Loop.StepFor(5f);
        foreach (var corpse in Scenes.FindAll<Ragdoll>())
            foreach (var bone in (ReadOnlySpan<HumanBone>)[HumanBone.Hips, HumanBone.Head, HumanBone.LeftLowerLeg, HumanBone.RightLowerLeg])
                Assert.True(Bone(corpse, bone).Y < 0.4f, $"{corpse.Object.Name}: {bone} at {Bone(corpse, bone).Y:0.00} m");
        // The loop above would pass with no corpses at all; the count shows that all six fell.
        Assert.Equal(6, Ragdoll.CorpseCount);
    }

    [Fact]
    public void Nobody_hangs_on_the_leaf_of_a_gate()
    {
        Block(new Vector3(20f, -0.5f, 0f), new Vector3(80f, 1f, 40f));
        var fallen = Enumerable.Range(0, 4).Select(static i =>
        {
            var place = new Vector3(i * 6f, 0f, 0f);
            // The leaf begins 25 cm in front of him and reaches from 0.1 to 2.5 m, and he is
            // thrown straight at it. Its layer is what the test is about: on it, a chest mustn't
            // stay hanging.
            new SceneObject("Leaf") { Layer = GameLayers.Planted, Transform = { Position = place + Vector3.UnitZ * 0.3f } }.Add<BoxCollider>(static leaf => (leaf.Center, leaf.Size) = (Vector3.UnitY * 1.3f, new Vector3(3f, 2.4f, 0.1f)));
            return Fell(Stand(place, "idle aiming"), Vector3.UnitZ, Manner.Shot, runs: false);
        }).ToArray();
        Loop.StepFor(5f);
        Assert.All(fallen, static one => Assert.InRange(Bone(one, HumanBone.UpperChest).Y, 0f, 0.4f));
    }

    /// <summary>Most of them go to their knees first, and mustn't stay there or end with their seat up.</summary>
    [Fact]
    public void Bosses_lie_flat_after_their_last_movement()
    {
        TrickYard.Enter();
        EnemyRole[] roles = [EnemyRole.GunTrio, EnemyRole.ShotgunTwins, EnemyRole.FlameJuggernaut, EnemyRole.Warlord, EnemyRole.MinigunBrute, EnemyRole.MortarCommander];
        var fallen = new List<(EnemyRole Role, Skeleton Bones)>();
        foreach (var role in roles)
        {
            // The number of those already there gives the place: -12, -7, -2 and so on, five
            // metres apart, so that none falls onto another.
            var boss = TrickYard.Meet(role, ahead: 14f, aside: 5f * fallen.Count - 12f);
            fallen.Add((role, boss.Object.GetInChildren<Skeleton>()!));
            Loop.StepFor(0.3f);
            boss.Health!.Kill(new DamageInfo { amount = 30f, kind = DamageKind.Bullet, direction = Vector3.UnitZ, point = boss.EyePoint, origin = boss.EyePoint - Vector3.UnitZ * 9f, attackerTeam = Team.Players });
        }

        Loop.StepFor(8f);
        foreach (var (role, bones) in fallen)
        {
            // Bosses are of different sizes. Divided by the scale, the height is that of a body of
            // normal size, and one limit fits them all.
            var hips = bones.Bone(HumanBone.Hips)!.Position.Y / bones.Transform.Scale.Y;
            Assert.True(hips < 0.24f, $"{role}: hips at {hips:0.00} m");
        }
    }

    /// <summary>Whoever turns on the spot leaves his feet behind for a while, and his chest faces where he aims.</summary>
    [Theory]
    [InlineData(EnemyRole.Heavy)]
    [InlineData(EnemyRole.GunTrio)]
    public void Who_falls_with_his_feet_turned_isnt_jerked_round(EnemyRole role)
    {
        TrickYard.Enter();
        var enemy = TrickYard.Meet(role, ahead: 9f);
        var bones = enemy.Object.GetInChildren<Skeleton>()!;
        Loop.StepFor(1f, 1f / 60f);
        // The player jumps to a place 130 degrees round the enemy, who then has 1.6 seconds to
        // turn his aim after him.
        PlayerCombat.Local!.motor!.Teleport(enemy.Transform.Position + Look.Yaw(130f).Forward() * 9f, 0f);
        Loop.StepFor(1.6f, 1f / 60f);
        var before = Across();
        enemy.Health!.Kill(new DamageInfo { amount = 30f, kind = DamageKind.Bullet, direction = Vector3.UnitZ, point = enemy.EyePoint, attackerTeam = Team.Players });
        Loop.StepFor(0.05f, 1f / 60f);
        // Three frames after the death, the shoulders may have turned by 15 degrees at most.
        // DeltaAngle takes the short way round: from 179 to -179 it is 2 degrees, not 358.
        Assert.InRange(Maths.DeltaAngle(before, Across()), -15f, 15f);

        // The yaw of the line from the left shoulder to the right, which turns with the chest
        // whatever the feet do.
        float Across() => Look.YawOf(bones.Bone(HumanBone.RightUpperArm)!.Position - bones.Bone(HumanBone.LeftUpperArm)!.Position);
    }

    /// <summary>He doesn't fold up over his knees and stand on his head.</summary>
    [Fact]
    public void Who_is_shot_in_the_back_falls_at_full_length()
    {
        Block(new Vector3(20f, -0.5f, 0f), new Vector3(80f, 1f, 40f));
        var healths = new List<Health>();
        for (var i = 0; i < 5; i++)
        {
            var enemy = new SceneObject("Enemy");
            enemy.Transform.Position = new Vector3(i * 6f, 0f, 0f);
            healths.Add(enemy.Add<Health>(made => (made.team, made.max) = (Team.Enemies, 1f)));
            enemy.Add<SoldierBody>().Build(GameAssets.I!.Enemy(i % 2 == 0 ? EnemyRole.Standard : EnemyRole.Marksman));
        }

        Loop.StepFor(0.3f);
        for (var i = 0; i < 5; i++)
        {
            // The shots come from -24 to 24 degrees and get stronger, from 20 to 68. With a health
            // of 1, the weakest kills too.
            var (at, way) = (healths[i].Transform.Position + Vector3.UnitY * 1.3f, Look.Yaw(i * 12f - 24f).Forward());
            healths[i].ApplyDamage(new DamageInfo { amount = 20f + 12f * i, kind = DamageKind.Bullet, direction = way, point = at, origin = at - way * 30f, attackerTeam = Team.Players });
        }

        Loop.StepFor(1.2f);
        foreach (var corpse in Scenes.FindAll<Ragdoll>())
        {
            var (hips, head) = (Bone(corpse, HumanBone.Hips), Bone(corpse, HumanBone.Head));
            // Low hips alone would also fit somebody folded up; the head has to be 0.45 m away
            // from them along the ground as well.
            Assert.True(hips.Y < 0.37f && (head - hips).Flat().Length() > 0.45f, $"hips at {hips.Y:0.00} m, head {(head - hips).Flat().Length():0.00} m before them");
        }

        Assert.Equal(5, Ragdoll.CorpseCount);
    }

    /// <summary>Also of somebody who has been on his knees for a while.</summary>
    [Fact]
    public void A_fall_is_heard_when_the_body_comes_down()
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var enemy = new SceneObject("Enemy");
        var health = enemy.Add<Health>(made => made.team = Team.Enemies);
        enemy.Add<SoldierBody>().Build(GameAssets.I!.Enemy(EnemyRole.Heavy));
        Loop.StepFor(0.3f);
        var chest = enemy.GetInChildren<Skeleton>()!.Bone(HumanBone.UpperChest)!;
        health.Kill(new DamageInfo { amount = 30f, kind = DamageKind.Bullet, direction = -Vector3.UnitZ, point = new Vector3(0f, 1.3f, 0.1f), attackerTeam = Team.Players });
        // Stops in the frame in which the sound begins, so the height of the chest below is that
        // of this moment. After three seconds it gives up, and the assertion fails.
        for (var left = 180; left > 0 && !IsHeard("Body/body__fall"); left--) Loop.Step(1f / 60f);
        Assert.True(IsHeard("Body/body__fall"));
        Assert.InRange(chest.Position.Y, 0f, 0.6f);
    }

    [Theory]
    [InlineData(DamageKind.Bullet)]
    [InlineData(DamageKind.Explosion)]
    public void The_pack_of_a_heavy_bursts_whatever_kills_him(DamageKind kind)
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var enemy = new SceneObject("Enemy");
        var health = enemy.Add<Health>(made => made.team = Team.Enemies);
        enemy.Add<SoldierBody>().Build(GameAssets.I!.Enemy(EnemyRole.Heavy));
        Loop.StepFor(0.3f);
        health.ApplyDamage(new DamageInfo { amount = 500f, kind = kind, direction = -Vector3.UnitZ, point = new Vector3(0f, 1.3f, 0.1f), origin = new Vector3(0f, 1.4f, 3f), attackerTeam = Team.Players });
        // A single frame: the burst has to come with the death, not when the body lands.
        Loop.Step(1f / 60f);
        Assert.True(IsHeard("Explosions/burst__small"));
    }

    /// <summary>
    /// Looks at what is playing right now, so a sound that has ended isn't found. The key is the
    /// beginning of the clip's name, and any clip that begins so will do.
    /// </summary>
    private static bool IsHeard(string key) => Scenes.FindAll<SoundSource>().Exists(source => source is { Playing: true, Clip: not null } && source.Clip.Name.StartsWith(key, StringComparison.Ordinal));

    /// <summary>Some take a few steps more, and there must be room for them.</summary>
    [Fact]
    public void Nobody_stumbles_into_a_wall()
    {
        TrickYard.Enter();
        PlayerCombat.Local!.motor!.Teleport(new Vector3(0f, 0f, -12f), 0f);
        TrickYard.Wall(ahead: 12.8f, height: 3f);
        for (var i = 0; i < 12; i++)
        {
            var enemy = TrickYard.Meet(EnemyRole.Standard, ahead: 12f, aside: i * 1.5f - 9f);
            var (bones, at) = (enemy.Object.GetInChildren<Skeleton>()!, enemy.Transform.Position);
            // Leaves him so little health that a hit of 30 kills him; its force is that of an
            // ordinary shot.
            enemy.Health!.ServerSetCurrent(1f);
            enemy.Health.ApplyDamage(new DamageInfo { amount = 30f, kind = DamageKind.Bullet, direction = Vector3.UnitZ, point = at + Vector3.UnitY * 1.3f, origin = at - Vector3.UnitZ * 12f, attackerTeam = Team.Players });
            for (var frame = 0; frame < 45; frame++)
            {
                Loop.Step(1f / 60f);
                // The wall is 0.8 m behind him and the shot drives him towards it. Hips that get
                // 0.55 m from his place would have the rest of his body in it.
                Assert.True(bones.Bone(HumanBone.Hips)!.Position.Z < at.Z + 0.55f, $"soldier {i} is in the wall");
            }
        }
    }

    /// <summary>Whether he takes a few steps more or goes to his knees, and whatever his hands were busy with.</summary>
    [Theory]
    [InlineData(EnemyRole.Standard)]
    [InlineData(EnemyRole.Heavy)]
    [InlineData(EnemyRole.MacheteBerserker)]
    [InlineData(EnemyRole.MinigunBrute)]
    [InlineData(EnemyRole.Warlord)]
    public void Nobody_dies_in_another_pose_than_he_had(EnemyRole role)
    {
        TrickYard.Enter();
        for (var i = 0; i < 8; i++)
        {
            var enemy = TrickYard.Meet(role, ahead: 12f, aside: i * 2f - 8f);
            var (bones, at) = (enemy.Object.GetInChildren<Skeleton>()!, enemy.Transform.Position);
            Loop.StepFor(0.5f, 1f / 60f);
            // Four are dazed by a flash, soldiers 1 and 5 are in the middle of a throw, and 3 and
            // 7 are left as they are.
            if (i % 2 == 0) enemy.ReactFlash(1f);
            if (i % 4 == 1) ((SoldierBody)enemy.Body!).Preview = new SoldierBody.PreviewSignals { toss = true };
            Loop.StepFor(0.5f, 1f / 60f);
            var before = Places();
            enemy.Health!.ServerSetCurrent(1f);
            enemy.Health.ApplyDamage(new DamageInfo { amount = 30f, kind = DamageKind.Bullet, direction = Vector3.UnitZ, point = at + Vector3.UnitY * 1.3f, origin = at - Vector3.UnitZ * 12f, attackerTeam = Team.Players });
            // The wounded draw their pistols.
            for (var frame = 0; frame < 12 && enemy.IsDead; frame++)
            {
                Loop.Step(1f / 60f);
                var now = Places();
                // Each frame is compared with the one before, not with the pose he died in: he may
                // fall as far as he likes, but no bone and no gun may jump 25 cm at once.
                for (var k = 0; k < now.Length; k++) Assert.True(Vector3.Distance(before[k], now[k]) < 0.25f, $"{(k < Ends.Length ? Ends[k] : "The muzzle")} of soldier {i} jumps {Vector3.Distance(before[k], now[k]):0.00} m in frame {frame}");
                before = now;
            }

            Vector3[] Places() => [.. Ends.Select(end => bones.Bone(end)!.Position), enemy.Body!.MuzzlePosition];
        }
    }

    /// <summary>Nobody can hurt the dead, so no health hears of it.</summary>
    [Theory]
    [InlineData("nothing", 0f, 0.2f)]
    [InlineData("a blast", 0.5f, 4f)]
    [InlineData("a flash", 0f, 0.2f)]
    [InlineData("a burst", 0.3f, 3f)]
    public void What_comes_after_his_death_still_moves_who_falls(string what, float least, float most)
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var enemy = new SceneObject("Enemy");
        var health = enemy.Add<Health>(made => made.team = Team.Enemies);
        enemy.Add<SoldierBody>().Build(GameAssets.I!.Enemy(EnemyRole.Standard));
        Loop.StepFor(0.3f);
        health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Bullet, direction = -Vector3.UnitZ, point = new Vector3(0f, 1.3f, 0.1f), origin = new Vector3(0f, 1.4f, 3f), attackerTeam = Team.Players });
        // The corpse is there as soon as the damage has been dealt, with no frame in between.
        var corpse = Scenes.FindFirst<Ragdoll>()!;
        for (var shot = 0; shot < 3; shot++)
        {
            Loop.StepFor(0.1f);
            // The blast is beside him at +X and a little below, so it has to push him towards -X.
            // The burst is fired the same way, one shot in each round, while blast and flash come
            // once.
            if (what == "a blast" && shot == 0) Fx.Explosion(Bone(corpse, HumanBone.Hips) + new Vector3(1.5f, -0.5f, 0f), 1f);
            if (what == "a flash" && shot == 0) Fx.Explosion(Bone(corpse, HumanBone.Hips) + new Vector3(1.5f, -0.5f, 0f), Fx.BlastKind.Flashbang, 1f);
            if (what == "a burst") Ballistics.FireShot(new Gunshot(EnemyLoadout.W("Kestrel")!, ShotAim.Along(Bone(corpse, HumanBone.UpperChest) + Vector3.UnitX * 5f, -Vector3.UnitX), ShotMake.Plain, null, Team.Players, shot));
        }

        Loop.StepFor(3f);
        // How far he was pushed towards -X. Where nothing should push him, he may stray 0.2 m to
        // either side, and a flash has to leave him as still as nothing does.
        Assert.InRange(-Bone(corpse, HumanBone.UpperChest).X, least == 0f ? -most : least, most);
    }

    /// <summary>He is slow where he turns, as somebody is who slips on down a stair and has to be stopped. An air strike also fells more than may move at one time.</summary>
    [Theory]
    [InlineData(3.4f, 0)]
    [InlineData(2f, 10)]
    public void Whom_a_late_blast_throws_up_comes_down_again(float after, int others)
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(80f, 1f, 40f));
        var fallen = Fell(Stand(Vector3.Zero, "idle aiming"), Vector3.UnitZ, Manner.Shot, runs: false);
        Loop.StepFor(after);
        // From two metres straight below his hips, so that it throws him up and not aside.
        fallen.Blast(Bone(fallen, HumanBone.Hips) - 2f * Vector3.UnitY, 1f);
        Loop.StepFor(0.3f);
        Assert.True(Bone(fallen, HumanBone.Hips).Y > 0.6f, "he flies");
        // The others begin to fall while he is in the air, and mustn't take away his turn to move.
        for (var i = 1; i <= others; i++)
        {
            var other = Stand(new Vector3(3f * i, 0f, 0f), "idle aiming");
            Ragdoll.Create(other, new Ragdoll.Setup(other.Transform));
        }

        Loop.StepFor(3f);
        Assert.InRange(Bone(fallen, HumanBone.Hips).Y, 0f, 0.5f);
    }

    [Fact]
    public void A_dead_partner_falls_where_he_stood_and_stands_up_when_he_is_back()
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var partner = new SceneObject("Partner");
        var health = partner.Add<Health>(made => made.canBeDowned = true);
        partner.Add<PlayerBody>().Preview = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")));
        // A ray at chest height that meets nothing but the player's layer: it tells whether
        // somebody standing there can be hit.
        bool IsHit() => Physics.Ray(new Vector3(0f, 1.2f, 5f), -Vector3.UnitZ, 10f, 1 << GameLayers.Player, out _);
        Loop.StepFor(0.5f);
        Assert.True(IsHit());

        health.Kill(new DamageInfo { amount = 60f, direction = -Vector3.UnitZ });
        Loop.StepFor(2f);
        var corpse = Scenes.FindFirst<Ragdoll>()!;
        Assert.InRange(Bone(corpse, HumanBone.Head).Y, 0f, 0.5f);
        Assert.False(IsHit());
        // His skeleton isn't copied: it leaves him and becomes the corpse, so he has none until he
        // is revived.
        Assert.Null(partner.GetInChildren<Skeleton>());

        health.Revive(1f);
        Loop.StepFor(3f);
        // He has a skeleton again, with its head at the height of somebody who stands, and the
        // corpse below is gone.
        Assert.InRange(partner.GetInChildren<Skeleton>()!.Bone(HumanBone.Head)!.Position.Y, 1.4f, 1.8f);
        Assert.True(IsHit());
        Assert.False(corpse.Exists());
        Assert.Empty(Errors);
    }

    /// <summary>A run is lost a frame after its last player has gone down.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(90, false)]
    public void Whoever_falls_with_his_run_is_thrown_off_his_feet_and_only_slumps_if_he_has_lain_there(int framesDown, bool isThrown)
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var partner = new SceneObject("Partner");
        var health = partner.Add<Health>(made => made.canBeDowned = true);
        var body = partner.Add<PlayerBody>();
        var stands = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")));
        body.Preview = stands;
        Loop.StepFor(0.5f);
        body.Preview = stands with { Downed = true };
        // After one frame he is as good as standing; after 90, a second and a half, he has been
        // down for a while.
        for (var frame = 0; frame < framesDown; frame++) Loop.Step(1f / 60f);
        health.Kill(default);
        Loop.Step(1f / 60f);
        // His knees give way.
        var hips = Scenes.FindFirst<Ragdoll>()!.Object.Get<Skeleton>()!.Bone(HumanBone.Hips)!.Object.Get<RigidBody>()!;
        // Speed is read one frame after the death, before the ground can stop him. Equal checks
        // both cases: who is thrown must be fast, and who slumps mustn't be.
        Assert.Equal(isThrown, hips.Velocity.Y < -0.5f);
    }

    [Fact]
    public void Whoever_falls_with_his_run_as_he_lies_on_his_belly_stays_where_he_is()
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var partner = new SceneObject("Partner");
        var health = partner.Add<Health>(made => made.canBeDowned = true);
        var body = partner.Add<PlayerBody>();
        var lies = new PlayerBody.State(PlayerNet.StanceProne, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")));
        body.Preview = lies;
        Loop.StepFor(2f);
        // From behind, which throws whoever stands on his face.
        health.ApplyDamage(new DamageInfo { amount = 15f, direction = Vector3.UnitZ, point = new Vector3(0f, 0.2f, 2f) });
        // For one frame the state says that he is down and no longer prone. He was on his belly
        // until then, and the fall has to go by that.
        body.Preview = lies with { Stance = 0, Downed = true };
        Loop.Step(1f / 60f);
        health.Kill(default);
        Loop.Step(1f / 60f);
        var hips = Scenes.FindFirst<Ragdoll>()!.Object.Get<Skeleton>()!.Bone(HumanBone.Hips)!.Object.Get<RigidBody>()!;
        // Only the speed along the ground counts; a throw would show there.
        Assert.InRange(hips.Velocity.Flat().Length(), 0f, 0.7f);
    }

    [Fact]
    public void Who_dies_while_he_helps_somebody_lets_go_and_drops_the_gun_from_his_back()
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var partner = new SceneObject("Partner");
        var health = partner.Add<Health>(made => made.canBeDowned = true);
        var body = partner.Add<PlayerBody>();
        body.Preview = new PlayerBody.State(PlayerNet.StanceReviving, 0f, Ballistics.WeaponIndex(EnemyLoadout.W("Kestrel")));
        Loop.StepFor(1.5f);
        // Makes sure that he really was helping, as the opposite is expected after his death.
        Assert.True(body.TendsSomebody);
        health.ApplyDamage(new DamageInfo { amount = 30f, direction = -Vector3.UnitZ });
        // So short that the hit still shows on him when he dies.
        Loop.StepFor(0.05f);
        health.Kill(default);
        Loop.StepFor(2f);
        Assert.False(body.TendsSomebody);
        var corpse = Scenes.FindFirst<Ragdoll>()!;
        Assert.InRange(corpse.Transform.FindDeep("Gun_Kestrel")!.Position.Y, 0f, 0.2f);
        // Nor does he shine as he did when he was hit.
        var parts = new List<Renderer>();
        corpse.Object.GetInChildren(parts);
        Assert.All(parts, static part => Assert.Null(part.Override.Color));
    }

    [Theory]
    [InlineData(CompanionKind.Grenadier, "CompanionGrenadeLauncher")]
    [InlineData(CompanionKind.Harrier, "AirLauncher")]
    public void A_launcher_falls_from_the_back_of_whoever_dies(CompanionKind who, string launcher)
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var companion = new SceneObject("Companion");
        var health = companion.Add<Health>();
        var def = CompanionDefs.Get(who);
        CompanionLook.Dress(companion, def);
        companion.Get<PlayerBody>()!.Preview = new PlayerBody.State(0, 0f, Ballistics.WeaponIndex(GameAssets.I!.Find(def.ladder[0])));
        // Whichever of the two carries his launcher this way has to have it on his back; the other
        // has no such part and is left alone.
        if (companion.Get<ShoulderedLauncher>() is { } look) look.stowed = true;
        Loop.StepFor(1f);
        health.Kill(default);
        Loop.StepFor(2f);
        Assert.InRange(Scenes.FindFirst<Ragdoll>()!.Transform.FindDeep(launcher)!.Position.Y, 0f, 0.3f);
    }

    /// <summary>The cap takes who lies on top first, and whoever has to go takes those along.</summary>
    [Fact]
    public void Nobody_hangs_in_the_air_when_the_one_below_him_goes()
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        GameSettings.SetBodies(8);
        var pile = Enumerable.Range(0, 2).Select(i =>
        {
            var fallen = Fell(Stand(new Vector3(0.1f * i, 0f, 0f), "idle aiming"), Vector3.UnitZ, Manner.Shot, runs: false);
            // Eleven seconds let the first come to rest before the second is dropped onto him, 10
            // cm to the side.
            Loop.StepFor(11f);
            return fallen;
        }).ToArray();
        Assert.True(Bone(pile[1], HumanBone.Hips).Y > 0.3f, "he lies on the other one");
        for (var i = 0; i < 7; i++) Lay(new Vector3(i, 0f, -12f));
        Loop.StepFor(0.5f);
        // Nine bodies against a limit of eight: one has to go. By age it would be the lower one,
        // which would leave the other in the air.
        Assert.Equal((false, true), (pile[0].Retiring, pile[1].Retiring));
    }

    /// <summary>An arm of each over the other's legs: neither is the one on top.</summary>
    [Fact]
    public void Two_who_lie_across_each_other_go_like_all_others()
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        GameSettings.SetBodies(8);
        var pair = Enumerable.Range(0, 2).Select(i =>
        {
            var fallen = Fell(Stand(new Vector3(0.1f * i, 0f, 0f), "idle aiming"), Vector3.UnitZ, Manner.Shot, runs: false);
            // Frozen as they stand, 10 cm apart, they reach into each other, so each counts as
            // lying on the other.
            fallen.Freeze();
            return fallen;
        }).ToArray();
        for (var i = 0; i < 7; i++) Lay(new Vector3(i, 0f, -12f));
        Loop.StepFor(0.5f);
        // Here too there is one body too many, but whoever goes takes along those who lie on him,
        // and here that holds both ways.
        Assert.All(pair, static one => Assert.True(one.Retiring));
    }

    /// <summary>They all fall in the same frame, and more of them than may fall at one time.</summary>
    [Fact]
    public void Who_joins_after_many_have_died_at_once_finds_them_all_on_the_ground()
    {
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(80f, 1f, 40f));
        for (var i = 0; i < 12; i++)
        {
            var enemy = new SceneObject("Enemy") { Transform = { Position = new Vector3(i * 2.5f - 15f, 0f, 0f) } };
            // Killed before he has a body, as somebody finds him who joins later: Build has to
            // make a corpse of one who is dead already.
            enemy.Add<Health>(static made => made.team = Team.Enemies).Kill(default);
            enemy.Add<SoldierBody>().Build(GameAssets.I!.Enemy(EnemyRole.Standard));
        }

        Loop.StepFor(5f);
        Assert.All(Scenes.FindAll<Ragdoll>(), static corpse => Assert.InRange(Bone(corpse, HumanBone.Head).Y, 0f, 0.5f));
    }

    /// <summary>
    /// The order matters: the first test casts 0, 1 and 2 to these.
    /// </summary>
    private enum Manner { Shot, Headshot, Blast }

    /// <summary>
    /// Turns a posed body into a ragdoll that is driven towards "way". A blast is therefore set off
    /// 1.5 m behind it, while a bullet strikes at 1.3 m, or at 1.65 m for the head. Buckle comes
    /// before either, and a headshot crumples the body against the push at the end. A runner keeps
    /// 3.6 m/s forward.
    /// </summary>
    private static Ragdoll Fell(Skeleton body, Vector3 way, Manner manner, bool runs)
    {
        var place = body.Transform.Position;
        var ragdoll = Ragdoll.Create(body, new Ragdoll.Setup(body.Transform, runs ? body.Transform.Forward * 3.6f : Vector3.Zero))!;
        ragdoll.Buckle(1f);
        if (manner == Manner.Blast) ragdoll.Blast(place - way * 1.5f + Vector3.UnitY * 0.3f, 1f);
        else ragdoll.Hit(place + Vector3.UnitY * (manner == Manner.Shot ? 1.3f : 1.65f), way, 120f, manner == Manner.Headshot);
        if (manner == Manner.Headshot) ragdoll.Crumple(-way, 1f);
        return ragdoll;
    }

    /// <summary>
    /// Puts the first moment of a clip straight into the skeleton. Nothing animates the body after
    /// that, so a fall starts from the same pose each time.
    /// </summary>
    private static Skeleton Stand(Vector3 place, string clip)
    {
        var person = Templates.Find("Body_Soldier_01")!.Spawn(place);
        var body = person.Get<Skeleton>()!;
        var pose = new Pose(body.Layout);
        ClipBook.Find(clip).Show(0f, pose);
        body.Take(pose);
        return body;
    }

    /// <summary>
    /// A bare object taken over as a body at rest. It gets no skeleton here, so use it for counting
    /// and retiring, not with Bone.
    /// </summary>
    private static Ragdoll Lay(Vector3 place)
    {
        var body = new SceneObject("Corpse");
        body.Transform.Position = place;
        return Ragdoll.AdoptStatic(body.Transform, null, 0.6f)!;
    }

    private static Vector3 Bone(Ragdoll body, HumanBone bone) => body.Object.Get<Skeleton>()!.Bone(bone)!.Position;

    /// <summary>
    /// The height of the stair at z. At 20.1 this gives step 1 and 0.16 m, at 24 step 14 and 2.24
    /// m. The clamp makes it 0 in front of the stair and keeps it at 3.84 m past the last step.
    /// </summary>
    private static float GroundAt(float z) => Math.Clamp(MathF.Floor((z - 20f) / Tread) + 1f, 0f, 24f) * Rise;

    /// <summary>
    /// A collider with nothing to see. The centre is given, not the top: a floor 1 m thick has to
    /// be at -0.5 for its surface to lie at 0.
    /// </summary>
    private static void Block(Vector3 center, Vector3 size)
    {
        var block = new SceneObject("Block");
        block.Transform.Position = center;
        block.Add<BoxCollider>(box => box.Size = size);
    }
}
