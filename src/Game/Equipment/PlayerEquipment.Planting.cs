namespace Quellor;

// Where a claymore in the hand would stand, and its ghost there.
public sealed partial class PlayerEquipment
{
    private const float SpotNear = 0.9f, SpotFar = 1.6f, GroundBelow = 2.5f, GroundSlope = 0.6f;

    /// <summary>Metres from the middle of a crate from the sky: nobody would see a mine in it.</summary>
    private const float CrateRoom = 0.7f;

    /// <summary>Seconds after planting until the next gear.</summary>
    private const float PlantPause = 0.6f;

    /// <summary>Metres that the player may walk off between planting and letting go.</summary>
    private const float PlantLeash = 2.5f;

    private static readonly Color Fits = new(1f, 0.76f, 0.22f), DoesNotFit = new(1f, 0.16f, 0.12f);

    private readonly Material _ghostLook = new("ClaymoreGhost") { Shading = Shading.Unlit, Blend = Blend.Alpha, Queue = 12 };
    private (Vector3 At, Vector3 Forward) _plantSpot;
    private SceneObject? _ghost;
    private ClaymoreVisual.Lights _ghostLights;
    private bool? _ghostFits;

    public bool ClaymoreSpotValid { get; private set; }

    private void ClaymoreKey()
    {
        if (_keyUsed || _throwCooldown > 0f || _pending is not null) return;
        if (Claymores < 1) Deny(EquipmentStation.LockedText(EquipmentKind.Claymores) ?? RefusedAtArmory(GadgetSlot.Claymore) ?? "No claymores - buy them at the equipment armory");
        else if (CanHoldGear) Raise(HeldGear.Claymore);
    }

    private void TickClaymore(bool fire, bool keyPressed)
    {
        if (!fire && !keyPressed) return;
        _keyUsed = keyPressed;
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
        if (!MayPlantClaymore)
        {
            Deny(TeamGearRules.LimitToast(sentry: false));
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

        Plants++;
        Place.Send(this, (_plantSpot.At, _plantSpot.Forward));
    }

    /// <summary>Where the player looks, but within arm's reach, on ground that is flat enough, and not through a wall.</summary>
    /// <param name="shown">Where the ghost goes, also when it doesn't fit.</param>
    private bool FindSpot(out Vector3 at, out Vector3 forward, out Vector3 shown)
    {
        forward = Transform.Forward.Flat().Direction(Vector3.UnitZ);
        var feet = Transform.Position;
        var head = feet + Vector3.UnitY;
        var reach = SpotDistance(feet);
        // Rock and closed leaves stand out before the plain front that one bumps into, and would hide it.
        var blocked = Physics.Ray(head, forward, reach, Combatant.ShownMask, out var wall);
        var above = head + forward * (blocked ? Math.Max(0.15f, wall.Distance - 0.25f) : reach);
        var grounded = ShownGround.Below(above, GroundBelow, out var ground);
        shown = grounded ? ground.Point : above - Vector3.UnitY;
        var fits = !blocked && grounded && ground.Normal.Y >= GroundSlope && !CarePackage.Crowded(ground.Point, CrateRoom);
        at = fits ? ground.Point : default;
        return fits;
    }

    private float SpotDistance(Vector3 feet)
    {
        if (_combat!.rig.Live() is not { } rig) return SpotNear;
        var look = rig.AimForward;
        if (look.Y >= -0.001f) return SpotFar;
        return Math.Clamp(look.Flat().Length() * Math.Max(0.5f, rig.AimOrigin.Y - feet.Y) / -look.Y, SpotNear, SpotFar);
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
