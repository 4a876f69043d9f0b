namespace Quellor.Engine;

/// <summary>A place on the mesh. The position lies inside the floor's own cell, so that it tells the column too.</summary>
internal readonly record struct GroundPoint(Vector3 Position, int Floor)
{
    public static readonly GroundPoint None = new(default, -1);

    public bool Exists => Floor >= 0;
}
