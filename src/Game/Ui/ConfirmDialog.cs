/*
 * Shows one modal dialog over the menus and hands its answer back through callbacks. The static
 * entry points go through Ensure, which builds the single instance on demand, and then Open, which
 * fills in the texts, sizes the panel and takes over selection and mouse. A button press or the
 * back key reaches Answer, which stores the callback in _pending and calls Hide; a later OnUpdate
 * runs it. The component sits on the parent of the canvas, so hiding the canvas doesn't stop that
 * update.
 */
namespace Quellor;

/// <summary>
/// The one dialog that all screens share: a question, or a notice with one button. What the answer does runs a frame after the dialog
/// has closed, so that the press which answered it does nothing else.
/// </summary>
public sealed class ConfirmDialog : Component
{
    private const int CanvasOrder = 600;

    /// <summary>Seconds in which a press meant for something else answers nothing.</summary>
    private const float ArmSeconds = 0.22f;

    /// <summary>
    /// With a body text the panel is BodyTop plus text height plus UnderBody plus the buttons.
    /// </summary>
    private const float BodyTop = 104f, UnderBody = 60f, Inset = 34f;

    /// <summary>Of the panel without its buttons, when the title says it all.</summary>
    private const float Bare = 146f;

    private static ConfirmDialog? _inst;

    private Canvas _canvas = null!;
    private BlurBackdrop _blur = null!;
    private UiRect _panel = null!;
    private LocText _title = null!;
    private LocText _body = null!;
    private UiButton _yes = null!;
    private UiButton _no = null!;

    private bool _open;
    private bool _notice;
    private double _armAt;
    /// <summary>
    /// Far enough back that a dialog which has never closed doesn't count as just closed: at frame
    /// 0 the difference is 10, not below 2.
    /// </summary>
    private long _closedFrame = -10;
    private Action? _onYes;
    private Action? _onNo;
    private Action? _onBack;
    private Action? _pending;
    private SceneObject? _selectedBefore;

    public static bool IsOpen => _inst.Live() is { _open: true };

    /// <summary>Menus below ignore all input while this is true: it stays so for a moment after closing.</summary>
    public static bool Blocking => _inst.Live() is { } dialog && (dialog._open || Clock.Frame - dialog._closedFrame < 2);

    private float Width => MenuKit.Compact ? 1060f : 860f;

    private float ButtonHeight => MenuKit.TouchUnits(MenuKit.Compact ? 88f : 66f, 7.2f);

    /// <summary>One button.</summary>
    public static void Notice(string title, string body, string okLabel, Action? onOk) => Ensure().Open(title, body, okLabel, null, onOk, onOk, false);

    public static void Ask(string title, string body, string yesLabel, string noLabel, Action? onYes, Action? onNo, bool danger) =>
        Ensure().Open(title, body, yesLabel, noLabel, onYes, onNo, danger);

    /// <summary>Backing out is a third answer.</summary>
    public static void AskBack(string title, string body, string yesLabel, string noLabel, Action? onYes, Action? onNo, Action? onBack)
    {
        // Ask has to come first: Open sets _onBack to null, so a value stored before it would be
        // lost.
        Ask(title, body, yesLabel, noLabel, onYes, onNo, danger: false);
        _inst!._onBack = onBack;
    }

    /// <summary>Closes without an answer.</summary>
    public static void CloseAll()
    {
        // An answer already given and waiting for its frame still runs, because the dialog is
        // closed by then and this returns.
        if (_inst.Live() is not { _open: true } dialog) return;
        dialog._pending = null;
        dialog.Hide();
    }

    private static ConfirmDialog Ensure() => _inst.Live() ?? (_inst = new SceneObject("[ConfirmDialog]").Add<ConfirmDialog>());

