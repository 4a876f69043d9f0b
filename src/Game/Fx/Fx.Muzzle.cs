/*
 * Shows a shot at its muzzle with flash sprites, a brief light, smoke and a thrown shell.
 * WorldMuzzleFlash chooses between a dim suppressed puff and the full Flash, which builds its side
 * jets and flames from Tongue; MuzzleSmoke gives the shooter smoke alone. Both scale their output
 * by the row that LookFor picks for the gun's class. ShouldTrace is separate: it decides which
 * bullets draw a tracer, and for automatic and burst guns it keeps a countdown between calls.
 */
namespace Quellor;

// What a shot looks like where it starts: flash, light, smoke, brass.
public sealed partial class Fx
{
    /// <summary>
    /// Bullets left until the next tracer, keyed by weapon data and not by shooter, so those who
    /// fire the same data share one count.
    /// </summary>
    private static readonly Dictionary<WeaponData, int> TracerCountdown = [];

    /// <summary>One class of guns.</summary>
    internal readonly record struct MuzzleLook(float Star, float Tongue, float Width, float Vent, float Light, float Smoke, float Spread, int Least, int Most, int Embers);

    /// <summary>
    /// A null gun matches no class and gets the last row, as do classes not named here.
    /// </summary>
    internal static MuzzleLook LookFor(WeaponData? gun) => gun?.weaponClass switch
    {
        //                             star   tongue width  vent   light smoke spread tongues embers
        WeaponClass.Sidearm  => new(0.15f, 0.13f, 0.06f, 0.15f, 2.2f, 0.7f, 0.12f, 1, 2, 0),
        WeaponClass.SMG      => new(0.19f, 0.2f,  0.07f, 0.35f, 2.5f, 0.8f, 0.12f, 2, 3, 0),
        WeaponClass.Shotgun  => new(0.4f,  0.34f, 0.14f, 0.2f,  4.2f, 1.8f, 0.3f,  3, 5, 6),
        WeaponClass.Marksman => new(0.34f, 0.55f, 0.1f,  0.9f,  4f,   1.6f, 0.06f, 2, 3, 0),
        WeaponClass.LMG      => new(0.32f, 0.42f, 0.11f, 0.7f,  3.8f, 1.3f, 0.1f,  3, 4, 0),
        _                    => new(0.26f, 0.32f, 0.09f, 0.55f, 3.2f, 1f,   0.1f,  2, 3, 0),
    };

    /// <summary>Shots throw no light while something near them outshines all of them. The player's own setting stays what it is.</summary>
    public static Held<bool> ShotLightsMuted { get; } = Held.Flag();

    /// <summary>Whether this pellet of a shot shows its way.</summary>
    public static bool ShouldTrace(WeaponData? gun, int pellet, int pellets)
    {
        if (gun is null) return Dice.Effects.Chance(0.3f);
        // Only the first two pellets can trace, 1.3 a shot on average. This comes before the
        // tracerChance tests, so that value has no say for such guns.
        if (pellets >= 2) return pellet < 2 && Dice.Effects.Chance(0.65f);
        // Above 1.5 the value is no chance but a switch: each bullet traces.
        if (gun.tracerChance > 1.5f) return true;
        // Single shots use tracerChance only up to a cap by class: 1 on a sidearm still means 0.3.
        if (!gun.automatic && !gun.IsBurst)
            return Dice.Effects.Chance(Math.Min(gun.tracerChance, gun.weaponClass switch { WeaponClass.Marksman => 0.6f, WeaponClass.Sidearm => 0.3f, _ => 0.35f }));
        // A stored 3 goes 2, 1, 0, and the third bullet traces. A gun not seen before starts low,
        // so its first bullet may trace already.
        var left = (TracerCountdown.TryGetValue(gun, out var known) ? known : Dice.Effects.Range(0, 3)) - 1;
        TracerCountdown[gun] = left < 1 ? Dice.Effects.Range(3, 5) : left;
        return left < 1;
    }

