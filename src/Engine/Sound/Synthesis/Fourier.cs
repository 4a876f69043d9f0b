namespace Quellor.Engine;

/// <summary>Between samples and the tones they are made of.</summary>
public static class Fourier
{
    /// <summary>Turns a row of complex numbers, whose length is a power of two, into its spectrum in place.</summary>
    public static void Transform(Span<float> real, Span<float> imaginary)
    {
        Shuffle(real, imaginary);
        var count = real.Length;
        for (var half = 1; half < count; half *= 2)
        {
            var angle = -Math.PI / half;
            var (stepSin, stepCos) = Math.SinCos(angle);
            double cos = 1, sin = 0;
            for (var k = 0; k < half; k++)
            {
                var (c, s) = ((float)cos, (float)sin);
                for (var i = k; i < count; i += half * 2)
                {
                    var j = i + half;
                    var re = real[j] * c - imaginary[j] * s;
                    var im = real[j] * s + imaginary[j] * c;
                    real[j] = real[i] - re;
                    imaginary[j] = imaginary[i] - im;
                    real[i] += re;
                    imaginary[i] += im;
                }

                (cos, sin) = (cos * stepCos - sin * stepSin, cos * stepSin + sin * stepCos);
            }
        }
    }

    /// <summary>What a sound becomes in a space that answers a single clap with this echo. As long as the sound.</summary>
    public static float[] Convolve(ReadOnlySpan<float> sound, ReadOnlySpan<float> echo)
    {
        var count = (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)(sound.Length + echo.Length));
        var (real, imaginary) = (new float[count], new float[count]);
        sound.CopyTo(real);
        echo.CopyTo(imaginary);
        Transform(real, imaginary);

        // Both spectra lie in one: their product is (X(k)² - X*(-k)²) / 4i. Its conjugate turns the way back into the same transform.
        var (productReal, productImaginary) = (new float[count], new float[count]);
        for (var k = 0; k < count; k++)
        {
            var mirrored = (count - k) & (count - 1);
            var (a, b, c, d) = (real[k], imaginary[k], real[mirrored], -imaginary[mirrored]);
            var (re, im) = (a * a - b * b - c * c + d * d, 2f * (a * b - c * d));
            productReal[k] = im / 4f;
            productImaginary[k] = re / 4f;
        }

        Transform(productReal, productImaginary);
        var result = productReal.AsSpan(0, sound.Length).ToArray();
        foreach (ref var sample in result.AsSpan()) sample /= count;
        return result;
    }

    private static void Shuffle(Span<float> real, Span<float> imaginary)
    {
        for (int i = 1, j = 0; i < real.Length; i++)
        {
            var bit = real.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1) j ^= bit;
            j ^= bit;
            if (i >= j) continue;
            (real[i], real[j]) = (real[j], real[i]);
            (imaginary[i], imaginary[j]) = (imaginary[j], imaginary[i]);
        }
    }
}
