namespace Quellor;

/// <summary>
/// The edges of the picture. On wide screens the gun at the hip moves outwards and down, so that it keeps its place there; and points of a gun
/// are carried into the picture, to see that neither stock nor arm ends within it.
/// </summary>
public static class FPEdgeRules
{
    public enum EdgeClass { Pistol, SMG, Rifle, Shotgun, Marksman, LMG, Launcher, Akimbo, Crossbow }

    public const float ReferenceAspect = 16f / 9f, MinAspect = 4f / 3f, MaxAspect = 32f / 9f;

    /// <summary>A gun that reaches further behind its grip than this has a stock, and its end must stay out of the picture.</summary>
    public const float StockMinRear = 0.1f;

    /// <summary>How far beyond the edge, as a share of the picture, an arm has to end, and how thick it is there in metres.</summary>
    public const float ArmEdgeMargin = 0.03f, ArmEndRadius = 0.05f;

    /// <summary>Shapes of screens that people have.</summary>
    public static readonly (string Name, float Aspect)[] Aspects =
        [("4:3", MinAspect), ("16:9", ReferenceAspect), ("1.95:1", 1.9482102f), ("19.5:9", 19.5f / 9f), ("20:9", 20f / 9f), ("21:9", 21f / 9f)];

    /// <summary>Metres outwards and down at twice the usual width.</summary>
    private static readonly (float Out, float Down)[] Shifts =
    [
        /* Pistol   */ (0.06f, 0.03f),
        /* SMG      */ (0.10f, 0.05f),
        /* Rifle    */ (0.12f, 0.06f),
        /* Shotgun  */ (0.14f, 0.07f),
        /* Marksman */ (0.14f, 0.07f),
        /* LMG      */ (0.14f, 0.07f),
        /* Launcher */ (0.14f, 0.07f),
        /* Akimbo   */ (0.03f, 0.03f),
        /* Crossbow */ (0.14f, 0.07f),
    ];

    /// <param name="pistol">The hands hold it like a pistol.</param>
    /// <param name="akimbo">One in each hand.</param>
    public static EdgeClass ClassFor(WeaponClass weaponClass, RewardGunMech mech, bool pistol, bool akimbo)
    {
        if (akimbo || RewardGunRules.IsAkimbo(mech)) return EdgeClass.Akimbo;
        if (mech == RewardGunMech.Crossbow) return EdgeClass.Crossbow;
        if (RewardGunRules.Heavy(mech)) return EdgeClass.Launcher;
        if (pistol) return EdgeClass.Pistol;
        return weaponClass <= WeaponClass.LMG ? (EdgeClass)weaponClass : EdgeClass.Rifle;
    }

    /// <summary>0 up to 16:9, 1 at 32:9.</summary>
    public static float Widening(float aspect) => aspect > 0f ? Math.Max(0f, Math.Clamp(aspect, MinAspect, MaxAspect) / ReferenceAspect - 1f) : 0f;

    /// <summary>What to add to the place of the gun.</summary>
    public static Vector3 WideShift(EdgeClass kind, float aspect, float scale = 1f)
    {
        var (outwards, down) = Shifts[(uint)kind < (uint)Shifts.Length ? (int)kind : (int)EdgeClass.Rifle];
        return new Vector3(outwards, -down, 0f) * (Widening(aspect) * scale);
    }

    /// <summary>Where a point before the eye lies across the picture: 0 at the left edge, 1 at the right one. Not a number behind the eye.</summary>
    public static float ViewportX(float x, float z, float aspect, float fov) => ViewportY(x / aspect, z, fov);

    /// <summary>The same from the lower edge to the upper one.</summary>
    public static float ViewportY(float y, float z, float fov) =>
        z <= 0.0001f ? float.NaN : 0.5f + y / (2f * z * MathF.Tan(fov * 0.5f * Maths.DegreesToRadians));

    /// <summary>How far outside the picture a point lies; negative inside. What is behind the eye is infinitely far outside.</summary>
    public static float OutsideMargin(float x, float y) =>
        float.IsNaN(x) || float.IsNaN(y) ? float.PositiveInfinity : Math.Max(Math.Max(-x, x - 1f), Math.Max(-y, y - 1f));
}
