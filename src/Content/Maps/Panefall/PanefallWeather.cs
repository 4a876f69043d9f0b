namespace Quellor.Content;

/// <summary>
/// Weather of a hall: dust dances in the sun shafts, paper falls through the holes in the roof and skates over the floor in the draught from the doors.
/// In a Haze wave both thicken, and grit of glass comes down.
/// </summary>
public sealed class PanefallWeather : MapWeather
{
    private const int Medium = 2;

    private static Mesh[]? _quads;

    private Particles? _motes, _paper, _skating, _grit;
    private float _moteDue, _paperDue, _skateDue, _gritDue;

    public Material? moteMaterial, paperMaterial, glintMaterial;

    /// <summary>Light that is seen in the air, at medium and high detail.</summary>
    public Renderer? sunShafts;

    /// <summary>Where each shaft enters, and where it lands.</summary>
    public Vector3[] shaftTops = [], shaftBottoms = [];

    /// <summary>Holes in the roof, and half their extent along x and z.</summary>
    public Vector3[] holeCentres = [];

    public Vector2 holeHalfSize = new(5f, 3.5f);

    /// <summary>Paper skates from the first to the second.</summary>
    public Vector3 floorDraftFrom = new(0f, 0.05f, -46f), floorDraftTo = new(0f, 0.05f, -20f);

    public PanefallWeather() => wind = new Vector3(0.25f, 0f, 0.9f);

    protected override string HazeValue => "_PanefallDust";

    /// <summary>The halls are clear, and nowhere does one look farther than along one of them.</summary>
    public override float HazeThickness => 8f;

    protected override (float Up, float Down) HazeSeconds => (5f, 4f);

    protected override float CoverSeconds => 0f;

    protected override void Build()
    {
        var solid = ~Layers.Mask("NoQuery");
        _motes = NewSystem("DustMotes", moteMaterial, 700, motes =>
            (motes.Life, motes.Size, motes.Color, motes.ColorOverLife, motes.Noise, motes.NoiseScale, motes.NoiseSpeed, motes.MaxOnScreen) = ((5f, 9f), (0.012f, 0.03f), new Color(1f, 1f, 1f, 0.8f), Fade(0.2f, 0.75f), 0.08f, 0.35f, 0.1f, 0.004f));
        _paper = BuildPaper("Paper", 40, paper => (paper.Noise, paper.NoiseScale, paper.Collision) = (0.6f, 0.25f, new ParticleCollision(solid, 0.05f, 0.9f, 0.3f)));
        // The draught keeps it low, and no floor holds it back.
        _skating = BuildPaper("Skating paper", 20, paper => (paper.Noise, paper.Gravity, paper.Collision) = (0.15f, 0.04f, new ParticleCollision(solid, 0f, 0f, 0.25f)));
        _grit = NewSystem("GlassGrit", glintMaterial, 400, grit =>
            (grit.Life, grit.Size, grit.Color, grit.ColorOverLife, grit.Noise, grit.NoiseScale, grit.MaxOnScreen) = ((7f, 11f), (0.03f, 0.06f), new Color(1f, 1f, 1f, 0.9f), Fade(0.1f, 0.7f), 0.15f, 0.3f, 0.006f));
    }

    private Particles? BuildPaper(string name, int max, Action<Particles> move) => NewSystem(name, paperMaterial, max, paper =>
    {
        (paper.Life, paper.Size, paper.Shape, paper.Meshes) = ((12f, 18f), (0.24f, 0.38f), ParticleShape.Mesh, _quads ??= [.. Enumerable.Range(0, 4).Select(Quad)]);
        (paper.MaxOnScreen, paper.SizeOverLife) = (0.2f, Curve.Linear((0f, 0f), (0.03f, 1f), (0.85f, 1f), (1f, 0f)));
        move(paper);
    });

    protected override void Rates()
    {
        if (sunShafts.Exists()) sunShafts.Enabled = level >= Medium;
        if (level >= Medium) return;
        foreach (var system in (ReadOnlySpan<Particles?>)[_motes, _paper, _skating, _grit])
            if (system.Exists()) system.Clear();
    }

    /// <summary>Everything begins at places of the hall, wherever the viewer is.</summary>
    protected override void Follow(Vector3 eyes)
    {
    }

