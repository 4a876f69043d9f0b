namespace Quellor;

/// <summary>A line for short answers: each stays for a while and fades, then the line says again what is always true.</summary>
public sealed class StatusLine : Component
{
    private const float Fade = 0.4f;

    private LocText _text = null!;
    private Color _usualInk;
    private string _usual = "";
    private double _until;

    /// <summary>What it says when nothing has just happened.</summary>
    public string Usual
    {
        get => _usual;
        set
        {
            _usual = value;
            if (Clock.RealTime >= _until) _text.Text = value;
        }
    }

    public static StatusLine Create(UiRect parent, UiTheme.TypeRole role = UiTheme.TypeRole.Caption) => On(parent.Text(role, ink: UiTheme.Accent));

    public static StatusLine On(LocText text) => text.Object.Add<StatusLine>(line => (line._text, line._usualInk) = (text, text.Color));

    public void Say(string text, float seconds = 2.5f, Color? ink = null) => (_text.Text, _text.Color, _until) = (text, ink ?? _usualInk, Clock.RealTime + seconds);

    protected override void OnUpdate()
    {
        var left = (float)(_until - Clock.RealTime);
        if (left > 0f) _text.Color = _text.Color.WithAlpha(Maths.Clamp01(left / Fade));
        else (_text.Text, _text.Color) = (_usual, _usualInk);
    }
}
