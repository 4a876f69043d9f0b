namespace Quellor.Content;

/// <summary>
/// What the enemies of each role wear. At 40 m a man is 50 points tall on the screen, so every role has an outline of its own:
/// something above the head, beside the shoulders or around the legs that no other has. <c>./shots soldiers</c> shows them all.
/// </summary>
internal static partial class SoldierModels
{
    private static readonly GearColors Green = new(Cloth: "#5f654f", Hard: "#7f8468", Dark: "#24262a", Accent: "#d4502c");
    private static readonly GearColors Sand = new(Cloth: "#6d6650", Hard: "#8f8768", Dark: "#2b2925", Accent: "#d4502c");
    private static readonly GearColors Red = new(Cloth: "#57503c", Hard: "#3b342c", Dark: "#2a2622", Accent: "#6e2a20");
    private static readonly GearColors Moss = new(Cloth: "#4a4f33", Hard: "#5c5e3c", Dark: "#2b2d22", Accent: "#8b8a4a");
    private static readonly GearColors Shade = new(Cloth: "#3a4240", Hard: "#38403f", Dark: "#1d2022", Accent: "#5d7f86");
    private static readonly GearColors Steel = new(Cloth: "#4b5156", Hard: "#565e65", Dark: "#24282c", Accent: "#d0662e");
    private static readonly GearColors Bomb = new(Cloth: "#4b4f46", Hard: "#4a4f49", Dark: "#1f2225", Accent: "#d8632b");
    private static readonly GearColors Signal = new(Cloth: "#8b7850", Hard: "#b8923a", Dark: "#3a3a3a", Accent: "#c9552a");
    private static readonly GearColors Rubber = new(Cloth: "#7d805f", Hard: "#8f9070", Dark: "#3b3d38", Accent: "#b3b294");
    private static readonly GearColors Police = new(Cloth: "#3d4a5c", Hard: "#53647c", Dark: "#22262d", Accent: "#d9dde2");
    private static readonly GearColors Khaki = new(Cloth: "#7c7358", Hard: "#5d5a49", Dark: "#2b2c2d", Accent: "#7a2f2c");
    private static readonly GearColors Ash = new(Cloth: "#4d5159", Hard: "#50545d", Dark: "#3c3e44", Accent: "#c6ccd6");
    private static readonly GearColors Aid = new(Cloth: "#d3d0c2", Hard: "#e6e4da", Dark: "#33363a", Accent: "#e6e4da");
    private static readonly GearColors Wave = new(Cloth: "#3f4750", Hard: "#505a66", Dark: "#23262b", Accent: "#36b3c4");
    private static readonly GearColors Command = new(Cloth: "#3a3f37", Hard: "#3d4339", Dark: "#1f2022", Accent: "#c0392b");
    private static readonly GearColors Crew = new(Cloth: "#5a5a48", Hard: "#5b6149", Dark: "#2a2c2c", Accent: "#d0a23a");

    private static readonly GearColors Hunter = new(Cloth: "#34382f", Hard: "#3a3f38", Dark: "#17191a", Accent: "#e0341f");
    private static readonly GearColors Gunner = new(Cloth: "#4a2f2c", Hard: "#5d6167", Dark: "#1d1d20", Accent: "#e23425");
    private static readonly GearColors General = new(Cloth: "#2a2d38", Hard: "#23262f", Dark: "#141519", Accent: "#a31f1c");
    private static readonly GearColors Household = new(Cloth: "#2a2d38", Hard: "#2b2b2f", Dark: "#141519", Accent: "#d8a93a");
    private static readonly GearColors Night = new(Cloth: "#2c2f30", Hard: "#33383a", Dark: "#17191a", Accent: "#b5643a");

    private static readonly GearColors Hazard = new(Cloth: "#5d3c31", Hard: "#5b3a2f", Dark: "#232526", Accent: "#f26b14");
    private static readonly GearColors Sentry = new(Cloth: "#3b4046", Hard: "#4c545c", Dark: "#1d2023", Accent: "#c9cfd6");

    private static readonly GearColors Hired = new(Cloth: "#2f3a44", Hard: "#39434c", Dark: "#17191c", Accent: "#36c4de");

