namespace Quellor.Engine;

/// <summary>A rectangle of cells that can be crossed in any direction. Places in the grid, both ends included.</summary>
internal struct GroundPatch
{
    public int FromX, FromZ, ToX, ToZ;
    public byte Area;

    /// <summary>Index into the tile's portals, or -1.</summary>
    public int FirstPortal;

    /// <summary>Patches of one region can all be reached from one another.</summary>
    public int Region;
}

/// <summary>A way from one patch into another.</summary>
internal struct Portal
{
    public const int NoCorner = -1;

    public int To;

    /// <summary>The patch's next portal, or -1.</summary>
    public int Next;

    /// <summary>Its ends as seen when passing through.</summary>
    public Vector3 Left, Right;

    /// <summary>Numbers of the corners that the ends touch: 0 or above when a way may turn around them, see <see cref="NoTurn"/>.</summary>
    public int LeftCorner, RightCorner;

    /// <summary>Floors of the cells at the two ends, on this side.</summary>
    public int LeftFloor, RightFloor;

    /// <summary>A way down that has to be jumped: from <see cref="Left"/> to <see cref="Right"/>.</summary>
    public bool IsDrop;

    /// <summary>Marks a corner that can only be touched in passing, or takes the mark off again.</summary>
    public static int NoTurn(int corner) => -2 - corner;
}

/// <summary>A square of the mesh. Tiles are built anew one by one when something is carved out of them.</summary>
internal sealed class MeshTile
{
    /// <summary>A patch's number is that of its tile times this, plus its place in the tile.</summary>
    public const int MostPatches = 2048;

    private GroundPatch[] _patches = [];
    private Portal[] _portals = [];

    public int PatchCount { get; private set; }

    public int PortalCount { get; private set; }

    public ref GroundPatch Patch(int number) => ref _patches[number % MostPatches];

    public ref readonly Portal Portal(int index) => ref _portals[index];

    public void Clear()
    {
        PatchCount = 0;
        ClearPortals();
    }

    public void ClearPortals()
    {
        PortalCount = 0;
        for (var i = 0; i < PatchCount; i++) _patches[i].FirstPortal = -1;
    }

    public void Add(in GroundPatch patch)
    {
        if (PatchCount == _patches.Length) Array.Resize(ref _patches, Math.Max(16, PatchCount * 2));
        _patches[PatchCount] = patch;
        _patches[PatchCount++].FirstPortal = -1;
    }

    public void Add(int from, Portal portal)
    {
        if (PortalCount == _portals.Length) Array.Resize(ref _portals, Math.Max(32, PortalCount * 2));
        ref var patch = ref Patch(from);
        portal.Next = patch.FirstPortal;
        _portals[PortalCount] = portal;
        patch.FirstPortal = PortalCount++;
    }
}
