/*
 * Draws sheets of spectra for all sounds, grouped by the folder at the start of their keys. Play
 * joins the catalogue with the clips found among the assets, splits each folder into pages of 36,
 * and has Draw fill each page's canvas, which is destroyed after the yield. Draw shows only the
 * first clip of a set, with a picture and pitch from Spectrum and a crest from Crest.
 */
namespace Quellor.Content;

/// <summary>
/// Recordings to look at, each from its beginning to its end: pitch up to 16 kHz, bright is loud. Below stand length, crest (peak over mean
/// loudness, in decibels: high is punchy), and the pitch around which a sound lies. <c>./shots sounds</c> draws all folders.
/// </summary>
public sealed class SoundSheet : Shot
{
    private const int Columns = 6;
    private const int TileWidth = 300;
    private const int TileHeight = 118;
    private const int Window = 1_024;

    public override string Name => "sounds";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new SceneObject("Camera") { Tag = "Main" }.Add<Camera>(camera => (camera.DrawsSky, camera.Background) = (false, new Color(0.1f, 0.11f, 0.13f)));

    public override IEnumerable<string> Play()
    {
        var music = Assets.NamesOf<SoundClip>().Select(name => new SoundLibrary.ClipSet(name, Assets.Load<SoundClip>(name)!));
        // A key must contain a slash: without one IndexOf gives -1, and the range throws.
        foreach (var folder in SoundCatalogue.Build().sets.Concat(music).GroupBy(set => set.key[..set.key.IndexOf('/')]))
        {
            var page = 0;
            foreach (var sets in folder.Chunk(Columns * 6))
            {
                var canvas = Canvas.Create("Sheet", 0);
                // Tiles run left to right, then down: number 7 is the second of the second row, at
                // x = 342, y = 878.
                for (var i = 0; i < sets.Length; i++) Draw(canvas.Transform, sets[i], new Vector2(30f + i % Columns * (TileWidth + 12f), 1050f - i / Columns * (TileHeight + 54f)));
                Run(0.1f);
                // The first page bears the folder's name alone, the second ends in -2, as page has
                // been raised by then.
                yield return page++ == 0 ? folder.Key.ToLowerInvariant() : $"{folder.Key.ToLowerInvariant()}-{page}";
                canvas.Object.DestroyNow();
            }
        }
    }

    private static void Draw(Transform parent, SoundLibrary.ClipSet set, Vector2 at)
    {
        var clip = set.clips[0];
        var image = new SceneObject("Spectrum", parent).Add<UiRawImage>();
        image.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), at, new Vector2(TileWidth, TileHeight));
        image.Texture = Spectrum(clip.Samples, clip.Rate, out var center);
        var text = new SceneObject("Text", parent).Add<UiText>();
        text.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), at - new Vector2(0f, TileHeight), new Vector2(TileWidth, 48f));
        text.FontSize = 15f;
        text.Text = $"{set.key}  x{set.clips.Length}\n{clip.Length:0.00} s   crest {Crest(clip.Samples):0} dB   {center:0} Hz";
    }

    /// <summary>
    /// Peak over root mean square, in decibels: a pure sine gives about 3, a short click far more.
    /// </summary>
    private static float Crest(ReadOnlySpan<float> samples)
    {
        var (peak, sum) = (0f, 0f);
        foreach (var sample in samples)
        {
            peak = Math.Max(peak, Math.Abs(sample));
            sum += sample * sample;
        }

        return 20f * MathF.Log10(peak / MathF.Sqrt(sum / samples.Length));
    }

    private static Texture Spectrum(ReadOnlySpan<float> samples, int rate, out float center)
    {
        var pixels = new uint[TileWidth * TileHeight];
        var (real, imaginary) = (new float[Window], new float[Window]);
        var (sum, weighted) = (0f, 0f);
        for (var x = 0; x < TileWidth; x++)
        {
            // Multiplied as long, since for recordings of some minutes the product exceeds an int.
            var middle = (int)((long)x * samples.Length / TileWidth);
            for (var i = 0; i < Window; i++)
            {
                var index = middle + i - Window / 2;
                // As uint a negative index becomes huge, so one comparison covers both ends, and
                // beyond them there is silence. The cosine fades the window to zero at its edges,
                // or the cut would smear over all pitches.
                real[i] = (uint)index < (uint)samples.Length ? samples[index] * (0.5f - 0.5f * MathF.Cos(MathF.Tau * i / Window)) : 0f;
                imaginary[i] = 0f;
            }

            Fourier.Transform(real, imaginary);
            // Bin 0 is a constant offset and the upper half mirrors the lower, so neither counts.
            // Bin i stands for i * rate / 1024 Hz, weighted by its power for the mean pitch.
            for (var i = 1; i < Window / 2; i++)
            {
                var power = real[i] * real[i] + imaginary[i] * imaginary[i];
                sum += power;
                weighted += power * i * rate / Window;
            }

            for (var y = 0; y < TileHeight; y++)
            {
                // Each octave gets the same height, from 60 Hz to 16 kHz.
                var bin = 60f * MathF.Pow(16_000f / 60f, (float)y / TileHeight) * Window / rate;
                // At 48,000 Hz the lowest line falls on bin 1 and the middle one, about 980 Hz, on
                // bin 20. At low rates the top lines lie beyond half the rate and all repeat the
                // last bin.
                var i = Math.Clamp((int)bin, 0, Window / 2 - 1);
                // The faded window leaves a sine of amplitude 1 with a quarter of the window's
                // length in its bin; the factor brings that back to 1.
                var level = MathF.Sqrt(real[i] * real[i] + imaginary[i] * imaginary[i]) / Window * 4f;
                // Level 1 gives 1, 0.1 gives 0.69, and anything below about 0.0006 is dark. The
                // lower bound keeps the logarithm finite in silence.
                var loud = Maths.Clamp01(1f + MathF.Log10(Math.Max(level, 1e-6f)) / 3.2f);
                pixels[y * TileWidth + x] = Color.Lerp(new Color(0.04f, 0.05f, 0.1f), new Color(1f, 0.85f, 0.4f), loud * loud).ToBytes();
            }
        }

        // Silence has no power to divide by and gets 0 Hz.
        center = sum > 0f ? weighted / sum : 0f;
        return new Texture(TileWidth, TileHeight, pixels) { Wrap = TextureWrap.Clamp, Mipmaps = false };
    }
}
