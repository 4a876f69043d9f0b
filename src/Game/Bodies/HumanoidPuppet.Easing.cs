namespace Quellor;

/// <summary>Carries the limbs over from one occupation to the next, where they would jump.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>
    /// As the rig sees the bones: what was shown last, and where each starts from. An arm leaves the pose that it had; the rest of the body
    /// goes on in step, and only loses what it is off.
    /// </summary>
    private readonly Quaternion[] _shown = new Quaternion[Managed.Length], _from = new Quaternion[Managed.Length];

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
        var (wantedAt, wantedTurn) = (hand.Position, hand.Rotation);
        if (_easeBegins)
        {
            _hipsBehind = _shownHips - space.InverseTransformPoint(_hips.Position);
            for (var i = 0; i < _bones.Length; i++) _from[i] = IsArm(i) ? _shown[i] : _shown[i] * Quaternion.Conjugate(Local(_bones[i]));
            _easeBegins = false;
        }

        _easeLeft = Math.Max(0f, _easeLeft - delta);
        if (_easeLeft > 0f)
        {
            var share = Maths.SmoothStep(0f, 1f, _easeLeft / _easeLength);
            _hips.Position += space.TransformVector(_hipsBehind * share);
            // All of them first: a bone that is turned takes those below it along.
            for (var i = 0; i < _bones.Length; i++) _shown[i] = IsArm(i) ? Quaternion.Slerp(Local(_bones[i]), _from[i], share) : _from[i].Share(share) * Local(_bones[i]);
            for (var i = 0; i < _bones.Length; i++) _bones[i].Rotation = rig * _shown[i];
            if (inHand.Exists())
            {
                var turn = hand.Rotation * Quaternion.Conjugate(wantedTurn);
                inHand.SetPose(hand.Position + Vector3.Transform(inHand.Position - wantedAt, turn), turn * inHand.Rotation);
            }
        }
        else
        {
            for (var i = 0; i < _bones.Length; i++) _shown[i] = Local(_bones[i]);
        }

        _shownHips = space.InverseTransformPoint(_hips.Position);
        _hasShown = true;
        static bool IsArm(int bone) => Managed[bone] is >= HumanBone.LeftShoulder and <= HumanBone.RightHand;
    }
}
