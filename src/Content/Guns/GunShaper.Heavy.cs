namespace Quellor.Content;

/// <summary>Pieces of machine guns and of older rifles.</summary>
internal sealed partial class GunShaper
{
    /// <summary>The lid over the belt.</summary>
    public GunShaper FeedCover(float back, float front, float top)
    {
        InMetal(1.12f);
        Side([new(back, top - 0.004f), new(front, top - 0.004f), new(front - 0.006f, top + 0.016f), new(back + 0.05f, top + 0.022f), new(back + 0.012f, top + 0.018f)], 0.050f, 0.005f);
        InMetal(0.8f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var i = 0; i < 3; i++) Block(back + 0.045f + i * 0.045f, back + 0.075f + i * 0.045f, top + 0.002f, top + 0.010f, 0.0025f, 0.0008f, side * 0.0255f);
        Pin(front - 0.008f, top + 0.004f, 0.062f, 0.006f);
        InSteel();
        return Block(-0.02f, 0.012f, 0.022f, 0.032f, 0.024f, 0.002f, 0.034f);
    }

    /// <summary>Two legs, folded back under the barrel.</summary>
    public GunShaper Bipod(float z)
    {
        Piece("Bipod", new Vector3(0f, Bore, z)).InMetal(0.95f).Block(z - 0.012f, z + 0.012f, Bore - 0.030f, Bore - 0.006f, 0.034f, 0.003f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            _mesh.Cylinder(new Vector3(side * 0.014f, Bore - 0.024f, z), new Vector3(side * 0.022f, Bore - 0.044f, z - 0.20f), 0.0055f, 8);
            _mesh.Cylinder(new Vector3(side * 0.0215f, Bore - 0.043f, z - 0.19f), new Vector3(side * 0.024f, Bore - 0.047f, z - 0.235f), 0.0040f, 8);
            _mesh.BevelBox(new Vector3(side * 0.0245f, Bore - 0.049f, z - 0.240f), new Vector3(0.014f, 0.008f, 0.018f), 0.002f);
        }

        return Body();
    }

    /// <summary>Barrels in a ring that turns; a motor behind them.</summary>
    public GunShaper RotaryBarrels(float from, float to, int count, float ring, float radius)
    {
        InMetal(1.1f).Rod(from - 0.10f, from, Bore, ring + radius + 0.016f, 16).Rod(from - 0.15f, from - 0.10f, Bore, ring + 0.004f, 16);
        Piece("Barrels", new Vector3(0f, Bore, from)).InMetal(0.9f);
        for (var i = 0; i < count; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / count);
            Vector3 at = new(cosine * ring, Bore + sine * ring, from), end = at with { Z = to };
            InMetal(0.9f)._mesh.Cylinder(at, end, radius, 9);
            InShadow()._mesh.Cylinder(end, end + Vector3.UnitZ * 0.0008f, radius * 0.6f, 7);
        }

        InMetal(1.25f);
        foreach (var part in (ReadOnlySpan<float>)[0.10f, 0.55f, 0.93f])
        {
            var z = Maths.Lerp(from, to, part);
            Rod(z, z + 0.024f, Bore, ring + radius + 0.007f, 16);
        }

        return Body().Point("Socket_Muzzle", 0f, Bore, to + 0.01f);
    }

    /// <summary>The handle by which a hot gun is carried. It lies down beside the barrel, or stands where the barrels leave no room.</summary>
    public GunShaper TopHandle(float z, float standing = 0f)
    {
        var (x, y) = standing > 0f ? (-0.030f, standing - 0.004f) : (-0.046f, Bore + 0.018f);
        InMetal();
        _mesh.Tube([new(-0.022f, Bore + 0.02f, z + 0.02f), new(x, y - 0.008f, z + 0.02f), new(x, y, z + 0.010f), new(x, y, z - 0.09f)], 0.0045f, 8);
        InFurniture();
        _mesh.Cylinder(new Vector3(x, y, z), new Vector3(x, y, z - 0.088f), 0.0105f, 12);
        return this;
    }

    /// <summary>A barrel in a pierced tube.</summary>
    public GunShaper CoolingJacket(float from, float to, float radius)
    {
        InMetal().Rod(from, to, Bore, radius, 18);
        Rod(from, from + 0.018f, Bore, radius + 0.004f, 18).Rod(to - 0.012f, to, Bore, radius + 0.002f, 18);
        InShadow();
        for (var at = from + 0.035f; at + 0.03f < to; at += 0.036f)
            for (var around = 0; around < 6; around++)
                _mesh.Push(new Vector3(0f, Bore, at), Look.Euler(0f, 0f, around * 60f + 30f)).BevelBox(new Vector3(0f, radius - 0.0008f, 0f), new Vector3(0.010f, 0.0024f, 0.020f), 0.0006f).Pop();
        return Held(Maths.Lerp(from, to, 0.6f), from, radius);
    }

    /// <summary>Carries the gun and holds its rear sight. Without it there is a rail.</summary>
    public GunShaper CarryHandle(float back, float front, float top)
    {
        var line = top + 0.060f;
        return Sight(() =>
        {
            InMetal(1.05f);
            Side([new(back, top - 0.004f), new(back + 0.004f, top + 0.050f), new(back + 0.035f, top + 0.052f), new(front - 0.012f, top + 0.038f), new(front, top - 0.004f), new(front - 0.020f, top - 0.004f), new(front - 0.028f, top + 0.022f), new(back + 0.040f, top + 0.030f), new(back + 0.030f, top - 0.004f)], 0.018f, 0.003f);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(back + 0.006f, back + 0.026f, top + 0.048f, line + 0.004f, 0.003f, 0.001f, side * 0.0095f);
            Ring(back + 0.016f, line, 0.0060f, 0.0018f);
        }, () => TopRail(back, front, top));
    }

    /// <summary>A front sight on the barrel, as high as the rear one. Its upper half comes off for an optic.</summary>
    public GunShaper FrontTower(float z, float line, float rear)
    {
        InMetal(1.05f).Rod(z - 0.024f, z + 0.018f, Bore, 0.0125f);
        return Sight(() => Tower(z, line), () => InMetal(1.05f).Block(z - 0.016f, z + 0.012f, Bore + 0.006f, Bore + 0.018f, 0.012f, 0.002f)).SightLine(line, rear, z);
    }

    /// <summary>One that stays, for a gun whose rear sight stands on the rail.</summary>
    public GunShaper FixedTower(float z, float line)
    {
        InMetal(1.05f).Rod(z - 0.024f, z + 0.018f, Bore, 0.0125f);
        Tower(z, line);
        return this;
    }

    private void Tower(float z, float line)
    {
        InMetal(1.05f).Side([new(z - 0.022f, Bore + 0.004f), new(z + 0.016f, Bore + 0.004f), new(z + 0.006f, line - 0.016f), new(z - 0.006f, line - 0.016f)], 0.012f, 0.002f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(z - 0.005f, z + 0.005f, line - 0.018f, line - 0.001f, 0.0022f, 0.0008f, side * 0.0080f);
        Block(z - 0.0015f, z + 0.0015f, line - 0.018f, line, 0.0032f, 0.0004f);
    }

    public GunShaper GasTube(float from, float to, float y)
    {
        InMetal().Rod(from, to, y, 0.0085f);
        Side([new(to - 0.012f, Bore), new(to + 0.012f, Bore), new(to + 0.004f, y + 0.009f), new(to - 0.014f, y + 0.009f)], 0.017f, 0.003f);
        InFurniture().Block(from + 0.02f, to - 0.075f, y - 0.012f, y + 0.011f, 0.034f, 0.008f);
        return this;
    }
}
