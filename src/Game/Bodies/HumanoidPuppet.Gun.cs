namespace Quellor;

/// <summary>Where the gun is held. It hangs on a pivot below the chest's, and the hands follow it.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>Bend of the elbow behind a levelled pistol in degrees, and its height over the shoulders in metres.</summary>
    public const float PistolElbow = 158f, PistolHeight = 0.1f;

    /// <summary>How fast the shoulders' drift is learned, as a rate a second.</summary>
    private const float ShoulderRate = 25.8f;

    private static readonly Vector3 ProneGunLift = new(0f, 0.1f, -0.1f);

    private Transform? _gunPivot;
    private Vector3 _gunBase, _shoulderBind;
    private bool _pistolPlaced;

    /// <summary>Bend of this body's elbow behind a pistol; 0 takes <see cref="PistolElbow"/>.</summary>
    public float PistolElbowDeg { get; set; }

    /// <summary>Where a gun's pivot belongs below the chest's: this far from the right shoulder.</summary>
    public Vector3 GunPivotFor(Transform chest, Vector3 offset) =>
        chest.InverseTransformPoint(_rightArm.Upper.Position) + offset;

    public void RegisterGun(Transform? pivot)
    {
        _gunPivot = pivot.Live();
        if (!_gunPivot.Exists()) return;
        _gunBase = _gunPivot.LocalPosition;
        _shoulderBind = space.InverseTransformPoint(_rightArm.Upper.Position);
        if (_gunPivot.Parent is not { } chest) return;
        _leftArm.Seat = chest.InverseTransformPoint(_leftArm.Upper.Position);
        _rightArm.Seat = chest.InverseTransformPoint(_rightArm.Upper.Position);
    }

    /// <summary>Puts the gun in its place for this frame.</summary>
    /// <param name="follow">How much it goes along with the moving shoulder.</param>
    public void PlaceGun(Vector3 extra, float follow)
    {
        if (!_gunPivot.Exists()) return;
        _gunPivot.LocalPosition = _gunBase + extra + ProneGunLift * proneWeight;
        // Whoever stands lower for the sake of a foot on a lower step takes the gun along.
        if (follow > 0f && Animated) _gunPivot.Position += space.TransformVector(AnimShoulderOffset * follow) + space.Up * (GroundDrop * follow);
    }

    /// <summary>Brings a pistol in both hands before the eyes, or low before the body while <paramref name="aimW"/> is 0.</summary>
    public void PlacePistol(Transform? grip, Vector3 aimDir, float aimW, float follow)
    {
        if (!_gunPivot.Exists() || !grip.Exists() || follow <= 0f) return;
        var up = space.Up;
        var size = Math.Abs(space.Scale.Y);
        var aim = IsGiven(aimDir) ? Vector3.Normalize(aimDir) : space.Forward;
        var flat = aim.OnPlane(up).Direction(space.Forward);

        _pistolPlaced = _gunPivot.Parent is not null;
        Vector3 right = Shoulder(_rightArm), across = Shoulder(_leftArm) - right;
        // Half-way between the shoulders, as far ahead as the right one.
        var middle = right + 0.5f * across.OnPlane(flat);
        var ahead = middle + up * (PistolHeight * size);
        var raised = ahead + aim * ReachAlong(aim, ahead - right);
        var lowered = middle - up * (0.26f * size) + flat * (0.28f * size);
        var target = Vector3.Lerp(lowered, raised, Maths.Clamp01(aimW));
        if (proneWeight > 0f)
        {
            var lying = middle + up * (0.06f * size) + flat * (0.42f * size) + aim.OnPlane(flat) * (0.3f * size);
            target = Vector3.Lerp(target, lying, Maths.Clamp01(proneWeight));
        }

        _gunPivot.Position += (target - grip.Position) * Maths.Clamp01(follow);
    }

    /// <summary>How far along the aim the right arm reaches with its elbow bent as behind a pistol.</summary>
    private float ReachAlong(Vector3 aim, Vector3 fromShoulder)
    {
        var (upper, lower) = (_rightArm.UpperLength, _rightArm.LowerLength);
        var elbow = (PistolElbowDeg > 0f ? PistolElbowDeg : PistolElbow) * Maths.DegreesToRadians;
        var reach = MathF.Sqrt(upper * upper + lower * lower - 2f * upper * lower * MathF.Cos(elbow));
        var along = Vector3.Dot(aim, fromShoulder);
        var left = along * along + reach * reach - fromShoulder.LengthSquared();
        return left > 0f ? MathF.Sqrt(left) - along : 0.8f * reach;
    }

    /// <summary>A shoulder where the chest's pivot carries it, so that the gun doesn't shake with each step.</summary>
    private Vector3 Shoulder(Arm arm)
    {
        if (_gunPivot!.Parent is not { } chest) return arm.Upper.Position;
        var seat = chest.TransformPoint(arm.Seat + arm.Drift);
        return proneWeight > 0f ? Vector3.Lerp(seat, arm.Upper.Position, Maths.Clamp01(proneWeight)) : seat;
    }

    /// <summary>Learns, over a few frames, how far the movement holds the shoulders from their seats.</summary>
    private void LearnShoulders()
    {
        if (_pistolPlaced && _gunPivot.Exists() && _gunPivot.Parent is { } chest)
        {
            Learn(_leftArm, chest);
            Learn(_rightArm, chest);
        }

        _pistolPlaced = false;
        static void Learn(Arm arm, Transform chest)
        {
            var drift = chest.InverseTransformPoint(arm.Upper.Position) - arm.Seat;
            if (drift.LengthSquared() > 0.16f) drift = drift.Direction() * 0.4f;
            arm.Drift += (drift - arm.Drift) * Maths.Approach(ShoulderRate, Clock.Delta);
        }
    }
}
