namespace Quellor;

/// <summary>
/// Stands where something from elsewhere will be: it is on its way, there is none, or it couldn't be had and can be asked for again. It asks each
/// time that its page opens.
/// <code>
/// WaitNote.Create(list, "NO FRIENDS YET", Online.Friends.Read, all => Show(all.Friends));
/// </code>
/// </summary>
public sealed class WaitNote : Component
{
    private const float Patience = 15f;

    private LocText _text = null!;
    private UiButton _again = null!;
    private Action _ask = null!;
    private bool _wanted;
    private int _asked;

    /// <param name="empty">Said when there is none.</param>
    /// <param name="ask">Asks for it.</param>
    /// <param name="show">Shows what has come. False when that is nothing.</param>
    public static WaitNote Create<T>(UiRect parent, string empty, Func<Task<Answer<T>>> ask, Func<T, bool> show)
    {
        var column = parent.Column();
        var note = column.Object.Add<WaitNote>();
        note._ask = () => note.Ask(ask, show, empty);
        note._text = column.Text(UiTheme.TypeRole.Body, ink: UiTheme.InkDim);
        note._again = column.Button("TRY AGAIN", note.Fetch);
        note.Fetch();
        return note;
    }

    /// <summary>Asks anew. An answer that is still on its way no longer counts.</summary>
    public void Fetch()
    {
        _wanted = true;
        Say("LOADING…");
    }

    protected override void OnEnabled()
    {
        if (_ask is not null) Fetch();
    }

    protected override void OnUpdate()
    {
        if (!_wanted) return;
        _wanted = false;
        _ask();
    }

    private async void Ask<T>(Func<Task<Answer<T>>> ask, Func<T, bool> show, string empty)
    {
        var number = ++_asked;
        var answer = await Wait.For(this, ask(), Patience);
        if (number != _asked || _wanted) return;
        if (!answer.Ok) Say(answer.Error == OnlineError.RequestTimedOut ? JoinRecovery.SlowLine : CoopOnline.FailedLine, failed: true);
        else Say(show(answer.Value) ? "" : empty);
    }

    private void Say(string text, bool failed = false)
    {
        _text.Text = text;
        _text.Object.SetActive(text.Length > 0);
        _again.Object.SetActive(failed);
    }
}
