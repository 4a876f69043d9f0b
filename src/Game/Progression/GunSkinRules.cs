namespace Quellor;

/// <summary>
/// Rules of gun skins: whose they are, which comes next, what they are called. Also how a gun's look travels: one byte, 0 for its own finish,
/// 1 to 8 for a camouflage, 128 for its skin.
/// </summary>
public static partial class GunSkinRules
{
    public const int SkinCode = 128, MaxSkins = 29, GrantDay = 7;

    public const string EmptyLine = "DAY 7 LOGIN = GUN SKIN";

    private const int LookShift = 24;

    private static readonly Dictionary<string, string> Names = new()
    {
        ["Kestrel"] = "Dune Runner", ["Shrike"] = "Greenline", ["Harrier"] = "Jungle", ["Osprey"] = "Sandstorm", ["Goshawk"] = "Moss",
        ["Locust"] = "Thicket", ["Mantis"] = "Sandbar", ["Bison"] = "Steppe", ["Mammoth"] = "Iron Bear", ["Warthog"] = "Desert Hog",
    };

    public static bool IsSkinCode(int look) => (look & SkinCode) != 0;

    public static int ShownCode(bool worn, int camo) => worn ? SkinCode : camo;

    /// <summary>Puts the look above the attachments, to travel with them.</summary>
    public static int PackHeld(int attachments, int look) => attachments | look << LookShift;

    public static int UnpackCamo(int held) => (int)((uint)held >> LookShift);

    public static bool Owns(GunSkinSave? save, string gun) => gun.Length > 0 && save?.owned.Contains(gun) == true;

    public static bool IsWorn(GunSkinSave? save, string gun, bool assumeOwned) => save?.worn.Contains(gun) == true && (assumeOwned || Owns(save, gun));

    public static bool Equip(GunSkinSave? save, string gun, bool assumeOwned)
    {
        if (save is null || gun.Length == 0 || !(assumeOwned || Owns(save, gun))) return false;
        if (!save.worn.Contains(gun)) save.worn.Add(gun);
        return true;
    }

    public static bool Unequip(GunSkinSave? save, string gun) => save?.worn.Remove(gun) == true;

    /// <summary>The gun that has earned one most. Among equals the first.</summary>
    public static string? PickNext(GunSkinSave? save, List<GunSkinCandidate> guns)
    {
        if (save?.owned.Count >= MaxSkins) return null;
        var (best, most) = ((string?)null, -1);
        foreach (var gun in guns)
        {
            if (!gun.ready || gun.gun.Length == 0 || Owns(save, gun.gun) || Math.Max(0, gun.kills) <= most) continue;
            (best, most) = (gun.gun, Math.Max(0, gun.kills));
        }

        return best;
    }

    public static bool AnyLeft(GunSkinSave? save, List<GunSkinCandidate> guns) => PickNext(save, guns) is not null;

    /// <summary>One a day. How many days there are is the login's business.</summary>
    public static bool Grant(GunSkinSave? save, int loginDay, string claimDay, List<GunSkinCandidate> guns, out string? gun)
    {
        gun = null;
        if (save is null || loginDay != GrantDay || claimDay.Length == 0 || claimDay == save.lastGrantDay) return false;
        gun = PickNext(save, guns);
        if (gun is null) return false;
        save.owned.Add(gun);
        (save.lastGrantDay, save.lastGrant) = (claimDay, gun);
        save.grants++;
        return true;
    }

    /// <summary>Claiming twice on one day gives the same gun twice, but only once anew.</summary>
    public static bool Day7(GunSkinSave? save, string claimDay, List<GunSkinCandidate> guns, out string? gun, out bool isNew)
    {
        (gun, isNew) = (null, false);
        if (save is null || claimDay.Length == 0) return false;
        if (save.lastGrantDay == claimDay && save.lastGrant.Length > 0)
        {
            gun = save.lastGrant;
            return true;
        }

        return isNew = Grant(save, GrantDay, claimDay, guns, out gun);
    }

    /// <summary>What the seventh day of this round brings, or has brought.</summary>
    /// <param name="takenOn">Null while it is still to come.</param>
    public static string? Day7Preview(GunSkinSave? save, List<GunSkinCandidate> guns, string? takenOn) => takenOn is null ? PickNext(save, guns) : save?.lastGrantDay == takenOn ? save.lastGrant : null;

    public static string SkinName(string gun) => Names.GetValueOrDefault(gun, "");

    /// <summary>The first word of the gun's name, then the skin's.</summary>
    public static string Title(string? gun, string? skin)
    {
        var name = (gun ?? "").Trim();
        if (name.IndexOf(' ') is > 0 and var end) name = name[..end];
        var own = string.IsNullOrWhiteSpace(skin) ? "SKIN" : skin.Trim().ToUpperInvariant();
        return name.Length == 0 ? own : $"{name.ToUpperInvariant()} {own}";
    }

    public static string ButtonLabel(bool worn) => worn ? "EQUIPPED" : "EQUIP";
}
