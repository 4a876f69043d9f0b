/*
 * Composes weapons, kit and strikes as distance shapes, which All names and Register hands on for
 * painting. Parts used more than once stand alone: Fuse tops Frag and Flashbang, Tripod carries
 * both sentries, Round makes single cartridges, and Plate is an icon's body as well as a badge. A
 * change to one of these moves all that builds on it. Gaps between parts come from the
 * coordinates, except where Over cuts them.
 */
using static Quellor.Content.IconShape;

namespace Quellor.Content;

// Guns, gadgets and what flies.
internal static partial class HudIconSet
{
    /// <summary>
    /// Area grows its outline by 0.35, so gaps are smaller than the corners suggest: the stock ends
    /// at 5.75, not 5.4, and leaves 1.25 before the body at 7.
    /// </summary>
    private static IconShape Rifle =>
        Box(17.6f, 13f, 23.4f, 15f) + Box(7f, 11.4f, 18.6f, 16.6f) - Line(1.2f, (14.4f, 14f), (17f, 14f)) + Box(9f, 17.8f, 13.6f, 19.8f)
        + Area((0.9f, 8.6f), (0.9f, 15.9f), (5.4f, 15.9f), (5.4f, 12.4f), (3.6f, 8.6f))
        + Area((11.6f, 10f), (15.2f, 10f), (14.6f, 7f), (12.6f, 3.4f), (9.4f, 4.6f), (11.2f, 7.4f))
        + Area((7.4f, 10f), (9.6f, 10f), (7.8f, 5.6f), (5.6f, 5.6f));

    /// <summary>
    /// The slot runs on to x 23, past the slide's end at 22, so it opens at the muzzle instead of
    /// closing in a round end.
    /// </summary>
    private static IconShape Pistol =>
        Box(2f, 14f, 22f, 19.4f, 0.8f) - Line(1.2f, (16.4f, 16.8f), (23f, 16.8f))
        + Area((3.4f, 12.7f), (9.8f, 12.7f), (8.4f, 3.4f), (2f, 3.4f))
        + Line(1.7f, (10.4f, 8.8f), (14.2f, 8.8f), (15.2f, 12.6f));

    /// <summary>
    /// Starts at y 17.2 and centres its cap on x 10.2. Bodies put under it need the same centre and
    /// a lower top: Frag ends at 16.1, Flashbang at 15.8.
    /// </summary>
    private static IconShape Fuse => Box(7.4f, 17.2f, 13f, 20f) + Line(2f, (13f, 20.6f), (17.4f, 20.6f), (20.4f, 16.4f), (20.4f, 12f));

    /// <summary>
    /// Fuse is added after the cuts, because the upright groove reaches y 18.65 and would otherwise
    /// split the cap.
    /// </summary>
    private static IconShape Frag =>
        Disc(10.2f, 8.9f, 7.2f) - Line(1.3f, (1f, 8.9f), (20f, 8.9f)) - Line(1.3f, (10.2f, 0f), (10.2f, 18f))
        + Fuse + Ring(4f, 19f, 2.1f, 1.5f);

    private static IconShape Flashbang =>
        Box(5f, 1.8f, 15.4f, 15.8f, 1f) - Disc(8f, 5.6f, 1.25f) - Disc(12.4f, 5.6f, 1.25f) - Disc(8f, 9.4f, 1.25f) - Disc(12.4f, 9.4f, 1.25f) - Line(1.3f, (4f, 12.9f), (16f, 12.9f))
        + Fuse;

    /// <summary>
    /// The wire ends at y 12.4 with a half width of 0.9, so it reaches 11.5 and just touches the
    /// slab, whose top is at 11.6.
    /// </summary>
    private static IconShape C4 =>
        Box(1.8f, 2.4f, 22.2f, 11.6f, 0.8f) - Line(1.3f, (8f, 2f), (8f, 12f)) - Line(1.3f, (16f, 2f), (16f, 12f))
        + Box(5.4f, 13f, 15.4f, 19.8f, 0.8f) - Box(7.4f, 15f, 11f, 17.8f, 0.3f) + Line(1.8f, (16.4f, 17.4f), (20f, 17.4f), (20f, 12.4f));

    private static IconShape Claymore =>
        Area((1.8f, 8.6f), (2.4f, 16.4f), (7f, 18f), (12f, 18.6f), (17f, 18f), (21.6f, 16.4f), (22.2f, 8.6f), (17f, 10f), (12f, 10.5f), (7f, 10f))
        - Line(1.3f, (4.6f, 12.6f), (8f, 13.6f), (12f, 14f), (16f, 13.6f), (19.4f, 12.6f))
        + Box(10.4f, 19.9f, 13.6f, 22.4f) + Line(2f, (6.6f, 7.6f), (4.4f, 2.2f)) + Line(2f, (17.4f, 7.6f), (19.6f, 2.2f));

