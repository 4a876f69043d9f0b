namespace Quellor;

/// <summary>How much a squad may have standing about. Whoever plays alone has only the limit of one player.</summary>
public static class TeamGearRules
{
    public const int TeamSentries = 2, TeamClaymores = 4;

    /// <param name="limit">For the whole squad. At the limit, a player who has one may still replace it.</param>
    public static bool MayPlace(int players, int teamPlaced, int ownPlaced, int limit) => players < 2 || teamPlaced < limit || ownPlaced > 0;

    /// <summary>The new one takes the place of one of the player's own.</summary>
    public static bool ReplacesOwn(int players, int teamPlaced, int ownPlaced, int limit) => players > 1 && ownPlaced > 0 && teamPlaced >= limit;

    /// <summary>Below what the shop says of them, once there is a squad.</summary>
    public static string LimitNote(int players, bool sentry) => players < 2 ? "" : $"\n{LimitToast(sentry)}";

    public static string LimitToast(bool sentry) => sentry ? $"Team limit: {TeamSentries} sentries placed" : $"Team limit: {TeamClaymores} claymores placed";
}
