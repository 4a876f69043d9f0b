namespace Quellor;

/// <summary>
/// Turns a gun's recoil into the kick of one shot: the first shots of a string go straight up, later ones wander in the gun's own pattern,
/// so that a burst can be learned.
/// </summary>
public static class FeelV4Recoil
{
    private const int CleanShots = 2, RampShots = 4;
    private const float RampStart = 0.85f;
    private const float PatternWeight = 0.7f, RandomWeight = 0.3f, PatternAmp = 0.6f, PatternFreq = 0.55f;

    /// <summary>Seconds after which a string of shots is over.</summary>
    private const float BurstResetGap = 0.25f;

    private const float RecoverRate = 9f, RecoverDelay = 0.08f;

    /// <summary>Each shot of a slow gun is the first of its string, and goes straight up.</summary>
    public static bool KicksAside(WeaponData gun) => gun.FireInterval < BurstResetGap;

    /// <summary>The side that a gun pulls to, from -1 to 1.</summary>
    public static float Drift(string? name) => RecoilTable.Find(name)?.Drift ?? 0.25f;

    /// <summary>Where the gun's pattern starts, in radians.</summary>
    public static float Seed(string? name)
    {
        if (RecoilTable.Find(name) is { } tune) return tune.Phase;
        return string.IsNullOrEmpty(name) ? 0.3061f : StableHash.Of(name) % 62_832 / 10_000f;
    }

    public static float Pattern(float drift, float seed, int shot) => Math.Clamp(MathF.Sin(shot * PatternFreq + seed) * PatternAmp + drift, -1f, 1f);

    /// <param name="chance">Drawn anew for each shot, from -1 to 1.</param>
    public static float Horizontal(float horizontal, int shot, float drift, float seed, float chance) =>
        shot <= CleanShots ? 0f : (chance * RandomWeight + Pattern(drift, seed, shot) * PatternWeight) * horizontal;

    /// <summary>Guns that fire strings start softly.</summary>
    public static float VerticalScale(int shot, bool ramps) =>
        ramps && shot < RampShots ? RampStart + (1f - RampStart) * Math.Max(shot - 1, 0) / (RampShots - 1) : 1f;

    public static int NextShot(int previous, float gapSinceLastShot, bool sameGun) =>
        sameGun && previous > 0 && gapSinceLastShot < BurstResetGap ? previous + 1 : 1;

    /// <summary>What is left of a kick that returns: the same after one long frame as after many short ones.</summary>
    /// <param name="timeSinceShot">At the end of the step. Only what lies beyond the delay counts.</param>
    public static float RecoverStep(float magnitude, float delta, float timeSinceShot)
    {
        var time = Math.Min(delta, timeSinceShot - RecoverDelay);
        if (magnitude <= 0f || time <= 0f) return magnitude;
        if (magnitude <= 1f) return Math.Max(0f, magnitude - RecoverRate * time);
        // Above one degree it falls by a share of itself, below by a fixed speed.
        var toOne = MathF.Log(magnitude) / RecoverRate;
        return time < toOne ? magnitude * MathF.Exp(-RecoverRate * time) : Math.Max(0f, 1f - RecoverRate * (time - toOne));
    }

    /// <summary>The kick of one shot of a player's gun, in degrees, and the share of it that returns.</summary>
    /// <param name="shot">Its number in the string, from 1.</param>
    /// <param name="chance">From the string that counts the shots.</param>
    public static (float Vertical, float Horizontal, float Recoverable) Kick(WeaponData? gun, int shot, float vertical, float horizontal, float chance)
    {
        var name = gun.Live()?.displayName;
        var ramps = gun.Exists() && (gun.automatic || gun.IsBurst);
        var aside = Horizontal(horizontal, shot, Drift(name), Seed(name), chance);
        return (vertical * VerticalScale(shot, ramps), aside, gun.Live()?.recoilRecovery ?? 0.7f);
    }

    /// <summary>Counts the shots of a string.</summary>
    public sealed class Burst
    {
        private int _shot;
        private double _lastShotTime = -99;
        private WeaponData? _gun;
        private float _beside;

        /// <returns>The number of this shot, from 1.</returns>
        public int Next(WeaponData gun, double now)
        {
            _shot = NextShot(_shot, (float)(now - _lastShotTime), ReferenceEquals(gun, _gun));
            _gun = gun;
            _lastShotTime = now;
            return _shot;
        }

        /// <summary>Scatters the shots around the pattern. If it added up from shot to shot, nobody could learn the pattern.</summary>
        public float Chance()
        {
            var before = _shot <= CleanShots + 1 ? 0f : _beside;
            _beside = Dice.Rules.Range(-0.7f, 0.7f);
            return _beside - before;
        }
    }
}
