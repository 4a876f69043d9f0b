namespace Quellor;

/// <summary>The menu scene's pages.</summary>
[Pending("Main menu")]
public sealed partial class MainMenu : Component
{
    /// <summary>The map whose page opens with the menu; empty for none.</summary>
    public static string PendingMapSelect { get; set; } = "";
}
