namespace Quellor.Content;

/// <summary>The place to hold: a hardware store on two floors, open to the hub through two doors and a window.</summary>
public sealed partial class Panefall
{
    private static readonly (float From, float To) StoreX = (-9f, 9f), StoreZ = (17f, 29f);

    private const string StoreOpenings = "S 2.2@-5 h2.6, wS 5.6@0 s0.9 h3, S 2.2@5 h2.6, N 2@0, W 1.8@25", StockOpenings = "S 2.2@-6 h2.5, wS 4@0 s0.9 h2.6, S 2.2@6 h2.5";

    private void BuildStore()
    {
        _kit.Group("Hardware");
        _kit.Land("Wood store", StoreX, StoreZ, 0f, Surfaces.Planks("#b28a62"), 1.6f, static (x, z) => Color.White.Times(0.72f + 0.4f * Noise.Layered(x * 0.3f, z * 0.3f + 7f, 2)));
        _kit.House("Store", StoreX, StoreZ, Deck - Slab, StoreOpenings, _kit.Palette.Plaster, null);
        _kit.Block("Wood store ceiling", StoreX, StoreZ, (Deck - Slab, Deck), Surfaces.Planks("#c7a277"), new Hole((6.2f, 8.6f), (19f, 27.4f)));
        _kit.House("Stock room", StoreX, StoreZ, (Deck, 9.9f), StockOpenings, _kit.Palette.Plaster, _kit.Palette.Wood);
        _kit.Block("Stone top store", StoreX, StoreZ, (10.2f, Roofs - Skin), _kit.Palette.Plaster);
        _kit.Block("Concrete top store", StoreX, StoreZ, (Roofs - Skin, Roofs), Felt);
        _kit.Glaze(StoreX, StoreZ, "wS 1.84@-1.87 s0.9 h3, wS 1.84@0 s0.9 h3, wS 1.84@1.87 s0.9 h3");
        _kit.Glaze(StoreX, StoreZ, StockOpenings, Deck);
        _kit.Panelling(StoreX, StoreZ, 1.1f, StoreOpenings, Surfaces.Planks("#7f5b3c"));
        _kit.Stairs("Wood store stair", (6.2f, 8.6f), (19f, 27.4f), Deck, towards: 0f, _kit.Palette.Wood);
        _kit.Rails((6.15f, 8.6f), (18.95f, 27.4f), Deck, "W 26.5..27.4, S");
        _kit.Costly(new Vector3(6.2f, 0.3f, 19f), new Vector3(8.6f, 5.6f, 27.4f));
        StoreFront();
        Goods();
        _kit.LampLight = Color.Kelvin(2900f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-4.6f, 19.4f), (0f, 19.4f), (-4.6f, 25.2f), (0.6f, 25.6f)]) _kit.HangingLamp(new Vector3(x, 3.1f, z), Deck - Slab, 15f, 9f, floorAbove: true);
        foreach (var x in (ReadOnlySpan<float>)[-4.5f, 3f]) _kit.HangingLamp(new Vector3(x, Deck + 3.2f, 23f), 9.9f, 16f, 10f);
    }

    private void StoreFront()
    {
        var shape = new MeshBuilder();
        Color green = Color.Hex("#27503f"), edge = Color.Hex("#7fa896");
        shape.Painted(green, edge).BevelBox(new Vector3(0f, 3.72f, 16.88f), new Vector3(17.6f, 1.1f, 0.24f), 0.03f).Painted(Cream, CreamEdge).BevelBox(new Vector3(0f, 4.36f, 16.8f), new Vector3(18f, 0.18f, 0.4f), 0.03f).BevelBox(new Vector3(0f, 3.1f, 16.9f), new Vector3(18f, 0.1f, 0.2f), 0.02f);
        shape.Painted(green, edge);
        foreach (var x in (ReadOnlySpan<float>)[-8.4f, -3.35f, 3.35f, 8.4f]) shape.BevelBox(new Vector3(x, 1.55f, 16.92f), new Vector3(0.5f, 3.1f, 0.2f), 0.02f);
        shape.BevelBox(new Vector3(0f, 0.44f, 16.93f), new Vector3(6.1f, 0.88f, 0.16f), 0.02f);
        foreach (var x in (ReadOnlySpan<float>)[-0.935f, 0.935f]) shape.BevelBox(new Vector3(x, 1.95f, StoreZ.From + 0.15f), new Vector3(0.08f, 2.14f, 0.12f), 0.012f);
        shape.Painted(Color.Hex("#f0d07c")).Push(new Vector3(0f, 3.72f, 16.74f)).Append(Lettering.Word("HOLLIS AND SON  HARDWARE", 0.62f)).Pop();
        // A hand saw as long as a man hangs over the middle, above the stock room's window.
        foreach (var x in (ReadOnlySpan<float>)[-1.5f, 1.4f]) shape.Painted(Iron, IronEdge).Tube([new(x, 8.65f, 16.6f), new(x, 9.8f, 16.6f), new(x, 9.8f, 17.1f)], 0.02f, 5);
        shape.Painted(Color.Hex("#c9cfcd"), Color.White).Push(new Vector3(0f, 8.05f, 16.6f)).Quad(new(-1.9f, 0.3f, 0f), new(-1.9f, 0.62f, 0f), new(1f, 0.72f, 0f), new(1f, 0f, 0f), -Vector3.UnitZ);
        for (var i = 0; i < 20; i++) shape.Triangle(new(-1.85f + i * 0.14f, 0.3f - i * 0.0146f, 0f), new(-1.78f + i * 0.14f, 0.2f - i * 0.0146f, 0f), new(-1.71f + i * 0.14f, 0.29f - i * 0.0146f, 0f), -Vector3.UnitZ);
        shape.Painted(Color.Hex("#a4673a"), Color.Hex("#d59c6c")).BevelBox(new Vector3(1.32f, 0.36f, 0f), new Vector3(0.66f, 0.72f, 0.09f), 0.05f).Painted(green).Box(new Vector3(1.34f, 0.34f, -0.05f), new Vector3(0.26f, 0.3f, 0.02f)).Pop();
        _kit.Cladding("Timber front", shape.Build("Timber front"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>The counter with its till, tools on the walls, ladders, and sacks that make a parapet of the window.</summary>
    private void Goods()
    {
        var counter = new MeshBuilder().Painted(Color.Hex("#6f4a2e"), Color.Hex("#b98a5e")).BevelBox(new Vector3(0f, 0.5f, 0f), new Vector3(3.4f, 1f, 0.7f), 0.02f).BevelBox(new Vector3(0f, 1.03f, 0f), new Vector3(3.6f, 0.07f, 0.86f), 0.02f);
        for (var i = 0; i < 20; i++) counter.Painted(Color.Hex("#8d6340"), Color.Hex("#c99d70")).BevelBox(new Vector3(-1.5f + i % 10 * 0.33f, 0.34f + i / 10 * 0.36f, 0.36f), new Vector3(0.29f, 0.3f, 0.03f), 0.01f).Painted(Brass).Sphere(new Vector3(-1.5f + i % 10 * 0.33f, 0.34f + i / 10 * 0.36f, 0.385f), 0.022f, 5);
        counter.Painted(Brass, Color.Hex("#f0d898")).BevelBox(new Vector3(1.1f, 1.26f, 0f), new Vector3(0.5f, 0.4f, 0.42f), 0.05f).Painted(Cream).Box(new Vector3(0.2f, 1.08f, 0f), new Vector3(0.3f, 0.03f, 0.4f));
        // One shoots over it, beside the till.
        _kit.PutMachine("Wood counter", counter.Occlude(0.25f, 0.4f, floor: 0f).Build("Store counter"), new Vector3(-2.4f, 0f, 27.6f), 180f);

        var (wall, dice) = (new MeshBuilder(), new Dice(31));
        Tools(new Vector3(-8.66f, 0f, 21.1f), 270f, 2.6f);
        Tools(new Vector3(5.6f, 0f, 28.66f), 0f, 2.2f);
        foreach (var x in (ReadOnlySpan<float>)[2.2f, 2.9f])
        {
            wall.Push(new Vector3(x, 0f, 28.4f), Look.Euler(5f, 0f)).Painted(Color.Hex("#c9a36f"), Color.Hex("#ecd2a6"));
            foreach (var side in (ReadOnlySpan<float>)[-0.2f, 0.2f]) wall.BevelBox(new Vector3(side, 1.5f, 0f), new Vector3(0.05f, 3f, 0.07f), 0.008f);
            for (var y = 0.3f; y < 2.9f; y += 0.3f) wall.Cylinder(new Vector3(-0.2f, y, 0f), new Vector3(0.2f, y, 0f), 0.018f, 5);
            wall.Pop();
        }

        _kit.Cladding("Timber tools", wall.Build("Timber tools"), _kit.Palette.Painted, shadows: true);

        void Tools(Vector3 foot, float yaw, float half)
        {
            wall.Push(foot, Look.Yaw(yaw)).Painted(Color.Hex("#a47f58"), Color.Hex("#d4b086")).BevelBox(new Vector3(0f, 2.1f, 0f), new Vector3(half * 2f, 1.5f, 0.04f), 0.01f);
            for (var x = -half + 0.25f; x < half - 0.1f; x += 0.27f)
                foreach (var y in (ReadOnlySpan<float>)[2.5f, 1.8f])
                {
                    if (dice.Chance(0.18f)) continue;
                    wall.Painted(dice.Pick([Color.Hex("#b5452f"), Color.Hex("#d9a441"), Color.Hex("#3c6f86"), Color.Hex("#8a5b38")])).Box(new Vector3(x, y - 0.14f, -0.05f), new Vector3(0.045f, 0.26f, 0.04f));
                    wall.Painted(Color.Hex("#9aa3a4"), Color.White).Box(new Vector3(x, y + 0.08f, -0.05f), new Vector3(dice.Range(0.05f, 0.19f), dice.Range(0.06f, 0.2f), 0.035f));
                }

            wall.Pop();
        }
    }
}
