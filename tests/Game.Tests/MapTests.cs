using System.Reflection;
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Every map that can be played, as the match needs it.</summary>
public sealed class MapTests : GameTest
{
    /// <summary>Those that say so themselves: the hook by which the match finds them is there from the day they are whole.</summary>
    public static TheoryData<string> Maps =>
        [.. MapCatalog.All.Select(map => map.sceneName).Where(name => typeof(ContentRoot).Assembly.GetType($"Quellor.Content.{name}")?.GetMethod("Define", BindingFlags.Static | BindingFlags.NonPublic) is not null)];

    [Theory, MemberData(nameof(Maps))]
    public void Every_place_of_a_map_can_be_used(string map)
    {
        Scenes.LoadNow(map);
        Assert.Equal([], new MapCheck().All().Faults);

        // With a player at the start, late enemies find the places that were chosen for them.
        Loop.StepFor(0.3f);
        var gates = Scenes.FindAll<SpawnRegion>();
        Assert.Equal((true, true), (LateSpots.MortarPit(gates, default) is { placed: true }, LateSpots.RopePoint(gates, default) is { placed: true }));

        // From whatever gate a boss comes who wants ropes, there is open sky for him, wherever a partner stands.
        var partner = new SceneObject("Partner") { Transform = { Position = PlayerCombat.Local!.Transform.Position } };
        partner.Add<Health>(static health => (health.team, health.max) = (Team.Players, 100f));
        partner.Add<Combatant>(static body => body.isHuman = true);
        foreach (var away in new[] { Vector3.Zero, new(15f, 0f, 0f), new(0f, 0f, 15f), new(-15f, 0f, 0f), new(0f, 0f, -15f) })
        {
            partner.Transform.Position = PlayerCombat.Local.Transform.Position + away;
            Assert.All(gates, gate => Assert.False(SkyCheck.Covered(LateSpots.InsertionPoint(gates, gate.GatePosition, 22f).position), $"{gate.Object.Name}, partner at {away}"));
        }

        partner.DestroyNow();

        // A heavy gun stands on its crew's side of him.
        var player = PlayerCombat.Local!.Transform.Position;
        var lanes = gates.Select(gate => (Gate: gate.GatePosition, Lane: LateSpots.GunLane(gate.GatePosition, default))).Where(static one => one.Lane is not null).ToList();
        Assert.Contains(lanes, static one => one.Lane!.Value.placed);
        Assert.All(lanes, one =>
        {
            var (lane, way) = (one.Lane!.Value.position, new NavigationPath());
            Assert.True(Navigation.FindPath(one.Gate, lane, way) && way.Status == PathStatus.Complete);
            Assert.True(way.Corners.Min(corner => Vector3.Distance(corner, player)) > 0.7f * Vector3.Distance(lane, player), $"From {one.Gate:0} past the player to {lane:0}");
        });

        // From the quay, the roofs and the quarry's rim one looks down on what nobody gets to.
        if (map is not ("Zirodidez" or "Emberloft" or "Kilnscar")) Assert.Equal([], HolesInGround().Take(10));
        Assert.Empty(Errors);
    }

