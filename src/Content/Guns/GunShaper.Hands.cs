namespace Quellor.Content;

/// <summary>Grips, triggers, stocks and magazines: what hands and shoulders touch.</summary>
internal sealed partial class GunShaper
{
    /// <summary>A pistol grip with its trigger and guard.</summary>
    public GunShaper Grip(float top = -0.014f, float length = 0.104f, float depth = 0.046f, float width = 0.031f, float lean = 0.34f, bool trigger = true)
    {
        float Back(float down) => -0.026f - down * lean;
        InFurniture().CarvedDown(
            (top + 0.002f, Back(0f) - 0.009f, Back(0f) + depth, width * 0.94f), (top - 0.016f, Back(0.016f) + 0.001f, Back(0.016f) + depth * 0.95f, width * 0.95f),
            (top - 0.034f, Back(0.034f) + 0.001f, Back(0.034f) + depth * 0.88f, width), (top - 0.060f, Back(0.060f) - 0.002f, Back(0.060f) + depth * 0.94f, width * 1.04f),
            (top - length + 0.012f, Back(length - 0.012f) - 0.002f, Back(length - 0.012f) + depth * 0.97f, width * 1.05f), (top - length, Back(length) - 0.001f, Back(length) + depth * 0.96f, width * 0.99f));
        InFurniture(0.7f);
        for (var down = 0.030f; down < length - 0.012f; down += 0.0095f) Block(Back(down) + depth * 0.22f, Back(down) + depth * 0.70f, top - down - 0.0030f, top - down, width * 1.04f + 0.0004f, 0.0008f);
        if (trigger) Trigger(top);
        return Point("Socket_GripR", 0f, top - 0.055f, Back(0.055f) + depth * 0.5f);
    }

    public GunShaper Trigger(float top = -0.016f, float from = 0.010f, float to = 0.070f, float drop = 0.034f)
    {
        InMetal();
        Bow(0.0027f, new(to, top + 0.003f), new(to + 0.001f, top - drop * 0.45f), new(to - 0.006f, top - drop * 0.88f), new(to - 0.020f, top - drop),
            new(from + 0.018f, top - drop), new(from + 0.004f, top - drop * 0.86f), new(from - 0.004f, top - drop * 0.4f), new(from - 0.006f, top + 0.003f));
        InSteel();
        Side([new(from + 0.020f, top + 0.002f), new(from + 0.029f, top + 0.002f), new(from + 0.026f, top - 0.012f), new(from + 0.031f, top - 0.024f), new(from + 0.027f, top - 0.025f), new(from + 0.020f, top - 0.012f)], 0.006f, 0.001f);
        return this;
    }

    /// <summary>A magazine that bends forward as it goes down. It hangs from its top.</summary>
    public GunShaper Magazine(float z, float top, float length, float depth = 0.062f, float width = 0.026f, float bend = 20f, bool metal = false)
    {
        Piece("Mag", new Vector3(0f, top, z));
        if (metal) InMetal(1.1f);
        else InFurniture(0.9f);
        // Ribs are pressed into its sides from the well downwards.
        Span<(float Down, float Grow)> rows = stackalloc (float, float)[3 + 5 * 4];
        (rows[0], rows[1]) = ((0f, 0f), (0.22f, 0f));
        for (var rib = 0; rib < 5; rib++)
        {
            var at = 0.28f + rib * 0.135f;
            for (var i = 0; i < 4; i++) rows[2 + rib * 4 + i] = (at + (i is 0 ? 0f : i is 1 ? 0.014f : i is 2 ? 0.072f : 0.086f), i is 1 or 2 ? 0.0024f : 0f);
        }

        rows[^1] = (1f, 0f);
        Bent(z, top, length, depth, width, bend, 0.70f, rows);
        if (metal) InMetal(0.85f);
        else InFurniture(0.7f);
        return Bent(z, top, length, depth + 0.007f, width + 0.006f, bend, 0.80f, [(0.965f, -0.001f), (0.972f, 0f), (1.022f, 0f), (1.03f, -0.002f)]).Body();
    }

    /// <summary>A round one under the gun.</summary>
    public GunShaper Drum(float z, float top, float radius, float depth = 0.062f)
    {
        Piece("Mag", new Vector3(0f, top, z)).InMetal(1.2f).Block(z - 0.028f, z + 0.028f, top - 0.03f, top, 0.028f);
        Rod(z - depth * 0.5f, z + depth * 0.5f, top - 0.022f - radius, radius, 24);
        InMetal(0.9f).Rod(z - depth * 0.5f - 0.003f, z + depth * 0.5f + 0.003f, top - 0.022f - radius, radius * 0.62f, 20);
        InSteel().Rod(z - depth * 0.5f - 0.006f, z + depth * 0.5f + 0.006f, top - 0.022f - radius, radius * 0.14f, 10);
        return Body();
    }

