namespace Quellor;

// A gun that is racked high in the air, and the fore-end that slides back with the hand on it.
public sealed partial class ShotgunTwins
{
    private const float RackHeardAt = 0.1f, ArrivalRackAt = 0.95f, RoarAt = 0.95f, RageRackAt = 1.8f;

    private static readonly Posture
        GunAloft = new() { GunUp = 48f, GunMoved = new Vector3(0.02f, 0.16f, 0.02f), Bend = -8f },
        Forward = new() { Bend = 12f, Crouches = true },
        Striding = new() { Bend = 10f },
        Foot = new() { GunUp = 60f, GunMoved = new Vector3(0.06f, 0.18f, -0.04f) },
        Howls = new() { Bend = -18f, GunUp = 80f, GunMoved = new Vector3(0.22f, 0.36f, 0.04f), LeftHand = new Vector3(-0.52f, 1.16f, -0.04f) };

    private static readonly Color Brick = new(1f, 0.24f, 0.1f);

    private BossSign? _sign;

    public override Posture Posture => IsArriving ? GunAloft with { Pumped = PumpAt(ArrivedFor - ArrivalRackAt) } : Phase switch
    {
        Racks => GunAloft with { Pumped = PumpAt(PhaseTime - RackHeardAt) },
        Stands => Forward,
        Walks => Striding,
        Kicks => Foot with { Kick = KickStepAt(PhaseTime), Bend = PhaseTime < KickAt ? -14f : 10f },
        Rages => PhaseTime < RageRackAt ? Howls : GunAloft with { Pumped = PumpAt(PhaseTime - RageRackAt) },
        _ => default,
    };

    protected override float VoicePitch => IsFlanker ? 0.92f : 1f;

    /// <summary>How far the fore-end is back, so many seconds after the hand has begun to pull.</summary>
    public static float PumpAt(float seconds) => seconds < 0.1f ? Maths.Clamp01(seconds / 0.1f) : Maths.Clamp01((0.28f - seconds) / 0.1f);

    /// <summary>The knee comes up slowly, the boot strikes at once, and the leg is down again before he runs on.</summary>
    private static float KickStepAt(float time) =>
        time < KickAt - 0.1f ? 0.5f * Maths.SmoothStep(0f, 1f, time / (KickAt - 0.1f)) : time < KickAt ? 1f - 5f * (KickAt - time) : Maths.Clamp01(1f - 3.5f * (time - KickAt - 0.08f));

    protected override void ShowArrival() => Shout(Cry.Call);

    protected override void ShowPhase(byte before, byte now)
    {
        if (now == Kicks) Shout(Cry.Attack);
    }

    protected override void ShowFrame(float delta)
    {
        _sign ??= new BossSign(Transform, Brick);
        _sign.Show(GunPoint, Phase == Racks && !Enemy.IsDead ? 1f + 0.8f * PhaseTime : 0f);
        if (Enemy.IsDead) return;
        if (Phase == Rages && Passes(PhaseTime, RoarAt)) Shout(Cry.Attack);
        if ((IsArriving && Passes(ArrivedFor, ArrivalRackAt)) || (Phase == Racks && Passes(PhaseTime, RackHeardAt)) || (Phase == Rages && Passes(PhaseTime, RageRackAt)))
            AudioPlayer.Cue3D("Boss/ShotgunTwins__rack", Sfx.BoltRack, GunPoint, 1f, 0.8f, 60f, VoicePitch);
    }
}
