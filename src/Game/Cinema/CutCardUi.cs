/*
 * Builds two groups of words in the constructor, a card and a closing title, both hidden, and then
 * only changes their opacity, scale and text. The owner calls Card and Title with an alpha from 0
 * to 1, which drives both the fading and the growth of the rules. At 0 both return early, before
 * texts or sizes are touched. New words on the card go through Say, which measures them and keeps
 * the title's scale for the frames that follow.
 */
namespace Quellor;

/// <summary>Large words over a film: who it shows, at the lower left, and the title of a run that was won, in the middle. Drawn as visibly as its owner says each frame.</summary>
public sealed class CutCardUi
{
    /// <summary>
    /// One above the canvas with the bars and edges (8), and below the one with the static and the
    /// flash (90).
    /// </summary>
    private const int Order = 9;
    private const float TitleRoom = 1100f, RuleWidth = 460f, EndRuleWidth = 620f;

    private readonly CanvasGroup _card, _end;
    private readonly UiImage _shade, _rule, _endRule, _plate, _plateEdge;
    private readonly LocText _kicker, _title, _job, _counterTag, _counter, _skip, _endTitle, _endSub;
    /// <summary>
    /// What the card was last laid out for. It starts with nulls, so the first visible card differs
    /// from it and is laid out, even if its strings are empty.
    /// </summary>
    private (string, string, string, string) _shown;
    /// <summary>
    /// Scale that makes the name fit into TitleRoom. Say sets it, and Card multiplies it into the
    /// scale of each visible frame.
    /// </summary>
    private float _fit = 1f;

    public CutCardUi(Transform owner)
    {
        var canvas = Canvas.Create("MatchCutsCanvas", Order, parent: owner);
        canvas.LeastWidth = CinematicOverlay.WordsWidth;
        var root = canvas.Rect;
        _shade = UiKit.ScrimSide(root, left: true, width: 0.58f, alpha: 0f);
        var safe = MenuKit.Safe(root);
        var card = UiKit.Rect("Card", safe, Vector2.Zero, Vector2.Zero, new(120f, 116f), new(1200f, 300f));
        _card = Faded(card);
        // Plate and edge have no size yet: Say gives them one once the words can be measured.
        _plate = UiKit.Image("Plate", card, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.012f, 0.014f, 0.016f, 0.8f), HudArt.FadeRight);
        _plateEdge = UiKit.Image("PlateEdge", card, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.AccentA(0.9f), UiKit.White);
        _kicker = Line("Kicker", 254f, 22, UiTheme.Accent);
        _title = Line("Title", 150f, 84, UiKit.Ink);
        _rule = UiKit.Image("Rule", card, Vector2.Zero, new(0f, 0.5f), new(0f, 142f), Vector2.Zero, UiTheme.Accent, UiKit.White);
        _job = Line("Job", 88f, 32, UiKit.Ink, bold: false);
        _counterTag = Line("CounterTag", 50f, 16, UiTheme.AccentA(0.85f));
        _counterTag.Text = "COUNTER";
        _counter = Line("Counter", 6f, 32, UiTheme.Accent);
        // Hangs beside the card and not in it, so the card's opacity doesn't reach it; Card has to
        // fade it separately, as it does the shade.
        _skip = UiKit.Text("Skip", safe, Vector2.UnitX, Vector2.UnitX, new(-120f, 108f), new(500f, 24f), 18, TextAlign.BottomRight, UiKit.Ink, bold: true);

        var middle = new Vector2(0.5f);
        var end = UiKit.Rect("ExtractionTitle", safe, middle, middle, new(0f, 110f), new(1400f, 240f));
        _end = Faded(end);
        UiKit.Image("TitleBand", end, middle, middle, new(0f, 12f), new(4_000f, 300f), Color.Black.WithAlpha(0.45f), HudArt.CentreBand);
        _endTitle = UiKit.Text("Title", end, middle, middle, new(0f, 40f), new(1400f, 130f), 116, TextAlign.Center, UiKit.Ink, bold: true);
        _endRule = UiKit.Image("Rule", end, middle, middle, new(0f, -34f), Vector2.Zero, UiTheme.Accent, UiKit.White);
        _endSub = UiKit.Text("Sub", end, middle, middle, new(0f, -70f), new(1400f, 44f), 34, TextAlign.Center, UiKit.Ink, bold: true);
        UiTheme.Apply(root, hud: true);
        // Has to come last, since it writes to the groups, the shade and the skip line made above.
        Clear();

