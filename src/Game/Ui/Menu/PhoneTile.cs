/*
 * Builds one pressable tile of the menu's first page and keeps its texts, icon and size in step
 * with a HubEntry. Create hands over entry and kind, and OnCreated then builds the parts without
 * texts or final sizes. Those come from outside calls: Place gives the rectangle, Refresh reads
 * the entry again. Both end by fitting the label and balancing the detail, because these depend on
 * the text as well as on the width.
 */
namespace Quellor;

/// <summary>What a tile of the first page is: PLAY, a picture above it, a way to play together, a page, a small tool, or what makes one rise faster.</summary>
public enum TileKind { Play, Card, Coop, Page, Tool, Rise }

/// <summary>An entry of the first page that a thumb hits. Its icon also shines faintly through its plate.</summary>
public sealed class PhoneTile : Component
{
    private const float Inset = 20f, WordsAt = 14f;

    /// <summary>How much smaller a label may become to stay on one line, and how large it is on several.</summary>
    private const float SmallestLabel = 0.5f, LongLabelSize = 24f;

    /// <summary>The same below the icon of a small tool, where little more than two lines have room.</summary>
    private const float SmallestToolLabel = 0.75f, LongToolLabelSize = 20f, ToolIconAt = 0.62f;

    /// <summary>What the mark at the corner takes of the words' width.</summary>
    private const float NewsRoom = 30f;

    private static readonly Color IconTint = UiKit.Ink.WithAlpha(0.92f), GhostTint = UiKit.Ink.WithAlpha(0.07f);

    private UiRect _rect = null!;
    private LocText _label = null!;
    private LocText _detail = null!;
    private UiRect _words = null!;
    /// <summary>
    /// The text and width that BalanceDetail last worked for, so that a Refresh which changes
    /// neither skips the measuring.
    /// </summary>
    private (string Text, float Room) _balancedFor;
    /// <summary>
    /// Stays null for an entry that had no picture when the tile was built. Refresh checks it
    /// before it calls Entry.Picture.
    /// </summary>
    private UiRawImage? _picture;
    private UiImage _icon = null!;
    private UiImage _ghost = null!;
    private UiImage _lock = null!;
    private NewsMark _news = null!;

    public HubEntry Entry { get; private set; } = null!;

    public TileKind Kind { get; private set; }

    public UiButton Button { get; private set; } = null!;

    private Color Ink => Kind == TileKind.Play ? ButtonSkin.DarkInk : UiKit.Ink;

    public static PhoneTile Create(UiRect parent, HubEntry entry, TileKind kind)
    {
        var plate = UiKit.Image(entry.Name, parent, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.White);
        plate.IsTarget = true;
        // OnCreated already reads Entry and Kind, so they are set in the callback of Add and not
        // after it.
        return plate.Object.Add<PhoneTile>(tile => (tile.Entry, tile.Kind) = (entry, kind));
    }

    public void Place(Rect at)
    {
        _rect.Place(Vector2.Zero, Vector2.Zero, at.Min, at.Size);
        var size = IconSize(at.Height);
        _icon.Rect.SizeDelta = new Vector2(size);
        // Two lines have room below it.
        if (Kind == TileKind.Tool) _icon.Rect.Position = new Vector2(0f, Math.Max(0f, WordsAt + 2.4f * LongToolLabelSize + 0.5f * size - ToolIconAt * at.Height));
        _ghost.Rect.SizeDelta = new Vector2(at.Height * 0.86f);
        // Words beside a visible Rise icon start behind it: at height 100 the icon is 40 wide, so
        // they begin at 20 + 40 + 16 = 76. This must come before the two fitting calls, which read
        // the width of the words.
        _words.Stretch(Kind is TileKind.Rise && _icon.Enabled ? Inset + size + 16f : Kind == TileKind.Tool ? 8f : Inset, WordsAt, Kind == TileKind.Tool ? 8f : Inset, WordsAt);
        FitLabel();
        BalanceDetail();
    }

