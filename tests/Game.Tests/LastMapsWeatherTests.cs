namespace Quellor.Game.Tests;

/// <summary>Over the burning town and in the quarry a Haze wave changes the fog, and gives back what it took.</summary>
public sealed class LastMapsWeatherTests : WeatherTest
{
    private static readonly Vector3 Yard = new(0f, 6.7f, -8f);

    [Fact]
    public void Smoke_tints_the_fog_over_the_roofs_for_as_long_as_a_wave_burns()
    {
        var clear = See("Emberloft", new Vector3(-5f, 5.7f, 26f));
        Haze(WaveModifier.Haze, 6f);
        Assert.True(Fog.Color.R < clear.R - 0.03f);
        Assert.Equal(clear, Fog.BaseColor);
        Haze(WaveModifier.None, 6f);
        Assert.Equal(clear, Fog.Color);
    }

    /// <summary>What has risen before the match would fade away for good.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void Smoke_stands_over_the_streets_only_where_more_of_it_follows(int detail, bool stands)
    {
        Options.MapDetail.Set(detail);
        See("Emberloft", new Vector3(-5f, 5.7f, 26f), detail);
        Assert.Equal(stands, Cloud("SmokeColumns").Count > 0);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void Lime_dust_hides_as_much_on_a_weak_machine_as_on_a_strong_one(int detail)
    {
        HazeFog.Hook();
        See("Kilnscar", Yard, detail);
        var clear = Fog.BaseDensity;
        Haze(WaveModifier.Haze, 6f);
        Assert.Equal(clear * 1.9f, Fog.Density, 0.0002f);
        Haze(WaveModifier.None, 6f);
        Assert.Equal(clear, Fog.Density, 0.0002f);
    }

    /// <summary>Whoever steers a missile looks down from far above when the last of a wave falls.</summary>
    [Fact]
    public void Lime_dust_settles_also_while_one_looks_from_above()
    {
        var clear = See("Kilnscar", Yard);
        var density = Fog.BaseDensity;
        Haze(WaveModifier.Haze, 6f);
        GoTo(Yard with { Y = 60f });
        Assert.Equal(density, Fog.Density, 0.0002f);
        Haze(WaveModifier.None, 6f);
        GoTo(Yard);
        Assert.Equal((clear, density), (Fog.Color, Fog.Density));
    }

    /// <summary>The commander has just said how poor it is.</summary>
    [Fact]
    public void In_a_haze_wave_nobody_sees_far_on_any_map()
    {
        HazeFog.Hook();
        foreach (var map in MapCatalog.All)
        {
            Visit(map.sceneName);
            Haze(WaveModifier.Haze, 6f);
            Assert.True(FogSight.Reach < 100f, $"{map.sceneName}: {FogSight.Reach:0} m");
        }
    }

    /// <summary>Otherwise he would see far in a fog in which his partner is blind.</summary>
    [Fact]
    public void Who_joins_in_the_middle_of_a_haze_wave_comes_into_the_haze()
    {
        HazeFog.Hook();
        using var partner = Coop.Match("Zirodidez", Ada);
        Partner.Play(0.5f);
        WaveDirector.I!.StartWave(61);
        Partner.Play(0.5f);
        partner.Cut();
        using var late = Coop.Guest(Ada);
        Partner.Play(8f);
        Assert.Equal(WaveModifier.Haze, WaveDirector.I.Modifier);
        Assert.Equal(Fog.Density, late.Get(static () => Fog.Density), 0.0005f);
        Assert.True(Fog.Density > Fog.BaseDensity * 1.5f);

        static void Ada()
        {
            Coop.Ada();
            HazeFog.Hook();
        }
    }

    private Color See(string map, Vector3 from, int detail = 3)
    {
        Visit(map, detail);
        GoTo(from);
        return Fog.Color;
    }
}
