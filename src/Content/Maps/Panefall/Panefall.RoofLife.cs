namespace Quellor.Content;

/// <summary>Felt, puddles and pipes on the plant roof, and the camp of those who lived up here when the dome had come down.</summary>
public sealed partial class Panefall
{
    private void DressPlantRoof()
    {
        _kit.Group("Those who stayed");
        _kit.Duckboards(Plant, (new(-39.8f, -16.2f), new(-37.4f, -27f)), (new(-37.4f, -27f), new(-36.6f, -44.4f)), (new(-43.6f, -48.6f), new(-43f, -44.6f)), (new(-43f, -44.6f), new(-36.6f, -44.4f)), (new(-37.4f, -27f), new(-16f, -31.6f)), (new(-16f, -31.6f), new(-14.8f, -37.6f)));
        PipeRuns();
        // Painted with a broom, for whoever flies over.
        _kit.Backdrop("Call", new MeshBuilder().Painted(Color.Hex("#e9e4d6")).Push(new Vector3(-25.6f, Plant + 0.02f, -34.6f), Look.Euler(90f, 4f)).Append(Lettering.Word("HELP", 3.6f, depth: 0f)).Pop().Build("Call"), _kit.Palette.Marking);
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(-37f, -33.6f, 1.5f), (-21f, -24f, 1.2f), (-28.4f, -14.4f, 1.6f), (-11f, -22f, 1f), (-17f, -46.6f, 1.3f)]) _kit.Puddle(x, z, radius, Plant);
        Camp();
    }

    /// <summary>From the cooling tower to the machines that it served, low enough to step over.</summary>
    private void PipeRuns()
    {
        var shape = new MeshBuilder();
        Color lagged = Color.Hex("#b9bdb4"), copper = Color.Hex("#9a6448");
        foreach (var (paint, radius, path) in (ReadOnlySpan<(Color, float, Vector2[])>)
                 [
                     (lagged, 0.07f, [new(-20.55f, -41f), new(-32.6f, -41.2f), new(-33.5f, -38f)]), (lagged, 0.07f, [new(-20.55f, -40.6f), new(-28.6f, -40.4f), new(-29.9f, -30f)]), (copper, 0.035f, [new(-20.55f, -40.2f), new(-22.4f, -40f), new(-23f, -28.5f)]),
                     (copper, 0.035f, [new(-23.6f, -27.5f), new(-24f, -22f), new(-28.2f, -20.5f)]), (lagged, 0.06f, [new(-33.4f, -17.5f), new(-30f, -17f), new(-28.8f, -10.6f)]), (copper, 0.035f, [new(-13.5f, -25f), new(-11.4f, -22.4f), new(-11.6f, -17f)]), (lagged, 0.06f, [new(-40.9f, -41.6f), new(-38.4f, -41f), new(-37.6f, -31f), new(-39.4f, -30.8f)]),
                 ])
        {
            shape.Painted(paint, Color.Lerp(paint, Color.White, 0.3f)).Tube([.. path.Select(at => new Vector3(at.X, Plant + 0.05f + radius, at.Y))], radius, 6);
            for (var i = 1; i < path.Length; i++)
                for (var at = 0.12f; at < 1f; at += 2.2f / Math.Max(2.2f, Vector2.Distance(path[i - 1], path[i])))
                {
                    var foot = Vector2.Lerp(path[i - 1], path[i], at);
                    shape.Painted(Color.Hex("#6d5a44")).Box(new Vector3(foot.X, Plant + 0.03f, foot.Y), new Vector3(0.24f, 0.06f, 0.24f));
                }
        }

        // Flues and a mast on the machines, with stays and the cables that end there.
        foreach (var (x, z, floor, high) in (ReadOnlySpan<(float, float, float, float)>)[(-31f, -30.55f, 1.18f, 3.1f), (-34.55f, -17.5f, 1.18f, 2.7f), (-12f, -17.05f, 1.18f, 3.4f), (-22.55f, -47f, 1.18f, 2.9f), (-42f, -42.55f, 1.18f, 2.5f)])
            shape.Painted(Color.Hex("#8b918c"), Color.Hex("#c9cec8")).Push(new Vector3(x, Plant + floor, z)).Lathe([new(0.17f, 0f), new(0.11f, 0.1f), new(0.11f, high - 1.7f), new(0.2f, high - 1.66f), new(0.2f, high - 1.44f), new(0f, high - 1.3f)], 9).Pop();
        Vector3 mast = new(-20.2f, Plant + 3f, -43.6f);
        shape.Painted(Color.Hex("#59625f"), Color.Hex("#a4aca8")).Cylinder(mast, mast + Vector3.UnitY * 3.6f, 0.05f, 6);
        for (var i = 0; i < 4; i++) shape.Box(mast + Vector3.UnitY * (2f + i * 0.45f), new Vector3(1.3f - i * 0.2f, 0.03f, 0.03f));
        for (var y = 0.2f; y < 3f; y += 0.32f) shape.Box(new Vector3(-20.68f, Plant + y, -42.9f), new Vector3(0.05f, 0.04f, 0.46f));
        foreach (var z in (ReadOnlySpan<float>)[-43.13f, -42.67f]) shape.Box(new Vector3(-20.68f, Plant + 1.6f, z), new Vector3(0.05f, 3.1f, 0.04f));
        var head = mast + Vector3.UnitY * 3.2f;
        _kit.Wires(0.018f, (head, new Vector3(-51f, Plant + 3.3f, -12f), 1.4f), (head, new Vector3(-3.2f, Crown - 0.45f, -30f), 0.5f), (head, new Vector3(-20.4f, Plant + 3f, -38.4f), 0.05f), (head, new Vector3(-55f, Plant + 4.4f, -10.4f), 2f));

        // Caps on the parapets, and rust that has run from them.
        shape.Painted(Color.Hex("#c9c2b2"), Color.White);
        foreach (var (at, size) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(-24.7f, Plant + 1.06f, -49.35f), new(35.9f, 0.1f, 0.47f)), (new(-45.4f, Plant + 1.06f, -49.35f), new(1.3f, 0.1f, 0.47f)), (new(-46.15f, Plant + 1.06f, -28f), new(0.47f, 0.1f, 42.4f))]) shape.BevelBox(at, size, 0.02f);
        _kit.Cladding("Pipe runs", shape.Build("Pipe runs"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>Tents, washing and tomatoes on the next roof, where nobody can follow. The fire is out.</summary>
    private void Camp()
    {
        const float Foot = Plant + 0.01f;
        var shape = new MeshBuilder();
        foreach (var (x, z, yaw, tone) in (ReadOnlySpan<(float, float, float, string)>)[(-55f, -26.4f, 74f, "#c9742e"), (-53.6f, -21.6f, 110f, "#4f7a86"), (-54.6f, -36.4f, 96f, "#b9a25e")]) Tent(new Vector3(x, Foot, z), yaw, Color.Hex(tone));
        // A parasol from the tea room, and what was left of its chairs.
        Vector3 table = new(-53f, Foot, -31.2f);
        shape.Painted(Color.Hex("#d8d2c4"), Color.White).Cylinder(table, table + Vector3.UnitY * 2.3f, 0.025f, 6).Cylinder(table + Vector3.UnitY * 0.7f, table + Vector3.UnitY * 0.74f, 0.45f, 14);
        for (var i = 0; i < 12; i++)
        {
            Vector3 top = table + Vector3.UnitY * 2.35f, a = table + Vector3.UnitY * 1.95f + Look.Yaw(i * 30f).Forward() * 1.35f, b = table + Vector3.UnitY * 1.95f + Look.Yaw(i * 30f + 30f).Forward() * 1.35f, up = Vector3.Cross(a - top, b - top).Direction();
            shape.Painted(i % 2 == 0 ? Color.Hex("#b5412f") : Cream).Triangle(top, a, b, up.Y < 0f ? -up : up).Triangle(top, a, b, up.Y < 0f ? up : -up);
        }

        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-53.9f, -30.6f), (-52.2f, -31.9f), (-53.4f, -32.2f)]) shape.Painted(Color.Hex("#8a5b38"), Color.Hex("#c99768")).Cylinder(new Vector3(x, Foot, z), new Vector3(x, Foot + 0.44f, z), 0.17f, 8);
        // Crates of soil.
        var dice = new Dice(19);
        for (var i = 0; i < 7; i++)
        {
            Vector3 crate = new(-51.2f, Foot, -28.6f + i * 1.2f);
            shape.Painted(Color.Hex("#9a7b54"), Color.Hex("#cdae84")).BevelBox(crate + Vector3.UnitY * 0.17f, new Vector3(0.56f, 0.34f, 1f), 0.015f).Painted(Color.Hex("#43341f")).Box(crate + Vector3.UnitY * 0.345f, new Vector3(0.48f, 0.01f, 0.92f));
            for (var k = 0; k < 5; k++)
            {
                var root = crate + new Vector3(dice.Range(-0.14f, 0.14f), 0.34f, -0.36f + k * 0.18f);
                var tall = dice.Range(0.4f, 0.95f);
                shape.Painted(Color.Hex("#b9a57c")).Box(root + Vector3.UnitY * tall * 0.5f, new Vector3(0.014f, tall, 0.014f)).Painted(Color.Lerp(Color.Hex("#5f7434"), Color.Hex("#97873f"), dice.Value)).Ellipsoid(root + Vector3.UnitY * tall * 0.7f, new Vector3(0.12f, tall * 0.34f, 0.12f), 5);
                if (dice.Chance(0.6f)) shape.Painted(Color.Hex("#c23a22")).Sphere(root + new Vector3(0.11f, tall * dice.Range(0.4f, 0.8f), 0.05f), 0.04f, 5);
            }
        }

        // The fire that nobody saw.
        for (var i = 0; i < 9; i++) shape.Painted(Color.Hex("#8f5a44")).Push(new Vector3(-52f, Foot + 0.06f, -40f) + Look.Yaw(i * 40f).Forward() * 0.62f, Look.Yaw(i * 40f)).Box(Vector3.Zero, new Vector3(0.24f, 0.12f, 0.12f)).Pop();
        for (var i = 0; i < 6; i++) shape.Painted(Color.Hex("#1f1b18")).Push(new Vector3(-52f, Foot + 0.09f, -40f), Look.Euler(9f, i * 61f)).Box(new Vector3(0f, 0f, 0.2f), new Vector3(0.08f, 0.08f, 0.62f)).Pop();
        // Aerials, and the tank of the old sprinklers.
        foreach (var (x, z, high) in (ReadOnlySpan<(float, float, float)>)[(-55f, -10.4f, 4.6f), (-51f, -12f, 3.4f)])
        {
            shape.Painted(Color.Hex("#59625f")).Cylinder(new Vector3(x, Foot, z), new Vector3(x, Foot + high, z), 0.04f, 5);
            for (var i = 0; i < 5; i++) shape.Box(new Vector3(x, Foot + high - 0.1f - i * 0.26f, z), new Vector3(1.5f - i * 0.18f, 0.025f, 0.025f));
        }

        Vector3 tank = new(-53.4f, Foot, -16.4f);
        foreach (var x in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var z in (ReadOnlySpan<float>)[-1f, 1f]) shape.Painted(Iron, IronEdge).Box(tank + new Vector3(x, 1f, z), new Vector3(0.14f, 2f, 0.14f));
        shape.Push(tank + Vector3.UnitY * 2f).Painted(Color.Hex("#7a5a40"), Color.Hex("#b08c68")).Lathe([new(0f, 0f), new(1.5f, 0f), new(1.42f, 2.1f), new(1.6f, 2.1f), new(0f, 2.9f)], 14, 30f);
        foreach (var y in (ReadOnlySpan<float>)[0.3f, 1f, 1.7f]) shape.Painted(Color.Hex("#3c4442")).Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.06f, 0f), 1.51f, 14, caps: false);
        shape.Pop();
        // The washing hangs between the tank and a pole.
        shape.Painted(Iron, IronEdge).Cylinder(new Vector3(-56.8f, Foot, -29.6f), new Vector3(-56.8f, Foot + 2.4f, -29.6f), 0.04f, 5);
        _kit.Cladding("Camp", shape.Build("Camp"), _kit.Palette.Painted, shadows: true);
        _kit.Worn(new Color(0.05f, 0.045f, 0.04f, 0.85f), Plant + 0.008f, (new(-52.4f, -40f), new(-51.6f, -40f), 2.6f), (new(-31f, -24.6f), new(-30f, -24f), 2.2f));
        _kit.Laundry(new Vector3(-52.4f, Foot + 2.2f, -17.4f), new Vector3(-56.8f, Foot + 2.3f, -29.6f));

        void Tent(Vector3 foot, float yaw, Color cloth)
        {
            const float Half = 1.05f, High = 1.35f, Long = 2.3f;
            shape.Push(foot, Look.Yaw(yaw)).Painted(cloth, Color.Lerp(cloth, Color.White, 0.3f));
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                shape.Quad(new(side * Half, 0f, -Long * 0.5f), new(side * Half, 0f, Long * 0.5f), new(0f, High, Long * 0.5f), new(0f, High, -Long * 0.5f), new Vector3(side * High, Half, 0f).Direction());
            shape.Painted(cloth.Times(0.5f)).Triangle(new(-Half, 0f, -Long * 0.5f), new(0f, High, -Long * 0.5f), new(Half, 0f, -Long * 0.5f), -Vector3.UnitZ).Triangle(new(-Half, 0f, Long * 0.5f), new(0f, High, Long * 0.5f), new(Half, 0f, Long * 0.5f), Vector3.UnitZ);
            shape.Painted(cloth.Times(0.85f)).Triangle(new(-Half, 0f, -Long * 0.5f - 0.01f), new(0f, High, -Long * 0.5f - 0.01f), new(-0.25f, 0f, -Long * 0.5f - 0.05f), -Vector3.UnitZ).Pop();
        }
    }
}
