namespace Quellor;

/// <summary>Tokens that make the boost stronger for a while, as they are stored.</summary>
public sealed class XpBoostSave
{
    /// <summary>Earned, given by others, and paid for. They are used in this order.</summary>
    public int freeTokens, giftTokens, paidTokens;

    /// <summary>Of the token that runs.</summary>
    public float tokenSecondsLeft;

    /// <summary>The player wants them to count.</summary>
    public bool useTokens;

    /// <summary>Earned while the service that keeps the time was away.</summary>
    public int heldFreeTokens;

    /// <summary>Days that brought free ones.</summary>
    public DayLedger dates = new();

    public void Repair()
    {
        dates ??= new DayLedger();
        dates.Repair();
        (freeTokens, paidTokens, heldFreeTokens) = (Math.Max(0, freeTokens), Math.Max(0, paidTokens), Math.Max(0, heldFreeTokens));
        giftTokens = Math.Clamp(giftTokens, 0, XpBoostState.MaxGiftTokens);
        tokenSecondsLeft = float.IsFinite(tokenSecondsLeft) ? Math.Clamp(tokenSecondsLeft, 0f, XpBoostState.TokenSeconds) : 0f;
        useTokens &= XpBoostState.HasTime(this);
    }
}
