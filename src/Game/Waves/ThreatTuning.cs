namespace Quellor;

/// <summary>How dangerous enemies are at a wave: how they aim, how fast they act, what they can take.</summary>
public static class ThreatTuning
{
    /// <summary>How fully a role follows the curves.</summary>
    public enum RoleClass
    {
        Gunner,

        /// <summary>Has tricks of its own, so its numbers grow less.</summary>
        Special,

        /// <summary>Has curves of its own.</summary>
        Legacy,
    }

    public const float KiteHealthCap = 1.15f;
    public const int KiteEndgameFrom = 61;
    public const float KiteEndgameHealth = 2f;

    /// <summary>Spread climbs over at most this many shots of a burst.</summary>
    public const int BurstClimbCap = 4;

    private const float AimAnchor = 1.45f;
    private const float SpecialWeight = 0.6f;
    private const int EndlessFromWave = 30;
    private const float PlayerShotCap = 45f;

    private const float FriendlySquadShare = 0.1f;
    private const float FriendlySentryShare = 0.1f;
    private const float FriendlyEquipShare = 0.3f;
    private const float FriendlyHealthShare = 0.25f;
    private const float FriendlyGunShare = 0.2f;

    // One column a tier.
    private static readonly int[] TierStartWave    = [1,     4,     10,    16,     22];
    private static readonly float[] AimRatio       = [0.82f, 1f,    1.09f, 1.25f,  1.4f];
    private static readonly float[] Tempo          = [0.9f,  1f,    1.1f,  1.2f,   1.3f];
    private static readonly float[] BossTierDamage = [0.85f, 1f,    1.15f, 1.25f,  1.35f];
    private static readonly float[] BossTierHealth = [0.76f, 1f,    1.36f, 1.5f,   1.76f];
    private static readonly float[] SettleStart    = [2f,    1.85f, 1.75f, 1.65f,  1.55f];
    private static readonly float[] SettleTime     = [1.8f,  1.5f,  1.35f, 1.2f,   1.05f];
    private static readonly float[] BurstClimb     = [0.12f, 0.08f, 0.06f, 0.045f, 0.035f];

    // One column a phase of the run.
    private static readonly string[] PhaseNames  = ["LEARN AND SURVIVE", "BUILD PRESSURE", "TEST YOUR BUILD", "ENDGAME", "FINAL CHALLENGE"];
    private static readonly int[] PhaseStartWave = [1, 11, 31, 61, 91];

    // One column a point of the curves.
    private static readonly int[] CurveWave      = [1,     10,    30,    60,    90,    100];
    private static readonly float[] HealthCurve  = [0.76f, 1.25f, 2.3f,  3.05f, 3.85f, 4.15f];
    private static readonly float[] DamageCurve  = [0.85f, 1f,    1.28f, 1.42f, 1.51f, 1.54f];

    public static RoleClass ClassOf(EnemyRole role) => role switch
    {
        EnemyRole.Standard or EnemyRole.Rusher or EnemyRole.Flanker or EnemyRole.Marksman => RoleClass.Gunner,
        EnemyRole.Heavy or EnemyRole.Kite or EnemyRole.Hound => RoleClass.Legacy,
        _ => RoleClass.Special,
    };

    public static float Weigh(float value, RoleClass kind) => kind == RoleClass.Special ? 1f + SpecialWeight * (value - 1f) : value;

    /// <summary>0 (recruits) to 4 (elite).</summary>
    public static int Tier(int wave) => Step(TierStartWave, wave);

    /// <summary>The part of the run, 0 to 4.</summary>
    public static int Phase(int wave) => Step(PhaseStartWave, wave);

    public static string PhaseName(int phase) => PhaseNames[Math.Clamp(phase, 0, PhaseNames.Length - 1)];

    /// <summary>The wave whose threat the current map plays at.</summary>
    public static int ThreatWave(int wave) => wave + MapDifficulty.ThreatLead(wave);

    public static float WaveHealth(int wave) => CurveAt(HealthCurve, wave);

    public static float WaveDamage(int wave) => CurveAt(DamageCurve, wave);

    public static float InfantryHealth(int wave, EnemyRole role) =>
        BossDefs.IsBoss(role) ? BossHealth(wave) : Weigh(WaveHealth(wave), ClassOf(role));

    public static float BossHealth(int wave) =>
        Endless(wave, 0.01f, 1.15f) * (1f + 0.6f * (Curve(BossTierHealth, wave) - 1f)) * ClimbTuning.Health(wave);

    public static float BossDamage(int wave)
    {
        var threat = ThreatWave(wave);
        return ThreatCurve(BossTierDamage, threat) * Endless(threat, 0.01f, 1.15f);
    }

