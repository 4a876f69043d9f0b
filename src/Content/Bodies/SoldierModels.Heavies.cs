namespace Quellor.Content;

/// <summary>What heavy bosses and their helpers wear.</summary>
internal static partial class SoldierModels
{
    private static readonly GearColors Boiler = new(Cloth: "#3a332d", Hard: "#6b4a35", Dark: "#1d1b1a", Accent: "#e07a1c");

    private static readonly Physique Giant = new(Trunk: 1.36f, Arms: 1.78f, Legs: 1.75f, Neck: 1.5f, Mask: "#a07a5c", Face: "#a07a5c", Masked: false, Hands: "#a07a5c", Boots: "#241c16", Sleeves: false);

    private static readonly GearColors Raven = new(Cloth: "#26241f", Hard: "#3a3428", Dark: "#131210", Accent: "#a8bf2a");
    private static readonly GearColors Dollar = new(Cloth: "#5a4c30", Hard: "#6a5a3a", Dark: "#1f1b16", Accent: "#e0922a");
    private static readonly GearColors Balm = new(Cloth: "#5b6a70", Hard: "#dfe6e2", Dark: "#22282b", Accent: "#dfe6e2");
    private static readonly GearColors Gate = new(Cloth: "#33363a", Hard: "#565b60", Dark: "#1a1c1e", Accent: "#b3261a");

    private static void DressHeavies()
    {
        Dress(EnemyRole.PlagueDoctor, Quiet, "Charcoal", Gear.Bottles, ("Coat", name => Gear.Coat(name, Raven, 0.20f)), ("Beak", name => Gear.BeakMask(name, Raven)), ("Rig", name => Gear.Bandolier(name, Raven)), ("Frame", name => Gear.BottleFrame(name, Raven)));
        Dress(EnemyRole.SiegeShield, Huge, "Charcoal", ("Helm", name => Gear.GreatHelm(name, Gate)), ("Plates", name => Gear.AssaultPlates(name, Gate, Huge)), ("Rounds", name => Gear.RoundRack(name, Gate)));
        Dress(EnemyRole.MercMedic, Veteran, "Olive", ("Vest", name => Gear.Vest(name, Dollar, magazines: 4, radio: false, girth: Veteran.Trunk)), ("Head", name => Gear.Bandana(name, Dollar)), ("Belts", name => Gear.Bandolier(name, Dollar, 1.30f)), ("Rifles", name => Gear.CrossedRifles(name, Dollar)), ("Pads", name => Gear.Pads(name, Dollar, legs: Veteran.Legs)));
        Dress(EnemyRole.CombatMedic, Soldier, "Slate", ("Vest", name => Gear.Vest(name, Balm, magazines: 1)), ("Helmet", name => Gear.VisorHelmet(name, Balm)), ("Bands", name => Gear.Armbands(name, Balm)), ("Drip", name => Gear.DripStand(name, Balm)), ("Pads", name => Gear.Pads(name, Balm, holster: false)));
        Dress(EnemyRole.MinigunBrute, Giant, "Charcoal", Gear.ExhaustEnds, ("Mask", name => Gear.WeldedMask(name, Boiler)), ("Plate", name => Gear.BoilerPlate(name, Boiler)), ("Engine", name => Gear.Engine(name, Boiler)), ("Pads", name => Gear.Pads(name, Boiler, holster: false, legs: Giant.Legs)));
    }
}
