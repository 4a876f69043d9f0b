/*
 * Draws electric shots from muzzle to aftermath out of the same few parts: core flashes, blue
 * sparks and ElectricArc. OrbGlow is meant to run once a frame with a timer that its caller owns,
 * while the other methods each show a single event. ShockNova also probes the surroundings, so
 * that its arcs stop at walls and its scorch finds the ground.
 */
namespace Quellor;

// What electric weapons show: the orb in flight, its zaps, its burst and what crackles on afterwards.
public sealed partial class Fx
{
    private const float ShockScorchLife = 20f;

    /// <summary>One frame of a flying orb.</summary>
    /// <param name="nextArc">Seconds until its next arc; the caller keeps them.</param>
    public static void OrbGlow(Transform orb, Vector3 velocity, float delta, ref float nextArc)
    {
        var (fx, at) = (I, orb.Position);
        fx._flashCore.Emit(at, default, Rand(0.14f, 0.19f), 0.05f, new Color(0.62f, 0.8f, 1f));
        if (Dice.Effects.Chance(0.6f)) fx._flashCore.Emit(at, default, Rand(0.4f, 0.55f), 0.06f, new Color(0.32f, 0.52f, 1f, 0.22f));
        // The sparks start half a frame's travel behind the orb, 0.16 at speed 20 and a delta of
        // 0.016, which fills the gap between two frames.
        if (Dice.Effects.Chance(Maths.Lerp(0.3f, 0.6f, FxQuality.Sparks)))
            fx._sparks.Emit(at - velocity * delta * 0.5f + Anywhere(0.06f), Anywhere(1.2f) - velocity * 0.05f, Rand(0.008f, 0.014f), Rand(0.12f, 0.22f), ArcBlue);
        // At most one arc a call, however long the frame, as the timer is set afresh and not
        // topped up. Starting it at 0 gives an arc at once.
        nextArc -= delta;
        if (nextArc > 0f) return;
        nextArc = Rand(0.05f, 0.09f);
        ElectricArc(at + Anywhere(0.04f), at + Dice.Effects.OnSphere() * Rand(0.18f, 0.36f), Rand(0.04f, 0.07f), 0.012f, on: orb, onto: orb);
    }

    /// <summary>From the orb into a body.</summary>
    public static void ShockZap(Transform orb, Combatant? target)
    {
        if (!target.Exists()) return;
        var (from, to) = (orb.Position, target.ChestPoint + Anywhere(0.15f));
        ElectricArc(from, to, Rand(0.09f, 0.13f), 0.032f, on: orb, onto: target.Transform);
        // A thinner second arc ends up to 0.25 beside the first, so the zap looks forked; it is
        // left out at Sparks 0.
        if (FxQuality.Sparks > 0f) ElectricArc(from, to + Anywhere(0.25f), Rand(0.06f, 0.1f), 0.016f, on: orb, onto: target.Transform);
        // Points from the body to the orb, so the sparks spray back towards where the zap came
        // from.
        var back = (from - to).Direction();
        for (var i = FxQuality.Scaled(5, 2); i > 0; i--) I._sparks.Emit(to, (back + Anywhere(1f)) * Rand(1.5f, 4f), Rand(0.012f, 0.022f), Rand(0.12f, 0.3f), ArcBlue);
    }

