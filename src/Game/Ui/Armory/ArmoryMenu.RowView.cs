/*
 * Draws one row of the armory list and takes the player's selection and clicks on it. The menu
 * keeps these views and reuses them: Create builds the graphics once, Take binds a row and resets
 * the animation, and Paint copies the row's texts and colours in. Take has to come before Paint, a
 * selection or a click, because all of them read the bound row. Selecting tells the menu through
 * Reach, and a click goes to the row's own Use. Between paints, OnUpdate moves only the band, the
 * label with its gist, and the flash.
 */
namespace Quellor;

public sealed partial class ArmoryMenu
{
    /// <summary>A row as it is seen: the same ones serve every page. A band sweeps in under the chosen one.</summary>
    private sealed class RowView : UiButton
    {
        private const float LabelLeft = 24f, RightInset = 24f, Nudge = 12f;

        /// <summary>
        /// Worked out at each use, since Type enlarges by a third on a compact layout: 23 becomes
        /// 30 in whole numbers.
        /// </summary>
        private static int LabelFont => Type(23);

        private static int PriceFont => Type(28);

        private static int CaptionFont => Type(16);

        private static int SmallFont => Type(18);

        /// <summary>Shares of the way a second.</summary>
        private const float SweepIn = 5.5f, SweepOut = 7f;

        private const float FlashTime = 0.35f, FlashAlpha = 0.35f;

        private static readonly Phrases<int> TapAgain = new(static price => $"TAP AGAIN: {MenuText.Money(price)}");

        private ArmoryMenu _menu = null!;
        private UiImage _back = null!, _band = null!, _edge = null!, _flash = null!, _lock = null!;
        private LocText _label = null!, _gist = null!, _right = null!, _need = null!;
        private Row _row = null!;
        /// <summary>
        /// Set from the index in Create, so the stripes belong to the place in the list and not to
        /// the row shown there.
        /// </summary>
        private bool _even;
        /// <summary>
        /// _swept runs evenly from 0 to 1, _flashLeft counts down in seconds, and _besideLabel is
        /// the gist's distance from the label's left edge, kept so that the sweep needn't measure
        /// text.
        /// </summary>
        private float _swept, _flashLeft, _besideLabel;

        public UiRect Place => _back.Rect;

        public static RowView Create(ArmoryMenu menu, UiRect list, int index)
        {
            var back = UiKit.Image($"Row{index}", list, Above, Above, Vector2.Zero, new(0f, RowHeight), RowA, UiKit.White);
            var row = back.Rect;
            back.IsTarget = true;
            var view = row.Object.Add<RowView>();
            (view._menu, view._back, view._even) = (menu, back, index % 2 == 0);
            view._band = UiKit.Image("Band", row, AtLeft, AtLeft, Vector2.Zero, new(0f, RowHeight), Band, MenuSkin.SweepSprite(right: false));
            view._edge = UiKit.Image("Bar", row, AtLeft, AtLeft, Vector2.Zero, new(4f, RowHeight * 0.62f), UiKit.Accent, UiKit.White);
            view._flash = UiKit.Image("Flash", row, AtLeft, AtLeft, Vector2.Zero, new(Width, RowHeight), Color.Clear, UiKit.White);
            view._lock = UiKit.Image("Lock", row, AtRight, AtRight, Vector2.Zero, new(22f), Grey, HudIcons.Get(HudIcons.Lock));
            view._label = UiKit.Text("Label", row, AtLeft, AtLeft, new(LabelLeft, 0f), new(580f, RowHeight), LabelFont, TextAlign.Left, White, bold: true);
            view._gist = UiKit.Text("Gist", row, AtLeft, AtLeft, Vector2.Zero, new(0f, RowHeight), SmallFont, TextAlign.Left, GistInk);
            view._right = UiKit.Text("Right", row, AtRight, AtRight, new(-RightInset, 0f), new(260f, RowHeight), LabelFont, TextAlign.Right, White, bold: true);
            view._need = UiKit.Text("Need", row, AtRight, AtRight, Vector2.Zero, new(240f, RowHeight), SmallFont, TextAlign.Right, Grey, bold: true);
            (view.Walk, view.WalkEvery) = (UiWalk.Explicit, FastWalk);
            row.Object.Add<HoverSelect>();
            // Reads _row at the moment of the click, so one subscription serves whichever row was
            // bound last.
            view.Clicked += () => view._row.Use();
            return view;
        }

        public void Take(Row row)
        {
            (_row, row.View, Interactable) = (row, this, row.Selectable);
            // RowHeight and Width can change with the device, so a reused view takes its sizes
            // again.
            _back.Rect.SizeDelta = _back.Rect.SizeDelta with { Y = RowHeight };
            _flash.Rect.SizeDelta = new Vector2(Width, RowHeight);
            _edge.Rect.SizeDelta = new Vector2(4f, RowHeight * 0.62f);
            (_swept, _flashLeft) = (0f, 0f);
            _flash.Color = Color.Clear;
            // OnUpdate returns early once _swept equals its goal, so an unselected view would keep
            // its old band if this weren't applied here.
            Sweep();
        }

