namespace Quellor;

/// <summary>One look of the player's soldier, in words.</summary>
/// <param name="key">Saved.</param>
/// <param name="camo">The pattern of the uniform.</param>
/// <param name="extra">What else is on it; may be empty.</param>
/// <param name="viaInvites">A gift for the last friend whom one brings into the game.</param>
public sealed record OutfitDef(byte id, string key, string displayName, string line, string camo, string kit, string extra = "", bool viaInvites = false);

/// <summary>Everything that players can wear, by the number that others are told.</summary>
public static class OutfitDefs
{
    public const byte Standard = 0, Recruit = 1, Founder = 2;

    public static readonly OutfitDef[] All =
    [
        new(Standard, "standard", "Standard Issue", "Desert pattern, tan kit, black helmet. The look every soldier starts in.",
            "Desert three-colour", "Tan plate carrier and pouches, brown boots"),
        new(Recruit, "recruit", "Recruit", "Bold woodland training uniform, ranger-green webbing, sand helmet band, RECRUIT patch.",
            "Woodland four-colour", "Ranger-green carrier and pouches, olive helmet with a sand band; coyote gloves in first person", "RECRUIT sleeve patch", viaInvites: true),
        new(Founder, "founder", "Founder", "Dark urban multi-tone pattern, black kit, a steel helmet stripe and the large Founder patch.",
            "Urban multi-tone (charcoal, grey, blue-grey)", "Black carrier, pouches, helmet, gloves and boots; steel-grey helmet stripe", "Founder shoulder patch"),
    ];

    /// <summary>Whoever wears what isn't known here is shown as everybody starts.</summary>
    public static OutfitDef Get(byte id) => All[id < All.Length ? id : Standard];

    public static OutfitDef FromKey(string key)
    {
        foreach (var outfit in All)
            if (outfit.key.Equals(key, StringComparison.OrdinalIgnoreCase)) return outfit;
        return All[Standard];
    }
}
