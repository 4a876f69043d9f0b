namespace Quellor;

/// <summary>What the player wears, tried on by the soldier behind the page.</summary>
public sealed class OutfitPage : MenuScreen
{
    private const float ColumnWidth = 620f;

    private readonly List<(OutfitDef Def, UiButton Tile, LocText Tag)> _choices = [];

    public override string Stage => "Outfit";

    protected override string Title => "OUTFIT";

    protected override UiSelectable? First => _choices[PlayerOutfits.Selected].Tile;

    protected override void BuildBackdrop() => UiKit.ScrimSide(Root, left: true, width: 0.62f, alpha: 0.9f);

    protected override void Build()
    {
        var column = Body.Line().Column(18f, ColumnWidth);
        foreach (var outfit in OutfitDefs.All)
        {
            var tile = column.Tile(outfit.displayName, 226f, () => Wear(outfit));
            var card = tile.Object.Get<UiRect>()!;
            card.Text(UiTheme.TypeRole.Value, outfit.displayName.ToUpperInvariant());
            card.Text(UiTheme.TypeRole.Caption, outfit.line);
            card.Gap();
            card.Text(UiTheme.TypeRole.Caption, outfit.kit, UiTheme.InkFaint).FontSize = 18;
            _choices.Add((outfit, tile, card.Tag("WORN")));
        }

        PlayerOutfits.Changed.Listen(this, Refresh);
        Refresh();
    }

    private static void Wear(OutfitDef outfit)
    {
        PlayerOutfits.Select(outfit.id);
        MenuSound.Confirm();
    }

    private void Refresh()
    {
        foreach (var (def, _, tag) in _choices) tag.Rect.Parent!.Object.SetActive(def.id == PlayerOutfits.Selected);
    }
}
