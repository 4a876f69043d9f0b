namespace Quellor.Game.Tests;

/// <summary>Every map that can be played, as the match needs it.</summary>
public sealed class MapTests : GameTest
{
    public static TheoryData<string> Maps => [.. MapCatalog.All.Select(map => map.sceneName).Where(name => typeof(Content.ContentRoot).Assembly.GetType($"Quellor.Content.{name}") is not null)];

    [Theory, MemberData(nameof(Maps))]
    public void Every_place_of_a_map_can_be_used(string map)
    {
        Scenes.LoadNow(map);
        Assert.Equal([], new MapCheck().All().Faults);
        Assert.Empty(Errors);
    }
}
