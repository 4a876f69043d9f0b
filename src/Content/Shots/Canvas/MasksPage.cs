/*
 * Draws six framed samples of clipping, each with the same pattern under a mask that is turned,
 * mirrored, squeezed or nested. Build picks the change by the sample's index, Masked makes a
 * centred mask and Pattern fills it. Comparing a sample with the upright first one shows what the
 * change did.
 */
namespace Quellor.Content;

/// <summary>Masks with turned, mirrored and half-turned things in them, turned masks, and masks in masks.</summary>
internal static class MasksPage
{
    public static void Build(UiRect page)
    {
        Paper.Title(page, "MASKS");
        var names = new[] { "Upright", "Turned things", "A turned mask", "Mirrored", "A card half turned", "A mask in a mask" };
        for (var i = 0; i < names.Length; i++)
        {
            float x = 60f + i % 3 * 620f, y = 150f + i / 3 * 430f;
            var frame = Paper.Image(page, x, y, 560f, 340f, Paper.Plate).Rect;
            var mask = Masked(frame, 430f, 250f);
            Paper.Caption(page, x, y + 350f, names[i]);
            switch (i)
            {
                // Here the contents turn and not the mask, so it draws its own pattern and skips
                // the shared call below.
                case 1: Pattern(mask, 25f); continue;
                case 2: mask.Rotation = 15f; break;
                case 3: mask.Scale = new Vector2(-1f, 1f); break;
                case 4: mask.Scale = new Vector2(0.35f, 1f); break;
                case 5:
                    // From here on mask means the inner one, so the turn and the pattern go to it
                    // while the outer stays upright.
                    mask = Masked(mask, 300f, 300f);
                    mask.Rotation = 45f;
                    break;
            }

            Pattern(mask, 0f);
        }
    }

    private static UiRect Masked(UiRect parent, float width, float height)
    {
        var mask = parent.AddChild<UiMask>("Mask").Object.Get<UiRect>()!;
        return mask.Place(new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(width, height));
    }

    private static void Pattern(UiRect mask, float turned)
    {
        var sheet = mask.AddChild<UiImage>("Sheet");
        // Larger than the 430 by 250 mask and off centre, yet past it on all four sides, so each
        // edge has something to cut.
        sheet.Rect.Place(new Vector2(0.5f), new Vector2(0.5f), new Vector2(30f, -20f), new Vector2(520f, 320f));
        sheet.Rect.Rotation = turned;
        (sheet.Sprite, sheet.Mode, sheet.Color) = (Paper.Chevrons, UiImageMode.Tiled, Color.White.WithAlpha(0.5f));
        var words = Paper.Text(sheet.Rect, 0f, 0f, 520f, 320f, "SECTOR 7", 92f);
        (words.Align, words.Face, words.Bold) = (TextAlign.Center, FontFace.Condensed, true);
    }
}
