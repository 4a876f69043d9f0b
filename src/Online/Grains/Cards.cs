namespace Quellor.Service;

/// <summary>The rooms that anybody may find, by the "k" of their data. Nothing of it is kept: cards make themselves known again.</summary>
public interface ICards : IGrainWithStringKey
{
    Task Show(string code, [Immutable] Room card);

    Task Remove(string code);

    /// <summary>The oldest first, as strangers see them; one of each host, so that nobody fills the list alone.</summary>
    Task<Room[]> Find(string k, string? st);
}

internal sealed class Cards : AskedByName, ICards
{
    private const int Most = 100;

    private readonly Dictionary<string, Room> _byCode = [];
    private readonly LinkedList<string> _order = [];

    protected override bool IsNothing => _byCode.Count == 0;

    public static string KeyOf(Room room) => KeyOf(room.Data.GetValueOrDefault("k", ""));

    /// <summary>Players may name their cards with nothing at all; a grain must have a name.</summary>
    public static string KeyOf(string k) => $"cards/{k}";

    public Task Show(string code, Room card)
    {
        if (_byCode.TryAdd(code, card)) _order.AddLast(code);
        else _byCode[code] = card;
        return Task.CompletedTask;
    }

    public Task Remove(string code)
    {
        if (_byCode.Remove(code)) _order.Remove(code);
        return Task.CompletedTask;
    }

    public Task<Room[]> Find(string k, string? st) =>
        Task.FromResult(_order.Select(code => _byCode[code]).Where(card => RoomRules.IsFound(card, k, st)).DistinctBy(card => card.Host).Take(Most).Select(card => RoomRules.SeenBy(card, "")).ToArray());
}
