namespace Quellor.Service;

/// <summary>The best of one board and span, such as "auto/AllTime", or "auto/Week/2026-12-21": a new week has a new board.</summary>
public interface IBoard : IGrainWithStringKey
{
    Task Put(string player, long score);

    /// <summary>Without names: players change them.</summary>
    Task<BoardPage> Read(string player, bool around, int count);

    Task Forget(string player);
}

public sealed class BoardState
{
    /// <summary>The best first; of two alike the earlier.</summary>
    public List<BoardEntry> Best { get; set; } = [];
}

public sealed record BoardEntry(string Player, long Score, long At);

[Reentrant]
internal sealed class Board([PersistentState("board")] IPersistentState<BoardState> kept, ServiceClock clock) : Grain, IBoard
{
    private const int Most = 10_000;

    private Task _writing = Task.CompletedTask;
    private Task? _next;

    private List<BoardEntry> Best => kept.State.Best;

    public async Task Put(string player, long score)
    {
        var old = Best.FindIndex(entry => entry.Player == player);
        if (old >= 0 && Best[old].Score >= score) return;
        if (old >= 0) Best.RemoveAt(old);
        var entry = new BoardEntry(player, score, clock.GetUtcNow().ToUnixTimeMilliseconds());
        var place = Best.FindIndex(each => each.Score < entry.Score || each.Score == entry.Score && each.At > entry.At);
        // Games tell of their bests at each start, also of those that are too small for a place.
        if (place < 0 && Best.Count >= Most) return;
        Best.Insert(place < 0 ? Best.Count : place, entry);
        if (Best.Count > Most) Best.RemoveAt(Most);
        await Write();
    }

    public Task<BoardPage> Read(string player, bool around, int count)
    {
        var own = Best.FindIndex(entry => entry.Player == player);
        var first = around && own >= 0 ? Math.Clamp(own - count / 2, 0, Math.Max(0, Best.Count - count)) : 0;
        return Task.FromResult(new BoardPage([.. Enumerable.Range(first, Math.Min(count, Best.Count - first)).Select(Row)], own < 0 ? null : Row(own), Best.Count));
    }

    public Task Forget(string player) => Best.RemoveAll(entry => entry.Player == player) > 0 ? Write() : Task.CompletedTask;

    /// <summary>Whoever has as many is as good.</summary>
    private BoardRow Row(int index)
    {
        var first = index;
        while (first > 0 && Best[first - 1].Score == Best[index].Score) first--;
        return new BoardRow(Best[index].Player, "", first + 1, Best[index].Score);
    }

    /// <summary>A board is written whole, so what arrives during one write shares the next, which begins after it.</summary>
    private Task Write()
    {
        // Between the end of one and the beginning of the next, somebody may come who must not begin a third.
        if (_next is null && _writing.IsCompleted) return _writing = kept.WriteStateAsync();
        return _next ??= After(_writing);

        async Task After(Task before)
        {
            await before.ContinueWith(static _ => { }, TaskScheduler.Current);
            _next = null;
            await (_writing = kept.WriteStateAsync());
        }
    }
}
