namespace Quellor.Content;

/// <summary>Plants of dry places, around their foot, in colours of their own.</summary>
internal static class DesertPlants
{
    /// <summary>The leaves and fruit of a date palm; <see cref="PalmTrunk"/> carries them.</summary>
    public static Mesh PalmCrown(float height, int seed)
    {
        var dice = new Dice(seed + 40);
        var shape = new MeshBuilder();
        var top = Stem(height, seed, 1f);
        const int Fronds = 17;
        for (var i = 0; i < Fronds; i++)
        {
            // The oldest hang down, dry.
            var age = (float)i / Fronds;
            var way = Look.Yaw(i * 137.5f + dice.Range(-12f, 12f)).Forward();
            var aside = new Vector3(way.Z, 0f, -way.X);
            float reach = height * 0.12f + dice.Range(1.5f, 2f), rise = Maths.Lerp(1.5f, -0.35f, age), sag = Maths.Lerp(1.3f, 2.3f, age);
            Vector3 Rib(float share) => top + way * (reach * share * (1f - 0.16f * share)) + Vector3.UnitY * (rise * share - sag * share * share);
            var green = Color.Lerp(Color.Hex("#7d9457"), Color.Hex("#b08f56"), Maths.Clamp01((age - 0.62f) * 3.4f)).Times(dice.Range(0.8f, 1.05f));
            const int Leaflets = 11;
            for (var leaf = 0; leaf < Leaflets; leaf++)
            {
                float near = (leaf + 0.6f) / (Leaflets + 0.6f), far = (leaf + 1.75f) / (Leaflets + 0.6f);
                var wide = 0.52f * MathF.Sin(MathF.PI * Maths.Clamp01(near * 0.82f + 0.14f));
                Vector3 a = Rib(near), b = Rib(Math.Min(1f, near + 0.09f));
                foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                {
                    var tip = Rib(Math.Min(1.05f, far)) + aside * (side * wide) - Vector3.UnitY * (wide * 0.42f);
                    shape.Paint = green.Times(side > 0f ? 1f : 0.82f);
                    shape.Triangle(a, b, tip, Vector3.UnitY).Triangle(a, b, tip, -Vector3.UnitY);
                }
            }
        }

        shape.Painted(Color.Hex("#b9783a"));
        for (var i = 0; i < 4; i++) shape.Ellipsoid(top + Look.Yaw(i * 95f).Forward() * 0.28f - Vector3.UnitY * 0.42f, new Vector3(0.12f, 0.26f, 0.12f), 6);
        return shape.Build("Palm");
    }

    /// <summary>What carries such a crown, to be worn with <see cref="Surfaces.PalmBark"/>: thick at its foot, rough below the leaves.</summary>
    public static Mesh PalmTrunk(float height, int seed)
    {
        Span<(Vector3, float)> rings = new (Vector3, float)[9];
        for (var i = 0; i < rings.Length; i++)
        {
            var share = i / (rings.Length - 1f);
            rings[i] = (Stem(height, seed, share * share) - Vector3.UnitY * 0.05f, 0.145f + 0.11f * MathF.Exp(-share * share * 22f) + 0.05f * Maths.Clamp01(share * 6f - 5f));
        }

        return new MeshBuilder().Loft(rings, 9, caps: false).Build("Palm trunk");
    }

    private static Vector3 Stem(float height, int seed, float share)
    {
        var dice = new Dice(seed + 70);
        return new Vector3(dice.Range(-0.1f, 0.1f) * share * share, share, dice.Range(-0.1f, 0.1f) * share * share) * height;
    }

    /// <summary>A ball of bare twigs, about as high as a knee.</summary>
    public static Mesh Scrub(int seed)
    {
        var dice = new Dice(seed + 4);
        var shape = new MeshBuilder();
        for (var i = 0; i < 26; i++)
        {
            var way = (Look.Yaw(i * 137.5f).Forward() * dice.Range(0.35f, 1f) + Vector3.UnitY * dice.Range(0.3f, 1.1f)).Direction();
            var aside = Vector3.Cross(way, Vector3.UnitY).Direction() * dice.Range(0.018f, 0.035f);
            var tip = way * dice.Range(0.4f, 0.72f);
            shape.Paint = Color.Lerp(Color.Hex("#8f7d50"), Color.Hex("#9a9a66"), dice.Value).Times(dice.Range(0.75f, 1.05f));
            shape.Triangle(-aside, aside, tip, way + Vector3.UnitY).Triangle(-aside, aside, tip, -way - Vector3.UnitY);
        }

        return shape.Build("Scrub");
    }
}
