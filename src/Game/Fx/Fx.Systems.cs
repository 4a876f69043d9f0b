namespace Quellor;

// What everything is made of. One system a kind of particle; requests choose and throw.
public sealed partial class Fx
{
    private static readonly Vector3 Breeze = new(0.22f, 0f, 0.08f);

    private Particles _sparks = null!, _embers = null!, _flashStar = null!, _flashSide = null!, _flashCore = null!, _fire = null!, _smoke = null!;
    private Particles _dust = null!, _hitPuff = null!, _mist = null!, _chips = null!, _glass = null!, _splinters = null!, _drops = null!, _gunSmoke = null!;
    private Particles _ringFlat = null!, _ringShock = null!, _debris = null!, _shellRifle = null!, _shellPistol = null!, _shellHull = null!;

    private static int Cap(int most) => FxQuality.Low ? most / 2 : most;

    private void Build()
    {
        var spark = Glowing("FX_Spark", FxTextures.Glow, new Color(2.6f, 2.1f, 1.6f), 8f);
        var core = Glowing("FX_FlashCore", FxTextures.Glow, new Color(3.2f, 2.8f, 2.3f), 3f);
        var fireball = new Material("FX_Fireball") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.Puff, Color = new Color(2.4f, 1.7f, 1.1f) };
        var smoke = Lit("FX_Smoke", FxTextures.Puff, new SmokeLight(0.45f, 0.95f), 0.8f);
        var dust = Lit("FX_Dust", FxTextures.DustPuff, new SmokeLight(0.65f, 0.85f, 1.15f), 0.2f);
        var mist = Lit("FX_HitMist", FxTextures.DustPuff, new SmokeLight(0.7f, 0.7f, 1.2f), 0.2f);
        var chip = Flat("FX_Chip", FxTextures.Chip);
        var ring = Flat("FX_Ring", FxTextures.Ring);

        _sparks = Make("Sparks", spark, 400, gravity: 1.1f);
        (_sparks.Shape, _sparks.Stretch) = (ParticleShape.Stretched, new Vector2(0.035f, 1.6f));
        _embers = Make("Embers", spark, 160, gravity: 0.35f, drag: 1.2f, size: (1f, 0.2f), fade: (0f, 0.6f));
        _flashStar = Make("MuzzleStar", Glowing("FX_MuzzleStar", FxTextures.MuzzleStar, new Color(2.8f, 2.4f, 1.9f), 10f), 64, size: (0.7f, 1.1f), fade: (0f, 0.35f), sheet: true);
        _flashSide = Make("MuzzleSide", Glowing("FX_MuzzleSide", FxTextures.MuzzleSide, new Color(2.3f, 1.9f, 1.5f), 10f), 96, size: (0.8f, 0.9f), fade: (0f, 0.4f), sheet: true);
        (_flashSide.Shape, _flashSide.Stretch, _flashSide.RandomTurn) = (ParticleShape.Stretched, Vector2.One, false);
        _flashCore = Make("FlashCore", core, 64, size: (0.8f, 1.25f));
        _fire = Make("Fireball", fireball, 200, gravity: -0.25f, drag: 1.5f, size: (0.55f, 1.35f), sheet: true, spin: 45f);
        _fire.ColorOverLife = new Gradient([(0f, Color.Hex("#fff6d8")), (0.3f, Color.Hex("#ffd08a")), (0.6f, Color.Hex("#ff9a4a")), (1f, Color.Hex("#6b4a36"))], [(0f, 0.2f), (0.06f, 1f), (0.45f, 0.75f), (1f, 0f)]);
        _smoke = Make("HeavySmoke", smoke, 320, gravity: -0.035f, drag: 0.9f, size: (0.45f, 1.9f), fade: (0.05f, 0.5f), sheet: true, spin: 11f, wind: true);
        _dust = Make("Dust", dust, 480, gravity: 0.03f, drag: 2.6f, size: (0.45f, 1.7f), fade: (0.04f, 0.35f), sheet: true, spin: 23f, wind: true);
        _hitPuff = Make("HitPuff", mist, 160, gravity: 0.12f, drag: 3.5f, size: (0.5f, 1.9f), fade: (0.02f, 0.2f), sheet: true);
        _mist = Make("MistFine", mist, 120, gravity: 0.02f, drag: 5f, size: (0.35f, 2.2f), fade: (0f, 0.1f), sheet: true);
        _chips = Make("Chips", chip, 360, gravity: 1.5f, size: (1f, 0.7f), fade: (0f, 0.7f), spin: 690f, bounce: 0.3f);
        _glass = Make("GlassBits", chip, 160, gravity: 1.4f, size: (1f, 0.6f), fade: (0f, 0.75f), spin: 900f, bounce: 0.35f);
        _splinters = Make("Splinters", chip, 160, gravity: 1.3f, size: (1f, 0.8f), fade: (0f, 0.7f));
        (_splinters.Shape, _splinters.Stretch) = (ParticleShape.Stretched, new Vector2(0.012f, 2.2f));
        _drops = Make("Drops", Flat("FX_Drops", FxTextures.Glow), 240, gravity: 1f, size: (1f, 0.85f), fade: (0f, 0.85f));
        (_drops.Shape, _drops.Stretch) = (ParticleShape.Stretched, new Vector2(0.018f, 1.3f));
        _gunSmoke = Make("GunSmoke", smoke, 260, gravity: -0.04f, drag: 3.2f, size: (0.35f, 2.4f), fade: (0.06f, 0.3f), sheet: true, spin: 20f, wind: true);
        _ringFlat = Make("RingFlat", ring, 24, size: (0.1f, 1f), fade: (0f, 0.2f));
        (_ringFlat.Shape, _ringFlat.RandomTurn) = (ParticleShape.Flat, false);
        _ringShock = Make("ShockRing", ring, 8, size: (0.05f, 1f));