    [Fact]
    public void One_gets_into_Chaffmoors_bunker_by_each_of_its_doors()
    {
        Scenes.LoadNow("Chaffmoor");
        var way = new NavigationPath();
        foreach (var (outside, inside) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(30.4f, 0f, 12.5f), new(30f, 0f, 8f)), (new(33f, 0f, -12.2f), new(31.5f, 0f, -8f)), (new(22f, 0f, 1f), new(26f, 0f, 1f)), (new(43f, 0f, -4f), new(38.5f, 0f, -4f))])
            Assert.True(Navigation.FindPath(outside, inside, way) && way is { Status: PathStatus.Complete, Length: < 8f }, $"From {outside:0.0} it is {way.Length:0} m to {inside:0.0}");
    }

    [Fact]
    public void Soldiers_step_from_Kilnscars_ways_onto_the_rock()
    {
        Scenes.LoadNow("Kilnscar");
        var way = new NavigationPath();
        foreach (var (head, rock) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(-36f, 8f, -14.5f), new(-41f, 8f, -12.5f)), (new(-37f, 7.8f, -12.5f), new(-41f, 8f, -12.5f)), (new(22f, 7.5f, -37.5f), new(22f, 8f, -40f))])
            Assert.True(Navigation.FindPath(head, rock, way) && way is { Status: PathStatus.Complete, Length: < 8f }, $"From {head:0.0} it is {way.Length:0} m to {rock:0.0}");
    }

    [Fact]
    public void Players_and_soldiers_get_up_the_stairs_in_Stillcranes_core()
    {
        Scenes.LoadNow("Stillcrane");
        var path = new NavigationPath();
        Assert.True(Navigation.FindPath(new Vector3(34f, 0f, -7.9f), new Vector3(34f, 4.5f, -1f), path) && path.Length < 12f, $"Soldiers go {path.Length:0} m");
        var walker = new SceneObject("Walker") { Transform = { Position = new Vector3(34f, 0.05f, -7.9f) } };
        var feet = walker.Add<CharacterController>();
        foreach (var way in (ReadOnlySpan<Vector3>)[-Vector3.UnitX, Vector3.UnitZ])
            for (var i = 0; i < 120; i++) feet.Move(way * 0.08f - Vector3.UnitY * 0.05f);
        Assert.True(walker.Transform.Position.Y > 4.4f, $"He got to {walker.Transform.Position:0.0}");
    }

    /// <summary>No way leads there, and behind the gable hardly anybody would see him: the wave would never end.</summary>
    [Theory]
    [InlineData(-9.5f, 180f)]
    [InlineData(-14f, 125f)]
    public void Nobody_leaps_from_Panefalls_plant_roof_onto_the_portico(float x, float yaw)
    {
        Scenes.LoadNow("Panefall");
        Loop.StepFor(0.3f);
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(new Vector3(x, 10f, -48.2f), yaw);
        InputDevices.Feed("key/w", 1f);
        for (var hops = 0; hops < 6; hops++)
        {
            Press("key/space", after: 0.6f);
            Assert.False(player.Transform.Position is { X: > -12f and < 12f, Y: < 9.9f, Z: > -54.5f and < -49.8f }, $"He stands at {player.Transform.Position:0.0}");
        }
    }

    /// <summary>Where parts of the ground don't meet, whoever looks down sees the sky.</summary>
    private static IEnumerable<string> HolesInGround()
    {
        var ground = Navigation.Triangles();
        for (var i = 0; i < ground.Count; i += 3)
            for (var yaw = i % 10f; yaw < 360f; yaw += 10f)
                foreach (var down in new[] { 10f, 20f, 40f })
                {
                    var eyes = ground.Center(i) + Vector3.UnitY * 1.5f;
                    if (!Physics.Ray(eyes, Look.Euler(down, yaw).Forward(), 300f, Physics.Everything, out _)) yield return $"Seen from {eyes:0.0}, yaw {yaw}, {down} down";
                }
    }

    /// <summary>Without one, menus show a white card.</summary>
    [Fact]
    public void Menus_have_all_pictures_of_a_map()
    {
        var cards = CheckpointRules.Tuning.waves.Append(NightmareRules.FinalWave);
        var wanted = MapCatalog.All.SelectMany(map => (IEnumerable<string>)
        [
            $"MenuArt/map_{map.id}", $"MenuArt/map_{map.id}_grade", .. Enumerable.Range(0, UnlockBriefs.RevealShots).Select(shot => $"MapReveal/{map.id}_{shot}"),
            .. cards.Select(card => CheckpointArt.Folder + CheckpointArt.Name(map.id, card, locked: false)),
        ]);
        Assert.Equal([], wanted.Where(static name => Assets.Load<Texture>(name) is null));
    }
}
