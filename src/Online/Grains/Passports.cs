namespace Quellor.Service;

/// <summary>An identity that outlives a machine, and the player whom it stands for.</summary>
public interface IPassport : IGrainWithStringKey
{
    Task Create(string secretHash);

    Task<bool> Knows(string secretHash);

    Task<string?> Player();

    /// <summary>False when it stands for somebody else.</summary>
    Task<bool> Link(string player);

    Task Delete();
}

/// <summary>Eight characters that are good for one machine, for ten minutes.</summary>
public interface IPassportCode : IGrainWithStringKey
{
    Task<bool> Issue(string passport);

    /// <param name="by">Whoever has used it may do so again: the answer may not have reached him. Empty for somebody who couldn't be told from others.</param>
    Task<string?> Use(string by);
}

public sealed class PassportState
{
    public string SecretHash { get; set; } = "";
    public string Player { get; set; } = "";
}

internal sealed class PassportGrain([PersistentState("passport")] IPersistentState<PassportState> kept) : Grain, IPassport
{
    public Task Create(string secretHash)
    {
        kept.State.SecretHash = secretHash;
        return kept.WriteStateAsync();
    }

    public Task<bool> Knows(string secretHash) => Task.FromResult(kept.RecordExists && kept.State.SecretHash == secretHash);

    public Task<string?> Player() => Task.FromResult(kept.State.Player is { Length: > 0 } player ? player : null);

    public async Task<bool> Link(string player)
    {
        if (kept.State.Player.Length > 0) return kept.State.Player == player;
        kept.State.Player = player;
        await kept.WriteStateAsync();
        return true;
    }

    public Task Delete() => kept.RecordExists ? kept.ClearStateAsync() : Task.CompletedTask;
}

internal sealed class PassportCodeGrain(ServiceClock clock) : Grain, IPassportCode
{
    private static readonly TimeSpan Life = TimeSpan.FromMinutes(10);

    private string? _passport, _usedBy;
    private DateTimeOffset _until;

    public Task<bool> Issue(string passport)
    {
        if (_passport is not null && clock.GetUtcNow() < _until) return Task.FromResult(false);
        (_passport, _usedBy, _until) = (passport, null, clock.GetUtcNow() + Life);
        DelayDeactivation(Life);
        return Task.FromResult(true);
    }

    public Task<string?> Use(string by)
    {
        if (clock.GetUtcNow() >= _until) _passport = null;
        if (_passport is null) DeactivateOnIdle();
        if (_usedBy is not null && (by.Length == 0 || by != _usedBy)) return Task.FromResult<string?>(null);
        _usedBy = by;
        return Task.FromResult(_passport);
    }
}
