namespace Quellor;

/// <summary>Hands that go where the gun and the work are.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>Metres a second at which an elbow goes around the arm at most.</summary>
    private const float ElbowSpeed = 4f;

    private void PutHands(in Frame frame)
    {
        // How far the right hand is held in its place rather than left to the movement.
        var held = 1f - Maths.Clamp01(frame.rightHandOff);
        if (frame.rightHand is { } right && held > 0.01f)
            SwingTo(_rightArm, Vector3.Lerp(_rightArm.Hand.Position, right, held), IsGiven(frame.poleR) ? frame.poleR : RightElbow(frame.elbowOutR), space.TransformDirection(_rightArm.Bend));
        if (frame.leftHand is { } left)
        {
            SwingTo(_leftArm, left, IsGiven(frame.poleL) ? frame.poleL : HangingElbow(_leftArm), space.TransformDirection(_leftArm.Bend));
            RollWrist(_leftArm, frame.palmL);
            Point(_leftArm, frame.handDirL, frame.palmL);
        }

        if (held > 0.5f)
        {
            RollWrist(_rightArm, frame.palmR);
            Point(_rightArm, frame.handDirR, frame.palmR);
        }

        if (frame.handRotL is { } turn) _leftArm.Hand.Rotation = turn;
        if (frame.fistL && frame.leftHand is not null) Close(_leftArm);
        if (frame.fistR) Close(_rightArm);
        HoldGrip(frame.holdGripR && held > 0.5f);
        Remember(_leftArm);
        Remember(_rightArm);
        void Remember(Arm arm) => arm.Bend = space.InverseTransformDirection(BendOf(arm, arm.Lower.Position, arm.Hand.Position));
    }

    /// <summary>The hand is there at once. The elbow comes round to its side: a hand that passes before it would throw it to the other one.</summary>
    /// <param name="bend">See <see cref="BendOf"/>: as it was shown last.</param>
    private static void SwingTo(Arm arm, Vector3 target, Vector3 elbow, Vector3 bend)
    {
        var shoulder = arm.Upper.Position;
        var along = (target - shoulder).Direction();
        Vector3 side = (elbow - shoulder).OnPlane(along), last = bend.OnPlane(along);
        if (IsGiven(last))
        {
            // In line with the arm, the place for the elbow says nothing of a side.
            var (turn, most) = (IsGiven(side) ? SignedAngle(last, side, along) : 0f, ElbowSpeed * Clock.Delta / bend.Length() * Maths.RadiansToDegrees);
            if (!IsGiven(side) || Math.Abs(turn) > most) elbow = shoulder + Vector3.Transform(last, Look.Around(along, Math.Clamp(turn, -most, most)));
        }

        Reach(arm, target, elbow);
    }

    /// <summary>From the line between shoulder and hand to the elbow.</summary>
    private static Vector3 BendOf(Arm arm, Vector3 elbow, Vector3 hand) => (elbow - arm.Upper.Position).OnPlane(hand - arm.Upper.Position);

    private static bool IsGiven(Vector3 vector) => vector.LengthSquared() > 1e-4f;

    private static void Reach(Arm arm, Vector3 target, Vector3 elbow)
    {
        LimbSolver.Solve(arm.Upper, arm.Lower, arm.Hand, target, elbow);
        // Sleeves are cut for elbows that stick out behind: both halves of the arm turn until they do.
        Vector3 shoulder = arm.Upper.Position, bend = arm.Lower.Position, hand = arm.Hand.Position;
        var outside = bend - Vector3.Lerp(shoulder, hand, 0.5f);
        var bent = Maths.SmoothStep(0f, 1f, (outside.Length() - 0.03f) * 12f);
        var (lower, held) = (arm.Lower.Rotation, arm.Hand.Rotation);
        arm.Upper.Rotation = Roll(arm.Upper, bend - shoulder) * arm.Upper.Rotation;
        arm.Lower.Rotation = lower;
        arm.Lower.Rotation = Roll(arm.Lower, hand - bend) * lower;
        arm.Hand.Rotation = held;

        Quaternion Roll(Transform half, Vector3 along)
        {
            var axis = along.Direction();
            return Look.Around(axis, bent * SignedAngle(half.TransformDirection(-Vector3.UnitZ).OnPlane(axis), outside.OnPlane(axis), axis));
        }
    }

    private Vector3 HangingElbow(Arm arm) => ElbowAt(arm, arm.Side < 0f ? new Vector3(0.3f, -0.6f, -0.05f) : new Vector3(0.25f, -0.6f, -0.15f));

    private Vector3 RightElbow(bool wide) => wide
        ? ElbowAt(_rightArm, new Vector3(0.7f, -0.4f, -0.05f))
        : Vector3.Lerp(HangingElbow(_rightArm), ElbowAt(_rightArm, new Vector3(0.6f, -0.2f, -0.1f)), Maths.Clamp01(proneWeight));

    /// <param name="off">From the shoulder: outwards, up, forward.</param>
    private Vector3 ElbowAt(Arm arm, Vector3 off) => arm.Upper.Position + space.TransformDirection(off with { X = off.X * arm.Side });

    /// <summary>Bends the wrist until the hand points and faces as wanted.</summary>
    private static void Point(Arm arm, Vector3 direction, Vector3 palm)
    {
        if (IsGiven(direction) && IsGiven(palm)) arm.Hand.Rotation = Look.Along(direction, palm) * Quaternion.Conjugate(Look.Along(arm.Along, arm.Palm));
    }

    /// <summary>Turns the palm towards a direction around the forearm, which takes half of the roll.</summary>
    private static void RollWrist(Arm arm, Vector3 palm)
    {
        if (!IsGiven(palm) || arm.Palm.LengthSquared() < 1e-6f) return;
        arm.Hand.LocalRotation = arm.HandRest;
        var along = (arm.Hand.Position - arm.Lower.Position).Direction();
        if (along == Vector3.Zero) return;
        Vector3 now = arm.Hand.TransformDirection(arm.Palm).OnPlane(along), wanted = palm.OnPlane(along);
        if (now.LengthSquared() < 1e-6f || wanted.LengthSquared() < 1e-6f) return;
        var half = Look.Around(along, 0.5f * SignedAngle(now, wanted, along));
        arm.Lower.Rotation = half * arm.Lower.Rotation;
        arm.Hand.Rotation = half * arm.Hand.Rotation;
    }
}
