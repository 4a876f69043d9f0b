/*
 * Strikes soldiers' bodies with made-up hits and shots, and measures how far their bones and
 * barrels move a few hundredths of a second later. Hit builds a fresh body through Soldier, lets
 * it settle, takes a Pose before and after the damage, and returns the difference as a Change,
 * whose numbers the first two tests compare. The muzzle tests do without damage and report a
 * remote shot by its place. Time passes in the calls to Loop.StepFor, so a pose has to be read
 * before the blow and again after the steps.
 */
namespace Quellor.Game.Tests;

/// <summary>How a body shows where it was hit, and whose shots it shows.</summary>
public sealed class EnemyHitTests : GameTest
{
    /// <summary>What has changed at the height of the reaction.</summary>
    /// <param name="Head">Degrees that the head turned against the chest.</param>
    /// <param name="Chest">Degrees that the chest turned.</param>
    /// <param name="Dip">Metres that the hips sank.</param>
    /// <param name="Gun">Degrees that the barrel moved against the chest.</param>
    /// <param name="Left">Metres that the left hand moved away from the muzzle.</param>
    private readonly record struct Change(float Head, float Chest, float Dip, float Gun, float Left);

    [Fact]
    public void Each_part_of_the_body_answers_in_its_own_way()
    {
        // Head, chest and leg are read after 0.06 s, the arms after 0.16 s. Some limits are
        // relative: a head that turns 13 degrees passes only if the hit in the chest turned it by
        // less than 6.5.
        var head = Hit(EnemyRole.Standard, new(0f, 1.68f, 0.1f), headshot: true);
        var chest = Hit(EnemyRole.Standard, new(0f, 1.3f, 0.15f));
        var leg = Hit(EnemyRole.Standard, new(-0.1f, 0.5f, 0.1f));
        var gunArm = Hit(EnemyRole.Standard, new(0.26f, 1.25f, 0.1f), after: 0.16f);
        var leftArm = Hit(EnemyRole.Standard, new(-0.26f, 1.25f, 0.1f), after: 0.16f);
        Assert.True(head.Head > 12f && head.Head > 2f * chest.Head, $"the head snaps: {head} {chest}");
        Assert.True(chest.Chest > 4f, $"the chest gives way: {chest}");
        Assert.True(leg.Dip > 0.03f && chest.Dip < 0.02f, $"the knee buckles: {leg} {chest}");
        Assert.True(gunArm.Gun > 8f && gunArm.Gun > leftArm.Gun, $"the gun jerks: {gunArm} {leftArm}");
        Assert.True(leftArm.Left > 0.25f && gunArm.Left < 0.1f, $"the left hand lets go: {leftArm} {gunArm}");
    }

    [Fact]
    public void A_heavy_stands_like_a_wall_but_for_his_back()
    {
        var front = Hit(EnemyRole.Heavy, new(0f, 1.3f, 0.15f));
        var back = Hit(EnemyRole.Heavy, new(0f, 1.4f, -0.3f));
        Assert.True(front.Chest < 0.8f && back.Chest > 1.6f, $"{front} {back}");
    }

    [Fact]
    public void A_shot_from_afar_shows_on_the_nearest_muzzle_only()
    {
        var near = Soldier(EnemyRole.Standard, 0f);
        var other = Soldier(EnemyRole.Standard, 0.5f);
        Loop.StepFor(0.5f);
        var (before, beside) = (near.MuzzleForward, other.MuzzleForward);
        // The point lies 0.1 m from this muzzle and, as both soldiers stand alike half a metre
        // apart, about 0.6 m from the other.
        EnemyBody.RemoteShotAt(near.MuzzlePosition + new Vector3(-0.1f, 0f, 0f));
        // The flash stands at the muzzle; then the gun jumps.
        Loop.StepFor(0.07f);
        Assert.True(Look.Angle(before, near.MuzzleForward) > 3f);
        Assert.True(Look.Angle(beside, other.MuzzleForward) < 1f);
        Loop.StepFor(0.5f);
        // At 0.7 m even the nearest muzzle is too far off. The angle is still taken from the
        // direction before the first shot, so the gun must also have come back to within a degree.
        EnemyBody.RemoteShotAt(near.MuzzlePosition + new Vector3(-0.7f, 0f, 0f));
        Loop.StepFor(0.07f);
        Assert.True(Look.Angle(before, near.MuzzleForward) < 1f);
    }

