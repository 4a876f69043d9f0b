/*
 * Draws the headline of a new rank: a badge beside one large word, with the rank written below.
 * Fill sets the words and centres badge and word as one group; Step then computes every size,
 * colour and place from the time since the start, so nothing is carried from frame to frame but
 * the language last measured. PromotionHud also calls Reach before a promotion begins, which fills
 * the lockup just to measure it. Kicker writes the lower line and depends on its arguments and the
 * rank tables alone.
 */
namespace Quellor;

public sealed partial class PromotionHud
{
    /// <summary>A badge and one large word, which strike in, and below them the rank.</summary>
    private sealed class Lockup
    {
        private const float BadgeSize = 108f, BadgeGap = 22f, MiddleY = -56f;

        private static readonly Vector2 Top = new(0.5f, 1f), Middle = new(0.5f);

        private readonly CanvasGroup _group;
        private readonly UiImage _band, _flash, _glow, _sweep, _rule;
        private readonly UiText _title, _kicker;
        private readonly Badge _badge;
        private string _language = "";

        public Lockup(UiRect parent)
        {
            var root = UiKit.Rect("Lockup", parent, Top, Top, Vector2.Zero, new(1300f, LockupHeight));
            _group = root.Object.Add<CanvasGroup>();
            _band = UiKit.Image("Band", root, Top, Top, new(0f, 16f), new(1300f, 210f), Color.Clear, HudArt.CentreBand);
            _flash = UiKit.Image("Flash", root, Top, Middle, new(0f, -62f), new(1100f, 150f), Color.Clear, HudArt.CentreBand);
            _glow = UiKit.Image("Glow", root, Top, Middle, Vector2.Zero, new(2.3f * BadgeSize), Color.Clear, UiKit.SoftDot);
            _badge = Badge.Build(root, "Badge", BadgeSize);
            _badge.root.Place(Top, Middle, Vector2.Zero, new(BadgeSize));
            _title = UiKit.Text("Title", root, Top, Middle, new(40f, MiddleY), new(900f, 104f), 88, TextAlign.Center, UiKit.Ink, bold: true);
            var mask = UiKit.Rect("SweepMask", root, Top, Top, Vector2.Zero, new(1100f, 118f));
            // Cuts the slanted streak off at the mask's edges, as it is taller than the mask and
            // travels past its sides.
            mask.Object.Add<UiMask>();
            _sweep = UiKit.Image("Sweep", mask, Middle, Middle, Vector2.Zero, new(110f, 200f), new Color(1f, 0.97f, 0.9f, 0.42f), Streak);
            _sweep.Rect.Rotation = -18f;
            _rule = UiKit.Image("Rule", root, Top, Middle, new(0f, -114f), new(40f, 2f), UiTheme.AccentA(0.9f), UiKit.White);
            _kicker = UiKit.Text("Rank", root, Top, Top, new(0f, -122f), new(1200f, 44f), 34, TextAlign.Top, UiTheme.Accent, bold: true);
        }

        /// <summary>
        /// PromotionHud reads this to tell whether the headline is still visible, and keeps the
        /// promotion alive until it has faded.
        /// </summary>
        public float Alpha => _group.Alpha;

        /// <summary>A soft upright light with a bright core.</summary>
        private static Sprite Streak => UiKit.Paint("PromoStreak", 64, 8, static (x, _) => 0.7f * MathF.Exp(-6f * Maths.Square(2f * x - 1f)) + 0.3f * MathF.Exp(-90f * Maths.Square(2f * x - 1f)));

        public void Fill(Promotion promotion)
        {
            // Beyond the highest rank come levels, which have no title of their own; Kicker draws
            // the same line.
            _title.Text = promotion.rank > Profile.MaxRank ? "LEVEL UP" : "PROMOTED";
            _kicker.Text = Kicker(promotion.fromRank, promotion.rank);
            _badge.Set(promotion.rank);
            LayOut();
        }

        /// <summary>How far right of the middle the words for this one will be.</summary>
        public float Reach(Promotion promotion)
        {
            // The widths can only be measured with the words in place, so this overwrites what the
            // lockup holds. MayStart, which asks, runs only while nothing is showing.
            Fill(promotion);
            // The word stands right of the middle to leave room for the badge, while the lower
            // line is centred, so either may reach further. A word 500 wide ends at 65 + 250 =
            // 315.
            return Math.Max(_title.Rect.Position.X + 0.5f * _title.PreferredWidth, 0.5f * _kicker.PreferredWidth);
        }

