/*
 * Lays out a run's card in the middle of the screen with a line of news and an OK button beneath
 * it. Build draws the card, and OnOpened starts the sharing, whose progress comes back as texts
 * for that line.
 */
namespace Quellor;

/// <summary>Shows the picture of a run while it is made for others.</summary>
public sealed class ShareCardScreen : MenuScreen
{
    private const float Scale = 0.92f;

    private LocText _said = null!;
    private UiButton _done = null!;

    /// <summary>
    /// Set it before Build, which draws it; OnOpened shares the same one.
    /// </summary>
    public RunSummary Run { get; set; } = new();

    protected override bool HidesBelow => false;

    protected override UiSelectable First => _done;

    protected override void Build()
    {
        var middle = new Vector2(0.5f);
        var frame = UiKit.Rect("Frame", Safe, middle, middle, new Vector2(0f, 60f), new Vector2(RunShare.CardW, RunShare.CardH));
        frame.Scale = new Vector2(Scale);
        frame.Object.Add<UiMask>();
        RunShare.Build(frame, Run);
        // The card's lower edge, measured from the middle: a height of 1000 would give 60 - 460 =
        // -400.
        var below = 60f - RunShare.CardH * 0.5f * Scale;
        _said = UiKit.Text("Said", Safe, middle, new Vector2(0.5f, 1f), new Vector2(0f, below - 22f), new Vector2(1000f, 36f), 26, TextAlign.Center, UiTheme.Accent, bold: true);
        MenuSkin.OneLine(_said);
        _done = MenuKit.Button(Safe, "Done", "OK", middle, new Vector2(0.5f, 1f), new Vector2(0f, below - 74f), 320f, primary: true, Back);
    }

    protected override void OnOpened() => RunShare.Share(this, Run, said => _said.Text = said);
}
