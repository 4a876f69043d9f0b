namespace Quellor;

/// <summary>
/// The one radio channel of the local player: recorded lines, one at a time, the urgent ones first. What waits too long is
/// dropped, and music and ambience step back while somebody speaks. All times are unscaled.
/// </summary>
public sealed partial class RadioVoice : Component
{
    /// <summary>A line that has waited longer is no news any more. Supplies and the way out come as a wave begins, which is said first; before the way out, so is a gunship.</summary>
    private const float StaleAfter = 2.5f, SuppliesStaleAfter = 5f, WayOutStaleAfter = 8f;

    /// <summary>Silence after a line before the next one, after a companion before the next one, and where they take turns.</summary>
    private const float Gap = 1.5f, PartnerGap = 1f, TurnGap = 0.35f;

    /// <summary>After one report of a kill, the other way to say it waits too.</summary>
    private const float KillCalloutGap = 10f;

    private const float Never = -999f;
    private const float BaseVolume = 0.95f;
    private const float DuckGain = 0.63f, DuckRate = 4f;

    private enum Speaker { Nobody, Radio, Companion }

    /// <param name="Line">None for somebody else's speech, which is only given its turn.</param>
    private readonly record struct Queued(RadioLine Line, double At, int Priority, float Stale, float Seconds, Action? Start, Action? Dropped, Func<bool>? Outdated = null);

    private static RadioVoice? _instance;

    private readonly List<Queued> _queue = [];
    private readonly float[] _lastSaid = new float[Enum.GetValues<RadioLine>().Length];
    private SoundSource _source = null!;

    /// <summary>They move with each frame of a pause, which a float would round away after hours.</summary>
    private double _lastEnd = -99, _busyUntil;

    private Speaker _lastSpeaker;

    /// <summary>What is left of the music while somebody speaks, 0 to 1.</summary>
    public static float MusicDuck { get; private set; } = 1f;

    /// <summary>What is left of the ambience while somebody speaks, 0 to 1.</summary>
    public static float AmbienceDuck { get; private set; } = 1f;

    /// <summary>Somebody is heard. Where the player wants no voices, nothing steps back for them.</summary>
    public static bool Speaking => GameSettings.RadioVolume > 0f && _instance.Live() is { } voice && (voice._source.Playing || Clock.UnscaledTime < voice._busyUntil);

    /// <summary>Whether a film opens the match and speaks itself.</summary>
    public static Func<bool>? IntroOwnsMatchStartQuery { get; set; }

    public static bool IntroOwnsMatchStart => IntroOwnsMatchStartQuery?.Invoke() ?? false;

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Boot()
    {
        if (!_instance.Exists()) _instance = new SceneObject("[RadioVoice]").Persist().Add<RadioVoice>();
    }

    /// <summary>The announcer's news. What concerns the whole squad, a companion takes up.</summary>
    public static void Say(RadioLine line)
    {
        if (line == RadioLine.None || _instance.Live() is not { } voice) return;
        if (line == RadioLine.EnemyHelicopterInbound) CompanionVoice.SpecialSpotted();
        if (line is RadioLine.CarePackageInbound or RadioLine.AirSupportInbound) CompanionVoice.SupportCalled();
        voice.Enqueue(line);
    }

    /// <summary>Gives somebody else a turn to speak.</summary>
    /// <param name="priority">Lines have 10 to 100.</param>
    /// <param name="staleAfter">Seconds after which the turn is worth nothing.</param>
    /// <param name="outdated">Whether it has become untrue while it waited. Then nobody hears or reads it.</param>
    /// <returns>False where there is no radio; the caller then speaks at once.</returns>
    public static bool Talk(int priority, float seconds, float staleAfter, Action start, Action? dropped = null, Func<bool>? outdated = null)
    {
        if (_instance.Live() is not { } voice) return false;
        voice._queue.Add(new Queued(RadioLine.None, Clock.UnscaledTime, priority, staleAfter, seconds, start, dropped, outdated));
        return true;
    }

    public static void OnCarePackageInbound() => Say(RadioLine.CarePackageInbound);

    public static void OnLastStand(bool partnerOnlyDowned) => Say(partnerOnlyDowned ? RadioLine.LosingGround : RadioLine.OnYourOwn);

