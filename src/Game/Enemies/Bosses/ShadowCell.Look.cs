/*
 * Turns an operator's phase into what is seen and heard of him: a posture, sounds and effects when
 * the phase changes, and a red laser and sign at his gun in each frame. ShowPhase clears _warned
 * and ShowFrame sets it, so one lock warns the local player once at most. ShowFrame also keeps
 * _spot and _shines from frame to frame, and PointsThere can hold the beam back.
 */
namespace Quellor;

// Nothing is seen of them in the cabin; from the ground on, a thin red line says whom they watch, and a bright one whom they are about to shoot.
public sealed partial class ShadowCell
{
    /// <summary>
    /// SteepestDown is the Y of a unit vector: -0.5 is 30 degrees below level.
    /// </summary>
    private const float OnMe = 1.6f, MostOffBarrel = 28f, SteepestDown = -0.5f;

    /// <summary>How fast the light follows whom he watches, and whom he is about to shoot.</summary>
    private const float Watching = 14f, Locking = 22f;

    private static readonly Color Red = new(1f, 0.08f, 0.05f);

    private static readonly Posture
        Lands = new() { Crouches = true, Bend = 18f },
        Aims = new() { Bend = 12f, Crouches = true },
        Fist = new() { LeftHand = new Vector3(-0.34f, 1.14f, 0.12f) },
        Swings = new() { LeftHand = new Vector3(-0.36f, 1.04f, -0.16f), Turn = -14f, Bend = -8f };

    private LaserBeam? _laser;
    private BossSign? _sign;
    private Vector3 _spot;
    private bool _shines, _warned;

    /// <summary>
    /// Rides and phase 0 fall through to the default; "with" copies Swings, so the shared posture
    /// stays unchanged.
    /// </summary>
    public override Posture Posture => Phase switch
    {
        Slides => Posture.OnRope,
        Steadies => Lands,
        Locks or Fires => Aims,
        Signals => Fist,
        Throws => Swings with { InLeftHand = _holdsSmoke.Value ? "SmokeCanister" : "StunGrenade" },
        _ => default,
    };

    protected override void ShowPhase(byte before, byte now)
    {
        _warned = false;
        var at = Transform.Position;
        switch (now)
        {
            case Slides:
                AudioPlayer.Play3D(SoundBank.Named("Body/rope__slide"), at, 0.8f, 1f, 45f, Transform);
                break;
            case Steadies:
                AudioPlayer.Cue3D("Foley/land__rocks", Sfx.Land, at, 0.8f, 0.95f, 35f);
                Fx.GunRunKick(at + Vector3.UnitY * 0.05f, Vector3.UnitY, Transform.Forward);
                CamShake.At(at, 0.12f, 12f);
                Shout(Cry.Call);
                break;
            case Locks:
                AudioPlayer.Cue3D("Boss/ShadowCell__click", Sfx.Beep, GunPoint, 0.8f, 1f, 45f);
                break;
            case Throws:
                AudioPlayer.Cue3D("Weapons/grenade__pin", Sfx.MagOut, Enemy.EyePoint, 0.9f, 1f, 35f);
                break;
            case Signals:
                Shout(Cry.Attack);
                break;
        }
    }

    protected override void ShowFrame(float delta)
    {
        // Death ends the hiding even if the phase is still Rides.
        var rides = Phase == Rides && !Enemy.IsDead;
        Enemy.Body.Live()?.Hide(rides);
        Enemy.Combatant.Live()?.Hidden.HoldWhile(this, rides);
        _laser ??= new LaserBeam(Transform, "CellLaser", Red);
        _sign ??= new BossSign(Transform, Red);
        // Grows from 0 to 1 during the lock: after 0.35 of 0.7 seconds it is 0.5, and the beam
        // gets 0.55 + 0.225 = 0.775. While he fires it stays at 1.
        var part = Phase == Locks ? Maths.Clamp01(PhaseTime / LockFor) : 1f;
        var locked = IsFiring && !Enemy.IsDead;
        _sign.Show(GunPoint, Phase == Locks && locked ? 0.35f + 0.25f * part : 0f);
        // _shines is still last frame's here: a beam that was off starts right at the laser point
        // instead of sweeping over from an old spot. PointsThere then tests this new _spot.
        _spot = _shines ? Vector3.Lerp(_spot, Enemy.LaserPoint, Maths.Approach(locked ? Locking : Watching, delta)) : Enemy.LaserPoint;
        _shines = (locked || (_tracks.Value && !Enemy.IsDead)) && PointsThere();
        if (_shines) _laser.Show(GunPoint, _spot, locked ? 0.55f + 0.45f * part : 0.28f, locked ? 1f + 0.25f * part : 0.8f, dot: true);
        else _laser.Hide();
        // Tested in each frame of the lock, so whoever steps into the line late is warned too.
        if (Phase != Locks || _warned || PlayerCombat.Local.Live() is not { } me || Vector3.Distance(me.Transform.Position + Vector3.UnitY * 1.2f, Enemy.LaserPoint) > OnMe) return;
        _warned = true;
        AudioPlayer.Cue2D("UI/lock__warn", Sfx.Beep, 0.4f, 1.1f, 0.78f);
    }

    /// <summary>A beam that leaves the gun sideways would give away that nobody holds it so.</summary>
    private bool PointsThere()
    {
        var way = _spot - GunPoint;
        // Without a body the way is compared with itself, so the barrel test passes.
        return way.Length() > 0.2f && Look.Angle(way, Enemy.Body.Live()?.MuzzleForward ?? way) <= MostOffBarrel && way.Direction().Y >= SteepestDown;
    }
}
