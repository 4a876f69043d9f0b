namespace Quellor.Engine;

/// <summary>
/// Building blocks for textures painted in code. Coordinates run from 0 to 1 over the texture, and everything repeats without a seam.
/// </summary>
public static class Pattern
{
    /// <summary>A place in a pattern of pieces such as bricks.</summary>
    /// <param name="Edge">Distance to the nearest joint, as a share of the smaller side.</param>
    /// <param name="Chance">0 to 1, the same all over one piece.</param>
    /// <param name="Inside">Place within the piece, 0 to 1.</param>
    public readonly record struct Piece(float Edge, float Chance, Vector2 Inside);

    /// <summary>Soft blotches, 0 to 1 around 0.5.</summary>
    /// <param name="count">Blotches a side, a whole number.</param>
    /// <param name="layers">Each twice as fine and half as strong.</param>
    public static float Cloud(float x, float y, int count, int layers = 4, int seed = 0)
    {
        float sum = 0f, weight = 1f, whole = 0f;
        for (var i = 0; i < layers; i++)
        {
            // Every other layer stands on its corner, or one would see the squares that the blotches are made of.
            var slanted = Math.Max(1, (int)(count * 0.7071f + 0.5f));
            sum += weight * (i % 2 == 0 ? Smooth(x * count, y * count, count, seed + i * 17) : Smooth((x + y) * slanted, (y - x) * slanted, slanted, seed + i * 17));
            whole += weight;
            weight *= 0.5f;
            count *= 2;
        }

        return sum / whole;
    }

    /// <summary>Blotches drawn out along y, as rain and rust leave them.</summary>
    public static float Streaks(float x, float y, int count, int seed = 0)
    {
        var along = Smooth(x * count, y * 2f, count, 2, seed) * 0.6f + Smooth(x * count * 3f, y * 3f, count * 3, 3, seed + 5) * 0.4f;
        return along;
    }

    /// <summary>Thin wandering lines: 1 on the line, 0 beside it.</summary>
    /// <param name="width">Share of a blotch.</param>
    public static float Cracks(float x, float y, int count, float width = 0.03f, int seed = 0)
    {
        var bend = (Cloud(x, y, count * 2, 3, seed + 3) - 0.5f) * 0.3f;
        var at = Smooth(x * count, y * count, count, seed) + bend;
        return 1f - Maths.SmoothStep(0f, 1f, Math.Abs(at - 0.5f) / width);
    }

    /// <summary>Scattered round spots: distance from the nearest one in shares of its cell, and its own chance.</summary>
    public static (float Distance, float Chance) Spots(float x, float y, int count, int seed = 0)
    {
        float cellX = MathF.Floor(x * count), cellY = MathF.Floor(y * count);
        var nearest = (Distance: 9f, Chance: 0f);
        for (var dy = -1; dy <= 1; dy++)
            for (var dx = -1; dx <= 1; dx++)
            {
                int ix = (int)cellX + dx, iy = (int)cellY + dy;
                var spot = new Vector2(ix + Hash(ix, iy, count, count, seed), iy + Hash(ix, iy, count, count, seed + 1));
                var distance = Vector2.Distance(spot, new Vector2(x, y) * count);
                if (distance < nearest.Distance) nearest = (distance, Hash(ix, iy, count, count, seed + 2));
            }

        return nearest;
    }

    /// <summary>Broken stone: hollows that meet in sharp ridges, as if pieces had been struck off. Its height, how fast that grows along y, and a chance for each hollow.</summary>
    /// <param name="across">Hollows along x.</param>
    /// <param name="up">Hollows along y.</param>
    public static (float Height, float Rise, float Chance) Broken(float x, float y, int across, int up, int seed = 0)
    {
        float cellX = MathF.Floor(x * across), cellY = MathF.Floor(y * up), lowest = 9f, chance = 0f, rise = 0f;
        for (var dy = -1; dy <= 1; dy++)
            for (var dx = -1; dx <= 1; dx++)
            {
                int ix = (int)cellX + dx, iy = (int)cellY + dy;
                var off = new Vector2(x * across - ix - Hash(ix, iy, across, up, seed), y * up - iy - Hash(ix, iy, across, up, seed + 1));
                var lean = new Vector2(Hash(ix, iy, across, up, seed + 2) - 0.5f, Hash(ix, iy, across, up, seed + 3) - 0.5f);
                var own = Hash(ix, iy, across, up, seed + 4);
                var height = 0.45f * own + 0.55f * off.LengthSquared() + 0.5f * Vector2.Dot(off, lean);
                if (height < lowest) (lowest, chance, rise) = (height, own, 1.1f * off.Y + 0.5f * lean.Y);
            }

        return (Maths.Clamp01(0.1f + lowest), rise, chance);
    }

