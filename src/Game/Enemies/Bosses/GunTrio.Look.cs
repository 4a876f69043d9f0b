/*
 * Shows the gunner's phases without changing them: ShowPhase plays a sound once when a phase
 * begins, and ShowFrame sets the laser, sign and glow anew from Phase and PhaseTime. Entering Aims
 * puts the beep count back to zero and ShowFrame counts it up again, so the beeps keep to the time
 * spent aiming, not to the frame rate.
 */
namespace Quellor;

// A laser from each gun, a beep that rises, and the roar of the last one.
public sealed partial class GunTrio
{
    private const float OnMe = 2.5f, BeepsEvery = 0.45f;

    private static readonly Color Red = new(1f, 0.06f, 0.03f);

    private LaserBeam? _laser;
    private Light? _glow;
    private BossSign? _sign;
    /// <summary>
    /// The number of the next beep. Beep n is due at n * 0.45 s, so the first sounds at once; after
    /// a slow frame the loop plays those it missed.
    /// </summary>
    private int _beeped;

    protected override void ShowPhase(byte before, byte now)
    {
        if (now == Aims)
        {
            _beeped = 0;
            AudioPlayer.Cue3D("Weapons/heavygun__ready", Sfx.WeaponSwap, GunPoint, 1f, 0.95f, 60f);
        }
        else if (now == Rages)
        {
            Shout(Cry.Attack);
            AudioPlayer.Cue3D("Weapons/heavygun__ready", Sfx.WeaponSwap, GunPoint, 0.9f, 0.85f, 50f, 0.85f);
        }
    }

    protected override void ShowFrame(float delta)
    {
        _laser ??= new LaserBeam(Transform, "TrioLaser", Red);
        if (!_glow.Exists())
        {
            _glow = new SceneObject("Muzzle glow", Transform).Add<Light>();
            (_glow.Range, _glow.Color, _glow.Intensity) = (3f, new Color(1f, 0.12f, 0.06f), 0f);
        }

        var aims = Phase == Aims && !Enemy.IsDead;
        var part = Maths.Clamp01(PhaseTime / AimFor);
        if (aims) _laser.Show(GunPoint, Enemy.LaserPoint, 0.8f + 0.2f * part, 1f + 0.3f * part, dot: true);
        else _laser.Hide();
        _sign ??= new BossSign(Transform, Red);
        // The last one lifts his gun over his head before he rages.
        _sign.Show(GunPoint, aims ? 0.4f + 0.3f * part : Phase == Rages && !Enemy.IsDead ? 1f : 0f);
        _glow.Transform.Position = GunPoint;
        // Moves by at most 30 a second, so the glow fades out when the aim ends before the light
        // is switched off.
        _glow.Intensity = Maths.MoveTowards(_glow.Intensity, aims ? 0.15f + 0.35f * part * (0.75f + 0.25f * MathF.Sin(30f * Clock.Time)) : 0f, 30f * delta);
        _glow.Enabled = _glow.Intensity > 0.01f;
        while (aims && PhaseTime >= _beeped * BeepsEvery) Beep(_beeped++);
    }

    private void Beep(int number)
    {
        var pitch = 1f + 0.25f * number;
        // Measured from 1.2 m above the player's position to the laser's end.
        var isMe = PlayerCombat.Local.Live() is { } me && Vector3.Distance(me.Transform.Position + Vector3.UnitY * 1.2f, Enemy.LaserPoint) <= OnMe;
        if (isMe) AudioPlayer.Cue2D("UI/lock__warn", Sfx.Beep, 0.6f, 1.6f * pitch, pitch);
        else AudioPlayer.Cue3D("UI/lock__warn", Sfx.Beep, GunPoint, 0.8f, 1.6f * pitch, 70f, pitch);
    }
}