    internal static readonly Physique Soldier = new(Mask: "#5d5a4b", Hands: "#2b2c2a", Boots: "#35302a");
    internal static readonly Physique Bare = new(Arms: 0.97f, Mask: "#3a352b", Face: "#a9785a", Hands: "#3a352b", Boots: "#4a3b2d", Sleeves: false);
    internal static readonly Physique Slim = new(Trunk: 0.90f, Arms: 0.92f, Legs: 0.88f, Mask: "#3a352b", Face: "#a9785a", Hands: "#3a352b", Boots: "#4a3b2d", Sleeves: false);
    internal static readonly Physique Quiet = new(Trunk: 0.93f, Arms: 0.95f, Legs: 0.92f, Mask: "#1c1e1f", Face: "#1c1e1f", Hands: "#26282a", Boots: "#2b2c2d");
    internal static readonly Physique Broad = new(Trunk: 1.16f, Arms: 1.36f, Legs: 1.30f, Neck: 1.15f, Mask: "#1f2225", Hands: "#1f2225", Boots: "#26282a");
    internal static readonly Physique Huge = new(Trunk: 1.30f, Arms: 1.62f, Legs: 1.46f, Neck: 1.3f, Mask: "#1f2225", Hands: "#1f2225", Boots: "#26282a");
    internal static readonly Physique Barefaced = new(Mask: "#b58a68", Face: "#b58a68", Masked: false, Hands: "#2b2c2a", Boots: "#2b2622");

    internal static readonly Physique Veteran = new(Trunk: 1.16f, Arms: 1.36f, Legs: 1.30f, Neck: 1.15f, Mask: "#9a6f52", Face: "#9a6f52", Masked: false, Hands: "#1f2225", Boots: "#26282a");

    /// <summary>What they carry, throw and plant.</summary>
    private static readonly string[] Belongings = [RiotShield.Name, RiotShield.Guards, "Binoculars", "FragGrenade", "StunGrenade", "SmokeCanister", "GasCanister", "EnemyMine", "SignalCanister", "MortarPit", "MortarRound", "HeavyGun"];

    private const string OperatorName = "Enemy_Operator", LauncherName = "Enemy_Launcher", SentinelName = "Enemy_Sentinel", GuardName = "Enemy_Guard";

    private static readonly List<(EnemyRole Role, string Body)> Worn = [];

