namespace Quellor;

/// <summary>How the co-op partner did, for the report's second column.</summary>
public sealed record PartnerSummary(
    string name, int kills, int headshots, int shots, int hits, int earned, int xp, int wavesCleared, int badge = 0)
{
    /// <summary>0 to 1; -1 without a shot.</summary>
    public float Accuracy => shots < 1 ? -1f : Maths.Clamp01((float)hits / shots);

    /// <summary>As it stands now; null without a partner. What the partner's machine counts may arrive a moment after the end.</summary>
    public static PartnerSummary? Now()
    {
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.Exists() || body.Object.Get<PlayerNet>() is not { IsSpawned: true, IsOwner: false } player) continue;
            var (host, own) = (player.ServerStats, player.OwnerStats);
            return new PartnerSummary(body.callsign, host.kills, host.headshots, own.shots, own.hits, host.earned, own.xp, own.waves, player.SyncedBadge);
        }

        return null;
    }
}
