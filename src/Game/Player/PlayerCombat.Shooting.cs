namespace Quellor;

// From the finger to the shot: spread, rhythm, recoil and noise.
public sealed partial class PlayerCombat
{
    private const int MostShotsAFrame = 3;

    /// <summary>Seconds for which a press that came too early waits for the gun.</summary>
    private const float TapWait = 0.15f;

    /// <summary>Shares of spread and recoil that are left to a player who lies.</summary>
    private const float ProneHipSpread = 0.45f, ProneAdsSpread = 0.7f, ProneRecoil = 0.6f, ProneRecoilSide = 0.7f;

    private readonly FeelV4Recoil.Burst _string = new();
    private readonly FeelV4Punch.Owner _shotLayers = new();
    private float _tapTime = -1f;

    /// <summary>After each shot or blow that told, and once more for kills that only the host could know.</summary>
    public Signal<ShotReport> ShotLanded { get; } = new();

    /// <summary>When this player last fired, as his own game knows.</summary>
    public float LastShotAt { get; private set; } = -99f;

    /// <summary>Half-angle in degrees of the cone that the next shot goes into.</summary>
    public float CurrentSpread { get; private set; }

    /// <summary>The trigger was pulled before the gun was ready, and may be up again by now. However slow the picture is, the next one still knows.</summary>
    private bool TapWaits => _tapTime > 0f && Clock.Time - _tapTime < Math.Max(TapWait, 1.5f * Clock.Delta) + (Current is { data: { IsBurst: true } data } ? data.BurstCycle : 0f);

    private float Lying => motor.Exists() ? motor.ProneBlend : 0f;

    public void RaiseShotLanded(ShotReport report, bool confirmed)
    {
        report.told = confirmed;
        if (!confirmed && Networked && !Net.IsServer) report.kills = 0;
        ShotLanded.Raise(report);
    }

    private float SpreadNow(bool downed)
    {
        var gun = Current!;
        if (LauncherActive) return LauncherSpread(gun);
        var aimed = FeelV4Accuracy.AdsSpread(gun);
        var spread = gun.HipSpread + (aimed - gun.HipSpread) * AdsBlend + gun.Bloom * Maths.Lerp(1f, FeelV4Accuracy.AdsBloomFactorNow, AdsBlend);
        if (motor.Exists())
        {
            spread += Maths.Clamp01(motor.HorizontalSpeed / motor.walkSpeed) * gun.data.moveSpreadPenalty * Maths.Lerp(1f, FeelV4Accuracy.AdsMoveFactorNow, AdsBlend);
            // Rockets fly as straight out of a jump.
            if (!motor.IsGrounded && !gun.data.heavyGear) spread += 3f * (1f - 0.7f * AdsBlend);
            if (motor.IsCrouching) spread *= 0.8f;
        }

        spread *= Maths.Lerp(1f, Maths.Lerp(ProneHipSpread, ProneAdsSpread, AdsBlend), Lying);
        spread *= RiotShieldRules.SpreadScale(gun.data.weaponClass, _gear.Live() is { ShieldOnArm: true });
        spread *= RewardSpreadScale;
        return downed ? spread * 1.6f : spread;
    }