    protected override void OnCreated()
    {
        _canvas = MenuKit.Canvas("Canvas", CanvasOrder, Object.Transform);
        _blur = BlurBackdrop.Create(_canvas.Rect);
        MenuKit.FillImage("Dim", _canvas.Rect, Color.Black.WithAlpha(BlurBackdrop.Supported ? 0.6f : 0.86f)).IsTarget = true;
        var panel = UiKit.Image("Panel", MenuKit.Safe(_canvas.Rect), new Vector2(0.5f), new Vector2(0.5f), new Vector2(0f, 24f), new Vector2(Width, Bare), new Color(0.03f, 0.034f, 0.04f));
        panel.IsTarget = true;
        _panel = panel.Rect;
        var header = UiKit.Image("Header", _panel, new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(Width, 78f), UiTheme.HeaderFill).Rect;
        _title = UiKit.Text("Title", header, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(Inset, 0f), new Vector2(Width - 2f * Inset, 60f), 34, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(_title);
        MenuKit.Rule_(header, "Edge", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(Width, 2f), UiTheme.AccentA(0.55f));
        _body = UiKit.Text("Body", _panel, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(Inset, -BodyTop), new Vector2(Width - 2f * Inset, 60f), MenuKit.Compact ? 30 : 26, TextAlign.TopLeft, UiKit.Ink.WithAlpha(0.86f));
        (_body.Wrap, _body.LineSpacing) = (true, 1.1f);
        // The lambda reads _onYes when it is pressed, not now, so buttons built once serve each
        // later question.
        _yes = MenuKit.Button(_panel, "Yes", "", Vector2.Zero, Vector2.Zero, new Vector2(Inset), 300f, primary: true, () => Answer(_onYes), ButtonHeight);
        _no = MenuKit.Button(_panel, "No", "", new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(-Inset, Inset), 300f, primary: false, () => Answer(_onNo), ButtonHeight);
        UiTheme.Style(MenuKit.LabelOf(_no), UiTheme.ButtonFont(primary: true), bold: true);
        MenuSkin.OneLine(MenuKit.LabelOf(_no));
        UiTheme.FramePanel(_panel, 22f, -6f);
        (_yes.Walk, _no.Walk) = (UiWalk.Explicit, UiWalk.Explicit);
        (_yes.Right, _yes.Left, _no.Right, _no.Left) = (_no, _no, _yes, _yes);
        _canvas.Object.SetActive(false);
    }

    protected override void OnUpdate()
    {
        // Closed in frame 500, the answer runs in 501 at the earliest, while Blocking still holds;
        // Blocking ends in 502. The field is emptied before the call, since the answer may itself
        // open this dialog again.
        if (_pending is { } answer && Clock.Frame > _closedFrame)
        {
            _pending = null;
            answer();
        }

        if (!_open) return;
        // The button that gets the selection is No, or the only one there is in a notice, so a
        // hasty confirm does no harm to a question. It is selected again whenever the selection
        // has left both buttons, except on touch.
        var safe = _notice ? _yes : _no;
        if (MenuInput.Last != MenuDevice.Touch && !_yes.IsSelected && (_notice || !_no.IsSelected)) UiEvents.Select(safe.Object);
        // Without a third answer, backing out of a question counts as No; in a notice it counts as
        // the one button.
        if (MenuInput.BackPressed()) Answer(_notice ? _onYes : _onBack ?? _onNo);
        if (Mouse.Locked) (Mouse.Locked, Mouse.Visible) = (false, true);
    }

    protected override void OnDestroyed()
    {
        UiEvents.Close(this);
        // A newer instance may already stand in the field, and must stay there.
        if (_inst == this) _inst = null;
    }

    private void Open(string title, string body, string yes, string? no, Action? onYes, Action? onNo, bool danger)
    {
        // If a dialog is replaced while open, the selection is one of its own buttons. Keeping the
        // earlier value lets Hide return to the menu below.
        if (!_open) _selectedBefore = UiEvents.Selected;
        UiEvents.Open(this);
        (_open, _notice, _onYes, _onNo, _onBack, _pending) = (true, no is null, onYes, onNo, null, null);
        _title.Text = title;
        _body.Text = body ?? "";
        MenuKit.LabelOf(_yes).Text = yes;
        MenuKit.LabelOf(_no).Text = no ?? "";
        _yes.Object.Get<RaisedButton>()!.SetLook(danger ? ButtonLook.Danger : ButtonLook.Primary);
        _no.Object.SetActive(!_notice);
        // Two insets and a gap of 20 come off the width: (860 - 68 - 20) / 2 gives 386 for each
        // button, or 486 on the compact width of 1060.
        var half = (Width - 2f * Inset - 20f) / 2f;
        foreach (var button in (ReadOnlySpan<UiButton>)[_yes, _no])
            button.Object.Get<UiRect>()!.SizeDelta = new Vector2(_notice ? Width - 2f * Inset : half, ButtonHeight);
        var empty = _body.Text.Length == 0;
        // The height is measured at the wrapped width and rounded up, with 4 to spare. A text of
        // 61.3 gives 66, and the panel is then 104 + 66 + 60 = 230 plus the buttons.
        var height = empty ? 0f : MathF.Ceiling(_body.HeightFor(Width - 2f * Inset)) + 4f;
        _body.Rect.SizeDelta = new Vector2(Width - 2f * Inset, height);
        _panel.SizeDelta = new Vector2(Width, ButtonHeight + (empty ? Bare : BodyTop + height + UnderBody));
        _canvas.Object.SetActive(true);
        _blur.Capture(live: true);
        // Set anew by each Open, so a question that replaces another also waits before it can be
        // answered.
        _armAt = Clock.RealTime + ArmSeconds;
        UiEvents.Select((_notice ? _yes : _no).Object);
        (Mouse.Locked, Mouse.Visible) = (false, true);
    }

    private void Answer(Action? answer)
    {
        // A press that comes too early is dropped, not kept for later.
        if (!_open || Clock.RealTime < _armAt) return;
        // A notice has the same callback for yes and no, so each way out of it sounds like a
        // confirmation.
        if (answer == _onYes) MenuSound.Confirm();
        else MenuSound.Back();
        _pending = answer;
        Hide();
    }

    private void Hide()
    {
        _open = false;
        _closedFrame = Clock.Frame;
        _blur.Clear();
        _canvas.Object.SetActive(false);
        // The menu below may have been hidden or destroyed meanwhile; then nothing is selected
        // here.
        if (_selectedBefore is { Active: true } before && before.Exists()) UiEvents.Select(before);
        _selectedBefore = null;
        UiEvents.Close(this);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}
