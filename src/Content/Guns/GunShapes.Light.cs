namespace Quellor.Content;

/// <summary>Submachine guns and shotguns.</summary>
internal static partial class GunShapes
{
    private static GunModel Wasp() => new GunShaper("Wasp", "#3a3c40", "#1f2123")
        .Receiver(-0.085f, 0.165f, top: 0.050f, width: 0.034f, well: 0.105f, deep: 0.019f).Grip(lean: 0.22f).Magazine(0.105f, -0.026f, 0.200f, depth: 0.036f, width: 0.022f, bend: 16f, metal: true)
        .RibbedForeEnd(0.165f, 0.290f, 0.046f).Barrel(0.285f, 0.345f, 0.0075f).TopRail(-0.06f, 0.10f, 0.050f).WireStock(-0.085f, -0.270f)
        .FixedTower(0.300f, 0.102f).Finish();

    private static GunModel Mantis() => new GunShaper("Mantis", "#34373b", "#565b46")
        .Receiver(-0.090f, 0.175f, top: 0.052f, width: 0.036f, well: 0.105f, deep: 0.021f).Grip(lean: 0.24f).Magazine(0.105f, -0.026f, 0.190f, depth: 0.040f, width: 0.024f, bend: 20f)
        .VentedForeEnd(0.175f, 0.325f, 0.044f).Barrel(0.320f, 0.370f, 0.0075f).Brake(0.370f, 0.038f, 0.0110f, 2).TopRail(-0.075f, 0.320f, 0.052f)
        .SlidingStock(-0.090f, -0.275f).Finish();

    private static GunModel Locust() => new GunShaper("Locust", "#383b3d", "#70654c")
        .Bullpup(-0.215f, 0.185f).TopMagazine(-0.165f, 0.120f, 0.066f).Barrel(0.18f, 0.235f, 0.0070f).Brake(0.235f, 0.040f, 0.0105f, 4).Finish();

    private static GunModel Cicada() => new GunShaper("Cicada", "#3d3228", "#57391f", wood: true)
        .Receiver(-0.085f, 0.155f, top: 0.048f, width: 0.040f, well: 0.110f, deep: 0.024f).Grip(lean: 0.26f).Drum(0.110f, -0.030f, 0.060f)
        .CoolingJacket(0.155f, 0.345f, 0.0185f).Barrel(0.340f, 0.365f, 0.0075f).TopRail(-0.05f, 0.10f, 0.048f)
        .Notch(-0.065f, 0.050f, 0.072f).FrontTower(0.325f, 0.072f, -0.065f).SolidStock(-0.085f, -0.300f, top: 0.026f, bottom: -0.010f, drop: 0.022f, height: 0.100f).Finish();

    private static GunModel Mauler() => new GunShaper("Mauler", "#383b3d", "#5e3b24", wood: true)
        .ShotgunBody(-0.040f, 0.155f).Tubes(0.155f, 0.560f, 0.480f).Pump(0.265f, 0.400f, ribs: 9).OpenSights(0.050f, 0.545f, 0.050f, 0.046f, 0.058f)
        .RifleStock(-0.032f, -0.360f, 0.026f, 0.0395f).Finish();

    private static GunModel Thresher() => new GunShaper("Thresher", "#303236", "#57302a")
        .Receiver(-0.100f, 0.200f, top: 0.058f, width: 0.046f, well: 0.112f, deep: 0.036f).Grip().Magazine(0.112f, -0.026f, 0.165f, depth: 0.070f, width: 0.034f, bend: 10f)
        .VentedForeEnd(0.200f, 0.395f, 0.054f).Barrel(0.39f, 0.500f, 0.0125f).Brake(0.500f, 0.060f, 0.0170f, 3).TopRail(-0.085f, 0.390f, 0.058f)
        .SlidingStock(-0.100f, -0.320f).Finish();

    private static GunModel Ravager() => new GunShaper("Ravager", "#323537", "#3a3d33")
        .ShotgunBody(-0.090f, 0.170f, 0.060f, tail: 0.042f).Grip(lean: 0.30f).Tubes(0.170f, 0.500f, 0.500f, 0.0135f).HeatShield(0.190f, 0.480f).RibbedForeEnd(0.175f, 0.330f, 0.060f)
        .TopRail(-0.010f, 0.160f, 0.060f).SolidStock(-0.090f, -0.320f, top: 0.040f, bottom: -0.008f).OpenSights(-0.024f, 0.470f, 0.060f, 0.056f, 0.078f).Finish();

    private static GunModel Winnower() => new GunShaper("Winnower", "#8b8578", "#4a2f1e", wood: true)
        .ShotgunBody(-0.040f, 0.175f).Magazine(0.105f, -0.020f, 0.075f, depth: 0.074f, width: 0.034f, bend: 4f, metal: true).Tubes(0.175f, 0.690f, 0.360f, 0.0110f)
        .WoodForeEnd(0.175f, 0.400f, 0.050f, 0.046f).Brake(0.690f, 0.050f, 0.0135f, 2).OpenSights(0.110f, 0.675f, 0.050f, 0.046f, 0.064f).TopRail(0.016f, 0.096f, 0.050f)
        .RifleStock(-0.032f, -0.370f, 0.026f, 0.0395f).Finish();
}
