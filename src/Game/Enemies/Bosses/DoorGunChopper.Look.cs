/*
 * Shows the door guns firing. A Bursts call, sent to everyone as a burst begins, marks its seat
 * for BurstFor seconds and plays one sound for the whole burst; ShowFrame then draws muzzle
 * flashes at the marked seats, as long as the gunner lives and the time has not run out.
 */
namespace Quellor;

// The long bursts from its doors.
public sealed partial class DoorGunChopper
{
    private const float BurstFor = 1.2f, FlashEvery = 0.1f;

    private static readonly RemoteCall<DoorGunChopper, int> Bursts = new(SendTo.Everyone, static (boss, seat) => boss.ShowBurst(seat));

    private readonly float[] _burstUntil = new float[AirUnitRules.Seats];
    private float _nextFlash;

    protected override void ShowFrame(float delta)
    {
        base.ShowFrame(delta);
        if (Enemy.IsDead || Clock.Time < _nextFlash || Ship is not { } ship) return;
        _nextFlash = Clock.Time + FlashEvery;
        for (var seat = 0; seat < ship.Gunners.Length; seat++)
            if (Clock.Time < _burstUntil[seat] && ship.Gunners[seat] is { IsAlive: true } man) Fx.WorldMuzzleFlash(man.Muzzle, man.Transform.Forward, null, suppressed: false);
    }

    private void ShowBurst(int seat)
    {
        // Cast to unsigned, a negative seat becomes a huge number, so one comparison rejects both
        // ends of the range.
        if (Ship?.Gunners is not { } men || (uint)seat >= (uint)men.Length) return;
        _burstUntil[seat] = Clock.Time + BurstFor;
        AudioPlayer.Cue3D("Boss/doorgun__burst", Sfx.HeavyShot, men[seat].Muzzle, 1f, 0.8f, 170f, Dice.Effects.Range(0.97f, 1.03f), men[seat].Transform);
    }
}
