namespace Quellor;

/// <summary>What may be on a reward card from some wave on, and how often.</summary>
public sealed class WaveRewardBand
{
    public int fromWave = 5;

    /// <summary>Names of <see cref="WaveRewardKind"/>.</summary>
    public List<string> pool = [];

    /// <summary>Of the pool, in the same order; 1 where there is none.</summary>
    public List<int> weights = [];

    public static List<WaveRewardBand> Defaults() =>
    [
        Band(5,
            (WaveRewardKind.AmmoRefill, 3), (WaveRewardKind.AirStrike, 3), (WaveRewardKind.GuidedMissile, 2), (WaveRewardKind.Sentry, 2),
            (WaveRewardKind.Frag, 3), (WaveRewardKind.Claymore, 3), (WaveRewardKind.Flashbang, 2)),
        Band(10,
            (WaveRewardKind.Sentry, 3), (WaveRewardKind.AirStrike, 2), (WaveRewardKind.CarePackage, 2), (WaveRewardKind.GrenadeSentry, 2),
            (WaveRewardKind.RifleTeam, 2), (WaveRewardKind.Frag, 2), (WaveRewardKind.Claymore, 2), (WaveRewardKind.Flashbang, 1)),
        Band(20,
            (WaveRewardKind.GrenadeSentry, 3), (WaveRewardKind.RifleTeam, 3), (WaveRewardKind.ShieldTeam, 2), (WaveRewardKind.Sentry, 2), (WaveRewardKind.AirStrike, 1),
            (WaveRewardKind.GuidedMissile, 1), (WaveRewardKind.Frag, 1), (WaveRewardKind.Claymore, 1), (WaveRewardKind.Flashbang, 1)),
    ];

    private static WaveRewardBand Band(int from, params (WaveRewardKind Kind, int Weight)[] rewards) =>
        new() { fromWave = from, pool = [.. rewards.Select(static reward => reward.Kind.ToString())], weights = [.. rewards.Select(static reward => reward.Weight)] };
}
