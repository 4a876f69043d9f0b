namespace Quellor.Game.Tests;

/// <summary>It rains in the open and through the torn roof, whatever covers the viewer.</summary>
public sealed class NightweirWeatherTests : GameTest
{
    private static readonly Vector3 Apron = new(-15f, 1.7f, -3f), UnderTheGallery = new(33f, 1.7f, 5f), Annex = new(41f, 1.7f, 7f);

    [Theory]
    [InlineData(1, 0f, 0f, 0f)]
    [InlineData(2, 260f, 60f, 572f)]
    [InlineData(3, 520f, 120f, 1_144f)]
    public void Roofs_and_downpours_decide_how_much_falls(int detail, float open, float bay, float downpour)
    {
        Scenes.LoadNow("Nightweir");
        Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.Priority = 1_000);
        GameSettings.SetMapDetail(detail);

        Look(Apron);
        Assert.Equal((open, bay), (Rate("Rain"), Rate("TornBayRain")));
        Look(UnderTheGallery);
        Assert.Equal((MathF.Round(open * 0.6f), bay), (Rate("Rain"), Rate("TornBayRain")));
        Look(Annex);
        Assert.Equal((0f, bay), (Rate("Rain"), Rate("TornBayRain")));
        WaveDirector.ModifierActivated.Raise(WaveModifier.Haze);
        Look(Apron);
        Assert.Equal(downpour, Rate("Rain"));

        void Look(Vector3 from)
        {
            eyes.Transform.Position = from;
            Loop.StepFor(0.6f);
        }
    }

    private static float Rate(string system) => Scenes.FindObject(system)!.Get<Particles>() is { Playing: true } rain ? MathF.Round(rain.Rate) : 0f;
}
