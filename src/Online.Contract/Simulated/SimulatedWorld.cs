namespace Quellor.Contract;

/// <summary>
/// A small online service inside this process, for trying things out without any. It answers at once and by the same rules; how slow or broken the
/// way there is, is the business of whoever asks. Two copies of the game in one process meet in <see cref="Shared"/>.
/// </summary>
public sealed partial class SimulatedWorld
{
    private readonly OrderedDictionary<string, Room> _rooms = [];
    private readonly Dictionary<(string Player, string Key), CloudSave> _saves = [];
    private readonly Dictionary<string, Action<OnlineEvent>> _sockets = [];
    private readonly Dictionary<string, string> _joinCodes = [];
    private readonly Random _chance = new(1);

    public static SimulatedWorld Shared { get; private set; } = new();

    /// <summary>A new one, in which nothing has happened.</summary>
    public static SimulatedWorld Begin() => Shared = new SimulatedWorld();

    /// <summary>Where a player's events go; the newest place wins.</summary>
    public void Watch(string player, Action<OnlineEvent> tell) => _sockets[player] = tell;

    public CloudSave ReadSave(string player, string key) => _saves.GetValueOrDefault((player, key)) ?? new CloudSave(null, null);

    public Answer<string> WriteSave(string player, string key, string text, string? writeLock)
    {
        if (text.Length > CloudSave.Longest) return OnlineError.BadRequest;
        if (ReadSave(player, key).Lock != writeLock) return OnlineError.Conflict;
        var renewed = $"{_chance.Next():x8}";
        _saves[(player, key)] = new CloudSave(text, renewed);
        return renewed;
    }

    public void DeleteSave(string player, string key) => _saves.Remove((player, key));

    /// <summary>Good once.</summary>
    public string NewCode(string player)
    {
        var code = string.Concat(Enumerable.Range(0, PassportCode.Length).Select(_ => RoomRules.CodeLetters[_chance.Next(RoomRules.CodeLetters.Length)]));
        _joinCodes[code] = player;
        return code;
    }

    /// <returns>Whom it stands for; null when it isn't good.</returns>
    public string? UseCode(string code) => _joinCodes.Remove(code, out var player) ? player : null;

    public void Forget(string player)
    {
        foreach (var room in Mine(player)) Remove(player, room.Id, player);
        foreach (var place in _saves.Keys.Where(one => one.Player == player).ToArray()) _saves.Remove(place);
        _sockets.Remove(player);
    }

    private void Tell(string player, OnlineEvent news) => _sockets.GetValueOrDefault(player)?.Invoke(news);
}
