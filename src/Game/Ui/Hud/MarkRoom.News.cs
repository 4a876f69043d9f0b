namespace Quellor;

// Whatever is told over the fight for a while keeps marks off its words.
internal static partial class MarkRoom
{
    private const float LeastAlpha = 0.1f;

    private static readonly List<News> Told = new(16);

    /// <param name="Part">Of the display.</param>
    /// <param name="Whole">It is a picture, or a plate full of lines.</param>
    private sealed record News(UiRect Part, bool Whole)
    {
        /// <summary>Found when it is first seen: by then it is built.</summary>
        public List<UiText>? Words;
    }

    /// <summary>Said once by whoever shows something large. What isn't seen takes no room.</summary>
    /// <param name="part">Of the display.</param>
    /// <param name="whole">All of its box counts, not only what is written there.</param>
    public static void KeepOff(UiRect part, bool whole = false) => Told.Add(new News(part, whole));

    private static void TakeNews(UiRect hud)
    {
        for (var i = Told.Count - 1; i >= 0; i--)
        {
            var news = Told[i];
            if (!news.Part.Exists()) Told.RemoveAt(i);
            else if (!Shows(news.Part, hud)) continue;
            else if (news.Whole) Take(hud, news.Part);
            else
            {
                if (news.Words is null) news.Part.Object.GetInChildren(news.Words = [], includeInactive: true);
                foreach (var text in news.Words)
                    if (text is { Enabled: true, Text.Length: > 0, Color.A: > LeastAlpha } && Shows(text.Rect, hud)) TakeWords(hud, text);
            }
        }
    }

    private static bool Shows(UiRect part, UiRect hud)
    {
        if (!part.Object.Active) return false;
        var alpha = 1f;
        for (var rect = part; rect.Exists() && rect != hud; rect = rect.Parent) alpha *= rect.Object.Get<CanvasGroup>()?.Alpha ?? 1f;
        return alpha > LeastAlpha;
    }

    private static void TakeWords(UiRect hud, UiText text)
    {
        var (size, room) = (text.Rect.Size, text.DrawnFontSize / text.FontSize * new Vector2(text.PreferredWidth, text.PreferredHeight));
        if (text.Wrap) room.X = Math.Min(room.X, size.X);
        var free = size - room;
        var low = new Vector2((int)text.Align % 3 * 0.5f, 1f - (int)text.Align / 3 * 0.5f) * free;
        Take(hud, text.Rect, low, low + room);
    }
}
