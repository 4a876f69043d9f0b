/*
 * Turns an Outcome into an HTTP result: its value as JSON, an empty 204 from Done, or a Refusal
 * whose status follows from the error.
 */
namespace Quellor.Service;

/// <summary>How answers and refusals are written.</summary>
internal static class Said
{
    public static IResult Answer<T>(Outcome<T> outcome) => outcome.Ok ? Results.Json(outcome.Value, Json.Options) : Refused(outcome.Error);

    public static IResult Done<T>(Outcome<T> outcome) => outcome.Ok ? Results.NoContent() : Refused(outcome.Error);

    /// <summary>
    /// Several errors share a status, so only the body tells Blocked from Forbidden. Errors not
    /// listed, Conflict among them, become 409.
    /// </summary>
    public static IResult Refused(OnlineError error) => Results.Json(new Refusal(error), Json.Options, statusCode: error switch
    {
        OnlineError.SignedOut => 401,
        OnlineError.Forbidden or OnlineError.Blocked => 403,
        OnlineError.LobbyNotFound or OnlineError.PlayerNotFound or OnlineError.RelayGone => 404,
        OnlineError.BadRequest => 400,
        OnlineError.RateLimited => 429,
        OnlineError.TooOld => 426,
        OnlineError.ServiceUnavailable => 503,
        _ => 409,
    });
}
