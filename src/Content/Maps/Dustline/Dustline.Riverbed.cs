namespace Quellor.Content;

/// <summary>The dry riverbed along the town's western edge, three metres down, with three ramps.</summary>
public sealed partial class Dustline
{
    private const float RampWest = -47f, RampEast = -44.4f;

    private static readonly Color Rusted = Color.Hex("#6b4632");

    private void BuildRiverbed()
    {
        _kit.Group("Dry bed");
        var masonry = Surfaces.Slabs("#cfae84");
        _kit.Land("Sand bed", (West, Bank), (South, North), Bed, _kit.Palette.Ground, 1.4f, Cracked);
        _kit.Block("Stone bank", (RampEast, Bank), (South, North), (Bed, 0.05f), masonry);
        _kit.Ramp("Stone ramp S", (RampWest, RampEast), (-36f, -28f), (Bed, 0f), towards: 180f, masonry);
        _kit.Ramp("Stone ramp M", (RampWest, RampEast), (5f, 13f), (Bed, 0f), towards: 180f, masonry);
        _kit.Ramp("Stone ramp N", (RampWest, RampEast), (36f, 44f), (Bed, 0f), towards: 0f, masonry);
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-37.5f, -36f), (3.5f, 5f), (44f, 45.5f)])
            _kit.Block("Stone landing", (RampWest, RampEast), (from, to), (Bed, 0f), masonry);
        foreach (var z in (ReadOnlySpan<float>)[-20f, -8f, 19f, 29f, 50f]) _kit.Ledge(new Vector3(Bank + 0.4f, 0f, z), new Vector3(-2.4f, Bed, 0f));
        Boat(new Vector3(-49.4f, Bed, -2.6f), 16f);
        DressBank();
        Coping();
        foreach (var (x, z, size) in (ReadOnlySpan<(float, float, Vector3)>)
                 [
                     (-51.4f, -37f, new(1.6f, 1.3f, 2.2f)), (-51.3f, -27.4f, new(1.1f, 0.8f, 1.5f)), (-45.2f, -13f, new(1f, 0.8f, 1.3f)), (-51.5f, 7f, new(1.2f, 1f, 1.8f)), (-45.1f, 26f, new(1.1f, 0.9f, 1.5f)),
                     (-51.4f, 33f, new(1.3f, 1.1f, 2f)), (-51.3f, 45f, new(1.2f, 0.9f, 1.6f)),
                 ]) _kit.Boulder(x, z, size, Bed, Surfaces.Rock("#d0b28a"));
        _kit.Scrub((West + 0.4f, Bank - 0.6f), (South + 1f, North - 1f), 60, static (x, z) => x < RampWest - 0.2f || MathF.Abs(z - 9f) > 7f && MathF.Abs(z + 32f) > 7f && MathF.Abs(z - 40f) > 7f, Bed);
    }

    /// <summary>Long stones lie on the edge: one sees where the street ends, and the ramps begin.</summary>
    private void Coping()
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(19));
        for (float at = South, length; at < North - 0.1f; at += length)
        {
            length = Math.Min(dice.Range(0.9f, 1.4f), North - at);
            shape.Painted(Color.White.Times(dice.Range(0.82f, 1f)), Color.White).BevelBox(new Vector3((RampEast + Bank) * 0.5f, 0.035f, at + length * 0.5f), new Vector3(Bank - RampEast + 0.08f, 0.1f, length - 0.005f), 0.012f);
        }

        MapKit.Bed(_kit.Backdrop("Stone coping", shape.Build("Stone coping"), Surfaces.Concrete("#a8957c")));
    }

    /// <summary>The wall still knows the river: tide marks, rings for boats, drains, and a gauge that reads nothing.</summary>
    private void DressBank()
    {
        const float Face = RampEast - 0.012f;
        var damp = new MeshBuilder();
        // All along the wall: ramps and landings hide what lies behind them.
        for (var z = South; z < North; z += 1f)
        {
            // Water reached higher in some years than in others.
            float end = z + 1f, high = 0.75f + 0.5f * Noise.Layered(z * 0.13f, 3f, 3), next = 0.75f + 0.5f * Noise.Layered(end * 0.13f, 3f, 3);
            Band(z, end, 0f, 0f, high, next, 0.62f, 0.42f);
            Band(z, end, high, next, high + 0.05f, next + 0.05f, 0.42f, 0f);
            Band(z, end, high + 0.62f, next + 0.62f, high + 0.72f, next + 0.72f, 0.3f, 0f);
        }

        _kit.Backdrop("Tide marks", damp.Build("Tide marks"), new Material("Damp") { Blend = Blend.Alpha, Smoothness = 0.1f, Queue = -3 });
        foreach (var z in (ReadOnlySpan<float>)[-24.5f, -15.5f, -4f, 16.5f, 25f, 33f])
        {
            var at = At(new Vector3(RampEast, Bed + 1.9f, z), 270f).Painted(Rusted).BevelBox(new Vector3(0f, 0f, 0.03f), new Vector3(0.26f, 0.26f, 0.06f), 0.02f);
            at.Tube([new(-0.02f, 0f, 0.08f), new(-0.14f, -0.12f, 0.1f), new(-0.12f, -0.28f, 0.1f), new(0f, -0.34f, 0.1f), new(0.12f, -0.28f, 0.1f), new(0.14f, -0.12f, 0.1f), new(0.02f, 0f, 0.08f)], 0.022f, 5).BevelBox(new Vector3(0f, 0f, 0.08f), new Vector3(0.1f, 0.07f, 0.07f), 0.012f).Pop();
        }

        foreach (var z in (ReadOnlySpan<float>)[-11f, 21f])
        {
            var drain = At(new Vector3(RampEast, Bed + 1.1f, z), 270f).Painted(Color.Hex("#b59a72"), Ivory).Cylinder(new Vector3(0f, 0f, -0.05f), new Vector3(0f, 0f, 0.2f), 0.46f, 16);
            drain.Painted(Color.Hex("#1d1712")).Cylinder(new Vector3(0f, 0f, 0.19f), new Vector3(0f, 0f, 0.206f), 0.34f, 16);
            for (var i = -2; i <= 2; i++) drain.Painted(Rusted).Cylinder(new Vector3(i * 0.13f, -0.33f, 0.22f), new Vector3(i * 0.13f, 0.33f, 0.22f), 0.016f, 5, caps: false);
            drain.Pop();
        }

        var gauge = At(new Vector3(RampEast, Bed, -18.6f), 270f).Painted(Ivory).Box(new Vector3(0f, 1.45f, 0.02f), new Vector3(0.34f, 2.7f, 0.04f));
        for (var i = 0; i < 13; i++) gauge.Painted(i % 5 == 0 ? Rust : Color.Hex("#2b2825")).Box(new Vector3(i % 2 == 0 ? -0.08f : 0.08f, 0.25f + i * 0.2f, 0.043f), new Vector3(0.17f, 0.1f, 0.006f));
        gauge.Pop();
        HangUp("Bank fittings");

        void Band(float from, float to, float lowFrom, float lowTo, float highFrom, float highTo, float below, float above)
        {
            // Two quads shade from one end to the other.
            var middleFrom = (lowFrom + highFrom) * 0.5f;
            var middleTo = (lowTo + highTo) * 0.5f;
            damp.Paint = new Color(0.3f, 0.22f, 0.14f, below);
            damp.Quad(new(Face, Bed + lowFrom, from), new(Face, Bed + middleFrom, from), new(Face, Bed + middleTo, to), new(Face, Bed + lowTo, to), -Vector3.UnitX);
            damp.Paint = new Color(0.3f, 0.22f, 0.14f, (below + above) * 0.5f);
            damp.Quad(new(Face, Bed + middleFrom, from), new(Face, Bed + highFrom, from), new(Face, Bed + highTo, to), new(Face, Bed + middleTo, to), -Vector3.UnitX);
        }
    }

    /// <summary>It waits for a river that moved away.</summary>
    private void Boat(Vector3 foot, float yaw)
    {
        const int Ribs = 10;
        const float Long = 5.6f, Wide = 0.95f, Deep = 0.95f;
        var hull = new MeshBuilder();
        // From the keel to the gunwale, one side after the other.
        Vector3 Plank(float along, float up, float side)
        {
            var full = MathF.Pow(MathF.Sin(MathF.PI * Math.Clamp(along * 0.86f + 0.07f, 0f, 1f)), 0.62f);
            return new Vector3(side * Wide * full * (0.25f + 0.75f * MathF.Sqrt(up)), up * Deep + 0.35f * MathF.Pow(MathF.Abs(along * 2f - 1f), 3f) * up, (along - 0.5f) * Long);
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var i = 0; i < Ribs; i++)
                for (var k = 0; k < 4; k++)
                {
                    float a = (float)i / Ribs, b = (i + 1f) / Ribs, low = k / 4f, high = (k + 1f) / 4f;
                    Vector3 p = Plank(a, low, side), q = Plank(b, low, side), r = Plank(b, high, side), s = Plank(a, high, side);
                    var out_ = Vector3.Cross(q - p, s - p).Direction();
                    if (out_.X * side < 0f) out_ = -out_;
                    hull.Paint = (k == 3 ? Ivory : k == 0 ? Rust : Color.Hex("#3f8f9c")).Times(0.74f + 0.2f * Noise.At(i * 0.9f, k * 2.3f));
                    hull.Quad(p, q, r, s, out_);
                    hull.Paint = Color.Hex("#7a5f44").Times(0.6f + 0.1f * k);
                    hull.Quad(p, q, r, s, -out_);
                }

        // Boards lie a hand's breadth above the keel.
        Vector3 Board(float along, float side) => Vector3.Lerp(Plank(along, 0f, side), Plank(along, 0.25f, side), 0.65f);
        hull.Painted(Color.Hex("#6d553d"));
        for (var i = 0; i < Ribs; i++) hull.Quad(Board((float)i / Ribs, -1f), Board((i + 1f) / Ribs, -1f), Board((i + 1f) / Ribs, 1f), Board((float)i / Ribs, 1f), Vector3.UnitY);
        hull.Painted(Bark, Color.Hex("#b98d62"));
        foreach (var (z, wide) in (ReadOnlySpan<(float, float)>)[(-1.3f, 1.32f), (0f, 1.56f), (1.3f, 1.32f)]) hull.BevelBox(new Vector3(0f, 0.62f, z), new Vector3(wide, 0.05f, 0.28f), 0.01f);
        var mesh = hull.Build("Boat");
        var made = _kit.Put("Wood boat", mesh, _kit.Palette.Painted, foot, yaw);
        made.Transform.Rotation = Look.Euler(2f, yaw, 13f);
        MapKit.AsSeen(made, [new Bounds(new Vector3(-0.85f, 0f, -2.45f), new Vector3(0.85f, 1f, 2.45f))]);
    }

    /// <summary>Silt that dried in the deepest line.</summary>
    private static Color Cracked(float x, float z)
    {
        var deep = 1f - Math.Min(1f, MathF.Abs(x + 49f + MathF.Sin(z * 0.13f) * 1.2f) / 2.2f);
        return Color.Lerp(Sand(x, z), new Color(0.72f, 0.6f, 0.5f), deep * 0.7f);
    }
}
