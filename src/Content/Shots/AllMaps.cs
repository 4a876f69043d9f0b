/*
 * Draws one sheet with two views of every map in the list. Play loads the maps in turn, lets a
 * camera of its own render each portrait view into a texture, and gathers the textures in order.
 * Hang then lays them out on a canvas by index alone, so the order of the list is what ties a
 * picture to its map and caption. The single empty name is yielded once the whole sheet is up.
 */
namespace Quellor.Content;

/// <summary>All maps beside one another, from above and on foot: ten places of one game.</summary>
public sealed class AllMaps : Shot
{
    private const int Columns = 5, Across = 512, Up = 288, Caption = 34;

    private static readonly MapViews[] Maps =
    [
        new ZirodidezViews(), new RedlineViews(), new DustlineViews(), new RimeyardViews(), new ChaffmoorViews(), new NightweirViews(), new StillcraneViews(), new PanefallViews(), new EmberloftViews(), new KilnscarViews(),
    ];

    public override string Name => "maps";

    public override int Width => Columns * Across;

    /// <summary>
    /// The division rounds up, so a started row gets its full height: ten maps in five columns give
    /// (10 + 4) / 5 = 2 rows of 610, 1220 pixels in all.
    /// </summary>
    public override int Height => (Maps.Length + Columns - 1) / Columns * (Up * 2 + Caption);

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        var pictures = new List<RenderTarget>();
        foreach (var map in Maps)
        {
            Scenes.LoadNow(map.MapName);
            // Nobody plays here: only the place is wanted.
            Scenes.FindFirst<GameSession>()?.Object.DestroyNow();
            var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.Priority = 100);
            foreach (var (_, from, to, field) in map.Portrait)
            {
                eyes.Watch(from, to, field);
                Run(0.6f);
                // The target is attached after the run and taken off again below, so each texture
                // gets this one explicit render and isn't drawn over by the next view.
                eyes.Target = new RenderTarget(Across, Up, map.MapName) { Samples = 4, Mipmaps = false };
                eyes.RenderNow();
                pictures.Add(eyes.Target);
                eyes.Target = null;
            }
        }

        Hang(pictures);
        Run(0.1f);
        yield return "";
    }

    private void Hang(List<RenderTarget> pictures)
    {
        var canvas = Canvas.Create("Maps", 1_000);
        // A canvas is 1080 units high, however many pixels there are.
        var unit = 1080f / Height;
        var paper = new SceneObject("Paper", canvas.Transform).Add<UiImage>();
        paper.Color = Color.Hex("#14181a");
        paper.Rect.Place(new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(Width, Height) * unit);
        for (var i = 0; i < pictures.Count; i++)
        {
            // Counts on exactly two portraits per map. Picture 13 belongs to map 6: column 1, row
            // 1, lower half, so its corner is (512, -(610 + 34 + 288)) = (512, -932). Another
            // count would shift all later pictures and names.
            var map = i / 2;
            var corner = new Vector2(map % Columns * Across, -(map / Columns * (Up * 2 + Caption) + Caption + i % 2 * Up));
            var picture = new SceneObject("Picture", canvas.Transform).Add<UiRawImage>();
            picture.Texture = pictures[i];
            picture.Rect.Place(new Vector2(0f, 1f), new Vector2(0f, 1f), corner * unit, new Vector2(Across, Up) * unit);
            if (i % 2 > 0) continue;
            var name = new SceneObject("Name", canvas.Transform).Add<UiText>();
            (name.FontSize, name.Color, name.Text) = (24f, Color.White, Maps[map].MapName);
            name.Rect.Place(new Vector2(0f, 1f), new Vector2(0f, 1f), (corner + new Vector2(10f, Caption - 4f)) * unit, new Vector2(Across, Caption) * unit);
        }
    }
}
