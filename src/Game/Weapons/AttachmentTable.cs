/*
 * Holds what the gunsmith shows and charges for each attachment, and the factors by which it
 * changes a gun's stats. Both tables are indexed by the number of the Attachment value, so their
 * rows must stay in the same order as each other and as that enum. Of and Factor read them without
 * changing anything, and treat a value outside the tables as no attachment.
 */
namespace Quellor;

/// <summary>The attachments as the gunsmith sells them.</summary>
internal static class AttachmentTable
{
    /// <summary>
    /// The effect texts are written by hand and not derived from Factors, so a changed factor needs
    /// its text changed too: "-15% aim time" for the Reflex Sight stands for 0.85 in the AdsTime
    /// column.
    /// </summary>
    private static readonly Row[] Rows =
    [
        new("", 0, 0, ""),
        new("Reflex Sight",          500,  10, "fastest aim: -15% aim time"),
        new("3x Combat Scope",       850, 150, "3x magnified scope, much tighter aim, +15% aim time"),
        new("Suppressor",            900, 120, "enemies aim 25% worse at you, -10% recoil, no flash"),
        new("Foregrip",              700,  40, "aimed fire: -25% climb, -15% sideways kick", "aimed fire: -25% climb"),
        new("Laser Module",          400,  25, "hip fire: -35% hip spread, -8% aim time"),
        new("Extended Mag",          800, 200, "+50% magazine, +10% reload time"),
        new("Holo Sight",            650,  60, "steadiest close aim: -22% aim spread, 1.35x zoom"),
        new("Compensator",           600,  80, "-40% sideways kick, -12% climb", "-12% climb"),
        new("6x Long Scope",        1000, 150, "6x sniper scope, pin-point aim, +30% aim time"),
        new("40mm Launcher",        1000, 100, "40 mm grenades under the barrel (1 + 2 spare, arm after 8 m); +10% aim time, -8% climb"),
        new("Under-barrel Shotgun", 1000, 130, $"pump shotgun under the barrel (4 + 4 shells, {UnderShotgunWeapon.PelletCount} pellets); +8% aim time"),
    ];

    /// <summary>
    /// Columns are indexed by the number of the AttachmentStat value, and 1 leaves a stat as it is.
    /// The Compensator's 0.6 under RecoilH is its 40% less sideways kick.
    /// </summary>
    private static readonly float[,] Factors =
    {
        //                AdsTime AdsSpread HipSpread RecoilV RecoilH Noise  Report Mag   Reload
        /* None        */ { 1f,    1f,      1f,       1f,     1f,     1f,    1f,    1f,   1f },
        /* RedDot      */ { 0.85f, 0.92f,   1f,       1f,     1f,     1f,    1f,    1f,   1f },
        /* Scope       */ { 1.15f, 0.7f,    1f,       1f,     1f,     1f,    1f,    1f,   1f },
        /* Suppressor  */ { 1f,    1f,      1f,       0.9f,   0.9f,   0.35f, 0.5f,  1f,   1f },
        /* Foregrip    */ { 1.05f, 1f,      1f,       0.75f,  0.85f,  1f,    1f,    1f,   1f },
        /* Laser       */ { 0.92f, 1f,      0.65f,    1f,     1f,     1f,    1f,    1f,   1f },
        /* ExtendedMag */ { 1.05f, 1f,      1f,       1f,     1f,     1f,    1f,    1.5f, 1.1f },
        /* Holo        */ { 1f,    0.78f,   1f,       1f,     1f,     1f,    1f,    1f,   1f },
        /* Compensator */ { 1.05f, 1f,      1f,       0.88f,  0.6f,   1f,    1.1f,  1f,   1f },
        /* LongScope   */ { 1.3f,  0.5f,    1f,       1f,     1f,     1f,    1f,    1f,   1f },
        /* Launcher    */ { 1.1f,  1f,      1f,       0.92f,  1f,     1f,    1f,    1f,   1f },
        /* Shotgun     */ { 1.08f, 1f,      1f,       0.95f,  1f,     1f,    1f,    1f,   1f },
    };

    /// <summary>
    /// The cast to uint turns a negative value into a huge one, so one comparison catches both
    /// ends; the empty first row answers for both.
    /// </summary>
    public static Row Of(Attachment attachment) => (uint)attachment < (uint)Rows.Length ? Rows[(int)attachment] : Rows[0];

    /// <summary>
    /// Only the attachment is checked; a stat without a column throws.
    /// </summary>
    public static float Factor(Attachment attachment, AttachmentStat stat) =>
        (uint)attachment < (uint)Factors.GetLength(0) ? Factors[(int)attachment, (int)stat] : 1f;

    /// <param name="OnSlowGun">The part of the effect that guns have which only kick upwards; null where that is all of it.</param>
    internal readonly record struct Row(string Name, int Price, int Kills, string Effect, string? OnSlowGun = null);
}
