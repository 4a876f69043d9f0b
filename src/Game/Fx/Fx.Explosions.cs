/*
 * Shows a blast from a position, a kind and a scale. The first Explosion turns a bare scale into a
 * kind and calls the second, which looks up the kind's numbers, shakes and throws those nearby,
 * finds the ground and then calls Blast for light and fire, ThrowUp for the debris, and last
 * leaves a scorch or a splash. Blast also queues later bursts of fire in _pendingPops, which
 * StepPending sets off and so has to run regularly.
 */
namespace Quellor;

// Blasts: how each kind looks, its light and its fire. What it throws up is in a file of its own.
public sealed partial class Fx
{
    private readonly List<(Vector3 at, float due, float radius, float life)> _pendingPops = new(16);

    public enum BlastKind : byte { Small, Grenade, Mortar, AirStrike, Barrel, Vehicle, Flashbang }

    /// <summary>
    /// Filled by position in LookFor. Whole numbers convert to float silently, so a column in the
    /// wrong place may still compile.
    /// </summary>
    private readonly record struct BlastLook(
        float Size, float Flash, float Light, float Range, float Shake, int Fire, int Smoke, int Debris, int Grit, int Sparks, int Embers, int Skirt,
        float FireRadius, float FireLife, float Rise, float SmokeLife, float Grey, float Ring, float Scorch);

    /// <summary>
    /// Grenade has no row of its own and takes the last one, as would any new kind without a row.
    /// </summary>
    private static BlastLook LookFor(BlastKind kind) => kind switch
    {
        //                          size   flash light range shake fire smoke rocks grit sparks embers skirt  fire  lasts  rise lasts grey   ring  scorch
        BlastKind.Small     => new(0.45f, 1.4f,  4f,  8f, 0.4f,    4,   4,    4,   10,  10,    0,     6,   0.3f,  0.25f, 1f,   3f,  0.4f,  2.5f, 1.2f),
        BlastKind.Flashbang => new(0.5f,  5f,   16f, 16f, 0.4f,    0,   5,    0,    8,  34,    0,     8,   0.3f,  0.2f,  1f,   3.5f, 0.85f, 4f,   0.8f),
        BlastKind.Mortar    => new(1.3f,  3f,   11f, 18f, 1.4f,    5,  12,   18,   50,  12,    0,    22,   0.6f,  0.22f, 3.5f, 7f,  0.4f,  11f,  4.2f),
        BlastKind.AirStrike => new(2.4f,  7f,   22f, 30f, 2.1f,   26,  42,   28,   60,  30,   30,    28,   2.6f,  0.9f,  9f,  11f,  0.3f,  18f,  6.5f),
        BlastKind.Barrel    => new(1.4f,  3.6f, 14f, 18f, 1.3f,   18,  16,   12,   24,  26,   24,    14,   1.3f,  0.75f, 5f,   9f,  0.2f,  8f,   3.6f),
        BlastKind.Vehicle   => new(2.4f,  6f,   20f, 26f, 2.3f,   28,  36,   30,   40,  36,   36,    22,   2.4f,  0.95f, 8f,  12f,  0.2f,  16f,  6f),
        _                   => new(1f,    3.2f, 10f, 16f, 1f,     10,  12,   12,   26,  16,    0,    16,   0.95f, 0.34f, 2.2f, 5.5f, 0.36f, 7.5f, 3f),
    };

    /// <param name="scale">1 for a grenade.</param>
    public static void Explosion(Vector3 at, float scale)
    {
        // The divisor brings the scale back to about 1 within its kind. A scale of 1.2 becomes a
        // Mortar at 1.2 / 1.15, about 1.04, and 2.4 a Vehicle at exactly 1.
        var (kind, divisor) = scale switch
        {
            < 0.6f => (BlastKind.Small, 0.5f),
            < 1.1f => (BlastKind.Grenade, 1f),
            < 1.25f => (BlastKind.Mortar, 1.15f),
            < 1.35f => (BlastKind.Barrel, 1.3f),
            < 2f => (BlastKind.AirStrike, 1.4f),
            _ => (BlastKind.Vehicle, 2.4f),
        };
        Explosion(at, kind, scale / divisor);
    }

