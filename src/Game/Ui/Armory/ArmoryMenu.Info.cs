namespace Quellor;

// The panel of facts between title and list: what the chosen row does, how it looks, and on a gun's page what a purchase changes.
public sealed partial class ArmoryMenu
{
    private const float InfoPlain = 150f, InfoWithCard = 304f;

    /// <summary>Of the texts: long descriptions are written smaller.</summary>
    private const int LineFont = 23, SmallestLineFont = 15, NoteFont = 19;

    /// <summary>Room for both texts, with some air between them.</summary>
    private const float TextHeight = 122f, TextGap = 6f;

    private static readonly Color InfoBack = new(0.085f, 0.08f, 0.062f), NoteInk = new(0.93f, 0.92f, 0.86f, 0.9f);
    private const float BesidePicture = 540f, BesideIcon = 615f;

    private static readonly Vector2 PictureSize = new(294.4f, 138f);

    private UiRect _info = null!;
    private LocText _line = null!, _note = null!;
    private UiRawImage _picture = null!;
    private UiImage _icon = null!;
    private GunCard _card = null!;
    private (Row? Row, MenuRowState State, string? Note) _infoShown;

    private void BuildInfo(UiRect panel)
    {
        _info = UiKit.Image("Info", panel, Above, Above, Vector2.Zero, new(0f, InfoPlain), InfoBack, UiKit.White).Rect;
        _line = UiKit.Text("Desc", _info, new(0f, 1f), new(0f, 1f), new(22f, -14f), default, LineFont, TextAlign.TopLeft, Yellow);
        _note = UiKit.Text("Note", _info, Vector2.Zero, Vector2.Zero, new(22f, 14f), default, NoteFont, TextAlign.BottomLeft, NoteInk);
        _line.Wrap = _note.Wrap = _line.BestFit = true;
        (_line.MinFontSize, _line.MaxFontSize) = (SmallestLineFont, LineFont);
        _picture = UiKit.Rect("Thumb", _info, AtRight, AtRight, new(-12f, 0f), PictureSize).Object.Add<UiRawImage>();
        _picture.IsTarget = false;
        _icon = UiKit.Image("Icon", _info, AtRight, Centre, new(-159.2f, 0f), new(104f), new Color(1f, 0.62f, 0.3f));
        _icon.KeepAspect = true;
        _card = GunCard.Create(_info, new Vector2(22f, 12f), Width - 44f);
    }

    /// <summary>Returns its height.</summary>
    private float LayOutInfo()
    {
        var card = Front.Compares;
        var height = card ? InfoWithCard : InfoPlain;
        _info.SizeDelta = new Vector2(0f, height);
        _card.Object.SetActive(card);
        var corner = card ? Vector2.One : AtRight;
        _picture.Rect.Place(corner, corner, new Vector2(-12f, card ? -8f : 0f), PictureSize);
        _note.Rect.Position = new Vector2(22f, card ? 155f : 14f);
        _infoShown = default;
        return height;
    }

    private void PaintInfo()
    {
        if (_chosen is not { } row) return;
        var now = (row, row.Shown, row.Note);
        if (_infoShown == now) return;
        _infoShown = now;
        var picture = Front.Gun is { } gun ? Compare(gun, row) : WeaponThumbs.Get(row.Picture);
        (_picture.Texture, _picture.Enabled) = (picture, picture.Exists());
        _icon.Sprite = picture.Exists() ? null : HudIcons.Get(row.Icon);
        _icon.Enabled = _icon.Sprite is not null;
        _line.Text = row.Line;
        _note.Text = row.Note ?? Front.Rule;
        var width = picture.Exists() ? BesidePicture : BesideIcon;
        var note = _note.Text.Length == 0 ? 0f : _note.HeightFor(width);
        _note.Rect.SizeDelta = new Vector2(width, note);
        _line.Rect.SizeDelta = new Vector2(width, TextHeight - (note > 0f ? note + TextGap : 0f));
    }

    /// <summary>The gun as it is beside the gun as it would be.</summary>
    private Texture? Compare(WeaponInstance gun, Row row)
    {
        var after = row.Fitted(gun);
        if (Front.Compares) _card.Show(GunStats.Imagine(gun, gun.Tier, Attachment.None), after);
        return WeaponThumbs.Get(gun.data, after.AttachmentMask, row.Paint(gun));
    }
}
