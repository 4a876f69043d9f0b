namespace Quellor.Content;

/// <summary>What people wear who come by night and leave no name: flat black plates with edges that lead every look away.</summary>
internal static partial class Gear
{
    /// <summary>A smooth helmet without a face, only a line of cold light. Each of a cell has a crest of his own.</summary>
    /// <param name="crest">0 one fin, as the leader has; 1 two; 2 a flat brim behind.</param>
    public static Mesh FacelessHelmet(string name, GearColors colors, int crest)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        worn.Skin(
        [
            new(new(0f, 1.555f, 0.018f), new(0.070f, 0f, 0f), new(0f, 0.010f, 0.094f), head, 0.3f), new(new(0f, 1.610f, 0.016f), new(0.094f, 0f, 0f), new(0f, 0.006f, 0.122f), head, 0.3f),
            new(new(0f, 1.700f, 0.004f), new(0.108f, 0f, 0f), new(0f, 0.012f, 0.136f), head, 0.2f), new(new(0f, 1.785f, -0.012f), new(0.096f, 0f, 0f), new(0f, 0.022f, 0.130f), head, 0.2f),
            new(new(0f, 1.838f, -0.026f), new(0.056f, 0f, 0f), new(0f, 0.020f, 0.086f), head, 0.1f), new(new(0f, 1.850f, -0.032f), new(0.020f, 0f, 0f), new(0f, 0.006f, 0.034f), head),
        ], 12);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2.2f)).BevelBox(new Vector3(0f, 1.698f, 0.120f), new Vector3(0.180f, 0.040f, 0.040f), 0.012f);
        kit.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 1.700f, 0.140f), new Vector3(0.150f, 0.012f, 0.008f), 0.002f);
        kit.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2.6f));
        // Seen from the side, they rise and lean back.
        ReadOnlySpan<Vector2> fin = [new(0.080f, 0f), new(-0.020f, 0.060f), new(-0.190f, 0.190f), new(-0.150f, 0.040f), new(-0.090f, -0.060f)];
        if (crest == 0) kit.Push(new Vector3(0f, 1.835f, 0f), Look.Yaw(-90f)).Extrude(fin, 0.022f, 0.005f).Pop();
        else if (crest == 1)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) kit.Push(new Vector3(0.072f * side, 1.795f, -0.01f), Look.Euler(0f, 0f, -26f * side) * Look.Yaw(-90f)).Extrude(fin, 0.018f, 0.004f).Pop();
        else kit.Push(new Vector3(0f, 1.700f, -0.165f), Look.Euler(22f, 0f)).BevelBox(default, new Vector3(0.290f, 0.022f, 0.190f), 0.008f).Pop();
        worn.Append(kit, _ => head);
        return worn.Build(name);
    }

    /// <summary>Plates like the wings of a ray over the shoulders, a flat case on the back, and the coil of the rope on which he came.</summary>
    public static Mesh ShadowPlates(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var plates = new MeshBuilder().Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // From the neck over the shoulder to a point that stands out behind it.
            plates.Push(new Vector3(0.120f * side, 1.500f, -0.010f), Look.Euler(-12f, 0f, 14f * side) * Look.Around(Vector3.UnitX, 90f));
            plates.Extrude(side > 0f ? [new(0f, 0.130f), new(0.190f, 0.060f), new(0.370f, -0.240f), new(0.150f, -0.110f), new(0f, -0.100f)] : [new(0f, 0.130f), new(0f, -0.100f), new(-0.150f, -0.110f), new(-0.370f, -0.240f), new(-0.190f, 0.060f)], 0.024f, 0.006f).Pop();
        }

        plates.Extruded(new Vector3(0f, 1.285f, 0.135f), [new(-0.145f, 0.140f), new(0.145f, 0.140f), new(0.110f, -0.090f), new(0f, -0.190f), new(-0.110f, -0.090f)], 0.040f, 0.012f);
        plates.BevelBox(new Vector3(0f, 1.30f, -0.195f), new Vector3(0.270f, 0.400f, 0.075f), 0.020f);
        plates.Painted(Color.Hex(colors.Accent).Times(0.8f)).BevelBox(new Vector3(0f, 1.45f, -0.236f), new Vector3(0.120f, 0.010f, 0.006f), 0.002f);
        worn.Append(plates, _ => worn.On(HumanBone.UpperChest));

        Span<Vector3> coil = stackalloc Vector3[17];
        var rope = new MeshBuilder();
        for (var turn = 0; turn < 3; turn++)
        {
            for (var i = 0; i < coil.Length; i++)
            {
                var (sin, cos) = MathF.SinCos(i / 16f * MathF.Tau);
                coil[i] = new Vector3(0.235f + 0.018f * turn, 0.900f + cos * (0.118f - 0.008f * turn), -0.045f + sin * (0.098f - 0.006f * turn));
            }

            rope.Painted(Color.Hex(colors.Cloth).Times(1.5f + 0.2f * turn)).Tube(coil, 0.015f, 6, caps: false);
        }

        worn.Append(rope, _ => worn.On(HumanBone.Hips));
        Belt(worn, colors);
        return worn.Build(name);
    }
}
