namespace Quellor;

// Changing guns, reloading, aiming, and what they cost in speed.
public sealed partial class PlayerCombat
{
    /// <summary>Seconds after a sprint until the gun is up.</summary>
    private const float SprintExit = 0.14f;

    /// <summary>Seconds for which an empty gun stays empty before the hands reload it by themselves.</summary>
    private const float EmptyPause = 0.2f;

    /// <summary>Share of the walking speed that is left while aiming.</summary>
    private const float AimedPace = 0.6f;

    private float _swapTimer;
    private float _sprintExitTimer;
    private float _emptyTimer;

    /// <summary>0 from the hip, 1 at the sight.</summary>
    public float AdsBlend { get; private set; }

    public bool IsSwapping => _swapTimer > 0f;

    /// <summary>The eye is at a magnifying scope.</summary>
    public bool IsScoped => Current is { } gun && AdsBlend > 0.9f && !IsSwapping && !LobsGrenades && Magnified(gun);

    private static bool Magnified(WeaponInstance gun) => (gun.data.hasScope && gun.Optic == Attachment.None) || Attachments.IsMagnified(gun.Optic);

    private bool WantsToAim { get; set; }

    /// <summary>Neither a change of guns nor a blow, a sprint or a new stance keeps it down.</summary>
    internal bool GunIsUp => !IsSwapping && !IsMeleeing && _sprintExitTimer <= 0f && motor.Live() is not ({ IsSprinting: true } or { StanceBusy: true });

    /// <summary>A pull of the trigger would do something.</summary>
    private bool HasRound => LauncherActive || Current is { IsEmpty: false };

    /// <summary>They hold something else than the gun, or can't do anything.</summary>
    internal bool HandsAreBusy =>
        Disabled || IsSwapping || IsMeleeing || _isPinned || _gear.Live() is { HasHands: true };

    private void TickGuns(float delta)
    {
        var held = Current;
        foreach (var gun in slots)
        {
            if (gun == held) gun.Tick(delta);
            else gun.TickHolstered(delta);
        }

        if (_swapTimer > 0f) _swapTimer -= delta;
    }

    private void SwitchGuns(in InputFrame frame)
    {
        if (frame.swapPressed && slots.Count > 1) Equip((CurrentSlot + 1) % slots.Count);
        if (frame.slotPressed > 0) EquipLoadout(frame.slotPressed - 1);
    }

    private void Reload(in InputFrame frame, float delta)
    {
        var gun = Current!;
        if (IsDone) gun.CancelReload();
        if (IsDone || LauncherActive) return;
        if ((frame.fireHeld || frame.firePressed) && gun.IsReloading && !IsSwapping && !IsMeleeing) gun.FeelFinishReloadEarly();
        _emptyTimer = gun.IsEmpty && gun.Reserve > 0 && !gun.IsReloading ? _emptyTimer + delta : 0f;
        var asked = frame.reloadPressed && !CycleOffer();
        if ((asked || (frame.firePressed && gun.IsEmpty && gun.Reserve > 0) || _emptyTimer > EmptyPause) && !HandsAreBusy && gun.CanReload)
            gun.StartReload();
    }

    private void Aim(in InputFrame frame, float delta)
    {
        var gun = Current!;
        WantsToAim = frame.aimHeld && !gun.data.RewardNoAdsSight && !gun.data.heavyGear && !(gun.IsReloading && !gun.data.reloadPerShell) && !IsSwapping && !IsMeleeing
            && !(LauncherActive && (gun.LauncherReloading || LauncherSwitching));
        AdsBlend = Maths.MoveTowards(AdsBlend, WantsToAim ? 1f : 0f, delta / Math.Max(gun.AdsTime, 0.05f));
    }

    /// <summary>Tells the legs and the eyes what the hands are doing.</summary>
    private void HoldBack(in InputFrame frame, float delta)
    {
        if (!motor.Exists() || !rig.Exists()) return;
        var gun = Current!;
        var shielded = _gear.Live() is { ShieldIsRaised: true };
        motor.sprintBlocked = WantsToAim || ((frame.fireHeld || TapWaits) && HasRound) || IsMeleeing || (Local == this && AutoFire.HoldsSprint) || shielded;
        _sprintExitTimer = motor.IsSprinting ? SprintExit * (perks.Live()?.SprintExitScale ?? 1f) : _sprintExitTimer - delta;
        motor.speedMultiplier = RewardMoveMultiplier(gun.data) * (1f + (AimedPace * (perks.Live()?.AdsMoveScale ?? 1f) - 1f) * AdsBlend) * (shielded ? PlayerEquipment.ShieldMoveScale : 1f);

        var (magnified, aimed) = (!LobsGrenades && Magnified(gun), AimedFov(gun));
        var hip = GameSettings.Fov;
        var zoom = MathF.Tan(CameraRig.AdsFovAt(hip, aimed) * 0.5f * Maths.DegreesToRadians) / MathF.Tan(hip * 0.5f * Maths.DegreesToRadians);
        motor.lookScale = FeelV4Look.LookScale(zoom, AdsBlend, magnified ? FeelV4Settings.ScopeSens : FeelV4Settings.AdsSens, FeelV4Settings.FiringSens, frame.fireHeld || (Local == this && AutoFire.Firing));
        motor.assistConeScale = FeelV4Look.ScopeConeScale(magnified && AdsBlend > 0.5f, zoom);
        rig.swayScale = perks.Live()?.SwayScale ?? 1f;
        rig.feelSettleScope = FeelV4Extras.SettleApplies(gun.data.Category == WeaponCategory.Marksman, magnified);
        rig.SetAds(AdsBlend, aimed);
        if (frame.lookDegrees.Y < 0f) rig.Compensate(-frame.lookDegrees.Y * motor.lookScale);
    }

    private void ShowGun(in InputFrame frame, float delta)
    {
        if (!viewModel.Exists()) return;
        viewModel.SetHidden(IsScoped || HideViewModel);
        // Scopes that a gun was built with have the marks of the long ones.
        if (IsScoped && !HideViewModel) ScopeOverlay.For(viewModel).Show(Current!.Optic == Attachment.None ? Attachment.LongScope : Current.Optic);
        viewModel.Aside = DogPinned;
        // What lobs its rounds is aimed by their arc, which it must not hide.
        var lobs = LobsGrenades || Current!.data.rewardMech == RewardGunMech.GrenadeLauncher;
        viewModel.Pose(delta, lobs ? AdsBlend * LauncherViewAds : AdsBlend, frame.lookDegrees, BlowProgress, LauncherDip);
    }
}
