namespace Quellor;

// A gamepad has fewer buttons than the game has actions: some do two things, and a held shoulder gives others a second meaning.
public sealed partial class PlayerInputReader
{
    /// <summary>Seconds after which a held button means its second thing.</summary>
    private const float ScoreHoldTime = 0.3f, LauncherHoldTime = 0.3f, UseHoldTime = 0.25f;

    private const int SentryLayer = 1, StrikeLayer = 2, SlotLayer = 3, FlashLayer = 4, C4Layer = 5;

    private static readonly string[] PadLayerActions = ["Claymore", "Sentry", "AirStrike", "Slot1", "Flashbang", "C4"];

    private readonly InputAction[] _layer = new InputAction[PadLayerActions.Length];
    private readonly string[] _layerPath = new string[PadLayerActions.Length];
    private readonly bool[] _layerDirect = new bool[PadLayerActions.Length];
    private readonly bool[] _layerDirectSquad = new bool[PadLayerActions.Length];
    private readonly bool[] _layerPressed = new bool[PadLayerActions.Length];
    private readonly bool[] _layerHeld = new bool[PadLayerActions.Length];

    private bool _shiftUsed;

    /// <summary>This hold of the shift has brought gear into the hands.</summary>
    private bool _layerUsed;

    /// <summary>This hold of the shift leans out: the right stick looks about there, and opens no wheel. Whoever runs on, or lies and can't lean, may still want one.</summary>
    private bool _leansOut;

    /// <summary>The button for using and reloading went down, and hasn't reloaded yet.</summary>
    private bool _tapReloads;

    /// <summary>The same button has begun to use something, and is still down: as with a key, whatever he looks at next wants another press.</summary>
    private bool _padUses;

    private bool _aimToggled;
    private bool _launcherShared, _launcherOnSwap, _launcherFired;
    private float _viewHeldFor, _useHeldFor, _launcherHeldFor, _shiftHeldFor;

    /// <summary>A tap of the button that is named for it does something else.</summary>
    public bool LauncherIsHeld => _launcherShared && GameSettings.Prompts == GameSettings.PromptScheme.Gamepad;

    private void BuildShiftLayer()
    {
        var launcher = GameSettings.PadFor("Launcher", "pad/north");
        _launcherOnSwap = launcher == GameSettings.PadFor("Swap", "pad/north");
        _launcherShared = Array.Exists(GameSettings.PadRebindable, row =>
            row.action != "Launcher" && !GameSettings.IsPadShiftLayer(row.action) && GameSettings.PadFor(row.action, row.path) == launcher);
        for (var i = 0; i < _layer.Length; i++)
        {
            var name = PadLayerActions[i];
            _layerPath[i] = GameSettings.PadFor(name, GameSettings.PadDefault(name)!);
            _layer[i] = new InputAction($"{name}Pad", Pad(_layerPath[i]));
            _layerDirect[i] = !GameSettings.PadNeedsShift(name, companion: false);
            _layerDirectSquad[i] = !GameSettings.PadNeedsShift(name, companion: true);
        }

        _shiftUsed = false;
    }

    /// <summary>A tap votes ready, a hold shows the scores.</summary>
    private void ReadViewButton(ref InputFrame frame)
    {
        if (_padView.Held) _viewHeldFor += Clock.SteadyDelta;
        frame.scoreHeld = _scoreboard.Held || (_padView.Held && _viewHeldFor >= ScoreHoldTime);
        if (_padView.Held) return;
        if (_padView.Released && _viewHeldFor < ScoreHoldTime) frame.restartPressed = true;
        _viewHeldFor = 0f;
    }

    private void TakeShifted()
    {
        var shift = _padShift.Held;
        _shiftHeldFor = shift ? _shiftHeldFor + Clock.SteadyDelta : 0f;
        _layerUsed &= shift;
        _leansOut &= shift;
        var direct = GameSettings.CompanionPadLive ? _layerDirectSquad : _layerDirect;
        for (var i = 0; i < _layer.Length; i++)
        {
            _layerPressed[i] = _layer[i].Pressed && (shift || direct[i]);
            _layerHeld[i] = _layerPressed[i] || (_layerHeld[i] && _layer[i].Held);
            _layerUsed |= shift && _layerPressed[i];
            Reserve(_layerPath[i], _layerHeld[i]);
        }

        _shiftUsed |= _layerUsed;
        TakeRewards();
    }

    /// <summary>What a button does without the shift doesn't happen too, until it is let go.</summary>
    private void Reserve(string path, bool taken)
    {
        foreach (var (other, action) in _padActions)
            if (other == path) action.Enabled = !taken;
    }

    private void ReadShiftLayer(ref InputFrame frame)
    {
        for (var i = 0; i < _layer.Length; i++)
            if (_layerPressed[i]) PressLayer(i, ref frame);
        frame.strikeHeld |= _layerHeld[StrikeLayer];
        frame.flashHeld |= _layerHeld[FlashLayer];
        frame.c4Held |= _layerHeld[C4Layer];
        ReadPadOrders(ref frame, _padShift.Held, GameSettings.CompanionPadLive);
    }

