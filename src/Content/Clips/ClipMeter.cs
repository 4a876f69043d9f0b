namespace Quellor.Content;

/// <summary>
/// Measures what a clip does on the ground: how fast the feet push it back while they stand, how much they slip, when they land.
/// </summary>
internal sealed class ClipMeter
{
    private const float Touching = 0.006f;

    private readonly Figures _kind;

    private ClipMeter(Figures kind) => _kind = kind;

    /// <summary>Metres per second over the ground, forwards and to the right.</summary>
    public Vector3 Speed { get; private set; }

    /// <summary>How far a standing foot strays from that, on average, in metres per second.</summary>
    public float Slip { get; private set; }

    /// <summary>The deepest that anything is below the ground, in metres, and what it is.</summary>
    public float Sunk { get; private set; }

    public string Deepest { get; private set; } = "";

    private float _deepestAt;
    private bool _goes;

    /// <summary>Seconds at which each foot comes down.</summary>
    public List<(float Time, string Foot)> Plants { get; } = [];

    /// <param name="kind">Whose clip it is; a person's if nothing is said.</param>
    public static ClipMeter Measure(Clip clip, Figures? kind = null)
    {
        kind ??= Figures.People;
        var meter = new ClipMeter(kind);
        var pose = new Pose(kind.Layout);
        const int rate = 120;
        var steps = Math.Max(2, (int)(clip.Length * rate));
        var points = new Vector3[steps + 1, kind.Soles.Length];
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
        for (var point = 0; point < _kind.Soles.Length; point++)
        {
            var bone = pose.Layout.Index(_kind.Soles[point].Bone);
            points[step, point] = at[bone] + Vector3.Transform(_kind.Soles[point].Point, turn[bone]);
        }

        foreach (var (name, center, radius) in _kind.Rounds)
        {
            var bone = pose.Layout.Index(name);
            var sunk = radius - (at[bone] + Vector3.Transform(center, turn[bone])).Y;
            if (sunk > Sunk) (Sunk, Deepest, _deepestAt) = (sunk, name, time);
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
                if (-here.Y > Sunk) (Sunk, Deepest) = (-here.Y, _kind.Soles[point].Bone);
                if (here.Y < Touching && next.Y < Touching) moves.Add((here - next).Flat() / delta);
            }

        if (moves.Count > 0)
        {
            // The middle one: a few moments of landing don't count.
            Speed = new Vector3(Middle(moves, move => move.X), 0f, Middle(moves, move => move.Z));
            Slip = moves.Average(move => Vector3.Distance(move, Speed));
        }

        foreach (var foot in _kind.Soles.Select(sole => sole.Foot).Distinct())
        {
            int[] its = [.. Enumerable.Range(0, _kind.Soles.Length).Where(point => _kind.Soles[point].Foot == foot)];
            bool Down(int step) => its.Min(point => points[step, point].Y) < Touching;
            for (var step = loop ? 0 : 1; step < steps; step++)
                if (Down(step) && !Down(step == 0 ? steps - 1 : step - 1)) Plants.Add((step * delta, foot));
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
