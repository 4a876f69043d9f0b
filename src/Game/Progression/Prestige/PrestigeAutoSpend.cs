namespace Quellor;

/// <summary>Spends points for whoever doesn't want to think about them: all tracks fill evenly, the most useful first.</summary>
public static class PrestigeAutoSpend
{
    /// <summary>Null when nothing can be bought.</summary>
    public static PrestigeTrack? Next(PrestigeBuild build, int points, int playerLevel)
    {
        PrestigeTrack? next = null;
        foreach (var track in PrestigeWebData.AutoOrder)
            if (build.CanBuy(track, points, playerLevel, out _) && (next is not { } best || Emptier(track, best))) next = track;
        return next;

        // Compared as whole numbers, so that equal shares are equal.
        bool Emptier(PrestigeTrack one, PrestigeTrack other) => build.Level(one) * PrestigeWebData.MaxLevelOf(other) < build.Level(other) * PrestigeWebData.MaxLevelOf(one);
    }

    /// <summary>Returns how many points it spent.</summary>
    public static int Spend(PrestigeBuild build, int points, int playerLevel)
    {
        var spent = 0;
        while (Next(build, points - spent, playerLevel) is { } track && build.Buy(track, points - spent, playerLevel)) spent++;
        return spent;
    }
}
