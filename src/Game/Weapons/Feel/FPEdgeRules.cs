namespace Quellor;

/// <summary>On wide screens the gun at the hip moves outwards and down, so that it keeps its place at the edge of the picture.</summary>
public static class FPEdgeRules
{
    public enum EdgeClass { Pistol, SMG, Rifle, Shotgun, Marksman, LMG, Launcher, Akimbo, Crossbow }

    public const float ReferenceAspect = 16f / 9f, MinAspect = 4f / 3f, MaxAspect = 32f / 9f;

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
}
