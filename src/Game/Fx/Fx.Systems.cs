/*
 * Builds the particle systems that effects throw into. Create calls Build right after it adds the
 * component. Make and Solid each put one Particles on a child object with common settings, then
 * Build overrides some of those settings and has the marks, tracers, lights, arcs and flames built
 * last. The order counts, because Make writes a fade and a random turn that later lines replace.
 * Caps are scaled by FxQuality at the moment of building.
 */
namespace Quellor;

// What everything is made of. One system a kind of particle; requests choose and throw.
public sealed partial class Fx
{
    private Particles _sparks = null!, _embers = null!, _flashStar = null!, _flashSide = null!, _flashCore = null!, _blastGlow = null!, _fire = null!, _smoke = null!, _trail = null!;
    private Particles _dust = null!, _hitPuff = null!, _mist = null!, _chips = null!, _glass = null!, _splinters = null!, _drops = null!, _gunSmoke = null!;
    private Particles _ringFlat = null!, _ringShock = null!, _debris = null!, _flameJet = null!, _flameBody = null!, _shellRifle = null!, _shellPistol = null!, _shellHull = null!;

    /// <summary>Fire that becomes soot.</summary>
    private static Gradient Burning => new(
        [(0f, new Color(1f, 0.9f, 0.7f)), (0.35f, new Color(1f, 0.8f, 0.45f)), (0.62f, new Color(0.2f, 0.17f, 0.16f)), (1f, new Color(0.1f, 0.11f, 0.13f))],
        [(0f, 1f), (0.45f, 0.95f), (0.75f, 0.6f), (1f, 0f)]);

    /// <summary>Fire that is gone before it would turn to soot.</summary>
    private static Gradient Flaming => new(
        [(0f, new Color(1f, 0.86f, 0.6f)), (0.4f, new Color(1f, 0.66f, 0.34f)), (0.8f, new Color(0.75f, 0.3f, 0.12f)), (1f, new Color(0.25f, 0.12f, 0.08f))],
        [(0f, 0.35f), (0.12f, 1f), (0.55f, 0.85f), (1f, 0f)]);

    /// <summary>
    /// Like the two above, this makes a new Gradient at each read, so systems don't share one.
    /// </summary>
    private static Gradient Dying => new([(0f, new Color(1f, 0.9f, 0.6f)), (0.4f, new Color(1f, 0.55f, 0.2f)), (1f, new Color(0.6f, 0.15f, 0.05f))], [(0f, 1f), (0.7f, 0.9f), (1f, 0f)]);

