/*
 * Turns the jammer's phase and arrival clock into posture, lamp, sparks and sound, and changes
 * neither of them. ShowPhase answers a change of phase once, while ShowFrame reads the state anew
 * each frame and moves the lamp along with the mast. Spawning also ensures the SignalJamField,
 * which makes the radio crackle and the display flicker on its own.
 */
namespace Quellor;

// A lamp on his mast that blinks while he charges, and sparks while he sends.
public sealed partial class SignalJammer
{
    private const float BlinksBy = 7f, SparksEvery = 0.32f;

    private static readonly float[] Dials = [0.5f, 0.9f];

    private static readonly Posture
        Dialling = new() { GunUp = -40f, GunMoved = new Vector3(0.04f, -0.12f, 0f), LeftHand = new Vector3(-0.16f, 0.78f, 0.40f), InLeftHand = "JammerRemote", Bend = 8f },
        Presses = new() { GunUp = -40f, GunMoved = new Vector3(0.04f, -0.12f, 0f), LeftHand = new Vector3(-0.38f, 1.24f, 0.10f), InLeftHand = "JammerRemote", Bend = -8f };

    private static readonly Color Alarm = new(1f, 0.14f, 0.08f);

    private BossSign? _sign;
    private Light? _lamp;
    private Transform? _mast;
    private float _nextSpark;

    /// <summary>
    /// On arrival he dials for the first 1.6 seconds and presses from then on, which is when Holds
    /// sends the arrival pulse. In a later charge only the last half second, from 0.9 to 1.4, shows
    /// the press.
    /// </summary>
    public override Posture Posture => IsArriving ? ArrivedFor < ArrivalPulseAt ? Dialling : Presses : IsCharging && PhaseTime > 0.9f ? Presses : default;

    /// <summary>The tip of his mast.</summary>
    private Vector3 Mast => (_mast.Exists() ? _mast : _mast = Transform.FindDeep("WhipTip")).Live()?.Position ?? Transform.Position + Vector3.UnitY * 2.4f;

    protected override void OnSpawned()
    {
        base.OnSpawned();
        SignalJamField.Ensure();
    }

    protected override void ShowArrival() => Shout(Cry.Call);

    protected override void ShowPhase(byte before, byte now)
    {
        if (now == Whines) Dial(1f);
    }

    protected override void ShowFrame(float delta)
    {
        if (!_lamp.Exists())
        {
            _lamp = new SceneObject("Jammer lamp", Transform).Add<Light>();
            (_lamp.Range, _lamp.Color, _lamp.Intensity) = (4f, Alarm, 0f);
        }

        var at = Mast;
        // Seven cycles a second, each lit for its first half: about 0.07 seconds on and 0.07 off,
        // some ten blinks in a charge of 1.4 seconds. A pulse keeps it lit throughout.
        var lit = IsPulsing || (IsCharging && Maths.Repeat(Clock.Time * BlinksBy, 1f) < 0.5f);
        (_sign ??= new BossSign(Transform, Alarm)).Show(at, lit ? 0.8f : 0f);
        _lamp.Transform.Position = at;
        _lamp.Intensity = lit ? 2.5f : 0f;
        _lamp.Enabled = lit;
        if (IsArriving && Passes(ArrivedFor, Dials[0])) Dial(1f);
        if (IsArriving && Passes(ArrivedFor, Dials[1])) Dial(1.08f);
        if (!IsPulsing || Clock.Time < _nextSpark) return;
        // At this spacing a pulse of 2.5 seconds gives about eight bursts.
        _nextSpark = Clock.Time + SparksEvery;
        Fx.AirSparks(at, Vector3.UnitY * 2f, 6);
    }

    protected override void ShowDeath()
    {
        base.ShowDeath();
        AudioPlayer.Cue3D("Boss/SignalJammer__short", Sfx.Deny, Mast, 1f, 0.7f, 60f);
        Fx.AirSparks(Mast, Vector3.UnitY, 14);
        Fx.AirSparks(Transform.Position + Vector3.UnitY * 1.4f - Transform.Forward * 0.25f, -Transform.Forward * 2f, 14);
    }

    private void Dial(float pitch) => AudioPlayer.Cue3D("Boss/SignalJammer__remote", Sfx.Beep, Enemy.EyePoint, 0.8f, 1f, 30f, pitch);
}
