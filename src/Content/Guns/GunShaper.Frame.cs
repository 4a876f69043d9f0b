namespace Quellor.Content;

/// <summary>Receivers, barrels, fore-ends and everything on them.</summary>
internal sealed partial class GunShaper
{
    /// <summary>An upper and a lower half with port, pins and controls.</summary>
    /// <param name="well">Middle of the magazine.</param>
    /// <param name="deep">Half the depth of the magazine.</param>
    public GunShaper Receiver(float back, float front, float top = 0.056f, float bottom = -0.018f, float width = 0.038f, float well = 0.100f, float deep = 0.031f)
    {
        InMetal(1.08f);
        var (half, cut) = (width * 0.5f, width * 0.32f);
        _mesh.Push(new Vector3(0f, 0f, back)).Extrude([
            new(-half, 0.010f), new(-half, 0.0195f), new(-half + 0.0014f, 0.0212f), new(-half + 0.0014f, top - 0.010f), new(-cut, top),
            new(cut, top), new(half - 0.0014f, top - 0.010f), new(half - 0.0014f, 0.0212f), new(half, 0.0195f), new(half, 0.010f)], front - back, 0.0022f, 0.0012f).Pop();
        InMetal(0.84f).Side([
            new(back + 0.006f, 0.014f), new(front - 0.003f, 0.014f), new(front - 0.003f, 0.004f), new(well + deep + 0.005f, -0.002f), new(well + deep + 0.005f, bottom - 0.020f),
            new(well - deep - 0.005f, bottom - 0.020f), new(well - deep - 0.009f, bottom), new(-0.040f, bottom), new(-0.052f, -0.002f), new(back + 0.006f, 0.002f),
        ], width * 0.90f, 0.003f);
        // The port with the bolt in it, the flap below, then selector, release and pins.
        var port = well - 0.012f;
        InShadow().Block(port - 0.032f, port + 0.034f, 0.019f, 0.043f, 0.004f, 0.001f, width * 0.5f - 0.0014f);
        InSteel().Rod(port - 0.030f, port + 0.024f, 0.031f, 0.0072f, 14, x: width * 0.5f - 0.0050f);
        InShadow().Block(port + 0.006f, port + 0.010f, 0.026f, 0.036f, 0.002f, 0.0004f, width * 0.5f + 0.0014f);
        InMetal(1.3f).Block(port - 0.034f, port + 0.036f, 0.0110f, 0.0180f, 0.004f, 0.001f, width * 0.5f);
        Side([new(port - 0.036f, 0.020f), new(port - 0.036f, 0.042f), new(port - 0.052f, 0.036f), new(port - 0.052f, 0.020f)], 0.008f, 0.002f, width * 0.5f);
        Pin(-0.034f, -0.004f, width * 0.96f).Pin(front - 0.016f, 0.008f, width * 0.98f, 0.0042f).Pin(0.018f, -0.006f, width * 0.95f, 0.0024f).Pin(back + 0.020f, 0.006f, width * 0.97f, 0.0036f);
        Block(-0.020f, 0.000f, 0.000f, 0.0045f, width + 0.005f, 0.001f).Block(well - deep - 0.014f, well - deep - 0.006f, -0.010f, 0.008f, width + 0.002f, 0.001f);
        // The handle that cocks it.
        InMetal(0.8f).Carved((back - 0.010f, top - 0.0035f, top - 0.0095f, width * 0.60f, 0.4f), (back - 0.006f, top - 0.0020f, top - 0.0110f, width * 0.74f, 0.55f), (back + 0.003f, top - 0.0025f, top - 0.0105f, width * 0.66f, 0.5f));
        // A round button behind the port closes a bolt that sticks.
        InMetal(0.9f);
        _mesh.Cylinder(new Vector3(width * 0.5f - 0.004f, 0.030f, port - 0.058f), new Vector3(width * 0.5f + 0.007f, 0.030f, port - 0.066f), 0.0062f, 14);
        InMetal(1.3f);
        _mesh.Cylinder(new Vector3(width * 0.5f + 0.006f, 0.030f, port - 0.0652f), new Vector3(width * 0.5f + 0.009f, 0.030f, port - 0.0675f), 0.0048f, 14);
        LeftSide(back, front, well, width * -0.5f);
        return Point("Socket_Eject", width * 0.5f + 0.004f, 0.031f, port);
    }

