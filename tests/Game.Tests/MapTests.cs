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
        Assert.Equal((true, true, true),
            (LateSpots.MortarPit(gates, default) is { placed: true }, LateSpots.RopePoint(gates, default) is { placed: true }, LateSpots.GunLane(gates[0].GatePosition, default) is { placed: true }));
        Assert.Empty(Errors);
    }
}
