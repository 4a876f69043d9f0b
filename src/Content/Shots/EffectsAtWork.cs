/*
 * Stages fight effects on a small yard with a stair, a terrace and a wall, once for each of two
 * moods. Play sets the mood, calls one set after another, yields its picture and clears up. A set
 * aims the camera, puts out rings or soldiers, and may leave a step in _each that feeds its
 * effects. Go then calls those steps before every frame, so an effect must be registered before Go
 * runs.
 */
namespace Quellor.Content;

/// <summary>
/// What the game asks for in a fight, on flat ground and on a stair, at dusk and at night: rings that close in, jets of fire, arcs, bodies that
/// burn, a scope that flashes.
/// </summary>
public sealed class EffectsAtWork : Shot
{
    /// <summary>
    /// Eight steps of these sizes rise 1.44 and run 2.72 units. The sets reckon from them where a
    /// foot or a flame touches the stair.
    /// </summary>
    private const float StepHeight = 0.18f, StepDepth = 0.34f;
    private const int Steps = 8;

    /// <summary>
    /// What the present set wants done in each frame, called with the frame's seconds. Play empties
    /// it after the picture, or the next set would go on feeding the old effects.
    /// </summary>
    private readonly List<Action<float>> _each = [];
    private readonly List<SoldierBody> _soldiers = [];
    private Camera _eyes = null!;

    public override string Name => "effects-work";

    public override int Width => 1920;

    public override int Height => 1080;

    private static float Top => Steps * StepHeight;

