/*
 * Turns a HoundStance into the bone rotations of a Pose and one moved bone position, that of the
 * pelvis. Take resets the pose, then sets the trunk, the head, the tail and the four legs. That
 * order matters: Put works from the turn and place of a bone's parent, which _turn and _at hold in
 * model space, and the legs also read the finished chest and pelvis. These arrays and _pose are
 * overwritten by each Take, so one instance can work on only one pose at a time.
 */
namespace Quellor.Content;

/// <summary>Finds the bones for a <see cref="HoundStance"/>: the trunk first, then legs that reach their paws.</summary>
internal sealed class HoundFigure
{
    /// <summary>Degrees that a shoulder blade swings for each metre that its paw is away from standing.</summary>
    private const float BladeSwing = 85f, BladeMost = 24f;

    /// <summary>
    /// Static fields are set in the order they are written, so Layout has to stay above the fields
    /// that look bones up in it.
    /// </summary>
    private static readonly BoneLayout Layout = HoundLayout.Hound;
    private static readonly int Pelvis = Layout.Index("Pelvis"), Loin = Layout.Index("Loin"), Chest = Layout.Index("Chest");
    private static readonly int[] Head = [.. new[] { "Neck", "Throat", "Head", "Jaw", "Ear_L", "Ear_R" }.Select(Layout.Index)];
    private static readonly int[] Tail = [.. new[] { "Tail1", "Tail2", "Tail3" }.Select(Layout.Index)];
    /// <summary>
    /// The rows match the numbers that Take hands to Leg: 0 and 1 are front legs, 2 and 3 hind
    /// legs.
    /// </summary>
    private static readonly int[][] Legs = [.. new[] { (true, true), (true, false), (false, true), (false, false) }.Select(leg => HoundLayout.Leg(leg.Item1, leg.Item2).Select(Layout.Index).ToArray())];

    private readonly Vector3[] _at = new Vector3[Layout.Count];
    private readonly Quaternion[] _turn = new Quaternion[Layout.Count];
    private Pose _pose = null!;

    public void Take(in HoundStance stance, Pose pose)
    {
        _pose = pose;
        pose.Rest();
        Trunk(stance);
        Face(stance);
        Wag(stance);
        Leg(0, stance.FrontLeft);
        Leg(1, stance.FrontRight);
        Leg(2, stance.HindLeft);
        Leg(3, stance.HindRight);
    }

    /// <summary>The back bends around its middle, so both ends move.</summary>
    private void Trunk(in HoundStance stance)
    {
        var whole = Look.Euler(stance.Turn);
        // Pelvis and chest turn against each other: an Arch of 10 pitches the pelvis by -6 and the
        // chest by 4 degrees, which leaves 10 between them.
        var pelvis = whole * Look.Euler(-stance.Arch * 0.6f, -stance.Curve * 0.5f);
        var middle = Rest(Loin) + stance.Back;
        // Solved backwards from the loin, so that the loin ends up at middle however far the
        // pelvis is turned.
        _pose.Positions[Pelvis] = middle - Vector3.Transform(Layout.RestPositions[Loin], pelvis);
        Put(Pelvis, pelvis);
        Put(Loin, whole);
        Put(Chest, whole * Look.Euler(stance.Arch * 0.4f, stance.Curve * 0.5f));
    }

    private void Face(in HoundStance stance)
    {
        var loose = Quaternion.Slerp(Quaternion.Identity, _turn[Chest], stance.HeadLoose);
        var neck = loose * Look.Euler(stance.Neck);
        var look = loose * Look.Euler(stance.Look);
        Put(Head[0], neck);
        Put(Head[1], Quaternion.Slerp(neck, look, 0.45f));
        Put(Head[2], look);
        Put(Head[3], look * Look.Euler(stance.Jaw, 0f));
        Put(Head[4], look * Look.Euler(-stance.Ears, 0f, stance.Ears * 0.25f));
        Put(Head[5], look * Look.Euler(-stance.Ears, 0f, stance.Ears * -0.25f));
    }

