namespace Quellor;

/// <summary>
/// The one dialog that all screens share: a question, or a notice with one button. What the answer does runs a frame after the dialog
/// has closed, so that the press which answered it does nothing else.
/// </summary>
public sealed class ConfirmDialog : MenuScreen
{
    private const float BodyTop = 104f, UnderBody = 60f, Inset = 34f;

    /// <summary>Of the panel without its buttons, when the title says it all.</summary>
    private const float Bare = 146f;

    /// <summary>Kept free above and below the panel.</summary>
    private const float Around = 90f;

    private const float ArtSize = 150f;

    private static ConfirmDialog? _inst;

    private readonly Queue<Action> _answers = [];

    /// <summary>Notices and questions that came while the player had something to answer, to read or to type.</summary>
    private readonly Queue<Action> _news = [];
    private UiRect _panel = null!;
    private LocText _title = null!;
    private UiRect _view = null!;
    private MenuList _list = null!;
    private LocText _body = null!;
    private UiRect _art = null!;
    private UiButton _yes = null!;
    private UiButton _no = null!;

    private string _asked = "";
    private bool _notice, _danger;
    private long _closedFrame = -10;
    private Action? _onYes;
    private Action? _onNo;
    private Action? _onBack;

    public static bool IsOpen => _inst.Live() is { Showing: true };

    /// <summary>The question or notice with this title is open.</summary>
    public static bool Asks(string title) => IsOpen && _inst!._asked == title;

    /// <summary>It has closed, but what the answer does is still to come.</summary>
    public static bool Answering => _inst.Live() is { _answers.Count: > 0 };

    /// <summary>The player has nothing to answer, to read or to type, and isn't on his way into a match.</summary>
    public static bool MayAsk => !IsOpen && !Answering && !LoadingScreen.Visible && !IsTyping && Top is not JoinRequestPopup;

    protected override int Layer => 600;

    protected override bool HidesBelow => false;

    protected override bool Stays => true;

    /// <summary>The golden button, where there is one. What would lose something has none, and begins on the way out.</summary>
    protected override UiSelectable First => _danger ? _no : _yes;

    private static float Width => MenuKit.Compact ? 1060f : 860f;

    private static float ButtonHeight => MenuKit.TouchUnits(MenuKit.Compact ? 88f : 66f, MenuKit.FingerMm);

    /// <summary>
    /// One button. Mere news waits until an open question is answered, or another notice read: it mustn't come between the player and what he
    /// reads or is about to press.
    /// </summary>
    public static void Notice(string title, string body, string okLabel, Action? onOk)
    {
        var dialog = Ensure();
        if (onOk is null && dialog.Showing) dialog._news.Enqueue(Tell);
        else Tell();

        void Tell() => dialog.Ask(title, body, okLabel, null, onOk, onOk, false, null);
    }

    /// <summary>A notice that comes by itself. It waits for the same, and until the player has typed what he is typing.</summary>
    public static void News(string title, string body = "") => WhenFree(() => Notice(title, body, "OK", null));

    /// <summary>The same for a question that comes by itself. What it is about may have passed by then.</summary>
    public static void WhenFree(Action ask) => Ensure()._news.Enqueue(ask);

    public static void Ask(string title, string body, string yesLabel, string noLabel, Action? onYes, Action? onNo, bool danger) =>
        Ensure().Ask(title, body, yesLabel, noLabel, onYes, onNo, danger, null);

    /// <summary>Backing out is a third answer, with a button of its own beside the panel.</summary>
    public static void AskBack(string title, string body, string yesLabel, string noLabel, Action? onYes, Action? onNo, Action onBack)
    {
        Ask(title, body, yesLabel, noLabel, onYes, onNo, danger: false);
        _inst!._onBack = onBack;
        _inst.Hints.Set(KeyHintBar.Back(_inst.Back));
    }

    /// <summary>With a picture beside the words.</summary>
    /// <param name="noLabel">None for a notice.</param>
    /// <param name="art">Fills a square.</param>
    public static void AskArt(string title, string body, string yesLabel, string? noLabel, Action? onYes, Action? onNo, bool danger, Action<UiRect> art) =>
        Ensure().Ask(title, body, yesLabel, noLabel, onYes, noLabel is null ? onYes : onNo, danger, art);

    /// <summary>Closes without an answer.</summary>
    public static void CloseAll()
    {
        if (_inst.Live() is not { } dialog) return;
        // Also when it is the answer itself that closes everything.
        dialog._news.Clear();
        if (!dialog.Showing) return;
        dialog._answers.Clear();
        dialog.Close();
    }

    protected override void BuildBackdrop()
    {
        base.BuildBackdrop();
        Dim.Color = Color.Black.WithAlpha(BlurBackdrop.Supported ? 0.6f : 0.86f);
    }

