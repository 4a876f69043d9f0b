namespace Quellor.Service;

/// <summary>The rooms that anybody may find, by the "k" of their data. Nothing of it is kept: cards make themselves known again.</summary>
public interface ICards : IGrainWithStringKey
{
    Task Show(string code, [Immutable] Room card);

    Task Remove(string code);

    /// <summary>
    /// The oldest first, as strangers see them; one of each host, so that nobody fills the list alone. Of several machines, it is that of the one on which he did
    /// something last: on the others nobody would answer.
    /// </summary>
    Task<Room[]> Find(string k, string? st);
}

internal sealed class Cards(ServiceClock clock) : AskedByName, ICards
{
    /// <summary>Without a sign of life from its host. Rooms of a machine that has failed can't take theirs down.</summary>
    public static readonly TimeSpan Life = TimeSpan.FromSeconds(60);

    private const int Most = 100;

    /// <summary>With its last sign of life, and the number of its last news: the highest is the latest of all.</summary>
    private readonly Dictionary<string, (Room Card, TimeSpan At, long News)> _byCode = [];
    private readonly LinkedList<string> _order = [];
    private long _news;

    protected override bool IsNothing => _byCode.Count == 0;

    public static string KeyOf(Room room) => KeyOf(room.Data.GetValueOrDefault("k", ""));

    /// <summary>Players may name their cards with nothing at all; a grain must have a name.</summary>
    public static string KeyOf(string k) => $"cards/{k}";

    public Task Show(string code, Room card)
    {
        var isKnown = _byCode.TryGetValue(code, out var before);
        if (!isKnown) _order.AddLast(code);
        _byCode[code] = (card, clock.Running, isKnown && before.Card.Data.SequenceEqual(card.Data) ? before.News : ++_news);
        return Task.CompletedTask;
    }

    public Task Remove(string code)
    {
        if (_byCode.Remove(code)) _order.Remove(code);
        return Task.CompletedTask;
    }

    public Task<Room[]> Find(string k, string? st) =>
        Task.FromResult(_order.Select(code => _byCode[code]).Where(one => clock.Running - one.At <= Life && RoomRules.IsFound(one.Card, k, st)).GroupBy(static one => one.Card.Host)
            .Take(Most).Select(static his => RoomRules.SeenBy(his.MaxBy(static one => one.News).Card, "")).ToArray());
}
