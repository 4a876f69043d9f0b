/*
 * Answers a bullet strike with particles, a hole and a sound. Impact cleans up the directions and
 * scales the effect by the viewer's distance, then Strike hands over to one method per surface,
 * which emits into the shared particle systems. Sounds pass through a common pause, so a volley of
 * pellets doesn't stack them.
 */
namespace Quellor;

// Where a bullet strikes: each surface answers in its own way.
public sealed partial class Fx
{
    private const float ImpactSoundPause = 0.04f;
    private const float ImpactHeard = 35f;
    private const float ImpactSeen = 110f;

    /// <summary>
    /// Shared by all impacts, whatever their surface. Starting at -1 lets a sound through even at
    /// time 0.
    /// </summary>
    private static float _lastImpactSound = -1f;

    /// <param name="decal">May leave a hole.</param>
    /// <param name="incoming">The way the bullet came.</param>
    /// <param name="size">1 for a bullet, less for a pellet.</param>
    public static void Impact(Vector3 point, Vector3 normal, SurfaceType surface, bool decal, Vector3 incoming, float size, bool silent)
    {
        // A normal without length falls back to straight up, and a missing bullet direction to
        // straight into the surface, so the methods below get usable directions.
        var n = normal.Direction(Vector3.UnitY);
        var d = incoming.Direction(-n);
        var distance = ViewerDistance(point);
        var amount = distance > 45f ? size * 0.5f : size;
        // Far strikes get fewer but larger puffs: beyond 45 m amount is halved, while grow is 1 up
        // to 30 m, 1.5 at 45 m and 2 from 60 m on.
        var grow = Math.Clamp(distance / 30f, 1f, 2f);
        var fx = I;
        if (distance < ImpactSeen) fx.Strike(point, n, d, surface, amount, distance, grow);
        // Not bound to ImpactSeen, so a distant wall still gets its hole for when the viewer comes
        // near.
        if (decal) fx.Hole(point, n, surface);
        if (!silent) ImpactSound(point, surface, distance);
    }

    private void Strike(Vector3 point, Vector3 n, Vector3 d, SurfaceType surface, float amount, float distance, float grow)
    {
        switch (surface)
        {
            case SurfaceType.Metal: HitMetal(point, n, d, amount); break;
            case SurfaceType.Wood: HitWood(point, n, amount, grow); break;
            case SurfaceType.Dirt: HitDirt(point, n, amount, grow); break;
            case SurfaceType.Salt: HitSalt(point, n, amount, grow); break;
            case SurfaceType.Water: HitWater(point, n, amount); break;
            case SurfaceType.Glass: HitGlass(point, n, d, amount); break;
            // Must stand before the plain Flesh case, which catches body hits only when blood is
            // off.
            case SurfaceType.Flesh when GoreRules.BloodEnabled: Blood(point, n, d, amount, distance); break;
            case SurfaceType.Flesh: HitBody(point, n, d, amount, distance, grow); break;
            // Also takes every surface without a case of its own.
            default: HitConcrete(point, n, amount, grow); break;
        }
    }

    private static void ImpactSound(Vector3 point, SurfaceType surface, float distance)
    {
        // Unscaled time keeps the pause at 0.04 real seconds, at most 25 sounds a second, when
        // game time is slowed.
        if (distance >= ImpactHeard || Clock.UnscaledTime - _lastImpactSound < ImpactSoundPause) return;
        var glass = surface == SurfaceType.Glass;
        if ((glass ? SoundBank.Named("Debris/glass__break") : SoundBank.Impact(surface)) is not { } clip) return;
        // Noted only once a clip is found, so a surface without one doesn't silence the next
        // strike.
        _lastImpactSound = Clock.UnscaledTime;
        AudioPlayer.Play3D(clip, point, glass ? 0.22f : surface == SurfaceType.Flesh ? 0.35f : 0.5f, glass ? Rand(1.3f, 1.5f) : Rand(0.92f, 1.08f), ImpactHeard);
    }