    private static IconShape Launcher =>
        Box(2f, 11.6f, 15.4f, 16.4f) + Area((1f, 9.8f), (1f, 18.2f), (3.4f, 16f), (3.4f, 12f))
        + Area((16.8f, 10f), (16.8f, 18f), (19f, 18f), (23.2f, 14f), (19f, 10f))
        + Area((6.2f, 10.4f), (9f, 10.4f), (8.2f, 4.4f), (5.6f, 4.4f)) + Area((12f, 10.4f), (14.4f, 10.4f), (13.8f, 6.4f), (11.6f, 6.4f)) + Box(7.4f, 17.7f, 11.6f, 20.2f);

    /// <summary>
    /// Its head ends at y 11 and both sentries begin at 12.4. A body set lower would close that gap
    /// of 1.4.
    /// </summary>
    private static IconShape Tripod => Line(2.1f, (10.6f, 8.6f), (5f, 2f)) + Line(2.1f, (10.6f, 8.6f), (16.2f, 2f)) + Box(9f, 8f, 12.2f, 11f);

    private static IconShape Sentry =>
        Box(3.4f, 12.4f, 14.6f, 20f, 0.8f) - Disc(7.2f, 16.2f, 1.5f) + Box(15.8f, 14f, 22.8f, 15.8f) + Box(15.8f, 16.9f, 20.4f, 18.7f) + Tripod;

    private static IconShape GrenadeSentry =>
        Box(2.6f, 12.4f, 10f, 20f, 0.8f) + Box(11.3f, 13f, 17.6f, 19.4f, 0.8f) - Line(1.3f, (13f, 16.2f), (16f, 16.2f)) + Box(18.9f, 12f, 22f, 20.4f, 0.8f) + Tripod;

    /// <summary>
    /// Rank, HudArmor and PerkFlak cut their marks into this outline, so moved corners can leave
    /// those marks off centre or too near the rim.
    /// </summary>
    private static IconShape Plate => Area((12f, 22f), (20f, 19f), (20f, 11.4f), (17.8f, 6f), (12f, 2f), (6.2f, 6f), (4f, 11.4f), (4f, 19f));

    private static IconShape RiotShield => Box(4.6f, 1.6f, 19.4f, 22.4f, 2.4f) - Box(7.6f, 14.6f, 16.4f, 19f, 0.7f) - Line(1.3f, (8f, 10.6f), (16f, 10.6f));

    /// <summary>
    /// The upper groove stops at y 16.65, so about 0.7 of cloth still joins the halves at the neck.
    /// The lower ones run past the hem and part three pouches.
    /// </summary>
    private static IconShape Vest =>
        Area((5.8f, 21.8f), (8.4f, 21.8f), (9f, 18.4f), (12f, 17f), (15f, 18.4f), (15.6f, 21.8f), (18.2f, 21.8f), (18.8f, 15.6f), (21f, 13f), (20.4f, 2.4f), (3.6f, 2.4f), (3f, 13f), (5.2f, 15.6f))
        - Line(1.3f, (12f, 16f), (12f, 10f)) - Line(1.3f, (2f, 9.4f), (22f, 9.4f)) - Line(1.3f, (8.6f, 9f), (8.6f, 2f)) - Line(1.3f, (15.4f, 9f), (15.4f, 2f));

    private static IconShape Backpack =>
        Box(4f, 2f, 20f, 17.6f, 2.4f) - Line(1.3f, (3f, 11f), (21f, 11f)) - Box(8f, 4.4f, 16f, 8.4f, 0.8f) + Line(2.1f, (8.6f, 18.4f), (8.6f, 21.4f), (15.4f, 21.4f), (15.4f, 18.4f));

    /// <summary>
    /// The corners go down the right side and up the left, paired as x and 24 - x, such as 13.9 and
    /// 10.1. Move both of a pair or the wings turn uneven.
    /// </summary>
    private static IconShape Jet =>
        Area((12f, 22.6f), (13.9f, 17.4f), (14.2f, 13.4f), (22.2f, 7f), (22.2f, 5f), (14.2f, 7.4f), (13.8f, 4.6f), (17f, 2.4f), (17f, 1.2f), (12f, 2.2f),
            (7f, 1.2f), (7f, 2.4f), (10.2f, 4.6f), (9.8f, 7.4f), (1.8f, 5f), (1.8f, 7f), (9.8f, 13.4f), (10.1f, 17.4f));

