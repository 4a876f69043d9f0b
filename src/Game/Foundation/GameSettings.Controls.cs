namespace Quellor;

/// <summary>How hands turn into looks.</summary>
public static partial class GameSettings
{
    /// <summary>Factor on the gamepad's look speed.</summary>
    public static float PadSensitivity = 1f;

    public static bool InvertY;

    /// <summary>With a mouse one aims from one click to the next, instead of as long as the button is down.</summary>
    public static bool AimByClick;

    public static readonly string[] AimClickNames = ["HOLD", "CLICK"];

    /// <summary>Help in aiming with a finger.</summary>
    public static bool AimAssist = true;

    public static void SetMouseSens(float factor)
    {
        MatchConfig.lookSensitivity = factor;
        SaveF("zorvik.lookSensitivity", factor);
    }

    public static void SetPadSens(float factor)
    {
        PadSensitivity = factor;
        SaveF(P + "padSensitivity", factor);
    }

    public static void SetInvertY(bool on)
    {
        InvertY = on;
        SaveFlag(P + "invertY", on);
    }

    public static void SetAimByClick(bool on)
    {
        AimByClick = on;
        SaveFlag(P + "aimByClick", on);
    }

    [Pending("Touch controls")]
    public static void SetAimAssist(bool on)
    {
        AimAssist = on;
        SaveFlag(P + "aimAssist", on);
    }

    private static void LoadControls()
    {
        MatchConfig.lookSensitivity = Sensitivity("zorvik.lookSensitivity", MatchConfig.lookSensitivity);
        PadSensitivity = Sensitivity(P + "padSensitivity", 1f);
        InvertY = GetBool(P + "invertY", false);
        AimByClick = GetBool(P + "aimByClick", false);
        AimAssist = GetBool(P + "aimAssist", true);
    }

    /// <summary>It has no bounds, but no broken file may leave a player unable to turn.</summary>
    private static float Sensitivity(string key, float missing) => Preferences.GetFloat(key, missing) is var value && float.IsFinite(value) ? value : missing;

    private static void ResetControls()
    {
        PadSensitivity = 1f;
        InvertY = AimByClick = false;
        AimAssist = true;
    }
}