    /// <summary>What the owner sees all the time: a recess, the selector, the bolt catch, and what the maker has stamped in.</summary>
    private void LeftSide(float back, float front, float well, float side)
    {
        InMetal(0.72f).Block(back + 0.045f, front - 0.040f, 0.021f, 0.040f, 0.0012f, 0.0005f, side);
        InMetal(1.25f).Block(well - 0.050f, well - 0.042f, -0.004f, 0.014f, 0.005f, 0.0015f, side * 0.96f);
        _mesh.Push(new Vector3(side * 1.02f, 0.003f, -0.012f), Look.Euler(24f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.004f, 0.0055f, 0.024f), 0.0012f).Pop();
        Painted(Color.Hex("#c23a2a"), 1f, Furniture, 1f).Block(0.010f, 0.0135f, 0.0045f, 0.0080f, 0.0010f, 0.0002f, side * 0.92f);
        // Letters that are too small to read.
        Painted(Color.Hex("#9a9fa3"), 1f, Furniture, 1f);
        _mesh.EdgePaint = null;
        var at = well - 0.018f;
        foreach (var width in (ReadOnlySpan<float>)[0.0042f, 0.0020f, 0.0034f, 0.0042f, 0f, 0.0028f, 0.0036f, 0.0018f, 0.0034f])
        {
            if (width > 0f) Block(at, at + width, -0.0120f, -0.0088f, 0.0008f, 0.0001f, side * 0.905f);
            at += width + 0.0016f;
        }
    }

    public GunShaper Barrel(float from, float to, float radius = 0.0085f, float y = Bore)
    {
        InMetal(0.85f).Rod(from, to, y, radius, 14);
        InShadow().Rod(to, to + 0.0006f, y, radius * 0.62f, 10);
        return Point("Socket_Muzzle", 0f, y, to);
    }

    /// <summary>A brake with slots at the end of the barrel.</summary>
    public GunShaper Brake(float from, float length = 0.045f, float radius = 0.0125f, int slots = 3, float y = Bore)
    {
        InMetal(1.1f).Rod(from, from + 0.006f, y, radius * 0.8f, 12).Rod(from + 0.006f, from + length, y, radius, 12);
        InShadow();
        for (var i = 0; i < slots; i++)
        {
            var at = from + 0.012f + i * (length - 0.014f) / slots;
            Block(at, at + 0.0045f, y - 0.0035f, y + 0.0035f, radius * 2f + 0.001f, 0.0005f);
        }

        Rod(from + length, from + length + 0.0006f, y, radius * 0.55f, 10);
        return Point("Socket_Muzzle", 0f, y, from + length);
    }

    /// <summary>A slim eight-sided fore-end with long openings.</summary>
    public GunShaper VentedForeEnd(float from, float to, float size = 0.046f, bool bare = false)
    {
        if (bare) InMetal();
        else InFurniture();
        var half = size * 0.5f;
        var cut = half * 0.45f;
        _mesh.Push(new Vector3(0f, Bore, from)).Extrude(
            [new(-cut, half), new(cut, half), new(half, cut), new(half, -cut), new(cut, -half), new(-cut, -half), new(-half, -cut), new(-half, cut)], to - from, 0.003f).Pop();
        InShadow();
        for (var at = from + 0.022f; at + 0.03f < to; at += 0.044f)
        {
            Block(at, at + 0.030f, Bore - 0.005f, Bore + 0.005f, size + 0.0008f, 0.0004f);
            Block(at + 0.008f, at + 0.024f, Bore - half - 0.0004f, Bore - half + 0.002f, 0.009f, 0.0004f);
        }

        return Held(to, from, half);
    }

    /// <summary>A round one with ribs, fuller in the middle.</summary>
    public GunShaper RibbedForeEnd(float from, float to, float size = 0.052f)
    {
        InFurniture();
        var half = size * 0.5f;
        var rows = (int)((to - from) / 0.0085f) | 1;
        Span<(float, float, float, float, float)> rings = stackalloc (float, float, float, float, float)[rows + 1];
        for (var i = 0; i <= rows; i++)
        {
            var part = i / (float)rows;
            var full = half * (0.84f + 0.20f * MathF.Sin(MathF.Min(1f, part * 1.15f + 0.12f) * MathF.PI)) + (i % 2 == 0 || i == rows ? 0f : 0.0016f);
            rings[i] = (Maths.Lerp(from, to, part), Bore + full * 0.92f, Bore - full, full * 1.84f, 0.34f);
        }

        return Carved(rings).Held(to, from, half);
    }

