namespace Quellor;

/// <summary>A badge as the dialogs about it show it.</summary>
public static class MapBadgeCard
{
    private static readonly Color[] Metals = [UiTheme.InkFaint, Color.Hex("#c9ced6"), Color.Hex("#ffc24a"), Color.Hex("#bfe6df"), Color.Hex("#86d2ff")];

    /// <param name="next">It is still to be earned.</param>
    public static void Fill(UiRect art, int level, bool next)
    {
        var (middle, low, metal) = (new Vector2(0.5f), new Vector2(0.5f, 0f), Metals[MapBadgeRules.Clamp(level)]);
        UiKit.Image("Glow", art, middle, middle, new Vector2(0f, 14f), new Vector2(190f), metal.WithAlpha(0.22f), UiKit.SoftDot);
        art.Icon(HudIcons.Get(HudIcons.Medal), 108f, next ? metal.WithAlpha(0.55f) : metal).Rect.Position = new Vector2(0f, 16f);
        var name = UiKit.Text("Badge", art, low, low, Vector2.Zero, new Vector2(art.Width, 28f), 22, TextAlign.Center, metal, bold: true);
        MenuSkin.OneLine(name);
        name.Text = MapBadgeRules.Name(level);
    }
}
