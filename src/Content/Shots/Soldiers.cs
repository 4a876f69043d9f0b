/*
 * Lines up one body for each role and looks at them from many places: in fours, close up, at the
 * hands, from behind and from afar. Build creates the bodies and name labels once, with equal
 * indices in Roles, _bodies and _names. Play then only moves and turns them, and calls Watch for
 * each picture, which sets the camera and puts the names back under the feet. Play's steps build
 * on one another, since positions and turns stay until changed.
 */
namespace Quellor.Content;

/// <summary>All roles side by side, from near and far, as players see them.</summary>
public sealed class Soldiers : Shot
{
    private const float Step = 1.9f;

    /// <summary>
    /// The order counts: Close holds indices into it, and Play shows it as four groups of four.
    /// SoldiersAtPort uses the same list.
    /// </summary>
    internal static readonly EnemyRole[] Roles =
    [
        EnemyRole.Standard, EnemyRole.Rusher, EnemyRole.Flanker, EnemyRole.Marksman, EnemyRole.Armored, EnemyRole.Heavy, EnemyRole.Bastion, EnemyRole.Sapper,
        EnemyRole.Censer, EnemyRole.Observer, EnemyRole.Shroud, EnemyRole.Medic, EnemyRole.Jammer, EnemyRole.Leader, EnemyRole.MortarCrew, EnemyRole.GunCrew,
    ];

    /// <summary>Those whose hands are looked at: on a rifle, a shotgun, a rotary gun and a pistol.</summary>
    private static readonly int[] Close = [0, 1, 5, 9];

    private readonly List<SoldierBody> _bodies = [];
    private readonly List<UiText> _names = [];
    private Camera _camera = null!;

    public override string Name => "soldiers";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        _camera = new SceneObject("Camera") { Tag = "Main" }.Add<Camera>();
        _camera.FieldOfView = 50f;
        Light.Sun(2.6f, 44f, -35f);
        Primitives.Block("Ground", Surfaces.Plain("#8d8573", 0.05f), new Vector3(0f, -0.5f, 0f), new Vector3(400f, 1f, 400f));

        var canvas = Canvas.Create("Names", 0);
        for (var i = 0; i < Roles.Length; i++)
        {
            var body = new SceneObject(Roles[i].ToString()).Add<SoldierBody>();
            // Centred on x = 0, from -14.25 to 14.25 for sixteen roles. They face the camera,
            // turned away by 24 degrees.
            body.Transform.SetPose(new Vector3((i - (Roles.Length - 1) * 0.5f) * Step, 0f, 0f), Look.Yaw(180f + 24f));
            body.Preview = new SoldierBody.PreviewSignals { engaged = true };
            body.Build(GameAssets.I!.Enemy(Roles[i]));
            _bodies.Add(body);
            var name = new SceneObject("Name", canvas.Transform).Add<UiText>();
            (name.FontSize, name.Color, name.Text, name.Align) = (17f, Color.Black, GameAssets.I!.Enemy(Roles[i])!.displayName, TextAlign.Center);
            _names.Add(name);
        }
    }

    public override IEnumerable<string> Play()
    {
        Run(0.6f);
        for (var row = 0; row < 4; row++)
        {
            // The middle of each group of four: x = -11.4, -3.8, 3.8 and 11.4. The 7.5 holds for
            // sixteen roles only.
            Watch(new Vector3((row * 4 + 1.5f - 7.5f) * Step, 1.5f, -5f), 0f, 50f);
            yield return $"5m-{row + 1}";
        }

        // Four at a time, as near as in a fight around a corner.
        for (var row = 0; row < 4; row++)
        {
            // The chosen four stand 0.95 m apart around x = 0; all others wait beyond x = 30, out
            // of the picture.
            for (var i = 0; i < _bodies.Count; i++) _bodies[i].Transform.SetPose(new Vector3(i / 4 == row ? (i % 4 - 1.5f) * 0.95f : 30f + i * Step, 0f, 0f), Look.Yaw(180f + 24f));
            Run(0.5f);
            Watch(new Vector3(0f, 1.55f, -2.4f), 0f, 46f);
            yield return $"near-{row + 1}";
        }

        // Back into the line, as the close-ups and all later pictures count on the wide spacing.
        for (var i = 0; i < _bodies.Count; i++) _bodies[i].Transform.SetPose(new Vector3((i - (Roles.Length - 1) * 0.5f) * Step, 0f, 0f), Look.Yaw(180f + 24f));
        for (var i = 0; i < 4; i++)
        {
            var one = _bodies[Close[i]];
            one.Transform.Rotation = Look.Yaw(180f + (i % 2 == 0 ? 50f : 10f));
            Watch(one.Transform.Position + new Vector3(-0.1f, 1.62f, -1.9f), 0f, 40f);
            yield return $"close-{i + 1}";
        }

        // Both hands from the right and from the left.
        for (var i = 0; i < 4; i++)
            foreach (var side in (string[])["right", "left"])
            {
                var one = _bodies[Close[i]];
                // The camera looks along +z, so a soldier turned to +x shows it his right side.
                one.Transform.Rotation = Look.Yaw(side == "right" ? 90f : 270f);
                Run(1f);
                // Aims at a point 0.45 m behind the muzzle, about where the hands are. The muzzle
                // is read only after the second above, when the body has followed its turn.
                Watch(one.MuzzlePosition - one.MuzzleForward * 0.45f + new Vector3(0f, 0.05f, -0.9f), 0f, 40f);
                yield return $"hands-{i + 1}-{side}";
            }

        foreach (var body in _bodies) body.Transform.Rotation = Look.Yaw(20f);
        Run(1.5f);
        Watch(new Vector3(-4f * Step, 1.6f, -8.2f), 0f, 50f);
        yield return "behind-1";
        Watch(new Vector3(4f * Step, 1.6f, -8.2f), 0f, 50f);
        yield return "behind-2";
        foreach (var body in _bodies) body.Transform.Rotation = Look.Yaw(204f);
        Run(1.5f);
        Watch(new Vector3(0f, 1.6f, -20f), 0f, 50f);
        yield return "20m";
        Watch(new Vector3(0f, 1.6f, -40f), 0f, 50f);
        yield return "40m";
        // The same place as before with 12 degrees instead of 50, which enlarges the soldiers as a
        // scope does.
        Watch(new Vector3(0f, 1.6f, -40f), 0f, 12f);
        yield return "40m-scope";
    }

    /// <summary>
    /// Looks from a point, 4 degrees downwards if nearer than 10 m. Time runs before the names are
    /// placed, so that they follow the settled view, and again after it, so that they are drawn
    /// there.
    /// </summary>
    private void Watch(Vector3 from, float yaw, float view)
    {
        _camera.FieldOfView = view;
        _camera.Transform.SetPose(from, Look.Euler(from.Z > -10f ? 4f : 0f, yaw));
        Run(0.3f);
        for (var i = 0; i < _names.Count; i++)
        {
            var at = _camera.WorldToScreen(_bodies[i].Transform.Position - Vector3.UnitY * 0.12f);
            // A point behind the camera can still have screen coordinates, so its name is hidden.
            _names[i].Enabled = at.Z > 0f;
            // From afar with a wide view the names would run into each other; every three
            // neighbours are set 0, 20 and 40 lower.
            _names[i].Rect.Place(Vector2.Zero, new Vector2(0.5f, 1f), new Vector2(at.X, at.Y - (from.Z < -30f && view > 20f ? i % 3 * 20f : 0f)), new Vector2(200f, 22f));
        }

        Run(0.05f);
    }
}
