namespace Quellor;

/// <summary>A station that can also be a row of the armory's buy menu.</summary>
public interface IMenuOffer
{
    /// <summary>In capitals.</summary>
    string MenuLabel { get; }

    string MenuDescription { get; }

    string MenuIcon { get; }

    /// <summary>The gun that the menu shows beside the row.</summary>
    WeaponData? MenuWeapon { get; }

    /// <summary>Buying it closes the menu.</summary>
    bool MenuClosesOnBuy { get; }

    MenuQuote GetMenuQuote(PlayerCombat? user);
}
