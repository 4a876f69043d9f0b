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
