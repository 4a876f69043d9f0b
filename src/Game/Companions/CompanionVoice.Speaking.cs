namespace Quellor;

// How the player of this peer hears and reads what a companion says.
public sealed partial class CompanionVoice
{
    /// <summary>Metres from which he is only heard over the radio.</summary>
    private const float RadioBeyond = 35f;

    private const float VoiceVolume = 0.9f, ClickVolume = 0.35f, FarVolume = 0.8f;

    private const string NameColour = "40E6D9";

    /// <summary>Seconds after which a line is worth nothing any more.</summary>
    private const float Stale = 2.5f, UrgentStale = 5f, CueStale = 3.5f;

    private const int Urgent = 200, Cue = 75;

    /// <summary>Who stands near is heard from his place, but never only from one side.</summary>
    private const float NearBlend = 0.7f;

    private static readonly Curve Fading = Curve.Linear((0f, 1f), (0.15f, 1f), (0.6f, 0.6f), (1f, 0.35f));

    /// <summary>What Wren says when something new turns up, on each peer by itself.</summary>
    private static readonly (string Key, string Words) SupportCall = ("Voice/partner__supportcalled", "Send in the cavalry!");

    private static readonly (string Key, string Words) SpecialCall = ("Voice/partner__specialspotted", "Enemy target spotted, permission to fire.");

    private static readonly string[] Compass =
        ["to the north", "to the north-east", "to the east", "to the south-east", "to the south", "to the south-west", "to the west", "to the north-west"];

    private static readonly Dictionary<string, float> CuesSaid = [];

    private SoundSource? _mouth;
    private bool _closesRadio;

    /// <summary>The cues and their words, for whoever records them.</summary>
    public static (string Key, string Words)[] Cues => [SupportCall, SpecialCall];

    /// <summary>Whoever says the cues is alive.</summary>
    public static bool SaysCues => NearestWren() is not null;

    public static void SupportCalled() => SayCue(SupportCall);

    public static void SpecialSpotted() => SayCue(SpecialCall);

    /// <summary>Where something is, as seen by whoever stands there.</summary>
    public static string WayTo(Vector3 place, Transform eyes)
    {
        var way = eyes.InverseTransformDirection(place - eyes.Position);
        if (way.Flat().Length() < 2f) return "right on us";
        var angle = MathF.Atan2(way.X, way.Z) * Maths.RadiansToDegrees;
        var side = MathF.Abs(angle) < 35f ? "ahead" : MathF.Abs(angle) > 135f ? "behind you" : angle > 0f ? "on your right" : "on your left";
        return way.Y > 2.5f ? side + ", up high" : side;
    }

    /// <summary>The same for who has no body yet: as a map shows it, from its middle.</summary>
    private static string WayOnMap(Vector3 place)
    {
        var way = place - PlayArea.Centre;
        return Compass[Maths.RoundToInt(MathF.Atan2(way.X, way.Z) / MathF.Tau * Compass.Length + Compass.Length) % Compass.Length];
    }

    protected override void OnUpdate()
    {
        if (!_closesRadio || _mouth.Live() is not { Playing: false }) return;
        _closesRadio = false;
        AudioPlayer.Play2D(SoundBank.Named("Radio/squelch__close"), ClickVolume * 0.7f);
    }

    private void Show(Line line, int variant, Vector3 about)
    {
        var texts = Texts(_owner.kind, line);
        if (texts.Length == 0) return;
        var down = line is Line.SelfDowned or Line.DownedHelp;
        if (down && GameSession.I.Live() is { IsGameOver: true }) return;
        var text = texts[Math.Min(variant, texts.Length - 1)];
        var urgent = down || line == Line.ReviveComing;
        var priority = Table.GetValueOrDefault(line).Priority;
        Speak(KeyOf(_owner.kind, line), variant, Words, urgent ? Urgent : 25 + 20 * priority, urgent ? UrgentStale : Stale, readAnyway: priority >= 2, down);

        // While he waits for his turn, the player may turn round. Whoever is dead sees it beside the one whom he follows.
        string Words() => text.Replace(Way, (CinematicDirector.Followed?.Transform ?? PlayerCombat.Local.Live()?.Transform) is { } eyes ? WayTo(about, eyes) : WayOnMap(about), StringComparison.Ordinal);
    }

