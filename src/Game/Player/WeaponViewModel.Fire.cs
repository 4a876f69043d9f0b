namespace Quellor;

// What a shot does to the gun in the view: the kick, the slide, the flash and its light.
public sealed partial class WeaponViewModel
{
    private const float FlashTime = 0.04f, LightTime = 0.07f, SlideTime = 0.07f;

    private const float NeverShot = -99f;

    /// <summary>Of a gun's kick, while the other arm carries a shield.</summary>
    private const float BesideShield = 0.6f;

    /// <summary>From the hip the muzzle is beside the crosshair: a full flame would hide whoever one shoots at.</summary>
    private const float HipFlash = 0.55f, HipGlare = 0.7f;

    private Vector3 _kickPlace, _kickPlaceSpeed, _kickTurn, _kickTurnSpeed;
    private FeelV4Punch.Kind _kind;
    private MuzzleFlash _flash = null!;

    /// <summary>Of a pair, the left one fires next.</summary>
    private bool _leftNext;

    /// <summary>Where the last flash was.</summary>
    private Transform? _mouth;

    private float _flashLeft, _lightLeft, _lightPeak, _slideLeft;

    /// <summary>Of the gun in view: another one has nothing to work after it.</summary>
    private float _lastShot = NeverShot;

    public void PlayFire(WeaponInstance gun, float adsBlend)
    {
        _kind = FeelV4Punch.KindFor(gun.data);
        Kick(FeelV4Punch.For(_kind), FeelV4Punch.GunScaleFor(gun.data, _kind), adsBlend);
        CountShot(gun);
        _slideLeft = SlideTime;
        if (_arms is not null && CanPlayOver("fire")) _arms.Play("fire", 0f, 1f, 0.02f);
        if (!gun.Suppressed && gun.data.rewardMech != RewardGunMech.Crossbow && !RewardGunRules.NoBrass(gun.data.rewardMech)) Flash(Muzzle, gun.data, adsBlend > 0.5f, _art?.MuzzleDevice == Attachment.Compensator);
        if (gun.data.rewardMech == RewardGunMech.GrenadeLauncher) _arms?.TurnDrum();
        if (_arms is not { AkimboSet: true } arms) return;
        arms.AkimboFiresLeft = _leftNext && arms.AkimboMuzzle.Exists();
        _leftNext = !_leftNext;
    }

    /// <summary>The gun kicks as whatever was fired does. A shotgun's blast is seen too.</summary>
    public void PlayLauncher(FeelV4Punch.Kind kind, float adsBlend)
    {
        _kind = kind;
        Kick(FeelV4Punch.For(kind), 1f, adsBlend);
        if (kind == FeelV4Punch.Kind.Shotgun && LauncherMuzzle.Live() is { } mouth) Flash(mouth, UnderShotgunWeapon.Data, adsBlend > 0.5f, vented: false);
    }

    private void Kick(in FeelV4Punch.Profile profile, float gunScale, float adsBlend)
    {
        var dice = Dice.Effects;
        var kick = FeelV4Punch.Impulse(profile, gunScale, adsBlend, _arms is { ShieldGunSet: true } ? BesideShield : 1f, dice.Range(-1f, 1f), dice.Range(-1f, 1f), dice.Range(-1f, 1f), dice.Range(-1f, 1f), dice.Range(-1f, 1f));
        _kickPlaceSpeed += new Vector3(kick.Px, kick.Py, kick.Pz);
        _kickTurnSpeed += new Vector3(kick.Rx, kick.Ry, kick.Rz);
    }

    private void Flash(Transform mouth, WeaponData gun, bool aimed, bool vented)
    {
        var (dice, profile, look) = (Dice.Effects, FeelV4Punch.For(_kind), Fx.LookFor(gun));
        var size = profile.FlashScale * dice.Range(FeelV4Punch.FlashJitterMin, FeelV4Punch.FlashJitterMax);
        // The frame of the shot is taken off at once, and a slow one is longer than the flash.
        (_mouth, _flashLeft) = (mouth, Math.Max(FlashTime, 1.5f * Clock.Delta));
        _flash.Show(mouth, look, aimed ? (1f + (size - 1f) * 0.4f) * 0.7f : size * HipFlash, (aimed ? 1f : HipGlare) * profile.FlashBright * dice.Range(FeelV4Punch.BrightJitterMin, FeelV4Punch.BrightJitterMax), vented);
        if (profile.VmLight > 0f && FeelV4Punch.VmLightAllowed(Device.IsMobile, MobileRuntime.ActiveTier, MobileRuntime.LiteActive, FxQuality.MuzzleLights, suppressed: false))
            _flash.LightGun((aimed ? FeelV4Punch.VmLightAdsKeep : 1f) * profile.VmLight * dice.Range(0.85f, 1.1f));
        if (!FxQuality.MuzzleLights) return;
        _lightLeft = LightTime + Math.Max(0f, Clock.Delta - Fx.FirstFrame);
        _lightPeak = (aimed ? 0.8f : 1f) * look.Light * dice.Range(0.6f, 0.8f);
    }

    private void TickKick(float delta)
    {
        var profile = FeelV4Punch.For(_kind);
        var step = FeelV4Punch.CoefFor(profile.Omega, profile.Zeta, Math.Min(delta, 0.1f));
        FeelV4Punch.Caps(profile, out var place, out var turn);
        Swing(step, ref _kickPlace, ref _kickPlaceSpeed, place);
        Swing(step, ref _kickTurn, ref _kickTurnSpeed, turn);
    }

    private static void Swing(in FeelV4Punch.Coef step, ref Vector3 at, ref Vector3 speed, Vector3 cap)
    {
        for (var axis = 0; axis < 3; axis++)
        {
            var (position, velocity) = (at[axis], speed[axis]);
            FeelV4Punch.Apply(step, ref position, ref velocity);
            FeelV4Punch.ClampAxis(ref position, ref velocity, cap[axis]);
            (at[axis], speed[axis]) = (position, velocity);
        }
    }

    private void TickFire(float delta)
    {
        if (_flashLeft > 0f && (_flashLeft -= delta) <= 0f) _flash.Hide();
        if (_lightLeft > 0f) _lightLeft = Math.Max(0f, _lightLeft - delta);
        _flash.Glow(_mouth.Live() ?? Muzzle, _lightPeak * MathF.Pow(_lightLeft / LightTime, 2f));
        if (_slideLeft > 0f) _slideLeft = Math.Max(0f, _slideLeft - delta);
        TickBarrel(delta);
    }

    private void ResetFire()
    {
        _flashLeft = _lightLeft = _slideLeft = 0f;
        _flash.Hide();
        _mouth = null;
        ResetBarrel();
    }
}
