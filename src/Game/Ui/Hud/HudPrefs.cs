namespace Quellor;

/// <summary>How much the display says during a fight.</summary>
public enum HudMode : byte { Full, Clean, Minimal }

/// <summary>What the player has chosen for the display.</summary>
public static class HudPrefs
{
    public static readonly string[] ModeNames = ["FULL", "CLEAN", "MINIMAL"];
    public static readonly string[] SizeNames = ["100%", "110%", "120%", "130%"];
    public static readonly string[] WidthNames = ["WHOLE SCREEN", "16:9"];

    private const string KeyHintMatches = "zorvik.hud.hintMatches";

    public static HudMode Mode => Options.HudMode;

    public static bool Hints => Options.HudHints;

    /// <summary>Which of <see cref="SizeNames"/>.</summary>
    public static int Size => Options.HudSize;

    /// <summary>Which of <see cref="WidthNames"/>: on a very wide screen the corners may come nearer, but not where buttons stand at the edges of the glass.</summary>
    public static int Width => Device.IsMobile || HudPlacement.Active ? 0 : Options.HudWidth.Value;

    /// <summary>Matches begun, as long as they are few enough for hints.</summary>
    public static int HintMatches
    {
        get => Preferences.GetInt(KeyHintMatches, 0);
        set => Preferences.Set(KeyHintMatches, value);
    }

    public static void SetMode(HudMode mode) => Options.HudMode.Set(mode);
}