    /// <summary>A place in broken rock.</summary>
    /// <param name="Height">Around 0, up to 1 to both sides.</param>
    /// <param name="Rise">How fast that grows along y: below 0 the piece leans back.</param>
    /// <param name="Gap">Distance to the next edge, as a share of the texture.</param>
    /// <param name="Age">Of that edge: the oldest have 1, and run farthest.</param>
    public readonly record struct Fragment(float Height, float Rise, float Gap, float Age, float Chance);

    /// <summary>Rock as it breaks: beds, joints across them, and younger cracks that end at older ones. Each piece leans its own way.</summary>
    /// <param name="across">Pieces along x before younger cracks split them.</param>
    /// <param name="beds">Beds along y.</param>
    /// <param name="times">How often pieces have split; some did so less often.</param>
    public static Fragment Fractured(float x, float y, int across, int beds, int times, int seed = 0)
    {
        const int Kinks = 5;
        var row = (int)MathF.Floor(y * beds);
        if (y * beds < Bed(row)) row--;
        else if (y * beds >= Bed(row + 1)) row++;
        float low = Bed(row), tall = Bed(row + 1) - low, share = (y * beds - low) / tall;
        var bed = Wrap(row, beds);
        var many = across + (Chance(bed, 3) > 0.5f ? 1 : 0);
        var on = x * many + Chance(bed, 4) * many;
        var column = (int)MathF.Floor(on);
        if (on < Joint(column)) column--;
        else if (on >= Joint(column + 1)) column++;
        float left = Joint(column), wide = (Joint(column + 1) - left) / many, gap = Math.Min(Math.Min(share, 1f - share) * tall / beds, Math.Min((on - left) / many, wide - (on - left) / many)), age = 1f, size = 0.7f;
        tall /= beds;
        var piece = Wrap(column, many) * 131 + bed * 17 + 1;
        var at = new Vector2((on - left) / many - wide * 0.5f, (share - 0.5f) * tall);
        var lean = new Vector2(Chance(piece, 2) - 0.5f, Chance(piece, 3) - 0.5f);
        var height = Chance(piece, 1) - 0.5f + Vector2.Dot(at, lean) * 4f;
        for (var time = 0; time < times && (time == 0 || Chance(piece, 9) > 0.22f); time++)
        {
            // Mostly across its longer side, never quite straight.
            var upright = wide > tall * (0.8f + 0.5f * Chance(piece, 4));
            var (sin, cos) = MathF.SinCos((Chance(piece, 5) - 0.5f) * 1.5f + (upright ? 0f : MathF.PI * 0.5f));
            float off = (Chance(piece, 6) - 0.5f) * 0.5f * (upright ? wide : tall), beyond = at.X * cos + at.Y * sin - off;
            if (MathF.Abs(beyond) < gap) (gap, age) = (MathF.Abs(beyond), size);
            var side = beyond > 0f ? 1 : -1;
            piece = piece * 2 + (side + 1) / 2 + time * 7919 + 13;
            // Its middle moves with what is left of it.
            if (upright) (at.X, wide) = (at.X - (side * wide * 0.25f + off * 0.5f), wide * 0.5f - side * off);
            else (at.Y, tall) = (at.Y - (side * tall * 0.25f + off * 0.5f), tall * 0.5f - side * off);
            var own = new Vector2(Chance(piece, 2) - 0.5f, Chance(piece, 3) - 0.5f) * 1.3f;
            lean = lean * 0.6f + own * 0.7f;
            height += size * (Chance(piece, 1) - 0.5f + Vector2.Dot(at, own) * 5f);
            size *= 0.6f;
        }

        return new Fragment(height, lean.Y, gap, age, Chance(piece, 8));

        float Chance(int which, int what) => Hash(which, what, int.MaxValue, int.MaxValue, seed);

        float Bed(int number)
        {
            float place = x * Kinks, cell = MathF.Floor(place);
            var bend = Maths.LerpFree(Hash((int)cell, number, Kinks, beds, seed), Hash((int)cell + 1, number, Kinks, beds, seed), place - cell);
            return number + (Chance(Wrap(number, beds), 7) - 0.5f) * 0.5f + 0.5f * (bend - 0.5f);
        }

        float Joint(int number) => number + (Chance(Wrap(number, many), bed + 20) - 0.5f) * 0.5f + (Chance(Wrap(number, many), bed + 40) - 0.5f) * 0.9f * (share - 0.5f);
    }

