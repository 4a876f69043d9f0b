/*
 * Presents a gun skin just won, with its name, its picture and a button that puts it on or takes
 * it off. Show hands over the gun while the card is being prepared, because Build already reads
 * it. Toggle leaves the button's look alone: Refresh listens to GunSkins.Changed and sets label
 * and colour from what is worn.
 */
namespace Quellor;

/// <summary>A skin has just been won: here it is, and it can be put on at once.</summary>
public sealed class GunSkinRewardCard : MenuScreen
{
    private const float Width = 900f, PictureHeight = 380f;

    private WeaponData _gun = null!;
    private UiButton _wear = null!;

    protected override bool HidesBelow => false;

    protected override UiSelectable First => _wear;

    public static void Show(WeaponData gun) => Open<GunSkinRewardCard>(prepare: card => card._gun = gun);

    protected override void Build()
    {
        var middle = new Vector2(0.5f);
        var card = Safe.Card("NEW SKIN", gap: 14f).Place(middle, middle, Vector2.Zero, new Vector2(Width, 0f));
        var name = card.Text(UiTheme.TypeRole.Title, align: TextAlign.Center);
        (name.Raw, name.Text) = (true, GunSkins.Title(_gun));
        SkinPicture.Create(card, PictureHeight).Show(_gun);
        _wear = card.Button("", Toggle, primary: true);
        GunSkins.Changed.Listen(this, Refresh);
        Refresh();
    }

    private void Toggle()
    {
        UiEvents.TurnPage();
        // Both calls report whether they succeeded, and that alone picks the sound.
        if (GunSkins.IsWorn(_gun) ? GunSkins.Unequip(_gun) : GunSkins.Equip(_gun)) MenuSound.Confirm();
        else MenuSound.Refuse();
    }

    private void Refresh()
    {
        var worn = GunSkins.IsWorn(_gun);
        MenuKit.LabelOf(_wear).Text = GunSkinRules.ButtonLabel(worn);
        _wear.Object.Get<RaisedButton>()!.SetLook(worn ? ButtonLook.Owned : ButtonLook.Primary);
    }
}
