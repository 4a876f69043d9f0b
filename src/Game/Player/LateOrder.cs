namespace Quellor;

/// <summary>Who runs when after the animation. Later ones see what earlier ones have moved.</summary>
public static class LateOrder
{
    /// <summary>The player's view, when bodies and their places are settled.</summary>
    public const int Camera = 50;
}
