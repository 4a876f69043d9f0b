namespace Quellor.Content;

/// <summary>The guns that maps pay, each also in gold.</summary>
internal static partial class GunShapes
{
    private const string Gold = "#c79a34", GoldFurniture = "#1d1b18";

    /// <summary>Asked for while the recipes are being collected, when no field of this class is sure to be there.</summary>
    private static Dictionary<string, (Func<string, string, string, GunModel> Shape, string Metal, string Furniture)> Rewards => new()
    {
        ["MG_Akimbo_Zirodidez"] = (Jackal, "#7f8486", "#1f4a50"), ["MG_Magnum_Redline"] = (Redline, "#34363a", "#8c2a1e"), ["MG_Crossbow_Dustline"] = (Viper, "#5a4b38", "#8d7449"),
        ["MG_GrenadeLauncher_Rimeyard"] = (Rimebreak, "#4a535b", "#b9c4cc"), ["MG_DrumShotgun_Chaffmoor"] = (Harvester, "#4e3a2c", "#8a2f22"), ["MG_Thermal_Nightweir"] = (Owl, "#2d3a40", "#35524e"),
        ["MG_LockOn_Stillcrane"] = (Skyhook, "#4c4f50", "#c9962c"), ["MG_Minigun_Panefall"] = (Glasscutter, "#56625e", "#2b5c4a"), ["MG_Flamethrower_Emberloft"] = (Ember, "#3a2f2b", "#b4572a"),
        ["MG_RailLance_Kilnscar"] = (Fury, "#6a6358", "#d8c7a2"),
    };

    /// <summary>On no map yet.</summary>
    private static Dictionary<string, Func<GunModel>> Prototypes => new() { ["MG_Emberline"] = Emberline, ["MG_Lance"] = Lance };

    /// <summary>Adds them to the recipes.</summary>
    private static Dictionary<string, Func<GunModel>> WithRewards(Dictionary<string, Func<GunModel>> recipes)
    {
        foreach (var (name, (shape, metal, furniture)) in Rewards)
        {
            recipes[name] = () => shape(name, metal, furniture);
            var gold = RewardGunRules.GoldAsset(name);
            recipes[gold] = () => shape(gold, Gold, GoldFurniture);
        }

        foreach (var (name, shape) in Prototypes) recipes[name] = shape;
        return recipes;
    }

    /// <summary>One of a pair: long, ported, with a magazine to match.</summary>
    private static GunModel Jackal(string name, string metal, string furniture) => new GunShaper(name, metal, furniture).Pistol(0.150f, height: 0.030f, width: 0.027f, cut: true).GripMagazine(0.094f, beyond: 0.030f).Brake(0.152f, 0.036f, 0.0112f, 3, 0.015f).Finish();

    private static GunModel Redline(string name, string metal, string furniture) => new GunShaper(name, metal, furniture).Revolver(0.245f, 0.0290f, 6, heavy: 0.0165f).Finish();

    private static GunModel Viper(string name, string metal, string furniture) => new GunShaper(name, metal, furniture)
        .Chassis(-0.090f, 0.300f).Grip(-0.012f).RibbedForeEnd(0.170f, 0.330f, 0.044f).Limbs(0.345f, 0.020f, 0.250f).Bolt(0.020f, 0.400f).OpenSights(-0.060f, 0.320f, 0.056f, 0.052f, 0.078f)
        .SlidingStock(-0.090f, -0.300f).Point("Socket_Muzzle", 0f, GunShaper.Bore, 0.40f).Finish();

    private static GunModel Rimebreak(string name, string metal, string furniture) => new GunShaper(name, metal, furniture)
        .ShellDrum(0.060f, 0.190f, 0.058f, 6).Barrel(0.190f, 0.420f, 0.0245f).RibbedForeEnd(0.225f, 0.355f, 0.066f).Grip(-0.020f, lean: 0.24f).TopRail(0.050f, 0.200f, 0.094f).OpenSights(0.060f, 0.400f, 0.100f, 0.058f, 0.118f)
        .Chassis(-0.100f, 0.046f).SolidStock(-0.100f, -0.320f, top: 0.040f, bottom: -0.008f).Finish();

    private static GunModel Harvester(string name, string metal, string furniture) => new GunShaper(name, metal, furniture)
        .Receiver(-0.100f, 0.200f, top: 0.060f, width: 0.048f, well: 0.112f, deep: 0.036f).Grip().Drum(0.112f, -0.030f, 0.082f, 0.070f).VentedForeEnd(0.200f, 0.360f, 0.058f).HeatShield(0.355f, 0.520f).Barrel(0.350f, 0.545f, 0.0130f).Brake(0.545f, 0.055f, 0.0185f, 4)
        .TopRail(-0.085f, 0.350f, 0.060f).OpenSights(-0.060f, 0.510f, 0.068f, 0.052f, 0.088f).SolidStock(-0.100f, -0.330f, top: 0.040f, bottom: -0.010f).Finish();

