namespace Quellor.Engine;

/// <summary>Where something on its way met a shape.</summary>
internal struct Contact
{
    public float Distance;
    public Vector3 Normal;
    public Vector3 Point;

    /// <summary>As wide as a number: each ray fills and copies a contact, and one with a gap at its end costs it a few hundredths more.</summary>
    private int _inside;

    public bool Inside
    {
        readonly get => _inside != 0;
        set => _inside = value ? 1 : 0;
    }
}

/// <summary>The free space between something convex that has moved some way along a line and something convex that stands.</summary>
internal interface IGap
{
    /// <summary>
    /// At most 0 when they touch. The normal points at the mover and is zero when the two are deep inside one another;
    /// the point lies on what stands.
    /// </summary>
    float After(float way, out Vector3 normal, out Vector3 point);
}

/// <summary>
/// Finds the first touch of a moving convex thing. Its distance to a standing one is convex along the way,
/// so stepping by distance over closing speed never overshoots.
/// </summary>
internal static class Sweep
{
    /// <summary>Closer than this counts as touching.</summary>
    public const float Touching = 1e-4f;

    private const int MostSteps = 32;

    public static bool Run<TGap>(ref TGap gap, Vector3 direction, float reach, StartOverlap start, out Contact contact)
        where TGap : IGap, allows ref struct
    {
        contact = default;
        var space = gap.After(0f, out contact.Normal, out contact.Point);
        if (space <= Touching) return AtStart(start, direction, ref contact);
        for (var i = 0; i < MostSteps && space > Touching; i++)
        {
            var closing = -Vector3.Dot(contact.Normal, direction);
            if (closing <= 1e-6f) return false;
            contact.Distance += space / closing;
            if (contact.Distance > reach) return false;
            space = gap.After(contact.Distance, out contact.Normal, out contact.Point);
        }

        return true;
    }

    private static bool AtStart(StartOverlap start, Vector3 direction, ref Contact contact)
    {
        switch (start)
        {
            case StartOverlap.Skip:
                return false;
            case StartOverlap.Report:
                contact.Normal = -direction;
                contact.Point = default;
                return true;
            default:
                if (contact.Normal != default) return Vector3.Dot(contact.Normal, direction) < -1e-4f;
                (contact.Normal, contact.Inside) = (-direction, true);
                return true;
        }
    }
}
