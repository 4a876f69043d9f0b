/*
 * Loads a map, removes its GameSession and adds a camera of its own, so that derived tests can
 * call Visit first, then GoTo and Haze, and read the particle clouds by name.
 */
namespace Quellor.Game.Tests;

/// <summary>A map without players, and eyes that a test puts wherever it wants to know what falls and blows.</summary>
public abstract class WeatherTest : GameTest
{
    private Camera _eyes = null!;

    protected void Visit(string map, int detail = 3)
    {
        Scenes.LoadNow(map);
        Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.Priority = 1_000);
        Options.MapDetail.Set(detail);
    }

    protected void GoTo(Vector3 place, float seconds = 0.6f)
    {
        _eyes.Transform.Position = place;
        Loop.StepFor(seconds);
    }

    protected static void Haze(WaveModifier modifier, float seconds = 0f)
    {
        WaveDirector.ModifierActivated.Raise(modifier);
        Loop.StepFor(seconds);
    }

    protected static Particles Cloud(string name) => Scenes.FindObject(name)!.Get<Particles>()!;

    /// <summary>
    /// A cloud that is not playing counts as 0, whatever rate it is set to; others are rounded, so
    /// 29.6 reads as 30.
    /// </summary>
    protected static float Rate(string name) => Cloud(name) is { Playing: true } particles ? MathF.Round(particles.Rate) : 0f;
}
