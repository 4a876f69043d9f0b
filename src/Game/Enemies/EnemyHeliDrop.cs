namespace Quellor;

/// <summary>The helicopter that lets enemy soldiers down on ropes. Until it flies, they come through the gates.</summary>
[Pending("Enemy helicopters")]
public static class EnemyHeliDrop
{
    /// <summary>There is one that can come.</summary>
    public static bool Flies { get; internal set; }

    /// <param name="id">The same on every peer.</param>
    /// <param name="heading">Level; where it comes from lies behind it.</param>
    public static void Create(int id, Vector3 land, Vector3 heading) { }

    public static void Leave(int id) { }

    /// <summary>Where a soldier touches the ground.</summary>
    /// <param name="slot">His number; the ropes take turns.</param>
    public static Vector3 RopeBottom(Vector3 land, Vector3 heading, int slot) => land;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Flies = false;
}
