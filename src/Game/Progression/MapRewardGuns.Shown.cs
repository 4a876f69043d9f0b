/*
 * Keeps the bits of guns already presented, cached until Reload forgets them; MarkShown only adds
 * bits.
 */
namespace Quellor;

// Each gun is presented once.
public static partial class MapRewardGuns
{
    internal const string ShownKey = "quellor.mapguns.shown.v1";

    private static int _shown = Unknown;

    /// <summary>Earned, and not presented yet.</summary>
    public static int Unshown => Bits & ~ShownBits;

    /// <summary>
    /// The mask keeps a stored -1 from passing for Unknown, which would read the preferences every
    /// time.
    /// </summary>
    private static int ShownBits => _shown != Unknown ? _shown : _shown = Preferences.GetInt(ShownKey) & MapRewardRules.Mask;

    public static void MarkShown(int bits)
    {
        var all = ShownBits | (bits & MapRewardRules.Mask);
        if (all == ShownBits) return;
        _shown = all;
        Preferences.Set(ShownKey, all);
        Preferences.Flush();
    }
}
