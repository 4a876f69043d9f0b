namespace Quellor;

/// <summary>What a squad leader marks with red smoke.</summary>
public enum StrikeAim : byte { None, PlayerOpenSky, PlayerExit, Sentry }

/// <summary>Something that an air strike may fall on.</summary>
/// <param name="sentry">A sentry gun, not a player.</param>
/// <param name="known">The leader knows where it is.</param>
/// <param name="exit">It is under a roof, and there is a way out into the open.</param>
/// <param name="exitDistance">Metres from it to that way out.</param>
/// <param name="range">Metres from the leader.</param>
/// <param name="reach">The smoke gets there.</param>
public readonly record struct StrikeCandidate(bool sentry, bool known, bool openSky, bool exit, float exitDistance, float range, bool reach);

/// <summary>When jammers jam, whom medics help, and where squad leaders call their strikes.</summary>
public static partial class LateEnemyRules
{
    public static bool Jams(float distance) => distance <= JamRadius;

    /// <param name="someoneComing">Another medic is on his way to him.</param>
    /// <param name="rise">Metres that he lies higher or lower.</param>
    /// <param name="bleedLeft">Seconds that he has left.</param>
    public static bool MedicCanRevive(bool wounded, bool beingTended, bool someoneComing, float distance, float rise, bool humanClose, float bleedLeft) =>
        wounded && !beingTended && !someoneComing && !humanClose && distance <= MedicSeekRadius && MathF.Abs(rise) <= MedicMaxRise && bleedLeft >= MedicMinBleedLeft;

    public static bool Markable(StrikeCandidate target) => target is { known: true, reach: true, range: >= LeaderThrowMin and <= LeaderThrowMax };

    /// <summary>Players in the open first, then those who must come out somewhere, then sentries.</summary>
    public static StrikeAim ChooseStrike(ReadOnlySpan<StrikeCandidate> targets, out int index)
    {
        index = Nearest(targets, static target => target is { sentry: false, openSky: true }, static target => target.range);
        if (index >= 0) return StrikeAim.PlayerOpenSky;
        index = Nearest(targets, static target => target is { sentry: false, openSky: false, exit: true }, static target => target.exitDistance);
        if (index >= 0) return StrikeAim.PlayerExit;
        index = Nearest(targets, static target => target is { sentry: true, openSky: true }, static target => target.range);
        return index >= 0 ? StrikeAim.Sentry : StrikeAim.None;
    }

    /// <summary>Where a shell of a strike lands, seen from the mark: the first on it, the others around it.</summary>
    /// <param name="startAngle">Radians.</param>
    public static Vector2 ShellOffset(int shell, float startAngle)
    {
        if (shell == 0) return Vector2.Zero;
        var (sin, cos) = Math.SinCos((shell - 1) * Math.Tau / (StrikeShells - 1) + startAngle);
        return new Vector2((float)cos, (float)sin) * StrikeRing;
    }

    private static int Nearest(ReadOnlySpan<StrikeCandidate> targets, Predicate<StrikeCandidate> suits, Func<StrikeCandidate, float> distance)
    {
        var best = -1;
        for (var i = 0; i < targets.Length; i++)
            if (Markable(targets[i]) && suits(targets[i]) && (best < 0 || distance(targets[i]) < distance(targets[best]))) best = i;
        return best;
    }
}