    /// <summary>A flash that others see.</summary>
    public static void WorldMuzzleFlash(Vector3 muzzle, Vector3 forward, WeaponData? gun, bool suppressed)
    {
        var fx = I;
        var f = forward.Direction(Vector3.UnitZ);
        var look = LookFor(gun);
        // Sets the flash's growth, 1 up to 10 away, 2 at 20 and 3 from 30 on, and which extras are
        // skipped.
        var distance = ViewerDistance(muzzle);
        // Seen from far away a true flash would be a few pixels, and whoever fires should be found.
        var grow = Math.Clamp(distance / 10f, 1f, 3f);
        var side = Vector3.Cross(Vector3.UnitY, f).Direction(Vector3.UnitX);
        // Stands before the branch, so suppressed shots are noted too.
        fx.NoteBurst(muzzle, f, look.Smoke, own: false);
        if (suppressed)
        {
            fx._flashStar.Emit(muzzle + f * 0.03f, default, look.Star * 0.3f * grow, 0.03f, new Color(0.7f, 0.55f, 0.4f, 0.6f));
            if (distance < 40f) fx._gunSmoke.Emit(muzzle + f * 0.08f, f * Rand(0.4f, 0.9f) + Vector3.UnitY * 0.2f, 0.14f, Rand(0.8f, 1.3f), SmokeColour(0.1f));
        }
        else
        {
            fx.Flash(muzzle, f, side, look, distance, grow);
        }

        // Revolvers and unknown guns throw nothing. The shell starts behind the muzzle, 0.12 for
        // sidearms and SMGs and 0.32 for the others, and flies sideways and up.
        if (gun is not null && !gun.revolver && distance < FxQuality.ShellRange && FxQuality.WorldShells)
            fx.ThrowShell(gun, distance < 8f ? 0.14f : 0f, muzzle - f * (gun.weaponClass is WeaponClass.Sidearm or WeaponClass.SMG ? 0.12f : 0.32f) + side * 0.03f, side * Rand(1.4f, 2.2f) + Vector3.UnitY * Rand(1f, 1.8f) - f * Rand(0f, 0.4f), f);
    }

    /// <summary>The shooter's own smoke.</summary>
    public static void MuzzleSmoke(Vector3 muzzle, Vector3 forward, WeaponData? gun)
    {
        // Forward is used as it comes, so it should have length 1; it scales both offset and
        // speed.
        var look = LookFor(gun);
        I.NoteBurst(muzzle, forward, look.Smoke, own: true);
        // Alpha is at most 0.12 even for a shotgun, whose 1.8 is cut to 1.5; Flash uses 0.13 to
        // 0.2.
        I._gunSmoke.Emit(muzzle + forward * 0.12f, forward * Rand(0.5f, 1f) + Vector3.UnitY * 0.35f + Dice.Effects.InsideSphere() * 0.12f, look.Smoke * Rand(0.12f, 0.2f), Rand(0.9f, 1.5f), SmokeColour(Math.Min(look.Smoke, 1.5f) * Rand(0.05f, 0.08f)));
    }

    /// <summary>
    /// The pattern always matches and only gives the number a name, so that one roll serves all
    /// three channels.
    /// </summary>
    private static Color SmokeColour(float alpha) => Rand(0.56f, 0.64f) is var grey ? new Color(grey, grey, 0.98f * grey, alpha) : default;

