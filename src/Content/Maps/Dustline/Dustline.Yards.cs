namespace Quellor.Content;

/// <summary>What stands on the open ground between the quarters: ruins, a well, traders' tents, cars that nobody fetched.</summary>
public sealed partial class Dustline
{
    private void BuildYards()
    {
        _kit.Group("Open yards");
        Ruin((-40f, -35f), (-26.4f, -22.4f));
        Ruin((-19.6f, -15.2f), (-27.4f, -25.4f));
        Ruin((8.6f, 12.8f), (41.6f, 44.4f));
        Well(new Vector3(-17.4f, 0f, 41.2f));
        Tent(new Vector3(-8.2f, 0f, 41.2f), 4.4f, Color.Hex("#a8583c"));
        Tent(new Vector3(7.6f, 0f, 34.4f), 4f, Color.Hex("#cfbf9a"));
        Tent(new Vector3(-22.9f, 0f, -33.4f), 3.6f, Color.Hex("#4b857c"));
        Tent(new Vector3(-39.6f, 0f, 27.9f), 3.8f, Color.Hex("#8f6a2c"));
        //                                                                                x       z       yaw   paint
        foreach (var (x, z, yaw, paint) in (ReadOnlySpan<(float, float, float, string)>)[(-42.2f, -33f, 8f, "#8a5a3c"), (-37.4f, -35.2f, 94f, "#9aa08c"), (-10.8f, -34.8f, 172f, "#54707a"), (49.4f, 46.6f, 4f, "#a88a52")])
            _kit.Park("Car", Vehicles.Car(Color.Hex(paint)), new Vector3(x, 0f, z), yaw, Vehicles.CarSolids);
        HangUp("Yard things");
    }

    /// <summary>The corner of a house that lost its roof long ago.</summary>
    private void Ruin((float From, float To) x, (float From, float To) z)
    {
        const float Thick = 0.4f;
        var heights = new[] { 2.7f, 2.3f, 1.5f, 0.9f };
        for (var i = 0; i < heights.Length; i++)
        {
            float a = Maths.Lerp(x.From, x.To, i / 4f), b = Maths.Lerp(x.From, x.To, (i + 1f) / 4f);
            _kit.Wall("Wall ruin", (a, b), (z.From, z.From + Thick), heights[i], Ochre);
        }

        _kit.Wall("Wall ruin", (x.From, x.From + Thick), (z.From + Thick, Maths.Lerp(z.From, z.To, 0.6f)), 2.4f, Ochre);
        _kit.Wall("Wall ruin", (x.From, x.From + Thick), (Maths.Lerp(z.From, z.To, 0.6f), z.To), 1.2f, Ochre);
        _kit.CoverSpot(new Vector3(Maths.Lerp(x.From, x.To, 0.3f), 0f, z.From + Thick + 0.7f), -Vector3.UnitZ, low: false);
        _kit.CoverSpot(new Vector3(Maths.Lerp(x.From, x.To, 0.3f), 0f, z.From - 0.7f), Vector3.UnitZ, low: false);
    }

    private void Well(Vector3 foot)
    {
        const float Radius = 0.95f;
        var ring = new Piece("Stone well");
        // Up to its roof: whoever climbed it would stand on air, with his head among the tiles.
        ring.Solid(foot + new Vector3(-Radius, 0f, -Radius), foot + new Vector3(Radius, 2.5f, Radius));
        ring.Shape.Push(foot).Lathe([new(Radius, 0f), new(Radius, 0.9f), new(Radius - 0.28f, 0.9f), new(Radius - 0.28f, 0.1f), new(0f, 0.1f)], 16, 25f).Pop();
        ring.StandAsSeen(_kit.Root, Surfaces.Slabs("#d8b98c"));
        _dress.Push(foot).Painted(Bark, Color.Hex("#a88461"));
        foreach (var x in (ReadOnlySpan<float>)[-0.82f, 0.82f]) _dress.BevelBox(new Vector3(x, 1.63f, 0f), new Vector3(0.12f, 1.56f, 0.12f), 0.01f);
        _dress.Cylinder(new Vector3(-1f, 1.85f, 0f), new Vector3(1f, 1.85f, 0f), 0.07f, 8).Cylinder(new Vector3(0.1f, 1.85f, 0f), new Vector3(0.1f, 1.1f, 0f), 0.015f, 4).Painted(Color.Hex("#7b6a50")).Cylinder(new Vector3(0.1f, 0.8f, 0f), new Vector3(0.1f, 1.1f, 0f), 0.13f, 9, 0.17f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) _dress.Painted(Clay, PaleClay).Push(new Vector3(0f, 2.2f, side * 0.36f), Look.Euler(side * 34f, 0f)).BevelBox(Vector3.Zero, new Vector3(2.2f, 0.06f, 0.95f), 0.01f).Pop();
        _dress.Pop();
    }

    /// <summary>A cloth on four poles, over what a trader sold.</summary>
    private void Tent(Vector3 foot, float wide, Color paint)
    {
        var half = wide * 0.5f;
        Vector3 Corner(float x, float z, float y) => foot + new Vector3(x * half, y, z * half);
        Sail(paint, Corner(-1f, -1f, 2.5f), Corner(-1f, 1f, 3.3f), Corner(1f, 1f, 3.1f), Corner(1f, -1f, 2.4f), 0.35f);
        foreach (var (x, z, y) in (ReadOnlySpan<(float, float, float)>)[(-1f, -1f, 2.5f), (-1f, 1f, 3.3f), (1f, 1f, 3.1f), (1f, -1f, 2.4f)]) Pole(Corner(x, z, 0f), y, 0.045f);
        Jar(Corner(0.7f, 0.6f, 0f), 1f, Rust);
        Jar(Corner(0.45f, 0.75f, 0f), 0.7f, Clay);
        _kit.Cover($"{foot.X.ToString(System.Globalization.CultureInfo.InvariantCulture)},{foot.Z.ToString(System.Globalization.CultureInfo.InvariantCulture)}x", foot.Y, Stall());
    }
}
