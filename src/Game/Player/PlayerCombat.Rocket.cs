namespace Quellor;

// The rocket launcher in the hands. It is carried, raised and loaded like a gun; only its shot is another.
public sealed partial class PlayerCombat
{
    private void FireRocket(WeaponInstance launcher)
    {
        if (_gear.Live() is not { } gear || !launcher.TrySpendShot(Clock.PreciseTime)) return;
        _tapTime = -1f;
        var (from, way) = MouthAndWay(0.5f, 0.06f);
        var muzzle = TracerStart();
        gear.OwnerLaunchRocket(from, way * RocketProjectile.Speed, muzzle);
        if (launcher.CanReload) launcher.StartReload();
        KickLauncher(FeelV4Punch.Kind.Launcher, 4.5f, 0.8f, 0.7f, 0.55f);
        AudioPlayer.CueOwner(this, "Weapons/mortar__launch", Sfx.Explosion, 0.9f, 1.6f, Dice.Effects.Range(1.2f, 1.3f));
        AudioPlayer.PlayOwner(this, SoundBank.Named("Weapons/missile__boost"), 0.7f, Dice.Effects.Range(1.15f, 1.25f));
        Fx.MuzzleSmoke(muzzle, way, launcher.data);
        // What leaves the tube behind him.
        Fx.MuzzleSmoke(rig!.AimOrigin - way * 0.8f, -way, launcher.data);
        RaiseGunshot(this);
    }
}
