namespace Quellor.Content;

/// <summary>All icons at the sizes at which they are met, on a dark and a bright ground.</summary>
public sealed class HudIconSheet : Shot
{
    private const int Columns = 10;
    private const float Width_ = 190f, Height_ = 146f;

    private static readonly float[] Sizes = [64f, 32f, 24f];

    public override string Name => "hud-icons";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        new SceneObject("Camera") { Tag = "Main" }.Add<Camera>(camera => (camera.DrawsSky, camera.Background) = (false, new Color(0.1f, 0.115f, 0.13f)));
        var root = Canvas.Create("Sheet", 0).Rect;
        UiKit.Image("Sky", root, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(1920f, 540f), new Color(0.62f, 0.72f, 0.82f));
        var keys = Assets.NamesOf<Texture>().Where(name => name.StartsWith(HudIcons.Folder, StringComparison.Ordinal)).Select(name => name[HudIcons.Folder.Length..]).ToArray();
        for (var i = 0; i < keys.Length; i++)
        {
            var at = new Vector2(12f + i % Columns * Width_, 1070f - i / Columns * Height_);
            var ink = at.Y < 600f ? new Color(0.05f, 0.06f, 0.07f) : UiKit.Ink;
            var x = 0f;
            foreach (var size in Sizes)
            {
                UiKit.Image(keys[i], root, Vector2.Zero, Vector2.UnitY, at + new Vector2(x, -20f), new Vector2(size), ink, HudIcons.Get(keys[i]));
                x += size + 12f;
            }

            UiKit.Text("Name", root, Vector2.Zero, Vector2.UnitY, at + new Vector2(0f, -96f), new Vector2(Width_, 24f), 16, TextAlign.TopLeft, ink).Text = keys[i];
        }
    }
}
