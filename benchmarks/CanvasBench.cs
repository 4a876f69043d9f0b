/*
 * Measures what canvases cost in time, rebuilds and memory, first on one page of images and texts,
 * then on a settings list. Run builds the page and lets it settle, then measures it unchanged,
 * with a few changes, and with a text that is new each time. These cases share the page and the
 * two lists of its elements, so each finds what the former left. The page is destroyed before the
 * list is built among many other objects.
 */
namespace Quellor.Benchmarks;

/// <summary>A full page that stands still, one on which a few things move, and a long list that is built anew in one frame.</summary>
public sealed class CanvasBench : Bench
{
    private const int Rows = 55;

    private readonly List<UiImage> _images = [];
    private readonly List<UiText> _texts = [];

    public override string Name => "canvas";

    public override void Run(Report report)
    {
        Loop.Begin();
        var page = BuildPage();
        Loop.StepFor(0.1f);
        // Taken once the page has settled, so that the rebuilds of building it don't count against
        // the limit of 0.
        var rebuilds = page.Rebuilds;
        var still = Measure.Of(() =>
        {
            SetSame();
            Loop.Step(1f / 60f);
        });
        report.AtMost("rebuilds while nothing changes", page.Rebuilds - rebuilds, "", 0);
        report.AtMost("frame of 400 texts and 400 images", still.Microseconds / 1000, "ms", 0.2);
        report.AtMost("allocated a frame", still.Bytes, "bytes", 0);

        var frame = 0;
        var busy = Measure.Of(() =>
        {
            frame++;
            // Odd frames move the first row left by 1, even ones move it back, so nothing drifts
            // however many frames are measured.
            for (var i = 0; i < 20; i++) _images[i].Rect.Position += new Vector2(frame % 2 == 0 ? 1f : -1f, 0f);
            _texts[0].Text = Numbers[frame % Numbers.Length];
            Loop.Step(1f / 60f);
        });
        report.AtMost("frame with 20 moving images and a counter", busy.Microseconds / 1000, "ms", 0.5);
        report.AtMost("allocated then", busy.Bytes, "bytes", 0);
        _texts[1].Object.Add<UiOutline>();
        var news = 0;
        var fresh = Measure.Of(() =>
        {
            // Multiplication and remainder come before the sum, so this gives +$1000, +$1037,
            // +$1074: four digits each time, and no repeat within 9000 calls.
            _texts[1].Text = $"+${1000 + news++ * 37 % 9000}";
            Loop.Step(1f / 60f);
        });
        report.AtMost("allocated by a new text", fresh.Bytes, "bytes", 900);
        page.Object.DestroyNow();

        // In a match there is much else.
        for (var i = 0; i < 10_000; i++) new SceneObject("Thing").Add<Light>();
        var menu = Canvas.Create("Settings", 0);
        SceneObject? list = null;
        var build = Measure.Of(() =>
        {
            // Tearing down the former list is part of the time, and UpdateAll does the canvas work
            // without a whole step of the loop.
            list.Live()?.DestroyNow();
            list = BuildList(menu.Rect);
            Canvas.UpdateAll();
        }, 5);
        report.AtMost($"{Rows} settings rows of 15 objects built anew", build.Microseconds / 1000, "ms", 8);
        Loop.Begin();
    }

    /// <summary>
    /// Made beforehand, so that the counter's strings don't show up in the bytes allocated by a
    /// frame.
    /// </summary>
    private static readonly string[] Numbers = [.. Enumerable.Range(0, 100).Select(number => $"{number} / 180")];

    /// <summary>
    /// Each setter gets the value it already has; one that marked its element as changed regardless
    /// would show up as rebuilds.
    /// </summary>
    private void SetSame()
    {
        foreach (var image in _images) image.Color = image.Color;
        foreach (var text in _texts)
        {
            text.Text = text.Text;
            text.Rect.Position = text.Rect.Position;
        }
    }

    private Canvas BuildPage()
    {
        var canvas = Canvas.Create("Page", 0);
        var plate = Sprite.Paint(32, 32, (x, y) => Color.White.WithAlpha(Math.Min(x, y)), new Vector4(8f));
        for (var i = 0; i < 400; i++)
        {
            // Twenty columns and, by integer division, twenty rows: 45 lies in column 5 of row 2,
            // at (480, 108).
            var place = new Vector2(i % 20 * 96f, i / 20 * 54f);
            var image = canvas.Rect.AddChild<UiImage>("Image");
            image.Rect.Place(Vector2.Zero, Vector2.Zero, place, new Vector2(90f, 48f));
            (image.Sprite, image.Mode) = (plate, UiImageMode.Sliced);
            var text = canvas.Rect.AddChild<UiText>("Text");
            text.Rect.Place(Vector2.Zero, Vector2.Zero, place, new Vector2(90f, 48f));
            (text.Text, text.Align) = ($"Row {i}", TextAlign.Center);
            _images.Add(image);
            _texts.Add(text);
        }

        return canvas;
    }

    /// <summary>A scrolling list as the settings have it: plate, frame, label, explanation, a track with handle, a value.</summary>
    private static SceneObject BuildList(UiRect parent)
    {
        var view = parent.AddChild("List").Stretch(100f, 100f, 100f, 100f);
        view.Object.Add<UiMask>();
        var content = view.AddChild("Content");
        // 55 rows of 94 make 5170; a row is 88 high, which leaves 6 between them.
        content.Place(new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(1200f, Rows * 94f));
        for (var i = 0; i < Rows; i++)
        {
            var row = content.AddChild<UiImage>("Row");
            row.Rect.Place(new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(0f, -94f * i), new Vector2(1200f, 88f));
            row.Color = Color.Black.WithAlpha(0.5f);
            row.Object.Add<UiButton>();
            for (var part = 0; part < 10; part++)
            {
                var image = row.Rect.AddChild<UiImage>("Part");
                image.Rect.Place(new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-40f * part, 0f), new Vector2(36f, 12f));
                image.IsTarget = false;
            }

            // With the row itself and its ten parts these four texts make the 15 objects that the
            // report names. Only sizes above 25 are bold.
            foreach (var (words, size, y) in (ReadOnlySpan<(string, float, float)>)[($"SETTING NUMBER {i}", 30f, 15f), ($"WHAT THE PLAYER NOTICES WHEN NUMBER {i} CHANGES", 20f, -18f), ("ON", 30f, 0f), ($"{i} %", 30f, 0f)])
            {
                var text = row.Rect.AddChild<UiText>("Text");
                text.Rect.Place(new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(28f, y), new Vector2(700f, 40f));
                text.Object.Add<UiShadow>();
                (text.Text, text.FontSize, text.Bold, text.Align) = (words, size, size > 25f, TextAlign.Left);
            }
        }

        return view.Object;
    }
}
