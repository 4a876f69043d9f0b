namespace Quellor.Engine.Tests;

/// <summary>What falls, and what it falls on.</summary>
public sealed class BodyTests : EngineTest
{
    private static SceneObject Box(Vector3 center, Vector3 size, float mass = 0f)
    {
        var box = new SceneObject("Box");
        box.Transform.Position = center;
        box.Add<BoxCollider>(collider => collider.Size = size);
        if (mass > 0f) box.Add<RigidBody>(body => body.Mass = mass);
        return box;
    }

    [Fact]
    public void A_crate_comes_to_rest_is_shot_away_and_falls_when_its_floor_goes()
    {
        var floor = Box(new Vector3(0f, -0.5f, 0f), new Vector3(20f, 1f, 20f));
        var crate = Box(new Vector3(0f, 3f, 0f), new Vector3(0.6f), 5f);
        crate.Transform.Rotation = Look.Euler(10f, 20f, 30f);
        var body = crate.Get<RigidBody>()!;
        Loop.StepFor(4f);
        Assert.Equal(0.3f, crate.Transform.Position.Y, 0.03f);
        Assert.True(body.Asleep);
        body.AddAt(new Vector3(0f, 0f, 20f), body.CenterOfMass);
        Loop.StepFor(0.3f);
        Assert.True(crate.Transform.Position.Z > 0.5f);
        Assert.True(Physics.Ray(crate.Transform.Position with { Y = 5f }, -Vector3.UnitY, 9f, ~0, out var hit) && hit.Collider.Object == crate);
        Loop.StepFor(3f);
        Assert.True(body.Asleep);
        floor.DestroyNow();
        Loop.StepFor(0.5f);
        Assert.True(crate.Transform.Position.Y < -0.5f);
    }

    [Fact]
    public void Doors_push_and_ignored_layers_and_pairs_dont()
    {
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        var crates = new SceneObject[3];
        for (var i = 0; i < 3; i++) crates[i] = Box(new Vector3(i * 3f, 0.3f, 0f), new Vector3(0.6f), 5f);
        var door = Box(new Vector3(3f, 1f, -1.5f), new Vector3(12f, 2f, 0.2f));
        crates[1].Layer = 9;
        Physics.IgnoreLayers(9, door.Layer);
        Physics.IgnoreLayers(9, 0, ignore: false);
        door.Layer = 8;
        Physics.IgnoreLayers(9, 8);
        Physics.IgnorePair(crates[2].Get<Collider>()!, door.Get<Collider>()!);
        for (var i = 0; i < 120; i++)
        {
            door.Transform.Position += new Vector3(0f, 0f, 0.02f);
            Loop.Step(0.02f);
        }

        Assert.True(crates[0].Transform.Position.Z > 0.8f);
        Assert.Equal(0f, crates[1].Transform.Position.Z, 0.05f);
        Assert.Equal(0f, crates[2].Transform.Position.Z, 0.05f);
    }

    [Fact]
    public void Small_fast_things_stop_at_thin_walls_and_meshes()
    {
        var wall = new SceneObject("Wall");
        wall.Transform.SetPose(new Vector3(0f, 0f, 4f), Look.Euler(-90f, 0f));
        wall.Add<MeshCollider>(mesh => mesh.Mesh = Sheet());
        Box(new Vector3(0f, 0f, -4f), new Vector3(30f, 30f, 0.02f));
        for (var i = 0; i < 20; i++)
        {
            var grenade = new SceneObject("Grenade");
            grenade.Transform.Position = new Vector3(i - 10f, 0f, 0f);
            grenade.Add<SphereCollider>(ball => ball.Radius = 0.04f);
            grenade.Add<RigidBody>(body => (body.Continuous, body.UseGravity, body.Velocity) = (true, false, new Vector3(0f, 0f, (i % 2 == 0 ? 1f : -1f) * (25f + i))));
        }

        Loop.StepFor(1f);
        foreach (var body in Scenes.FindAll<RigidBody>()) Assert.InRange(body.Transform.Position.Z, -4f, 4f);
    }

    [Theory]
    [InlineData(1f, 30f)]
    [InlineData(-1f, -15f)]
    public void A_joint_twists_one_way_further_than_the_other(float way, float expected)
    {
        var hook = Box(Vector3.Zero, new Vector3(0.2f), 1f);
        hook.Get<RigidBody>()!.Kinematic = true;
        var arm = Box(new Vector3(0f, 0.5f, 0f), new Vector3(0.1f, 0.6f, 0.1f), 1f);
        arm.Get<RigidBody>()!.UseGravity = false;
        arm.Add<Joint>(joint => (joint.Connected, joint.Anchor, joint.Axis, joint.TwistLow, joint.TwistHigh) =
            (hook.Get<RigidBody>(), new Vector3(0f, -0.5f, 0f), Vector3.UnitX, -15f, 30f));
        for (var i = 0; i < 100; i++)
        {
            arm.Get<RigidBody>()!.Spin += new Vector3(way * 0.5f, 0f, 0f);
            Loop.Step(0.02f);
        }

        // A person who bends forward turns this way about the axis to the right.
        var pitch = Look.Angle(Vector3.UnitY, arm.Transform.Up) * MathF.Sign(arm.Transform.Up.Z);
        Assert.Equal(expected, pitch, 5f);
    }

    [Fact]
    public void A_body_glides_between_steps_and_goes_where_code_puts_it()
    {
        var crate = Box(Vector3.Zero, Vector3.One, 1f);
        var body = crate.Get<RigidBody>()!;
        body.UseGravity = false;
        body.Drag = 0f;
        body.Velocity = new Vector3(6f, 0f, 0f);
        Loop.StepFor(0.2f, 0.005f);
        var last = crate.Transform.Position.X;
        for (var i = 0; i < 20; i++)
        {
            Loop.Step(0.005f);
            Assert.Equal(0.03f, crate.Transform.Position.X - last, 2e-3f);
            last = crate.Transform.Position.X;
        }

        crate.Transform.Position = new Vector3(50f, 0f, 0f);
        Loop.StepFor(0.1f, 0.02f);
        Assert.InRange(crate.Transform.Position.X, 50.3f, 50.7f);
        body.Velocity = new Vector3(float.NaN, 0f, 0f);
        Assert.Equal(6f, body.Velocity.X, 0.01f);
        Assert.Single(Errors);
    }

    private static Mesh Sheet() => new Mesh { Positions = [new(-15f, 0f, -15f), new(-15f, 0f, 15f), new(15f, 0f, 15f), new(15f, 0f, -15f)], Indices = [0, 1, 2, 0, 2, 3] }.Changed();
}
