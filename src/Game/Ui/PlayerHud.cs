namespace Quellor;

/// <summary>What the local player sees over the match.</summary>
[Pending("Player HUD")]
public sealed partial class PlayerHud : Component
{
    /// <summary>The local player's, or null outside a match.</summary>
    public static PlayerHud? Local => null;

    public void ShowBanner(string title, string sub, float seconds) { }

    public void ShowToast(string message) { }
}
