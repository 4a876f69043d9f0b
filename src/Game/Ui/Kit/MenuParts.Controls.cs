namespace Quellor;

// What can be used.
public static partial class MenuParts
{
    public static UiButton Button(this UiRect parent, string label, Action clicked, bool primary = false) =>
        MenuKit.Button(parent, label, label, TopLeft, TopLeft, Vector2.Zero, 0f, primary, clicked);

    /// <summary>A row of plain words that lights up when it is chosen.</summary>
    public static UiButton Item(this UiRect parent, string label, Action clicked, float height = 56f) =>
        MenuKit.Item(parent, label, label, TopLeft, TopLeft, Vector2.Zero, new Vector2(0f, MenuKit.TouchUnits(height, MenuKit.FingerMm)), 30, TextAlign.Left, clicked);

    /// <summary>A plate that can be chosen; its parts stand below each other.</summary>
    /// <param name="height">0 for whatever room there is.</param>
    public static UiButton Tile(this UiRect parent, string name, float height, Action clicked)
    {
        var card = parent.Card(height: height > 0f ? MenuKit.TouchUnits(height, MenuKit.FingerMm) : 0f);
        card.Object.Name = name;
        var tile = card.Object.Add<UiButton>();
        RingWhenChosen(card, 3f);
        card.Object.Add<HoverSelect>();
        tile.Clicked += clicked;
        return tile;
    }

    /// <param name="around">Units between the plate and its ring.</param>
    internal static void RingWhenChosen(UiRect plate, float around)
    {
        var ring = UiKit.Image("Ring", plate, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, ButtonSkin.RingOnDark, ButtonSkin.Ring);
        ring.Rect.Stretch(-around, -around, -around, -around);
        (ring.Rect.Floats, ring.Mode, ring.Density) = (true, UiImageMode.Sliced, 1.2f);
        plate.Object.Add<FocusVisual>(visual => visual.bar = ring);
    }
}
