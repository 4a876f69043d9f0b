namespace Quellor.Game.Tests;

/// <summary>Everything in the air of the arcade belongs to a place: dust to the sun shafts, paper and grit to the holes in the roof.</summary>
public sealed class PanefallWeatherTests : GameTest
{
    [Theory]
    [InlineData(1, false, false)]
    [InlineData(3, false, false)]
    [InlineData(3, true, true)]
    public void Grit_falls_in_a_dust_storm_only_and_nothing_at_low_detail(int detail, bool storm, bool grit)
    {
        Scenes.LoadNow("Panefall");
        Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
        GameSettings.SetMapDetail(detail);
        if (storm) WaveDirector.ModifierActivated.Raise(WaveModifier.Haze);
        Loop.StepFor(12f);

        Assert.Equal((detail > 1, detail > 1, grit), (Count("DustMotes") > 0, Count("Paper") > 0, Count("GlassGrit") > 0));
        if (detail > 1) Assert.True(Bounds("DustMotes").Max.Y < 11f);
        Assert.Equal(detail > 1, Scenes.FindObject("Sun shafts")!.Get<MeshRenderer>()!.Enabled);
    }

    private static int Count(string system) => Scenes.FindObject(system)!.Get<Particles>()!.Count;

    private static Bounds Bounds(string system) => Scenes.FindObject(system)!.Get<Particles>()!.Bounds;
}
