/*
 * Turns a time into a value, or a place along a way into a colour, by finding the two keys around
 * it and blending between them. The factories of the curve work out slopes once, and its lookup
 * only reads them. Keys must come in rising order, as nothing here sorts or checks them. Arrays
 * handed to the constructors are kept, not copied, so a later change to them shows in the results.
 */
namespace Quellor.Engine;

/// <summary>A point of a curve with the slope it is entered and left by.</summary>
public readonly record struct Key(float Time, float Value, float SlopeIn = 0f, float SlopeOut = 0f);

/// <summary>A smooth curve through keys; before the first and after the last it stays level.</summary>
public sealed class Curve
{
    private readonly Key[] _keys;

    public Curve(params Key[] keys) => _keys = keys;

    public IReadOnlyList<Key> Keys => _keys;

    /// <summary>Through these points, with slopes that make it run smoothly without overshooting.</summary>
    public static Curve Through(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var keys = new Key[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var slope = 0f;
            if (i > 0 && i < points.Length - 1)
            {
                var before = Slope(points[i - 1], points[i]);
                var after = Slope(points[i], points[i + 1]);
                // The harmonic mean leans to the flatter side: slopes 1 and 3 give 1.5, not 2. At
                // a peak, a dip or a level stretch the slope is 0, which also keeps the divisor
                // from being zero.
                slope = before * after <= 0f ? 0f : 2f * before * after / (before + after);
            }

            keys[i] = new Key(points[i].Time, points[i].Value, slope, slope);
        }

        return new Curve(keys);
    }

    /// <summary>Straight lines between these points.</summary>
    public static Curve Linear(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var keys = new Key[points.Length];
        // Each key is entered with the slope of the stretch before it and left with that of the
        // next, so the cubic in At collapses to a straight line: (0, 0) and (2, 4) give 2 at time
        // 1.
        for (var i = 0; i < points.Length; i++)
            keys[i] = new Key(points[i].Time, points[i].Value,
                i > 0 ? Slope(points[i - 1], points[i]) : 0f,
                i < points.Length - 1 ? Slope(points[i], points[i + 1]) : 0f);
        return new Curve(keys);
    }

    /// <summary>Starts and ends level.</summary>
    public static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue) =>
        new(new Key(fromTime, fromValue), new Key(toTime, toValue));

    public float At(float time)
    {
        if (_keys.Length == 0) return 0f;
        if (time <= _keys[0].Time) return _keys[0].Value;
        if (time >= _keys[^1].Time) return _keys[^1].Value;
        // The two checks above make sure that this search ends by the last key. Where inner keys
        // share a time, it stops at the first of them, so the span is never zero.
        var next = 1;
        while (_keys[next].Time < time) next++;
        var a = _keys[next - 1];
        var b = _keys[next];
        var span = b.Time - a.Time;
        var t = (time - a.Time) / span;
        var t2 = t * t;
        var t3 = t2 * t;
        // Cubic Hermite blend; slopes are per unit of time while t runs from 0 to 1, hence the
        // factor span.
        return (2f * t3 - 3f * t2 + 1f) * a.Value + (t3 - 2f * t2 + t) * span * a.SlopeOut
            + (3f * t2 - 2f * t3) * b.Value + (t3 - t2) * span * b.SlopeIn;
    }

    private static float Slope((float Time, float Value) a, (float Time, float Value) b) =>
        b.Time == a.Time ? 0f : (b.Value - a.Value) / (b.Time - a.Time);
}

/// <summary>Colours along a way from 0 to 1, with opacity keyed apart.</summary>
public sealed class Gradient
{
    private readonly (float At, Color Color)[] _colors;
    private readonly (float At, float Alpha)[] _alphas;

    public Gradient((float At, Color Color)[] colors, (float At, float Alpha)[]? alphas = null)
    {
        _colors = colors;
        _alphas = alphas ?? [(0f, 1f)];
    }

    public Color At(float at)
    {
        // Stands when the place is beyond the last key; at least one colour is required.
        var color = _colors[^1].Color;
        if (at <= _colors[0].At) color = _colors[0].Color;
        else
            for (var i = 1; i < _colors.Length; i++)
                if (at <= _colors[i].At)
                {
                    color = Color.Lerp(_colors[i - 1].Color, _colors[i].Color, Maths.InverseLerp(_colors[i - 1].At, _colors[i].At, at));
                    break;
                }

        // Opacity comes from the alpha keys alone; that of the colour keys is dropped.
        return color with { A = AlphaAt(at) };
    }

    private float AlphaAt(float at)
    {
        if (at <= _alphas[0].At) return _alphas[0].Alpha;
        for (var i = 1; i < _alphas.Length; i++)
            if (at <= _alphas[i].At)
                return Maths.Lerp(_alphas[i - 1].Alpha, _alphas[i].Alpha, Maths.InverseLerp(_alphas[i - 1].At, _alphas[i].At, at));
        return _alphas[^1].Alpha;
    }
}
