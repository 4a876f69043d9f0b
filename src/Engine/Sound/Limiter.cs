namespace Quellor.Engine;

/// <summary>Turns both sides down together where many loud sounds meet, so that a firefight doesn't crackle.</summary>
internal struct Limiter
{
    /// <summary>A little more than a decibel below the loudest there is: speakers round what lies between two samples.</summary>
    private const float Ceiling = 0.88f;

    /// <summary>Loudness comes back within about a tenth of a second.</summary>
    private const float Recovery = 0.9997f;

    private float _peak;

    public void Hold(Span<float> left, Span<float> right)
    {
        var peak = _peak;
        for (var i = 0; i < left.Length; i++)
        {
            peak = Math.Max(peak * Recovery, Math.Max(Math.Abs(left[i]), Math.Abs(right[i])));
            if (peak <= Ceiling) continue;
            var gain = Ceiling / peak;
            left[i] *= gain;
            right[i] *= gain;
        }

        _peak = peak < 1e-9f ? 0f : peak;
    }
}
