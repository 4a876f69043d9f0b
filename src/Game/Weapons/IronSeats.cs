namespace Quellor;

/// <summary>Room for a pair of folding sights on a gun that has only a rail, found from the height of its top along its length.</summary>
/// <param name="Rear">Where the foot of the rear sight stands.</param>
/// <param name="Front">The same for the front sight; null when the gun has a front sight of its own, or no room for one.</param>
/// <param name="Tip">The tip of the front sight; null without one.</param>
public readonly record struct IronSeats(Vector3 Rear, Vector3? Front, Vector3? Tip)
{
    /// <summary>Height of the rear sight's opening above its foot, and of the front sight's tip above its own.</summary>
    public const float RearPeep = 0.038f, FrontTip = 0.038f;

    /// <summary>How far the rear sight may sink into the rail to meet a low front sight.</summary>
    public const float RearMaxSink = 0.012f;

    /// <summary>Differences in height that still count as the same rail.</summary>
    private const float Flat = 0.004f;

    /// <summary>From the end of the rail to the middle of a sight.</summary>
    private const float Inset = 0.02f;

    private const float MostBack = 0.3f, Step = 0.01f;

    public Vector3 Peep => Rear + new Vector3(0f, RearPeep, 0f);

    /// <param name="frontZ">How far the gun reaches forward.</param>
    public static IronSeats On(GunsmithArt.Sockets gun, float frontZ)
    {
        var surface = gun.rail.Y - gun.riser;
        var top = gun.top.TopAt(gun.rail.Z) is > float.MinValue and var measured ? measured : surface;
        var back = gun.rail.Z;
        while (back > gun.rail.Z - MostBack && Math.Abs(gun.top.TopAt(back - Step) - top) <= Flat) back -= Step;
        var rear = new Vector3(0f, top, Math.Min(back + Inset, gun.rail.Z));

        if (OwnFront(gun, rear.Z, frontZ, surface, top) is { } own) return new IronSeats(Sunk(rear, own), null, own);
        if (LastFlat(gun, rear.Z, frontZ, top) is not { } seat) return new IronSeats(rear, null, null);
        var tip = seat + new Vector3(0f, FrontTip, 0f);
        return new IronSeats(Sunk(rear, tip), seat, tip);
    }

    /// <summary>The highest thing on the barrel, if a rear sight can be laid over it.</summary>
    private static Vector3? OwnFront(GunsmithArt.Sockets gun, float rear, float frontZ, float surface, float top)
    {
        var highest = new Vector3(0f, surface + 0.015f, float.NaN);
        for (var z = rear + 0.15f; z < frontZ - 0.01f; z += Step)
            if (gun.top.TopAt(z) > highest.Y) highest = new Vector3(0f, gun.top.TopAt(z), z);
        return !float.IsNaN(highest.Z) && highest.Y > top + RearPeep - 0.016f && highest.Y < top + RearPeep + 0.008f ? highest : null;
    }

    /// <summary>As far forward as the rail goes.</summary>
    private static Vector3? LastFlat(GunsmithArt.Sockets gun, float rear, float frontZ, float top)
    {
        Vector3? last = null;
        for (var z = rear + 0.05f; z < frontZ - 0.02f; z += Step)
            if (Math.Abs(gun.top.TopAt(z) - top) <= Flat) last = new Vector3(0f, gun.top.TopAt(z), z - Inset);
        return last;
    }

    private static Vector3 Sunk(Vector3 rear, Vector3 tip) => rear with { Y = Math.Clamp(tip.Y - RearPeep, rear.Y - RearMaxSink, rear.Y) };
}