    private void HitConcrete(Vector3 p, Vector3 n, float amount, float grow)
    {
        _flashCore.Emit(p + n * 0.03f, default, Rand(0.08f, 0.13f) * grow, 0.03f, new Color(1f, 0.86f, 0.62f, 0.8f));
        for (var i = Count(3, 4, amount); i > 0; i--)
        {
            var (s, b) = (Rand(0.3f, 0.55f), Rand(0.74f, 0.84f));
            // The offset grows with the puff, to keep big ones from being cut by the wall: s = 0.4
            // and grow = 2 give 0.25 m.
            _dust.Emit(p + n * (s * grow * 0.25f + 0.05f), Cone(n, 0.6f) * Rand(0.8f, 2.2f), s * grow, Rand(1.1f, 2f), new Color(b, 0.97f * b, 0.92f * b, 0.6f));
        }

        // One quick, narrow jet straight off the wall, on top of the slow cloud.
        _dust.Emit(p + n * 0.05f, Cone(n, 0.15f) * Rand(4f, 6f), Rand(0.16f, 0.22f) * grow, 0.5f, new Color(0.9f, 0.87f, 0.82f, 0.7f));
        for (var i = Count(4, 7, amount); i > 0; i--)
        {
            var g = Rand(0.35f, 0.6f);
            _chips.Emit(p + n * 0.02f, Cone(n, 0.9f) * Rand(2.5f, 6.5f), Rand(0.012f, 0.03f), Rand(0.5f, 1f), new Color(g, 0.97f * g, 0.93f * g));
        }

        if (Dice.Effects.Chance(0.35f)) Sparkle(p, n, 2, 0.8f, 3f, 7f, new Color(1f, 0.7f, 0.35f));
    }

    private void HitMetal(Vector3 p, Vector3 n, Vector3 d, float amount)
    {
        // Leans the spark cone away from the surface: a bullet coming in at 45 degrees bounces at
        // 45, but the axis rises to about 62.
        var axis = Bounced(n, d);
        _flashCore.Emit(p + n * 0.03f, default, Rand(0.16f, 0.24f), 0.04f, new Color(1f, 0.9f, 0.72f));
        for (var i = Count(8, 14, amount); i > 0; i--)
            _sparks.Emit(p + n * 0.02f, Cone(axis, 0.7f) * Rand(3f, 11f), Rand(0.012f, 0.024f), Rand(0.08f, 0.28f), new Color(1f, Rand(0.62f, 0.85f), Rand(0.3f, 0.45f)));
        // A single streak along the exact bounce, without that lean. At up to 40 for 0.05 s it
        // covers no more than about 2 m.
        _sparks.Emit(p + n * 0.02f, Cone(Vector3.Reflect(d, n), 0.15f) * Rand(28f, 40f), 0.018f, 0.05f, new Color(1f, 0.9f, 0.7f));
        _dust.Emit(p + n * 0.06f, Cone(n, 0.4f) * 0.6f, Rand(0.12f, 0.2f), 0.6f, new Color(0.42f, 0.41f, 0.4f, 0.35f));
        for (var i = 0; i < 2; i++) _chips.Emit(p + n * 0.02f, Cone(n, 0.8f) * Rand(2f, 4f), Rand(0.008f, 0.015f), 0.5f, new Color(0.25f, 0.25f, 0.26f));
    }

    private void HitWood(Vector3 p, Vector3 n, float amount, float grow)
    {
        for (var i = Count(8, 12, amount); i > 0; i--)
        {
            // One random value drives all three channels, so splinters run from dark to light
            // wood, (0.5, 0.36, 0.2) to (0.88, 0.74, 0.52), without odd hues.
            var v = Dice.Effects.Value;
            _splinters.Emit(p + n * 0.02f, Cone(n, 0.8f) * Rand(2f, 6f), Rand(0.007f, 0.014f), Rand(0.6f, 1.1f), new Color(0.5f + 0.38f * v, 0.36f + 0.38f * v, 0.2f + 0.32f * v));
        }

        for (var i = Count(2, 3, amount); i > 0; i--)
            _dust.Emit(p + n * 0.08f, Cone(n, 0.5f) * Rand(0.6f, 1.8f), Rand(0.2f, 0.36f) * grow, Rand(0.8f, 1.3f), new Color(0.72f, 0.6f, 0.46f, 0.5f));
        Crumbs(p, n, 3, new Color(0.5f, 0.37f, 0.22f));
    }

    private void HitDirt(Vector3 p, Vector3 n, float amount, float grow)
    {
        for (var i = Count(3, 5, amount); i > 0; i--)
        {
            var (b, s) = (Rand(0.5f, 0.62f), Rand(0.3f, 0.6f));
            // The extra lift is along world up, so dust from a steep bank rises too and doesn't
            // only fly outwards.
            _dust.Emit(p + n * (s * grow * 0.2f + 0.05f), Cone(n, 0.45f) * Rand(1.2f, 3.2f) + Vector3.UnitY * 0.5f, s * grow, Rand(1.1f, 2f), new Color(b, 0.86f * b, 0.68f * b, 0.85f));
        }

        for (var i = 0; i < 2; i++) _dust.Emit(p + n * 0.05f, Cone(n, 0.12f) * Rand(5f, 8f), Rand(0.18f, 0.26f) * grow, 0.8f, new Color(0.55f, 0.47f, 0.37f, 0.8f));
        Crumbs(p, n, Count(6, 9, amount), new Color(0.26f, 0.21f, 0.15f));
    }