    /// <summary>Sets everything but health.</summary>
    public static void ApplyInfantry(ref EnemyScaling scaling, int wave, EnemyRole role)
    {
        var kind = ClassOf(role);
        var threat = ThreatWave(wave);
        scaling.accuracy = Endless(threat, 0.005f, 1.05f) * (Weigh(ThreatCurve(AimRatio, threat), kind) * AimAnchor) * ClimbTuning.Aim(wave);
        scaling.damage = BossDefs.IsBoss(role) ? BossDamage(wave) : WaveDamage(threat);
        scaling.reaction = scaling.burstPause = 1f / Weigh(ThreatCurve(Tempo, threat), kind);
        scaling.settleStart = ThreatCurve(SettleStart, threat);
        scaling.settleTime = ThreatCurve(SettleTime, threat);
        scaling.burstClimb = ThreatCurve(BurstClimb, threat);
        scaling.aggression = LegacyAggression(wave);
    }

    public static float LegacyAggression(int wave)
    {
        if (wave < 4) return 0.85f + 0.15f * Maths.Clamp01((wave - 1) / 3f);
        var grown = 1f + 0.3f * Maths.Clamp01((wave - 4) / 6f);
        return wave < 11 ? grown : grown * Math.Min(1f + 0.03f * (wave - 10), 1.4f);
    }

    /// <summary>The curves of heavies, gunships and hounds.</summary>
    public static EnemyScaling Legacy(int wave)
    {
        var scaling = EnemyScaling.Default;
        if (wave < 4)
        {
            var part = Maths.Clamp01((wave - 1) / 3f);
            scaling.damage = 0.75f + 0.17f * part;
            scaling.accuracy = 0.7f + 0.2f * part;
        }
        else
        {
            var part = Maths.Clamp01((wave - 4) / 6f);
            scaling.damage = 1f + 0.12f * part;
            scaling.accuracy = 1f + 0.15f * part;
        }

        if (wave > 10)
        {
            var past = wave - 10;
            scaling.health *= Math.Min(1f + 0.025f * past, 1.5f);
            scaling.damage *= Math.Min(1f + 0.02f * past, 1.35f);
            scaling.accuracy *= Math.Min(1f + 0.015f * past, 1.3f);
        }

        scaling.aggression = LegacyAggression(wave);
        return scaling;
    }

    public static float Endless(int wave, float perWave, float cap) => Math.Min(1f + perWave * Math.Max(wave - EndlessFromWave, 0), cap);

    /// <summary>The players' side grows with the enemy, by a share of the enemy's growth.</summary>
    public static float Share(float share, float enemy) => Math.Max(1f, 1f + share * (enemy - 1f));

    public static float FriendlySquadDamage(int wave) => Share(FriendlySquadShare, WaveHealth(wave));

    public static float FriendlyGunDamage(int wave) => Share(FriendlyGunShare, WaveHealth(wave));

    public static float FriendlySentryDamage(int wave) => Share(FriendlySentryShare, WaveHealth(wave));

    public static float FriendlyEquipDamage(int wave) => Share(FriendlyEquipShare, WaveHealth(wave));

    public static float FriendlyBlastOn(EnemyRole role, int wave) =>
        ClassOf(role) == RoleClass.Legacy || BossDefs.IsBoss(role) ? 1f : FriendlyEquipDamage(wave);

    /// <summary>What hits on companions and structures are divided by.</summary>
    public static float FriendlyHealth(int wave) => Share(FriendlyHealthShare, WaveDamage(wave));

    /// <summary>No single enemy bullet takes more from a player.</summary>
    public static float PlayerShotDamage(float amount) => Math.Min(amount, PlayerShotCap);

    /// <summary>The tier's value; the first tier grows into the second over waves 1 to 4.</summary>
    public static float Curve(float[] table, int wave) =>
        wave >= TierStartWave[1] ? table[Tier(wave)] : table[0] + Maths.Clamp01((wave - 1) * 0.25f) * (table[1] - table[0]);

    /// <summary>Like <see cref="Curve"/>, but the later tiers grow into one another, too.</summary>
    public static float ThreatCurve(float[] table, int wave)
    {
        var tier = Tier(wave);
        var (into, over) = (wave - TierStartWave[tier] + 1, tier == TierStartWave.Length - 1 ? 8f : 4f);
        if (tier < 2 || (into > over && tier < TierStartWave.Length - 1)) return Curve(table, wave);
        return table[tier - 1] + Math.Min(into / over, 1f) * (table[tier] - table[tier - 1]);
    }

    /// <summary>Straight lines between the points, and on along the last one.</summary>
    public static float CurveAt(float[] values, int wave)
    {
        if (wave <= CurveWave[0]) return values[0];
        var next = 1;
        while (next < CurveWave.Length - 1 && wave > CurveWave[next]) next++;
        var part = (float)(wave - CurveWave[next - 1]) / (CurveWave[next] - CurveWave[next - 1]);
        return values[next - 1] + part * (values[next] - values[next - 1]);
    }

    private static int Step(int[] starts, int wave)
    {
        var step = 0;
        while (step < starts.Length - 1 && wave >= starts[step + 1]) step++;
        return step;
    }
}
