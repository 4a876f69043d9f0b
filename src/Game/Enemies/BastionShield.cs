namespace Quellor;

/// <summary>The shield that some enemies carry in front of them.</summary>
[Pending("Riot shields")]
public static partial class BastionShield
{
    public static bool IsShield(Collider? collider) => false;
}
