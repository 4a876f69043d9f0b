namespace Quellor;

/// <summary>Places at the relay, over which a match reaches players elsewhere. A <see cref="RelayPlace"/> is all that the link needs.</summary>
public interface IRelay
{
    /// <summary>Host: who holds a slot, told before he connects.</summary>
    Signal<RelayPartner> Partner { get; }

    Task<Answer<Region[]>> Regions();

    /// <summary>The way to each of these regions and back. Takes a second; who doesn't answer isn't among them.</summary>
    Task<Answer<RegionQuality[]>> Measure(Region[] regions);

    /// <param name="region">None is the service's choice.</param>
    Task<Answer<RelayPlace>> Host(string? region);

    Task<Answer<RelayPlace>> Join(string code);

    /// <summary>Does anything get to that relay and back? <see cref="OnlineError.RelayClosed"/> when nothing did for 6 s.</summary>
    Task<Answer<Done>> Reach(RelayPlace place);

    /// <summary>
    /// Is a host still there? <see cref="OnlineError.RelayGone"/> says that he isn't; any other refusal, that nobody knows. Takes up to 6 s.
    /// </summary>
    Task<Answer<Done>> Probe(string code);
}

/// <param name="LossPct">0 to 100.</param>
public readonly record struct RegionQuality(string Region, int LatencyMs, float LossPct);
