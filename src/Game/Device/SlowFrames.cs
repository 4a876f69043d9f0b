namespace Quellor;

/// <summary>Notices that a machine can't keep up with a fight. A short stutter is none of its business.</summary>
public sealed class SlowFrames
{
    private const float Sustained = 8f, Settles = 0.05f, Tolerance = 1.3f, Longest = 0.5f;

    private const int Wanted = 60;

    private float _average;
    private float _over;
    private int _slow;
    private float _stretch;
    private int _drawn;

    /// <summary>The fight was too slow for long enough.</summary>
    public bool Noticed => _over > Sustained;

    /// <summary>Pictures a second since it has been too slow.</summary>
    public float Rate => _over > 0f ? _slow / _over : 0f;

    /// <summary>Pictures a second in the last stretch of fighting, slow or not; 0 before there was one.</summary>
    public float Pace { get; private set; }

    /// <param name="cap">Most pictures a second; 0 for no limit.</param>
    public void Add(float seconds, int cap)
    {
        // Loading or another window in front says nothing of the picture.
        if (seconds is <= 0f or > Longest) return;
        (_stretch, _drawn) = (_stretch + seconds, _drawn + 1);
        if (_stretch > Sustained) (Pace, _stretch, _drawn) = (_drawn / _stretch, 0f, 0);
        if (Noticed) return;
        _average = _average <= 0f ? seconds : Maths.Lerp(_average, seconds, Settles);
        var budget = Tolerance / (cap > 0 ? Math.Min(cap, Wanted) : Wanted);
        (_over, _slow) = _average > budget ? (_over + seconds, _slow + 1) : (0f, 0);
    }

    /// <summary>The picture has changed: what was measured counts no more.</summary>
    public void Forget() => (_average, _over, _slow, Pace, _stretch, _drawn) = (0f, 0f, 0, 0f, 0f, 0);
}
