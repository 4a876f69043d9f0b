namespace Quellor.Content;

/// <summary>A way through a free-standing wall, from one place along it to another. Without heights it is as high as the wall.</summary>
internal readonly record struct Gap(float From, float To, Storey? Y = null)
{
    public static implicit operator Gap((float From, float To) ends) => new(ends.From, ends.To);

    public static implicit operator Gap((float From, float To, float Floor, float Top) edges) => new(edges.From, edges.To, (edges.Floor, edges.Top));
}
