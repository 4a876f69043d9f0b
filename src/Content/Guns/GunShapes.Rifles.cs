/*
 * Turns lists of measurements into gun models. Each recipe starts a GunShaper of its own with a
 * name and two colours, adds parts one after another and ends with Finish, which hands back the
 * GunModel. Recipes lists these methods by key and Models wraps each in a Lazy, so a recipe runs
 * when Of first asks for its gun. Prepare runs many of them at once on several threads, so a
 * recipe must not touch shared state that can change. Places are measured along the barrel:
 * negative towards the stock, positive towards the muzzle.
 */
namespace Quellor.Content;

/// <summary>Assault rifles and machine guns.</summary>
internal static partial class GunShapes
{
    /// <summary>
    /// Neighbouring parts meet because they repeat a number: the receiver ends and the fore-end
    /// begins at 0.185, and the stock begins at the receiver's rear, -0.095. The barrel starts at
    /// 0.405, just inside the fore-end that ends at 0.410, so no gap shows. Move one end and its
    /// neighbour has to follow.
    /// </summary>
    private static GunModel Kestrel() => new GunShaper("Kestrel", "#3a3d40", "#6f6147")
        .Receiver(-0.095f, 0.185f).Grip().Magazine(0.100f, -0.026f, 0.165f)
        .VentedForeEnd(0.185f, 0.410f).Barrel(0.405f, 0.51f).Brake(0.51f).TopRail(-0.08f, 0.405f)
        .SlidingStock(-0.095f, -0.310f).Finish();

    /// <summary>
    /// The carry handle is given the receiver's top, 0.054, as its height, so the two change
    /// together. The front tower at 0.440 stands on open barrel, between the fore-end's end at 0.41
    /// and the brake at 0.565.
    /// </summary>
    private static GunModel Harrier() => new GunShaper("Harrier", "#33363a", "#3f4538")
        .Receiver(-0.10f, 0.185f, top: 0.054f).Grip(lean: 0.26f).Magazine(0.100f, -0.026f, 0.155f, bend: 9f)
        .RibbedForeEnd(0.185f, 0.41f).Barrel(0.40f, 0.565f, 0.0078f).Brake(0.565f, 0.055f, 0.0105f, 5)
        .CarryHandle(-0.075f, 0.125f, 0.054f).FrontTower(0.440f, 0.114f, -0.059f)
        .SolidStock(-0.10f, -0.325f).Finish();

    /// <summary>
    /// Notch and front tower describe one line of sight: both carry the height 0.080, and the
    /// tower's last number repeats the notch's place, 0.140. The gas tube starts at 0.160, inside
    /// the receiver, and runs on past the wood, which ends at 0.345.
    /// </summary>
    private static GunModel Osprey() => new GunShaper("Osprey", "#34363a", "#5c3c26", wood: true)
        .Receiver(-0.11f, 0.170f, top: 0.050f, width: 0.040f, deep: 0.029f).Grip(lean: 0.30f, length: 0.096f).Magazine(0.100f, -0.024f, 0.185f, depth: 0.058f, bend: 42f, metal: true)
        .WoodForeEnd(0.170f, 0.345f).GasTube(0.160f, 0.415f, 0.056f).Barrel(0.34f, 0.53f, 0.0088f).Brake(0.53f, 0.042f, 0.0115f, 1)
        .Notch(0.140f, 0.056f, 0.080f).FrontTower(0.490f, 0.080f, 0.140f).TopRail(-0.085f, 0.060f, 0.050f, lean: 1.5f)
        .SolidStock(-0.11f, -0.34f, top: 0.030f, bottom: -0.014f, drop: 0.020f, height: 0.112f).Finish();

    /// <summary>
    /// The receiver's well and the magazine share 0.112; change one alone and the magazine no
    /// longer sits at its well. The rail lies at the receiver's top, 0.060, and runs unbroken over
    /// the fore-end to 0.475.
    /// </summary>
    private static GunModel Goshawk() => new GunShaper("Goshawk", "#6a604c", "#33363a")
        .Receiver(-0.115f, 0.210f, top: 0.060f, width: 0.043f, well: 0.112f, deep: 0.041f).Grip().Magazine(0.112f, -0.026f, 0.130f, depth: 0.080f, width: 0.030f, bend: 7f)
        .VentedForeEnd(0.210f, 0.480f, 0.050f, bare: true).Barrel(0.475f, 0.61f, 0.0100f).Brake(0.61f, 0.060f, 0.0150f, 4).TopRail(-0.10f, 0.475f, 0.060f)
        .PrecisionStock(-0.115f, -0.340f).Finish();

