using System.Globalization;

namespace Quellor;

// Where the run stands on its way to wave 100, and how a saved one goes on.
public sealed partial class WaveDirector
{
    private static readonly RemoteCall<WaveDirector, int> WaveMilestone = new(SendTo.Everyone, static (_, wave) => WaveMilestoneReached!.Raise(wave));

    private int _milestoneMask;
    private bool _anyWaveBegan;

    /// <summary>Frames are so short that hours of them can't be added up in a float.</summary>
    private double _runSeconds;

    /// <summary>The waves 30, 40 ... 90, each once a run, on every peer.</summary>
    public static Signal<int> WaveMilestoneReached { get; } = new();

    /// <summary>Host: how long the run has lasted, breaks included.</summary>
    public float RunSeconds => (float)_runSeconds;

    /// <summary>How easy the last waves were, for a saved run.</summary>
    public float RunSavePace
    {
        get => _paceBias;
        set
        {
            if (IsSpawned && IsServer && float.IsFinite(value)) _paceBias = Math.Clamp(value, -1f, 1f);
        }
    }

    private void NoteMilestone()
    {
        _anyWaveBegan = true;
        if (ClimbTuning.MilestoneIndex(CurrentWave) is not (>= 0 and var index) || (_milestoneMask & (1 << index)) != 0) return;
        _milestoneMask |= 1 << index;
        WaveMilestone.Send(this, CurrentWave);
        Decide(string.Create(CultureInfo.InvariantCulture, $"Milestone wave {CurrentWave} reached"));
    }

    public ClimbState Capture() => new()
    {
        version = ClimbState.CurrentVersion, wave = Math.Clamp(CurrentWave, 1, ClimbTuning.FinalWave), wavesCleared = WavesCleared, milestoneMask = _milestoneMask, runSeconds = RunSeconds,
    };

    /// <summary>Host: goes on where a saved run stood. The way out is called anew. False for a state that can't be.</summary>
    public bool Restore(ClimbState state)
    {
        if (!IsSpawned || !IsServer || !state.IsValid) return false;
        _milestoneMask = state.milestoneMask;
        _runSeconds = float.IsFinite(state.runSeconds) ? Math.Max(0f, state.runSeconds) : 0f;
        if (!Extracted)
        {
            (_runEnded, _extractLeft, _extractCalledFor, _extractBeatLeft) = (false, 0f, 0f, 0f);
            (_extractSeconds.Value, _extractRunSeconds.Value) = (0, 0f);
            if (!_anyWaveBegan) SetExtraction(ExtractPhase.None);
        }

        if (!_anyWaveBegan)
        {
            startWave = state.ResumeWave;
            if (Phase == WavePhase.Intermission && startWave != CurrentWave) BeginIntermission(startWave, FirstBreak());
        }

        Decide(string.Create(CultureInfo.InvariantCulture, $"Climb restored: resume wave {state.ResumeWave}, clock {RunSeconds:0}s, milestones {_milestoneMask}, wave set {!_anyWaveBegan}"));
        return true;
    }

    /// <summary>A run that goes on begins with a whole break, not with the short one of a new run.</summary>
    public void RunSaveExtendBreak()
    {
        if (!IsSpawned || !IsServer || Phase != WavePhase.Intermission) return;
        var before = (_breakDesktopLen, _breakTouchLen, _breakMayGrow);
        var whole = IntermissionBefore(Math.Max(CurrentWave, 1), CurrentWave > 1 && IsBossBreak(WaveDefinitions.Get(CurrentWave - 1)));
        if (whole <= _intermissionLeft)
        {
            (_breakDesktopLen, _breakTouchLen, _breakMayGrow) = before;
            return;
        }

        _intermissionLeft = whole;
        _intermissionSeconds.Value = (int)MathF.Ceiling(whole);
    }
}
