namespace Quellor;

// What a partner holds up in the left hand: others see what is about to fly.
public sealed partial class PlayerBody
{
    /// <summary>Seconds in which the arm swings forward, and in which it comes up or goes down.</summary>
    private const float SwingTime = 0.4f, RaiseTime = 0.2f;

    /// <summary>The left wrist, seen from the chest: ready to throw, letting go, and with a device before the chest.</summary>
    private static readonly Vector3 WindUp = new(-0.34f, 0.46f, 0.02f), LetsGo = new(-0.12f, 0.44f, 0.56f), BeforeChest = new(-0.10f, 0.24f, 0.36f);

    /// <summary>Metres from the wrist to the middle of what the hand holds.</summary>
    private const float InFist = 0.10f;

    private PlayerEquipment? _gear;
    private SceneObject? _heldModel;
    private EquipmentUse? _heldShown;
    private float _armUp;

    /// <summary>0 with the left hand at the gun, 1 with it raised.</summary>
    private void HoldUp(ref HumanoidPuppet.Frame frame, EquipmentUse? held, float delta)
    {
        var swing = (Clock.Time - (_gear.Live()?.LastThrow ?? -99f)) / SwingTime;
        var throws = swing is >= 0f and < 1f;
        _armUp = Maths.MoveTowards(_armUp, held is not null || throws ? 1f : 0f, delta / RaiseTime);
        ShowHeld(_armUp > 0.5f ? held : null);
        if (_armUp <= 0f || frame.leftHand is not { } atGun) return;
        var place = held is EquipmentUse.Claymore or EquipmentUse.Detonate ? BeforeChest : throws ? Vector3.Lerp(WindUp, LetsGo, MathF.Sin(swing * MathF.PI)) : WindUp;
        frame.leftHand = Vector3.Lerp(atGun, _body!.Torso.TransformPoint(place), Maths.SmoothStep(0f, 1f, _armUp));
        frame.palmL = _body.Torso.Forward;
    }

    /// <summary>It goes with the hand, upright and facing ahead.</summary>
    private void PlaceHeld()
    {
        if (!_heldModel.Exists()) return;
        Vector3 elbow = _body!.Puppet.Bone(HumanBone.LeftLowerArm)!.Position, wrist = _body.Puppet.Bone(HumanBone.LeftHand)!.Position;
        var drop = _heldShown == EquipmentUse.Claymore ? 0.1f : 0f;
        _heldModel.Transform.SetPose(wrist + (wrist - elbow).Direction() * InFist - Vector3.UnitY * drop, _body.Torso.Rotation);
    }

    private void ShowHeld(EquipmentUse? held)
    {
        if (_heldShown == held) return;
        _heldShown = held;
        if (_heldModel.Exists()) _heldModel.Destroy();
        _heldModel = held is { } use ? Templates.Find(WeaponViewModel.GearModel(use))?.Spawn(parent: _body!.Torso) : null;
        if (IsOwn && _heldModel.Exists()) LeaveShadow(_heldModel.Transform);
    }
}
