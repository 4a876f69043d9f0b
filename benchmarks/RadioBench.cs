using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>The first waves as they are heard by somebody with a full squad: who speaks when, what the music does meanwhile, and how loud all of it gets.</summary>
public sealed class RadioBench : Bench
{
    private const string Saved = "artifacts/radio/wave.wav";

    public override string Name => "radio";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        using var recording = Mixer.Record();
        Listener heard = null!;
        Trial.Play<CarefulPlayer>("Zirodidez", seed: 5, lastWave: 5, longest: 900f, prepare: hand =>
        {
            GameSettings.SetSubtitles(true);
            heard = hand.Object.Add<Listener>();
        }, squad: [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman]);
        var peak = 0f;
        foreach (var sample in recording.Samples) peak = Math.Max(peak, Math.Abs(sample));
        report.AtLeast("lines that were spoken", heard.Lines, "lines", 5);
        report.AtMost("voices at the same time", heard.MostVoices, "voices", 1);
        report.AtMost("enemies who shout at the same time", heard.MostShouts, "voices", 1);
        report.AtMost("music under a voice", heard.UnderVoice / heard.Alone, "of its loudness", 0.5);
        report.AtMost("loudest moment", 20 * Math.Log10(peak), "dB", -1);
        Directory.CreateDirectory(Path.GetDirectoryName(Saved)!);
        recording.Save(Saved);
        Console.WriteLine($"{recording.Length:0} seconds to listen to: {Saved}");
    }

    /// <summary>Looks each frame at who speaks, and at the music. What enemies shout comes from where they stand, and waits for no radio.</summary>
    [Order(late: 2_000)]
    private sealed class Listener : Component
    {
        /// <summary>Music needs a moment to step back and to return.</summary>
        private const float Settles = 1f;

        private static readonly Dictionary<string, Speaker> Speakers = SpokenLines.All.ToDictionary(static line => $"{line.Key}__{line.Take:00}", static line => line.Who);

        private readonly List<SoundSource> _speaking = [];
        private SoundClip? _last;
        private float _since;
        private (double Sum, int Count) _under, _alone;

        public int Lines { get; private set; }
        public int MostVoices { get; private set; }
        public int MostShouts { get; private set; }
        public double UnderVoice => _under.Sum / Math.Max(1, _under.Count);
        public double Alone => _alone.Sum / Math.Max(1, _alone.Count);

        protected override void OnLateUpdate()
        {
            _speaking.Clear();
            var (music, shouts) = (0f, 0);
            foreach (var source in Scenes.FindAll<SoundSource>())
            {
                if (!source.Playing || source.Clip is not { } clip) continue;
                if (Speakers.TryGetValue(clip.Name, out var who))
                {
                    if (who == Speaker.Hostile) shouts++;
                    else _speaking.Add(source);
                }

                if (clip.Name.StartsWith("Music/", StringComparison.Ordinal)) music += source.Volume;
            }

            MostVoices = Math.Max(MostVoices, _speaking.Count);
            MostShouts = Math.Max(MostShouts, shouts);
            var now = _speaking.Count > 0 ? _speaking[0].Clip : null;
            if (now is not null && now != _last) Lines++;
            _since = now is null == _last is null ? _since + Clock.UnscaledDelta : 0f;
            _last = now;
            if (_since < Settles || WaveDirector.I.Live() is not { Phase: WavePhase.Active }) return;
            if (now is null) _alone = (_alone.Sum + music, _alone.Count + 1);
            else _under = (_under.Sum + music, _under.Count + 1);
        }
    }
}
