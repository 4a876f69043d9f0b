namespace Quellor;

/// <summary>What keys and pads mean in menus.</summary>
[Pending("Menu input and focus")]
public static partial class MenuInput
{
    public static bool BackPressed => false;
}
