/*
 * Moves an enemy's body over flat ground or stairs at sixty steps a second and measures on its
 * skeleton whether feet slide, sink, hover or jump. Each test begins with Soldier, which lays the
 * floor, builds the body and fills the field that the other helpers read. Postures are set through
 * Preview, and the tests move the transform themselves, either with Go or by hand, before each
 * step of the loop. Go takes y = 0 as the ground, so it fits only the flat floor; on stairs Ground
 * finds the height with a ray.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Feet of enemies as they are seen in a match: movements, pivots and ground together.</summary>
public sealed class SoldierFeetTests : GameTest
{
    private const float Delta = 1f / 60f;

    /// <summary>
    /// Points in the space of a foot's bone: down by the height of the ankle, then along z to heel
    /// or ball. The order matters, as the stairs test takes 0 and 1 as the left foot, 2 and 3 as
    /// the right one.
    /// </summary>
    private static readonly (HumanBone Foot, Vector3 Point)[] Soles =
    [
        (HumanBone.LeftFoot, new(0f, -HumanLayout.Ankle, HumanLayout.Heel)), (HumanBone.LeftFoot, new(0f, -HumanLayout.Ankle, HumanLayout.Ball)),
        (HumanBone.RightFoot, new(0f, -HumanLayout.Ankle, HumanLayout.Heel)), (HumanBone.RightFoot, new(0f, -HumanLayout.Ankle, HumanLayout.Ball)),
    ];

    private SoldierBody _soldier = null!;

    [Theory]
    //                              m/s  degrees  limps
    [InlineData(EnemyRole.Standard, 0.6f, 0f)]
    [InlineData(EnemyRole.Standard, 2.2f, 0f)]
    [InlineData(EnemyRole.Standard, 2.2f, 90f)]
    [InlineData(EnemyRole.Standard, 1.4f, 0f, true)]
    [InlineData(EnemyRole.Standard, 4.4f, 0f)]
    [InlineData(EnemyRole.Marksman, 2f, 180f)]
    [InlineData(EnemyRole.Rusher, 5.6f, 0f)]
    [InlineData(EnemyRole.Heavy, 0.5f, 0f)]
    [InlineData(EnemyRole.Heavy, 2.1f, 0f)]
    [InlineData(EnemyRole.Bastion, 3f, 0f)]
    [InlineData(EnemyRole.Warlord, 3.8f, 0f)]
    [InlineData(EnemyRole.DemolitionChief, 5.5f, 0f)]
    public void Feet_stand_still_while_the_body_goes_on(EnemyRole role, float speed, float way, bool limps = false)
    {
        // Only who aims goes sideways or backwards here, so any way but 0 also sets engaged.
        Soldier(role, new SoldierBody.PreviewSignals { engaged = way != 0f, limp = limps });
        Go(1.5f, speed, way);
        // The 1.5 s before this are not measured, so that setting off doesn't count. The limit
        // grows with the pace: 0.074 m/s at 0.6 m/s, 0.138 m/s at 2.2 m/s.
        var (slide, sunk) = Go(3f, speed, way);
        Assert.True(slide < 0.05f + 0.04f * speed, $"feet slide at {slide:0.00} m/s while the body goes at {speed} m/s");
        Assert.True(sunk < 0.03f, $"feet are {sunk * 100f:0} cm in the ground");
    }

    [Fact]
    public void Who_stops_aims_and_turns_steps_and_never_slides()
    {
        Soldier(EnemyRole.Standard, default);
        Go(2f, 2.2f, 0f);
        // Coming to a halt takes a step or two, so these 0.6 s are left out of the sum.
        Go(0.6f, 0f, 0f);
        var slide = Go(1f, 0f, 0f).Slide;
        _soldier.Preview = new SoldierBody.PreviewSignals { engaged = true };
        slide += Go(1f, 0f, 0f).Slide;
        _soldier.Transform.Rotation = Look.Yaw(50f);
        slide += Go(1f, 0f, 0f).Slide;
        _soldier.Transform.Rotation = Look.Yaw(130f);
        slide += Go(1.5f, 0f, 0f).Slide;
        // The mean of four averages: standing, raising the gun, turning by 50 degrees, then by
        // another 80.
        Assert.InRange(slide / 4f, 0f, 0.06f);
        // In the end he stands as he aims.
        var (left, right) = (Bone(HumanBone.LeftFoot), Bone(HumanBone.RightFoot));
        // The distance along his forward axis, so the left foot has to be 10 to 45 cm ahead of the
        // right one, whichever way he has turned.
        Assert.InRange(Vector3.Dot(left - right, _soldier.Transform.Forward), 0.1f, 0.45f);
    }

    /// <summary>He doesn't skate off on his knee.</summary>
    [Fact]
    public void Who_runs_off_from_his_knees_is_on_his_feet_at_once()
    {
        Soldier(EnemyRole.Standard, new SoldierBody.PreviewSignals { kneel = true });
        Loop.StepFor(2f, Delta);
        _soldier.Preview = default(SoldierBody.PreviewSignals);
        Go(0.3f, 3f, 0f);
        // He gets 0.3 s to rise. If he were still skating, his soles would go along with the body
        // at about 4 m/s, far over the limit of 1.
        Assert.InRange(Go(0.6f, 4f, 0f).Slide, 0f, 1f);
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(90f)]
    [InlineData(180f)]
    public void On_stairs_each_foot_stands_on_a_step_and_the_gun_stays_at_the_shoulder(float yaw)
    {
        Soldier(EnemyRole.Standard, new SoldierBody.PreviewSignals { engaged = true });
        Loop.StepFor(1.5f, Delta);
        // Taken on the flat floor, as the measure for the same pose on the stairs.
        var level = OverShoulder();
        // A block is 2 m high and its centre lies 1 m lower than the step, so step 0 has its top
        // at y = 0 and step 1 at 0.17. They lie 1000 m away, where the floor, which ends at 100 m,
        // can't be hit by the rays.
        for (var step = -4; step <= 4; step++) Block(new Vector3(0f, step * 0.17f - 1f, step * 0.3f + 1000f), new Vector3(4f, 2f, 0.3f));
        _soldier.Transform.SetPose(new Vector3(0f, 0f, 1000f), Look.Yaw(yaw));
        Loop.StepFor(1.5f, Delta);
        // Heel or toes may hang over an edge, but neither is in a step.
        float Gap((HumanBone Foot, Vector3 Point) sole) =>
            _soldier.Object.GetInChildren<Skeleton>()!.Bone(sole.Foot)!.TransformPoint(sole.Point) is var at ? at.Y - Ground(at) : 0f;
        // The lower end of the sole decides: it may be 3 cm in the step or 5 cm above it. Where
        // the ray finds no ground the gap is NaN, which is in no range and fails too.
        Assert.InRange(Math.Min(Gap(Soles[0]), Gap(Soles[1])), -0.03f, 0.05f);
        Assert.InRange(Math.Min(Gap(Soles[2]), Gap(Soles[3])), -0.03f, 0.05f);
        // Agents glide over steps, so the body is mostly above the one that it stands on.
        _soldier.Transform.Position += 0.12f * Vector3.UnitY;
        Loop.StepFor(1f, Delta);
        Assert.InRange(OverShoulder() - level, -0.03f, 0.03f);
        // Muzzle against upper arm, so lifting the whole body by 12 cm doesn't change it by
        // itself.
        float OverShoulder() => _soldier.MuzzlePosition.Y - Bone(HumanBone.RightUpperArm).Y;
    }

    [Fact]
    public void Climbing_a_stair_a_standing_foot_stays_on_its_step()
    {
        Soldier(EnemyRole.Standard, new SoldierBody.PreviewSignals { engaged = true });
        for (var step = 0; step < 40; step++) Block(new Vector3(0f, step * 0.17f - 1f, step * 0.3f + 1000f), new Vector3(4f, 2f, 0.3f));
        var gaps = new List<float>();
        Span<Vector3> before = stackalloc Vector3[Soles.Length];
        // In 6 s he goes 9.6 m, which is 32 of the 40 steps, so he never walks off the top.
        for (var time = 0f; time < 6f; time += Delta)
        {
            // As agents glide over steps.
            _soldier.Transform.Position = new Vector3(0f, time * 1.6f * 0.17f / 0.3f, 1000f + time * 1.6f);
            Loop.Step(Delta);
            for (var i = 0; i < Soles.Length; i++)
            {
                var at = _soldier.Object.GetInChildren<Skeleton>()!.Bone(Soles[i].Foot)!.TransformPoint(Soles[i].Point);
                // A sole stands if it moved less than 0.05 m/s, which is under a millimetre in a
                // frame. The first second is skipped while he sets off.
                if (time > 1f && Vector3.Distance(at, before[i]) < 0.05f * Delta) gaps.Add(Math.Abs(at.Y - Ground(at)));
                before[i] = at;
            }
        }

        // Makes sure that enough standing soles were found for the median below to mean something.
        Assert.InRange(gaps.Count, 50, 2000);
        gaps.Sort();
        Assert.True(gaps[gaps.Count / 2] < 0.02f, $"half of the time more than {gaps[gaps.Count / 2] * 100f:0} cm off the step");
    }

    [Fact]
    public void Running_up_a_stair_nobodys_knees_flip_over()
    {
        const float speed = 6f;
        Soldier(EnemyRole.Rusher, default);
        for (var step = 0; step < 50; step++) Block(new Vector3(0f, step * 0.17f - 1f, step * 0.3f + 1000f), new Vector3(4f, 2f, 0.3f));
        HumanBone[] knees = [HumanBone.LeftLowerLeg, HumanBone.RightLowerLeg];
        // Where each knee was in the last frame and how far it had moved to get there.
        var (places, ways, farthest) = (new Vector3[2], new Vector3[2], 0f);
        for (var time = 0f; time < 2.2f; time += Delta)
        {
            _soldier.Transform.Position = new Vector3(0f, time * speed * 0.17f / 0.3f, 1000f + time * speed);
            Loop.Step(Delta);
            for (var i = 0; i < 2; i++)
            {
                var way = Bone(knees[i]) - places[i];
                // Compares two movements in a row, so the steady 10 cm a frame of the run cancel
                // out and only a jerk remains. The wait of 0.3 s also leaves out the first frame,
                // whose movement is counted from zero and is about 1000 m long.
                if (time > 0.3f) farthest = Math.Max(farthest, Vector3.Distance(way, ways[i]));
                (places[i], ways[i]) = (places[i] + way, way);
            }
        }

        // A knee that flips jumps farther than 25 cm from one frame to the next. The lower limit
        // proves that the knees moved at all.
        Assert.InRange(farthest, 0.01f, 0.25f);
    }

    [Fact]
    public void Who_is_helped_up_keeps_his_feet_above_the_ground()
    {
        Soldier(EnemyRole.Standard, new SoldierBody.PreviewSignals { wounded = true });
        Loop.StepFor(2f, Delta);
        _soldier.Preview = default(SoldierBody.PreviewSignals);
        Assert.InRange(Go(1.5f, 0f, 0f).Sunk, 0f, 0.05f);
    }

    [Fact]
    public void Who_is_wounded_on_his_belly_isnt_on_his_feet_first()
    {
        Soldier(EnemyRole.Standard, new SoldierBody.PreviewSignals { dive = true });
        Loop.StepFor(1f, Delta);
        _soldier.Preview = new SoldierBody.PreviewSignals { wounded = true };
        var (hips, farthest) = (Bone(HumanBone.Hips), 0f);
        for (var time = 0f; time < 1f; time += Delta)
        {
            Loop.Step(Delta);
            // The way of the hips in a single frame, not in sum: a pose that went through standing
            // would throw them up at once.
            farthest = Math.Max(farthest, Vector3.Distance(hips, Bone(HumanBone.Hips)));
            hips = Bone(HumanBone.Hips);
        }

        Assert.InRange(farthest, 0f, 0.3f);
    }

    /// <summary>
    /// Starts 30 cm above the point, so that the top of a step is also found for a sole that is
    /// inside it, and reaches 1.7 m below it.
    /// </summary>
    private static float Ground(Vector3 at) => Physics.Ray(at + Vector3.UnitY * 0.3f, -Vector3.UnitY, 2f, Combatant.EnvMask, out var hit) ? hit.Point.Y : float.NaN;

    private void Soldier(EnemyRole role, SoldierBody.PreviewSignals signals)
    {
        // One metre thick with its centre at -0.5, so the ground is at y = 0, as Go expects.
        Block(new Vector3(0f, -0.5f, 0f), new Vector3(200f, 1f, 200f));
        var soldier = new SceneObject("Soldier") { Layer = GameLayers.Enemy };
        soldier.Add<Health>(health => health.team = Team.Enemies);
        soldier.Add<Combatant>();
        _soldier = soldier.Add<SoldierBody>();
        // The signals are there before the body is built, and all tests reseed with the same 7.
        _soldier.Preview = signals;
        _soldier.Build(GameAssets.I!.Enemy(role));
        _soldier.ReseedLocomotion(7);
    }

    private static void Block(Vector3 at, Vector3 size)
    {
        var block = Primitives.Make("Ground", Primitives.Cube, new Material(), collider: true);
        (block.Transform.Position, block.Transform.LocalScale) = (at, size);
    }

    private Vector3 Bone(HumanBone role) => _soldier.Object.GetInChildren<Skeleton>()!.Bone(role)!.Position;

    /// <summary>Lets the soldier go on for a while. Returns how fast standing soles slid on average, and how deep they sank.</summary>
    private (float Slide, float Sunk) Go(float seconds, float speed, float way)
    {
        var bones = _soldier.Object.GetInChildren<Skeleton>()!;
        var (slides, sunk) = (new List<float>(), 0f);
        Span<Vector3> before = stackalloc Vector3[Soles.Length];
        // Nine metres up, so that no sole counts as standing in the first frame, when there is
        // nothing yet to compare it with.
        before.Fill(new Vector3(0f, 9f, 0f));
        for (var time = 0f; time < seconds; time += Delta)
        {
            // The way is turned from where he looks: 90 goes sideways and 180 backwards, while he
            // keeps facing forward.
            _soldier.Transform.Position += Vector3.Transform(_soldier.Transform.Forward, Look.Yaw(way)) * (speed * Delta);
            Loop.Step(Delta);
            for (var i = 0; i < Soles.Length; i++)
            {
                var at = bones.Bone(Soles[i].Foot)!.TransformPoint(Soles[i].Point);
                // Standing means under 6 mm in this frame and the last. A millimetre in a frame is
                // 0.06 m/s.
                if (at.Y < 0.006f && before[i].Y < 0.006f) slides.Add((at - before[i]).Flat().Length() / Delta);
                sunk = Math.Max(sunk, -at.Y);
                before[i] = at;
            }
        }

        // Average throws on an empty list, so without a standing sole the slide is 0.
        return (slides.Count == 0 ? 0f : slides.Average(), sunk);
    }
}
