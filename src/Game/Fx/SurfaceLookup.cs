namespace Quellor;

/// <summary>Guesses what things are made of by what they are called.</summary>
[Pending("Surface lookup")]
public static partial class SurfaceLookup
{
    public static SurfaceType Classify(Collider? collider) => SurfaceType.Concrete;

    /// <summary>What was hit on a body: flesh, or an armour plate.</summary>
    public static SurfaceType FromFlesh(Collider? collider, float multiplier) => SurfaceType.Flesh;

    /// <summary>The surface under a point that travelled over the net.</summary>
    public static SurfaceType At(Vector3 point, Vector3 normal, byte kind) => kind == (byte)PelletKind.Fighter ? SurfaceType.Flesh : SurfaceType.Concrete;
}
