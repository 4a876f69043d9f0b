namespace Quellor.Content;

/// <summary>The dry riverbed along the town's western edge, three metres down, with three ramps.</summary>
public sealed partial class Dustline
{
    private const float RampWest = -47f, RampEast = -44.4f;

    private void BuildRiverbed()
    {
        _kit.Group("Dry bed");
        _kit.Land("Sand bed", (West, Bank), (South, North), Bed, _kit.Palette.Ground, 1.4f, Cracked);
        _kit.Block("Stone bank", (RampEast, Bank), (South, North), (Bed, 0.05f), _kit.Palette.Concrete);
        _kit.Ramp("Stone ramp S", (RampWest, RampEast), (-36f, -28f), (Bed, 0f), towards: 180f);
        _kit.Ramp("Stone ramp M", (RampWest, RampEast), (5f, 13f), (Bed, 0f), towards: 180f);
        _kit.Ramp("Stone ramp N", (RampWest, RampEast), (36f, 44f), (Bed, 0f), towards: 0f);
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-37.5f, -36f), (3.5f, 5f), (44f, 45.5f)])
            _kit.Block("Stone landing", (RampWest, RampEast), (from, to), (Bed, 0f), _kit.Palette.Concrete);
        foreach (var z in (ReadOnlySpan<float>)[-20f, -8f, 19f, 29f, 50f]) _kit.Ledge(new Vector3(Bank + 0.4f, 0f, z), new Vector3(-2.4f, Bed, 0f));
    }

    /// <summary>Silt that dried in the deepest line.</summary>
    private static Color Cracked(float x, float z)
    {
        var deep = 1f - Math.Min(1f, MathF.Abs(x + 49f + MathF.Sin(z * 0.13f) * 1.2f) / 2.2f);
        return Color.Lerp(Sand(x, z), new Color(0.72f, 0.6f, 0.5f), deep * 0.7f);
    }
}
