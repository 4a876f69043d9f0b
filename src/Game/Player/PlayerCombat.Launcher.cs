namespace Quellor;

// The weapon under the barrel: raised and lowered with its own key, fired with the trigger, and loaded with the key that loads the gun.
public sealed partial class PlayerCombat
{
    /// <summary>Seconds to raise or lower it.</summary>
    private const float LauncherSwitchTime = 0.3f;

    /// <summary>Share of the way to the eye that the gun is brought while its launcher aims.</summary>
    private const float LauncherViewAds = 0.55f;

    /// <summary>Degrees.</summary>
    private const float LauncherHipSpread = 1.6f, LauncherAdsSpread = 0.25f, LauncherWalkSpread = 0.8f, LauncherAirSpread = 2.5f;

    /// <summary>Seconds for which a press that came too early waits, and for which an empty tube stays empty.</summary>
    private const float LauncherTapWait = 0.2f, TubePause = 0.25f;

    /// <summary>Share of a reload at which the shell is in.</summary>
    private const float ShellInAt = 0.55f;

    private WeaponInstance? _launcherGun;
    private float _launcherSwitch, _tubeEmptyFor;
    private float _launcherTap = -1f;
    private bool _loadsTube, _shellHeard;

    /// <summary>The trigger fires what hangs under the barrel.</summary>
    public bool LauncherActive { get; private set; }

    /// <summary>Its key does something with the gun in hand: there is another barrel to fire, or another kind of bolt.</summary>
    public bool HasLauncherChoice => Current is { HasUnderbarrelWeapon: true } or { RewardAltLeft: > 0 };

    private bool LauncherSwitching => _launcherSwitch > 0f;

    /// <summary>Grenades fly past whatever a scope shows.</summary>
    private bool LobsGrenades => LauncherActive && Current is { HasLauncher: true };

    /// <summary>What he fires is on its way for a while, and nobody can say at once whether it hits.</summary>
    public bool LaunchesRounds => LobsGrenades || Current is { } gun && (gun.data.heavyGear || RewardGunRules.Projectile(gun.data.rewardMech));

    private float AimedFov(WeaponInstance gun) => LobsGrenades ? Attachments.AdsFovFor(gun.data, Attachment.None) : gun.AdsFov;

    /// <summary>How far the gun is down because the hands are changing over to the tube, or away from it.</summary>
    private float LauncherDip => LauncherSwitching ? 0.3f * MathF.Sin(MathF.PI * Maths.Clamp01(1f - _launcherSwitch / LauncherSwitchTime)) : 0f;

    private void UseLauncher(ref InputFrame frame, float delta, bool downed)
    {
        var gun = Current!;
        var armed = gun.HasUnderbarrelWeapon && !downed;
        if (input.Exists()) input.launcherHoldArmed = HasLauncherChoice && !downed;
        if (_launcherSwitch > 0f) _launcherSwitch -= delta;
        if (LauncherActive && (_launcherGun != gun || !armed)) LowerLauncher();
        if (frame.launcherPressed && !downed) ToggleLauncher(gun);
        if (!LauncherActive) return;

        gun.TickLauncher(delta);
        HearTube(gun);
        if (frame.reloadPressed && CycleOffer()) frame.reloadPressed = false;
        LoadTube(frame, gun, delta);
        if (frame.firePressed && gun is { LauncherLoaded: 0, LauncherReserve: 0, LauncherReloading: false })
        {
            OwnerSound(Sfx.DryFire, 0.8f, 0.7f);
            ShowToast(TubeEmptyToast(gun));
        }

        frame.reloadPressed = false;
        if (gun.LauncherLoaded == 0) frame.fireHeld = frame.firePressed = false;
    }

    private void ToggleLauncher(WeaponInstance gun)
    {
        if (!gun.HasUnderbarrelWeapon)
        {
            OwnerSound(Sfx.Deny, 0.35f);
            return;
        }

        if (IsSwapping || IsMeleeing) return;
        if (LauncherActive)
        {
            LowerLauncher();
        }
        else
        {
            (LauncherActive, _launcherGun, _tubeEmptyFor) = (true, gun, 0f);
            gun.CancelReload();
            gun.CancelBurst();
            if (gun is { LauncherLoaded: 0, LauncherReserve: 0 }) ShowToast(TubeEmptyToast(gun));
        }

        _launcherSwitch = LauncherSwitchTime;
        OwnerSound(Sfx.WeaponSwap, 0.55f, LauncherActive ? 0.8f : 1.05f);
    }

    private void LowerLauncher()
    {
        _launcherGun?.CancelLauncherReload();
        (LauncherActive, _launcherGun, _loadsTube) = (false, null, false);
        _launcherTap = _tapTime = -1f;
    }

    private void LoadTube(in InputFrame frame, WeaponInstance gun, float delta)
    {
        _tubeEmptyFor = gun is { LauncherLoaded: 0, LauncherReserve: > 0, LauncherReloading: false } ? _tubeEmptyFor + delta : 0f;
        var asked = frame.reloadPressed || _tubeEmptyFor > TubePause || (gun.LauncherLoaded == 0 && frame.firePressed);
        if (asked && !HandsAreBusy && !LauncherSwitching) gun.StartLauncherReload();
    }

