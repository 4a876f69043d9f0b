namespace Quellor;

/// <summary>
/// Turns keyboard, mouse and gamepad into one <see cref="InputFrame"/> a frame, before anybody else runs.
/// Nobody else in a fight asks the devices.
/// </summary>
[Order(update: -100)]
public sealed partial class PlayerInputReader : Component
{
    private const float WheelPause = 0.18f;

    private readonly GameplayInputGate _gate = new();
    private PlayerCombat? _owner;
    private float _wheelCooldown;

    /// <summary>What the player wants now.</summary>
    public InputFrame Frame;

    /// <summary>They change the frame in this order.</summary>
    public readonly List<IInputSource> extraSources = [];

    public DeviceSet deviceSet;

    /// <summary>The pad of <see cref="DeviceSet.Gamepad"/>, from 0.</summary>
    public int gamepadIndex;

    /// <summary>The buttons on the glass, which are read like any device.</summary>
    public IInputSource? Glass { get; set; }

    /// <summary>Degrees a count of the mouse, and degrees a second at full stick.</summary>
    public float mouseSensitivity = 0.085f, stickSensitivity = 190f;

    /// <summary>Written by the combat: there is something to use or buy here.</summary>
    public bool interactAvailable;

    /// <summary>Written by the combat: the launcher's button does something with the gun in hand.</summary>
    public bool launcherHoldArmed;

    /// <summary>The trigger is down, even if that press was swallowed.</summary>
    public bool RawFireDown => _gate.RawFireDown;

    /// <summary>The key that uses things is down, even while full hands leave nothing for it to do.</summary>
    public bool RawUseDown => _gate.RawUseDown;

    public bool UsingGamepadLast => deviceSet == DeviceSet.Gamepad || (deviceSet == DeviceSet.Any && Device.Hands == Hands.Pad);

    public bool UsingFingers => Glass is not null && TouchControls.ByFingers;

    /// <summary>Something on the screen has the player's hands.</summary>
    public bool UiOwnsInput => UiIsUp || MenuScreen.HasHands;

    /// <summary>The same, but not for the moment after it has gone.</summary>
    private bool UiIsUp => _owner.Live() is { Disabled.Value: true } || GameSession.I.Live() is { IsPaused: true } || MenuScreen.Top is not null || LoadingScreen.Visible;

    protected override void OnCreated() => _owner = Object.Get<PlayerCombat>();

    protected override void OnEnabled()
    {
        BuildMap();
        GameSettings.Changed.Listen(this, BuildMap);
    }

    protected override void OnDisabled()
    {
        GameSettings.Changed.Forget(BuildMap);
        Frame = default;
        _gate.Reset();
    }

    protected override void OnUpdate()
    {
        TakeShifted();
        var frame = new InputFrame { move = _move.Vector, lookDegrees = Turn() };
        ReadHands(ref frame);
        ReadMatch(ref frame);
        ReadShiftLayer(ref frame);
        ReadLean(ref frame);
        ReadUseAndReload(ref frame);
        ReadGadgets(ref frame);
        ReadLauncher(ref frame);
        ReadAimMode(ref frame);
        ReadRewards(ref frame);
        Glass?.Fill(ref frame);
        // Behind the loading picture nobody sees where he goes.
        if (LoadingScreen.Visible) frame = default;
        _gate.Run(ref frame, extraSources, UiOwnsInput, UiIsUp);
        Frame = frame;
    }

    /// <summary>The mouse moves by distance, the stick by time: small deflections for fine aim, and less up and down than sideways.</summary>
    private Vector2 Turn()
    {
        var mouse = _lookMouse.Vector * (mouseSensitivity * MatchConfig.lookSensitivity);
        var stick = _lookStick.Vector;
        var length = stick.Length();
        if (length > 0.00001f) stick *= MathF.Pow(length, 1.8f) / length * stickSensitivity * Clock.Delta * GameSettings.PadSensitivity;
        var turn = mouse + stick with { Y = stick.Y * 0.7f };
        return GameSettings.InvertY ? turn with { Y = -turn.Y } : turn;
    }

    private void ReadHands(ref InputFrame frame)
    {
        frame.fireHeld = _fire.Held;
        frame.firePressed = _fire.Pressed;
        // Also a click that is over already: it puts a sentry away.
        frame.aimHeld = _aim.Held || _aim.Pressed;
        frame.jumpPressed = _jump.Pressed;
        frame.crouchPressed = _crouch.Pressed;
        frame.crouchHeld = _crouch.Held;
        frame.pronePressed = _prone.Pressed;
        // Also a key that is up again already: a press that isn't held is a click of the stick, and goes on by itself.
        frame.sprintHeld = HeldByKeys(_sprint) || PressedByKeys(_sprint);
        frame.sprintPressed = _sprint.Pressed;
        frame.meleePressed = _melee.Pressed;
        frame.slotPressed = _slot1.Pressed ? 1 : _slot2.Pressed ? 2 : 0;
        frame.grenadePressed = _grenade.Pressed;
        frame.grenadeHeld = _grenade.Held;
        frame.flashPressed = _flashbang.Pressed;
        frame.flashHeld = _flashbang.Held;
        frame.c4Pressed = _c4.Pressed;
        frame.c4Held = _c4.Held;
        frame.strikePressed = _airStrike.Pressed;
        frame.strikeHeld = _airStrike.Held;
        frame.claymorePressed = _claymore.Pressed;
        frame.sentryPressed = _sentry.Pressed;

        // On a shared button a short press swaps when it is let go.
        frame.swapPressed = _swap.Pressed && !(launcherHoldArmed && _launcherOnSwap && _swap.PressedOn(InputKind.Gamepad));
        frame.scroll = _scroll.Value;
        if (_wheelCooldown > 0f)
        {
            _wheelCooldown -= Clock.UnscaledDelta;
        }
        else if (MathF.Abs(frame.scroll) > 0.1f && Device.Hands != Hands.Touch)
        {
            // Whoever walks by a stick has often moved that since.
            frame.swapPressed = true;
            _wheelCooldown = WheelPause;
        }
    }

    private void ReadMatch(ref InputFrame frame)
    {
        frame.pausePressed = _pause.Pressed;
        frame.restartPressed = _restart.Pressed;
        ReadViewButton(ref frame);
        for (var i = 0; i < _orders.Length && frame.commandPressed == 0; i++)
            if (_orders[i].Pressed) frame.commandPressed = i + 1;
    }

    private void ReadLean(ref InputFrame frame)
    {
        if (_leanModifier.Held && MathF.Abs(frame.move.X) > 0.3f)
        {
            frame.lean = frame.move.X >= 0f ? 1f : -1f;
            // A tap speaks to the squad, also while he walks sideways.
            var holds = _shiftHeldFor >= UseHoldTime;
            _shiftUsed |= holds;
            _leansOut |= holds && !Gadgets.Open && MathF.Abs(frame.move.X) > MathF.Abs(frame.move.Y) && _owner.Live()?.motor.Live() is { Lean: not 0f };
            frame.move.X = 0f;
        }

        if (_leanLeft.Held) frame.lean = -1f;
        else if (_leanRight.Held) frame.lean = 1f;
    }
}
