namespace Quellor.Engine.Tests;

public sealed class NavigationTests : EngineTest
{
    private static void Box(Vector3 center, Vector3 size) => Placed(center).Add<BoxCollider>(box => box.Size = size);

    private static SceneObject Placed(Vector3 at)
    {
        var made = new SceneObject("Box");
        made.Transform.Position = at;
        return made;
    }

    /// <summary>Two halls with a door between them, and a gallery up a stair.</summary>
    private static void BuildHouse()
    {
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 20f));
        Box(new Vector3(0f, 1.5f, -6f), new Vector3(0.4f, 3f, 10f));
        Box(new Vector3(0f, 1.5f, 5.5f), new Vector3(0.4f, 3f, 9f));
        for (var i = 0; i < 10; i++) Box(new Vector3(8f + i * 0.4f, (i + 1) * 0.15f, 8f), new Vector3(0.4f, (i + 1) * 0.3f, 3f));
        Box(new Vector3(14.5f, 2.9f, 8f), new Vector3(5.4f, 0.2f, 3f));
        Navigation.Build(new Bounds(new Vector3(-20f, -1f, -10f), new Vector3(20f, 6f, 10f)));
    }

    [Fact]
    public void A_path_leads_through_the_door_and_up_the_stair()
    {
        BuildHouse();
        var path = new NavigationPath();
        Assert.True(Navigation.FindPath(new Vector3(-15f, 0f, -8f), new Vector3(15f, 3f, 8f), path));
        Assert.Equal(PathStatus.Complete, path.Status);
        Assert.Contains(path.Corners, corner => MathF.Abs(corner.X) < 1f && corner.Z is > -1f and < 1f);
        Assert.Equal(3f, path.Corners[^1].Y, 0.1f);
        Assert.InRange(path.Length, 34f, 46f);
        Assert.True(Navigation.Sample(new Vector3(14f, 0.2f, 8f), 1f, out var below) && below.Y < 0.1f);
        Assert.True(Navigation.Ray(new Vector3(-5f, 0f, 5f), new Vector3(5f, 0f, 5f), out var wall) && wall.X is > -1f and < 0f);
        Assert.False(Navigation.Ray(new Vector3(-5f, 0f, 0f), new Vector3(5f, 0f, 0f), out _));
    }

    [Fact]
    public void Closing_the_door_leaves_a_way_to_its_near_side_and_opening_it_the_whole_way()
    {
        BuildHouse();
        var path = new NavigationPath();
        Navigation.Mark(new Vector3(0f, 0.5f, 0f), new Vector3(1f, 2f, 3f), 0f, NavigationArea.Blocked, 0.2f);
        Navigation.FindPath(new Vector3(-15f, 0f, 0f), new Vector3(15f, 0f, 0f), path);
        Assert.Equal(PathStatus.Partial, path.Status);
        Assert.True(path.Corners[^1].X < 0f);
        Navigation.Mark(new Vector3(0f, 0.5f, 0f), new Vector3(1f, 2f, 3f), 0f, NavigationArea.Walkable, 0.2f);
        Navigation.FindPath(new Vector3(-15f, 0f, 0f), new Vector3(15f, 0f, 0f), path);
        Assert.Equal(PathStatus.Complete, path.Status);
    }

    [Fact]
    public void Twenty_agents_pass_one_door_in_both_directions()
    {
        BuildHouse();
        var agents = new List<(NavigationAgent Agent, Vector3 Goal)>();
        for (var i = 0; i < 20; i++)
        {
            var side = i % 2 == 0 ? -1f : 1f;
            var thing = new SceneObject("Soldier" + i);
            thing.Transform.Position = new Vector3(side * (5f + i * 0.6f), 0f, -6f + i * 0.6f % 5f);
            var agent = thing.Add<NavigationAgent>();
            agent.Priority = 30 + i;
            var goal = thing.Transform.Position with { X = -thing.Transform.Position.X };
            Assert.True(agent.SetDestination(goal));
            agents.Add((agent, goal));
        }

        Loop.StepFor(40f, 1f / 30f);
        var arrived = agents.Count(entry => Vector3.Distance(entry.Agent.Transform.Position, entry.Goal) < 1.5f);
        Assert.True(arrived >= 19, $"only {arrived} of 20 arrived");
        Assert.Empty(Errors);
    }
}
