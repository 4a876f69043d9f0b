namespace Quellor;

/// <summary>Takes over what the animator plays, and measures it for the rest of the body.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>Metres above the body's own height at which a foot counts as lifted, and below which it has come down.</summary>
    private const float LiftedFrom = 0.11f, DownFrom = 0.075f;

    private readonly Quaternion[] _animLocal = new Quaternion[Managed.Length];
    private readonly Quaternion[] _animWorld = new Quaternion[Managed.Length];
    private Vector3 _animHips, _shoulderMoved;
    private int _poseStamp;
    private bool _captured, _hasPose;

    /// <summary>Metres that the hips are higher than in standing.</summary>
    public float AnimHipsDy { get; private set; }

    /// <summary>Degrees by which the movement turns the chest against the model.</summary>
    public float AnimChestYaw { get; private set; }

    /// <summary>Heights of the ankles above the body's own.</summary>
    public float AnimFootLY { get; private set; }

    public float AnimFootRY { get; private set; }

    /// <summary>How far the movement carries the right shoulder from its place, besides up and down with the hips.</summary>
    public Vector3 AnimShoulderOffset
    {
        get
        {
            var most = 0.3f + 1.3f * Maths.Clamp01(proneWeight);
            return _shoulderMoved.LengthSquared() <= most * most ? _shoulderMoved : _shoulderMoved.Direction() * most;
        }
    }

    /// <summary>Takes over the animator's pose of this frame; <see cref="ApplyAnimated"/> does it if nobody has.</summary>
    public void BeginFrame()
    {
        if (!Animated) return;
        // Whoever came after the animators had their turn would stand there as he was modelled.
        if (_skeleton.PoseStamp == 0) anim.Advance(0f);
        if (_hasPose && _poseStamp == _skeleton.PoseStamp) Restore();
        else Capture();
        _captured = true;

        AnimHipsDy = space.InverseTransformPoint(_hips.Position).Y - _hipsBind.Y;
        if (_gunPivot.Exists()) _shoulderMoved = AimedShoulder() - _shoulderBind - new Vector3(0f, AnimHipsDy, 0f);
        AnimChestYaw = ChestYaw() * (1f - proneWeight);
        AnimFootLY = _leftLeg.Foot.Position.Y - space.Position.Y;
        AnimFootRY = _rightLeg.Foot.Position.Y - space.Position.Y;
    }

    /// <summary>1 when the left foot comes down in this frame, 2 for the right one, else 0.</summary>
    public int FootPlant()
    {
        if (!Animated) return 0;
        var size = Math.Abs(space.Scale.Y);
        bool left = ComesDown(_leftLeg, AnimFootLY / size), right = ComesDown(_rightLeg, AnimFootRY / size);
        return left ? 1 : right ? 2 : 0;
    }

    private void Capture()
    {
        _animHips = _hips.LocalPosition;
        for (var i = 0; i < _bones.Length; i++) _animLocal[i] = _bones[i].LocalRotation;
        _poseStamp = _skeleton.PoseStamp;
        _hasPose = true;
    }

    /// <summary>The bones still hold what was made of them last time: nothing may be corrected twice.</summary>
    private void Restore()
    {
        _hips.LocalPosition = _animHips;
        for (var i = 0; i < _bones.Length; i++) _bones[i].LocalRotation = _animLocal[i];
    }

    /// <summary>
    /// Where the movement has the right shoulder, seen from the body. Feet that stay behind in a turn don't hold it back, as the chest turns on over them
    /// (<see cref="Frame.twist"/>); only whoever lies is turned as a whole.
    /// </summary>
    private Vector3 AimedShoulder()
    {
        Vector3 hips = space.InverseTransformPoint(_hips.Position), shoulder = space.InverseTransformPoint(_rightArm.Upper.Position);
        return hips + Vector3.Transform(shoulder - hips, Quaternion.Slerp(Quaternion.Conjugate(model.LocalRotation), Quaternion.Identity, Maths.Clamp01(proneWeight)));
    }

    private float ChestYaw()
    {
        var up = space.Up;
        var facing = _chest.TransformDirection(_chestForward).OnPlane(up);
        return facing.LengthSquared() > 1e-6f ? SignedAngle(model.Forward.OnPlane(up), facing, up) : 0f;
    }

    private static bool ComesDown(Leg leg, float height)
    {
        if (height > LiftedFrom) leg.Lifted = true;
        if (!leg.Lifted || height >= DownFrom) return false;
        leg.Lifted = false;
        return true;
    }

    private static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) =>
        MathF.Atan2(Vector3.Dot(Vector3.Cross(from, to), axis), Vector3.Dot(from, to)) * Maths.RadiansToDegrees;
}
