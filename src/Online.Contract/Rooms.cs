namespace Quellor.Contract;

/// <summary>Where players meet: a co-op lobby, or the card by which a player is found.</summary>
/// <param name="Id">Lower case and unlike any other, ever.</param>
/// <param name="Code">What friends type; null for who isn't in it.</param>
/// <param name="Host">The player who may change it. When he leaves, the next one is.</param>
/// <param name="Data">What anybody who finds it may read.</param>
/// <param name="Inside">What only its members may read, or one of them: see <see cref="RoomRules.OnlyFor"/>. Null for others.</param>
/// <param name="Change">Rises with each change, so whoever hears of two knows the later.</param>
public sealed record Room(
    string Id, string? Code, string Host, int Most, bool Private, bool Locked, Member[] Members, Dictionary<string, string> Data, Dictionary<string, string>? Inside, long Change);

/// <param name="Data">What he says of himself, for other members; null for who isn't in the room.</param>
public sealed record Member(string Player, Dictionary<string, string>? Data);

/// <summary><c>POST rooms</c>.</summary>
/// <param name="Private">Only its code or id leads there.</param>
public sealed record NewRoom(int Most, bool Private, Dictionary<string, string> Data, Dictionary<string, string>? Inside = null);

/// <summary><c>POST rooms/join</c>, by one of both. Who is in already is simply told the room.</summary>
public sealed record JoinRoom(string? Code, string? Id, Dictionary<string, string>? Own = null);

/// <summary>
/// <c>PATCH rooms/{id}</c>: only what is named changes. Members may change their <paramref name="Own"/>, the host everything. A change of nothing
/// keeps a card alive.
/// </summary>
public sealed record RoomChange(Dictionary<string, string>? Data = null, Dictionary<string, string>? Inside = null, Dictionary<string, string>? Own = null, bool? Locked = null);

/// <summary>
/// <c>GET events</c>: one message of the socket, with one member set. Rooms come whole, as they are now; whatever came about while no socket was
/// open is lost, so rooms and friends are read anew after each connection.
/// </summary>
/// <param name="Gone">The room that is no more, or that the player is no longer in.</param>
/// <param name="Friends">His friends, their presence or their requests have changed.</param>
public sealed record OnlineEvent(Room? Room = null, string? Gone = null, bool Friends = false, FriendMessage? Message = null, RelayPartner? Partner = null);
