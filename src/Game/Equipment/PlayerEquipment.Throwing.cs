using System.Globalization;

namespace Quellor;

// Holding something in the hand before it is thrown: the arc is shown, a frag's fuse burns, and letting go of the key throws.
public sealed partial class PlayerEquipment
{
    private const float PreviewDelay = 0.15f;

    /// <summary>Seconds with the pin out that don't count as cooking.</summary>
    private const float CookBaseline = 0.25f;

    private const float ThrowPause = 0.8f, HeldPause = 0.3f, AfterHoldPause = 0.35f, BeepsBefore = 0.9f, BeepEvery = 0.3f;
    private const float HandAhead = 0.45f, HandDown = 0.1f, HandRadius = 0.08f;

    /// <summary>One for each tenth of a second of the fuse.</summary>
    private static readonly string[] CookTexts =
        [.. Enumerable.Range(0, 24).Select(tenth => string.Create(CultureInfo.InvariantCulture, $"COOKING  {tenth / 10f:0.0} s  -  release to throw"))];

    private ThrowPreview? _preview;
    private ThrowHoldInput? _holdInput;
    private EquipmentUse _heldUse;
    private float _heldSince;
    private float _pinAt = -1f;
    private float _beepTimer;
    private bool _inHand;
    private bool _releaseDeferred;

    /// <summary>Seconds that had burnt when the key was let go. The swing of the arm doesn't count, so that the frag bursts where the arc said.</summary>
    private float _cooked;

    public bool IsHoldingThrow { get; private set; }

    public bool ThrowPreviewActive => IsHoldingThrow && Clock.Time - _heldSince >= PreviewDelay;

    /// <summary>The fuse is burning in the hand.</summary>
    public bool Cooking => IsHoldingThrow && _heldUse == EquipmentUse.Frag && _pinAt >= 0f && Clock.Time - _pinAt > CookBaseline;

    /// <summary>Seconds until a held frag goes off; -1 without one.</summary>
    public float FragFuseLeft => IsHoldingThrow && _heldUse == EquipmentUse.Frag ? Math.Max(0f, ThrownGrenade.Fuse - Cooked) : -1f;

    /// <summary>Where the held throw would land now.</summary>
    public Vector3? Foretold => ThrowPreviewActive ? _preview?.End : null;

    public string ThrowHoldPrompt =>
        Cooking ? CookTexts[Math.Clamp((int)MathF.Ceiling(FragFuseLeft * 10f), 0, CookTexts.Length - 1)]
        : ThrowPreviewIsStrike ? StrikePrompt
        : "Release to throw";

    /// <summary>Owner: how often the hand has let something fly, and has put something down.</summary>
    public int Throws { get; private set; }

    public int Plants { get; private set; }

    private float Cooked => _pinAt < 0f ? 0f : Math.Max(0f, Clock.Time - _pinAt - CookBaseline);

    /// <summary>The hands are full while a throw is held.</summary>
    private sealed class ThrowHoldInput(PlayerEquipment gear) : IInputSource
    {
        public void Fill(ref InputFrame frame)
        {
            if (!gear.Exists() || !gear.IsHoldingThrow) return;
            if (gear.ThrowPreviewIsStrike) gear.TurnRun(frame);
            EmptyHands(ref frame);
            // Whatever opens a menu would take the keys away, and the throw would leave the hand at its shelf. A key that is still down from before stays so:
            // help would begin anew, and after the throw it would count as pressed again.
            if (gear._combat.Live() is not { UseIsSpent: true }) frame.interactHeld = frame.interactPressed = false;
        }
    }

    private static void EmptyHands(ref InputFrame frame)
    {
        frame.swapPressed = frame.meleePressed = frame.launcherPressed = frame.fireHeld = frame.firePressed = frame.aimHeld = frame.reloadPressed = false;
        frame.slotPressed = 0;
    }

    private void Begin(EquipmentUse use)
    {
        var frag = use == EquipmentUse.Frag;
        if ((frag ? Frags : Flashbangs) < 1)
        {
            Deny(RefusedAtArmory(frag ? GadgetSlot.Frag : GadgetSlot.Flash) ?? (frag ? "No grenades - buy more at the equipment armory" : "No flashbangs - buy more at the equipment armory"));
            return;
        }

        if (frag) Frags--;
        else Flashbangs--;
        _throwCooldown = ThrowPause;
        AudioPlayer.PlayOwner(_combat, SoundBank.Named("Grenade/pin__pull"), 0.7f, frag ? Dice.Effects.Range(0.95f, 1.05f) : Dice.Effects.Range(1.05f, 1.15f));
        BeginRelease(use);
    }

    private static bool KeyHeld(EquipmentUse use, in InputFrame frame) => use switch
    {
        EquipmentUse.Frag => frame.grenadeHeld,
        EquipmentUse.Flashbang => frame.flashHeld,
        EquipmentUse.C4 => frame.c4Held,
        EquipmentUse.StrikeMarker => frame.strikeHeld,
        _ => false,
    };

