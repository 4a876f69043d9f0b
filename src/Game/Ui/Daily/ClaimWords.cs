using System.Globalization;

namespace Quellor;

/// <summary>What a claim has brought, in one line. At the last level nobody has a use for tokens, so they are neither promised nor told.</summary>
public static class ClaimWords
{
    private const string Between = "  ·  ";

    /// <param name="xp">As it was paid; 0 when nothing is left to earn.</param>
    public static string Of(int xp, int tokens, string? title = "", string? banner = "")
    {
        var words = new List<string>(5);
        if (xp > 0) words.Add(string.Create(CultureInfo.InvariantCulture, $"+{xp:N0} XP"));
        if (tokens > 0 && !Profile.AtMaxLevel) words.Add(Tokens(tokens));
        if (!string.IsNullOrEmpty(title)) words.Add($"TITLE {title}");
        if (Achievements.TryBanner(banner, out var won)) words.Add($"{won.name.ToUpperInvariant()} BANNER");
        if (words.Count == 0) words.Add("MAX LEVEL");
        if (LiveRuz.TakePromotion() is > 0 and var rank) words.Add($"PROMOTED TO {Profile.RankTitleUpper(rank)}");
        return string.Join(Between, words);
    }

    /// <summary>For things that will be paid.</summary>
    public static string Reward(int xp, int tokens, string title = "", string banner = "")
    {
        var words = new List<string>(4);
        if (xp > 0) words.Add(string.Create(CultureInfo.InvariantCulture, $"+{xp:N0} XP"));
        if (tokens > 0 && !Profile.AtMaxLevel) words.Add(Tokens(tokens));
        if (title.Length > 0) words.Add("TITLE");
        if (banner.Length > 0) words.Add("BANNER");
        return string.Join(Between, words);
    }

    private static string Tokens(int count) => $"+{count} XP {(count == 1 ? "TOKEN" : "TOKENS")}";
}
