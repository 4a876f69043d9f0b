namespace Quellor;

/// <summary>How looking feels: its speed while aiming, and how the view closes in on a sight.</summary>
public static partial class FeelV4Look
{
    /// <summary>For fingers on glass.</summary>
    public const float DefaultAdsSens = 1.15f, DefaultScopeSens = 1.3f, DefaultFiringSens = 1f;

    /// <summary>Of the player's own factors.</summary>
    public const float MinSens = 0.5f, MaxSens = 2f;

    /// <summary>A second at which the view follows a new width.</summary>
    private const float FovRate = 18f;

    /// <summary>Looks slow down with the zoom, so that the picture under the sight moves alike.</summary>
    /// <param name="zoomRatio">Width of the aimed view over that from the hip.</param>
    /// <param name="adsBlend">0 from the hip, 1 aimed.</param>
    /// <param name="sightSens">The player's own factor for this kind of sight.</param>
    /// <param name="firingSens">The player's own factor while firing.</param>
    /// <param name="firing">The trigger is down.</param>
    public static float LookScale(float zoomRatio, float adsBlend, float sightSens, float firingSens, bool firing) =>
        (firing ? firingSens : 1f) * (1f + (zoomRatio * sightSens - 1f) * Maths.Clamp01(adsBlend));

    public static float EaseAds(float adsBlend) => Maths.SmoothStep(0f, 1f, adsBlend);

    public static float ZoomFov(float hipFov, float adsFov, float adsBlend) => hipFov + (adsFov - hipFov) * EaseAds(adsBlend);

    public static float SmoothFov(float current, float target, float delta) => current + (target - current) * Maths.Clamp01(Maths.Approach(FovRate, delta));
}
