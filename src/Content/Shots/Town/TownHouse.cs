/*
 * Builds a house out of plain blocks, placed in the local space of the plot it is given. Build
 * throws the dice for doors, inner wall, crates and terrace, AddWall cuts each wall into pieces
 * around its door, and AddTerrace or a plain lid closes the top. The dice come from outside and
 * are passed on, so one more or one fewer throw here changes what is built after it for the same
 * seed. Walls end at 2.8 m, where the slab begins whose top is at 3 m.
 */
namespace Quellor.Content;

/// <summary>Two rooms with doors, and often a stair up to a terrace. The stair runs along the left wall.</summary>
internal sealed class TownHouse(Dice dice, TownBlocks blocks)
{
    private const float Half = 5f;
    private const float Thick = 0.3f;
    private const float Storey = 3f;
    private const float Slab = 0.2f;
    private const float DoorHeight = 2.2f;

    private Transform _house = null!;

    public void Build(Transform plot)
    {
        _house = plot;
        var hasTerrace = dice.Chance(0.7f);
        // The door's range is lopsided to keep clear of the stair: at -2 with the widest door of
        // 1.7 m the gap starts at -2.85, while the stair ends at -3.35.
        AddWall(new Vector2(-Half, -Half), new Vector2(Half, -Half), dice.Range(-2f, 3.5f), Door());
        AddWall(new Vector2(-Half, Half), new Vector2(Half, Half), dice.Range(-2f, 3.5f), Door());
        AddWall(new Vector2(Half, -Half), new Vector2(Half, Half), dice.Range(-3.5f, 3.5f), dice.Chance(0.5f) ? Door() : 0f);
        AddWall(new Vector2(-Half, -Half), new Vector2(-Half, Half), 0f, 0f);
        // Beside the stair no floor covers the gap above it.
        blocks.Add(_house, new Vector3(-Half, Storey - Slab * 0.5f, 0f), new Vector3(Thick, Slab, Half * 2f), TownPaint.Wall);
        var inner = dice.Range(0f, 1.5f);
        AddWall(new Vector2(inner, -Half), new Vector2(inner, Half), dice.Range(-3f, 3f), Door());
        for (var i = dice.Range(0, 4); i > 0; i--)
        {
            var size = new Vector3(dice.Range(0.5f, 1.2f), dice.Range(0.5f, 1.1f), dice.Range(0.5f, 1.2f));
            blocks.Add(_house, new Vector3(dice.Range(-2f, 4f), size.Y * 0.5f, dice.Range(-4f, 4f)), size, TownPaint.Crate, dice.Range(0f, 90f));
        }

        // Without a terrace one slab of 10.6 m covers all; it juts out 0.15 m beyond the outer
        // faces of the walls.
        if (hasTerrace) AddTerrace();
        else blocks.Add(_house, new Vector3(0f, Storey - Slab * 0.5f, 0f), new Vector3(Half * 2f + 0.6f, Slab, Half * 2f + 0.6f), TownPaint.Floor);
    }

    private float Door() => dice.Range(1f, 1.7f);

    /// <param name="door">Middle of the gap, measured from the middle of the wall.</param>
    /// <param name="width">0 for a wall without a door.</param>
    private void AddWall(Vector2 from, Vector2 to, float door, float width)
    {
        // Walls must run along x or z, from the lower to the higher end; otherwise the length
        // comes out wrong or negative. Comparing exactly is fine because callers pass the same
        // constant for both ends.
        var isAlongX = from.Y == to.Y;
        var length = isAlongX ? to.X - from.X : to.Y - from.Y;
        var middle = isAlongX ? new Vector2((from.X + to.X) * 0.5f, from.Y) : new Vector2(from.X, (from.Y + to.Y) * 0.5f);
        if (width <= 0f)
        {
            AddPiece(0f, length, 0f, Storey - Slab);
            return;
        }

        // What is left of the wall on either side of the gap. A 10 m wall with a 1.2 m door at 2
        // leaves 6.4 m and 2.4 m, centred at -1.8 and 3.8. The gap must lie inside the wall, or a
        // piece gets a negative size.
        float left = door - width * 0.5f + length * 0.5f, right = length - left - width;
        AddPiece((left - length) * 0.5f, left, 0f, Storey - Slab);
        AddPiece((length - right) * 0.5f, right, 0f, Storey - Slab);
        // The lintel, from 2.2 m up to the slab at 2.8 m.
        AddPiece(door, width, DoorHeight, Storey - Slab);

        void AddPiece(float at, float size, float bottom, float top)
        {
            var center = isAlongX ? new Vector3(middle.X + at, 0f, middle.Y) : new Vector3(middle.X, 0f, middle.Y + at);
            center.Y = (bottom + top) * 0.5f;
            blocks.Add(_house, center, isAlongX ? new Vector3(size, top - bottom, Thick) : new Vector3(Thick, top - bottom, size), TownPaint.Wall);
        }
    }

    /// <summary>A stair of ten steps, the floor around its hole, and a parapet.</summary>
    private void AddTerrace()
    {
        // The stair fills the space from the inner face of the left wall, x -4.85, to the edge of
        // the hole at -3.35.
        const float stairWidth = 1.5f, tread = 0.4f, foot = -2.5f, hole = -Half + Thick * 0.5f + stairWidth;
        for (var i = 0; i < 10; i++)
        {
            // Each step is a solid block from the ground up. The tenth is 3 m high, level with the
            // top of the floor it leads to.
            var top = (i + 1) * 0.3f;
            blocks.Add(_house, new Vector3(hole - stairWidth * 0.5f, top * 0.5f, foot + (i + 0.5f) * tread), new Vector3(stairWidth, top, tread), TownPaint.Platform);
        }

        const float edge = Half + Thick * 0.5f;
        AddFloor(new Vector2(hole, -edge), new Vector2(edge, edge));
        // This piece reaches over the first step, where 2.5 m of headroom remain; from the second
        // step on the hole is open.
        AddFloor(new Vector2(Thick * 0.5f - Half, -edge), new Vector2(hole, foot + tread));
        // Begins at z 1.5, where the tenth step ends, so one walks straight off the stair onto the
        // floor.
        AddFloor(new Vector2(Thick * 0.5f - Half, foot + 10f * tread), new Vector2(hole, edge));
        foreach (var side in (ReadOnlySpan<float>)[-Half, Half])
        {
            blocks.Add(_house, new Vector3(0f, Storey + 0.5f, side), new Vector3(Half * 2f + Thick, 1f, Thick), TownPaint.Wall);
            // Shorter by one wall's thickness, 9.7 m against 10.3 m, so that the sides fit between
            // the other two without overlapping at the corners.
            blocks.Add(_house, new Vector3(side, Storey + 0.5f, 0f), new Vector3(Thick, 1f, Half * 2f - Thick), TownPaint.Wall);
        }
    }

    private void AddFloor(Vector2 from, Vector2 to)
    {
        var middle = (from + to) * 0.5f;
        blocks.Add(_house, new Vector3(middle.X, Storey - Slab * 0.5f, middle.Y), new Vector3(to.X - from.X, Slab, to.Y - from.Y), TownPaint.Floor);
    }
}
