namespace Quellor;

/// <summary>What the player sees through, and how calm it is.</summary>
public static partial class GameSettings
{
    public const float FovMin = 55f, FovMax = 80f, FovDefault = 65f;

    public const int CinematicsFull = 0, CinematicsReduced = 1, CinematicsOff = 2;

    public static readonly string[] CinematicsNames = ["FULL", "REDUCED", "OFF"];

    private const string CinematicsKey = P + "cinematics";

    private static int _cinematics = -1;

    /// <summary>Degrees from bottom to top.</summary>
    public static float Fov = FovDefault;

    /// <summary>0 to 1.</summary>
    public static float CameraShake = 1f;

    /// <summary>Sway of the view while walking, 0 to 1.</summary>
    public static float HeadBob = 1f;

    public static int Cinematics => _cinematics >= 0 ? _cinematics : _cinematics = Math.Clamp(Preferences.GetInt(CinematicsKey), CinematicsFull, CinematicsOff);

    public static void SetFov(float degrees)
    {
        Fov = Math.Clamp(Maths.Round(degrees), FovMin, FovMax);
        SaveF(P + "fov", Fov);
    }

    public static void SetCameraShake(float part)
    {
        CameraShake = Maths.Clamp01(part);
        SaveF(P + "cameraShake", CameraShake);
    }

    public static void SetHeadBob(float part)
    {
        HeadBob = Maths.Clamp01(part);
        SaveF(P + "headBob", HeadBob);
    }

    public static void SetCinematics(int value)
    {
        _cinematics = Math.Clamp(value, CinematicsFull, CinematicsOff);
        SaveI(CinematicsKey, _cinematics);
    }

    private static void LoadView()
    {
        Fov = Part(P + "fov", FovDefault, FovMin, FovMax);
        CameraShake = Part(P + "cameraShake");
        HeadBob = Part(P + "headBob");
    }

    private static void ResetView()
    {
        Fov = FovDefault;
        CameraShake = HeadBob = 1f;
        _cinematics = -1;
    }
}
