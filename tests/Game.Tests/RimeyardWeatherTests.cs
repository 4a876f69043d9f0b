namespace Quellor.Game.Tests;

/// <summary>Snow falls in the open and through the trainshed's broken roof, not in closed halls; a Haze wave brings a squall.</summary>
public sealed class RimeyardWeatherTests : WeatherTest
{
    private static readonly Vector3 Yard = new(-8f, 1.7f, -24f), Trainshed = new(40f, 1.7f, 5f), Hall = new(39f, 1.7f, 17f);

    [Theory]
    [InlineData(1, 0f, 0f, 0f)]
    [InlineData(2, 90f, 234f, 0f)]
    [InlineData(3, 150f, 390f, 18f)]
    public void Detail_and_squalls_decide_how_much_falls(int detail, float calm, float squall, float spindrift)
    {
        Visit("Rimeyard", detail);

        GoTo(Yard);
        Assert.Equal(calm, Rate("Snowfall"));
        Haze(WaveModifier.Haze);
        GoTo(Yard);
        Assert.Equal((squall, spindrift), (Rate("Snowfall"), Rate("Spindrift")));
        GoTo(Hall);
        Assert.Equal((0f, 0f), (Rate("Snowfall"), Rate("Spindrift")));
        GoTo(Trainshed);
        Assert.Equal(squall, Rate("Snowfall"));
        Haze(WaveModifier.None);
        GoTo(Trainshed);
        Assert.Equal(calm, Rate("Snowfall"));
    }
}
