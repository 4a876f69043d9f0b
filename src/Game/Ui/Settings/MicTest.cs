namespace Quellor;

/// <summary>Shows for a while how well the microphone hears the player. Nobody else hears him.</summary>
public sealed class MicTest : Component
{
    public const string Idle = "TEST";

    private const double Lasts = 20, Complains = 4;

    private readonly float[] _heard = new float[VoiceSender.Frame];
    private LocText _text = null!;
    private ProgressBar _bar = null!;
    private bool _open;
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
        if (_open) End(Idle);
        // While it is open for the partner, it works.
        else if (VoiceChat.I.MicOn) Say("MIC ON", Complains);
        else if (Microphone.Device?.Open() != true) Say("NO MIC FOUND", Complains);
        else
        {
            _open = true;
            Say("SPEAK NOW", Lasts);
        }
    }

    protected override void OnUpdate()
    {
        if (_until > 0 && Clock.RealTime >= _until) End(Idle);
        if (!_open) return;
        int count;
        var level = 0f;
        while ((count = Microphone.Device?.Read(_heard) ?? -1) > 0) level = Math.Max(level, VoiceRules.Level(VoiceSender.LoudnessOf(_heard.AsSpan(0, count))));
        _bar.Part = VoiceRules.Smooth(_bar.Part, level, Clock.UnscaledDelta);
        if (count >= 0) return;
        End("NO MIC FOUND");
        _until = Clock.RealTime + Complains;
    }

    protected override void OnDisabled() => End(Idle);

    private void End(string says)
    {
        if (_open) Microphone.Device?.Close();
        _open = false;
        Say(says, 0);
    }

    private void Say(string text, double seconds)
    {
        (Says, _until) = (text, seconds > 0 ? Clock.RealTime + seconds : 0);
        if (!_text.Exists()) return;
        _text.Text = text;
        _bar.Object.SetActive(_open);
    }
}
