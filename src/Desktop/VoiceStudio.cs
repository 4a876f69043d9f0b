using System.Diagnostics;
using Concentus;
using Quellor.Content;

namespace Quellor.Desktop;

/// <summary>
/// Records everything that is said in the game: a speech program reads each line in the voice and temper of its speaker. The game ships the
/// recordings, so only who changes a line or a voice needs this. Equal lines give equal files.
/// </summary>
internal static class VoiceStudio
{
    private const string Folder = "src/Content/Voices/Recorded";

    private const int Rate = 24_000, Bitrate = 20_000;

    /// <summary>Everybody speaks as loud as the next: mean and greatest height of a sample.</summary>
    private const float Loudness = 0.13f, Peak = 0.9f;

    /// <summary>Below this share of the peak it is silence, of which this many seconds stay in front, and three times as many behind.</summary>
    private const float Silent = 0.02f, Margin = 0.02f;

    /// <summary>Pace and pitch of one take after the other. Of a line that isn't understood at once, the clearest take is kept.</summary>
    private static readonly (float Pace, float Pitch)[] Takes = [(1f, 1f), (1.08f, 1f), (1.15f, 0.97f), (0.95f, 1.02f), (1.04f, 1.05f), (1.22f, 1f), (1.12f, 1.04f), (0.9f, 0.98f), (1.3f, 1.02f), (1.4f, 1f), (1.2f, 0.92f), (1.18f, 1.1f)];

    /// <param name="arguments">Nothing records all lines, names only those of these speakers; "tell" says how well they are told apart, "tell --radio" from afar; "sample" writes ten lines of each speaker one after the other; "hear" plays them to a listener and says how many words of each speaker he understands, "hear --radio" from afar.</param>
    public static int Run(string[] arguments)
    {
        if (arguments.FirstOrDefault() == "hear")
        {
            VoiceListener.Judge(Folder, radio: arguments.Contains("--radio"));
            return 0;
        }

        if (arguments.FirstOrDefault() == "sample")
        {
            Sample();
            return 0;
        }

        if (arguments.FirstOrDefault() == "tell")
        {
            VoiceTimbre.Judge(Folder, radio: arguments.Contains("--radio"));
            return 0;
        }

        // The folders of those who are named go. Any other word would name a folder, too.
        string[] speakers = [.. SpokenLines.All.Select(line => line.Who.Name).Distinct()];
        if (arguments.FirstOrDefault(name => !speakers.Contains(name)) is { } stranger)
        {
            Console.Error.WriteLine($"Nobody who speaks is called \"{stranger}\". There are: {string.Join(", ", speakers)}.");
            return 2;
        }

        // The old ones stay until all new ones are there.
        var wanted = SpokenLines.All.Where(line => arguments.Length == 0 || arguments.Contains(line.Who.Name)).ToArray();
        var files = wanted.AsParallel().WithDegreeOfParallelism(4).Select(line => (line.File, Data: Record(line))).ToArray();
        // Beside the folders of the speakers lies the licence of their voices, which nobody records anew.
        foreach (var old in arguments.Length == 0 ? Directory.GetDirectories(Folder) : arguments.Select(name => Path.Combine(Folder, name)))
            if (Directory.Exists(old)) Directory.Delete(old, recursive: true);
        foreach (var (name, data) in files)
        {
            var path = Path.Combine(Folder, name);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, data);
        }

