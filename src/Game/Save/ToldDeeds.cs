using System.Globalization;

namespace Quellor;

/// <summary>
/// Guest: what this game itself has told of its deeds in a run. The host keeps them while the player is away, and what it gives back is believed
/// up to this, so nobody can write deeds into another's record.
/// </summary>
internal static class ToldDeeds
{
    public const string Key = "quellor.coop.deeds";

    /// <summary>Runs with others that may still be gone on with: one waits on each map, and some that were begun anew stand between them.</summary>
    private const int Most = 20;

    private const int Fields = 9;

    /// <summary>
    /// Written at once: his game may be killed at any moment, and the report is to tell all of the run when he is back. What was told before still counts: he tells of
    /// new deeds before the host returns the old, and may lose the line again by then.
    /// </summary>
    public static void Keep(ulong run, int firstWave, RunSaveKit kit)
    {
        if (run == 0) return;
        var told = Of(run);
        int[] now = [kit.kills, kit.headshots, kit.wavesCleared, kit.xpGained, kit.shots, kit.hits, kit.challenges, (int)kit.elapsed];
        told[0] = told[0] > 0 ? Math.Min(told[0], firstWave) : firstWave;
        for (var i = 0; i < now.Length; i++) told[i + 1] = Math.Max(told[i + 1], now[i]);
        Preferences.Set(Key, string.Join('|', Others(run).Prepend($"{run:X};{string.Join(';', told)}").Take(Most)));
        Preferences.Flush();
    }

    /// <summary>The run is booked. It can't be brought back and booked once more.</summary>
    public static void Forget(ulong run) => Preferences.Set(Key, string.Join('|', Others(run)));

    /// <summary>One of two machines' copies is kept. The friend who keeps a run for him still waits, whether that copy knows of it or not.</summary>
    public static void MergeCloud(IDictionary<string, CloudPref> kept, IReadOnlyDictionary<string, CloudPref> other)
    {
        if (other.GetValueOrDefault(Key).s is not { Length: > 0 } theirs) return;
        var ours = kept.TryGetValue(Key, out var told) ? told.s : "";
        var runs = $"{ours}|{theirs}".Split('|', StringSplitOptions.RemoveEmptyEntries).GroupBy(static line => line.Split(';')[0]);
        kept[Key] = CloudPref.Str(string.Join('|', runs.Select(static run => run.MaxBy(Elapsed)).Take(Most)));

        static int Elapsed(string line) => int.TryParse(line.Split(';')[^1], NumberStyles.None, CultureInfo.InvariantCulture, out var seconds) ? seconds : 0;
    }

    /// <returns>The wave from which on he has been there; 0 when this game knows nothing of the run.</returns>
    public static int Believe(ulong run, RunSaveKit kit)
    {
        var told = Of(run);
        (kit.kills, kit.headshots, kit.wavesCleared, kit.xpGained) = (Math.Min(kit.kills, told[1]), Math.Min(kit.headshots, told[2]), Math.Min(kit.wavesCleared, told[3]), Math.Min(kit.xpGained, told[4]));
        (kit.shots, kit.hits, kit.challenges, kit.elapsed) = (Math.Min(kit.shots, told[5]), Math.Min(kit.hits, told[6]), Math.Min(kit.challenges, told[7]), Math.Min(kit.elapsed, told[8]));
        return told[0];
    }

    /// <summary>What it has told of this run so far: the first wave, then the deeds. All 0 for none.</summary>
    private static int[] Of(ulong run)
    {
        var told = new int[Fields];
        if (Lines().FirstOrDefault(line => IsOf(line, run))?.Split(';') is { Length: Fields + 1 } parts)
            for (var i = 0; i < Fields; i++) told[i] = int.TryParse(parts[i + 1], NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
        return told;
    }

    private static IEnumerable<string> Lines() => Preferences.GetString(Key).Split('|', StringSplitOptions.RemoveEmptyEntries);

    private static IEnumerable<string> Others(ulong run) => Lines().Where(line => !IsOf(line, run));

    private static bool IsOf(string line, ulong run) => line.StartsWith(string.Create(CultureInfo.InvariantCulture, $"{run:X};"), StringComparison.Ordinal);
}
