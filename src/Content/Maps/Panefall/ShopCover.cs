namespace Quellor.Content;

/// <summary>What stands about in an arcade, to take cover behind.</summary>
internal static class ShopCover
{
    private static readonly Color Iron = Color.Hex("#2b5c4a"), IronEdge = Color.Hex("#7fa896"), Oak = Color.Hex("#8a5b38"), OakEdge = Color.Hex("#c99768"), Brass = Color.Hex("#b8924e");

    /// <summary>A trough of stone; nobody has watered it since.</summary>
    public static CoverModel Planter(Palette palette) => new("Stone planter", static () =>
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(5));
        shape.Painted(new Color(0.9f, 0.86f, 0.78f), Color.White).BevelBox(new Vector3(0f, 0.08f, 0f), new Vector3(2f, 0.16f, 0.8f), 0.03f).BevelBox(new Vector3(0f, 0.52f, 0f), new Vector3(1.9f, 0.8f, 0.7f), 0.05f).BevelBox(new Vector3(0f, 0.94f, 0f), new Vector3(2f, 0.12f, 0.8f), 0.03f);
        shape.Painted(Color.Hex("#4a3b2c")).Box(new Vector3(0f, 0.98f, 0f), new Vector3(1.76f, 0.06f, 0.56f));
        for (var i = 0; i < 34; i++)
        {
            Vector3 root = new(dice.Range(-0.82f, 0.82f), 0.98f, dice.Range(-0.22f, 0.22f)), lean = Look.Yaw(dice.Range(0f, 360f)).Forward();
            var tall = dice.Range(0.1f, 0.28f);
            Vector3 tip = root + lean * dice.Range(0.06f, 0.24f) + Vector3.UnitY * tall, aside = new Vector3(-lean.Z, 0f, lean.X) * 0.05f;
            shape.Painted(Color.Lerp(Color.Hex("#7d7a3e"), Color.Hex("#9a6f3c"), dice.Value)).Triangle(root - aside, root + aside, tip, lean).Triangle(root + aside, root - aside, tip, -lean);
        }

