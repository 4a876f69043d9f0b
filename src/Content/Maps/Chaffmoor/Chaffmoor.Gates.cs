namespace Quellor.Content;

/// <summary>Where they come from: gaps in the hedges, each with a gate of its own.</summary>
public sealed partial class Chaffmoor
{
    private const float Half = 1.6f;

    private static readonly Color Oak = Color.Hex("#7d6b55"), OakEdge = Color.Hex("#b5a48a"), Chalk = Color.Hex("#d9d2c0");

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        //        zone         landmark        where                           out    from wave  looks like
        _kit.Gate("North",     "Hollow Way",   new Vector3(11f, Lane, North),  0f,    1, RootGate);
        _kit.Gate("NorthEast", "Paddock",      new Vector3(28f, 0f, North),    0f,    1, FieldGate(Chalk));
        _kit.Gate("South",     "Supply Road",  new Vector3(20f, 0f, South),    180f,  1, GateFace.Yard with { Shell = Whitewash, SignAt = 3.99f });
        _kit.Gate("East",      "Back Lane",    new Vector3(East, Lane, 14f),   90f,   2, GateFace.Tunnel with { Shell = Whitewash, SignAt = 4.15f });
        _kit.Gate("SouthWest", "Orchard",      new Vector3(-26f, 0f, South),   180f,  3, LadderGate);
        _kit.Gate("NorthWest", "Mill",         new Vector3(-20f, 0f, North),   0f,    4, FieldGate(Color.Hex("#5f7a63")));
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(22.62f, 0f, 8.82f), 270f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(29.82f, 0f, -11.58f), 180f);
        _kit.Station(ArmoryKind.Support, new Vector3(37.02f, 0f, 9.62f), 180f);
    }

    /// <summary>Rooms behind the gates are pale, so that whoever comes out of them shows.</summary>
    private static Material Whitewash(Palette palette) => palette.Plaster;

    /// <summary>Two posts, and a gate of five bars that stands open on both sides.</summary>
    private static GateFace FieldGate(Color paint) => new($"Wood field gate {paint.R:0.00}", () =>
    {
        var light = Color.Lerp(paint, Color.White, 0.5f);
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(Oak, OakEdge).BevelBox(new Vector3(side * (Half + 0.13f), 1.55f, 0.05f), new Vector3(0.34f, 3.1f, 0.5f), 0.04f).Push(new Vector3(side * (Half + 0.13f), 3.1f, 0.05f)).Lathe([new(0.26f, 0f), new(0.26f, 0.06f), new(0f, 0.2f)], 4, 20f).Pop();
            shape.Painted(paint, light).Push(new Vector3(side * (Half + 0.16f), 0f, -0.23f), Look.Yaw(side * 16f));
            for (var bar = 0; bar < 5; bar++) shape.BevelBox(new Vector3(side * 0.85f, 0.24f + bar * 0.26f, 0f), new Vector3(1.7f, 0.1f, 0.05f), 0.01f);
            foreach (var x in (ReadOnlySpan<float>)[0.05f, 1.65f]) shape.BevelBox(new Vector3(side * x, 0.76f, 0f), new Vector3(0.1f, 1.3f, 0.07f), 0.01f);
            shape.Push(new Vector3(side * 0.85f, 0.76f, -0.04f), Look.Euler(0f, 0f, side * 32f)).Box(Vector3.Zero, new Vector3(1.9f, 0.08f, 0.03f)).Pop().Pop();
        }

        // A beam, and what holds the lamp on it.
        shape.Painted(Oak, OakEdge).BevelBox(new Vector3(0f, 2.88f, 0.05f), new Vector3(Half * 2f, 0.24f, 0.3f), 0.03f).BevelBox(new Vector3(0f, 3.14f, -0.09f), new Vector3(0.08f, 0.36f, 0.08f), 0.01f);
        Stripes(SignPosts(shape, 2.9f, 4.4f));
        return shape.Build("Wood field gate");
    }, Whitewash);

    /// <summary>Where the lane leaves under the roots of the hedge.</summary>
    private static GateFace RootGate => new("Wood root gate", static () =>
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(6));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var i = 0; i < 5; i++)
            {
                shape.Painted(Color.Hex("#6a5844").Times(dice.Range(0.8f, 1.15f)));
                var foot = new Vector3(side * (Half + 0.15f + i * 0.16f), 0f, -0.2f - dice.Range(0f, 0.24f));
                shape.Tube([foot, foot + new Vector3(side * 0.1f, 1.3f, 0.08f), new(side * (Half + 0.05f - i * 0.1f), 2.6f, -0.05f), new(side * (1f - i * 0.34f), 3.16f + i * 0.1f, 0.02f), new(-side * 0.5f, 3.3f + i * 0.1f, 0.05f)], 0.12f - i * 0.012f, 6);
            }

        Stripes(SignPosts(shape, 2.6f, 4.8f, arch: 3f));
        return shape.Build("Wood root gate");
    }, Whitewash, 4.5f);

    /// <summary>Fruit ladders that were tied into an arch.</summary>
    private static GateFace LadderGate => new("Wood ladder gate", static () =>
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#a68a5e"), Color.Hex("#d8c090"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Push(new Vector3(side * (Half + 0.2f), 0f, -0.16f), Look.Euler(0f, 0f, side * 3f));
            foreach (var x in (ReadOnlySpan<float>)[-0.19f, 0.19f]) shape.BevelBox(new Vector3(x, 1.75f, 0f), new Vector3(0.07f, 3.5f, 0.09f), 0.012f);
            for (var y = 0.3f; y < 3.4f; y += 0.32f) shape.Cylinder(new Vector3(-0.19f, y, 0f), new Vector3(0.19f, y, 0f), 0.022f, 5, caps: false);
            shape.Pop();
        }

        foreach (var y in (ReadOnlySpan<float>)[2.86f, 3.24f]) shape.BevelBox(new Vector3(0f, y, -0.16f), new Vector3(3.9f, 0.07f, 0.09f), 0.012f);
        for (var x = -1.8f; x < 1.9f; x += 0.32f) shape.Cylinder(new Vector3(x, 2.86f, -0.16f), new Vector3(x, 3.24f, -0.16f), 0.022f, 5, caps: false);
        // Baskets hang from it.
        foreach (var x in (ReadOnlySpan<float>)[-0.9f, 0.8f]) shape.Painted(Color.Hex("#8a6a42"), Color.Hex("#bb9a6c")).Push(new Vector3(x, 2.42f, -0.16f)).Lathe([new(0f, 0f), new(0.15f, 0.01f), new(0.22f, 0.26f), new(0.19f, 0.26f), new(0.13f, 0.05f)], 10).Tube([new(-0.2f, 0.25f, 0f), new(0f, 0.44f, 0f), new(0.2f, 0.25f, 0f)], 0.012f, 4).Pop();
        Stripes(SignPosts(shape, 2.8f, 4.5f));
        return shape.Build("Wood ladder gate");
    }, Whitewash, 4.2f);

    /// <summary>They carry the sign, which hangs higher than the hedge.</summary>
    /// <param name="arch">Where the inner ones begin, if that is higher.</param>
    private static MeshBuilder SignPosts(MeshBuilder shape, float from, float to, float arch = 0f)
    {
        shape.Painted(Oak, OakEdge);
        float under = to - 0.6f, inner = Math.Max(from, arch);
        foreach (var (x, foot, top) in (ReadOnlySpan<(float, float, float)>)[(-1.765f, from, to), (-0.8f, inner, under), (0.8f, inner, under), (1.765f, from, to)])
            shape.BevelBox(new Vector3(x, (foot + top) * 0.5f, -0.17f), new Vector3(0.12f, top - foot, 0.1f), 0.012f);
        return shape;
    }

    /// <summary>A painted bar on two chains, as the army hangs it everywhere.</summary>
    private static void Stripes(MeshBuilder shape)
    {
        for (var i = 0; i < 9; i++) shape.Painted(i % 2 == 0 ? Color.Hex("#b03a2b") : Color.Hex("#e6dfd0")).Box(new Vector3(-1.36f + i * 0.34f, 2.52f, 0.02f), new Vector3(0.34f, 0.12f, 0.07f));
        shape.Painted(Color.Hex("#2c2d2e"));
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f]) shape.Cylinder(new Vector3(x, 2.57f, 0.02f), new Vector3(x, 3.1f, 0.02f), 0.014f, 4, caps: false);
    }
}