    /// <summary>A rifle behind an eye as large as a fist.</summary>
    private static GunModel Owl(string name, string metal, string furniture) => new GunShaper(name, metal, furniture)
        .Receiver(-0.110f, 0.210f, top: 0.058f, width: 0.042f, well: 0.108f, deep: 0.039f).Grip(lean: 0.28f).Magazine(0.108f, -0.026f, 0.125f, depth: 0.076f, width: 0.030f, bend: 6f)
        .VentedForeEnd(0.210f, 0.470f, 0.050f).Barrel(0.465f, 0.620f, 0.0098f).Brake(0.620f, 0.120f, 0.0175f, 0).TopRail(-0.095f, 0.465f, 0.058f).PrecisionStock(-0.110f, -0.345f).BuiltInScope(-0.070f, 0.200f, 0.066f, 0.0330f).Finish();

    private static GunModel Skyhook(string name, string metal, string furniture) => new GunShaper(name, metal, furniture)
        .ShoulderTube(-0.420f, 0.480f, 0.048f).Grip(-0.034f, lean: 0.2f).Chassis(-0.060f, 0.200f).RibbedForeEnd(0.210f, 0.330f, 0.050f).BuiltInScope(-0.060f, 0.110f, 0.098f, 0.0280f).Finish();

    private static GunModel Glasscutter(string name, string metal, string furniture) => new GunShaper(name, metal, furniture)
        .Receiver(-0.140f, 0.160f, top: 0.078f, bottom: -0.028f, width: 0.088f, well: 0.08f, deep: 0.05f).Grip(top: -0.024f).BeltBox(0.070f, -0.042f, 0.17f, 0.150f, 0.128f)
        .RotaryBarrels(0.260f, 0.700f, 6, 0.031f, 0.0100f).SideGrip(0.200f, 0.076f).Finish();

    /// <summary>A pierced tube with its tank below.</summary>
    private static GunModel Emberline() => new GunShaper("MG_Emberline", "#4b4238", "#a8431f")
        .Receiver(-0.120f, 0.180f, top: 0.062f, bottom: -0.024f, width: 0.060f, well: 0.10f, deep: 0.05f).Grip(top: -0.022f).BeltBox(0.090f, -0.040f, 0.140f, 0.120f, 0.090f).CoolingJacket(0.180f, 0.470f, 0.034f)
        .Barrel(0.460f, 0.600f, 0.018f).Brake(0.600f, 0.070f, 0.034f, 0).SolidStock(-0.120f, -0.330f, top: 0.036f, bottom: -0.012f).Point("Socket_GripL", 0f, -0.030f, 0.300f).Finish();

    /// <summary>Rings around an open rail.</summary>
    private static GunModel Lance() => new GunShaper("MG_Lance", "#5f6a74", "#23405c")
        .Receiver(-0.110f, 0.190f, top: 0.058f, width: 0.046f, well: 0.10f, deep: 0.03f).Grip(lean: 0.26f).Magazine(0.100f, -0.026f, 0.090f, depth: 0.060f, width: 0.034f).Barrel(0.190f, 0.640f, 0.0100f)
        .Coils(0.240f, 0.620f, 7, 0.030f).RibbedForeEnd(0.190f, 0.330f, 0.050f).TopRail(-0.090f, 0.190f, 0.058f).OpenSights(-0.070f, 0.170f, 0.064f, 0.052f, 0.084f).SolidStock(-0.110f, -0.330f, top: 0.040f, bottom: -0.010f).Finish();

    private static GunModel Ember(string name, string metal, string furniture) => new GunShaper(name, metal, furniture)
        .Receiver(-0.090f, 0.170f, top: 0.052f, width: 0.040f, well: 0.108f, deep: 0.024f).Grip(lean: 0.26f).Drum(0.108f, -0.030f, 0.068f).CoolingJacket(0.170f, 0.360f, 0.0215f).Barrel(0.355f, 0.390f, 0.0080f).Brake(0.390f, 0.046f, 0.0135f, 4)
        .TopRail(-0.060f, 0.160f, 0.052f).OpenSights(-0.070f, 0.345f, 0.060f, 0.053f, 0.076f).SolidStock(-0.090f, -0.300f, top: 0.028f, bottom: -0.010f, drop: 0.018f, height: 0.100f).Finish();

    private static GunModel Fury(string name, string metal, string furniture) => new GunShaper(name, metal, furniture)
        .Chassis(-0.080f, 0.130f).Grip(-0.012f, 0.100f, 0.046f, 0.030f, 0.12f).GripMagazine(0.094f, 0.12f, 0.120f).CoolingJacket(0.130f, 0.235f, 0.0180f).Barrel(0.230f, 0.250f, 0.0070f).Brake(0.250f, 0.040f, 0.0130f, 4).Finish();
}
