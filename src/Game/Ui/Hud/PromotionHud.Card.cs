/*
 * Shows what a promotion unlocks as a card of rows, and picks the picture for a single unlock. The
 * card's objects are built once and reused: Fill sets texts, sizes and places for one promotion,
 * then Step derives fades and slides from the promotion's age on each frame. Fill has to come
 * first, because Step, IsDue and WasRead count from the start time it stores. PromotionHud drives
 * the card and reads From to learn whether it is visible. Rows get their pictures through ArtFor,
 * while HookMaps queues slow pictures for loading ahead of play.
 */
namespace Quellor;

public sealed partial class PromotionHud
{
    /// <summary>Up to four unlocks with their pictures, in one column or two.</summary>
    private sealed class UnlockCard
    {
        public const int MaxRows = 4;

        /// <summary>
        /// Start times count from the beginning of the promotion, ReadAfter from the start of the
        /// card. A first showing thus counts as read at 0.8 + 2.5 = 3.3, a reprise, which has no
        /// large word to wait for, at 2.6.
        /// </summary>
        private const float StartsAt = 0.8f, RepriseStartsAt = 0.1f, ReadAfter = 2.5f;
        private const float BelowLockup = LockupHeight, HeaderHeight = 30f, RowGap = 8f, ColumnAt = 308f;
        private const float RowDelay = 0.12f, RowStep = 0.16f;

        private static readonly Vector2 Top = new(0.5f, 1f), Middle = new(0.5f);

        private readonly UiRect _root;
        private readonly CanvasGroup _group;
        private readonly UiText _header, _more;
        private readonly UiImage _ruleLeft, _ruleRight, _headerBand, _moreBand;
        private readonly Row[] _rows = new Row[MaxRows];
        /// <summary>
        /// _heard is the number of rows whose tick has been dealt with, so that a row ticks once
        /// although Step passes it on every frame.
        /// </summary>
        private int _count, _heard;
        private float _startsAt, _y, _width;
        /// <summary>
        /// The language the widths were last measured in. It starts empty, and LayOut sets it.
        /// </summary>
        private string _language = "";

        public UnlockCard(UiRect parent)
        {
            _root = UiKit.Rect("Unlocks", parent, Top, Top, new(0f, -BelowLockup), new(1300f, 280f));
            _group = _root.Object.Add<CanvasGroup>();
            _headerBand = UiKit.Image("HeaderBand", _root, Top, Top, new(0f, 4f), Vector2.Zero, Color.Black.WithAlpha(0.55f), HudArt.CentreBand);
            _moreBand = UiKit.Image("MoreBand", _root, Top, Top, Vector2.Zero, Vector2.Zero, Color.Clear, HudArt.CentreBand);
            _header = UiKit.Text("Header", _root, Top, Top, Vector2.Zero, new(800f, 28f), 20, TextAlign.Top, UiTheme.Accent, bold: true);
            _header.Tracking = 0.3f;
            // Each rule is hung by its inner end, so LayOut only has to move that end to the edge
            // of the header's words.
            _ruleLeft = UiKit.Image("RuleL", _root, Top, new(1f, 0.5f), Vector2.Zero, new(120f, 1f), UiTheme.AccentA(0.55f), HudArt.CentreBand);
            _ruleRight = UiKit.Image("RuleR", _root, Top, new(0f, 0.5f), Vector2.Zero, new(120f, 1f), UiTheme.AccentA(0.55f), HudArt.CentreBand);
            for (var i = 0; i < MaxRows; i++) _rows[i] = new Row(_root, i);
            _more = UiKit.Text("More", _root, Top, Top, Vector2.Zero, new(900f, 26f), 18, TextAlign.Top, UiKit.Ink, bold: true);
        }

        /// <summary>Its left edge on the display.</summary>
        public float From => _group.Alpha > 0f ? 0.5f * (_root.Parent!.Parent!.Size.X - _width) : float.MaxValue;

        /// <summary>
        /// Takes the same clock as Step. An empty card is never due, so a promotion without unlocks
        /// cannot be cut for their sake.
        /// </summary>
        public bool IsDue(float t) => _count > 0 && t >= _startsAt;

        /// <summary>
        /// PromotionHud.Cut asks this to decide whether an interrupted card goes back into the
        /// queue as a reprise.
        /// </summary>
        public bool WasRead(float t) => t >= _startsAt + ReadAfter;

