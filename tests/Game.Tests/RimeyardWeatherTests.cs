using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Snow falls in the open and through the trainshed's broken roof, not in closed halls; a Haze wave brings a squall.</summary>
public sealed class RimeyardWeatherTests : GameTest
{
    private static readonly Vector3 Yard = new(-8f, 1.7f, -24f), Trainshed = new(40f, 1.7f, 5f), Hall = new(39f, 1.7f, 17f);

    [Theory]
    [InlineData(1, 0f, 0f, 0f)]
    [InlineData(2, 90f, 234f, 0f)]
    [InlineData(3, 150f, 390f, 18f)]
    public void Detail_and_squalls_decide_how_much_falls(int detail, float calm, float squall, float spindrift)
    {
        Scenes.LoadNow("Rimeyard");
        Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.Priority = 1_000);
        GameSettings.SetMapDetail(detail);

        Look(Yard);
        Assert.Equal(calm, Rate("Snowfall"));
        WaveDirector.ModifierActivated.Raise(WaveModifier.Haze);
        Look(Yard);
        Assert.Equal((squall, spindrift), (Rate("Snowfall"), Rate("Spindrift")));
        Look(Hall);
        Assert.Equal((0f, 0f), (Rate("Snowfall"), Rate("Spindrift")));
        Look(Trainshed);
        Assert.Equal(squall, Rate("Snowfall"));
        WaveDirector.ModifierActivated.Raise(WaveModifier.None);
        Look(Trainshed);
        Assert.Equal(calm, Rate("Snowfall"));

        void Look(Vector3 from)
        {
            eyes.Transform.Position = from;
            Loop.StepFor(0.6f);
        }
    }

    private static float Rate(string system) => Scenes.FindObject(system)!.Get<Particles>() is { Playing: true } snow ? MathF.Round(snow.Rate) : 0f;
}