    private void Wag(in HoundStance stance)
    {
        var turn = _turn[Pelvis];
        // The turn adds up from bone to bone: a Tail.X of 10 gives 6, 2 and 2 degrees. Tail.Z
        // pitches only the bones after the first, which curls the end.
        for (var i = 0; i < Tail.Length; i++)
            Put(Tail[i], turn *= Look.Euler(stance.Tail.X * (i == 0 ? 0.6f : 0.2f) + stance.Tail.Z * (i == 0 ? 0f : 0.5f), stance.Tail.Y * (i == 0 ? 0.5f : 0.25f)));
    }

    private void Leg(int leg, in Paw paw)
    {
        var bones = Legs[leg];
        var front = leg < 2;
        var body = _turn[front ? Chest : Pelvis];
        // A loose leg is carried by the trunk; its paw is where it would be if the dog stood in the air.
        var carried = Quaternion.Slerp(Quaternion.Identity, body, paw.Loose);
        var stood = Rest(bones[4]) + paw.At;
        var trunk = front ? Chest : Pelvis;
        var toes = Vector3.Lerp(stood, _at[trunk] + Vector3.Transform(stood - Rest(trunk), body), paw.Loose);
        toes.Y = Math.Max(toes.Y, HoundLayout.Toes);
        var end = carried * Look.Euler(paw.Lean, 0f);
        // Also solved backwards: with the foot turned by end, the toes come out at the chosen
        // point.
        var ankle = toes - Vector3.Transform(Layout.RestPositions[bones[4]], end);

        ankle.Y = Math.Max(ankle.Y, HoundLayout.Toes);
        if (front)
        {
            // How far the ankle is ahead of its standing place, measured in the chest's own frame
            // so that a turned trunk doesn't count as a step. At 0.1 m the blade swings by -8.5
            // degrees; the limit is reached at about 0.28 m.
            var away = Vector3.Transform(ankle - _at[Chest], Quaternion.Conjugate(body)).Z - (Rest(bones[3]) - Rest(Chest)).Z;
            Put(bones[0], body * Look.Euler(Math.Clamp(-away * BladeSwing, -BladeMost, BladeMost), 0f));
        }

        // Elbows point back, knees ahead.
        Put(bones[1], body);
        // The Put above only serves to find this place, which depends on the parent and not on the
        // bone's own turn. The real turn follows once the middle joint is known.
        var root = _at[bones[1]];
        var way = body.Forward() * (front ? -1f : 1f);
        var joint = LimbSolver.Joint(root, Layout.RestPositions[bones[2]].Length(), Layout.RestPositions[bones[3]].Length(), ankle, root + way + (ankle - root) * 0.5f, -Vector3.UnitY);
        var across = body.Right();
        Put(bones[1], Aligned(bones[2], joint - root, across));
        Put(bones[2], Aligned(bones[3], ankle - joint, across));
        Put(bones[3], end);
        Put(bones[4], carried * Look.Euler(paw.Fold, 0f));
    }

    /// <summary>The turn that points a bone along its way to the next joint.</summary>
    private static Quaternion Aligned(int next, Vector3 way, Vector3 across)
    {
        // Undoes the frame of the bone at rest, then applies the wanted one. The way must not be
        // zero or parallel to across, or the cross product gives no direction.
        var rest = Layout.RestPositions[next];
        return Quaternion.Normalize(Look.Along(way, Vector3.Cross(way, across)) * Quaternion.Conjugate(Look.Along(rest, Vector3.Cross(rest, Vector3.UnitX))));
    }

    private void Put(int bone, Quaternion turn)
    {
        // The parent must have been Put earlier in the same Take, or its turn and place are those
        // of the previous stance. Callers give turns in model space; the pose receives them
        // relative to the parent.
        var parent = Layout.Parents[bone];
        _turn[bone] = turn;
        _at[bone] = parent < 0 ? _pose.Positions[bone] : _at[parent] + Vector3.Transform(_pose.Positions[bone], _turn[parent]);
        _pose.Rotations[bone] = parent < 0 ? turn : Quaternion.Normalize(Quaternion.Conjugate(_turn[parent]) * turn);
    }

    private static Vector3 Rest(int bone) => Layout.Bones[bone].Position;
}
