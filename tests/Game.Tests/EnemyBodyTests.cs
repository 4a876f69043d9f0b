/*
 * Builds enemies without a fight around them, poses them and checks what rays at them hit, how
 * they hold their guns and what is left after a rebuild or a thermal sight. Soldier() makes and
 * settles a body, Bone() gives a point on its skeleton, and Shoot() sends a ray there and resolves
 * the collider it meets. A pose set through Preview is reached over the steps that follow, so the
 * loop has to run before anything is measured. Soldiers are built on the same spot, so a test that
 * needs several destroys each before the next.
 */
namespace Quellor.Game.Tests;

/// <summary>What an enemy's body is made of, and what a shot at it hits.</summary>
public sealed class EnemyBodyTests : GameTest
{
    private const float Delta = 1f / 60f;

    private static SoldierBody Soldier(EnemyRole role)
    {
        var soldier = new SceneObject(role.ToString()) { Layer = GameLayers.Enemy };
        // Health and Combatant go on before the body, and Preview is set before Build, so all of
        // them are there when the body is built. The layer matters, too: Shoot looks at no other.
        soldier.Add<Health>(health => health.team = Team.Enemies);
        soldier.Add<Combatant>();
        var body = soldier.Add<SoldierBody>();
        body.Preview = new SoldierBody.PreviewSignals { engaged = true };
        body.Build(GameAssets.I!.Enemy(role));
        Loop.StepFor(0.5f, Delta);
        return body;
    }

    private static Vector3 Bone(SoldierBody body, HumanBone role) => body.Object.GetInChildren<Skeleton>()!.Bone(role)!.Position;

    /// <summary>What a shot from 10 m at a point is worth, and whether it hits the head.</summary>
    private static (float Worth, bool Head) Shoot(Vector3 at, Vector3 way)
    {
        // The ray starts 10 m before the point and ends 10 m behind it, which holds only if way
        // has length 1. A miss gives worth 0 and no head, which the tests read as empty air.
        if (!Physics.Ray(at - way * 10f, way, 20f, 1 << GameLayers.Enemy, out var hit)) return (0f, false);
        Hitbox.Resolve(hit.Collider, out var worth, out var head);
        return (worth, head);
    }

    [Fact]
    public void Shots_hit_what_is_seen()
    {
        var body = Soldier(EnemyRole.Standard);
        // A shot from the front flies against the way he faces.
        var front = -body.Transform.Forward;
        // The head bone sits at the neck, so 0.1 m is added to reach the head itself.
        Assert.Equal((1f, true), Shoot(Bone(body, HumanBone.Head) + Vector3.UnitY * 0.1f, front));
        Assert.Equal((1f, false), Shoot(Bone(body, HumanBone.Chest), front));
        Assert.Equal((0.75f, false), Shoot((Bone(body, HumanBone.LeftLowerLeg) + Bone(body, HumanBone.LeftFoot)) * 0.5f, front));
        Assert.Equal((1f, false), Shoot(Bone(body, HumanBone.LeftLowerArm), body.Transform.Right));
        // Between the legs and beside the head there is nothing.
        Assert.Equal((0f, false), Shoot(Bone(body, HumanBone.Head) + new Vector3(0.3f, 0.15f, 0f), front));
    }

    /// <summary>Nowhere does a shot pass through him: neither at the belt and the neck nor when he lies.</summary>
    [Theory]
    [InlineData(false, false, false)]
    [InlineData(true,  false, false)]
    [InlineData(false, true,  false)]
    [InlineData(false, false, true)]
    public void A_shot_at_whatever_is_seen_of_him_strikes_him(bool prone, bool kneels, bool wounded)
    {
        var body = Soldier(EnemyRole.Standard);
        body.Preview = new SoldierBody.PreviewSignals { engaged = true, prone = prone, kneel = kneels, wounded = wounded };
        Loop.StepFor(2f, Delta);
        var skin = body.Object.GetInChildren<SkinnedRenderer>()!;
        var mesh = skin.Mesh!;
        foreach (var yaw in (ReadOnlySpan<float>)[0f, 90f, 180f])
        {
            var from = Vector3.Transform(body.Transform.Forward, Look.Yaw(yaw));
            float seen = 0f, missed = 0f;
            for (var i = 0; i < mesh.Parts[0].Count; i += 3)
            {
                Vector3 a = Place(mesh.Indices[i]), b = Place(mesh.Indices[i + 1]), c = Place(mesh.Indices[i + 2]);
                // The cross product is twice as long as the area, so this is twice what is seen of
                // the triangle from there; the factor falls out when missed is set against seen.
                // Triangles turned away give zero or less and are passed over.
                var area = Vector3.Dot(Vector3.Cross(b - a, c - a), from);
                if (area <= 0f) continue;
                seen += area;
                // One shot at the middle stands for the whole triangle. If a nearer limb covers
                // it, the ray meets that one first, which is a hit, too.
                if (Shoot((a + b + c) / 3f, -from).Worth == 0f) missed += area;
            }

            // Up to 6% may be missed. Had no triangle been seen at all, 0 < 0 would fail as well.
            Assert.True(missed < 0.06f * seen, $"{100f * missed / seen:0}% of him isn't hit from {yaw} degrees");
        }

        Vector3 Place(int vertex)
        {
            // Places a vertex where the skin is drawn: four bones each carry it from the bind pose
            // into the world, and the results are added up by weight. The bind pose stands first
            // in the product, as it is applied first.
            var pull = mesh.Weights[vertex];
            return Pulled(pull.Bone0, pull.Weights.X) + Pulled(pull.Bone1, pull.Weights.Y) + Pulled(pull.Bone2, pull.Weights.Z) + Pulled(pull.Bone3, pull.Weights.W);
            Vector3 Pulled(byte bone, float share) => Vector3.Transform(mesh.Positions[vertex], mesh.BindPoses[bone] * skin.Bones[bone].LocalToWorld) * share;
        }
    }

