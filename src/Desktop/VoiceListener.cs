using System.Diagnostics;
using System.Text.RegularExpressions;
using Quellor.Content;

namespace Quellor.Desktop;

/// <summary>Plays the recorded lines to a speech recogniser that knows nothing of the game, and counts the words it understands.</summary>
internal static partial class VoiceListener
{
    private const int Rate = 16_000;

    public static void Judge(string folder, bool radio)
    {
        var (words, understood) = (0, 0);
        foreach (var speaker in SpokenLines.All.GroupBy(line => line.Who))
        {
            var (said, heard) = (0, 0);
            foreach (var (line, result) in speaker.AsParallel().AsOrdered().WithDegreeOfParallelism(4).Select(line => (line, Understand(File.ReadAllBytes(Path.Combine(folder, line.File)), line.Words, radio))))
            {
                (said, heard) = (said + result.Said, heard + result.Heard);
                if (result.Heard < result.Said) Console.WriteLine($"  {line.Words,-44} {result.Text}");
            }

            Console.WriteLine($"{speaker.Key.Name}: {heard} of {said} words, {100 * heard / said} %");
            (words, understood) = (words + said, understood + heard);
        }

        Console.WriteLine($"All: {understood} of {words} words, {100 * understood / words} %");
    }

    /// <inheritdoc cref="Understand(float[], int, string)"/>
    public static (int Heard, int Said, string Text) Understand(byte[] recording, string words, bool radio)
    {
        var clip = OpusFile.Open("Recording", recording);
        var samples = clip.Samples.ToArray();
        if (radio) SendByRadio(samples, clip.Rate);
        return Understand(samples, clip.Rate, words);
    }

    /// <returns>How many words were understood of how many, and what they sounded like.</returns>
    public static (int Heard, int Said, string Text) Understand(float[] samples, int rate, string words)
    {
        var text = Listen(samples, rate);
        var (left, said) = (Words(text), Words(words));
        return (said.Count(left.Remove), said.Count, text);
    }

    /// <summary>What is left of a voice from afar.</summary>
    public static void SendByRadio(float[] samples, int rate)
    {
        new Filter().HighPass(samples, 480f, rate);
        new Filter().LowPass(samples, 3_000f, rate);
    }

    private static string Listen(float[] samples, int rate)
    {
        var wave = Path.GetTempFileName();
        try
        {
            WaveFile.Write(wave, Slower(samples, (float)rate / Rate), 1, Rate);
            using var program = Process.Start(new ProcessStartInfo("pocketsphinx_continuous", ["-infile", wave, "-logfn", "/dev/null"]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
            return program.StandardOutput.ReadToEnd().Replace('\n', ' ').Trim();
        }
        finally
        {
            File.Delete(wave);
        }
    }

    /// <summary>At the listener's rate, with a moment of silence at both ends.</summary>
    private static float[] Slower(float[] samples, float step)
    {
        new Filter().LowPass(samples, 7_500f, (int)(Rate * step));
        var result = new float[(int)(samples.Length / step) + Rate * 2 / 3];
        for (var i = 0; i * step + 1f < samples.Length; i++)
        {
            var at = (int)(i * step);
            result[i + Rate / 3] = samples[at] + (samples[at + 1] - samples[at]) * (i * step - at);
        }

        return result;
    }

    /// <summary>He may write "they are" for "they're".</summary>
    private static List<string> Words(string text)
    {
        text = text.ToLowerInvariant();
        foreach (var (brief, whole) in (ReadOnlySpan<(string, string)>)[("'re", " are"), ("'ll", " will"), ("'ve", " have"), ("'m", " am"), ("n't", " not")]) text = text.Replace(brief, whole, StringComparison.Ordinal);
        return [.. Word().Matches(text).Select(word => word.Value)];
    }

    [GeneratedRegex("[a-z']+")]
    private static partial Regex Word();
}