    /// <summary>The tube opens, the shell goes in, the tube closes.</summary>
    private void HearTube(WeaponInstance gun)
    {
        if (gun.LauncherReloading)
        {
            if (!_loadsTube)
            {
                (_loadsTube, _shellHeard) = (true, false);
                MechSound(gun, GunMech.MagOut, 0.7f, 0.82f);
            }

            if (_shellHeard || gun.LauncherReloadProgress < ShellInAt) return;
            _shellHeard = true;
            OwnerSound(Sfx.ShellIn, 0.8f, 0.7f);
            return;
        }

        if (_loadsTube && gun.LauncherLoaded > 0) OwnerSound(Sfx.BoltRack, 0.8f, 0.78f);
        _loadsTube = false;
    }

    private float LauncherSpread(WeaponInstance gun)
    {
        var (hip, aimed) = (LauncherHipSpread, LauncherAdsSpread);
        if (gun.HasUnderShotgun) (hip, aimed) = (UnderShotgunWeapon.Data.hipSpread * (perks.Live()?.HipSpreadScale ?? 1f), UnderShotgunWeapon.Data.adsSpread);
        var spread = Maths.Lerp(hip, aimed, AdsBlend);
        if (!motor.Exists()) return spread;
        spread += LauncherWalkSpread * (1f - 0.6f * AdsBlend) * Maths.Clamp01(motor.HorizontalSpeed / motor.walkSpeed);
        return motor.IsGrounded ? spread : spread + LauncherAirSpread;
    }

    private void ShootLauncher(in InputFrame frame, bool ready)
    {
        var (gun, now) = (Current!, Clock.Time);
        // A click out of a sprint waits here, too.
        if (frame.firePressed || (_launcherTap >= 0f && _tapTime == now)) _launcherTap = now;
        if (!ready || LauncherSwitching || _launcherTap < 0f || now - _launcherTap >= LauncherTapWait || !gun.TryFireLauncher(now)) return;
        (_launcherTap, LastShotAt) = (-1f, now);
        if (gun.HasUnderShotgun) FireUnderShotgun(gun);
        else LobGrenade();
        RaiseGunshot(this);
        if (gun is { LauncherLoaded: 0, LauncherReserve: 0 }) ShowToast(gun.HasUnderShotgun ? TubeEmptyToast(gun) : "Launcher empty - refill ammo at the weapon armory");
    }

    private void LobGrenade()
    {
        var (from, way) = MouthAndWay(0.3f, 0.05f);
        var muzzle = LauncherVisualStart();
        _gear!.OwnerLaunch(from, way * LauncherGrenade.MuzzleSpeed, muzzle);
        KickLauncher(FeelV4Punch.Kind.Launcher, 3.4f, 0.6f, 0.75f, 0.42f);
        Fx.MuzzleSmoke(muzzle, way, Current!.data);
    }

    /// <summary>Where something large leaves a tube, and which way it goes. A wall before the muzzle doesn't swallow it.</summary>
    /// <param name="ahead">Metres before the eyes.</param>
    private (Vector3 From, Vector3 Way) MouthAndWay(float ahead, float radius)
    {
        const float shortOfWall = 0.08f;
        var aside = Dice.Rules.InsideCircle() * MathF.Tan(CurrentSpread * Maths.DegreesToRadians);
        var (forward, up) = (rig!.AimForward, rig.AimUp);
        var way = Vector3.Normalize(forward + Vector3.Cross(up, forward) * aside.X + up * aside.Y);
        if (Physics.SphereCast(rig.AimOrigin, radius, way, ahead, Combatant.EnvMask, out var wall, StartOverlap.Report)) ahead = Math.Max(0f, wall.Distance - shortOfWall);
        return (rig.AimOrigin + way * ahead, way);
    }

    private void FireUnderShotgun(WeaponInstance gun)
    {
        var data = UnderShotgunWeapon.Data;
        var report = Ballistics.FireShot(new Gunshot(data, AimFrom(LauncherVisualStart()), new ShotMake(gun.Tier), Object, health.Exists() ? health.team : Team.Players, Gunshot.AnySeed()));
        NoiseBus.Emit(rig!.AimOrigin, NoiseBus.ShotRadius(data), Team.Players);
        KickLauncher(FeelV4Punch.Kind.Shotgun, 3.8f, 0.9f, 0.7f, 0.35f);
        AudioPlayer.PlayOwner(this, SoundBank.Gun(data), data.soundVolume, Dice.Effects.Range(0.97f, 1.03f));
        OwnerSound(Sfx.BoltRack, 0.45f, 1.15f);
        if (report.hits > 0 || report.kills > 0) RaiseShotLanded(report, confirmed: false);
    }

    private void KickLauncher(FeelV4Punch.Kind kind, float up, float aside, float returns, float trauma)
    {
        rig!.KickExact(up * (1f - 0.3f * AdsBlend), Dice.Effects.Range(-aside, aside), returns);
        rig.AddTrauma(trauma * (1f - 0.4f * AdsBlend));
        FeelV4Punch.CameraPunch(rig, kind, 1f, AdsBlend);
        if (viewModel.Exists()) viewModel.PlayLauncher(kind, AdsBlend);
    }

    /// <summary>The tube's mouth in the view, carried over into the world's own perspective.</summary>
    private Vector3 LauncherVisualStart() => SeenInWorld(viewModel.Live()?.LauncherMuzzle);

    private static string TubeEmptyToast(WeaponInstance gun) =>
        gun.HasUnderShotgun ? "No shells - refill ammo at the weapon armory" : "No 40 mm rounds - refill ammo at the weapon armory";
}