    protected override void Blow()
    {
        if (level < Medium) return;
        var (detail, dt) = (level > Medium ? 1.8f : 1f, Clock.Delta);
        Motes(dt, Budget.Motes * detail * (haze ? 62.5f : 25f));
        Paper(dt, detail * (haze ? 0.375f : 0.25f), detail * (haze ? 0.255f : 0.17f));
        if (haze || hazeW > 0.05f) Grit(dt, detail * 22f * hazeW);
    }

    private void Motes(float dt, float rate)
    {
        if (!_motes.Exists() || shaftTops.Length == 0 || shaftBottoms.Length != shaftTops.Length) return;
        var dice = Dice.Effects;
        for (_moteDue += dt * rate; _moteDue >= 1f; _moteDue--)
        {
            var shaft = dice.Range(0, shaftTops.Length);
            var at = Vector3.Lerp(shaftTops[shaft], shaftBottoms[shaft], dice.Range(0.2f, 0.97f)) + Around(dice, 0.3f, 0.2f);
            _motes.Emit(new ParticleStart(at, new Vector3(dice.Range(-0.04f, 0.04f), dice.Range(-0.02f, 0.03f), dice.Range(-0.04f, 0.04f)) + wind * 0.05f)
            {
                Size = new Vector3((haze ? 1.6f : 1f) * dice.Range(0.012f, 0.03f)),
            });
        }
    }

    private void Paper(float dt, float falling, float skating)
    {
        if (!_paper.Exists() || !_skating.Exists()) return;
        var dice = Dice.Effects;
        for (_paperDue += dt * falling; _paperDue >= 1f; _paperDue--)
        {
            if (holeCentres.Length == 0) continue;
            _paper.Emit(new ParticleStart(InHole(dice) - Vector3.UnitY * 0.4f, wind * 0.35f + new Vector3(dice.Range(-0.3f, 0.3f), dice.Range(-0.95f, -0.6f), dice.Range(-0.3f, 0.3f)))
            {
                Angles = new Vector3(dice.Range(0f, 360f), dice.Range(0f, 360f), dice.Range(0f, 360f)), Spin = new Vector3(dice.Range(-126f, 126f), dice.Range(-86f, 86f), dice.Range(-126f, 126f)),
            });
        }

        for (_skateDue += dt * skating; _skateDue >= 1f; _skateDue--)
        {
            var along = (floorDraftTo - floorDraftFrom).Direction();
            var aside = Vector3.Cross(Vector3.UnitY, along);
            _skating.Emit(new ParticleStart(floorDraftFrom + aside * dice.Range(-5f, 5f) + Vector3.UnitY * 0.06f, along * dice.Range(0.8f, 1.6f) + aside * dice.Range(-0.3f, 0.3f))
            {
                Angles = new Vector3(90f + dice.Range(-5f, 5f), dice.Range(0f, 360f), 0f), Spin = new Vector3(0f, dice.Range(-70f, 70f), 0f),
            });
        }
    }

    private void Grit(float dt, float rate)
    {
        if (!_grit.Exists() || holeCentres.Length == 0) return;
        var dice = Dice.Effects;
        for (_gritDue += dt * rate; _gritDue >= 1f; _gritDue--)
            _grit.Emit(new ParticleStart(InHole(dice) - Vector3.UnitY * dice.Range(0f, 1.5f), new Vector3(dice.Range(-0.1f, 0.1f), dice.Range(-0.55f, -0.3f), dice.Range(-0.1f, 0.1f)) + wind * 0.1f));
    }

    private Vector3 InHole(Dice dice) => holeCentres[dice.Range(0, holeCentres.Length)] + new Vector3(dice.Range(-1f, 1f) * holeHalfSize.X, 0f, dice.Range(-1f, 1f) * holeHalfSize.Y);

    private static Vector3 Around(Dice dice, float wide, float tall) => new(dice.Range(-wide, wide), dice.Range(-tall, tall), dice.Range(-wide, wide));

    /// <summary>One of the four papers on the sheet.</summary>
    private static Mesh Quad(int page)
    {
        Vector2 corner = new(page % 2 * 0.5f, page / 2 * 0.5f);
        return new Mesh
        {
            Name = "PaperQuad", Positions = [new(-0.5f, -0.5f, 0f), new(0.5f, -0.5f, 0f), new(0.5f, 0.5f, 0f), new(-0.5f, 0.5f, 0f)], Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
            Coordinates = [corner, corner + new Vector2(0.5f, 0f), corner + new Vector2(0.5f), corner + new Vector2(0f, 0.5f)], Indices = [0, 2, 1, 0, 3, 2],
        }.Changed();
    }
}
