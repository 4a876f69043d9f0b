namespace Quellor.Engine;

/// <summary>A curve or gradient over a life from 0 to 1, sampled once, so that thousands of particles read it cheaply.</summary>
internal sealed class Ramp
{
    private const int Steps = 64;

    private readonly Vector4[] _samples = new Vector4[Steps + 1];

    public Ramp(Curve curve)
    {
        for (var i = 0; i <= Steps; i++) _samples[i] = new Vector4(curve.At(i / (float)Steps));
    }

    /// <summary>In linear light.</summary>
    public Ramp(Gradient gradient)
    {
        for (var i = 0; i <= Steps; i++)
        {
            var color = gradient.At(i / (float)Steps);
            _samples[i] = new Vector4(color.ToLinear(), color.A);
        }
    }

    public Vector4 At(float part)
    {
        var at = Math.Clamp(part, 0f, 1f) * Steps;
        var low = Math.Min((int)at, Steps - 1);
        return Vector4.Lerp(_samples[low], _samples[low + 1], at - low);
    }
}