        /// <summary>How far to either side of the middle so many of them come.</summary>
        /// <param name="room">Units that are free between the corners.</param>
        public static float Reach(int count, float room) => InPairs(count, room) ? ColumnAt + 300f : 330f;

        /// <summary>
        /// Two columns need more than two unlocks and 2 × 308 + 600 = 1216 free units. Any count
        /// from three up gives the same answer, so callers may pass the full number of items or the
        /// one capped at MaxRows.
        /// </summary>
        private static bool InPairs(int count, float room) => count > 2 && room >= 2f * ColumnAt + 600f;

        /// <param name="promotion">What is shown.</param>
        /// <param name="room">Units that are free between the corners.</param>
        public void Fill(Promotion promotion, float room)
        {
            var items = promotion.items;
            (_count, _heard) = (Math.Min(items.Count, MaxRows), 0);
            (_startsAt, _y) = promotion.reprise ? (RepriseStartsAt, -0.35f * BelowLockup) : (StartsAt, -BelowLockup);
            // Keeps From at float.MaxValue, which means that no unlocks show, until Step fades the
            // card in.
            _group.Alpha = 0f;
            _header.Text = Header(promotion);
            var inPairs = InPairs(_count, room);
            // Fewer rows are taller: 84 for one, 72 for two, 64 for three or four. In pairs each
            // row is 600 wide instead of 660.
            var (width, height) = (inPairs ? 600f : 660f, _count > 2 ? 64f : _count == 2 ? 72f : 84f);
            // From works out the left edge from this width, so it has to follow the same choice of
            // columns as the rows.
            _width = 2f * Reach(_count, room);
            for (var i = 0; i < MaxRows; i++)
            {
                // Rows left over from a fuller promotion are switched off, as the objects are
                // reused.
                _rows[i].Root.Object.SetActive(i < _count);
                if (i >= _count) continue;
                // Pairs fill from left to right, then downwards: index 3 comes to the right column
                // of the second line. With three unlocks the third stands alone on the left.
                var place = inPairs ? new Vector2(i % 2 == 0 ? -ColumnAt : ColumnAt, i / 2) : new Vector2(0f, i);
                _rows[i].Fill(items[i], new Vector2(place.X, -HeaderHeight - (height + RowGap) * place.Y), new Vector2(width, height), inPairs ? 150f : 2.3f * height);
            }

            // Pairs round up to whole lines: three unlocks take (3 + 1) / 2 = 2 lines, which puts
            // this text at -30 - 72 × 2 - 2 = -176. In one column the same three put it at -248.
            _more.Rect.Position = new Vector2(0f, -HeaderHeight - (height + RowGap) * (inPairs ? (_count + 1) / 2 : _count) - 2f);
            // Six items give "+2 MORE" before the card line. The text stays empty when all items
            // are slots, and also when there are none, since TrueForAll holds for an empty list;
            // Step then hides the band too.
            _more.Text = items.TrueForAll(static item => item.slot) ? "" : items.Count > MaxRows ? $"+{items.Count - MaxRows} MORE  ·  {UnlockBriefing.CardLine}" : UnlockBriefing.CardLine;
            _moreBand.Rect.Position = _more.Rect.Position + new Vector2(0f, 5f);
            LayOut();
        }

        public void Step(float t, float alpha, bool silent)
        {
            // Negative until the card's start; the clamp below keeps it invisible for that time.
            var age = t - _startsAt;
            _group.Alpha = _count == 0 ? 0f : Maths.Clamp01(age / 0.2f) * alpha;
            // Leaves before the rows are looked at, so an invisible card neither ticks nor marks
            // rows as heard.
            if (_group.Alpha <= 0f) return;
            // In another language its words are as long as they are.
            if (_language != Loc.Lang) LayOut();
            // The card sinks into place from 18 units above. Left falls with the cube of the
            // remaining time, so at half of the 0.28 only an eighth of the way, 2.25 units, is
            // left.
            _root.Position = new Vector2(0f, _y + 18f * Left(age, 0.28f));
            for (var i = 0; i < _count; i++)
            {
                // Rows follow one another: the first comes 0.12 after the card, the third at 0.12
                // + 2 × 0.16 = 0.44.
                var since = age - RowDelay - RowStep * i;
                _rows[i].Step(since, Left(since, 0.22f));
                if (since < 0f || i < _heard) continue;
                // Counted even when silent, so a row that came without its tick doesn't make up
                // for it later.
                _heard = i + 1;
                if (!silent) AudioPlayer.Cue2D("UI/tick__row", Sfx.Beep, 0.4f, 1.4f + 0.08f * i, 1f + 0.06f * i);
            }

            // Comes when the row after the last would, and is full a quarter of a second later.
            // After four rows that is from 0.76 to 1.01.
            var more = _more.Text.Length == 0 ? 0f : Maths.Clamp01(4f * (age - RowDelay - RowStep * _count));
            (_more.Color, _moreBand.Color) = (UiKit.Ink.WithAlpha(0.9f * more), Color.Black.WithAlpha(0.55f * more));
        }

