namespace Quellor;

/// <summary>When the rockets of a salvo fly and what they do, and what the men in a chopper's doors can reach. Seconds, metres, degrees.</summary>
public static class AirUnitRules
{
    public const int SalvoRockets = 6;
    public const float LaunchLead = 0.35f, LaunchGap = 0.13f, Flight = 1.15f;
    public const float BlastRadius = 2.6f, BlastDamage = 40f, BlastEdge = 0.55f;

    /// <summary>Between the pairs along the line of fire, and from that line to either rocket of a pair.</summary>
    public const float RowAlong = 3.6f, RowAcross = 1.9f;

    /// <summary>Between two salvos at the same person.</summary>
    public const float SalvoTargetGap = 4.5f;

    /// <summary>Share of somebody's full health that one salvo may take.</summary>
    public const float SalvoTargetCap = 0.85f;

    /// <summary>Late waves make aircraft no more dangerous than this.</summary>
    public const float WaveDamageCap = 1.15f;

    public const int Seats = 4;
    public const float SeatWindup = 1.2f, SeatPauseMin = 4f, SeatPauseMax = 5.5f, SeatFirstDelay = 3.5f, SeatStagger = 1.3f, SeatTargetGap = 3.2f;
    public const float SeatRange = 75f, SeatYawArc = 70f, SeatPitchDown = 80f, SeatPitchUp = 10f;

    /// <summary>Where the rockets come down, seen from the point that is aimed at, along the line of fire and to the right of it. The nearest pair comes first.</summary>
    internal static readonly (float Along, float Across)[] SalvoPlaces =
        [(-RowAlong, -RowAcross), (-RowAlong, RowAcross), (0f, -RowAcross), (0f, RowAcross), (RowAlong, -RowAcross), (RowAlong, RowAcross)];

    /// <summary>For how long a salvo keeps whoever fires it in one place.</summary>
    public static float SalvoBusy => LaunchAt(SalvoRockets) + 0.17f;

    public static float LaunchAt(int rocket) => LaunchLead + LaunchGap * rocket;

    public static float ImpactAt(int rocket) => LaunchAt(rocket) + Flight;

    /// <param name="distance">Over the ground.</param>
    public static float BlastAt(float distance) => distance >= BlastRadius ? 0f : BlastDamage * (1f - (1f - BlastEdge) * Math.Max(distance, 0f) / BlastRadius);

    /// <summary>What is left of a rocket's damage when its salvo has taken this much already.</summary>
    /// <param name="scale">What a point of damage costs the target in health.</param>
    /// <param name="dealt">Health lost to this salvo so far.</param>
    public static float SalvoCapAmount(float amount, float scale, float fullHealth, float dealt) =>
        amount <= 0f ? 0f : scale <= 0f ? amount : Math.Clamp((SalvoTargetCap * fullHealth - dealt) / scale, 0f, amount);

    /// <summary>Nobody is aimed at by two, and nobody is hit twice in quick succession.</summary>
    public static bool SeatMayAim(bool othersAim, float sinceLastShot) => !othersAim && sinceLastShot + SeatWindup >= SeatTargetGap;

    /// <summary>Whether a man in a door can turn his rifle that way.</summary>
    /// <param name="way">Seen from his seat: z leads out of the door, y up.</param>
    public static bool InSeatArc(Vector3 way)
    {
        var outwards = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        if (outwards < 0.0001f) return way.Y < 0f;
        var (yaw, pitch) = (Math.Abs(MathF.Atan2(way.X, way.Z)) * Maths.RadiansToDegrees, MathF.Atan2(way.Y, outwards) * Maths.RadiansToDegrees);
        return yaw <= SeatYawArc + 0.001f && pitch >= -SeatPitchDown - 0.001f && pitch <= SeatPitchUp + 0.001f;
    }
}
