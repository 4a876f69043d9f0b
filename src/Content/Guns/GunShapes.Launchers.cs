namespace Quellor.Content;

/// <summary>What is carried on the shoulder.</summary>
internal static partial class GunShapes
{
    private static GunModel RocketLauncher() => new GunShaper("RocketLauncher", "#3a3d40", "#525a3f")
        .LaunchTube(-0.34f, 0.44f).ShoulderFittings(-0.205f, 0.255f).Grip(top: -0.012f).SideGlass(0.045f).LoadedRocket(0.44f).Finish();
}
