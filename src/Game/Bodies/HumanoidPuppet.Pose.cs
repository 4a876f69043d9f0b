/*
 * Turns the animator's pose, or the pivots alone when no movements play, into the final pose of
 * the bones. ApplyAnimated stores the movement first, then pivots, feet, hands and head change the
 * same skeleton in turn. It closes the frame that BeginFrame opened.
 */
namespace Quellor;

/// <summary>The order in which a body gets its pose.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>Poses the body: the movement, and what this frame wants of the limbs.</summary>
    public void ApplyAnimated(in Frame frame)
    {
        if (!model.Exists()) return;
        if (!Animated)
        {
            Apply(frame.rightHand, frame.leftHand, frame.kneeL, frame.kneeR);
            return;
        }

        if (!_captured) BeginFrame();
        RememberMovement();
        var own = Maths.Clamp01(frame.overrideW);
        // At 0.4 both branches run: BlendToPivots fades from the pose laid here, 40 percent of the
        // way to the pivots' own.
        if (own < 0.999f) LayPivots(frame);
        if (own > 0.001f)
        {
            BlendToPivots(own, frame.kneeL, frame.kneeR);
            LiftKnees(frame);
        }

        FitFeet(frame, (1f - own) * Maths.Clamp01(frame.footIK) * (1f - Maths.Clamp01(proneWeight)));
        PutHeels(frame);
        if (own > 0.001f) DrawUpFeet(frame);
        PutHands(frame);
        LookAlong(frame.aimDir, (1f - own) * Maths.Clamp01(frame.headW));
        LearnShoulders();
        // Without this the next call would skip BeginFrame and correct bones already corrected.
        _captured = false;
    }

    /// <summary>Poses a body without movements from its pivots.</summary>
    public void Apply(Vector3? rightHand, Vector3? leftHand, float kneeL, float kneeR)
    {
        if (!model.Exists()) return;
        PoseProcedural(kneeL, kneeR);
        if (rightHand is { } right) Reach(_rightArm, right, HangingElbow(_rightArm));
        if (leftHand is { } left) Reach(_leftArm, left, HangingElbow(_leftArm));
    }

    /// <summary>
    /// Must run before LayPivots, which turns bones from these world rotations.
    /// </summary>
    private void RememberMovement()
    {
        for (var i = 0; i < _bones.Length; i++) _animWorld[i] = _bones[i].Rotation;
        Remember(_leftLeg);
        Remember(_rightLeg);
        static void Remember(Leg leg) => (leg.Ankle, leg.Sole, leg.Knee, leg.Ball) = (leg.Foot.Position, leg.Foot.Rotation, leg.Lower.Position, leg.Toes.Position);
    }
}
