namespace Quellor.Content;

/// <summary>
/// Finds the bones for a <see cref="Stance"/>: the trunk first, then legs that reach the ground and arms that reach the gun.
/// </summary>
internal sealed class Figure
{
    private static readonly BoneLayout Layout = HumanLayout.Human;

    /// <summary>Where the balls and the heels touch the ground, ahead of the ankle.</summary>
    private const float Ball = 0.125f, Heel = -0.065f;

    /// <summary>The trunk as balls that can lie on the ground.</summary>
    private static readonly (HumanBone Bone, Vector3 Center, float Radius)[] Rounds =
    [
        (HumanBone.Hips, new(0f, -0.02f, 0f), 0.115f), (HumanBone.Chest, default, 0.115f), (HumanBone.UpperChest, new(0f, 0f, 0.01f), 0.115f),
        (HumanBone.UpperChest, new(-0.17f, 0.09f, 0f), 0.065f), (HumanBone.UpperChest, new(0.17f, 0.09f, 0f), 0.065f), (HumanBone.Head, new(0f, 0.1f, 0.01f), 0.09f),
    ];

    private readonly Vector3[] _at = new Vector3[HumanBones.Count];
    private readonly Quaternion[] _turn = new Quaternion[HumanBones.Count];
    private readonly Vector3[] _bent = new Vector3[HumanBones.Count];
    private Quaternion _hold;
    private Pose _pose = null!;

    /// <summary>Where a bone ended up, in the model's space.</summary>
    public Vector3 At(HumanBone bone) => _at[(int)bone];

    public Quaternion TurnOf(HumanBone bone) => _turn[(int)bone];

    public (Vector3 At, Quaternion Turn) Gun { get; private set; }

    public void Take(in Stance stance, Pose pose)
    {
        _pose = pose;
        pose.Rest();
        var hips = new Vector3(0f, HumanBones.HipsHeight, 0f) + stance.Hips;
        var hipsTurn = Look.Euler(stance.HipsTurn);
        var (leftAnkle, leftSole) = Ankle(stance.LeftFoot);
        var (rightAnkle, rightSole) = Ankle(stance.RightFoot);
        hips.Y = Math.Min(hips.Y, Math.Min(Reach(hips, hipsTurn, leftAnkle, HumanBone.LeftUpperLeg), Reach(hips, hipsTurn, rightAnkle, HumanBone.RightUpperLeg)));
        Trunk(stance, hips, hipsTurn);
        var sunk = SunkTrunk();
        if (sunk > 0f) Trunk(stance, hips + new Vector3(0f, sunk, 0f), hipsTurn);
        var chest = _turn[(int)HumanBone.UpperChest];

        Leg(HumanBone.LeftUpperLeg, leftAnkle, leftSole, stance.LeftFoot, -1f);
        Leg(HumanBone.RightUpperLeg, rightAnkle, rightSole, stance.RightFoot, 1f);

        _hold = Quaternion.Slerp(chest, Quaternion.Identity, stance.Gun.Steady);
        Gun = (_at[(int)HumanBone.UpperChest] + Vector3.Transform(stance.Gun.At, _hold), _hold * Look.Euler(stance.Gun.Turn));
        Arm(HumanBone.LeftShoulder, stance.LeftHand, -1f);
        Arm(HumanBone.RightShoulder, stance.RightHand, 1f);
    }

    private void Trunk(in Stance stance, Vector3 hips, Quaternion hipsTurn)
    {
        _pose.Positions[Layout.Index(HumanBone.Hips)] = hips;
        Put(HumanBone.Hips, null, hipsTurn);
        Bend(HumanBone.Spine, HumanBone.Hips, stance.Back * 0.3f);
        Bend(HumanBone.Chest, HumanBone.Spine, stance.Back * 0.35f);
        Bend(HumanBone.UpperChest, HumanBone.Chest, stance.Back * 0.35f);
        var chest = _turn[(int)HumanBone.UpperChest];
        var look = Quaternion.Slerp(Look.Euler(stance.Look), chest * Look.Euler(stance.Look), stance.HeadLoose);
        Put(HumanBone.Neck, HumanBone.UpperChest, Quaternion.Slerp(chest, look, 0.4f));
        Put(HumanBone.Head, HumanBone.Neck, look);
    }

