/*
 * Measures the texts and controls below a scene object and yields a line for each fault of layout.
 * Faults picks the visible texts, works out with Ink where their letters are, passes both lists to
 * Covered, and then holds each text against its screen or mask, its plate, its own box and the
 * texts before it. The two lists run in parallel, so an index must mean the same text in both.
 * Nothing is measured before the result is enumerated, so the layout has to be settled by then.
 */
using System.Text.RegularExpressions;

namespace Quellor.Game.Tests;

/// <summary>Looks at what shows on canvases as a player would: is every word whole, alone in its place, and on the screen?</summary>
internal static class ScreenFit
{
    /// <summary>Units by which something may stick out: shadows of letters and rounding.</summary>
    private const float Slack = 4f;

    /// <summary>What is cut off or covered, a line each.</summary>
    public static IEnumerable<string> Faults(SceneObject screen)
    {
        List<UiText> texts = [];
        screen.GetInChildren(texts);
        // Transparency is tested twice, in the text's own colour and in the groups above it.
        var shown = texts.Where(static text => text.Enabled && text.Text.Trim().Length > 0 && text.Color.A > 0.02f && Alpha(text.Rect) > 0.02f).ToList();
        var places = shown.ConvertAll(Ink);
        foreach (var fault in Covered(screen, shown, places)) yield return fault;
        for (var i = 0; i < shown.Count; i++)
        {
            var (text, ink) = (shown[i], places[i]);
            var view = Mask(text.Rect)?.CanvasBounds();
            // Scrolled out of sight.
            if (view is { } seen && (ink.Center.Y > seen.Top || ink.Center.Y < seen.Y)) continue;
            // Without a mask, the topmost rect stands for the screen.
            var room = view ?? Whole(text.Rect).CanvasBounds();
            // A masked text is checked only at its sides, since a list that scrolls may cut a row
            // at its upper or lower edge.
            if (ink.X < room.X - Slack || ink.Right > room.Right + Slack || (view is null && (ink.Y < room.Y - Slack || ink.Top > room.Top + Slack))) yield return $"\"{text.Text}\" runs off the screen";
            if (Plate(text) is { } plate && (ink.X < plate.X - Slack || ink.Right > plate.Right + Slack || ink.Y < plate.Y - Slack || ink.Top > plate.Top + Slack))
                yield return $"\"{text.Text}\" is larger than what it stands on";
            // Without wrapping the width is unlimited, so only line breaks in the text itself add
            // height.
            if (text.Truncate && text.Measure(text.Text, text.DrawnFontSize, text.Wrap ? text.Rect.Width : float.PositiveInfinity).Height > text.Rect.Height + Slack) yield return $"\"{text.Text}\" loses lines";
            if (text.Wrap && TooLong(text) is { } word) yield return $"\"{word}\" is broken in its middle";
            // Looking only at earlier texts reports a pair once. Texts under different masks
            // aren't compared, as one may be scrolled away beneath the other.
            for (var j = 0; j < i; j++)
                if (ReferenceEquals(Mask(shown[j].Rect), Mask(text.Rect)) && Overlap(places[j], ink)) yield return $"\"{text.Text}\" lies on \"{shown[j].Text}\"";
        }
    }

    /// <summary>What can be pressed covers neither words nor anything else that can.</summary>
    private static IEnumerable<string> Covered(SceneObject screen, List<UiText> texts, List<Rect> places)
    {
        List<UiSelectable> controls = [];
        screen.GetInChildren(controls);
        // Bounds of a control inside a mask may reach beyond what is seen of it, so it is left
        // out.
        controls.RemoveAll(static control => Mask(control.Object.Get<UiRect>()) is not null);
        foreach (var control in controls)
        {
            var place = control.Object.Get<UiRect>()!.CanvasBounds();
            // A control's own label is below it in the hierarchy and doesn't count as covered.
            for (var i = 0; i < texts.Count; i++)
                if (Mask(texts[i].Rect) is null && !texts[i].Transform.IsBelow(control.Transform) && Overlap(places[i], place)) yield return $"\"{texts[i].Text}\" is covered by {control.Object.Name}";
            // Skipping up to its own index takes each pair once. Controls nested in one another
            // are meant to overlap.
            foreach (var other in controls.Skip(controls.IndexOf(control) + 1))
                if (!other.Transform.IsBelow(control.Transform) && !control.Transform.IsBelow(other.Transform) && Overlap(other.Object.Get<UiRect>()!.CanvasBounds(), place))
                    yield return $"{other.Object.Name} is covered by {control.Object.Name}";
        }
    }

