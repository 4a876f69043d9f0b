namespace Quellor.Content;

/// <summary>What a gun for sale is bought for: a fight that it ends sooner than any other of its slot that costs no more.</summary>
/// <param name="Ahead">How many times as long the next best one takes, with a fifth of a second to aim. Infinite for the cheapest of its slot.</param>
internal readonly record struct GunTrade(GunTrade.Foe Enemy, float Distance, int Count, GunTarget Target, float Ahead)
{
    private const float AimTime = 0.2f;

    private static readonly Foe[] Enemies = [new(EnemyRole.Standard, "soldier", "soldiers"), new(EnemyRole.Armored, "warden", "wardens"), new(EnemyRole.Heavy, "heavy", "heavies")];
    private static readonly float[] Distances = [5f, 10f, 15f, 25f, 40f, 60f, 90f];
    private static readonly int[] Counts = [1, 3, 8];

    /// <summary>The fight in which it is furthest ahead; null when others are at least as good in each.</summary>
    public static GunTrade? Of(WeaponData gun)
    {
        var rivals = Array.FindAll(GameAssets.I!.weapons, other => other != gun && other.price <= gun.price && PlayerCombat.IsPrimaryWeapon(other) == PlayerCombat.IsPrimaryWeapon(gun));
        GunTrade? best = null;
        foreach (var enemy in Enemies)
            foreach (var distance in Distances)
            {
                // Nobody buys it for where its rounds are spent.
                if (distance > gun.ShotReach) break;
                foreach (var count in Counts)
                    foreach (var target in Enum.GetValues<GunTarget>())
                    {
                        var own = Seconds(gun);
                        if (!float.IsFinite(own)) continue;
                        var next = rivals.Length == 0 ? float.PositiveInfinity : rivals.Min(Seconds);
                        var ahead = (next + AimTime) / (own + AimTime);
                        if (ahead > (best?.Ahead ?? 1.05f)) best = new GunTrade(enemy, distance, count, target, ahead);

                        float Seconds(WeaponData one) => GunBalance.SecondsToClear(one, enemy.Toughness, distance, count, target);
                    }
            }

        return best;
    }

    /// <summary>As the table in docs/guns.md says it.</summary>
    public override string ToString()
    {
        if (float.IsInfinity(Ahead)) return "the cheapest";
        var many = Count == 1 ? $"one {Enemy.One}" : $"{Count} {Enemy.Several}";
        return $"{many}{(Target == GunTarget.Runner ? " at a run" : "")}, {Distance:0} m{(Target == GunTarget.Head ? ", heads" : "")}";
    }

    internal sealed record Foe(EnemyRole Role, string One, string Several)
    {
        public float Toughness => GameAssets.I!.Enemy(Role) is { } type ? type.health + type.armor : 100f;
    }
}
