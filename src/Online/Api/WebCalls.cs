namespace Quellor.Service;

/// <summary>What needs no account: whether anybody is here, what time it is (the answer's own date), and which versions of the game there are.</summary>
internal static class WebCalls
{
    public static void Map(RouteGroupBuilder calls)
    {
        calls.MapGet("check", (HttpContext call, ServiceClock clock) =>
        {
            call.Response.Headers.Date = clock.GetUtcNow().ToString("r");
            call.Response.Headers.CacheControl = "no-store";
            return Results.NoContent();
        });
        // Whoever runs a service may ask for newer games with a text of his own; without one it asks for nothing.
        calls.MapGet("version.json", (ServiceSettings settings) => File.Exists(settings.VersionsInUse)
            ? Results.File(settings.VersionsInUse, "application/json")
            : Results.Json(new { latest = "", latestCode = 0, minCode = 0, notes = Array.Empty<string>() }));
    }
}