    private void StartHold(EquipmentUse use)
    {
        _inHand = _releaseDeferred = false;
        _cooked = 0f;
        if (use == EquipmentUse.Frag) _pinAt = Clock.Time;
        if (use == EquipmentUse.StrikeMarker) StrikeRunYawOffset = 0f;
        if (_combat!.input.Live() is not { } input || !KeyHeld(use, input.Frame)) return;
        (IsHoldingThrow, _heldUse, _heldSince, _beepTimer) = (true, use, Clock.Time, 0f);
        _holdInput ??= new ThrowHoldInput(this);
        input.extraSources.Add(_holdInput);
    }

    private void TickHold(in InputFrame frame)
    {
        if (!IsHoldingThrow) return;
        if (_pending != _heldUse || !KeyHeld(_heldUse, frame) || _combat is { Disabled.Value: true } or { DogPinned: true } || Health is { IsAlive: false })
        {
            EndHold();
            return;
        }

        if (_heldUse == EquipmentUse.Frag && !TickFuse()) return;
        _throwCooldown = Math.Max(_throwCooldown, HeldPause);
    }

    /// <returns>False when it was held for too long: it falls at the thrower's feet.</returns>
    private bool TickFuse()
    {
        var left = ThrownGrenade.Fuse - Cooked;
        if (left <= 0f)
        {
            _inHand = _releaseDeferred = true;
            EndHold();
            return false;
        }

        if (left < BeepsBefore && (_beepTimer -= Clock.Delta) <= 0f)
        {
            AudioPlayer.CueOwner(_combat, "Device/frag__beep", Sfx.Beep, 0.4f, 1.5f);
            _beepTimer = BeepEvery;
        }

        return true;
    }

    private void EndHold()
    {
        if (!IsHoldingThrow) return;
        IsHoldingThrow = false;
        _cooked = Clock.Time - _heldSince >= PreviewDelay ? Cooked : 0f;
        if (_holdInput is not null) _combat.Live()?.input.Live()?.extraSources.Remove(_holdInput);
        _throwCooldown = Math.Max(_throwCooldown, AfterHoldPause);
        var deferred = _releaseDeferred;
        _releaseDeferred = false;
        if (_pending is null) return;
        _pendingTimer = ReleaseAfterHold;
        if (deferred) ReleasePending();
    }

    private void ShowPreview()
    {
        if (!ThrowPreviewActive || Health is { IsDead: true })
        {
            _preview?.Hide();
            return;
        }

        var (origin, velocity) = Launch(_heldUse);
        var (kind, seconds) = _heldUse switch
        {
            EquipmentUse.Flashbang => (ThrowPreviewKind.Flash, ThrownGrenade.FlashFuse),
            EquipmentUse.C4 => (ThrowPreviewKind.C4, C4PreviewFlight),
            EquipmentUse.StrikeMarker => (ThrowPreviewIsStrike ? ThrowPreviewKind.Strike : ThrowPreviewKind.Care, StrikeMarker.MaxFlight),
            // Whoever lets go on seeing this does so one picture later.
            _ => (ThrowPreviewKind.Frag, ThrownGrenade.Fuse - Cooked - Clock.Delta),
        };
        (_preview ??= new ThrowPreview()).Show(kind, origin, velocity, seconds, StrikeRunDirection);
    }

    /// <summary>From the hand, but never from inside a wall.</summary>
    private (Vector3 Origin, Vector3 Velocity) Launch(EquipmentUse use)
    {
        var rig = _combat!.rig.Live();
        var (eye, forward) = rig is null ? (Transform.Position + Vector3.UnitY * 1.6f, Transform.Forward) : (rig.AimOrigin, rig.AimForward);
        var way = forward * HandAhead - Vector3.UnitY * HandDown;
        var length = way.Length();
        // A charge meets rock that stands out before a wall, unless it begins inside.
        var mask = use == EquipmentUse.C4 ? Combatant.ShownMask : Combatant.EnvMask;
        if (Physics.SphereCast(eye, HandRadius, way, length, mask, out var wall, StartOverlap.Report)) way *= Math.Max(0f, wall.Distance - 0.1f) / length;
        var (speed, lift) = use switch
        {
            EquipmentUse.C4 => (11f, 2.4f),
            EquipmentUse.StrikeMarker => (16f, 3.2f),
            _ => (17f, 3.2f),
        };
        return (eye + way, forward * speed + Vector3.UnitY * lift);
    }

    private void Whoosh(float volume = 0.45f, float pitch = 1f)
    {
        Throws++;
        Haptics.Throw();
        AudioPlayer.PlayOwner(_combat, SoundBank.Named("Grenade/throw__whoosh"), volume, pitch * Dice.Effects.Range(0.92f, 1.08f));
    }
}
