/*
 * Lays out a still sheet, all of it in Build. The icons are found by the folder their textures lie
 * in, so a new one joins the sheet by itself. Each gets a cell with its three sizes and its name,
 * and the local Stack adds four samples of counted icons along the bottom.
 */
namespace Quellor.Content;

/// <summary>All icons at the sizes at which they are met, on a dark and a bright ground, and how they are counted.</summary>
public sealed class HudIconSheet : Shot
{
    private const int Columns = 12;
    private const float CellWidth = 158f, CellHeight = 114f;

    private static readonly float[] Sizes = [64f, 32f, 24f];

    public override string Name => "hud-icons";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build()
    {
        new SceneObject("Camera") { Tag = "Main" }.Add<Camera>(camera => (camera.DrawsSky, camera.Background) = (false, new Color(0.1f, 0.115f, 0.13f)));
        var root = Canvas.Create("Sheet", 0).Rect;
        UiKit.Image("Sky", root, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(1920f, 610f), new Color(0.62f, 0.72f, 0.82f));
        // Cuts the folder off the names, since HudIcons.Get and the labels take the short key.
        var keys = Assets.NamesOf<Texture>().Where(name => name.StartsWith(HudIcons.Folder, StringComparison.Ordinal)).Select(name => name[HudIcons.Folder.Length..]).ToArray();
        for (var i = 0; i < keys.Length; i++)
        {
            // Fills rows from the top left. Icon 13 is in column 1 of row 1, at x = 12 + 158 = 170
            // and y = 1070 - 114 = 956.
            var at = new Vector2(12f + i % Columns * CellWidth, 1070f - i / Columns * CellHeight);
            // The bright ground is 610 high. Row 3 starts at 728 and its label ends at 616, still
            // on the dark; row 4 starts at 614 and gets dark ink.
            var ink = at.Y < 620f ? new Color(0.05f, 0.06f, 0.07f) : UiKit.Ink;
            var x = 0f;
            foreach (var size in Sizes)
            {
                UiKit.Image(keys[i], root, Vector2.Zero, Vector2.UnitY, at + new Vector2(x, -20f), new Vector2(size), ink, HudIcons.Get(keys[i]));
                // The sizes start at 0, 76 and 120, and the last one ends at 144, within the
                // cell's 158.
                x += size + 12f;
            }

            UiKit.Text("Name", root, Vector2.Zero, Vector2.UnitY, at + new Vector2(0f, -88f), new Vector2(CellWidth, 24f), 16, TextAlign.TopLeft, ink).Text = keys[i];
        }

        Stack(140f, HudIcons.HudFrag, 3, "[G]");
        Stack(380f, HudIcons.HudClaymore, 12, "[H]");
        Stack(560f, HudIcons.HudFlash, 2, "HOLD");
        Stack(900f, HudIcons.HudRocket, 5, "[LEFT SHIFT]");

        void Stack(float x, string icon, int count, string key)
        {
            var made = new HudIconStack(icon, root, HudIcons.Get(icon), UiKit.Ink);
            made.Set(count, key);
            // x is given from the left of the sheet, but Place counts from the right edge, so 140
            // becomes -1780.
            made.Place(new Vector2(x - 1920f, 6f));
        }
    }
}
