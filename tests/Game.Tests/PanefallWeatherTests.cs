namespace Quellor.Game.Tests;

/// <summary>Everything in the air of the arcade belongs to a place: dust to the sun shafts, paper and grit to the holes in the roof.</summary>
public sealed class PanefallWeatherTests : WeatherTest
{
    [Theory]
    [InlineData(1, false, false)]
    [InlineData(3, false, false)]
    [InlineData(3, true, true)]
    public void Grit_falls_in_a_dust_storm_only_and_nothing_at_low_detail(int detail, bool storm, bool grit)
    {
        Visit("Panefall", detail);
        if (storm) Haze(WaveModifier.Haze);
        Loop.StepFor(12f);

        Assert.Equal((detail > 1, detail > 1, grit), (Cloud("DustMotes").Count > 0, Cloud("Paper").Count > 0, Cloud("GlassGrit").Count > 0));
        if (detail > 1) Assert.True(Cloud("DustMotes").Bounds.Max.Y < 11f);
        Assert.Equal(detail > 1, Scenes.FindObject("Sun shafts")!.Get<MeshRenderer>()!.Enabled);
    }

    [Fact]
    public void The_draught_from_the_doors_carries_paper_far_into_the_arcade_and_keeps_it_on_the_floor()
    {
        Visit("Panefall");
        Loop.StepFor(30f);

        var seen = Cloud("Skating paper").Bounds;
        Assert.InRange(seen.Min.Z, -50f, -40f);
        Assert.InRange(seen.Max.Z, -40f, -15f);
        Assert.True(seen.Max.Y < 1f, $"{seen.Max.Y:0.0}");
    }
}
