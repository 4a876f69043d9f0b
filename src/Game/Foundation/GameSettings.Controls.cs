namespace Quellor;

/// <summary>How hands turn into looks.</summary>
public static partial class GameSettings
{
    public static readonly string[] AimClickNames = ["HOLD", "CLICK"];

    /// <summary>Factor on the gamepad's look speed.</summary>
    public static float PadSensitivity => Options.PadLook;

    public static bool InvertY => Options.InvertY;

    /// <summary>With a mouse one aims from one click to the next, instead of as long as the button is down.</summary>
    public static bool AimByClick => Options.AimByClick;
}
