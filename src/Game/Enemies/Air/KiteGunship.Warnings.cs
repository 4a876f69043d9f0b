namespace Quellor;

// What the player is told: that it comes, that it means him, that it goes.
public sealed partial class KiteGunship
{
    /// <summary>Metres from what it aims at, and from itself, within which a player hears of a gun run.</summary>
    private const float MeansMe = 7f, Near = 90f;

    private bool _wasWinding, _wasLeaving;

    private void Announce()
    {
        var (title, advice) = _variant switch
        {
            EnemyVariant.RocketKite => ("ROCKET GUNSHIP INBOUND", "Rocket salvos land on the red rings - step out of them. Rockets and explosives bring it down"),
            EnemyVariant.Militia => ("MILITIA CHOPPER INBOUND", ""),
            _ => ("GUNSHIP INBOUND", "Armored: rockets and explosives bring it down - get under a roof on its gun runs"),
        };
        PlayerHud.Local.Live()?.ShowBanner(title, advice, 4f);
        AudioPlayer.Cue2D("UI/stinger__gunship", Sfx.WaveStart, 0.55f, 0.55f);
        AudioPlayer.Cue2D("Device/klaxon__alarm", Sfx.Deny, 0.45f, 0.45f);
        RadioVoice.Say(RadioLine.EnemyHelicopterInbound);
    }

    private void Warn(bool winding)
    {
        if (winding && !_wasWinding && _variant == EnemyVariant.None) WarnOfGunRun();
        _wasWinding = winding;
        var leaving = _flight.Live() is { IsLeaving: true };
        if (leaving && !_wasLeaving)
            PlayerHud.Local.Live()?.ShowToast(_variant switch { EnemyVariant.Militia => "MILITIA CHOPPER WITHDRAWING", EnemyVariant.RocketKite => "ROCKET GUNSHIP WITHDRAWING", _ => "GUNSHIP WITHDRAWING" });
        _wasLeaving = leaving;
    }

    private void WarnOfGunRun()
    {
        AudioPlayer.Play3D(SoundBank.Named("Weapons/kite__spinup"), MuzzlePosition, 0.9f, 1f, 120f);
        if (PlayerCombat.Local.Live() is not { } player) return;
        if (Vector3.Distance(player.Transform.Position, _flight!.AimPoint) < MeansMe)
        {
            PlayerHud.Local.Live()?.ShowToast("GUNSHIP LOCKED ON - GET UNDER COVER");
            AudioPlayer.Cue2D("UI/lock__warn", Sfx.Beep, 0.6f, 1.7f);
        }
        else if (Vector3.Distance(player.Transform.Position, Transform.Position) < Near)
        {
            PlayerHud.Local.Live()?.ShowToast("GUNSHIP GUN RUN");
            AudioPlayer.Cue2D("UI/lock__warn", Sfx.Beep, 0.3f, 1.4f, 0.85f);
        }
    }
}
