/*
 * Reads, writes and deletes a signed player's cloud saves, each held by an ISave grain named after
 * player and key. A write passes its checks from the cheapest on: form, then disk space, then the
 * player's own grain, which must take the key before the text is stored.
 */
namespace Quellor.Service;

internal static class SaveCalls
{
    /// <summary>Whatever is asked for stays in memory for a while, so its name must be short.</summary>
    private const string Key = "{key:maxlength(60)}";

    public static void Map(RouteGroupBuilder calls)
    {
        var saves = calls.Signed("saves");
        saves.MapGet(Key, async (HttpContext call, string key, IGrainFactory grains) => Said.Answer<CloudSave>(await At(grains, call, key).Read()));
        saves.MapPut(Key, async (HttpContext call, string key, CloudSave save, ServiceSettings settings, Callers callers, IGrainFactory grains) =>
        {
            // A null Text doesn't match the pattern either, so it is refused together with one
            // that is too long.
            if (save.Text is not { Length: <= CloudSave.Longest } || !Ids.IsText(key)) return Said.Refused(OnlineError.BadRequest);
            if (IsNearlyFull(settings))
            {
                callers.TellOfFullDisk(call);
                return Said.Refused(OnlineError.ServiceUnavailable);
            }

            var player = grains.GetGrain<IPlayer>(Callers.Player(call));
            // Comes after the disk check, so that a full disk adds no key to the player's list.
            if (!await player.Keep(key)) return Said.Refused(OnlineError.Forbidden);
            var written = await At(grains, call, key).Write(save);
            // He may have been deleted in the meantime.
            if (!(await player.Read()).Ok) await At(grains, call, key).Delete();
            return Said.Answer(written);
        }).WithMetadata(new Microsoft.AspNetCore.Mvc.RequestSizeLimitAttribute(6 * CloudSave.Longest));
        saves.MapDelete(Key, async (HttpContext call, string key, IGrainFactory grains) =>
        {
            await At(grains, call, key).Delete();
            return Results.NoContent();
        });
    }

    /// <summary>
    /// The shift turns bytes into whole MiB, rounded down. With LeaveFree at 500, exactly 500 MiB
    /// still passes, while one byte less gives 499 and counts as nearly full. With Postgres the
    /// local disk isn't looked at.
    /// </summary>
    private static bool IsNearlyFull(ServiceSettings settings) =>
        settings.Postgres is null && new DriveInfo(Path.GetFullPath(settings.Data)).AvailableFreeSpace >> 20 < settings.LeaveFree;

    private static ISave At(IGrainFactory grains, HttpContext call, string key) => At(grains, Callers.Player(call), key);

    internal static ISave At(IGrainFactory grains, string player, string key) => grains.GetGrain<ISave>($"{player}/{key}");
}
