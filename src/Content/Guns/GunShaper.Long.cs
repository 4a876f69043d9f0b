namespace Quellor.Content;

/// <summary>Pieces of shotguns, bolt-action rifles and compact guns.</summary>
internal sealed partial class GunShaper
{
    /// <summary>A smooth receiver with its port and loading gate.</summary>
    /// <param name="tail">Height at which it runs out into the stock.</param>
    public GunShaper ShotgunBody(float back, float front, float top = 0.050f, float tail = 0.002f)
    {
        InMetal().Carved(
            (back - 0.006f, tail, tail - 0.024f, 0.024f, 0.2f), (back + 0.006f, Maths.Lerp(tail, top, 0.34f), tail - 0.030f, 0.031f, 0.36f), (back + 0.022f, Maths.Lerp(tail, top, 0.72f), Math.Min(-0.016f, tail - 0.026f), 0.037f, 0.46f),
            (back + 0.044f, Maths.Lerp(tail, top, 0.95f), -0.020f, 0.0405f, 0.56f), (back + 0.066f, top, -0.022f, 0.0410f, 0.62f), (front - 0.008f, top, -0.022f, 0.0410f, 0.62f), (front, top - 0.002f, -0.020f, 0.0385f, 0.6f));
        InShadow().Block(0.040f, 0.108f, 0.014f, 0.036f, 0.004f, 0.001f, 0.0190f).Block(0.030f, 0.105f, -0.0226f, -0.0200f, 0.020f, 0.0004f);
        InSteel().Rod(0.044f, 0.100f, 0.025f, 0.0085f, 14, x: 0.0134f).Rod(0.052f, 0.062f, 0.025f, 0.0032f, 8, x: 0.0235f);
        InMetal(1.3f).Pin(0.016f, -0.010f, 0.0408f).Pin(0.135f, -0.012f, 0.0408f);
        return Point("Socket_Eject", 0.024f, 0.028f, 0.075f).Point("Rail", 0f, top, 0.03f);
    }

    /// <summary>The barrel with the magazine below it.</summary>
    public GunShaper Tubes(float from, float barrel, float magazine, float radius = 0.0115f)
    {
        Barrel(from - 0.01f, barrel, radius);
        InMetal(1.1f).Rod(from - 0.01f, magazine, Bore - 0.029f, 0.0125f, 14).Rod(magazine, magazine + 0.014f, Bore - 0.029f, 0.0110f, 14);
        Side([new(magazine - 0.020f, Bore), new(magazine - 0.006f, Bore), new(magazine - 0.006f, Bore - 0.030f), new(magazine - 0.020f, Bore - 0.030f)], 0.012f, 0.002f);
        return this;
    }

    /// <summary>The fore-end that slides.</summary>
    public GunShaper Pump(float from, float to, int ribs)
    {
        var y = Bore - 0.029f;
        Piece("Slide", new Vector3(0f, y, from)).InFurniture();
        Side([new(from, y + 0.012f), new(to, y + 0.012f), new(to - 0.006f, y - 0.020f), new(from + 0.006f, y - 0.020f)], 0.044f, 0.009f);
        InFurniture(0.6f);
        for (var i = 0; i < ribs; i++)
        {
            var at = Maths.Lerp(from + 0.014f, to - 0.020f, i / (ribs - 1f));
            Block(at, at + 0.0045f, y - 0.0206f, y + 0.008f, 0.0446f, 0.0008f);
        }

        InMetal();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(from - 0.10f, from + 0.01f, y + 0.001f, y + 0.007f, 0.003f, 0.0005f, side * 0.0150f);
        return Body().Point("Socket_GripL", 0f, y - 0.024f, Maths.Lerp(from, to, 0.5f)).Point("Under", 0f, y - 0.014f, to + 0.03f);
    }

    /// <summary>A pierced cover over a barrel that gets hot.</summary>
    public GunShaper HeatShield(float from, float to)
    {
        InMetal(1.2f);
        _mesh.Push(new Vector3(0f, Bore, from)).Extrude([new(-0.0185f, 0f), new(-0.0145f, 0.016f), new(0f, 0.0215f), new(0.0145f, 0.016f), new(0.0185f, 0f)], to - from, 0.001f).Pop();
        InShadow();
        for (var at = from + 0.014f; at + 0.02f < to; at += 0.027f)
        {
            Block(at, at + 0.016f, Bore + 0.0195f, Bore + 0.0218f, 0.007f, 0.0004f);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Block(at, at + 0.016f, Bore + 0.004f, Bore + 0.010f, 0.0018f, 0.0004f, side * 0.0167f);
        }

        return this;
    }

