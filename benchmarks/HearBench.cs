using System.ComponentModel;
using System.Globalization;
using Quellor.Content;
using Quellor.Desktop;

namespace Quellor.Benchmarks;

/// <summary>
/// What somebody hears, written into <c>artifacts/hear</c>: all of it, its speech alone, and a list of what began, what was cut off and what was said.
/// <c>./bench hear fight Dustline 25 60</c> stands in a wave for as many seconds; <c>hear break Nightweir 60</c> between two waves, <c>hear menu 60</c> in
/// the menu. In a fight, nothing that warns may break off, and a listener who knows nothing of the game has to understand half of what he understands without it.
/// </summary>
public sealed class HearBench : Bench
{
    private const string Folder = "artifacts/hear";

    private const float Frame = 1f / 60f;

    /// <summary>A sound that loses less than this, in seconds, has rung out; a blast within as many metres is near.</summary>
    private const float RungOut = 0.1f, Near = 15f;

    /// <summary>Hertz between which words are told apart.</summary>
    private const float Lowest = 300f, Highest = 3_400f;

    /// <summary>Parts of the names of sounds that warn of something.</summary>
    private static readonly string[] Warnings = ["warn", "klaxon", "alert__", "stinger__", "mortar__whistle", "frag__beep"];

    private static readonly Dictionary<string, SpokenLine> Lines = SpokenLines.All.Where(static line => line.Who != Speaker.Hostile).ToDictionary(static line => $"{line.Key}__{line.Take:00}");

    private readonly List<Said> _said = [];

    /// <summary>Somebody began to say this, as many seconds after the start.</summary>
    private readonly record struct Said(SpokenLine Line, float At, float Seconds);

    /// <summary>How far a sound had come when it was last looked at.</summary>
    private readonly record struct Sounding(SoundClip Clip, float At, float Pitch, float Distance)
    {
        /// <summary>In seconds.</summary>
        public float Left => (Clip.Length - At) / Pitch;

        public bool Warns => Array.Exists(Warnings, Clip.Name.Contains);

        public bool IsNearBlast => Distance < Near && Clip.Name.StartsWith("Explosions/", StringComparison.Ordinal);
    }

    public override string Name => "hear";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        switch ((Only ?? "fight Dustline 25 60").Split(' '))
        {
            case ["fight", var map, var wave, var seconds]:
                MatchBench.StartFight(map, int.Parse(wave, CultureInfo.InvariantCulture), Frame, until: 0f);
                Record(report, Seconds(seconds));
                break;
            case ["break", var map, var seconds]:
                GameSession.SquadInstead = [];
                Loop.Start(map);
                Loop.StepFor(1f, Frame);
                WaveDirector.I!.ServerSetBreak(Seconds(seconds) + 20f);
                Record(report, Seconds(seconds));
                break;
            case ["menu", var seconds]:
                Loop.Start("MainMenu");
                Record(report, Seconds(seconds));
                break;
        }

