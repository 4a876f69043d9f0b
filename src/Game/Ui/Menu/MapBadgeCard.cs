/*
 * Draws a map badge into the art area of a dialog, with glow, emblem and name in the tint of its
 * level; MapBadgeDialogs hands Fill over as the dialog's picture.
 */
namespace Quellor;

/// <summary>A badge as the dialogs about it show it.</summary>
public static class MapBadgeCard
{
    /// <param name="next">It is still to be earned.</param>
    public static void Fill(UiRect art, int level, bool next)
    {
        var (middle, low, metal) = (new Vector2(0.5f), new Vector2(0.5f, 0f), MapBadgeArt.TintOf(level));
        UiKit.Image("Glow", art, middle, middle, new Vector2(0f, 14f), new Vector2(190f), metal.WithAlpha(0.22f), UiKit.SoftDot);
        var badge = UiKit.Rect("Place", art, middle, middle, new Vector2(0f, 16f), new Vector2(112f));
        // Only the emblem sits in this group, so glow and name keep their strength when it pales
        // to 0.65.
        badge.Object.Add<CanvasGroup>().Alpha = next ? 0.65f : 1f;
        MapBadgeArt.Show(badge, level);
        var name = UiKit.Text("Badge", art, low, low, Vector2.Zero, new Vector2(art.Width, 28f), 22, TextAlign.Center, metal, bold: true);
        MenuSkin.OneLine(name);
        name.Text = MapBadgeRules.Name(level);
    }
}
