namespace Quellor.Engine.Tests;

/// <summary>How a movement runs from one key to the next.</summary>
public enum Ease { Smooth, Linear, In, Out, Hold }

/// <summary>
/// A clip written by hand: bones turned and moved at key moments, with easing in between.
/// Turns are angles in degrees (pitch, yaw, roll) and moves are metres, both from the bone's rest pose.
/// </summary>
public sealed class ClipKeys(string name, float length, bool loop = false)
{
    private readonly Dictionary<string, List<Key>> _turns = [];
    private readonly Dictionary<string, List<Key>> _moves = [];
    private readonly List<ClipEvent> _events = [];

    private readonly record struct Key(float Time, Vector3 Value, Ease Ease);

    /// <summary>The easing is that of the way to this key.</summary>
    public ClipKeys Turn(string bone, float time, Vector3 angles, Ease ease = Ease.Smooth) => Add(_turns, bone, new Key(time, angles, ease));

    public ClipKeys Move(string bone, float time, Vector3 offset, Ease ease = Ease.Smooth) => Add(_moves, bone, new Key(time, offset, ease));

    public ClipKeys Event(float time, string text)
    {
        _events.Add(new ClipEvent(time, text));
        return this;
    }

    /// <summary>Only the bones that have keys are driven.</summary>
    public Clip Build(BoneLayout layout)
    {
        var frames = Clip.FramesOf(length);
        string[] turned = [.. _turns.Keys], moved = [.. _moves.Keys];
        var turns = new Quaternion[frames * turned.Length];
        var moves = new Vector3[frames * moved.Length];
        for (var frame = 0; frame < frames; frame++)
        {
            var time = length * frame / (frames - 1);
            for (var i = 0; i < turned.Length; i++)
            {
                var rest = layout.Index(turned[i]) is >= 0 and var bone ? layout.RestRotations[bone] : Quaternion.Identity;
                var (from, to, part) = Around(_turns[turned[i]], time);
                turns[frame * turned.Length + i] = Quaternion.Slerp(rest * Look.Euler(from), rest * Look.Euler(to), part);
            }

            for (var i = 0; i < moved.Length; i++)
            {
                var (from, to, part) = Around(_moves[moved[i]], time);
                moves[frame * moved.Length + i] = Vector3.Lerp(from, to, part);
            }
        }

        return new Clip(name, length, loop, turned, turns, moved, moves, [.. _events.OrderBy(happening => happening.Time)]);
    }

    private ClipKeys Add(Dictionary<string, List<Key>> tracks, string bone, Key key)
    {
        if (!tracks.TryGetValue(bone, out var keys)) tracks[bone] = keys = [];
        keys.Insert(keys.FindLastIndex(other => other.Time <= key.Time) + 1, key);
        return this;
    }

    private static (Vector3 From, Vector3 To, float Part) Around(List<Key> keys, float time)
    {
        var next = keys.FindIndex(key => key.Time > time);
        if (next == 0) return (keys[0].Value, keys[0].Value, 0f);
        if (next < 0) return (keys[^1].Value, keys[^1].Value, 0f);
        Key a = keys[next - 1], b = keys[next];
        return (a.Value, b.Value, Eased(b.Ease, (time - a.Time) / (b.Time - a.Time)));
    }

    private static float Eased(Ease ease, float part) => ease switch
    {
        Ease.Smooth => part * part * (3f - 2f * part),
        Ease.In => part * part,
        Ease.Out => part * (2f - part),
        Ease.Hold => 0f,
        _ => part,
    };
}
