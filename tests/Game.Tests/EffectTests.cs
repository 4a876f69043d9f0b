/*
 * Sets off effects in small scenes of bare colliders, in whole maps and in a co-op match, then
 * counts or measures what they leave: marks, particles, lines, rings, lights and dropped
 * magazines. Many results are looked up by object name, so those names are part of what is tested.
 * Effects live by the time of the loop, so the steps between cause and check decide what is still
 * there. Device profile and options are set before the effect that depends on them.
 */
namespace Quellor.Game.Tests;

public sealed class EffectTests : GameTest
{
    [Fact]
    public void Bullet_holes_stay_on_the_wall_and_never_become_too_many()
    {
        // The wall's front face lies at z = -0.1, where the shots land, and its edge at x = 2. A
        // hole at 1.99 would hang over that edge, so none is made, nor is one for flesh.
        new SceneObject("Wall").Add<BoxCollider>(wall => wall.Size = new Vector3(4f, 4f, 0.2f));
        Shoot(new Vector3(1.99f, 0f, -0.1f), SurfaceType.Concrete);
        Shoot(new Vector3(0f, 0f, -0.1f), SurfaceType.Flesh);
        Assert.Equal(0, Holes());
        Shoot(new Vector3(0f, 0f, -0.1f), SurfaceType.Concrete);
        Assert.Equal(1, Holes());
        for (var i = 0; i < 200; i++) Shoot(new Vector3(i * 0.01f - 1f, 0.5f, -0.1f), SurfaceType.Metal);
        Assert.Equal(FxQuality.MaxBulletHoles, Holes());
        Loop.StepFor(FxQuality.BulletHoleLife + 0.5f, 0.1f);
        Assert.Equal(0, Holes());

        static void Shoot(Vector3 at, SurfaceType surface) => Fx.Impact(at, -Vector3.UnitZ, surface, decal: true, Vector3.UnitZ, 1f, silent: true);
        static int Holes() => Scenes.FindAll<MeshRenderer>().Count(mark => mark.Object.Name == "BulletHoles");
    }

    [Fact]
    public void Bullet_holes_go_with_the_thing_they_were_in()
    {
        var pane = new SceneObject("Pane");
        pane.Add<BoxCollider>(glass => glass.Size = new Vector3(2f, 2f, 0.05f));
        Fx.Impact(new Vector3(0f, 0f, -0.025f), -Vector3.UnitZ, SurfaceType.Glass, decal: true, Vector3.UnitZ, 1f, silent: true);
        Loop.StepFor(2f, 1f / 30f);
        Assert.Contains(Scenes.FindAll<MeshRenderer>(), mark => mark.Object.Name == "BulletHoles");
        pane.Destroy();
        Loop.StepFor(2f, 1f / 30f);
        Assert.DoesNotContain(Scenes.FindAll<MeshRenderer>(), mark => mark.Object.Name == "BulletHoles");
    }

    /// <summary>Whoever is aimed at through a glass roof has the light on him, not on the roof.</summary>
    [Theory]
    [InlineData("Wall", 4.5f)]
    [InlineData("DX_Glass roof", 10f)]
    public void A_laser_ends_at_walls_and_not_at_glass(string name, float ends)
    {
        // The box reaches from z = 4.5 to 5.5 and the beam to 10. Layer and shape are the same in
        // both cases, so only the name tells glass from wall.
        new SceneObject(name) { Layer = GameLayers.Destructible }.Add<BoxCollider>(static box => (box.Center, box.Size) = (new Vector3(0f, 0f, 5f), new Vector3(4f, 4f, 1f)));
        var carrier = new SceneObject("Rifle");
        new LaserBeam(carrier.Transform, "Laser", Color.White).Show(Vector3.Zero, Vector3.UnitZ * 10f, 1f, 1f, dot: true);
        var line = Scenes.FindFirst<LineRenderer>()!;
        Assert.Equal(ends, line[line.Count - 1].Z, 0.01f);
    }

    /// <summary>Whoever holds one up asks for it in every frame, also while the match is paused.</summary>
    [Theory]
    [InlineData(60f)]
    [InlineData(240f)]
    public void A_flare_burns_alike_however_many_pictures_come(float rate)
    {
        // Two seconds pass in either case, in 120 or 480 steps, and must give the same glare and a
        // like number of embers. The 100 calls with a step of zero stand for the pause and must
        // add nothing.
        for (var i = 0; i < 2f * rate; i++) Show(1f / rate);
        var (glare, embers) = (Count("FlashCore"), Count("Embers"));
        Assert.Equal(3, glare);
        Assert.InRange(embers, 15, 55);
        for (var i = 0; i < 100; i++) Show(0f);
        Assert.Equal((glare, embers), (Count("FlashCore"), Count("Embers")));

        static void Show(float delta)
        {
            Loop.Step(delta);
            Fx.BossGoldFlareHead(Vector3.Zero, trail: true);
        }

        static int Count(string kind) => Scenes.FindObject(kind)!.Get<Particles>()!.Count;
    }

