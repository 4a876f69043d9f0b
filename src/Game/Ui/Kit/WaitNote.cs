namespace Quellor;

/// <summary>
/// Stands where something from elsewhere will be: it is on its way, there is none, or it couldn't be had and can be asked for again.
/// <code>
/// WaitNote.Create(list.Content, "NO FRIENDS YET", Online.Friends.Read, relations => AddRows(relations.Friends));
/// </code>
/// </summary>
public sealed class WaitNote : Component
{
    /// <summary>Nobody waits longer for a list.</summary>
    private const float Patience = 15f;

    private LocText _text = null!;
    private UiButton _again = null!;
    private Action _fetch = null!;

    /// <summary>Only the answer to the last question counts.</summary>
    private int _asked;

    /// <param name="empty">Said when there is none.</param>
    /// <param name="ask">Called now, and whenever the player tries again.</param>
    /// <param name="show">Shows what came in place of what is there. Returns whether there is any.</param>
    public static WaitNote Create<T>(UiRect parent, string empty, Func<Task<Answer<T>>> ask, Func<T, bool> show)
    {
        var column = parent.Column();
        var note = column.Object.Add<WaitNote>();
        note._text = column.Text(UiTheme.TypeRole.Body, ink: UiTheme.InkDim);
        note._again = column.Button("TRY AGAIN", note.Fetch);
        note._fetch = () => note.Fetch(empty, ask, show);
        note.Fetch();
        return note;
    }

    /// <summary>Asks anew, such as after a change. What is shown stays until the answer is here.</summary>
    public void Fetch() => _fetch();

    private async void Fetch<T>(string empty, Func<Task<Answer<T>>> ask, Func<T, bool> show)
    {
        var question = ++_asked;
        Say("LOADING…", failed: false);
        // The page waits: the note itself is hidden while that is built.
        var answer = await Wait.For((Component?)Object.GetInParents<MenuScreen>() ?? this, ask(), Patience);
        if (Destroyed || question != _asked) return;
        if (!answer.Ok) Say(OnlineWords.Why(answer.Error), failed: true);
        else if (show(answer.Value)) Object.SetActive(false);
        else Say(empty, failed: false);
    }

    private void Say(string text, bool failed)
    {
        Object.SetActive(true);
        _text.Text = text;
        _again.Object.SetActive(failed);
    }
}
