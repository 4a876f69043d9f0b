namespace Quellor;

// What the player hears before he leaves, and how he leaves after the wave that is under way.
public sealed partial class RunSaveRuntime
{
    /// <summary>Seconds in which one reads that the run is saved.</summary>
    private const float LeaveDelay = 1.5f;

    private static readonly Announcement<bool> LastWave = new(SendTo.Everyone, static isSaved =>
        CornerNotice.Show("LEAVING AFTER THIS WAVE", isSaved ? "The run is saved when the wave is cleared" : "The run ends with it", outdated: static () => !HudWave.Active));

    private static readonly Announcement<bool> Stays = new(SendTo.Everyone, static isRefused =>
        CornerNotice.Show("STAYING IN THE RUN", isRefused ? "It could not be saved, so the match goes on" : "", outdated: static () => false));

    private float _leaveAt = -1f;

    /// <summary>The match is left as soon as this wave is cleared and saved.</summary>
    public bool LeaveAfterWave { get; private set; }

    public bool CanLeaveAfterWave => !_isGuest && !_ended && !_failed && !_restoring && _map is not null && !_session.IsGameOver && !IsLastWave && WaveDirector.I.Live() is { Phase: WavePhase.Active };

    /// <summary>Behind it lies no other: the run is won or lost with it.</summary>
    private static bool IsLastWave => WaveDirector.I.Live() is { CurrentWave: ClimbTuning.FinalWave };

    /// <summary>False when it can't be.</summary>
    public bool ArmLeaveAfterWave()
    {
        if (!CanLeaveAfterWave) return false;
        LeaveAfterWave = true;
        LastWave.Send(!IsNeverSaved);
        return true;
    }

    /// <summary>The player has thought better of it.</summary>
    public void StayAfterWave()
    {
        if (!LeaveAfterWave) return;
        (LeaveAfterWave, _leaveAt) = (false, -1f);
        Stays.Send(false);
    }

    /// <summary>The wave at which this run goes on another day; 0 when it doesn't, or for one player alone.</summary>
    internal int ResumesAt => !_ended && !IsNeverSaved && _held is { } held ? RunSaveRules.ResumeWave(held.wavesCleared) : 0;

    internal void OnLeaving()
    {
        if (_session.IsGameOver) End();
        else if (_isGuest) PushKit();
        else Save(Why.Leave);
    }

    internal (string Words, bool LosesNothing) Quitting(string usual)
    {
        var cleared = WaveDirector.I.Live()?.WavesCleared ?? 0;
        if (!CanSave) return (usual, false);
        // A refused save leaves the one before it. On a full disk that may be waves ago.
        if (BetweenWaves) Save(Why.Leave);
        if (_held is { wavesCleared: var kept })
            return BetweenWaves ? (RunSaveRules.SavedText(kept), kept == cleared) : ($"{RunSaveRules.SavedText(kept)}{(_hasFile ? "\nUSES YOUR SAFE RESUME" : "")}", false);
        return (!BetweenWaves && _pass.passes < 1 && !IsLastWave ? RunSaveRules.NoSafeResumeQuitText : usual, false);
    }

    private void WaveEndSaved(bool saved)
    {
        if (saved) CornerNotice.Show("RUN SAVED", $"WAVE {WaveDirector.I!.WavesCleared} CLEARED");
        if (!LeaveAfterWave) return;
        if (saved || IsNeverSaved)
        {
            _leaveAt = Clock.UnscaledTime + LeaveDelay;
            return;
        }

        LeaveAfterWave = false;
        Stays.Send(true);
    }

    private void TickLeaving()
    {
        if (_leaveAt < 0f || Clock.UnscaledTime < _leaveAt) return;
        _leaveAt = -1f;
        _session.Leave();
    }

    private static void Tell(string title, string line, Func<bool>? outdated = null) => SideNotice.Show(title, line, HudIcons.Squad, outdated: outdated);
}