    [LoadHook(LoadPhase.CodeLoaded, order: -1)]
    internal static void Register()
    {
        Scenes.Loaded += _ =>
        {
            if (Scenes.FindFirst<WaveDirector>() is null) return;
            Prepare();
        };
        Worn.Clear();
        DressBosses();
        DressHeavies();
        // Riflemen are the most, so no two should look quite the same. Red bands tell them from friends, whatever the light.
        Dress(EnemyRole.Standard, Soldier, "Field grey", ("Vest", name => Gear.Vest(name, Green)), ("Helmet", name => Gear.Helmet(name, Green, headset: false)), ("Goggles", name => Gear.Goggles(name, Green)), ("Pads", name => Gear.Pads(name, Green)), ("Bands", name => Gear.Armbands(name, Green)));
        Dress(EnemyRole.Standard, Soldier, "Field grey", ("Vest", name => Gear.Vest(name, Green, magazines: 2, radio: false)), ("Helmet", name => Gear.Helmet(name, Green)), ("Goggles", name => Gear.Goggles(name, Green)),
            ("Pads", name => Gear.Pads(name, Green, holster: false)), ("Pack", name => Gear.Backpack(name, Green, large: false)), ("Bands", name => Gear.Armbands(name, Green)));
        Dress(EnemyRole.Standard, Bare, "Dust", ("Vest", name => Gear.Vest(name, Sand)), ("Helmet", name => Gear.Helmet(name, Sand)), ("Glasses", name => Gear.Glasses(name, Sand)), ("Pads", name => Gear.Pads(name, Sand)), ("Bands", name => Gear.Armbands(name, Sand)));
        Dress(EnemyRole.Rusher, Slim, "Dust", ("Rig", name => Gear.ChestRig(name, Red, Slim.Trunk)), ("Cap", name => Gear.CapAndScarf(name, Red)), ("Sledge", name => Gear.Sledge(name, Red)));
        Dress(EnemyRole.Flanker, Quiet, "Urban", ("Hood", name => Gear.HoodAndCape(name, Shade)), ("Pads", name => Gear.Pads(name, Shade)), ("Rig", name => Gear.ChestRig(name, Shade, Quiet.Trunk)));
        Dress(EnemyRole.Marksman, Soldier, "Woodland", ("Hat", name => Gear.WideHat(name, Moss)), ("Grass", name => Gear.Camouflage(name, Moss)), ("Glasses", name => Gear.Glasses(name, Moss)));
        Dress(EnemyRole.Armored, Broad, "Urban", ("Helmet", name => Gear.MaskHelmet(name, Steel)), ("Plates", name => Gear.AssaultPlates(name, Steel, Broad)));
        Dress(EnemyRole.Heavy, Huge, "Padding", ("Suit", name => Gear.BombSuit(name, Bomb, Huge)), ("Power", name => Gear.PowerPack(name, Bomb)));
        Dress(EnemyRole.Sapper, Soldier, "Desert", ("Vest", name => Gear.Vest(name, Signal, magazines: 2)), ("Helmet", name => Gear.Helmet(name, Signal)), ("Goggles", name => Gear.Goggles(name, Signal)),
            ("Pads", name => Gear.Pads(name, Signal, holster: false)), ("Charges", name => Gear.ChargePack(name, Signal)));
        Dress(EnemyRole.Censer, Soldier, "Desert", ("Rig", name => Gear.ChestRig(name, Rubber)), ("Mask", name => Gear.GasMask(name, Rubber)), ("Tanks", name => Gear.GasTanks(name, Rubber)));
        Dress(EnemyRole.Bastion, Broad, "Urban", ("Helmet", name => Gear.VisorHelmet(name, Police)), ("Vest", name => Gear.Vest(name, Police, magazines: 0, girth: Broad.Trunk)), ("Pads", name => Gear.Pads(name, Police, legs: Broad.Legs)));
        Dress(EnemyRole.Observer, Barefaced, "Desert", Gear.Aerial, ("Rig", name => Gear.ChestRig(name, Khaki)), ("Beret", name => Gear.BeretAndHeadset(name, Khaki)), ("Radio", name => Gear.Radio(name, Khaki)));
        Dress(EnemyRole.Shroud, Quiet, "Charcoal", ("Coat", name => Gear.Coat(name, Ash, 0.34f)), ("Mask", name => Gear.GasMask(name, Ash)), ("Grenades", name => Gear.Bandolier(name, Ash)));
        Dress(EnemyRole.Medic, Soldier, "Field grey", ("Vest", name => Gear.Vest(name, Aid, magazines: 1)), ("Helmet", name => Gear.Helmet(name, Aid)), ("Bands", name => Gear.Armbands(name, Aid)), ("Aid", name => Gear.AidPack(name, Aid)));
        Dress(EnemyRole.Jammer, Soldier, "Field grey", ("Vest", name => Gear.Vest(name, Wave, radio: false)), ("Helmet", name => Gear.Helmet(name, Wave)), ("Goggles", name => Gear.Goggles(name, Wave)), ("Jammer", name => Gear.Jammer(name, Wave)));
        Dress(EnemyRole.Leader, Barefaced, "Field grey", Gear.Pole, ("Vest", name => Gear.Vest(name, Command, magazines: 2)), ("Cap", name => Gear.PeakedCap(name, Command)), ("Coat", name => Gear.Coat(name, Command, 0.60f)), ("Flag", name => Gear.Pennant(name, Command)));
        Dress(EnemyRole.MortarCrew, Soldier, "Field grey", ("Rig", name => Gear.ChestRig(name, Crew)), ("Helmet", name => Gear.Helmet(name, Crew)), ("Pads", name => Gear.Pads(name, Crew, holster: false)), ("Mortar", name => Gear.MortarLoad(name, Crew)));
        Dress(EnemyRole.GunCrew, Broad, "Field grey", HeavyGunModel.Loads, ("Vest", name => Gear.Vest(name, Crew, magazines: 1, girth: Broad.Trunk)), ("Helmet", name => Gear.Helmet(name, Crew)), ("Pads", name => Gear.Pads(name, Crew, legs: Broad.Legs)), ("Belts", name => Gear.BeltBoxes(name, Crew)));
        Dress(EnemyRole.SniperAce, Quiet, "Olive", ("Coat", name => Gear.Coat(name, Hunter, 0.36f)), ("Hood", name => Gear.HoodAndCape(name, Hunter)), ("Rags", name => Gear.Camouflage(name, Hunter)), ("Eye", name => Gear.HuntersEye(name, Hunter)));
        // Three brothers: one drum, three heads.
        Dress(EnemyRole.GunTrio, Broad, "Urban", ("Vest", name => Gear.Vest(name, Gunner, girth: Broad.Trunk)), ("Mask", name => Gear.MaskHelmet(name, Gunner)), ("Bands", name => Gear.Armbands(name, Gunner, Broad.Arms)), ("Pads", name => Gear.Pads(name, Gunner, legs: Broad.Legs)), ("Drum", name => Gear.AmmoDrum(name, Gunner)));
        Dress(EnemyRole.GunTrio, Broad, "Urban", ("Vest", name => Gear.Vest(name, Gunner, girth: Broad.Trunk)), ("Beret", name => Gear.BeretAndHeadset(name, Gunner)), ("Glasses", name => Gear.Glasses(name, Gunner)), ("Bands", name => Gear.Armbands(name, Gunner, Broad.Arms)), ("Pads", name => Gear.Pads(name, Gunner, legs: Broad.Legs)), ("Drum", name => Gear.AmmoDrum(name, Gunner)));
        Dress(EnemyRole.GunTrio, Broad, "Urban", ("Vest", name => Gear.Vest(name, Gunner, girth: Broad.Trunk)), ("Mask", name => Gear.GasMask(name, Gunner)), ("Bands", name => Gear.Armbands(name, Gunner, Broad.Arms)), ("Pads", name => Gear.Pads(name, Gunner, legs: Broad.Legs)), ("Drum", name => Gear.AmmoDrum(name, Gunner)));
        Dress(EnemyRole.Warlord, Veteran, "Charcoal", ("Coat", name => Gear.Coat(name, General, 0.44f, Veteran.Trunk)), ("Cap", name => Gear.PeakedCap(name, General)), ("Regalia", name => Gear.Regalia(name, General)));
        BodyModels.DefineWhole(OperatorName, Quiet, "Urban", null, ("Vest", name => Gear.Vest(name, Night, magazines: 4)), ("Helmet", name => Gear.Helmet(name, Night)), ("Eyes", name => Gear.NightEyes(name, Night)),
            ("Pads", name => Gear.Pads(name, Night)), ("Pack", name => Gear.Backpack(name, Night, large: false)));
        BodyModels.DefineWhole(LauncherName, Huge, "Padding", Gear.LauncherMuzzle, ("Suit", name => Gear.BombSuit(name, Hazard, Huge)), ("Launcher", name => Gear.ShoulderLauncher(name, Hazard)));
        BodyModels.DefineWhole(SentinelName, Huge, "Padding", null, ("Suit", name => Gear.BombSuit(name, Sentry, Huge)), ("Drum", name => Gear.FeedDrum(name, Sentry)));
        BodyModels.DefineWhole(GuardName, Broad, "Urban", null, ("Helmet", name => Gear.VisorHelmet(name, Household)), ("Crest", name => Gear.HelmetStripe(name, Household)), ("Plates", name => Gear.AssaultPlates(name, Household, Broad)));
        Dress(EnemyRole.MercenaryCaptain, Veteran, "Urban", ("Plates", name => Gear.AssaultPlates(name, Hired, Veteran)), ("Beret", name => Gear.BeretAndHeadset(name, Hired)), ("Belts", name => Gear.Bandolier(name, Hired, 1.40f)),
            ("Pack", name => Gear.Backpack(name, Hired, large: true)));
    }