    /// <summary>A lying body rests on whatever part of it is lowest: how far that part would be in the ground.</summary>
    private float SunkTrunk()
    {
        var sunk = 0f;
        foreach (var (bone, center, radius) in Rounds)
            sunk = Math.Max(sunk, radius - (At(bone) + Vector3.Transform(center, TurnOf(bone))).Y);
        return sunk;
    }

    private void Put(HumanBone bone, HumanBone? parent, Quaternion turn)
    {
        var index = Layout.Index(bone);
        _turn[(int)bone] = turn;
        if (parent is { } above)
        {
            _pose.Rotations[index] = Quaternion.Normalize(Quaternion.Conjugate(_turn[(int)above]) * turn);
            _at[(int)bone] = _at[(int)above] + Vector3.Transform(_pose.Positions[index], _turn[(int)above]);
        }
        else
        {
            _pose.Rotations[index] = turn;
            _at[(int)bone] = _pose.Positions[index];
        }
    }

    private void Bend(HumanBone bone, HumanBone parent, Vector3 angles) => Put(bone, parent, _turn[(int)parent] * Look.Euler(angles));

    /// <summary>The ankle and the turn of the sole, rolled over the ball or the heel.</summary>
    private static (Vector3 At, Quaternion Sole) Ankle(in Foot foot)
    {
        var yaw = Look.Yaw(foot.Turn.Y);
        var sole = yaw * Look.Euler(foot.Turn.X, 0f, foot.Turn.Z);
        var pivot = new Vector3(0f, 0f, foot.Turn.X > 0f ? Ball : Heel);
        var rolled = foot.At + Vector3.Transform(pivot, yaw) + Vector3.Transform(new Vector3(0f, HumanLayout.Ankle, 0f) - pivot, sole);
        return (Vector3.Lerp(rolled, foot.At, foot.Loose), sole);
    }

    /// <summary>The highest that the hips may be so that a leg still reaches its ankle, not quite stretched.</summary>
    private static float Reach(Vector3 hips, Quaternion turn, Vector3 ankle, HumanBone upper)
    {
        var socket = Vector3.Transform(Layout.RestPositions[Layout.Index(upper)], turn);
        var flat = (hips + socket - ankle).Flat().LengthSquared();
        const float longest = (HumanLayout.UpperLeg + HumanLayout.LowerLeg) * 0.992f;
        return flat >= longest * longest ? float.MaxValue : ankle.Y + MathF.Sqrt(longest * longest - flat) - socket.Y;
    }

    private void Leg(HumanBone upper, Vector3 ankle, Quaternion sole, in Foot foot, float side)
    {
        HumanBone end = upper + 2, toes = upper + 3;
        Put(upper, HumanBone.Hips, _turn[(int)HumanBone.Hips]);
        Bend(upper, ankle, foot, side);
        var turn = FootTurn(upper + 1, ankle, sole, foot.Loose);
        var tip = ankle.Y + Vector3.Transform(new Vector3(0f, -0.05f, 0.19f), turn).Y;
        if (tip < 0f) Bend(upper, ankle - new Vector3(0f, tip, 0f), foot, side);
        Put(end, upper + 1, turn);
        // On the ground the toes stay flat while the heel lifts.
        var flat = Maths.Clamp01(1f - foot.At.Y / 0.12f) * (1f - foot.Loose) * Math.Clamp(foot.Turn.X, 0f, 55f);
        Put(toes, end, turn * Look.Euler(-flat, 0f, 0f));
    }

