namespace Quellor;

/// <summary>
/// The one way to everything that needs other people. Each run begins without a service, where every answer is a refusal at once, until
/// somebody brings others with <see cref="Use"/>: real ones, or simulated ones for tests.
/// Answers are awaited with <see cref="Wait.For"/>; signals are raised on the game's thread.
/// </summary>
public static class Online
{
    private static OnlineServices _all = AbsentServices.Make();

    public static IAccounts Accounts => _all.Accounts;

    public static IRooms Rooms => _all.Rooms;

    public static IRelay Relay => _all.Relay;

    public static IFriends Friends => _all.Friends;

    public static ICloudSaves Saves => _all.Saves;

    public static IGamesService Games => _all.Games;

    public static IScripts Scripts => _all.Scripts;

    public static IWeb Web => _all.Web;

    /// <summary>What <see cref="Use"/> was given last.</summary>
    public static OnlineServices All => _all;

    /// <summary>
    /// Replaces all of them, before the first scene: listeners stay with the old ones. <c>AbsentServices.Make() with { Rooms = … }</c> replaces some.
    /// </summary>
    public static void Use(OnlineServices all) => _all = all;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _all = AbsentServices.Make();
}

/// <summary>One implementation of each service, made to work together.</summary>
public sealed record OnlineServices(
    IAccounts Accounts, IRooms Rooms, IRelay Relay, IFriends Friends, ICloudSaves Saves, IGamesService Games, IScripts Scripts, IWeb Web);