    private void Flash(Vector3 at, Vector3 f, Vector3 side, in MuzzleLook look, float distance, float grow)
    {
        // 1 when the camera looks along the barrel from either end, 0 from the side; without a
        // camera it counts as 1.
        var facing = Camera.Main.Live() is { } eyes ? Math.Min(1f, Math.Abs(Vector3.Dot(f, (eyes.Transform.Position - at).Direction()))) : 1f;
        if (FxQuality.MuzzleLights && !ShotLightsMuted && distance < 60f)
        {
            // The fourth argument runs from 4.8 for a sidearm (Light 2.2) to 8 for a shotgun
            // (4.2); full darkness takes that to 15.2.
            _flashes[_flashCursor].Flash(at + f * 0.2f, new Color(1f, Rand(0.66f, 0.78f), Rand(0.34f, 0.44f)), look.Light * Rand(0.85f, 1.15f) * (2f + 2f * _darkness), (4.5f + 3.5f * Maths.Clamp01((look.Light - 2f) / 2.2f)) * (1f + 0.9f * _darkness), 0.055f);
            // Lights are used in turn. A MaxMuzzleLights below 1 leaves three in the round.
            _flashCursor = (_flashCursor + 1) % (FxQuality.MaxMuzzleLights < 1 ? 3 : Math.Min(FxQuality.MaxMuzzleLights, _flashes.Length));
        }

        // Brightness: 1 up to 15 away, 1.8 from 60 on, and a quarter more in full darkness.
        var m = (1f + 0.8f * Maths.Clamp01((distance - 15f) / 45f)) * (1f + 0.25f * _darkness);
        _flashStar.Emit(at + f * look.Star * 0.35f, default, 2f * (0.5f + 0.6f * facing) * grow * look.Star * Rand(0.8f, 1.2f), Rand(0.035f, 0.05f), new Color(m, m, m));
        _flashCore.Emit(at + f * look.Star * 0.25f, default, look.Star * grow * 1.8f, 0.04f, new Color(1f, 0.85f, 0.6f, Math.Min(1f, 0.8f * m)));
        // Opposite to the star: tongues are longest from the side (1.35) and shortest head-on
        // (0.8).
        var k = (1.35f - 0.55f * facing) * Math.Min(grow, 1.8f);
        for (var i = Dice.Effects.Range(look.Least, look.Most + 1); i > 0; i--)
        {
            var (length, way) = (k * look.Tongue * Rand(0.7f, 1.25f), Cone(f, look.Spread));
            Tongue(at + way * length * 0.5f, way, length, k * look.Width * Rand(0.9f, 1.3f), m);
        }

        // One roll for both sides, so the jets come as a pair or not at all.
        if (Dice.Effects.Chance(look.Vent))
        {
            var length = look.Tongue * Rand(0.3f, 0.45f);
            foreach (var sign in (ReadOnlySpan<float>)[-1f, 1f])
            {
                var way = (side * sign + f * 0.15f).Direction();
                Tongue(at + way * length * 0.5f, way, length, look.Width * 0.6f, m);
            }

            // Long rifles blow upwards too.
            var above = Vector3.Cross(f, side);
            // With f along Z and side along X this points to Y. Of the rows in LookFor only
            // Marksman reaches 0.9.
            if (look.Vent >= 0.9f) Tongue(at + above * length * 0.4f, (above + f * 0.2f).Direction(), length * 0.8f, look.Width * 0.5f, m);
        }

        for (var i = 0; i < look.Embers; i++)
            _sparks.Emit(at + f * 0.05f, Cone(f, 0.35f) * Rand(6f, 14f), Rand(0.012f, 0.022f), Rand(0.08f, 0.2f), new Color(1f, Rand(0.55f, 0.75f), 0.25f));
        // Two puffs for shotgun, marksman and LMG, one for the rest, none beyond the range.
        for (var puff = distance >= FxQuality.ShotSmokeRange ? 0 : look.Smoke > 1.2f ? 2 : 1; puff > 0; puff--)
            _gunSmoke.Emit(at + f * 0.15f, f * look.Smoke * Rand(0.6f, 1.4f) + Vector3.UnitY * 0.25f + Dice.Effects.InsideSphere() * 0.15f, look.Smoke * Rand(0.18f, 0.28f), Rand(1.2f, 2f), SmokeColour(Rand(0.13f, 0.2f)));
    }

    /// <summary>Drawn out by its speed, without getting anywhere in its short life.</summary>
    private void Tongue(Vector3 centre, Vector3 way, float length, float width, float bright) =>
        _flashSide.Emit(centre, way * Math.Max(0.01f, length - width), width, Rand(0.03f, 0.045f), new Color(bright, bright, bright));
}
