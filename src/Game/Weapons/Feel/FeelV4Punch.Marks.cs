namespace Quellor;

/// <summary>Flash, smoke and hit marker of a player's shots.</summary>
public static partial class FeelV4Punch
{
    /// <summary>Chance factors on size and brightness of a flash.</summary>
    public const float FlashJitterMin = 0.9f, FlashJitterMax = 1.15f, BrightJitterMin = 0.9f, BrightJitterMax = 1.12f;

    /// <summary>The light of a flash on the gun itself: frames, metres, share at full aim, share in its second frame.</summary>
    public const int VmLightFrames = 2;

    public const float VmLightRange = 0.9f, VmLightAdsKeep = 0.6f, VmLightSecondFrame = 0.45f;

    /// <summary>Seconds without a shot before the barrel smokes, and after which a new burst begins.</summary>
    public const float PuffDelay = 0.08f, BurstGap = 0.3f;

    private const int TierMedium = 2;

    public static bool VmLightAllowed(bool mobile, int activeTier, bool lite, bool muzzleLights, bool suppressed) =>
        muzzleLights && !suppressed && (!mobile || (activeTier == TierMedium && !lite));

    /// <summary>Puffs of smoke from the barrel after a burst of this many shots.</summary>
    public static int PuffCount(Kind kind, int shots, float particleScale, bool barrelSmoke)
    {
        if (!barrelSmoke || shots < 1 || (!Heavy(kind) && shots < 3)) return 0;
        return (int)Math.Clamp(MathF.Round(Math.Max(0f, particleScale) * 3f, MidpointRounding.AwayFromZero), 1f, 4f);
    }

    /// <summary>How large the hit marker pops up.</summary>
    public static float HitPop(bool kill, bool headshot, bool glancing)
    {
        if (kill) return headshot ? 1.75f : 1.6f;
        if (glancing) return 0.95f;
        return headshot ? 1.42f : 1.3f;
    }

    public static float HitSettle(bool kill) => kill ? 18f : 30f;
}
