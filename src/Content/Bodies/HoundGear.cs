namespace Quellor.Content;

/// <summary>What dogs wear.</summary>
internal static class HoundGear
{
    /// <summary>A vest with a handle; the rest of it is the signal.</summary>
    public static void Harness(Sculptor dog)
    {
        dog.Paint = Color.Hex("#2c3134");
        Around(dog, -0.060f, 0.130f, 1.055f);
        dog.Paint = Color.Hex("#191b1d");
        Around(dog, -0.062f, -0.042f, 1.085f);
        Around(dog, 0.112f, 0.134f, 1.085f);
        var handle = new MeshBuilder().Painted(Color.Hex("#141517"));
        handle.Tube([new(0f, 0.668f, 0.100f), new(0f, 0.697f, 0.085f), new(0f, 0.699f, 0.010f), new(0f, 0.668f, -0.005f)], 0.007f, 6);
        dog.Append(handle, at => HoundSkin.TrunkPull(dog, at.Z));
    }

    /// <summary>The collar and a stripe on either side of the vest, which light up before he leaps.</summary>
    public static Mesh Signal(string name)
    {
        var signal = new Sculptor(HoundLayout.Hound) { Paint = Color.Hex("#a02c1c") };
        var collar = signal.Between("Neck", "Throat", 0.55f);
        var way = Vector3.Normalize(new Vector3(0f, 0.72f, 0.69f));
        var up = Vector3.Normalize(Vector3.Cross(way, Vector3.UnitX));
        Vector3 At(float along) => new Vector3(0f, 0.682f, 0.282f) + way * along;
        signal.Skin([new(At(-0.014f), new(0.068f, 0f, 0f), up * 0.084f, collar), new(At(0.014f), new(0.065f, 0f, 0f), up * 0.080f, collar)], 12);
        var stripes = new MeshBuilder().Painted(signal.Paint);
        for (var side = -1; side <= 1; side += 2)
            stripes.Push(new Vector3(0.100f * side, 0.608f, 0.036f), Look.Euler(0f, 0f, 32f * side)).BevelBox(Vector3.Zero, new(0.010f, 0.020f, 0.135f), 0.003f).Pop();
        signal.Append(stripes, at => HoundSkin.TrunkPull(signal, at.Z));
        return signal.Build(name);
    }

    /// <summary>Two blocks taped to the vest, wired to a lamp.</summary>
    public static Mesh Charge(string name)
    {
        var charge = new Sculptor(HoundLayout.Hound);
        var kit = new MeshBuilder();
        for (var side = -1; side <= 1; side += 2)
        {
            kit.Push(new Vector3(0.066f * side, 0.664f, 0.030f), Look.Euler(0f, 0f, -24f * side));
            kit.Painted(Color.Hex("#8d7f5c"), Color.Hex("#a89a76")).BevelBox(Vector3.Zero, new(0.070f, 0.056f, 0.170f), 0.006f);
            kit.Painted(Color.Hex("#7d1712"));
            foreach (var z in (ReadOnlySpan<float>)[-0.052f, 0.052f]) kit.BevelBox(new(0f, 0.001f, z), new(0.074f, 0.060f, 0.020f), 0.003f);
            kit.Pop();
            kit.Painted(Color.Hex("#c9a227")).Tube([new(0.070f * side, 0.694f, 0.060f), new(0.040f * side, 0.722f, 0.065f), new(0.012f * side, 0.716f, 0.040f)], 0.0035f, 5);
        }

        kit.Painted(Color.Hex("#1b1d1f"), Color.Hex("#3a3f42")).BevelBox(new(0f, 0.703f, 0.035f), new(0.052f, 0.024f, 0.062f), 0.004f);
        kit.Painted(Color.Hex("#d0301c")).Ellipsoid(new(0f, 0.719f, 0.035f), new(0.011f, 0.010f, 0.011f), 8);
        charge.Append(kit, at => HoundSkin.TrunkPull(charge, at.Z));
        return charge.Build(name);
    }

    /// <summary>A strap that lies on the trunk.</summary>
    private static void Around(Sculptor dog, float from, float to, float loose)
    {
        Sculptor.Ring Ring(float z)
        {
            var next = Math.Max(1, Array.FindIndex(HoundSkin.Barrel, row => row.Z >= z));
            var (a, b) = (HoundSkin.Barrel[next - 1], HoundSkin.Barrel[next]);
            var part = Maths.InverseLerp(a.Z, b.Z, z);
            return new(new(0f, Maths.Lerp(a.Y, b.Y, part), z), new(Maths.Lerp(a.Width, b.Width, part) * loose, 0f, 0f), new(0f, Maths.Lerp(a.Depth, b.Depth, part) * loose, 0f), HoundSkin.TrunkPull(dog, z), 0.14f);
        }

        dog.Skin([Ring(from), Ring(Maths.Lerp(from, to, 0.33f)), Ring(Maths.Lerp(from, to, 0.67f)), Ring(to)], HoundSkin.TrunkSides);
    }
}