        static float Seconds(string typed) => float.Parse(typed, CultureInfo.InvariantCulture);
    }

    private void Record(Report report, float seconds)
    {
        Directory.CreateDirectory(Folder);
        var name = Path.Combine(Folder, (Only ?? "fight").Replace(' ', '-'));
        using var all = Mixer.Record();
        using var speech = Mixer.Record(static clip => Lines.ContainsKey(clip.Name));
        using var rest = Mixer.Record(static clip => !Lines.ContainsKey(clip.Name));
        using (var list = new StreamWriter($"{name}.txt")) Listen(report, seconds, list);
        all.Save($"{name}.wav");
        speech.Save($"{name}-speech.wav");
        rest.Save($"{name}-rest.wav");
        Console.WriteLine($"To listen to: {name}.wav, {name}-speech.wav; {name}.txt has what is in them.");
        if (_said.Count > 0) Judge(report, Mono(all), Mono(speech), Mono(rest));
    }

    private void Listen(Report report, float seconds, StreamWriter list)
    {
        var playing = new Dictionary<SoundSource, Sounding>();
        var (warnings, blasts, others, most) = (0, 0, 0, 0);
        for (var time = 0f; time < seconds; time += Frame)
        {
            Loop.Step(Frame);
            most = Math.Max(most, Mixer.Playing);
            foreach (var source in Scenes.FindAll<SoundSource>())
            {
                var was = playing.GetValueOrDefault(source);
                if (!source.Playing || source.Clip is not { } clip)
                {
                    playing.Remove(source);
                    continue;
                }

                var now = new Sounding(clip, source.Time, Math.Max(0.01f, source.Pitch), source.SpatialBlend > 0f ? AudioPlayer.ListenerDistance(source.Transform.Position) : 0f);
                playing[source] = now;
                var goesOn = was.Clip == clip && was.At <= now.At;
                // Whoever speaks draws breath first.
                if (now.At > 0f && (!goesOn || was.At == 0f) && Lines.TryGetValue(clip.Name, out var line)) _said.Add(new Said(line, time, clip.Length / now.Pitch));
                if (goesOn || source.Loop) continue;
                Note($"{clip.Name} begins, {now.Distance:0} m away");
                if (was.Clip is null || was.Left < RungOut) continue;
                if (was.Warns) warnings++;
                else if (was.IsNearBlast) blasts++;
                else others++;
                Note($"{was.Clip.Name}, {was.Distance:0} m away, loses {was.Left:0.00} of {was.Clip.Length:0.00} s to {clip.Name}");
            }

            void Note(FormattableString what) => list.WriteLine(FormattableString.Invariant($"{time,7:0.00}  ") + FormattableString.Invariant(what));
        }

        report.Row("most sounds at once", most, "");
        report.AtMost("warnings cut off", warnings, "", 0);
        report.AtMost("near blasts cut off", blasts, "", 0);
        report.Row("others cut off", others, "");
    }

    private void Judge(Report report, float[] all, float[] speech, float[] rest)
    {
        var alone = all.Where((_, i) => !_said.Exists(said => i >= From(said) && i < Until(said))).ToArray();
        report.Row("while nobody speaks", Decibels(alone), "dB");
        foreach (var who in _said.GroupBy(static said => said.Line.Who))
        {
            var above = who.Select(said => Decibels(Words(Part(speech, said))) - Decibels(Words(Part(rest, said)))).Order().ToArray();
            report.Row($"{who.Key.Name} above the rest, in {above.Length} lines", above[above.Length / 2], "dB");
        }

        try
        {
            var (most, within) = (0, 0);
            foreach (var said in _said)
            {
                var (best, _, _) = VoiceListener.Understand(Part(speech, said), Mixer.Rate, said.Line.Words);
                var (heard, _, text) = VoiceListener.Understand(AsLoudAs(Part(speech, said), Part(all, said)), Mixer.Rate, said.Line.Words);
                (most, within) = (most + best, within + Math.Min(best, heard));
                if (heard < best) Console.WriteLine($"  {said.At,5:0.0}  {said.Line.Who.Name}: {said.Line.Words,-44} {text}");
            }

            report.Row("words understood when speech is played alone", most, "");
            report.AtLeast("words understood in the thick of it", within, "", most / 2d);
        }
        catch (Win32Exception)
        {
            Console.WriteLine("Nobody listened to what was said: pocketsphinx isn't installed.");
        }
    }

    private static float[] Mono(SoundRecording recording) => [.. recording.Side(0).Zip(recording.Side(1), static (left, right) => (left + right) / 2f)];

    private static int From(Said said) => (int)(said.At * Mixer.Rate);

    private static int Until(Said said) => From(said) + (int)(said.Seconds * Mixer.Rate);

    private static float[] Part(float[] samples, Said said) => samples[Math.Min(samples.Length, From(said))..Math.Min(samples.Length, Until(said))];

    /// <summary>An ear gets used to how loud something is, the recogniser doesn't.</summary>
    private static float[] AsLoudAs(float[] other, float[] samples)
    {
        var gain = (float)Math.Pow(10d, (Decibels(other) - Decibels(samples)) / 20d);
        return [.. samples.Select(sample => sample * gain)];
    }

    private static float[] Words(float[] samples)
    {
        new Filter().HighPass(samples, Lowest, Mixer.Rate);
        new Filter().LowPass(samples, Highest, Mixer.Rate);
        return samples;
    }

    private static double Decibels(float[] samples) => 10d * Math.Log10(samples.Sum(static sample => (double)sample * sample) / Math.Max(1, samples.Length) + 1e-12);
}
