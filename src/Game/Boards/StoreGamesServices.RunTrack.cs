namespace Quellor;

// Which board a run belongs to is decided while it is played.
public sealed partial class StoreGamesServices
{
    private RunTrack? _run;

    /// <summary>What has ever been true of one match. It goes with a saved run.</summary>
    internal sealed class RunTrack(GameSession match) : IRunSaveSection
    {
        public GameSession Match { get; } = match;

        public bool Coop { get; set; }

        /// <summary>The gun has fired by itself, or may have in a part that nobody watched.</summary>
        public bool Auto { get; set; } = RunSave.IsResume;

        public string SaveKey => "gamesrun";

        public string CaptureRunState() => $"a{(Auto ? 1 : 0)}c{(Coop ? 1 : 0)}";

        public void RestoreRunState(string text) => (Auto, Coop) = (text.Contains("a1", StringComparison.Ordinal), Coop || text.Contains("c1", StringComparison.Ordinal));
    }

    private void TrackRun(GameSession match)
    {
        if (!ReferenceEquals(_run?.Match, match))
        {
            StopTracking();
            RunSave.Register(_run = new RunTrack(match));
        }

        _run.Coop |= Net.IsClientOnly || Net.HasRemotePeers || MatchConfig.mode == MatchMode.Coop;
        // What is only tried out in the settings fires no shot.
        _run.Auto |= !match.IsPaused && PlayerCombat.Local.Live() is { } player && AutoFire.AutoAiming(player.input);
    }

    /// <summary>Or everything that was in the match would stay in memory with it.</summary>
    private void StopTracking()
    {
        if (_run is not null) RunSave.Unregister(_run);
        _run = null;
    }
}
