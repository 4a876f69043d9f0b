namespace Quellor.Content;

/// <summary>
/// What soldiers of called teams wear: one uniform, blue bands on both arms (the medic's are white), and something by which each trade is known from afar.
/// <c>./shots team</c> shows them.
/// </summary>
internal static class TeamModels
{
    private static readonly GearColors Tan = new(Cloth: "#8a7c5a", Hard: "#6f6a4e", Dark: "#2c2a25", Accent: "#2f7bf0");
    private static readonly GearColors Medic = Tan with { Hard = "#e6e6de", Accent = "#f0f0e8" };

    private static readonly Physique Man = new(Mask: "#a87b5c", Face: "#a87b5c", Masked: false, Hands: "#3c382f", Boots: "#3a3128");
    private static readonly Physique Pale = Man with { Mask = "#c49a7a", Face = "#c49a7a" };
    private static readonly Physique Broad = Man with { Trunk = 1.12f, Arms = 1.2f, Legs = 1.15f };

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Dress("Rifleman", Man, Tan, ("Vest", name => Gear.Vest(name, Tan)), ("Helmet", name => Gear.Helmet(name, Tan, nightSight: true)), ("Pads", name => Gear.Pads(name, Tan)), ("Pack", name => Gear.Backpack(name, Tan, large: false)));
        Dress("ShieldBearer", Broad, Tan, ("Vest", name => Gear.Vest(name, Tan, magazines: 1, girth: Broad.Trunk)), ("Helmet", name => Gear.VisorHelmet(name, Tan)), ("Pads", name => Gear.Pads(name, Tan, legs: Broad.Legs)));
        Dress("Medic", Pale, Medic, ("Vest", name => Gear.Vest(name, Tan, magazines: 1)), ("Helmet", name => Gear.Helmet(name, Medic)), ("Signs", Gear.MedicSigns), ("Pack", name => Gear.MedicPack(name, Tan)));
        Dress("Gunner", Broad, Tan, ("Vest", name => Gear.Vest(name, Tan, magazines: 2, girth: Broad.Trunk)), ("Helmet", name => Gear.Helmet(name, Tan)), ("Goggles", name => Gear.Goggles(name, Tan)), ("Pads", name => Gear.Pads(name, Tan, legs: Broad.Legs)));
    }

    private static void Dress(string who, Physique build, GearColors colors, params (string Name, Func<string, Mesh> Make)[] gear) =>
        BodyModels.DefineWhole($"Body_Team_{who}", build, "Woodland", add: null, [.. gear, ("Bands", name => Gear.Armbands(name, colors, build.Arms))]);
}
