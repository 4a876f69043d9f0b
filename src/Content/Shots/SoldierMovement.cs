/*
 * Shows one movement a row as ten bodies caught at successive times. For each page, Show clears
 * the last one, fits the camera, lays the ground and adds the soldiers, then calls Step for 2.4 s
 * of game time before Play yields the page's name. All bodies of a row do the same with different
 * delays, and Place works backwards from the end so that each arrives in his own column. Ground
 * has to exist before soldiers are added, since Place looks for it with a ray.
 */
namespace Quellor.Content;

/// <summary>How soldiers move: each row is one soldier at ten successive moments, on level ground, on a slope, on stairs, and on the ground.</summary>
public sealed class SoldierMovement : Shot
{
    private const int Moments = 10;
    private const float Apart = 1.5f, Shelf = 2.5f, Between = 0.09f;

    /// <summary>Of a step, in metres. On stairs each soldier has a flight of his own, the next one nearer to the camera.</summary>
    private const float Rise = 0.17f, Tread = 0.3f, Lane = 1.1f;

    /// <summary>Seconds until all have found their pace.</summary>
    private const float Lead = 2.4f;

    private static readonly Act[] Level =
    [
        new("walks",                1.5f, new() { engaged = true }),
        new("runs, gun across",     5.2f, new()),
        new("aims and backs away", -1.6f, new() { engaged = true }),
        new("ducks",                1.2f, new() { engaged = true, duck = true }),
        new("limps",                1.4f, new() { engaged = true, limp = true, limpSide = 1f }),
    ];

    private static readonly Act[] Rough =
    [
        new("up a slope",           1.6f, new() { engaged = true }, Ground.Slope),
        new("up the stairs",        1.6f, new() { engaged = true }, Ground.Stairs),
        new("stands across a slope", 0f,  new() { engaged = true }, Ground.Slope),
    ];

    private static readonly Act[] Low =
    [
        new("crawls",               0.3f, new() { engaged = true, prone = true }),
        new("wounded, crawls away", -0.3f, new() { wounded = true }),
        new("kneels",               0f,   new() { kneel = true }),
        new("reloads",              0f,   new() { engaged = true, reload = true }, Spread: 2.9f),
        new("throws",               0f,   new() { engaged = true, toss = true }, Spread: 2.9f),
    ];

    private static readonly Act[] Others =
    [
        new("a breacher storms",    5.6f, new(), Role: EnemyRole.Rusher),
        new("a bulwark walks and fires", 1.3f, new() { engaged = true }, Role: EnemyRole.Heavy),
        new("behind a shield",      1.6f, new() { engaged = true }, Role: EnemyRole.Bastion),
        new("a pistol held low",    1.5f, new(), Role: EnemyRole.Observer),
        new("in a long coat",       3.2f, new(), Role: EnemyRole.Shroud),
    ];

    /// <summary>
    /// From and Until are on each soldier's own clock, which ends near 1.6 s in the first column
    /// and 2.4 s in the last. A strike from 1.5 s has thus just begun at the left. With Spread 1.7
    /// the first clock ends just past 1 s, right after Until of the one who is helped up; his From
    /// of -9 keeps him wounded even while his clock is still negative.
    /// </summary>
    private static readonly Act[] Sudden =
    [
        new("a breacher strikes",   0f,   new() { engaged = true, strike = true }, Role: EnemyRole.Rusher, From: 1.5f, Until: 1.95f),
        new("is helped up",         0f,   new() { wounded = true }, From: -9f, Until: 1f, Spread: 1.7f),
        new("dives from a grenade", 1.5f, new() { dive = true }, From: 1.4f, Until: 2.2f),
        new("is blinded",           0f,   new() { engaged = true, blinded = true }, From: 1.5f),
    ];

    private static readonly (string, Act[])[] Pages = [("level", Level), ("rough", Rough), ("roles", Others), ("low", Low), ("sudden", Sudden)];

