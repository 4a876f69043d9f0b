namespace Quellor;

/// <summary>How long a partner has been away, and whether the other was told.</summary>
public struct AwayTracker
{
    /// <summary>Seconds until it is told: of somebody who has paused, and of somebody whose game is silent. What wasn't seen is told again.</summary>
    public const float AnnounceAfter = 30f, QuickAnnounceAfter = 2f, RetryAfter = 5f;

    /// <summary>Seconds of a mere glance at the menu, which is no news.</summary>
    private const float ShowAfter = 0.5f;

    private float? _since;
    private float _retryAt;
    private bool _announced;

    public void Tick(bool away, float now)
    {
        if (!away) this = default;
        else _since ??= now;
    }

    public readonly bool Shown(float now) => now - _since >= ShowAfter;

    public readonly bool AnnounceDue(float now, bool silent) => !_announced && now >= _retryAt && now - _since >= (silent ? QuickAnnounceAfter : AnnounceAfter);

    public void Announced(bool shown, float now)
    {
        if (shown) _announced = true;
        else _retryAt = now + RetryAfter;
    }
}
