/*
 * Builds the scoreboard's panel once, places it on each frame it is up, and writes lines of
 * results into its two rows. Build must have run before Slide, which fades, shifts and scales the
 * panel into the width that Free finds between the challenge column and the touch buttons. Each
 * RowView lays its name and two plates side by side, measuring the words first and placing them
 * afterwards. The other half of the class decides when all this happens and supplies the lines.
 */
namespace Quellor;

// The panel and its rows.
public sealed partial class Scoreboard
{
    /// <summary>
    /// The panel hangs by its top edge, so FromMiddle is the height of that edge above the screen's
    /// middle. Two rows of 76 below a head of 142 end at 294, which leaves room for the foot at 308
    /// within the 348.
    /// </summary>
    private const float Width = 1180f, Height = 348f, RowHeight = 76f, FromMiddle = 330f, SlidesFrom = 14f, Gap = 12f, Smallest = 0.6f;

    /// <summary>Below what hangs in the corners, where there is no room between them.</summary>
    private const float FromMiddleNarrow = 110f;

    private static readonly Vector2 Top = new(0.5f, 1f), TopLeft = Vector2.UnitY, Left = new(0f, 0.5f), Right = new(1f, 0.5f), Middle = new(0.5f);
    private static readonly Color Nothing = UiKit.Ink.WithAlpha(0.4f);

    /// <summary>Names of the columns, and where each ends, from the panel's right edge.</summary>
    private static readonly (string Name, float X)[] Columns = [("KILLS", -700f), ("HEADSHOTS", -540f), ("REVIVES", -385f), ("DOWNS", -240f), ("MONEY", -40f)];

    private readonly RowView[] _rows = new RowView[2];
    private UiRect? _panel;
    private CanvasGroup _group = null!;
    private UiText _meta = null!, _clockLabel = null!, _clock = null!, _footLeft = null!, _footRight = null!;

    /// <summary>
    /// Parts are made from back to front, since later siblings lie on top. The group starts at
    /// alpha 0 and lets the pointer through, so the board never takes a click from what is beneath
    /// it.
    /// </summary>
    private void Build(UiRect root)
    {
        _panel = UiKit.Rect("Scoreboard", root, Middle, Top, new(0f, FromMiddle), new(Width, Height));
        _group = _panel.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        UiKit.Image("Bg", _panel, Middle, Middle, Vector2.Zero, new(Width, Height), new Color(0.014f, 0.016f, 0.019f, 0.9f), UiKit.White);
        UiKit.Image("Header", _panel, Top, Top, Vector2.Zero, new(Width, 92f), UiTheme.HeaderFill, UiKit.White);
        UiKit.Image("Rule", _panel, Top, Top, Vector2.Zero, new(Width, 3f), UiTheme.Accent, UiKit.White);
        // The title starts right of the emblem (26 + 68 + 14 = 108), or at the margin when there
        // is none.
        var from = UiTheme.EmblemImage(_panel, "Emblem", TopLeft, TopLeft, new(26f, -12f), 68f) is null ? 34f : 108f;
        var title = UiKit.Text("Title", _panel, TopLeft, TopLeft, new(from, -10f), new(500f, 46f), 38, TextAlign.TopLeft, UiKit.Ink, bold: true);
        (title.Tracking, title.Text) = (0.2f, "SQUAD");
        _meta = UiKit.Text("Meta", _panel, TopLeft, TopLeft, new(from + 2f, -58f), new(700f, 24f), 18, TextAlign.TopLeft, UiTheme.Accent, bold: true);
        _meta.Tracking = 0.12f;
        _clockLabel = Label("ClockLabel", "", Vector2.One, new(-34f, -14f), TextAlign.TopRight);
        _clock = UiKit.Text("Clock", _panel, Vector2.One, Vector2.One, new(-32f, -34f), new(300f, 50f), 44, TextAlign.TopRight, UiKit.Ink, bold: true);
        Label("ColName", "CALLSIGN", TopLeft, new(100f, -102f), TextAlign.TopLeft);
        foreach (var (name, x) in Columns) Label("Col", name, Vector2.One, new(x, -102f), TextAlign.TopRight);
        MenuKit.Rule_(_panel, "ColRule", Top, Top, new(0f, -130f), new(1120f, 1f));
        for (var i = 0; i < _rows.Length; i++) _rows[i] = new RowView(_panel, i);
        _footLeft = UiKit.Text("Foot", _panel, TopLeft, TopLeft, new(34f, -308f), new(640f, 26f), 18, TextAlign.TopLeft, UiKit.Ink.WithAlpha(0.8f), bold: true);
        _footRight = UiKit.Text("FootR", _panel, Vector2.One, Vector2.One, new(-34f, -308f), new(460f, 26f), 18, TextAlign.TopRight, UiKit.Ink.WithAlpha(0.6f), bold: true);
        UiTheme.FramePanel(_panel, 24f, -6f);

        // The corner serves as anchor and pivot alike, so a label aligned right ends exactly at
        // its offset. It needs _panel to be set already.
        UiText Label(string name, string text, Vector2 corner, Vector2 at, TextAlign align)
        {
            var label = UiKit.Text(name, _panel!, corner, corner, at, new(150f, 24f), 16, align, UiKit.Ink.WithAlpha(0.6f), bold: true);
            (label.Tracking, label.Text) = (0.1f, text);
            return label;
        }
    }

