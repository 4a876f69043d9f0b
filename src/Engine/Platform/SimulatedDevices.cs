namespace Quellor.Engine;

/// <summary>Devices to pretend: each brings one thing that a good phone spares the game.</summary>
public sealed partial record DeviceProfile
{
    /// <summary>A good phone held sideways, with a hole for the camera at its left edge.</summary>
    public static DeviceProfile SimulatedPhone { get; } = new()
    {
        Kind = DeviceKind.Phone,
        Model = "Simulated phone",
        System = "Simulated system",
        Width = 2400,
        Height = 1080,
        Dpi = 420f,
        MeasuredDpi = new Vector2(409f, 411f),
        SafeArea = new Rect(0.04f, 0f, 0.96f, 1f),
        CutOuts = [new Rect(0.01f, 0.465f, 0.03f, 0.07f)],
        RefreshRates = [60, 90, 120],
        HasTouch = true,
        HasMotionSensors = true,
        HasVibrator = true,
        VibratesSoftly = true,
        Heat = new DeviceHeat(0, 31f, 0.5f),
        Cores = 8,
        MemoryMegabytes = 7_600,
        GpuName = "Adreno (TM) 750",
        Graphics = GraphicsKind.Vulkan,
        ShaderLevel = 50,
    };

    /// <summary>Small, old and weak: five inches, little memory, no sensor for movement, a vibrator that is on or off.</summary>
    public static DeviceProfile SmallPhone { get; } = SimulatedPhone with
    {
        Model = "Small phone",
        Width = 1280,
        Height = 720,
        Dpi = 294f,
        MeasuredDpi = new Vector2(293f, 294f),
        SafeArea = new Rect(0f, 0f, 1f, 1f),
        CutOuts = [],
        RefreshRates = [60],
        HasMotionSensors = false,
        VibratesSoftly = false,
        MemoryMegabytes = 2_900,
        Graphics = GraphicsKind.OpenGlEs,
    };

    /// <summary>Nearly ten inches, much higher than a phone for its width.</summary>
    public static DeviceProfile SimulatedTablet { get; } = SimulatedPhone with
    {
        Kind = DeviceKind.Tablet,
        Model = "Simulated tablet",
        Width = 2048,
        Height = 1536,
        Dpi = 264f,
        MeasuredDpi = new Vector2(264f, 264f),
        SafeArea = new Rect(0f, 0f, 1f, 1f),
        CutOuts = [],
        RefreshRates = [60, 120],
        HasVibrator = false,
        VibratesSoftly = false,
    };

    /// <summary>So hot that it slows itself down.</summary>
    public static DeviceProfile HotPhone { get; } = SimulatedPhone with { Model = "Hot phone", Heat = new DeviceHeat(3, 44.5f, 1.05f) };

    public static DeviceProfile OfflinePhone { get; } = SimulatedPhone with { Model = "Offline phone", Network = NetworkReach.None };

    /// <summary>By the name that <c>--phone=NAME</c> takes; "" is the good phone.</summary>
    public static IReadOnlyDictionary<string, DeviceProfile> Simulated { get; } = new Dictionary<string, DeviceProfile>
    {
        [""] = SimulatedPhone, ["small"] = SmallPhone, ["tablet"] = SimulatedTablet, ["hot"] = HotPhone, ["offline"] = OfflinePhone,
    };
}
