using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Mist, motes, birds and the wheel's splash, as much of them as the settings allow.</summary>
public sealed class ChaffmoorWeatherTests : GameTest
{
    private static readonly Vector3 AtTheMill = new(-42f, 1.7f, 12f), InTheBunker = new(28f, 1.7f, 0f);

    [Theory]
    [InlineData(1, false, 0f, 0f, false)]
    [InlineData(2, true, 0f, 16f, false)]
    [InlineData(3, true, 9f, 16f, true)]
    public void Detail_decides_what_drifts_and_each_thing_stays_in_its_place(int detail, bool wisps, float motes, float splash, bool cards)
    {
        Scenes.LoadNow("Chaffmoor");
        Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.Priority = 1_000);
        GameSettings.SetMapDetail(detail);
        var weather = Scenes.FindFirst<ChaffmoorWeather>()!;
        var wheel = weather.wheel!.LocalRotation;

        Look(AtTheMill, 6f);
        Assert.Equal((wisps, motes, splash), (System("MistWisps").Count > 0, Rate("Motes"), Rate("WheelSplash")));
        Assert.All(weather.highOnly, card => Assert.Equal(cards, card.Enabled));
        Assert.InRange(Quellor.Engine.Look.Angle(wheel, weather.wheel.LocalRotation), 80f, 90f);

        // Under a roof, far from the mill.
        Look(InTheBunker, 0.7f);
        Assert.Equal((0f, 0f), (Rate("Motes"), Rate("WheelSplash")));

        void Look(Vector3 from, float seconds)
        {
            eyes.Transform.Position = from;
            Loop.StepFor(seconds);
        }
    }

    private static Particles System(string name) => Scenes.FindObject(name)!.Get<Particles>()!;

    private static float Rate(string name) => System(name) is { Playing: true } particles ? particles.Rate : 0f;
}