    private void Slide()
    {
        _group.Alpha = _shown;
        // Where the free width at the top is less than the panel's full width, it hangs lower, at
        // 110 instead of 330.
        var (room, top) = (_hud!.Root.Size.X, _hud.TopRoom < Width ? FromMiddleNarrow : FromMiddle);
        var (from, to) = Free(room, top);
        // With 1000 free of 1180 the scale is 0.85. It stops at 0.6, a width of 708, even if less
        // than that is free.
        var size = Math.Clamp((to - from) / Width, Smallest, 1f);
        var half = 0.5f * size * Width;
        _panel!.Scale = new Vector2(size);
        // Stays centred unless the left bound pushes it right: in a room of 1920 with from at 400,
        // its middle moves by 400 + 590 - 960 = 30. The right bound is applied last and so wins if
        // both can't be met. While fading in, the panel sinks by 14 to its place.
        _panel.Position = new Vector2(Math.Min(Math.Max(0f, from + half - 0.5f * room), to - half - 0.5f * room), top + SlidesFrom * (1f - _shown));
        // Reads as ActiveSelf == (_shown > 0f): what follows runs only when the panel has to be
        // switched on or off. The frame in which _shown reaches 0 still gets here and switches it
        // off.
        if (_panel.Object.ActiveSelf == _shown > 0f) return;
        _panel.Object.SetActive(_shown > 0f);
        // Whatever was made since it was last up would lie on it.
        _panel.Transform.SiblingIndex = int.MaxValue;
    }

    /// <summary>What the squad's challenges, which most displays tell only together with it, and buttons on the glass leave of the width.</summary>
    private (float From, float To) Free(float room, float top)
    {
        var column = HudEdges.ColumnLeft + ChallengeHud.Reach + Gap;
        // Bounds count from the left edge of the root. For a left-handed touch layout the
        // challenge column is taken off the right side instead.
        var (from, to) = HudPlacement.Active && TouchLayout.LeftHanded ? (Gap, room - column) : (column, room - Gap);
        // From an offset against the middle to a height above the bottom edge: on a root 1080
        // high, 330 becomes 870, and the panel spans 522 to 870.
        top += 0.5f * _hud!.Root.Size.Y;
        foreach (var button in TouchControls.Shown())
        {
            // Buttons wholly below or above the panel take no width. The unscaled height is used,
            // as the scale is only worked out from this result.
            if (button.y1 <= top - Height || button.y0 >= top) continue;
            // A button narrows the side on which its centre lies; the maximum and minimum make the
            // order of buttons irrelevant.
            if (button.Cx < 0.5f * room) from = Math.Max(from, button.x1 + Gap);
            else to = Math.Min(to, button.x0 - Gap);
        }

        return (from, to);
    }

    private sealed class RowView
    {
        private const float NameX = 78f;

        /// <summary>Up to four digits of kills.</summary>
        private const float NameRoom = 310f;

        private readonly UiRect _row;
        private readonly UiImage _band, _edge, _icon;
        private readonly Plate _tag, _down;
        private readonly LocText _name;
        private readonly UiText[] _values = new UiText[Columns.Length];

        public RowView(UiRect panel, int number)
        {
            // Rows start at 142 and 218 below the top; at 68 high, 8 is left between them.
            _row = UiKit.Rect("Row" + Numbers.Of(number), panel, Top, Top, new(0f, -142f - RowHeight * number), new(1136f, 68f));
            _band = UiKit.Image("Band", _row, Middle, Middle, Vector2.Zero, new(1136f, 68f), Color.White.WithAlpha(0.04f), UiKit.White);
            _edge = UiKit.Image("Edge", _row, Left, Left, Vector2.Zero, new(4f, 68f), UiTheme.Accent, UiKit.White);
            _icon = UiKit.Image("Icon", _row, Left, Middle, new(44f, 0f), new(40f), UiTheme.Accent);
            _icon.KeepAspect = true;
            _name = UiKit.Text("Name", _row, Left, Left, new(NameX, 1f), new(NameRoom, 46f), 30, TextAlign.Left, UiKit.Ink, bold: true);
            _name.Raw = true;
            _tag = new Plate(_row, "Tag", HudArt.KeyPlate, Color.White.WithAlpha(0.85f));
            _down = new Plate(_row, "Down", UiKit.White, new Color(0.75f, 0.12f, 0.1f, 0.9f));
            // The row is 44 narrower than the panel, 22 on each side, so 22 is added to keep the
            // values under headings measured from the panel's edge: KILLS ends at -700 there and
            // at -678 here.
            for (var i = 0; i < _values.Length; i++)
                _values[i] = UiKit.Text("V" + Numbers.Of(i), _row, Right, Right, new(Columns[i].X + 22f, 0f), new(170f, RowHeight), i == 4 ? 32 : 36, TextAlign.Right, UiKit.Ink, bold: true);
        }