        var brass = new Material("FX_Brass") { Color = new Color(0.9f, 0.66f, 0.3f), Metal = 0.6f, Smoothness = 0.62f };
        var hull = new Material("FX_ShotgunHull") { Color = new Color(0.62f, 0.12f, 0.09f), Smoothness = 0.45f };
        _debris = Solid("Debris", new Material("FX_Debris") { Color = new Color(0.2f, 0.18f, 0.15f), Smoothness = 0.08f }, 110, 1.6f, Rock(1, 1f, 1f), Rock(2, 1f, 0.7f), Rock(3, 1.3f, 0.35f), Rock(4, 2f, 0.45f));
        _shellRifle = Solid("ShellsWorld", brass, 40, 1f, Casing(bottleneck: true));
        _shellPistol = Solid("ShellsWorldPistol", brass, 30, 1f, Casing(bottleneck: false));
        _shellHull = Solid("ShellsWorldRed", hull, 12, 1f, Casing(bottleneck: false));
        BuildMarks();
        BuildTracers();
        BuildLights();
    }

    private static Material Glowing(string name, Texture texture, Color colour, float softness) =>
        new(name) { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = texture, Color = colour, Softness = FxQuality.SoftParticles ? 1f / softness : 0f };

    private static Material Lit(string name, Texture texture, SmokeLight light, float softness) =>
        new(name) { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = texture, Smoke = light, Softness = FxQuality.SoftParticles ? softness : 0f };

    private static Material Flat(string name, Texture texture) => new(name) { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = texture };

    /// <param name="size">Factors at the beginning and the end of a life.</param>
    /// <param name="fade">Shares of a life at which it is fully there, and at which it begins to go.</param>
    private Particles Make(
        string name, Material material, int most, float gravity = 0f, float drag = 0f, (float from, float to)? size = null, (float inBy, float outFrom)? fade = null,
        bool sheet = false, float spin = 0f, bool wind = false, float bounce = 0f)
    {
        var made = new SceneObject(name, Transform).Add<Particles>();
        (made.Material, made.Max, made.Gravity, made.Drag, made.RandomTurn) = (WarmUp.Add(material), Cap(most), gravity, drag, true);
        if (size is { } grows) made.SizeOverLife = Curve.Linear((0f, grows.from), (0.35f, grows.from + (grows.to - grows.from) * 0.62f), (1f, grows.to));
        if (fade is { } goes) made.ColorOverLife = new Gradient([(0f, Color.White)], [(0f, goes.inBy > 0f ? 0f : 1f), (goes.inBy, 1f), (Math.Max(goes.outFrom, goes.inBy + 0.01f), 1f), (1f, 0f)]);
        if (sheet) made.SheetSide = 2;
        if (spin > 0f) made.Spin = (-spin, spin);
        if (wind) made.Force = Breeze;
        if (bounce > 0f) made.Collision = new ParticleCollision(Combatant.EnvMask, bounce, 0.4f);
        return made;
    }

    private Particles Solid(string name, Material material, int most, float gravity, params Mesh[] meshes)
    {
        var made = Make(name, material, most, gravity, bounce: 0.33f);
        (made.Shape, made.Meshes) = (ParticleShape.Mesh, meshes);
        return made;
    }

    /// <summary>Two units long, so that a size is half a length.</summary>
    private static Mesh Casing(bool bottleneck) => new MeshBuilder().Lathe(bottleneck
        ? [new(0f, -1f), new(0.47f, -1f), new(0.47f, -0.9f), new(0.4f, -0.86f), new(0.5f, -0.8f), new(0.47f, 0.35f), new(0.3f, 0.55f), new(0.28f, 1f)]
        : [new(0f, -1f), new(0.5f, -1f), new(0.5f, -0.88f), new(0.44f, -0.84f), new(0.47f, -0.78f), new(0.46f, 1f)], 8).Build("Casing");

    private static Mesh Rock(int seed, float length, float flatness)
    {
        var dice = new Dice(seed);
        var rock = new MeshBuilder().Sphere(Vector3.Zero, 0.5f, 5).Build("Rock");
        for (var i = 0; i < rock.Positions.Length; i++)
            rock.Positions[i] *= new Vector3(length, flatness, 1f) * (0.75f + 0.5f * Noise.Layered(rock.Positions[i].X * 3f + seed * 9f, rock.Positions[i].Z * 3f + dice.Value * 0.01f, 2));
        return rock.Changed();
    }
}
