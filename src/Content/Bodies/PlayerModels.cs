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

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("Body_Player_01", Soldier, "Desert", Tan);
        Define("Body_Player_02", Trained, "Woodland", Ranger, ("Band", static name => Gear.HelmetBand(name, Ranger)), ("Patch", static name => Gear.RecruitPatch(name, Ranger)));
        Define("Body_Player_03", Founder, "Urban", Black, ("Stripe", static name => Gear.HelmetStripe(name, Black)), ("Patch", static name => Gear.FounderPatch(name, Black)));
        Assets.Define("OutfitArt", static () => new OutfitArt
        {
            outfits =
            [
                new("Body_Player_01", "Uniforms/Desert"),
                new("Body_Player_02", "Uniforms/Woodland"),
                new("Body_Player_03", "Uniforms/Urban"),
            ],
        });
    }

    private static void Define(string name, Physique build, string uniform, GearColors colors, params (string Name, Func<string, Mesh> Make)[] more) =>
        BodyModels.DefineWhole(name, build, uniform, add: null,
        [
            ("Vest", part => Gear.Vest(part, colors)), ("Helmet", part => Gear.Helmet(part, colors, nightSight: true)), ("Glasses", part => Gear.Glasses(part, colors)),
            ("Pads", part => Gear.Pads(part, colors)), ("Pack", part => Gear.Backpack(part, colors, large: true)), .. more,
        ]);
}
