namespace Quellor.Content;

/// <summary>
/// What players can wear. Two of them should tell each other's outfits apart at 20 m, where a man is a few dozen points tall: so cloth, kit and
/// helmet each differ in brightness, not only in pattern. <c>./shots outfits</c> shows them.
/// </summary>
internal static class PlayerModels
{
    private static readonly GearColors Tan = new(Cloth: "#9b8461", Hard: "#2c2d2f", Dark: "#33322f", Accent: "#3f7fb8");
    private static readonly GearColors Ranger = new(Cloth: "#4c5240", Hard: "#565a3f", Dark: "#2c2e26", Accent: "#d2b883");
    private static readonly GearColors Black = new(Cloth: "#232529", Hard: "#1c1e21", Dark: "#141517", Accent: "#a9b6c4");

    private static readonly Physique Soldier = new(Mask: "#b88a68", Face: "#b88a68", Masked: false, Looks: Grain.Face, Hands: "#4a4032", Boots: "#41352a");
    private static readonly Physique Trained = Soldier with { Hands = "#8f744c", Boots = "#6b573c" };
    private static readonly Physique Founder = Soldier with { Hands = "#17181a", Boots = "#17181a" };

    /// <summary>In the order of <see cref="OutfitDefs"/>.</summary>
    public static readonly Outfit[] Outfits =
    [
        new("Desert",   Color.White,                    Soldier, Tan),
        new("Woodland", new Color(1.13f, 1.04f, 0.82f), Trained, Ranger, ("Band", static name => Gear.HelmetBand(name, Ranger)), ("Patch", static name => Gear.RecruitPatch(name, Ranger))),
        new("Urban",    new Color(0.62f, 0.65f, 0.72f), Founder, Black, ("Stripe", static name => Gear.HelmetStripe(name, Black)), ("Patch", static name => Gear.FounderPatch(name, Black))),
    ];

    /// <param name="Uniform">That suit and sleeves are cut from.</param>
    /// <param name="Gloves">Dye on the gloves that the player sees before himself.</param>
    /// <param name="More">What only this outfit has.</param>
    public sealed record Outfit(string Uniform, Color Gloves, Physique Build, GearColors Colors, params (string Name, Func<string, Mesh> Make)[] More);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        for (var i = 0; i < Outfits.Length; i++)
        {
            var (uniform, _, build, colors, more) = Outfits[i];
            BodyModels.DefineWhole(NameOf(i), build, uniform, add: null,
            [
                ("Vest", part => Gear.Vest(part, colors)), ("Helmet", part => Gear.Helmet(part, colors, nightSight: true)), ("Glasses", part => Gear.Glasses(part, colors)),
                ("Pads", part => Gear.Pads(part, colors)), ("Pack", part => Gear.Backpack(part, colors, large: true)), .. more,
            ]);
        }

        Assets.Define("OutfitArt", static () => new OutfitArt { outfits = [.. Outfits.Select(static (outfit, i) => new OutfitArt.Entry(NameOf(i), $"Uniforms/{outfit.Uniform}"))] });
    }

    private static string NameOf(int outfit) => $"Body_Player_{outfit + 1:00}";
}