        Console.WriteLine($"{files.Length} lines, {files.Sum(file => file.Data.Length) / 1024} kB");
        return 0;
    }

    private static void Sample()
    {
        Directory.CreateDirectory("artifacts/voices");
        foreach (var speaker in SpokenLines.All.GroupBy(line => line.Who))
        {
            var samples = new List<float>();
            foreach (var line in speaker.Take(10))
            {
                samples.AddRange(OpusFile.Open(line.Key, File.ReadAllBytes(Path.Combine(Folder, line.File))).Samples);
                samples.AddRange(new float[Mixer.Rate / 2]);
            }

            WaveFile.Write($"artifacts/voices/{speaker.Key.Name}.wav", samples.ToArray(), 1, Mixer.Rate);
            Console.WriteLine($"artifacts/voices/{speaker.Key.Name}.wav");
        }
    }

    private static byte[] Record(SpokenLine line)
    {
        var (best, clearest) = (Array.Empty<byte>(), -1);
        foreach (var (pace, pitch) in Takes)
        {
            var take = OpusFile.Pack(Say(line.Who with { Pace = line.Who.Pace * pace, Pitch = line.Who.Pitch * pitch }, line.Words), Rate, Bitrate, line.Words);
            var (heard, said, _) = VoiceListener.Understand(take, line.Words, radio: false);
            // From afar it counts as well, but whoever isn't understood nearby needn't try.
            if (heard >= clearest / 2) heard += VoiceListener.Understand(take, line.Words, radio: true).Heard;
            if (heard > clearest) (best, clearest) = (take, heard);
            if (heard == 2 * said) break;
        }

        return best;
    }

    private static float[] Say(Speaker who, string words)
    {
        var strain = words.Contains('!') ? who.Temper : 0f;
        // Played faster, a voice is that of a smaller person: it is asked to speak as much slower and lower.
        var pitch = who.Pitch * (1f + 0.16f * strain) / who.Size;
        var melody = who.Melody * (1f + 0.5f * strain) / who.Size;
        var pace = who.Pace * (1f - 0.06f * strain) * who.Size;
        var samples = Resize(Read(who.Voice, pace, pitch, melody, words), who.Size);
        new Filter().HighPass(samples, 90f, Rate);
        Colour(samples, 200f, who.Chest);
        Colour(samples, 1_100f, who.Nose);
        Colour(samples, 4_500f, who.Air);
        Sharpen(samples, strain);
        return Level(Trim(samples));
    }

    /// <summary>A pause that isn't written keeps two words apart.</summary>
    private static string Spoken(string words) => words == "Contact front!" ? "Contact, front!" : words;

    private static float[] Read(string voice, float pace, float pitch, float melody, string words)
    {
        var file = Path.GetTempFileName();
        try
        {
            using var program = Process.Start("flite", ["-voice", voice, "--setf", $"duration_stretch={pace:0.###}", "--setf", $"int_f0_target_mean={pitch:0.#}", "--setf", $"int_f0_target_stddev={melody:0.#}", "-t", Spoken(words), "-o", file]);
            program.WaitForExit();
            if (program.ExitCode != 0) throw new InvalidOperationException($"\"{words}\" could not be spoken.");
            return WaveFile.Read(file, out _);
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>Plays it as much faster as the speaker is smaller.</summary>
    private static float[] Resize(float[] samples, float size)
    {
        using var resampler = ResamplerFactory.CreateResampler(1, (int)(16_000 * size), Rate, 10);
        var (taken, given) = (samples.Length, samples.Length * 2);
        var result = new float[given];
        resampler.Process(0, samples, ref taken, result, ref given);
        return result[..given];
    }

    /// <summary>Lifts or lowers what lies within about an octave around a frequency.</summary>
    private static void Colour(float[] samples, float frequency, float decibels)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * frequency / Rate);
        var (gain, width) = (MathF.Pow(10f, decibels / 40f), sin / 1.6f);
        var all = 1f + width / gain;
        var (now, twice, back) = ((1f + width * gain) / all, -2f * cos / all, (1f - width * gain) / all);
        var last = (1f - width / gain) / all;
        var (in1, in2, out1, out2) = (0f, 0f, 0f, 0f);
        for (var i = 0; i < samples.Length; i++)
        {
            var made = now * samples[i] + twice * in1 + back * in2 - twice * out1 - last * out2;
            (in2, in1, out2, out1) = (in1, samples[i], out1, made);
            samples[i] = made;
        }
    }

    /// <summary>Who shouts has more edge than depth. Roughness is left out: it costs a third of the words.</summary>
    private static void Sharpen(float[] samples, float strain)
    {
        var body = (float[])samples.Clone();
        new Filter().LowPass(body, 1_400f, Rate);
        for (var i = 0; i < samples.Length; i++) samples[i] += 0.5f * strain * (samples[i] - body[i]);
    }

    private static float[] Trim(float[] samples)
    {
        Synth.Normalize(samples, 1f);
        var (first, last) = (Array.FindIndex(samples, Heard), Array.FindLastIndex(samples, Heard));
        var margin = (int)(Margin * Rate);
        return samples[Math.Max(0, first - margin)..Math.Min(samples.Length, last + 3 * margin)];
        static bool Heard(float sample) => Math.Abs(sample) > Silent;
    }

    private static float[] Level(float[] samples)
    {
        var mean = MathF.Sqrt(samples.Average(sample => sample * sample));
        for (var i = 0; i < samples.Length; i++) samples[i] = Peak * MathF.Tanh(samples[i] * Loudness / mean / Peak);
        return samples;
    }
}