    /// <summary>
    /// Here scale is relative to the kind: 1 is that kind's usual size, not a grenade's.
    /// </summary>
    public static void Explosion(Vector3 at, BlastKind kind, float scale)
    {
        var look = LookFor(kind);
        // Limits what is seen and the shake. Ragdoll.FeelBlast gets the scale as it came, and the
        // scorch has narrower limits of its own.
        var strength = Math.Clamp(scale, 0.6f, 1.6f);
        // What happens on a stage shakes nobody in front of it.
        if (Diorama.Current is null)
        {
            AmbientEvents.Explosion(at);
            // A flash or a pop throws nobody.
            if (kind is not (BlastKind.Small or BlastKind.Flashbang)) Ragdoll.FeelBlast(at, scale);
            BlastConcussion.FromExplosion(at, strength * look.Shake);
        }

        // Starts 0.5 m higher, so that a blast right on the floor still finds it, and reaches 1.7
        // m below the blast. Anything higher counts as in the air: it is treated as over level
        // concrete and leaves neither scorch nor splash.
        var grounded = Physics.Ray(at + Vector3.UnitY * 0.5f, -Vector3.UnitY, 2.2f, Combatant.EnvMask, out var ground);
        var site = grounded
            ? new BlastSite(at, ground.Point, ground.Normal, SurfaceLookup.Classify(ground.Collider), true, RoomAround(at), strength * look.Size)
            : new BlastSite(at, at, Vector3.UnitY, SurfaceType.Concrete, false, RoomAround(at), strength * look.Size);
        I.Blast(site, look, kind);
        I.ThrowUp(site, look, kind == BlastKind.Mortar);
        if (!grounded) return;
        // The scorch needs the ray's hit, hence the return above. An AirStrike at scale 1.6 is
        // held to 1.4 and gets 1.4 * 6.5 = 9.1.
        if (site.Surface == SurfaceType.Water) I.HitWater(site.Ground, Vector3.UnitY, 3f);
        else Spread(I._scorches, ground, Math.Clamp(scale, 0.7f, 1.4f) * look.Scorch, ScorchLife * FxQuality.ScorchLife, 0.012f);
    }

