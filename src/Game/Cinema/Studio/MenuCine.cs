namespace Quellor;

/// <summary>What the little scenes on pages have in common: whether they move, and who holds what.</summary>
public static class MenuCine
{
    /// <summary>On weak phones and without a graphics card they are stills, and also where the player wants no films.</summary>
    public static bool Live => GameSettings.Cinematics != GameSettings.CinematicsOff && !MenuStage.LowTier && !RenderQuality.Fast;

    /// <summary>The best gun that a companion may ever carry.</summary>
    public static WeaponData? CompanionWeapon(CompanionDef who)
    {
        for (var i = who.ladder.Length - 1; i >= 0; i--)
            if (GameAssets.I?.Find(who.ladder[i]) is { } gun) return gun;
        return null;
    }
}
