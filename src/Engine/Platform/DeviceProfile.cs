using System.Collections.ObjectModel;

namespace Quellor.Engine;

public enum DeviceKind { Desktop, Phone, Tablet }

/// <summary>Keys go with a mouse.</summary>
public enum Hands { Keys, Pad, Touch }

/// <summary>How the internet can be reached.</summary>
public enum NetworkReach { None, Carrier, Local }

public enum ScreenOrientation { LandscapeLeft, LandscapeRight, Portrait }

public enum GraphicsKind { OpenGl, OpenGlEs, Vulkan, Metal }

/// <summary>How hot the device is. Most desktops don't say.</summary>
/// <param name="Status">0 cool, 1 light, 2 moderate, 3 severe, 4 critical and worse; -1 unknown.</param>
/// <param name="BatteryCelsius">-1 unknown.</param>
/// <param name="Headroom">Forecast for half a minute ahead; 1 is where the device throttles itself. NaN unknown.</param>
public readonly record struct DeviceHeat(int Status, float BatteryCelsius, float Headroom)
{
    public static readonly DeviceHeat Unknown = new(-1, -1f, float.NaN);
}

/// <summary>What is known of a machine: this one, or one that a test or a picture pretends to run on.</summary>
public sealed partial record DeviceProfile
{
    public DeviceKind Kind { get; init; }

    public string Model { get; init; } = "";

    public string System { get; init; } = "";

    /// <summary>The two letters of the language that its owner reads.</summary>
    public string Language { get; init; } = "en";

    /// <summary>Pixels of the screen; 0 leaves the window as it is.</summary>
    public int Width { get; init; }

    public int Height { get; init; }

    /// <summary>Pixels an inch, as the system says; 0 when it doesn't.</summary>
    public float Dpi { get; init; }

    /// <summary>Pixels an inch, measured across and up; 0 when unknown.</summary>
    public Vector2 MeasuredDpi { get; init; }

    public ScreenOrientation Orientation { get; init; }

    /// <summary>The part of the screen that nothing covers, 0 to 1 from the bottom left.</summary>
    public Rect SafeArea { get; init; } = new(0f, 0f, 1f, 1f);

    /// <summary>Holes and notches, 0 to 1 from the bottom left.</summary>
    public IReadOnlyList<Rect> CutOuts { get; init; } = [];

    /// <summary>Pictures a second that the screen can show.</summary>
    public IReadOnlyList<double> RefreshRates { get; init; } = [60];

    /// <summary>The one of them that it shows now; 0 when unknown.</summary>
    public double PanelHz { get; init; }

    public bool HasTouch { get; init; }

    public bool HasKeyboard { get; init; }

    public bool HasMouse { get; init; }

    /// <summary>What stands on keys of the player's board where an English one has something else, by the names of <see cref="Keyboard"/>.</summary>
    public IReadOnlyDictionary<string, char> KeyLetters { get; init; } = ReadOnlyDictionary<string, char>.Empty;

    /// <summary>What its owner is taken to use until he has used something.</summary>
    internal InputKind FirstInput => Kind == DeviceKind.Desktop ? InputKind.Keyboard : InputKind.Touch;

    public bool HasMotionSensors { get; init; }

    public bool HasVibrator { get; init; }

    /// <summary>The vibrator can run softly, not just on and off.</summary>
    public bool VibratesSoftly { get; init; }

    public DeviceHeat Heat { get; init; } = DeviceHeat.Unknown;

    public NetworkReach Network { get; init; } = NetworkReach.Local;

    public int Cores { get; init; }

    public int MemoryMegabytes { get; init; }

    public string GpuName { get; init; } = "";

    public GraphicsKind Graphics { get; init; }

    /// <summary>Generation of the shaders times ten.</summary>
    public int ShaderLevel { get; init; } = 45;

    /// <summary>A computer with keyboard and mouse, with the cores and the memory of this one.</summary>
    public static DeviceProfile Desktop { get; } = new()
    {
        HasKeyboard = true,
        HasMouse = true,
        Dpi = 96f,
        System = global::System.Runtime.InteropServices.RuntimeInformation.OSDescription,
        Cores = Environment.ProcessorCount,
        MemoryMegabytes = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20),
    };
}
