/*
 * Turns the phases that the host logic sets into pose, sound and sparks, and sets no phase itself.
 * ShowPhase plays what belongs to the moment of a change and rewinds the magazine sounds;
 * ShowFrame then goes on from PhaseTime and draws the aiming sign, the reload, the wound and the
 * healing sparks. Posture is worked out anew from Phase and PhaseTime at each read, so it keeps no
 * state.
 */
namespace Quellor;

// The gun goes to the shoulder with a shout; a magazine falls; green sparks while his medic's injection works.
public sealed partial class HiredGun
{
    private const float PulseEvery = 0.12f, GroanFrom = 2.8f, GroanTo = 4.2f;

    /// <summary>
    /// Seconds into Loads. They must rise, because ShowFrame waits at the first that is not yet
    /// due, and stay under LoadFor, or the phase ends before they are heard.
    /// </summary>
    private static readonly (float At, string Key)[] Magazine = [(0.3f, "GunMech/magout__lmg"), (1.2f, "GunMech/magin__lmg"), (1.6f, "GunMech/bolt__lmg")];

    private static readonly Color Amber = new(1f, 0.42f, 0.02f), Mending = new(0.3f, 1f, 0.4f);

    private static readonly Posture
        Shoulders = new() { Bend = 12f, Crouches = true, GunUp = 0f },
        Lifts = new() { GunUp = 68f, GunMoved = new Vector3(0.06f, 0.34f, 0.08f), Bend = -10f, LeftHand = new Vector3(-0.44f, 1.02f, 0.24f) },
        Changes = new() { GunUp = 36f, Turn = 18f, Bend = 4f, LeftHand = new Vector3(-0.05f, 0.42f, 0.32f) },
        Roars = new() { Bend = -20f, GunUp = -24f, GunMoved = new Vector3(0.26f, -0.04f, -0.04f), LeftHand = new Vector3(-0.62f, 0.76f, 0.06f) };

    private BossSign? _sign;
    private bool _wasWounded;
    private int _beat;
    private float _nextSpark, _nextGroan;

    public override Posture Posture => Phase switch
    {
        // One look tells when it comes: the gun goes up, then to the shoulder.
        Aims => PhaseTime < 0.5f * AimFor ? Lifts : Shoulders,
        Fires => Shoulders,
        Loads => Changes,
        Rages => Roars,
        _ => IsArriving ? Lifts : default,
    };

    protected override void ShowPhase(byte before, byte now)
    {
        // Without this a second reload would be silent: the index would still stand behind the
        // last sound.
        _beat = 0;
        if (now == Aims)
        {
            Shout(Cry.Attack);
            AudioPlayer.Cue3D("GunMech/bolt__lmg", Sfx.WeaponSwap, GunPoint, 1f, 0.9f, 60f, 0.9f);
        }
        else if (now == Rages) AudioPlayer.Cue3D("Boss/HiredGun__roar", Sfx.Hurt, Enemy.EyePoint, 1f, 0.6f, 70f, by: Transform);
    }

    protected override void ShowFrame(float delta)
    {
        (_sign ??= new BossSign(Transform, Amber)).Show(GunPoint, Phase == Aims && !Enemy.IsDead ? Maths.Clamp01(4f * PhaseTime) : 0f);
        // Comes after the sign, so that his death still hands it a strength of 0.
        if (Enemy.IsDead) return;
        while (Phase == Loads && _beat < Magazine.Length && PhaseTime >= Magazine[_beat].At) AudioPlayer.Cue3D(Magazine[_beat++].Key, Sfx.MagIn, GunPoint, 0.9f, 0.9f, 42f, 0.9f);
        ShowWound();
        if (!IsHealed || Clock.Time < _nextSpark) return;
        _nextSpark = Clock.Time + PulseEvery;
        Fx.AirSmoke(Transform.Position + Vector3.UnitY * Dice.Effects.Range(0.4f, 1.9f) + Dice.Effects.InsideSphere() * 0.35f, Vector3.UnitY * 0.9f, 0.22f, 0.7f, Mending.WithAlpha(0.7f));
    }

    private void ShowWound()
    {
        // Only a change gets in here, so the cry and the dust come once for each fall or rise.
        if (Enemy.IsWounded != _wasWounded)
        {
            _wasWounded = Enemy.IsWounded;
            _nextGroan = Clock.Time + 3.5f;
            AudioPlayer.Cue3D(_wasWounded ? "Boss/HiredGun__down" : "Boss/HiredGun__up", Sfx.Hurt, Enemy.EyePoint, 1f, 0.8f, 50f, by: Transform);
            if (_wasWounded) Fx.Impact(Transform.Position, Vector3.UnitY, SurfaceType.Dirt, decal: false, -Vector3.UnitY, 1.2f, silent: true);
        }

        // Groans go on only while he lies, each 2.8 to 4.2 seconds after the last.
        if (!_wasWounded || Clock.Time < _nextGroan) return;
        _nextGroan = Clock.Time + Dice.Effects.Range(GroanFrom, GroanTo);
        AudioPlayer.Cue3D("Boss/HiredGun__down", Sfx.Hurt, Transform.Position + Vector3.UnitY * 0.6f, 0.45f, 0.8f, 26f, Dice.Effects.Range(0.92f, 1.04f), Transform);
    }
}
