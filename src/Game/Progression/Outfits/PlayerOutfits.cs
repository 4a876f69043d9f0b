namespace Quellor;

/// <summary>What the local player wears.</summary>
public static class PlayerOutfits
{
    public static Signal Changed { get; } = new();

    public static byte Selected => OutfitDefs.FromKey(Profile.OutfitKey).id;

    /// <summary>What somebody wears already stays his.</summary>
    public static bool IsOpen(OutfitDef outfit) => !outfit.viaInvites || outfit.id == Selected || InviteService.RecruitUnlocked;

    /// <returns>False for what has yet to be earned.</returns>
    public static bool Select(byte id)
    {
        var outfit = OutfitDefs.Get(id);
        if (!IsOpen(outfit)) return false;
        if (outfit.id == Selected) return true;
        Wear(outfit.key);
        CloudSync.RequestUpload();
        return true;
    }

    /// <summary>Takes over what was chosen on another machine.</summary>
    internal static void Adopt(string profile)
    {
        if (Records.Read<Profile.Data>(profile)?.outfit is { } key && key != Profile.OutfitKey) Wear(key);
    }

    private static void Wear(string key)
    {
        Profile.OutfitKey = key;
        Changed.Raise();
    }
}
