namespace Quellor;

/// <summary>
/// What a companion is worth by its row in the table: how much damage it does, how much it takes, how soon it gets somebody up. The bars on
/// its card show it, and <see cref="Problems"/> tells a designer who has become too good.
/// </summary>
public static partial class CompanionBalance
{
    // How far the aim is off: metres at the muzzle and for each metre, the share that is left once settled, what moving adds; metres to the edge of a body.
    private const float AimBase = 0.2f, AimPerMetre = 0.012f, Settled = 0.5f, Moving = 1.3f, ErrorToSigma = 2f / 3f, TorsoRadius = 0.25f;

    // Shots in a burst and the pause after it, from afar and close by.
    private const float AutoBurst = 5f, AutoPause = 0.425f, AutoBurstClose = 7.5f, AutoPauseClose = 0.225f, TapsFar = 3f, TapsNear = 4.5f, TapPause = 0.375f;

    /// <summary>Seconds that a finger needs for a shot, and more for each metre.</summary>
    private const float TapJitter = 0.105f, TapPerMetre = 0.004f;

    /// <summary>Share of shots at the head, close by and from afar, and of those that land.</summary>
    private const float HeadsNear = 0.35f, HeadsFar = 0.12f, HeadLands = 0.7f;

    // A grenade: enemies in a blast, what the distance leaves of it, what isn't wasted, how often there is a chance; minutes that a wave lasts.
    private const float BlastTargets = 2.3f, BlastFalloff = 0.62f, BlastUseful = 0.85f, LaunchChances = 0.4f, WaveMinutes = 1.25f;

    /// <summary>Whoever has a launcher uses the gun for this share of the time, from so near.</summary>
    private const float CloseGunShare = 0.28f, CloseGunRange = 9f;

    /// <param name="Index">How good it is altogether; Wren is about 100.</param>
    /// <param name="Damage">A minute.</param>
    /// <param name="Health">What the enemy has to spend on it.</param>
    /// <param name="ReviveSeconds">To get there and to help somebody up.</param>
    /// <param name="Bars">For its card, each 0 to 1: damage, toughness, reviving.</param>
    public readonly record struct Row(CompanionDef Def, float Damage, float Health, float ReviveSeconds, float Index, (float Damage, float Toughness, float Revive) Bars);

    /// <param name="premium">With the bodies of 500 points that three of them have; else as if all had the usual one.</param>
    public static Row[] Table(bool premium = true)
    {
        var rows = Array.ConvertAll(CompanionDefs.All, def => new Row(def, GunDamage(def) + LauncherDamage(def), EffectiveHealth(def, premium), ReviveSeconds(def), 0f, default));
        var (wren, damage, health, revive) = (rows[0], rows.Max(static row => row.Damage), rows.Max(static row => row.Health), rows.Min(static row => row.ReviveSeconds));
        return Array.ConvertAll(rows, row => row with
        {
            Index = 100f * (0.45f * row.Damage / wren.Damage + 0.25f * MathF.Sqrt(row.Health / wren.Health) + 0.1f * row.Def.drawFire + 0.2f * wren.ReviveSeconds / row.ReviveSeconds),
            Bars = (row.Damage / damage, MathF.Sqrt(row.Health / health), revive / row.ReviveSeconds),
        });
    }

    private static float GunRange(CompanionDef def) => def.launcher ? CloseGunRange : def.engageRange;

    private static float GunDamage(CompanionDef def)
    {
        var (gun, range) = (def.modelGun, GunRange(def));
        var sigma = (AimBase + range * AimPerMetre) * Settled * Moving * def.aimError * ErrorToSigma;
        var hits = 1f - MathF.Exp(-TorsoRadius * TorsoRadius / (2f * sigma * sigma));
        var heads = def.headAim > 0f ? def.headAim : def.launcher || range < 15f ? HeadsNear : HeadsFar;
        return ShotsPerMinute(def, range) * hits * gun.DamageAt(range) * def.damageScale * (1f + heads * HeadLands * (gun.headMultiplier - 1f)) * def.uptime * (def.launcher ? CloseGunShare : 1f);
    }

    private static float ShotsPerMinute(CompanionDef def, float range)
    {
        var gun = def.modelGun;
        var (interval, slower) = (60f / Math.Max(1f, gun.rpm), range * TapPerMetre);
        float rate;
        if (def.singleShots || def.HasCloseGun) rate = 1f / Math.Max(def.singleShots ? def.shotPause : def.closeGunShotPause, interval + TapJitter + slower);
        else if (gun.automatic)
        {
            var (burst, pause) = def.launcher || range < 12f ? (AutoBurstClose, AutoPauseClose) : (AutoBurst, AutoPause);
            rate = burst / ((burst - 1f) * interval + pause);
        }
        else
        {
            var taps = range <= 15f ? TapsNear : TapsFar;
            rate = taps / ((taps - 1f) * (interval + TapJitter + slower) + TapPause);
        }

        return gun.mag * 60f / (gun.reload + gun.mag / rate);
    }

    private static float LauncherDamage(CompanionDef def)
    {
        if (!def.launcher) return 0f;
        var supply = def.roundsPerWave / WaveMinutes + (def.launcherRestockSeconds > 0f ? 60f / def.launcherRestockSeconds : 0f);
        return def.blastDamage * BlastFalloff * BlastTargets * BlastUseful * Math.Min(60f / def.launchInterval * LaunchChances, supply);
    }

    private static float EffectiveHealth(CompanionDef def, bool premium) =>
        (def.paid && !premium ? 100f + def.armor / 2f : def.health + def.armor) / Math.Max(0.1f, 1f - def.shieldBlock);

    private static float ReviveSeconds(CompanionDef def) => def.ReviveSeconds + def.followPreferred / Math.Max(1f, 0.9f * def.sprintSpeed);
}
