/*
 * Shows and sounds the helicopter's attack from its phase and from one message. The message brings
 * the dust line and stamps the time it arrived; ShowFrame then works out from the clock how far
 * the dust has run, so nothing more is sent while it moves. ShowPhase plays the warnings and
 * starts the cannon's beat, which ShowFrame carries on.
 */
namespace Quellor;

// The dust that runs ahead of it, and the beat of its cannon.
public sealed partial class AttackHelicopter
{
    private const float KicksEvery = 0.07f, Hastens = 1.3f, LooksAbove = 8f, LooksDown = 20f;

    /// <summary>Sounds a second: in a run every other round is heard, else it would be a drone.</summary>
    private const float RunBeats = 7f;

    /// <summary>
    /// A zero `_nextKick` lets the first puff rise at once.
    /// </summary>
    private static readonly RemoteCall<AttackHelicopter, (Vector3 from, Vector3 to)> Dust = new(SendTo.Everyone, static (boss, line) => (boss._dust, boss._dustAt, boss._nextKick) = (line, Clock.Time, 0f));

    private (Vector3 From, Vector3 To) _dust;
    /// <summary>
    /// So far in the past that no dust runs before the first message.
    /// </summary>
    private float _dustAt = -99f, _nextKick, _nextBeat;
    private BossSign? _sign;

    protected override void ShowPhase(byte before, byte now)
    {
        if (now is Marks or SpinsUp) AudioPlayer.Cue3D("Boss/attackheli__windup", Sfx.Beep, GunPoint, 1f, 0.7f, 170f, now == Marks ? 1f : 1.25f, Transform);
        if (now == Locks) AudioPlayer.Cue3D("Boss/rocketheli__solid", Sfx.Beep, GunPoint, 0.9f, 1.2f, 140f);
        if (now is Strafes or Hammers) _nextBeat = Clock.Time;
    }

    protected override void ShowFrame(float delta)
    {
        // The sign is updated before the check for death, so that a dead helicopter's sign goes to
        // 0.
        base.ShowFrame(delta);
        var alive = !Enemy.IsDead;
        (_sign ??= new BossSign(Transform, BossSign.Orange)).Show(GunPoint, alive && Phase is Marks or SpinsUp or Locks ? Maths.Clamp01(2f * PhaseTime) : 0f);
        if (!alive) return;
        var run = (Clock.Time - _dustAt) / MarksFor;
        // The power makes the dust start slowly and speed up: at half the time it has gone
        // 0.5^1.3, about 41% of the line.
        if (run < 1f && Clock.Time >= _nextKick) Kick(MathF.Pow(Maths.Clamp01(run), Hastens));
        // Beats are counted from the last one due, not from the frame, so the rhythm holds at
        // uneven frame rates.
        if (Phase is not (Strafes or Hammers) || Clock.Time < _nextBeat) return;
        // Whoever has only just joined makes up for nothing.
        _nextBeat = Math.Max(_nextBeat + 1f / (Phase == Strafes ? RunBeats : HammerRate), Clock.Time);
        AudioPlayer.Cue3D("Boss/attackheli__cannon", Sfx.HeavyShot, GunPoint, 1f, 0.7f, 170f, Dice.Effects.Range(0.94f, 1.04f));
    }

    private void Kick(float part)
    {
        _nextKick = Clock.Time + KicksEvery;
        var above = Vector3.Lerp(_dust.From, _dust.To, part) + Vector3.UnitY * LooksAbove;
        // The ray ends 12 m below the line. Where it meets nothing this puff is left out, and the
        // next try comes after KicksEvery.
        if (!Combatant.SightBlocked(above, above - Vector3.UnitY * LooksDown, out var ground)) return;
        Fx.GunRunKick(ground.Point, ground.Normal, _dust.To - _dust.From);
        var grey = Dice.Effects.Range(0.34f, 0.44f);
        Fx.AirSmoke(
            ground.Point + Vector3.UnitY * 0.5f, Vector3.UnitY * Dice.Effects.Range(2f, 3.5f) + Dice.Effects.InsideSphere() * 0.6f, Dice.Effects.Range(1.6f, 2.4f), Dice.Effects.Range(0.9f, 1.3f),
            new Color(grey, 0.88f * grey, 0.74f * grey, 0.85f));
    }
}