    /// <summary>Waits for his turn on the channel.</summary>
    /// <param name="words">Asked for when they are shown.</param>
    /// <param name="readAnyway">Its words are shown even when the turn came too late.</param>
    /// <param name="down">He lies on the ground and says so. All else he keeps to himself when he falls before his turn.</param>
    private void Speak(string key, int variant, Func<string> words, int priority, float stale, bool readAnyway = false, bool down = false)
    {
        if (SoundBank.NamedAt(key, variant) is not { } clip)
        {
            OnlyShow(words);
            return;
        }

        if (!RadioVoice.Talk(priority, clip.Length + 0.05f, stale, Start, readAnyway ? () => OnlyShow(words) : null, IsOutdated)) Start();

        void Start()
        {
            if (this.Exists()) Deliver(clip, VoiceVolume * SoundBank.Trim(key), words());
        }

        // Whoever lay there as the squad got out is seen to sit beside the others.
        bool IsOutdated() => WaveDirector.I.Live() is { Extracted: true } || (this.Exists() && (down ? _owner.Health.IsDead : !_owner.Health.IsAlive));
    }

    private void Deliver(SoundClip clip, float volume, string text)
    {
        var mouth = _mouth.Live() ?? MakeMouth();
        var far = AudioPlayer.ListenerDistance(mouth.Transform.Position) > RadioBeyond;
        (mouth.Clip, mouth.Volume) = (clip, volume * GameSettings.RadioVolume * (far ? FarVolume : 1f));
        (mouth.SpatialBlend, mouth.HighPass, mouth.Distortion) = far ? (0f, 480f, 0.28f) : (NearBlend, 0f, 0f);
        if (far) AudioPlayer.Play2D(SoundBank.Named("Radio/squelch__open"), ClickVolume * 0.8f);
        mouth.Play(far ? 0.08f : 0f);
        _closesRadio = far;
        Subtitles.Show(_owner.Combatant.callsign, NameColour, text, clip.Length + 0.8f);
    }

    /// <summary>A click of the radio tells that there is something to read.</summary>
    private void OnlyShow(Func<string> words)
    {
        // With the end of a run, whoever still waits for his turn loses it.
        if (!this.Exists() || !GameSettings.Subtitles || GameSession.I.Live() is { IsGameOver: true }) return;
        Subtitles.Show(_owner.Combatant.callsign, NameColour, words(), 0f);
        AudioPlayer.Play2D(SoundBank.Named("Radio/chirp__short"), ClickVolume, Dice.Effects.Range(0.97f, 1.04f));
    }

    private SoundSource MakeMouth()
    {
        var mouth = new SceneObject("Voice", Transform).Add<SoundSource>();
        mouth.Transform.LocalPosition = new Vector3(0f, 1.6f, 0f);
        (mouth.Priority, mouth.IsSpeech, mouth.Spread, mouth.MinDistance, mouth.MaxDistance) = (8, true, 40f, 2f, 45f);
        (mouth.RollOff, mouth.RollOffCurve) = (RollOff.Curve, Fading);
        return _mouth = mouth;
    }

    private static void SayCue((string Key, string Words) cue)
    {
        if (NearestWren() is not { } wren || Clock.UnscaledTime - CuesSaid.GetValueOrDefault(cue.Key, -99f) < LineRepeat) return;
        CuesSaid[cue.Key] = Clock.UnscaledTime;
        wren.Speak(cue.Key, 0, () => cue.Words, Cue, CueStale);
    }

    private static CompanionVoice? NearestWren()
    {
        var (best, nearest) = ((CompanionVoice?)null, float.MaxValue);
        foreach (var voice in All)
        {
            if (!voice.IsWren || !voice._owner.Health.IsAlive) continue;
            var distance = AudioPlayer.ListenerDistance(voice.Transform.Position);
            if (distance < nearest) (best, nearest) = (voice, distance);
        }

        return best;
    }
}