    /// <summary>A short wooden one.</summary>
    public GunShaper WoodForeEnd(float from, float to, float height = 0.046f, float width = 0.042f)
    {
        InFurniture().Carved(
            (from, Bore + 0.006f, Bore - height * 0.96f, width * 0.96f, 0.5f), (Maths.Lerp(from, to, 0.25f), Bore + 0.006f, Bore - height, width * 1.04f, 0.42f),
            (Maths.Lerp(from, to, 0.72f), Bore + 0.005f, Bore - height * 0.86f, width * 0.98f, 0.36f), (to - 0.010f, Bore + 0.004f, Bore - height * 0.68f, width * 0.84f, 0.3f), (to, Bore, Bore - height * 0.52f, width * 0.62f, 0.2f));
        return Held(to, from, height * 0.80f);
    }

    /// <summary>A rail with its notches. Optics stand on it.</summary>
    /// <param name="lean">Degrees by which it falls towards the muzzle.</param>
    public GunShaper TopRail(float from, float to, float top = 0.056f, float width = 0.021f, float lean = 0f)
    {
        var pivot = new Vector3(0f, top, from);
        _mesh.Push(pivot, Look.Euler(lean, 0f)).Push(-pivot);
        InMetal(0.92f).Block(from, to, top - 0.002f, top + 0.004f, width * 0.78f, 0.001f);
        // Forty teeth with painted edges would be half of the gun's vertices.
        _mesh.EdgePaint = null;
        for (var at = from + 0.002f; at + 0.006f < to; at += 0.0105f) Block(at, at + 0.006f, top + 0.003f, top + 0.008f, width, 0.0012f);
        _mesh.Pop().Pop();
        _railLean = lean;
        var seat = pivot + Vector3.Transform(new Vector3(0f, 0.008f, Math.Clamp(0.03f, from, to) - from), Look.Euler(lean, 0f));
        return Point("Rail", 0f, seat.Y, seat.Z);
    }

    /// <summary>A leaf with a notch that folds forward; the front sight is on the barrel.</summary>
    public GunShaper Notch(float z, float top, float line)
    {
        InMetal(1.1f).Block(z - 0.012f, z + 0.010f, top - 0.003f, top + 0.004f, 0.020f, 0.001f);
        return Sight(() =>
        {
            InMetal(1.1f).Block(z - 0.0015f, z + 0.0015f, top, line - 0.0042f, 0.018f, 0.0005f);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(z - 0.0015f, z + 0.0015f, line - 0.0046f, line + 0.0004f, 0.0050f, 0.0005f, side * 0.0066f);
        }, () => InMetal(1.1f).Block(z, z + line - top, top + 0.0035f, top + 0.0065f, 0.018f, 0.0005f));
    }

    /// <summary>A notch and a bead, part of the gun itself.</summary>
    public GunShaper OpenSights(float rear, float front, float rearTop, float frontTop, float line)
    {
        InMetal();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(rear - 0.004f, rear + 0.004f, rearTop - 0.002f, line + 0.0003f, 0.0042f, 0.0006f, side * 0.0054f);
        Block(rear - 0.004f, rear + 0.004f, rearTop - 0.002f, line - 0.0032f, 0.012f, 0.0006f);
        Block(front - 0.004f, front + 0.004f, frontTop - 0.007f, line, 0.0028f, 0.0005f);
        Painted(Color.Hex("#e8e2c0"), 1f, Furniture, 1f).Block(front - 0.0044f, front - 0.0038f, line - 0.0030f, line - 0.0006f, 0.0018f, 0.0001f);
        return SightLine(line, rear, front);
    }

    private GunShaper SightLine(float line, float rear, float front) => Point("SightRear", 0f, line, rear).Point("SightFront", 0f, line, front);

    /// <summary>Notes where the left hand holds and where things hang from.</summary>
    private GunShaper Held(float to, float from, float half) =>
        Point("Socket_GripL", 0f, Bore - half - 0.004f, Maths.Lerp(from, to, 0.55f)).Point("Under", 0f, Bore - half, Maths.Lerp(from, to, 0.62f));

    private GunShaper Ring(float z, float y, float radius, float thickness)
    {
        const int corners = 24;
        // One corner more than round, so that no gap is left.
        Span<Vector3> path = stackalloc Vector3[corners + 2];
        for (var i = 0; i < path.Length; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / corners - MathF.PI * 0.5f);
            path[i] = new Vector3(cosine * radius, y + sine * radius, z);
        }

        _mesh.Tube(path, thickness, 6, caps: false);
        return this;
    }
}
