/*
 * Steps the map "Redline" through simulated time and checks its storm, its lightning and thunder,
 * its obstacle light and its radar. Each test loads the map with Visit, moves the player with GoTo
 * or advances Loop, and then reads the scene or Atmosphere.Flash. Nothing waits for real time, so
 * the limits below are sums of frame steps.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>The storm over the airfield, and its warning lights.</summary>
public sealed class RedlineWeatherTests : WeatherTest
{
    /// <summary>
    /// Yard lies under the open sky. Hangar is the roofed spot, where both rates must read 0.
    /// </summary>
    private static readonly Vector3 Yard = new(-16f, 1.7f, 20f), Hangar = new(-28f, 1.7f, -18f);

    [Theory]
    [InlineData(1, 0f, 0f, false)]
    [InlineData(2, 20f, 0f, true)]
    [InlineData(3, 36f, 420f, true)]
    public void Detail_decides_what_falls_and_a_roof_keeps_it_out(int detail, float dust, float rain, bool haze)
    {
        Visit("Redline", detail);
        var weather = Scenes.FindFirst<RedlineWeather>()!;

        GoTo(Yard);
        Assert.Equal((dust, rain), (Rate("StormDust"), Rate("StormRain")));
        Assert.Equal(haze, !weather.hazeEssential[0].Hidden);
        GoTo(Hangar);
        Assert.Equal((0f, 0f), (Rate("StormDust"), Rate("StormRain")));
        // Going out again shows that the roof only holds the storm off: the rates must return to
        // their full values.
        GoTo(Yard);
        Assert.Equal((dust, rain), (Rate("StormDust"), Rate("StormRain")));
    }

    [Fact]
    public void Lightning_strikes_on_the_side_away_from_the_sun_and_is_over_within_a_second()
    {
        Visit("Redline");
        for (var strike = 0; strike < 3; strike++)
        {
            var waited = 0f;
            // The limit keeps a storm without lightning from looping for ever: the wait ends at
            // about 31 s, and the strength, still 0, fails its check.
            for (; Atmosphere.Flash.Strength <= 0f && waited < 31f; waited += 1f / 60f) Loop.Step(1f / 60f);
            var (towards, strength) = Atmosphere.Flash;
            Assert.InRange(waited, 0f, 31f);
            Assert.InRange(strength, 0.01f, 1.3f);
            Assert.InRange(Look.YawOf(towards.Flat()), 20f, 200f);
            Loop.StepFor(1f);
            Assert.Equal(0f, Atmosphere.Flash.Strength);
        }
    }

    [Fact]
    public void Thunder_rolls_a_moment_after_the_lightning()
    {
        Visit("Redline");
        GoTo(Yard);
        Scenes.FindFirst<RedlineWeather>()!.Strike(90f, 0.2f, 3);
        Loop.StepFor(1f);
        var thunder = Scenes.FindAll<SoundSource>().Single(static source => source.Playing && source.Clip!.Name.StartsWith("Ambience/thunder", StringComparison.Ordinal));
        // After 1 s the source counts as playing, yet its clip stands at 0. The sound has begun
        // only when 4.2 s have passed since the strike.
        Assert.Equal(0f, thunder.Time);
        Loop.StepFor(3.2f);
        Assert.True(thunder.Time > 0f);
    }

    [Fact]
    public void Obstacle_lights_blink_and_the_radar_turns()
    {
        Visit("Redline");
        var light = Scenes.FindObject("ObsLight_1")!.Get<MeshRenderer>()!;
        var radar = Scenes.FindObject("Radar")!.Transform;
        var (seen, hidden, before) = (0, 0, radar.Rotation);
        for (var i = 0; i < 120; i++)
        {
            Loop.Step(1f / 60f);
            if (light.Hidden) hidden++;
            else seen++;
        }

        // The 120 frames are 2 s, and each counts once, so 50 to 58 seen leave 62 to 70 hidden.
        Assert.InRange(seen, 50, 58);
        Assert.InRange(hidden, 62, 70);
        // About 72 degrees in 2 s, thus 36 a second.
        Assert.InRange(Look.Angle(before, radar.Rotation), 70f, 74f);
    }
}
