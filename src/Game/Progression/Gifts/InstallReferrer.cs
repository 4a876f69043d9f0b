namespace Quellor;

/// <summary>What a phone's store knows of the link through which the game was installed. Elsewhere there is no store.</summary>
public static class InstallReferrer
{
    public const float Patience = 20f;

    /// <summary>Null without a store. <see cref="OnlineError.NoService"/>: this one never tells.</summary>
    public static Func<Task<Answer<string>>>? Store { get; set; }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Store = null;
}
