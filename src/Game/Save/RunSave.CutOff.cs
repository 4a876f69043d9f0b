using System.Globalization;

namespace Quellor;

// A run without a safe resume is over when the game stops in the middle of a wave. Whoever comes back learns what became of it.
public static partial class RunSave
{
    private const string KeyCutOff = "quellor.runsave.cutoff", CutOffTitle = "SAVED RUN ENDED";

    /// <summary>If nothing more is heard of this run, the game stopped in this wave.</summary>
    internal static void WouldBeCutOff(string mapId, int wave)
    {
        Preferences.Set(KeyCutOff, string.Create(CultureInfo.InvariantCulture, $"{mapId};{wave}"));
        Preferences.Flush();
    }

    /// <summary>It was saved again, has ended as runs do, or the player left knowing that it would.</summary>
    internal static void IsNotCutOff() => Preferences.Forget(KeyCutOff);

    private static void TellOfCutOff()
    {
        if (RunSaveRuntime.I.Exists() || Preferences.GetString(KeyCutOff).Split(';') is not [var mapId, var wave]) return;
        IsNotCutOff();
        // It stopped just before the run was taken away.
        if (Peek(mapId) is not null) return;
        var map = MapCatalog.Get(mapId)?.displayName.ToUpperInvariant() ?? mapId;
        Notices.Enqueue((CutOffTitle, $"{map}  ·  WAVE {wave}\nTHE RUN STOPPED MID-WAVE TWICE WITHIN TEN WAVES{(Preferences.IsWhole ? $"\n{RunSaveRules.ProgressIsSafe}" : "")}"));
    }
}
