/*
 * Gives signed players the list of regions, a new relay to host, or a place at an existing relay
 * by its code. Both ways to a place pass MayTakeOne, then ask the IRelayHost grain named by the
 * code, and end in a RelayPlace with a ticket. The host holds slot 0; whoever joins gets the slot
 * that the grain hands out.
 */
namespace Quellor.Service;

internal static class RelayCalls
{
    public static void Map(RouteGroupBuilder calls)
    {
        var signed = calls.Signed("");
        signed.MapGet("regions", (HttpContext call, Regions regions) => Said.Answer<Region[]>(regions.Seen(call)));
        signed.MapPost("relays", async (HttpContext call, NewRelay wanted, Callers callers, Regions regions, Tickets tickets, IGrainFactory grains) =>
        {
            if (!MayTakeOne(callers, call)) return Said.Refused(OnlineError.RateLimited);
            var all = regions.Seen(call);
            // Without a wish the first region is taken. An id that isn't in the caller's list
            // leaves null, which is refused before a code is drawn.
            var region = wanted.Region is null ? all[0] : Array.Find(all, each => each.Id == wanted.Region);
            if (region is null) return Said.Refused(OnlineError.BadRequest);
            while (true)
            {
                var code = RoomCodes.New();
                // Null from Open only sends the loop round with a fresh code; the caller hears
                // nothing of it.
                if (await grains.GetGrain<IRelayHost>(code).Open(Callers.Player(call), region.Id) is not { } host) continue;
                // Comes after the new relay is open, so an attempt that failed closes none of the
                // earlier ones.
                foreach (var old in await grains.GetGrain<IPlayer>(Callers.Player(call)).HostAt(code)) await grains.GetGrain<IRelayHost>(old).Close();
                return Said.Answer<RelayPlace>(new RelayPlace(code, region.Id, region.Address, tickets.Relay(host.Relay, 0), 0, host.HostKey));
            }
        });
        signed.MapPost("relays/{typed}", async (HttpContext call, string typed, Callers callers, Regions regions, Tickets tickets, IGrainFactory grains) =>
        {
            var player = Callers.Player(call);
            if (RoomCodes.Read(typed) is not { } code) return Said.Refused(OnlineError.RelayGone);
            // The guess is counted first: once the ten are used up, the relay allowance isn't
            // touched.
            if (!callers.May("code", player, 10, TimeSpan.FromMinutes(1)) || !MayTakeOne(callers, call)) return Said.Refused(OnlineError.RateLimited);
            if (await grains.GetGrain<IRelayHost>(code).Join(player) is not { Ok: true, Value: { } slot }) return Said.Refused(OnlineError.RelayGone);
            callers.WasRight("code", player);
            return Array.Find(regions.Seen(call), each => each.Id == slot.Region) is { } region
                ? Said.Answer<RelayPlace>(new RelayPlace(
                    code, region.Id, region.Address, tickets.Relay(slot.Relay, slot.Slot), slot.Slot, RelayKeys.ForSlot(slot.HostKey, slot.Slot),
                    RelayKeys.Word(slot.HostKey, slot.Slot, player)))
                : Said.Refused(OnlineError.RelayGone);
        });
    }

    /// <summary>Places at the relay are few: a partner could use up all of a match, and a host all there are.</summary>
    private static bool MayTakeOne(Callers callers, HttpContext call) => callers.May("relay", Callers.Player(call), 20, TimeSpan.FromMinutes(1));
}