    /// <summary>
    /// Well and magazine agree on 0.096. The fore-end reaches 0.415 and the brake begins at 0.465,
    /// so only 0.050 of barrel stays visible.
    /// </summary>
    private static GunModel Shrike() => new GunShaper("Shrike", "#46535f", "#1f2124")
        .Receiver(-0.085f, 0.175f, top: 0.054f, width: 0.036f, well: 0.096f).Grip(lean: 0.22f).Magazine(0.096f, -0.026f, 0.180f, bend: 26f)
        .VentedForeEnd(0.175f, 0.415f, 0.041f, bare: true).Barrel(0.41f, 0.465f, 0.0078f).Brake(0.465f, 0.070f, 0.0160f, 6).TopRail(-0.07f, 0.41f, 0.054f)
        .WireStock(-0.085f, -0.290f).Finish();

    /// <summary>
    /// The feed cover lies on the receiver's top, 0.062, which is why notch and rail start higher,
    /// at 0.082. The sights again share their numbers: 0.104 for the height and -0.025 for the
    /// notch's place.
    /// </summary>
    private static GunModel Bison() => new GunShaper("Bison", "#3a3d3e", "#40443a")
        .Receiver(-0.13f, 0.24f, top: 0.062f, bottom: -0.024f, width: 0.050f, well: 0.125f, deep: 0.050f).FeedCover(-0.05f, 0.195f, 0.062f).Grip(top: -0.020f)
        .BeltBox(0.125f, -0.040f, 0.13f, 0.135f).RibbedForeEnd(0.24f, 0.400f, 0.058f).Barrel(0.395f, 0.63f, 0.0115f).Brake(0.63f, 0.05f, 0.0145f, 2)
        .Bipod(0.45f).TopHandle(0.255f).Notch(-0.025f, 0.082f, 0.104f).FrontTower(0.595f, 0.104f, -0.025f).TopRail(0.0f, 0.16f, 0.082f)
        .SolidStock(-0.13f, -0.355f, top: 0.044f, bottom: -0.010f).Finish();

    /// <summary>
    /// The bipod at 0.475 sits just past the fore-end, which ends at 0.46, and so on the barrel.
    /// Notch and rail are 0.020 above the receiver's top here too: 0.064 and 0.084.
    /// </summary>
    private static GunModel Warthog() => new GunShaper("Warthog", "#4c4838", "#23262a")
        .Receiver(-0.12f, 0.26f, top: 0.064f, bottom: -0.024f, width: 0.054f, well: 0.130f, deep: 0.060f).FeedCover(-0.04f, 0.21f, 0.064f).Grip(top: -0.020f)
        .BeltBox(0.130f, -0.040f, 0.17f, 0.155f, 0.100f).VentedForeEnd(0.26f, 0.46f, 0.060f, bare: true).Barrel(0.455f, 0.60f, 0.0125f).Brake(0.60f, 0.075f, 0.0180f, 5)
        .Bipod(0.475f).TopHandle(0.27f).Notch(-0.015f, 0.084f, 0.106f).FrontTower(0.570f, 0.106f, -0.015f).TopRail(0.01f, 0.17f, 0.084f)
        .SlidingStock(-0.12f, -0.335f).Finish();