        /// <summary>
        /// Null hides the row and leaves its old contents, which the next line overwrites. Style
        /// and text are set before the width is read, because the plates stand after the measured
        /// name.
        /// </summary>
        public void Show(Line? shown)
        {
            if (_row.Object.ActiveSelf != shown.HasValue) _row.Object.SetActive(shown.HasValue);
            if (shown is not { } line) return;
            UiTheme.Style(_name, line.IsSquad ? 22 : 30, bold: true);
            MenuSkin.OneLine(_name, 0.4f);
            _name.Text = line.Name;
            _name.Color = line.State switch
            {
                SquadStatus.State.Dead   => UiKit.Dim,
                SquadStatus.State.Downed => UiKit.Danger,
                _                        => line.IsSelf ? UiTheme.Accent : UiKit.Ink,
            };
            // Both plates must have their words before anything is placed, as their widths come
            // off the name's room: a plate of 60 costs 70, so 240 of 310 remain.
            var plates = _tag.Say(line.Tag) + _down.Say(line.State switch { SquadStatus.State.Dead => "OUT", SquadStatus.State.Downed => "DOWN", _ => "" });
            var room = NameRoom - plates;
            _name.Rect.SizeDelta = new Vector2(room, 46f);
            // The tag is placed first, and its result is where the state plate goes. A name longer
            // than its room counts only as the room. With a name of 200 and a tag of 60, they
            // stand at 294 and 364.
            _down.Place(_tag.Place(NameX + Math.Min(_name.PreferredWidth, room) + 16f));
            _edge.Color = _icon.Color = line.Accent;
            (_band.Sprite, _band.Color) = line.IsSelf ? (HudArt.FadeRight, line.Accent.WithAlpha(0.2f)) : (UiKit.White, Color.White.WithAlpha(0.035f));
            // Only companions have rank 0; players are raised to at least 1 in Of.
            _icon.Sprite = line.Rank < 1 ? HudIcons.Get(HudIcons.Squad) : MenuKit.RankInsignia(line.Rank);
            Value(0, line.Kills);
            Value(1, line.Headshots);
            Value(2, line.Revives);
            Value(3, line.Downs);
            // Negative means no money of one's own and gives a dash; an empty wallet still shows a
            // sum, but dimmed.
            _values[4].Text = line.Money < 0 ? "—" : "$" + Numbers.Sum(line.Money);
            _values[4].Color = line.Money > 0 ? UiKit.Ok : Nothing;
        }

        private void Value(int column, int number)
        {
            _values[column].Text = Numbers.Sum(number);
            _values[column].Color = number == 0 ? Nothing : UiKit.Ink;
        }
    }

    /// <summary>A word on a plate of its size.</summary>
    private sealed class Plate
    {
        private readonly UiImage _plate;
        private readonly UiText _word;

        public Plate(UiRect row, string name, Sprite sprite, Color colour)
        {
            _plate = UiKit.Image(name + "Plate", row, Left, Left, Vector2.Zero, new(80f, 26f), colour, sprite);
            (_plate.Mode, _plate.Density) = (UiImageMode.Sliced, 2f);
            _word = UiKit.Text(name, _plate.Rect, Middle, Middle, new(0f, 1f), new(200f, 26f), 16, TextAlign.Center, UiKit.Ink.WithAlpha(0.9f), bold: true);
        }

        /// <summary>Returns how much room it takes.</summary>
        public float Say(string word)
        {
            _word.Text = word;
            if (_plate.Object.ActiveSelf != word.Length > 0) _plate.Object.SetActive(word.Length > 0);
            // An empty word leaves the plate hidden, and it is then reported as taking no room
            // whatever its size.
            _plate.Rect.SizeDelta = new Vector2(_word.PreferredWidth + 18f, 26f);
            return word.Length > 0 ? _plate.Rect.SizeDelta.X + 10f : 0f;
        }

        /// <summary>Returns where the next one may stand.</summary>
        public float Place(float x)
        {
            _plate.Rect.Position = new Vector2(x, 0f);
            // A hidden plate passes its own place on, so the next one closes the gap.
            return _plate.Object.ActiveSelf ? x + _plate.Rect.SizeDelta.X + 10f : x;
        }
    }
}
