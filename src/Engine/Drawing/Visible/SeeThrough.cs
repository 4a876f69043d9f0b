namespace Quellor.Engine;

internal enum SeeThroughKind { Mesh, Particles, Ribbon }

/// <summary>A see-through thing in the line from far to near. First and Count point into the list of its kind.</summary>
internal readonly record struct SeeThrough(
    SeeThroughKind Kind, int Queue, float Distance, Material Look, DrawGroup? Group, int Layer, int First, int Count) : IComparable<SeeThrough>
{
    public int CompareTo(SeeThrough other)
    {
        if (Queue != other.Queue) return Queue.CompareTo(other.Queue);
        var byDistance = other.Distance.CompareTo(Distance);
        return byDistance != 0 ? byDistance : First.CompareTo(other.First);
    }
}
