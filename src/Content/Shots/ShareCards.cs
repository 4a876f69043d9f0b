/*
 * Builds the card of a run for five runs, from an empty one to five-digit kills, and yields each
 * under its map's lower-case name, or "nothing" where there is none.
 */
namespace Quellor.Content;

/// <summary>The pictures of runs that players show to others.</summary>
public sealed class ShareCards : Shot
{
    public override string Name => "share-card";

    public override int Width => RunShare.CardW;

    public override int Height => RunShare.CardH;

    public override void Build() => new SceneObject("Eye") { Tag = "Main" }.Add<Camera>();

    public override IEnumerable<string> Play()
    {
        foreach (var (map, wave, kills) in new[] { ("Zirodidez", 27, 1_204), ("Kilnscar", 100, 12_345), ("Rimeyard", 3, 1), ("Emberloft", 54, 3_011), ("", 0, 0) })
        {
            var canvas = Canvas.Create("Card", 0, RunShare.CardH);
            RunShare.Build(canvas.Rect, new RunSummary { mapName = map, wave = wave, kills = kills });
            Run(0.2f);
            yield return map.Length > 0 ? map.ToLowerInvariant() : "nothing";
            // Gone before the next card is built, or both would lie on top of each other.
            canvas.Object.DestroyNow();
        }
    }
}
