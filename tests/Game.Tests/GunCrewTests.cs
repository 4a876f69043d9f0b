/*
 * Lets two enemies of the GunCrew role loose on the player in TrickYard and follows how they set
 * up, use, lose and leave a heavy gun. Tests enter the yard, usually through Meet, and wait with
 * TrickYard.Until, which ends early once its condition holds. Where its result must be false, the
 * time limit is the proof that something does not happen. Who does what isn't settled by the order
 * of spawning: the man with IsRevealed is the gunner and the other one the loader.
 */
namespace Quellor.Game.Tests;

/// <summary>Two men, a heavy gun and its shield.</summary>
public sealed class GunCrewTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Looked up in the scene at each use and null until the crew has put a gun down, so tests wait
    /// for Exists or IsReady before they rely on it.
    /// </summary>
    private static HeavyGun? Gun => Scenes.FindFirst<HeavyGun>();

    [Fact]
    public void A_crew_sets_its_gun_up_and_the_loader_takes_over_once()
    {
        var men = Meet();
        GameSettings.SetCinematics(GameSettings.CinematicsReduced);
        CinematicDirector.Boot();
        Assert.True(TrickYard.Until(() => Gun.Exists(), 50f));
        // Taken when the gun appears, so the 5.8 to 6.6 s below are the time for setting it up,
        // without the walk there.
        var begun = Clock.Time;
        Loop.StepFor(0.4f);
        Assert.Contains(Scenes.FindAll<UiImage>(), static image => image is { Enabled: true, Object.Name: "BossArrow" });
        Assert.True(TrickYard.Until(() => Gun!.IsReady, 15f));
        Assert.InRange(Clock.Time - begun, 5.8f, 6.6f);
        var gunner = men.Single(man => man.IsRevealed);
        var loader = men.Single(man => man != gunner);
        Loop.StepFor(1.5f);
        Assert.InRange((gunner.Transform.Position - Gun!.Transform.Position).Length(), 0.5f, 0.9f);
        Assert.True(loader.SpecialWindingUp);

        // He fires only where the gun can be turned.
        Player.motor!.Teleport(Gun.Transform.Position + Gun.Transform.Forward * 18f, 0f);
        // This second lets shots at the former place grow older than 0.1 s, so that only a new one
        // can satisfy the next check.
        Loop.StepFor(1f);
        Assert.True(TrickYard.Until(() => Clock.Time - gunner.LastShotTime < 0.1f, 6f));
        Player.motor.Teleport(Gun.Transform.Position - Gun.Transform.Forward * 12f, 0f);
        Loop.StepFor(1f);
        Assert.False(TrickYard.Until(() => Clock.Time - gunner.LastShotTime < 0.1f, 4f));

        gunner.Health!.Kill(default);
        // The gap is part of the rule: nobody is at the gun for the first 2.2 s after the gunner's
        // death, and the loader takes over within 5 s after that.
        Assert.False(TrickYard.Until(() => loader.IsRevealed, 2.2f));
        Assert.True(TrickYard.Until(() => loader.IsRevealed, 5f));
        loader.Health!.Kill(default);
        Loop.StepFor(0.2f);
        // The gun object is still in the scene and gives its position, but with both men dead Near
        // no longer finds it.
        Assert.Null(HeavyGun.Near(Gun!.Transform.Position));
        Assert.Empty(Errors);
    }

    /// <summary>They see the player from the ramp on which they are, and the straight way down from it leads over the ground before it.</summary>
    [Theory]
    [InlineData(28f)]
    [InlineData(36f)]
    public void No_gun_stands_on_a_slope_or_in_the_air(float ahead)
    {
        TrickYard.Enter();
        // The ramp rises 3 m for every 6 m, about 27 degrees. With 8 m of length and its middle at
        // 1.4 m, one end dips into the ground and the other is some 3.2 m up.
        var ramp = new SceneObject("Ramp") { Transform = { Position = new Vector3(0f, 1.4f, ahead), Rotation = Look.Along(new Vector3(0f, 3f, 6f)) } };
        ramp.Add<BoxCollider>(static box => box.Size = new Vector3(4f, 0.2f, 8f));
        // Navigation is built only now, because the ramp has to be part of it.
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        // The search starts in the middle of the ramp, 1.5 m up, and must still end within 0.1 m
        // of the ground.
        Assert.InRange(LateSpots.GunLane(new Vector3(0f, 1.5f, ahead), default)!.Value.position.Y, -0.1f, 0.1f);
    }

    [Fact]
    public void In_a_narrow_lane_the_loader_doesnt_kneel_in_the_gunner()
    {
        TrickYard.Enter();
        // The walls are 0.4 m thick, so their inner faces are at -1.4 and 0.6 m. That leaves a
        // lane 2 m wide, from 16 to 44 m, with both men inside it.
        foreach (var x in (ReadOnlySpan<float>)[-1.6f, 0.8f])
            new SceneObject("Wall") { Transform = { Position = new Vector3(x, 1.5f, 30f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(0.4f, 3f, 28f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        EnemyAI[] men = [TrickYard.Meet(EnemyRole.GunCrew, 38f, walks: true), TrickYard.Meet(EnemyRole.GunCrew, 40f, walks: true)];
        Assert.True(TrickYard.Until(() => Gun is { IsReady: true }, 70f));
        // Less than 0.5 m would put one man inside the other, and more than 1 m would take the
        // loader away from the gun.
        Assert.InRange(Maths.FlatDistance(men[0].Transform.Position, men[1].Transform.Position), 0.5f, 1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Blinded_they_dont_go_on_with_their_gun()
    {
        var men = Meet();
        Assert.True(TrickYard.Until(() => Gun.Exists(), 50f));
        Loop.StepFor(1f);
        foreach (var man in men) man.ReactFlash(1f);
        // Left alone, the gun would be ready 5.8 to 6.6 s after it appeared, so at most 5.6 s from
        // here. Still not ready after 6.3 s, it must have been held up by the flash, and the next
        // line shows that they do finish.
        Assert.False(TrickYard.Until(() => Gun!.IsReady, 6.3f));
        Assert.True(TrickYard.Until(() => Gun!.IsReady, 3f));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("blinded")]
    [InlineData("dives")]
    [InlineData("walks back")]
    public void A_gunner_holds_his_gun_only_while_he_can(string why)
    {
        Meet();
        Assert.True(TrickYard.Until(() => Gun is { IsReady: true }, 70f));
        Loop.StepFor(1.5f);
        var gunner = EnemyAI.Alive.Single(static man => man.IsRevealed);
        var bones = gunner.Object.GetInChildren<Skeleton>()!;
        // Small distances mean that his left hand is on the grip and that his own muzzle is at
        // that of the heavy gun.
        float FromGrip() => Vector3.Distance(bones.Bone(HumanBone.LeftHand)!.Position, Gun!.GripLeft);
        float FromMuzzle() => Vector3.Distance(gunner.Body!.MuzzlePosition, Gun!.Muzzle);
        Assert.True(FromGrip() < 0.15f && FromMuzzle() < 0.1f, $"{FromGrip()} {FromMuzzle()}");
        if (why == "blinded") gunner.ReactFlash(2f);
        else if (why == "dives") gunner.Show(EnemySign.Dive, true);
        else gunner.Object.Get<NavigationAgent>()!.Warp(Gun!.Transform.Position - Gun.Transform.Forward * 2.8f);
        Loop.StepFor(0.5f);
        Assert.True(FromGrip() > 0.2f && FromMuzzle() > 0.3f, $"{FromGrip()} {FromMuzzle()}");
        Assert.True(why == "dives" || TrickYard.Until(() => FromGrip() < 0.15f && FromMuzzle() < 0.1f, 6f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Both_fight_whoever_stands_beside_them_and_leave_a_gun_that_nobody_comes_before()
    {
        var men = Meet();
        Assert.True(TrickYard.Until(() => Gun is { IsReady: true }, 70f));
        // The transform is kept, so that the later steps go on asking about this gun and its
        // place.
        var gun = Gun!.Transform;
        Player.motor!.Teleport(gun.Position - gun.Forward * 4f, 0f);
        // Each of them has to have fired within the last 2 s at the same moment, so one man
        // shooting alone isn't enough.
        Assert.True(TrickYard.Until(() => men.All(static man => Clock.Time - man.LastShotTime < 2f), 8f));

        Player.motor.Teleport(gun.Position + gun.Right * 25f, 0f);
        Assert.True(TrickYard.Until(() => men.Any(static man => man.IsRevealed), 5f));
        // First one of them goes back to the gun, and only when the player stays 25 m to its side
        // do they give it up and fight without it.
        Assert.True(TrickYard.Until(() => HeavyGun.Near(gun.Position) is null, 60f));
        Assert.True(TrickYard.Until(() => men.All(static man => Clock.Time - man.LastShotTime < 2f), 20f));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_crew_is_down_when_both_are(bool calledAway)
    {
        PresentationManager.Boot();
        var men = Meet();
        Loop.StepFor(1f);
        // The man called away stays alive. With his partner dead the crew isn't down, so the
        // message must not come within 3 s.
        if (calledAway) men[0].ServerStallHunt(Player.Object.Get<Combatant>());
        Loop.StepFor(1f);
        if (!calledAway) men[0].Health!.Kill(new DamageInfo { attackerTeam = Team.Players });
        men[1].Health!.Kill(new DamageInfo { attackerTeam = Team.Players });
        Assert.Equal(!calledAway, TrickYard.Until(static () => Scenes.FindAll<LocText>().Any(static text => text.Object.Active && text.Text == "GUN CREW DOWN"), 3f));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false)]
    // As the last of a wave are.
    [InlineData(true)]
    public void A_sentry_beside_the_lane_doesnt_keep_the_gunner_from_firing(bool wasSentAfterIt)
    {
        Meet();
        Assert.True(TrickYard.Until(() => Gun is { IsReady: true }, 70f));
        var gun = Gun!.Transform;
        // The player is 55 m ahead and the sentry only 16 m to the side. A gunner who went for the
        // nearest target would pick one on which he can't turn the gun.
        Player.motor!.Teleport(gun.Position + gun.Forward * 55f, 0f);
        var sentry = new SceneObject("Sentry") { Transform = { Position = gun.Position + gun.Right * 16f } };
        sentry.Add<Health>(health => health.team = Team.Players);
        sentry.Add<Combatant>(body => body.isStructure = true);
        var gunner = EnemyAI.Alive.Single(static man => man.IsRevealed);
        if (wasSentAfterIt) gunner.SetPressureTarget(sentry.Get<Combatant>());
        Loop.StepFor(1f);
        // Both must hold at once: the player is his target and he has just fired.
        Assert.True(TrickYard.Until(() => gunner.Target == Player.Object.Get<Combatant>() && Clock.Time - gunner.LastShotTime < 0.1f, 8f));
        Assert.Empty(Errors);
    }

    [Theory]
    //          from: metres ahead, to the side; stopped
    [InlineData(15f,  0f,  true)]
    [InlineData(0f,   15f, false)]
    [InlineData(-15f, 0f,  false)]
    public void Its_shield_stops_bullets_from_the_front_only(float ahead, float aside, bool stopped)
    {
        Meet();
        Assert.True(TrickYard.Until(() => Gun is { IsReady: true }, 70f));
        Loop.StepFor(2f);
        var gunner = EnemyAI.Alive.Single(static man => man.IsRevealed);
        var gun = Gun!.Transform;
        var from = gun.Position + gun.Forward * ahead + gun.Right * aside + Vector3.UnitY;
        var chest = gunner.Transform.Position + Vector3.UnitY;
        // The ray runs level at 1 m towards the gunner and stops at the first enemy collider. From
        // the front that has to be the shield, and from the side or from behind something else.
        Assert.True(Physics.Ray(from, chest - from, 30f, 1 << GameLayers.Enemy, out var hit));
        Assert.Equal(stopped, hit.Collider.Object.Get<GunShield>() is not null);
        Assert.Empty(Errors);
    }

    private static EnemyAI[] Meet()
    {
        // The yard has to be entered before anybody can be put into it. Either of the two may
        // become the gunner.
        TrickYard.Enter();
        EnemyAI[] men = [TrickYard.Meet(EnemyRole.GunCrew, 30f, walks: true), TrickYard.Meet(EnemyRole.GunCrew, 30f, 1.5f, walks: true)];
        return men;
    }
}
