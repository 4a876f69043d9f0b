namespace Quellor;

/// <summary>Resolves every shot of the match.</summary>
[Pending("Shot resolver")]
public static partial class Ballistics
{
    /// <summary>On the host, after each shot: who fired, for which side, and whether it hit.</summary>
    public static event Action<SceneObject?, Team, bool>? ServerShotResolved;

    internal static void RaiseShot(SceneObject? owner, Team team, bool hit) => ServerShotResolved?.Invoke(owner, team, hit);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => ServerShotResolved = null;
}
