using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Mist, motes, birds and the wheel's splash, as much of them as the settings allow.</summary>
public sealed class ChaffmoorWeatherTests : WeatherTest
{
    private static readonly Vector3 AtTheMill = new(-42f, 1.7f, 12f), InTheBunker = new(28f, 1.7f, 0f);

    [Theory]
    [InlineData(1, false, 0f, 0f, false)]
    [InlineData(2, true, 0f, 16f, false)]
    [InlineData(3, true, 9f, 16f, true)]
    public void Detail_decides_what_drifts_and_each_thing_stays_in_its_place(int detail, bool wisps, float motes, float splash, bool cards)
    {
        Visit("Chaffmoor", detail);
        var weather = Scenes.FindFirst<ChaffmoorWeather>()!;
        var wheel = weather.wheel!.LocalRotation;

        GoTo(AtTheMill, 6f);
        Assert.Equal((wisps, motes, splash), (Cloud("MistWisps").Count > 0, Rate("Motes"), Rate("WheelSplash")));
        Assert.All(weather.highOnly, card => Assert.Equal(cards, card.Enabled));
        Assert.InRange(Look.Angle(wheel, weather.wheel.LocalRotation), 80f, 90f);

        // Under a roof, far from the mill.
        GoTo(InTheBunker, 0.7f);
        Assert.Equal((0f, 0f), (Rate("Motes"), Rate("WheelSplash")));
    }
}
