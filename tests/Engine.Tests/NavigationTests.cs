/*
 * Checks path finding, mesh queries and walking agents in small worlds whose distances can be
 * worked out by hand. A test lays out boxes, calls Navigation.Build, and only then asks for ways
 * or adds agents, since the answers come from the built mesh. Queries go straight to Navigation
 * and are answered at once, while agents need steps of the Loop to walk. Many expected distances
 * are sums of positions, half the thickness of a wall and a body radius of 0.36, with a tolerance
 * on top.
 */
using System.Diagnostics;

namespace Quellor.Engine.Tests;

public sealed class NavigationTests : EngineTest
{
    /// <summary>
    /// Every FindPath overwrites this one, so a value needed after the next query has to be copied
    /// first. xUnit makes a new instance for each test, so nothing carries over.
    /// </summary>
    private readonly NavigationPath _path = new();

    /// <summary>
    /// The size is the full extent, so a top lies at center.Y + size.Y / 2: a slab centered at -0.5
    /// with a height of 1 has its surface at 0, the ground level of these tests.
    /// </summary>
    private static SceneObject Box(Vector3 center, Vector3 size)
    {
        var made = new SceneObject("Box");
        made.Transform.Position = center;
        made.Add<BoxCollider>(box => box.Size = size);
        return made;
    }

