namespace Quellor.Engine;

/// <summary>
/// Which patches hang together. Tells at once that a goal can't be reached, so that nobody searches the whole map for it.
/// </summary>
internal sealed class ReachableGround(NavigationMesh mesh)
{
    private readonly List<int> _open = [];
    private readonly List<bool> _isReached = [];
    private int _mark;

    /// <summary>Numbers the regions anew. Drops lead one way only and don't join them.</summary>
    public void Update()
    {
        _isReached.Clear();
        foreach (var tile in mesh.Tiles)
            for (var i = 0; i < tile.PatchCount; i++) tile.Patch(i).Region = -1;
        for (var tile = 0; tile < mesh.Tiles.Length; tile++)
            for (var i = 0; i < mesh.Tiles[tile].PatchCount; i++)
                if (mesh.Tiles[tile].Patch(i).Region < 0) Fill(tile * MeshTile.MostPatches + i);
    }

    /// <summary>From now on <see cref="Contains"/> answers for one who starts here.</summary>
    public void StartFrom(int floor)
    {
        for (var i = 0; i < _isReached.Count; i++) _isReached[i] = false;
        _isReached[RegionOf(floor)] = true;
        for (var isMore = true; isMore;)
        {
            isMore = false;
            foreach (var drop in mesh.Drops)
            {
                if (!mesh.IsOpen(drop) || !Contains(drop.FromFloor) || Contains(drop.ToFloor)) continue;
                _isReached[RegionOf(drop.ToFloor)] = true;
                isMore = true;
            }
        }
    }

    public bool Contains(int floor) => _isReached[RegionOf(floor)];

    /// <summary>Whether a way leads from one patch to another without dear ground.</summary>
    /// <param name="prices">One factor an area.</param>
    public bool HasPlainWay(int from, int to, ReadOnlySpan<float> prices)
    {
        if (prices[mesh.TileOf(to).Patch(to).Area] != 1f || prices[mesh.TileOf(from).Patch(from).Area] != 1f) return false;
        _mark++;
        _open.Clear();
        _open.Add(from);
        mesh.TileOf(from).Patch(from).Mark = _mark;
        while (_open.Count > 0)
        {
            var number = _open[^1];
            if (number == to) return true;
            _open.RemoveAt(_open.Count - 1);
            var tile = mesh.TileOf(number);
            for (var i = tile.Patch(number).FirstPortal; i >= 0; i = tile.Portal(i).Next)
            {
                ref var next = ref mesh.TileOf(tile.Portal(i).To).Patch(tile.Portal(i).To);
                if (next.Mark == _mark || prices[next.Area] != 1f) continue;
                next.Mark = _mark;
                _open.Add(tile.Portal(i).To);
            }
        }

        return false;
    }

    private int RegionOf(int floor) => mesh.TileOf(mesh.PatchOf[floor]).Patch(mesh.PatchOf[floor]).Region;

    private void Fill(int first)
    {
        _open.Clear();
        var region = _isReached.Count;
        _isReached.Add(false);
        Take(first, region);
        while (_open.Count > 0)
        {
            var number = _open[^1];
            _open.RemoveAt(_open.Count - 1);
            var tile = mesh.TileOf(number);
            for (var i = tile.Patch(number).FirstPortal; i >= 0; i = tile.Portal(i).Next)
                if (!tile.Portal(i).IsDrop && mesh.TileOf(tile.Portal(i).To).Patch(tile.Portal(i).To).Region < 0) Take(tile.Portal(i).To, region);
        }
    }

    private void Take(int patch, int region)
    {
        mesh.TileOf(patch).Patch(patch).Region = region;
        _open.Add(patch);
    }
}
