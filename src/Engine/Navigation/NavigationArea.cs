namespace Quellor.Engine;

/// <summary>The kinds of ground; each agent may price them differently. From <see cref="First"/> on they are the game's to name.</summary>
public static class NavigationArea
{
    public const byte Blocked = 0;
    public const byte Walkable = 1;
    public const byte First = 2;
    public const int Count = 16;
}