    private static void PressLayer(int layer, ref InputFrame frame)
    {
        switch (layer)
        {
            case SentryLayer: frame.sentryPressed = true; break;
            case StrikeLayer: frame.strikePressed = true; break;
            case SlotLayer: frame.slotPressed = 1; break;
            case FlashLayer: frame.flashPressed = true; break;
            case C4Layer: frame.c4Pressed = true; break;
            default: frame.claymorePressed = true; break;
        }
    }

    /// <summary>The shift button alone tells the squad to shoot at what the player looks at.</summary>
    private void ReadPadOrders(ref InputFrame frame, bool shift, bool squad)
    {
        if (frame.commandPressed > 0 && _orders[frame.commandPressed - 1].PressedOn(InputKind.Gamepad) && (shift || !squad)) frame.commandPressed = 0;
        if (shift) return;
        if (_padShift.Released && squad && !_shiftUsed && frame.commandPressed == 0) frame.commandPressed = 5;
        _shiftUsed = false;
    }

    /// <summary>One button of the pad: a tap reloads, a hold uses what is there.</summary>
    private void ReadUseAndReload(ref InputFrame frame)
    {
        var pad = _interact.HeldOn(InputKind.Gamepad);
        var before = _useHeldFor;
        _useHeldFor = pad ? before + Clock.SteadyDelta : 0f;
        // A quick finger is up again before a slow frame looks, and who walks by may have passed what there was to use.
        _tapReloads |= _interact.PressedOn(InputKind.Gamepad);
        var padReloads = _tapReloads && (pad ? !interactAvailable && before == 0f : before < UseHoldTime);
        _tapReloads &= pad && !padReloads;
        frame.reloadPressed = padReloads || _reload.Pressed;
        _padUses = pad && (_padUses || (interactAvailable && _useHeldFor >= UseHoldTime));
        frame.interactHeld = HeldByKeys(_interact) || _padUses;
        frame.interactPressed = PressedByKeys(_interact) || (_padUses && before < UseHoldTime);
    }

    /// <summary>Keyboard and mouse are one pair of hands.</summary>
    private static bool HeldByKeys(InputAction action) => action.HeldOn(InputKind.Keyboard) || action.HeldOn(InputKind.Mouse);

    private static bool PressedByKeys(InputAction action) => action.PressedOn(InputKind.Keyboard) || action.PressedOn(InputKind.Mouse);

    private void ReadAimMode(ref InputFrame frame)
    {
        var (taps, clicks) = (ControllerSettings.AimMode == PadAimMode.Tap, GameSettings.AimByClick);
        // A sentry in the hands is put away by the press itself, a rocket launcher has no sight, and nobody aims afterwards because of it.
        if ((!taps && !clicks) || _gear.Live() is { IsCarryingSentry: true } or { RocketIsRaised: true })
        {
            _aimToggled = false;
        }
        else
        {
            // With a mine or the remote in the hands a press does nothing, also to the gun that comes after it.
            if ((taps && _aim.PressedOn(InputKind.Gamepad)) || (clicks && PressedByKeys(_aim))) _aimToggled ^= !PlayerHud.LooksElsewhere && _gear.Live() is not { Held: not HeldGear.None };
            // Whoever aims with another device, or plays on the glass by now, has put this one away.
            else if (_aim.Pressed || UsingFingers) _aimToggled = false;
            if (frame.sprintPressed || frame.swapPressed || frame.slotPressed != 0 || UiOwnsInput || _owner.Live()?.health.Live() is { IsDead: true }) _aimToggled = false;
            frame.aimHeld = _aimToggled || (!taps && _aim.HeldOn(InputKind.Gamepad)) || (!clicks && HeldByKeys(_aim));
        }
    }

    private void ReadLauncher(ref InputFrame frame)
    {
        frame.launcherPressed = PressedByKeys(_launcher);
        // On a button of its own a tap is enough, and it may be over before a slow frame looks.
        if (_launcher.HeldOn(InputKind.Gamepad) || (!_launcherShared && _launcher.PressedOn(InputKind.Gamepad)))
        {
            var first = _launcherHeldFor == 0f;
            // This press has already brought up another gun, which may have a launcher, or ends a film.
            if (first) _launcherFired = (_launcherShared && !launcherHoldArmed) || PlayerHud.LooksElsewhere;
            _launcherHeldFor += Clock.SteadyDelta;
            if (_launcherShared ? _launcherHeldFor < LauncherHoldTime || !launcherHoldArmed || _launcherFired : !first) return;
            frame.launcherPressed = _launcherFired = true;
            return;
        }

        if (launcherHoldArmed && _launcherOnSwap && (_launcherHeldFor > 0f || _launcher.PressedOn(InputKind.Gamepad)) && !_launcherFired) frame.swapPressed = true;
        _launcherHeldFor = 0f;
        _launcherFired = false;
    }
}
