namespace Quellor.Engine;

public enum DeviceKind { Desktop, Phone, Tablet }

/// <summary>What is known of the machine. Anything may be unknown: 0, NaN or an empty text.</summary>
public sealed record DeviceProfile
{
    public DeviceKind Kind { get; init; }

    public bool HasTouch { get; init; }

    /// <summary>Pixels an inch; 0 when unknown.</summary>
    public float Dpi { get; init; }

    /// <summary>The part of the screen that nothing covers, 0 to 1.</summary>
    public Rect SafeArea { get; init; } = new(0f, 0f, 1f, 1f);

    /// <summary>0 cool to 1 too hot; NaN when unknown.</summary>
    public float Heat { get; init; } = float.NaN;

    public bool CanVibrate { get; init; }

    public bool HasNetwork { get; init; } = true;

    public static DeviceProfile Desktop { get; } = new() { Dpi = 96f };

    /// <summary>A phone held sideways, with a notch on the left.</summary>
    public static DeviceProfile SimulatedPhone { get; } = new()
    {
        Kind = DeviceKind.Phone, HasTouch = true, Dpi = 420f, SafeArea = new Rect(0.045f, 0.02f, 0.93f, 0.98f), Heat = 0.2f, CanVibrate = true,
    };
}

/// <summary>
/// Answers everything about the machine. Tests and pictures switch a simulated phone on; code asks for abilities, never for a platform's name.
/// </summary>
public static class Device
{
    private static DeviceProfile _profile = DeviceProfile.Desktop;

    public static event Action? Changed;

    public static DeviceProfile Profile
    {
        get => _profile;
        set
        {
            _profile = value;
            Event.Raise(Changed, nameof(Changed));
        }
    }

    public static bool IsMobile => _profile.Kind != DeviceKind.Desktop;

    public static string AppVersion { get; set; } = "1.0.0";

    public static int Cores => Environment.ProcessorCount;

    public static long MemoryMegabytes => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / (1024 * 1024);

    public static string GpuName { get; internal set; } = "";

    /// <summary>True when pictures are computed without a graphics processor.</summary>
    public static bool DrawsInSoftware =>
        GpuName.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase) || GpuName.Contains("softpipe", StringComparison.OrdinalIgnoreCase)
        || GpuName.Contains("software", StringComparison.OrdinalIgnoreCase);

    public static string Clipboard { get; set; } = "";

    /// <summary>Asks the program to end after this frame.</summary>
    public static void Quit() => QuitAsked = true;

    public static bool QuitAsked { get; private set; }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Changed = null;
        _profile = DeviceProfile.Desktop;
        QuitAsked = false;
    }
}
