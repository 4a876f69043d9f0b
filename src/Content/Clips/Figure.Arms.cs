namespace Quellor.Content;

/// <summary>Arms: hands on the gun, on the ground or free, and their fingers.</summary>
internal sealed partial class Figure
{
    private void Arm(HumanBone shoulder, in Hand hand, float side)
    {
        HumanBone upper = shoulder + 1, lower = shoulder + 2, end = shoulder + 3;
        var chest = TurnOf(HumanBone.UpperChest);
        Put(shoulder, HumanBone.UpperChest, chest);
        Put(upper, shoulder, chest);
        var socket = At(upper);
        var held = Grip(side);
        var place = hand.At with { X = hand.At.X * side };
        var free = Vector3.Lerp(socket + Vector3.Transform(place, chest), place, hand.Planted);
        var wrist = Vector3.Lerp(free, held.At, hand.OnGun);
        // A hand on its way past the shoulder goes around it, and one that would be in the ground slides out along it.
        wrist += chest.Right() * (side * Math.Max(0f, 0.26f - Vector3.Distance(wrist, socket)));
        if (wrist.Y < 0.045f) wrist = (wrist + (wrist - socket).Flat().Direction() * (0.045f - wrist.Y)) with { Y = 0.045f };

        // The collarbone goes some way along with the hand: up with a raised one, forward with a stretched one.
        var way = Vector3.Transform((wrist - socket) / (HumanLayout.UpperArm + HumanLayout.LowerArm), Quaternion.Conjugate(chest));
        var raised = Math.Clamp(way.Y * 18f + 8f, -4f, 24f);
        var forward = Math.Clamp(way.Z * 14f - 2f, -10f, 14f);
        Put(shoulder, HumanBone.UpperChest, chest * Look.Euler(0f, -forward * side, raised * side));
        Put(upper, shoulder, TurnOf(shoulder));
        socket = At(upper);

        var hanging = new Vector3(0.25f * side, -0.6f, -0.2f);
        var lifted = new Vector3(0.75f * side, -0.12f, -0.15f);
        var pole = Vector3.Transform(Vector3.Lerp(hanging, lifted, hand.ElbowOut), _hold);
        var elbow = OverGround(upper, wrist, LimbSolver.Joint(socket, Length(lower), Length(end), wrist, socket + pole, chest.Forward()), 0.045f, chest.Right() * side);
        var upperWay = Vector3.Normalize(elbow - socket);
        var lowerWay = Vector3.Normalize(wrist - elbow);
        // Arms are round: the shortest turn from where they hang is always the calmest.
        Put(upper, shoulder, Look.FromTo(Vector3.Transform(RestWay(upper, lower), TurnOf(shoulder)), upperWay) * TurnOf(shoulder));
        Put(lower, upper, Look.FromTo(Vector3.Transform(RestWay(lower, end), TurnOf(upper)), lowerWay) * TurnOf(upper));

        // A free hand follows the forearm; the forearm takes half of the wrist's twist.
        var rest = Quaternion.Conjugate(Layout.Bones[Layout.Index(lower)].Rotation) * Layout.Bones[Layout.Index(end)].Rotation;
        var loose = TurnOf(lower) * rest * Look.Around(Vector3.UnitX, hand.Wrist.Y) * Look.Around(Vector3.UnitZ, hand.Wrist.X * side) * Look.Around(Vector3.UnitY, hand.Wrist.Z * side);
        var turn = Quaternion.Slerp(loose, held.Turn, hand.OnGun);
        var twist = Twist(turn * Quaternion.Conjugate(TurnOf(lower) * rest), lowerWay);
        // Near half a turn nobody can tell its direction, so the share fades out there.
        var share = 0.5f * Maths.SmoothStep(1f, 0f, (Look.Angle(twist, Quaternion.Identity) - 110f) / 60f);
        Put(lower, upper, Quaternion.Slerp(Quaternion.Identity, twist, share) * TurnOf(lower));
        Put(end, lower, turn);
        Fingers(side < 0f, hand);
    }

    /// <summary>Where each wrist is when both hands hold a rifle: one behind the trigger, one under the barrel.</summary>
    private (Vector3 At, Quaternion Turn) Grip(float side)
    {
        if (side > 0f)
        {
            var right = Gun.Turn * Quaternion.Conjugate(RifleHold.InRightHand);
            return (Gun.At - Vector3.Transform(RifleHold.FromRightHand, right), right);
        }

        return (Gun.At + Vector3.Transform(RifleHold.LeftWrist, Gun.Turn), Gun.Turn * RifleHold.LeftTurn);
    }

    private void Fingers(bool left, in Hand hand)
    {
        var close = left ? -1f : 1f;
        var end = left ? HumanBone.LeftHand : HumanBone.RightHand;
        for (var finger = 0; finger < HumanBones.Fingers; finger++)
        {
            var parent = end;
            for (var joint = 0; joint < HumanBones.FingerBones; joint++)
            {
                var bone = HumanBones.Finger(left, finger, joint);
                var bend = Maths.Lerp(joint == 0 ? 8f : 12f, joint switch { 0 => 62f, 1 => 78f, _ => 45f }, hand.Fist);
                // The finger at the trigger stays nearly straight.
                if (finger == 1 && !left) bend *= 1f - 0.55f * hand.OnGun;
                var turn = finger == 0
                    ? Look.Around(Vector3.UnitX, joint == 0 ? 62f * hand.Fist : 0f) * Look.Around(Vector3.UnitY, (joint == 0 ? -8f : -24f) * hand.Fist * close)
                    : Look.Around(Vector3.UnitZ, bend * close);
                Put(bone, parent, TurnOf(parent) * turn);
                parent = bone;
            }
        }
    }

    /// <summary>The part of a turn that goes around an axis.</summary>
    private static Quaternion Twist(Quaternion turn, Vector3 axis)
    {
        var along = Vector3.Dot(new Vector3(turn.X, turn.Y, turn.Z), axis);
        var twist = new Quaternion(axis * along, turn.W);
        return twist.LengthSquared() < 1e-8f ? Quaternion.Identity : Quaternion.Normalize(twist.W < 0f ? Quaternion.Negate(twist) : twist);
    }
}
