/*
 * Builds the models of the guns held in one hand, and of a few odd weapons, in the same way as the
 * long guns: a GunShaper, a chain of parts, then Finish. Plain pistols and revolvers get most of
 * their shape from one call, while the larger machine pistols are put together from chassis, grip,
 * barrel and sights. Of runs each recipe once, through the Lazy in Models.
 */
namespace Quellor.Content;

/// <summary>Pistols, revolvers and machine pistols.</summary>
internal static partial class GunShapes
{
    private static GunModel Pike9() => new GunShaper("Pike9", "#3a3c40", "#1d1f21").Pistol(0.135f).GripMagazine().Finish();

    /// <summary>
    /// The magazine's 0.076 is 0.008 less than the grip's 0.084; a shorter grip needs a shorter
    /// magazine.
    /// </summary>
    private static GunModel Dirk6() => new GunShaper("Dirk6", "#8c8f92", "#26282b").Pistol(0.100f, height: 0.024f, width: 0.022f, grip: 0.084f, rail: false).GripMagazine(0.076f).Finish();

    private static GunModel Glaive10() => new GunShaper("Glaive10", "#4a4c4e", "#4a3020", wood: true).Pistol(0.165f, height: 0.030f, width: 0.027f, grip: 0.104f, cut: true, rail: false).GripMagazine(0.096f).Finish();

    /// <summary>
    /// The 6 agrees with the six rounds that GunTable.FillFire gives this gun, as the 5 does for
    /// the Halberd5.
    /// </summary>
    private static GunModel Poleaxe44() => new GunShaper("Poleaxe44", "#383a3e", "#573520", wood: true).Revolver(0.215f, 0.0225f, 6).Finish();

    private static GunModel Halberd5() => new GunShaper("Halberd5", "#9a9c9e", "#241f1c").Revolver(0.185f, 0.0265f, 5, heavy: 0.0145f).Finish();

    private static GunModel Gnat() => new GunShaper("Gnat", "#3b3d41", "#3b3f37").Pistol(0.125f, height: 0.030f, width: 0.027f).GripMagazine(beyond: 0.045f).Brake(0.128f, 0.032f, 0.0095f, 2, 0.015f).Finish();

    /// <summary>
    /// Grip and magazine both take 0.16, so that one stays in line with the other.
    /// </summary>
    private static GunModel Gadfly() => new GunShaper("Gadfly", "#35383c", "#22252a")
        .Chassis(-0.070f, 0.120f).Grip(-0.012f, 0.100f, 0.046f, 0.030f, 0.16f).GripMagazine(0.094f, 0.16f, 0.060f).Barrel(0.12f, 0.175f, 0.0070f).OpenSights(-0.055f, 0.110f, 0.050f, 0.050f, 0.071f).Finish();

    private static GunModel Skeeter() => new GunShaper("Skeeter", "#383a3e", "#7a6a4a")
        .Chassis(-0.085f, 0.135f).Grip(-0.012f, 0.100f, 0.046f, 0.030f, 0.12f).GripMagazine(0.094f, 0.12f, 0.095f).Barrel(0.135f, 0.160f, 0.0070f).Brake(0.160f, 0.055f, 0.0130f, 4)
        .FoldedStock(-0.085f, 0.045f, 0.034f).OpenSights(-0.070f, 0.125f, 0.050f, 0.050f, 0.071f).Finish();

    /// <summary>A mortar that somebody has given a grip and a drum.</summary>
    private static GunModel Bombard() => new GunShaper("Bombard", "#3b3e40", "#6e3f2a")
        .Receiver(-0.10f, 0.12f, top: 0.075f, bottom: -0.020f, width: 0.070f, well: 0.05f, deep: 0.02f).Grip(top: -0.016f).Drum(0.115f, -0.010f, 0.105f, 0.12f)
        .CoolingJacket(0.12f, 0.40f, 0.052f).Barrel(0.39f, 0.50f, 0.044f).Brake(0.50f, 0.07f, 0.060f, 0).Finish();

    /// <summary>Held like a pistol, and as long as an arm.</summary>
    private static GunModel Machete() => new GunShaper("Machete", "#7f858b", "#3a2a1d").Blade(0.62f).Finish();
}
