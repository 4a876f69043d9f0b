namespace Quellor.Service;

public partial interface IPlayer
{
    Task<Outcome<Account>> Carry(string passport);

    /// <summary>Remembers that he has something there, so that it can be deleted with him. False when he has too much.</summary>
    Task<bool> Keep(string save);

    /// <returns>Boards of long ago, where he needs no place any more.</returns>
    Task<string[]> StandOn(string[] boards);

    /// <summary>He takes part in invitations from now on. False when there is no such player.</summary>
    Task<bool> Invited();

    Task<Outcome<bool>> Achieve(string achievement, int steps);

    /// <summary>Null when there is no such player.</summary>
    Task<Belongings?> Belongings();
}

public sealed partial class PlayerState
{
    public HashSet<string> Saves { get; set; } = [];
    public HashSet<string> Boards { get; set; } = [];
    public bool Invites { get; set; }
    public Dictionary<string, int> Achievements { get; set; } = [];
}

/// <summary>Everything elsewhere that names a player.</summary>
[GenerateSerializer, Immutable]
public sealed record Belongings(
    [property: Id(0)] string Name, [property: Id(1)] string Passport, [property: Id(2)] string[] Rooms, [property: Id(3)] string[] Known,
    [property: Id(4)] string[] Saves, [property: Id(5)] string[] Boards, [property: Id(6)] bool Invites);

internal sealed partial class Player
{
    private const int MostSaves = 2, MostBoards = 100;

    public async Task<Outcome<Account>> Carry(string passport)
    {
        if (!kept.RecordExists) return OnlineError.SignedOut;
        State.Passport = passport;
        await kept.WriteStateAsync();
        return new Account(Id, State.Name, State.Passport);
    }

    public async Task<bool> Keep(string save)
    {
        if (!kept.RecordExists || !State.Saves.Contains(save) && State.Saves.Count >= MostSaves) return false;
        if (State.Saves.Add(save)) await kept.WriteStateAsync();
        return true;
    }

    /// <summary>Boards of past days matter to nobody and are forgotten first.</summary>
    public async Task<string[]> StandOn(string[] boards)
    {
        var before = State.Boards.Count;
        State.Boards.UnionWith(boards);
        if (State.Boards.Count == before) return [];
        var passing = State.Boards.Where(board => !board.EndsWith("/AllTime", StringComparison.Ordinal)).OrderBy(DayOf, StringComparer.Ordinal);
        var gone = passing.Take(State.Boards.Count - MostBoards).ToArray();
        State.Boards.ExceptWith(gone);
        await kept.WriteStateAsync();
        return gone;

        static string DayOf(string board) => board[(board.LastIndexOf('/') + 1)..];
    }

    public async Task<bool> Invited()
    {
        if (!kept.RecordExists) return false;
        if (State.Invites) return true;
        State.Invites = true;
        await kept.WriteStateAsync();
        return true;
    }

    public async Task<Outcome<bool>> Achieve(string achievement, int steps)
    {
        if (!kept.RecordExists) return OnlineError.SignedOut;
        if (State.Achievements.GetValueOrDefault(achievement) >= steps) return true;
        State.Achievements[achievement] = steps;
        await kept.WriteStateAsync();
        return true;
    }

    public Task<Belongings?> Belongings() => Task.FromResult(!kept.RecordExists ? null : new Belongings(
        State.Name, State.Passport, [.. State.Rooms], [.. State.Friends.Union(State.Requests).Union(State.Asked)], [.. State.Saves], [.. State.Boards], State.Invites));
}
