/*
 * Checks what a shot does against figures worked out by hand. Many tests put boxes and bodies on
 * the line that Fire shoots along, from height 1 towards +Z, and then read the ShotReport or the
 * health that is left. Others need a real player and enemies, so they load a map or enter
 * TrickYard first. Seeds are fixed, so spread comes out the same in every run. The random numbers,
 * burning, near misses, shots drawn from a record and the punch of the view have tests of their
 * own.
 */
namespace Quellor.Game.Tests;

public sealed class ShotTests : GameTest
{
    /// <summary>
    /// Damage is 30 up to a distance of 20 and 10 from 40 on, so a hit at 30 gives 20.
    /// </summary>
    private static readonly WeaponData Rifle = new("Rifle") { damage = 30f, minDamage = 10f, falloffStart = 20f, falloffEnd = 40f, range = 100f };

    private static ShotReport Fire(WeaponData gun, float spread = 0f, int seed = 1, SceneObject? owner = null, int tier = 1) =>
        Ballistics.FireShot(new Gunshot(gun, ShotAim.Along(Vector3.UnitY, Vector3.UnitZ) with { Spread = spread }, new ShotMake(tier), owner, Team.Players, seed));

    /// <summary>
    /// z is the middle of the box, and its front stands half of thick nearer: a Body at 30.1 is hit
    /// at 30.
    /// </summary>
    private static SceneObject Box(string name, float z, float thick = 0.2f, Transform? parent = null)
    {
        var made = new SceneObject(name, parent);
        made.Transform.Position = new Vector3(0f, 1f, z);
        made.Add<BoxCollider>(box => box.Size = new Vector3(2f, 2f, thick));
        return made;
    }

    private static Health Body(float z, Team team = Team.Enemies, float zone = 1f, bool head = false)
    {
        var made = Box("Body", z);
        made.Add<Health>(health => health.team = team);
        made.Add<Hitbox>(box => (box.multiplier, box.isHead) = (zone, head));
        return made.Get<Health>()!;
    }

    [Fact]
    public void The_same_seed_gives_the_same_chance_as_the_platform_does()
    {
        // Zero, negative and extreme seeds are among them, since int.MinValue has no positive
        // counterpart. The numbers must be exactly equal, so a single draw too many or too few
        // shows up.
        foreach (var seed in (int[])[0, 1, -1, 12_345, int.MaxValue, int.MinValue, 987_654_321, -40_404])
        {
            var platform = new Random(seed);
            var own = ShotRandom.For(seed);
            for (var i = 0; i < 200; i++) Assert.Equal(platform.NextDouble(), own.NextDouble());
        }
    }

    /// <summary>
    /// Of 30 damage a rifle keeps 18 (0.6) behind the wall and an SMG 10.5 (0.35). Plywood stops
    /// the rifle at 0.35 while a crate wall of 1.2 doesn't, so the limit depends on the name.
    /// "Crate" or "wood" alone is not enough, as the barrier crate and the wood wall show.
    /// </summary>
    [Theory]
    [InlineData("Plywood", 0.25f, WeaponClass.Rifle, 18f)]
    [InlineData("Plywood", 0.25f, WeaponClass.SMG, 10.5f)]
    [InlineData("Plywood", 0.25f, WeaponClass.Shotgun, 0f)]
    [InlineData("Plywood", 0.35f, WeaponClass.Rifle, 0f)]
    [InlineData("Crate wall", 1.2f, WeaponClass.Rifle, 18f)]
    [InlineData("Barrier crate", 0.2f, WeaponClass.Rifle, 0f)]
    [InlineData("Wood wall", 0.2f, WeaponClass.Rifle, 0f)]
    [InlineData("Thing", 0.1f, WeaponClass.Rifle, 0f)]
    public void Walls_are_passed_by_what_they_are_called_and_how_thick_they_are(string wall, float thick, WeaponClass kind, float damage)
    {
        Box(wall, 5f, thick);
        var target = Body(10f);
        Fire(new WeaponData("Gun") { weaponClass = kind, damage = 30f, range = 100f });
        Assert.Equal(target.max - damage, target.Current, 2);
    }

