namespace Quellor.Engine;

/// <summary>A piece of even ground: a trapezoid whose near and far sides run along x.</summary>
internal struct GroundPolygon
{
    public float NearZ, FarZ, NearLeft, NearRight, FarLeft, FarRight;
    public byte Area;

    /// <summary>Index into the tile's portals, or -1.</summary>
    public int FirstPortal;
}

/// <summary>A way from one polygon into another.</summary>
internal struct Portal
{
    public int To;

    /// <summary>The polygon's next portal, or -1.</summary>
    public int Next;

    /// <summary>Its ends as seen when passing through.</summary>
    public Vector3 Left, Right;

    /// <summary>A way down that has to be jumped: from <see cref="Left"/> to <see cref="Right"/>.</summary>
    public bool IsDrop;
}

/// <summary>A square of the mesh. Tiles are built anew one by one when something is carved out of them.</summary>
internal sealed class MeshTile
{
    /// <summary>A polygon's number is that of its tile times this, plus its place in the tile.</summary>
    public const int MostPolygons = 1024;

    private GroundPolygon[] _polygons = [];
    private Portal[] _portals = [];

    public int PolygonCount { get; private set; }

    public int PortalCount { get; private set; }

    public ref GroundPolygon Polygon(int polygon) => ref _polygons[polygon % MostPolygons];

    public ref readonly Portal Portal(int index) => ref _portals[index];

    public void Clear()
    {
        PolygonCount = 0;
        ClearPortals();
    }

    public void ClearPortals()
    {
        PortalCount = 0;
        for (var i = 0; i < PolygonCount; i++) _polygons[i].FirstPortal = -1;
    }

    public void Add(in GroundPolygon polygon)
    {
        if (PolygonCount == _polygons.Length) Array.Resize(ref _polygons, Math.Max(16, PolygonCount * 2));
        _polygons[PolygonCount] = polygon;
        _polygons[PolygonCount++].FirstPortal = -1;
    }

    public void Add(int from, Portal portal)
    {
        if (PortalCount == _portals.Length) Array.Resize(ref _portals, Math.Max(32, PortalCount * 2));
        ref var polygon = ref Polygon(from);
        portal.Next = polygon.FirstPortal;
        _portals[PortalCount] = portal;
        polygon.FirstPortal = PortalCount++;
    }
}
