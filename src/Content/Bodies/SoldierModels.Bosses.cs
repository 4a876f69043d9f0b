namespace Quellor.Content;

/// <summary>What bosses wear. Each is known by his outline alone, from any side.</summary>
internal static partial class SoldierModels
{
    private static readonly GearColors Blaster = new(Cloth: "#4a4238", Hard: "#ff8a14", Dark: "#1e1c1a", Accent: "#c32418");
    private static readonly GearColors Furnace = new(Cloth: "#3b332c", Hard: "#4a3a30", Dark: "#1b1817", Accent: "#c3261a");
    private static readonly GearColors Wolf = new(Cloth: "#4b3a28", Hard: "#6d675e", Dark: "#231c15", Accent: "#a98a5a");
    private static readonly GearColors Savage = new(Cloth: "#5a2c20", Hard: "#6b3b2a", Dark: "#241510", Accent: "#d4261a");

    private static readonly GearColors Breaker = new(Cloth: "#43392f", Hard: "#6a6258", Dark: "#1c1a1a", Accent: "#b83d29");
    private static readonly GearColors Pilot = new(Cloth: "#39434d", Hard: "#5a6672", Dark: "#1a1d21", Accent: "#8cb8d1");

    private static readonly GearColors Gunnery = new(Cloth: "#4d4632", Hard: "#5c5a44", Dark: "#1f1d1a", Accent: "#cc3324");
    private static readonly GearColors Static = new(Cloth: "#54584a", Hard: "#767c66", Dark: "#1f2220", Accent: "#d9562f");

    private static readonly GearColors Midnight = new(Cloth: "#24272b", Hard: "#1d2024", Dark: "#101214", Accent: "#d2e6ff");

    private static readonly Physique Brute = new(Trunk: 1.22f, Arms: 1.5f, Legs: 1.3f, Neck: 1.3f, Mask: "#8e5f46", Face: "#8e5f46", Masked: false, Hands: "#8e5f46", Boots: "#2a1c14", Sleeves: false);

    private static void DressBosses()
    {
        Dress(EnemyRole.DemolitionChief, Veteran, "Dust", BlastVest, ("Hat", name => Gear.HardHat(name, Blaster)), ("Pads", name => Gear.Pads(name, Blaster, legs: Veteran.Legs)));
        Dress(EnemyRole.MacheteBerserker, Brute, "Charcoal", ("Paint", name => Gear.WarPaint(name, Savage, Brute.Trunk)), ("Pads", name => Gear.Pads(name, Savage, holster: false, legs: Brute.Legs)));
        Dress(EnemyRole.FlameJuggernaut, Huge, "Padding", ("Suit", name => Gear.BombSuit(name, Furnace, Huge)), ("Tanks", name => Gear.FuelTanks(name, Furnace)));
        Dress(EnemyRole.Houndmaster, Veteran, "Dust", ("Skin", name => Gear.WolfSkin(name, Wolf)), ("Coat", name => Gear.Coat(name, Wolf, 0.50f, Veteran.Trunk)), ("Rig", name => Gear.ChestRig(name, Wolf, Veteran.Trunk)),
            ("Sleeve", name => Gear.BiteSleeve(name, Wolf)));
        Dress(EnemyRole.ShotgunTwins, Veteran, "Dust", ("Vest", name => Gear.Vest(name, Breaker, magazines: 0, radio: false, girth: Veteran.Trunk)), ("Mask", name => Gear.WeldersMask(name, Breaker)), ("Load", name => Gear.BreachersLoad(name, Breaker, 1f, Veteran.Trunk)),
            ("Pads", name => Gear.Pads(name, Breaker, legs: Veteran.Legs)));
        Dress(EnemyRole.ShotgunTwinB, Veteran, "Dust", ("Vest", name => Gear.Vest(name, Breaker, magazines: 0, radio: false, girth: Veteran.Trunk)), ("Mask", name => Gear.WeldersMask(name, Breaker)), ("Load", name => Gear.BreachersLoad(name, Breaker, -1f, Veteran.Trunk)),
            ("Pads", name => Gear.Pads(name, Breaker, legs: Veteran.Legs)));
        Dress(EnemyRole.DroneOperator, Barefaced, "Slate", DroneRack.Load, ("Vest", name => Gear.Vest(name, Pilot, magazines: 2, radio: false)), ("Pads", name => Gear.Pads(name, Pilot)), ("Headset", name => DroneRack.Headset(name, Pilot)), ("Rack", name => DroneRack.Frame(name, Pilot)));
        Dress(EnemyRole.SignalJammerBoss, Soldier, "Field grey", Gear.WhipTip, ("Vest", name => Gear.Vest(name, Static, magazines: 2)), ("Head", name => Gear.ListenersHead(name, Static)), ("Pads", name => Gear.Pads(name, Static)), ("Halo", name => Gear.HaloAerial(name, Static)));
        for (var crest = 0; crest < 3; crest++)
        {
            var own = crest;
            Dress(EnemyRole.ShadowCell, Quiet, "Charcoal", ("Plates", name => Gear.ShadowPlates(name, Midnight)), ("Helmet", name => Gear.FacelessHelmet(name, Midnight, own)), ("Pads", name => Gear.Pads(name, Midnight)));
        }
        Dress(EnemyRole.MortarCommander, Veteran, "Field grey", ("Coat", name => Gear.Coat(name, Gunnery, 0.52f, Veteran.Trunk)), ("Rig", name => Gear.ChestRig(name, Gunnery, Veteran.Trunk)), ("Hat", name => ShellFan.SteelHat(name, Gunnery)), ("Fan", name => ShellFan.Fan(name, Gunnery)));
    }

    /// <summary>A thing of its own, as nothing is left of it once it has gone off.</summary>
    private static void BlastVest(Skeleton body) =>
        BodyModels.Wear(body, DemolitionChief.Vest, BodyModels.Once(DemolitionChief.Vest, static () => Gear.BlastVest(DemolitionChief.Vest, Blaster)), KitTexture.Material);
}
