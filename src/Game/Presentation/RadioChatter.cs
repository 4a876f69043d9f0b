namespace Quellor;

/// <summary>
/// What the commander reports, to be read: one line at a time between two clicks of his radio, above the captions of those who speak aloud.
/// Two more lines may wait; the more urgent goes first.
/// </summary>
public sealed class RadioChatter
{
    private const string Speaker = "OVERLORD";
    private const string NameColour = "9EC7E6";
    private const int MostWaiting = 2;

    private const float BaseSeconds = 1.2f, SecondsPerLetter = 0.05f, LeastSeconds = 2.4f, MostSeconds = 5.5f;
    private const float FadeSeconds = 0.35f, FadeRate = 3f, CutTo = 0.2f;

    private const float ClickVolume = 0.32f, BedVolume = 0.22f, BedFade = 0.12f;
    private const float BedSeconds = 7f;

    /// <summary>What is left of the static while somebody really speaks.</summary>
    private const float BedUnderVoice = 0.1f;

    private const float At = 255f, Height = 42f, Padding = 44f, LeastWidth = 220f, MostWidth = 1_500f, LineHeight = 32f;
    private const int Letters = 26, SmallLetters = 18;

    /// <summary>Where there are no recordings of a radio.</summary>
    private static readonly SoundClip
        PlainOpen = new("radio_open", MusicSynth.Rate, 0.16f, static () => [MusicSynth.RadioOpen(5)]),
        PlainClose = new("radio_close", MusicSynth.Rate, 0.14f, static () => [MusicSynth.RadioClose(7)]),
        PlainBed = new("radio_bed", MusicSynth.Rate, BedSeconds, static () => [MusicSynth.RadioBed(9, BedSeconds)]);

    private readonly List<(string Text, int Priority, Func<bool>? Outdated)> _waiting = new(MostWaiting);
    private readonly SoundSource _bed;
    private CanvasGroup? _group;
    private UiRect _plate = null!, _back = null!;
    private UiText _line = null!;
    private float _left;

    /// <summary>Between the buttons on the glass.</summary>
    private float _room = MostWidth;

    public RadioChatter(SceneObject host)
    {
        _bed = host.Add<SoundSource>();
        _bed.Priority = 20;
    }

    /// <summary>The line that stands there, or nothing.</summary>
    public string Shown { get; private set; } = "";

    public void Build(UiRect hud)
    {
        var (foot, middle) = (new Vector2(0.5f, 0f), new Vector2(0.5f));
        _plate = UiKit.Rect("RadioSubtitle", hud, foot, foot, new(0f, At), new(700f, Height));
        _group = _plate.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        _back = UiKit.Image("Bg", _plate, middle, middle, Vector2.Zero, new(700f, Height), new Color(0.02f, 0.04f, 0.06f, 0.62f), UiKit.White).Rect;
        UiKit.Image("Edge", _plate, Vector2.Zero, Vector2.Zero, Vector2.Zero, new(4f, 0f), new Color(0.62f, 0.78f, 0.9f), UiKit.White).Rect.AnchorMax = Vector2.UnitY;
        _line = UiKit.Text("Line", _plate, middle, middle, Vector2.Zero, new(MostWidth, 38f), Letters, TextAlign.Center, UiKit.Ink);
        _line.Wrap = true;
        UiTheme.Apply(_plate, hud: true);
        if (Shown.Length > 0) Show();
    }

    /// <param name="outdated">Whether it has become untrue while it waited. Then it isn't said.</param>
    public void Say(string line, int priority, Func<bool>? outdated = null)
    {
        if (line.Length == 0 || !GameSettings.Subtitles) return;
        if (Shown.Length == 0)
        {
            Begin(line);
            return;
        }

        if (_waiting.Count == MostWaiting)
        {
            var least = _waiting[1].Priority < _waiting[0].Priority ? 1 : 0;
            if (priority < _waiting[least].Priority) return;
            _waiting.RemoveAt(least);
        }

        _waiting.Add((line, priority, outdated));
    }

    public void Tick(float delta)
    {
        if (Shown.Length == 0)
        {
            if (_group.Exists() && _group.Alpha > 0f) _group.Alpha = Math.Max(0f, _group.Alpha - FadeRate * delta);
            return;
        }

        if (!GameSettings.Subtitles) Clear();
        _left -= delta;
        _bed.Volume = Maths.Clamp01(_left / BedFade) * BedVolume * GameSettings.RadioVolume * GameSettings.EffectsVolume * (RadioVoice.Speaking ? BedUnderVoice : 1f);
        if (_group.Exists())
        {
            _group.Alpha = Maths.Clamp01(_left / FadeSeconds);
            Fit();
        }

        if (_left > 0f) return;
        Shown = "";
        _bed.Stop();
        AudioPlayer.Play2D(SoundBank.Named("Radio/squelch__close") ?? PlainClose, ClickVolume * 0.85f);
        _waiting.RemoveAll(static one => one.Outdated?.Invoke() == true);
        if (_waiting.Count == 0) return;
        var next = _waiting.Count > 1 && _waiting[1].Priority > _waiting[0].Priority ? 1 : 0;
        var line = _waiting[next].Text;
        _waiting.RemoveAt(next);
        Begin(line);
    }

    /// <summary>Nothing more is said, and who is speaking breaks off.</summary>
    public void Clear()
    {
        _waiting.Clear();
        _left = Math.Min(_left, CutTo);
    }

    /// <summary>Another match, or none: nobody hears there how he breaks off.</summary>
    public void Forget()
    {
        _waiting.Clear();
        Shown = "";
        _bed.Stop();
    }

    private void Begin(string line)
    {
        Shown = line;
        _left = Math.Clamp(BaseSeconds + SecondsPerLetter * line.Length, LeastSeconds, MostSeconds);
        AudioPlayer.Play2D(SoundBank.Named("Radio/squelch__open") ?? PlainOpen, ClickVolume);
        var bed = SoundBank.Named("Radio/static__bed") ?? PlainBed;
        (_bed.Clip, _bed.Volume) = (bed, 0f);
        _bed.Play();
        _bed.Sample = (int)(Dice.Effects.Range(0f, Math.Max(0f, bed.Length - _left - 0.1f)) * bed.Rate);
        Show();
    }

    private void Show()
    {
        if (!_group.Exists() || PlayerHud.Local.Live() is not { } display) return;
        _line.Text = $"<color=#{NameColour}>{Speaker}:</color>  {Shown}";
        _group.Alpha = 1f;
        var foot = At - display.SpeechDrop;
        var (from, to) = display.Between(foot, Height + LineHeight);
        _room = Math.Clamp(to - from, LeastWidth, MostWidth);
        Fit();
        _plate.Position = new Vector2(display.Aside(0.5f * _plate.SizeDelta.X, foot, _plate.SizeDelta.Y), foot);
    }

    /// <summary>
    /// The words change their language while they stand there. What has no room on one line has smaller letters, and at last a second line; on
    /// glass, where letters are small anyway, at once.
    /// </summary>
    private void Fit()
    {
        var fitting = MathF.Floor(_line.FontSize * (_room - Padding) / _line.PreferredWidth);
        _line.FontSize = HudScale.TouchDevice ? Letters : Math.Max(Math.Min(fitting, Letters), HudScale.Font(SmallLetters));
        var width = Math.Clamp(_line.PreferredWidth + Padding, LeastWidth, _room);
        _line.Rect.SizeDelta = _line.Rect.SizeDelta with { X = width - 0.5f * Padding };
        _plate.SizeDelta = _back.SizeDelta = new Vector2(width, Height + (_line.LineCount - 1) * LineHeight);
    }
}
