namespace Quellor;

/// <summary>What can be felt.</summary>
public enum HapticKind { None, Shot, Headshot, Kill, Damage, Fall, Explosion, Throw, WaveStart, Boss, Purchase, Heartbeat, Death }

/// <summary>What a shot comes from, as hands tell it.</summary>
public enum HapticGun { Pistol, SubmachineGun, Rifle, MachineGun, Shotgun, MarksmanRifle, Launcher }

public enum HapticStrength { Off, Light, Full }

/// <summary>A pattern that is ready to be played.</summary>
/// <param name="Steps">Milliseconds, and strength from 0 to 255; 0 is a pause.</param>
/// <param name="Priority">While a stronger one plays, a weaker one is left out.</param>
public sealed record HapticPulse(HapticKind Kind, (int Ms, int Amp)[] Steps, int Priority)
{
    public float Seconds { get; } = Steps.Sum(static step => step.Ms) / 1000f;
}

/// <summary>How each event feels, before the player's strength. The motors are a pad's heavy and light one.</summary>
internal static class HapticPatterns
{
    /// <summary>For each <see cref="HapticGun"/>.</summary>
    private static readonly (int Ms, int Amp)[] Shots = [(14, 50), (12, 42), (16, 68), (18, 78), (28, 150), (26, 140), (40, 190)];

    private static readonly Dictionary<HapticKind, Row> Rows = new()
    {
        //                          priority  heavy  light  steps
        [HapticKind.Shot] =      new(0,       0f,    1f),
        [HapticKind.Headshot] =  new(0,       0f,    1f,    (10, 70)),
        [HapticKind.Throw] =     new(1,       0f,    1f,    (18, 75)),
        [HapticKind.Purchase] =  new(1,       0.1f,  0.9f,  (20, 90), (70, 0), (30, 150)),
        [HapticKind.Kill] =      new(2,       0.25f, 1f,    (22, 170), (55, 0), (24, 210)),
        [HapticKind.WaveStart] = new(2,       0.6f,  0.6f,  (70, 150), (140, 0), (70, 150)),
        [HapticKind.Heartbeat] = new(2,       1f,    0f,    (45, 200), (110, 0), (35, 120)),
        [HapticKind.Damage] =    new(3,       1f,    0.35f),
        [HapticKind.Fall] =      new(3,       1f,    0.3f,  (70, 235), (35, 0), (30, 90)),
        [HapticKind.Explosion] = new(3,       1f,    0.5f,  (50, 255), (15, 80), (70, 190), (15, 45), (90, 110)),
        [HapticKind.Boss] =      new(4,       1f,    0.4f,  (240, 95), (90, 0), (100, 235)),
        [HapticKind.Death] =     new(5,       1f,    0.15f, (220, 130), (160, 95), (140, 60)),
    };

    private sealed record Row(int Priority, float Heavy, float Light, params (int Ms, int Amp)[] Steps);

    public static int Priority(HapticKind kind) => Rows[kind].Priority;

    public static (float Heavy, float Light) Motors(HapticKind kind) => (Rows[kind].Heavy, Rows[kind].Light);

    /// <param name="variant">Of a shot the gun; of damage how bad it is, 0 to 7.</param>
    public static (int Ms, int Amp)[] Steps(HapticKind kind, int variant) => kind switch
    {
        HapticKind.Shot => [Shots[Math.Clamp(variant, 0, Shots.Length - 1)]],
        HapticKind.Damage => [((int)MathF.Round(35f + 55f * variant / 7f), (int)MathF.Round(90f + 165f * variant / 7f))],
        _ => Rows[kind].Steps,
    };
}