    /// <summary>Two halls with a door between them, and a gallery up a stair.</summary>
    private static void BuildHouse()
    {
        // The floor spans x from -20 to 20 and z from -10 to 10. The two walls at x = 0 leave z
        // from -1 to 1 open, and a body with a radius of 0.36 can use about 1.28 of that for its
        // center.
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 20f));
        Box(new Vector3(0f, 1.5f, -6f), new Vector3(0.4f, 3f, 10f));
        Box(new Vector3(0f, 1.5f, 5.5f), new Vector3(0.4f, 3f, 9f));
        // Ten steps rise by 0.3 each, and a box centered at half its height stands on the floor.
        // The last one ends at x = 11.8 with its top at 3, which is where the gallery begins (14.5
        // - 2.7) and how high it lies (2.9 + 0.1). Moving one without the other breaks the way up.
        for (var i = 0; i < 10; i++) Box(new Vector3(8f + i * 0.4f, (i + 1) * 0.15f, 8f), new Vector3(0.4f, (i + 1) * 0.3f, 3f));
        Box(new Vector3(14.5f, 2.9f, 8f), new Vector3(5.4f, 0.2f, 3f));
        Navigation.Build();
    }

    /// <summary>
    /// The position is set before the component is added, because the agent takes its place on the
    /// mesh at once: IsOnMesh is expected to hold without a step. The mesh therefore has to be
    /// built before this is called.
    /// </summary>
    private static NavigationAgent Agent(Vector3 at, Action<NavigationAgent>? setUp = null)
    {
        var thing = new SceneObject("Soldier");
        thing.Transform.Position = at;
        return thing.Add(setUp ?? (_ => { }));
    }

    [Fact]
    public void A_path_leads_through_the_door_and_up_the_stair()
    {
        BuildHouse();
        Assert.True(Navigation.FindPath(new Vector3(-15f, 0f, -8f), new Vector3(15f, 3f, 8f), _path));
        Assert.Equal(PathStatus.Complete, _path.Status);
        Assert.Contains(_path.Corners, corner => MathF.Abs(corner.X) < 1f && corner.Z is > -1f and < 1f);
        Assert.Equal(3f, _path.Corners[^1].Y, 0.1f);
        // About 17 to the door, 11 to the foot of the stair, 5 up its slope of 4 by 3 and 3.4
        // along the gallery make some 36.
        Assert.InRange(_path.Length, 34f, 46f);
        // The point lies under the gallery, whose surface is 2.8 above it and so beyond the radius
        // of 1. The floor has to be found there as a layer of its own.
        Assert.True(Navigation.Sample(new Vector3(14f, 0.2f, 8f), 1f, out var below) && below.Y < 0.1f);
    }

    /// <summary>
    /// Random walls make the maze, and a survey of the cells from each start gives the lengths that
    /// the search is held against. With keepsToPlain, every fourth wall gives way to ground of area
    /// 3 at 20 times the cost, so the search also has to weigh costs.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void In_a_maze_ways_are_short_and_found_without_looking_everywhere(bool keepsToPlain)
    {
        var dice = new Dice(4);
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(80f, 1f, 80f));
        for (var i = 0; i < 90; i++)
        {
            var (length, isAcross) = (dice.Range(8f, 24f), dice.Chance(0.5f));
            var wall = Box(new Vector3(dice.Range(-38f, 38f), 1f, dice.Range(-38f, 38f)), isAcross ? new Vector3(length, 2f, 0.4f) : new Vector3(0.4f, 2f, length));
            if (!keepsToPlain || i % 4 != 0) continue;
            wall.Add<NavigationVolume>(volume => (volume.Size, volume.Area) = (isAcross ? new Vector3(length, 4f, 3f) : new Vector3(3f, 4f, length), 3));
            // Only a cube of 0.2 is left in the middle, so the volume around it is no barrier but
            // ground that can be walked on at a high price.
            wall.Get<BoxCollider>()!.Size = Vector3.One * 0.2f;
        }

        Navigation.Build();
        Span<float> costs = stackalloc float[NavigationArea.Count];
        costs.Fill(1f);
        if (keepsToPlain) costs[3] = 20f;
        var (cells, ways) = (Navigation.Mesh!.Cells.Plain(), 0);
        var survey = new GroundSurvey(cells, []);
        // Starts on other than walkable ground, goals the survey doesn't reach and pairs less than
        // 20 apart are not counted, so points are drawn until 60 ways have been measured.
        while (ways < 60)
        {
            Navigation.Find(new Vector3(dice.Range(-39f, 39f), 0f, dice.Range(-39f, 39f)), 2f, out var from);
            Navigation.Find(new Vector3(dice.Range(-39f, 39f), 0f, dice.Range(-39f, 39f)), 2f, out var to);
            if (cells.Areas[from.Floor] != NavigationArea.Walkable) continue;
            // Lengths are counted from this start, so the survey has to run again for each pair
            // before the goal is looked up in it.
            survey.Measure(cells.ColumnAt(from.Position), from.Floor);
            var isJoined = survey.Lengths[to.Floor] != GroundSurvey.Unreached;
            if (!keepsToPlain) Assert.Equal(isJoined, Navigation.Joins(from.Position, to.Position));
            if (!isJoined || Vector3.Distance(from.Position, to.Position) < 20f) continue;
            ways++;
            Navigation.FindPath(from.Position, to.Position, _path, costs);
            // From cell to cell a way is up to 8 % longer than a straight one.
            var steps = survey.Lengths[to.Floor] * cells.Cell / GroundSurvey.Side;
            // The survey counts GroundSurvey.Side for the width of one cell, hence the conversion
            // above. For steps = 54 the way has to lie between 54 / 1.08 - 1 = 49 and 54 * 1.02 +
            // 1 = 56.1.
            Assert.InRange(_path.Length, steps / 1.08f - 1f, steps * 1.02f + 1f);
            // LeastWay is an estimate from below, so it may pass the real length by no more than
            // the tolerance of 1. Without dear ground it must also reach 0.4 of it, as a bound
            // near zero would be true but useless.
            Assert.InRange(Navigation.LeastWay(from.Position, to.Position), keepsToPlain ? 0f : 0.4f * _path.Length, _path.Length + 1f);
        }

        // SearchWork is a running total, so this is the mean over all ways, which leaves room for
        // single hard ones.
        Assert.InRange(Navigation.SearchWork / ways, 1, 250);
    }

    [Fact]
    public void A_way_is_found_up_to_the_length_asked_for()
    {
        BuildHouse();
        Vector3 here = new(-15f, 0f, -8f), there = new(15f, 3f, 8f);
        Navigation.FindPath(here, there, _path);
        var length = _path.Length;
        // A limit equal to the length still allows the way, and the length is compared without any
        // tolerance.
        Navigation.FindPath(here, there, _path, longest: length);
        Assert.Equal((PathStatus.Complete, length), (_path.Status, _path.Length));
        var work = Navigation.SearchWork;
        Navigation.FindPath(here, there, _path, longest: 0.5f * length);
        Assert.Equal(PathStatus.Partial, _path.Status);
        // That half the length can't suffice has to be known almost without searching: the counter
        // may rise by 1 at most.
        Assert.InRange(Navigation.SearchWork - work, 0, 1);
    }

    [Fact]
    public void An_obstacle_in_the_door_leaves_a_way_to_its_near_side_until_it_is_gone()
    {
        BuildHouse();
        // Both stand in the same place and span z from -1.5 to 1.5, wider than the door, so
        // removing one must not open it while the other remains. No step runs before the first
        // query, so new obstacles have to count at once.
        var obstacles = new[] { Obstacle(), Obstacle() };
        FindThroughDoor();
        Assert.Equal(PathStatus.Partial, _path.Status);
        // The near face of the obstacle is at -0.5 and the center of a body stays 0.36 away from
        // it, so the way ends near -0.86.
        Assert.InRange(_path.Corners[^1].X, -1f, -0.4f);

        obstacles[0].Destroy();
        Loop.Step(0.02f);
        FindThroughDoor();
        Assert.Equal(PathStatus.Partial, _path.Status);

        // It now stands at x = 5, still on the straight line, but in the open hall there is room
        // to go round it.
        obstacles[1].Transform.Position += Vector3.UnitX * 5f;
        Loop.Step(0.02f);
        FindThroughDoor();
        Assert.Equal(PathStatus.Complete, _path.Status);

        static SceneObject Obstacle()
        {
            var made = Box(new Vector3(0f, 0.5f, 0f), Vector3.One);
            made.Add<NavigationObstacle>(obstacle => obstacle.Size = new Vector3(1f, 1f, 3f));
            return made;
        }

        void FindThroughDoor() => Navigation.FindPath(new Vector3(-15f, 0f, 0f), new Vector3(15f, 0f, 0f), _path);
    }

    [Fact]
    public void Rays_and_edges_end_where_a_body_would_touch_the_wall()
    {
        BuildHouse();
        Assert.True(Navigation.Ray(new Vector3(-5f, 0f, 5f), new Vector3(5f, 0f, 5f), out var wall));
        // The ray stands for the center of a body, which stops short of the wall's middle by half
        // its thickness and the radius: 5 - 0.2 - 0.36 = 4.44.
        Assert.Equal(5f - 0.2f - 0.36f, wall.Distance, 0.11f);
        Assert.False(Navigation.Ray(new Vector3(-5f, 0f, 0f), new Vector3(5f, 0f, 0f), out var free));
        Assert.Equal(10f, free.Distance, 0.01f);
        Assert.True(Navigation.NearestEdge(new Vector3(-2f, 0f, 5f), 3f, out var edge));
        Assert.Equal(2f - 0.2f - 0.36f, edge.Distance, 0.11f);
        // The nearest edge is more than 7 away from here, so a radius of 3 finds none.
        Assert.False(Navigation.NearestEdge(new Vector3(-8f, 0f, 0f), 3f, out _));
    }

    /// <summary>
    /// The strip is 4 wide and ends at z = 13 and -13. At a cost of 20, crossing it comes to 8 + 4
    /// * 20 = 88, while the way round one end is about 13.6 + 4 + 13.6 = 31 long, so the longer way
    /// is the cheaper one.
    /// </summary>
    [Fact]
    public void Agents_for_whom_the_stair_is_dear_go_round_it()
    {
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(30f, 1f, 30f));
        var bridge = Box(new Vector3(0f, 0.01f, 0f), new Vector3(4f, 0.02f, 26f));
        bridge.Add<NavigationVolume>(volume => (volume.Size, volume.Area) = (new Vector3(4f, 2f, 26f), 3));
        Navigation.Build();
        Vector3 from = new(-6f, 0f, 0f), to = new(6f, 0f, 0f);
        Span<float> costs = stackalloc float[NavigationArea.Count];
        costs.Fill(1f);
        Navigation.FindPath(from, to, _path, costs);
        Assert.Equal(12f, _path.Length, 0.1f);
        costs[3] = 20f;
        Navigation.FindPath(from, to, _path, costs);
        Assert.Equal(PathStatus.Complete, _path.Status);
        Assert.InRange(_path.Length, 26f, 32f);

        // Who stands on it is reached straight away, and without a look at everything else.
        var before = Navigation.SearchWork;
        Navigation.FindPath(from, Vector3.Zero, _path, costs);
        Assert.Equal(6f, _path.Length, 0.1f);
        Assert.InRange(Navigation.SearchWork - before, 1, 20);
    }

    /// <summary>
    /// The walls end at z = 0 and leave a corridor 2.6 wide, which the dear ground fills. With a
    /// center of (end - 14) / 2 and a length of 14 + end it reaches from z = -14 to end, for 0.4
    /// just that far past the corner where the way has to turn.
    /// </summary>
    [Theory]
    [InlineData(0.2f)]
    [InlineData(0.4f)]
    [InlineData(0.6f)]
    public void A_way_turns_where_dear_ground_and_the_wall_beside_it_end_together(float end)
    {
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(30f, 1f, 30f));
        // The walls run on to z = -16, past the floor's edge at -15, so the corridor is open only
        // at z = 0.
        foreach (var x in (ReadOnlySpan<float>)[-1.5f, 1.5f]) Box(new Vector3(x, 1.5f, -8f), new Vector3(0.4f, 3f, 16f));
        var stair = new SceneObject("Dear");
        stair.Transform.Position = new Vector3(0f, 0f, (end - 14f) * 0.5f);
        stair.Add<NavigationVolume>(volume => (volume.Size, volume.Area) = (new Vector3(2.6f, 2f, 14f + end), 3));
        Navigation.Build();
        Navigation.FindPath(new Vector3(0f, 0f, -9f), new Vector3(6f, 0f, -9f), _path);
        Assert.Equal(PathStatus.Complete, _path.Status);
        Assert.InRange(_path.Length, 19f, 22f);
    }

    [Fact]
    public void Twenty_agents_pass_one_door_in_both_directions()
    {
        BuildHouse();
        var agents = new List<(NavigationAgent Agent, Vector3 Goal)>();
        for (var i = 0; i < 20; i++)
        {
            var side = i % 2 == 0 ? -1f : 1f;
            // The product is taken before the remainder: for i = 10, 13 % 12 gives 1 and z is -6.
            // As z stays below 5, starts and goals keep clear of the stair, which begins at 6.5.
            var at = new Vector3(side * (5f + i * 0.6f), 0f, -7f + i * 1.3f % 12f);
            var agent = Agent(at, agent => agent.Priority = 30 + i);
            Assert.True(agent.SetDestination(at with { X = -at.X }));
            agents.Add((agent, at with { X = -at.X }));
        }

        Loop.StepFor(20f, 1f / 30f);
        Assert.All(agents, entry => Assert.True(Vector3.Distance(entry.Agent.Transform.Position, entry.Goal) < 1f, $"{entry.Agent.Transform.Position} instead of {entry.Goal}"));
        Assert.Empty(Errors);
    }

    /// <summary>Whoever hung on something goes on once it is gone, instead of looking for a way past for as long as he was held.</summary>
    [Fact]
    public void Who_was_held_up_for_long_gets_on_at_once()
    {
        BuildHouse();
        var start = new Vector3(-18f, 0f, 0f);
        var agent = Agent(start, agent => (agent.Speed, agent.Acceleration) = (5f, 12f));
        agent.SetDestination(new Vector3(-4f, 0f, 0f));
        // Putting it back before each of 600 steps holds it for 20 seconds while it tries to walk.
        for (var i = 0; i < 600; i++)
        {
            agent.Transform.Position = start;
            Loop.Step(1f / 30f);
        }

        // A way of 14 at a speed of 5 takes little more than 3 seconds, so 6 leave no room for
        // long hesitation.
        Loop.StepFor(6f, 1f / 30f);
        Assert.InRange(agent.Transform.Position.X, -4.5f, -3.5f);
    }

    [Fact]
    public void Blocks_laid_edge_to_edge_make_one_floor()
    {
        // Their seams run through the middle of the mesh's cells.
        for (var x = -5f; x < 5f; x += 0.5f) Box(new Vector3(x + 0.35f, -0.5f, 0f), new Vector3(0.5f, 1f, 4f));
        Navigation.Build();
        Assert.False(Navigation.Ray(new Vector3(-4f, 0f, 0f), new Vector3(4f, 0f, 0f), out _));
    }

    /// <summary>
    /// The steps lead up to the block's top at 2 on the side of negative x. On the other side the
    /// drop leads from (2.5, 2, 0) by its offset down to (4, 0, 0).
    /// </summary>
    [Fact]
    public void Agents_jump_down_where_they_may_and_walk_round_to_get_back()
    {
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(30f, 1f, 12f));
        Box(new Vector3(0f, 1f, 0f), new Vector3(6f, 2f, 6f));
        for (var i = 0; i < 7; i++) Box(new Vector3(-3.2f - i * 0.4f, (7 - i) * 0.125f, 0f), new Vector3(0.4f, (7 - i) * 0.25f, 3f));
        var ledge = new SceneObject("Ledge");
        ledge.Transform.Position = new Vector3(2.5f, 2f, 0f);
        ledge.Add<NavigationDrop>(drop => drop.To = new Vector3(1.5f, -2f, 0f));
        Navigation.Build();

        var agent = Agent(new Vector3(0f, 2f, 0f));
        agent.SetDestination(new Vector3(8f, 0f, 0f));
        var jumped = false;
        for (var i = 0; i < 180; i++)
        {
            Loop.Step(1f / 30f);
            // IsDropping holds only during the jump, so it is gathered over all steps; a look at
            // the end would miss it.
            jumped |= agent.IsDropping;
        }

        Assert.True(jumped);
        Assert.Equal(8f, agent.Transform.Position.X, 0.2f);
        Navigation.FindPath(new Vector3(8f, 0f, 0f), new Vector3(0f, 2f, 0f), _path);
        Assert.Equal(PathStatus.Complete, _path.Status);
        // Going up through the drop would make a way of about 9, so the lower limit shows that it
        // leads only down.
        Assert.InRange(_path.Length, 18f, 26f);
    }

    [Fact]
    public void An_agent_says_truly_what_it_is_doing()
    {
        BuildHouse();
        var agent = Agent(new Vector3(-10f, 0f, 0f), agent => (agent.Speed, agent.StoppingDistance) = (4f, 0.5f));
        Assert.Equal((true, false, false), (agent.IsOnMesh, agent.HasPath, agent.PathPending));

        agent.Destination = new Vector3(-4f, 0f, 0f);
        // Setting a destination only asks for a path, which comes with the next step. Until then
        // the distance is infinite, so that nobody who compares it with a small number takes the
        // agent for arrived.
        Assert.Equal((true, float.PositiveInfinity), (agent.PathPending, agent.RemainingDistance));
        Loop.Step(0.02f);
        Assert.Equal((false, true, PathStatus.Complete), (agent.PathPending, agent.HasPath, agent.PathStatus));
        Assert.Equal(6f, agent.RemainingDistance, 0.2f);

        Loop.StepFor(0.5f);
        agent.Stopped = true;
        Loop.StepFor(1f);
        var waiting = agent.Transform.Position;
        Assert.Equal((true, 0f), (agent.HasPath, agent.Velocity.Length()));
        Loop.StepFor(1f);
        Assert.Equal(waiting, agent.Transform.Position);

        agent.Stopped = false;
        Loop.StepFor(3f);
        Assert.Equal((false, 0f), (agent.HasPath, agent.RemainingDistance));
        Assert.Equal(-4.5f, agent.Transform.Position.X, 0.15f);

        // Out of reach: it goes as near as it can, and keeps saying so.
        agent.Destination = new Vector3(-4f, 0f, -30f);
        Loop.StepFor(6f);
        Assert.Equal((true, PathStatus.Partial), (agent.HasPath, agent.PathStatus));
        // The goal is 20 past the floor's edge, so the distance is measured to the end of the
        // partial path, before which the agent stops by up to 0.5. Unlike on a real arrival, the
        // path is kept.
        Assert.InRange(agent.RemainingDistance, 0f, 0.6f);

        Assert.True(agent.Warp(new Vector3(10f, 0f, -5f)));
        Assert.False(agent.HasPath);
        Assert.Equal(10f, agent.Transform.Position.X, 0.01f);
        Assert.False(agent.Warp(new Vector3(100f, 0f, 0f)));
    }

    /// <summary>A fast screen gives each frame next to nothing to walk.</summary>
    [Theory]
    [InlineData(30f)]
    [InlineData(500f)]
    [InlineData(1_000f)]
    public void An_agent_sets_out_at_any_frame_rate(float rate)
    {
        BuildHouse();
        var agent = Agent(new Vector3(-10f, 0f, 0f), agent => agent.Speed = 3f);
        agent.Destination = new Vector3(-4f, 0f, 0f);
        Loop.StepFor(1.5f, 1f / rate);
        // Speed times time, less v * v / (2 * a) lost while speeding up at 8: -10 + 4.5 - 0.56 =
        // -6.06. At 1000 frames a second the first steps are only some millionths long and still
        // have to add up.
        Assert.Equal(-10f + 3f * 1.5f - 0.5f * 3f * 3f / 8f, agent.Transform.Position.X, 0.15f);
    }

    /// <summary>A long frame after a short one looks as if something stood in the way.</summary>
    [Fact]
    public void An_agent_goes_straight_on_through_uneven_frames()
    {
        BuildHouse();
        var agent = Agent(new Vector3(-18f, 0f, 0f), agent => agent.Speed = 4f);
        agent.Destination = new Vector3(-2f, 0f, 0f);
        for (var frame = 0; frame < 240; frame++)
        {
            Loop.Step(frame % 2 == 0 ? 0.004f : 0.021f);
            Assert.Equal(0f, agent.Transform.Position.Z, 0.1f);
        }

        // 120 pairs of 0.025 make 3 seconds: -18 + 4 * 3, less 1 for speeding up, is -7.
        Assert.Equal(-7f, agent.Transform.Position.X, 0.15f);
    }

    [Fact]
    public void A_direct_move_ends_at_the_wall_and_a_walk_goes_on_from_where_the_body_was_pushed()
    {
        BuildHouse();
        var agent = Agent(new Vector3(-3f, 0f, 5f));
        var made = agent.Move(new Vector3(10f, 0f, 0f));
        // Move acts without a step and returns what was really covered, here 2.44 of the 10 asked
        // for.
        Assert.Equal(3f - 0.2f - 0.36f, made.X, 0.11f);
        Assert.Equal(agent.NextPosition, agent.Transform.Position);

        agent.Destination = new Vector3(-15f, 0f, 5f);
        Loop.StepFor(0.5f);
        agent.Transform.Position = new Vector3(-10f, 0f, -5f);
        Loop.StepFor(5f);
        Assert.True(Vector3.Distance(agent.Transform.Position, new Vector3(-15f, 0f, 5f)) < 0.2f);
    }

    /// <summary>Seen from above, nothing stands between him and his goal.</summary>
    [Fact]
    public void Who_is_thrown_off_the_gallery_doesnt_wait_below_his_goal_but_takes_the_stair()
    {
        BuildHouse();
        var agent = Agent(new Vector3(12.5f, 3f, 8f));
        agent.SetDestination(new Vector3(16.5f, 3f, 8f));
        Loop.StepFor(0.2f);
        agent.Transform.Position = new Vector3(13f, 0f, 5f);
        Loop.StepFor(10f);
        // A height of 3 with no path left means that it arrived; waiting below the goal would
        // leave it at 0.
        Assert.Equal((false, 3f), (agent.HasPath, MathF.Round(agent.Transform.Position.Y, 1)));
    }

    [Fact]
    public void Numbers_that_are_none_are_refused_with_a_line_and_change_nothing()
    {
        BuildHouse();
        var agent = Agent(new Vector3(-3f, 0f, 0f));
        // The place is read before the bad values are set, and 3.5 and 1 are what speed and area
        // cost are without being set, so the comparison below shows that none of the four was
        // stored.
        Vector3 nowhere = new(float.NaN, 0f, 0f), place = agent.NextPosition;
        agent.Speed = float.NaN;
        agent.SetAreaCost(3, float.PositiveInfinity);
        agent.NextPosition = nowhere;
        agent.Velocity = nowhere;
        Assert.Equal((3.5f, 1f, place, Vector3.Zero), (agent.Speed, agent.AreaCost(3), agent.NextPosition, agent.Velocity));
        Assert.False(agent.SetDestination(nowhere));
        Assert.False(agent.Warp(nowhere));
        Assert.Equal(Vector3.Zero, agent.Move(nowhere));
        Assert.False(Navigation.Sample(nowhere, 2f, out _));
        Assert.False(Navigation.FindPath(place, nowhere, _path));
        // Nine calls are refused, but together they may log only one line.
        Assert.Single(Errors);
    }

    [Fact]
    public void Whoever_stands_far_outside_is_answered_at_once_with_the_ground_nearest_to_him()
    {
        BuildHouse();
        var asked = Stopwatch.GetTimestamp();
        // Usable ground begins near x = -19.64. From -50 that is about 30 away, so a radius of 100
        // finds it and one of 29 doesn't. At a million the same has to hold, and the time limit
        // keeps the effort from growing with the radius.
        foreach (var away in (ReadOnlySpan<float>)[50f, 1e6f])
        {
            Assert.True(Navigation.Sample(new Vector3(-away, 0f, 4f), 2f * away, out var ground));
            Assert.InRange(ground.X, -20f, -19f);
            Assert.False(Navigation.Sample(new Vector3(-away, 0f, 4f), away - 21f, out _));
        }

        Assert.InRange(Stopwatch.GetElapsedTime(asked).TotalSeconds, 0, 2);
    }

    [Fact]
    public void Triangles_are_small_lie_on_the_ground_and_come_in_the_same_order()
    {
        BuildHouse();
        var triangles = Navigation.Triangles();
        Assert.InRange(triangles.Count, 150, 400);
        for (var i = 0; i < triangles.Count; i++)
            Assert.True(Navigation.Sample(triangles.Center(i), 0.4f, out _), $"{triangles.Center(i)} is off the ground");
        // i / 3 * 3 is the first corner of the triangle that i belongs to, 6 for i = 7. Two sides
        // are held under 5 this way, and so the third stays under 10.
        for (var i = 0; i < triangles.Indices.Length; i++)
            Assert.True(Vector3.Distance(triangles.Vertices[triangles.Indices[i]], triangles.Vertices[triangles.Indices[i / 3 * 3]]) < 5f);

        LoadHooks.Run(LoadPhase.StaticReset);
        BuildHouse();
        Assert.Equal(triangles.Vertices, Navigation.Triangles().Vertices);
    }

    [Fact]
    public void Who_stands_where_something_is_put_down_steps_aside()
    {
        BuildHouse();
        var agent = Agent(new Vector3(-10f, 0f, 0f));
        var crate = new SceneObject("Crate");
        crate.Transform.Position = new Vector3(-10.2f, 0.5f, 0f);
        crate.Add<NavigationObstacle>();
        var last = agent.Transform.Position;
        for (var i = 0; i < 30; i++)
        {
            Loop.Step(1f / 30f);
            // It has about 0.66 to go, so this limit makes sure that it walks out and isn't set
            // outside in one jump.
            Assert.True(Vector3.Distance(agent.Transform.Position, last) < 0.15f);
            last = agent.Transform.Position;
        }

        Assert.Equal(-10.2f + 0.5f + 0.36f, last.X, 0.15f);
    }
}
