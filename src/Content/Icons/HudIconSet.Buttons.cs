/*
 * Builds button shapes from IconShape parts on the 24 by 24 grid, y upwards, and paints nothing
 * itself. A property makes its shape anew at each read, and All files the results under their
 * keys. Plus and minus run from left to right, so a cut takes away only from what stands before
 * it. Turn and Arrow serve several entries of All, which mirror, turn or shift them.
 */
using static Quellor.Content.IconShape;

namespace Quellor.Content;

// What a thumb does.
internal static partial class HudIconSet
{
    private static IconShape Bullet =>
        (Box(7.4f, 1.4f, 16.6f, 11.4f, 0.6f) - Line(1.4f, (6f, 4.6f), (18f, 4.6f)) + Area((8f, 13.2f), (8.4f, 17.2f), (10f, 20.6f), (12f, 22.6f), (14f, 20.6f), (15.6f, 17.2f), (16f, 13.2f))).Turned(32f);

    /// <summary>Short and thick, as launchers take it.</summary>
    private static IconShape FatRound =>
        Box(5.6f, 1.6f, 18.4f, 9.6f, 0.6f) - Line(1.4f, (4f, 4.6f), (20f, 4.6f)) + Disc(12f, 14f, 6.2f) - Line(1.6f, (2f, 10.8f), (22f, 10.8f));

    /// <summary>Once round, against the clock.</summary>
    private static IconShape Turn => Arc(12f, 12f, 9.2f, 52f, 350f, 2.4f) + Area((13.6f, 15.8f), (20.2f, 21.8f), (21.4f, 14.6f));

    /// <summary>Points to the right.</summary>
    private static IconShape Arrow => Line(3f, (3f, 12f), (14f, 12f)) + Area((13.6f, 6.6f), (13.6f, 17.4f), (21.8f, 12f));

    /// <summary>
    /// The feet end at y 3.75 (5.2 less half of 2.9) and the bar's top is at 2.5, so 1.25 of air
    /// shows the leap.
    /// </summary>
    private static IconShape Jump =>
        Disc(12f, 20.6f, 2.7f) + Line(3.8f, (12f, 15.4f), (12f, 11.8f)) + Line(2.4f, (11.6f, 16f), (6.4f, 14.6f), (3.6f, 18.4f)) + Line(2.4f, (12.4f, 16f), (17.6f, 14.6f), (20.4f, 18.4f))
        + Line(2.9f, (11.2f, 11f), (6.8f, 9.2f), (8.4f, 5.2f)) + Line(2.9f, (12.8f, 11f), (17.2f, 9.2f), (15.6f, 5.2f)) + Line(1.8f, (6f, 1.6f), (18f, 1.6f));

    private static IconShape Crouch =>
        Disc(13.4f, 18.2f, 2.8f) + Line(4f, (11.8f, 13.2f), (9f, 8.2f)) + Line(2.4f, (12.4f, 13.6f), (16.6f, 11.4f), (20.6f, 13.2f))
        + Line(3f, (9.2f, 7.4f), (15.8f, 8f), (15.2f, 2.2f), (17.8f, 2.2f)) + Line(3f, (8.6f, 7.2f), (9.6f, 2.2f), (3.6f, 2.2f));

    /// <summary>
    /// Drawn upright and turned as a whole, so the parts keep their gaps. The far corners lie less
    /// than 11.6 from the middle, within the 12 that fits at any angle.
    /// </summary>
    private static IconShape Knife =>
        (Area((10f, 9.8f), (10f, 19.4f), (14f, 23f), (14f, 9.8f)) + Box(7.6f, 7.2f, 16.4f, 9f, 0.4f) + Box(10f, 0.8f, 14f, 6f, 0.8f)).Turned(42f);

    /// <summary>
    /// The hole of radius 3 comes before the button of 1.7, which leaves a ring 1.3 wide. Cut
    /// afterwards, it would take the button too.
    /// </summary>
    private static IconShape Detonator =>
        Box(5f, 1.6f, 16.4f, 16f, 1.4f) - Disc(10.7f, 10.6f, 3f) + Disc(10.7f, 10.6f, 1.7f) - Line(1.3f, (7.6f, 4.8f), (13.8f, 4.8f)) + Line(2f, (14.2f, 15f), (14.2f, 22f))
        + Arc(14.2f, 20.4f, 5.4f, -42f, 42f, 2f);

    /// <summary>A phone that is turned in the hand.</summary>
    private static IconShape Tilted =>
        (Box(7.4f, 4f, 16.6f, 20f, 1.6f) - Box(9.4f, 7.4f, 14.6f, 18f, 0.3f)).Scaled(0.9f).Turned(-28f) + Arc(12f, 12f, 10.6f, 76f, 138f, 2f) + Arc(12f, 12f, 10.6f, 256f, 318f, 2f);
}
