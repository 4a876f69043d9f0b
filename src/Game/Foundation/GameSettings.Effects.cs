namespace Quellor;

/// <summary>Which effects of a fight are shown.</summary>
public static partial class GameSettings
{
    /// <summary>The corpse limits on offer.</summary>
    public static readonly int[] BodyChoices = [8, 16, 24];

    /// <summary>How many of the dead stay, at most.</summary>
    public static int Bodies => Options.Bodies;

    public static void SetBodies(int count) => Options.Bodies.Set(count);

    /// <summary>The player wants no flashes. A weak machine that goes without their cost is another matter.</summary>
    public static bool AvoidsFlashes => Options.BlastScreen.Chosen is false;

    /// <summary>Takes a preset; single switches set before are forgotten.</summary>
    public static void SetFxLow(bool low)
    {
        ForgetEffects();
        Options.FxLow.Set(low);
        if (!Device.IsMobile) SetBodies(low ? 8 : 16);
    }

    /// <summary>The level decides on all of them again. How much the view shakes is no matter of looks, and stays; so does that somebody wants no flashes, or no ringing.</summary>
    internal static void ForgetEffects()
    {
        foreach (var effect in (ReadOnlySpan<Option<bool>>)[Options.MuzzleLights, Options.WorldShells, Options.BarrelSmoke, Options.DroppedMags]) effect.Forget();
        foreach (var strain in (ReadOnlySpan<Option<bool>>)[Options.BlastScreen, Options.EarRinging])
            if (strain.Chosen is true) strain.Forget();
        Options.FxLow.Forget();
        Options.Bodies.Forget();
    }

    /// <summary>As it stands written down.</summary>
    internal static PlayerQuality ChosenQuality => new()
    {
        Tier = GraphicsTier,
        RenderPct = RenderPct,
        MapDetail = MapDetail,
        FrameCap = Options.FrameCap.Chosen,
        Shadows = Options.Shadows.Chosen,
        Post = Options.Post.Chosen,
        AntiAliasing = Options.AntiAliasing.Chosen,
        FogWeather = Options.FogWeather,
        LowEffects = Options.FxLow.Chosen,
        MuzzleLights = Options.MuzzleLights.Chosen,
        WorldShells = Options.WorldShells.Chosen,
        BarrelSmoke = Options.BarrelSmoke.Chosen,
        DroppedMags = Options.DroppedMags.Chosen,
        BlastScreenFx = Options.BlastScreen.Chosen,
        EarRinging = Options.EarRinging.Chosen,
        BlastShake = Options.BlastShake.Chosen,
    };
}
