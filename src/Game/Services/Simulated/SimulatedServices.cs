namespace Quellor;

/// <summary>One player's services in a <see cref="SimulatedWorld"/>. Those that aren't simulated yet are absent.</summary>
public static class SimulatedServices
{
    /// <summary>Signed in from the start, as whoever this is.</summary>
    public static OnlineServices Make(SimulatedWorld world, string player, SimulatedLine line) => AbsentServices.Make() with
    {
        Accounts = new SimulatedAccounts(world, player, line),
        Rooms = new SimulatedRooms(world, player, line),
        Relay = new SimulatedRelay(world, player, line),
        Saves = new Saves(world, player, line),
        Web = new Web(line),
    };

    private sealed class Saves(SimulatedWorld world, string player, SimulatedLine line) : ICloudSaves
    {
        public Task<Answer<CloudSave>> Read(string key) => line.Ask<CloudSave>(() => world.ReadSave(player, key));

        public Task<Answer<string>> Write(string key, string text, string? writeLock) => line.Ask(() => world.WriteSave(player, key, text, writeLock));

        public Task<Answer<Done>> Delete(string key) => line.Ask<Done>(() =>
        {
            world.DeleteSave(player, key);
            return default(Done);
        });
    }

    /// <summary>Its clock is the game's.</summary>
    private sealed class Web(SimulatedLine line) : IWeb
    {
        public Task<Answer<DateTime>> Check() => line.Ask<DateTime>(() => Clock.UtcNow, ofAnybody: true);

        public Task<Answer<string>> Versions() => line.Ask<string>(() => "{}", ofAnybody: true);
    }
}
