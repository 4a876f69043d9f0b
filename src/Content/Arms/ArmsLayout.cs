using Hold = Quellor.Content.HandShape.Hold;

namespace Quellor.Content;

/// <summary>
/// The bones of the player's own arms, at rest stretched forward. A hand's +z runs from the wrist to the knuckles, +y comes out of its back.
/// Besides, there are sockets for what is held, and marks that carry a clip's wishes to the rig: their places are numbers, see <see cref="ArmKeys"/>.
/// </summary>
internal static class ArmsLayout
{
    /// <summary>As long as the rig takes them for.</summary>
    public const float UpperArm = FPArmsRig.UpperArm, Forearm = FPArmsRig.Forearm;

    private const float Aside = 0.2f;

    /// <summary>A right hand at ease, seen from its wrist: the middle of all that hands hold.</summary>
    public static readonly Hold AtEase = Middle();

    /// <summary>About to take something.</summary>
    public static readonly Hold Opened = Open();

    public static readonly BoneLayout Bones = Build();

    public static string Finger(int finger, int joint, string side) => $"{FPArmsRig.FingerNames[finger]}_0{joint + 1}_{side}";

    /// <summary>At rest, as the model has it.</summary>
    public static Hold HandAtRest(float side)
    {
        var wrist = new Vector3(Aside, 0f, UpperArm + Forearm);
        var hand = new Hold(AtEase.Wrist + wrist, [.. AtEase.Fingers.Select(finger => finger.Moved(wrist))], AtEase.Thumb.Moved(wrist));
        return side > 0f ? hand : hand.Mirrored;
    }

    /// <summary>What the rig needs to know of a hold: where the wrist is, and every finger bone in it.</summary>
    /// <param name="right">It is a right hand's.</param>
    public static HandHold Taken(Hold hold, bool right)
    {
        var frame = hold.Frame;
        var own = right ? hold : hold.Mirrored;
        var (places, turns) = Joints(own.Seen());
        if (!right)
        {
            for (var i = 0; i < places.Length; i++) (places[i], turns[i]) = (places[i] with { X = -places[i].X }, new Quaternion(turns[i].X, -turns[i].Y, -turns[i].Z, turns[i].W));
        }

        return new HandHold(frame.At, frame.Turn, places, turns);
    }

    /// <summary>Every finger bone of a right hand relative to the one before it. A finger bends with as little twist as it can.</summary>
    private static (Vector3[] Places, Quaternion[] Turns) Joints(Hold seen)
    {
        var (places, turns) = (new Vector3[15], new Quaternion[15]);
        for (var f = 0; f < 5; f++)
        {
            var (rest, now) = (AtEase.Finger(f), seen.Finger(f));
            var (bent, parentAt, parentTurn) = (Quaternion.Identity, Vector3.Zero, Quaternion.Identity);
            for (var joint = 0; joint < 3; joint++)
            {
                bent = Look.FromTo(Vector3.Transform(rest.Way(joint), bent), now.Way(joint)) * bent;
                var (at, turn) = (now.Joint(joint), bent * RestTurn(rest, joint));
                var back = Quaternion.Conjugate(parentTurn);
                (places[f * 3 + joint], turns[f * 3 + joint]) = (Vector3.Transform(at - parentAt, back), Quaternion.Normalize(back * turn));
                (parentAt, parentTurn) = (at, turn);
            }
        }

        return (places, turns);
    }

    private static Quaternion RestTurn(HandShape.Finger finger, int joint) => Look.Along(finger.Way(joint), Vector3.UnitY);

    private static BoneLayout Build()
    {
        var bones = new List<BoneRest>();
        foreach (var socket in (string[])["R_Grip", "L_Support"]) bones.Add(new(socket, null, Vector3.Zero, Quaternion.Identity));
        foreach (var (side, sign) in ((string, float)[])[("R", 1f), ("L", -1f)])
        {
            foreach (var mark in (string[])[$"ik_{side}_weight", $"ik_{side}_place", $"ik_{side}_shape", $"ik_{side}_offset", $"reach_{side}"]) bones.Add(new(mark, null, Vector3.Zero, Quaternion.Identity));
            var shoulder = new Vector3(Aside * sign, 0f, 0f);
            bones.Add(new($"clavicle_{side}", null, shoulder, Quaternion.Identity));
            bones.Add(new($"arm_{side}", $"clavicle_{side}", shoulder, Quaternion.Identity));
            bones.Add(new($"forearm_{side}", $"arm_{side}", shoulder + new Vector3(0f, 0f, UpperArm), Quaternion.Identity));
            bones.Add(new($"hand_{side}", $"forearm_{side}", shoulder + new Vector3(0f, 0f, UpperArm + Forearm), Quaternion.Identity));
            for (var f = 0; f < 5; f++)
                for (var joint = 0; joint < 3; joint++)
                {
                    var finger = AtEase.Finger(f);
                    var (at, turn) = (finger.Joint(joint), RestTurn(finger, joint));
                    if (sign < 0f) (at, turn) = (at with { X = -at.X }, new Quaternion(turn.X, -turn.Y, -turn.Z, turn.W));
                    bones.Add(new(Finger(f, joint, side), joint == 0 ? $"hand_{side}" : Finger(f, joint - 1, side), shoulder + new Vector3(0f, 0f, UpperArm + Forearm) + at, turn));
                }
        }

        return new BoneLayout("Arms", [.. bones]);
    }

    /// <summary>The same hand with its fingers nearly straight.</summary>
    private static Hold Open()
    {
        static HandShape.Finger Straight(HandShape.Finger finger, Vector3 way, float part)
        {
            Span<Vector3> joints = [finger.Root, default, default, default];
            for (var joint = 0; joint < 3; joint++) joints[joint + 1] = joints[joint] + Vector3.Lerp(finger.Way(joint), way, part).Direction() * finger.Length(joint);
            return new(joints[0], joints[1], joints[2], joints[3], finger.Thick);
        }

        return new Hold(AtEase.Wrist, [.. AtEase.Fingers.Select((finger, i) => Straight(finger, new Vector3(0.05f * (i - 1), -0.25f, 1f), 0.85f))], Straight(AtEase.Thumb, new Vector3(-0.5f, -0.2f, 0.8f), 0.6f));
    }

    private static Hold Middle()
    {
        Hold[] all = [.. HandHolds.All.Select(hand => (hand.Name.Contains("Left") ? hand.Hold.Mirrored : hand.Hold).Seen())];
        HandShape.Finger Of(Func<Hold, HandShape.Finger> finger)
        {
            var at = all.Aggregate(Vector3.Zero, (sum, hold) => sum + finger(hold).Root) / all.Length;
            Span<Vector3> joints = stackalloc Vector3[4];
            joints[0] = at;
            for (var joint = 0; joint < 3; joint++)
            {
                var way = all.Aggregate(Vector3.Zero, (sum, hold) => sum + finger(hold).Way(joint)).Direction();
                joints[joint + 1] = joints[joint] + way * all.Average(hold => finger(hold).Length(joint));
            }

            return new(joints[0], joints[1], joints[2], joints[3], finger(all[0]).Thick);
        }

        return new Hold(all.Aggregate(Vector3.Zero, (sum, hold) => sum + hold.Wrist) / all.Length, [.. Enumerable.Range(0, 4).Select(i => Of(hold => hold.Fingers[i]))], Of(hold => hold.Thumb));
    }
}
