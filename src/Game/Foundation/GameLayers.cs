namespace Quellor;

/// <summary>The layers that the game's objects live on.</summary>
public static class GameLayers
{
    public const int Player = 8;
    public const int Enemy = 9;
    public const int Ally = 10;
    public const int Corpse = 11;

    /// <summary>The gun and the arms in the player's view.</summary>
    public const int ViewModel = 12;

    /// <summary>Walls that only players feel.</summary>
    public const int PlayerClip = 13;

    /// <summary>What can be broken, window panes among it.</summary>
    public const int Destructible = 14;

    /// <summary>Nothing in a fight feels it; only the fallen lie on it, and the cameras of films keep out of it.</summary>
    public const int NoQuery = 15;

    /// <summary>What can be shot, but is in nobody's way or sight: small things on the ground, the leaves of gates.</summary>
    public const int Planted = 16;

    /// <summary>Glare that is the larger the farther off the player is. Whoever looks from near by would see nothing else.</summary>
    public const int Glare = 17;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Name()
    {
        Layers.Define(Player, "Player");
        Layers.Define(Enemy, "Enemy");
        Layers.Define(Ally, "Ally");
        Layers.Define(Corpse, "Corpse");
        Layers.Define(ViewModel, "ViewModel");
        Layers.Define(PlayerClip, "PlayerClip");
        Layers.Define(Destructible, "Destructible");
        Layers.Define(NoQuery, "NoQuery");
        Layers.Define(Planted, "Planted");
        Layers.Define(Glare, "Glare");
    }
}