    [Theory]
    [InlineData(Layers.Default, 1)]
    [InlineData(GameLayers.Planted, 1)]
    [InlineData(GameLayers.Destructible, 0)]
    public void A_hole_stays_in_walls_and_in_what_is_fixed_to_them(int layer, int holes)
    {
        Box("Concrete", 5f).Layer = layer;
        Fire(Rifle);
        // The marks are told from other renderers only by their object's name. If that changes in
        // the game, the first two cases fail, but the third still passes.
        Assert.Equal(holes, Scenes.FindAll<MeshRenderer>().Count(static mark => mark.Object.Name == "BulletHoles"));
    }

    /// <summary>Its front is a thin board that is sunk into it.</summary>
    [Theory]
    [InlineData(0.2f, 18f)]
    [InlineData(0.8f, 0f)]
    public void A_counter_is_as_thick_as_all_of_it(float thick, float damage)
    {
        // The board sticks out 0.015 before the counter's front and ends inside it. Taking the
        // first way out for the end of the wall would give a thickness of 0.03 and let the shot
        // through even at 0.8. Moved by 0.1 and 0.2, the counter is hit off the diagonals of its
        // sides.
        var counter = new SceneObject("Wood counter") { Transform = { Position = new Vector3(0.1f, 1.2f, 5f) } };
        counter.Add<MeshCollider>(shape => shape.Mesh = new MeshBuilder().Box(Vector3.Zero, new Vector3(2f, 2f, thick)).Box(new Vector3(0f, 0f, thick * -0.5f), new Vector3(1f, 1f, 0.03f)).Build("Counter"));
        var target = Body(10f);
        Fire(new WeaponData("Gun") { weaponClass = WeaponClass.Rifle, damage = 30f, range = 100f });
        Assert.Equal(target.max - damage, target.Current, 2);
    }

    [Fact]
    public void A_crate_that_stands_against_a_wall_opens_no_way_through_it()
    {
        // The crate fills 4.5 to 5.5 and the concrete 5.5 to 5.9, so the shot leaves one exactly
        // where it enters the other. A search that began a little behind the crate would start
        // inside the concrete.
        Box("Crate", 5f, thick: 1f);
        Box("Concrete", 5.7f, thick: 0.4f);
        var target = Body(10f);
        Fire(new WeaponData("Gun") { weaponClass = WeaponClass.Rifle, damage = 30f, range = 100f });
        Assert.Equal(target.max, target.Current);
    }

    /// <summary>The upgrade is sold as armor-piercing, and his plate is the armor there is.</summary>
    [Fact]
    public void Only_the_last_upgrade_shoots_through_a_heavys_front_plate()
    {
        TrickYard.Enter();
        var heavy = TrickYard.Meet(EnemyRole.Heavy, 6f);
        var from = PlayerCombat.Local!.rig!.AimOrigin;
        var way = Vector3.Normalize(heavy.Object.Get<Combatant>()!.ChestPoint - from);
        // Hit divides by the tier's own damage, so the two results differ only by the plate. The
        // heavy has to live through both shots, as the second is measured from the health that the
        // first one left.
        Assert.Equal(Hit(3) / heavy.Archetype!.frontPlateMultiplier, Hit(4), 2);

        float Hit(int tier)
        {
            var before = heavy.Health!.Current;
            Ballistics.FireShot(new Gunshot(Rifle, ShotAim.Along(from, way), new ShotMake(tier), PlayerCombat.Local!.Object, Team.Players, 1));
            return (before - heavy.Health.Current) / WeaponInstance.TierDamage(tier);
        }
    }

