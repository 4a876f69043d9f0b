namespace Quellor;

/// <summary>Texts that the service keeps for the signed-in player, each under a key.</summary>
public interface ICloudSaves
{
    /// <summary>The player has chosen a service that may keep things for him.</summary>
    bool IsAvailable { get; }

    /// <summary>Without a text when nothing is kept there.</summary>
    Task<Answer<CloudSave>> Read(string key);

    /// <summary>Answers with the new lock. <see cref="OnlineError.Conflict"/>: another machine has written since that lock was read.</summary>
    /// <param name="writeLock">That of the save as it was read; null when there was none.</param>
    Task<Answer<string>> Write(string key, string text, string? writeLock);

    Task<Answer<Done>> Delete(string key);
}
