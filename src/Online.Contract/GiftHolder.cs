namespace Quellor.Contract;

/// <summary>
/// Which of a player's machines pays a gift: the first that hears of it. Should that one be gone, another gets its turn after a while. So a gift whose receipt
/// is still on its way isn't paid a second time elsewhere.
/// </summary>
public sealed class GiftHolder
{
    public const int Days = 30;

    public string device = "";
    public long since;

    public bool Is(string asking, long now)
    {
        if (device != asking && since > 0 && now - since < Days * CodeRules.DayMs) return false;
        if (device != asking || since == 0) (device, since) = (asking, now);
        return true;
    }

    public void LetGo() => (device, since) = ("", 0);
}