    public override void Build()
    {
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.FieldOfView = 65f);
        var (sun, fill) = (new SceneObject("Sun").Add<Light>(), new SceneObject("Fill").Add<Light>());
        (sun.Kind, sun.Shadows, fill.Kind) = (LightKind.Sun, true, LightKind.Sun);
        var mood = new SceneObject("Mood");
        // Lights, moods and volume are handed over while the controller is being added, so sun and
        // fill have to exist by then.
        mood.Add<MoodController>(light => (light.sun, light.skyFill, light.moods, light.baseVolume) = (sun, fill, MoodPresets.All(), mood.Add<PostVolume>()));
        Primitives.Block("Yard Concrete", Surfaces.Concrete("#8f8a80"), new Vector3(0f, -0.5f, 0f), new Vector3(90f, 1f, 90f));
        // As on the maps, one walks on a slope through its steps.
        new MapKit(new Palette(), seed: 1).Steps("Stone stair", (1.2f, 7.2f), (2f - StepDepth * 0.5f, 2f + StepDepth * (Steps - 0.5f)), Top, towards: 0f, Surfaces.Concrete("#a39d92"));
        // Reaches from 4.52 to 8.72 in depth. The stair ends at 4.55, so the two overlap a little
        // and leave no gap.
        Primitives.Block("Terrace Concrete", Surfaces.Concrete("#a39d92"), new Vector3(4.2f, Top * 0.5f, Steps * StepDepth + 3.9f), new Vector3(6f, Top, 4.2f));
        Primitives.Block("Wall Concrete", Surfaces.Plaster("#8d877a"), new Vector3(0f, 2.4f, 9.3f), new Vector3(30f, 4.8f, 0.4f));
        Primitives.Block("Crate Wood", Surfaces.Planks(), new Vector3(-6.2f, 0.45f, 3.2f), new Vector3(0.9f, 0.9f, 0.9f));
    }

    public override IEnumerable<string> Play()
    {
        foreach (var mood in (string[])["Dusk", "Night"])
        {
            // Zero seconds of blending, so the mood is there at once.
            MoodController.I!.SetMood(mood, 0f);
            Run(1f);
            foreach (var (name, set) in ((string, Action)[])[("rings", Rings), ("shapes", Shapes), ("flames", Flames), ("arcs", Arcs), ("glint", Glint)])
            {
                set();
                yield return $"{name}-{mood.ToLowerInvariant()}";
                _each.Clear();
                foreach (var soldier in _soldiers) soldier.Object.DestroyNow();
                _soldiers.Clear();
                // The sets keep no list of their rings, so these are searched for.
                foreach (var ring in Scenes.FindAll<GroundRing>()) ring.Object.DestroyNow();
                // Gives sparks, smoke and flames already in the air time to fade before the next
                // set.
                Run(4f);
            }
        }
    }

    /// <summary>A salvo on its way: each shell lands a little later than the last.</summary>
    private void Rings()
    {
        Watch(new Vector3(-0.4f, 1.7f, -4.2f), new Vector3(0.6f, 0.5f, 2.5f));
        (Vector3 At, float Left)[] shells = [(new(-3.4f, 0f, 1f), 0.75f), (new(3.4f, 0.5f, 2.9f), 0.45f), (new(-4.4f, 0f, 6.4f), 0.2f), (new(5.6f, Top, 6.6f), 0.9f)];
        foreach (var (at, left) in shells)
        {
            var ring = GroundRing.Create("Target").SetDisc(2.6f);
            (ring.Tint, ring.Fill, ring.Edge, ring.EdgeGlow, ring.Glow) = (new Color(1f, 0.12f, 0.06f), 0.4f + 0.22f * (1f - left), 0.18f, 1.8f, 0.12f);
            // The inner ring closes in as the time left runs out: at 0.75 it is 1.95 wide, at 0.2
            // only 0.52, while the fill grows from about 0.46 to 0.58.
            ring.SecondRing = (2.6f * left, 0.95f, 0, 0f);
            ring.Place(at);
        }

        // No step is registered here, so this only lets the rings run for a moment.
        Go(0.2f);
    }

    /// <summary>The other markings: a blow that is coming, a slice, a charge, gas, a dashed line that turns.</summary>
    private void Shapes()
    {
        Watch(new Vector3(-0.4f, 2.4f, -5.6f), new Vector3(0.2f, 0.2f, 2f));
        var blow = GroundRing.Create("Blow").SetDisc(1.9f);
        (blow.Tint, blow.Fill, blow.SecondRing, blow.EdgeGlow, blow.Glow) = (new Color(1f, 0.4f, 0.1f), 0.15f, (1.2f, 1f, 0, 0f), 0.5f, 0.5f);
        blow.Place(new Vector3(-5.4f, 0f, 2.4f));
        var slice = GroundRing.Create("Slice").SetSector(4f, 70f);
        slice.Place(new Vector3(-2.6f, 0f, -2.6f), forward: new Vector3(0.2f, 0f, 1f));
        var lane = GroundRing.Create("Lane").SetLane(9f, 0.8f);
        lane.Tint = new Color(1f, 0.7f, 0.1f);
        lane.Place(new Vector3(2.6f, 0f, -2f), forward: new Vector3(0.1f, 0f, 1f));
        var gas = GroundRing.Create("Gas").SetDisc(2f, 0.3f);
        (gas.Tint, gas.Edge, gas.SecondRing) = (new Color(0.6f, 1f, 0.2f), 0.3f, (1.4f, 0.55f, 8, 0.07f));
        gas.Place(new Vector3(5.4f, 0.5f, 3.2f));
        Go(0.2f);
    }

    /// <summary>One jet against the wall, one up the stair that swings, a soldier on fire, a burning floor.</summary>
    private void Flames()
    {
        Watch(new Vector3(-0.4f, 1.7f, -5f), new Vector3(0f, 1.2f, 2.5f));
        Soldier(EnemyRole.Standard, new Vector3(-1.4f, 0f, 1f), 200f);
        Soldier(EnemyRole.Rusher, new Vector3(3.2f, Top, 5.6f), 190f);
        // Jets and burning are fed anew in each frame.
        _each.Add(_ =>
        {
            foreach (var soldier in _soldiers) Fx.Burn(soldier.Object.Get<Health>());
            Fx.BossFlameFeed(new Vector3(-7.5f, 1.3f, 2f), new Vector3(0.35f, 0.03f, 1f), 9f, 8f);
            // Swings between 64 and 84 degrees, there and back in about 2.1 seconds.
            Fx.BossFlameFeed(new Vector3(0f, 1.3f, 2.2f), Look.Yaw(74f + 10f * MathF.Sin(Clock.Time * 3f)).Forward(), 9f, 8f);
            // The two floor flames take different frames out of three, so they do not both start
            // in one.
            if (Clock.Frame % 3 == 0) Fx.BossFloorFlame(new Vector3(-3.4f, 0f, -0.6f), 0.8f, 0.8f);
            // The middle of the third step: 0.54 high and 2.68 deep.
            if (Clock.Frame % 3 == 1) Fx.BossFloorFlame(new Vector3(6.4f, 3f * StepHeight, 2f + 2f * StepDepth), 0.8f, 0.8f);
        });
        Go(1.4f);
    }

    private void Arcs()
    {
        Watch(new Vector3(-0.4f, 1.7f, -4f), new Vector3(0.4f, 1.2f, 2.5f));
        Soldier(EnemyRole.Standard, new Vector3(-3.8f, 0f, 1.6f), 180f);
        Soldier(EnemyRole.Standard, new Vector3(3.4f, 4f * StepHeight, 2f + 3f * StepDepth), 190f);
        var orb = new SceneObject("Orb").Transform;
        // Both live on between frames because the step below captures them. OrbGlow keeps its own
        // count in the first; the second counts down to the next zap.
        var (next, zap) = (0f, 0f);
        _each.Add(delta =>
        {
            orb.Position = new Vector3(0.2f, 1.7f, 1f);
            Fx.OrbGlow(orb, Vector3.UnitZ * 6f, delta, ref next);
            Fx.ShockLinger(new Vector3(-5.4f, 0.3f, -0.4f), 2f);
            // Starting from zero, the first frame zaps at once. After that 0.12 seconds last eight
            // frames, so frames 1, 9 and 17 zap.
            if ((zap -= delta) > 0f) return;
            zap = 0.12f;
            foreach (var soldier in _soldiers) Fx.ShockZap(orb, soldier.Object.Get<Combatant>());
        });
        Go(0.4f);
        // Set off only after the arcs have run, so that the picture catches it three frames old.
        Fx.ShockNova(new Vector3(6f, Top + 0.5f, 6f), 2.6f);
        Go(0.05f);
    }

    /// <summary>One aims at the viewer, one past him, far away.</summary>
    private void Glint()
    {
        Watch(new Vector3(-1f, 1.7f, -32f), new Vector3(0f, 2f, 4f), 28f);
        Soldier(EnemyRole.Marksman, new Vector3(3.4f, Top, 6f), 180f);
        Soldier(EnemyRole.Marksman, new Vector3(-4f, 0f, 4f), 180f);
        // Paired with the soldiers by index, so the order above matters and there may be no more
        // soldiers than targets. The viewer's position is read after Watch has moved the camera.
        var targets = new[] { _eyes.Transform.Position, new Vector3(-22f, 1f, -30f) };
        _each.Add(_ =>
        {
            for (var i = 0; i < _soldiers.Count; i++) _soldiers[i].Object.GetOrAdd<SniperGlint>().Show(_soldiers[i].MuzzlePosition, targets[i], _soldiers[i].Transform.Forward);
        });
        Go(0.5f);
    }

    private void Soldier(EnemyRole role, Vector3 at, float yaw)
    {
        // Health, with its team, and Combatant go on before the body, and the preview is set
        // before Build.
        var body = new SceneObject("Soldier").Add<Health>(health => health.team = Team.Enemies).Object.Add<Combatant>().Object.Add<SoldierBody>();
        body.Transform.SetPose(at, Look.Yaw(yaw));
        body.Preview = new SoldierBody.PreviewSignals { engaged = true };
        body.Build(GameAssets.I!.Enemy(role));
        _soldiers.Add(body);
    }

    private void Go(float seconds)
    {
        // Time is spent in whole frames, and a remainder costs a full one: 0.05 seconds make three
        // frames. The steps run first, so that what they feed is part of the frame.
        for (; seconds > 0f; seconds -= 1f / 60f)
        {
            foreach (var step in _each) step(1f / 60f);
            Run(1f / 60f);
        }
    }

    /// <summary>
    /// The default angle also undoes the narrow one that Glint leaves behind.
    /// </summary>
    private void Watch(Vector3 from, Vector3 to, float field = 65f) => _eyes.Watch(from, to, field);
}
