/*
 * Sets up bare bodies, hurts them directly through Health or Explosions.ServerDamage, and compares
 * what is left of health and armour. ServerDamage returns how many bodies it hurt and hands out
 * how many it killed, so the tests check its count as well as its effect. Walls and roofs are
 * colliders put between the blast and a body. Only the revival needs a loaded map, because it
 * works on the real player and steps the game between the calls.
 */
namespace Quellor.Game.Tests;

/// <summary>What hits, blasts and falls do to a body, and how it is helped up again.</summary>
public sealed class HarmTests : GameTest
{
    /// <summary>
    /// A body starts with its full maximum; the tests read a Current equal to max as untouched.
    /// </summary>
    private static Health Body(Team team, Vector3 at = default, float max = 100f)
    {
        var body = new SceneObject("Body");
        body.Transform.Position = at;
        var health = body.Add<Health>(health => (health.team, health.max) = (team, max));
        body.Add<Combatant>();
        return health;
    }

    /// <summary>
    /// The enemy's hit of 25 is split: 16.25, or 65 %, come off the armour and 8.75 off the health.
    /// The player's 10 points of armour swallow 10 of 25, and 15 go through. Amounts that are NaN
    /// or infinite must change neither value.
    /// </summary>
    [Theory]
    // Players' armour takes whole hits until it is gone, enemies' armour a share; falls go past it.
    [InlineData(Team.Players, 10f,  25f, DamageKind.Bullet, 85f,   0f)]
    [InlineData(Team.Players, 100f, 25f, DamageKind.Bullet, 100f,  75f)]
    [InlineData(Team.Players, 100f, 25f, DamageKind.Fall,   75f,   100f)]
    [InlineData(Team.Enemies, 100f, 25f, DamageKind.Bullet, 91.25f, 83.75f)]
    [InlineData(Team.Enemies, 0f,   float.NaN, DamageKind.Bullet, 100f, 0f)]
    [InlineData(Team.Enemies, 0f,   float.PositiveInfinity, DamageKind.Bullet, 100f, 0f)]
    public void Armour_takes_its_part_of_a_hit(Team team, float armor, float amount, DamageKind kind, float left, float armorLeft)
    {
        var health = Body(team);
        health.AddArmor(armor, 250f);
        health.ApplyDamage(new DamageInfo { amount = amount, kind = kind });
        // Compared without tolerance, so a new row needs results that the arithmetic meets
        // exactly.
        Assert.Equal((left, armorLeft), (health.Current, health.Armor));
    }

    [Fact]
    public void A_blast_fades_to_its_rim_spares_friends_and_stops_at_walls()
    {
        var near = Body(Team.Enemies, new Vector3(0f, 0f, 0f), 1000f);
        var far = Body(Team.Enemies, new Vector3(4f, 0f, 0f), 1000f);
        var covered = Body(Team.Enemies, new Vector3(0f, 0f, 4f), 1000f);
        var friend = Body(Team.Players, new Vector3(0f, 0f, -1f));
        var wall = new SceneObject("Wall") { Layer = Layers.Index("Default") };
        wall.Transform.Position = new Vector3(0f, 1.5f, 2f);
        wall.Add<BoxCollider>(box => box.Size = new Vector3(4f, 3f, 0.2f));
        var eye = Explosions.BlastEye(new Vector3(0f, 0.9f, 0f));
        // The point from which the blast looks out coincides with the near body's chest, so there
        // is no distance to weaken the hit there.
        Assert.Equal(near.Object.Get<Combatant>()!.ChestPoint, eye);

        Assert.Equal(2, Explosions.ServerDamage(new Vector3(0f, 0.9f, 0f), 8f, 100f, null, Team.Players, out var kills));
        // The near body loses the full 100, and the one at 4 m, half way to the rim of 8 m, loses
        // 62.5. The wall covers the third and the team spares the fourth, hence two hurt.
        Assert.Equal((900f, 937.5f, 1000f, 100f, 0), (near.Current, far.Current, covered.Current, friend.Current, kills));

        // Over a low wall the head still shows.
        wall.Transform.Position = new Vector3(0f, -0.2f, 2f);
        // The wall's top has come down from 3 m to 1.3 m. The body behind it now loses the same
        // 62.5 as the one in the open at that distance: partial cover takes nothing off.
        Explosions.ServerDamage(new Vector3(0f, 0.9f, 0f), 8f, 100f, null, Team.Players);
        Assert.Equal(937.5f, covered.Current);
    }

