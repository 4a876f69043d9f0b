/*
 * Draws the causes of a player's fall, one shape for each Killer entry of All apart from the
 * soldier's. Strokes that belong to a body start inside it and melt into one outline, while loose
 * parts are held off by about one unit. Cuts stand right after the part they are meant for, before
 * later parts can be hit.
 */
using static Quellor.Content.IconShape;

namespace Quellor.Content;

// Whoever, or whatever, brings a player down.
internal static partial class HudIconSet
{
    /// <summary>
    /// The last two cuts are meant for the shoulders. They end at y 10.65, and at x 7 and 17 the
    /// helmet begins only near 12.7, so it stays whole.
    /// </summary>
    private static IconShape Juggernaut =>
        Disc(12f, 16.4f, 6.2f) - Box(7.4f, 14f, 16.6f, 17f) - Line(1.3f, (12f, 10f), (12f, 14f))
        + Area((1.2f, 1.6f), (1.8f, 7f), (6f, 9.2f), (18f, 9.2f), (22.2f, 7f), (22.8f, 1.6f)) - Line(1.3f, (7f, 0f), (7f, 10f)) - Line(1.3f, (17f, 0f), (17f, 10f));

    /// <summary>
    /// The hole follows both arms, which cross at the middle and would fill it again if they were
    /// added later.
    /// </summary>
    private static IconShape Drone =>
        Line(2.4f, (5.6f, 5.6f), (18.4f, 18.4f)) + Line(2.4f, (5.6f, 18.4f), (18.4f, 5.6f)) + Box(8.2f, 8.2f, 15.8f, 15.8f, 1.6f) - Disc(12f, 12f, 1.7f)
        + Ring(5.2f, 5.2f, 3.2f, 1.9f) + Ring(18.8f, 5.2f, 3.2f, 1.9f) + Ring(5.2f, 18.8f, 3.2f, 1.9f) + Ring(18.8f, 18.8f, 3.2f, 1.9f);

    private static IconShape GasCan =>
        Box(2.8f, 1.6f, 11.6f, 13f, 1.2f) - Line(1.3f, (2f, 9.6f), (12f, 9.6f)) + Box(5.2f, 14.2f, 9.2f, 16.6f)
        + Disc(14.8f, 16.6f, 3.2f) + Disc(18.8f, 19.4f, 3f) + Disc(19.4f, 14.6f, 2.8f);

    private static IconShape Helicopter =>
        Line(1.9f, (1.8f, 20.6f), (19.4f, 20.6f)) + Box(9.8f, 17f, 11.4f, 20f)
        + Area((5.4f, 7.4f), (3f, 10f), (4.4f, 14.4f), (8.6f, 16.6f), (13.6f, 16.4f), (16.6f, 13.4f), (22f, 13f), (22f, 11.2f), (16f, 10.4f), (13f, 7.4f))
        - Area((5.4f, 11.2f), (6.6f, 14f), (9.2f, 14.8f), (9.2f, 11.2f))
        + Line(1.9f, (21.8f, 8.8f), (21.8f, 16.4f)) + Line(1.9f, (3.6f, 3.4f), (15.4f, 3.4f)) + Line(1.7f, (6.8f, 7f), (6.8f, 4f)) + Line(1.7f, (12f, 7f), (12f, 4f));

    /// <summary>
    /// Legs and tail begin inside the body's outline, so no seam shows. When the outline changes,
    /// these first points must still lie within it.
    /// </summary>
    private static IconShape Hound =>
        Area((3.2f, 12f), (4.8f, 15.4f), (12.6f, 14.6f), (15.6f, 16.4f), (16.6f, 20.4f), (18.4f, 18f), (22.8f, 16f), (22.4f, 13.8f), (18.8f, 13f), (17.4f, 9.6f), (13.6f, 8.8f), (8f, 10.4f), (5f, 9f))
        + Line(2.2f, (15.8f, 10.2f), (19.2f, 6.8f), (20.8f, 3f)) + Line(2.2f, (14.2f, 10f), (14.4f, 5.8f), (16.4f, 2.4f)) + Line(2.2f, (5.8f, 10.4f), (4.8f, 6.4f), (1.8f, 4.2f))
        + Line(2.2f, (7.6f, 10.6f), (8.6f, 6.2f), (6.4f, 2.4f)) + Line(1.9f, (4.4f, 14.2f), (1.6f, 17.8f));

    private static IconShape Binoculars
    {
        get
        {
            // Only the left half is drawn. It ends at x 10.8 and its mirror image begins at 13.2,
            // so the box from 10 to 14 has to bridge the two.
            var half = Box(2f, 2.4f, 10.8f, 11.8f, 2f) - Disc(6.4f, 7.1f, 2.3f) + Area((3.4f, 13.2f), (4.8f, 20.6f), (9f, 20.6f), (10.4f, 13.2f));
            return half + half.Mirrored() + Box(10f, 13.4f, 14f, 17.2f);
        }
    }

    private static IconShape Fall => Box(9.8f, 12f, 14.2f, 22.4f) + Area((4.6f, 12.6f), (12f, 5.4f), (19.4f, 12.6f)) + Box(2.6f, 1.6f, 21.4f, 3.8f);
}
