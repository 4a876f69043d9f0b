namespace Quellor;

// How hard a boss must be hit to break off his move: a share of what he would have without the factors that only make him last longer.
public static partial class BossDefs
{
    /// <param name="roleHealth">His own, before any wave.</param>
    /// <param name="waveTier">What the wave makes of a soldier's health.</param>
    public static float CounterBase(float roleHealth, float waveTier) => Math.Max(1f, roleHealth * waveTier);
}