    /// <summary>Shells and bombs burst at the very place where a ray has struck, which may lie a hair below a pane without any thickness.</summary>
    [Fact]
    public void What_bursts_on_a_thin_roof_hurts_nobody_below_it()
    {
        Vector3 a = new(28f, 10.7f, -6.5f), b = new(31.2f, 10.7f, -6.5f), c = new(31.2f, 12.1f, -1.6f), d = new(28f, 12.1f, -1.6f);
        var up = Vector3.Cross(d - a, b - a).Direction();
        // The same four corners are used twice with opposite normals, which gives a pane with two
        // faces and no thickness.
        var pane = new MeshBuilder().Quad(a, b, c, d, up).Quad(a, b, c, d, -up).Build("Pane");
        new SceneObject("Glass roof").Add<MeshCollider>(glass => (glass.Mesh, glass.Convex) = (pane, false));
        // Some 3 m below the pane, he is within the 6 m of each burst, so only the roof protects
        // him.
        var below = Body(Team.Players, new Vector3(29.6f, 8.2f, -4f), 1e6f);
        var struck = 0;
        // The uneven steps give about 500 different points of impact, whose rounding puts them now
        // on one side of the pane, now on the other.
        for (var x = 28.3f; x < 31f; x += 0.13f)
            for (var z = -6.2f; z < -2f; z += 0.17f)
            {
                Assert.True(Physics.Ray(new Vector3(x, 40f, z), -Vector3.UnitY, 40f, Combatant.EnvMask, out var roof));
                struck += Explosions.ServerDamage(roof.Point, 6f, 10f, null, Team.Enemies);
            }

        Assert.Equal((0, below.max), (struck, below.Current));
    }

    [Fact]
    public void Decoration_that_fails_keeps_nobody_alive()
    {
        GameEvents.Damaged.ListenAlways((_, _) => throw new InvalidOperationException("A fault in decoration"));
        var body = Body(Team.Enemies);
        body.Died.ListenAlways(_ => throw new InvalidOperationException("Another"));
        var beside = Body(Team.Enemies, new Vector3(1f, 0f, 0f));
        Explosions.ServerDamage(new Vector3(0f, 0.9f, 0f), 8f, 500f, null, Team.Players, out var kills);
        Assert.Equal((true, true, 2), (body.IsDead, beside.IsDead, kills));
        // Damaged fails once for each of the two bodies and Died once for the first. The faults
        // are noted, and the blast goes on to the second body.
        Assert.Equal(3, Errors.Count);
    }

    [Fact]
    public void Whoever_dies_of_a_blast_may_set_off_the_next_one()
    {
        var first = Body(Team.Enemies);
        var second = Body(Team.Enemies, new Vector3(6f, 0f, 0f));
        var third = Body(Team.Enemies, new Vector3(-2f, 0f, 0f));
        // This blast runs inside the first one, while that still deals with its targets; the inner
        // call must not upset the outer one's list. It reaches only the second body, which the
        // first blast can't.
        first.Died.ListenAlways(_ => Explosions.ServerDamage(new Vector3(5f, 1f, 0f), 3f, 500f, null, Team.Players));
        Explosions.ServerDamage(new Vector3(0f, 1f, 0f), 3f, 500f, null, Team.Players, out var kills);
        Assert.True(first.IsDead && second.IsDead && third.IsDead);
        // The outer blast counts its own dead, the first and the third. The second belongs to the
        // inner call.
        Assert.Equal(2, kills);
    }

    [Fact]
    public void A_comrade_close_by_helps_up_and_the_second_fall_in_a_wave_bleeds_twice_as_fast()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var player = PlayerCombat.Local!;
        player.health!.LoseArmor();
        var down = player.Object.Get<Downable>()!;
        var medic = Body(Team.Players, player.Transform.Position + new Vector3(2.7f, 0f, 0f));
        // Falls go past armour, and 500 is more than he has, so each call brings him down.
        void Fall() => player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });

        Fall();
        Assert.Equal((true, 35f), (down.IsDowned, down.BleedoutRemaining));
        Assert.False(down.TryBeginRevive(medic), "out of reach");
        medic.Transform.Position -= new Vector3(0.3f, 0f, 0f);
        Assert.True(down.TryBeginRevive(medic));
        // He is now 2.9 m away, farther than the 2.7 m at which he could not begin. A revive that
        // has begun bears more distance.
        medic.Transform.Position += new Vector3(0.5f, 0f, 0f);
        var bleeding = down.BleedoutRemaining;
        for (var time = 0f; time < 3.6f; time += 0.1f)
        {
            down.TickRevive(medic, 0.1f);
            Loop.Step(0.1f);
        }

        Assert.Equal((false, 40f), (down.IsDowned, player.health.Current));
        Assert.InRange(bleeding, 34.9f, 35f);

        Fall();
        // Half of the 35 s of the first fall.
        Assert.Equal(17.5f, down.BleedoutRemaining);
        Assert.True(down.IsCritical);
        // Half a revive that is broken off is worth nothing.
        medic.Transform.Position = player.Transform.Position + Vector3.UnitX;
        Assert.True(down.TryBeginRevive(medic));
        down.TickRevive(medic, 1f);
        Assert.InRange(down.ReviveProgress, 0.2f, 0.4f);
        down.CancelRevive(medic);
        Assert.Equal(0f, down.ReviveProgress);
    }
}
