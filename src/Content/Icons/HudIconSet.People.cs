/*
 * Draws people, signs and skills, and holds several shapes that other icons are made of. Soldier
 * fills Squad and the team items, Plus is a badge and the core of SecondWind, Chevron is turned
 * for Boost, and Speed is laid beside Boot and Magazine. Such shapes must keep their place on the
 * grid, because their users scale about its middle and shift by fixed amounts.
 */
using static Quellor.Content.IconShape;

namespace Quellor.Content;

// Stations, signs, and what people are good at.
internal static partial class HudIconSet
{
    /// <summary>
    /// The face is cut in its own brackets, since the box that trims it spans y 14.1 to 24 and
    /// would wipe out the helmet. The brim starts at 15.4, which leaves 1.3 between them.
    /// </summary>
    private static IconShape Soldier =>
        Disc(12f, 16.8f, 5.4f) - Box(0f, 0f, 24f, 15.8f, 0f) + Box(5.6f, 15.4f, 18.4f, 17.4f) + (Disc(12f, 14f, 4f) - Box(0f, 14.1f, 24f, 24f, 0f))
        + Area((2.6f, 1.8f), (3.4f, 6f), (8f, 8.6f), (16f, 8.6f), (20.6f, 6f), (21.4f, 1.8f));

    private static IconShape Squad
    {
        get
        {
            var one = Soldier.Scaled(0.66f);
            // Scaling after the move stretches the shift too: the front figure sinks by 2.6 x
            // 1.12, about 2.9, and stands at 0.74 of full size. Over then cuts its rim out of the
            // pair behind.
            return one.Moved(0f, -2.6f).Scaled(1.12f).Over(one.Moved(-6.2f, 2f) + one.Moved(6.2f, 2f));
        }
    }

    private static IconShape Case =>
        Box(1.8f, 3f, 22.2f, 16.8f, 1.4f) - Line(1.3f, (0f, 10.4f), (9f, 10.4f)) - Line(1.3f, (15f, 10.4f), (24f, 10.4f)) - Box(9f, 8f, 15f, 12.8f, 0.4f) + Box(10.4f, 9.2f, 13.6f, 11.6f, 0.3f)
        + Line(2.2f, (8f, 18f), (8f, 21f), (16f, 21f), (16f, 18f));

    /// <summary>
    /// The radii grow by 4.2 with strokes of 2.1, so gap and stroke are equal. Outer arcs end at
    /// smaller angles: at 58 degrees the last would reach y 28, off the grid.
    /// </summary>
    private static IconShape Radio =>
        Box(3.4f, 1.6f, 14f, 14.6f, 1f) - Box(6f, 8.6f, 11.4f, 12f, 0.3f) - Line(1.3f, (6.2f, 5.8f), (11.2f, 5.8f)) + Line(2.2f, (5.6f, 14f), (5.6f, 22.4f))
        + Arc(8.4f, 16.6f, 5f, 0f, 58f, 2.1f) + Arc(8.4f, 16.6f, 9.2f, -26f, 42f, 2.1f) + Arc(8.4f, 16.6f, 13.4f, -34f, 28f, 2.1f);

    private static IconShape Wrench =>
        Disc(16.6f, 16.6f, 6.2f) + Line(5f, (14f, 14f), (4.8f, 4.8f)) - Line(4.2f, (17.4f, 17.4f), (25f, 25f)) - Disc(5.2f, 5.2f, 1.2f);

    private static IconShape Gear
    {
        get
        {
            var wheel = Disc(12f, 12f, 7.6f);
            // Each tooth is made upright and then turned about the grid's middle, so the wheel
            // must stay centred on 12, 12. The roots at y 17 lie inside the disc, which reaches
            // 19.6.
            for (var i = 0; i < 8; i++) wheel += Area((9.9f, 17f), (10.6f, 22.6f), (13.4f, 22.6f), (14.1f, 17f)).Turned(45f * i);
            return wheel - Disc(12f, 12f, 3.4f);
        }
    }

    /// <summary>
    /// The half ring ends at x 7 and 17, y 16, just where the two posts stop. Its centre, radius
    /// and width have to change along with them.
    /// </summary>
    private static IconShape Padlock =>
        Box(3.8f, 1.8f, 20.2f, 13f, 1.2f) - Disc(12f, 8.4f, 1.7f) - Line(1.5f, (12f, 8f), (12f, 5f)) + Line(2.6f, (7f, 13f), (7f, 16f)) + Line(2.6f, (17f, 13f), (17f, 16f)) + Arc(12f, 16f, 5f, 0f, 180f, 2.6f);