    /// <summary>Thigh and shin so that the ankle is in its place.</summary>
    private void Bend(HumanBone upper, Vector3 ankle, in Foot foot, float side)
    {
        HumanBone lower = upper + 1, end = upper + 2;
        var root = _at[(int)upper];
        // Knees point where the pelvis and the foot agree to.
        var ahead = Vector3.Normalize(_turn[(int)HumanBone.Hips].Forward() + Look.Yaw(foot.Turn.Y).Forward() * (1f - foot.Loose));
        ahead = Vector3.Transform(ahead, Look.Around(_turn[(int)HumanBone.Hips].Up(), foot.KneeOut * side));
        var knee = LimbSolver.Joint(root, Length(lower), Length(end), ankle, root + ahead + _turn[(int)HumanBone.Hips].Up() * 0.4f, -Vector3.UnitY);
        knee = OverGround(upper, ankle, knee, 0.06f, ahead + _turn[(int)HumanBone.Hips].Right() * (side * 0.3f));
        var thigh = Vector3.Normalize(knee - root);
        var shin = Vector3.Normalize(ankle - knee);
        Put(upper, HumanBone.Hips, Aligned(RestWay(upper, lower), Vector3.UnitZ, thigh, KneeFront(thigh, -shin, ahead)));
        Put(lower, upper, Aligned(RestWay(lower, end), Vector3.UnitZ, shin, KneeFront(shin, thigh, ahead)));
    }

    /// <summary>A loose foot hangs from the shin, and lies down where the ground stops it.</summary>
    private Quaternion FootTurn(HumanBone shin, Vector3 ankle, Quaternion sole, float loose)
    {
        const float hanging = 32f * Maths.DegreesToRadians;
        var calf = _turn[(int)shin];
        float down = calf.Forward().Y, up = -calf.Up().Y, room = (0.02f - ankle.Y) / 0.2f;
        var (tucked, stretched) = Above(down, up, room);
        var bend = down * MathF.Cos(hanging) + up * MathF.Sin(hanging) >= room ? hanging : stretched < 1.5f ? stretched : tucked;
        return Quaternion.Slerp(sole, calf * Look.Euler(bend * Maths.RadiansToDegrees, 0f, 0f), loose);
    }

    /// <summary>The front of a thigh or a shin is where the knee bends out; a straight leg takes the wanted side.</summary>
    private static Vector3 KneeFront(Vector3 bone, Vector3 bent, Vector3 ahead) => (bent.OnPlane(bone) + ahead.OnPlane(bone) * 0.05f).Direction();

    /// <summary>
    /// Swings a knee or an elbow around the line of its limb until it is above the ground: towards where it was a moment ago, or at
    /// first towards the side it belongs on.
    /// </summary>
    private Vector3 OverGround(HumanBone limb, Vector3 end, Vector3 joint, float height, Vector3 side)
    {
        var root = _at[(int)limb];
        ref var before = ref _bent[(int)limb];
        if (before != Vector3.Zero) side = before;
        var over = joint.Y >= height ? joint : Lifted(root, end, joint, height, side);
        before = over - root;
        return over;
    }

    private static Vector3 Lifted(Vector3 root, Vector3 end, Vector3 joint, float height, Vector3 side)
    {
        var axis = (end - root).Direction();
        var middle = root + axis * Vector3.Dot(joint - root, axis);
        var here = joint - middle;
        var there = Vector3.Cross(axis, here);
        var (one, other) = Above(here.Y, there.Y, height - middle.Y);
        Vector3 Out(float angle) => here * MathF.Cos(angle) + there * MathF.Sin(angle);
        return middle + (Vector3.Dot(Out(one), side) > Vector3.Dot(Out(other), side) ? Out(one) : Out(other));
    }

    /// <summary>The two angles at which <c>across * cos + along * sin</c> has a height, or twice the angle at which it is highest.</summary>
    private static (float, float) Above(float across, float along, float height)
    {
        var top = MathF.Atan2(along, across);
        var spread = MathF.Acos(Math.Clamp(height / Math.Max(1e-4f, MathF.Sqrt(across * across + along * along)), -1f, 1f));
        return (top - spread, top + spread);
    }