    /// <summary>
    /// An argument left out takes Make's default: no drag, no fade-in, a fade-out from 1% of life,
    /// one whole picture, no spin, wind or bounce. Negative gravity makes a thing rise. The sheet
    /// flag has to agree with the material: pictures from FxTextures.Sheet need it, while one from
    /// Paint, such as FlameJet's, must go without, or a particle would show only a quarter of it.
    /// </summary>
    private void Build()
    {
        //                                                             most  gravity       drag        size over life          fade in, out from    breeze
        _sparks    = Make("Sparks",     FxMaterials.Spark,       400, 1.1f,   size: Curve.Linear((0f, 1f), (1f, 0.2f)));
        _embers    = Make("Embers",     FxMaterials.Spark,       160, 0.35f,  drag: 1.2f, size: Curve.Linear((0f, 1f), (1f, 0.2f)), wind: new(0.3f, 0.4f, 0.1f));
        _flashStar = Make("MuzzleStar", FxMaterials.MuzzleCore,   64, 0f,     size: Curve.Linear((0f, 0.7f), (0.3f, 1f), (1f, 1.1f)), fade: (0f, 0.35f), sheet: true);
        // The tongues in this picture point to the right, which suits the stretched shape that it
        // gets below.
        _flashSide = Make("MuzzleSide", FxMaterials.MuzzleFlame,  96, 0f,     size: Curve.Linear((0f, 0.8f), (0.3f, 1f), (1f, 0.9f)), fade: (0f, 0.4f), sheet: true);
        _flashCore = Make("FlashCore",  FxMaterials.FlashCore,    64, 0f,     size: EaseOut(0.8f, 1.25f));
        _blastGlow = Make("BlastGlow",  FxMaterials.BlastGlow,    16, 0f,     size: EaseOut(0.7f, 1.2f));
        _fire      = Make("Fireball",   FxMaterials.Fireball,    200, -0.25f, drag: 1.5f, size: EaseOut(0.55f, 1.35f), sheet: true, spin: 45f);
        // HeavySmokeFill divides this system's count by its scaled cap: at a ParticleScale of 0.5
        // the cap is 160, so 80 puffs read as half full. ThermalHideSmoke hides this one together
        // with _trail and _dust.
        _smoke     = Make("HeavySmoke", FxMaterials.LitSmoke,    320, -0.035f, drag: 0.9f, size: EaseOut(0.45f, 1.9f), fade: (0.09f, 0.4f), sheet: true, spin: 11f, wind: new(0.22f, 0f, 0.08f));
        // Has no fade argument because the gradient set below replaces the one from Make. The same
        // goes for _fire, _flameBody, _flameJet and _embers: a fade given to them here would be
        // lost.
        _trail     = Make("AirTrail",   FxMaterials.LitSmoke,    360, -0.02f, drag: 0.8f, size: EaseOut(0.45f, 3.1f), sheet: true, spin: 16f, wind: new(0.5f, 0f, 0.2f));
        _dust      = Make("Dust",       FxMaterials.LitDust,     480, 0.03f,  drag: 2.6f, size: EaseOut(0.3f, 1.7f), fade: (0.03f, 0.3f), sheet: true, spin: 23f, wind: new(0.12f, 0f, 0.05f));
        _hitPuff   = Make("HitPuff",    FxMaterials.LitDust,     160, 0.12f,  drag: 3.5f, size: EaseOut(0.4f, 1.9f), fade: (0.02f, 0.2f), sheet: true);
        _mist      = Make("MistFine",   FxMaterials.LitDust,     120, 0.02f,  drag: 5f,   size: EaseOut(0.35f, 2.2f), fade: (0f, 0.1f), sheet: true);
        _chips     = Make("Chips",      FxMaterials.Chip,        360, 1.5f,   size: Curve.Linear((0f, 1f), (1f, 0.7f)), fade: (0f, 0.7f), spin: 690f, bounce: 0.3f);
        _glass     = Make("GlassBits",  FxMaterials.Chip,        160, 1.4f,   size: Curve.Linear((0f, 1f), (1f, 0.6f)), fade: (0f, 0.75f), spin: 900f, bounce: 0.35f);
        _splinters = Make("Splinters",  FxMaterials.Chip,        160, 1.3f,   size: Curve.Linear((0f, 1f), (1f, 0.8f)), fade: (0f, 0.7f));
        _drops     = Make("Drops",      FxMaterials.Drop,        240, 1f,     size: Curve.Linear((0f, 1f), (1f, 0.85f)), fade: (0f, 0.85f));
        _gunSmoke  = Make("GunSmoke",   FxMaterials.LitSmoke,    260, -0.04f, drag: 3.2f, size: EaseOut(0.35f, 2.4f), fade: (0.06f, 0.3f), sheet: true, spin: 20f, wind: new(0.25f, 0.05f, 0.1f));
        // Both ring curves end at 1, so the size that a request gives is the one reached at the
        // end of life, not at birth.
        _ringFlat  = Make("RingFlat",   FxMaterials.Ring,         24, 0f,     size: Curve.Through((0f, 0.1f), (0.3f, 0.75f), (1f, 1f)), fade: (0f, 0.1f));
        // Eight is also the floor that Make passes to Scaled, so a low ParticleScale doesn't
        // shrink this cap.
        _ringShock = Make("ShockRing",  FxMaterials.Ring,          8, 0f,     size: Curve.Linear((0f, 0.05f), (1f, 1f)));
        _flameJet  = Make("FlameJet",   FxMaterials.FlameJet,    360, -0.2f,  size: EaseOut(0.55f, 1.5f));
        _flameBody = Make("FlameBody",  FxMaterials.Fireball,    420, -0.35f, drag: 1.2f, size: EaseOut(0.6f, 1.45f), sheet: true, spin: 63f);
        // Has to come after Make, which switches the random turn on; Stretch switches it off
        // again.
        Stretch(_sparks, 0.035f, 1.6f);
        Stretch(_flameJet, 0.05f, 1.1f);
        Stretch(_flashSide, 1f, 1f);
        Stretch(_splinters, 0.006f, 5f);
        Stretch(_drops, 0.018f, 1.3f);
        (_ringFlat.Shape, _ringFlat.RandomTurn) = (ParticleShape.Flat, false);
        // Whoever stands in smoke still sees something: enemies aim through it.
        _smoke.MaxOnScreen = _dust.MaxOnScreen = 1f;
        // Black where it leaves the fire, thin and grey by the time it has spread.
        _trail.ColorOverLife = new Gradient([(0f, Color.White), (0.3f, new Color(1.5f, 1.5f, 1.5f)), (1f, new Color(2.8f, 2.8f, 2.8f))], [(0f, 0.2f), (0.05f, 1f), (0.3f, 0.62f), (0.65f, 0.26f), (1f, 0f)]);
        _fire.ColorOverLife = Burning;
        // A blast's own smoke and dust don't hide its fire, whatever burns elsewhere.
        _fire.SortBias = 5f;
        foreach (var thick in (ReadOnlySpan<Particles>)[_fire, _flameBody, _smoke, _trail, _dust]) thick.InSlices = true;
        _flameBody.ColorOverLife = Flaming;
        _flameJet.ColorOverLife = new Gradient([(0f, Color.White), (0.5f, new Color(1f, 0.75f, 0.5f)), (1f, new Color(0.9f, 0.4f, 0.2f))], [(0f, 0.6f), (0.15f, 1f), (0.6f, 0.8f), (1f, 0f)]);
        _embers.ColorOverLife = Dying;
        (_embers.Noise, _embers.NoiseScale) = (0.8f, 1.5f);

        var brass = new Material("FX_Brass") { Color = new Color(0.9f, 0.66f, 0.3f), Metal = 0.6f, Smoothness = 0.62f };
        var hull = new Material("FX_ShotgunHull") { Color = new Color(0.62f, 0.12f, 0.09f), Smoothness = 0.45f };
        // The seeds are fixed, so the four stones keep their shapes from run to run. The last is a
        // long flake: its X corners lie 0.75 to 1.25 from the centre, where those of the first lie
        // 0.375 to 0.625.
        _debris = Solid("Debris", new Material("FX_Debris") { Color = new Color(0.34f, 0.31f, 0.27f), Smoothness = 0.08f }, 110, 1.6f, Rock(1, 1f, 1f), Rock(2, 1f, 0.7f), Rock(3, 1.3f, 0.35f), Rock(4, 2f, 0.45f));
        _shellRifle = Solid("ShellsWorld", brass, 40, 1f, Casing(bottleneck: true));
        _shellPistol = Solid("ShellsWorldPistol", brass, 30, 1f, Casing(bottleneck: false));
        _shellHull = Solid("ShellsWorldRed", hull, 12, 1f, Casing(bottleneck: false));
        // These fill what the steps of OnLateUpdate walk through, such as _tracers, _flashes and
        // _blasts. Their slots are null before that, so Build has to finish before the first late
        // update.
        BuildMarks();
        BuildTracers();
        BuildLights();
        BuildArcs();
        BuildFlames();
    }

