namespace Quellor.Content;

/// <summary>What heavy bosses and their helpers wear.</summary>
internal static partial class SoldierModels
{
    private static readonly GearColors Boiler = new(Cloth: "#3a332d", Hard: "#6b4a35", Dark: "#1d1b1a", Accent: "#e07a1c");

    private static readonly Physique Giant = new(Trunk: 1.36f, Arms: 1.78f, Legs: 1.75f, Neck: 1.5f, Mask: "#a07a5c", Face: "#a07a5c", Masked: false, Hands: "#a07a5c", Boots: "#241c16", Sleeves: false);

    private static readonly GearColors Gate = new(Cloth: "#33363a", Hard: "#565b60", Dark: "#1a1c1e", Accent: "#b3261a");

    private static void DressHeavies()
    {
        Dress(EnemyRole.SiegeShield, Huge, "Charcoal", ("Helm", name => Gear.GreatHelm(name, Gate)), ("Plates", name => Gear.AssaultPlates(name, Gate)), ("Rounds", name => Gear.RoundRack(name, Gate)));
        Dress(EnemyRole.MinigunBrute, Giant, "Charcoal", ("Mask", name => Gear.WeldedMask(name, Boiler)), ("Plate", name => Gear.BoilerPlate(name, Boiler)), ("Engine", name => Gear.Engine(name, Boiler)), ("Pads", name => Gear.Pads(name, Boiler, holster: false)));
    }
}