    /// <summary>Points to the right.</summary>
    private static IconShape Chevron => Area((6f, 3f), (10.8f, 3f), (19f, 12f), (10.8f, 21f), (6f, 21f), (14f, 12f));

    private static IconShape Coin =>
        Disc(12f, 12f, 10.6f) - Line(1.9f, (15.4f, 14.6f), (14.4f, 16.2f), (12.6f, 16.8f), (10.6f, 16.6f), (8.9f, 15.2f), (9f, 13.4f), (10.6f, 12.4f), (13.4f, 11.7f), (15.1f, 10.4f), (15.1f, 8.8f), (13.6f, 7.4f), (11.4f, 7.2f), (9.6f, 7.8f), (8.6f, 9.4f))
        - Line(1.7f, (12f, 19f), (12f, 5f));

    private static IconShape Plus => Box(9.4f, 2f, 14.6f, 22f) + Box(2f, 9.4f, 22f, 14.6f);

    private static IconShape SecondWind =>
        Plus.Scaled(0.46f) + Arc(12f, 12f, 9.2f, 40f, 330f, 2.2f) + Area((15.2f, 16.6f), (21.4f, 19.4f), (21f, 13f));

    /// <summary>
    /// The wide cuts come first and split the ring in four. Dot and ticks follow, or they would be
    /// cut away; a tick of 2 in a slot of 4.4 leaves 1.2 on either side.
    /// </summary>
    private static IconShape Reticle =>
        Ring(12f, 12f, 7f, 2.2f) - Line(4.4f, (12f, 0f), (12f, 24f)) - Line(4.4f, (0f, 12f), (24f, 12f)) + Disc(12f, 12f, 2f)
        + Line(2f, (12f, 16.8f), (12f, 22f)) + Line(2f, (12f, 7.2f), (12f, 2f)) + Line(2f, (16.8f, 12f), (22f, 12f)) + Line(2f, (7.2f, 12f), (2f, 12f));

    private static IconShape Hand =>
        Line(2.7f, (5.4f, 10f), (4.6f, 16.6f)) + Line(2.7f, (9.2f, 10f), (9f, 20.4f)) + Line(2.7f, (13.1f, 10f), (13.5f, 20.4f)) + Line(2.7f, (16.8f, 10f), (17.8f, 17.4f))
        + Box(4.05f, 1.8f, 18.2f, 10.4f, 3f) + Line(3f, (16f, 5f), (20.4f, 8f), (21.8f, 11.4f));

    /// <summary>
    /// Ends at x 8 with its round tips, so whatever is set beside it has to start further right, as
    /// Boot does at 9.65.
    /// </summary>
    private static IconShape Speed => Line(2f, (2f, 17.6f), (7f, 17.6f)) + Line(2f, (3.6f, 12f), (7f, 12f)) + Line(2f, (2f, 6.4f), (7f, 6.4f));

    /// <summary>
    /// The sole's odd ends, 9.65 and 22.75, are the upper's 10 and 22.4 widened by the 0.35 that
    /// Area adds, so the edges line up.
    /// </summary>
    private static IconShape Boot =>
        Area((10f, 21.4f), (16.4f, 21.4f), (16.4f, 12.4f), (21.6f, 9.6f), (22.4f, 5.8f), (10f, 5.8f)) - Line(1.3f, (9f, 17.8f), (18f, 17.8f)) + Box(9.65f, 2.4f, 22.75f, 4.3f, 0.4f);

    private static IconShape Runner =>
        Disc(15.6f, 20.4f, 2.6f) + Line(3.8f, (13.4f, 15.4f), (11f, 10.6f)) + Line(2.4f, (13.8f, 15.6f), (17.4f, 12.4f), (20.8f, 14.2f)) + Line(2.4f, (13f, 16f), (7.8f, 15.8f), (5.6f, 12.2f))
        + Line(2.9f, (11.4f, 10f), (16f, 7.4f), (14.6f, 2f)) + Line(2.9f, (10.8f, 10f), (8.6f, 5.6f), (2.6f, 5.2f));

    /// <summary>
    /// The pulse is cut last and runs from edge to edge of the grid, so it parts the whole heart
    /// and not just one of its three pieces.
    /// </summary>
    private static IconShape Heart =>
        Disc(7.4f, 14.8f, 5.4f) + Disc(16.6f, 14.8f, 5.4f) + Area((2.9f, 12.4f), (12f, 2f), (21.1f, 12.4f), (12f, 18f))
        - Line(1.4f, (0f, 11.6f), (7f, 11.6f), (9.4f, 15.6f), (12.8f, 7.4f), (15f, 11.6f), (24f, 11.6f));
}
