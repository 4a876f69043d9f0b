/*
 * Poses rows of soldiers, strikes them and yields a name for each picture. Play first goes through
 * Hits, three rows to a page and each page from two sides, then through Deaths in two halves, each
 * half seen at every time in Moment. ShowHits and LineUp both start with Clear, set the camera,
 * make bodies with Soldier and let them settle before Strike hurts them. Whatever is created goes
 * into _shown, so that the next page can remove it; _dying holds the bodies of the current half in
 * the order of Deaths.
 */
namespace Quellor.Content;

/// <summary>How soldiers take hits, one zone a row and one moment a column, and how they lie after ten different deaths.</summary>
public sealed class SoldierFalls : Shot
{
    private const float Step = 1.15f, Shelf = 2.35f;
    private const int Moments = 10, Rows = 3;

    /// <summary>Metres from the camera, so far that all stand alike.</summary>
    private const float Away = 40f;

    /// <summary>Where each row is struck, on a body of normal size that faces +z, and how hard.</summary>
    private static readonly (string Name, Vector3 At, float Damage, bool Head)[] Hits =
    [
        ("head",      new(0f, 1.68f, 0.1f),      18f, true),
        ("chest",     new(0.05f, 1.3f, 0.15f),   18f, false),
        ("big, side", new(0.1f, 1.25f, 0.15f),   45f, false),
        ("left leg",  new(-0.1f, 0.5f, 0.1f),    18f, false),
        ("gun arm",   new(0.26f, 1.25f, 0.1f),   18f, false),
        ("left arm",  new(-0.26f, 1.25f, 0.1f),  18f, false),
    ];

    /// <summary>
    /// From is where the blow comes from in the body's own space, where +z is ahead: z = 9 is nine
    /// metres in front, z = -3 three metres behind. The number of entries must be even, because
    /// they are shown in two halves.
    /// </summary>
    private static readonly (string Name, EnemyRole Role, float Damage, DamageKind Kind, Vector3 From, bool Head)[] Deaths =
    [
        ("front",     EnemyRole.Standard, 200f, DamageKind.Bullet,    new(0f, 1.3f, 9f),     false),
        ("back",      EnemyRole.Standard, 45f,  DamageKind.Bullet,    new(0f, 1.3f, -3f),    false),
        ("left",      EnemyRole.Rusher,   200f, DamageKind.Bullet,    new(-4f, 1.3f, 0f),    false),
        ("head",      EnemyRole.Standard, 60f,  DamageKind.Bullet,    new(0f, 1.7f, 9f),     true),
        ("head, side", EnemyRole.Marksman, 60f, DamageKind.Bullet,    new(6f, 1.7f, 1f),     true),
        ("blade",     EnemyRole.Standard, 90f,  DamageKind.Melee,     new(0.3f, 1.3f, 1f),   false),
        ("blast",     EnemyRole.Standard, 90f,  DamageKind.Explosion, new(1.2f, 0.1f, 1.5f), false),
        ("blast, back", EnemyRole.Armored, 90f, DamageKind.Explosion, new(0f, 0.1f, -1.5f),  false),
        ("heavy",     EnemyRole.Heavy,    60f,  DamageKind.Bullet,    new(0f, 1.3f, 9f),     false),
        ("shield",    EnemyRole.Bastion,  60f,  DamageKind.Bullet,    new(5f, 1.3f, 5f),     false),
    ];

    /// <summary>Seconds after the deaths.</summary>
    private static readonly float[] Moment = [0.2f, 0.5f, 0.9f, 1.4f, 5f];

    /// <summary>
    /// At 180 degrees a soldier faces the camera, so 205 shows his front turned by 25, and 105
    /// nearly his side.
    /// </summary>
    private static readonly (float Yaw, string Name)[] Views = [(205f, "front"), (105f, "side")];

    private readonly List<SceneObject> _shown = [];
    private readonly List<SoldierBody> _dying = [];
    private Camera _eyes = null!;
    private Canvas _labels = null!;

    public override string Name => "soldiers-falling";

    public override int Width => 1800;

    public override int Height => 1100;

    public override void Build()
    {
        // Only forgotten here, not destroyed; Clear does both between pages.
        _shown.Clear();
        _eyes = GreyPaper.Unroll();
        _labels = Canvas.Create("Labels", 0);
    }

    public override IEnumerable<string> Play()
    {
        // Six hits in steps of three give first = 0 and 3, hence pages 1 and 2. ShowHits reads a
        // full three rows from first, so the number of hits must stay a multiple of Rows.
        for (var first = 0; first < Hits.Length; first += Rows)
            foreach (var (yaw, name) in Views)
            {
                ShowHits(first, yaw);
                yield return $"hits-{first / Rows + 1}-{name}";
            }

        for (var first = 0; first < Deaths.Length; first += Deaths.Length / 2)
        {
            LineUp(first);
            var time = 0f;
            foreach (var moment in Moment)
            {
                // Moment counts from the deaths, so only the difference is run: 0.2, 0.3, 0.4, 0.5
                // and 3.6 s. Its entries must therefore ascend.
                Run(moment - time);
                time = moment;
                yield return FormattableString.Invariant($"dead-{first / (Deaths.Length / 2) + 1}-{moment:0.0}");
            }
        }
    }

