/*
 * Adds sparks, embers, flame and sound where armour-piercing and incendiary rounds strike.
 * RoundsHit handles bodies and sends armoured ones to ApCrack, while IncendiarySpit needs only a
 * point and a normal. Effects are skipped beyond a viewing distance.
 */
namespace Quellor;

// Special rounds where they strike: armour that cracks, fire that spits.
public sealed partial class Fx
{
    private const float CrackSeen = 90f, FireSeen = 60f, CrackPause = 0.06f;

    /// <summary>
    /// Shared by all cracks; the start at -9 lets the very first one sound.
    /// </summary>
    private static float _lastCrackSound = -9f;

    /// <summary>Special rounds strike a body. Nobody sees what they can't do to it.</summary>
    public static void RoundsHit(Health health, RoundsKind rounds, Vector3 point, Vector3 normal, Vector3 direction)
    {
        if (!health.Exists() || health.IsDead || health.team != Team.Enemies) return;
        if (rounds == RoundsKind.ArmorPiercing && ShotTargets.IsArmored(health)) ApCrack(point, normal, direction);
        if (rounds != RoundsKind.Incendiary || !RoundsRules.CatchesFire(health)) return;
        Burn(health);
        // Comes after Burn, so a distant enemy still burns and only the embers are saved.
        if (ViewerDistance(point) > FireSeen) return;
        for (var i = FxQuality.Scaled(3, 1); i > 0; i--) I._embers.Emit(point, (normal + Anywhere(0.6f)) * Rand(1.5f, 3.5f), Rand(0.03f, 0.05f), Rand(0.3f, 0.6f), new Color(1f, 0.7f, 0.3f));
    }

    /// <summary>Burning metal that flies off whatever it strikes.</summary>
    public static void IncendiarySpit(Vector3 point, Vector3 normal)
    {
        if (!Dice.Effects.Chance(Maths.Lerp(0.35f, 0.6f, FxQuality.Fire)) || ViewerDistance(point) > FireSeen) return;
        I._embers.Emit(point + normal * 0.03f, (normal + Anywhere(0.7f)) * Rand(1.5f, 3.5f), Rand(0.025f, 0.045f), Rand(0.25f, 0.5f), new Color(1f, 0.65f, 0.3f));
        // Rolled only after the first chance has passed, so a flame shows on about 10 to 18
        // percent of near hits.
        if (Dice.Effects.Chance(0.3f)) I._fire.Emit(point + normal * 0.08f, normal * 0.6f + Vector3.UnitY * 0.5f, Rand(0.12f, 0.2f), Rand(0.12f, 0.18f), new Color(1f, 0.7f, 0.4f, 0.9f));
    }

    private static void ApCrack(Vector3 point, Vector3 normal, Vector3 direction)
    {
        if (ViewerDistance(point) > CrackSeen) return;
        // Halfway between normal and ricochet: (0.6, -0.8) on a floor bounces to (0.6, 0.8), and
        // the sparks lean to (0.32, 0.95).
        var axis = (normal + Vector3.Reflect(direction, normal)).Direction();
        I._flashCore.Emit(point + normal * 0.03f, default, Rand(0.22f, 0.3f), 0.05f, new Color(0.85f, 0.93f, 1f));
        for (var i = FxQuality.Scaled(10, 5); i > 0; i--)
            I._sparks.Emit(point + normal * 0.02f, Cone(axis, 0.9f) * Rand(5f, 13f), Rand(0.014f, 0.024f), Rand(0.08f, 0.22f), new Color(Rand(0.8f, 1f), Rand(0.9f, 1f), 1f));
        // Only the sound is held back; pellets landing together each keep their sparks.
        if (Now - _lastCrackSound <= CrackPause) return;
        _lastCrackSound = Now;
        AudioPlayer.Cue3D("Bullets/ricochet__hit", Sfx.Ricochet, point, 0.45f, Rand(1.2f, 1.4f), 40f, Rand(1.1f, 1.25f));
    }
}
