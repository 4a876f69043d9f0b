namespace Quellor.Content;

/// <summary>
/// Measures what a clip does on the ground: how fast the feet push it back while they stand, how much they slip, when they land.
/// </summary>
internal sealed class ClipMeter
{
    private const float Touching = 0.006f;

    /// <summary>Heel and ball of the sole, as the bone of the foot sees them.</summary>
    private static readonly Vector3[] Contacts = [new(0f, -HumanLayout.Ankle, HumanLayout.Heel), new(0f, -HumanLayout.Ankle, HumanLayout.Ball)];

    /// <summary>Round parts of the body that may lie on the ground but not in it.</summary>
    private static readonly (HumanBone Bone, Vector3 Center, float Radius)[] Volumes =
    [
        (HumanBone.Hips, new(0f, -0.02f, 0f), 0.115f), (HumanBone.Chest, new(0f, 0f, 0f), 0.115f), (HumanBone.UpperChest, new(0f, 0f, 0.01f), 0.115f),
        (HumanBone.Head, new(0f, 0.1f, 0.01f), 0.09f), (HumanBone.LeftLowerLeg, default, 0.055f), (HumanBone.RightLowerLeg, default, 0.055f),
        (HumanBone.LeftLowerArm, default, 0.04f), (HumanBone.RightLowerArm, default, 0.04f), (HumanBone.LeftHand, default, 0.03f), (HumanBone.RightHand, default, 0.03f),
        (HumanBone.LeftToes, new(0f, 0f, 0.03f), 0.018f), (HumanBone.RightToes, new(0f, 0f, 0.03f), 0.018f),
    ];

    private static readonly HumanBone[] Feet = [HumanBone.LeftFoot, HumanBone.RightFoot];

    /// <summary>Metres per second over the ground, forwards and to the right.</summary>
    public Vector3 Speed { get; private set; }

    /// <summary>How far a standing foot strays from that, on average, in metres per second.</summary>
    public float Slip { get; private set; }

    /// <summary>The deepest that anything is below the ground, in metres, and what it is.</summary>
    public float Sunk { get; private set; }

    public HumanBone Deepest { get; private set; }

    private float _deepestAt;
    private bool _goes;

    /// <summary>Seconds at which the left and the right foot come down.</summary>
    public List<(float Time, char Foot)> Plants { get; } = [];

    public static ClipMeter Measure(Clip clip)
    {
        var meter = new ClipMeter();
        var pose = new Pose(HumanLayout.Human);
        const int rate = 120;
        var steps = Math.Max(2, (int)(clip.Length * rate));
        var points = new Vector3[steps + 1, Feet.Length * Contacts.Length];
        for (var step = 0; step <= steps; step++)
        {
            clip.Show(clip.Length * step / steps, pose);
            meter.Trace(pose, step, points, clip.Length * step / steps);
        }

        meter.Read(points, steps, clip.Length / steps, clip.Loop);
        return meter;
    }

    private void Trace(Pose pose, int step, Vector3[,] points, float time)
    {
        Span<Vector3> at = stackalloc Vector3[pose.Layout.Count];
        Span<Quaternion> turn = stackalloc Quaternion[pose.Layout.Count];
        pose.Place(at, turn);
        for (var foot = 0; foot < Feet.Length; foot++)
        {
            var bone = pose.Layout.Index(Feet[foot]);
            for (var contact = 0; contact < Contacts.Length; contact++)
                points[step, foot * Contacts.Length + contact] = at[bone] + Vector3.Transform(Contacts[contact], turn[bone]);
        }

        foreach (var (role, center, radius) in Volumes)
        {
            var bone = pose.Layout.Index(role);
            var sunk = radius - (at[bone] + Vector3.Transform(center, turn[bone])).Y;
            if (sunk > Sunk) (Sunk, Deepest, _deepestAt) = (sunk, role, time);
        }
    }

    private void Read(Vector3[,] points, int steps, float delta, bool loop)
    {
        _goes = loop;
        var moves = new List<Vector3>();
        for (var point = 0; point < points.GetLength(1); point++)
            for (var step = 0; step < steps; step++)
            {
                Vector3 here = points[step, point], next = points[step + 1, point];
                if (-here.Y > Sunk) (Sunk, Deepest) = (-here.Y, Feet[point / Contacts.Length]);
                if (here.Y < Touching && next.Y < Touching) moves.Add((here - next).Flat() / delta);
            }

        if (moves.Count > 0)
        {
            // The middle one: a few moments of landing don't count.
            Speed = new Vector3(Middle(moves, move => move.X), 0f, Middle(moves, move => move.Z));
            Slip = moves.Average(move => Vector3.Distance(move, Speed));
        }

        for (var foot = 0; foot < Feet.Length; foot++)
        {
            bool Down(int step) => Math.Min(points[step, foot * 2].Y, points[step, foot * 2 + 1].Y) < Touching;
            for (var step = loop ? 0 : 1; step < steps; step++)
                if (Down(step) && !Down(step == 0 ? steps - 1 : step - 1)) Plants.Add((step * delta, foot == 0 ? 'L' : 'R'));
        }

        Plants.Sort();
    }

    private static float Middle(List<Vector3> moves, Func<Vector3, float> part) => moves.Select(part).Order().ElementAt(moves.Count / 2);

    public override string ToString()
    {
        var words = new List<string>();
        if (_goes && Speed.Length() > 0.01f) words.Add($"{Speed.Length():0.00} m/s, feet slip {Slip * 100f:0} cm/s");
        if (Sunk > 0.003f) words.Add($"{Deepest} sinks {Sunk * 1000f:0} mm at {_deepestAt:0.00}");
        if (Plants.Count > 0) words.Add("lands " + string.Join(' ', Plants.Select(plant => $"{plant.Foot}{plant.Time:0.00}")));
        return string.Join(", ", words);
    }
}