    private void Arm(HumanBone shoulder, in Hand hand, float side)
    {
        HumanBone upper = shoulder + 1, lower = shoulder + 2, end = shoulder + 3;
        var chest = _turn[(int)HumanBone.UpperChest];
        Put(shoulder, HumanBone.UpperChest, chest);
        Put(upper, shoulder, chest);
        var socket = _at[(int)upper];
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
        Put(upper, shoulder, _turn[(int)shoulder]);
        socket = _at[(int)upper];

        var hanging = new Vector3(0.25f * side, -0.6f, -0.2f);
        var lifted = new Vector3(0.75f * side, -0.12f, -0.15f);
        var pole = Vector3.Transform(Vector3.Lerp(hanging, lifted, hand.ElbowOut), _hold);
        var elbow = OverGround(upper, wrist, LimbSolver.Joint(socket, Length(lower), Length(end), wrist, socket + pole, chest.Forward()), 0.045f, chest.Right() * side);
        var upperWay = Vector3.Normalize(elbow - socket);
        var lowerWay = Vector3.Normalize(wrist - elbow);
        // Arms are round: the shortest turn from where they hang is always the calmest.
        Put(upper, shoulder, Look.FromTo(Vector3.Transform(RestWay(upper, lower), _turn[(int)shoulder]), upperWay) * _turn[(int)shoulder]);
        Put(lower, upper, Look.FromTo(Vector3.Transform(RestWay(lower, end), _turn[(int)upper]), lowerWay) * _turn[(int)upper]);

        // A free hand follows the forearm; the forearm takes half of the wrist's twist.
        var rest = Quaternion.Conjugate(Layout.Bones[Layout.Index(lower)].Rotation) * Layout.Bones[Layout.Index(end)].Rotation;
        var loose = _turn[(int)lower] * rest * Look.Around(Vector3.UnitX, hand.Wrist.Y) * Look.Around(Vector3.UnitZ, hand.Wrist.X * side) * Look.Around(Vector3.UnitY, hand.Wrist.Z * side);
        var turn = Quaternion.Slerp(loose, held.Turn, hand.OnGun);
        var twist = Twist(turn * Quaternion.Conjugate(_turn[(int)lower] * rest), lowerWay);
        // Near half a turn nobody can tell its direction, so the share fades out there.
        var share = 0.5f * Maths.SmoothStep(1f, 0f, (Look.Angle(twist, Quaternion.Identity) - 110f) / 60f);
        Put(lower, upper, Quaternion.Slerp(Quaternion.Identity, twist, share) * _turn[(int)lower]);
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
                Put(bone, parent, _turn[(int)parent] * turn);
                parent = bone;
            }
        }
    }

    private static Vector3 RestWay(HumanBone from, HumanBone to) =>
        Vector3.Normalize(Layout.Bones[Layout.Index(to)].Position - Layout.Bones[Layout.Index(from)].Position);

    private static float Length(HumanBone end) => Layout.RestPositions[Layout.Index(end)].Length();

    /// <summary>The turn that carries a bone's rest way and front onto others.</summary>
    private static Quaternion Aligned(Vector3 restWay, Vector3 restFront, Vector3 way, Vector3 front) =>
        Quaternion.Normalize(Look.Along(way, front) * Quaternion.Conjugate(Look.Along(restWay, restFront.OnPlane(restWay))));

    /// <summary>The part of a turn that goes around an axis.</summary>
    private static Quaternion Twist(Quaternion turn, Vector3 axis)
    {
        var along = Vector3.Dot(new Vector3(turn.X, turn.Y, turn.Z), axis);
        var twist = new Quaternion(axis * along, turn.W);
        return twist.LengthSquared() < 1e-8f ? Quaternion.Identity : Quaternion.Normalize(twist.W < 0f ? Quaternion.Negate(twist) : twist);
    }
}
