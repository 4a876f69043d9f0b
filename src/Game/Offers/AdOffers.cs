namespace Quellor;

/// <summary>The one door through which the player is offered something.</summary>
public static class AdOffers
{
    /// <param name="eligible">The offer's own condition holds.</param>
    public static AdContext Context(bool inMatch, bool inWave, int wave, bool eligible) =>
        new(inMatch, inWave, wave, solo: !Net.HasRemotePeers && !Net.IsClientOnly, eligible, Profile.Rank);
}
