namespace Quellor.Engine;

internal enum SeeThroughKind { Mesh, Particles, Ribbon }

/// <summary>A see-through thing in the line from far to near. First and Count point into the list of its kind.</summary>
internal readonly record struct SeeThrough(
    SeeThroughKind Kind, int Queue, float Distance, Material Look, DrawGroup? Group, int Layer, int First, int Count) : IComparable<SeeThrough>
{
    /// <summary>
    /// It darkens the surface that it lies on. Such marks come first, as nothing that is seen through lies behind them, and equal ones together, as their order
    /// doesn't matter.
    /// </summary>
    private bool IsMark => Kind == SeeThroughKind.Mesh && Look.Blend == Blend.Multiply;

    public int CompareTo(SeeThrough other)
    {
        if (Queue != other.Queue) return Queue.CompareTo(other.Queue);
        if (IsMark != other.IsMark) return IsMark ? -1 : 1;
        if (IsMark && Group!.Kind != other.Group!.Kind) return Group.Kind.CompareTo(other.Group.Kind);
        var byDistance = other.Distance.CompareTo(Distance);
        return byDistance != 0 ? byDistance : First.CompareTo(other.First);
    }
}
