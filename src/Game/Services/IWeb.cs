namespace Quellor;

/// <summary>What needs no account.</summary>
public interface IWeb
{
    /// <summary>The player has confirmed a service: from now on days are counted by its time, also while it is away.</summary>
    bool KeepsTime { get; }

    /// <summary>The service can be reached, and this is its time (UTC), which no player can set.</summary>
    Task<Answer<DateTime>> Check();

    /// <summary>The document that tells which versions of the game there are, as JSON.</summary>
    Task<Answer<string>> Versions();
}
