/*
 * Builds a row of numbered boxes that fade in one after another, each with a sound. Create makes
 * them and sets them to time 0, so they start unseen; the owner then calls Play with the running
 * time. Say can change the texts meanwhile without starting the fading again.
 */
namespace Quellor;

/// <summary>Buy it, use it, know what it does: three boxes along the foot of a card.</summary>
public sealed class BriefingSteps : Component
{
    public const float Height = 136f;

    private const float From = 0.7f, Apart = 0.26f, Comes = 0.4f;

    private readonly List<CanvasGroup> _boxes = [];
    private readonly List<LocText> _texts = [];
    /// <summary>
    /// How many boxes have sounded; it never falls, so going back in time doesn't repeat a sound.
    /// </summary>
    private int _heard;

    public static BriefingSteps Create(UiRect parent, (string Head, string Text)[] steps)
    {
        var line = parent.Line(Height, 18f);
        var made = line.Object.Add<BriefingSteps>();
        for (var i = 0; i < steps.Length; i++)
        {
            var box = line.Card(height: Height);
            box.Grow = 1f;
            var stripe = UiKit.Image("Stripe", box, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(5f, 0f), UiTheme.Accent).Rect;
            (stripe.Floats, stripe.AnchorMax) = (true, new Vector2(0f, 1f));
            var head = box.Line(40f, 16f);
            var number = head.Text(UiTheme.TypeRole.Heading, Numbers.Of(i + 1), UiTheme.Accent);
            (number.Raw, number.Wrap) = (true, false);
            var word = head.Text(UiTheme.TypeRole.Label, steps[i].Head);
            (word.Wrap, word.Rect.Grow) = (false, 1f);
            MenuSkin.OneLine(word);
            made._texts.Add(box.Text(UiTheme.TypeRole.Caption, "", UiKit.Ink));
            made._boxes.Add(box.Object.Add<CanvasGroup>());
        }

        made.Say(steps);
        made.Play(0f);
        return made;
    }

    /// <summary>
    /// Heads stay as built. Give at least as many steps as there are boxes, or the index runs out
    /// of range.
    /// </summary>
    public void Say((string Head, string Text)[] steps)
    {
        for (var i = 0; i < _texts.Count; i++) _texts[i].Text = steps[i].Text;
    }

    /// <param name="time">Seconds since the card has come.</param>
    public void Play(float time)
    {
        for (var i = 0; i < _boxes.Count; i++)
        {
            // Box i starts at 0.7 + 0.26 * i seconds: the third at 1.22, full at 1.62.
            _boxes[i].Alpha = Maths.Rise(0f, Comes, time - From - Apart * i);
            if (_boxes[i].Alpha <= 0f || i < _heard) continue;
            _heard = i + 1;
            AudioPlayer.Cue2D("UI/tick__row", Sfx.Beep, 0.35f, 1.3f + 0.08f * i);
        }
    }
}
