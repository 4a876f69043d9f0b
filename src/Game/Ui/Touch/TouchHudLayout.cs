/*
 * Holds the tables of buttons and gives out rows from them. SpecsFor picks a table, TryGet finds a
 * row in it by id, and Apply lays the player's change over a row without touching the table. Place
 * then turns a row into a point on the canvas, and Check and TryFit work on whole lists of rows,
 * so an id, a corner or a distance changed here shows in all of them.
 */
namespace Quellor;

/// <summary>
/// Where the buttons on the glass are. Their tables are written for a canvas of 1920 by 1080; <see cref="TryFit"/> makes room on any other.
/// </summary>
public static partial class TouchHudLayout
{
    /// <summary>How much larger the button is that opens a shop.</summary>
    public const float ArmoryUseScale = 1.15f;

    /// <summary>
    /// Factors on the diameter in the table: Fire in Specs, 220 wide, can go from 154 to 330.
    /// ParseOverrides and Apply both hold to these bounds, but TryFit may shrink the result
    /// further, 154 to about 108.
    /// </summary>
    public const float MinScale = 0.7f, MaxScale = 1.5f;
    /// <summary>
    /// The lower bound lies above zero, so a button can become faint but not vanish.
    /// </summary>
    public const float MinAlpha = 0.15f, MaxAlpha = 1f;

    /// <summary>
    /// Each row gives id, corner, distance from that corner in x and y, diameter and opacity. On
    /// 1920 by 1080 for the right hand, Fire has its middle at 1920 - 264 = 1656 and 283 from
    /// below. Cmd isn't in this table, so TryGet finds none here.
    /// </summary>
    public static readonly IReadOnlyList<HudButtonSpec> SimpleSpecs =
    [
        new("Fire",      HudCorner.BottomRight, 264f, 283f, 240f, 0.44f),
        new("Ads",       HudCorner.BottomRight, 178f, 558f, 150f, 0.36f),
        new("Jump",      HudCorner.BottomRight, 940f, 131f, 140f, 0.36f),
        new("Reload",    HudCorner.BottomRight, 431f, 482f, 136f, 0.36f),
        new("Crouch",    HudCorner.BottomRight, 603f, 131f, 136f, 0.38f),
        new("Gadget",    HudCorner.BottomRight, 467f, 715f, 140f, 0.38f),
        new("Use",       HudCorner.BottomRight, 626f, 500f, 160f, 0.40f),
        new("Swap",      HudCorner.BottomRight, 770f, 131f, 124f, 0.36f),
        new("Melee",     HudCorner.BottomRight, 640f, 312f, 120f, 0.34f),
        new("Launcher",  HudCorner.BottomRight, 850f, 260f, 116f, 0.34f),
        new("LeftFire",  HudCorner.BottomLeft,  300f, 530f, 160f, 0.38f),
        .. Fixed,
    ];

    /// <summary>
    /// Neighbours need half of both diameters plus MinGap between their middles. Fire and Jump need
    /// 110 + 66 + 8 = 184 and have about 231; do this sum when moving a row.
    /// </summary>
    public static readonly IReadOnlyList<HudButtonSpec> Specs =
    [
        new("Fire",      HudCorner.BottomRight, 235f, 250f, 220f, 0.42f),
        new("Ads",       HudCorner.BottomRight, 108f, 472f, 140f, 0.34f),
        new("Jump",      HudCorner.BottomRight, 290f, 474f, 132f, 0.34f),
        new("Reload",    HudCorner.BottomRight, 440f, 330f, 124f, 0.34f),
        new("Crouch",    HudCorner.BottomRight, 450f, 118f, 132f, 0.34f),
        new("Swap",      HudCorner.BottomRight, 650f, 112f, 124f, 0.34f),
        new("Gadget",    HudCorner.BottomRight, 450f, 600f, 140f, 0.38f),
        new("Use",       HudCorner.BottomRight, 610f, 500f, 156f, 0.40f),
        new("Melee",     HudCorner.BottomRight, 628f, 312f, 120f, 0.34f),
        new("Launcher",  HudCorner.BottomRight, 800f, 150f, 116f, 0.34f),
        new("LeftFire",  HudCorner.BottomLeft,  300f, 535f, 150f, 0.36f),
        .. Fixed,
        Orders,
    ];

