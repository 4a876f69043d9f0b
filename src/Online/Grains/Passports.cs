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

/// <summary>Eight characters that are good once, for ten minutes.</summary>
public interface IPassportCode : IGrainWithStringKey
{
    Task<bool> Issue(string passport);

    Task<string?> Use();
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

    private string? _passport;
    private DateTimeOffset _until;

    public Task<bool> Issue(string passport)
    {
        if (_passport is not null && clock.GetUtcNow() < _until) return Task.FromResult(false);
        (_passport, _until) = (passport, clock.GetUtcNow() + Life);
        DelayDeactivation(Life);
        return Task.FromResult(true);
    }

    public Task<string?> Use()
    {
        var good = clock.GetUtcNow() < _until ? _passport : null;
        _passport = null;
        if (good is null) DeactivateOnIdle();
        return Task.FromResult(good);
    }
}
