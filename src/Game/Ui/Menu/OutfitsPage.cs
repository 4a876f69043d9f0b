/*
 * Lets the player look at outfits on the stage figure, equip one that is open to him, and put gun
 * skins on or off on a second tab. TryOn changes only what is looked at: it dresses the figure and
 * sets _shown, which the equip button follows. Wear changes the lasting choice in PlayerOutfits or
 * GunSkins. Refresh derives all tags and the button from that state, and runs on either Changed
 * event and whenever _shown changes. Closing the page gives the figure its chosen outfit back.
 */
namespace Quellor;

/// <summary>What the player wears, and what his guns wear. The soldier behind the page tries on whatever he looks at.</summary>
public sealed class OutfitsPage : MenuScreen
{
    private const float ColumnWidth = 620f, SkinHeight = 236f, SkinPictureHeight = 122f;

    /// <summary>Small phones get larger type.</summary>
    private static float OutfitHeight => MenuKit.Compact ? 258f : 218f;

    private readonly List<(OutfitDef Def, UiButton Tile, LocText Tag)> _choices = [];
    private readonly List<(WeaponData Gun, UiButton Tile, LocText Tag, SkinPicture Picture)> _skins = [];
    private MenuTabs _tabs = null!;
    private UiRect _outfits = null!;
    private UiRect _guns = null!;
    private UiButton _equip = null!;
    /// <summary>
    /// The outfit being looked at, which need not be the one worn. It starts as the worn one, so
    /// the button has something to describe before anything is tried on.
    /// </summary>
    private OutfitDef _shown = OutfitDefs.Get(PlayerOutfits.Selected);

    /// <summary>Pictures of guns are taken one a frame.</summary>
    private int _pictures;

    public override string Stage => "Outfit";

    protected override string Title => "OUTFIT";

    /// <summary>
    /// Selected is an id used as an index, so _choices must keep ids in step with positions.
    /// Without owned guns the focus falls back to the tab's own button.
    /// </summary>
    protected override UiSelectable? First => _tabs.Shown == 0 ? _choices[PlayerOutfits.Selected].Tile : _skins.Count > 0 ? _skins[0].Tile : _tabs.Button(1);

