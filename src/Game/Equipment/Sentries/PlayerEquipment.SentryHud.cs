namespace Quellor;

// What the player reads of his sentries.
public sealed partial class PlayerEquipment
{
    private string _sentryText = "";
    private int _sentryKey;

    /// <summary>A line for each: its plates, its number among several, its health.</summary>
    public string SentryHudText
    {
        get
        {
            var key = _sentryViews.Count;
            foreach (var sentry in _sentryViews) key = key << 10 | sentry.Percent | (sentry.Grenade ? 1 << 7 : 0) | (sentry.Carried ? 1 << 8 : 0) | (sentry.Armored ? 1 << 9 : 0);
            if (key == _sentryKey) return _sentryText;
            _sentryKey = key;
            return _sentryText = string.Join('\n', _sentryViews.Select(sentry =>
                $"{(sentry.Armored ? "ARMORED " : "")}{(sentry.Grenade ? "GL SENTRY" : "SENTRY")}{(SentryNumber(sentry) is > 0 and var number ? $" {number}" : "")}{(sentry.Carried ? "  (CARRIED) HP" : "  HP")} {sentry.Percent}%"));
        }
    }
}
