namespace Quellor;

/// <summary>How guns lie in hands, on backs and before chests. Metres; turns as quaternions of the part they hang on.</summary>
public static partial class AnimHookup
{
    /// <summary>Where a carried thing hangs.</summary>
    public enum PropAt { Pivot, HandBone, Back, Sling }

    // The chest as a box, against which a held launcher is tested; it recedes towards the collar.
    public const float ChestFront = 0.28f, ChestFrontCollar = 0.19f, ChestHalfWidth = 0.23f, ChestBottom = -0.4f, ChestCollarFrom = 0.12f, ChestTop = 0.24f;

    /// <summary>How far and how fast a launcher gives way to the chest, and the share of its length to which the left arm stretches for it.</summary>
    [Pending("Companions")]
    public const float LauncherPushMax = 0.22f, LauncherPushSpeed = 0.9f, LauncherLeftReach = 0.97f;

    /// <summary>How far a pistol keeps from the shield before it, and how far it gives way at most.</summary>
    [Pending("Companions")]
    public const float RookShieldClear = 0.35f, RookShieldPushMax = 0.12f;

    /// <summary>As the bone of the right hand sees them.</summary>
    public static readonly Vector3 RifleInHandPos = new(0.0355f, 0.0383f, -0.0475f);

    [Pending("Companions")]
    public static readonly Vector3 PistolInHandPos = new(0.0536f, 0.0453f, -0.0403f), LauncherInHandPos = new(0.0418f, 0.0343f, -0.0497f);

    public static readonly Quaternion RifleInHandRot = new(-0.5577f, 0.5719f, -0.4239f, 0.427f);

    [Pending("Companions")]
    public static readonly Quaternion PistolInHandRot = new(-0.5318f, 0.5394f, -0.4647f, 0.4585f), LauncherInHandRot = new(-0.5631f, 0.5778f, -0.4157f, 0.4198f);

    /// <summary>From a pistol's grip to the wrist, as the pistol sees it.</summary>
    [Pending("Companions")]
    public static readonly Vector3 PistolWristLocal = new(0.046f, -0.032f, -0.0583f);

    /// <summary>A small gun on its sling.</summary>
    [Pending("Companions")]
    public static readonly Vector3 SmgSlungPos = new(0.4352f, -0.0777f, -0.1561f);

    [Pending("Companions")]
    public static readonly Quaternion SmgSlungRot = new(-0.6942f, -0.0097f, -0.7174f, 0.0581f);

    /// <summary>A pistol behind a shield, at rest and firing, as the body sees it; angles in degrees.</summary>
    [Pending("Companions")]
    public static readonly Vector3
        RookBracePos = new(0.2747f, 1.0914f, 0.2677f), RookBraceEuler = new(16f, 0f, 0f),
        RookFirePos = new(0.5137f, 1.2227f, 0.3781f), RookFireEuler = new(2f, 354f, 0f);

    /// <summary>The pistol's hand from the right shoulder in lengths of the arm, along the axes of the gun's pivot.</summary>
    [Pending("Companions")]
    public static readonly Vector3 RookPreviewHold = new(0.17f, -0.2f, 0.8f);

    /// <summary>Points on a launcher, in its own space, that must stay out of the chest.</summary>
    [Pending("Companions")]
    public static readonly Vector3[] LauncherBodyPoints =
    [
        new(0f, -0.02f, -0.18f), new(0f, 0.12f, -0.18f), new(0f, 0.04f, -0.1f), new(0f, -0.11f, -0.03f), new(0f, 0.1f, 0f),
        new(0.066f, 0.07f, 0.11f), new(-0.066f, 0.07f, 0.11f), new(0f, -0.06f, 0.11f), new(0f, 0.19f, 0.11f),
        new(0.083f, 0.06f, 0.22f), new(-0.083f, 0.06f, 0.22f), new(0f, -0.075f, 0.22f), new(0f, -0.09f, 0.33f), new(0f, 0.08f, 0.46f),
    ];

    /// <summary>How far forward a point must move to be out of the chest, as the chest of a body of normal size sees it.</summary>
    [Pending("Companions")]
    public static float ChestNeed(Vector3 p)
    {
        const float soft = 0.06f;
        var beside = Maths.InverseLerp(ChestHalfWidth + soft, ChestHalfWidth, MathF.Abs(p.X));
        var along = Maths.InverseLerp(ChestBottom - soft, ChestBottom, p.Y) * Maths.InverseLerp(ChestTop + soft, ChestTop, p.Y);
        var front = Maths.Lerp(ChestFront, ChestFrontCollar, (p.Y - ChestCollarFrom) / soft);
        return beside * along * Math.Max(0f, front - p.Z);
    }

    /// <summary>The wrist as a thing in the hand sees it.</summary>
    [Pending("Companions")]
    public static Vector3 WristInProp(Vector3 propInHandPos, Quaternion propInHandRot) => Vector3.Transform(-propInHandPos, Quaternion.Conjugate(propInHandRot));

    /// <summary>How far a shield bearer leans out to fire, at a share of the clip.</summary>
    [Pending("Companions")]
    public static float RookFireLean(float tn) => tn is <= 0f or >= 1f ? 0f : Maths.SmoothStep(0f, 1f, 4f * tn) * Maths.SmoothStep(1f, 0f, (tn - 0.86f) / 0.14f);

    /// <summary>Speed of the pistol's clip for a gun that fires so often.</summary>
    [Pending("Companions")]
    public static float PistolFireSpeed(float fireInterval) => Math.Clamp(0.4f / Math.Max(fireInterval, 0.05f), 0.8f, 2f);

    /// <summary>Where launcher and small gun are, some seconds into changing them.</summary>
    [Pending("Companions")]
    public static void SwapProps(bool toSmg, float t, out PropAt launcher, out PropAt smg, out bool leftOnProp)
    {
        var done = t >= SwapLength;
        (launcher, smg, leftOnProp) = toSmg
            ? done ? (PropAt.Back, PropAt.Pivot, true)
                : (t < ToSmgLauncherOnBack ? PropAt.HandBone : PropAt.Back, t < ToSmgInHands ? PropAt.Sling : PropAt.HandBone, false)
            : done ? (PropAt.Pivot, PropAt.Sling, true)
                : t < ToLauncherGrab ? (PropAt.Back, PropAt.HandBone, false)
                : (PropAt.HandBone, PropAt.Sling, t >= ToLauncherInHands);
    }

    /// <summary>How far the arms leave the aim while the guns change.</summary>
    [Pending("Companions")]
    public static float SwapArmsOff(float t) => t is < 0f or >= SwapLength ? 0f : Math.Min(Maths.Clamp01(t / 0.06f), Maths.Clamp01((SwapLength - t) / 0.1f));
}
