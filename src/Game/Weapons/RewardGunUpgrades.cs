namespace Quellor;

/// <summary>Reward guns grow with the kills made with them: more rounds, faster reloads, bigger refills.</summary>
[Pending("Reward guns")]
public static class RewardGunUpgrades
{
    public static int Mag(int baseMag, int baseReserve, int level) => baseMag;

    public static int Reserve(int baseReserve, int level) => baseReserve;

    public static float ReloadScale(RewardGunMech mech, int level, float reloadTime, float tacticalScale, float emptyScale, float floor) => 1f;

    public static bool RefillBoosted(RewardGunMech mech, int level) => false;

    public static int RefillRounds(int resupply, bool boosted, ref float carry) => Math.Max(0, resupply);
}
