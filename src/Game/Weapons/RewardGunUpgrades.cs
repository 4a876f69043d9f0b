namespace Quellor;

/// <summary>Reward guns grow with the kills made with them: more rounds, faster reloads, bigger refills.</summary>
public static class RewardGunUpgrades
{
    /// <summary>Kills for each level.</summary>
    public const int AmmoKills = 100, ReloadKills = 250, RefillKills = 500;

    private const float AmmoBonus = 0.25f, ReloadCut = 0.15f, RefillBonus = 0.5f;

    /// <summary>No hand loads faster than this many times its own movement.</summary>
    private const float FastestHands = 1.15f;

    /// <summary>Keeps what floats amount to from spilling over the next whole number.</summary>
    private const float Rounding = 1e-4f;

    public static int MaxLevel(RewardGunMech mech) => mech == RewardGunMech.None ? 0 : RewardGunRules.Heavy(mech) ? 3 : 2;

    /// <summary>What its owner is promised: one that hands already load as fast as they can never gets a faster reload.</summary>
    public static int MaxLevel(WeaponData gun)
    {
        var most = MaxLevel(gun.rewardMech);
        return most == 2 && ReloadScale(gun.rewardMech, most, gun.reloadTime, gun.tacticalReloadScale, gun.emptyReloadScale, gun.rewardReloadUpgradeFloor) >= 1f ? 1 : most;
    }

    public static int Level(int kills, RewardGunMech mech) => Math.Min(MaxLevel(mech), kills switch { >= RefillKills => 3, >= ReloadKills => 2, >= AmmoKills => 1, _ => 0 });

    public static int KillsFor(int level) => level switch { <= 1 => AmmoKills, 2 => ReloadKills, _ => RefillKills };

    public static string Word(int level) => level switch { 1 => "AMMO", 2 => "RELOAD", 3 => "REFILL", _ => "" };

    public static string UnlockLine(int level) => level switch { 1 => "More ammo", 2 => "Faster reload", 3 => "Bigger refill", _ => "" };

    /// <summary>A dot for each level, those still to come in another colour.</summary>
    public static string Pips(int level, WeaponData gun, string unlitColor) =>
        string.Concat(Enumerable.Range(1, MaxLevel(gun)).Select(pip => pip <= level ? "●" : $"<color={unlitColor}>●</color>"));

    public static int Reserve(int baseReserve, int level) => baseReserve < 1 || level < 1 ? baseReserve : More(baseReserve);

    /// <summary>Only guns without a reserve get a larger magazine.</summary>
    public static int Mag(int baseMag, int baseReserve, int level) => baseMag < 1 || baseReserve > 0 || level < 1 ? baseMag : More(baseMag);

    private static int More(int rounds) => (int)MathF.Ceiling(rounds * (1f + AmmoBonus) - Rounding);

    /// <summary>Factor on the time to reload.</summary>
    public static float ReloadScale(RewardGunMech mech, int level, float reloadTime, float tacticalScale, float emptyScale, float floor)
    {
        if (mech == RewardGunMech.None || level < 2 || reloadTime <= 0f) return 1f;
        var scale = 1f - ReloadCut;
        var (tactical, empty) = RewardGunRules.ReloadClips(mech);
        if (tactical > 0f) scale = Math.Max(scale, Math.Max(Slowest(tactical, tacticalScale), Slowest(empty, emptyScale)));
        return Math.Min(1f, Math.Max(scale, floor));

        float Slowest(float clip, float share) => clip / (reloadTime * FastestHands * Math.Max(0.1f, share));
    }

    public static bool RefillBoosted(RewardGunMech mech, int level) => level >= 3 && RewardGunRules.Heavy(mech);

    /// <param name="carry">Parts of a round, kept for the next refill.</param>
    public static int RefillRounds(int resupply, bool boosted, ref float carry)
    {
        if (resupply < 1 || !boosted) return Math.Max(0, resupply);
        var all = resupply * (1f + RefillBonus) + Math.Max(0f, carry);
        var rounds = (int)MathF.Floor(all + Rounding);
        carry = Math.Max(0f, all - rounds);
        return rounds;
    }
}
