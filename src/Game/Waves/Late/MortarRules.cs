using static Quellor.MortarTuning;

namespace Quellor;

/// <summary>What a mortar fires at: a player in the open, the way out of his shelter, or the way to it.</summary>
public enum MortarMission : byte { None, Direct, Exit, Approach }

/// <summary>One player, as a mortar team sees him. Distances are in metres, over the ground.</summary>
/// <param name="valid">He can be a target at all.</param>
/// <param name="open">He stands under open sky.</param>
/// <param name="dwell">Seconds for which he has stayed in one place.</param>
/// <param name="sinceShelled">Seconds.</param>
/// <param name="fallback">What may be shelled in his place while he is under a roof.</param>
/// <param name="fallbackFromLast">From the middle of the last barrage; large when there was none.</param>
public readonly record struct MortarTarget(bool valid, bool open, float dwell, float fromPit, float sinceShelled, MortarMission fallback, float fallbackFromPit, float fallbackFromLast);

internal static class MortarTuning
{
    public const float MinRange = 15f, MaxRange = 250f;

    /// <summary>Seconds between two barrages. Those who hide have longer.</summary>
    public const float Reload = 12f, IndoorReloadScale = 1.5f;

    /// <summary>Seconds in one place that make somebody the first target.</summary>
    public const float CampPriority = 6f;

    /// <summary>Metres within which two barrages fall on the same place.</summary>
    public const float RepeatSpot = 6f;

    /// <summary>Seconds from the warning to the first shell, from one shell to the next, and by which one may be late.</summary>
    public const float ZoneLead = 2.5f, ShellGap = 0.8f, ShellJitter = 0.15f;
}

/// <summary>Whom a mortar team shells, and when its shells land.</summary>
public static class MortarRules
{
    public static bool InRange(float distance) => distance is >= MinRange and <= MaxRange;

    /// <summary>Seconds after the call.</summary>
    public static float ShellTime(int shell) => Math.Max(0, shell) * ShellGap + ZoneLead;

    public static float BarrageLength(int shells) => ShellTime(Math.Max(1, shells) - 1) + ShellJitter;

    /// <summary>Seconds from one call to the next.</summary>
    public static float Cycle(int shells, MortarMission mission) => Reload * (mission == MortarMission.Direct ? 1f : IndoorReloadScale) + BarrageLength(shells);

    /// <summary>Somebody in the open, best who has stayed there longest; else a way out of a shelter; else a way to one. -1 for nobody.</summary>
    public static int Pick(ReadOnlySpan<MortarTarget> targets, out MortarMission mission)
    {
        mission = MortarMission.Direct;
        var best = Best(targets, static target => target is { valid: true, open: true } && InRange(target.fromPit), DirectBetter);
        foreach (var fallback in (ReadOnlySpan<MortarMission>)[MortarMission.Exit, MortarMission.Approach])
        {
            if (best >= 0) return best;
            mission = fallback;
            best = Best(targets, target => target is { valid: true, open: false } && target.fallback == fallback && InRange(target.fallbackFromPit), FallbackBetter);
        }

        if (best < 0) mission = MortarMission.None;
        return best;
    }

    public static bool DirectBetter(MortarTarget one, MortarTarget other)
    {
        var (camps, otherCamps) = (one.dwell >= CampPriority, other.dwell >= CampPriority);
        if (camps != otherCamps) return camps;
        return camps || one.sinceShelled == other.sinceShelled ? one.dwell > other.dwell : one.sinceShelled > other.sinceShelled;
    }

    public static bool FallbackBetter(MortarTarget one, MortarTarget other)
    {
        var (again, otherAgain) = (one.fallbackFromLast < RepeatSpot, other.fallbackFromLast < RepeatSpot);
        return again == otherAgain ? one.sinceShelled > other.sinceShelled : otherAgain;
    }

    private static int Best(ReadOnlySpan<MortarTarget> targets, Predicate<MortarTarget> suits, Func<MortarTarget, MortarTarget, bool> better)
    {
        var best = -1;
        for (var i = 0; i < targets.Length; i++)
            if (suits(targets[i]) && (best < 0 || better(targets[i], targets[best]))) best = i;
        return best;
    }
}
