/*
 * Shows the facts about the chosen row: picture or icon, description, note and, on pages that
 * compare, a card of numbers. BuildInfo creates the elements, LayOutInfo places them for the
 * current page and screen form, and PaintInfo fills them from the chosen row. LayOutInfo has to
 * run before PaintInfo, as it sets _textHeight, which the two texts share, and clears _infoShown
 * so that the next painting isn't skipped.
 */
namespace Quellor;

// The panel of facts between title and list: what the chosen row does, how it looks, and on a gun's page what a purchase changes.
public sealed partial class ArmoryMenu
{
    private const float InfoPlain = 150f, InfoWithCard = 304f;

    /// <summary>Its width where it stands beside the rows.</summary>
    private const float InfoBeside = 620f;

    private const float Inset = 22f, NoteBottom = 14f;

    /// <summary>Of the texts: long descriptions are written smaller.</summary>
    private const int LineFont = 23, SmallestLineFont = 15, NoteFont = 19;

    /// <summary>Room for both texts above the rows, with some air between them.</summary>
    private const float TextHeight = 122f, TextGap = 6f;

    private static readonly Color InfoBack = new(0.085f, 0.08f, 0.062f), NoteInk = new(0.93f, 0.92f, 0.86f, 0.9f);
    private const float BesidePicture = 540f, BesideIcon = 615f;

    private static readonly Vector2 PictureSize = new(294.4f, 138f);

    private UiRect _info = null!;
    private LocText _line = null!, _note = null!;
    private UiRawImage _picture = null!;
    private UiImage _icon = null!;
    private GunCard _card = null!;
    private float _textHeight;
    /// <summary>
    /// All that the painted panel depended on; PaintInfo does nothing while it is unchanged.
    /// </summary>
    private (Row? Row, MenuRowState State, string? Note, string Gist, GameSettings.PromptScheme Keys, PadFamily Pad) _infoShown;

    private float InfoHeight => Front.Compares ? InfoWithCard : InfoPlain;

    private void BuildInfo(UiRect place)
    {
        _info = UiKit.Image("Info", place, Vector2.UnitY, Vector2.UnitY, Vector2.Zero, new(0f, InfoPlain), InfoBack, UiKit.White).Rect;
        _line = UiKit.Text("Desc", _info, new(0f, 1f), new(0f, 1f), new(Inset, -14f), default, Type(LineFont), TextAlign.TopLeft, Yellow);
        _note = UiKit.Text("Note", _info, Vector2.Zero, Vector2.Zero, new(Inset, NoteBottom), default, Type(NoteFont), TextAlign.BottomLeft, NoteInk);
        _line.Wrap = _note.Wrap = _line.BestFit = true;
        (_line.MinFontSize, _line.MaxFontSize) = (Type(SmallestLineFont), Type(LineFont));
        _picture = UiKit.Rect("Thumb", _info, AtRight, AtRight, new(-12f, 0f), PictureSize).Object.Add<UiRawImage>();
        _picture.IsTarget = false;
        // The icon is centred where the picture would be: 12 from the edge plus half of 294.4 is
        // 159.2. A change to PictureSize has to be followed here and in LayOutInfo.
        _icon = UiKit.Image("Icon", _info, AtRight, Centre, new(-159.2f, 0f), new(104f), new Color(1f, 0.62f, 0.3f));
        _icon.KeepAspect = true;
        _card = GunCard.Create(_info);
    }

    private void LayOutInfo(Vector2 size)
    {
        var card = Front.Compares;
        _info.SizeDelta = size;
        _card.Object.SetActive(card);
        // New sizes need new text boxes even for the same row, so the remembered state is dropped.
        _infoShown = default;
        if (MenuKit.Compact)
        {
            // The picture, the texts and the numbers below each other.
            const float top = 16f;
            _picture.Rect.Place(Above, Above, new Vector2(0f, -top), PictureSize);
            _icon.Rect.Place(Above, Above, new Vector2(0f, -top), new Vector2(PictureSize.Y));
            var numbers = _card.LayOut(new Vector2(Inset, NoteBottom), size.X - 2f * Inset, 1, 22);
            // The card is laid out even when it is hidden, but its height lifts the note only when
            // it shows.
            var bottom = card ? NoteBottom + numbers + TextGap : NoteBottom;
            _line.Rect.Position = new Vector2(Inset, -top - PictureSize.Y - TextGap);
            _note.Rect.Position = new Vector2(Inset, bottom);
            // The line's position is negative, so adding it takes off what lies above: 16 + 138 +
            // 6 = 160. A panel 600 high without a card leaves 600 - 160 - 14 = 426 for both texts.
            _textHeight = size.Y + _line.Rect.Position.Y - bottom;
            return;
        }

        var corner = card ? Vector2.One : AtRight;
        _picture.Rect.Place(corner, corner, new Vector2(-12f, card ? -8f : 0f), PictureSize);
        _icon.Rect.Place(AtRight, Centre, new Vector2(-159.2f, 0f), new Vector2(104f));
        _card.LayOut(new Vector2(Inset, 12f), size.X - 2f * Inset, 2, 17);
        _line.Rect.Position = new Vector2(Inset, -14f);
        // Above the card's numbers, or at the bottom without them. The 122 of TextHeight fit both
        // ways: 150 - 14 - 14 = 122 in the plain panel, and 304 - 14 - 155 = 135 with the card.
        _note.Rect.Position = new Vector2(Inset, card ? 155f : NoteBottom);
        _textHeight = TextHeight;
    }

    private void PaintInfo()
    {
        if (_chosen is not { } row) return;
        // What is said of it may name keys, or how many rounds come next.
        var now = (row, row.Shown, row.Note, row.Gist, GameSettings.Prompts, ControllerSettings.Family);
        if (_infoShown == now) return;
        _infoShown = now;
        // On a gun's page the picture shows that gun as the row would leave it; elsewhere it is
        // the row's own.
        var picture = Front.Gun is { } gun ? Compare(gun, row) : WeaponThumbs.Get(row.Picture);
        (_picture.Texture, _picture.Enabled) = (picture, picture.Exists());
        // Picture and icon share one place, so the icon is sought only without a picture, and is
        // hidden if there is none either.
        _icon.Sprite = picture.Exists() ? null : HudIcons.Get(row.Icon);
        _icon.Enabled = _icon.Sprite is not null;
        _line.Text = row.Line;
        // A row without a note of its own shows the page's rule.
        _note.Text = row.Note ?? Front.Rule;
        var width = MenuKit.Compact ? InfoBeside - 2f * Inset : picture.Exists() ? BesidePicture : BesideIcon;
        var note = _note.Text.Length == 0 ? 0f : _note.HeightFor(width);
        _note.Rect.SizeDelta = new Vector2(width, note);
        // The note takes the height it needs and the description gets the rest: of 122, a note 25
        // high leaves 122 - 25 - 6 = 91. Without a note there is no gap to take off.
        _line.Rect.SizeDelta = new Vector2(width, _textHeight - (note > 0f ? note + TextGap : 0f));
    }

    /// <summary>The gun as it is beside the gun as it would be.</summary>
    private Texture? Compare(WeaponInstance gun, Row row)
    {
        var after = row.Fitted(gun);
        // A page may have a gun and yet not compare, as CamoPage does: it gets the picture but no
        // numbers.
        if (Front.Compares) _card.Show(GunStats.Imagine(gun, gun.Tier, Attachment.None), after);
        return WeaponThumbs.Get(gun.data, after.AttachmentMask, row.Paint(gun));
    }
}
