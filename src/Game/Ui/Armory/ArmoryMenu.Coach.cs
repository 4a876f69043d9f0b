namespace Quellor;

public sealed partial class ArmoryMenu
{
    /// <summary>Which shelf the player looks at; null while the menu is closed.</summary>
    internal ArmoryKind? OpenKind => IsOpen ? _armory.kind : null;
}
