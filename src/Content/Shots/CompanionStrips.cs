/*
 * Makes one wide picture for each companion, with moments of his scene side by side. Take widens
 * the screen, builds a canvas, poses one clip for each moment, steps the loop once and yields the
 * name. The caller must enumerate to the end, as only then does the screen get its old size back.
 */
namespace Quellor.Content;

/// <summary>What each companion does on the squad's page: five moments of his scene, side by side.</summary>
internal static class CompanionStrips
{
    private const int Width = 480, Height = 400, Gap = 2;

    /// <summary>Seconds, by companion. Whoever has no row yet plays the scene of the first.</summary>
    private static readonly float[][] Moments =
    [
        [1f, 2.42f, 2.75f, 3.27f, 4.6f],
        [1.2f, 2.32f, 2.82f, 3.62f, 4.6f],
        [1.1f, 2.5f, 3.3f, 3.53f, 4.95f],
        [0.9f, 1.64f, 2.2f, 2.8f, 4.4f],
        [1.1f, 2.12f, 2.6f, 3.3f, 4.95f],
        [1.1f, 2.5f, 3.1f, 4f, 4.95f],
    ];

    public static IEnumerable<string> Take()
    {
        var (width, height) = (Screen.Width, Screen.Height);
        foreach (var who in CompanionDefs.All)
        {
            // The kind is the row's index: kind 5 has the last row, while 6 would fall back to row
            // 0.
            var moments = Moments[(int)who.kind < Moments.Length ? (int)who.kind : 0];
            Screen.Resize(Width * moments.Length, Height);
            var canvas = Canvas.Create("Strip", 30_000, referenceHeight: 0f);
            MenuKit.FillImage("Page", canvas.Rect, Color.Hex("#14171b"));
            for (var i = 0; i < moments.Length; i++)
            {
                var place = canvas.Rect.AddChild("Place");
                // Place 2 starts at 960 and is 478 wide, which leaves two pixels of page before
                // the next at 1440.
                place.Place(Vector2.Zero, Vector2.Zero, new Vector2(Width * i, 0f), new Vector2(Width - Gap, Height));
                var clip = CompanionClip.Create(place);
                clip.Idle(who.kind);
                clip.PoseAt(moments[i]);
            }

            Loop.Step(1f / 60f);
            yield return $"scenes-{who.id}";
            canvas.Object.DestroyNow();
        }

        Screen.Resize(width, height);
    }
}
