namespace Quellor;

/// <summary>Where the match stands. Players may vote ready in <see cref="Intermission"/> and <see cref="WaveComplete"/>.</summary>
public enum WavePhase : byte
{
    /// <summary>The scene is up, no break has begun.</summary>
    Waiting,

    /// <summary>A break; the countdown runs.</summary>
    Intermission,

    Active,

    /// <summary>Cleared; a short pause before the next break.</summary>
    WaveComplete,

    /// <summary>The run is over.</summary>
    Halted,
}

/// <summary>How far the way out has come.</summary>
public enum ExtractPhase : byte { None, Called, Hold, Board, Extracted }