        return shape.Occlude(0.2f, 0.4f, floor: 0f).Build("Planter");
    }, palette.Concrete, new Vector3(2f, 1f, 0.8f));

    /// <summary>Two benches back to back, with a board of adverts between them.</summary>
    public static CoverModel Bench(Palette palette) => new("Bench", static () =>
    {
        var shape = new MeshBuilder().Painted(Iron, IronEdge);
        foreach (var x in (ReadOnlySpan<float>)[-0.9f, 0f, 0.9f]) shape.BevelBox(new Vector3(x, 0.2f, 0f), new Vector3(0.07f, 0.4f, 0.74f), 0.015f).BevelBox(new Vector3(x, 0.56f, 0f), new Vector3(0.07f, 0.9f, 0.1f), 0.015f);
        shape.Painted(Oak, OakEdge);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var i = 0; i < 3; i++)
            {
                shape.BevelBox(new Vector3(0f, 0.43f, side * (0.12f + i * 0.11f)), new Vector3(2f, 0.035f, 0.095f), 0.01f);
                shape.BevelBox(new Vector3(0f, 0.58f + i * 0.14f, side * 0.07f), new Vector3(2f, 0.11f, 0.03f), 0.01f);
            }

        shape.Painted(Color.Hex("#d9c79c"), Color.White).BevelBox(new Vector3(0f, 0.72f, 0f), new Vector3(1.96f, 0.52f, 0.05f), 0.01f);
        return shape.Occlude(0.25f, 0.4f, floor: 0f).Build("Bench");
    }, palette.Painted, new Vector3(2f, 1f, 0.8f)) { IsOpen = true };

    /// <summary>A gondola of the store, tins and boxes on both sides.</summary>
    public static CoverModel Shelf(Palette palette) => new("Shelf_", static () =>
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(11));
        shape.Painted(Color.Hex("#7f8a86"), Color.Hex("#c4ccc8")).BevelBox(new Vector3(0f, 0.07f, 0f), new Vector3(3f, 0.14f, 0.7f), 0.015f).BevelBox(new Vector3(0f, 0.86f, 0f), new Vector3(3f, 1.6f, 0.05f), 0.01f);
        foreach (var y in (ReadOnlySpan<float>)[0.6f, 1.08f, 1.5f]) shape.BevelBox(new Vector3(0f, y, 0f), new Vector3(3f, 0.03f, 0.62f), 0.008f);
        foreach (var x in (ReadOnlySpan<float>)[-1.47f, 0f, 1.47f]) shape.BevelBox(new Vector3(x, 0.86f, 0f), new Vector3(0.06f, 1.66f, 0.1f), 0.01f);
        ReadOnlySpan<string> tones = ["#b5452f", "#d9a441", "#3c6f86", "#4f7d52", "#d8cfb8", "#7a4a63", "#2f3b40"];
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var (floor, room) in (ReadOnlySpan<(float, float)>)[(0.14f, 0.42f), (0.615f, 0.42f), (1.095f, 0.36f)])
                for (var x = -1.38f; x < 1.36f;)
                {
                    var wide = dice.Range(0.16f, 0.3f);
                    if (x + wide > 1.42f) break;
                    if (dice.Chance(0.78f))
                    {
                        var tone = Color.Hex(tones[dice.Range(0, tones.Length)]);
                        var tall = room * dice.Range(0.45f, 0.92f);
                        Vector3 foot = new(x + wide * 0.5f, floor, side * 0.19f);
                        if (dice.Chance(0.4f)) shape.Painted(tone).Cylinder(foot, foot + Vector3.UnitY * tall, wide * 0.45f, 8).Painted(Color.Hex("#b9bfbd")).Cylinder(foot + Vector3.UnitY * tall, foot + Vector3.UnitY * (tall + 0.012f), wide * 0.47f, 8);
                        else shape.Painted(tone, Color.Lerp(tone, Color.White, 0.4f)).Box(foot + Vector3.UnitY * tall * 0.5f, new Vector3(wide * 0.92f, tall, 0.22f));
                    }

                    x += wide + 0.02f;
                }

        return shape.Occlude(0.25f, 0.45f, floor: 0f).Build("Store shelf");
    }, palette.Painted, new Vector3(3f, 1.7f, 0.7f)) { IsOpen = true };

    /// <summary>A booth of oak and glass that sold cigars, sweets or lottery tickets.</summary>
    public static CoverModel Kiosk(Palette palette) => new("Wood kiosk", static () =>
    {
        var shape = new MeshBuilder().Painted(Oak, OakEdge).BevelBox(new Vector3(0f, 0.5f, 0f), new Vector3(2.3f, 1f, 1.5f), 0.05f).BevelBox(new Vector3(0f, 1.03f, 0f), new Vector3(2.4f, 0.08f, 1.6f), 0.02f);
        shape.Painted(Color.Hex("#26343a"), Color.Hex("#5d7078")).Box(new Vector3(0f, 1.45f, 0f), new Vector3(2.1f, 0.8f, 1.3f));
        shape.Painted(Oak, OakEdge);
        foreach (var x in (ReadOnlySpan<float>)[-1.08f, -0.36f, 0.36f, 1.08f])
            foreach (var z in (ReadOnlySpan<float>)[-0.68f, 0.68f]) shape.BevelBox(new Vector3(x, 1.45f, z), new Vector3(0.09f, 0.84f, 0.09f), 0.012f);
        shape.Painted(Iron, IronEdge).BevelBox(new Vector3(0f, 1.93f, 0f), new Vector3(2.4f, 0.14f, 1.6f), 0.03f).BevelBox(new Vector3(0f, 2.06f, 0f), new Vector3(1.9f, 0.14f, 1.1f), 0.03f);
        shape.Painted(Brass).Sphere(new Vector3(0f, 2.2f, 0f), 0.1f, 8);
        ReadOnlySpan<string> covers = ["#c24f36", "#e0c15a", "#4f8296", "#e9e2cf", "#5d8a5e"];
        for (var i = 0; i < 9; i++) shape.Painted(Color.Hex(covers[i % covers.Length])).Box(new Vector3(-0.96f + i * 0.24f, 1.22f, -0.72f), new Vector3(0.19f, 0.26f, 0.02f));
        return shape.Occlude(0.3f, 0.4f, floor: 0f).Build("Kiosk");
    }, palette.Painted, new Vector3(2.4f, 2.2f, 1.6f)) { IsOpen = true };

    /// <summary>Boxes on a cart, as porters push them.</summary>
    public static CoverModel Trolley(Palette palette) => new("Crate trolley", static () =>
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#4b5456"), Color.Hex("#98a3a4")).BevelBox(new Vector3(0f, 0.24f, 0f), new Vector3(1.6f, 0.06f, 0.9f), 0.012f);
        foreach (var x in (ReadOnlySpan<float>)[-0.62f, 0.62f])
            foreach (var z in (ReadOnlySpan<float>)[-0.34f, 0.34f]) shape.Cylinder(new Vector3(x, 0.11f, z - 0.03f), new Vector3(x, 0.11f, z + 0.03f), 0.11f, 10);
        shape.Tube([new(0.76f, 0.26f, -0.4f), new(0.78f, 1.14f, -0.4f), new(0.78f, 1.14f, 0.4f), new(0.76f, 0.26f, 0.4f)], 0.022f, 6);
        foreach (var (at, size, tone) in (ReadOnlySpan<(Vector3, Vector3, string)>)
                 [
                     (new(-0.36f, 0.55f, 0f), new(0.78f, 0.56f, 0.8f), "#b98f5f"), (new(0.36f, 0.5f, 0.02f), new(0.6f, 0.46f, 0.76f), "#a97f52"), (new(-0.3f, 1.01f, 0.04f), new(0.66f, 0.36f, 0.62f), "#c49c6c"), (new(0.36f, 0.94f, -0.04f), new(0.5f, 0.42f, 0.6f), "#b98f5f"),
                 ])
            shape.Painted(Color.Hex(tone), Color.Hex("#dcbd92")).BevelBox(at, size, 0.015f).Painted(Color.Hex("#d9cfae")).Box(at, new Vector3(size.X * 0.14f, size.Y + 0.006f, size.Z + 0.006f));
        return shape.Occlude(0.25f, 0.4f, floor: 0f).Build("Trolley");
    }, palette.Painted, new Vector3(1.6f, 1.2f, 0.9f)) { IsOpen = true };
}