    /// <summary>
    /// Gadgets have buttons of their own here. Without a row called Gadget, neither Check nor
    /// MoveApart keeps room for the wheel.
    /// </summary>
    public static readonly IReadOnlyList<HudButtonSpec> ClassicSpecs =
    [
        new("Fire",      HudCorner.BottomRight, 200f, 230f, 210f, 0.42f),
        new("Ads",       HudCorner.BottomRight, 200f, 470f, 132f, 0.34f),
        new("Reload",    HudCorner.BottomRight, 425f, 135f, 132f, 0.34f),
        new("Jump",      HudCorner.BottomRight, 425f, 305f, 132f, 0.34f),
        new("Swap",      HudCorner.BottomRight, 415f, 475f, 118f, 0.34f),
        new("Crouch",    HudCorner.BottomRight, 625f, 115f, 118f, 0.34f),
        new("Melee",     HudCorner.BottomRight, 625f, 270f, 118f, 0.34f),
        new("Grenade",   HudCorner.BottomRight, 625f, 425f, 118f, 0.34f),
        new("Claymore",  HudCorner.BottomRight, 780f, 115f, 116f, 0.34f),
        new("Sentry",    HudCorner.BottomRight, 780f, 255f, 116f, 0.34f),
        new("C4",        HudCorner.BottomRight, 920f, 115f, 116f, 0.34f),
        new("Support",   HudCorner.BottomRight, 920f, 255f, 116f, 0.34f),
        new("Launcher",  HudCorner.BottomRight, 625f, 570f, 116f, 0.34f),
        new("Flashbang", HudCorner.BottomRight, 590f, 715f, 116f, 0.34f),
        new("Use",       HudCorner.BottomRight, 415f, 680f, 170f, 0.40f),
        new("LeftFire",  HudCorner.BottomLeft,  300f, 535f, 150f, 0.36f),
        .. Fixed,
        Orders,
    ];

    /// <summary>What there is while one flies a missile; the player can't move it.</summary>
    public static readonly IReadOnlyList<HudButtonSpec> MissileSpecs =
    [
        new("Boost",     HudCorner.BottomRight, 230f, 250f, 230f, 0.44f, editable: false),
        new("Tilt",      HudCorner.BottomLeft,  150f, 150f, 116f, 0.34f, editable: false),
        new("Pause",     HudCorner.TopRight,    72f,  236f, 116f, 0.30f, editable: false),
    ];

    /// <summary>
    /// A property, because static fields are filled from top to bottom: as a field down here it
    /// would still be null when the tables above spread it.
    /// </summary>
    private static HudButtonSpec[] Fixed =>
    [
        new("Pause",     HudCorner.TopRight,    72f,  72f,  116f, 0.30f, editable: false),
        new("Ready",     HudCorner.TopCentre,   0f,   110f, 190f, 0.40f, editable: false),
    ];

    /// <summary>Beside the radar: <see cref="Place"/> asks the display how far that reaches.</summary>
    internal static HudButtonSpec Orders => new("Cmd", HudCorner.TopLeft, 0f, 92f, 116f, 0.34f, editable: false);

    /// <summary>
    /// Any value other than Simple and Clean gets the classic table. What comes back is the shared
    /// table itself, not a copy.
    /// </summary>
    public static IReadOnlyList<HudButtonSpec> SpecsFor(TouchTable table) => table switch
    {
        TouchTable.Simple => SimpleSpecs,
        TouchTable.Clean  => Specs,
        _                 => ClassicSpecs,
    };

    /// <summary>False and nothing for a button that isn't there.</summary>
    public static bool TryGet(IReadOnlyList<HudButtonSpec> rows, string id, out HudButtonSpec found)
    {
        for (var i = 0; i < rows.Count; i++)
        {
            if (rows[i].id != id) continue;
            found = rows[i];
            return true;
        }

        // The row handed out here is empty, so look at the result before using it.
        found = default;
        return false;
    }

    /// <summary>A button as the player wants it, if it is one that he may change.</summary>
    public static HudButtonSpec Apply(in HudButtonSpec row, HudButtonOverride? wanted) => wanted is not { } its || !row.editable ? row : row with
    {
        x = its.x,
        y = its.y,
        diameter = row.diameter * Math.Clamp(its.scale, MinScale, MaxScale),
        alpha = Math.Clamp(its.alpha, MinAlpha, MaxAlpha),
    };
}
