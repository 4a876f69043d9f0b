namespace Quellor;

/// <summary>Tells window panes from walls.</summary>
[Pending("Breakable glass")]
public static class ThrowGlass
{
    public static bool IsWindow(Collider? collider) => false;
}
