namespace Quellor;

/// <summary>The skins that the player owns and wears, as they are stored. Guns go by their names among the weapons.</summary>
public sealed class GunSkinSave
{
    public int version = 1;

    /// <summary>In the order of their coming.</summary>
    public List<string> owned = [];

    public List<string> worn = [];

    /// <summary>Day and gun of the last one, "yyyy-MM-dd".</summary>
    public string lastGrantDay = "", lastGrant = "";

    public int grants;
}

/// <summary>A gun for which a skin exists.</summary>
public readonly record struct GunSkinCandidate(string gun, int kills, bool ready);
