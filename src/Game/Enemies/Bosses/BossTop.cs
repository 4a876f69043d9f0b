namespace Quellor;

/// <summary>
/// Players who have spent many prestige points and pay for their companions would walk through any boss. So he leans on them: their own hits count
/// for more and those of their companions for less, only their own spoil what he is up to, and he rests less, hits harder and goes for them first.
/// All of it grows with one number, 0 for nearly every squad.
/// </summary>
public static class BossTop
{
    /// <summary>Metres by which a player seems nearer than a companion, at a pressure of 1.</summary>
    public const float HunterMetres = 18f;

    /// <summary>Prestige points below which there is no pressure, and how many more make it whole.</summary>
    private const float PointsFloor = 58f, PointsSpan = 55f;

    private const float Least = 0.03f;

    /// <summary>For one boss, two, three, and more at a time.</summary>
    private static readonly float[] ByBosses = [0f, 1.6f, 1.2f, 0.5f, 0.2f];

    private const float GunOnBoss = 0.441f, SquadOnBoss = 0.2205f, LeastOnBoss = 0.5f;
    private const float HitPeople = 0.3675f, MostOfBullet = 45f;
    private const float SpoilHarder = 2f;
    private const float AngerEvery = 45f, AngerStep = 0.0735f, BelowHalf = 0.18375f;
    private const int AngerSteps = 5;

    /// <param name="points">Prestige points that the player with the fewest has spent.</param>
    /// <param name="paidShare">Of the companions, 0 to 1.</param>
    public static float Pressure(float points, float paidShare, int bosses)
    {
        var part = Maths.Clamp01((points - PointsFloor) / PointsSpan);
        var pressure = part * part * paidShare * ByBosses[Math.Clamp(bosses, 0, ByBosses.Length - 1)];
        return pressure < Least ? 0f : pressure;
    }

    /// <summary>Factor on the time between his attacks.</summary>
    /// <param name="age">Seconds since he came.</param>
    public static float RestScale(float age, bool belowHalf, float pressure) =>
        1f / (1f + pressure * (AngerStep * Math.Clamp((int)(age / AngerEvery), 0, AngerSteps) + (belowHalf ? BelowHalf : 0f)));

    /// <summary>Factor on a hit that he takes.</summary>
    public static float HitOnBoss(bool byPlayer, float pressure) => Math.Max(LeastOnBoss, 1f + pressure * (byPlayer ? GunOnBoss : -SquadOnBoss));

    /// <summary>What a hit counts towards spoiling an attack.</summary>
    public static float SpoilAmount(float amount, bool byPlayer, float pressure) => pressure <= 0f ? amount : byPlayer ? amount / (1f + SpoilHarder * pressure) : 0f;

    /// <summary>Factor on what he does to players and companions. No bullet grows beyond what one can take.</summary>
    public static float HitOnPeople(in DamageInfo hit, float pressure)
    {
        var factor = 1f + HitPeople * pressure;
        return hit is { kind: DamageKind.Bullet, amount: > 0f and <= MostOfBullet } ? Math.Min(factor, MostOfBullet / hit.amount) : factor;
    }
}