    /// <summary>A box that feeds a belt into the side of a machine gun.</summary>
    public GunShaper BeltBox(float z, float top, float length, float height, float width = 0.086f)
    {
        Piece("Mag", new Vector3(0f, top, z)).InCanister(1f).Block(z - length * 0.5f, z + length * 0.5f, top - height, top - 0.012f, width, 0.007f, -0.012f);
        InCanister(0.75f);
        _mesh.EdgePaint = null;
        for (var i = 0; i < 4; i++) Block(z - length * 0.42f + i * length * 0.24f, z - length * 0.34f + i * length * 0.24f, top - height * 0.9f, top - 0.03f, width + 0.004f, 0.0015f, -0.012f);
        InMetal().Block(z - length * 0.30f, z + length * 0.30f, top - 0.014f, top, width * 0.6f, 0.002f, -0.012f);
        // The first rounds of the belt, on their way in.
        for (var i = 0; i < 5; i++)
        {
            Painted(Color.Hex("#a07a36"), 1f, Metal, 1.3f);
            var at = new Vector3(-0.052f + i * 0.0095f, top + 0.006f + i * 0.0042f, z);
            _mesh.Cylinder(at + new Vector3(0f, 0f, -0.026f), at + new Vector3(0f, 0f, 0.014f), 0.0044f, 8).Cylinder(at + new Vector3(0f, 0f, 0.014f), at + new Vector3(0f, 0f, 0.028f), 0.0036f, 8, 0.0006f);
        }

        return Body();
    }

    /// <summary>A stock that slides on a tube.</summary>
    public GunShaper SlidingStock(float front, float back, float y = 0.026f)
    {
        InMetal().Rod(back + 0.04f, front + 0.006f, y, 0.0145f, 14);
        Rod(front - 0.010f, front + 0.001f, y, 0.0185f, 14);
        InFurniture();
        Side([new(back + 0.125f, y + 0.020f), new(back, y + 0.024f), new(back, y - 0.092f), new(back + 0.020f, y - 0.094f), new(back + 0.038f, y - 0.050f), new(back + 0.118f, y - 0.022f)], 0.034f, 0.006f);
        InShadow();
        Side([new(back + 0.092f, y - 0.020f), new(back + 0.034f, y - 0.020f), new(back + 0.030f, y - 0.046f)], 0.0348f, 0.0004f);
        return ButtPad(back, y + 0.025f, y - 0.095f, 0.036f);
    }

    /// <summary>One piece from receiver to shoulder.</summary>
    /// <param name="drop">How far its heel lies below the receiver.</param>
    public GunShaper SolidStock(float front, float back, float top = 0.040f, float bottom = -0.010f, float drop = 0.012f, float height = 0.125f, float width = 0.038f)
    {
        var heel = top - drop;
        InFurniture().Carved(
            (front, top, bottom, width * 0.94f, 0.6f), (front - 0.025f, top - drop * 0.1f, bottom - 0.002f, width, 0.5f),
            (Maths.Lerp(front, back, 0.42f), top - drop * 0.45f, bottom - 0.014f, width * 0.95f, 0.36f), (Maths.Lerp(front, back, 0.72f), heel, heel - height * 0.84f, width * 0.98f, 0.34f),
            (back + 0.012f, heel, heel - height, width * 1.02f, 0.42f), (back, heel, heel - height, width * 1.02f, 0.42f));
        return ButtPad(back, top - drop + 0.001f, top - drop - height - 0.001f, width);
    }

    /// <summary>The old way: stock and grip in one sweep of wood.</summary>
    /// <param name="front">Where the wood begins: before the trigger on rifles, behind it on shotguns.</param>
    public GunShaper RifleStock(float front, float back, float top = 0.020f, float width = 0.040f)
    {
        ReadOnlySpan<(float Z, float Top, float Bottom, float Width, float Square)> sweep =
        [
            (0.200f, top, -0.023f, width * 0.96f, 0.55f), (0.080f, top, -0.026f, width, 0.5f), (0.020f, top - 0.002f, -0.031f, width * 0.96f, 0.36f),
            (-0.012f, top - 0.006f, -0.046f, width * 0.90f, 0.2f), (-0.042f, 0.006f, -0.066f, width * 0.86f, 0.1f), (-0.070f, -0.005f, -0.070f, width * 0.84f, 0.08f),
            (-0.098f, 0f, -0.063f, width * 0.86f, 0.12f), (-0.135f, 0.006f, -0.068f, width * 0.92f, 0.2f), (Maths.Lerp(-0.135f, back, 0.55f), 0.007f, -0.090f, width * 0.98f, 0.28f),
            (back + 0.010f, 0.004f, -0.112f, width * 1.02f, 0.36f), (back, 0.004f, -0.112f, width * 1.02f, 0.36f),
        ];
        var first = 1;
        while (sweep[first].Z > front - 0.004f) first++;
        var rows = sweep[(first - 1)..].ToArray();
        var part = Maths.InverseLerp(rows[0].Z, rows[1].Z, front);
        rows[0] = (front, Maths.Lerp(rows[0].Top, rows[1].Top, part), Maths.Lerp(rows[0].Bottom, rows[1].Bottom, part), Maths.Lerp(rows[0].Width, rows[1].Width, part), Maths.Lerp(rows[0].Square, rows[1].Square, part));
        InFurniture().Carved(rows);
        return ButtPad(back, 0.005f, -0.113f, width).Trigger(-0.024f, 0.002f, 0.070f).Point("Socket_GripR", 0f, -0.046f, -0.050f);
    }

