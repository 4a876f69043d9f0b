/*
 * Keeps a player's run figures in two replicated values, split by who may write them. The host's
 * methods each copy the current record with some fields changed and pass it to Count, the one
 * place that writes it. The owner's figures are sent from TellOwnerStats, which OnUpdate calls
 * each frame, as it does CountEarnings on the host.
 */
namespace Quellor;

// How the player does in this run, as both partners see it.
public sealed partial class PlayerNet
{
    private const float OwnerStatsEvery = 0.5f;

    private readonly Replicated<SquadServerStats> _serverStats = new();
    private readonly Replicated<SquadOwnerStats> _ownerStats = new(default, WrittenBy.Owner);
    private float _nextOwnerStats;

    public SquadServerStats ServerStats => _serverStats.Value;

    public SquadOwnerStats OwnerStats => _ownerStats.Value;

    public void ServerAddKill(bool headshot) => Count(ServerStats with { kills = ServerStats.kills + 1, headshots = ServerStats.headshots + (headshot ? 1 : 0) });

    public void ServerAddDown() => Count(ServerStats with { downs = ServerStats.downs + 1 });

    public void ServerAddRevive() => Count(ServerStats with { revives = ServerStats.revives + 1 });

    /// <param name="damage">Totals in the order of <see cref="DamageShare.Labels"/>.</param>
    public void ServerSetDamage(ReadOnlySpan<float> damage)
    {
        // Too short a span leaves the earlier totals standing. The casts below drop fractions:
        // 12.9 counts as 12.
        if (damage.Length < DamageShare.Count) return;
        Count(ServerStats with
        {
            dGun = (int)damage[0], dKit = (int)damage[1], dSquad = (int)damage[2], dSentry = (int)damage[3], dAir = (int)damage[4], dTeam = (int)damage[5],
        });
    }

    /// <summary>For a run that goes on, and a partner who comes back.</summary>
    public void ServerRestoreStats(int kills, int headshots, int downs, int revives) =>
        Count(ServerStats with { kills = Math.Max(0, kills), headshots = Math.Max(0, headshots), downs = Math.Max(0, downs), revives = Math.Max(0, revives) });

    /// <summary>
    /// Called on a client, this does nothing.
    /// </summary>
    private void Count(SquadServerStats stats)
    {
        if (IsServer) _serverStats.Value = stats;
    }

    /// <summary>
    /// Needs a wallet: OnUpdate checks for it first.
    /// </summary>
    private void CountEarnings()
    {
        if (_wallet!.LifetimeEarned != ServerStats.earned) Count(ServerStats with { earned = _wallet.LifetimeEarned });
    }

    private void TellOwnerStats()
    {
        // Unscaled time keeps the interval the same when game time is slowed.
        if (Clock.UnscaledTime < _nextOwnerStats) return;
        _nextOwnerStats = Clock.UnscaledTime + OwnerStatsEvery;
        var run = ProgressionTracker.I.Live();
        // Without a live run its figures go out as zero. Limits come before the casts, since 40000
        // as a short would wrap to -25536.
        _ownerStats.Value = new SquadOwnerStats(
            run?.Shots ?? 0, run?.Hits ?? 0, run?.XpGained ?? 0, (short)Math.Min(Profile.Level, short.MaxValue), (short)Math.Clamp(run?.WavesCleared ?? 0, 0, short.MaxValue));
    }
}