    /// <summary>Some guns are carried by nobody else.</summary>
    [Theory]
    [InlineData(EnemyRole.Standard)]
    [InlineData(EnemyRole.Heavy)]
    [InlineData(EnemyRole.MinigunBrute)]
    public void A_guest_sees_every_gun_jump_that_fires(EnemyRole role)
    {
        var body = Soldier(role, 0f);
        Loop.StepFor(0.5f);
        var (before, muzzle) = (body.MuzzleForward, body.MuzzlePosition);
        // None of the values set here names the shooter. The body has to be found by the weapon
        // and the place of the muzzle.
        Ballistics.PlayRemoteFx(new ShotFx
        {
            weapon = Ballistics.WeaponIndex(body.Type!.weapon), muzzle = muzzle, forward = before, ends = [muzzle + before * 50f], normals = [Vector3.UnitY], kinds = [0],
        });
        Loop.StepFor(0.07f);
        Assert.True(Look.Angle(before, body.MuzzleForward) > 3f);
    }

    /// <summary>He only knows where the muzzle was, and that of a long gun is far from the feet.</summary>
    [Fact]
    public void A_guests_radar_shows_who_fires_from_afar()
    {
        TrickYard.Enter();
        var brute = TrickYard.Meet(EnemyRole.MinigunBrute, 30f);
        Loop.StepFor(0.2f);
        Assert.False(IsShown());
        Ballistics.RemoteShotSeen.Raise(brute.Body!.MuzzlePosition);
        Loop.StepFor(0.2f);
        Assert.True(IsShown());

        static bool IsShown() => Scenes.FindAll<UiImage>().Exists(static image => image.Object.Name == "Enemy");
    }

    /// <summary>
    /// The shot flies along Z from the side on which the point lies: a point at Z -0.3 is hit from
    /// Z -10, so in the back. The body is destroyed before the return, so that the next call starts
    /// with nobody else about.
    /// </summary>
    private static Change Hit(EnemyRole role, Vector3 at, bool headshot = false, float after = 0.06f)
    {
        var body = Soldier(role, 0f);
        Loop.StepFor(0.5f);
        var before = Pose(body);
        var from = at with { Z = at.Z < 0f ? -10f : 10f };
        body.Object.Get<Health>()!.ApplyDamage(new DamageInfo
        {
            amount = 15f, kind = DamageKind.Bullet, point = at, origin = from, direction = (at - from).Direction(), headshot = headshot, attackerTeam = Team.Players,
        });
        Loop.StepFor(after, 0.01f);
        var now = Pose(body);
        body.Object.DestroyNow();
        // The signs follow the meaning: sinking hips make Dip positive, and a hand that leaves the
        // muzzle makes Left positive.
        return new Change(
            Look.Angle(before.Head, now.Head), Look.Angle(before.Chest, now.Chest), before.Hips - now.Hips, Look.Angle(before.Gun, now.Gun), now.Left - before.Left);
    }

    /// <summary>Head and barrel are seen from the chest.</summary>
    private static (Quaternion Head, Quaternion Chest, float Hips, Vector3 Gun, float Left) Pose(SoldierBody body)
    {
        var chest = Bone(body, HumanBone.Chest);
        // The conjugate of a unit quaternion is its inverse, so a turn of the whole chest cancels
        // out of the head's and the barrel's values.
        return (Quaternion.Conjugate(chest.Rotation) * Bone(body, HumanBone.Head).Rotation, chest.Rotation, Bone(body, HumanBone.Hips).Position.Y,
            chest.InverseTransformDirection(body.MuzzleForward), Vector3.Distance(Bone(body, HumanBone.LeftHand).Position, body.MuzzlePosition));
    }

    private static Transform Bone(SoldierBody body, HumanBone role) => body.Object.GetInChildren<Skeleton>()!.Bone(role)!;

    private static SoldierBody Soldier(EnemyRole role, float x)
    {
        var soldier = new SceneObject(role.ToString());
        soldier.Transform.Position = new Vector3(x, 0f, 0f);
        soldier.Add<Health>(health => health.team = Team.Enemies);
        var body = soldier.Add<SoldierBody>();
        body.Preview = new SoldierBody.PreviewSignals { engaged = true };
        body.Build(GameAssets.I!.Enemy(role));
        return body;
    }
}
