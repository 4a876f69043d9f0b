namespace Quellor;

/// <summary>Rules of the boost. Matches pay four times their experience at any time, and five times while a token runs.</summary>
public static class XpBoostState
{
    public const int UsualMultiplier = 4, StackedMultiplier = 5;

    /// <summary>Of play. Free ones are shorter on phones.</summary>
    public const float TokenSeconds = 1800f, PhoneFreeTokenSeconds = 900f;

    public const int MaxTokens = 99, MaxGiftTokens = 240;

    /// <summary>The rank from which each day brings free ones.</summary>
    public const int FreeTokensFromRank = 30;

    private const float LongestStep = 3600f;

    /// <summary>A day's free tokens, and how many of them are kept at most.</summary>
    private static (int PerDay, int Kept) Free => Device.IsMobile ? (1, 3) : (2, 6);

    public static float FreeTokenSeconds => Device.IsMobile ? PhoneFreeTokenSeconds : TokenSeconds;

    public static int Tokens(XpBoostSave save) => save.freeTokens + save.giftTokens + save.paidTokens;

    public static bool HasTime(XpBoostSave save) => save.tokenSecondsLeft > 0f || Tokens(save) > 0;

    public static float NextTokenSeconds(XpBoostSave save) => save.freeTokens > 0 ? FreeTokenSeconds : Tokens(save) > 0 ? TokenSeconds : 0f;

    /// <summary>Of all that wait: on phones, gifts last longer than free ones.</summary>
    public static float SavedSeconds(XpBoostSave save) => save.freeTokens * FreeTokenSeconds + (save.giftTokens + save.paidTokens) * TokenSeconds;

    /// <summary>Some time of a match went by. One token is used at a time, and the next one waits until the player wants it.</summary>
    /// <returns>True when a token began or ended.</returns>
    public static bool Tick(XpBoostSave save, float seconds)
    {
        if (!save.useTokens || !float.IsFinite(seconds) || seconds <= 0f) return false;
        var begins = save.tokenSecondsLeft <= 0f;
        if (begins)
        {
            save.tokenSecondsLeft = NextTokenSeconds(save);
            if (save.freeTokens > 0) save.freeTokens--;
            else if (save.giftTokens > 0) save.giftTokens--;
            else if (save.paidTokens > 0) save.paidTokens--;
        }

        save.tokenSecondsLeft = Math.Max(0f, save.tokenSecondsLeft - Math.Min(seconds, LongestStep));
        save.useTokens = save.tokenSecondsLeft > 0f;
        return begins || !save.useTokens;
    }

    /// <summary>A day's free tokens. While the service that keeps the time is away they are held, and they come when it is back.</summary>
    /// <returns>True when anything changed.</returns>
    public static bool GrantDaily(XpBoostSave save, int date, bool canPay, int rank)
    {
        var ((perDay, kept), changed) = (Free, save.dates.Note(date));
        if (canPay && save.heldFreeTokens > 0 && !save.dates.Owes(date))
        {
            save.freeTokens += Math.Clamp(kept - save.freeTokens, 0, save.heldFreeTokens);
            save.heldFreeTokens = 0;
            changed = true;
        }

        if (rank < FreeTokensFromRank || !save.dates.Take(date)) return changed;
        var granted = Math.Clamp(kept - save.freeTokens - save.heldFreeTokens, 0, perDay);
        if (canPay) save.freeTokens += granted;
        else save.heldFreeTokens += granted;
        return true;
    }

    /// <summary>15 MIN, 1 H 30 MIN, 1 D 1 H.</summary>
    public static string Duration(double seconds)
    {
        var time = TimeSpan.FromSeconds(Math.Clamp(seconds, 0, 1e9));
        return time.TotalMinutes < 1 ? "LESS THAN 1 MIN"
            : time.Days > 0 ? $"{time.Days} D {time.Hours} H"
            : time.Hours < 1 ? $"{time.Minutes} MIN"
            : time.Minutes < 1 ? $"{time.Hours} H" : $"{time.Hours} H {time.Minutes} MIN";
    }
}