    [Fact]
    public void Bullets_pass_the_shooter_friends_and_the_dead_and_stop_at_the_first_enemy()
    {
        var shooter = Box("Shooter", 0.5f);
        var friend = Body(2f, Team.Players);
        var dead = Body(3f);
        dead.Kill(default);
        // Its front is at 30, halfway down the falloff from 30 to 10, which makes the 20 asserted
        // below.
        var first = Body(30.1f);
        var second = Body(32f);
        var report = Fire(Rifle, owner: shooter);
        Assert.Equal((1, 0, 20f), (report.hits, report.kills, report.damageDealt));
        Assert.Equal((friend.max, first.max - 20f, second.max), (friend.Current, first.Current, second.Current));
    }

    /// <summary>
    /// On a zone of 0.25 the rifle's 30 gives 7.5 at tier 1. At tier 4 it gives 57, which is 30
    /// times 1.9 with no quarter taken. The head's 54 is 30 times 1.8 and comes from isHead, as its
    /// zone is 1.
    /// </summary>
    [Theory]
    [InlineData(0.25f, false, 1, 7.5f, true)]
    [InlineData(0.25f, false, 4, 57f, false)]
    [InlineData(1f, true, 1, 54f, false)]
    public void Plates_take_most_of_a_hit_until_the_highest_tier_and_heads_give_most(float zone, bool head, int tier, float damage, bool reduced)
    {
        Body(5f, zone: zone, head: head);
        var report = Fire(Rifle, tier: tier);
        Assert.Equal((damage, reduced, head), (report.damageDealt, report.reduced, report.headshot));
    }

    [Fact]
    public void A_blast_of_pellets_is_one_hit_and_the_same_one_for_the_same_seed()
    {
        var gun = new WeaponData("Shotgun") { weaponClass = WeaponClass.Shotgun, pellets = 9, damage = 5f, range = 50f };
        var target = Body(12f);
        var hits = 0;
        target.Damaged.ListenAlways(_ => hits++);
        var first = Fire(gun, spread: 6f, seed: 77);
        // Nine pellets of 5 could give 45, so this range asks for at least one hit and at least
        // one miss.
        Assert.InRange(first.damageDealt, 5f, 40f);
        Assert.Equal(first, Fire(gun, spread: 6f, seed: 77));
        Assert.Equal(2, hits);
    }

    [Fact]
    public void A_magnum_round_goes_on_through_the_next_ones_until_a_wall()
    {
        var gun = new WeaponData("Magnum") { rewardMech = RewardGunMech.Magnum, damage = 40f, range = 100f, rewardPierce = 3, rewardPierceKeep = 0.5f };
        Health[] row = [Body(5f), Body(7f), Body(9f)];
        Box("Concrete", 10f);
        var hidden = Body(12f);
        Assert.Equal(3, Fire(gun).hits);
        // Each body passes on half, so they take 40, 20 and 10 from 100 health.
        Assert.Equal([60f, 80f, 90f], row.Select(target => target.Current));
        Assert.Equal(hidden.max, hidden.Current);
    }

    /// <summary>As the host counts them for his board, so that the report says the same.</summary>
    [Fact]
    public void Heads_count_one_by_one_and_only_for_the_dead()
    {
        var gun = new WeaponData("Magnum") { rewardMech = RewardGunMech.Magnum, damage = 400f, headMultiplier = 1f, range = 100f, rewardPierce = 4, rewardPierceKeep = 0.5f };
        Body(5f, head: true);
        Body(7f, head: true);
        Body(9f);
        Body(11f, head: true);
        var report = Fire(gun);
        // The bodies take 400, 200, 100 and 50. The third dies of exactly its 100 health and the
        // last one lives, so only two of the three heads count.
        Assert.Equal((4, 3, 2), (report.hits, report.kills, report.headKills));
    }

