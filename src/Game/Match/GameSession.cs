namespace Quellor;

/// <summary>The match on a map. Absent outside a match.</summary>
[Pending("Match session driver")]
public sealed class GameSession : NetworkComponent
{
    public static GameSession? I => null;

    public bool IsGameOver => false;

    /// <summary>Clears the screen for a notice about the session.</summary>
    public void CloseMenusForNotice() { }
}
