namespace Quellor;

/// <summary>When things happen in the movements of people, in seconds, and how long these take.</summary>
public static partial class AnimHookup
{
    public const float StaggerLength = 0.8f;

    /// <summary>After so much of it he may walk on.</summary>
    public const float StaggerHolds = 0.45f;

    // Reviving: one kneels and presses, then pulls the other up by the hand.
    public const float ReviveEnterLength = 0.5f, ReviveLoopLength = 2f, HelpUpLength = 1.5f, GetUpOnFeet = 1.2f, DownedFallLength = 0.65f;

    /// <summary>When the hips of whoever falls have come down by so many metres.</summary>
    public const float DownedFallSinks = 0.27f, DownedFallSunk = -0.46f;

    // Behind a shield.
    public const float ShieldRaiseLength = 0.3333f, ShieldLowerLength = 0.4f;

    // A launcher, and the small gun that takes its place.
    public const float SwapLength = 0.5f, ToSmgLauncherOnBack = 0.28f, ToSmgInHands = 0.38f, ToLauncherGrab = 0.12f, ToLauncherInHands = 0.4f;

    public const float LauncherFireLength = 0.7f, LaunchAt = 0.067f;

    public const float RepairEnterLength = 0.7f, RepairLoopLength = 2.4f, RepairExitLength = 0.8f;

    public const float RepairTorchInHand = 0.3f, RepairTorchOn = 0.68f, RepairTorchStowed = 0.32f, RepairGunInHands = 0.62f;
}