    public void Refresh()
    {
        var locked = Entry.LockText;
        _label.Text = Entry.Text;
        // A lock text takes the place of the detail and is never raw, even if the entry's own
        // words are.
        _detail.Raw = Entry.Raw && locked.Length == 0;
        _detail.Text = Kind == TileKind.Tool ? "" : locked.Length > 0 ? locked : Entry.Detail?.Invoke() ?? "";
        _lock.Enabled = locked.Length > 0 && _lock.Sprite is not null;
        _label.Color = locked.Length > 0 ? UiTheme.LockedInk : Ink;
        _icon.Color = locked.Length > 0 ? UiTheme.LockedInk : Kind == TileKind.Play ? Ink : IconTint;
        _news.Show(Entry.Mark);
        // Elsewhere words lie well below the mark.
        var aside = Kind == TileKind.Coop && Entry.Mark is not null ? NewsRoom : 0f;
        // Leaves the strip at the bottom to the detail when there is one, so the detail's text
        // must be set first. The room for the mark is taken on both sides, which keeps a centred
        // label in the middle.
        _label.Rect.Stretch(aside, _detail.Text.Length > 0 ? DetailHeight : 0f, aside, 0f);
        BalanceDetail();
        if (_picture.Exists()) MenuArt.Show(_picture, Entry.Picture!(), ButtonSkin.CharcoalTint);
        FitLabel();
    }

    /// <summary>Lines of about the same length, instead of one with a single word below a full one.</summary>
    private void BalanceDetail()
    {
        const float step = 8f;
        var (room, text) = (_words.Width, _detail.Text);
        if (!_detail.Wrap || _balancedFor == (text, room)) return;
        _balancedFor = (text, room);
        // Narrows the line by 8 at a time as long as the text grows no higher, down to about half
        // the room. With a room of 200 and a final width of 136, the rectangle moves right by 32
        // and its size delta is -64, since its anchors span the whole width.
        var (width, height) = (room, _detail.HeightFor(room));
        while (width > 0.5f * room && _detail.HeightFor(width - step) <= height) width -= step;
        (_detail.Rect.Position, _detail.Rect.SizeDelta) = (new Vector2(0.5f * (room - width), 0f), new Vector2(width - room, DetailHeight));
    }

    private void FitLabel()
    {
        if (Kind is not (TileKind.Page or TileKind.Tool)) return;
        var (smallest, size) = Kind == TileKind.Page ? (SmallestLabel, LongLabelSize) : (SmallestToolLabel, LongToolLabelSize);
        // Wraps only if the label would be too wide even at its smallest size. In a room of 200, a
        // page label of 380 stays on one line (190), while one of 500 wraps (250) and is then held
        // to 24. Without wrapping, the limit goes back to the label's own size.
        _label.Wrap = _label.PreferredWidth * smallest > _words.Width;
        _label.MaxFontSize = _label.Wrap ? size : _label.FontSize;
    }