    private readonly List<SceneObject> _shown = [];
    /// <summary>
    /// Delay is how long he waits before he moves, X his column's place at the end, and Height the
    /// level of his row.
    /// </summary>
    private readonly List<(SoldierBody Body, Act Act, float Delay, float X, float Height)> _soldiers = [];
    private Camera _eyes = null!;
    private Canvas _labels = null!;

    private enum Ground { Level, Slope, Stairs }

    /// <param name="From">Seconds after the start from which he does it, until when, and how much more time than usual passes from one column to the next.</param>
    private readonly record struct Act(
        string Name, float Speed, SoldierBody.PreviewSignals Signals, Ground Ground = Ground.Level, EnemyRole Role = EnemyRole.Standard, float From = 0f, float Until = 9f, float Spread = 1f);

    public override string Name => "soldiers-moving";

    public override int Width => 1800;

    public override int Height => 1300;

    public override void Build()
    {
        _eyes = GreyPaper.Unroll();
        _labels = Canvas.Create("Labels", 0);
    }

    public override IEnumerable<string> Play()
    {
        foreach (var (name, acts) in Pages)
        {
            Show(acts);
            yield return name;
        }
    }

    private void Show(Act[] acts)
    {
        foreach (var shown in _shown) shown.DestroyNow();
        _shown.Clear();
        _soldiers.Clear();
        // The rough page gets 4 m more, shared among its rows, as its slopes and stairs climb out
        // of their own height: three rows make 11.5 m.
        var high = Shelf * acts.Length + (acts == Rough ? 4f : 0f);
        const float away = 120f;
        // Nothing stands within 60 m of the camera; even the nearest flight of stairs is about 110
        // m away.
        _eyes.Near = away * 0.5f;
        // Takes the larger of the page's height and the height that its width of 16.5 m needs. At
        // 1800 by 1300 the latter is about 11.9 m, so five rows (12.5 m) are fitted by height and
        // four (10 m) by width.
        _eyes.FieldOfView = 2f * MathF.Atan(Math.Max(high, Apart * (Moments + 1) / _eyes.Aspect) * 0.5f / away) * Maths.RadiansToDegrees;
        _eyes.Transform.SetPose(new Vector3(Apart * (Moments - 1) * 0.5f, high * 0.5f - 0.2f, -away), Quaternion.Identity);
        for (var row = 0; row < acts.Length; row++)
        {
            var height = (acts.Length - 1 - row) * (high / acts.Length);
            Pave(acts[row].Ground, height);
            Label(acts[row].Name, height + 2.15f);
            for (var i = 0; i < Moments; i++)
            {
                if (acts[row].Ground == Ground.Stairs) Flight(i, height);
                Add(acts[row], i, height);
            }
        }

        // Runs the page in steps of a sixtieth, about 144 of them, and leaves all soldiers at
        // their last pose.
        for (var time = 0f; time < Lead; time += 1f / 60f) Step(time);
    }

    private void Add(Act act, int column, float height)
    {
        var body = new SceneObject(act.Name).Add<SoldierBody>();
        body.Preview = default(SoldierBody.PreviewSignals);
        // 90 degrees is along the row, the way they walk. Who stands on a slope faces the camera
        // instead, with the slope running sideways under him, and the blinded one is turned 30
        // degrees from it.
        body.Transform.Rotation = Look.Yaw(act is { Speed: 0f, Ground: Ground.Slope } ? 180f : act.Signals.blinded ? 210f : 90f);
        _shown.Add(body.Object);
        // The last column has no delay and the first the longest: 0.81 s, or 2.35 s with a Spread
        // of 2.9. That must stay below Lead, or the first soldier would never start.
        _soldiers.Add((body, act, (Moments - 1 - column) * Between * act.Spread, column * Apart, height));
        Place(_soldiers[^1], 0f);
        body.Build(GameAssets.I!.Enemy(act.Role));
        // The same seed for all, so that the columns of a row differ by their time and not by
        // chance.
        body.ReseedLocomotion(7);
    }

