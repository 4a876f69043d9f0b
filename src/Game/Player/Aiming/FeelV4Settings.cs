namespace Quellor;

/// <summary>
/// The player's own look speeds while aiming and firing. Unless somebody chooses otherwise, a mouse or a stick turns the picture under the sight
/// as fast as the one from the hip; fingers on glass get more.
/// </summary>
public static class FeelV4Settings
{
    public static float AdsSens => Options.AdsLook;

    public static float ScopeSens => Options.ScopeLook;

    public static float FiringSens => Options.FiringLook;
}
