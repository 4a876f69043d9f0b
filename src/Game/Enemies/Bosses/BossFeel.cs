namespace Quellor;

/// <summary>How each boss feels apart from what he does: his colour, his weight, his steps, and the moment of his end.</summary>
public static class BossFeel
{
    /// <summary>Metres within which his steps shake the view, and the least seconds between two of them.</summary>
    public const float StepsShake = 8f, StepGap = 0.2f;

    private const float SlowIn = 0.12f, SlowHold = 0.55f, SlowOut = 0.6f, Slowest = 0.3f;

    public const float SlowLength = SlowIn + SlowHold + SlowOut;

    private static readonly Feel Unknown = new(new(1f, 0.45f, 0.1f), 0.5f);

    private static readonly Dictionary<EnemyRole, Feel> Table = new()
    {
        //                                    colour                  weight  thud   pitch  shake  heard
        [EnemyRole.SniperAce]        = new(new(1f, 0.1f, 0.06f),    0f),
        [EnemyRole.DemolitionChief]  = new(new(1f, 0.52f, 0.08f),   0.9f,  0.42f, 0.98f, 0.22f, 26f),
        [EnemyRole.MacheteBerserker] = new(new(1f, 0.45f, 0.1f),    0f),
        [EnemyRole.FlameJuggernaut]  = new(new(1f, 0.86f, 0.1f),    1f,    0.75f, 0.78f, 0.45f, 34f),
        [EnemyRole.Houndmaster]      = new(new(0.78f, 0.4f, 1f),    0.5f,  0.32f, 1.04f, 0f,    24f),
        [EnemyRole.MercenaryCaptain] = new(new(0.25f, 0.85f, 1f),   0.85f, 0.6f,  0.9f,  0.36f, 30f),
        [EnemyRole.Warlord]          = new(new(1f, 0.74f, 0.16f),   0.9f,  0.6f,  0.86f, 0.38f, 32f),
        [EnemyRole.GunTrio]          = new(new(1f, 0.16f, 0.12f),   0.7f,  0.32f, 1.08f, 0f,    24f),
        [EnemyRole.PlagueDoctor]     = new(new(0.72f, 1f, 0.12f),   0.75f, 0.42f, 0.94f, 0.18f, 26f),
        [EnemyRole.SiegeShield]      = new(new(0.72f, 0.16f, 0.08f), 1f,   0.7f,  0.8f,  0.4f,  34f),
        [EnemyRole.MercMedic]        = new(new(0.92f, 0.62f, 0.2f), 0.7f,  0.38f, 0.95f, 0.16f, 26f),
        [EnemyRole.CombatMedic]      = new(new(0.36f, 0.82f, 0.52f), 0.2f, 0.12f, 1.08f, 0f,    16f),
        [EnemyRole.MinigunBrute]     = new(new(0.86f, 0.45f, 0.14f), 1f,   0.9f,  0.74f, 0.36f, 42f),
        [EnemyRole.ShadowCell]       = new(new(0.82f, 0.9f, 1f),    0.45f, 0.18f, 1.05f, 0f,    20f),
        // One hears on which side the second comes.
        [EnemyRole.ShotgunTwins]     = new(new(0.72f, 0.24f, 0.16f), 0.35f, 0.3f,  0.92f, 0.08f, 46f),
        [EnemyRole.ShotgunTwinB]     = new(new(0.72f, 0.24f, 0.16f), 0.35f, 0.3f,  0.98f, 0.08f, 46f),
        [EnemyRole.SignalJammerBoss] = new(new(0.86f, 0.3f, 0.2f),  0.2f,  0.26f, 1.06f, 0.08f, 20f),
        [EnemyRole.DroneOperator]    = new(new(0.55f, 0.72f, 0.82f), 0.55f, 0.3f, 1f,    0.1f,  22f),
        [EnemyRole.AttackHelicopter] = new(new(0.62f, 0.14f, 0.08f), 1f),
        [EnemyRole.DoorGunChopper]   = new(new(0.5f, 0.42f, 0.16f),  1f),
        [EnemyRole.RocketHeli]       = new(new(0.66f, 0.36f, 0.1f),  1f),
        [EnemyRole.MortarCommander]  = new(new(0.8f, 0.2f, 0.14f),   0.65f, 0.36f, 0.96f, 0.12f, 24f),
    };

    /// <param name="Heaviness">0 to 1: how he walks.</param>
    /// <param name="Thud">Loudness of each step beyond that of any soldier; 0 for none.</param>
    /// <param name="Shake">Of the view of whoever stands beside him.</param>
    /// <param name="Heard">Metres.</param>
    public readonly record struct Feel(Color Accent, float Heaviness, float Thud = 0f, float Pitch = 1f, float Shake = 0f, float Heard = 0f);

    public static Feel Of(EnemyRole role) => Table.GetValueOrDefault(role, Unknown);

    public static Color Accent(EnemyRole role) => Of(role).Accent;

    /// <summary>The same for words over a bright sky.</summary>
    public static Color Ink(EnemyRole role)
    {
        var accent = Accent(role);
        return accent.Times(1f / Math.Max(accent.R, Math.Max(accent.G, accent.B)));
    }

    /// <summary>How fast time goes, so many seconds after he has died.</summary>
    public static float SlowScale(float time)
    {
        if (time is <= 0f or >= SlowLength) return 1f;
        if (time < SlowIn) return Maths.Lerp(1f, Slowest, Maths.SmoothStep(0f, 1f, time / SlowIn));
        return time < SlowIn + SlowHold ? Slowest : Maths.Lerp(Slowest, 1f, Maths.SmoothStep(0f, 1f, (time - SlowIn - SlowHold) / SlowOut));
    }
}
