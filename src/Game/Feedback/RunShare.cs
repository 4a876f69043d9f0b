/*
 * Draws a card about a run off screen, reads its pixels back, and hands them to the clipboard and
 * to a PNG file. Share lets Build fill a canvas of its own, waits until that is drawn, and passes
 * the pixels to Give, whose answer goes to the caller's callback. A static flag lets one share run
 * at a time.
 */
using System.Globalization;

namespace Quellor;

/// <summary>A picture of a run to show to others.</summary>
public static class RunShare
{
    public const int CardW = 1200, CardH = 630;

    private const float Side = 72f;

    private static bool _busy;

    /// <summary>Puts it on the clipboard, and beside the player's own pictures.</summary>
    /// <param name="told">Hears what has become of it.</param>
    public static async void Share(Component host, RunSummary run, Action<string> told)
    {
        // A call that comes while a share is running ends here, and its callback hears nothing.
        if (_busy) return;
        _busy = true;
        var picture = new RenderTarget(CardW, CardH, "ShareCard") { Samples = 4, Mipmaps = false };
        var canvas = Canvas.Create("[ShareCard]", 0, CardH);
        try
        {
            (canvas.Target, canvas.Background) = (picture, Color.Black);
            Build(canvas.Rect, run);
            // It finds its places in this frame, and is drawn by the end of the next.
            await Wait.Frame(host);
            await Wait.Frame(host);
            told(picture.Read() is { } pixels ? Give(pixels) : "THE PICTURE COULDN'T BE MADE");
        }
        finally
        {
            // This is reached after a failure in the steps above too. The canvas goes first, since
            // it draws into the picture.
            canvas.Object.DestroyNow();
            picture.Destroy();
            _busy = false;
        }
    }

    /// <summary>Fills a place of the card's size.</summary>
    public static void Build(UiRect card, RunSummary run)
    {
        var top = new Vector2(0f, 1f);
        // A run is matched to its map by the displayed name; without a match the card keeps its
        // plain dark back.
        var map = MapCatalog.All.FirstOrDefault(one => one.displayName == run.mapName);
        MenuKit.FillImage("Back", card, new Color(0.03f, 0.034f, 0.04f));
        if (map is not null) MenuArt.Show(MenuArt.Cover("Map", card), MenuArt.Card(map.id), Color.Clear);
        // Words stand on the dark side of whatever is seen.
        var shade = MenuKit.FillImage("Shade", card, Color.Black.WithAlpha(0.94f));
        (shade.Sprite, shade.Rect.AnchorMax) = (MenuKit.GradientLeft, Vector2.One);
        var ground = MenuKit.FillImage("Ground", card, Color.Black.WithAlpha(0.85f));
        (ground.Sprite, ground.Rect.AnchorMax) = (MenuKit.GradientUp, new Vector2(1f, 0.5f));
        UiKit.Image("Rule", card, top, top, Vector2.Zero, new Vector2(CardW, 10f), UiTheme.Accent);
        Line("Kicker", -84f, 44, UiKit.Ink.WithAlpha(0.75f)).Text = "I REACHED";
        // A run with wave 0 still reads WAVE 1.
        Line("Wave", -132f, 176, UiTheme.Accent).Text = string.Create(CultureInfo.InvariantCulture, $"WAVE {Math.Max(1, run.wave)}");
        Line("Game", -338f, 60, UiKit.Ink).Text = "IN QUELLOR";
        UiKit.Image("Under", card, top, top, new Vector2(Side + 2f, -432f), new Vector2(84f, 4f), UiTheme.Accent);
        Line("Run", -458f, 38, UiKit.Ink).Text = RunLine(run);
        UiTheme.EmblemImage(card, "Emblem", new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(-48f, 40f), 150f);

        // Hangs a line from the card's top left, so a lower line has a more negative y. The width
        // keeps the margin on both sides: 1200 - 2 * 72 = 1056.
        LocText Line(string name, float y, int size, Color ink)
        {
            var text = UiKit.Text(name, card, top, top, new Vector2(Side, y), new Vector2(CardW - 2f * Side, size * 1.2f), size, TextAlign.Left, ink, bold: true);
            MenuSkin.OneLine(text);
            return text;
        }
    }

    private static string RunLine(RunSummary run)
    {
        // 1234 kills give "1,234 KILLS" and 1 gives "1 KILL". None gives an empty part, which the
        // filter below drops so that no separator is left dangling.
        var kills = run.kills < 1 ? "" : string.Create(CultureInfo.InvariantCulture, $"{run.kills:N0} {(run.kills == 1 ? "KILL" : "KILLS")}");
        return string.Join("  ·  ", new[] { run.mapName.ToUpperInvariant(), kills }.Where(static part => part.Length > 0));
    }

    private static string Give(uint[] pixels)
    {
        // The copy is made before the file is tried, and saved turns true only after the write, so
        // a full or locked disk still leaves the right answer for the clipboard.
        var (copied, saved) = (Device.CopyPicture(pixels, CardW, CardH), false);
        try
        {
            // Dots part the time because Windows allows no colons in file names.
            var name = Clock.UtcNow.ToLocalTime().ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture);
            Picture.SavePng(Path.Combine(DataFolder.Pictures, "Quellor", $"Quellor {name}.png"), pixels, CardW, CardH);
            saved = true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"[Share] not saved: {fault.GetType().Name}");
        }

        return (copied, saved) switch
        {
            (true, true) => "COPIED  ·  SAVED IN YOUR PICTURES",
            (true, false) => "COPIED  ·  PASTE IT WHERE YOU LIKE",
            (false, true) => "SAVED IN YOUR PICTURES",
            _ => "THE PICTURE COULDN'T BE SAVED",
        };
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _busy = false;
}
