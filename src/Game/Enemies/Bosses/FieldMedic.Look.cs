/*
 * Shows the medic's work to eye and ear without changing any of it: posture, chest light, sign and
 * sounds are all read from Phase and PhaseTime. ShowPhase answers a change of phase and sets the
 * jab count back to 0; ShowFrame uses that count to cue the needle at its moments within the
 * phase. Light and sign are made on first use and kept.
 */
namespace Quellor;

// A green light goes on at his chest as soon as he is needed: that is the moment to look for him.
public sealed partial class FieldMedic
{
    private static readonly Color Green = new(0.3f, 1f, 0.4f);

    private static readonly Posture
        Throws = new() { LeftHand = new Vector3(-0.34f, 1.14f, 0.02f), InLeftHand = "SmokeCanister", Bend = -10f, Turn = -16f },
        Stabs = new() { LeftHand = new Vector3(-0.10f, 0.30f, 0.52f), InLeftHand = "Injector", Bend = 18f },
        DrawsUp = new() { LeftHand = new Vector3(-0.24f, 0.86f, 0.30f), InLeftHand = "Injector", Bend = 4f },
        Despairs = new() { LeftHand = new Vector3(-0.06f, 0.80f, 0.10f), Bend = 24f, GunUp = -40f };

    private Light? _light;
    private BossSign? _sign;
    private int _jabs;

    /// <summary>
    /// Stabs lasts from 0.4 to 2.3 s of an injection, but in a revival it comes as two short
    /// thrusts, 0.4 to 0.9 s and 2.1 to 2.6 s, around the jabs that ShowFrame cues.
    /// </summary>
    public override Posture Posture => Phase switch
    {
        Smokes => Throws,
        Injects => PhaseTime is > 0.4f and < HealsTo ? Stabs : DrawsUp,
        Revives => PhaseTime is > 0.4f and < 0.9f or > 2.1f and < 2.6f ? Stabs : DrawsUp,
        Grieves => Despairs,
        _ => base.Posture,
    };

    protected override void ShowArrival() => Shout(Cry.Call);

    protected override void ShowPhase(byte before, byte now)
    {
        _jabs = 0;
        if (now is Smokes or Runs && before == 0) Shout(Cry.Call);
        else if (now == Grieves) AudioPlayer.Cue3D("Boss/FieldMedic__grief", Sfx.Hurt, Enemy.EyePoint, 1f, 1.1f, 70f, by: Transform);
    }

    protected override void ShowFrame(float delta)
    {
        if (!_light.Exists()) _light = new SceneObject("Cross light", Transform).Add<Light>(static light => (light.Range, light.Color, light.Intensity, light.Enabled) = (2.4f, Green, 0f, false));
        var works = Phase is Smokes or Runs or Injects or Revives && !Enemy.IsDead;
        _light.Transform.Position = Transform.Position + Vector3.UnitY * 1.3f + Transform.Forward * 0.35f;
        _light.Intensity = Maths.MoveTowards(_light.Intensity, works ? 0.5f + 0.2f * MathF.Sin(5f * Clock.Time) : 0f, 4f * delta);
        _light.Enabled = _light.Intensity > 0.01f && FxQuality.MuzzleLights;
        (_sign ??= new BossSign(Transform, Green)).Show(Enemy.EyePoint + Vector3.UnitY * 0.75f, works ? 0.6f : 0f);
        // An injection gets one jab at 0.5 s, a revival two, at 0.5 and 2.2 s. The count keeps a
        // jab from repeating on the next frame.
        if (Enemy.IsDead || Phase is not (Injects or Revives) || PhaseTime < (_jabs == 0 ? HealsFrom : 2.2f) || _jabs > (Phase == Revives ? 1 : 0)) return;
        _jabs++;
        AudioPlayer.Cue3D("Boss/FieldMedic__inject", Sfx.Pickup, FistPoint, 1f, 1.2f, 50f);
        Fx.Impact(FistPoint, Vector3.UnitY, SurfaceType.Salt, decal: false, -Vector3.UnitY, 0.25f, silent: true);
    }
}
