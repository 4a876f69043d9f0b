namespace Quellor.Content;

/// <summary>Rifles for long shots.</summary>
internal static partial class GunShapes
{
    private static GunModel Homestead() => new GunShaper("Homestead", "#3b3e41", "#6a4529", wood: true)
        .BoltAction(-0.075f, 0.160f).RifleStock(0.175f, -0.375f).WoodForeEnd(0.170f, 0.440f, 0.042f, 0.038f).Barrel(0.155f, 0.680f, 0.0085f)
        .Notch(0.190f, 0.042f, 0.058f).FrontTower(0.665f, 0.058f, 0.190f).TopRail(-0.045f, 0.110f, 0.046f, 0.018f).BoxMagazine(0.100f, -0.022f, 0.035f).Finish();

    private static GunModel Longreach() => new GunShaper("Longreach", "#303336", "#5a5f4c")
        .Receiver(-0.105f, 0.205f, top: 0.058f, width: 0.040f, well: 0.108f, deep: 0.037f).Grip().Magazine(0.108f, -0.026f, 0.105f, depth: 0.072f, width: 0.028f, bend: 5f)
        .VentedForeEnd(0.205f, 0.500f, 0.045f).Barrel(0.495f, 0.590f, 0.0090f).Brake(0.590f, 0.130f, 0.0165f, 0).TopRail(-0.09f, 0.495f, 0.058f).PrecisionStock(-0.105f, -0.335f)
        .BuiltInScope(-0.055f, 0.175f, 0.066f, 0.0175f).Finish();

    private static GunModel Keeneye() => new GunShaper("Keeneye", "#3f4a40", "#282b2f")
        .Receiver(-0.110f, 0.205f, top: 0.058f, width: 0.041f, well: 0.108f, deep: 0.039f).Grip(lean: 0.28f).Magazine(0.108f, -0.026f, 0.120f, depth: 0.076f, width: 0.029f, bend: 6f)
        .RibbedForeEnd(0.205f, 0.450f, 0.050f).Barrel(0.445f, 0.665f, 0.0092f).Brake(0.665f, 0.060f, 0.0125f, 4).TopRail(-0.095f, 0.300f, 0.058f)
        .SolidStock(-0.110f, -0.345f, top: 0.044f, bottom: -0.004f, drop: 0.002f, height: 0.130f).Finish();

    private static GunModel Farwatch() => new GunShaper("Farwatch", "#36393b", "#66604a")
        .BoltAction(-0.090f, 0.185f, 0.019f).Chassis(-0.090f, 0.470f, 0.006f, 0.050f, -0.020f).Grip(-0.012f).BoxMagazine(0.110f, -0.022f, 0.075f).Barrel(0.180f, 0.800f, 0.0120f).Brake(0.800f, 0.085f, 0.0230f, 3)
        .Bipod(0.440f).PrecisionStock(-0.090f, -0.355f).TopRail(-0.070f, 0.165f, 0.048f).BuiltInScope(-0.085f, 0.240f, 0.056f, 0.0260f).Finish();

    private static GunModel Crosswind() => new GunShaper("Crosswind", "#34363a", "#6b4a2e", wood: true)
        .Receiver(-0.085f, 0.180f, top: 0.050f, width: 0.037f, deep: 0.030f).Magazine(0.100f, -0.024f, 0.115f, depth: 0.060f, bend: 12f, metal: true).Grip(lean: 0.30f)
        .WoodForeEnd(0.180f, 0.420f, 0.040f, 0.039f).GasTube(0.170f, 0.455f, 0.054f).Barrel(0.415f, 0.575f, 0.0080f).Brake(0.575f, 0.048f, 0.0105f, 3)
        .TopRail(-0.070f, 0.150f, 0.050f).Notch(0.172f, 0.056f, 0.076f).FrontTower(0.530f, 0.076f, 0.172f).SolidStock(-0.085f, -0.325f, top: 0.028f, bottom: -0.014f, drop: 0.014f, height: 0.112f).Finish();
}