    /// <summary>Half of the deaths side by side; more at once would have to wait for one another.</summary>
    private void LineUp(int first)
    {
        Clear();
        _eyes.FieldOfView = 32f;
        _eyes.Transform.Position = new Vector3(0f, 3.4f, -12f);
        _eyes.Transform.LookAt(new Vector3(0f, 0.4f, 0f));
        Floor(new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f));
        var count = Deaths.Length / 2;
        // Centred on x = 0: five bodies stand at -4.6, -2.3, 0, 2.3 and 4.6, facing the camera.
        for (var i = 0; i < count; i++) _dying.Add(Soldier(Deaths[first + i].Role, new Vector3((i - (count - 1) * 0.5f) * 2.3f, 0f, 0f), 180f));
        Run(0.5f);
        // No time runs inside this loop, so all five are struck at the same instant and share one
        // clock.
        for (var i = 0; i < count; i++)
        {
            var death = Deaths[first + i];
            Strike(_dying[i], new Vector3(0f, death.Head ? 1.68f : 1.3f, 0f), death.From, death.Damage, death.Kind, death.Head, kill: true);
        }
    }

    /// <summary>Everybody in a row is struck the same way, each a little earlier than the one before.</summary>
    private void ShowHits(int first, float yaw)
    {
        Clear();
        // The angle that just covers all rows: 3 times 2.35 m is 7.05 m, which at 40 m takes about
        // 10 degrees.
        _eyes.FieldOfView = 2f * MathF.Atan(Shelf * Rows * 0.5f / Away) * Maths.RadiansToDegrees;
        _eyes.Transform.SetPose(new Vector3(Step * (Moments - 1) * 0.5f, Shelf * Rows * 0.5f - 0.2f, -Away), Quaternion.Identity);
        var bodies = new SoldierBody[Rows, Moments];
        for (var row = 0; row < Rows; row++)
        {
            // Row 0 is the top one, at 4.7 m, and the last stands at 0. The floor's centre lies
            // half its thickness lower, so its upper face is exactly at this height.
            var height = Shelf * (Rows - 1 - row);
            Floor(new Vector3(Step * (Moments - 1) * 0.5f, height - 0.05f, 0f), new Vector3(Step * Moments + 3f, 0.1f, 1.4f));
            Label(row, Hits[first + row].Name);
            for (var i = 0; i < Moments; i++) bodies[row, i] = Soldier(EnemyRole.Standard, new Vector3(i * Step, height, 0f), yaw);
        }

        Run(0.6f);
        // The last column is struck first; the first one not at all.
        for (var i = Moments - 1; i > 0; i--)
        {
            for (var row = 0; row < Rows; row++)
            {
                var hit = Hits[first + row];
                // The shot comes from 9 m straight ahead of the body, whichever way the body is
                // turned.
                Strike(bodies[row, i], hit.At, hit.At + Vector3.UnitZ * 9f, hit.Damage, DamageKind.Bullet, hit.Head, kill: false);
            }

            Run(0.05f);
        }
    }

    private SoldierBody Soldier(EnemyRole role, Vector3 at, float yaw)
    {
        var made = new SceneObject($"{role}");
        made.Transform.SetPose(at, Look.Yaw(yaw));
        made.Add<Health>(health => (health.team, health.max) = (Team.Enemies, 100f));
        var body = made.Add<SoldierBody>();
        body.Preview = new SoldierBody.PreviewSignals { engaged = true };
        body.Build(GameAssets.I!.Enemy(role));
        _shown.Add(made);
        return body;
    }

    /// <param name="at">Where it is hit, and below from where, both as the body stands.</param>
    private static void Strike(SoldierBody body, Vector3 at, Vector3 from, float damage, DamageKind kind, bool head, bool kill)
    {
        var health = body.Object.Get<Health>()!;
        // Both points turn with the body, so one table entry hits the same spot from the same side
        // at any yaw.
        var (point, origin) = (body.Transform.TransformPoint(at), body.Transform.TransformPoint(from));
        // An amount such as 45 would not use up a full 100, so health is first brought down to 1.
        if (kill) health.ServerSetCurrent(1f);
        health.ApplyDamage(new DamageInfo { amount = damage, point = point, origin = origin, direction = (point - origin).Direction(), headshot = head, kind = kind, attackerTeam = Team.Players });
    }

    private void Floor(Vector3 center, Vector3 size)
    {
        var floor = Primitives.Make("Floor", Primitives.Cube, Surfaces.Plain("#8d8478", 0.05f), collider: true);
        floor.Transform.Position = center;
        floor.Transform.LocalScale = size;
        _shown.Add(floor);
    }

    private void Label(int row, string text)
    {
        var label = new SceneObject("Label", _labels.Transform).Add<UiText>();
        // Puts the text just under the upper edge of its row, on a canvas counted as 1080 high: at
        // 1069, 709 and 349 for rows 0 to 2.
        label.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), new Vector2(12f, 1080f * (Rows - row - 0.03f) / Rows), new Vector2(300f, 22f));
        (label.FontSize, label.Color, label.Text) = (17f, Color.Black, text);
        _shown.Add(label.Object);
    }

    private void Clear()
    {
        foreach (var shown in _shown)
            if (shown.Exists()) shown.DestroyNow();
        // Ragdolls are not in _shown and are looked up in the scene, or the fallen would still lie
        // in the next picture.
        foreach (var body in Scenes.FindAll<Ragdoll>()) body.Object.DestroyNow();
        _shown.Clear();
        _dying.Clear();
    }
}