    /// <summary>Stone that has split along beds and straight cracks into flat faces, each leaning its own way. Neighbours stand at other heights.</summary>
    /// <param name="across">Faces along x.</param>
    /// <param name="up">Faces along y, which lie in uneven rows.</param>
    /// <returns>How high it is, 0 to 1, and how fast that grows along y, -1 to 1: below 0 the face leans back.</returns>
    public static (float Height, float Rise) Split(float x, float y, int across, int up, int seed = 0)
    {
        float cellX = MathF.Floor(x * across), cellY = MathF.Floor(y * up);
        var here = (Distance: 9f, Off: Vector2.Zero, X: 0, Y: 0);
        for (var dy = -1; dy <= 1; dy++)
            for (var dx = -1; dx <= 1; dx++)
            {
                int ix = (int)cellX + dx, iy = (int)cellY + dy;
                var off = new Vector2(x * across - ix - Hash(ix, iy, across, up, seed), y * up - iy - 0.25f - 0.5f * Hash(ix, iy, across, up, seed + 1));
                // Some are larger than others.
                var distance = off.LengthSquared() + 0.3f * Hash(ix, iy, across, up, seed + 2);
                if (distance < here.Distance) here = (distance, off, ix, iy);
            }

        var lean = new Vector2(Hash(here.X, here.Y, across, up, seed + 4) - 0.5f, Hash(here.X, here.Y, across, up, seed + 5) - 0.5f);
        return (0.2f + 0.6f * Hash(here.X, here.Y, across, up, seed + 3) + 0.5f * Vector2.Dot(here.Off, lean), lean.Y * 2f);
    }

    /// <summary>A leaf somewhere in a litter of them.</summary>
    /// <param name="Inside">0 at its rim and beside it, 1 on its rib.</param>
    /// <param name="Along">-1 at its stalk, 1 at its tip.</param>
    public readonly record struct Leaf(float Inside, float Along, float Chance);

    /// <summary>Scattered pointed leaves that lie in all directions; the uppermost at a place.</summary>
    public static Leaf Leaves(float x, float y, int count, int seed = 0)
    {
        float cellX = MathF.Floor(x * count), cellY = MathF.Floor(y * count);
        var top = default(Leaf);
        for (var dy = -1; dy <= 1; dy++)
            for (var dx = -1; dx <= 1; dx++)
            {
                int ix = (int)cellX + dx, iy = (int)cellY + dy;
                var off = new Vector2(x, y) * count - new Vector2(ix + Hash(ix, iy, count, count, seed), iy + Hash(ix, iy, count, count, seed + 1));
                var (sin, cos) = MathF.SinCos(Hash(ix, iy, count, count, seed + 2) * MathF.Tau);
                float along = (off.X * cos + off.Y * sin) / 0.9f, across = MathF.Abs(off.Y * cos - off.X * sin), chance = Hash(ix, iy, count, count, seed + 3);
                var inside = 1f - across / (0.36f * Math.Max(1e-3f, (1f - along * along) * (1.1f - 0.5f * along)));
                if (MathF.Abs(along) < 1f && inside > 0f && chance > top.Chance) top = new Leaf(inside, along, chance);
            }

        return top;
    }

    /// <summary>Rows of equal pieces, every other row shifted: bricks, planks (few columns) or tiles (no shift).</summary>
    public static Piece Rows(float x, float y, int columns, int rows, float shift = 0.5f, int seed = 0)
    {
        var row = (int)MathF.Floor(y * rows);
        var across = x * columns + (Wrap(row, rows) & 1) * shift;
        var column = (int)MathF.Floor(across);
        var inside = new Vector2(across - column, y * rows - row);
        float wide = 1f / columns, tall = 1f / rows, smaller = Math.Min(wide, tall);
        var edge = Math.Min(Math.Min(inside.X, 1f - inside.X) * wide, Math.Min(inside.Y, 1f - inside.Y) * tall) / smaller;
        return new Piece(edge, Hash(column, row, columns, rows, seed), inside);
    }

    /// <summary>0 to 1 and back, over and over, without corners: corrugated metal.</summary>
    public static float Waves(float x, int count) => 0.5f - 0.5f * MathF.Cos(x * count * MathF.Tau);

    private static float Smooth(float x, float y, int period, int seed) => Smooth(x, y, period, period, seed);

    private static float Smooth(float x, float y, int periodX, int periodY, int seed)
    {
        float cellX = MathF.Floor(x), cellY = MathF.Floor(y), fx = x - cellX, fy = y - cellY;
        int ix = (int)cellX, iy = (int)cellY;
        fx = fx * fx * fx * (fx * (fx * 6f - 15f) + 10f);
        fy = fy * fy * fy * (fy * (fy * 6f - 15f) + 10f);
        var low = Maths.LerpFree(Hash(ix, iy, periodX, periodY, seed), Hash(ix + 1, iy, periodX, periodY, seed), fx);
        var high = Maths.LerpFree(Hash(ix, iy + 1, periodX, periodY, seed), Hash(ix + 1, iy + 1, periodX, periodY, seed), fx);
        return Maths.LerpFree(low, high, fy);
    }

    private static float Hash(int x, int y, int periodX, int periodY, int seed)
    {
        var hash = (uint)(Wrap(x, periodX) * 374761393 + Wrap(y, periodY) * 668265263 + seed * 1274126177);
        hash = (hash ^ (hash >> 13)) * 1274126177u;
        hash = (hash ^ (hash >> 15)) * 2246822519u;
        return (hash ^ (hash >> 16)) * (1f / uint.MaxValue);
    }

    private static int Wrap(int value, int period)
    {
        var rest = value % period;
        return rest < 0 ? rest + period : rest;
    }
}