    /// <summary>Quick at first, then it settles.</summary>
    private static Curve EaseOut(float from, float to) => new(new Key(0f, from, 0f, 3f * (to - from)), new Key(1f, to));

    /// <summary>
    /// A streak takes its direction from its flight, and a random turn would twist it away from
    /// that.
    /// </summary>
    private static void Stretch(Particles system, float speed, float size) =>
        (system.Shape, system.Stretch, system.RandomTurn) = (ParticleShape.Stretched, new Vector2(speed, size), false);

    /// <param name="fade">Shares of a life at which it is fully there, and at which it begins to go.</param>
    private Particles Make(
        string name, Material material, int most, float gravity, float drag = 0f, Curve? size = null, (float inBy, float outFrom)? fade = null,
        bool sheet = false, float spin = 0f, Vector3 wind = default, float bounce = 0f)
    {
        // A child of this object, so the systems go when the Fx goes, and belong to the stage when
        // Create has put the Fx under one.
        var made = new SceneObject(name, Transform).Add<Particles>();
        // The latest blast matters more than what is left of the first.
        (made.Material, made.Max, made.MakesRoom, made.Gravity, made.Drag, made.RandomTurn) = (material, FxQuality.Scaled(most, 8), true, gravity, drag, true);
        (made.SizeOverLife, made.SheetSide, made.Spin, made.Force) = (size, sheet ? 2 : 1, (-spin, spin), wind);
        // Without a fade argument a particle is fully there at birth and begins to go almost at
        // once.
        var (inBy, outFrom) = fade ?? (0f, 0.01f);
        // A fade of (0.09, 0.4) gives alpha 0 at birth, 1 from 9% to 40% of life, and 0 at the
        // end. When inBy is 0 the first key is 1 as well, so the two keys at time 0 agree.
        // Math.Max keeps the third key at least 0.01 behind the second, and so the keys in order.
        made.ColorOverLife = new Gradient([(0f, Color.White)], [(0f, inBy > 0f ? 0f : 1f), (inBy, 1f), (Math.Max(outFrom, inBy + 0.01f), 1f), (1f, 0f)]);
        // Decided once, at building: with Debris at 0 the system gets no collision, and its bits
        // fall through the ground.
        if (bounce > 0f && FxQuality.Debris > 0f) made.Collision = new ParticleCollision(Combatant.EnvMask, bounce, 0.4f);
        return made;
    }