    /// <summary>Companions, crosshairs, aim help and sentries all ask there.</summary>
    [Theory]
    [InlineData(false, false, false)]
    [InlineData(true,  false, false)]
    [InlineData(false, true,  false)]
    [InlineData(false, false, true)]
    public void Whoever_aims_at_head_or_chest_hits_it_however_he_stands(bool ducks, bool kneels, bool wounded)
    {
        var body = Soldier(EnemyRole.Standard);
        var target = body.Object.Get<Combatant>()!;
        body.Preview = new SoldierBody.PreviewSignals { engaged = true, duck = ducks, kneel = kneels, wounded = wounded };
        Loop.StepFor(2f, Delta);
        foreach (var from in (ReadOnlySpan<Vector3>)[body.Transform.Forward, body.Transform.Right])
        {
            Assert.Equal((1f, true), Shoot(target.EyePoint, -from));
            // A wounded man's chest is left out, his head is not.
            if (!wounded) Assert.True(Shoot(target.ChestPoint, -from) is { Worth: > 0f, Head: false }, $"chest at {target.ChestPoint}");
        }
    }

    [Fact]
    public void Shields_plates_and_weak_spots_change_what_a_shot_is_worth()
    {
        var shield = Soldier(EnemyRole.Bastion);
        Assert.Equal((0.01f, false), Shoot(Bone(shield, HumanBone.Chest), -shield.Transform.Forward));
        Assert.Equal((1f, false), Shoot(Bone(shield, HumanBone.Chest), shield.Transform.Forward));
        // The next one stands on the same spot, and rays meant for him could meet this one.
        shield.Object.DestroyNow();

        var heavy = Soldier(EnemyRole.Heavy);
        var type = GameAssets.I!.Enemy(EnemyRole.Heavy)!;
        Assert.Equal((type.frontPlateMultiplier, false), Shoot(Bone(heavy, HumanBone.Chest), -heavy.Transform.Forward));
        Assert.Equal((type.backPackMultiplier, false), Shoot(Bone(heavy, HumanBone.Chest), heavy.Transform.Forward));
        // Multipliers of 1 on both sides would satisfy the checks above, so the data itself must
        // make the plate a protection and the pack a weak spot.
        Assert.True(type.backPackMultiplier > 1.5f && type.frontPlateMultiplier < 1f);
    }

