/*
 * Visits the Dustline map at three levels of detail and checks which effects of sand and heat run
 * in the open, and that the sand stops under a roof.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Sand blows outdoors, as much of it as the settings allow.</summary>
public sealed class DustlineWeatherTests : WeatherTest
{
    private static readonly Vector3 Forecourt = new(28f, 1.7f, -34f), Inside = new(26f, 1.7f, -6f);

    [Theory]
    [InlineData(1, 0f, 0f, false, false)]
    [InlineData(2, 16f, 0f, true, false)]
    [InlineData(3, 34f, 14f, true, true)]
    public void Detail_decides_what_blows_and_a_roof_keeps_it_out(int detail, float streaks, float sheets, bool shafts, bool mirage)
    {
        Visit("Dustline", detail);
        var weather = Scenes.FindFirst<DustlineWeather>()!;

        GoTo(Forecourt);
        Assert.Equal((streaks, sheets), (Rate("SandStreaks"), Rate("SandSheets")));
        Assert.Equal((shafts, mirage), (weather.shafts!.Enabled, weather.mirage!.Enabled));
        GoTo(Inside);
        Assert.Equal((0f, 0f), (Rate("SandStreaks"), Rate("SandSheets")));
        GoTo(Forecourt);
        // Outside again the streaks must be back at their full rate: a roof may only interrupt
        // them, not end them.
        Assert.Equal(streaks, Rate("SandStreaks"));
    }
}
