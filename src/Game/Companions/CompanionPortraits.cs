namespace Quellor;

/// <summary>The face of each companion, and the one in the shade of whom the player hasn't met yet.</summary>
public static class CompanionPortraits
{
    private const string Folder = "Portraits/";

    public static string PathOf(CompanionDef def, bool locked) => $"{Folder}{def.id}{(locked ? "_locked" : "")}";

    /// <summary>Null where nobody has painted it.</summary>
    public static Texture? Get(CompanionDef def, bool locked = false) => Assets.Load<Texture>(PathOf(def, locked));
}