    /// <summary>Who fires from near by is found by them, too.</summary>
    [Theory]
    [InlineData("Tracer")]
    [InlineData("Arc")]
    public void Tracers_and_lightning_are_seen_where_pictures_come_slowly(string line)
    {
        Loop.Step(0.1f);
        Fx.Tracer(Vector3.Zero, Vector3.UnitZ * 12f, Color.White);
        Fx.ShockMuzzle(Vector3.Zero, Vector3.UnitZ);
        // A whole picture of 0.1 s goes by before the lines are looked for, so they must outlast
        // it however brief they are meant to be; 0.3 s later they must be gone.
        Loop.Step(0.1f);
        Assert.Contains(Scenes.FindAll<LineRenderer>(), one => one.Enabled && one.Object.Name == line);
        Loop.StepFor(0.3f, 0.1f);
        Assert.DoesNotContain(Scenes.FindAll<LineRenderer>(), one => one.Enabled && one.Object.Name == line);
    }

    /// <summary>What a barrage throws up comes blast by blast on a phone, and all of it comes.</summary>
    [Fact]
    public void Phones_spread_the_dirt_of_many_blasts_over_some_frames()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        new SceneObject("Ground").Add<BoxCollider>(ground => (ground.Center, ground.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(90f, 1f, 90f)));
        Fx.Explosion(new Vector3(0f, 0f, -40f), 1f);
        var smoke = Scenes.FindObject("HeavySmoke")!.Get<Particles>()!;
        // Learns how much smoke one blast makes. The step after clearing keeps this blast out of
        // the frame in which the five go off.
        var one = smoke.Count;
        smoke.Clear();
        Loop.Step(0.02f);
        for (var i = 0; i < 5; i++) Fx.Explosion(new Vector3(i * 8f, 0f, 0f), 1f);
        var counts = new List<int> { smoke.Count };
        for (var i = 0; i < 4; i++)
        {
            Loop.Step(0.02f);
            counts.Add(smoke.Count);
        }