        /// <summary>The lines on either side of the header, and the bands behind the words.</summary>
        private void LayOut()
        {
            _language = Loc.Lang;
            // Half the words plus a gap of 16. For a header 200 wide the rules begin 116 from the
            // middle, and the band is 2 × 116 + 420 = 652 wide.
            var half = 0.5f * _header.PreferredWidth + 16f;
            (_ruleLeft.Rect.Position, _ruleRight.Rect.Position) = (new Vector2(-half, -14f), new Vector2(half, -14f));
            _headerBand.Rect.SizeDelta = new Vector2(2f * half + 420f, 36f);
            _moreBand.Rect.SizeDelta = new Vector2(_more.PreferredWidth + 260f, 34f);
        }

        /// <summary>
        /// With nothing to list, or a single slot, the rank itself is the heading. A reprise adds
        /// the rank to the unlock words, because the lockup that would tell it stays invisible
        /// then.
        /// </summary>
        private static string Header(Promotion promotion)
        {
            var items = promotion.items;
            if (items.Count == 0 || (items.Count == 1 && items[0].slot)) return Profile.RankNumberText(promotion.rank);
            var unlocks = items.Count == 1 ? "NEW UNLOCK" : "NEW UNLOCKS";
            return promotion.reprise ? $"{unlocks}  ·  {Profile.RankNumberText(promotion.rank)}" : unlocks;
        }

        /// <summary>How far something has yet to come, when it arrives ever more slowly.</summary>
        private static float Left(float age, float seconds) => MathF.Pow(1f - Maths.Clamp01(age / seconds), 3f);

        private sealed class Row
        {
            private static readonly Vector2 LeftMiddle = new(0f, 0.5f);

            public readonly UiRect Root;

            private readonly CanvasGroup _group;
            private readonly UiImage _back, _stripe, _artBox, _icon;
            private readonly UiRawImage _art;
            private readonly LocText _name, _line;
            /// <summary>
            /// The resting place from Fill. Step offsets from it afresh each time, so the slide
            /// doesn't add up over frames.
            /// </summary>
            private Vector2 _home;

            public Row(UiRect card, int number)
            {
                Root = UiKit.Rect("Row" + Numbers.Of(number), card, Top, Top, Vector2.Zero, new(660f, 64f));
                _group = Root.Object.Add<CanvasGroup>();
                _back = UiKit.Image("Back", Root, LeftMiddle, LeftMiddle, Vector2.Zero, Vector2.Zero, new Color(0.02f, 0.025f, 0.03f, 0.82f), UiKit.White);
                _stripe = UiKit.Image("Stripe", Root, LeftMiddle, LeftMiddle, Vector2.Zero, Vector2.Zero, UiTheme.Accent, UiKit.White);
                _artBox = UiKit.Image("ArtBox", Root, LeftMiddle, LeftMiddle, new(10f, 0f), Vector2.Zero, Color.White.WithAlpha(0.07f), UiKit.White);
                _art = UiKit.Rect("Art", _artBox.Rect, Middle, Middle, Vector2.Zero, Vector2.Zero).Object.Add<UiRawImage>();
                _art.IsTarget = false;
                _icon = UiKit.Image("Icon", _artBox.Rect, Middle, Middle, Vector2.Zero, new(46f), StationKinds.Open);
                _icon.KeepAspect = true;
                _name = UiKit.Text("Name", Root, LeftMiddle, LeftMiddle, Vector2.Zero, Vector2.Zero, 26, TextAlign.Left, UiKit.Ink, bold: true);
                _line = UiKit.Text("Line", Root, LeftMiddle, LeftMiddle, Vector2.Zero, Vector2.Zero, 18, TextAlign.Left, UiKit.Ink.WithAlpha(0.75f), bold: true);
            }

