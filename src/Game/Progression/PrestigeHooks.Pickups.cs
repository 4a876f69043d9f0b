namespace Quellor;

// What perks make of the boxes that enemies leave.
public static partial class PrestigeHooks
{
    /// <summary>How much more often somebody's victims leave armour.</summary>
    [Pending("Prestige perks")]
    public static float ArmorDropScale(SceneObject? killer) => 1f;

    /// <summary>Host: his companions get some of what a player found.</summary>
    [Pending("Prestige perks")]
    public static void ShareArmor(PlayerCombat finder, float amount) { }
}
