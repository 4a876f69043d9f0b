namespace Quellor.Content;

/// <summary>What stands about on a building site, to take cover behind.</summary>
internal static class SiteCover
{
    public static CoverModel Blocks(Palette palette) => new("Concrete pallet", static () =>
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(4));
        Pallet(shape);
        for (var row = 0; row < 4; row++)
            for (var x = -1.02f; x < 1.1f; x += 0.41f)
                foreach (var z in (ReadOnlySpan<float>)[-0.2f, 0.2f])
                {
                    if (row == 3 && x > 0.5f) continue;
                    var light = dice.Range(0.74f, 0.96f);
                    shape.Painted(new Color(light, light, light * 0.98f), Color.White).BevelBox(new Vector3(x + dice.Range(-0.008f, 0.008f), 0.25f + row * 0.235f, z), new Vector3(0.39f, 0.225f, 0.385f), 0.012f);
                }

        return shape.Occlude(0.25f, 0.5f, floor: 0f).Build("Concrete pallet");
    }, palette.Concrete, CoverModel.Usual);

    /// <summary>Bars on timbers, between posts.</summary>
    public static CoverModel Rebar(Palette palette) => new("Steel rebar", static () =>
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(9));
        foreach (var x in (ReadOnlySpan<float>)[-0.85f, 0f, 0.85f])
        {
            shape.Painted(Color.Hex("#a98a60"), Color.Hex("#d8bd92")).BevelBox(new Vector3(x, 0.08f, 0f), new Vector3(0.14f, 0.16f, 0.8f), 0.01f);
            foreach (var z in (ReadOnlySpan<float>)[-0.37f, 0.37f]) shape.Painted(Color.Hex("#d9a521"), Color.Hex("#f0cf7a")).BevelBox(new Vector3(x, 0.56f, z), new Vector3(0.08f, 1.1f, 0.06f), 0.01f);
        }

        for (var row = 0; row < 8; row++)
            for (var z = -0.28f; z < 0.3f; z += 0.115f)
                shape.Painted(Color.Hex("#84492f").Times(dice.Range(0.7f, 1.15f))).Cylinder(new Vector3(-1.2f + dice.Range(-0.05f, 0.06f), 0.21f + row * 0.105f, z), new Vector3(1.18f + dice.Range(-0.08f, 0.06f), 0.21f + row * 0.105f, z), 0.052f, 5);
        return shape.Occlude(0.25f, 0.4f, floor: 0f).Build("Rebar");
    }, palette.Painted, CoverModel.Usual);

    /// <summary>Scaffold boards in a frame.</summary>
    public static CoverModel Boards(Palette palette) => new("Wood boards", static () =>
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(7));
        for (var row = 0; row < 16; row++)
            foreach (var z in (ReadOnlySpan<float>)[-0.25f, 0.02f, 0.27f])
            {
                var light = dice.Range(0.7f, 1f);
                shape.Painted(new Color(light, light * 0.97f, light * 0.92f), Color.White).BevelBox(new Vector3(dice.Range(-0.04f, 0.04f), 0.1f + row * 0.061f, z), new Vector3(2.3f, 0.056f, 0.235f), 0.006f);
            }

        shape.Painted(new Color(0.6f, 0.5f, 0.4f));
        foreach (var x in (ReadOnlySpan<float>)[-0.9f, 0.9f]) shape.Box(new Vector3(x, 0.55f, 0f), new Vector3(0.09f, 1.1f, 0.8f));
        return shape.Occlude(0.25f, 0.45f, floor: 0f).Build("Boards");
    }, palette.Wood, CoverModel.Usual);

    /// <summary>Panels for casting, leant together.</summary>
    public static CoverModel Formwork(Palette palette) => new("Plywood formwork", static () =>
    {
        var shape = new MeshBuilder();
        foreach (var (z, lean) in (ReadOnlySpan<(float, float)>)[(-0.28f, 12f), (0.28f, -12f)])
        {
            shape.Push(new Vector3(0f, 0.65f, z), Look.Euler(lean, 0f)).Painted(Color.Hex("#a5642c"), Color.Hex("#d69a62")).BevelBox(Vector3.Zero, new Vector3(2.4f, 1.3f, 0.05f), 0.01f);
            shape.Painted(Color.Hex("#cfa15e"), Color.Hex("#ecd0a0"));
            for (var x = -1.05f; x < 1.1f; x += 0.52f) shape.BevelBox(new Vector3(x, 0f, z < 0f ? 0.09f : -0.09f), new Vector3(0.1f, 1.28f, 0.12f), 0.01f);
            shape.Pop();
        }

        shape.Painted(Color.Hex("#b6452c")).Cylinder(new Vector3(-0.7f, 0.1f, 0f), new Vector3(0.7f, 0.1f, 0f), 0.1f, 8);
        return shape.Occlude(0.3f, 0.4f, floor: 0f).Build("Formwork");
    }, palette.Painted, new Vector3(2.4f, 1.3f, 1.2f)) { IsOpen = true };

    private static void Pallet(MeshBuilder shape)
    {
        shape.Painted(new Color(0.62f, 0.5f, 0.36f));
        foreach (var x in (ReadOnlySpan<float>)[-1.05f, 0f, 1.05f]) shape.Box(new Vector3(x, 0.05f, 0f), new Vector3(0.12f, 0.1f, 0.78f));
        for (var z = -0.32f; z < 0.4f; z += 0.21f) shape.Box(new Vector3(0f, 0.115f, z), new Vector3(2.36f, 0.025f, 0.13f));
    }
}