    private void HitSalt(Vector3 p, Vector3 n, float amount, float grow)
    {
        for (var i = Count(3, 4, amount); i > 0; i--)
        {
            var s = Rand(0.3f, 0.6f);
            _dust.Emit(p + n * (s * grow * 0.2f + 0.05f), Cone(n, 0.5f) * Rand(1f, 2.8f), s * grow, Rand(1.3f, 2.2f), new Color(0.9f, 0.9f, 0.88f, 0.6f));
        }

        Crumbs(p, n, Count(5, 7, amount), new Color(0.9f, 0.9f, 0.88f));
        // Dull grey and slow, so the spark particles pass for glinting grains and not for hot
        // metal.
        Sparkle(p, n, 2, 0.7f, 1.5f, 3.5f, new Color(0.55f, 0.55f, 0.55f));
    }

    private void HitWater(Vector3 p, Vector3 n, float amount)
    {
        for (var i = Count(10, 14, amount); i > 0; i--)
            _drops.Emit(p, Cone(Vector3.UnitY, 0.25f) * Rand(2.5f, 6.5f), Rand(0.025f, 0.05f), Rand(0.6f, 1.1f), new Color(0.82f, 0.9f, 0.94f, 0.75f));
        for (var i = 0; i < 2; i++)
            _dust.Emit(p + Vector3.UnitY * 0.1f, Vector3.UnitY * Rand(1.5f, 3f), Rand(0.2f, 0.35f), Rand(0.5f, 0.8f), new Color(0.9f, 0.94f, 0.98f, 0.25f));
        Ring(p + n * 0.02f, n, Rand(1f, 1.4f), 0.9f, new Color(0.75f, 0.85f, 0.92f, 0.15f));
        Ring(p + n * 0.02f, n, Rand(0.5f, 0.7f), 0.6f, new Color(0.75f, 0.85f, 0.92f, 0.15f));
    }

    private void HitGlass(Vector3 p, Vector3 n, Vector3 d, float amount)
    {
        _flashCore.Emit(p, default, 0.1f, 0.03f, new Color(0.9f, 0.95f, 1f, 0.7f));
        for (var i = Count(10, 16, amount); i > 0; i--)
        {
            var t = Rand(0.75f, 0.95f);
            // About two thirds of the shards go on with the bullet, through the pane, and the rest
            // fly back off its face.
            var way = Dice.Effects.Chance(0.65f) ? Cone(d, 0.5f) : Cone(n, 0.7f);
            _glass.Emit(p, way * Rand(1.5f, 4.5f), Rand(0.012f, 0.035f), Rand(0.6f, 1.1f), new Color(0.85f * t, 0.95f * t, t, Rand(0.5f, 0.85f)));
        }

        Sparkle(p, n, 3, 0.8f, 1f, 3f, new Color(0.7f, 0.75f, 0.8f));
        _dust.Emit(p + n * 0.05f, Cone(n, 0.4f) * 0.8f, 0.18f, 0.6f, new Color(0.85f, 0.88f, 0.9f, 0.3f));
    }

    /// <summary>Where sparks fly to: the way a bullet would bounce, and off the surface.</summary>
    private static Vector3 Bounced(Vector3 n, Vector3 d) => (Vector3.Reflect(d, n) + 0.6f * n).Direction();

    private void Crumbs(Vector3 p, Vector3 n, int count, Color colour)
    {
        // A count of zero or less emits nothing.
        for (; count > 0; count--) _chips.Emit(p + n * 0.02f, Cone(n, 0.65f) * Rand(2.2f, 5.8f), Rand(0.013f, 0.036f), Rand(0.6f, 1.1f), colour);
    }

    private void Sparkle(Vector3 p, Vector3 n, int count, float spread, float slow, float fast, Color colour)
    {
        // Size and life are fixed here, so callers shape the sparks only by number, spread, speed
        // range and colour.
        for (; count > 0; count--) _sparks.Emit(p + n * 0.02f, Cone(n, spread) * Rand(slow, fast), 0.012f, Rand(0.06f, 0.25f), colour);
    }
}
