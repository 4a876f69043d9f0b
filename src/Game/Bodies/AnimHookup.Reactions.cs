namespace Quellor;

/// <summary>Which hits make a body flinch or stagger.</summary>
public static partial class AnimHookup
{
    public enum Flinch { Front, Back, Left, Right }

    /// <summary>A bullet makes its target stagger only from nearer than this, in metres, and nobody staggers who moves faster, in metres a second.</summary>
    public const float StaggerRange = 6f, StaggerMaxSpeed = 1.6f;

    /// <param name="travelLocal">The way the shot travels, seen from the body.</param>
    public static Flinch PickFlinch(Vector3 travelLocal) => travelLocal switch
    {
        { Z: > 0.55f } => Flinch.Back,
        { Z: < -0.55f } => Flinch.Front,
        { X: > 0f } => Flinch.Left,
        _ => Flinch.Right,
    };

    public static float FlinchWeight(float severity) => 0.5f + 0.3f * Maths.Clamp01(severity / 0.85f);

    /// <param name="chip">A hit that only scratches, as splinters do.</param>
    public static bool SmallFlinch(bool bullet, bool big, bool headshot, bool legHit, bool chip) => bullet && !big && !headshot && !legHit && !chip;

    public static bool ShouldStagger(bool blast, bool bullet, bool big, float shooterDistance, bool heavy, float speed) =>
        !heavy && speed <= StaggerMaxSpeed && (blast || (bullet && big && shooterDistance < StaggerRange));
}
