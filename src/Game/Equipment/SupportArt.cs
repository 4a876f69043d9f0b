namespace Quellor;

/// <summary>What comes from the sky when it is called. None of it can be touched: whoever drops it adds what one can stand on.</summary>
public static class SupportArt
{
    /// <summary>A case that stands on its feet, and the canopy that it hangs from; both have their origin in the middle of the case's foot.</summary>
    public const string Crate = "SupportCrate", Parachute = "SupportParachute";

    /// <summary>Both fly forward.</summary>
    public const string DropPlane = "SupportPlane", Missile = "SupportMissile";

    /// <summary>Shaped while a map loads, so that nothing stalls when it is first seen.</summary>
    private static readonly string[] All =
        [Crate, Parachute, DropPlane, Missile, SentryView.ModelOf(grenade: false), SentryView.ModelOf(grenade: true), SentryView.ArmorOf(grenade: false), SentryView.ArmorOf(grenade: true)];

    /// <summary>Null while the content has no such thing.</summary>
    /// <param name="parent">It stands where this one is.</param>
    public static SceneObject? Visual(string art, Transform? parent) => Templates.Find(art)?.Spawn(parent?.Position ?? default, parent?.Rotation, parent);

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Prepare());

    private static void Prepare()
    {
        foreach (var art in All) _ = Templates.Find(art)?.Prototype;
    }
}