    /// <summary>Each does the same, a little later than the one to his right, and stands in his column at the end.</summary>
    private void Step(float time)
    {
        foreach (var one in _soldiers)
        {
            Place(one, time);
            var passed = time - one.Delay;
            // Before and after his act he keeps only the engaged signal; all others fall back to
            // their defaults.
            one.Body.Preview = passed >= one.Act.From && passed < one.Act.Until ? one.Act.Signals : new SoldierBody.PreviewSignals { engaged = one.Act.Signals.engaged };
        }

        Run(1f / 60f);
    }

    private static void Place((SoldierBody Body, Act Act, float Delay, float X, float Height) one, float time)
    {
        // Starts him as far back as he will travel. At 1.5 m/s and a delay of 0.81 s, the first
        // column waits at x = -2.4, then walks 1.59 s and reaches 0 at Lead. A negative speed
        // starts him on the other side.
        var x = one.X + one.Act.Speed * (Math.Max(0f, time - one.Delay) - (Lead - one.Delay));
        if (one.Act.Ground == Ground.Stairs)
        {
            // As agents glide over steps.
            one.Body.Transform.Position = new Vector3(x, one.Height + (x - one.X) * Rise / Tread, -one.X / Apart * Lane);
            return;
        }

        // The ray starts above the ground, on a slope rising along with it, so that it stays over
        // the surface from end to end. If it hits nothing, he is set at the height of his row.
        var at = new Vector3(x, one.Height + (one.Act.Ground == Ground.Level ? 0.6f : 1.2f + 0.144f * x), 0f);
        one.Body.Transform.Position = Physics.Ray(at, -Vector3.UnitY, 6f, Combatant.EnvMask, out var ground) ? ground.Point : at with { Y = one.Height };
    }

    private void Pave(Ground ground, float height)
    {
        // Stairs get no slab here, as Flight builds them for each column. The level one reaches
        // from x = -20 to 35, because a runner at 5.6 m/s starts almost 9 m left of the first
        // column.
        var length = Apart * Moments;
        var stone = Surfaces.Plain("#8d8478", 0.1f);
        switch (ground)
        {
            case Ground.Level:
                Block(stone, new Vector3(length * 0.5f, height - 0.05f, 0f), new Vector3(length + 40f, 0.1f, 0.9f), 0f);
                break;
            case Ground.Slope:
                Block(stone, new Vector3(length * 0.5f, height + 0.9f, 0f), new Vector3(length + 12f, 0.1f, 1.4f), 8f);
                break;
        }
    }

    /// <summary>Only the steps near his place are seen.</summary>
    private void Flight(int column, float height)
    {
        var stone = Surfaces.Plain("#8d8478", 0.1f);
        // Step 0 has its top at the height of the row, where he ends. At 1.6 m/s the last column
        // climbs 3.84 m, or nearly 13 steps, so the flight starts 14 below; the hidden ones lose
        // only their renderer.
        for (var step = -14; step <= 2; step++)
            Block(stone, new Vector3(column * Apart + step * Tread, height + step * Rise - 0.1f, -column * Lane), new Vector3(Tread, 0.2f, 1f), 0f).Enabled = step is > -3 and < 3;
    }

    /// <summary>
    /// The slab is tilted by rise degrees around z, up towards +x. The renderer is returned so that
    /// a caller can hide the block.
    /// </summary>
    private MeshRenderer Block(Material material, Vector3 center, Vector3 size, float rise)
    {
        var block = Primitives.Make("Ground", Primitives.Cube, material, collider: true);
        block.Transform.SetPose(center, Look.Euler(0f, 0f, rise));
        block.Transform.LocalScale = size;
        _shown.Add(block);
        return block.Get<MeshRenderer>()!;
    }

    private void Label(string text, float height)
    {
        var label = new SceneObject("Label", _labels.Transform).Add<UiText>();
        // Needs the camera already set for this page. Only the height on screen is used, converted
        // from pixels of the picture to a canvas counted as 1080 high.
        var at = _eyes.WorldToScreen(new Vector3(-0.9f, height, 0f));
        label.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), new Vector2(12f, at.Y * 1080f / Height), new Vector2(600f, 22f));
        (label.FontSize, label.Color, label.Text) = (17f, Color.Black, text);
        _shown.Add(label.Object);
    }
}
