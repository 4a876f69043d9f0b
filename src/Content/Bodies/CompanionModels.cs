/*
 * Puts together the bodies of six companions from a physique, a uniform and a list of named gear.
 * Register calls Dress once for each of them; Dress adds the armbands and passes everything to
 * BodyModels.DefineWhole. Gear is given as functions from a name to a mesh, so neither of the two
 * handles a finished mesh.
 */
namespace Quellor.Content;

/// <summary>
/// What companions wear. All show their faces and a band of their colour on each arm: nobody should shoot them by mistake.
/// <c>./shots companions</c> shows them.
/// </summary>
internal static class CompanionModels
{
    /// <summary>
    /// A palette is used twice per companion: by the gear functions and by Dress for the armbands.
    /// Both have to get the same one, or the bands no longer match the kit.
    /// </summary>
    private static readonly GearColors Teal = new(Cloth: "#33455a", Hard: "#2b3a49", Dark: "#22262b", Accent: "#1ad9cc");
    private static readonly GearColors Sand = new(Cloth: "#8f8666", Hard: "#a2966f", Dark: "#33312a", Accent: "#f2c759");
    private static readonly GearColors Moss = new(Cloth: "#5b6647", Hard: "#6b7452", Dark: "#3a392b", Accent: "#9edb6b");
    private static readonly GearColors Brass = new(Cloth: "#6a6246", Hard: "#9c8d6d", Dark: "#33302a", Accent: "#ff9438");
    private static readonly GearColors Tool = new(Cloth: "#4a5036", Hard: "#3a3d34", Dark: "#262724", Accent: "#8ca8ff");
    private static readonly GearColors Toxic = new(Cloth: "#36383b", Hard: "#2a2c2e", Dark: "#1e1f20", Accent: "#b3e614");

    /// <summary>
    /// The base that the other builds copy; a change here reaches them wherever they don't set a
    /// value themselves. Mask and Face share one colour, as the face is bare.
    /// </summary>
    private static readonly Physique Man = new(Mask: "#b88a68", Face: "#b88a68", Masked: false, Looks: Grain.Face, Hands: "#3c382f", Boots: "#3a3128");
    private static readonly Physique Dark = Man with { Mask = "#7a5440", Face = "#7a5440" };
    /// <summary>
    /// Gear doesn't learn of these factors by itself: Register passes Trunk as the vest's girth and
    /// Legs to the pads, and Dress gives Arms to the bands, 1.3 here.
    /// </summary>
    private static readonly Physique Broad = Man with { Trunk = 1.14f, Arms = 1.3f, Legs = 1.24f, Neck = 1.12f };
    private static readonly Physique Woman = Man with { Trunk = 0.92f, Arms = 0.9f, Legs = 0.93f, Mask = "#c49a7a", Face = "#c49a7a", Looks = Grain.WomansFace };

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Dress(CompanionDefs.Wren, Man, "Slate", Teal, ("Vest", name => Gear.Vest(name, Teal)), ("Cap", name => Gear.BeretAndHeadset(name, Teal)), ("Pads", name => Gear.Pads(name, Teal)));
        Dress(CompanionDefs.Shield, Broad, "Desert", Sand, ("Vest", name => Gear.Vest(name, Sand, magazines: 1, girth: Broad.Trunk)), ("Helmet", name => Gear.Helmet(name, Sand)), ("Pads", name => Gear.Pads(name, Sand, legs: Broad.Legs)));
        Dress(CompanionDefs.Marksman, Woman, "Woodland", Moss, ("Hat", name => Gear.WideHat(name, Moss)), ("Rig", name => Gear.ChestRig(name, Moss, Woman.Trunk)), ("Scrim", name => Gear.Camouflage(name, Moss, loaded: true)), ("Case", name => Gear.RifleCase(name, Moss)));
        Dress(CompanionDefs.Grenadier, Broad, "Olive", Brass, ("Plates", name => Gear.AssaultPlates(name, Brass, Broad)), ("Helmet", name => Gear.Helmet(name, Brass)), ("Visor", name => Gear.LiftedVisor(name, Brass)), ("Rounds", name => Gear.Bandolier(name, Brass, 1.38f, high: true)));
        Dress(CompanionDefs.Engineer, Dark, "Olive", Tool, ("Vest", name => Gear.Vest(name, Tool, magazines: 2)), ("Helmet", name => Gear.Helmet(name, Tool, headset: false)), ("Goggles", name => Gear.WeldingGoggles(name, Tool)), ("Tools", name => Gear.Toolbox(name, Tool)));
        Dress(CompanionDefs.Harrier, Woman, "Charcoal", Toxic, ("Rig", name => Gear.ChestRig(name, Toxic, Woman.Trunk)), ("Hair", name => Gear.HairAndHeadset(name, Toxic)), ("Mask", name => Gear.HangingMask(name, Toxic)));
    }

    private static void Dress(CompanionDef who, Physique build, string uniform, GearColors colors, params (string Name, Func<string, Mesh> Make)[] gear) =>
        BodyModels.DefineWhole($"Body_Companion_{who.displayName}", build, uniform, add: null, [.. gear, ("Bands", name => Gear.Armbands(name, colors, build.Arms))]);
}