    private void Shoot(in InputFrame frame, bool idle)
    {
        _shotLayers.Tick(this, Current);
        var gun = Current!;
        // A click out of a sprint waits until the gun is up. Guns that launch something have been asked before, and fire one frame later.
        if (frame.firePressed || (TapWaits && _sprintExitTimer > -Clock.Delta && HasRound && motor is not { IsMantling: true })) _tapTime = Clock.Time;
        // Two clicks may fall into one slow frame, with nobody to see the trigger up between them.
        if (!frame.fireHeld || frame.firePressed) gun.ReleaseTrigger();
        var ready = GunIsUp;
        if (gun.BurstActive && (!ready || idle || HideViewModel || HandsAreBusy)) gun.CancelBurst();
        if (LauncherActive && rig.Exists()) ShootLauncher(frame, ready && !idle && !HideViewModel);
        if (LauncherActive || _triggerWaits || !ready || idle || HideViewModel || !rig.Exists()) return;

        if (!TapWaits && !frame.fireHeld && !gun.BurstActive) return;
        if (gun.data.heavyGear)
        {
            FireRocket(gun);
            return;
        }

        for (var shots = 0; shots < MostShotsAFrame; shots++)
        {
            var team = health.Exists() ? health.team : Team.Players;
            if (!gun.TryFire(Clock.PreciseTime, AimFrom(TracerStart()), Object, team, out var report)) return;
            if (gun.LastShotWasTriggerPull) _tapTime = -1f;
            FeelShot(gun);
            if (report.hits > 0 || report.kills > 0) RaiseShotLanded(report, confirmed: false);
            AfterRewardShot(gun);
            if (!gun.data.automatic && !gun.BurstActive && !_secondDue) return;
        }
    }

    private void FeelShot(WeaponInstance gun)
    {
        LastShotAt = Clock.Time;
        var steady = 1f - 0.4f * AdsBlend;
        var up = gun.RecoilVertical * steady * (motor.Live() is { IsCrouching: true } ? 0.85f : 1f) * Maths.Lerp(1f, ProneRecoil, Lying);
        var aside = gun.RecoilHorizontal * steady * Maths.Lerp(1f, ProneRecoilSide, Lying);
        var kick = FeelV4Recoil.Kick(gun.data, _string.Next(gun.data, gun.LastShotDue), up, aside, _string.Chance());
        rig!.KickExact(kick.Vertical, kick.Horizontal, kick.Recoverable, (float)(Clock.PreciseTime - gun.LastShotDue));
        rig.AddTraumaCapped(gun.data.shakeOnFire * (1f - 0.6f * AdsBlend), CamShake.FireStackCap);
        if (viewModel.Exists()) viewModel.PlayFire(gun, AdsBlend);
        HearShot(gun);
        RaiseGunshot(this);
    }

    private void HearShot(WeaponInstance gun)
    {
        if (RewardGunRules.SilentShot(gun.data.rewardMech)) return;
        // A string makes no more noise than a muffled gun.
        var quiet = gun.Suppressed || gun.data.rewardMech == RewardGunMech.Crossbow;
        var shot = SoundBank.Gun(gun.data, quiet);
        var volume = FeelV4Punch.OwnShotVolume(gun.data);
        var pitch = Dice.Effects.Range(0.97f, 1.03f);
        if (!quiet || !SoundBank.HasRecordedSuppressed(gun.data)) (volume, pitch) = (volume * gun.ReportVolume, pitch * gun.ReportPitch);
        AudioPlayer.PlayOwner(this, shot, volume, pitch);
        if (gun.data.rewardMech != RewardGunMech.Crossbow) _shotLayers.OnShot(this, gun, shot, volume, pitch, AdsBlend);
    }

    private ShotAim AimFrom(Vector3 muzzle) => new(rig!.AimOrigin, rig.AimForward, rig.AimUp, CurrentSpread, muzzle);

    /// <summary>Where tracers seem to start: the muzzle in the view, carried over into the world's own perspective.</summary>
    public Vector3 TracerStart() => SeenInWorld(viewModel.Live()?.Muzzle);

    private Vector3 SeenInWorld(Transform? mouth)
    {
        if (!rig.Exists()) return Transform.Position + Vector3.UnitY;
        if (!mouth.Exists() || !rig.cam.Exists() || !rig.viewModelCam.Exists()) return rig.AimOrigin + rig.AimForward;
        var seen = rig.viewModelCam.WorldToViewport(mouth.Position);
        return rig.cam.ViewportToWorld(seen with { Z = Math.Max(0.6f, seen.Z * 1.4f) });
    }
}
