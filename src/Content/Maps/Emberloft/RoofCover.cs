namespace Quellor.Content;

/// <summary>What stands on old roofs, to take cover behind.</summary>
internal static class RoofCover
{
    /// <summary>Brick with four pots.</summary>
    public static CoverModel Chimney(Palette palette) => new("Brick chimney", static () =>
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(3));
        shape.Painted(Color.Hex("#5f4034")).Box(new Vector3(0f, 0.6f, 0f), new Vector3(1.56f, 1.2f, 0.96f));
        for (var row = 0; row < 12; row++)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                var up = 0.05f + row * 0.1f;
                foreach (var (middle, length) in Course(0.8f, row)) Brick(new Vector3(middle, up, side * 0.485f), new Vector3(length, 0.088f, 0.03f));
                foreach (var (middle, length) in Course(0.47f, row)) Brick(new Vector3(side * 0.785f, up, middle), new Vector3(0.03f, 0.088f, length));
            }

        shape.Painted(new Color(0.7f, 0.66f, 0.6f), Color.White).BevelBox(new Vector3(0f, 1.245f, 0f), new Vector3(1.7f, 0.09f, 1.1f), 0.02f);
        foreach (var x in (ReadOnlySpan<float>)[-0.54f, -0.18f, 0.18f, 0.54f]) shape.Painted(Color.Hex("#a8603e").Times(dice.Range(0.8f, 1.15f))).Push(new Vector3(x, 1.28f, 0f)).Lathe([new(0.13f, 0f), new(0.1f, 0.15f), new(0.1f, 0.24f), new(0.125f, 0.26f), new(0.125f, 0.31f), new(0.08f, 0.31f), new(0.08f, 0.2f), new(0f, 0.2f)], 8).Pop();
        return shape.Occlude(0.25f, 0.4f, floor: 0f).Build("Chimney");

        void Brick(Vector3 at, Vector3 size) => shape.Painted(Color.Hex("#a2604a").Times(dice.Range(0.72f, 1.16f))).Box(at, size);
    }, palette.Painted, new Vector3(1.6f, 1.3f, 1f));

    /// <summary>Bricks from corner to corner; every other row begins with half a one.</summary>
    private static IEnumerable<(float Middle, float Length)> Course(float half, int row)
    {
        const float Brick = 0.23f, Joint = 0.015f;
        for (var at = -half - row % 2 * 0.5f * Brick; at < half - 2f * Joint; at += Brick + Joint)
        {
            float from = Math.Max(at, -half), to = Math.Min(at + Brick, half);
            yield return ((from + to) * 0.5f, to - from);
        }
    }

    /// <summary>A trough of boards with herbs and lavender.</summary>
    public static CoverModel Trough(Palette palette) => new("Wood trough", () => Bed(1.8f, 0.9f, 1.1f, 5), palette.Painted, new Vector3(1.8f, 1.1f, 0.9f));

    /// <summary>A raised bed of the roof garden, gone wild.</summary>
    public static CoverModel GardenBed(Palette palette) => new("Soil bed", () => Bed(3f, 1.2f, 0.9f, 8), palette.Painted, new Vector3(3f, 0.9f, 1.2f));

    private static Mesh Bed(float wide, float deep, float high, int seed)
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(seed));
        var rows = Maths.RoundToInt(high / 0.185f);
        for (var row = 0; row < rows; row++)
        {
            var y = (row + 0.5f) * high / rows;
            var tone = Color.Hex("#8f6844").Times(dice.Range(0.8f, 1.1f));
            foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f])
                shape.Painted(tone, Color.Hex("#cfa67a")).BevelBox(new Vector3(0f, y, side * (deep - 0.06f)), new Vector3(wide, 0.17f, 0.05f), 0.01f).BevelBox(new Vector3(side * (wide - 0.06f), y, 0f), new Vector3(0.05f, 0.17f, deep - 0.1f), 0.01f);
        }

        shape.Painted(Color.Hex("#84481c")).Box(new Vector3(0f, high * 0.5f - 0.02f, 0f), new Vector3(wide - 0.12f, high - 0.04f, deep - 0.12f));
        for (var i = 0; i < (int)(wide * 34f); i++)
        {
            Vector3 root = new(dice.Range(-0.46f, 0.46f) * wide, high - 0.05f, dice.Range(-0.42f, 0.42f) * deep), lean = Look.Yaw(dice.Range(0f, 360f)).Forward(), aside = new Vector3(-lean.Z, 0f, lean.X) * dice.Range(0.03f, 0.06f);
            var tip = root + lean * dice.Range(0.04f, 0.2f) + Vector3.UnitY * dice.Range(0.12f, 0.3f);
            var tone = dice.Pick([Color.Hex("#5f7040"), Color.Hex("#7d8148"), Color.Hex("#6d5a7d"), Color.Hex("#94824a")]);
            shape.Painted(tone.Times(dice.Range(0.8f, 1.2f))).Triangle(root - aside, root + aside, tip, lean).Triangle(root + aside, root - aside, tip, -lean);
        }

        return shape.Occlude(0.2f, 0.4f, floor: 0f).Build("Bed");
    }

    /// <summary>A ventilator in its housing.</summary>
    public static CoverModel Plant(Palette palette) => new("Metal plant", static () =>
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#3f4443")).Box(new Vector3(0f, 0.07f, 0f), new Vector3(1.8f, 0.14f, 1f)).Painted(Color.Hex("#a19a8e"), Color.Hex("#dcd6ca")).BevelBox(new Vector3(0f, 0.71f, 0f), new Vector3(2f, 1.14f, 1.2f), 0.035f);
        foreach (var side in (ReadOnlySpan<float>)[-0.605f, 0.605f])
            for (var i = 0; i < 7; i++) shape.Painted(Color.Hex("#5f5a52")).Box(new Vector3(-0.3f, 0.3f + i * 0.1f, side), new Vector3(1.1f, 0.045f, 0.02f));
        shape.Painted(Color.Hex("#4b5150"), Color.Hex("#98a09e")).Push(new Vector3(0.45f, 1.28f, 0f)).Lathe([new(0.3f, 0f), new(0.3f, 0.04f), new(0.42f, 0.07f), new(0.4f, 0.13f), new(0f, 0.16f)], 12).Pop();
        shape.Tube([new(-0.7f, 1.26f, 0f), new(-0.7f, 1.36f, 0f), new(-0.7f, 1.36f, 0.6f), new(-0.7f, 1.29f, 0.67f), new(-0.7f, 0f, 0.67f)], 0.05f, 6);
        return shape.Occlude(0.25f, 0.4f, floor: 0f).Build("Roof plant");
    }, palette.Painted, new Vector3(2f, 1.3f, 1.2f));

    /// <summary>Supplies that somebody had flown in.</summary>
    public static CoverModel Supplies(Palette palette) => new("Crate supplies", static () =>
    {
        var shape = new MeshBuilder();
        foreach (var (at, size, tone) in (ReadOnlySpan<(Vector3, Vector3, string)>)[(new(-0.4f, 0.36f, 0f), new(0.78f, 0.72f, 0.96f), "#5c6547"), (new(0.42f, 0.3f, 0.03f), new(0.76f, 0.6f, 0.9f), "#6a7250"), (new(0.41f, 0.82f, -0.05f), new(0.78f, 0.42f, 0.8f), "#525a40"), (new(-0.44f, 0.89f, 0f), new(0.6f, 0.32f, 0.7f), "#7a7a5c")])
        {
            shape.Painted(Color.Hex(tone), Color.Hex("#a8ad88")).BevelBox(at, size, 0.02f);
            foreach (var x in (ReadOnlySpan<float>)[-0.3f, 0.3f]) shape.Painted(Color.Hex("#353a2c")).Box(at + new Vector3(x * size.X, 0f, 0f), new Vector3(0.05f, size.Y + 0.012f, size.Z + 0.012f));
            shape.Painted(Color.Hex("#d8cfae")).Box(at + new Vector3(0f, 0f, -size.Z * 0.5f - 0.004f), new Vector3(size.X * 0.3f, 0.12f, 0.01f));
        }

        return shape.Occlude(0.25f, 0.4f, floor: 0f).Build("Supplies");
    }, palette.Painted, new Vector3(1.6f, 1.1f, 1f));

    public static CoverModel Table(Palette palette) => new("Table", static () =>
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#7f5636"), Color.Hex("#c4946a")).BevelBox(new Vector3(0f, 0.86f, 0f), new Vector3(1.6f, 0.06f, 0.8f), 0.012f).BevelBox(new Vector3(0f, 0.5f, 0f), new Vector3(1.4f, 0.6f, 0.6f), 0.015f);
        foreach (var x in (ReadOnlySpan<float>)[-0.72f, 0.72f])
            foreach (var z in (ReadOnlySpan<float>)[-0.33f, 0.33f]) shape.BevelBox(new Vector3(x, 0.42f, z), new Vector3(0.07f, 0.84f, 0.07f), 0.01f);
        ReadOnlySpan<string> paints = ["#c0452f", "#e0a63e", "#2f6f8a", "#e8e0cc", "#4c7a4a"];
        // Open tins with a band of what is in them.
        for (var i = 0; i < 6; i++)
        {
            var (paint, high) = (Color.Hex(paints[i % 5]), 0.1f + i % 2 * 0.04f);
            shape.Push(new Vector3(-0.62f + i * 0.19f, 0.89f, i % 3 * 0.18f - 0.2f)).Painted(Color.Hex("#8b8f8c"), Color.Hex("#c9ccc6")).Lathe([new(0.048f, 0f), new(0.048f, high), new(0.052f, high + 0.006f), new(0.042f, high), new(0.042f, high - 0.02f)], 10);
            shape.Painted(paint).Cylinder(Vector3.UnitY * 0.02f, Vector3.UnitY * (high - 0.025f), 0.0495f, 10, caps: false).Cylinder(Vector3.UnitY * (high - 0.03f), Vector3.UnitY * (high - 0.018f), 0.043f, 10).Pop();
        }

        shape.Painted(Color.Hex("#ded4bd")).Push(new Vector3(0.55f, 0.9f, 0.1f), Look.Yaw(14f)).Box(Vector3.Zero, new Vector3(0.36f, 0.012f, 0.46f)).Pop();
        return shape.Occlude(0.2f, 0.4f, floor: 0f).Build("Painter's table");
    }, palette.Painted, new Vector3(1.6f, 1f, 0.8f));
}
