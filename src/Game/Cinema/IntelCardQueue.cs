namespace Quellor;

/// <summary>What stands in the way of a card: nothing, something else that wants to be read first, or something that covers everything.</summary>
public enum CardHold : byte { None, Soft, Cover }

/// <summary>Which card shows, for how long, and how strongly. Others that wait shorten its time; what covers it stops its clock.</summary>
public sealed class IntelCardQueue
{
    private const int Capacity = 3;
    private const float FadeIn = 0.25f, Hold = 6f, HoldWhenQueued = 4f, FadeOut = 0.5f, SoftWaitCap = 5f;

    private readonly List<IntelCardItem> _pending = new(Capacity);
    private float _leaveAt, _revealed, _waited;

    public sealed record IntelCardItem(string Id, string Kicker, string Name, string Job, string Counter, bool Cue);

    public IntelCardItem? Current { get; private set; }

    /// <summary>Seconds for which it has been seen.</summary>
    public float Age { get; private set; }

    /// <summary>It began in this frame.</summary>
    public bool Started { get; private set; }

    public float Alpha { get; private set; }

    public bool Busy => Current is not null || _pending.Count > 0;

    /// <summary>False when too many wait. One that shows or waits already isn't added again.</summary>
    public bool Offer(IntelCardItem item)
    {
        if (Current?.Id == item.Id || _pending.Exists(other => other.Id == item.Id)) return true;
        if (_pending.Count >= Capacity) return false;
        _pending.Add(item);
        return true;
    }

    public void Clear()
    {
        _pending.Clear();
        (Current, Age, Alpha, _waited) = (null, 0f, 0f, 0f);
    }

    public void Tick(float delta, CardHold hold)
    {
        (Started, Alpha) = (false, 0f);
        if (Current is null)
        {
            if (_pending.Count == 0 || hold == CardHold.Cover || (hold == CardHold.Soft && (_waited += delta) < SoftWaitCap)) return;
            Current = _pending[0];
            _pending.RemoveAt(0);
            (Started, Age, _leaveAt, _revealed, _waited) = (true, 0f, FadeIn + Hold, 1f, 0f);
            return;
        }

        if (hold == CardHold.Cover)
        {
            _revealed = 0f;
            return;
        }

        _revealed = Math.Min(1f, _revealed + delta / FadeIn);
        Age += delta;
        if (_pending.Count > 0) _leaveAt = Math.Min(_leaveAt, Math.Max(Age, FadeIn + HoldWhenQueued));
        if (Age >= _leaveAt + FadeOut) (Current, Age) = (null, 0f);
        else Alpha = Maths.Clamp01(Math.Min(_revealed, Age > _leaveAt ? 1f - (Age - _leaveAt) / FadeOut : Age / FadeIn));
    }
}
