namespace Quellor;

/// <summary>The player's identity across machines, boards of the best, and achievements.</summary>
public interface IGamesService
{
    /// <summary>This machine has such a service at all.</summary>
    bool IsAvailable { get; }

    /// <summary>Null while nobody is signed in to it.</summary>
    GamesPlayer? Player { get; }

    /// <param name="ask">The player asked for it, and may be asked in turn; otherwise it succeeds silently or not at all.</param>
    Task<Answer<GamesPlayer>> SignIn(bool ask);

    /// <summary>A one-time code, with which <see cref="IAccounts"/> knows the player again.</summary>
    Task<Answer<string>> AccountCode();

    /// <param name="age">Since it was reached.</param>
    Task<Answer<Done>> Send(string board, long score, TimeSpan age = default);

    /// <summary>From the top, or with the player in the middle.</summary>
    Task<Answer<BoardPage>> Read(string board, BoardSpan span, bool around, int count);

    /// <param name="steps">Reached so far. One suffices for what is reached or not.</param>
    Task<Answer<Done>> Achieve(string achievement, int steps = 1);
}

public sealed record GamesPlayer(string Id, string Name);
