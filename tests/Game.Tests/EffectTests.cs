namespace Quellor.Game.Tests;

public sealed class EffectTests : GameTest
{
    [Fact]
    public void Bullet_holes_stay_on_the_wall_and_never_grow_in_number()
    {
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

    [Fact]
    public void Guns_show_some_of_their_shots()
    {
        var rifle = new WeaponData("Rifle") { automatic = true };
        var traced = Enumerable.Range(0, 60).Count(_ => Fx.ShouldTrace(rifle, 0, 1));
        Assert.InRange(traced, 14, 21);
        Assert.DoesNotContain(Enumerable.Range(0, 100), _ => Fx.ShouldTrace(rifle, pellet: 2, pellets: 8));
    }
}
