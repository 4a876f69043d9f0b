namespace Quellor.Engine;

/// <summary>
/// Lays rectangles of at most 3 m into the ground, square by square, and halves them. They needn't cover every corner:
/// what counts is that each lies on the ground with all of its area, and that they are spread evenly.
/// </summary>
internal sealed class Triangulation(WalkableCells cells)
{
    private const float Edge = 3f;

    /// <summary>A square's further pieces are left out when they are narrower than this.</summary>
    private const float Narrowest = 1f;

    private readonly int _size = Math.Max(1, (int)MathF.Round(Edge / cells.Cell));
    private readonly bool[] _taken = new bool[cells.Heights.Length];
    private readonly List<(int Column, int Floor)> _patch = [];
    private readonly List<Vector3> _vertices = [];
    private readonly List<int> _indices = [];

    /// <summary>Both ends belong to it.</summary>
    private readonly record struct Piece(int FromX, int FromZ, int ToX, int ToZ)
    {
        public int Area => (ToX - FromX + 1) * (ToZ - FromZ + 1);

        public int Width => Math.Min(ToX - FromX, ToZ - FromZ) + 1;
    }

    public NavigationTriangles Run()
    {
        var floors = new int[_size * _size];
        for (var z = 0; z < cells.Depth; z += _size)
            for (var x = 0; x < cells.Width; x += _size)
                FillSquare(x, z, floors);
        return new NavigationTriangles([.. _vertices], [.. _indices]);
    }

    private void FillSquare(int fromX, int fromZ, int[] floors)
    {
        for (var z = fromZ; z < Math.Min(cells.Depth, fromZ + _size); z++)
            for (var x = fromX; x < Math.Min(cells.Width, fromX + _size); x++)
                for (var floor = cells.Start[z * cells.Width + x]; floor < cells.Start[z * cells.Width + x + 1]; floor++)
                {
                    if (_taken[floor] || cells.Areas[floor] == NavigationArea.Blocked) continue;
                    Array.Fill(floors, -1);
                    Explore(z * cells.Width + x, floor, fromX, fromZ, floors);
                    AddPieces(fromX, fromZ, floors);
                }
    }

    /// <summary>Gathers the joined floors of a square, at most one for each column.</summary>
    private void Explore(int column, int floor, int fromX, int fromZ, int[] floors)
    {
        _patch.Clear();
        Take(column, floor);
        for (var i = 0; i < _patch.Count; i++)
            for (var direction = 0; direction < 4; direction++)
            {
                var next = cells.Beside(_patch[i].Column, _patch[i].Floor, direction);
                if (next >= 0 && !_taken[next]) Take(cells.ColumnBeside(_patch[i].Column, direction), next);
            }

        void Take(int at, int found)
        {
            int x = at % cells.Width - fromX, z = at / cells.Width - fromZ;
            if ((uint)x >= (uint)_size || (uint)z >= (uint)_size || floors[z * _size + x] >= 0) return;
            floors[z * _size + x] = found;
            _taken[found] = true;
            _patch.Add((at, found));
        }
    }

    private void AddPieces(int fromX, int fromZ, int[] floors)
    {
        var narrowest = Narrowest / cells.Cell;
        for (var piece = Largest(floors); piece.Area > 0; piece = Largest(floors))
        {
            AddTriangles(piece, fromX, fromZ, floors);
            for (var z = piece.FromZ; z <= piece.ToZ; z++)
                for (var x = piece.FromX; x <= piece.ToX; x++) floors[z * _size + x] = -1;
            if (Largest(floors).Width < narrowest) return;
        }
    }

    /// <summary>The largest rectangle of floors: for each row, how far down every column reaches, and the widest run at each depth.</summary>
    private Piece Largest(int[] floors)
    {
        var best = new Piece(0, 0, -1, -1);
        for (var z = 0; z < _size; z++)
            for (var x = 0; x < _size; x++)
            {
                var depth = _size - z;
                for (var toX = x; toX < _size; toX++)
                {
                    var reach = 0;
                    while (reach < depth && floors[(z + reach) * _size + toX] >= 0) reach++;
                    depth = reach;
                    if (depth == 0) break;
                    var piece = new Piece(x, z, toX, z + depth - 1);
                    if (piece.Area > best.Area) best = piece;
                }
            }

        return best;
    }

    private void AddTriangles(in Piece piece, int fromX, int fromZ, int[] floors)
    {
        var first = _vertices.Count;
        AddVertex(piece.FromX, piece.FromZ);
        AddVertex(piece.FromX, piece.ToZ);
        AddVertex(piece.ToX, piece.ToZ);
        AddVertex(piece.ToX, piece.FromZ);
        _indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);

        void AddVertex(int x, int z) => _vertices.Add(cells.Center(fromX + x, fromZ + z, cells.Heights[floors[z * _size + x]]));
    }
}
