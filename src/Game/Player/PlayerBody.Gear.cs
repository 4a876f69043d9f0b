namespace Quellor;

// The left hand holds up what is about to fly, lets it go, strikes and plants, while the right one keeps the gun.
public sealed partial class PlayerBody
{
    /// <summary>Seconds in which the arm comes up or goes down.</summary>
    private const float RaiseTime = 0.2f;

    /// <summary>The left wrist, seen from the chest: ready to throw, and with a device before the chest.</summary>
    private static readonly Vector3 WindUp = new(-0.34f, 0.46f, 0.02f), BeforeChest = new(-0.10f, 0.24f, 0.36f);

    /// <summary>Metres from the wrist to the middle of what the hand holds.</summary>
    private const float InFist = 0.10f;

    private static readonly Gesture
        Throw = new(0.55f, [(0f, WindUp), (0.10f, new(-0.22f, 0.62f, 0.30f)), (0.17f, new(-0.08f, 0.52f, 0.66f)), (0.34f, new(0.08f, 0.04f, 0.56f))], Turn: 24f, Bend: 12f),
        Strike = new(0.55f, [(0f, new(-0.34f, 0.22f, 0.22f)), (0.10f, new(-0.46f, 0.44f, 0.24f)), (0.22f, new(-0.06f, 0.42f, 0.68f)), (0.34f, new(0.22f, 0.24f, 0.50f))], "FieldKnife", Turn: 30f, Bend: 6f),
        Plant = new(0.9f, [(0f, BeforeChest), (0.30f, new(-0.08f, -0.40f, 0.42f)), (0.60f, new(-0.08f, -0.40f, 0.42f))], Bend: 38f, Kneels: true);

    private PlayerEquipment? _gear;
    private SceneObject? _heldModel;
    private string? _heldShown;
    private float _armUp;

    /// <summary>0 is ready to throw, 1 has a device before the chest.</summary>
    private float _plantsNext;

    private NetAnimRules.Counter _throws, _blows, _plants;
    private Gesture? _gesture;
    private float _gestureTime;

    /// <summary>Something that the left hand does once.</summary>
    /// <param name="Length">Seconds.</param>
    /// <param name="Way">The wrist as seen from the chest, at its times.</param>
    /// <param name="Holds">What it does it with.</param>
    /// <param name="Turn">Degrees by which the chest swings from one side to the other.</param>
    /// <param name="Bend">Degrees by which it bends down.</param>
    private sealed record Gesture(float Length, (float Time, Vector3 At)[] Way, string? Holds = null, float Turn = 0f, float Bend = 0f, bool Kneels = false)
    {
        public Vector3 At(float time)
        {
            var next = 1;
            while (next < Way.Length - 1 && Way[next].Time < time) next++;
            return Vector3.Lerp(Way[next - 1].At, Way[next].At, Maths.SmoothStep(0f, 1f, Maths.InverseLerp(Way[next - 1].Time, Way[next].Time, time)));
        }

        /// <summary>How much of it shows: it comes fast and fades.</summary>
        public float Weight(float time) => Maths.SmoothStep(0f, 1f, Math.Min(time / 0.08f, (Length - time) / 0.18f));
    }

    /// <summary>The left hand has the shield's grip, and strikes with that.</summary>
    private bool HasShieldOnArm => _props.Exists(static prop => prop.OnLeftArm);

    private bool Kneels => _gesture is { Kneels: true } plants && _gestureTime < plants.Length - 0.2f;

    /// <summary>What he has done since the last frame begins now. Who lies can only strike, and who is down does nothing.</summary>
    private void FollowActs(in State now, float delta)
    {
        var (threw, struck, planted) = (_throws.New(now.Acts.Throws) > 0, _blows.New(now.Acts.Blows) > 0, _plants.New(now.Acts.Plants) > 0);
        var free = !HandsAreBusy && !_wasDown;
        var upright = free && !now.Is(PlayerNet.StanceProne) && _body!.Legs.ProneWeight < 0.5f;
        var begun = free && struck ? Strike : !upright ? null : threw ? Throw : planted ? Plant : null;
        if (begun is not null)
        {
            (_gesture, _gestureTime) = (begun, 0f);
            if (struck && !IsOwn) AudioPlayer.Play3D(Sfx.WeaponSwap, Transform.Position + Vector3.UnitY * 1.3f, 0.45f, 1.3f, 18f);
        }

        _gestureTime += delta;
        if (!(_gesture == Strike ? free : upright) || _gestureTime >= _gesture?.Length) _gesture = null;
    }

