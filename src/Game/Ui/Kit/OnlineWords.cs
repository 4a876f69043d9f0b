namespace Quellor;

/// <summary>Why something from elsewhere isn't there, in a player's words. Pages add what only they know of.</summary>
public static class OnlineWords
{
    public static string Why(OnlineError error) => error switch
    {
        OnlineError.NoService => "NOT AVAILABLE HERE",
        OnlineError.NetworkError => "NO CONNECTION",
        OnlineError.RequestTimedOut => "NO ANSWER",
        OnlineError.SignedOut => "NOT SIGNED IN",
        OnlineError.RateLimited => "TOO MANY TRIES. WAIT A MOMENT",
        OnlineError.TooOld => "THIS NEEDS A NEWER VERSION OF THE GAME",
        _ => "THAT DIDN'T WORK",
    };
}
