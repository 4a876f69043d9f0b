namespace Quellor;

/// <summary>The small sounds of menus.</summary>
[Pending("Sound")]
public static class MenuSound
{
    public static void Hover() { }

    public static void Confirm() { }

    public static void Back() { }
}
