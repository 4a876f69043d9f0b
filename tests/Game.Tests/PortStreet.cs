namespace Quellor.Game.Tests;

/// <summary>A street of the port with free ground ahead, where many tests begin.</summary>
public static class PortStreet
{
    public const float Yaw = 117.4f;

    public static readonly Vector3 Place = new(-29.3f, 0f, 10.2f);

    /// <summary>The player stands there and looks along it. No wave comes.</summary>
    public static void Enter()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        PlayerCombat.Local!.motor!.Teleport(Place, Yaw);
        Loop.StepFor(0.3f);
    }
}
