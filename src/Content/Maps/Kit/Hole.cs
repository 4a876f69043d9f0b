namespace Quellor.Content;

/// <summary>What is cut out of a block: a hole right through it, or a room with a floor and a ceiling of its own.</summary>
internal readonly record struct Hole((float From, float To) X, (float From, float To) Z, Storey? Y = null)
{
    public static implicit operator Hole(((float, float) X, (float, float) Z) through) => new(through.X, through.Z);

    public static implicit operator Hole(((float, float) X, (float, float) Z, (float, float) Y) room) => new(room.X, room.Z, room.Y);
}