    private static IconShape Missile =>
        (Area((9.4f, 7f), (9.4f, 15.6f), (14.6f, 15.6f), (14.6f, 7f)) + Area((9.4f, 17.2f), (10.4f, 21.2f), (12f, 23.8f), (13.6f, 21.2f), (14.6f, 17.2f))
         + Area((8f, 4f), (8f, 10.6f), (5.2f, 7.4f), (5.2f, 3f)) + Area((16f, 4f), (16f, 10.6f), (18.8f, 7.4f), (18.8f, 3f))
         + Area((10.2f, 5.2f), (12f, 0f), (13.8f, 5.2f))).Turned(42f);

    private static IconShape Parachute
    {
        get
        {
            // Kept apart from the crate because the box that flattens the canopy takes away all
            // below y 13.4, and the crate ends at 8. In one chain it would be cut away.
            var canopy = Disc(12f, 12.8f, 10f) - Box(0f, 0f, 24f, 13.4f, 0f) - Disc(5.4f, 12.6f, 2.2f) - Disc(12f, 12.6f, 2.6f) - Disc(18.6f, 12.6f, 2.2f);
            return Box(7.6f, 1.4f, 16.4f, 8f, 0.6f) - Line(1.3f, (12f, 1f), (12f, 9f)) + canopy + Line(1.4f, (3.2f, 12f), (8.2f, 9.2f)) + Line(1.4f, (20.8f, 12f), (15.8f, 9.2f));
        }
    }

    /// <summary>A cartridge that stands.</summary>
    private static IconShape Round(float x) =>
        Box(x - 2.5f, 2f, x + 2.5f, 11.8f, 0.4f) - Line(1.1f, (x - 3f, 4.8f), (x + 3f, 4.8f))
        + Area((x - 2.1f, 13.4f), (x - 1.9f, 17f), (x, 21.6f), (x + 1.9f, 17f), (x + 2.1f, 13.4f));

    /// <summary>
    /// Turned comes before Over, so only the cartridge lies down. Over then opens the upright plate
    /// around it, 1.3 wider than the cartridge on each side.
    /// </summary>
    private static IconShape ArmorPiercing => Round(12f).Turned(90f).Over(Box(14.2f, 1.4f, 17.6f, 22.6f));

    private static IconShape Incendiary =>
        Area((12.8f, 23f), (12.6f, 20f), (11f, 17f), (8.4f, 14.4f), (5.6f, 11.6f), (4.2f, 8.4f), (4.6f, 5.2f), (6.8f, 2.6f), (9.6f, 1.3f), (12f, 1f), (14.4f, 1.3f), (17.2f, 2.6f), (19.4f, 5.2f),
            (19.8f, 8.6f), (19f, 12f), (17.4f, 14.8f), (16.6f, 12.6f), (15.8f, 17.4f), (14.6f, 20.8f))
        - Area((12.4f, 12.4f), (10.4f, 9.6f), (8.8f, 7.2f), (9f, 4.8f), (10.4f, 3.4f), (12f, 3f), (13.6f, 3.4f), (15f, 4.8f), (15.2f, 7.2f), (14f, 9.2f));

    private static IconShape Bandolier
    {
        get
        {
            // A dot without size, there only to give the loop something to add to. It lies below
            // the grid and stays about 20 from the middle after the scaling, beyond the corners at
            // 17, so it leaves no mark.
            var rounds = Disc(0f, -9f, 0f);
            foreach (var x in (ReadOnlySpan<float>)[2.2f, 8.7f, 15.3f, 21.8f]) rounds += Area((x - 1.9f, 3f), (x - 1.9f, 15f), (x, 20f), (x + 1.9f, 15f), (x + 1.9f, 3f));
            // The belt covers y 7 to 11 and clears the rounds from 5.7 to 12.3. Scaling comes last
            // and shrinks that gap as well, from 1.3 to about 1.1.
            return Line(4f, (-4f, 9f), (28f, 9f)).Over(rounds).Scaled(0.84f).Turned(-32f);
        }
    }

    /// <summary>
    /// Stays right of x 10, since PerkQuickhands sets Speed beside it, whose strokes end at 8.
    /// </summary>
    private static IconShape Magazine =>
        Area((10.4f, 20.4f), (18.4f, 20.4f), (18.6f, 14.6f), (21.4f, 4f), (13.6f, 2f), (10.6f, 12.6f)) - Line(1.3f, (9f, 16.6f), (20f, 16.6f)) - Line(1.3f, (15.6f, 13.4f), (17f, 7.4f));
}
