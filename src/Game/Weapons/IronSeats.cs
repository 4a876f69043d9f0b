namespace Quellor;

/// <summary>Room for a pair of folding sights on a gun that has only a rail, found from the height of its top along its length.</summary>
/// <param name="Rear">Where the foot of the rear sight stands.</param>
/// <param name="Front">The same for the front sight; null when the gun has a front sight of its own, or no room for one.</param>
/// <param name="Tip">The tip of the front sight; null without one.</param>
public readonly record struct IronSeats(Vector3 Rear, Vector3? Front, Vector3? Tip)
{
    /// <summary>Height of the rear sight's opening above its foot, and of the front sight's tip above its own.</summary>
    public const float RearPeep = 0.0539f, FrontTip = 0.044f;

    /// <summary>How far the rear sight may sink into the rail to meet a low front sight.</summary>
    public const float RearMaxSink = 0.012f;

    /// <summary>How far the rear sight stands before the end of the rail, and how far behind the usual place of optics it may get.</summary>
    private const float Inset = 0.02f, MostBack = 0.3f;

    private const float Step = 0.01f;

    public Vector3 Peep => Rear + new Vector3(0f, RearPeep, 0f);

    /// <param name="frontZ">How far the gun reaches forward.</param>
    public static IronSeats On(GunsmithArt.Sockets gun, float frontZ)
    {
        var surface = gun.rail.Y - gun.riser;
        var top = TopAt(gun, gun.rail.Z, surface);
        var back = gun.rail.Z;
        while (back > gun.rail.Z - MostBack && Math.Abs(gun.top.TopAt(back - Step) - top) <= 0.008f) back -= Step;
        var rear = new Vector3(0f, 0f, Math.Min(back + Inset, gun.rail.Z));
        rear.Y = TopAt(gun, rear.Z, top);

        if (OwnFront(gun, rear, frontZ, surface) is { } own) return new IronSeats(Sunk(rear, own), null, own);
        if ((FrontSeat(gun, rear, frontZ, 0.004f) ?? FrontSeat(gun, rear, frontZ, 0.008f)) is not { } seat) return new IronSeats(rear, null, null);
        var tip = seat + new Vector3(0f, FrontTip, 0f);
        return new IronSeats(Sunk(rear, tip), seat, tip);
    }

    /// <summary>The highest thing on the barrel, if a rear sight can be laid over it.</summary>
    private static Vector3? OwnFront(GunsmithArt.Sockets gun, Vector3 rear, float frontZ, float surface)
    {
        var highest = new Vector3(0f, surface + 0.015f, float.NaN);
        for (var z = rear.Z + 0.15f; z < frontZ - 0.01f; z += Step)
            if (gun.top.TopAt(z) > highest.Y) highest = new Vector3(0f, gun.top.TopAt(z), z);
        var line = rear.Y + RearPeep;
        return !float.IsNaN(highest.Z) && highest.Y > line - 0.016f && highest.Y < line + 0.008f ? highest : null;
    }

    /// <summary>As far forward as the top is about as high as under the rear sight.</summary>
    private static Vector3? FrontSeat(GunsmithArt.Sockets gun, Vector3 rear, float frontZ, float lower)
    {
        Vector3? last = null;
        for (var z = rear.Z + 0.05f; z < frontZ - 0.02f; z += Step)
            if (gun.top.TopAt(z) is var top && top > rear.Y - lower && top < rear.Y + 0.006f) last = new Vector3(0f, top, z);
        return last;
    }

    private static float TopAt(GunsmithArt.Sockets gun, float z, float otherwise) => gun.top.TopAt(z) is > float.MinValue and var top ? top : otherwise;

    private static Vector3 Sunk(Vector3 rear, Vector3 tip) => rear with { Y = Math.Clamp(tip.Y - RearPeep, rear.Y - RearMaxSink, rear.Y) };
}
