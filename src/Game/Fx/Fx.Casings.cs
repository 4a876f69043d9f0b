namespace Quellor;

// Spent cases: thrown out, and heard when they land. And the smoke of hot barrels.
public sealed partial class Fx
{
    private const int MostClinks = 24;

    /// <summary>Seconds between two clinks; what falls in between is not heard.</summary>
    private const float ClinkGap = 0.05f;

    private const float ClinkReach = 14f, Gravity = 9.81f;

    /// <summary>Cases of others are a little too large, to be seen at all; one's own fly past the eye.</summary>
    private const float OwnSize = 0.7f;

    private readonly List<Clink> _clinks = new(MostClinks);
    private float _lastClink = -1f;

    private readonly record struct Clink(Vector3 At, float Due, float Pitch, float Volume, bool Hull);

    /// <summary>The player's own gun throws out a case.</summary>
    public static void EjectShell(WeaponData gun, Vector3 at, Vector3 velocity, Vector3 barrel)
    {
        if (!FxQuality.ShellCasings) return;
        I.ThrowShell(gun, 0.22f, at, velocity, barrel, OwnSize);
        if (FxQuality.BarrelSmoke && Dice.Effects.Chance(0.5f))
            I._gunSmoke.Emit(at, velocity * 0.08f + Vector3.UnitY * 0.05f, Rand(0.02f, 0.035f), Rand(0.4f, 0.7f), new Color(0.82f, 0.82f, 0.8f, 0.1f));
    }

    /// <summary>A thread of smoke from a hot barrel.</summary>
    /// <param name="strength">0 to 1.</param>
    public static void BarrelWisp(Vector3 at, Vector3 up, float strength)
    {
        if (!FxQuality.BarrelSmoke) return;
        I._gunSmoke.Emit(at + Dice.Effects.InsideSphere() * 0.004f, up * Rand(0.08f, 0.16f) + Dice.Effects.InsideSphere() * 0.03f, Rand(0.025f, 0.045f), Rand(0.9f, 1.4f),
            new Color(0.82f, 0.82f, 0.8f, 0.05f + 0.13f * Maths.Clamp01(strength)));
    }

    /// <param name="clink">How loud it lands; 0 for a case that nobody hears.</param>
    private void ThrowShell(WeaponData gun, float clink, Vector3 at, Vector3 velocity, Vector3 barrel, float scale = 1f)
    {
        var (system, size, pitch) = gun.weaponClass switch
        {
            WeaponClass.Sidearm or WeaponClass.SMG => (_shellPistol, new Vector3(0.01274f, 0.01235f, 0.01274f), 1.1f),
            WeaponClass.Shotgun => (_shellHull, new Vector3(0.02665f, 0.0442f, 0.02665f), 0.93f),
            WeaponClass.LMG or WeaponClass.Marksman => (_shellRifle, new Vector3(0.0156f, 0.03315f, 0.0156f), 1f),
            _ => (_shellRifle, new Vector3(0.01235f, 0.02925f, 0.01235f), 1f),
        };
        system.Emit(new ParticleStart(at, velocity)
        {
            Size = size * scale, Life = Rand(2.4f, 3.2f), Angles = Look.Angles(Look.Along(barrel) * Look.Euler(90f, 0f, Rand(-15f, 15f))),
            Spin = new Vector3(Rand(-1400f, -700f), Rand(-300f, 300f), Rand(-500f, 500f)),
        });
        if (clink <= 0f || !Physics.Ray(at, -Vector3.UnitY, 3f, Combatant.EnvMask, out var floor)) return;
        var fall = (velocity.Y + MathF.Sqrt(velocity.Y * velocity.Y + 2f * Gravity * Math.Max(0f, at.Y - floor.Point.Y))) / Gravity;
        var place = new Vector3(at.X + velocity.X * fall, floor.Point.Y, at.Z + velocity.Z * fall);
        var hull = gun.weaponClass == WeaponClass.Shotgun;
        pitch *= Rand(0.98f, 1.04f);
        Queue(new Clink(place, Now + fall, pitch, clink, hull));
        if (!hull) Queue(new Clink(place, Now + fall + Rand(0.13f, 0.2f), pitch * 1.04f, clink * 0.45f, false));
    }

    private void Queue(in Clink clink)
    {
        if (_clinks.Count < MostClinks) _clinks.Add(clink);
    }

    private void StepClinks()
    {
        for (var i = _clinks.Count - 1; i >= 0; i--)
        {
            var clink = _clinks[i];
            if (clink.Due > Now) continue;
            _clinks.RemoveAt(i);
            if (Now - _lastClink < ClinkGap) continue;
            _lastClink = Now;
            AudioPlayer.Play3D(SoundBank.Casing(SurfaceLookup.At(clink.At, Vector3.UnitY, 3), clink.Hull), clink.At, clink.Volume, clink.Pitch, ClinkReach);
        }
    }
}