        LocText Line(string name, float y, int size, Color color, bool bold = true) =>
            UiKit.Text(name, card, Vector2.Zero, Vector2.Zero, new(0f, y), new(1200f, size + 12f), size, TextAlign.BottomLeft, color, bold);

        static CanvasGroup Faded(UiRect rect)
        {
            var group = rect.Object.Add<CanvasGroup>();
            (group.Alpha, group.BlocksPointer) = (0f, false);
            return group;
        }
    }

    /// <param name="counter">How to beat him; may be empty.</param>
    /// <param name="alpha">0 hides the card.</param>
    public void Card(string kicker, string name, string job, string counter, float alpha)
    {
        // These three lines run at 0 too, because they are what hides the card, the shade and the
        // skip line.
        _card.Alpha = alpha = Maths.Clamp01(alpha);
        _shade.Color = Color.Black.WithAlpha(0.62f * alpha);
        _skip.Enabled = alpha > 0f;
        if (alpha <= 0f) return;
        // Measuring and laying out happen only when one of the four strings changes, not in every
        // frame of the film.
        if (_shown != (kicker, name, job, counter)) Say(kicker, name, job, counter);
        _skip.Text = CutInput.SkipHint;
        _skip.Color = UiKit.Ink.WithAlpha(0.8f * alpha);
        // The name shrinks into place while the rule grows: from 1.1 to 1 times the fit, so with a
        // fit of 0.8 it goes from 0.88 to 0.8.
        var settled = Maths.Rise(0f, 1f, alpha);
        _title.Rect.Scale = new Vector2((1.1f - 0.1f * settled) * _fit);
        _rule.Rect.SizeDelta = new Vector2(RuleWidth * settled, 3f);
    }

    /// <summary>The title of a run that was won.</summary>
    public void Title(string big, string sub, float alpha)
    {
        // Below this line nothing is updated at 0, so the old words stay in the hidden group until
        // the next visible call replaces them.
        _end.Alpha = alpha = Maths.Clamp01(alpha);
        if (alpha <= 0f) return;
        (_endTitle.Text, _endSub.Text) = (big, sub);
        var settled = Maths.Rise(0f, 1f, alpha);
        _endTitle.Rect.Scale = new Vector2(1.08f - 0.08f * settled);
        _endRule.Rect.SizeDelta = new Vector2(EndRuleWidth * settled, 3f);
    }

    public void Clear()
    {
        Card("", "", "", "", 0f);
        Title("", "", 0f);
    }

    /// <summary>
    /// Fills in the words first, because the widths below are measured from the new texts.
    /// </summary>
    private void Say(string kicker, string name, string job, string counter)
    {
        _shown = (kicker, name, job, counter);
        (_kicker.Text, _title.Text, _job.Text, _counter.Text) = (kicker, name, job, counter);
        _counterTag.Enabled = _counter.Enabled = counter.Length > 0;
        var width = _title.PreferredWidth;
        // Only ever shrinks: a name 1375 wide gets 0.8, one of 600 stays at 1. The inner Max keeps
        // an empty name from dividing by zero.
        _fit = Math.Min(1f, TitleRoom / Math.Max(width, 1f));
        // The plate ends above the row that isn't there.
        var foot = counter.Length > 0 ? -6f : 76f;
        // The name counts with its scaled width, the counter only if there is one. The top stays
        // at 292, so the plate is 298 high with a counter and 216 without; a widest line of 700
        // makes it 948 wide.
        var widest = Math.Max(Math.Max(_job.PreferredWidth, _kicker.PreferredWidth), Math.Max(counter.Length > 0 ? _counter.PreferredWidth : 0f, width * _fit));
        (_plate.Rect.Position, _plate.Rect.SizeDelta) = (new(-28f, foot), new(Math.Min(widest + 248f, 1300f), 292f - foot));
        (_plateEdge.Rect.Position, _plateEdge.Rect.SizeDelta) = (new(-28f, foot), new(4f, 292f - foot));
    }
}
