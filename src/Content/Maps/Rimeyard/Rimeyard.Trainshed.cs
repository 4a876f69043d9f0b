namespace Quellor.Content;

/// <summary>The place to hold: a vault of iron and glass over the end of the line, and the station hall beside it.</summary>
public sealed partial class Rimeyard
{
    private static readonly (float, float) ShedX = (26f, 50f), ShedZ = (-4f, 13.5f), HallZ = (13.5f, 20.5f), HallX = (28f, 50f);

    private const float Eaves = 7.2f;
    private const string ShedOpenings = "W 16.9@4.75 h7.2, N 2.4@44 s0.9 h3.3, S 2.4@33, S 2.4@45, E 2.4@5, wS 3.4@37.8 s1 h3, wN 4@31 s1.9 h3.3";
    private const string HallOpenings = "N 2.4@33, W 2@17, E 2@17, S 2.4@44 s0.9 h3.3, wS 4@31 s1.9 h3.3, wN 3@40, wN 3@46";

    private void BuildTrainshed()
    {
        _kit.Group("Trainshed");
        _kit.Land("Stone floor", (26f, 50f), (-4f, 20.5f), 0f, Surfaces.Slabs("#9d978e"), 1.5f, Swept);
        _kit.House("Trainshed", ShedX, ShedZ, Eaves, ShedOpenings, _kit.Palette.Brick, null);
        _kit.GlassRoof("Trainshed", (ShedX.Item1 - 1.6f, ShedX.Item2), ShedZ, (Eaves, 12.4f), 'x', 0.14f, ((29f, 32.5f), (0f, 5f)));
        _kit.SackStack("Sandbag wall", (25.7f, 26.3f), (-1.2f, 7f), 1f, Surfaces.Sandbag());
        _kit.SackStack("Sandbag wall", (25.7f, 26.3f), (9.5f, 13f), 1f, Surfaces.Sandbag());
        _kit.Block("Stone platform", (28.5f, 49.7f), (9.5f, 13.2f), 0.9f, _kit.Palette.Concrete);
        _kit.Ramp("Stone platform ramp", (26.3f, 28.5f), (9.5f, 13.2f), 0.9f, towards: 90f);
        _kit.Steps("Stone platform steps", (46f, 49f), (7.6f, 9.5f), 0.9f, towards: 0f);
        _kit.Costly(new Vector3(46f, 0.1f, 7.6f), new Vector3(49f, 1.3f, 9.5f));
    }

    private void BuildStation()
    {
        _kit.Group("Booking hall");
        _kit.House("Booking hall", HallX, HallZ, 4.6f, HallOpenings, _kit.Palette.Brick, _kit.Palette.Roof);
        _kit.Block("Stone landing", (41f, 47f), (13.8f, 15.5f), 0.9f, _kit.Palette.Concrete);
        _kit.Ramp("Stone landing ramp", (41f, 47f), (15.5f, 17.8f), 0.9f, towards: 180f);
    }

    /// <summary>Snow blows in through the mouth and the broken panes.</summary>
    private static Color Swept(float x, float z)
    {
        var blown = Maths.Clamp01(1f - (x - 26f) / 7f) + Maths.Clamp01(1f - Vector2.Distance(new Vector2(x, z), new Vector2(31f, 2.5f)) / 5f);
        var grain = Noise.Layered(x * 0.4f + 9f, z * 0.4f + 2f, 3);
        return Color.Lerp(new Color(0.62f, 0.6f, 0.58f).Times(0.75f + 0.5f * grain), new Color(1.2f, 1.25f, 1.32f), z > 13.5f ? 0f : Maths.Clamp01(blown * (grain * 2.2f - 0.4f)) * 0.8f);
    }
}