    [Fact]
    public void Soldiers_burn_for_three_seconds_from_the_last_hit_and_the_heaviest_not_at_all()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        var ticks = new int[2];
        EnemyRole[] roles = [EnemyRole.Standard, EnemyRole.Heavy];
        // ToArray below spawns the enemies once. A lazy query would spawn new ones in each loop
        // that follows.
        var bodies = roles.Select((role, i) =>
        {
            var place = player.Transform.Position + new Vector3(5f + i, 0f, 0f);
            var health = EnemyPool.Spawn(role, place).Health!;
            health.Damaged.ListenAlways(hit => ticks[i] += hit.attacker == player.Object ? 1 : 0);
            return health;
        }).ToArray();
        foreach (var body in bodies) RoundsRules.Ignite(body, player.Object);
        Loop.StepFor(0.9f);
        // Lit again at 0.9 s, the soldier burns until 3.9 s. Burns that added up would last for
        // all of the next 5 s and give more than 15 ticks.
        foreach (var body in bodies) RoundsRules.Ignite(body, player.Object);
        Loop.StepFor(5f, 1f / 45f);
        Assert.Equal(15, ticks[0]);
        Assert.Equal(0, ticks[1]);
    }

    /// <summary>With the waves the enemy carries other guns, and the Sniper Ace draws a player's pistol.</summary>
    [Fact]
    public void A_guest_feels_the_bullets_of_every_gun_that_the_enemy_has()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        var eye = player.rig!.AimOrigin;
        var near = 0;
        player.Object.Get<PlayerSuppression>()!.NearMiss.ListenAlways((_, _) => near++);
        // OfType drops empty entries and Distinct counts a shared gun once, because exactly one
        // near miss is expected for each.
        var guns = GameAssets.I!.enemies.SelectMany(static enemy => enemy.tierWeapons).Append(EnemyLoadout.WoundSidearm).OfType<WeaponData>().Distinct().ToArray();
        foreach (var gun in guns)
            PlayerSuppression.RemoteShot(new ShotFx { muzzle = eye + new Vector3(0.9f, 0f, 20f), ends = [eye + new Vector3(0.9f, 0f, -20f)] }, gun);
        Assert.Equal(guns.Length, near);
    }

    [Fact]
    public void A_hostile_record_of_a_shot_is_drawn_only_as_far_as_it_makes_sense()
    {
        // The first has a very high weapon number and empty arrays, the second leaves the arrays
        // unset, and in the third their lengths disagree.
        Ballistics.PlayRemoteFx(new ShotFx { weapon = 9_999, ends = [], normals = [], kinds = [] });
        Ballistics.PlayRemoteFx(new ShotFx { weapon = 0 });
        Ballistics.PlayRemoteFx(new ShotFx { weapon = 0, ends = new Vector3[40], normals = new Vector3[20], kinds = new byte[30] });
        Assert.Empty(Errors);
    }

    /// <summary>The peak of a lone shot is what the table promises, at any frame rate; long frames don't blow the spring up.</summary>
    [Theory]
    [InlineData(FeelV4Punch.Kind.Rifle, 240f)]
    [InlineData(FeelV4Punch.Kind.Sniper, 240f)]
    [InlineData(FeelV4Punch.Kind.LMG, 1f)]
    public void The_punch_of_a_shot_swings_as_far_as_its_table_says(FeelV4Punch.Kind kind, float framesPerSecond)
    {
        var profile = FeelV4Punch.For(kind);
        var step = FeelV4Punch.CoefFor(profile.Omega, profile.Zeta, 1f / framesPerSecond);
        float position = 0f, velocity = FeelV4Punch.Impulse(profile, 1f, 0f, 1f, 0f, 0f, 0f, 0f, 0f).Rx, farthest = 0f;
        for (var i = 0; i < framesPerSecond * 2f; i++)
        {
            FeelV4Punch.Apply(step, ref position, ref velocity);
            farthest = Math.Max(farthest, -position);
        }

        // At one frame a second the loop makes only 2 steps, and the peak falls between them, so
        // only its bound can be checked. At 240 it makes 480, enough to meet Pitch to one decimal.
        if (framesPerSecond > 100f) Assert.Equal(profile.Pitch, farthest, 1);
        else Assert.InRange(farthest, 0f, profile.Pitch);
        Assert.Equal(0f, position, 2);
    }
}
