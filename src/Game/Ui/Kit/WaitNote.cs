namespace Quellor;

/// <summary>Stands where something from elsewhere will be: it is on its way, there is none, or it couldn't be had and can be asked for again.</summary>
public sealed class WaitNote : Component
{
    private LocText _text = null!;
    private UiButton _again = null!;
    private Action _fetch = null!;
    private string _empty = "";

    /// <param name="fetch">Asks for it, now and again.</param>
    /// <param name="empty">Said when there is none.</param>
    public static WaitNote Create(UiRect parent, string empty, Action fetch)
    {
        var column = parent.Column();
        var note = column.Object.Add<WaitNote>(made => (made._empty, made._fetch) = (empty, fetch));
        note._text = column.Text(UiTheme.TypeRole.Body, ink: UiTheme.InkDim);
        note._again = column.Button("TRY AGAIN", note.Fetch);
        note.Fetch();
        return note;
    }

    public void Fetch()
    {
        Say("LOADING…", failed: false);
        _fetch();
    }

    /// <summary>It is here.</summary>
    [Pending("Friends")]
    public void Done(bool any)
    {
        Say(_empty, failed: false);
        Object.SetActive(!any);
    }

    public void Fail(string why) => Say(why, failed: true);

    private void Say(string text, bool failed)
    {
        Object.SetActive(true);
        _text.Text = text;
        _again.Object.SetActive(failed);
    }
}