    /// <summary>Bodies, cloth and movements, made while a map loads: none holds up a fight by being the first of his kind.</summary>
    public static void Prepare()
    {
        BodyModels.Prepare();
        Uniforms.Prepare();
        foreach (var thing in Belongings) BodyModels.Ready(thing);
        _ = LocomotionConfig.I;
        HoundModels.Prepare();
    }

    /// <summary>Elite operators, whatever they do, heavies with more than a rotary gun, and a warlord's guards.</summary>
    public static ArtRegistry.VariantArt[] ByVariant() =>
        [new(EnemyVariant.Operator, Templates.Find(OperatorName)!), new(EnemyVariant.Explosive, Templates.Find(LauncherName)!), new(EnemyVariant.Sentinel, Templates.Find(SentinelName)!), new(EnemyVariant.Guard, Templates.Find(GuardName)!)];

    public static ArtRegistry.RoleArt[] ByRole() =>
        [.. Worn.GroupBy(worn => worn.Role).Select(bodies => new ArtRegistry.RoleArt(bodies.Key, [.. bodies.Select(worn => Templates.Find(worn.Body)!)]))];

    /// <summary>Whoever is dressed several times has as many looks. An enemy in a file of its own calls this in its load hook.</summary>
    internal static void Dress(EnemyRole role, Physique build, string uniform, params (string Name, Func<string, Mesh> Make)[] gear) => Dress(role, build, uniform, null, gear);

    /// <param name="more">What hangs on him and moves by itself, or is only there at times.</param>
    private static void Dress(EnemyRole role, Physique build, string uniform, Action<Skeleton>? more, params (string Name, Func<string, Mesh> Make)[] gear)
    {
        var name = $"Enemy_{role}_{Worn.Count(worn => worn.Role == role) + 1:00}";
        BodyModels.DefineWhole(name, build, uniform, more, gear);
        Worn.Add((role, name));
    }
}
