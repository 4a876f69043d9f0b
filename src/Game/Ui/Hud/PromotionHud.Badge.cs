/*
 * Draws a rank as a dark diamond with an accent edge, an insignia and a row of small points. Build
 * makes the parts, all sized as shares of one edge length, but leaves insignia and points unset,
 * so Set has to follow before the badge says anything.
 */
namespace Quellor;

public sealed partial class PromotionHud
{
    /// <summary>A rank on a diamond: its insignia, and one to three points for the steps between two titles.</summary>
    public sealed class Badge
    {
        private static readonly Vector2 Middle = new(0.5f);
        private static readonly Color Dark = new(0.05f, 0.055f, 0.06f, 0.92f);

        private readonly UiImage[] _pips = new UiImage[3];
        private readonly UiImage _chevrons;
        private readonly float _size;

        /// <summary>To be placed by whoever shows it.</summary>
        public readonly UiRect root;

        private Badge(UiRect parent, string name, float size)
        {
            _size = size;
            root = UiKit.Rect(name, parent, Middle, Middle, Vector2.Zero, new(size));
            UiKit.Image("Plate", root, Middle, Middle, Vector2.Zero, new(size), Dark, DiamondFill);
            UiKit.Image("Edge", root, Middle, Middle, Vector2.Zero, new(size), UiTheme.Accent, DiamondEdge);
            _chevrons = UiKit.Image("Chevrons", root, Middle, Middle, new(0f, 0.07f * size), new(0.52f * size), UiKit.Ink);
            _chevrons.KeepAspect = true;
            for (var i = 0; i < _pips.Length; i++)
            {
                _pips[i] = UiKit.Image("Pip" + Numbers.Of(i), root, Middle, Middle, Vector2.Zero, new(0.06f * size), UiTheme.Accent, UiKit.White);
                _pips[i].Rect.Rotation = 45f;
            }
        }

        /// <summary>
        /// Solid up to a distance of 58.06 and gone at 59.06, which gives a soft rim one unit wide.
        /// </summary>
        private static Sprite DiamondFill => UiKit.Paint("PromoDiamondFill", 128, 128, static (x, y) => Maths.Clamp01(59.06f - Away(x, y)));

        private static Sprite DiamondEdge => UiKit.Paint("PromoDiamondEdge", 128, 128, static (x, y) =>
            Maths.Clamp01(60.66f - Away(x, y)) * Maths.Clamp01(1f - 0.9f * MathF.Abs(Away(x, y) - 56.96f) / 3.2f));

        public static Badge Build(UiRect parent, string name, float size) => new(parent, name, size);

        /// <summary>
        /// Ranks 1, 2 and 3 give as many points and 4 starts again at one. From 55 on it is always
        /// three, and anything below 1 counts as 1.
        /// </summary>
        public static int Pips(int rank) => rank >= 55 ? 3 : (Math.Max(rank, 1) - 1) % 3 + 1;

        public void Set(int rank)
        {
            _chevrons.Sprite = MenuKit.RankInsignia(rank);
            var count = Pips(rank);
            for (var i = 0; i < _pips.Length; i++)
            {
                _pips[i].Enabled = i < count;
                // Centres the visible points: for a size of 100, three stand at -10, 0 and 10, two
                // at -5 and 5.
                _pips[i].Rect.Position = new Vector2(0.1f * _size * (i - 0.5f * (count - 1)), -0.25f * _size);
            }
        }

        /// <summary>
        /// Adds both distances from the centre instead of taking the straight line, so equal values
        /// form a diamond.
        /// </summary>
        private static float Away(float x, float y) => 128f * (MathF.Abs(x - 0.5f) + MathF.Abs(y - 0.5f));
    }
}
