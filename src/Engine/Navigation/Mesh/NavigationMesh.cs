namespace Quellor.Engine;

/// <summary>The columns of a tile; the ends are not part of it.</summary>
internal readonly record struct TileRange(int FromX, int FromZ, int ToX, int ToZ);

/// <summary>A way down between two floors, one way only.</summary>
internal readonly record struct GroundDrop(int FromFloor, int ToFloor, Vector3 From, Vector3 To);

/// <summary>
/// Walkable cells, and the patches that paths are searched in, tile by tile. Obstacles are counted on every cell,
/// so that two may overlap; tiles that changed are built anew by the next <see cref="Settle"/>.
/// </summary>
internal sealed class NavigationMesh
{
    private const int TileCells = 50;

    private readonly byte[] _ground;
    private readonly byte[] _obstacles;
    private readonly bool[] _isChanged;
    private readonly List<int> _changed = [];
    private readonly int _tilesX;
    private readonly int _tilesZ;

    /// <param name="cells">Its areas become the mesh's own.</param>
    public NavigationMesh(WalkableCells cells, NavigationSettings settings, GroundDrop[] drops)
    {
        Cells = cells;
        Settings = settings;
        _ground = (byte[])cells.Areas.Clone();
        _obstacles = new byte[_ground.Length];
        _tilesX = (cells.Width + TileCells - 1) / TileCells;
        _tilesZ = (cells.Depth + TileCells - 1) / TileCells;
        PatchOf = new int[_ground.Length];
        Tiles = new MeshTile[_tilesX * _tilesZ];
        _isChanged = new bool[Tiles.Length];
        Drops = drops;
        Reachable = new ReachableGround(this);
        for (var i = 0; i < Tiles.Length; i++) Tiles[i] = new MeshTile();
        Parallel.For(0, Tiles.Length, BuildPatches);
        Parallel.For(0, Tiles.Length, BuildPortals);
        Reachable.Update();
    }

    public NavigationSettings Settings { get; }

    public WalkableCells Cells { get; }

    public MeshTile[] Tiles { get; }

    /// <summary>Patch of each floor, or -1.</summary>
    public int[] PatchOf { get; }

    public GroundDrop[] Drops { get; }

    public ReachableGround Reachable { get; }

    public MeshTile TileOf(int patch) => Tiles[patch / MeshTile.MostPatches];

    /// <summary>Nothing stands in the way at its top or its foot.</summary>
    public bool IsOpen(in GroundDrop drop) => PatchOf[drop.FromFloor] >= 0 && PatchOf[drop.ToFloor] >= 0;

    /// <summary>Takes the ground under an obstacle away, with room around it for a body.</summary>
    public void Block(in Footprint footprint) => Count(footprint, 1);

    /// <summary>Gives back what <see cref="Block"/> took, unless another obstacle stands there too.</summary>
    public void Free(in Footprint footprint) => Count(footprint, -1);

    /// <summary>Builds the tiles that changed, and their neighbours' ways into them. False when nothing had changed.</summary>
    public bool Settle()
    {
        if (_changed.Count == 0) return false;
        var count = _changed.Count;
        for (var i = 0; i < count; i++) BuildPatches(_changed[i]);
        for (var i = 0; i < count; i++)
        {
            int tile = _changed[i], x = tile % _tilesX, z = tile / _tilesX;
            if (x > 0) Change(tile - 1);
            if (x < _tilesX - 1) Change(tile + 1);
            if (z > 0) Change(tile - _tilesX);
            if (z < _tilesZ - 1) Change(tile + _tilesX);
        }

        foreach (var drop in Drops)
            if (_isChanged[TileAt(drop.To)]) Change(TileAt(drop.From));
        foreach (var tile in _changed)
        {
            BuildPortals(tile);
            _isChanged[tile] = false;
        }

        _changed.Clear();
        Reachable.Update();
        return true;
    }

    private void Count(in Footprint footprint, int by)
    {
        foreach (var (column, floor) in new CoveredFloors(Cells, footprint, Settings.Radius, Settings.Height))
        {
            _obstacles[floor] = (byte)Math.Clamp(_obstacles[floor] + by, 0, byte.MaxValue);
            var area = _obstacles[floor] > 0 ? NavigationArea.Blocked : _ground[floor];
            if (Cells.Areas[floor] == area) continue;
            Cells.Areas[floor] = area;
            Change(TileAt(column));
        }
    }

    private int TileAt(Vector3 point) => TileAt(Cells.ColumnAt(point));

    private int TileAt(int column) => column / Cells.Width / TileCells * _tilesX + column % Cells.Width / TileCells;

    private void Change(int tile)
    {
        if (_isChanged[tile]) return;
        _isChanged[tile] = true;
        _changed.Add(tile);
    }

    private TileRange Range(int tile)
    {
        int x = tile % _tilesX * TileCells, z = tile / _tilesX * TileCells;
        return new TileRange(x, z, Math.Min(Cells.Width, x + TileCells), Math.Min(Cells.Depth, z + TileCells));
    }

    private void BuildPatches(int tile) =>
        PatchBuilder.Mine.Build(Cells, PatchOf, Range(tile), Tiles[tile], tile * MeshTile.MostPatches);

    private void BuildPortals(int tile)
    {
        Tiles[tile].ClearPortals();
        new PortalBuilder(Cells, PatchOf, Range(tile), Tiles[tile]).Build();
        foreach (var drop in Drops)
        {
            if (TileAt(drop.From) != tile || !IsOpen(drop)) continue;
            Tiles[tile].Add(PatchOf[drop.FromFloor], new Portal
            {
                To = PatchOf[drop.ToFloor], Left = drop.From, LeftFloor = drop.FromFloor, Right = drop.To, RightFloor = drop.ToFloor, IsDrop = true,
            });
        }
    }
}
