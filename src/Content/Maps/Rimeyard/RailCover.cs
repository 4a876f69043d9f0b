namespace Quellor.Content;

/// <summary>What lies about a railway yard, as high as a kneeling man.</summary>
internal static class RailCover
{
    public static CoverModel Sleepers(Palette palette) => new("Timber sleepers", SleeperStack, palette.Wood, CoverModel.Usual);

    public static CoverModel Wheels(Palette palette) => new("Steel wheel sets", WheelSets, palette.Painted, CoverModel.Usual);

    public static CoverModel Sandbags(Material sacks) => new("Sandbags", Props.Sacks, sacks, CoverModel.Usual);

    private static Mesh SleeperStack()
    {
        var shape = new MeshBuilder();
        var dice = new Dice(4);
        for (var row = 0; row < 6; row++)
            for (var i = 0; i < 3; i++)
            {
                var light = dice.Range(0.5f, 0.85f);
                shape.Painted(new Color(light, light * 0.93f, light * 0.86f, row < 5 ? 0.15f : 1f), new Color(light * 1.3f, light * 1.22f, light * 1.12f));
                shape.Push(new Vector3(dice.Range(-0.05f, 0.05f), 0.092f + row * 0.183f, (i - 1) * 0.265f), Look.Yaw(dice.Range(-1f, 1f)));
                // Only the uppermost show their edges.
                var size = new Vector3(2.3f, 0.175f, 0.25f);
                if (row == 5) shape.BevelBox(Vector3.Zero, size, 0.02f).Pop();
                else shape.Box(Vector3.Zero, size).Pop();
            }

        return shape.Occlude(0.2f, 0.4f, floor: 0f).Build("Sleeper stack");
    }

    private static Mesh WheelSets()
    {
        const float Radius = 0.55f;
        var shape = new MeshBuilder();
        foreach (var x in (ReadOnlySpan<float>)[-0.62f, 0.62f])
        {
            shape.Painted(Color.Hex("#5d4a40"), Color.Hex("#9a8678")).Cylinder(new Vector3(x, Radius, -0.42f), new Vector3(x, Radius, 0.42f), 0.09f, 8);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                shape.Painted(Color.Hex("#4b403a"), Color.Hex("#8b7d73")).Cylinder(new Vector3(x, Radius, side * 0.27f), new Vector3(x, Radius, side * 0.38f), Radius, 18);
                shape.Painted(Color.Hex("#6b3b2d")).Cylinder(new Vector3(x, Radius, side * 0.36f), new Vector3(x, Radius, side * 0.4f), Radius * 0.72f, 14);
            }
        }

        shape.Painted(Color.Hex("#6f5a48")).BevelBox(new Vector3(0f, 0.06f, 0.25f), new Vector3(2.4f, 0.12f, 0.14f), 0.02f).BevelBox(new Vector3(0f, 0.06f, -0.25f), new Vector3(2.4f, 0.12f, 0.14f), 0.02f);
        return shape.Occlude(0.3f, 0.4f, floor: 0f).Build("Wheel sets");
    }
}
