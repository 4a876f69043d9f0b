namespace Quellor.Content;

/// <summary>The floor of the gorge between rock, the river wall and the dam.</summary>
public sealed partial class Nightweir
{
    private const float West = -54f, East = 49.6f, South = -44f, North = 40f, Deep = -4f, Water = -3.4f;

    private static readonly (float From, float To) BasinX = (-2f, East), BasinZ = (-27f, -14.5f), PitX = (5.5f, 13f), PitZ = (7.6f, 14.6f);

    private static readonly Color Teal = Color.Hex("#337f86"), TealEdge = Color.Hex("#8cc4c8"), Amber = Color.Hex("#d99a2b");

    private const float SideField = 9f;

    private static readonly (float From, float To) Sides = (-190f, 130f), NorthSide = (North + 5f, 150f), SouthSide = (-150f, South - 5f);

    private Renderer? _forest;

    private void BuildGorge()
    {
        _kit.Group("Land");
        _kit.Land("Concrete apron", (West, East), (South, North), 0f, _kit.Palette.Ground, 1.8f, Stained, (PitX, PitZ), (BasinX, BasinZ));
        var rock = MapKit.Rock("#8b938f");
        _kit.Cliff("Rock gorge N", (West - 3f, East + 2f), (North, North + 0.3f), 13f, 'S', rock, (15.4f, 18.6f, 0f, 3f), (36.4f, 39.6f, 0f, 3f));
        _kit.Cliff("Rock gorge S", (West - 3f, East + 2f), (South - 0.3f, South), 13f, 'N', rock, (-15.6f, -12.4f, 0f, 3f), (30.4f, 33.6f, 0f, 3f));
        _kit.Wall("Stone road wall", (West - 0.3f, West), (South, North), 9f, new WallLook(Surfaces.Slabs("#9aa29e")) { Posts = true, Coping = true }, (-9.6f, -6.4f, 0f, 3f), (31.4f, 34.6f, 0f, 3f));
        // The road, and yellow lines that lead to whatever matters.
        _kit.Lines("Road lines", Color.Hex("#e6d9a8"), 0f, (new Vector2(-49.5f, -43f), new Vector2(-49.5f, 39f), 0.16f, 2.7f), (new Vector2(-46f, -43f), new Vector2(-46f, 39f), 0.12f, 0f));
        _kit.Lines("Guide lines", Amber, 0f, (new Vector2(-20f, 7.2f), new Vector2(3.6f, 7.2f), 0.14f, 0f), (new Vector2(-20f, 3.8f), new Vector2(3.6f, 3.8f), 0.14f, 0f), (new Vector2(-44f, -12f), new Vector2(-3f, -12f), 0.14f, 2f), (new Vector2(17f, 39f), new Vector2(17f, 19.4f), 0.14f, 2f));
        // None runs on over the basin.
        _kit.Cracks((West + 1f, East - 1f), (South + 1f, North - 1f), 90, static (x, z) => IsOpen(x, z) && (x < BasinX.From - 3.5f || z < BasinZ.From - 3.5f || z > BasinZ.To + 3.5f));
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)
                 [
                     (-12f, 3f, 1.9f), (-20f, 12f, 1.6f), (-30f, -2f, 1.8f), (-39f, -13f, 1.7f), (-6f, -10f, 1.5f), (8f, 22.6f, 1.6f), (25f, 29f, 1.5f), (40f, 30f, 1.7f), (-36f, 22f, 1.6f), (-18f, 32f, 1.4f), (14f, -31f, 1.7f), (28f, -39f, 1.5f), (-22f, -36f, 1.6f),
                     (20f, -9.6f, 1.2f), (43f, -10f, 1.2f), (-48f, 4f, 1.6f), (-47f, -28f, 1.5f), (-2f, 8f, 1.4f),
                 ]) _kit.Puddle(x, z, radius);
        // Below the torn roof, on the tiles.
        _kit.Puddle(21.4f, 3f, 1.5f, 0.02f);
        Heights();
    }

    /// <summary>Above the walls: rock that goes on into the dark, firs on it, and the pylons of the line.</summary>
    private void Heights()
    {
        _kit.Group("Far away");
        var distant = Surfaces.Rock("#c2cbc6");
        distant.Tiling = new Vector4(0.07f, 0.07f, 0f, 0f);
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[(Sides, NorthSide), (Sides, SouthSide), ((-190f, West - 0.4f), (South - 5f, North + 5f))])
            _kit.FarLand("Gorge side", MapKit.Surface("Gorge side", x, z, SideField, Side, static (px, pz, steep) => Color.Lerp(Color.Hex("#5f6a5c"), Color.Hex("#7d827e"), steep).Times(0.7f + 0.5f * Noise.Layered(px * 0.05f, pz * 0.05f, 3)), steep: true), distant);
        Forest();
        foreach (var (x, z, height) in (ReadOnlySpan<(float, float, float)>)
                 [(-50f, 49f, 11f), (-39f, 48f, 9f), (-26f, 50f, 12f), (-10f, 48f, 10f), (2f, 50f, 12f), (25f, 49f, 11f), (46f, 49f, 9f), (-44f, -52f, 11f), (-30f, -53f, 9f), (-3f, -52f, 12f), (12f, -53f, 10f), (42f, -52f, 11f)])
            _kit.Conifer(x, z, height, Color.Hex("#3b5546"), Foot(x, z));
    }

    private static float Foot(float x, float z) => MapKit.HeightOn(Sides, z > 0f ? NorthSide : SouthSide, SideField, Side, new Vector2(x, z)) - 0.7f;

    private protected override Func<float, float, float> Hillsides => static (x, z) => x < West || z < SouthSide.To || z > NorthSide.From ? Side(x, z) : float.MinValue;

    private static float Side(float x, float z)
    {
        // The river leaves between the two sides.
        var across = Math.Max(z - North, South - z);
        // It begins on top of the rock, so that no sky shows between the two.
        var side = 13.9f + Math.Max(0f, across - 5f) * 0.82f + 12f * (Noise.Layered(x * 0.03f + 4f, z * 0.03f, 3) - 0.4f) * Maths.Clamp01(across / 25f);
        return Maths.Lerp(-3f, side, Maths.SmoothStep(0f, 1f, (across + 16f) / 23f));
    }

    /// <summary>Bare slopes would pass for clouds, and single firs on them would float.</summary>
    private void Forest()
    {
        const int Trees = 560;
        var (shape, dice) = (new MeshBuilder(), new Dice(31));
        for (var i = 0; i < Trees; i++)
        {
            float x = dice.Range(-120f, 110f), away = 10f + 75f * MathF.Pow(dice.Value, 1.6f), z = i % 2 == 0 ? North + away : South - away;
            if (Noise.Layered(x * 0.04f + 3f, z * 0.04f + 8f, 2) < 0.4f) continue;
            var (height, light) = (dice.Range(7f, 13f), dice.Range(0.7f, 1f));
            var foot = new Vector3(x, Foot(x, z), z);
            // None grows through the dam, or in its lake.
            if ((MathF.Abs(x - East) > 3f || away > 24f) && (x < East || foot.Y > Lake)) Nature.FarFir(shape, foot, height, Color.Hex("#151c1d").Times(light), Color.Hex("#202a2c"), 3);
        }

        // Neither the moon nor the wet shines on needles.
        _forest = _kit.Backdrop("Forest", shape.Build("Forest"), new Material("Far firs") { Shading = Shading.Unlit }).Get<MeshRenderer>();
    }

    private static Color Stained(float x, float z)
    {
        var oil = Noise.Layered(x * 0.11f + 30f, z * 0.11f + 12f, 4);
        return Color.White.Times(0.58f + 0.5f * oil);
    }

    //                                                                                        x              z
    private static readonly ((float From, float To) X, (float From, float To) Z)[] Footprints =
        [((4f, 44f), (-5.5f, 18.8f)), (BasinX, (-27.6f, -13.9f)), ((-39f, -25f), (7f, 15f)), ((-9f, 6f), (25f, 36f)), ((-33f, -23f), (-31f, -25f)), ((-10f, -4f), (-40f, -33f)), ((21.4f, 33.6f), (32.4f, 37.6f))];

    private static bool IsOpen(float x, float z) => MapKit.IsOutside(Footprints, x, z);

    /// <summary>Nobody climbs out, or falls into the basin.</summary>
    private void KeepPlayersIn()
    {
        const float High = 20f;
        _kit.KeepIn(Reach.X, Reach.Z, High);
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-2.4f, 10f), (13f, 40f), (42.5f, East)])
            foreach (var z in (ReadOnlySpan<float>)[-14.45f, -27.35f]) _kit.Bar(new Vector3(from, 0f, z), new Vector3(to, High, z + 0.3f));
        // Railings alone can be climbed.
        foreach (var x in (ReadOnlySpan<float>)[-2.35f, 9.7f, 13f, 39.7f, 42.5f]) _kit.Bar(new Vector3(x, 0f, -27.4f), new Vector3(x + 0.3f, High, -14.1f));
    }
}
