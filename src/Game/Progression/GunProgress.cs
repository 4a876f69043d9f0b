namespace Quellor;

/// <summary>What a player has done with each gun.</summary>
[Pending("Gun mastery")]
public static partial class GunProgress
{
    public static int Kills(WeaponData gun) => 0;
}
