namespace Quellor.Content;

/// <summary>The assembly that holds everything authored.</summary>
public static class ContentRoot
{
    /// <summary>Adds the hooks of the game and of what it finds by name. Called before <see cref="Loop.Begin"/>; once more changes nothing.</summary>
    public static void AddGame()
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
    }
}