    /// <summary>A word that no line has room for. Chinese and Japanese may break anywhere.</summary>
    private static string? TooLong(UiText text) => Regex.Replace(text.Text, "<[^>]*>", "").Split(' ', '\n', '-', '–', '/', '·')
        .FirstOrDefault(word => word.All(static letter => letter is < '\u2E80' or > '\u9FFF') && text.Measure(word, text.DrawnFontSize).Width > text.Rect.Width + 0.5f);

    /// <summary>Where its letters are, in canvas units, without the room between lines.</summary>
    private static Rect Ink(UiText text)
    {
        var box = text.Rect.CanvasBounds();
        var size = text.Measure(text.Text, text.DrawnFontSize, text.Wrap ? text.Rect.Width : float.PositiveInfinity);
        // Whatever is drawn smaller as a whole has smaller letters.
        var scale = text.Rect.Height > 1f ? box.Height / text.Rect.Height : 1f;
        size = size with { Width = size.Width * scale, Height = size.Height * scale };
        // At size 20 and scale 1, a measured height of 24 becomes 24 - 9 = 15.
        var height = Math.Max(1f, size.Height - text.DrawnFontSize * scale * 0.45f);
        // Relies on the order of the alignment values, three to a row: the remainder chooses left,
        // centre or right, the quotient top, middle or bottom. A value of 5 gives 2 and 1, right
        // and middle.
        var x = ((int)text.Align % 3) switch { 0 => box.X, 1 => box.Center.X - size.Width / 2f, _ => box.Right - size.Width };
        var middle = ((int)text.Align / 3) switch { 0 => box.Top - size.Height / 2f, 1 => box.Center.Y, _ => box.Y + size.Height / 2f };
        return new Rect(x, middle - height / 2f, size.Width, height);
    }

    /// <summary>
    /// Both directions must overlap by more than Slack; rects apart from each other give a negative
    /// number.
    /// </summary>
    private static bool Overlap(Rect a, Rect b) => Math.Min(a.Right, b.Right) - Math.Max(a.X, b.X) > Slack && Math.Min(a.Top, b.Top) - Math.Max(a.Y, b.Y) > Slack;

    /// <summary>The button or card around it.</summary>
    private static Rect? Plate(UiText text)
    {
        // Starts at the parent and stops at the nearest match, so a button within a card is
        // measured as the button.
        for (var at = text.Rect.Parent; at is not null; at = at.Parent)
            if (at.Object.Get<UiButton>() is not null || at.Object.Name == "Card") return at.CanvasBounds();
        return null;
    }

    private static UiRect Whole(UiRect at) => at.Parent is { } above ? Whole(above) : at;

    /// <summary>
    /// The rect itself is looked at first, then its parents; null means that nothing masks it.
    /// </summary>
    private static UiRect? Mask(UiRect? at)
    {
        while (at is not null && at.Object.Get<UiMask>() is null) at = at.Parent;
        return at;
    }

    /// <summary>
    /// Groups multiply: 0.5 within 0.5 leaves 0.25. A rect without a group counts as 1.
    /// </summary>
    private static float Alpha(UiRect? at)
    {
        var alpha = 1f;
        for (; at is not null; at = at.Parent) alpha *= at.Object.Get<CanvasGroup>()?.Alpha ?? 1f;
        return alpha;
    }
}
