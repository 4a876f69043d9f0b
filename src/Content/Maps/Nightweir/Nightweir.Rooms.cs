namespace Quellor.Content;

/// <summary>The small houses around the hall, as the night shift has left them: oilskins, valves, and a menu with what was left.</summary>
public sealed partial class Nightweir
{
    private static readonly Color Oilskin = Color.Hex("#d0a42a"), Helmet = Color.Hex("#dfe3dc"), Lagging = Color.Hex("#5c8080"), Puddled = new(0.09f, 0.095f, 0.1f, 0.6f);

    private void FurnishRooms()
    {
        _kit.Group("Night shift");
        var shape = new MeshBuilder();
        FurnishCanteen(shape);
        FurnishWorkshop(shape);
        FurnishWaterHouses(shape);
        _kit.Cladding("Night shift", shape.Build("Night shift"), _kit.Palette.Painted);
        // Boots bring the rain in.
        _kit.Worn(Puddled, 0f, (new(-35f, 6.4f), new(-34f, 11.4f), 1.5f), (new(-28f, 6.4f), new(-29f, 11f), 1.5f), (new(-34f, 11.4f), new(-25f, 11f), 1.5f), (new(-2.5f, 24.6f), new(-2f, 31f), 3.6f), (new(-9f, 32f), new(5.3f, 30f), 1.5f), (new(-33f, -28f), new(-23f, -28f), 1.6f), (new(-7f, -33f), new(-6.6f, -36f), 1.5f), (new(-4f, -36f), new(-7f, -36.4f), 1.4f));
    }

    private static void FurnishCanteen(MeshBuilder shape)
    {
        const float West = -38.7f, East = -25.3f, South = 7.3f, North = 14.7f;
        Color cream = Color.Hex("#cfc9b2"), green = Color.Hex("#47665f");
        // Green up to the hip, between the doors.
        foreach (var (from, to, z) in (ReadOnlySpan<(float, float, float)>)[(West, -36.3f, South), (-33.7f, -29.3f, South), (-26.7f, East, South), (West, -33.3f, North), (-30.7f, East, North)])
            shape.Painted(green).Box(new Vector3((from + to) * 0.5f, 0.44f, z), new Vector3(to - from - 0.01f, 0.87f, 0.016f)).Painted(cream).Box(new Vector3((from + to) * 0.5f, 0.91f, z), new Vector3(to - from - 0.01f, 0.05f, 0.018f));
        shape.Rack(new Vector3(West, 0f, 9.2f), 270f, 2.8f, 4, cream, Color.Hex("#7f9fae"), Color.Hex("#b9583e")).Tally(new Vector3(West, 2f, 12.6f), 270f, "TONIGHT", ("SOUP", 7), ("FISH", 4), ("TEA", 19)).Clock(new Vector3(West, 2.7f, 9.2f), 270f, 0.28f);
        shape.Hooks(new Vector3(East, 1.9f, 8.6f), 90f, 5, Oilskin, Helmet).Notices(new Vector3(-28.4f, 1.8f, North), 0f, 1.7f, 1f).Extinguisher(new Vector3(-30.3f, 1.3f, North), 0f);
    }

    private static void FurnishWorkshop(MeshBuilder shape)
    {
        const float West = -8.7f, East = 5f, South = 25.3f, North = 35.7f;
        shape.Tools(new Vector3(-5.6f, 1.5f, North), 0f, 8).Tools(new Vector3(0.6f, 1.5f, North), 0f, 8).Clock(new Vector3(-2.4f, 3.4f, North), 0f, 0.3f).Hooks(new Vector3(West, 1.9f, 28f), 270f, 6, Oilskin, Helmet);
        shape.Notices(new Vector3(West, 1.8f, 34.4f), 270f, 1.4f).FuseBox(new Vector3(East, 1.6f, 27f), 90f, pipe: 4.1f).Extinguisher(new Vector3(East, 1.3f, 28f), 90f).Rack(new Vector3(East, 0f, 33.4f), 90f, 2.8f, 4, Color.Hex("#6f5a40"), Color.Hex("#47665f"), Color.Hex("#8d9a97"));
        shape.Pipe(Lagging, 0.07f, new(West + 0.1f, 4.2f, South), new(West + 0.1f, 4.2f, North - 0.1f), new(East, 4.2f, North - 0.1f));
    }

    /// <summary>Pipes with a wheel each; somebody has turned the last one in a hurry.</summary>
    private static void FurnishWaterHouses(MeshBuilder shape)
    {
        foreach (var (from, to, z, high) in (ReadOnlySpan<(float, float, float, float)>)[(-32.75f, -23.25f, -30.55f, 1.2f), (-32.75f, -23.25f, -30.55f, 2.5f), (-9.75f, -4.25f, -39.55f, 1.1f), (-9.75f, -4.25f, -39.55f, 2.6f)])
        {
            shape.Pipe(Lagging, 0.12f, new(from, high, z), new(to, high, z));
            for (var x = from + 1.2f; x < to - 0.6f; x += 2.1f)
            {
                shape.Painted(Color.Hex("#3b4547"), Color.Hex("#8d9a97")).Push(new Vector3(x, high, z)).BevelBox(Vector3.Zero, new Vector3(0.3f, 0.3f, 0.28f), 0.03f).Cylinder(new Vector3(0f, 0f, 0.12f), new Vector3(0f, 0f, 0.23f), 0.025f, 6).Pop();
                shape.Painted(Color.Hex("#b5402c")).Push(new Vector3(x, high, z + 0.2f), Look.Euler(90f, 0f) * Look.Yaw(x * 40f)).Lathe([new(0.17f, 0f), new(0.19f, 0.015f), new(0.17f, 0.03f), new(0.15f, 0.015f), new(0.17f, 0f)], 12).Box(new Vector3(0f, 0.015f, 0f), new Vector3(0.32f, 0.02f, 0.025f)).Box(new Vector3(0f, 0.015f, 0f), new Vector3(0.025f, 0.02f, 0.32f)).Pop();
            }
        }

        shape.Tally(new Vector3(-24.9f, 1.8f, -25.3f), 0f, "LEVEL", ("MON", 9), ("TUE", 14), ("WED", 22)).Notices(new Vector3(-31.2f, 1.8f, -25.3f), 0f).FuseBox(new Vector3(-32.7f, 1.6f, -26.1f), 270f, pipe: 1.5f);
        shape.FuseBox(new Vector3(-9.7f, 1.6f, -35f), 270f, pipe: 2.1f).FuseBox(new Vector3(-9.7f, 1.6f, -35.8f), 270f, pipe: 2.1f).Hooks(new Vector3(-9.7f, 1.9f, -37.6f), 270f, 4, Oilskin, Helmet).Extinguisher(new Vector3(-4.3f, 1.3f, -34f), 90f);
    }
}
