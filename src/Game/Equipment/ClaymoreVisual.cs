/*
 * Builds the visible body of a claymore and hands back its lights, so that a caller can recolour
 * them later. Build places the object, spawns the model under it and has Lasers add the lines,
 * which Paint then colours. The materials are shared between mines; the colour is set on each
 * mine's own lines.
 */
namespace Quellor;

/// <summary>What a claymore looks like: the mine on its legs, and two thin beams that show what it watches.</summary>
public static class ClaymoreVisual
{
    private const float BeamRise = 3.5f, BeamWidth = 0.028f, DotSize = 0.045f;

    /// <summary>Where the beams come from, in the mine's own space.</summary>
    private static readonly Vector3 Sensor = new(0f, 0.212f, 0.05f);

    private static readonly Color Laser = new(1f, 0.09f, 0.05f);
    private static Material? _beam, _dot;

    /// <summary>The lights of a mine.</summary>
    public readonly record struct Lights(LineRenderer Beams, LineRenderer Dot)
    {
        public void Paint(Color color)
        {
            // Opacity is strongest at the sensor, the middle of the line, and faint at both far
            // ends. It scales with the colour's alpha, so 0 hides beams and dot alike.
            Beams.Colors = new Gradient([(0f, color), (1f, color)], [(0f, 0.35f * color.A), (0.5f, 0.95f * color.A), (1f, 0.35f * color.A)]);
            Dot.StartColor = Dot.EndColor = Color.Lerp(color, Color.White, 0.5f) with { A = color.A };
        }
    }

    public static SceneObject Build(string name, Vector3 at, Vector3 forward, out Lights lights)
    {
        var mine = new SceneObject(name);
        mine.Transform.SetPose(at, Look.Along(forward.Flat().Direction(Vector3.UnitZ)));
        // Without a template the mine still gets its object and beams.
        Templates.Find("Claymore")?.Spawn(at, mine.Transform.Rotation, mine.Transform);
        lights = Lasers(mine.Transform);
        lights.Paint(Laser);
        return mine;
    }

    private static Lights Lasers(Transform mine)
    {
        _beam ??= new Material("ClaymoreBeam") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.LaserLine, Color = new Color(1.6f, 1.6f, 1.6f) };
        _dot ??= new Material("ClaymoreDot") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = FxTextures.Glow, Color = new Color(2f, 2f, 2f) };
        var (side, ahead) = MathF.SinCos(PlayerEquipment.ClaymoreConeHalf * Maths.DegreesToRadians);
        // The right beam's far end, 3.5 degrees upward: about 6 cm higher for each metre ahead.
        var end = new Vector3(side, MathF.Tan(BeamRise * Maths.DegreesToRadians), ahead) * PlayerEquipment.ClaymoreTrigger + Vector3.UnitY * Sensor.Y;
        var beams = Line("Lasers", mine, _beam, BeamWidth);
        beams.Set(end with { X = -end.X }, Sensor, end);
        var dot = Line("SensorDot", mine, _dot, DotSize);
        // As long as it is wide, 0.045, so the line looks like a square dot.
        dot.Set(Sensor - Vector3.UnitY * (DotSize * 0.5f), Sensor + Vector3.UnitY * (DotSize * 0.5f));
        return new Lights(beams, dot);
    }

    private static LineRenderer Line(string name, Transform mine, Material material, float width) =>
        new SceneObject(name, mine).Add<LineRenderer>(line => (line.Local, line.Material, line.Width, line.Shadows) = (true, material, width, ShadowMode.Off));
}
