namespace Quellor.Engine;

/// <summary>What a ray or a sweep met.</summary>
public struct RayHit
{
    public Vector3 Point;

    /// <summary>Out of the surface.</summary>
    public Vector3 Normal;

    public float Distance;
    public Collider Collider;

    /// <summary>A sweep began so deep in it that no side is the one it met. The normal is against the way then.</summary>
    public bool Inside;

    internal RayHit(in Contact contact, Collider? collider)
    {
        Point = contact.Point;
        Normal = contact.Normal;
        Distance = contact.Distance;
        Collider = collider!;
        Inside = contact.Inside;
    }
}

/// <summary>Whether trigger colliders count.</summary>
public enum Triggers { Ignore, Include }

/// <summary>What a sweep makes of colliders that it touches where it starts.</summary>
public enum StartOverlap
{
    /// <summary>They are not there. What cameras want, and projectiles with their first step.</summary>
    Skip,

    /// <summary>They count as hits at distance 0, with a zero point and the normal against the way.</summary>
    Report,

    /// <summary>They count only when the way leads further in. What moving bodies want, and projectiles later on.</summary>
    Entering,
}