    /// <summary>A round receiver with a bolt that is worked by hand.</summary>
    public GunShaper BoltAction(float back, float front, float radius = 0.0165f)
    {
        InMetal().Rod(back, front, Bore, radius, 18);
        InShadow().Block(0.030f, 0.115f, Bore - 0.004f, Bore + 0.009f, 0.006f, 0.001f, radius - 0.003f);
        Piece("Bolt", new Vector3(0f, Bore, 0.0f)).InSteel().Rod(back - 0.020f, 0.11f, Bore, radius * 0.62f, 14);
        _mesh.Loft([(new(0f, Bore, back - 0.004f), radius * 0.74f), (new(0f, Bore, back - 0.014f), radius * 0.72f), (new(0f, Bore, back - 0.017f), radius * 0.46f), (new(0f, Bore, back - 0.028f), radius * 0.42f), (new(0f, Bore, back - 0.031f), radius * 0.30f), (new(0f, Bore, back - 0.0315f), 0.001f)], 16, caps: false);
        _mesh.Cylinder(new Vector3(0.008f, Bore - 0.002f, -0.010f), new Vector3(0.050f, Bore - 0.030f, -0.018f), 0.0042f, 10).Sphere(new Vector3(0.054f, Bore - 0.033f, -0.019f), 0.0092f, 12);
        return Body().Point("Socket_Eject", radius + 0.006f, Bore + 0.004f, 0.07f);
    }

    public GunShaper BoxMagazine(float z, float top, float length)
    {
        Piece("Mag", new Vector3(0f, top, z)).InMetal(1.1f).Block(z - 0.036f, z + 0.036f, top - length, top + 0.006f, 0.024f, 0.003f);
        InFurniture(0.7f).Block(z - 0.038f, z + 0.038f, top - length - 0.006f, top - length + 0.004f, 0.028f, 0.002f);
        return Body();
    }

    /// <summary>A plain long box that everything else is fixed to.</summary>
    public GunShaper Chassis(float back, float front, float bottom = -0.010f, float top = 0.050f, float? belly = null)
    {
        if (belly is null) InMetal().Carved((back, top - 0.004f, 0.006f, 0.030f, 0.7f), (back + 0.008f, top, 0.004f, 0.0345f, 0.78f), (front - 0.010f, top, 0.004f, 0.0345f, 0.78f), (front, top - 0.006f, 0.010f, 0.027f, 0.7f));
        else InMetal().Block(back, front, bottom - 0.008f, Bore - 0.006f, 0.034f, 0.005f);
        if (belly is { } low)
        {
            InFurniture().Side([new(back + 0.01f, 0.008f), new(front, 0.014f), new(front, -0.004f), new(0.17f, low), new(-0.05f, low), new(back + 0.01f, -0.006f)], 0.040f, 0.006f);
            InShadow();
            for (var at = 0.20f; at + 0.04f < front; at += 0.058f) Block(at, at + 0.036f, -0.002f, 0.007f, 0.0406f, 0.0006f);
            return Held(front, 0.18f, Bore - low * 0.5f);
        }

        InFurniture().Side([new(back + 0.008f, 0.008f), new(front - 0.004f, 0.008f), new(front - 0.008f, -0.012f), new(0.066f, -0.016f), new(-0.044f, -0.016f), new(back + 0.008f, -0.002f)], 0.031f, 0.003f);
        InShadow().Block(0.030f, 0.075f, 0.020f, 0.040f, 0.003f, 0.0008f, 0.0160f);
        InSteel().Rod(0.032f, 0.070f, 0.030f, 0.0060f, 12, x: 0.0118f);
        InMetal(0.7f);
        for (var i = 0; i < 5; i++) Block(back + 0.012f + i * 0.007f, back + 0.0155f + i * 0.007f, 0.018f, 0.042f, 0.0348f, 0.0004f);
        return TopRail(back + 0.02f, front - 0.01f, top).Point("Socket_Eject", 0.02f, 0.03f, 0.05f).Point("Socket_GripL", -0.022f, -0.062f, 0.0f).Point("Under", 0f, -0.012f, front - 0.04f);
    }

