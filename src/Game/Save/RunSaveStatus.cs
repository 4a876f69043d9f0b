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

    /// <summary>The disk didn't let it be read just now. Nothing is known against the file.</summary>
    Unreadable,
}
