namespace Quellor.Content;

/// <summary>The place to hold: a painter's cabin on the highest of the old roofs, with a terrace under strings of bulbs.</summary>
public sealed partial class Emberloft
{
    private static readonly (float From, float To) CabinX = (-10.5f, 0f), CabinZ = (21.5f, 29f);

    private const float Eaves = 7.2f;
    private const string CabinOpenings = "wS 2.4@-8 s0.9 h2.2, S 1.4@-2.5, wE 2.6@23.9 s0.9 h2.2, E 1.4@27.6, N 1.4@-6.3, W 1.4@24.2, wW 1.4@27.6 s0.9 h2.2";

    private void BuildStudio()
    {
        _kit.Group("Studio");
        var boards = Surfaces.Planks("#c59a6c");
        _kit.House("Wood cabin", CabinX, CabinZ, (A, Eaves), CabinOpenings, boards, _kit.Palette.Roof);
        _kit.Glaze(CabinX, CabinZ, "wS 2.4@-8 s0.9 h2.2, wE 1.3@23.25 s0.9 h2.2, wE 1.3@24.55 s0.9 h2.2, wW 1.4@27.6 s0.9 h2.2", A);
        var floor = new MeshBuilder();
        for (var x = CabinX.From + 0.45f; x < CabinX.To - 0.3f; x += 0.3f) floor.Painted(Color.Hex("#8f6542").Times(0.8f + 0.35f * Noise.At(x * 5f, 2f))).Box(new Vector3(x, A + 0.012f, 25.25f), new Vector3(0.28f, 0.016f, 6.86f));
        // Paint that fell beside the canvas, and a rug.
        var dice = new Dice(4);
        for (var i = 0; i < 60; i++) floor.Painted(dice.Pick([Color.Hex("#c0452f"), Color.Hex("#e0a63e"), Color.Hex("#2f6f8a"), Color.Hex("#e8e0cc")])).Push(new Vector3(dice.Range(-9.6f, -5f), A + 0.022f, dice.Range(22.2f, 25.4f)), Look.Yaw(dice.Range(0f, 180f))).Box(Vector3.Zero, new Vector3(dice.Range(0.02f, 0.12f), 0.003f, dice.Range(0.02f, 0.09f))).Pop();
        floor.Painted(Color.Hex("#8d3a2c")).Box(new Vector3(-3.4f, A + 0.024f, 26.6f), new Vector3(3.2f, 0.01f, 2f)).Painted(Color.Hex("#d7b26a")).Box(new Vector3(-3.4f, A + 0.03f, 26.6f), new Vector3(2.8f, 0.006f, 1.6f)).Painted(Color.Hex("#2f5a64")).Box(new Vector3(-3.4f, A + 0.034f, 26.6f), new Vector3(2.5f, 0.006f, 1.3f));
        _kit.Backdrop("Floor boards", floor.Build("Floor boards"), _kit.Palette.Painted);
        Canvases();
        Stove(new Vector3(-0.9f, A, 22.4f));
        _kit.LampLight = Color.Kelvin(2700f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-7.8f, 25.2f), (-3f, 25.2f)]) _kit.HangingLamp(new Vector3(x, A + 2.2f, z), Eaves, 15f, 9.5f);
        foreach (var (at, yaw) in (ReadOnlySpan<(Vector3, float)>)[(new(-2.5f, A + 2.75f, 21.38f), 180f), (new(0.12f, A + 2.75f, 27.6f), 90f), (new(-6.3f, A + 2.75f, 29.12f), 0f), (new(-10.62f, A + 2.75f, 24.2f), 270f)]) _kit.WallLamp(at, yaw, 9f, 9f);
        _kit.Sign("STUDIO", new Vector3(-5.2f, A + 2.86f, 21.46f), 0f, 0.42f, Color.Hex("#f2dcae"));
    }

    /// <summary>An easel with the city as it was, and pictures on the wall.</summary>
    private void Canvases()
    {
        var shape = new MeshBuilder();
        shape.Push(new Vector3(-9.45f, A, 22.6f), Look.Yaw(270f)).Painted(Color.Hex("#9d7148"), Color.Hex("#d8ae82"));
        foreach (var x in (ReadOnlySpan<float>)[-0.42f, 0.42f]) shape.Push(new Vector3(x, 0.95f, 0f), Look.Euler(8f, 0f, x * 14f)).BevelBox(Vector3.Zero, new Vector3(0.05f, 1.95f, 0.05f), 0.008f).Pop();
        shape.Push(new Vector3(0f, 0.81f, 0.36f), Look.Euler(-20f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.05f, 1.72f, 0.05f), 0.008f).Pop().BevelBox(new Vector3(0f, 0.72f, -0.08f), new Vector3(1.1f, 0.05f, 0.12f), 0.01f);
        Picture(new Vector3(0f, 1.18f, -0.02f), 1.3f, 0.86f, 8f, "#d9c79a", "#88aab0");
        shape.Pop();
        foreach (var (at, wide, tall, low, high) in (ReadOnlySpan<(Vector3, float, float, string, string)>)[
            (new(-4.6f, A + 1.65f, 28.675f), 0.9f, 0.7f, "#c46a4a", "#3f6a8a"), (new(-2.9f, A + 1.7f, 28.675f), 1.5f, 0.9f, "#e8a05a", "#6a4a6a"), (new(-9.1f, A + 1.72f, 28.675f), 0.8f, 1f, "#55809a", "#22304a")])
            Picture(at, wide, tall, 0f, low, high);
        Flowers(new Vector3(-1.2f, A + 1.72f, 28.675f));
        _kit.Backdrop("Canvases", shape.Build("Canvases"), _kit.Palette.Painted, shadows: true);

        // Bands of sky over roofs, each in a light of its own.
        void Picture(Vector3 at, float wide, float tall, float lean, string low, string high)
        {
            var dice = new Dice((int)(wide * 100f + tall * 10f));
            shape.Push(at, Look.Euler(lean, 0f));
            Frame(wide, tall);
            for (var i = 0; i < 7; i++) shape.Painted(Color.Lerp(Color.Hex(low), Color.Hex(high), i / 6f)).Box(new Vector3(0f, tall * (-0.2f + i * 0.1f), -0.023f), new Vector3(wide, tall * 0.1f + 0.002f, 0.008f));
            for (var x = -wide * 0.5f + 0.05f; x < wide * 0.5f - 0.06f; x += 0.11f)
            {
                var house = tall * dice.Range(0.18f, 0.42f);
                shape.Painted(Color.Lerp(Color.Hex("#5a3a30"), Color.Hex("#a2654a"), dice.Value)).Box(new Vector3(x, -tall * 0.5f + house * 0.5f, -0.029f), new Vector3(0.1f, house, 0.006f));
            }

            shape.Pop();
        }

        void Flowers(Vector3 at)
        {
            shape.Push(at);
            Frame(0.6f, 0.76f);
            shape.Painted(Color.Hex("#cdbf98")).Box(new Vector3(0f, 0.07f, -0.023f), new Vector3(0.6f, 0.62f, 0.008f)).Painted(Color.Hex("#5f7a6c")).Box(new Vector3(0f, -0.31f, -0.023f), new Vector3(0.6f, 0.14f, 0.008f));
            shape.Painted(Color.Hex("#2f6f8a")).Box(new Vector3(0f, -0.19f, -0.029f), new Vector3(0.17f, 0.2f, 0.006f)).Box(new Vector3(0f, -0.08f, -0.029f), new Vector3(0.11f, 0.04f, 0.006f));
            foreach (var (x, y, tone) in (ReadOnlySpan<(float, float, string)>)[(-0.16f, 0.1f, "#c0452f"), (-0.06f, 0.21f, "#e0a63e"), (0.07f, 0.13f, "#e8e0cc"), (0.17f, 0.2f, "#c0452f"), (0.02f, 0.03f, "#a85a78")])
            {
                var stem = new Vector2(x * 0.8f, y + 0.07f);
                shape.Painted(Color.Hex("#4f6a3a")).Push(new Vector3(x * 0.6f, (y - 0.07f) * 0.5f, -0.029f), Look.Euler(0f, 0f, -MathF.Atan2(stem.X, stem.Y) * Maths.RadiansToDegrees)).Box(Vector3.Zero, new Vector3(0.012f, stem.Length(), 0.005f)).Pop();
                shape.Painted(Color.Hex(tone)).Cylinder(new Vector3(x, y, -0.028f), new Vector3(x, y, -0.036f), 0.058f, 9).Painted(Color.Hex("#5a3a30")).Cylinder(new Vector3(x, y, -0.034f), new Vector3(x, y, -0.039f), 0.018f, 6);
            }

            shape.Pop();
        }

        void Frame(float wide, float tall) => shape.Painted(Color.Hex("#caa468"), Color.Hex("#f0d8a4")).BevelBox(Vector3.Zero, new Vector3(wide + 0.08f, tall + 0.08f, 0.04f), 0.01f);
    }

    private void Stove(Vector3 foot)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#2c2e2f"), Color.Hex("#7b8183")).Push(Vector3.Zero).Lathe([new(0.3f, 0.12f), new(0.34f, 0.2f), new(0.34f, 0.86f), new(0.3f, 0.95f), new(0f, 0.97f)], 14).Pop();
        foreach (var x in (ReadOnlySpan<float>)[-0.18f, 0.18f])
            foreach (var z in (ReadOnlySpan<float>)[-0.18f, 0.18f]) shape.Cylinder(new Vector3(x, 0f, z), new Vector3(x, 0.16f, z), 0.03f, 6, caps: false);
        shape.Cylinder(new Vector3(0f, 0.95f, 0f), new Vector3(0f, 3.9f, 0f), 0.07f, 8).Painted(Color.Hex("#ff8a3c")).Box(new Vector3(0f, 0.5f, 0.345f), new Vector3(0.24f, 0.16f, 0.012f));
        _kit.PutMachine("Metal stove", shape.Build("Stove"), foot);
    }

    private void BuildRoofA()
    {
        _kit.Group("Terrace");
        _kit.Rails((-15.5f, 12.5f), (18f, 40f), A, "S -15.5..-12 -2.7..0.3 8.4..11.1, E 25.9..29.1, W 20.9..23.6");
        // Bulbs on wires from pole to pole: home is seen from every roof.
        Festoon(new(-14.5f, A + 3.6f, 27.5f), new(-10.5f, Eaves + 0.3f, 21.5f));
        Festoon(new(-10.5f, Eaves + 0.3f, 21.5f), new(-9f, A + 3.2f, 18.3f));
        Festoon(new(0f, Eaves + 0.3f, 21.5f), new(5f, A + 3.2f, 18.3f));
        Festoon(new(0f, Eaves + 0.3f, 29f), new(11.5f, A + 3.6f, 31.5f));
        Festoon(new(0f, Eaves + 0.3f, 29f), new(3f, A + 3.6f, 39f));
        Festoon(new(11.5f, A + 3.6f, 31.5f), new(3f, A + 3.6f, 39f));
        Poles(A, new Vector3(-9f, A + 3.3f, 18.3f), new Vector3(5f, A + 3.3f, 18.3f));
        Washing(new(-14.8f, A + 2f, 32f), new(-14.8f, A + 2f, 39f), A);
    }

    private readonly MeshBuilder _bulbs = new();

    private void Festoon(Vector3 from, Vector3 to)
    {
        const float Sag = 0.7f;
        _kit.Wires(0.014f, (from, to, Sag));
        var count = (int)(Vector3.Distance(from, to) / 0.9f);
        for (var i = 1; i < count; i++)
        {
            var share = (float)i / count;
            _bulbs.Sphere(Vector3.Lerp(from, to, share) - Vector3.UnitY * (4f * Sag * share * (1f - share) + 0.08f), 0.055f, 6);
        }

        var middle = Vector3.Lerp(from, to, 0.5f) - Vector3.UnitY;
        _kit.LampLight = Color.Kelvin(2500f);
        _kit.Shine(middle, 5f, 8f);
    }
}