    protected override void OnCreated()
    {
        Array.Fill(_lastSaid, Never);
        _source = Object.Add<SoundSource>();
        (_source.Priority, _source.IsSpeech) = (5, true);
    }

    protected override void OnEnabled() => WaveDirector.PhaseChanged.Listen(this, OnPhase);

    protected override void OnDisabled() => WaveDirector.PhaseChanged.Forget(OnPhase);

    protected override void OnUpdate()
    {
        MusicDuck = AmbienceDuck = Maths.MoveTowards(MusicDuck, Speaking ? DuckGain : 1f, DuckRate * Clock.UnscaledDelta);
        if (_source.Playing) _source.Volume = GameSettings.RadioVolume * BaseVolume;
        WatchMatch();
        Pump();
    }

    private void Enqueue(RadioLine line)
    {
        var now = Clock.UnscaledTime;
        if (now - _lastSaid[(int)line] < RadioLineRules.Cooldown(line)) return;
        foreach (var waiting in _queue)
            if (waiting.Line == line) return;
        if (line is RadioLine.TangoDown or RadioLine.TargetNeutralized
            && now - Math.Max(_lastSaid[(int)RadioLine.TangoDown], _lastSaid[(int)RadioLine.TargetNeutralized]) < KillCalloutGap) return;
        var stale = line switch
        {
            RadioLine.CarePackageInbound => SuppliesStaleAfter,
            RadioLine.GetToExtraction or RadioLine.HoldYourPosition => WayOutStaleAfter,
            _ => StaleAfter,
        };
        _queue.Add(new Queued(line, now, 10 * RadioLineRules.Priority(line), stale, 0f, null, null));
    }

    /// <summary>Lets the next one speak, if it is time.</summary>
    private void Pump()
    {
        var now = Clock.UnscaledTime;
        if (GameSession.I.Live() is { IsGameOver: true })
        {
            DropAll();
            return;
        }

        if (SoundListener.Paused)
        {
            // A pause doesn't eat into silences and turns, and no news grows old in it.
            if (_busyUntil > now) _busyUntil += Clock.UnscaledDelta;
            if (_lastEnd > now) _lastEnd += Clock.UnscaledDelta;
            for (var i = 0; i < _queue.Count; i++) _queue[i] = _queue[i] with { At = _queue[i].At + Clock.UnscaledDelta };
            return;
        }

        _queue.RemoveAll(static one => one.Outdated?.Invoke() == true);
        for (var i = _queue.Count - 1; i >= 0; i--)
            if (now - _queue[i].At > _queue[i].Stale) Drop(i);
        if (_queue.Count == 0 || _source.Playing || now < _busyUntil) return;
        var best = 0;
        for (var i = 1; i < _queue.Count; i++)
            if (_queue[i].Priority > _queue[best].Priority) best = i;
        var next = _queue[best];
        if (now - _lastEnd < GapBefore(next.Line == RadioLine.None ? Speaker.Companion : Speaker.Radio)) return;
        _queue.RemoveAt(best);
        if (next.Line == RadioLine.None)
        {
            _lastSpeaker = Speaker.Companion;
            _lastEnd = _busyUntil = now + next.Seconds;
            next.Start?.Invoke();
        }
        else if (RadioLineRules.Clip(next.Line) is { } clip)
        {
            Speak(next.Line, clip, now);
        }
    }

    private float GapBefore(Speaker speaker) => speaker != _lastSpeaker ? TurnGap : speaker == Speaker.Radio ? Gap : PartnerGap;

    private void Speak(RadioLine line, SoundClip clip, float now)
    {
        _lastSaid[(int)line] = now;
        (_source.Clip, _source.Pitch, _source.Volume) = (clip, Dice.Effects.Range(0.97f, 1.03f), GameSettings.RadioVolume * BaseVolume);
        if (_source.Volume <= 0.001f) return;
        _source.Play();
        (_lastSpeaker, _lastEnd) = (Speaker.Radio, now + clip.Length / _source.Pitch);
    }

    private void Drop(int index)
    {
        var dropped = _queue[index].Dropped;
        _queue.RemoveAt(index);
        dropped?.Invoke();
    }

    private void DropAll()
    {
        while (_queue.Count > 0) Drop(_queue.Count - 1);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_instance, IntroOwnsMatchStartQuery) = (null, null);
        MusicDuck = AmbienceDuck = 1f;
    }
}
