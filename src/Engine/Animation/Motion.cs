namespace Quellor.Engine;

/// <summary>What a state of an <see cref="AnimationController"/> plays: one clip, or several mixed by parameters.</summary>
public abstract class Motion
{
    /// <summary>Adds the clips that play now, whose weights add up to <paramref name="weight"/>.</summary>
    /// <param name="ownPace">They run on their own clock and don't fall into step with the others.</param>
    internal abstract void Collect(Animator body, float weight, bool ownPace, MotionParts parts);
}

/// <summary>The clips that one state plays at a moment.</summary>
internal sealed class MotionParts
{
    private (Clip Clip, float Weight, bool OwnPace)[] _parts = new (Clip, float, bool)[16];

    public int Count { get; private set; }

    public ref readonly (Clip Clip, float Weight, bool OwnPace) this[int index] => ref _parts[index];

    /// <summary>Seconds of one round, in which all clips that keep step play once.</summary>
    public float Length { get; private set; }

    public void Gather(Motion? motion, Animator body)
    {
        Count = 0;
        motion?.Collect(body, 1f, false, this);
        float inStep = 0f, seconds = 0f, own = 0f;
        for (var i = 0; i < Count; i++)
        {
            var part = _parts[i];
            if (part.OwnPace)
            {
                own = Math.Max(own, part.Clip.Length);
                continue;
            }

            inStep += part.Weight;
            seconds += part.Weight * part.Clip.Length;
        }

        Length = inStep > 0.001f ? seconds / inStep : Math.Max(own, 0.01f);
    }

    public void Add(Clip clip, float weight, bool ownPace)
    {
        if (weight <= 0.0005f) return;
        for (var i = 0; i < Count; i++)
        {
            if (!ReferenceEquals(_parts[i].Clip, clip) || _parts[i].OwnPace != ownPace) continue;
            _parts[i].Weight += weight;
            return;
        }

        if (Count == _parts.Length) Array.Resize(ref _parts, Count * 2);
        _parts[Count++] = (clip, weight, ownPace);
    }

    public Clip? Heaviest()
    {
        var best = -1;
        for (var i = 0; i < Count; i++)
            if (best < 0 || _parts[i].Weight > _parts[best].Weight) best = i;
        return best < 0 ? null : _parts[best].Clip;
    }
}
