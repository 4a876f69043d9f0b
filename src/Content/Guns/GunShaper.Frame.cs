namespace Quellor.Content;

/// <summary>Receivers, barrels, fore-ends and everything on them.</summary>
internal sealed partial class GunShaper
{
    /// <summary>An upper and a lower half with port, pins and controls.</summary>
    /// <param name="well">Middle of the magazine.</param>
    /// <param name="deep">Half the depth of the magazine.</param>
    public GunShaper Receiver(float back, float front, float top = 0.056f, float bottom = -0.018f, float width = 0.038f, float well = 0.100f, float deep = 0.031f)
    {
        InMetal().Block(back, front, 0.010f, top, width, 0.0035f);
        Side([
            new(back + 0.006f, 0.014f), new(front - 0.003f, 0.014f), new(front - 0.003f, 0.004f), new(well + deep + 0.005f, -0.002f), new(well + deep + 0.005f, bottom - 0.020f),
            new(well - deep - 0.005f, bottom - 0.020f), new(well - deep - 0.009f, bottom), new(-0.040f, bottom), new(-0.052f, -0.002f), new(back + 0.006f, 0.002f),
        ], width * 0.90f, 0.003f);
        // The port with the bolt in it, the flap below, then selector, release and pins.
        var port = well - 0.012f;
        InShadow().Block(port - 0.032f, port + 0.034f, 0.019f, 0.043f, 0.004f, 0.001f, width * 0.5f - 0.0014f);
        InSteel().Block(port - 0.026f, port + 0.022f, 0.024f, 0.038f, 0.004f, 0.0012f, width * 0.5f - 0.0008f);
        InMetal(1.3f).Block(port - 0.034f, port + 0.036f, 0.0110f, 0.0180f, 0.004f, 0.001f, width * 0.5f);
        Side([new(port - 0.036f, 0.020f), new(port - 0.036f, 0.042f), new(port - 0.052f, 0.036f), new(port - 0.052f, 0.020f)], 0.008f, 0.002f, width * 0.5f);
        Pin(-0.034f, -0.004f, width * 0.96f).Pin(front - 0.016f, 0.008f, width * 0.98f, 0.0042f).Pin(0.018f, -0.006f, width * 0.95f, 0.0024f).Pin(back + 0.020f, 0.006f, width * 0.97f, 0.0036f);
        Block(-0.020f, 0.000f, 0.000f, 0.0045f, width + 0.005f, 0.001f).Block(well - deep - 0.014f, well - deep - 0.006f, -0.010f, 0.008f, width + 0.002f, 0.001f);
        // The handle that cocks it.
        InMetal(0.8f).Block(back - 0.009f, back + 0.002f, top - 0.010f, top - 0.001f, width * 0.9f, 0.002f);
        LeftSide(back, front, well, width * -0.5f);
        return Point("Eject", width * 0.5f + 0.004f, 0.031f, port);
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
        return Point("Muzzle", 0f, y, to);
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
        return Point("Muzzle", 0f, y, from + length);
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

    /// <summary>Two shells with ribs, fuller in the middle.</summary>
    public GunShaper RibbedForeEnd(float from, float to, float size = 0.052f)
    {
        InFurniture();
        var half = size * 0.5f;
        Side([new(from, Bore + half * 0.8f), new(to, Bore + half * 0.7f), new(to, Bore - half * 0.75f), new((from + to) * 0.5f, Bore - half * 1.08f), new(from, Bore - half * 0.95f)], size * 0.9f, 0.006f);
        InFurniture(0.72f);
        for (var at = from + 0.02f; at + 0.012f < to; at += 0.02f) Block(at, at + 0.006f, Bore - half * 0.55f, Bore + half * 0.45f, size * 0.9f + 0.003f, 0.001f);
        return Held(to, from, half);
    }

    /// <summary>A short wooden one.</summary>
    public GunShaper WoodForeEnd(float from, float to, float height = 0.046f, float width = 0.042f)
    {
        InFurniture();
        Side([new(from, Bore + 0.004f), new(to - 0.01f, Bore + 0.004f), new(to, Bore - 0.004f), new(to - 0.006f, Bore - height * 0.62f), new(from, Bore - height)], width, 0.007f);
        return Held(to, from, height * 0.80f);
    }

    /// <summary>A rail with its notches. Optics stand on it.</summary>
    public GunShaper TopRail(float from, float to, float top = 0.056f, float width = 0.021f)
    {
        InMetal(0.92f).Block(from, to, top - 0.002f, top + 0.004f, width * 0.78f, 0.001f);
        // Forty teeth with painted edges would be half of the gun's vertices.
        _mesh.EdgePaint = null;
        for (var at = from + 0.002f; at + 0.006f < to; at += 0.0105f) Block(at, at + 0.006f, top + 0.003f, top + 0.008f, width, 0.0012f);
        return Point("Rail", 0f, top + 0.008f, Math.Clamp(0.03f, from, to));
    }

    /// <summary>Sights on the rail that make room for an optic.</summary>
    /// <param name="top">The surface they stand on.</param>
    public GunShaper FlipSights(float rear, float front, float top = 0.064f, float height = 0.030f)
    {
        var line = top + height;
        Piece("Iron_Rear", new Vector3(0f, top, rear)).InMetal().Block(rear - 0.012f, rear + 0.010f, top, top + 0.008f, 0.022f, 0.0015f);
        Block(rear - 0.003f, rear + 0.002f, top + 0.006f, line - 0.0066f, 0.008f, 0.001f);
        Ring(rear, line, 0.0068f, 0.0013f);
        Pin(rear, top + 0.005f, 0.026f, 0.003f);
        Piece("Iron_Front", new Vector3(0f, top, front)).InMetal().Block(front - 0.010f, front + 0.012f, top, top + 0.008f, 0.022f, 0.0015f);
        Block(front - 0.002f, front + 0.002f, top + 0.006f, line, 0.0024f, 0.0004f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Block(front - 0.003f, front + 0.003f, top + 0.006f, line - 0.004f, 0.0022f, 0.0006f, side * 0.0088f);
            _mesh.Push(new Vector3(side * 0.0072f, line + 0.0005f, front), Look.Euler(0f, 0f, side * 28f)).BevelBox(Vector3.Zero, new Vector3(0.0022f, 0.011f, 0.006f), 0.0006f).Pop();
        }

        Painted(Color.Hex("#d8dcc0"), 1f, Furniture, 1f).Block(front - 0.0024f, front - 0.0016f, line - 0.0030f, line - 0.0004f, 0.0018f, 0.0001f);
        return Body().SightLine(line, rear, front);
    }

    /// <summary>A leaf with a notch; the front sight is on the barrel.</summary>
    public GunShaper Notch(float z, float top, float line)
    {
        InMetal(1.1f).Block(z - 0.012f, z + 0.010f, top - 0.003f, top + 0.004f, 0.020f, 0.001f);
        Block(z - 0.0015f, z + 0.0015f, top, line - 0.0042f, 0.018f, 0.0005f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(z - 0.0015f, z + 0.0015f, line - 0.0046f, line + 0.0004f, 0.0050f, 0.0005f, side * 0.0066f);
        return this;
    }

    /// <summary>A notch and a bead, part of the gun itself.</summary>
    public GunShaper OpenSights(float rear, float front, float rearTop, float frontTop, float line)
    {
        InMetal();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(rear - 0.004f, rear + 0.004f, rearTop - 0.002f, line + 0.0003f, 0.0042f, 0.0006f, side * 0.0054f);
        Block(rear - 0.004f, rear + 0.004f, rearTop - 0.002f, line - 0.0032f, 0.012f, 0.0006f);
        Block(front - 0.004f, front + 0.004f, frontTop - 0.002f, line, 0.0028f, 0.0005f);
        Painted(Color.Hex("#e8e2c0"), 1f, Furniture, 1f).Block(front - 0.0044f, front - 0.0038f, line - 0.0030f, line - 0.0006f, 0.0018f, 0.0001f);
        return SightLine(line, rear, front);
    }

    private GunShaper SightLine(float line, float rear, float front) => Point("SightRear", 0f, line, rear).Point("SightFront", 0f, line, front);

    /// <summary>Notes where the left hand holds and where things hang from.</summary>
    private GunShaper Held(float to, float from, float half) =>
        Point("GripL", 0f, Bore - half - 0.004f, Maths.Lerp(from, to, 0.55f)).Point("Under", 0f, Bore - half, Maths.Lerp(from, to, 0.62f));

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
