namespace Quellor;

/// <summary>A number that runs up to its value. A text is only made when the number has changed.</summary>
public sealed class CountUp : Component
{
    private UiText _text = null!;
    private Func<int, string> _say = null!;
    private int _from;
    private int _to;
    private int? _shown;
    private double _startsAt;
    private float _seconds;

    public static CountUp On(UiText text, Func<int, string> say) => text.Object.Add<CountUp>(count => (count._text, count._say) = (text, say));

    public void Run(int from, int to, float seconds = 0.5f, float wait = 0f)
    {
        (_from, _to, _seconds, _startsAt) = (from, to, seconds, Clock.RealTime + wait);
        Show();
    }

    /// <summary>From what it shows now.</summary>
    public void To(int value)
    {
        if (value != _to) Run(_shown ?? value, value, 0.25f);
    }

    /// <summary>At once.</summary>
    public void Show(int value) => Run(value, value, 0f);

    protected override void OnUpdate() => Show();

    private void Show()
    {
        var part = Maths.Rise(0f, Math.Max(_seconds, 0.001f), (float)(Clock.RealTime - _startsAt));
        var now = _from + Maths.RoundToInt((_to - _from) * part);
        if (now == _shown) return;
        _shown = now;
        _text.Text = _say(now);
    }
}
