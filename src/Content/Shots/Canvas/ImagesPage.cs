/*
 * Lays out samples of what images can do on a page measured from its top left corner. Build fills
 * the upper part with a grid of the image modes and some special cases. BuildStrips adds the lower
 * row: a repeating texture, a painted sight, thin lines and fading groups. Ring and Sight supply
 * shapes that are computed, not loaded.
 */
namespace Quellor.Content;

/// <summary>Every way in which an image fills its rectangle, and shapes made of triangles.</summary>
internal static class ImagesPage
{
    public static void Build(UiRect page)
    {
        Paper.Title(page, "IMAGES");
        var modes = Enum.GetValues<UiImageMode>();
        for (var i = 0; i < modes.Length; i++)
        {
            // Four to a row: the sixth mode, i = 5, lands at 60 + 340 = 400 and 140 + 200 = 340.
            float left = 60f + i % 4 * 340f, y = 140f + i / 4 * 200f;
            Paper.Image(page, left, y, 310f, 130f, Paper.Plate);
            // Lies exactly over its plate, so whatever a mode leaves uncovered at a fill of 0.7
            // shows as plate.
            var image = Paper.Image(page, left, y, 310f, 130f, sprite: Paper.Bevel);
            (image.Mode, image.Fill) = (modes[i], 0.7f);
            Paper.Caption(page, left, y + 138f, modes[i].ToString());
        }

        var fine = Paper.Image(page, 1_420f, 140f, 200f, 130f, sprite: Paper.Bevel);
        (fine.Mode, fine.Density) = (UiImageMode.Sliced, 2.5f);
        Paper.Caption(page, 1_420f, 278f, "Sliced, Density 2.5");
        Paper.Image(page, 1_650f, 140f, 210f, 130f, Paper.Plate);
        Paper.Image(page, 1_650f, 140f, 210f, 130f, sprite: Paper.Chevrons).KeepAspect = true;
        Paper.Caption(page, 1_650f, 278f, "KeepAspect");
        var ring = Paper.Image(page, 1_420f, 340f, 130f, 130f, Paper.Ink, Ring);
        (ring.Mode, ring.Fill) = (UiImageMode.FilledRound, 0.35f);
        Paper.Caption(page, 1_420f, 478f, "A hold, a third through");
        var x = 1_650f;
        // Sides of 96, 48, 24 and 12; the next, 6, ends the loop. The side is halved before x
        // moves, so side * 2 is the width just drawn. All four share a lower edge at 436.
        for (var side = 96f; side > 10f; side *= 0.5f, x += side * 2f + 8f) Paper.Image(page, x, 340f + 96f - side, side, side, sprite: Paper.Chevrons);
        Paper.Caption(page, 1_650f, 478f, "One picture, four sizes");

        BuildStrips(page);
    }

    private static void BuildStrips(UiRect page)
    {
        // The window spans 10 by 2 repeats on 650 by 130 units, so each repeat is a square of 65
        // and the stripes keep their slant.
        var sand = page.AddChild<UiRawImage>("Sand");
        sand.Rect.Place(new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(60f, -560f), new Vector2(650f, 130f));
        (sand.Texture, sand.Window) = (Texture.Paint(64, 64, (x, y) => (x + y) % 0.5f < 0.25f ? Paper.Accent : Color.Hex("#1d1a14")), new Rect(0.2f, 0f, 10f, 2f));
        Paper.Caption(page, 60f, 698f, "A texture whose window repeats and moves");
        var sight = page.AddChild<Sight>("Sight");
        sight.Rect.Place(new Vector2(0f, 1f), new Vector2(0.5f), new Vector2(860f, -625f), new Vector2(100f, 100f));
        sight.Color = Paper.Ink;
        Paper.Caption(page, 790f, 698f, "Triangles");
        for (var i = 0; i < 8; i++)
        {
            var line = Paper.Image(page, 1_120f, 560f + i * 14f, 320f, 1f + i * 0.5f, Paper.Ink);
            // The first four lines stay level; the others turn by -1 to -4 degrees, to show thin
            // edges on a slant.
            line.Rect.Rotation = i < 4 ? 0f : 3f - i;
        }

        Paper.Caption(page, 1_120f, 698f, "Lines of 1 to 4.5 units");
        for (var i = 0; i < 5; i++) Paper.Image(page, 1_540f + i * 66f, 560f, 60f, 130f, Paper.Accent).Object.Add<CanvasGroup>().Alpha = 1f - i * 0.2f;
        Paper.Caption(page, 1_540f, 698f, "Groups from 1 to 0.2");
    }

    /// <summary>
    /// Distances are in pixels of the 128 wide picture. The ring is solid from 51 to 61, and the
    /// two clamped factors fade it over one pixel on either side, which smooths its edges.
    /// </summary>
    private static Sprite Ring { get; } = Sprite.Paint(128, 128, (x, y) =>
    {
        var distance = Vector2.Distance(new Vector2(x, y), new Vector2(0.5f)) * 128f;
        return Color.White.WithAlpha(Math.Clamp(62f - distance, 0f, 1f) * Math.Clamp(distance - 50f, 0f, 1f));
    });

    /// <summary>A gun's sight: a ring that fades outwards, and four ticks.</summary>
    private sealed class Sight : UiGraphic
    {
        /// <summary>
        /// Paints around the middle of the rectangle, but with fixed radii: the faint outer ring
        /// reaches 62 units, past the edge of the 100 unit box.
        /// </summary>
        protected override void Paint(UiPainter painter, Vector2 size)
        {
            var middle = size * 0.5f;
            const int parts = 48;
            for (var i = 0; i < parts; i++)
            {
                // Neighbouring parts share a direction, and part 48 is a full turn, so the last
                // piece closes the ring without a gap.
                Vector2 a = Way(i), b = Way(i + 1);
                painter.Fill(middle + a * 40f, middle + b * 40f, middle + b * 43f, middle + a * 43f, Color, Color, Color, Color);
                painter.Fill(middle + a * 43f, middle + b * 43f, middle + b * 62f, middle + a * 62f, Color.WithAlpha(0.3f), Color.WithAlpha(0.3f), Color.WithAlpha(0f), Color.WithAlpha(0f));
            }

            for (var i = 0; i < 4; i++)
            {
                // A quarter of 48 parts is 12, which puts the ticks at right angles. The side
                // vector is 1.5 long and used both ways, so a tick is 3 wide.
                Vector2 way = Way(i * parts / 4f), side = new Vector2(-way.Y, way.X) * 1.5f;
                painter.Fill(middle + way * 8f - side, middle + way * 26f - side, middle + way * 26f + side, middle + way * 8f + side, Color, Color, Color, Color);
            }

            static Vector2 Way(float part) => new(MathF.Cos(part / parts * MathF.Tau), MathF.Sin(part / parts * MathF.Tau));
        }
    }
}
