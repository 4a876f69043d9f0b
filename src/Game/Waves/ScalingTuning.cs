/*
 * Works out the multipliers that turn an enemy's base values into those of a given wave. ForWave
 * gives the general factors for health, damage, accuracy and aggression; SpawnHealthScale takes
 * its health factor as scalingHealth and joins it with the map, squad and badge factors. Rewards
 * and knife damage are separate calculations, the latter built on the same InfantryHealth as the
 * spawn scale.
 */
namespace Quellor;

/// <summary>What wave, modifier, rank and map make of an enemy's body and pay.</summary>
public static class ScalingTuning
{
    private const float BulwarkHealth = 2f;
    private const float KnifeReferenceHp = 100f;
    private const int KnifeOneShotLastWave = 15;
    private const float KnifeMargin = 1.02f;

    public static EnemyScaling ForWave(int wave, WaveModifier modifier, bool elite, EnemyRole role)
    {
        EnemyScaling scaling;
        // Legacy roles get their curve by wave alone; the others start from the default and are
        // adjusted by role.
        if (ThreatTuning.ClassOf(role) == ThreatTuning.RoleClass.Legacy)
        {
            scaling = ThreatTuning.Legacy(wave);
            if (role == EnemyRole.Heavy) scaling.health *= ClimbTuning.HeavyHealth(wave);
        }
        else
        {
            scaling = EnemyScaling.Default;
            ThreatTuning.ApplyInfantry(ref scaling, wave, role);
        }

        if (elite)
        {
            scaling.health *= 1.6f;
            scaling.damage *= 1.1f;
            scaling.accuracy *= 1.15f;
            scaling.aggression *= 1.25f;
        }

        // The cap follows the elite bonus, so an elite can't exceed it, and precedes Swarm, which
        // still cuts a capped value to 75 percent.
        if (role == EnemyRole.Kite) scaling.health = Math.Min(scaling.health, ThreatTuning.KiteHealthCap);
        if (modifier == WaveModifier.Haze) scaling.accuracy *= 0.9f;
        if (modifier == WaveModifier.Swarm) scaling.health *= 0.75f;
        return scaling;
    }

    /// <summary>The factor on an archetype's hit points when it spawns.</summary>
    public static float SpawnHealthScale(
        EnemyRole role, EnemyVariant variant, int wave, float scalingHealth, float heavyHealth, float infantryToughness, float badge,
        float bossScale, float archetypeHealth, float bombHealth)
    {
        // Bosses are handled before the switch and use the tier without MapDifficulty.Health,
        // since BossHealth is their map factor.
        if (BossDefs.IsBoss(role))
            return InfantryHealthTier(wave, role) * bossScale * MapDifficulty.BossHealth * infantryToughness * heavyHealth * scalingHealth * badge;
        // Order matters: the bomb-carrying Hound must match before the plain one. Its factor
        // divides by the archetype's health, so that multiplying by it again yields bombHealth:
        // 200 over a base of 80 gives 2.5. The floor of 1 prevents division by zero.
        return role switch
        {
            EnemyRole.Kite => scalingHealth * MapDifficulty.Health(wave) * heavyHealth
                * (wave >= ThreatTuning.KiteEndgameFrom ? ThreatTuning.KiteEndgameHealth : 1f) * badge,
            EnemyRole.Heavy => BulwarkHealth * scalingHealth * MapDifficulty.Health(wave) * heavyHealth * badge,
            EnemyRole.Hound when variant == EnemyVariant.Bomb => bombHealth / Math.Max(archetypeHealth, 1f) * badge,
            EnemyRole.Hornet when variant == EnemyVariant.Bomber => DroneRules.BomberHealth / Math.Max(archetypeHealth, 1f) * InfantryHealth(wave, role) * infantryToughness * scalingHealth * badge,
            EnemyRole.Hound => Math.Min(scalingHealth, 1.25f) * badge,
            _ => InfantryHealth(wave, role) * infantryToughness * scalingHealth * badge,
        };
    }

    public static float InfantryHealthTier(int wave, EnemyRole role) => ThreatTuning.InfantryHealth(wave, role);

    public static float InfantryHealth(int wave, EnemyRole role) => InfantryHealthTier(wave, role) * MapDifficulty.Health(wave);

    /// <summary>
    /// An elite in a Swarm wave pays 1.5 * 0.8 = 1.2 times the map's reward. VariantReward isn't
    /// included here.
    /// </summary>
    public static float RewardMultiplier(WaveModifier modifier, bool elite) =>
        (elite ? 1.5f : 1f) * (modifier == WaveModifier.Swarm ? 0.8f : 1f) * MapDifficulty.Reward;

    public static float VariantReward(EnemyVariant variant) => variant switch
    {
        EnemyVariant.Bomb => 1.5f,
        EnemyVariant.Explosive => 1.33f,
        _ => 1f,
    };

    /// <summary>A knife ends a plain soldier in one hit through wave 15, and stays at that value afterwards.</summary>
    public static float KnifeDamage(int wave)
    {
        // Clamping holds the damage at its wave 15 value from then on, while InfantryHealth is
        // still asked for the real wave when enemies spawn.
        wave = Math.Clamp(wave, 1, KnifeOneShotLastWave);
        return InfantryHealth(wave, EnemyRole.Standard) * KnifeReferenceHp * KnifeMargin;
    }
}