        /// <summary>
        /// Fills the row from its right end inwards, with wide as the width already taken: right
        /// text, lock, need, then gist.
        /// </summary>
        public void Paint()
        {
            var caption = _row is Caption { Empty: false };
            _edge.Enabled = IsSelected;
            _back.Color = caption ? SectionBack : _even ? RowA : RowB;
            var look = _row.Look;
            var (ink, rightInk) = caption ? (SectionInk, White) : (Ink(look.Label), Ink(look.Right));
            if (IsSelected) (ink, rightInk) = (ink == Grey ? GreySelected : Yellow, rightInk == Grey ? GreySelected : rightInk);
            _label.FontSize = caption ? CaptionFont : LabelFont;
            (_label.Text, _label.Color) = (_row.Label, ink);
            _right.FontSize = look.Price ? PriceFont : LabelFont;
            (_right.Text, _right.Color) = _menu.WaitsForTap(_row) ? (TapAgain[_row.Quote.price], UiKit.Accent) : (_row.Right, rightInk);

            var wide = _right.Text.Length > 0 ? _right.PreferredWidth : 0f;
            _lock.Enabled = _row.Shown == MenuRowState.Locked;
            // With a right text 80 wide the lock stands at -116. Its 22 and the gap of 12 make the
            // 34 added to wide below, which is then 114.
            _lock.Rect.Position = new Vector2(-RightInset - wide - 12f, 0f);
            // What is missing matters more than what one would get.
            var label = _label.PreferredWidth;
            if (_lock.Enabled) wide += 34f;
            _need.Text = _row.Need ?? "";
            // Measured with the label fully nudged, at 36, so that a text which fits at rest still
            // fits when the row is selected.
            _need.Enabled = _row.Need is not null && BuyRules.Fits(Width, LabelLeft + Nudge, label, RightInset, wide, _need.PreferredWidth);
            _need.Rect.Position = new Vector2(BuyRules.NeedX(RightInset, wide), 0f);
            _need.Color = _row.Need == BuyRules.NextRank ? Yellow : IsSelected ? GreySelected : Grey;
            if (_need.Enabled) wide += _need.PreferredWidth + 12f;
            _gist.Text = _row.Gist;
            _gist.Enabled = _row.Gist.Length > 0 && BuyRules.Fits(Width, LabelLeft + Nudge, label, RightInset, wide, _gist.PreferredWidth);
            _besideLabel = label + 16f;
            PlaceGist();
        }

        private void PlaceGist() => _gist.Rect.Position = new Vector2(_label.Rect.Position.X + _besideLabel, -1f);

        public void Flash(Color color) => (_flash.Color, _flashLeft) = (color.WithAlpha(FlashAlpha), FlashTime);

        public override void Select()
        {
            base.Select();
            // Reach may clear the menu's _tapped, so it runs before Paint asks WaitsForTap.
            _menu.Reach(_row);
            Paint();
        }

        public override void Deselect()
        {
            base.Deselect();
            Paint();
        }

        protected override void OnUpdate()
        {
            var delta = Clock.UnscaledDelta;
            if (_flashLeft > 0f)
            {
                _flashLeft -= delta;
                // Fades evenly: with 0.175 s left the alpha is 0.175. The clamp makes the last
                // step, where the time falls below zero, fully transparent.
                _flash.Color = _flash.Color.WithAlpha(Maths.Clamp01(_flashLeft / FlashTime) * FlashAlpha);
            }

            var to = IsSelected ? 1f : 0f;
            if (_swept == to) return;
            _swept = Maths.MoveTowards(_swept, to, (IsSelected ? SweepIn : SweepOut) * delta);
            Sweep();
        }

        /// <summary>
        /// Fast at first, then slowing: at _swept 0.5 the part is 0.875, which puts the label at
        /// 34.5 and makes the band 770 wide where Width is 880. The gist is placed last because it
        /// follows the label.
        /// </summary>
        private void Sweep()
        {
            var left = 1f - _swept;
            var part = 1f - left * left * left;
            _band.Enabled = part > 0.001f;
            _band.Rect.SizeDelta = new Vector2(Width * part, RowHeight);
            _label.Rect.Position = new Vector2(LabelLeft + Nudge * part, 0f);
            PlaceGist();
        }

        private static Color Ink(BuyRules.Tone tone) => tone switch { BuyRules.Tone.Green => Green, BuyRules.Tone.Grey => Grey, BuyRules.Tone.Amber => Yellow, _ => White };
    }
}