    protected override void Build()
    {
        var (top, middle) = (new Vector2(0f, 1f), new Vector2(0.5f));
        var panel = UiKit.Image("Panel", Safe, middle, middle, Vector2.Zero, new Vector2(Width, Bare), new Color(0.03f, 0.034f, 0.04f));
        panel.IsTarget = true;
        _panel = panel.Rect;
        var header = UiKit.Image("Header", _panel, top, top, Vector2.Zero, new Vector2(Width, 78f), UiTheme.HeaderFill).Rect;
        _title = UiKit.Text("Title", header, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(Inset, 0f), new Vector2(Width - 2f * Inset, 60f), 34, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(_title);
        MenuKit.Rule_(header, "Edge", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(Width, 2f), UiTheme.AccentA(0.55f));
        _view = UiKit.Rect("BodyView", _panel, top, top, new Vector2(Inset, -BodyTop), Vector2.Zero);
        _list = MenuList.Create(_view, step: 60f);
        _body = _list.Content.Text(UiTheme.TypeRole.Body);
        (_body.Object.Name, _body.FontSize, _body.LineSpacing) = ("Body", MenuKit.Compact ? 30 : 26, 1.1f);
        _art = UiKit.Rect("Art", _panel, Vector2.One, Vector2.One, new Vector2(-30f, -96f), new Vector2(ArtSize));
        _yes = MenuKit.Button(_panel, "Yes", "", Vector2.Zero, Vector2.Zero, new Vector2(Inset), 300f, primary: true, () => Answer(_onYes), ButtonHeight);
        _no = MenuKit.Button(_panel, "No", "", new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(-Inset, Inset), 300f, primary: false, () => Answer(_onNo), ButtonHeight);
        UiTheme.Style(MenuKit.LabelOf(_no), UiTheme.ButtonFont(primary: true), bold: true);
        MenuSkin.OneLine(MenuKit.LabelOf(_no));
        UiTheme.FramePanel(_panel, 22f, -6f);
        (_yes.Walk, _no.Walk) = (UiWalk.Explicit, UiWalk.Explicit);
        (_yes.Right, _yes.Left, _no.Right, _no.Left) = (_no, _no, _yes, _yes);
    }

    protected override void Back() => Answer(_notice ? _onYes : _onBack ?? _onNo);

    /// <summary>A text that is longer than the screen is read with the keys, too.</summary>
    protected override void ReadKeys()
    {
        if (Keyboard.Pressed("upArrow") || Gamepad.Pressed("dpad/up")) _list.Offset -= _view.Height * 0.5f;
        if (Keyboard.Pressed("downArrow") || Gamepad.Pressed("dpad/down")) _list.Offset += _view.Height * 0.5f;
    }

    /// <summary>Answers come due while the dialog is closed, or asks the next question already. News keeps off the way into a match, and nobody closes it unread.</summary>
    protected override void OnLateUpdate()
    {
        while (_answers.Count > 0 && Clock.Frame > _closedFrame) _answers.Dequeue()();
        // It may have come while his match was loading.
        if (GameSession.NeedsHands) _news.Clear();
        if (!MayAsk || !_news.TryDequeue(out var tell)) return;
        tell();
        if (Showing) SettleUnread();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (_inst == this) _inst = null;
    }

    private static ConfirmDialog Ensure() => _inst.Live() ?? (_inst = new SceneObject("[ConfirmDialog]").Add<ConfirmDialog>());

    private void Ask(string title, string body, string yes, string? no, Action? onYes, Action? onNo, bool danger, Action<UiRect>? art)
    {
        (_notice, _danger, _onYes, _onNo, _onBack) = (no is null, danger && no is not null, onYes, onNo, null);
        Hints.Set();
        _title.Text = _asked = title;
        _body.Text = body ?? "";
        MenuKit.LabelOf(_yes).Text = yes;
        MenuKit.LabelOf(_no).Text = no ?? "";
        _yes.Object.Get<RaisedButton>()!.SetLook(danger ? ButtonLook.Danger : ButtonLook.Primary);
        _no.Object.SetActive(!_notice);
        var half = (Width - 2f * Inset - 20f) / 2f;
        foreach (var button in (ReadOnlySpan<UiButton>)[_yes, _no])
            button.Object.Get<UiRect>()!.SizeDelta = new Vector2(_notice ? Width - 2f * Inset : half, ButtonHeight);
        foreach (var old in _art.Transform.Children.ToArray()) old.Object.DestroyNow();
        art?.Invoke(_art);
        Open();
        Fit(art is not null);
        Settle();
        Focus(First);
    }

    /// <summary>As high as its words, but never higher than the screen: then the words scroll.</summary>
    private void Fit(bool hasArt)
    {
        var width = Width - 2f * Inset - (hasArt ? ArtSize + 24f : 0f);
        var empty = _body.Text.Length == 0 && !hasArt;
        var most = Safe.Height - 2f * Around - ButtonHeight - BodyTop - UnderBody;
        var height = empty ? 0f : Math.Min(Math.Max(MathF.Ceiling(_body.HeightFor(width)) + 4f, hasArt ? ArtSize : 0f), most);
        _view.SizeDelta = new Vector2(width, height);
        _list.Offset = 0f;
        _panel.SizeDelta = new Vector2(Width, ButtonHeight + (empty ? Bare : BodyTop + height + UnderBody));
    }

    private void Answer(Action? answer)
    {
        if (!Showing) return;
        if (answer == _onYes) MenuSound.Confirm();
        else MenuSound.Back();
        if (answer is not null) _answers.Enqueue(answer);
        _closedFrame = Clock.Frame;
        Close();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}
