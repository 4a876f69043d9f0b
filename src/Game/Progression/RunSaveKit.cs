namespace Quellor;

/// <summary>What a player carries from one wave into the next, as a saved run keeps it.</summary>
public sealed class RunSaveKit
{
    public int frags, flashbangs, claymores, c4;

    /// <summary>A <see cref="SupportKind"/>; -1 for an empty slot.</summary>
    public int supportSlot = -1;
}

/// <summary>What the host knows of a player when a run is saved.</summary>
public sealed class RunSavePlayer
{
    public bool selfRevive;

    /// <summary>Left standing about.</summary>
    public int placedClaymores, liveC4;
}
