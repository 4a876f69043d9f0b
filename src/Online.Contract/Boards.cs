using System.Text.Json.Serialization;

namespace Quellor.Contract;

[JsonConverter(typeof(JsonStringEnumConverter<BoardSpan>))]
public enum BoardSpan { AllTime, Week, Today }

/// <summary><c>PUT boards/{id}</c>: counts when it is the player's best.</summary>
public sealed record NewScore(long Score);

/// <summary><c>GET boards/{id}?span=&amp;around=&amp;count=</c>.</summary>
/// <param name="Own">The player's own row; null when he has none.</param>
/// <param name="Total">About how many there are.</param>
public sealed record BoardPage(BoardRow[] Rows, BoardRow? Own, long Total);

public sealed record BoardRow(string Player, string Name, long Rank, long Score);

/// <summary><c>PUT achievements/{id}</c>: reached so far; the service keeps the most.</summary>
public sealed record AchievementSteps(int Steps);
