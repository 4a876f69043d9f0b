namespace Quellor.Content;

/// <summary>Far below: streets on fire. Nobody gets there; whoever falls is caught on the way.</summary>
public sealed partial class Emberloft
{
    /// <summary>Fire that runs along the ground, seen from eighteen metres above.</summary>
    private static readonly SurfaceEffect Blaze = new("blaze", """
        float run = noise(at.xz * 0.16 + front.w * vec2(6.7, 16.7)), tongues = noise(at.xz * 0.7 + seconds * vec2(0.5, 0.9)) * 0.6 + noise(at.xz * 2.1 - seconds * vec2(0.7, 1.3)) * 0.4;
        float heat = smoothstep(0.5, 0.8, run + 0.22 * tongues);
        s.glow = mix(vec3(0.55, 0.09, 0.015), vec3(3.2, 1.25, 0.32), tongues * heat) * heat * (1.0 + _EmberloftHaze.x);
        """, ("_EmberloftHaze", default));

    private static readonly Vector3[] Columns = [new(-58f, Street, -24f), new(-60f, Street, 8f), new(-34f, Street, 60f), new(8f, Street, 62f), new(44f, Street, 60f), new(66f, Street, 26f), new(64f, Street, -14f), new(48f, Street, -52f), new(4f, Street, -62f)];

    private static readonly Vector3[] Sparks = [new(14.9f, -9f, 34f), new(14.9f, -9f, 8f), new(24f, -9f, 10.8f), new(40f, -9f, 10.8f), new(44f, -6f, -20f), new(28f, -6f, -44f)];

    private void BuildStreets()
    {
        _kit.Group("Below");
        var road = new Material("Road") { Color = Color.Hex("#37322f"), Smoothness = 0.3f, Effect = Blaze };
        _kit.Backdrop("Road", MapKit.Field("Road", (-220f, 220f), (-220f, 220f), Street, 16f, static (x, z) => Color.White.Times(0.6f + 0.5f * Noise.At(x * 0.06f, z * 0.06f))), road);
        var (wrecks, dice) = (new MeshBuilder(), new Dice(12));
        // Each stands along its alley.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(14.2f, 36f), (15.6f, 28f), (14f, 19f), (15.4f, 11f), (14.6f, 2f), (15.2f, -8f), (24f, 10.4f), (33f, 11.1f), (41f, 10.6f)])
            wrecks.Push(new Vector3(x, Street, z), Look.Yaw((x > 18f ? 90f : 0f) + dice.Range(-14f, 14f))).Append(Vehicles.Car(Color.Hex("#5c4438"), wreck: true)).Pop();
        _kit.Backdrop("Wrecks", wrecks.Build("Wrecks"), _kit.Palette.Painted);
    }

    /// <summary>The old town as far as the smoke lets one see: steep roofs, lit windows, a theatre dome.</summary>
    private void BuildCity()
    {
        _kit.Group("Far away");
        var (town, dice) = (new MeshBuilder(), new Dice(44));
        // Two rows of houses across the streets, then the rest of the town.
        for (var i = 0; i < 90; i++)
        {
            var row = i % 3;
            var way = Look.Yaw(i * 4f + dice.Range(-1f, 1f)).Forward();
            var far = row switch { 0 => 74f, 1 => 104f, _ => 145f } * (0.82f + 0.2f * MathF.Max(MathF.Abs(way.X), MathF.Abs(way.Z))) + dice.Range(-5f, 6f);
            float wide = dice.Range(12f, 20f) * (1f + row * 0.25f), tall = dice.Range(15f, 25f) + row * 5f, deep = dice.Range(10f, 15f);
            var wall = dice.Pick([Color.Hex("#8e6f5c"), Color.Hex("#a2846a"), Color.Hex("#7b5b4e"), Color.Hex("#95806e")]);
            var turn = Look.Yaw(MathF.Round(Look.YawOf(way) / 90f) * 90f + dice.Range(-7f, 7f));
            var foot = way * far + new Vector3(0f, Street, 0f);
            var (size, who, slate) = (new Vector3(wide, tall, deep), dice.Chance(0.14f) ? FarHouses.Burning : dice.Range(0f, 0.69f), Color.Hex("#4e4a4c").Times(dice.Range(0.8f, 1.2f)));
            FarHouses.Walls(town.Painted(wall).Push(foot, turn), size, who, new Vector2(2.4f, 3.2f));
            if (i % 4 != 0) FarHouses.Dormers(town, size, who, slate);
            town.Painted(slate).Push(new Vector3(-wide * 0.5f, tall, 0f), Look.Yaw(90f)).Extrude([new(-deep * 0.5f - 0.3f, 0f), new(0f, deep * 0.42f), new(deep * 0.5f + 0.3f, 0f)], wide).Pop();
            foreach (var x in (ReadOnlySpan<float>)[-0.3f, 0.34f]) town.Painted(Color.Hex("#8a5a46")).Box(new Vector3(x * wide, tall + deep * 0.34f, 0f), new Vector3(1f, 3.4f, 1.5f));
            town.Pop();
        }

        town.Push(new Vector3(-66f, Street, 96f)).Painted(Color.Hex("#9c8268")).Cylinder(Vector3.Zero, new Vector3(0f, 32f, 0f), 13f, 20).Painted(Color.Hex("#4d6f66"), Color.Hex("#8eb0a4")).Push(new Vector3(0f, 32f, 0f)).Lathe([new(13.6f, 0f), new(12.4f, 4.6f), new(8.6f, 9f), new(2f, 11.6f), new(1.4f, 15f), new(0f, 16f)], 20, 40f).Pop().Pop();
        _kit.Backdrop("Town", town.Build("Town"), FarHouses.Look);
    }
}