    protected override void OnCreated()
    {
        _rect = Object.Get<UiRect>()!;
        Button = Object.Add<UiButton>();
        Button.Clicked += Entry.Choose;
        RaisedButton.Attach(Button, Kind == TileKind.Play ? ButtonLook.Primary : ButtonLook.Secondary, Object.Get<UiImage>()!);

        // The mask cuts the picture and the ghost off at the inner edge of the plate. Icon, words,
        // lock and mark hang on the tile itself and are not cut.
        var face = UiKit.Stretch("Face", _rect).Stretch(4f, 4f, 4f, 4f);
        face.Object.Add<UiMask>();
        if (Entry.Picture is not null)
        {
            _picture = MenuArt.Cover("Picture", face);
            UiKit.ScrimBand(face, bottom: true, height: 0.9f, alpha: 0.9f);
        }

        var (sprite, right) = (HudIcons.Get(Entry.Icon), new Vector2(1f, 0.5f));
        // Stands at the right edge, 10 inside it for Play and otherwise 12 beyond it, where the
        // mask trims it. Its size comes from Place.
        _ghost = UiKit.Image("Ghost", face, right, right, new Vector2(Kind == TileKind.Play ? -10f : 12f, 0f), Vector2.Zero, Kind == TileKind.Play ? Ink.WithAlpha(0.16f) : GhostTint, sprite);
        (_ghost.Enabled, _ghost.KeepAspect) = (sprite is not null && Kind is TileKind.Play or TileKind.Page, true);
        var corner = Kind switch { TileKind.Tool => new Vector2(0.5f, ToolIconAt), TileKind.Rise => new Vector2(0f, 0.5f), _ => new Vector2(0f, 1f) };
        // A tool's icon hangs by its centre, which is why Place reckons with half its size. The
        // others hang by the corner or edge they are anchored to.
        var pivot = Kind == TileKind.Tool ? new Vector2(0.5f) : corner;
        _icon = UiKit.Image("Icon", _rect, corner, pivot, Kind == TileKind.Tool ? Vector2.Zero : Kind == TileKind.Rise ? new Vector2(Inset, 0f) : new Vector2(Inset, -Inset), Vector2.Zero, IconTint, sprite);
        (_icon.Enabled, _icon.KeepAspect) = (sprite is not null && Kind is TileKind.Page or TileKind.Tool or TileKind.Rise, true);

        // Line puts its texts into this rectangle, so it has to exist before the label and the
        // detail.
        _words = UiKit.Stretch("Words", _rect);
        _label = Line("Label", LabelSize, Ink, Kind switch { TileKind.Tool => TextAlign.Bottom, TileKind.Coop => TextAlign.Center, TileKind.Play or TileKind.Rise => TextAlign.Left, _ => TextAlign.BottomLeft });
        _detail = Line("Detail", DetailSize, Kind == TileKind.Play ? ButtonSkin.DarkInk : UiTheme.InkDim, Kind == TileKind.Coop ? TextAlign.Bottom : TextAlign.BottomLeft);
        // Two stand beside each other there, and half the width is little for a line.
        _detail.Wrap = Kind == TileKind.Coop;
        _detail.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, DetailHeight));
        (_detail.Rect.AnchorMax, _detail.Rect.SizeDelta) = (new Vector2(1f, 0f), new Vector2(0f, DetailHeight));
        _lock = _rect.LockMark();
        _news = NewsMark.Create(_rect, Vector2.One, new Vector2(-28f, -28f));
    }

    /// <summary>
    /// For Coop this is the room for two wrapped lines. Refresh keeps the label above it, and
    /// BalanceDetail uses it as the height of the detail.
    /// </summary>
    private float DetailHeight => Kind switch { TileKind.Play => 44f, TileKind.Coop => 2.4f * DetailSize, _ => 30f };

    private int DetailSize => Kind == TileKind.Play ? 26 : UiTheme.TypeSize(UiTheme.TypeRole.Caption);

    private int LabelSize => Kind switch { TileKind.Play => 92, TileKind.Tool => 22, TileKind.Card => 38, _ => 32 };

    /// <summary>
    /// Page icons stay between 48 and 80: a height of 100 gives 48 instead of 34, and 300 gives 80
    /// instead of 102.
    /// </summary>
    private float IconSize(float height) => Kind switch { TileKind.Tool => height * 0.42f, TileKind.Rise => height * 0.4f, _ => Math.Clamp(height * 0.34f, 48f, 80f) };

    private LocText Line(string name, int size, Color ink, TextAlign align)
    {
        var text = UiKit.Text(name, _words, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, size, align, ink, bold: true);
        text.Rect.Stretch();
        text.Object.Get<UiShadow>()!.Enabled = Kind != TileKind.Play;
        // This is the final fit for Play, Card, Coop and Rise labels. FitLabel changes it later
        // for Page and Tool.
        MenuSkin.OneLine(text, SmallestLabel);
        return text;
    }
}
