/*
 * Shows the lock to players by sound and sight. ShowPhase swaps the tone when the phase changes,
 * and ShowFrame places that tone, blinks the sign and tilts the racks each frame from Phase,
 * PhaseTime and the aim point that Arms sets on the flight.
 */
namespace Quellor;

// Its tone, and the racks that bow to whoever it means.
public sealed partial class RocketHeli
{
    /// <summary>Metres from what it aims at within which the tone is in one's ear.</summary>
    private const float MeansMe = 7f;

    private const float TiltsFrom = 8f, TiltsTo = 32f, TiltSpeed = 26f;

    private SoundSource? _tone;
    private BossSign? _sign;
    private Transform? _left, _right;
    private float _tilt;

    protected override void ShowPhase(byte before, byte now)
    {
        if (!_tone.Exists())
            _tone = Object.Add<SoundSource>(static tone => (tone.RollOff, tone.MinDistance, tone.MaxDistance, tone.IgnoreFilter) = (RollOff.Linear, 20f, 140f, true));
        // Stopped before the check, so loading, or a target lost, ends the tone.
        _tone.Stop();
        if (now is not (Locks or Found)) return;
        (_tone.Clip, _tone.Loop, _tone.Volume) = (SoundBank.Named(now == Locks ? "Boss/rocketheli__search" : "Boss/rocketheli__solid"), now == Locks, GameSettings.EffectsVolume);
        _tone.Play();
    }

    protected override void ShowFrame(float delta)
    {
        base.ShowFrame(delta);
        var locks = !Enemy.IsDead && Phase is Locks or Found;
        var aim = Object.Get<KiteFlight>()!.AimPoint;
        if (_tone.Exists())
        {
            if (Enemy.IsDead) _tone.Stop();
            // Goes by the aim point, not by who is the target: a player 5 m beside it has the tone
            // in his ear too, while one farther off hears it from the helicopter.
            _tone.SpatialBlend = PlayerCombat.Local.Live() is { } me && Vector3.Distance(me.Transform.Position, aim) < MeansMe ? 0f : 1f;
        }

        // It blinks as it looks, and stands still when it has found him.
        var strength = Phase == Found ? 1f : 0.55f + 0.45f * MathF.Sin(16f * PhaseTime);
        (_sign ??= new BossSign(Transform, new Color(1f, 0.12f, 0.02f))).Show(Transform.Position - Vector3.UnitY, locks ? strength : 0f);
        if (!_left.Exists()) (_left, _right) = (Transform.FindDeep(AircraftArt.RackLeft), Transform.FindDeep(AircraftArt.RackRight));
        var way = aim - Transform.Position;
        // From 28 m up and 60 m off the angle is 25 degrees, reached from level in about a second;
        // straight below, 90 is cut to 32.
        _tilt = Maths.MoveTowards(_tilt, locks ? Math.Clamp(MathF.Atan2(-way.Y, way.Flat().Length()) * Maths.RadiansToDegrees, TiltsFrom, TiltsTo) : 0f, TiltSpeed * delta);
        if (_left.Exists()) _left.LocalRotation = Look.Euler(_tilt, 0f);
        if (_right.Exists()) _right.LocalRotation = Look.Euler(_tilt, 0f);
    }
}
