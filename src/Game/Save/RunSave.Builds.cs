using System.Globalization;

namespace Quellor;

// A run is played on with the prestige perks that it was saved with, unless the player still has all of them.
public static partial class RunSave
{
    /// <param name="owner">Proves later who he is.</param>
    internal static void KeepBuild(RunSavePlayer player, PrestigeNetBuild? build, ulong owner)
    {
        if (build is not { WasSent: true } told || owner == 0) return;
        (player.hasBuild, player.buildLo, player.buildHi, player.buildOwner) = (true, told.low, told.high, owner);
        (player.buildLevel, player.buildMilestones) = (Math.Min((int)told.level, RunSaveFormat.MaxBuildLevel), Math.Min((int)told.milestones, RunSaveFormat.MaxBuildMilestones));
    }

    /// <summary>What the host plays this match with, and a line on it for whoever wonders.</summary>
    private static void PutHostBuildBack(GameSession session, RunSavePlayer? host)
    {
        if (host is not { hasBuild: true, buildOwner: not 0 })
        {
            Log.Info("[RunSave] This save has no prestige build (written before format 2): the current build is used, as before.");
            return;
        }

        if (host.buildOwner != PrestigeWeb.OwnerToken) Log.Warn("[RunSave] The host's saved prestige build belongs to another player's profile: playing with the current build.");
        else if (SavedBuild(host, PrestigeWeb.NetBuild) is { } build)
        {
            PrestigeWeb.SetMatchBuild(session, build);
            Log.Info($"[RunSave] Resumed run: the prestige build it started with is kept for this match ({Describe(build)}). The menu's builds are unchanged.");
        }
        else Log.Info("[RunSave] Resumed run: your current prestige build keeps every node the run was saved with, so it is in force (new points count).");
    }

    internal static string Describe(PrestigeNetBuild told)
    {
        var build = new PrestigeBuild();
        build.LoadWire(told.low, told.high, told.Ceiling);
        return string.Create(CultureInfo.InvariantCulture, $"{build.Spent} points, level {told.level}, {told.milestones} milestones");
    }

    /// <summary>The saved perks, within what the player's level allows today; null when those he has now will do.</summary>
    internal static PrestigeNetBuild? SavedBuild(RunSavePlayer saved, PrestigeNetBuild now)
    {
        if (!saved.hasBuild) return null;
        var kept = now with { low = saved.buildLo, high = saved.buildHi, level = (byte)Math.Min(saved.buildLevel, now.level), milestones = (byte)Math.Min(saved.buildMilestones, now.milestones) };
        var before = Levels(kept);
        var today = Levels(now);
        for (var track = 0; track < before.Length; track++)
            if (today[track] < before[track]) return kept;
        return null;

        static ReadOnlySpan<int> Levels(PrestigeNetBuild told)
        {
            var build = new PrestigeBuild();
            build.LoadWire(told.low, told.high, told.Ceiling);
            return build.Levels;
        }
    }
}
