/*
 * Shows the effects of a fight on a board of panels and in a yard behind it. Build makes camera,
 * lights, panels, water and walls; Play then moves the one camera from place to place, sets off
 * effects through Fx and yields a picture after each wait. Waits matter as much as calls: short
 * ones catch an effect in flight, long ones let it fade before the next.
 */
namespace Quellor.Content;

/// <summary>What a fight leaves and throws up: hits on each surface, flashes, tracers at dusk and at night, a blast in four moments.</summary>
public sealed class FightBoard : Shot
{
    private const int Columns = 4;

    /// <summary>
    /// The surface decides which impact is played, the function only how the panel looks, so
    /// Concrete can stand here twice, once as brick. Functions put off making the materials until
    /// Build.
    /// </summary>
    private static readonly (SurfaceType Surface, Func<Material> Look)[] Panels =
    [
        (SurfaceType.Concrete, () => Surfaces.Concrete("#b3aa9c")),
        (SurfaceType.Metal, () => Surfaces.Corrugated("#7e959b")),
        (SurfaceType.Wood, () => Surfaces.Planks()),
        (SurfaceType.Dirt, () => Surfaces.Earth()),
        (SurfaceType.Salt, () => Surfaces.Plaster("#e9e4d8")),
        (SurfaceType.Glass, () => Surfaces.Plain("#39464c", 0.9f, 0.1f)),
        (SurfaceType.Concrete, () => Surfaces.Brick()),
        (SurfaceType.Flesh, () => Surfaces.Cloth()),
    ];

    /// <summary>
    /// Waits add up: the pictures fall at 0.03, 0.13, 0.48 and 2.08 s after the blast.
    /// </summary>
    private static readonly (string Name, float Wait)[] Moments = [("a", 0.03f), ("b", 0.1f), ("c", 0.35f), ("d", 1.6f)];

    private static readonly (string Name, Fx.BlastKind Kind, float Away)[] Blasts =
        [("blast", Fx.BlastKind.Grenade, 6.5f), ("barrel", Fx.BlastKind.Barrel, 9f), ("mortar", Fx.BlastKind.Mortar, 10f)];

    private Camera _eyes = null!;

