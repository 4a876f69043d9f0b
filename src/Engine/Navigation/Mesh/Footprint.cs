namespace Quellor.Engine;

/// <summary>An upright box or a pillar that covers some of the ground.</summary>
/// <param name="Yaw">Degrees.</param>
/// <param name="Round">A pillar whose radius is <see cref="HalfSize"/>.X.</param>
internal readonly record struct Footprint(Vector3 Center, Vector3 HalfSize, float Yaw = 0f, bool Round = false)
{
    public float Bottom => Center.Y - HalfSize.Y;

    public float Top => Center.Y + HalfSize.Y;

    /// <summary>No part of it lies farther from its middle than this, seen from above.</summary>
    public float Reach => Round ? HalfSize.X : new Vector2(HalfSize.X, HalfSize.Z).Length();

    /// <summary>Seen from above, whether a point lies on it or within a margin around it.</summary>
    public bool Covers(Vector3 point, float margin)
    {
        var way = (point - Center).Flat();
        if (Round) return way.LengthSquared() <= (HalfSize.X + margin) * (HalfSize.X + margin);
        var (sine, cosine) = MathF.SinCos(Yaw * Maths.DegreesToRadians);
        var outX = Math.Max(0f, MathF.Abs(way.X * cosine - way.Z * sine) - HalfSize.X);
        var outZ = Math.Max(0f, MathF.Abs(way.X * sine + way.Z * cosine) - HalfSize.Z);
        return outX * outX + outZ * outZ <= margin * margin;
    }
}

/// <summary>Walks over the floors that a footprint covers; for use in a foreach.</summary>
/// <param name="headroom">Floors this far below its bottom count too: a body standing there would bump into it.</param>
internal ref struct CoveredFloors(WalkableCells cells, Footprint footprint, float margin, float headroom)
{
    private readonly int _fromX = Math.Max(0, cells.ColumnX(footprint.Center.X - footprint.Reach - margin));
    private readonly int _toX = Math.Min(cells.Width - 1, cells.ColumnX(footprint.Center.X + footprint.Reach + margin));
    private readonly int _toZ = Math.Min(cells.Depth - 1, cells.ColumnZ(footprint.Center.Z + footprint.Reach + margin));
    private int _x = Math.Max(0, cells.ColumnX(footprint.Center.X - footprint.Reach - margin)) - 1;
    private int _z = Math.Max(0, cells.ColumnZ(footprint.Center.Z - footprint.Reach - margin));
    private int _end;

    public (int Column, int Floor) Current { get; private set; } = (0, -1);

    public readonly CoveredFloors GetEnumerator() => this;

    public bool MoveNext()
    {
        for (;;)
        {
            Current = (Current.Column, Current.Floor + 1);
            while (Current.Floor >= _end)
                if (!NextColumn()) return false;
            var height = cells.Heights[Current.Floor];
            if (height > footprint.Bottom - headroom && height < footprint.Top) return true;
        }
    }

    private bool NextColumn()
    {
        do
        {
            if (++_x > _toX) (_x, _z) = (_fromX, _z + 1);
            if (_z > _toZ || _x > _toX) return false;
        }
        while (!footprint.Covers(cells.Center(_x, _z, 0f), margin));

        var column = _z * cells.Width + _x;
        Current = (column, cells.Start[column]);
        _end = cells.Start[column + 1];
        return true;
    }
}
