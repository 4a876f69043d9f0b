namespace Quellor;

/// <summary>Whether and when a call to a script is made again.</summary>
public static class CloudRetryRules
{
    /// <summary>Of what may be asked repeatedly.</summary>
    public const int MaxTries = 3;

    /// <summary>Of a page that is open meanwhile.</summary>
    public const int PageAutoRetries = 3;

    /// <summary>The next try may go better. Refusals are final.</summary>
    public static bool Transient(OnlineError error) => error is OnlineError.RequestTimedOut or OnlineError.NetworkError or OnlineError.ServiceUnavailable;

    public static bool Retry(OnlineError error, int tries, int maxTries) => tries >= 1 && tries < maxTries && Transient(error);

    /// <summary>Seconds.</summary>
    public static float Delay(int tries) => tries < 2 ? 2f : 5f;

    /// <param name="retries">Done so far by itself.</param>
    /// <returns>Seconds; -1 when the page gives up.</returns>
    public static int PageRetrySeconds(int retries) => retries is >= 0 and < PageAutoRetries ? 10 << retries : -1;
}
