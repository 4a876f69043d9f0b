namespace Quellor;

/// <summary>How a row of the buy menu stands for one player.</summary>
public enum MenuRowState : byte { Hidden, Buyable, CantAfford, Locked, NotAvailable, Submenu, Upgrade, Owned, Full, Attached }

/// <summary>One row of the buy menu, for one player, now.</summary>
public record struct MenuQuote
{
    public MenuRowState state;
    public int price;

    /// <summary>The rank that opens a locked row.</summary>
    public int rank;

    /// <summary>Replaces the offer's own label.</summary>
    public string? label;

    /// <summary>A second line: what the purchase replaces, how far a goal is.</summary>
    public string? note;

    /// <summary>Kills with a gun that open a locked row.</summary>
    public int kills;

    /// <summary>Replaces the reason of a locked row.</summary>
    public string? lockText;

    public static MenuQuote Of(MenuRowState state) => new() { state = state };

    public static MenuQuote Buy(int price) => new() { state = MenuRowState.Buyable, price = price };

    public static MenuQuote Lock(int rank) => new() { state = MenuRowState.Locked, rank = rank };
}
