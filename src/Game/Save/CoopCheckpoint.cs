using System.Globalization;

namespace Quellor;

/// <summary>The later start that a host has picked for his room, among those that are open to him on the map. It takes two players.</summary>
public static class CoopCheckpoint
{
    private static (string mapId, int checkpoint) _pick = ("", 0);

    /// <summary>0 for wave 1.</summary>
    public static int PickFor(MapInfo? map) => map?.id == _pick.mapId && CheckpointRules.IsUnlocked(CheckpointUnlocks.Highest(map), _pick.checkpoint) ? _pick.checkpoint : 0;

    /// <summary>The next one that is open, and wave 1 after the last.</summary>
    public static void PickNext(MapInfo map)
    {
        var (now, highest) = (PickFor(map), CheckpointUnlocks.Highest(map));
        _pick = (map.id, Array.Find(CheckpointRules.Tuning.waves, wave => wave > now && wave <= highest));
    }

    public static void Reset() => _pick = ("", 0);

    /// <summary>The one behind which a match would begin now: the pick, if the partner is there.</summary>
    public static int StartFor(MapInfo? map) => Net.HasRemotePeers ? PickFor(map) : 0;

    public static void ArmForStart(MapInfo map) => CheckpointRun.ArmCoop(map.id, StartFor(map));

    public static string RowLabel(int checkpoint) => string.Create(CultureInfo.InvariantCulture, $"START:  WAVE {CheckpointRules.StartWave(checkpoint)}");

    public static string NeedsPartnerLine(int checkpoint) => string.Create(CultureInfo.InvariantCulture, $"WAVE {CheckpointRules.StartWave(checkpoint)} NEEDS A PARTNER");

    /// <summary>Behind the name of a map; nothing for wave 1.</summary>
    public static string FromSuffix(int checkpoint) => checkpoint < 1 ? "" : $"  ·  {CheckpointRules.FromLine(CheckpointRules.StartWave(checkpoint))}";

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Reset();
}
