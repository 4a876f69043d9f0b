namespace Quellor;

/// <summary>How strong a support team is, and whom its medic helps when. Health in points, times in seconds, distances in metres.</summary>
public static class SupportTeamRules
{
    /// <summary>The medic looks so far for patients, and begins within reach of his hands.</summary>
    public const float HealSearch = 15f, HealTouch = 2.5f;

    /// <summary>One treatment gives so much at most, in so many seconds.</summary>
    public const float HealAmount = 35f, HealSeconds = 2f;

    /// <summary>Until the next treatment: after one that helped, and after one that came to nothing.</summary>
    public const float HealCooldown = 12f, HealRetry = 3f;

    /// <summary>After which he gives up to reach somebody.</summary>
    public const float HealGiveUp = 8f;

    public const float ReviveCooldown = 90f;
    public const int RevivesPerWave = 1;

    /// <summary>Between two rockets, and for which the launcher stays up once nothing flies any more.</summary>
    public const float RocketInterval = 3.5f, LauncherHold = 3f;

    /// <summary>Scratches are nothing for a medic.</summary>
    private const float HealMinMissing = 15f;

    /// <summary>Somebody else has to be worse off by this share of his health to call the medic away.</summary>
    private const float Loyalty = 0.15f;

    /// <summary>Two are equally hurt, and the nearer one comes first.</summary>
    private const float Same = 0.0001f;

    /// <summary>A little longer than a treatment takes: then it ends, whatever it has given.</summary>
    private const float HealAtMost = 2.75f;

    private const float RifleDamageScale = 0.6f, RocketBase = 120f, AirMultiplier = 2.5f;

    // One row a tier: the wave from which it is sent, the health of each soldier, and a factor on what he does to the enemy.
    private static readonly (int FromWave, float Health, float Damage)[] Tiers =
    [
        ( 1, 250f, 1f),
        ( 4, 290f, 1.25f),
        (10, 325f, 1.5f),
        (16, 375f, 1.7f),
        (22, 440f, 1.9f),
    ];

    /// <summary>Somebody whom the medic could treat.</summary>
    public readonly record struct Patient(float Current, float Max, float Distance)
    {
        public bool NeedsHelp => Max > 0f && Max - Current >= HealMinMissing && Distance <= HealSearch;
    }

    /// <summary>The later a team is called, the stronger it is.</summary>
    public static int TierOf(int wave) => Math.Max(0, Array.FindLastIndex(Tiers, tier => wave >= tier.FromWave));

    public static float HealthOf(int tier) => Row(tier).Health;

    public static float GunDamageOf(int tier) => Row(tier).Damage * RifleDamageScale;

    /// <summary>What a rocket does to an aircraft.</summary>
    public static float RocketDamageOf(int tier) => Row(tier).Damage * RocketBase * AirMultiplier;

    public static SupportRole RoleOfSlot(int slot) => slot switch { 1 => SupportRole.Medic, 2 => SupportRole.AntiAir, _ => SupportRole.Assault };

    /// <summary>Whoever has the smallest share of his health, but not for a little less than whom he has begun with.</summary>
    /// <param name="kept">Whom he is on his way to, or -1.</param>
    /// <returns>-1 when nobody needs him.</returns>
    public static int PickHealTarget(ReadOnlySpan<Patient> patients, int kept)
    {
        var (best, least) = (-1, float.MaxValue);
        for (var i = 0; i < patients.Length; i++)
        {
            if (!patients[i].NeedsHelp) continue;
            var share = patients[i].Current / patients[i].Max;
            if (best >= 0 && (share > least + Same || (share > least - Same && patients[i].Distance >= patients[best].Distance))) continue;
            (best, least) = (i, share);
        }

        return kept >= 0 && patients[kept].NeedsHelp && patients[kept].Current / patients[kept].Max <= least + Loyalty ? kept : best;
    }

    /// <summary>What a patient gets in a moment.</summary>
    /// <param name="given">So far in this treatment.</param>
    public static float HealStep(float given, float missing, float delta) => Math.Max(0f, Math.Min(HealAmount / HealSeconds * delta, Math.Min(HealAmount - given, missing)));

    public static bool HealDone(float given, float missing, float seconds) => missing <= 0.001f || given >= HealAmount - 0.001f || seconds >= HealAtMost;

    private static (int FromWave, float Health, float Damage) Row(int tier) => Tiers[Math.Clamp(tier, 0, Tiers.Length - 1)];
}
