namespace Quellor;

/// <summary>How a squad walks around its leader, how large it may be, and what things for all of it cost.</summary>
public static partial class SquadRules
{
    /// <summary>Metres between two of a squad.</summary>
    public const float Spacing = 2.2f;

    private const int MaxSoloCompanions = 3, WeakPhoneCompanions = 2, PriceStep = 25;
    private const float AimConeNear = 35f, AimConeFar = 20f, AimConeNearRange = 5f, AimConeRange = 20f;
    private const float FrontAngle = 44f, SideAngle = 125f, BackAngle = 155f;

    /// <summary>Where somebody walks.</summary>
    /// <param name="angle">Degrees from the leader's forward, to the right.</param>
    public readonly record struct Post(float angle, float distance)
    {
        public Vector3 Offset(Vector3 forward) => Vector3.Transform(forward, Look.Yaw(angle)) * distance;
    }

    /// <summary>Most companions of one player.</summary>
    public static int Cap(bool weakDevice) => weakDevice ? WeakPhoneCompanions : MaxSoloCompanions;

    /// <summary>Which places come along, one bit each, when not all may.</summary>
    /// <param name="keep">What the player has chosen; it counts when it names as many as may come, and only such as are there.</param>
    public static int ResolveKeep(int filled, int cap, int keep)
    {
        if (cap >= BitOperations.PopCount((uint)filled)) return filled;
        if (keep != 0 && (keep & ~filled) == 0 && BitOperations.PopCount((uint)keep) == cap) return keep;
        var comes = 0;
        for (var slot = 0; slot < MaxSoloCompanions && BitOperations.PopCount((uint)comes) < cap; slot++) comes |= filled & 1 << slot;
        return comes;
    }

    /// <summary>The player taps a place: who stays at home changes places with him.</summary>
    public static int SwapCapped(int filled, int cap, int keep, int tapped)
    {
        var comes = ResolveKeep(filled, cap, keep);
        var bit = tapped is >= 0 and < MaxSoloCompanions ? 1 << tapped & filled : 0;
        if (bit == 0 || comes == filled) return comes;
        var others = filled & ~comes;
        if ((comes & bit) != 0) return comes & ~bit | others & -others;
        return comes & ~(1 << BitOperations.Log2((uint)comes)) | bit;
    }

    /// <summary>Factor on the price of a kit that all of them get.</summary>
    public static float KitPriceScale(int squad) => squad switch { < 2 => 1f, 2 => 1.5f, _ => 2f };

    /// <summary>Factor on the price of a team for whoever leads so many.</summary>
    public static float TeamPriceScale(int squad) => squad < MaxSoloCompanions ? 1f : 1.25f;

    /// <summary>In steps that one can read.</summary>
    public static int ScalePrice(int price, float scale) => price < 1 || scale == 1f ? price : Math.Max(PriceStep, Maths.RoundToInt(price * scale / PriceStep) * PriceStep);

    /// <summary>1 to the right, -1 to the left.</summary>
    public static int SlotSide(int slot) => slot == 0 ? 1 : -1;

    /// <summary>Where a place of the squad walks.</summary>
    /// <param name="front">For one who walks ahead.</param>
    public static Post PostFor(int slot, bool front, float distance) =>
        new((front ? FrontAngle : slot == 2 ? BackAngle : SideAngle) * SlotSide(slot), distance);

    /// <summary>The same for soldiers of a team: in pairs, to both sides.</summary>
    public static Post TeamPost(int slot, bool front, float distance) => new(((front ? 44f : 105f) + 24f * (slot / 2)) * (slot % 2 == 0 ? 1f : -1f), distance);

    /// <summary>Where else, when there is no room: on the other side, then closer and farther back.</summary>
    public static Post Alternative(Post post, int attempt, bool front)
    {
        if (attempt < 1) return post;
        if (attempt == 1) return post with { angle = -post.angle };
        var wider = front ? post.angle : MathF.CopySign(Math.Min(Math.Abs(post.angle) + 25f, 170f), post.angle);
        return new Post(wider, 0.75f * post.distance);
    }

    /// <summary>Somebody there would be in the leader's way when he shoots.</summary>
    public static bool InAimCone(Vector3 forward, Vector3 fromLeader)
    {
        var flat = fromLeader.Flat();
        var distance = flat.Length();
        return distance is >= 0.01f and <= AimConeRange && Look.Angle(forward, flat) < (distance < AimConeNearRange ? AimConeNear : AimConeFar);
    }
}
