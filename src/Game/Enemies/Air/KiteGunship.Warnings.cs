namespace Quellor;

// What the player is told: that it comes, that it means him, that it goes.
public sealed partial class KiteGunship
{
    /// <summary>Metres from what it aims at, and from itself, within which a player hears of a gun run.</summary>
    private const float MeansMe = 7f, Near = 90f;

    /// <summary>Metres above a player up to which a roof may hang.</summary>
    private const float Sky = 60f;

    private bool _wasWinding, _wasLeaving;

    private void Announce()
    {
        RadioVoice.Say(RadioLine.EnemyHelicopterInbound);
        if (_kind.Comes.Length == 0) return;
        // Whoever steers a missile may have shot it down by the time he can read.
        PlayerHud.Local.Live()?.ShowBanner(_kind.Comes, _kind.Advice, 4f, Color.Clear, outdated: () => IsFallen || _flight.Live() is not { IsLeaving: false });
        Haptics.BossArrival();
        AudioPlayer.Cue2D("UI/stinger__gunship", Sfx.WaveStart, 0.55f, 0.55f);
        AudioPlayer.Cue2D("Device/klaxon__alarm", Sfx.Deny, 0.45f, 0.45f);
    }

    private void Warn(bool winding)
    {
        // A boss has signs of his own.
        if (winding && !_wasWinding && _turret.Exists() && !_isBoss) WarnOfGunRun();
        _wasWinding = winding;
        var leaving = _flight.Live() is { IsLeaving: true };
        if (leaving && !_wasLeaving && _kind.Leaves.Length > 0) PlayerHud.Local.Live()?.ShowToast(_kind.Leaves, outdated: () => IsFallen);
        _wasLeaving = leaving;
    }

    private void WarnOfGunRun()
    {
        AudioPlayer.Play3D(SoundBank.Named("Weapons/kite__spinup"), MuzzlePosition, 0.9f, 1f, 120f, Transform);
        if (PlayerCombat.Local.Live() is not { health.IsDead: false } player) return;
        // Whoever has a roof over him is where the warning would send him. One of glass stops no bullets.
        var at = player.Transform.Position;
        if (Vector3.Distance(at, _flight!.AimPoint) < MeansMe && !Combatant.SightBlocked(at + Vector3.UnitY * Sky, at + Vector3.UnitY))
        {
            PlayerHud.Local.Live()?.ShowToast("GUNSHIP LOCKED ON - GET UNDER COVER", IsRunOver);
            AudioPlayer.Cue2D("UI/lock__warn", Sfx.Beep, 0.55f, 1.7f);
        }
        else if (Vector3.Distance(at, Transform.Position) < Near)
        {
            PlayerHud.Local.Live()?.ShowToast("GUNSHIP GUN RUN", IsRunOver);
            AudioPlayer.Cue2D("UI/lock__twice", Sfx.Beep, 0.55f, 1.7f);
        }

        bool IsRunOver() => _flight.Live() is not ({ IsWinding: true } or { IsFiring: true });
    }
}
