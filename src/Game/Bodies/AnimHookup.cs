namespace Quellor;

/// <summary>When things happen in the movements of people, in seconds, and how long these take.</summary>
public static partial class AnimHookup
{
    public const float StaggerLength = 0.8f;

    [Pending("Companions")]
    public const float FlinchLength = 0.3667f, ShieldBlockLength = 0.4f;

    // Reviving: one kneels and presses, then pulls the other up by the hand.
    public const float ReviveEnterLength = 0.5f, ReviveLoopLength = 2f, HelpUpLength = 1.5f, GetUpOnFeet = 1.2f;

    [Pending("Companions")]
    public const float HandClasp = 0.3f, HandRelease = 1.15f, GetUpLength = 1.5f;

    // A pistol behind a shield.
    [Pending("Companions")]
    public const float ShieldRaiseLength = 0.3333f, ShieldLowerLength = 0.4f, ShieldHitLength = 0.3f, PistolFireLength = 1f, PistolFire1 = 0.35f, PistolFire2 = 0.75f;

    [Pending("Companions")]
    public const float ReadyLength = 1.5f, ReadyMagTap = 0.55f, ReadyCharge = 0.9f, ReadySettle = 1.3f;

    // A launcher, and the small gun that takes its place.
    public const float SwapLength = 0.5f, ToSmgLauncherOnBack = 0.28f, ToSmgInHands = 0.38f, ToLauncherGrab = 0.12f, ToLauncherInHands = 0.4f;

    [Pending("Companions")]
    public const float LauncherFireLength = 0.7f, LaunchAt = 0.067f;

    public const float RepairEnterLength = 0.7f, RepairLoopLength = 2.4f, RepairExitLength = 0.8f;

    [Pending("Companions")]
    public const float RepairTorchInHand = 0.3f, RepairTorchOn = 0.68f, RepairTorchStowed = 0.32f, RepairGunInHands = 0.62f;
}
