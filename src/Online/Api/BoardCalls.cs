/*
 * Takes scores and achievement steps from signed-in players and hands out pages of the boards.
 * Each board is a grain whose key joins the board's id with a span and, for Today and Week, the
 * UTC day on which that span began. A new day or week thus means a new key, and no board has to be
 * emptied. Writing and reading both build their keys with Key, so they meet at the same grain.
 */
using System.Globalization;

namespace Quellor.Service;

internal static class BoardCalls
{
    private const int MostRows = 100;

    /// <summary>Seconds. More makes no difference.</summary>
    private const long OldestAge = 366 * 86_400;

    public static void Map(RouteGroupBuilder calls)
    {
        var signed = calls.Signed("");
        signed.MapPut("boards/{id}", async (HttpContext call, string id, NewScore said, ServiceClock clock, IGrainFactory grains) =>
        {
            if (!BoardRules.Believes(id, said.Score)) return Said.Refused(OnlineError.BadRequest);
            var player = Callers.Player(call);
            if (!(await grains.GetGrain<IPlayer>(player).Read()).Ok) return Said.Refused(OnlineError.SignedOut);
            // What was reached without a service is told later, and all of it anew to one that doesn't know the player.
            var now = clock.GetUtcNow();
            var reached = now.AddSeconds(-Math.Clamp(said.Age, 0, OldestAge));
            // A score counts only for spans still running since it was reached. Told on Tuesday
            // with an age of three days, it dates from Saturday: its Today and Week keys differ
            // from the present ones, and only AllTime is left.
            var keys = Enum.GetValues<BoardSpan>().Where(span => Key(id, span, reached) == Key(id, span, now)).Select(span => Key(id, span, now)).ToArray();
            // The player's grain is told where he stands now and names the boards that he has to
            // leave.
            foreach (var old in await grains.GetGrain<IPlayer>(player).StandOn(keys)) await grains.GetGrain<IBoard>(old).Forget(player);
            await Task.WhenAll(keys.Select(key => grains.GetGrain<IBoard>(key).Put(player, said.Score)));
            return Results.NoContent();
        });
        signed.MapGet("boards/{id}", async (HttpContext call, string id, BoardSpan? span, bool? around, int? count, ServiceClock clock, IGrainFactory grains) =>
        {
            if (!BoardRules.Has(id)) return Said.Refused(OnlineError.BadRequest);
            var page = await grains.GetGrain<IBoard>(Key(id, span ?? BoardSpan.AllTime, clock.GetUtcNow())).Read(Callers.Player(call), around ?? false, Math.Clamp(count ?? 10, 1, MostRows));
            // Names are asked for at each reading, one grain for each row, which is why the count
            // is held between 1 and MostRows.
            return Said.Answer<BoardPage>(page with { Rows = await Task.WhenAll(page.Rows.Select(Named)) });

            async Task<BoardRow> Named(BoardRow row) => row with { Name = (await grains.GetGrain<IPlayer>(row.Player).Read()).Value?.Name ?? "" };
        });
        signed.MapPut("achievements/{id}", async (HttpContext call, string id, AchievementSteps said, IGrainFactory grains) =>
            BoardRules.BelievesDeed(id, said.Steps) ? Said.Done(await grains.GetGrain<IPlayer>(Callers.Player(call)).Achieve(id, said.Steps)) : Said.Refused(OnlineError.BadRequest));
    }

    private static string Key(string id, BoardSpan span, DateTimeOffset at)
    {
        // Weeks begin on Monday. Wednesday is 3, and -(3 + 6) % 7 is -2, as the remainder keeps
        // its sign; Sunday is 0 and goes back 6 days.
        var today = at.UtcDateTime.Date;
        return span switch
        {
            BoardSpan.Today => $"{id}/Today/{Day(today)}",
            BoardSpan.Week => $"{id}/Week/{Day(today.AddDays(-((int)today.DayOfWeek + 6) % 7))}",
            _ => $"{id}/AllTime",
        };

        static string Day(DateTime date) => date.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
    }
}
