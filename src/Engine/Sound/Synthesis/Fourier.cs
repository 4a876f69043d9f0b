namespace Quellor.Engine;

/// <summary>Between samples and the tones they are made of.</summary>
public static class Fourier
{
    /// <summary>Turns a row of complex numbers, whose length is a power of two, into its spectrum in place.</summary>
    public static void Transform(Span<float> real, Span<float> imaginary)
    {
        Shuffle(real, imaginary);
        var count = real.Length;
        var (allCosines, allSines) = (new float[count / 2], new float[count / 2]);
        for (var k = 0; k < count / 2; k++)
        {
            var (sin, cos) = Math.SinCos(-Math.Tau * k / count);
            (allCosines[k], allSines[k]) = ((float)cos, (float)sin);
        }

        var (cosines, sines) = (new float[count / 2], new float[count / 2]);
        for (var half = 1; half < count; half *= 2)
        {
            var step = count / 2 / half;
            for (var k = 0; k < half; k++) (cosines[k], sines[k]) = (allCosines[k * step], allSines[k * step]);
            for (var start = 0; start < count; start += half * 2)
                Merge(real.Slice(start, half), real.Slice(start + half, half), imaginary.Slice(start, half), imaginary.Slice(start + half, half), cosines.AsSpan(0, half), sines.AsSpan(0, half));
        }
    }

    /// <summary>Makes one spectrum of those of the even and the odd samples.</summary>
    private static void Merge(Span<float> evenReal, Span<float> oddReal, Span<float> evenImaginary, Span<float> oddImaginary, ReadOnlySpan<float> cosines, ReadOnlySpan<float> sines)
    {
        var k = 0;
        for (; k <= cosines.Length - Vector<float>.Count; k += Vector<float>.Count)
        {
            var (cos, sin) = (new Vector<float>(cosines[k..]), new Vector<float>(sines[k..]));
            var (oddRe, oddIm) = (new Vector<float>(oddReal[k..]), new Vector<float>(oddImaginary[k..]));
            var (evenRe, evenIm) = (new Vector<float>(evenReal[k..]), new Vector<float>(evenImaginary[k..]));
            var re = oddRe * cos - oddIm * sin;
            var im = oddRe * sin + oddIm * cos;
            (evenRe - re).CopyTo(oddReal[k..]);
            (evenIm - im).CopyTo(oddImaginary[k..]);
            (evenRe + re).CopyTo(evenReal[k..]);
            (evenIm + im).CopyTo(evenImaginary[k..]);
        }

        for (; k < cosines.Length; k++)
        {
            var re = oddReal[k] * cosines[k] - oddImaginary[k] * sines[k];
            var im = oddReal[k] * sines[k] + oddImaginary[k] * cosines[k];
            (oddReal[k], oddImaginary[k]) = (evenReal[k] - re, evenImaginary[k] - im);
            (evenReal[k], evenImaginary[k]) = (evenReal[k] + re, evenImaginary[k] + im);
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
