namespace Quellor;

// What the fingers do becomes what the player wants.
public sealed partial class TouchControls
{
    /// <summary>Seconds beyond its own time for which a tap holds a shelf open.</summary>
    private const float ShelfExtra = 0.35f;

    private readonly FireAimRules _trigger = new();
    private bool _aimToggled, _tilts;
    private float _aimCue, _aimCueHeld;
    private float _shelfUntil;
    private float _gadgetDragged;

    [Live]
    private Interactable? _shelf;

    /// <summary>A thumb is on a button that fires.</summary>
    public bool FireThumbDown => IsDown(TouchKey.Fire) || IsDown(TouchKey.LeftFire);

    private bool IsDown(TouchKey key) => this[key] is { IsDown: true };

    private bool Pressed(TouchKey key) => this[key] is { PressedThisFrame: true };

    private void Fly(ref InputFrame frame)
    {
        frame.firePressed |= Pressed(TouchKey.Boost);
        // Whoever always tilts takes the present position as the new level.
        if (Pressed(TouchKey.Tilt)) (_tilts, _tilted) = (TouchLayout.MissileTilt || !_tilts, null);
        frame.lookDegrees += Turn() + Tilt();
    }

    private void Fight(ref InputFrame frame)
    {
        if (_stick.Active) frame.move = _stick.Value;
        frame.sprintHeld |= _stick.SprintHeld && !_now.CarriesSentry;
        frame.lookDegrees += Turn() + GyroAim.LookDegrees(_player.AdsBlend > 0f, Clock.UnscaledDelta);
        Shoot(ref frame);
        frame.reloadPressed |= Pressed(TouchKey.Reload);
        frame.swapPressed |= Pressed(TouchKey.Swap);
        frame.jumpPressed |= Pressed(TouchKey.Jump);
        frame.crouchPressed |= Pressed(TouchKey.Crouch);
        frame.crouchHeld |= IsDown(TouchKey.Crouch);
        frame.meleePressed |= Pressed(TouchKey.Melee);
        frame.launcherPressed |= Pressed(TouchKey.Launcher);
        frame.scoreHeld |= _onRadar >= 0;
        frame.restartPressed |= _votes || Pressed(TouchKey.Ready);
        Throw(ref frame);
        Use(ref frame);
        if (Pressed(TouchKey.Cmd)) _orders.Toggle(!_orders.Expanded);
        if (_orders.PollCommand() is var order and not CompanionCommand.None) frame.commandPressed = (int)order;
    }

    private void Shoot(ref InputFrame frame)
    {
        var (gun, gear) = (_player.Current, _gear.Live());
        var pressed = Pressed(TouchKey.Fire) || Pressed(TouchKey.LeftFire);
        var dragged = (this[TouchKey.Fire]?.Drag ?? default) + (this[TouchKey.LeftFire]?.Drag ?? default);
        var fire = _trigger.Step(new FireAimInput(
            MobileControlSettings.FireAims, Busy: _player.Disabled || _player.DogPinned || _player.HideViewModel || _player.LauncherActive || _now.ShieldOnArm || gear is { HasHands: true } or { RocketIsRaised: true }, gun,
            gun?.data.Category ?? default, gun is { data.automatic: true }, FireThumbDown, pressed,
            Up: _player.AdsBlend >= 0.99f && _player.GunIsUp && gun is { IsOverheated: false } && gun.CanFireNow(Clock.PreciseTime),
            Loading: gun is { IsReloading: true, data.reloadPerShell: false }, Empty: gun is { IsEmpty: true }, dragged.Length() / PixelsPerMm, Clock.UnscaledTime));
        frame.fireHeld |= fire.Held;
        frame.firePressed |= fire.Pressed;

        // A tap aims until the next one. A shield, or a sentry in the hands, wants the button itself, and a rocket launcher has no sight.
        var holds = MobileControlSettings.AimButton == AimButtonMode.Hold || _now.ShieldOnArm || _now.CarriesSentry || gear is { RocketIsRaised: true };
        if (holds || Pressed(TouchKey.Swap) || frame.slotPressed != 0) _aimToggled = false;
        else if (Pressed(TouchKey.Ads) && _now is { HoldsClaymore: false, HoldsRemote: false }) _aimToggled = !_aimToggled;
        frame.aimHeld |= _aimToggled || fire.Aim || (holds && IsDown(TouchKey.Ads));
        _aimCue = FeelV4Critic.AimCueStep(ref _aimCueHeld, AutoFire.AimToFire && !_now.ShieldOnArm, frame.aimHeld || _player.AdsBlend > 0.5f, _aimCue, Clock.UnscaledDelta);
    }

    private void Throw(ref InputFrame frame)
    {
        if (_gear.Live() is not { } gear) return;
        // What the hands hold already is planted or let go by the button that took it.
        frame.firePressed |= _now.HoldsClaymore && Pressed(TouchKey.Claymore);
        frame.swapPressed |= _now.CarriesSentry && Pressed(TouchKey.Sentry);
        foreach (var (key, _) in _rows)
            if (SlotOf(key) is { } slot) GadgetInput.Apply(new GadgetCommand(slot, Pressed(key), IsDown(key) && !GadgetWheelRules.IsHandItem(slot)), ref frame, gear);
        if (this[TouchKey.Gadget] is not { } button) return;
        if (_now.CarriesSentry)
        {
            // The hands are full with it: the button lets it go, and nothing else.
            frame.swapPressed |= button.PressedThisFrame;
            Wheel.Fold(button.IsDown);
            return;
        }

        if (_now.Pinned || _now.Downed)
        {
            // He can take nothing from the wheel, and may need a button that it covers.
            Wheel.Fold(button.IsDown);
            return;
        }

        _gadgetDragged = button.PressedThisFrame ? 0f : _gadgetDragged + button.Drag.Length();
        var command = Wheel.TouchStep(button.IsDown, _gadgetDragged / PixelsPerMm, _ring!.Tapped, _elsewhere, Clock.SteadyDelta);
        if (Wheel.Denied is { } denied) GadgetInput.Deny(_player, denied, Wheel[denied]);
        GadgetInput.Apply(command, ref frame, gear);
        // Who takes it from the wheel anew just keeps it.
        frame.firePressed |= _now.HoldsClaymore && button.IsDown && command is { Slot: GadgetSlot.Claymore, Pressed: true };
    }

    /// <summary>A tap is enough to open a shop.</summary>
    private void Use(ref InputFrame frame)
    {
        frame.interactHeld |= IsDown(TouchKey.Use);
        frame.interactPressed |= Pressed(TouchKey.Use);
        var focus = _player.FocusedInteractable;
        if (Pressed(TouchKey.Use) && _now.Verb == "ARMORY" && focus is Armory shop) (_shelf, _shelfUntil) = (shop, Clock.Time + shop.holdTime + ShelfExtra);
        if (_shelf is null) return;
        if (_shelf == focus && Clock.Time <= _shelfUntil) frame.interactHeld = true;
        else _shelf = null;
    }
}