    /// <summary>Light and fire.</summary>
    private void Blast(in BlastSite site, in BlastLook look, BlastKind kind)
    {
        var (at, s, up) = (site.At, site.Scale, Vector3.UnitY);
        Glare(at + up * 0.4f * s, look.Flash * s, 0.08f, new Color(1f, 0.95f, 0.85f));
        var white = kind == BlastKind.Flashbang;
        // A second, smaller glare outlasts the first, so that the white flash fades into the
        // fire's colour; that of a flashbang stays whitish and lasts longer.
        Glare(at + up * 0.3f * s, look.Flash * 0.65f * s, white ? 0.2f : 0.14f, white ? new Color(0.9f, 0.95f, 1f) : new Color(1f, 0.7f, 0.35f));
        var burns = kind is BlastKind.AirStrike or BlastKind.Barrel or BlastKind.Vehicle;
        // The lights are used in turn, so when more blasts come than there are lights, the one
        // used longest ago is taken over. With flashes avoided the light has a sixth of its
        // strength instead of going out, and quality caps range and duration.
        _blasts[_blastCursor].Flash(
            at + up * (look.FireRadius * 0.5f + 0.8f), white ? new Color(0.92f, 0.96f, 1f) : new Color(1f, 0.6f, 0.25f), look.Light * (1f + 0.3f * _darkness) * (GameSettings.AvoidsFlashes ? 0.5f : 3f), Math.Min(look.Range, FxQuality.MaxBlastLightRange),
            Math.Min(burns ? 0.9f : 0.4f, FxQuality.MaxBlastLightSeconds));
        _blastCursor = (_blastCursor + 1) % _blasts.Length;
        _ringShock.Emit(at + up * 0.5f * s, default, look.Ring * 0.8f, 0.14f, new Color(1f, 0.97f, 0.92f, 0.12f));
        // Over water a third of the fire is left, rounded down and not scaled by quality: 10
        // flames become 3.
        for (var i = site.Surface == SurfaceType.Water ? look.Fire / 3 : FxQuality.Scaled(look.Fire, 3); i > 0; i--)
        {
            var u = Dice.Effects.InsideSphere();
            // Math.Abs keeps the flames from starting below the blast, where the ground may be.
            _fire.Emit(
                at + new Vector3(0.6f * u.X, 0.48f * Math.Abs(u.Y), 0.6f * u.Z) * look.FireRadius + up * 0.35f * s, (Dice.Effects.InsideSphere() * 0.8f + up * 0.9f) * Rand(1.5f, 4.5f) * site.Root,
                Math.Max(look.FireRadius, 0.7f) * Rand(1.1f, 1.9f), look.FireLife * Rand(0.7f, 1.3f), new Color(1f, Rand(0.62f, 0.8f), Rand(0.14f, 0.28f)));
        }

        // Two for a Barrel, four for an AirStrike or Vehicle, none for others, and no more than 16
        // waiting in all. A higher i means higher and later: for an AirStrike, i = 4 lies about
        // 3.1 m up, give or take the random offset, and goes off after 0.32 to 0.59 s.
        for (var i = burns ? kind == BlastKind.Barrel ? 2 : 4 : 0; i > 0 && _pendingPops.Count < 16; i--)
            _pendingPops.Add((at + Dice.Effects.InsideSphere() * 0.7f * look.FireRadius + up * look.FireRadius * 0.3f * i, Now + Rand(0.08f, 0.35f) + 0.06f * i, look.FireRadius * 0.6f, look.FireLife * 0.8f));
        for (var i = FxQuality.Scaled(look.Sparks, 4); i > 0; i--)
            _sparks.Emit(at + up * 0.2f, (Dice.Effects.InsideSphere() + up * 0.8f).Direction() * Rand(7f, 18f) * site.Root, Rand(0.025f, 0.05f), Rand(0.35f, 0.9f), white ? new Color(1f, 0.98f, 0.9f) : new Color(1f, Rand(0.5f, 0.75f), 0.25f));
        for (var i = FxQuality.Scaled(look.Embers, 0); i > 0; i--)
            _embers.Emit(at + Dice.Effects.InsideSphere() * 0.5f * look.FireRadius + up * 0.5f * look.FireRadius, (Dice.Effects.InsideSphere() + up * 1.2f) * Rand(2f, 7f) * site.Root, Rand(0.04f, 0.08f), Rand(1.2f, 2.8f), Color.White);
    }

    /// <summary>It whitens the view for a moment; in an air strike, five times a second. Whoever wants no flashes only sees the fire.</summary>
    private void Glare(Vector3 at, float size, float seconds, Color colour)
    {
        if (!GameSettings.AvoidsFlashes) _blastGlow.Emit(at, default, size, seconds, colour);
    }

    /// <summary>What still burns goes up a moment later.</summary>
    private void StepPending()
    {
        // Backwards, because RemoveAt shifts the entries behind it, which have been seen already.
        for (var i = _pendingPops.Count - 1; i >= 0; i--)
        {
            var (at, due, radius, life) = _pendingPops[i];
            if (due > Now) continue;
            _pendingPops.RemoveAt(i);
            for (var puff = FxQuality.Scaled(5, 2); puff > 0; puff--)
                _fire.Emit(at + Dice.Effects.InsideSphere() * 0.5f * radius, (Dice.Effects.InsideSphere() * 0.6f + Vector3.UnitY) * Rand(1.5f, 3.5f), Math.Max(radius, 0.8f) * Rand(1f, 1.6f), life * Rand(0.7f, 1.2f), new Color(1f, Rand(0.66f, 0.84f), Rand(0.16f, 0.32f)));
            // Goes through Glare like the main flash, so whoever avoids flashes sees only the
            // flames here too.
            Glare(at, radius * 2.2f, 0.07f, new Color(1f, 0.75f, 0.45f, 0.8f));
        }
    }
}