    /// <summary>A tile of its own, with what is worn. Rows lead here from the soldier's own page.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 35, "OUTFITS", static () => Open<OutfitsPage>())
    {
        Name = "Outfits", Icon = HudIcons.ItemArmor, Shown = static () => MainMenu.PhoneHubOn, Detail = static () => OutfitDefs.Get(PlayerOutfits.Selected).displayName.ToUpperInvariant(),
    });

    protected override void BuildBackdrop() => UiKit.ScrimSide(Root, left: true, width: 0.62f, alpha: 0.9f);

    protected override void Build()
    {
        var column = Body.Line().Column(18f, ColumnWidth);
        _tabs = MenuTabs.Create(column, ["OUTFITS", "GUN SKINS"], Turn);
        _outfits = column.AddChild("Outfits");
        _outfits.Grow = 1f;
        var list = MenuList.OfCards(_outfits, OutfitHeight, gap: 18f);
        foreach (var outfit in OutfitDefs.All)
        {
            var tile = list.Tile(outfit.displayName, OutfitHeight, () =>
            {
                // A click looks at it, and the button beside the figure puts it on. Keys are on it already.
                if (ByPointer) TryOn(outfit);
                else Wear(outfit);
            });
            var card = tile.Object.Get<UiRect>()!;
            card.Object.Get<UiStack>()!.Padding = new Vector4(22f, 12f, 22f, 12f);
            card.Text(UiTheme.TypeRole.Value, outfit.displayName.ToUpperInvariant());
            card.Text(UiTheme.TypeRole.Caption, outfit.line);
            // An outfit without an extra shows its camo alone, with no dangling dot.
            card.Text(UiTheme.TypeRole.Caption, outfit.extra.Length > 0 ? $"{outfit.camo}  ·  {outfit.extra}" : outfit.camo, UiTheme.Accent).FontSize = UiTheme.Readable(18);
            card.Gap();
            card.Text(UiTheme.TypeRole.Caption, outfit.kit, UiTheme.InkFaint).FontSize = UiTheme.Readable(18);
            _choices.Add((outfit, tile, card.Tag("EQUIPPED")));
        }

        var kicker = UiKit.Text("Kicker", Safe, Vector2.One, Vector2.One, new Vector2(-Margin, -88f), new Vector2(600f, 30f), 20, TextAlign.Right, UiTheme.Accent, bold: true);
        (kicker.Tracking, kicker.Text) = (0.16f, "COSMETIC ONLY");
        // The action reads _shown when pressed, not when built, so one button serves all outfits.
        // It must exist before Refresh and Show, which both use it.
        _equip = MenuKit.Button(Safe, "Equip", "EQUIP", Vector2.Zero, Vector2.Zero, new Vector2(Margin + ColumnWidth + 60f, HintRoom), 250f, primary: true, () => Wear(_shown));
        _guns = column.AddChild("Guns");
        _guns.Grow = 1f;
        BuildSkins();
        Hints.Set(KeyHintBar.Select, MenuTabs.Hint, KeyHintBar.Back(Back));
        PlayerOutfits.Changed.Listen(this, Refresh);
        GunSkins.Changed.Listen(this, Refresh);
        // The first call sets tags, focus links and button, since no Changed event has come yet.
        Refresh();
        Show(0);
    }

    protected override void ReadKeys() => _tabs.ReadKeys();

    /// <summary>
    /// Without this the figure would keep wearing, and turning in, an outfit that was only tried
    /// on.
    /// </summary>
    protected override void OnClosed() => MenuStage.I.Live()?.TryOn(null);

    protected override void Animate()
    {
        // With keys or a pad, the selected tile is what the player looks at. Find returns a
        // default tuple when no tile is selected, so a null Tile means there is nothing to try on.
        if (!ByPointer && _choices.Find(static choice => choice.Tile.IsSelected) is { Tile: not null } chosen) TryOn(chosen.Def);
        // Pictures wait until the gun tab is open, and the count of those already taken survives a
        // change of tab.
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
            // _skins stays empty here, which First and Animate both allow for.
            return;
        }

        var grid = MenuList.OfCards(_guns, SkinHeight).Grid(2);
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
        Focus(First);
    }

    private void Show(int tab)
    {
        _outfits.Object.SetActive(tab == 0);
        _guns.Object.SetActive(tab == 1);
        // The button equips outfits only; a gun's tile puts its skin on by itself.
        _equip.Object.SetActive(tab == 0);
        _tabs.Show(tab);
    }

    private void TryOn(OutfitDef outfit)
    {
        // The stage is told even when _shown stays the same: the figure turns only while something
        // is tried on, and the worn outfit is already _shown at the start. Repeated calls are
        // cheap, as MenuStage dresses the figure again only if the outfit differs.
        MenuStage.I.Live()?.TryOn(outfit.id);
        if (outfit == _shown) return;
        _shown = outfit;
        Refresh();
    }

    private void Wear(OutfitDef outfit)
    {
        // Trying on comes first, so that figure and button show this outfit even if Select then
        // refuses it.
        TryOn(outfit);
        if (PlayerOutfits.Select(outfit.id)) MenuSound.Confirm();
        else MenuSound.Refuse();
    }

    /// <summary>Puts its skin on, or takes it off.</summary>
    private static void Wear(WeaponData gun)
    {
        UiEvents.TurnPage();
        if (GunSkins.IsWorn(gun) ? GunSkins.Unequip(gun) : GunSkins.Equip(gun)) MenuSound.Confirm();
        else MenuSound.Refuse();
    }

    private void Refresh()
    {
        foreach (var (def, tile, tag) in _choices)
        {
            var (open, isWorn) = (PlayerOutfits.IsOpen(def), def.id == PlayerOutfits.Selected);
            tag.Mute(!open).Text = open ? "EQUIPPED" : $"INVITE {InviteRules.MaxRewards} FRIENDS";
            // The tag has two uses: it marks the worn outfit, and on a locked one it names the
            // invites needed. An open outfit that isn't worn has none.
            tag.Rect.Parent!.Object.SetActive(isWorn || !open);
            tile.Right = _equip;
            // Each tile leads right to the button, but the button leads back left only to the tile
            // it would equip.
            if (def == _shown) _equip.Left = tile;
        }

        var worn = _shown.id == PlayerOutfits.Selected;
        _equip.Interactable = PlayerOutfits.IsOpen(_shown);
        // Worn is tested before locked, so the worn outfit reads EQUIPPED in either case.
        MenuKit.LabelOf(_equip).Text = worn ? "EQUIPPED" : _equip.Interactable ? "EQUIP" : "LOCKED";
        _equip.Object.Get<RaisedButton>()!.SetLook(worn ? ButtonLook.Owned : ButtonLook.Primary);
        foreach (var (gun, _, tag, _) in _skins) tag.Rect.Parent!.Object.SetActive(GunSkins.IsWorn(gun));
    }
}
