namespace Quellor.Service;

/// <summary>What needs no account: whether anybody is here, and what time it is (the answer's own date).</summary>
internal static class WebCalls
{
    public static void Map(RouteGroupBuilder calls) => calls.MapGet("check", (HttpContext call, TimeProvider clock) =>
    {
        call.Response.Headers.Date = clock.GetUtcNow().ToString("r");
        call.Response.Headers.CacheControl = "no-store";
        return Results.NoContent();
    });
}