    [Fact]
    public void A_shot_in_the_face_is_a_headshot_whoever_it_hits()
    {
        var faults = new List<string>();
        foreach (var role in Content.Soldiers.Roles)
        {
            if (role == EnemyRole.Bastion) continue;
            var body = Soldier(role);
            // Gun and hands are held before the face.
            body.Preview = new SoldierBody.PreviewSignals();
            Loop.StepFor(1f, Delta);
            foreach (var height in (ReadOnlySpan<float>)[0.04f, 0.1f, 0.16f])
                if (Shoot(Bone(body, HumanBone.Head) + Vector3.UnitY * height, -body.Transform.Forward) != (1f, true)) faults.Add($"{role} at {height:0.00} m over the neck");
            body.Object.DestroyNow();
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Fact]
    public void Everybody_keeps_his_hands_on_his_gun()
    {
        var faults = new List<string>();
        foreach (var role in Content.Soldiers.Roles)
        {
            var body = Soldier(role);
            foreach (var (name, speed, engaged) in ((string, float, bool)[])[("aims", 0f, true), ("walks", 1.5f, true), ("is at ease", 0f, false), ("runs", 4.5f, false)])
            {
                body.Preview = new SoldierBody.PreviewSignals { engaged = engaged };
                for (var i = 0; i < 90; i++)
                {
                    // Pushes him along by hand, 0.075 m a step for the runner and 6.75 m in all 90
                    // steps, so that the hands are tried on a body that really moves.
                    body.Transform.Position += body.Transform.Forward * (speed * Delta);
                    Loop.Step(Delta);
                }

                // Whoever carries a shield has his left hand there.
                var (left, right) = body.GripGaps;
                // Judges the pose at the end of each gait. A gap over 0.03 is a fault, and so is
                // one below zero.
                if (right is < 0f or > 0.03f || (role != EnemyRole.Bastion && left is < 0f or > 0.03f)) faults.Add($"{role} {name}: left {left:0.00}, right {right:0.00}");
            }

            body.Object.DestroyNow();
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Fact]
    public void His_gun_stays_out_of_his_neck()
    {
        var body = Soldier(EnemyRole.Flanker);
        var gun = body.Transform.FindDeep("Gun_Wasp")!;
        var stock = GunArt.LocalBounds(gun).Min.Z;
        // He turns right, turns left, and strikes.
        foreach (var (turn, strikes) in ((float, bool)[])[(120f, false), (-120f, false), (0f, true)])
        {
            body.Preview = new SoldierBody.PreviewSignals { engaged = true, strike = strikes };
            for (var i = 0; i < 90; i++)
            {
                // 120 degrees a second over 1.5 s make half a turn. The distance is checked in
                // each frame, since the gun could cut in midway and be out again at the end.
                body.Transform.Rotation *= Look.Yaw(turn * Delta);
                Loop.Step(Delta);
                Assert.InRange(FromNeck(), 0.05f, 1f);
            }
        }

        float FromNeck()
        {
            var (neck, head, least) = (Bone(body, HumanBone.Neck), Bone(body, HumanBone.Head), float.MaxValue);
            // Sets points along the gun, every 2 cm from the rear end of its stock, against points
            // from the neck through the head bone and as far again beyond it. The smallest
            // distance of all pairs counts.
            for (var along = stock; along < 0.2f; along += 0.02f)
                for (var up = 0f; up <= 2f; up += 0.2f)
                    least = Math.Min(least, Vector3.Distance(gun.TransformPoint(new Vector3(0f, 0f, along)), neck + (head - neck) * up));
            return least;
        }
    }

    [Fact]
    public void Near_misses_count_only_near_the_posed_limbs()
    {
        var body = Soldier(EnemyRole.Standard);
        var way = -body.Transform.Forward;
        var head = Array.Find([.. Hitboxes(body)], box => box.isHead)!.Object.Get<SphereCollider>()!;
        // The top of the head's sphere, its radius brought to world size. A shot 3 cm above it
        // still counts, one 5 cm above doesn't, and with a reach of 5 m the head 10 m away is too
        // far.
        var edge = head.Transform.Position + Vector3.UnitY * (head.Radius * head.Transform.Scale.X);
        Assert.True(body.PoseSlackHit(edge + Vector3.UnitY * 0.03f - way * 10f, way, 50f, out var hit));
        Assert.Same(head, hit.Collider);
        Assert.InRange(hit.Distance, 9.5f, 10.5f);
        Assert.False(body.PoseSlackHit(edge + Vector3.UnitY * 0.05f - way * 10f, way, 50f, out _));
        Assert.False(body.PoseSlackHit(edge + Vector3.UnitY * 0.03f - way * 10f, way, 5f, out _));
    }

    [Fact]
    public void Whoever_lies_down_is_hit_low_and_gets_up_whole()
    {
        var body = Soldier(EnemyRole.Standard);
        var target = body.Object.Get<Combatant>()!;
        var chest = target.chestHeight;
        // Taken while he stands: once he lies, a shot at this same point must find only air.
        var standing = Bone(body, HumanBone.Head);
        body.Preview = new SoldierBody.PreviewSignals { engaged = true, prone = true };
        Loop.StepFor(3f, Delta);
        Assert.Equal((0f, false), Shoot(standing, -body.Transform.Forward));
        Assert.Equal((1f, true), Shoot(Bone(body, HumanBone.Head) + Vector3.UnitY * 0.1f, -body.Transform.Forward));
        Assert.Equal(0.24f, target.chestHeight);

        body.Preview = new SoldierBody.PreviewSignals { engaged = true };
        Loop.StepFor(3f, Delta);
        Assert.Equal((1f, true), Shoot(Bone(body, HumanBone.Head) + Vector3.UnitY * 0.1f, -body.Transform.Forward));
        Assert.Equal(chest, target.chestHeight);
    }

    [Fact]
    public void A_body_is_built_once_for_each_type()
    {
        var body = Soldier(EnemyRole.Heavy);
        var rig = body.Transform.Find("Rig");
        // The same type again must keep the rig that is there. Another type must replace it and
        // leave no hitbox of the heavy's power pack behind.
        body.Build(GameAssets.I!.Enemy(EnemyRole.Heavy));
        Assert.Same(rig, body.Transform.Find("Rig"));

        body.Build(GameAssets.I.Enemy(EnemyRole.Marksman));
        Assert.False(rig.Exists());
        Assert.Single(body.Transform.Children.ToArray(), child => child.Object.Name == "Rig");
        Assert.DoesNotContain(Hitboxes(body), box => box.Object.Name == "PowerPackHit");
    }

    /// <summary>Whoever carries or wears something that can be taken from him would hold up the fight into which he comes first.</summary>
    [Fact]
    public void Nothing_of_an_enemy_has_still_to_be_made_when_he_comes()
    {
        TrickYard.Enter();
        foreach (var role in Enum.GetValues<EnemyRole>())
        {
            if (ArtRegistry.I!.Character(role, 0) is not { } model) continue;
            // The left one runs first. Whatever is only made when a role first comes would weigh
            // on that count, so with 500 bytes for the second, 900 for the first would pass and
            // 1000 would not.
            var (first, second) = (Makes(model), Makes(model));
            Assert.True(first < 2 * second, $"{role}: {first} bytes for the first, {second} for the second");
        }

        static long Makes(Template model)
        {
            // The counter only grows and covers only this thread, so destroying the body takes
            // nothing off it and other threads don't disturb it.
            var before = GC.GetAllocatedBytesForCurrentThread();
            model.Spawn().DestroyNow();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    [Fact]
    public void A_thermal_sight_gives_everybody_his_own_colours_back()
    {
        var body = Soldier(EnemyRole.Armored);
        var parts = new List<SkinnedRenderer>();
        body.Object.GetInChildren(parts);
        var before = parts.Select(part => (part.Material, part.Override)).ToArray();
        body.ThermalHot = true;
        // The second time mustn't take the hot material for his own, or his colours couldn't be
        // given back below.
        body.ThermalHot = true;
        Assert.All(parts, part => Assert.Equal("ThermalWhiteHot", part.Material!.Name));
        Assert.All(parts, part => Assert.True(part.Override.Glow is null && part.Material!.Glow.R > 1f, "his clothes cover his warmth"));
        EnemyBody.ThermalAllCold();
        Assert.Equal(before, parts.Select(part => (part.Material, part.Override)));
    }

    /// <summary>They are flat pictures, and would show as squares.</summary>
    [Fact]
    public void Lights_and_rotor_discs_of_a_helicopter_look_the_same_through_a_thermal_sight()
    {
        var ship = new SceneObject("Ship").Add<KiteGunship>();
        ship.Build(GameAssets.I!.Enemy(EnemyRole.Kite));
        ship.ThermalHot = true;
        var parts = new List<MeshRenderer>();
        ship.Object.GetInChildren(parts);
        var hot = parts.FindAll(static part => part.Material is { Name: "ThermalWhiteHot" });
        // If nothing were hot, the next check would pass without having looked at anything.
        Assert.NotEmpty(hot);
        Assert.DoesNotContain(hot, static part => part.Mesh == Primitives.Quad);
    }

    /// <summary>
    /// The limb runs from (0, -0.5, 0) to (0, 0.5, 0). The first ray passes 0.5 over its tip after
    /// 5 m, the second touches the tip. The third flies away from it, so its start is nearest, at
    /// the root of 3 * 3 + 4 * 4 = 25, which is 5. The last runs beside the limb: many of its
    /// points are 2 m away, and the start is the one reported.
    /// </summary>
    [Theory]
    //          ray from            towards  gap  along
    [InlineData(0f, 1f, -5f, 0f, 0f, 1f, 0.5f, 5f)]
    [InlineData(0f, 0.5f, -5f, 0f, 0f, 1f, 0f, 5f)]
    [InlineData(3f, 0f, 4f, 0f, 0f, 1f, 5f, 0f)]
    [InlineData(2f, 0f, 0f, 0f, 1f, 0f, 2f, 0f)]
    public void The_gap_between_a_shot_and_a_limb(float x, float y, float z, float wayX, float wayY, float wayZ, float gap, float along)
    {
        var found = CoopGuardRules.RaySegmentGap(new Vector3(x, y, z), new Vector3(wayX, wayY, wayZ), new Vector3(0f, -0.5f, 0f), new Vector3(0f, 0.5f, 0f), out var at);
        Assert.Equal((gap, along), (found, at));
    }

    private static List<Hitbox> Hitboxes(SoldierBody body)
    {
        var found = new List<Hitbox>();
        body.Object.GetInChildren(found);
        return found;
    }
}