    /// <summary>Everything behind the grip: a short gun with a long barrel.</summary>
    public GunShaper Bullpup(float back, float front)
    {
        InFurniture().Side([
            new(back, 0.050f), new(front - 0.06f, 0.054f), new(front, 0.040f), new(front, 0.014f), new(front - 0.035f, -0.006f), new(0.120f, -0.014f),
            new(0.056f, -0.020f), new(-0.030f, -0.021f), new(-0.068f, -0.036f), new(-0.110f, -0.046f), new(back, -0.070f),
        ], 0.044f, 0.009f);
        // Both hands hold upright grips.
        CarvedDown((-0.010f, -0.046f, 0.012f, 0.034f), (-0.034f, -0.050f, 0.000f, 0.0345f), (-0.062f, -0.056f, -0.008f, 0.036f), (-0.092f, -0.062f, -0.014f, 0.037f), (-0.104f, -0.060f, -0.020f, 0.033f));
        CarvedDown((-0.004f, 0.078f, 0.134f, 0.034f), (-0.026f, 0.077f, 0.120f, 0.034f), (-0.052f, 0.073f, 0.112f, 0.035f), (-0.068f, 0.072f, 0.108f, 0.034f), (-0.074f, 0.076f, 0.104f, 0.029f));
        InMetal().Block(back + 0.03f, front - 0.02f, 0.048f, 0.066f, 0.034f, 0.004f);
        InFurniture(0.65f);
        for (var i = 0; i < 5; i++) Block(-0.042f - i * 0.0016f, -0.014f - i * 0.0022f, -0.046f - i * 0.010f, -0.043f - i * 0.010f, 0.0366f, 0.0008f);
        ButtPad(back, 0.050f, -0.071f, 0.046f).Trigger(-0.028f, 0.018f, 0.066f, 0.026f);
        // Panels that break the large sides, and the screws that hold them.
        InFurniture(0.78f).Side([new(-0.200f, 0.040f), new(-0.085f, 0.042f), new(-0.070f, 0.004f), new(-0.110f, -0.026f), new(-0.200f, -0.044f)], 0.0464f, 0.0012f);
        Side([new(0.030f, 0.040f), new(0.130f, 0.040f), new(0.160f, 0.024f), new(0.120f, 0.004f), new(0.020f, 0.004f)], 0.0464f, 0.0012f);
        InShadow().Block(-0.155f, -0.100f, 0.012f, 0.034f, 0.0470f, 0.0006f);
        InMetal(1.3f).Pin(-0.190f, 0.030f, 0.0474f).Pin(-0.190f, -0.034f, 0.0474f).Pin(0.118f, 0.030f, 0.0474f).Pin(-0.045f, 0.020f, 0.0474f, 0.005f);
        return TopRail(-0.045f, front - 0.015f, 0.066f).Point("Socket_GripR", 0f, -0.070f, -0.024f).Point("Socket_GripL", 0f, -0.046f, 0.092f).Point("Foregrip", 0f, -0.046f, 0.092f).Point("Under", 0f, 0.004f, 0.150f).Point("Socket_Eject", 0.026f, 0.022f, -0.125f);
    }

    /// <summary>A clear magazine that lies along the top.</summary>
    public GunShaper TopMagazine(float back, float front, float y)
    {
        Piece("Mag", new Vector3(0f, y, back)).InFurniture(0.55f).Block(back, front - 0.14f, y - 0.002f, y + 0.020f, 0.036f, 0.005f);
        Painted(Color.Hex("#a98142"), 1f, Metal, 1.2f);
        for (var at = back + 0.012f; at + 0.005f < front - 0.15f; at += 0.0085f) _mesh.Cylinder(new Vector3(-0.0186f, y + 0.009f, at), new Vector3(0.0186f, y + 0.009f, at), 0.0034f, 7);
        return Body();
    }

    /// <summary>A telescope on two rings. One looks through its rear lens.</summary>
    public GunShaper BuiltInScope(float back, float front, float top, float radius)
    {
        var y = top + radius + 0.016f;
        Piece("Scope", new Vector3(0f, top, 0.05f));
        ScopeTube(back, front, y, radius);
        InMetal();
        foreach (var at in (ReadOnlySpan<float>)[Maths.Lerp(back, front, 0.30f), Maths.Lerp(back, front, 0.66f)])
        {
            Block(at - 0.009f, at + 0.009f, top - 0.004f, y - 0.010f, 0.024f, 0.002f);
            Rod(at - 0.009f, at + 0.009f, y, 0.0185f, 14);
        }

        return Body().SightLine(y, back, front);
    }

    private void ScopeTube(float back, float front, float y, float radius)
    {
        var length = front - back;
        InMetal(0.9f);
        _mesh.Loft([
            (new(0f, y, back), radius * 0.92f), (new(0f, y, back + length * 0.20f), radius * 0.92f), (new(0f, y, back + length * 0.26f), 0.0152f),
            (new(0f, y, back + length * 0.66f), 0.0152f), (new(0f, y, back + length * 0.80f), radius), (new(0f, y, front), radius)], 20);
        InMetal(1.2f).Rod(back + length * 0.12f, back + length * 0.19f, y, radius * 0.98f, 20);
        var turret = back + length * 0.46f;
        Block(turret - 0.016f, turret + 0.016f, y - 0.016f, y + 0.016f, 0.034f, 0.004f);
        _mesh.Cylinder(new Vector3(0f, y + 0.014f, turret), new Vector3(0f, y + 0.032f, turret), 0.0115f, 16).Cylinder(new Vector3(0.014f, y, turret), new Vector3(0.031f, y, turret), 0.0105f, 16);
        Painted(Color.Hex("#20364a"), 1f, Metal, 1f).Rod(front - 0.0005f, front + 0.0006f, y, radius * 0.86f, 20).Rod(back - 0.0006f, back + 0.0005f, y, radius * 0.78f, 20);
    }
}
