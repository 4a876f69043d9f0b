/*
 * Puts a question with a time limit to the player and runs the caller's yes or no. Show stores
 * texts, callbacks and time, Build lays them out and starts the clock, and Animate empties the
 * bar. A button, Back or the end of the time all lead to Choose, which closes the popup before it
 * answers.
 */
namespace Quellor;

/// <summary>Somebody wants to join this player, or invites him. Whoever says nothing has said no when the bar is empty.</summary>
public sealed class JoinRequestPopup : MenuScreen
{
    private const float Width = 900f;

    private string _kicker = "JOIN REQUEST", _name = "PLAYER", _line = "WANTS TO PLAY CO-OP WITH YOU";
    private int _rank;
    private double _until;

    /// <summary>The same by the calendar, which goes on while the machine sleeps.</summary>
    private DateTime _untilOn;

    private float _seconds = (float)OnlinePresenceRules.PopupLife;
    private Action _yes = static () => { }, _no = static () => { };
    private ProgressBar _bar = null!;
    private LocText _closes = null!;
    private UiButton _decline = null!;

    /// <summary>Null for an invitation.</summary>
    public JoinRequest? Request { get; private set; }

    protected override int Layer => 590;

    protected override bool HidesBelow => false;

    /// <summary>Nobody lets a stranger in by a press that was meant for something else.</summary>
    protected override UiSelectable First => _decline;

    /// <summary>
    /// A time under one second is raised to 1, so 0 still gives a short bar and Animate never
    /// divides by zero. A rank of 0 leaves out the insignia and its number.
    /// </summary>
    public static void Show(string kicker, int rank, string name, string line, float seconds, Action yes, Action no, JoinRequest? request = null)
    {
        Open<JoinRequestPopup>(null, popup =>
        {
            (popup._kicker, popup._rank, popup._name, popup._line, popup.Request) = (kicker, rank, name, line, request);
            (popup._seconds, popup._yes, popup._no) = (Math.Max(1f, seconds), yes, no);
        });
        MenuSound.Confirm();
    }

    /// <summary>
    /// The time starts to run here and is reckoned from _seconds, so what Show sets must be in
    /// place before.
    /// </summary>
    protected override void Build()
    {
        (_until, _untilOn) = (Clock.RealTime + _seconds, Clock.UtcNow.AddSeconds(_seconds));
        var card = Safe.Card(gap: 14f).Place(new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(Width, 0f));
        card.Text(UiTheme.TypeRole.Label, _kicker, UiTheme.Accent);
        var who = card.Line(64f, 16f);
        if (_rank > 0)
        {
            who.Column(width: 56f).Icon(MenuKit.RankInsignia(_rank), 56f);
            var rank = who.Column(width: 72f).Text(UiTheme.TypeRole.Title, Numbers.Of(_rank));
            rank.Raw = true;
            MenuSkin.OneLine(rank);
        }

        var name = who.Column().Text(UiTheme.TypeRole.Title, _name);
        (name.Raw, name.Rich) = (true, false);
        card.Text(UiTheme.TypeRole.Body, _line);
        _bar = ProgressBar.Create(card, 8f);
        _closes = card.Text(UiTheme.TypeRole.Caption, align: TextAlign.Right);
        var buttons = card.Grid(2);
        buttons.Button("ACCEPT", () => Choose(_yes), primary: true);
        _decline = buttons.Button("DECLINE", Back);
        Hints.Set();
        // Fills the bar and the closing line before the first frame. At least about a second is
        // left then, so this call gives no answer.
        Animate();
    }

    protected override void OnOpened() => SettleUnread();

    protected override void Animate()
    {
        // The clock that is further on wins. With 30 seconds given, 5 played and 40 slept through,
        // RealTime may still leave 25, but the calendar says -15, and the request is declined.
        var left = Math.Min(_until - Clock.RealTime, (_untilOn - Clock.UtcNow).TotalSeconds);
        (_bar.Part, _closes.Text) = ((float)left / _seconds, OnlinePresenceRules.ClosesLine(left));
        // Showing keeps a popup that is no longer up from answering when its time runs out.
        if (left <= 0 && Showing) Choose(_no);
    }

    protected override void Back()
    {
        MenuSound.Back();
        Choose(_no);
    }

    private void Choose(Action answer)
    {
        // DECLINE has its sound from Back, and a request that merely runs out makes none here.
        if (answer == _yes) MenuSound.Confirm();
        Close();
        answer();
    }
}
