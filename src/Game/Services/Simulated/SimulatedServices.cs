/*
 * Builds the full set of services for one player over a shared world and a single line. Calls
 * travel through the line's Ask, and news from the world through its Later, so both wait for the
 * same Delay, but only calls are subject to Fault. The nested classes cover scripts, saves and web
 * checks.
 */
namespace Quellor;

/// <summary>One player's services in a <see cref="SimulatedWorld"/>.</summary>
public static class SimulatedServices
{
    /// <summary>Signed in from the start, as whoever this is.</summary>
    public static OnlineServices Make(SimulatedWorld world, string player, SimulatedLine line)
    {
        // Made before the others because the callback below needs these same instances to pass
        // news on.
        var (rooms, relay, friends) = (new SimulatedRooms(world, player, line), new SimulatedRelay(world, player, line), new SimulatedFriends(world, player, line));
        world.Watch(player, news => line.Later(() =>
        {
            // Deafness is tested when the news arrives, not when it was sent; what is dropped here
            // isn't queued again.
            if (line.IsDeaf) return;
            rooms.Hear(news);
            friends.Hear(news);
            if (news.Partner is { } partner) relay.Partner.Raise(partner);
        }));
        return new OnlineServices(
            new SimulatedAccounts(world, player, line), rooms, relay, friends, new Saves(world, player, line), new SimulatedGames(world, player, line),
            new Scripts(world, player, line), new Web(line));
    }

    private sealed class Scripts(SimulatedWorld world, string player, SimulatedLine line) : IScripts
    {
        public Task<Answer<string>> Call(string script, string action, string args) =>
            line.Ask(() => world.Call(player, script, action, args, new DateTimeOffset(Clock.UtcNow, TimeSpan.Zero).ToUnixTimeMilliseconds()));
    }

    private sealed class Saves(SimulatedWorld world, string player, SimulatedLine line) : ICloudSaves
    {
        public bool IsAvailable => true;

        /// <summary>
        /// Read when the call arrives, so once a code has been used, saves are those of the joined
        /// player.
        /// </summary>
        private string Whom => line.Joined ?? player;

        public Task<Answer<CloudSave>> Read(string key) => line.Ask<CloudSave>(() => world.ReadSave(Whom, key));

        public Task<Answer<string>> Write(string key, string text, string? writeLock) => line.Ask(() => world.WriteSave(Whom, key, text, writeLock));

        public Task<Answer<Done>> Delete(string key) => line.Ask<Done>(() =>
        {
            world.DeleteSave(Whom, key);
            return default(Done);
        });
    }

    /// <summary>Its clock is the game's.</summary>
    private sealed class Web(SimulatedLine line) : IWeb
    {
        public bool KeepsTime => true;

        /// <summary>
        /// Needs nobody signed in, so the time can still be asked for after a sign-out.
        /// </summary>
        public Task<Answer<DateTime>> Check() => line.Ask<DateTime>(() => Clock.UtcNow, ofAnybody: true);

        public Task<Answer<string>> Versions() => line.Ask<string>(() => "{}", ofAnybody: true);
    }
}
