namespace Quellor;

/// <summary>What the opening film flies by.</summary>
/// <param name="MapRadius">Half of the longer side of the field.</param>
/// <param name="Eyes">What the player sees once it is over.</param>
public readonly record struct IntroRig(Vector3 MapCentre, float MapRadius, Vector3 Feet, Vector3 Forward, CinematicMoments.Pose Eyes);

/// <summary>
/// The way of the opening film: straight down on the map, closer in three jumps, and then down into the player's own eyes. Everything follows
/// from the real seconds since it began.
/// </summary>
public static class MatchIntro
{
    public const float LockAt = 0.75f, RadioAt = 0.9f, DiveStart = 3.45f, DiveEnd = 4.2f, Length = 4.95f;

    /// <summary>Where a press leads.</summary>
    public const float SkipTo = 4.06f;

    /// <summary>Metres above the player at which the last jump ends.</summary>
    public const float LastHeight = 21f;

    private const float PunchLen = 0.3f, SatFov = 30f, Creep = 0.035f;

    private static readonly float[] PunchAt = [1f, 1.95f, 2.85f];

    public static ReadOnlySpan<float> Punches => PunchAt;

    /// <summary>Where a map lies, as the picture says it.</summary>
    public static string LocationFor(string scene) => scene.ToLowerInvariant() switch
    {
        "zirodidez" => "COASTAL SALT PORT",
        "redline" => "FORWARD AIRFIELD",
        "dustline" => "BORDER CHECKPOINT",
        _ => "HOSTILE SECTOR",
    };

    /// <summary>How many jumps have begun, and how far the last one has come.</summary>
    public static (int Stage, float Part) Stage(float time)
    {
        var stage = 0;
        while (stage < PunchAt.Length && PunchAt[stage] <= time) stage++;
        return (stage, stage == 0 ? 1f : Maths.Clamp01((time - PunchAt[stage - 1]) / PunchLen));
    }

    /// <summary>Metres above the player.</summary>
    public static float Altitude(float time, float mapRadius)
    {
        var (stage, part) = Stage(time);
        if (stage == 0 || part >= 1f) return Crept(stage, time);
        var from = Crept(stage - 1, PunchAt[stage - 1]);
        return from + BackOut(part) * (Height(stage) - from);

        float Crept(int at, float until) => Height(at) * (1f - Creep * Math.Max(0f, until - (at == 0 ? 0f : PunchAt[at - 1] + PunchLen)));
        float Height(int at) => at switch { 0 => StartAltitude(mapRadius), 1 => Math.Max(0.4f * StartAltitude(mapRadius), 110f), 2 => 58f, _ => LastHeight };
    }

    /// <summary>How many times closer than at first, as the picture says it.</summary>
    public static int ZoomFactor(float time, float mapRadius) =>
        Math.Max(1, Maths.RoundToInt(StartAltitude(mapRadius) / Math.Max(Altitude(Math.Min(time, DiveStart), mapRadius), 1f)));

    public static float SatelliteWeight(float time) => 1f - Maths.Rise(3.57f, 4.12f, time);

    /// <summary>White, as the picture lands in the player's eyes.</summary>
    public static float FlashAt(float time) =>
        time < SkipTo ? 0f : 0.9f * (time < DiveEnd ? Maths.Square((time - SkipTo) / (DiveEnd - SkipTo)) : MathF.Pow(1f - Maths.Clamp01((time - DiveEnd) / 0.42f), 2.2f));

    public static float StaticAt(float time)
    {
        var most = time < 0.18f ? 0.5f * (1f - time / 0.18f) : 0f;
        foreach (var punch in PunchAt)
            if (time - punch is >= 0f and < 0.09f and var since) most = Math.Max(most, 0.22f * (1f - since / 0.09f));
        if (time - 3.96f is >= 0f and < 0.5f and var landing) most = Math.Max(most, 0.3f * MathF.Sin(MathF.Tau * landing));
        return most;
    }

    /// <param name="shake">How much of it the player wants.</param>
    public static CinematicMoments.Pose Evaluate(float time, in IntroRig rig, float shake)
    {
        if (time >= DiveEnd) return rig.Eyes;
        var ahead = rig.Forward.Direction(Vector3.UnitZ);
        var held = Math.Min(time, DiveStart);
        var ground = Vector3.Lerp(rig.MapCentre, rig.Feet, Recentre(held)) with { Y = rig.Feet.Y };
        var above = ground + Vector3.UnitY * Altitude(held, rig.MapRadius);
        // The top of the picture is where the player faces.
        var down = Look.Along(-Vector3.UnitY, ahead);
        if (Stage(held) is ( >= 1, > 0.25f and < 1f and var part))
        {
            var swing = (1f - part) * 0.55f * shake;
            down *= Look.Euler(MathF.Sin(91f * time) * swing, MathF.Sin(73f * time + 1.3f) * swing);
        }

        if (time < DiveStart) return new CinematicMoments.Pose(above, down, SatFov);
        var dive = (time - DiveStart) / (DiveEnd - DiveStart);
        dive = dive < 0.5f ? 4f * dive * dive * dive : 1f - MathF.Pow(2f - 2f * dive, 3f) / 2f;
        var rise = above.Y - rig.Feet.Y;
        var bend = rig.Eyes.Position + Vector3.UnitY * (0.32f * rise) - ahead * (0.22f * rise);
        var at = Vector3.Lerp(Vector3.Lerp(above, bend, dive), Vector3.Lerp(bend, rig.Eyes.Position, dive), dive);
        return new CinematicMoments.Pose(at, Quaternion.Slerp(down, rig.Eyes.Rotation, Maths.Rise(0.12f, 0.95f, dive)), Maths.Lerp(SatFov, rig.Eyes.Fov, dive));
    }

    private static float StartAltitude(float mapRadius) => Math.Clamp(2.6f * mapRadius + 220f, 300f, 600f);

    /// <summary>From the middle of the map (0) to above the player (1).</summary>
    private static float Recentre(float time)
    {
        var (stage, part) = Stage(time);
        var eased = Maths.Rise(0f, 1f, part);
        return stage switch { 0 => Maths.Clamp01(0.08f * time), 1 => 0.08f + 0.62f * eased, 2 => 0.7f + 0.3f * eased, _ => 1f };
    }

    /// <summary>Beyond its goal and back.</summary>
    private static float BackOut(float part) => part - 1f is var left ? 1f + 2.25f * left * left * left + 1.25f * left * left : 0f;
}
