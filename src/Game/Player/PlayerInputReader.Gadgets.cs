namespace Quellor;

// The wheel of gadgets, and the pad's grenade button, which uses what was taken from it last.
public sealed partial class PlayerInputReader
{
    private PlayerEquipment? _gear;
    private GadgetRing? _ring;

    /// <summary>The stick still lies where it pointed, and turns nothing until it has rested.</summary>
    private bool _stickPoints;

    /// <summary>The stick turned him already when the shift went down, and goes on until that has been held for a while: a tap gives an order, and gear behind the shift has to be aimed.</summary>
    private bool _turnsOn;

    public GadgetWheelModel Gadgets { get; } = new();

    /// <summary>He stands, no dog has him, and he looks through his own eyes.</summary>
    private bool MayTakeGear => _owner.Live() is { DogPinned: false, health.IsAlive: true } && !PlayerHud.LooksElsewhere;

    private void ReadGadgets(ref InputFrame frame)
    {
        if (!_gear.Exists()) _gear = Object.Get<PlayerEquipment>();
        // What its button holds doesn't leave the hand because somebody touches the mouse.
        if (!_gear.Exists() || !(UsingGamepadLast || (_gear.IsHoldingThrow && _grenade.HeldOn(InputKind.Gamepad))) || UiOwnsInput)
        {
            CloseWheel();
            return;
        }

        GadgetInput.Refresh(Gadgets, _gear);
        var stick = Gamepad.RightStick;
        _turnsOn = stick.Length() >= GadgetWheelRules.PadOpenStick && (!_padShift.Held || (_turnsOn && _shiftHeldFor < UseHoldTime));
        // Nobody looks for another gadget while he lies there, has a dog upon him, watches a film or has a live grenade in his hand, nor while the stick still turns him, steers a missile, looks around a corner or for the place of what the shift has just given him.
        var busy = !MayTakeGear || (_turnsOn && _padShift.Held) || _layerUsed || _leansOut || _gear.HasPendingRelease || _gear.FlyingMissile || frame.grenadeHeld || frame.flashHeld || frame.strikeHeld;
        var open = Gadgets.Step(_padShift.Held, stick, busy, Clock.UnscaledDelta, out var command);
        // The press that ends a film is no order.
        _shiftUsed |= open || (PlayerHud.LooksElsewhere && _padShift.Held);
        _stickPoints = open || (_stickPoints && stick.Length() > 0.25f);
        if (_stickPoints) frame.lookDegrees = Vector2.Zero;

        if (Gadgets.Denied is { } denied) GadgetInput.Deny(_owner!, denied, Gadgets[denied]);
        // A sentry in the hands would take the press for itself.
        if (command is { Pressed: true, Slot: not GadgetSlot.Sentry }) _gear.PutSentryAway();
        GadgetInput.Apply(command, ref frame, _gear);
        UseReady(ref frame, _gear);
        if (Gadgets.Open && !_ring.Exists()) _ring = GadgetRing.Create(Transform);
        if (_ring.Exists()) _ring.Show(Gadgets);
    }

    private void UseReady(ref InputFrame frame, PlayerEquipment gear)
    {
        // Who leans while he aims a throw holds the shift, too.
        var shifted = _padShift.Held && !gear.HasPendingRelease;
        if (Gadgets.Ready == GadgetSlot.Frag || shifted || !(_grenade.HeldOn(InputKind.Gamepad) || _grenade.PressedOn(InputKind.Gamepad))) return;
        if (!_grenade.HeldOn(InputKind.Keyboard)) frame.grenadePressed = frame.grenadeHeld = false;
        var (ready, pressed) = (Gadgets.Ready, _grenade.PressedOn(InputKind.Gamepad));
        if (Gadgets[ready].Usable) GadgetInput.Apply(new GadgetCommand(ready, pressed, Held: !GadgetWheelRules.IsHandItem(ready)), ref frame, gear);
        else if (pressed && MayTakeGear) GadgetInput.Deny(_owner!, ready, Gadgets[ready]);
    }

    private void CloseWheel()
    {
        if (!Gadgets.Open) return;
        Gadgets.Close();
        if (_ring.Exists()) _ring.Show(Gadgets);
    }
}
