using System.Globalization;

namespace Quellor;

// Some deeds ask for a whole run, however often its host has left it, or a guest has dropped out.
public sealed partial class LiveRuzTracker : IRunSaveSection
{
    /// <summary>Runs that a guest may come back to, the last one first, and his deeds in each. Every friend keeps his own.</summary>
    private const string GuestKey = "quellor.coop.rundeeds";

    private const int MostGuestRuns = 20;

    public string SaveKey => "deeds";

    public string? CaptureRunState() => Current() is { } run ? Deeds(run, run.downs) : null;

    public void RestoreRunState(string text)
    {
        if (Current() is not { } run || Read(text) is not [var downs, var kills, var gunKills, var sidearmKills, .. var others]) return;
        (run.downs, run.downsBeforeWave, run.kills) = (run.downs + downs, run.downsBeforeWave + downs, run.kills + kills);
        (run.gunKills, run.sidearmKills) = (run.gunKills + gunKills, run.sidearmKills + sidearmKills);
        // A friend was there for a while. An older save doesn't tell.
        run.coop |= others is [1];
    }

    private static string Deeds(Run run, int downs) => $"{downs};{run.kills};{run.gunKills};{run.sidearmKills};{(run.coop ? 1 : 0)}";

    private static int[] Read(string text) => Array.ConvertAll(text.Split(';'), static part => int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0);

    /// <summary>Whoever is down when he goes is so again when he is back, and falls only once.</summary>
    private void KeepGuestsDeeds()
    {
        if (_run is not { guestOf: not 0 } run) return;
        var downs = run.wasDown ? run.downs - 1 : run.downs;
        var now = $"{run.guestOf:X}|{Deeds(run, downs)}|{run.wave};{run.waveKills};{downs - run.downsBeforeWave}";
        var others = GuestRuns().Where(kept => !IsOf(kept, run));
        Preferences.Set(GuestKey, string.Join(',', run.Tracker.Finished ? others : others.Prepend(now).Take(MostGuestRuns)));
    }

    private void GoOnAsGuest(Run run)
    {
        if (run.guestOf == 0 || GuestRuns().FirstOrDefault(kept => IsOf(kept, run))?.Split('|') is not [_, var deeds, .. var rest]) return;
        RestoreRunState(deeds);
        // He may be back in the same wave. What he did in it before counts for it, too.
        if (rest is [var inWave] && Read(inWave) is [var wave, var kills, var downs] && wave == run.wave)
            (run.waveKills, run.downsBeforeWave) = (run.waveKills + kills, run.downsBeforeWave - downs);
    }

    private static string[] GuestRuns() => Preferences.GetString(GuestKey).Split(',', StringSplitOptions.RemoveEmptyEntries);

    private static bool IsOf(string kept, Run run) => kept.StartsWith($"{run.guestOf:X}|", StringComparison.Ordinal);
}
