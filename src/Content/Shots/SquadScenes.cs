/*
 * For each companion, Strips lays five copies of his clip side by side on a canvas of its own,
 * each frozen at another time, and yields one picture per companion. The canvas is destroyed
 * before the next is made, so strips never overlap.
 */
namespace Quellor.Content;

/// <summary>What companions do on the squad's page: five moments of each scene, side by side.</summary>
public sealed class SquadScenes : Shot
{
    /// <summary>
    /// One row per companion kind, picked by the number of the enum value, so the rows must keep
    /// the enum's order and a new kind needs a row.
    /// </summary>
    private static readonly float[][] Moments =
    [
        [1f, 2.42f, 2.75f, 3.27f, 4.6f],
        [1.2f, 2.32f, 2.82f, 3.62f, 4.6f],
        [1.1f, 2.5f, 3.3f, 3.53f, 4.95f],
        [0.9f, 1.64f, 2.2f, 2.8f, 4.4f],
        [1.1f, 2.12f, 2.6f, 3.3f, 4.95f],
        [1.1f, 2.5f, 3.1f, 4f, 4.95f],
    ];

    public override string Name => "squad-scenes";

    public override int Width => 2_400;

    public override int Height => 400;

    public override void Build() { }

    public override IEnumerable<string> Play() => Strips();

    /// <summary>Leaves the screen as wide as a strip.</summary>
    internal static IEnumerable<string> Strips()
    {
        Screen.Resize(2_400, 400);
        foreach (var who in CompanionDefs.All)
        {
            var canvas = Canvas.Create("Strip", 30_000, referenceHeight: 0f);
            MenuKit.FillImage("Page", canvas.Rect, Color.Hex("#14171b"));
            var moments = Moments[(int)who.kind];
            for (var i = 0; i < moments.Length; i++)
            {
                var place = canvas.Rect.AddChild("Place");
                // Places start every 480 and are 478 wide, which leaves a gap of 2; the fifth runs
                // from 1920 to 2398 and so fits the width of 2400.
                place.Place(Vector2.Zero, Vector2.Zero, new Vector2(480f * i, 0f), new Vector2(478f, 400f));
                var clip = CompanionClip.Create(place);
                clip.Idle(who.kind);
                clip.PoseAt(moments[i]);
            }

            Run(0.05f);
            yield return $"scenes-{who.id}";
            canvas.Object.DestroyNow();
        }
    }
}
