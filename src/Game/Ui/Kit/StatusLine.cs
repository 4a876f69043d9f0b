namespace Quellor;

/// <summary>A line for short answers: each stays for a while, then the line says again what is always true.</summary>
public sealed class StatusLine : Component
{
    private LocText _text = null!;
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

    public static StatusLine Create(UiRect parent, UiTheme.TypeRole role = UiTheme.TypeRole.Caption)
    {
        var text = parent.Text(role, ink: UiTheme.Accent);
        return text.Object.Add<StatusLine>(line => line._text = text);
    }

    public void Say(string text, float seconds = 2.5f) => (_text.Text, _until) = (text, Clock.RealTime + seconds);

    protected override void OnUpdate()
    {
        if (Clock.RealTime >= _until) _text.Text = _usual;
    }
}
