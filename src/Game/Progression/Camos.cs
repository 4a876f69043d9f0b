namespace Quellor;

/// <summary>The camouflages of a gun, in the order in which its kills earn them.</summary>
public static class Camos
{
    /// <summary>Those that can be earned; 0 is the gun's own finish.</summary>
    public static int Count => Ladder.Length - 1;

    private static readonly (string Name, int Kills, string Description)[] Ladder =
    [
        ("Factory",    0, "The gun's own finish."),
        ("Woodland",  25, "Leaf-green blotches over olive, dark bark flecks."),
        ("Desert",    50, "Soft sand and clay patches."),
        ("Urban",    100, "Concrete greys with black and chalk-white breaks."),
        ("Digital",  150, "Pixelated olive and khaki."),
        ("Tiger",    250, "Long dark strokes over dry grass."),
        ("Arctic",   350, "Snow white with ice-grey patches."),
        ("Ember",    500, "Charcoal cracked with glowing orange seams."),
        ("Circuit",  750, "Navy with teal circuit traces."),
    ];

    public static string Name(int camo) => Exists(camo) ? Ladder[camo].Name : "";

    /// <summary>Kills with the same gun.</summary>
    public static int UnlockKills(int camo) => Exists(camo) ? Ladder[camo].Kills : 0;

    public static string Description(int camo) => Exists(camo) ? Ladder[camo].Description : "";

    public static bool IsUnlocked(int camo, WeaponData? gun) => camo < 1 || GunProgress.Kills(gun) >= UnlockKills(camo);

    private static bool Exists(int camo) => camo >= 0 && camo <= Count;
}
