namespace Quellor.Game.Tests;

/// <summary>What launchers fire.</summary>
public sealed class LauncherTests : GameTest
{
    private static readonly Vector3 Ahead = Vector3.UnitZ;

    private static void Wall(float distance) => new SceneObject("Wall").Add<BoxCollider>(wall =>
        (wall.Center, wall.Size) = (new Vector3(0f, 100f, distance + 0.5f), new Vector3(30f, 30f, 1f)));

    [Theory]
    [InlineData(5f, 30f, false)]
    [InlineData(5f, 240f, false)]
    [InlineData(9f, 30f, true)]
    [InlineData(9f, 240f, true)]
    public void A_grenade_from_a_barrel_bursts_only_where_it_is_armed(float distance, float rate, bool bursts)
    {
        Wall(distance);
        Vector3? burst = null;
        var from = new Vector3(0f, 100f, 0f);
        var grenade = LauncherGrenade.Spawn(1, null, from, Ahead * LauncherGrenade.MuzzleSpeed, from, (_, at) => burst = at, null);
        Loop.StepFor(0.5f, 1f / rate);
        Assert.Equal((bursts, !bursts), (burst is not null, grenade.Exists()));
        if (bursts) Assert.InRange(Math.Abs(burst!.Value.Z - distance), 0f, 0.1f);
        else Assert.InRange(grenade.Velocity.Flat().Length(), 0f, 5f);
    }

    [Fact]
    public void A_rocket_follows_its_target_and_bursts_beside_it()
    {
        var target = new SceneObject("Target").Transform;
        target.Position = new Vector3(14f, 104f, 50f);
        Vector3? burst = null;
        var from = new Vector3(0f, 100f, 0f);
        RocketProjectile.Spawn(1, from, Ahead * RocketProjectile.Speed, from, null, (_, at) => burst = at).SetHoming(target, 2.5f, 150f);
        Loop.StepFor(1.5f, 1f / 60f);
        Assert.InRange(Vector3.Distance(burst!.Value, target.Position), 0f, 2.5f);
    }

    [Fact]
    public void A_guest_sees_one_grenade_from_his_own_barrel_and_the_host_takes_no_two_at_once()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        partner.Do(() =>
        {
            var (body, gear) = (PlayerCombat.Local!.Transform, PlayerCombat.Local.Object.Get<PlayerEquipment>()!);
            var from = body.Position + Vector3.UnitY * 1.6f;
            gear.OwnerLaunch(from, Vector3.UnitY * 40f, from);
            Assert.Single(Scenes.FindAll<LauncherGrenade>());
            gear.OwnerLaunch(from, Vector3.UnitY * 41f, from);
        });
        Partner.Play(0.4f);
        Assert.Single(Scenes.FindAll<LauncherGrenade>());
        Assert.Equal(1, partner.Get(() => Scenes.FindAll<LauncherGrenade>().Count(grenade => grenade.RoundId > 0)));
    }
}
