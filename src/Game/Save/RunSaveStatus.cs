namespace Quellor;

/// <summary>What became of reading a saved run.</summary>
public enum RunSaveStatus
{
    Ok,
    Missing,
    TooShort,
    BadMagic,
    LengthMismatch,
    BadChecksum,
    Malformed,
    NewerFormat,
    IncompatibleGame,
    UnknownMap,

    /// <summary>All maps were begun anew since, on another machine. On this one the player's runs went at once.</summary>
    EarlierBadge,

    /// <summary>The disk didn't let it be read just now. Nothing is known against the file.</summary>
    Unreadable,
}
