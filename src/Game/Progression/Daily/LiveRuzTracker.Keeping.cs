using System.Globalization;

namespace Quellor;

// Some deeds ask for a whole run, however often its host has left it.
public sealed partial class LiveRuzTracker : IRunSaveSection
{
    public string SaveKey => "deeds";

    public string? CaptureRunState() => Current() is { } run ? $"{run.downs};{run.kills};{run.gunKills};{run.sidearmKills};{(run.coop ? 1 : 0)}" : null;

    public void RestoreRunState(string text)
    {
        var kept = Array.ConvertAll(text.Split(';'), static part => int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0);
        if (Current() is not { } run || kept is not [var downs, var kills, var gunKills, var sidearmKills, .. var others]) return;
        (run.downs, run.kills) = (run.downs + downs, run.kills + kills);
        (run.gunKills, run.sidearmKills) = (run.gunKills + gunKills, run.sidearmKills + sidearmKills);
        // A friend was there for a while. An older save doesn't tell.
        run.coop |= others is [1];
    }
}
