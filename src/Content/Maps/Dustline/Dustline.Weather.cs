namespace Quellor.Content;

/// <summary>Sand on the wind, sunbeams in the houses, and air that boils over the highway.</summary>
public sealed partial class Dustline
{
    private static readonly SurfaceEffect Boiling = new("hot air", """
        float away = length(at - eye.xyz);
        vec2 wave = vec2(noise(vec2(at.x * 0.8, at.y * 5.0 - seconds * 2.6)) - 0.5, noise(vec2(at.x * 1.1 + 9.0, at.y * 7.0 - seconds * 3.4)) - 0.5);
        s.color = behind(wave * 0.5 / max(away, 30.0));
        s.alpha = paint.a;
        """) { SeesBehind = true };

    private void PlaceWeather()
    {
        _kit.Group("Air");
        var shafts = _kit.Backdrop("Sunbeams", Sunbeams(), new Material("Sunbeam") { Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Softness = 0.6f }).Get<MeshRenderer>();
        var air = new MeshBuilder();
        foreach (var (z, facing) in (ReadOnlySpan<(float, Vector3)>)[(-75f, Vector3.UnitZ), (85f, -Vector3.UnitZ)])
            for (var up = 0; up < 4; up++)
            {
                air.Paint = Color.White.WithAlpha(up == 3 ? 0.4f : 1f);
                air.Quad(new(30f, up * 1.5f, z), new(57f, up * 1.5f, z), new(57f, up * 1.5f + 1.5f, z), new(30f, up * 1.5f + 1.5f, z), facing);
            }

        var mirage = _kit.Backdrop("Hot air", air.Build("Hot air"), new Material("Hot air") { Shading = Shading.Unlit, Blend = Blend.Alpha, Effect = Boiling }).Get<MeshRenderer>();
        foreach (var at in (ReadOnlySpan<Vector3>)[new(-22f, 5f, 4f), new(14f, 5f, 10f), new(-6f, 5f, 44f)]) _kit.Sound("Ambience/palms__rustle", at, 0.2f, 22f);
        _kit.Sound("Ambience/tin__rattle", new Vector3(43f, 4.6f, 11.5f), 0.24f, 30f);
        new SceneObject("Weather").Add<DustlineWeather>(weather => (weather.sandMaterial, weather.shafts, weather.mirage) = (SandOnTheWind(), shafts, mirage));
    }

    /// <summary>Light that falls through hatches and windows shows in the dust of the rooms.</summary>
    private static Mesh Sunbeams()
    {
        var down = -(Look.Yaw(SunFrom).Forward() * MathF.Cos(SunHeight * Maths.DegreesToRadians) + Vector3.UnitY * MathF.Sin(SunHeight * Maths.DegreesToRadians));
        var shape = new MeshBuilder();
        Hatch((-9f, -6f), (13f, 16f), 4f);
        Hatch((2f, 5f), (13.5f, 16.5f), 4f);
        Hatch((-3f, 0f), (-33f, -30f), 5f);
        Window(new Vector3(24f, 1.6f, -12.7f), 2.4f);
        Window(new Vector3(31f, 1.6f, -12.7f), 1.4f);
        return shape.Build("Sunbeams");

        void Hatch((float From, float To) x, (float From, float To) z, float height) =>
            Beam(new(x.From, height, z.From), new(x.To, height, z.From), new(x.To, height, z.To), new(x.From, height, z.To), height / -down.Y);

        void Window(Vector3 middle, float wide) => Beam(
            middle + new Vector3(wide * -0.5f, -0.6f, 0f), middle + new Vector3(wide * 0.5f, -0.6f, 0f), middle + new Vector3(wide * 0.5f, 0.6f, 0f), middle + new Vector3(wide * -0.5f, 0.6f, 0f), middle.Y / -down.Y);

        void Beam(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float length)
        {
            // Sides, and planes within, so that it is thick from everywhere.
            Card(a, b, length);
            Card(b, c, length);
            Card(c, d, length);
            Card(d, a, length);
            Card((a + d) * 0.5f, (b + c) * 0.5f, length);
            Card((a + b) * 0.5f, (c + d) * 0.5f, length);
        }

        void Card(Vector3 from, Vector3 to, float length)
        {
            const int Steps = 4;
            var normal = Vector3.Cross(to - from, down).Direction();
            for (var i = 0; i < Steps; i++)
            {
                // They fade towards the floor.
                var light = 0.13f * (1f - (i + 0.5f) / Steps * 0.8f);
                shape.Paint = new Color(light, light * 0.86f, light * 0.62f);
                Vector3 near = down * (length * i / Steps), far = down * (length * (i + 1) / Steps);
                shape.Quad(from + near, to + near, to + far, from + far, normal);
            }
        }
    }

    private static Material SandOnTheWind() => new("Sand on the wind")
    {
        Texture = Texture.Paint(64, 64, (u, v) =>
        {
            var away = new Vector2(u * 2f - 1f, v * 2f - 1f).Length();
            return Color.White.WithAlpha(Maths.SmoothStep(0f, 1f, 1f - away));
        }, "Sand grain"),
        Shading = Shading.Unlit, Blend = Blend.Alpha, Softness = 0.5f,
    };
}
