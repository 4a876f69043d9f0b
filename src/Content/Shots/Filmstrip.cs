namespace Quellor.Content;

/// <summary>Pictures of one sequence, side by side, with the second in which each was taken.</summary>
internal sealed class Filmstrip
{
    /// <summary>Of the screen that the player is supposed to have.</summary>
    private const int Width = 1920, Height = 1080;

    private const int Columns = 3;

    private readonly List<(RenderTarget Picture, string Caption)> _pictures = [];

    /// <summary>Half the size is drawn four times as fast, and still larger than what shows.</summary>
    public Filmstrip() => Screen.Resize(Width / 2, Height / 2);

    /// <summary>Takes a picture of this moment, as the player sees it.</summary>
    public void Take(string caption)
    {
        var picture = new RenderTarget(Width / Columns, Height / Columns, caption);
        _pictures.Add((picture, caption));
        Screen.Capture(picture);
        GlRenderer.Current?.DrawFrame();
    }

    /// <summary>Puts them all on the screen, until the object "Filmstrip" is destroyed.</summary>
    public void Show()
    {
        var size = new Vector2(Width / Columns, Height / Columns);
        Screen.Resize(Width, (int)size.Y * ((_pictures.Count + Columns - 1) / Columns));
        var canvas = Canvas.Create("Filmstrip", 30_000, referenceHeight: 0f);
        MenuKit.FillImage("Black", canvas.Rect, Color.Black);
        for (var i = 0; i < _pictures.Count; i++)
        {
            var corner = new Vector2(0f, 1f);
            var frame = UiKit.Rect("Frame", canvas.Rect, corner, corner, new Vector2(i % Columns, -i / Columns) * size, size - new Vector2(4f));
            frame.Object.Add<UiRawImage>().Texture = _pictures[i].Picture;
            UiKit.Text("Caption", frame, Vector2.Zero, Vector2.Zero, new(8f, 4f), new(400f, 30f), 24, TextAlign.BottomLeft, Color.White, bold: true).Text = _pictures[i].Caption;
        }
    }
}
