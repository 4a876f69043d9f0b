namespace Quellor;

/// <summary>
/// For pads and fingers that are set to it: the gun fires by itself at whoever is in the crosshair and in reach. Asked once a frame, before the
/// trigger counts.
/// </summary>
public static class AutoFire
{
    /// <summary>Seconds for which a menu that has just closed still keeps the gun silent.</summary>
    private const float SettleTime = 0.3f;

    private static AutoFireState _state;
    private static float _uiClearAt;

    public static bool Firing => _state.Firing;

    public static bool Red => _state.Red;

    public static bool HoldsSprint => _state.HoldsSprint;

    /// <summary>The gun waits for the player to aim, or to come closer.</summary>
    public static bool AimToFire => _state.Last == AutoFireBlock.OutOfRange || _state.WantsScope;

    /// <summary>The player has chosen so for what he holds in his hands.</summary>
    public static bool AutoAiming(PlayerInputReader? reader) =>
        ControllerRules.AutoFireOn(MobileControlSettings.FireMode == FireMode.Auto, reader.Live() is { UsingFingers: true }, ControllerSettings.FireMode == FireMode.Auto, reader.Live() is { UsingGamepadLast: true });

    /// <param name="handsBusy">Something else in the hands has the trigger.</param>
    public static void Apply(PlayerCombat player, ref InputFrame frame, bool handsBusy)
    {
        if (player != PlayerCombat.Local.Live()) return;
        AutoFireRules.Step(ref _state, Read(player, frame, handsBusy), out var held, out var pressed);
        frame.fireHeld |= held;
        frame.firePressed |= pressed;
    }

    private static AutoFireInput Read(PlayerCombat player, in InputFrame frame, bool handsBusy)
    {
        if (player.Current is not { } gun || !AutoAiming(player.input)) return default;
        var now = Clock.UnscaledTime;
        if (player.input!.UiOwnsInput || GameSession.I.Live() is { IsGameOver: true }) _uiClearAt = now + SettleTime;
        var data = gun.data;
        var input = new AutoFireInput(
            Enabled: true, Menu: now < _uiClearAt, Gear: handsBusy || player.HideViewModel || data.heavyGear || data.OnlyBursts,
            Busy: player.HandsAreBusy || player.motor.Live() is { StanceBusy: true },
            Reloading: gun.IsReloading && !gun.FeelAmmoIn, Sprinting: frame.sprintHeld || player.motor.Live() is { IsSprinting: true },
            Manual: player.input.RawFireDown || player.input.Glass is TouchControls { FireThumbDown: true }, Aimed: default,
            new AutoFireGun(
                data.weaponClass == WeaponClass.Marksman, player.AdsBlend >= 0.99f && !player.LauncherActive, player.LauncherActive, data is { automatic: true, IsBurst: false },
                data.IsBurst ? data.BurstCycle : data.FireInterval, AutoFireRules.EffectiveRange(data.falloffEnd, data.range), AutoFireRules.AirRange(data.range),
                // Some have no sight: whoever aims with them has done all he can.
                gun.IsEmpty && !gun.FeelAmmoIn, gun.HipSpread, player.AdsBlend > 0.5f || (data.RewardNoAdsSight && frame.aimHeld)),
            Clock.Time, Clock.Delta);
        return AutoFireRules.WantsTarget(input) && player.rig.Live() is { } rig ? input with { Aimed = Under(rig, input.Gun) } : input;
    }

    private static AimAssist.Aimed Under(CameraRig rig, in AutoFireGun gun)
    {
        var (eye, ahead) = (rig.AimOrigin, rig.AimForward);
        var body = AimAssist.CrosshairTarget(eye, ahead, gun.Range + 1f, gun.AirRange + 1f);
        return body.Id != 0 ? body : AimAssist.CrosshairMine(eye, ahead, gun.Range + 1f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_state, _uiClearAt) = (default, 0f);
}