    public override string Name => "fight";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        var (sun, fill) = (new SceneObject("Sun").Add<Light>(), new SceneObject("Fill").Add<Light>());
        (sun.Kind, sun.Shadows, fill.Kind) = (LightKind.Sun, true, LightKind.Sun);
        var mood = new SceneObject("Mood");
        mood.Add<MoodController>(light => (light.sun, light.skyFill, light.moods, light.baseVolume) = (sun, fill, MoodPresets.All(), mood.Add<PostVolume>()));
        Primitives.Block("Ground", Surfaces.Earth(), new Vector3(0f, -0.5f, 0f), new Vector3(120f, 1f, 120f));
        Primitives.Block("Yard Concrete", Surfaces.Concrete("#8f8a80"), new Vector3(0f, -0.45f, -30f), new Vector3(40f, 1f, 30f));
        // Pushed back by half its depth, so the front face lies at z = 0, where the impacts are
        // placed.
        for (var i = 0; i < Panels.Length; i++) Primitives.Block($"{Panels[i].Surface} panel", Panels[i].Look(), Middle(i) + Vector3.UnitZ * 0.15f, new Vector3(1.38f, 1.08f, 0.3f));
        Primitives.Block("Water", Surfaces.Plain("#2c3f42", 0.95f, 0f), new Vector3(6f, -0.02f, 0f), new Vector3(4f, 0.06f, 3f));
        for (var i = 0; i < 5; i++) Primitives.Block("Wall Brick", Surfaces.Brick(), new Vector3(-16f + i * 8f, 1.5f, -21f), new Vector3(5f, 3f, 0.4f));
    }

    public override IEnumerable<string> Play()
    {
        _eyes.Watch(new Vector3(0f, 1.45f, -2.75f), new Vector3(0f, 1.42f, 0f), 58f);
        Run(0.1f);
        for (var shot = 0; shot < 6; shot++)
        {
            for (var i = 0; i < Panels.Length; i++)
                Fx.Impact(Middle(i) + new Vector3(MathF.Sin(shot * 2.1f + i) * 0.35f, MathF.Cos(shot * 1.3f + i) * 0.25f, 0f), -Vector3.UnitZ, Panels[i].Surface, true, new Vector3(0.2f, -0.1f, 1f), 1f, true);
            Run(0.085f);
        }

        yield return "impacts";
        // Long enough for dust and sparks to go, so that the marks can be seen alone.
        Run(4f);
        yield return "holes";

        _eyes.Watch(new Vector3(6f, 1.7f, -3.5f), new Vector3(6f, 0.3f, 0f), 58f);
        for (var shot = 0; shot < 4; shot++)
        {
            Fx.Impact(new Vector3(5.2f + shot * 0.5f, 0.02f, -0.3f + shot % 2 * 0.5f), Vector3.UnitY, SurfaceType.Water, true, new Vector3(0f, -0.4f, 1f), 1f, true);
            Run(0.09f);
        }

        yield return "water";

        // Behind the wall nothing of it should be seen.
        _eyes.Watch(new Vector3(2f, 1.7f, -15f), new Vector3(0f, 1.5f, -21f), 65f);
        // The wall stands at z = -21 between this blast and the camera at -15.
        Fx.Explosion(new Vector3(0f, 0.2f, -22.2f), 1f);
        Run(2.5f);
        yield return "behind";
        Run(9f);

        foreach (var (name, blast, away) in Blasts)
        {
            _eyes.Watch(new Vector3(1f, 1.7f, -32f - away), new Vector3(0f, 1.7f, -32f), 65f);
            Fx.Explosion(new Vector3(0f, 0.2f, -32f), blast, 1f);
            foreach (var (moment, wait) in Moments)
            {
                Run(wait);
                // The grenade gets all four pictures, the others only b and c. The wait is run
                // either way, so the times stay the same.
                if (blast == Fx.BlastKind.Grenade || moment is "b" or "c") yield return $"{name}-{moment}";
            }

            Run(9f);
        }

        foreach (var mood in MoodPresets.Names)
        {
            if (mood == "Overcast") continue;
            MoodController.I!.SetMood(mood, 0f);
            Run(1f);
            _eyes.Watch(new Vector3(-4f, 1.7f, -43f), new Vector3(0f, 1.4f, -32f), 65f);
            Shooting();
            yield return "tracers-" + mood.ToLowerInvariant();
        }
    }

    /// <summary>Four guns fire across the yard, each a little later than the last.</summary>
    private static void Shooting()
    {
        (string Gun, Vector3 From, Vector3 To)[] guns =
        [
            ("Kestrel", new(9f, 1.4f, -26f), new(-12f, 1.8f, -36f)), ("Mauler", new(2f, 1.4f, -34f), new(-10f, 1f, -24f)),
            ("Kestrel", new(5f, 1.4f, -33f), new(16f, 1.2f, -36f)), ("Kestrel", new(-4.5f, 1.4f, -39.6f), new(12f, 2f, -28f)),
        ];
        for (var i = 0; i < 24; i++)
        {
            var (name, from, to) = guns[i % guns.Length];
            var gun = GameAssets.I!.weapons.First(one => one.Name == name);
            Fx.WorldMuzzleFlash(from, (to - from).Direction(), gun, false);
            // Guns take turns, six shots each, 22 ms apart. Only the last eight shots draw
            // tracers, two a gun, so that they are fresh when the picture is taken right after the
            // loop.
            if (i > 15) Fx.Tracer(from, to + new Vector3(0f, i % 3 * 0.4f, 0f), gun.tracerColor);
            Run(0.022f);
        }
    }

    /// <summary>
    /// Four to a row, from the top left, centred on x = 0. Panel 5 is column 1, row 1: x = -0.5 *
    /// 1.45 = -0.725, y = 2 - 1.15 = 0.85. The steps leave gaps of 0.07 between panels.
    /// </summary>
    private static Vector3 Middle(int panel) => new((panel % Columns - 1.5f) * 1.45f, 2f - panel / Columns * 1.15f, 0f);
}
