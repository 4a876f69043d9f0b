namespace Quellor.Content;

/// <summary>A block from which boxes have been cut. It knows what is left to bump into, and which faces can be seen.</summary>
internal sealed class Carving
{
    private readonly float[][] _cuts = new float[3][];
    private readonly bool[] _solid;

    public Carving(Vector3 from, Vector3 to, params ReadOnlySpan<(Vector3 From, Vector3 To)> holes)
    {
        for (var axis = 0; axis < 3; axis++)
        {
            var cuts = new SortedSet<float> { from[axis], to[axis] };
            foreach (var hole in holes)
            {
                cuts.Add(Math.Clamp(hole.From[axis], from[axis], to[axis]));
                cuts.Add(Math.Clamp(hole.To[axis], from[axis], to[axis]));
            }

            _cuts[axis] = [.. cuts];
        }

        _solid = new bool[Count(0) * Count(1) * Count(2)];
        for (var x = 0; x < Count(0); x++)
            for (var y = 0; y < Count(1); y++)
                for (var z = 0; z < Count(2); z++)
                {
                    var middle = (Corner(x, y, z) + Corner(x + 1, y + 1, z + 1)) * 0.5f;
                    var solid = true;
                    foreach (var hole in holes) solid &= !new Bounds(hole.From, hole.To).Contains(middle);
                    _solid[Index(x, y, z)] = solid;
                }
    }

    /// <summary>As few boxes as a simple search finds.</summary>
    public IEnumerable<(Vector3 From, Vector3 To)> Boxes()
    {
        var left = (bool[])_solid.Clone();
        for (var x = 0; x < Count(0); x++)
            for (var z = 0; z < Count(2); z++)
                for (var y = 0; y < Count(1); y++)
                {
                    if (!left[Index(x, y, z)]) continue;
                    int toX = x + 1, toY = y + 1, toZ = z + 1;
                    while (toY < Count(1) && All(x, toX, toY, toY + 1, z, toZ)) toY++;
                    while (toX < Count(0) && All(toX, toX + 1, y, toY, z, toZ)) toX++;
                    while (toZ < Count(2) && All(x, toX, y, toY, toZ, toZ + 1)) toZ++;
                    for (var i = x; i < toX; i++)
                        for (var k = y; k < toY; k++)
                            for (var m = z; m < toZ; m++) left[Index(i, k, m)] = false;
                    yield return (Corner(x, y, z), Corner(toX, toY, toZ));
                }

        bool All(int x0, int x1, int y0, int y1, int z0, int z1)
        {
            for (var x = x0; x < x1; x++)
                for (var y = y0; y < y1; y++)
                    for (var z = z0; z < z1; z++)
                        if (!left[Index(x, y, z)]) return false;
            return true;
        }
    }

    /// <summary>Flat rectangles between solid and air: their corners, the axis they face along, and whether towards its far end.</summary>
    public IEnumerable<(Vector3 From, Vector3 To, int Axis, bool Far)> Faces()
    {
        for (var axis = 0; axis < 3; axis++)
        {
            int u = (axis + 1) % 3, v = (axis + 2) % 3;
            var open = new bool[Count(u), Count(v)];
            for (var layer = 0; layer < Count(axis); layer++)
                foreach (var far in (bool[])[false, true])
                {
                    for (var i = 0; i < Count(u); i++)
                        for (var k = 0; k < Count(v); k++) open[i, k] = Solid(axis, layer, i, k) && !Solid(axis, layer + (far ? 1 : -1), i, k);
                    for (var i = 0; i < Count(u); i++)
                        for (var k = 0; k < Count(v); k++)
                        {
                            if (!open[i, k]) continue;
                            int toI = i + 1, toK = k + 1;
                            while (toK < Count(v) && open[i, toK]) toK++;
                            while (toI < Count(u) && Row(toI, k, toK)) toI++;
                            for (var a = i; a < toI; a++)
                                for (var b = k; b < toK; b++) open[a, b] = false;
                            Vector3 from = default, to = default;
                            from[axis] = to[axis] = _cuts[axis][far ? layer + 1 : layer];
                            (from[u], to[u], from[v], to[v]) = (_cuts[u][i], _cuts[u][toI], _cuts[v][k], _cuts[v][toK]);
                            yield return (from, to, axis, far);
                        }
                }

            bool Row(int i, int k, int toK)
            {
                for (var b = k; b < toK; b++)
                    if (!open[i, b]) return false;
                return true;
            }
        }
    }

    private bool Solid(int axis, int layer, int i, int k)
    {
        if (layer < 0 || layer >= Count(axis)) return false;
        return axis switch { 0 => _solid[Index(layer, i, k)], 1 => _solid[Index(k, layer, i)], _ => _solid[Index(i, k, layer)] };
    }

    private int Count(int axis) => _cuts[axis].Length - 1;

    private int Index(int x, int y, int z) => (x * Count(1) + y) * Count(2) + z;

    private Vector3 Corner(int x, int y, int z) => new(_cuts[0][x], _cuts[1][y], _cuts[2][z]);
}