            /// <summary>
            /// Sets everything that depends on the item or the row's size, since the same row
            /// serves later promotions with other sizes.
            /// </summary>
            public void Fill(in UnlockKinds.Info item, Vector2 home, Vector2 size, float art)
            {
                _home = home;
                Root.SizeDelta = _back.Rect.SizeDelta = size;
                _stripe.Rect.SizeDelta = new Vector2(4f, size.Y);
                _artBox.Rect.SizeDelta = new Vector2(art, size.Y - 10f);
                // The words start 26 right of the picture's width and end 10 before the row's
                // edge. A row of 600 with a picture of 150 leaves 414, from 176 to 590.
                var room = size.X - art - 36f;
                _name.Rect.Place(LeftMiddle, LeftMiddle, new(art + 26f, 14f), new(room, 30f));
                _line.Rect.Place(LeftMiddle, LeftMiddle, new(art + 26f, -14f), new(room, 24f));
                // Only the 84 high row of a single unlock reaches the larger letters.
                UiTheme.Style(_name, size.Y >= 80f ? 30 : 26, bold: true);
                MenuSkin.OneLine(_name);
                (_name.Text, _name.Color) = (item.name, item.slot ? UiKit.Dim : UiKit.Ink);
                _line.Text = item.where.Length == 0 ? item.type : $"{item.type}  ·  <color=#FFB840>{item.where}</color>";
                MenuSkin.OneLine(_line);
                // The picture is fitted a little smaller than its box, so a rim of 4 at the sides
                // and 3 above and below remains.
                ArtFor(item, _art, _icon, art - 8f, size.Y - 16f);
                // Row heights of 64, 72 and 84 give icons of 44, 52 and, by the limit, 58.
                _icon.Rect.SizeDelta = new Vector2(Math.Min(size.Y - 20f, 58f));
            }

            /// <summary>
            /// A negative since, before the row's turn, leaves it invisible. Then it fades in while
            /// sliding 34 units from the left, and its stripe cools from white to the accent
            /// colour.
            /// </summary>
            public void Step(float since, float left)
            {
                _group.Alpha = Maths.Clamp01(since / 0.12f);
                Root.Position = _home - new Vector2(34f * left, 0f);
                _stripe.Color = Color.Lerp(Color.White, UiTheme.Accent, Maths.Clamp01(since / 0.35f));
            }
        }
    }

    /// <summary>A map's picture takes long to read, and a newcomer's long match may open most of them: all are read before it. So are the card and the badges made.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ =>
    {
        Ensure();
        // These are handed to WarmUp as separate pieces of work instead of being made inside this
        // callback.
        foreach (var rank in (ReadOnlySpan<int>)[1, 10, 20, 30, 40]) WarmUp.Add(() => MenuKit.RankInsignia(rank));
        foreach (var map in MapCatalog.All.Where(static map => !map.Unlocked)) WarmUp.Add(() => MenuArt.Card(map.id));
    });

    /// <summary>The picture of an unlock, fitted into a box: a gun, a map, or an icon.</summary>
    public static void ArtFor(in UnlockKinds.Info item, UiRawImage art, UiImage icon, float width, float height)
    {
        var dot = item.id.IndexOf('.');
        // The id splits at its first dot: "map.x" gives the kind "map" and the name "x". Without a
        // dot IndexOf gives -1, so the name is the whole id, and the item falls to its icon.
        var name = item.id[(dot + 1)..];
        art.Texture = dot < 0 ? null : item.id[..dot] switch
        {
            "weapon" => WeaponThumbs.Get(EnemyLoadout.W(name)),
            "map"    => MenuArt.Card(name),
            _        => null,
        };
        art.Enabled = art.Texture.Exists();
        // The old sprite is cleared when a picture is shown, because art and icon are reused and
        // only one of them may be visible.
        icon.Sprite = art.Enabled ? null : HudIcons.Get(item.icon);
        icon.Enabled = icon.Sprite is not null;
        if (!art.Enabled) return;
        // A height of at least 1 keeps the division defined.
        var shape = (float)art.Texture!.Width / Math.Max(art.Texture.Height, 1);
        // Keeps the picture's shape within the box. In a box of 142 by 48 a picture twice as wide
        // as high becomes 96 by 48, and one four times as wide becomes 142 by 35.5.
        art.Rect.SizeDelta = shape * height <= width ? new Vector2(shape * height, height) : new Vector2(width, width / shape);
    }
}
