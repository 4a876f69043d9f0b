namespace Quellor;

/// <summary>What prestige does for a player's armour while he fights. On the host, a step with each frame.</summary>
public sealed class PrestigeArmor(PlayerCombat player)
{
    /// <summary>Seconds without a hit until armour comes back by itself, and how far it does.</summary>
    private const float RegenAfter = 8f, RegenUpTo = 150f;

    /// <summary>Seconds for which a kill by gun protects.</summary>
    private const float KillProtects = 2f;

    /// <summary>Share of his health below which he gets emergency armour, once in a wave.</summary>
    private const float EmergencyBelow = 0.3f;

    private float _lastGunKill = -999f;
    private int _emergencyWave = -1;

    public void GunKill() => _lastGunKill = Clock.Time;

    public void Tick(Health body, float delta)
    {
        body.ArmorWearScale = PrestigeRules.Less(Of(PrestigeStat.ArmorWear));
        var resists = Clock.Time - _lastGunKill < KillProtects ? Of(PrestigeStat.GunKillResist) : 0f;
        if (resists > 0f && body.IsAlive) body.IncomingScale.Hold(this, PrestigeRules.Less(resists));
        else body.IncomingScale.Release(this);
        if (!body.IsAlive) return;
        var (wave, emergency) = (WaveDirector.I.Live()?.CurrentWave ?? 0, Of(PrestigeStat.EmergencyArmor));
        if (emergency > 0f && _emergencyWave != wave && body.Current < EmergencyBelow * body.max)
        {
            _emergencyWave = wave;
            body.AddArmor(emergency, PrestigeHooks.ArmorCap(player));
        }

        var regen = Of(PrestigeStat.ArmorRegen);
        if (regen > 0f && Clock.Time - body.LastDamageTime >= RegenAfter) body.AddArmor(regen * delta, Math.Min(RegenUpTo, PrestigeHooks.ArmorCap(player)));
    }

    private float Of(PrestigeStat stat) => PrestigeHooks.Total(player.Object, stat);
}
