/*
 * Centres its own image behind the words of another element, or behind the whole element, and
 * places it again only when the watched text, size, position or visibility changes.
 */
namespace Quellor;

/// <summary>Keeps a scrim right behind the words of its text, late in every frame.</summary>
[Order(late: 9000)]
public sealed class ScrimFit : Component
{
    public UiRect? target;

    /// <summary>Units around the words.</summary>
    public float pad = 24f;

    /// <summary>False: as large as the target itself.</summary>
    public bool fitText = true;

    private (string? Text, Vector2 Size, Vector2 Position, bool Visible) _seen = (null, default, default, false);
    private bool _fitted;

    public void Fit()
    {
        var image = Object.Get<UiImage>()!;
        if (!target.Exists())
        {
            image.Enabled = false;
            return;
        }

        var text = fitText ? target.Object.Get<UiText>() : null;
        var now = (text?.Text, target.Size, target.Position, target.Object.Active && text?.Text is not "");
        if (_fitted && now == _seen) return;
        (_seen, _fitted) = (now, true);
        image.Enabled = now.Item4;
        if (!image.Enabled) return;

        var size = target.Size;
        // A target no taller than one unit can't limit the words, so their preferred height counts
        // alone.
        var block = text is null ? size : new Vector2(Math.Min(size.X, text.PreferredWidth), size.Y > 1f ? Math.Min(size.Y, text.PreferredHeight) : text.PreferredHeight);
        var center = size * 0.5f;
        if (text is not null)
        {
            var free = (size - block) * 0.5f;
            // Align counts in rows of three. In a 200 by 100 target, words of 80 by 20 with Align
            // 0 leave free at (60, 40), moving the centre from (100, 50) to (40, 90).
            center += new Vector2(free.X * ((int)text.Align % 3 - 1), free.Y * (1 - (int)text.Align / 3));
        }

        var parent = image.Rect.Parent!;
        // Pad counts on both sides, so 24 adds 48.
        image.Rect.Place(new Vector2(0.5f), new Vector2(0.5f), parent.From(target, center) - parent.Size * 0.5f, block + new Vector2(2f * pad));
    }

    protected override void OnLateUpdate() => Fit();
}
