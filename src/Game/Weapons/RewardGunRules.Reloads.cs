namespace Quellor;

/// <summary>Reloads that follow a clip of their own: when the rounds are in, and the grenade launcher's takes of up to three shells.</summary>
public static partial class RewardGunRules
{
    /// <summary>Seconds of one take of the grenade launcher.</summary>
    public const float LauncherClip = 2.6f;

    private const int ShellsPerTake = 3;

    /// <summary>Seconds into a take at which each shell comes into view, and at which it is in.</summary>
    private static readonly float[] ShownAt = [0.36f, 0.76f, 1.16f], TurnedAt = [0.64f, 1.04f, 1.44f];

    /// <summary>Share of the reload clip after which the rounds count; -1 where the usual points hold.</summary>
    public static float BespokeAddPoint(RewardGunMech mech) => mech switch
    {
        RewardGunMech.Akimbo or RewardGunMech.AkimboIncendiary => 1.3f / 1.8f,
        RewardGunMech.Crossbow => 1.8f / 2.4f,
        RewardGunMech.GrenadeLauncher => 1.44f / LauncherClip,
        _ => -1f,
    };

    public static float SeatPoint(RewardGunMech mech, bool tactical, float tacticalPoint, float emptyPoint) =>
        BespokeAddPoint(mech) is > 0f and var own ? own : tactical ? tacticalPoint : emptyPoint;

    /// <param name="shells">Shells to load.</param>
    /// <param name="first">Shells of the first take.</param>
    /// <param name="start">Where in the clip the first take begins.</param>
    public static void LauncherPlan(int shells, out int takes, out int first, out float start)
    {
        (takes, first, start) = (0, 0, 0f);
        if (shells < 1) return;
        takes = (shells + 2) / ShellsPerTake;
        first = (shells + 2) % ShellsPerTake + 1;
        if (first < ShellsPerTake) start = Math.Max(0f, ShownAt[ShellsPerTake - first] - 0.1f);
    }

    public static float LauncherReloadTime(int shells)
    {
        LauncherPlan(shells, out var takes, out _, out var start);
        return takes * LauncherClip - start;
    }

    /// <summary>Shells that are in after this time.</summary>
    public static int LauncherShellsIn(int shells, float time)
    {
        LauncherPlan(shells, out var takes, out var first, out var start);
        var count = 0;
        for (var take = 0; take < takes; take++)
            for (var shell = take == 0 ? ShellsPerTake - first : 0; shell < ShellsPerTake; shell++)
                if (take * LauncherClip + TurnedAt[shell] - start <= time + 1e-5f) count++;
        return Math.Min(count, Math.Max(0, shells));
    }

    /// <summary>Where the clip of the present take stands.</summary>
    public static float LauncherClipTime(int shells, float time)
    {
        LauncherPlan(shells, out var takes, out _, out var start);
        if (takes < 1) return 0f;
        var along = Math.Max(0f, time) + start;
        return along >= takes * LauncherClip ? LauncherClip : Maths.Repeat(along, LauncherClip);
    }
}
