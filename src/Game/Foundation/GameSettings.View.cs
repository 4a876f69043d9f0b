namespace Quellor;

/// <summary>What the player sees through, and how calm it is.</summary>
public static partial class GameSettings
{
    public const float FovMin = 55f, FovMax = 80f, FovDefault = 65f;

    public const int CinematicsFull = 0, CinematicsReduced = 1, CinematicsOff = 2;

    public static readonly string[] CinematicsNames = ["FULL", "REDUCED", "OFF"];

    /// <summary>Degrees from bottom to top.</summary>
    public static float Fov => Options.Fov;

    /// <summary>0 to 1.</summary>
    public static float CameraShake => Options.CameraShake;

    /// <summary>Sway of the view while walking, 0 to 1.</summary>
    public static float HeadBob => Options.HeadBob;

    public static int Cinematics => Options.Cinematics;

    public static void SetFov(float degrees) => Options.Fov.Set(Maths.Round(degrees));

    public static void SetCinematics(int value) => Options.Cinematics.Set(value);
}
