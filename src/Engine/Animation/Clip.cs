namespace Quellor.Engine;

/// <summary>Something that happens at a moment of a clip, such as "MagTap" at 0.55 s.</summary>
public readonly record struct ClipEvent(float Time, string Text);

/// <summary>
/// A movement of a body: how each bone is turned (and where a few, such as the hips, have moved) at many moments a second.
/// Code poses a body for each moment of it: see <c>Record</c>.
/// </summary>
public sealed class Clip : Motion
{
    public const float FramesPerSecond = 30f;

    private readonly string[] _turned;
    private readonly string[] _moved;
    private readonly Quaternion[] _turns;
    private readonly Vector3[] _moves;
    private readonly int _frames;
    private readonly List<Match> _matches = [];

    internal Clip(string name, float length, bool loop, string[] turned, Quaternion[] turns, string[] moved, Vector3[] moves, ClipEvent[] events)
    {
        Name = name;
        Length = length;
        Loop = loop;
        _turned = turned;
        _turns = turns;
        _moved = moved;
        _moves = moves;
        _frames = turned.Length > 0 ? turns.Length / turned.Length : moves.Length / Math.Max(1, moved.Length);
        Events = events;
    }

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    public bool Loop { get; }

    /// <summary>In order of time.</summary>
    public ClipEvent[] Events { get; }

    /// <summary>How many moments a clip of this length holds.</summary>
    public static int FramesOf(float length, float rate = FramesPerSecond) => Math.Max(2, (int)MathF.Ceiling(length * rate) + 1);

    public static Clip Record(string name, float length, bool loop, BoneLayout layout, Action<float, Pose> pose, params ClipEvent[] events) =>
        Record(name, length, loop, layout, pose, FramesPerSecond, events);

    /// <summary>Makes a clip by posing a body at every moment; each call gets the time and a pose at rest to change.</summary>
    /// <param name="rate">Moments a second. Legs that fly need more of them.</param>
    public static Clip Record(string name, float length, bool loop, BoneLayout layout, Action<float, Pose> pose, float rate, params ClipEvent[] events)
    {
        var frames = FramesOf(length, rate);
        var body = new Pose(layout);
        var turns = new Quaternion[frames * layout.Count];
        var places = new Vector3[frames * layout.Count];
        for (var frame = 0; frame < frames; frame++)
        {
            body.Rest();
            pose(length * frame / (frames - 1), body);
            body.Rotations.CopyTo(turns, frame * layout.Count);
            for (var bone = 0; bone < layout.Count; bone++)
                places[frame * layout.Count + bone] = (body.Positions[bone] - layout.RestPositions[bone]) / layout.Scale;
        }

        var moved = Enumerable.Range(0, layout.Count)
            .Where(bone => Enumerable.Range(0, frames).Any(frame => places[frame * layout.Count + bone].LengthSquared() > 1e-10f)).ToArray();
        var moves = new Vector3[frames * moved.Length];
        for (var i = 0; i < moves.Length; i++) moves[i] = places[i / moved.Length * layout.Count + moved[i % moved.Length]];
        string NameOf(int bone) => layout.Bones[bone].Name;
        return new Clip(name, length, loop, [.. Enumerable.Range(0, layout.Count).Select(NameOf)], turns, [.. moved.Select(NameOf)], moves, events);
    }

    /// <summary>Lays a body as it is at a moment; bones that the clip doesn't drive keep their pose. For tools: bodies use an <see cref="Animator"/>.</summary>
    public void Show(float time, Pose pose)
    {
        var mix = new PoseMix();
        mix.Begin(pose.Layout.Count);
        AddTo(mix, pose.Layout, time, 1f);
        for (var i = 0; i < pose.Layout.Count; i++)
        {
            if (mix.Weight(i) <= 0f) continue;
            pose.Rotations[i] = mix.Turn(i, pose.Layout);
            pose.Positions[i] = pose.Layout.RestPositions[i] + mix.Move(i) * pose.Layout.Scale;
        }
    }

    /// <summary>Adds its share of a moment to a mix.</summary>
    /// <param name="change">Adds only what has changed since the clip's first moment.</param>
    internal void AddTo(PoseMix mix, BoneLayout layout, float time, float weight, bool mirrored = false, bool change = false)
    {
        var match = MatchFor(layout);
        var at = Math.Clamp(time / Length, 0f, 1f) * (_frames - 1);
        var first = Math.Min((int)at, _frames - 2);
        var part = at - first;
        var bones = mirrored ? match.MirroredTurns : match.Turns;
        var from = _turns.AsSpan(first * _turned.Length, _turned.Length);
        var to = _turns.AsSpan((first + 1) * _turned.Length, _turned.Length);
        for (var i = 0; i < bones.Length; i++)
        {
            if (bones[i] < 0) continue;
            if (change) mix.Turn(bones[i], Quaternion.Conjugate(_turns[i]) * from[i], Quaternion.Conjugate(_turns[i]) * to[i], part, weight, mirrored);
            else mix.Turn(bones[i], from[i], to[i], part, weight, mirrored);
        }

        bones = mirrored ? match.MirroredMoves : match.Moves;
        for (var i = 0; i < bones.Length; i++)
        {
            if (bones[i] < 0) continue;
            var move = Vector3.Lerp(_moves[first * _moved.Length + i], _moves[(first + 1) * _moved.Length + i], part);
            if (change) move -= _moves[i];
            mix.Move(bones[i], mirrored ? move with { X = -move.X } : move, weight);
        }
    }

    internal override void Collect(Animator body, float weight, bool ownPace, MotionParts parts) =>
        parts.Add(this, weight, ownPace);

    private Match MatchFor(BoneLayout layout)
    {
        foreach (var known in _matches)
            if (ReferenceEquals(known.Layout, layout)) return known;
        var match = Match.Of(layout, _turned, _moved);
        _matches.Add(match);
        return match;
    }

    /// <summary>Which bone of a layout each track belongs to, or -1.</summary>
    private sealed record Match(BoneLayout Layout, int[] Turns, int[] MirroredTurns, int[] Moves, int[] MirroredMoves)
    {
        public static Match Of(BoneLayout layout, string[] turned, string[] moved)
        {
            int Mirror(int bone) => bone < 0 ? -1 : layout.Mirrors[bone];
            int[] turns = Array.ConvertAll(turned, layout.Index), moves = Array.ConvertAll(moved, layout.Index);
            return new Match(layout, turns, Array.ConvertAll(turns, Mirror), moves, Array.ConvertAll(moves, Mirror));
        }
    }
}
