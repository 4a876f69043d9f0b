/*
 * Keeps a set of ids in one preference string: it is read on first use, and written back whole
 * whenever Mark adds an id that wasn't in it.
 */
namespace Quellor;

/// <summary>The kinds of enemies that have been introduced to this player, in whatever run.</summary>
public static class SeenFlags
{
    public const string Key = "zorvik.enemyIntro.seen.v1";

    /// <summary>
    /// An id with this character in it would come back as two.
    /// </summary>
    private const char Separator = '|';

    private static SortedSet<string>? _seen;

    private static SortedSet<string> Seen => _seen ??= new(Preferences.GetString(Key, "").Split(Separator, StringSplitOptions.RemoveEmptyEntries), StringComparer.Ordinal);

    public static bool Has(string id) => Seen.Contains(id);

    public static void Mark(string id)
    {
        if (!Seen.Add(id)) return;
        Preferences.Set(Key, string.Join(Separator, Seen));
        Preferences.Flush();
    }

    [LoadHook(LoadPhase.StaticReset)]
    public static void Reload() => _seen = null;
}