        // At most two blasts a frame: two at once, none more in the first step, two in the next
        // and the fifth after that. The last count repeats to show that nothing comes twice.
        Assert.Equal([2 * one, 2 * one, 4 * one, 5 * one, 5 * one], counts);
    }

    [Theory]
    [InlineData(1f, true)]
    [InlineData(0f, false)]
    public void A_blast_pushes_the_view_as_much_as_the_player_likes(float shake, bool moves)
    {
        TrickYard.Enter();
        Options.CameraShake.Set(shake);
        var rig = PlayerCombat.Local!.rig!;
        BlastConcussion.FromExplosion(rig.AimOrigin + Vector3.UnitZ * 2f, 1f);
        var lowest = 0f;
        for (var i = 0; i < 20; i++)
        {
            Loop.Step(1f / 60f);
            // The view may swing back, so the lowest point within a third of a second is kept, not
            // the last one. It must pass 1 cm to count as moved.
            lowest = Math.Min(lowest, rig.Transform.LocalPosition.Y);
        }

        Assert.Equal(moves, lowest < -0.01f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Blasts_burn_for_everybody_and_flash_for_whoever_wants_flashes(bool wants)
    {
        Options.BlastScreen.Set(wants);
        Fx.Explosion(Vector3.Zero, Fx.BlastKind.AirStrike, 1f);
        Assert.Equal((true, wants), (Count("Fireball") > 0, Count("BlastGlow") > 0));

        static int Count(string kind) => Scenes.FindObject(kind)!.Get<Particles>()!.Count;
    }

    /// <summary>Flashes, tracers and search lights are stronger then.</summary>
    [Theory]
    [InlineData("Nightweir", true)]
    [InlineData("Panefall", false)]
    public void Effects_know_when_it_is_night(string map, bool night)
    {
        Scenes.LoadNow(map);
        _ = Fx.I;
        Loop.StepFor(0.1f);
        Assert.Equal(night, Fx.Darkness > 0.5f);
    }

    [Fact]
    public void Guns_show_some_of_their_shots()
    {
        var rifle = new WeaponData("Rifle") { automatic = true };
        // A single bullet leaves a tracer in roughly a quarter to a third of the shots, 14 to 21
        // of 60. The third of eight pellets must not leave one in 100 tries.
        var traced = Enumerable.Range(0, 60).Count(_ => Fx.ShouldTrace(rifle, 0, 1));
        Assert.InRange(traced, 14, 21);
        Assert.DoesNotContain(Enumerable.Range(0, 100), _ => Fx.ShouldTrace(rifle, pellet: 2, pellets: 8));
    }

    [Fact]
    public void A_ring_lies_on_every_step_of_a_stair_and_ends_at_a_ledge()
    {
        for (var i = 0; i < 8; i++)
        {
            // The first step is 0.18 high around z = 0, the eighth 1.44 high around z = 2.38.
            var (height, depth) = ((i + 1) * 0.18f, i * 0.34f);
            new SceneObject("Step").Add<BoxCollider>(step => (step.Center, step.Size) = (new Vector3(0f, height * 0.5f, depth), new Vector3(8f, height, 0.34f)));
        }

        var striker = new SceneObject("Striker").Transform;
        var ring = GroundRing.Create("Ring", striker).SetDisc(1f);
        ring.Place(new Vector3(0f, 0.72f, 1.2f));
        striker.Rotation = Look.Yaw(90f);
        // Placed at the same point again, but with its owner turned by 90 degrees: the heights
        // must be right after the turn, too.
        ring.Place(new Vector3(0f, 0.72f, 1.2f));
        var net = ring.Object.Get<MeshRenderer>()!.Mesh!;
        for (var i = 0; i < net.Positions.Length; i++)
        {
            var at = ring.Transform.TransformPoint(net.Positions[i]);
            Assert.True(Physics.Ray(at + Vector3.UnitY * 2f, -Vector3.UnitY, 4f, ~0, out var step));
            // A corner may float by one rise of 0.18 and 0.03 more, but must not sink into the
            // step below it. The top byte of its colour is its opacity, here full.
            Assert.InRange(at.Y - step.Point.Y, 0f, 0.21f);
            Assert.Equal(255u, net.Colors[i] >> 24);
        }

        // Half of it hangs over the edge of the top step.
        ring.Place(new Vector3(0f, 1.44f, 2.5f));
        // The top step ends at 2.38 + 0.17 = 2.55, though a disc of 1 m would reach 3.5. Points
        // past the edge stay in the mesh with no opacity, so the farthest one seen must lie near
        // the edge.
        var seen = Enumerable.Range(0, net.Positions.Length).Where(i => net.Colors[i] >> 24 > 0).Select(i => net.Positions[i].Z + 2.5f).ToArray();
        Assert.InRange(seen.Max(), 2f, 2.6f);
    }

    [Fact]
    public void Rings_that_ended_leave_nothing_of_themselves_to_the_next()
    {
        new SceneObject("Ground").Add<BoxCollider>(ground => (ground.Center, ground.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f)));
        var lane = GroundRing.Create("Lane").SetLane(9f, 0.8f);
        lane.Place(Vector3.Zero);
        // The lane is gone before the disc is made. Corners left from its 9 m would break the
        // limit of 2.3 below, and leftover indices could point past the end of the disc's
        // positions.
        lane.Object.DestroyNow();
        var disc = GroundRing.Create("Disc").SetDisc(2f);
        Assert.False(disc.Object.Get<MeshRenderer>()!.Enabled);
        disc.Place(Vector3.Zero);
        var net = disc.Object.Get<MeshRenderer>()!.Mesh!;
        Assert.InRange(net.Positions.Max(at => at.Length()), 2f, 2.3f);
        Assert.All(net.Indices, corner => Assert.InRange(corner, 0, net.Positions.Length - 1));
    }

    [Fact]
    public void Both_players_see_who_burns_until_the_fire_is_out()
    {
        using var partner = Coop.Match("Zirodidez");
        var place = PlayerCombat.Local!.Transform.Position + new Vector3(4f, 0f, 0f);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, place).Health!;
        Partner.Play(0.3f);
        // Get asks the same question on the partner's side. Burns is static and takes nothing from
        // this test, so it can serve both.
        Assert.False(partner.Get(Burns));
        RoundsRules.Ignite(soldier, PlayerCombat.Local!.Object);
        Partner.Play(0.3f);
        Assert.True(Burns());
        Assert.True(partner.Get(Burns));
        Partner.Play(3.5f);
        Assert.False(partner.Get(Burns));

        static bool Burns() => Scenes.FindAll<Light>().Any(light => light.Object.Name == "BurnLight" && light.Enabled);
    }

    [Fact]
    public void Every_gun_that_changes_magazines_drops_its_own()
    {
        foreach (var gun in GameAssets.I!.weapons.Where(gun => gun is { reloadPerShell: false, revolver: false }))
        {
            if (ArtRegistry.I?.Weapon(gun) is not { } model) continue;
            var art = GunArt.Build(model, new SceneObject(gun.Name).Transform, Layers.Default, castShadows: false, twoHanded: true, gun);
            Assert.True(art.magazine.Exists(), gun.Name);
            MagDrops.Drop(art.magazine, Vector3.Zero);
            // Magazines of earlier guns may still lie about, so the name alone proves nothing; the
            // mesh must be this gun's own.
            Assert.Contains(Scenes.FindAll<MeshRenderer>(), fallen => fallen.Object.Name == "DroppedMag" && fallen.Mesh == art.magazine.Object.Get<MeshRenderer>()!.Mesh);
        }
    }
}
