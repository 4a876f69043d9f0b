/*
 * Lets the player choose an outfit on one tab and put gun skins on or off on the other. Build
 * makes the tiles of both tabs at once, and Show only switches which half is active. A click runs
 * one of the Wear methods, which change PlayerOutfits or GunSkins and play a sound but touch no
 * tile. The Changed events of those two call Refresh, which sets the tags again. Animate fills in
 * the pictures of the guns later.
 */
namespace Quellor;

/// <summary>What the player wears, tried on by the soldier behind the page, and what his guns wear.</summary>
public sealed class OutfitPage : MenuScreen
{
    private const float ColumnWidth = 620f, SkinHeight = 236f, SkinPictureHeight = 122f;

    private readonly List<(OutfitDef Def, UiButton Tile, LocText Tag)> _choices = [];
    private readonly List<(WeaponData Gun, UiButton Tile, LocText Tag, SkinPicture Picture)> _skins = [];
    private MenuTabs _tabs = null!;
    private UiRect _outfits = null!;
    private UiRect _guns = null!;

    /// <summary>Pictures of guns are taken one a frame.</summary>
    private int _pictures;

    public override string Stage => "Outfit";

    protected override string Title => "OUTFIT";

    /// <summary>
    /// The id of the chosen outfit serves as an index here, so _choices must stay in the order of
    /// OutfitDefs.All with ids that count up from 0. Without owned guns the second tab has no tile
    /// to offer, and its tab button takes the focus.
    /// </summary>
    protected override UiSelectable? First => _tabs.Shown == 0 ? _choices[PlayerOutfits.Selected].Tile : _skins.Count > 0 ? _skins[0].Tile : _tabs.Button(1);

    protected override void BuildBackdrop() => UiKit.ScrimSide(Root, left: true, width: 0.62f, alpha: 0.9f);

    protected override void Build()
    {
        var column = Body.Line().Column(18f, ColumnWidth);
        _tabs = MenuTabs.Create(column, ["OUTFITS", "GUN SKINS"], Turn);
        _outfits = column.Column(18f);
        foreach (var outfit in OutfitDefs.All)
        {
            var tile = _outfits.Tile(outfit.displayName, 200f, () => Wear(outfit));
            var card = tile.Object.Get<UiRect>()!;
            card.Text(UiTheme.TypeRole.Value, outfit.displayName.ToUpperInvariant());
            card.Text(UiTheme.TypeRole.Caption, outfit.line);
            card.Gap();
            card.Text(UiTheme.TypeRole.Caption, outfit.kit, UiTheme.InkFaint).FontSize = 18;
            _choices.Add((outfit, tile, card.Tag("WORN")));
        }

        _guns = column.AddChild("Guns");
        _guns.Grow = 1f;
        // Refresh below walks _skins as well as _choices, so both must be filled before it runs.
        BuildSkins();
        Hints.Set(KeyHintBar.Select, MenuTabs.Hint, KeyHintBar.Back(Back));
        PlayerOutfits.Changed.Listen(this, Refresh);
        GunSkins.Changed.Listen(this, Refresh);
        Refresh();
        Show(0);
    }

    protected override void ReadKeys() => _tabs.ReadKeys();

    protected override void Animate()
    {
        // _pictures is the index of the next tile without a picture. Leaving the tab pauses the
        // work, and coming back goes on from the same gun.
        if (_tabs.Shown != 1 || _pictures >= _skins.Count) return;
        _skins[_pictures].Picture.Show(_skins[_pictures].Gun);
        _pictures++;
    }

    private void BuildSkins()
    {
        var guns = GunSkins.OwnedGuns();
        if (guns.Count == 0)
        {
            _guns.Object.Add<UiStack>();
            _guns.Gap(40f);
            _guns.Text(UiTheme.TypeRole.Heading, GunSkinRules.EmptyLine, UiTheme.InkDim, TextAlign.Center);
            return;
        }

        var list = MenuList.Create(_guns, step: SkinHeight).Content;
        // Room for the ring around the one that is chosen.
        list.Object.Get<UiStack>()!.Padding = new Vector4(4f);
        var grid = list.Grid(2);
        foreach (var gun in guns)
        {
            var tile = grid.Tile(gun.Name, SkinHeight, () => Wear(gun));
            var card = tile.Object.Get<UiRect>()!;
            card.Gap(14f);
            var picture = SkinPicture.Create(card, SkinPictureHeight);
            var name = card.Text(UiTheme.TypeRole.Label, align: TextAlign.Center);
            (name.Raw, name.Text, name.FontSize) = (true, GunSkins.Title(gun), 22f);
            MenuSkin.OneLine(name);
            _skins.Add((gun, tile, card.Tag("EQUIPPED"), picture));
        }
    }

    private void Turn(int tab)
    {
        Show(tab);
        // Focus comes after Show, because First looks at the tab that is shown.
        Focus(First);
    }

    private void Show(int tab)
    {
        _outfits.Object.SetActive(tab == 0);
        _guns.Object.SetActive(tab == 1);
        _tabs.Show(tab);
    }

    private static void Wear(OutfitDef outfit)
    {
        PlayerOutfits.Select(outfit.id);
        MenuSound.Confirm();
    }

    /// <summary>Puts its skin on, or takes it off.</summary>
    private static void Wear(WeaponData gun)
    {
        // Whether the skin is worn decides which call is made, and the result of that call decides
        // the sound.
        if (GunSkins.IsWorn(gun) ? GunSkins.Unequip(gun) : GunSkins.Equip(gun)) MenuSound.Confirm();
        else MenuSound.Refuse();
    }

    private void Refresh()
    {
        // The label's parent is switched, so that the whole tag goes and not just its text.
        foreach (var (def, _, tag) in _choices) tag.Rect.Parent!.Object.SetActive(def.id == PlayerOutfits.Selected);
        foreach (var (gun, _, tag, _) in _skins) tag.Rect.Parent!.Object.SetActive(GunSkins.IsWorn(gun));
    }
}
