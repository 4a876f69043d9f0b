/*
 * Sends recorded speech through VoiceSender, a simulated link and VoiceStream, and judges what the
 * mixer plays. Run joins a few lines into one signal, and for each kind of link Through delivers
 * the packets with delay, jitter and loss while recording the output. Compare then finds the shift
 * at which the loudness of both signals agrees best, which gives both delay and likeness. Rate and
 * processor cost are reported for the link without loss.
 */
using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// A recorded line, spoken into one end of a line and heard at the other: how late, how much of it arrives, and what it costs. With <c>wave</c> it also
/// writes down what was heard, for somebody to judge.
/// </summary>
public sealed class VoiceBench : Bench
{
    private const float Frame = 0.02f;
    /// <summary>
    /// Five milliseconds of samples. Compare turns its shifts into milliseconds by multiplying by
    /// 5, so both must change together.
    /// </summary>
    private const int Step = Mixer.Rate / 200;

    public override string Name => "voice";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        var said = Line();
        if (Only == "wave") WaveFile.Write("artifacts/voice-said.wav", said, 1, Mixer.Rate);
        foreach (var (name, link, jitter, loss) in new[] { ("a quiet line", 40, 0, 0.0), ("5 % lost", 40, 0, 0.05), ("5 % lost, 40 ms of jitter", 60, 40, 0.05), ("15 % lost, 80 ms of jitter", 100, 80, 0.15) })
        {
            var (heard, bytes, seconds) = Through(said, link, jitter, loss);
            var (late, alike) = Compare(said, heard);
            report.Row($"{name}: delay of the link", link, "ms");
            // The voice may take 100 ms more than the link at its worst: with 60 ms and 40 ms of
            // jitter the limit is 200 ms.
            report.AtMost($"{name}: delay of the voice, with the link", late, "ms", link + jitter + 100);
            report.AtLeast($"{name}: likeness of loudness", alike, "", loss > 0.1 ? 0.8 : 0.9);
            if (Only == "wave") WaveFile.Write($"artifacts/voice-{(int)(100 * loss)}-{jitter}.wav", heard, 1, Mixer.Rate);
            if (loss > 0) continue;
            // Bytes times 8 are bits, divided by 1000 and by the seconds spoken. Through counts a
            // packet before it may be lost, so this is what was sent, not what arrived.
            report.AtMost("sound sent", bytes * 8 / 1000f / (said.Length / (float)Mixer.Rate), "kbit/s", 32);
            report.Row("speaking and hearing", 100 * seconds / (said.Length / (double)Mixer.Rate), "% of a core");
        }
    }

    private static (float[] Heard, int Bytes, double Seconds) Through(float[] said, int link, int jitter, double loss)
    {
        var (dice, sender, bytes, number) = (new Random(3), new VoiceSender(), 0, (ushort)0);
        var onTheWay = new List<(double Due, ushort Number, byte[] Packet)>();
        using var voice = new VoiceStream();
        using var heard = Mixer.Record();
        var watch = new Stopwatch();
        // Thirty rounds of silence follow the speech, 0.6 s at 20 ms each, so that delayed packets
        // still arrive and are heard.
        for (var at = 0; at < said.Length / VoiceSender.Frame + 30; at++)
        {
            var frame = new float[VoiceSender.Frame];
            // Only whole frames are copied. A rest at the end that is too short for one stays
            // silent.
            if ((at + 1) * frame.Length <= said.Length) said.AsSpan(at * frame.Length, frame.Length).CopyTo(frame);
            // The watch covers encoding, delivery and the loop's step, but not the preparation of
            // the frame.
            watch.Start();
            sender.Take(frame, played: 0f, packet =>
            {
                bytes += packet.Length;
                // With a link of 60 ms and 40 ms of jitter a packet is due after 60 to 100 ms, so
                // a later one can overtake an earlier one. The bytes are copied because they must
                // last until then.
                if (dice.NextDouble() >= loss) onTheWay.Add((Clock.RealTime + (link + dice.Next(jitter + 1)) / 1000.0, number, packet.ToArray()));
                // Lost packets use up a number as well, so the receiver can tell a gap from a
                // pause.
                number++;
            });
            // The copy made by ToArray allows packets to be removed from the list while the loop
            // runs.
            foreach (var one in onTheWay.Where(static one => one.Due <= Clock.RealTime).ToArray())
            {
                voice.Put(one.Number, one.Packet);
                onTheWay.Remove(one);
            }

            Loop.Step(Frame);
            watch.Stop();
        }

        return (heard.Side(0), bytes, watch.Elapsed.TotalSeconds);
    }

    /// <summary>The delay at which both are loud and quiet together, and how well they are.</summary>
    private static (int Milliseconds, double Alike) Compare(float[] said, float[] heard)
    {
        var (one, other) = (Loudness(said), Loudness(heard));
        // Tries shifts of 0 to 495 ms in steps of 5; a best match at 36 means 180 ms. Among equals
        // MaxBy keeps the first, the shortest delay.
        return Enumerable.Range(0, 100).Select(delay =>
        {
            double both = 0, first = 0, second = 0;
            for (var i = 0; i < one.Length && i + delay < other.Length; i++) (both, first, second) = (both + one[i] * other[i + delay], first + one[i] * one[i], second + other[i + delay] * other[i + delay]);
            // Dividing by both strengths makes the result independent of volume: values twice as
            // large throughout still give 1. The tiny addend keeps silence from dividing by zero
            // and gives 0.
            return (delay * 5, both / Math.Sqrt(first * second + 1e-12));
        }).MaxBy(static pair => pair.Item2);

        static float[] Loudness(float[] samples) => [.. samples.Chunk(Step).Select(static part => VoiceSender.LoudnessOf(part))];
    }

    private static float[] Line()
    {
        var samples = new List<float>();
        foreach (var line in SpokenLines.All.Take(8)) samples.AddRange(OpusFile.Open(line.File, File.ReadAllBytes(RecordedLines.PathOf(line))).Samples);
        return [.. samples];
    }
}