    /// <summary>The orb bursts.</summary>
    public static void ShockNova(Vector3 at, float radius)
    {
        var fx = I;
        fx._flashCore.Emit(at, default, 1.3f, 0.09f, new Color(0.7f, 0.85f, 1f));
        fx._flashCore.Emit(at, default, 2.3f, 0.15f, new Color(0.3f, 0.5f, 1f, 0.45f));
        // Scales with radius, unlike the two flashes above, whose sizes are fixed.
        fx._ringShock.Emit(at, default, 1.5f * radius, 0.16f, new Color(0.65f, 0.8f, 1f, 0.28f));
        for (var i = FxQuality.Scaled(26, 12); i > 0; i--) fx._sparks.Emit(at, Dice.Effects.OnSphere() * Rand(3.5f, 11f), Rand(0.016f, 0.03f), Rand(0.22f, 0.55f), ArcBlue);
        for (var i = Maths.RoundToInt(Maths.Lerp(4f, 7f, FxQuality.Sparks)); i > 0; i--)
        {
            var way = Dice.Effects.OnSphere();
            // Steep downward arcs are mirrored upwards, -0.6 becoming 0.6, or many would end in
            // the floor at once. Slightly falling ones stay.
            if (way.Y < -0.3f) way.Y = -way.Y;
            var length = radius * Rand(0.45f, 0.95f);
            // Cuts the arc at the first wall, so that it ends there and does not pass through.
            if (Physics.Ray(at, way, length, Combatant.EnvMask, out var wall)) length = wall.Distance;
            ElectricArc(at, at + way * length, Rand(0.12f, 0.22f), Rand(0.02f, 0.035f));
        }

        if (FxQuality.BurstSmoke && FxQuality.Smoke > 0f) fx._smoke.Emit(at + Vector3.UnitY * 0.2f, Vector3.UnitY * 0.6f, Rand(0.7f, 1f), Rand(1f, 1.5f), new Color(0.55f, 0.57f, 0.6f, 0.22f));
        // Starts 0.3 up so that a burst right on the floor doesn't begin beneath it, and so
        // reaches 1.3 below the burst. Higher up there is no scorch.
        if (Physics.Ray(at + Vector3.UnitY * 0.3f, -Vector3.UnitY, 1.6f, Combatant.EnvMask, out var ground)) Spread(fx._scorches, ground, Rand(1.1f, 1.5f), ShockScorchLife, 0.013f);
        ShockLight(at + Vector3.UnitY * 0.4f, 6f, 11f, 0.28f);
    }

    /// <summary>One crackle of the field that a burst leaves.</summary>
    public static void ShockLinger(Vector3 at, float radius)
    {
        var from = at + Anywhere(0.3f * radius);
        var way = Dice.Effects.OnSphere();
        // Turned upwards and halved, -0.8 becoming 0.4. The direction is then shorter than 1, so
        // these arcs are shorter and flatter.
        if (way.Y < 0f) way.Y *= -0.5f;
        ElectricArc(from, from + way * Rand(0.3f, 0.9f), Rand(0.05f, 0.09f), Rand(0.012f, 0.02f));
        if (Dice.Effects.Chance(0.5f)) I._sparks.Emit(from, Dice.Effects.OnSphere() * Rand(1f, 3f), 0.012f, Rand(0.1f, 0.25f), ArcBlue);
    }

    /// <summary>
    /// Forward should have length 1, as it scales the offsets of flash and light.
    /// </summary>
    public static void ShockMuzzle(Vector3 at, Vector3 forward)
    {
        var fx = I;
        fx._flashCore.Emit(at + forward * 0.08f, forward * 1.2f, 0.42f, 0.06f, new Color(0.65f, 0.82f, 1f));
        for (var i = FxQuality.Scaled(10, 5); i > 0; i--) fx._sparks.Emit(at, Cone(forward, 0.45f) * Rand(4f, 9f), Rand(0.012f, 0.022f), Rand(0.1f, 0.24f), ArcBlue);
        // Two arcs with a roll each, so they part like a fork.
        ElectricArc(at, at + Cone(forward, 0.6f) * Rand(0.3f, 0.6f), 0.06f, 0.016f);
        ElectricArc(at, at + Cone(forward, 0.6f) * Rand(0.3f, 0.6f), 0.05f, 0.012f);
        ShockLight(at + forward * 0.3f, 3f, 6f, 0.12f);
    }

    /// <summary>On the coils of a gun in the own hands.</summary>
    public static void CoilCrackle(Vector3 at) =>
        ElectricArc(at, at + Dice.Effects.OnSphere() * Rand(0.025f, 0.05f), Rand(0.04f, 0.07f), 0.004f, 0.008f, layer: GameLayers.ViewModel);

    /// <summary>
    /// A random offset scaled by within. It serves for positions and, added to a direction, for
    /// scatter; RoundsHit and IncendiarySpit use it too.
    /// </summary>
    private static Vector3 Anywhere(float within) => Dice.Effects.InsideSphere() * within;
}