    /// <summary>
    /// A cooling jacket from 0.27 to 0.61 takes the place of a fore-end, and the bipod at 0.58
    /// falls within it. The barrel starts at 0.60, inside the jacket's end.
    /// </summary>
    private static GunModel Mammoth() => new GunShaper("Mammoth", "#35383a", "#54371f", wood: true)
        .Receiver(-0.16f, 0.27f, top: 0.070f, bottom: -0.026f, width: 0.060f, well: 0.140f, deep: 0.065f).FeedCover(-0.07f, 0.22f, 0.070f).Grip(top: -0.022f, length: 0.108f)
        .BeltBox(0.140f, -0.042f, 0.19f, 0.165f, 0.112f).CoolingJacket(0.27f, 0.61f, 0.030f).Barrel(0.60f, 0.73f, 0.0130f).Brake(0.73f, 0.075f, 0.0200f, 3)
        .Bipod(0.58f).TopHandle(0.29f).Notch(-0.045f, 0.090f, 0.112f).FrontTower(0.700f, 0.112f, -0.045f).TopRail(-0.02f, 0.18f, 0.090f)
        .SolidStock(-0.16f, -0.40f, top: 0.046f, bottom: -0.014f, height: 0.135f, width: 0.044f).Finish();

    /// <summary>Too heavy for a player: it hangs from a strap, and its belt comes out of a pack.</summary>
    private static GunModel Rotary() => new GunShaper("Rotary", "#3a3d40", "#2a2c2e")
        .Receiver(-0.16f, 0.20f, top: 0.090f, bottom: -0.030f, width: 0.105f, well: 0.10f, deep: 0.06f).Grip(top: -0.026f)
        .BeltBox(0.09f, -0.045f, 0.20f, 0.19f, 0.150f).RotaryBarrels(0.30f, 0.92f, 6, 0.040f, 0.0135f).TopHandle(0.20f, 0.190f)
        .Point("Socket_GripL", -0.030f, 0.186f, 0.155f).Point("SightRear", 0f, 0.120f, -0.10f).Point("SightFront", 0f, 0.120f, 0.18f).Finish();

    /// <summary>What helicopters fire, carried by one man: eight barrels as long as his leg.</summary>
    private static GunModel Thunderer() => new GunShaper("Thunderer", "#2f3234", "#7a3a1c")
        .Receiver(-0.22f, 0.26f, top: 0.120f, bottom: -0.040f, width: 0.150f, well: 0.12f, deep: 0.07f).Grip(top: -0.030f)
        .BeltBox(0.11f, -0.055f, 0.24f, 0.22f, 0.190f).RotaryBarrels(0.40f, 1.28f, 8, 0.068f, 0.0190f).TopHandle(0.24f, 0.250f)
        .Point("Socket_GripL", -0.030f, 0.246f, 0.195f).Point("SightRear", 0f, 0.150f, -0.10f).Point("SightFront", 0f, 0.150f, 0.20f).Finish();

    /// <summary>A brass tube that coughs shells, with a drum of them under it.</summary>
    private static GunModel Fumigator() => new GunShaper("Fumigator", "#8a7a3c", "#4a2f1c", wood: true)
        .Receiver(-0.11f, 0.17f, top: 0.066f, bottom: -0.022f, width: 0.060f, well: 0.08f, deep: 0.03f).Grip(lean: 0.30f).Drum(0.130f, -0.018f, 0.085f, 0.10f)
        .WoodForeEnd(0.17f, 0.34f).Barrel(0.33f, 0.56f, 0.034f).Brake(0.56f, 0.09f, 0.050f, 0).SolidStock(-0.11f, -0.33f, top: 0.034f, bottom: -0.014f).Finish();

    /// <summary>A pierced tube with a wide mouth. Its fuel comes from the tanks on his back.</summary>
    private static GunModel Flamer() => new GunShaper("Flamer", "#3d3f42", "#9c2a1c")
        .Receiver(-0.16f, 0.24f, top: 0.074f, bottom: -0.030f, width: 0.080f, well: 0.11f, deep: 0.05f).Grip(top: -0.026f)
        .BeltBox(0.11f, -0.045f, 0.15f, 0.11f, 0.110f).CoolingJacket(0.24f, 0.66f, 0.044f).Barrel(0.65f, 0.86f, 0.024f).Brake(0.86f, 0.10f, 0.046f, 0).TopHandle(0.22f, 0.170f)
        .Point("Socket_GripL", -0.030f, 0.166f, 0.175f).Point("SightRear", 0f, 0.110f, -0.10f).Point("SightFront", 0f, 0.110f, 0.18f).Finish();
}
