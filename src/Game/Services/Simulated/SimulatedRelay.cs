/*
 * Hosts, joins and probes relay places for one player through the shared world, at the pace of the
 * line. Partner is raised from outside, by the callback that SimulatedServices registers with the
 * world.
 */
namespace Quellor;

internal sealed class SimulatedRelay(SimulatedWorld world, string player, SimulatedLine line) : IRelay
{
    public Signal<RelayPartner> Partner { get; } = new();

    public Task<Answer<Region[]>> Regions() => line.Ask<Region[]>(() => world.Regions);

    /// <summary>
    /// Figures follow the order of the list: the third region gets 20 + 10 * 2 = 40.
    /// </summary>
    public Task<Answer<RegionQuality[]>> Measure(Region[] regions) =>
        line.Ask<RegionQuality[]>(() => regions.Select((region, i) => new RegionQuality(region.Id, 20 + 10 * i, 0f)).ToArray());

    public Task<Answer<RelayPlace>> Host(string? region) => line.Ask<RelayPlace>(() => world.HostRelay(player));

    public Task<Answer<RelayPlace>> Join(string code) => line.Ask(() => world.JoinRelay(player, code));

    public Task<Answer<Done>> Reach(RelayPlace place) => line.Ask<Done>(() => line.IsRelayClosed ? OnlineError.RelayClosed : default(Done));

    public Task<Answer<Done>> Probe(string code) => line.Ask<Done>(() => world.HasRelay(code) ? default(Done) : OnlineError.RelayGone);
}
