namespace Quellor.Content;

/// <summary>A burning barrel: flames, sparks, smoke, and the light they throw.</summary>
internal static class BarrelFire
{
    private static Texture? _puff;

    /// <param name="at">The foot of the barrel. Returns the light of the flames.</param>
    /// <param name="soot">Shade of the smoke, 0 to 1: by night the fire itself lights it up.</param>
    /// <param name="thick">How much the smoke hides.</param>
    public static Light Build(Vector3 at, float soot = 1f, float thick = 1f)
    {
        var dice = new Dice(11);
        var puff = _puff ??= Texture.Paint(256, 256, static (x, y) => Puff(x * 2f % 1f, y * 2f % 1f, (int)(x * 2f) + (int)(y * 2f) * 2), "Puff");
        var glow = FxTextures.Glow;

        var flames = Particles(at + Vector3.UnitY * 0.85f, "Flames", dice);
        flames.Material = new Material("Flames") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = puff, Color = new Color(3.6f, 2.2f, 1.1f), Softness = 0.25f };
        flames.From = Emitter.Ring(0.16f);
        (flames.Rate, flames.Max, flames.Life, flames.Size, flames.Gravity) = (46f, 80, (0.45f, 0.8f), (0.28f, 0.42f), -0.28f);
        (flames.RandomTurn, flames.Spin, flames.SheetSide, flames.Noise) = (true, (-70f, 70f), 2, 0.35f);
        flames.SizeOverLife = Curve.Through((0f, 0.6f), (0.3f, 1f), (1f, 0.35f));
        flames.ColorOverLife = new Gradient([(0f, Color.Hex("#fff0c0")), (0.35f, Color.Hex("#ffa040")), (1f, Color.Hex("#8a2410"))], [(0f, 0f), (0.15f, 0.55f), (0.6f, 0.4f), (1f, 0f)]);

        var sparks = Particles(at + Vector3.UnitY, "Sparks", dice);
        sparks.Material = new Material("Sparks") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = glow, Color = new Color(9f, 5f, 2f) };
        sparks.From = Emitter.Ball(0.12f);
        (sparks.Rate, sparks.Max, sparks.Life, sparks.Size, sparks.Speed, sparks.Gravity, sparks.Drag) = (14f, 40, (0.8f, 1.8f), 0.022f, (0.3f, 1f), -0.18f, 0.4f);
        (sparks.Shape, sparks.Stretch, sparks.Noise, sparks.NoiseScale) = (ParticleShape.Stretched, new Vector2(0.03f, 1f), 1.6f, 1.4f);
        sparks.ColorOverLife = new Gradient([(0f, Color.White)], [(0f, 1f), (0.6f, 0.8f), (1f, 0f)]);

        var smoke = Particles(at + Vector3.UnitY * 1.5f, "Smoke", dice);
        smoke.Material = new Material("Smoke") { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = puff, Softness = 0.6f };
        (smoke.Color, smoke.OtherColor) = (Color.Hex("#3d3a37").Times(soot), Color.Hex("#6a6660").Times(soot));
        smoke.From = Emitter.Ball(0.15f);
        (smoke.Rate, smoke.Max, smoke.Life, smoke.Size, smoke.Gravity, smoke.Drag) = (11f, 90, (4.5f, 6.5f), (0.5f, 0.8f), -0.09f, 0.35f);
        (smoke.RandomTurn, smoke.Spin, smoke.SheetSide, smoke.Force, smoke.Noise) = (true, (-14f, 14f), 2, new Vector3(0.16f, 0f, 0.05f), 0.25f);
        smoke.SizeOverLife = Curve.Linear((0f, 0.6f), (1f, 4.2f));
        smoke.ColorOverLife = new Gradient([(0f, Color.White)], [(0f, 0f), (0.08f, 0.62f * thick), (0.5f, 0.34f * thick), (1f, 0f)]);

        var light = new SceneObject("Fire light").Add<Light>();
        light.Transform.Position = at + new Vector3(0f, 1.35f, 0f);
        (light.Color, light.Intensity, light.Range) = (Color.Kelvin(1950f), 9f, 9f);
        light.Object.Add<AmbientLoop>(crackle => (crackle.key, crackle.volume, crackle.near, crackle.far, crackle.Effort) = ("Ambience/fire__crackle", 0.4f, 1.5f, 15f, 1f));
        return light;
    }

    private static Particles Particles(Vector3 at, string name, Dice dice)
    {
        var made = new SceneObject(name);
        made.Transform.Position = at;
        return made.Add<Particles>(particles => (particles.Dice, particles.PlayOnStart) = (dice, true));
    }

    private static Color Puff(float x, float y, int tile)
    {
        float u = x * 2f - 1f, v = y * 2f - 1f, radius = MathF.Sqrt(u * u + v * v);
        var lumps = Noise.Layered(x * 3f + tile * 7.3f, y * 3f + tile * 3.1f, 4);
        var edge = Maths.SmoothStep(0f, 1f, (0.95f - radius - (lumps - 0.5f) * 0.9f) * 1.6f) * Maths.SmoothStep(0f, 1f, (0.96f - radius) * 6f);
        var light = 0.82f + 0.35f * (lumps - 0.5f);
        return new Color(light, light, light, edge * (0.55f + 0.6f * lumps));
    }
}
