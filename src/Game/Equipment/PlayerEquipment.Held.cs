namespace Quellor;

/// <summary>What the hands hold up instead of the gun.</summary>
public enum HeldGear : byte { None, Claymore, Detonator }

// A claymore or the remote in the hand instead of the gun.
public sealed partial class PlayerEquipment
{
    /// <summary>Seconds in the hand before a press counts, so that one press doesn't raise and use it.</summary>
    private const float PlantGuard = 0.12f, PressGuard = 0.1f;

    private HeldInput? _heldInput;
    private float _raisedAt;
    private bool _firePressed, _putAwayPressed, _keyUsed;

    public HeldGear Held { get; private set; }

    public bool IsHoldingClaymore => Held == HeldGear.Claymore;

    public bool IsHoldingDetonator => Held == HeldGear.Detonator;

    /// <summary>The trigger plants or blows, whatever draws the gun puts the gear away.</summary>
    private sealed class HeldInput(PlayerEquipment gear) : IInputSource
    {
        public void Fill(ref InputFrame frame)
        {
            if (!gear.Exists() || gear.Held == HeldGear.None) return;
            gear._firePressed |= frame.firePressed;
            gear._putAwayPressed |= frame.swapPressed || frame.slotPressed != 0 || frame.interactPressed || frame.meleePressed;
            var blow = frame.meleePressed;
            EmptyHands(ref frame);
            // Whoever strikes puts it away with the same press.
            frame.meleePressed = blow;
        }
    }

    private bool CanHoldGear => _combat.Live() is { Disabled.Value: false, DogPinned: false } && Health is null or { IsAlive: true } && GameSession.I.Live() is not { IsGameOver: true };

    private void Raise(HeldGear gear)
    {
        if (Held == gear) return;
        PutAway();
        (Held, _raisedAt, _firePressed, _putAwayPressed, _lowerAt) = (gear, Clock.Time, false, false, -1f);
        _combat!.Current?.CancelReload();
        _combat.Current?.CancelLauncherReload();
        _heldInput ??= new HeldInput(this);
        _combat.input!.extraSources.Add(_heldInput);
        _combat.OwnerSound(Sfx.WeaponSwap, 0.45f, gear == HeldGear.Claymore ? 0.85f : 1.2f);
    }

    internal void PutAway()
    {
        if (Held == HeldGear.None) return;
        Held = HeldGear.None;
        ClaymoreSpotValid = _firePressed = _putAwayPressed = false;
        _lowerAt = -1f;
        if (_heldInput is not null) _combat.Live()?.input.Live()?.extraSources.Remove(_heldInput);
        if (_ghost.Exists()) _ghost.SetActive(false);
    }

    private void TickHeld(in InputFrame frame)
    {
        _keyUsed = false;
        TickDetonation();
        var (fire, putAway) = (_firePressed, _putAwayPressed);
        _firePressed = _putAwayPressed = false;
        if (Held == HeldGear.None) return;
        var other = frame.grenadePressed || frame.flashPressed || frame.sentryPressed || frame.strikePressed;
        if (!CanHoldGear || putAway || other || (IsHoldingClaymore ? Claymores < 1 : frame.claymorePressed)) PutAway();
        else if (IsHoldingClaymore) TickClaymore(fire, frame.claymorePressed);
        else TickDetonator(fire);
    }
}