    /// <summary>Two bent rods and a plate.</summary>
    public GunShaper WireStock(float front, float back, float y = 0.028f)
    {
        InMetal(1.1f);
        foreach (var side in (ReadOnlySpan<float>)[-0.014f, 0.014f])
            _mesh.Tube([new(side, y, front + 0.01f), new(side, y, back + 0.02f), new(side, y - 0.012f, back + 0.004f), new(side, y - 0.10f, back + 0.004f)], 0.0042f, 8);
        Block(front - 0.006f, front + 0.014f, y - 0.014f, y + 0.010f, 0.040f);
        return ButtPad(back, y + 0.004f, y - 0.108f, 0.040f);
    }

    /// <summary>For long shots: a frame with a cheek piece and a screw for everything.</summary>
    public GunShaper PrecisionStock(float front, float back)
    {
        InFurniture();
        Block(back + 0.02f, front, 0.002f, 0.028f, 0.032f, 0.005f);
        Side([new(back + 0.06f, 0.004f), new(back + 0.001f, 0.030f), new(back + 0.001f, -0.098f), new(back + 0.04f, -0.098f), new(back + 0.05f, -0.060f), new(front - 0.05f, -0.020f), new(front - 0.01f, 0.004f)], 0.034f, 0.006f);
        InFurniture(1.15f).Block(back + 0.05f, front - 0.04f, 0.036f, 0.058f, 0.036f, 0.008f);
        InMetal(1.4f);
        foreach (var at in (ReadOnlySpan<float>)[back + 0.08f, front - 0.07f]) _mesh.Cylinder(new Vector3(0f, 0.02f, at), new Vector3(0f, 0.04f, at), 0.005f, 8);
        Pin(back + 0.075f, 0.015f, 0.046f, 0.008f);
        return ButtPad(back, 0.034f, -0.102f, 0.038f);
    }

    /// <summary>Painted steel, as ammunition boxes are.</summary>
    private GunShaper InCanister(float light) => Painted(Color.Hex("#3c4134"), light, Metal, 1.7f);

    private GunShaper ButtPad(float back, float top, float bottom, float width)
    {
        return Painted(Color.Hex("#1a1a1b"), 1f, Furniture, 1.5f)
            .Carved((back + 0.002f, top, bottom, width * 1.03f, 0.5f), (back - 0.010f, top, bottom, width * 1.03f, 0.5f), (back - 0.016f, top - 0.004f, bottom + 0.004f, width * 0.86f, 0.5f));
    }

    /// <summary>A skin along an arc that begins at the top and bends forward. Rows are shares of the length, and metres to grow.</summary>
    private GunShaper Bent(float z, float top, float length, float depth, float width, float bend, float square, ReadOnlySpan<(float Down, float Grow)> rows)
    {
        var turn = Math.Max(bend, 0.5f) * Maths.DegreesToRadians / length;
        Span<MeshBuilder.Section> sections = stackalloc MeshBuilder.Section[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var (sine, cosine) = MathF.SinCos(turn * rows[i].Down * length);
            var middle = new Vector3(0f, top - sine / turn, z + (1f - cosine) / turn);
            sections[i] = new(middle, new Vector3((width + rows[i].Grow) * 0.5f, 0f, 0f), new Vector3(0f, sine, cosine) * ((depth + rows[i].Grow * 0.4f) * 0.5f), square);
        }

        _mesh.Skin(sections, 16);
        return this;
    }

    /// <summary>A wire stock folded forward along the left side, for a gun that is held like a pistol.</summary>
    public GunShaper FoldedStock(float back, float front, float y)
    {
        InMetal(1.1f);
        foreach (var height in (ReadOnlySpan<float>)[y, y - 0.022f])
            _mesh.Tube([new(-0.012f, height, back - 0.004f), new(-0.022f, height, back - 0.006f), new(-0.0245f, height, back + 0.006f), new(-0.0245f, height, front)], 0.0030f, 8);
        Painted(Color.Hex("#1a1a1b"), 1f, Furniture, 1.5f).Block(front - 0.002f, front + 0.010f, y - 0.040f, y + 0.010f, 0.010f, 0.003f, -0.0250f);
        return this;
    }
}
