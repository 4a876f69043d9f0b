/*
 * Lines up the walking bosses in three rows, one row for each angle in Sides, before a far camera
 * with a narrow view. Build sizes the view to the rows and columns, sets up the bodies and writes
 * names under the lowest row. It keeps each body in _bodies, so that Play can take the daylight
 * picture first and then blacken the same bodies for the outlines.
 */
namespace Quellor.Content;

/// <summary>All bosses who walk, side by side: in daylight, then from three sides against the light. None may be taken for another.</summary>
public sealed class BossSheet : Shot
{
    private const float Apart = 1.75f, Floor = 3.3f;

    private static readonly float[] Sides = [205f, 115f, 15f];

    private readonly List<SoldierBody> _bodies = [];

    public override string Name => "bosses-sheet";

    public override int Width => 2600;

    public override int Height => 1100;

    private static BossDef[] Walking =>
        [.. BossDefs.All.Concat(Bosses2.Rows).Where(static boss => !Bosses2.IsHeli(boss.role) && WaveDirector.Brings(boss.role))];

    public override void Build()
    {
        var bosses = Walking;
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (eyes.DrawsSky, eyes.Background, eyes.Fog, eyes.Near) = (false, Color.Hex("#c9d0d4"), false, 50f);
        // Three rows need 3.3 * 3 + 0.5 = 10.4 m of height. The width, turned into height by the
        // picture's proportions, takes over from 14 bosses on: 14.6 * 1.75 * 1100 / 2600 is about
        // 10.8 m.
        var high = Math.Max(Floor * Sides.Length + 0.5f, (bosses.Length + 0.6f) * Apart * Height / Width);
        // From 100 m away a height of 10.4 m takes about 6 degrees, so perspective hardly changes
        // the sizes.
        eyes.FieldOfView = 2f * MathF.Atan(high * 0.5f / 100f) * Maths.RadiansToDegrees;
        eyes.Transform.Position = new Vector3(0f, Floor * Sides.Length * 0.5f - 0.35f, -100f);
        Light.Sun(2.4f, 38f, -30f, shadows: false);
        var canvas = Canvas.Create("Names", 0);
        for (var row = 0; row < Sides.Length; row++)
        {
            var ground = Primitives.Make("Ground", Primitives.Cube, Surfaces.Plain("#8d8478", 0.1f), collider: true);
            ground.Transform.Position = new Vector3(0f, row * Floor - 0.03f, 0f);
            ground.Transform.LocalScale = new Vector3(80f, 0.06f, 1.4f);
            for (var i = 0; i < bosses.Length; i++)
            {
                var body = new SceneObject(bosses[i].name).Add<SoldierBody>();
                // Columns are centred on zero: three bosses stand at -1.75, 0 and 1.75. The angles
                // are read backwards, so the top row gets the first of Sides.
                body.Transform.SetPose(new Vector3((i - (bosses.Length - 1) * 0.5f) * Apart, row * Floor, 0f), Look.Yaw(Sides[Sides.Length - 1 - row]));
                body.Preview = new SoldierBody.PreviewSignals { engaged = true };
                body.Build(GameAssets.I!.Enemy(bosses[i].role));
                _bodies.Add(body);
                if (row > 0) continue;
                var name = new SceneObject("Name", canvas.Transform).Add<UiText>();
                (name.FontSize, name.Color, name.Text, name.Align) = (17f, Color.Black, bosses[i].name, TextAlign.Center);
                Run(0f);
                var at = eyes.WorldToScreen(body.Transform.Position - Vector3.UnitY * 0.05f);
                // At 10.4 m of height the columns are about 185 pixels apart, less than the 220 of
                // a name's box, so odd names are shifted by 20.
                name.Rect.Place(Vector2.Zero, new Vector2(0.5f, 1f), new Vector2(at.X, at.Y - i % 2 * 20f), new Vector2(220f, 22f));
            }
        }
    }

    public override IEnumerable<string> Play()
    {
        Run(1f);
        yield return "";
        foreach (var body in _bodies) Companions.Blacken(body);
        yield return "outlines";
    }
}
