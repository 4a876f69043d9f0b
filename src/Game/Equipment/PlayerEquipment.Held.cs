namespace Quellor;

// A claymore in the hand instead of the gun, and the ghost of it where it would stand.
public sealed partial class PlayerEquipment
{
    private const float SpotNear = 0.9f, SpotFar = 1.6f, GroundBelow = 2.5f, GroundSlope = 0.6f;

    /// <summary>Seconds in the hand before a press plants it, and after planting until the next gear.</summary>
    private const float PlantGuard = 0.12f, PlantPause = 0.6f;

    /// <summary>Metres that the player may walk off between planting and letting go.</summary>
    private const float PlantLeash = 2.5f;

    private static readonly Color Fits = new(1f, 0.76f, 0.22f), DoesNotFit = new(1f, 0.16f, 0.12f);

    private readonly Material _ghostLook = new("ClaymoreGhost") { Shading = Shading.Unlit, Blend = Blend.Alpha, Queue = 12 };
    private HeldInput? _heldInput;
    private float _raisedAt;
    private bool _firePressed, _putAwayPressed, _keyUsed;
    private (Vector3 At, Vector3 Forward) _plantSpot;
    private SceneObject? _ghost;
    private ClaymoreVisual.Lights _ghostLights;
    private bool? _ghostFits;

    public bool IsHoldingClaymore { get; private set; }

    public bool ClaymoreSpotValid { get; private set; }

    /// <summary>The trigger plants, whatever draws the gun puts the mine away.</summary>
    private sealed class HeldInput(PlayerEquipment gear) : IInputSource
    {
        public void Fill(ref InputFrame frame)
        {
            if (!gear.Exists() || !gear.IsHoldingClaymore) return;
            gear._firePressed |= frame.firePressed;
            gear._putAwayPressed |= frame.swapPressed || frame.slotPressed != 0 || frame.interactPressed || frame.meleePressed;
            EmptyHands(ref frame);
        }
    }

    private bool CanHoldGear => _combat.Live() is { Disabled.Value: false } && Health is null or { IsAlive: true } && GameSession.I.Live() is not { IsGameOver: true };

    private void ClaymoreKey()
    {
        if (_keyUsed || _throwCooldown > 0f || _pending is not null) return;
        if (Claymores < 1) Deny("No claymores - buy them at the equipment armory");
        else if (CanHoldGear) Raise();
    }

    private void Raise()
    {
        if (IsHoldingClaymore) return;
        (IsHoldingClaymore, _raisedAt, _firePressed, _putAwayPressed) = (true, Clock.Time, false, false);
        _combat!.Current?.CancelReload();
        _heldInput ??= new HeldInput(this);
        _combat.input!.extraSources.Add(_heldInput);
        _combat.OwnerSound(Sfx.WeaponSwap, 0.45f, 0.85f);
    }

    private void PutAway()
    {
        if (!IsHoldingClaymore) return;
        IsHoldingClaymore = ClaymoreSpotValid = _firePressed = _putAwayPressed = false;
        if (_heldInput is not null) _combat.Live()?.input.Live()?.extraSources.Remove(_heldInput);
        if (_ghost.Exists()) _ghost.SetActive(false);
    }

    private void TickHeld(in InputFrame frame)
    {
        _keyUsed = false;
        var (fire, putAway) = (_firePressed, _putAwayPressed);
        _firePressed = _putAwayPressed = false;
        if (!IsHoldingClaymore) return;
        if (!CanHoldGear || Claymores < 1 || putAway || frame.grenadePressed || frame.flashPressed || frame.sentryPressed || frame.strikePressed)
        {
            PutAway();
            return;
        }

        if (!fire && !frame.claymorePressed) return;
        _keyUsed = frame.claymorePressed;
        if (Clock.Time - _raisedAt > PlantGuard) Plant();
    }

    private void Plant()
    {
        if (!FindSpot(out var at, out var forward, out _))
        {
            Deny("Can't place a claymore here", 0.4f);
            return;
        }

        PutAway();
        var own = _claymores.Count;
        if (!TeamGearRules.MayPlace(Players, Everybody.Sum(static gear => gear._claymores.Count), own, TeamGearRules.TeamClaymores))
        {
            Deny($"Team limit: {TeamGearRules.TeamClaymores} claymores placed");
            return;
        }

        _plantSpot = (at, forward);
        Claymores--;
        _throwCooldown = PlantPause;
        AudioPlayer.CueOwner(_combat, "Device/claymore__press", Sfx.Beep, 0.6f, 0.9f);
        BeginRelease(EquipmentUse.Claymore);
    }

    private void SendClaymore()
    {
        if (Vector3.DistanceSquared(Transform.Position, _plantSpot.At) > PlantLeash * PlantLeash)
        {
            if (!FindSpot(out var at, out var forward, out _))
            {
                Claymores++;
                _combat!.ShowToast("Can't place a claymore here");
                return;
            }

            _plantSpot = (at, forward);
        }

        Place.Send(this, (_plantSpot.At, _plantSpot.Forward));
    }

    /// <summary>Where the player looks, but within arm's reach, on ground that is flat enough, and not through a wall.</summary>
    /// <param name="shown">Where the ghost goes, also when it doesn't fit.</param>
    private bool FindSpot(out Vector3 at, out Vector3 forward, out Vector3 shown)
    {
        forward = Transform.Forward with { Y = 0f };
        forward = forward.LengthSquared() < 0.0001f ? Vector3.UnitZ : Vector3.Normalize(forward);
        var feet = Transform.Position;
        var head = feet + Vector3.UnitY;
        var reach = SpotDistance(feet);
        var blocked = Physics.Ray(head, forward, reach, Combatant.EnvMask, out var wall);
        var above = head + forward * (blocked ? Math.Max(0.15f, wall.Distance - 0.25f) : reach);
        var grounded = Physics.Ray(above, -Vector3.UnitY, GroundBelow, Combatant.EnvMask, out var ground);
        shown = grounded ? ground.Point : above - Vector3.UnitY;
        var fits = !blocked && grounded && ground.Normal.Y >= GroundSlope;
        at = fits ? ground.Point : default;
        return fits;
    }

    private float SpotDistance(Vector3 feet)
    {
        if (_combat!.rig.Live() is not { } rig) return SpotNear;
        var look = rig.AimForward;
        if (look.Y >= -0.001f) return SpotFar;
        return Math.Clamp((look with { Y = 0f }).Length() * Math.Max(0.5f, rig.AimOrigin.Y - feet.Y) / -look.Y, SpotNear, SpotFar);
    }

    private void ShowGhost()
    {
        if (!IsHoldingClaymore || Health is { IsDead: true }) return;
        ClaymoreSpotValid = FindSpot(out _, out var forward, out var shown);
        if (!_ghost.Exists())
        {
            _ghost = ClaymoreVisual.Build("ClaymoreGhost", shown, forward, out _ghostLights);
            _ghostFits = null;
            var parts = new List<MeshRenderer>();
            _ghost.GetInChildren(parts);
            foreach (var part in parts) (part.Materials, part.Shadows) = ([_ghostLook], ShadowMode.Off);
        }

        _ghost.SetActive(true);
        _ghost.Transform.SetPose(shown, Look.Along(forward));
        if (_ghostFits == ClaymoreSpotValid) return;
        _ghostFits = ClaymoreSpotValid;
        var tint = ClaymoreSpotValid ? Fits : DoesNotFit;
        _ghostLook.Color = tint with { A = 0.6f };
        _ghostLights.Paint(tint with { A = 0.8f });
    }
}
