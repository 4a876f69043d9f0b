/*
 * Draws one teammate's card at the upper right and changes its parts only when a value differs.
 * The constructor builds the pieces, Place or PlaceFreely puts the card somewhere, and Introduce
 * and Tell pass the facts on to Write, SetHealth and Pulse. PartnerCard calls Place before Tell in
 * a frame, so Pulse scales from the size that Place has just stored. The owner calls Destroy when
 * the card has to go.
 */
namespace Quellor;

/// <summary>What the card of a teammate looks like: his name and rank, a line that tells how he is, and a bar cut into tenths.</summary>
public sealed partial class PartnerCardView
{
    /// <summary>
    /// PartnerCard.Below reckons with this height to push other things clear, so it has to match
    /// the card's real size.
    /// </summary>
    public const float Height = 88f;

    private const float Width = 340f, BarWidth = 300f, BarHeight = 7f;

    private static readonly Color Ground = new(0.01f, 0.012f, 0.014f, 0.74f);
    private static readonly Vector2 Corner = Vector2.One, LowerCorner = Vector2.UnitX, RightEdge = new(1f, 0.5f), LeftEdge = new(0f, 0.5f), Middle = new(0.5f);

    private readonly UiRect _card;
    private readonly UiImage _wash, _bar, _plate;
    private readonly LocText _name;
    private readonly UiText _rank, _status;
    /// <summary>
    /// The scale that Place got for the block. Pulse multiplies it, so news never undo that size; a
    /// card placed by PlaceFreely stays at 1.
    /// </summary>
    private float _size = 1f;

    public PartnerCardView(UiRect root, Color accent)
    {
        Accent = accent;
        _card = UiKit.Rect("PartnerCard", root, Corner, Corner, Vector2.Zero, new(Width, Height));
        _wash = UiKit.Image("Wash", _card, RightEdge, RightEdge, Vector2.Zero, new(430f, 108f), Ground, HudArt.FadeLeft);
        UiKit.Image("Edge", _card, RightEdge, RightEdge, Vector2.Zero, new(3f, 80f), accent, UiKit.White);
        UiKit.Image("Glyph", _card, Corner, Corner, new(-14f, -8f), new(30f), accent, HudIcons.Get(HudIcons.Squad));
        _name = UiKit.Text("Name", _card, Corner, Corner, new(-52f, -6f), new(220f, 32f), 26, TextAlign.TopRight, accent, bold: true);
        _name.Raw = true;
        _plate = UiKit.Image("TagPlate", _card, Corner, Corner, default, new(70f, 24f), Color.White.WithAlpha(0.9f), HudArt.KeyPlate);
        (_plate.Mode, _plate.Density) = (UiImageMode.Sliced, 2f);
        _rank = UiKit.Text("Tag", _plate.Rect, Middle, Middle, new(0f, 1f), new(160f, 24f), 16, TextAlign.Center, UiKit.Accent, bold: true);
        _status = UiKit.Text("Status", _card, Corner, Corner, new(-16f, -42f), new(300f, 24f), 18, TextAlign.TopRight, UiKit.Ink, bold: true);
        var back = UiKit.Image("HpBack", _card, LowerCorner, LowerCorner, new(-14f, 8f), new(BarWidth, BarHeight), Color.Black.WithAlpha(0.5f), UiKit.White);
        _bar = UiKit.Image("HpFill", back.Rect, LeftEdge, LeftEdge, Vector2.Zero, new(BarWidth, BarHeight), UiKit.Ink, UiKit.White);
        // Nine gaps, at 30, 60 and so on up to 270 of the 300 units, make ten parts.
        for (var i = 1; i < 10; i++) UiKit.Image("Gap", back.Rect, LeftEdge, Middle, new(BarWidth * 0.1f * i, 0f), new(2f, 9f), Ground.WithAlpha(0.85f), UiKit.White);
        // Said once for each card: MarkRoom forgets the entry by itself when the card no longer
        // exists.
        MarkRoom.KeepOff(_card, whole: true);
        UiTheme.Apply(_card, hud: true);
    }

    /// <summary>
    /// Edge, glyph and name are coloured only in the constructor, so PartnerCard builds a new card
    /// when the setting changes.
    /// </summary>
    public Color Accent { get; }

    public bool Exists => _card.Exists();

    public void Destroy()
    {
        if (_card.Exists()) _card.Object.Destroy();
    }

    public void Show(bool shown)
    {
        if (_card.Exists() && _card.Object.ActiveSelf != shown) _card.Object.SetActive(shown);
    }

    /// <param name="at">Of its upper right corner, from that of the display.</param>
    public void Place(Vector2 at) => _size = HudPlacement.Put(_card, HudBlock.Partner, at);

    /// <summary>The same for one that players don't move.</summary>
    public void PlaceFreely(Vector2 at)
    {
        if (_card.Position != at) _card.Position = at;
    }

    private void Write(string name, string rank)
    {
        (_name.Text, _rank.Text) = (name, rank);
        _plate.Object.SetActive(rank.Length > 0);
        _plate.Rect.SizeDelta = new Vector2(_rank.PreferredWidth + 16f, 24f);
        // The name ends 52 units from the right edge, so this leaves 12 between it and the plate:
        // a name 100 wide starts at -152, the plate ends at -164.
        _plate.Rect.Position = new Vector2(-64f - _name.PreferredWidth, -12f);
    }

    private void SetHealth(float part, Color colour)
    {
        // The share is held between 0 and 1, so the fill can't leave its back: 0.35 gives 105
        // units.
        var size = new Vector2(Maths.Clamp01(part) * BarWidth, BarHeight);
        if (_bar.Rect.SizeDelta != size) _bar.Rect.SizeDelta = size;
        if (_bar.Color != colour) _bar.Color = colour;
    }

    /// <summary>News make it a little larger and light it up.</summary>
    private void Pulse(float strength)
    {
        // At strength 1 the card is a twentieth larger, at 0 it is back at _size and Ground: a
        // size of 1.2 swells to 1.26.
        var (size, glow) = (new Vector2(_size * (1f + 0.05f * strength)), Color.Lerp(Ground, Accent.Times(0.45f).WithAlpha(0.75f), strength));
        if (_card.Scale != size) _card.Scale = size;
        if (_wash.Color != glow) _wash.Color = glow;
    }
}
