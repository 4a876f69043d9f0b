namespace Quellor;

/// <summary>What comes from the sky when it is called. None of it can be touched: whoever drops it adds what one can stand on.</summary>
public static class SupportArt
{
    /// <summary>A case that stands on its feet, and the canopy that it hangs from; both have their origin in the middle of the case's foot.</summary>
    public const string Crate = "SupportCrate", Parachute = "SupportParachute";

    /// <summary>Both fly forward.</summary>
    public const string DropPlane = "SupportPlane", Missile = "SupportMissile";

    /// <summary>Null while the content has no such thing.</summary>
    /// <param name="parent">It stands where this one is.</param>
    public static SceneObject? Visual(string art, Transform? parent) => Templates.Find(art)?.Spawn(parent?.Position ?? default, parent?.Rotation, parent);
}
