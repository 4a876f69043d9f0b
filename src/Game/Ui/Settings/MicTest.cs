namespace Quellor;

/// <summary>Shows for a while how well the microphone hears the player. Nobody else hears him, unless he talks to his partner: then it shows what that one hears.</summary>
public sealed class MicTest : Component
{
    public const string Idle = "TEST";

    private const double Lasts = 20, Complains = 4;

    private readonly float[] _heard = new float[VoiceSender.Frame];
    private LocText _text = null!;
    private ProgressBar _bar = null!;
    private bool _open, _live;
    private double _until;

    public string Says { get; private set; } = Idle;

    /// <param name="text">Says how it stands; the meter is below it.</param>
    public void Show(LocText text)
    {
        _text = text;
        _bar = ProgressBar.Create(text.Rect, 6f);
        var place = _bar.Object.Get<UiRect>()!;
        place.Place(new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(0f, 12f), new Vector2(240f, 6f));
        place.Object.SetActive(false);
    }

    public void Toggle()
    {
        UiEvents.TurnPage();
        if (_open || _live) End(Idle);
        else if (VoiceChat.I.MicOn)
        {
            _live = true;
            Say(LiveWord, Lasts);
        }
        else if (Microphone.Device?.Open() != true) Say(Missing, Complains);
        else
        {
            _open = true;
            Say("SPEAK NOW", Lasts);
        }
    }

    private static string LiveWord => VoiceChat.I.MicOn ? "SPEAK NOW" : "MIC IS OFF";

    private static string Missing => Device.IsMobile ? "NO MIC PERMISSION" : "NO MIC FOUND";

    protected override void OnUpdate()
    {
        if (_until > 0 && Clock.RealTime >= _until) End(Idle);
        if (_live)
        {
            if (Says != LiveWord) _text.Text = Says = LiveWord;
            _bar.Part = VoiceRules.Smooth(_bar.Part, VoiceChat.I.SelfLevel, Clock.UnscaledDelta);
        }

        if (!_open) return;
        int count;
        var level = 0f;
        while ((count = Microphone.Device?.Read(_heard) ?? -1) > 0) level = Math.Max(level, VoiceRules.Level(VoiceSender.LoudnessOf(_heard.AsSpan(0, count))));
        _bar.Part = VoiceRules.Smooth(_bar.Part, level, Clock.UnscaledDelta);
        if (count >= 0) return;
        End(Missing);
        _until = Clock.RealTime + Complains;
    }

    /// <summary>On a phone that stops the game, it would stay open until the player comes back.</summary>
    protected override void OnPause(bool paused)
    {
        if (paused) End(Idle);
    }

    protected override void OnDisabled() => End(Idle);

    private void End(string says)
    {
        if (_open) Microphone.Device?.Close();
        _open = _live = false;
        Say(says, 0);
    }

    private void Say(string text, double seconds)
    {
        (Says, _until) = (text, seconds > 0 ? Clock.RealTime + seconds : 0);
        if (!_text.Exists()) return;
        _text.Text = text;
        _bar.Object.SetActive(_open || _live);
    }
}
