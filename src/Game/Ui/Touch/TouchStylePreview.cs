/*
 * Shows a row of sample buttons in the current style and opacity. The constructor lays only the
 * map picture, the frame and an empty row; the buttons come with the first Refresh, as no style is
 * remembered until then. Later calls build them anew only when the style has changed, but set the
 * opacity each time.
 */
namespace Quellor;

/// <summary>Some buttons over a map, drawn as the player has just chosen.</summary>
public sealed class TouchStylePreview
{
    public const float Height = 170f;

    private const float Gap = 26f, Scale = 0.66f;

    private static readonly Vector2 Middle = new(0.5f);
    private static readonly string[] Samples = ["Jump", "Reload", "Gadget", "Use", "Ads", "Fire"];

    private readonly List<(TouchSkin Skin, float Alpha)> _skins = [];
    private readonly UiRect _row;
    private TouchButtonStyle? _style;

    public TouchStylePreview(UiRect parent)
    {
        var place = UiKit.Rect("TouchStylePreview", parent, new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(0f, Height));
        place.Object.Add<UiMask>();
        MenuArt.Show(MenuArt.Cover("Scene", place), MapSlots.All.Select(static map => MenuArt.Card(map.id)).FirstOrDefault(static art => art is not null), new Color(0.24f, 0.29f, 0.33f));
        _row = UiKit.Stretch("Buttons", place);
        UiTheme.FramePanel(place);
    }

    public void Refresh()
    {
        if (_style != MobileControlSettings.ButtonStyle) Build();
        foreach (var (skin, alpha) in _skins) skin.SetAlpha(alpha * MobileControlSettings.Opacity);
    }

    /// <summary>A button knows its style from the start.</summary>
    private void Build()
    {
        _style = MobileControlSettings.ButtonStyle;
        // Copied first, since destroying a child may change the list being walked.
        foreach (var old in _row.Transform.Children.ToArray()) old.Object.DestroyNow();
        _skins.Clear();
        var rows = Array.ConvertAll(Samples, static id => TouchHudLayout.TryGet(TouchHudLayout.Specs, id, out var row) ? row : default);
        // Starts half the row's width left of the middle. Two buttons of 100 shrink to 66 and take
        // 158 with the gap: x starts at -79, and their middles lie at -46 and 46.
        var x = -0.5f * (rows.Sum(static row => row.diameter * Scale) + Gap * (rows.Length - 1));
        foreach (var row in rows)
        {
            var diameter = row.diameter * Scale;
            var skin = new TouchSkin(UiKit.Rect(row.id, _row, Middle, Middle, new Vector2(x + 0.5f * diameter, 0f), Vector2.Zero), diameter, row.alpha, TouchSkin.IsPrimary(row.id));
            skin.SetFace(LayoutPiece.IconOf(row.id), row.id == "Use" ? "USE" : "");
            if (row.id == "Gadget") skin.SetCount(2);
            // The table's own alpha is kept, so that repeated refreshes don't multiply the opacity
            // into it again.
            _skins.Add((skin, row.alpha));
            x += diameter + Gap;
        }
    }
}
