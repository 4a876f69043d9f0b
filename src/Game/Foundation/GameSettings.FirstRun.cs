/*
 * Keeps a first-run flag in the preferences, where any value but 1, or none, counts as not done.
 */
namespace Quellor;

// Whether the player has been greeted.
public static partial class GameSettings
{
    private const string FirstRunKey = P + "firstRunDone";

    public static bool FirstRunDone => Preferences.GetInt(FirstRunKey) == 1;

    public static void SetFirstRunDone()
    {
        Preferences.Set(FirstRunKey, 1);
        Preferences.Flush();
    }
}
