/*
 * Loads the map Zirodidez and compares it with places written down here as coordinates, then with
 * the spawn regions, armories and walkable ground found in the scene. MapCheck collects what is
 * wrong in Faults, to which the test adds its own findings. Only the end asserts that this list is
 * empty, so one run names all faults of the places instead of stopping at the first. The scene has
 * to be loaded before anything else, since the checks look at what is in it.
 */
using System.Diagnostics;

namespace Quellor.Game.Tests;

/// <summary>The port, as the match needs it.</summary>
public sealed class ZirodidezTests : GameTest
{
    private static readonly Vector3 Holdout = new(-2f, 0f, -3.95f);

    private static readonly Vector3[] Perches =
    [
        new(-42.4f, 0f, 38.55f), new(13f, 0f, -16.8f), new(-37.75f, 0f, 25f), new(12.75f, 0f, 38.05f), new(-13f, 0.31f, 8.3f), new(12.4f, 0f, -1.4f), new(-7f, 0f, 28.17f),
        new(-23.06f, 0f, -9.56f), new(6.28f, 0f, 25.28f), new(37.98f, 0f, 42.39f), new(-15f, 0.06f, -19.2f), new(34.67f, 0f, -44.56f), new(-21.17f, 0f, 40.72f), new(24.75f, 0f, -4.05f),
    ];

    private static readonly Vector3[] Pits = [new(-33f, 0f, 45.5f), new(34.5f, 0f, -43f), new(-43.5f, 0f, -42.5f)];

    private static readonly (Vector3 At, float Yaw)[] Lanes = [(new(-29.3f, 0f, 10.2f), 117.4f), (new(14f, 0f, -27f), 325.2f), (new(15.7f, 0f, 10.2f), 231.3f)];

    private static readonly Vector3[] Ropes = [new(-19f, 0f, -2.5f), new(-16.8f, 0f, 10.2f), new(13.2f, 0f, -14.8f)];

    private static readonly Vector3[] Drops =
    [
        new(-19f, 0f, -1.9f), new(-15.8f, 0f, -14.3f), new(13f, 0f, -12.5f), new(12f, 0f, 15.5f), new(-33f, 0f, 7.5f), new(-20.5f, 0f, 42f), new(20f, 0f, 43.1f), new(41f, 0f, 28f),
        new(29.4f, 0f, -21.6f), new(-40f, 0f, -5.5f), new(-25f, 1.2f, -40.9f), new(2f, 1.2f, -40.5f), new(-30.5f, 0f, -21f),
    ];

    [Fact]
    public void Every_place_of_the_plan_can_be_used()
    {
        // The watch is read right after loading, so the checks below do not count towards the six
        // seconds allowed at the end.
        var watch = Stopwatch.StartNew();
        Scenes.LoadNow("Zirodidez");
        var time = watch.Elapsed.TotalSeconds;
        var check = new MapCheck(Holdout);
        // Perches and drops are named from 1 on, the other places from 0: a fault at "perch 3"
        // belongs to Perches[2], one at "pit 2" to Pits[2].
        for (var i = 0; i < Perches.Length; i++) check.Ground($"perch {i + 1}", Perches[i], 1.2f);
        for (var i = 0; i < Pits.Length; i++)
        {
            check.Ground($"pit {i}", Pits[i]);
            check.OpenSky($"pit {i}", Pits[i]);
            check.Clear($"pit {i}", Pits[i], 3.8f, 0.3f, 1.9f);
        }

        for (var i = 0; i < Lanes.Length; i++)
        {
            check.Ground($"lane {i}", Lanes[i].At);
            check.Lane($"lane {i}", Lanes[i].At, Lanes[i].Yaw, 12f);
        }

        for (var i = 0; i < Ropes.Length; i++)
        {
            check.Ground($"rope {i}", Ropes[i]);
            check.OpenSky($"rope {i}", Ropes[i]);
            check.Clear($"rope {i}", Ropes[i], 3.6f, 0.3f, 1.9f);
            check.Clear($"rope {i} above", Ropes[i], 8f, 9f, 18f);
        }

        for (var i = 0; i < Drops.Length; i++)
        {
            check.Ground($"drop {i + 1}", Drops[i]);
            check.OpenSky($"drop {i + 1}", Drops[i]);
            check.Clear($"drop {i + 1}", Drops[i], 2.3f, 0.3f, 2f);
        }

        foreach (var region in Scenes.FindAll<SpawnRegion>())
        {
            check.Ground($"gate {region.zone}", region.GatePosition);
            foreach (var point in region.points)
            {
                check.Ground($"{region.zone} {point.Object.Name}", point.Position);
                check.Hidden($"{region.zone} {point.Object.Name}", point.Position, Holdout);
                // Finding an exit is not enough. One that still lies in a spawn pocket leads
                // nowhere, so it is reported like a missing one.
                if (!SpawnPockets.TryExit(point.Position, out var exit) || SpawnPockets.Contains(exit)) check.Faults.Add($"{region.zone} {point.Object.Name}: no way out of the room");
            }
        }

        foreach (var station in Scenes.FindAll<Armory>())
        {
            // The offset is in the station's own space, so the tested spot turns with the station
            // and stays on the side that its forward axis points to.
            check.Ground($"in front of {station.kind}", station.Transform.TransformPoint(new Vector3(0f, 0f, 1.1f)), 0.3f);
            check.OpenSky($"{station.kind}", station.Transform.TransformPoint(new Vector3(0f, 0f, 1.1f)));
        }

        // Whoever leaves the zone is brought back, so all ground must lie in it.
        Assert.True(PlayZones.TryGet("Zirodidez", out var zone));
        var pockets = Scenes.FindAll<SpawnRegion>().ConvertAll(PlayZones.PocketOf);
        // Ground is tested at the corners of the navigation triangles. A corner passes if it lies
        // in the zone's rectangles or in the pocket of any spawn region, so pockets may reach
        // beyond the rectangles.
        foreach (var corner in Navigation.Triangles().Vertices)
            if (!PlayZones.InsideRects(zone, corner) && !pockets.Exists(pocket => PlayZones.In(pocket, corner, 0f))) check.Faults.Add($"ground outside the zone at {corner}");

        Assert.Equal([], check.Faults);
        Assert.Equal(7, Scenes.FindAll<SpawnRegion>().Count);
        Assert.InRange(CoverPoint.All.Count, 100, 300);
        Assert.Empty(Errors);
        Assert.True(time < 6f, $"The map took {time:0.0} s to load.");
    }
}