        public void Step(float t, float alpha)
        {
            // For a reprise the caller passes an alpha of 0, which hides the lockup and skips the
            // rest.
            _group.Alpha = Maths.Clamp01(t / 0.08f) * alpha;
            if (_group.Alpha <= 0f) return;
            // In another language the word is as long as it is.
            if (_language != Loc.Lang) LayOut();
            var shown = Maths.Clamp01(t / 0.1f);
            // The word slams down from 1.9 to 0.94 by 0.14, then swells to its true size by 0.3.
            // Both parts meet at 0.94, so a change to one needs the other changed too.
            _title.Rect.Scale = new Vector2(t < 0.14f ? 1.9f - 0.96f * Maths.Rise(0f, 0.14f, t) : 0.94f + 0.06f * Maths.Rise(0.14f, 0.3f, t));
            _title.Color = UiKit.Ink.WithAlpha(shown);
            // Brightest at 0.1 with an alpha of 0.55, and gone at 0.45.
            _flash.Color = new Color(1f, 0.95f, 0.85f, shown * 0.55f * (1f - Maths.Clamp01((t - 0.1f) / 0.35f)));
            _flash.Rect.Scale = new Vector2(0.6f + 0.55f * Maths.Clamp01(t / 0.4f), 1f);
            _band.Color = Color.Black.WithAlpha(0.55f * Maths.Clamp01(t / 0.2f));
            // Bounce begins at a fifth of the size, overshoots to 1.28 at 55 % of its time and
            // settles at 1: the peak comes at about 0.245, the end at 0.38.
            _badge.root.Scale = new Vector2(Bounce(Maths.Clamp01((t - 0.08f) / 0.3f)));
            var wave = 0.5f + 0.5f * MathF.Sin(5f * t);
            // A slow pulse between 0.25 and 0.4, plus a burst of up to 0.5 around 0.3, just after
            // the badge's peak.
            _glow.Color = UiTheme.AccentA(Maths.Clamp01(t / 0.3f) * (0.25f + 0.15f * wave) + 0.5f * Maths.Clamp01(1f - MathF.Abs(t - 0.3f) / 0.2f));
            _glow.Rect.Scale = new Vector2(1f + 0.08f * wave);
            var sweep = Maths.Clamp01((t - 0.22f) / 0.55f);
            // Runs from 0.22 to 0.77 and is switched off outside that time, so it doesn't rest at
            // either end.
            _sweep.Enabled = sweep is > 0f and < 1f;
            _sweep.Rect.Position = new Vector2(-560f + 1120f * Maths.Rise(0f, 1f, sweep), 0f);
            _rule.Rect.SizeDelta = new Vector2(40f + 560f * Maths.Rise(0.18f, 0.68f, t), 2f);
            var rank = Maths.Clamp01((t - 0.3f) / 0.3f);
            _kicker.Color = UiTheme.AccentA(rank);
            _kicker.Rect.Position = new Vector2(0f, -122f + 10f * (1f - Maths.Rise(0f, 1f, rank)));
        }

        private void LayOut()
        {
            _language = Loc.Lang;
            var width = _title.PreferredWidth;
            // Badge, gap and word are centred together. For a word 500 wide the whole is 630, so
            // it starts at -315, with the badge's middle at -261 and the word's at 65.
            var left = -0.5f * (width + BadgeGap + BadgeSize);
            _badge.root.Position = _glow.Rect.Position = new Vector2(left + 0.5f * BadgeSize, MiddleY);
            _title.Rect.Position = new Vector2(left + BadgeSize + BadgeGap + 0.5f * width, MiddleY);
        }

        /// <summary>Beyond its size, and back.</summary>
        private static float Bounce(float part) => part <= 0f ? 0f : part < 0.55f ? 0.2f + 1.08f * part / 0.55f : 1.28f - 0.28f * (part - 0.55f) / 0.45f;
    }

    /// <summary>The line below the large word.</summary>
    internal static string Kicker(int from, int rank)
    {
        // Only a jump of two or more is told: from 3 to 5 adds "+2 RANKS", from 4 to 5 adds
        // nothing.
        if (rank <= Profile.MaxRank)
            return $"{Profile.RankTitleUpper(rank)}   ·   RANK {rank}{(rank - from >= 2 ? $"   ·   +{rank - from} RANKS" : "")}";
        // The points are the difference between both levels, so several levels gained at once are
        // counted together. A negative start counts as 0, and without a gain the points are left
        // out.
        var points = PrestigeWebData.LevelPoints(rank) - PrestigeWebData.LevelPoints(Math.Max(from, 0));
        return points < 1 ? $"LEVEL {rank}" : $"LEVEL {rank}   ·   {UnlockKinds.Points(points)}";
    }
}