    /// <summary>
    /// Makes a system of meshes on top of Make, whose shape, fade and collision it replaces. Unlike
    /// there, the collision doesn't depend on FxQuality.Debris.
    /// </summary>
    private Particles Solid(string name, Material material, int most, float gravity, params Mesh[] meshes)
    {
        // With the colour over life set to null nothing fades, so a piece shrinks away in the last
        // 15% of its life instead. The material goes through WarmUp here, which FxMaterials.Get
        // does for its own.
        var made = Make(name, WarmUp.Add(material), most, gravity, size: Curve.Linear((0f, 1f), (0.85f, 1f), (1f, 0f)));
        (made.Shape, made.Meshes, made.ColorOverLife, made.Collision) = (ParticleShape.Mesh, meshes, null, new ParticleCollision(Combatant.EnvMask, 0.33f, 0.4f));
        return made;
    }

    /// <summary>Two units long, so that a size is half a length.</summary>
    private static Mesh Casing(bool bottleneck) => new MeshBuilder().Lathe(bottleneck
        ? [new(0f, -1f), new(0.47f, -1f), new(0.47f, -0.9f), new(0.4f, -0.86f), new(0.5f, -0.8f), new(0.47f, 0.35f), new(0.3f, 0.55f), new(0.28f, 1f)]
        : [new(0f, -1f), new(0.5f, -1f), new(0.5f, -0.88f), new(0.44f, -0.84f), new(0.47f, -0.78f), new(0.46f, 1f)], 8).Build("Casing");

    /// <summary>A broken stone: an octahedron with crooked corners and a bulge on each face.</summary>
    private static Mesh Rock(int seed, float length, float flatness)
    {
        var dice = new Dice(seed * 7919);
        Span<Vector3> corners = stackalloc Vector3[6];
        // Corners come in pairs, 0 and 1 on X, 2 and 3 on Y, 4 and 5 on Z, the even one on the
        // positive side. Each pair has to straddle the centre, since the faces and their normals
        // below rely on it.
        for (var i = 0; i < 6; i++)
            corners[i] = ((i / 2) switch { 0 => Vector3.UnitX * length, 1 => Vector3.UnitY * flatness, _ => Vector3.UnitZ }) * ((i % 2 == 0 ? 0.5f : -0.5f) * dice.Range(0.75f, 1.25f));
        var rock = new MeshBuilder();
        for (var face = 0; face < 8; face++)
        {
            // The three bits of the face number choose a side on each axis. Face 5 is binary 101
            // and takes corners 1, 2 and 5: minus X, plus Y, minus Z.
            var (a, b, c) = (corners[face & 1], corners[2 + (face >> 1 & 1)], corners[4 + (face >> 2)]);
            var tip = (a + b + c) / 3f;
            // Pushes the middle of the face outwards by up to 0.12, so each face becomes three
            // triangles around a low peak.
            tip += tip.Direction() * 0.12f * dice.Value;
            foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(a, b), (b, c), (c, a)])
            {
                // The corners run clockwise on some faces and counter-clockwise on others, so the
                // cross product may point inwards. The stone surrounds its origin, so the tip
                // itself shows which way is out.
                var outwards = Vector3.Cross(to - from, tip - from).Direction();
                rock.Triangle(from, to, tip, Vector3.Dot(outwards, tip) < 0f ? -outwards : outwards);
            }
        }

        return rock.Build("Rock");
    }
}
