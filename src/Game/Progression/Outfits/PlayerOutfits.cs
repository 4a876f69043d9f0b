namespace Quellor;

/// <summary>What the local player wears.</summary>
public static class PlayerOutfits
{
    public static Signal Changed { get; } = new();

    public static byte Selected => OutfitDefs.FromKey(Profile.OutfitKey).id;

    public static void Select(byte id)
    {
        var outfit = OutfitDefs.Get(id);
        if (outfit.id == Selected) return;
        Profile.OutfitKey = outfit.key;
        Changed.Raise();
    }
}
