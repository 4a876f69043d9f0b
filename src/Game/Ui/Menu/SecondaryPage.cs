/*
 * Lets the player choose the gun he starts with, from a grid of cards. Build adds the pistol and
 * one card for each map reward, then Refresh writes the tags. Animate fills in the pictures
 * afterwards, one at a time. Choose passes a press to MapRewardGuns and refreshes the tags,
 * whether or not the choice was accepted.
 */
namespace Quellor;

/// <summary>The gun that a match begins with in place of the pistol: one for each map that was held for long enough.</summary>
public sealed class SecondaryPage : MenuScreen
{
    private const int Columns = 4;
    private const float CardHeight = 244f, PictureHeight = 120f, Inset = 16f;

    /// <summary>The pistol stands first, as number -1.</summary>
    private readonly List<(int Index, WeaponData? Gun, bool Earned, UiButton Tile, LocText Tag, UiRawImage Picture)> _guns = [];

    /// <summary>
    /// Index of the next card that waits for its picture. At the length of _guns, Animate has
    /// nothing left to do.
    /// </summary>
    private int _drawn;

    protected override string Title => "SIDEARM";

    /// <summary>
    /// Relies on the chosen index having a card, from -1 for the pistol to the last reward.
    /// </summary>
    protected override UiSelectable First => _guns.Find(static gun => gun.Index == MapRewardGuns.SecondaryIndex).Tile;

    protected override void Build()
    {
        var place = Body.AddChild("Guns");
        place.Grow = 1f;
        var grid = MenuList.OfCards(place, CardHeight).Grid(Columns);
        for (var index = -1; index < MapRewardRules.Count; index++) Add(grid, index);
        Refresh();
    }

    /// <summary>A picture with each frame, so that none stalls.</summary>
    protected override void Animate()
    {
        if (_drawn >= _guns.Count) return;
        var (_, gun, earned, _, _, picture) = _guns[_drawn++];
        // Shown only if there is a texture. The picture of a gun not yet earned is grey and mostly
        // transparent.
        picture.Texture = WeaponThumbs.Get(gun);
        (picture.Enabled, picture.Color) = (picture.Texture.Exists(), earned ? Color.White : new Color(0.55f, 0.55f, 0.55f, 0.35f));
    }

    private void Add(UiRect grid, int index)
    {
        // The pistol counts as earned without a look at the bits. For the rest this is read once,
        // and Refresh goes on using the stored answer.
        var earned = index < 0 || MapRewardRules.Has(MapRewardGuns.Bits, index, gold: false);
        // A reward earned in gold shows its gold weapon. The pistol can be null here, and the name
        // of its tile then falls back to "Pistol".
        var gun = index < 0 ? GameAssets.I?.startingSidearm : MapRewardGuns.Weapon(index, MapRewardRules.Has(MapRewardGuns.Bits, index, gold: true));
        var tile = grid.Tile(gun?.Name ?? "Pistol", CardHeight, () => Choose(index));
        var card = tile.Object.Get<UiRect>()!;
        card.Object.Get<UiStack>()!.Padding = new Vector4(Inset);
        var frame = card.AddChild("Frame");
        frame.SizeDelta = new Vector2(0f, PictureHeight);
        var picture = UiKit.Stretch("Picture", frame).Object.Add<UiRawImage>();
        (picture.IsTarget, picture.Enabled) = (false, false);
        picture.Object.Add<UiAspect>(static aspect => aspect.Aspect = WeaponThumbs.Shape);
        var name = card.Text(UiTheme.TypeRole.Label, MapRewardGuns.GunTitle(index < 0 ? null : gun), earned ? UiKit.Ink : UiTheme.InkFaint, TextAlign.Center);
        (name.Wrap, name.Raw) = (false, index >= 0);
        MenuSkin.OneLine(name);
        // The blank stands in for a missing ability, so the line still has a text.
        var ability = card.Text(UiTheme.TypeRole.Caption, RewardGunRules.AbilityOf(gun?.Name, shortForm: false) ?? " ", earned ? UiTheme.Accent : UiTheme.InkFaint, TextAlign.Center);
        MenuSkin.OneLine(ability);
        ability.Wrap = false;
        _guns.Add((index, gun, earned, tile, card.Tag(" "), picture));
    }

    private void Choose(int index)
    {
        if (MapRewardGuns.SelectSecondary(index)) MenuSound.Confirm();
        else MenuSound.Refuse();
        Refresh();
    }

    private void Refresh()
    {
        foreach (var (index, _, earned, _, tag, _) in _guns)
        {
            // A lock comes first, then the mark of the chosen gun. An earned gun that isn't chosen
            // has no word, and its tag is switched off below.
            var word = !earned ? MapRewardGuns.LockLabel(index, gold: false) : index == MapRewardGuns.SecondaryIndex ? "SELECTED" : "";
            // A rank is said in every language, a map keeps its name.
            (tag.Raw, tag.Mute(!earned).Text) = (!earned && MapRewardGuns.WaitsForRank(index, gold: false) == 0, word);
            tag.Rect.Parent!.Object.SetActive(word.Length > 0);
        }
    }
}
