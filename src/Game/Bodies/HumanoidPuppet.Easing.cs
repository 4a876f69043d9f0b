namespace Quellor;

/// <summary>Carries the limbs over from one occupation to the next, where they would jump.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>
    /// As the rig sees the bones: what was shown last, and where each starts from. An arm leaves the pose that it had; the rest of the body
    /// goes on in step, and only loses what it is off.
    /// </summary>
    private readonly Quaternion[] _shown = new Quaternion[Managed.Length], _from = new Quaternion[Managed.Length];

    /// <summary>Where each bone is wanted; a turn and its opposite quaternion are the same, and the one is kept that is nearer to the last.</summary>
    private readonly Quaternion[] _wanted = new Quaternion[Managed.Length];

    /// <summary>How the right hand had last what it holds, and had it before: the thing's turn as the hand sees it, and the wrist as the thing does.</summary>
    private (Quaternion Turn, Vector3 Wrist)? _held, _heldFrom;

    private Vector3 _shownHips, _hipsBehind;
    private float _easeLength, _easeLeft;
    private bool _easeBegins, _hasShown;

    /// <summary>From the pose that is seen now, the body comes to whatever is wanted of it within so many seconds. A new body has none to leave.</summary>
    public void Ease(float seconds)
    {
        if (_hasShown) (_easeBegins, _easeLength, _easeLeft) = (true, seconds, seconds);
    }

    /// <summary>After each pose of a body that is eased at all.</summary>
    /// <param name="inHand">Stays in the right hand on its way.</param>
    public void FollowPose(float delta, Transform? inHand)
    {
        var (rig, hand) = (space.Rotation, _rightArm.Hand);
        (Quaternion Turn, Vector3 Wrist)? held = inHand.Exists() ? (Quaternion.Conjugate(hand.Rotation) * inHand.Rotation, Vector3.Transform(hand.Position - inHand.Position, Quaternion.Conjugate(inHand.Rotation))) : null;
        if (_easeBegins)
        {
            _hipsBehind = _shownHips - space.InverseTransformPoint(_hips.Position);
            for (var i = 0; i < _bones.Length; i++) _from[i] = IsArm(i) ? _wanted[i] = _shown[i] : _shown[i] * Quaternion.Conjugate(Local(_bones[i]));
            (_leftArm.From, _rightArm.From, _heldFrom) = (_leftArm.Shown, _rightArm.Shown, _held);
            _easeBegins = false;
        }

        _easeLeft = Math.Max(0f, _easeLeft - delta);
        if (_easeLeft > 0f)
        {
            var share = Maths.SmoothStep(0f, 1f, _easeLeft / _easeLength);
            var (left, right) = (PlaceOf(_leftArm), PlaceOf(_rightArm));
            _hips.Position += space.TransformVector(_hipsBehind * share);
            // All of them first: a bone that is turned takes those below it along.
            for (var i = 0; i < _bones.Length; i++) _shown[i] = IsArm(i) ? Between(_wanted[i] = Near(Local(_bones[i]), _wanted[i]), _from[i], share) : _from[i].Share(share) * Local(_bones[i]);
            for (var i = 0; i < _bones.Length; i++) _bones[i].Rotation = rig * _shown[i];
            Carry(_leftArm, left, share);
            Carry(_rightArm, right, share);
            if (held is { } wanted)
            {
                // The hand may only be about to take it.
                if (_heldFrom is { } from) held = wanted = (Quaternion.Slerp(wanted.Turn, from.Turn, share), Vector3.Lerp(wanted.Wrist, from.Wrist, share));
                var turn = hand.Rotation * wanted.Turn;
                inHand!.SetPose(hand.Position - Vector3.Transform(wanted.Wrist, turn), turn);
            }
        }
        else
        {
            for (var i = 0; i < _bones.Length; i++) _shown[i] = Local(_bones[i]);
        }

        (_leftArm.Shown, _rightArm.Shown, _held) = (PlaceOf(_leftArm), PlaceOf(_rightArm), held);
        _shownHips = space.InverseTransformPoint(_hips.Position);
        _hasShown = true;
        static Quaternion Near(Quaternion turn, Quaternion last) => Quaternion.Dot(turn, last) < 0f ? -turn : turn;
        static bool IsArm(int bone) => Managed[bone] is >= HumanBone.LeftShoulder and <= HumanBone.RightHand;
    }

    private (Vector3 Hand, Vector3 Elbow) PlaceOf(Arm arm) => (space.InverseTransformPoint(arm.Hand.Position), space.InverseTransformPoint(arm.Lower.Position));

    /// <summary>The hand goes straight to where it is wanted: turns alone would swing it far out.</summary>
    private void Carry(Arm arm, (Vector3 Hand, Vector3 Elbow) wanted, float share)
    {
        var turn = arm.Hand.Rotation;
        var last = BendOf(arm, space.TransformPoint(arm.Shown.Elbow), space.TransformPoint(arm.Shown.Hand));
        SwingTo(arm, space.TransformPoint(Vector3.Lerp(wanted.Hand, arm.From.Hand, share)), space.TransformPoint(Vector3.Lerp(wanted.Elbow, arm.From.Elbow, share)), last);
        arm.Hand.Rotation = turn;
    }

    /// <summary>Goes on the way that it has begun, also when that isn't the shorter one any more because the hand is wanted elsewhere by now.</summary>
    private static Quaternion Between(Quaternion to, Quaternion from, float share)
    {
        var angle = MathF.Acos(Math.Clamp(Quaternion.Dot(to, from), -0.98f, 1f));
        return angle < 0.01f ? to : Quaternion.Normalize(to * MathF.Sin((1f - share) * angle) + from * MathF.Sin(share * angle));
    }
}
