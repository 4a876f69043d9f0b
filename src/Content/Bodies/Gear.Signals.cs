namespace Quellor.Content;

/// <summary>What somebody carries who wants nobody else to hear or see anything.</summary>
internal static partial class Gear
{
    private const float RingUp = 2.02f, RingWide = 0.355f, RingBack = -0.315f;

    /// <summary>An aerial like a halo, as wide as his shoulders, on a humming box, and a lamp on top of it all.</summary>
    public static Mesh HaloAerial(string name, GearColors colors)
    {
        var (dark, hot) = (Color.Hex(colors.Dark), Color.Hex(colors.Accent));
        var load = colors.Moulded();
        load.BevelBox(new Vector3(0f, 1.30f, -0.270f), new Vector3(0.36f, 0.46f, 0.20f), 0.025f).BevelBox(new Vector3(0f, 1.56f, -0.270f), new Vector3(0.22f, 0.08f, 0.14f), 0.015f);
        // Coils on both sides, hot from work.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            load.Painted(dark, dark.Times(2f)).Cylinder(new Vector3(0.215f * side, 1.12f, -0.27f), new Vector3(0.215f * side, 1.50f, -0.27f), 0.036f, 10);
            load.Painted(hot, hot.Times(1.3f));
            for (var i = 0; i < 7; i++) load.Cylinder(new Vector3(0.215f * side, 1.145f + i * 0.05f, -0.27f), new Vector3(0.215f * side, 1.167f + i * 0.05f, -0.27f), 0.052f, 10);
        }

        load.Painted(dark, dark.Times(2f));
        for (var i = 0; i < 4; i++) load.BevelBox(new Vector3(0f, 1.17f + i * 0.08f, -0.375f), new Vector3(0.25f, 0.030f, 0.014f), 0.004f);
        load.Cylinder(new Vector3(0f, 1.58f, -0.285f), new Vector3(0f, RingUp - RingWide, RingBack), 0.026f, 8);

        Span<Vector3> ring = stackalloc Vector3[25];
        for (var i = 0; i < ring.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 24f * MathF.Tau);
            ring[i] = new Vector3(sin * RingWide, RingUp - cos * RingWide, RingBack);
        }

        load.Painted(dark, dark.Times(2.2f)).Tube(ring, 0.026f, 7, caps: false);
        load.Painted(hot, hot.Times(1.3f));
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) / 8f * MathF.Tau);
            var way = new Vector3(sin, -cos, 0f);
            load.Push(new Vector3(0f, RingUp, RingBack) + way * RingWide, Look.Euler(0f, 0f, -(i + 0.5f) * 45f)).BevelBox(default, new Vector3(0.085f, 0.070f, 0.070f), 0.012f).Pop();
        }

        load.Painted(dark, dark.Times(2f));
        foreach (var turn in (ReadOnlySpan<float>)[45f, 135f])
        {
            var way = Look.Euler(0f, 0f, turn).Up() * (RingWide - 0.02f);
            load.Cylinder(new Vector3(0f, RingUp, RingBack) - way, new Vector3(0f, RingUp, RingBack) + way, 0.009f, 5);
        }

        load.Cylinder(new Vector3(0f, RingUp + RingWide, RingBack), new Vector3(0f, RingUp + RingWide + 0.16f, RingBack), 0.014f, 6);
        load.Painted(new Color(1f, 0.22f, 0.14f)).Sphere(new Vector3(0f, RingUp + RingWide + 0.18f, RingBack), 0.036f, 8);
        return OnBack(name, load);
    }

    /// <summary>Where the lamp is.</summary>
    public static void WhipTip(Skeleton body)
    {
        var tip = new SceneObject("WhipTip", body.Transform);
        tip.Transform.LocalPosition = new Vector3(0f, RingUp + RingWide + 0.18f, RingBack);
        tip.Transform.SetParent(body.Bone(HumanBone.UpperChest));
    }

    /// <summary>Cups over the ears, a tube before one eye, and a hood of wire mesh over it all.</summary>
    public static Mesh ListenersHead(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Cloth) };
        var head = worn.On(HumanBone.Head);
        worn.Skin(
        [
            new(new(0f, 1.500f, -0.020f), new(0.128f, 0f, 0f), new(0f, -0.020f, 0.110f), worn.Between(HumanBone.UpperChest, HumanBone.Neck, 0.5f)), new(new(0f, 1.590f, -0.022f), new(0.098f, 0f, 0f), new(0f, -0.008f, 0.100f), worn.Between(HumanBone.Neck, HumanBone.Head, 0.5f)),
            new(new(0f, 1.700f, -0.022f), new(0.100f, 0f, 0f), new(0f, 0.012f, 0.112f), head), new(new(0f, 1.790f, -0.016f), new(0.084f, 0f, 0f), new(0f, 0.020f, 0.108f), head), new(new(0f, 1.832f, -0.014f), new(0.034f, 0f, 0f), new(0f, 0.006f, 0.048f), head),
        ], 12);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            kit.Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.5f)).Cylinder(new Vector3(0.092f * side, 1.682f, -0.008f), new Vector3(0.152f * side, 1.682f, -0.008f), 0.062f, 14);
            kit.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0.151f * side, 1.682f, -0.008f), new Vector3(0.157f * side, 1.682f, -0.008f), 0.036f, 12);
        }

        kit.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f)).BevelBox(new Vector3(0f, 1.700f, 0.096f), new Vector3(0.150f, 0.060f, 0.034f), 0.012f);
        kit.Cylinder(new Vector3(-0.036f, 1.700f, 0.108f), new Vector3(-0.036f, 1.700f, 0.170f), 0.028f, 12);
        kit.Painted(new Color(1f, 0.30f, 0.18f)).Cylinder(new Vector3(-0.036f, 1.700f, 0.170f), new Vector3(-0.036f, 1.700f, 0.175f), 0.022f, 12);
        worn.Append(kit, _ => head);
        return worn.Build(name);
    }
}