    /// <summary>The whole upper body throws, not only the arm.</summary>
    private void SwingChest(ArmedBody body)
    {
        if (_gesture is not { } gesture) return;
        var weight = gesture.Weight(_gestureTime);
        var swing = -MathF.Cos(Maths.Clamp01(_gestureTime / 0.32f) * MathF.PI);
        body.Torso.LocalRotation = Look.Euler(gesture.Bend * weight, gesture.Turn * swing * weight) * body.Torso.LocalRotation;
    }

    /// <summary>How far the right hand lowers the gun meanwhile.</summary>
    private float GunAside => Math.Max(_gesture is { } gesture ? gesture.Weight(_gestureTime) * (gesture.Kneels ? 1f : 0.45f) : 0f, 0.8f * _plantsNext * Maths.SmoothStep(0f, 1f, _armUp));

    /// <summary>It goes last: the hand may have to leave a tube on the shoulder, too.</summary>
    private void HoldUp(ref HumanoidPuppet.Frame frame, EquipmentUse? held, float delta)
    {
        // Who has thrown a charge takes its remote without letting the arm down.
        if (held is not null) _plantsNext = Maths.MoveTowards(_plantsNext, held is EquipmentUse.Claymore or EquipmentUse.Detonate ? 1f : 0f, _armUp > 0f ? delta / RaiseTime : 1f);
        _armUp = Maths.MoveTowards(_armUp, held is not null ? 1f : 0f, delta / RaiseTime);
        ShowHeld(HasShieldOnArm ? null : _gesture is { Holds: { } tool } ? tool : _armUp > 0.5f && held is { } use ? WeaponViewModel.GearModel(use) : null);
        if (HasShieldOnArm || frame.leftHand is not { } atGun || (_armUp <= 0f && _gesture is null)) return;
        var up = Maths.SmoothStep(0f, 1f, _armUp);
        var place = Vector3.Lerp(WindUp, BeforeChest, Maths.SmoothStep(0f, 1f, _plantsNext));
        if (_gesture is { } gesture)
        {
            var weight = gesture.Weight(_gestureTime);
            (place, up) = (Vector3.Lerp(place, gesture.At(_gestureTime), _armUp > 0f ? weight : 1f), Math.Max(up, weight));
        }

        frame.leftHand = Vector3.Lerp(atGun, _body!.Torso.TransformPoint(place), up);
        if (up < 0.3f) return;
        (frame.palmL, frame.handDirL, frame.fistL) = (_body.Torso.Forward, Vector3.Zero, true);
    }

    /// <summary>It goes with the hand, upright and facing ahead; a blade points where the arm does.</summary>
    private void PlaceHeld()
    {
        if (!_heldModel.Exists()) return;
        Vector3 elbow = _body!.Puppet.Bone(HumanBone.LeftLowerArm)!.Position, wrist = _body.Puppet.Bone(HumanBone.LeftHand)!.Position;
        var (along, drop) = ((wrist - elbow).Direction(), _heldShown == "Claymore" ? 0.1f : 0f);
        var turn = _heldShown == Strike.Holds ? Look.Along(_body.Torso.Right, (along + 0.6f * _body.Torso.Up).Direction()) : _body.Torso.Rotation;
        _heldModel.Transform.SetPose(wrist + along * InFist - Vector3.UnitY * drop, turn);
    }

    private void ShowHeld(string? model)
    {
        if (_heldShown == model) return;
        _heldShown = model;
        if (_heldModel.Exists()) _heldModel.Destroy();
        _heldModel = model is null ? null : Templates.Find(model)?.Spawn(parent: _body!.Torso);
        if (IsOwn && _heldModel.Exists()) LeaveShadow(_heldModel.Transform);
    }
}
