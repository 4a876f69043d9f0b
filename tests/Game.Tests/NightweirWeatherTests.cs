/*
 * Visits one map and compares the rates of two rain effects at fixed places, with and without the
 * Haze modifier. Visit comes first; GoTo follows each change of place or weather, before the rates
 * are read.
 */
namespace Quellor.Game.Tests;

/// <summary>It rains in the open and through the torn roof, whatever covers the viewer.</summary>
public sealed class NightweirWeatherTests : WeatherTest
{
    private static readonly Vector3 Apron = new(-15f, 1.7f, -3f), UnderTheGallery = new(33f, 1.7f, 5f), Annex = new(41f, 1.7f, 7f);

    /// <summary>
    /// At detail 2 the apron has 260, the gallery 60 percent of it, so 156, and the annex none.
    /// Haze multiplies the open rate by 2.2, which makes 572. The torn bay keeps its 60 at all
    /// three places.
    /// </summary>
    [Theory]
    [InlineData(1, 0f, 0f, 0f)]
    [InlineData(2, 260f, 60f, 572f)]
    [InlineData(3, 520f, 120f, 1_144f)]
    public void Roofs_and_downpours_decide_how_much_falls(int detail, float open, float bay, float downpour)
    {
        Visit("Nightweir", detail);

        GoTo(Apron);
        Assert.Equal((open, bay), (Rate("Rain"), Rate("TornBayRain")));
        GoTo(UnderTheGallery);
        Assert.Equal((MathF.Round(open * 0.6f), bay), (Rate("Rain"), Rate("TornBayRain")));
        GoTo(Annex);
        Assert.Equal((0f, bay), (Rate("Rain"), Rate("TornBayRain")));
        Haze(WaveModifier.Haze);
        GoTo(Apron);
        Assert.Equal(downpour, Rate("Rain"));
    }

    [Fact]
    public void A_phone_has_less_rain_and_never_more_of_it_than_it_can_draw()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Visit("Nightweir");
        GoTo(Apron);
        Assert.InRange(Rate("Rain"), 300f, 500f);
        Haze(WaveModifier.Haze);
        GoTo(Apron, 3f);
        // The rate isn't capped here but the number of drops in the cloud, after a longer stay.
        Assert.InRange(Cloud("Rain").Count, 600, 700);
    }
}
