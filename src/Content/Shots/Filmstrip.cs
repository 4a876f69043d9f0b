namespace Quellor.Content;

/// <summary>Pictures of one sequence, side by side, with the second in which each was taken.</summary>
internal sealed class Filmstrip
{
    private const int Columns = 3;

    private readonly int _width = Screen.Width, _height = Screen.Height;

    private readonly List<(RenderTarget Picture, string Caption)> _pictures = [];

    /// <summary>Takes a picture of this moment, as the player sees it.</summary>
    public void Take(string caption)
    {
        // Half the size is drawn four times as fast, and still larger than what shows.
        Screen.Resize(_width / 2, _height / 2);
        var picture = new RenderTarget(_width / Columns, _height / Columns, caption);
        _pictures.Add((picture, caption));
        Screen.Capture(picture);
        GlRenderer.Current?.DrawFrame();
    }

    /// <summary>Puts them all on the screen, until the object "Filmstrip" is destroyed.</summary>
    public void Show()
    {
        Screen.Resize(_width, _height);
        var canvas = Canvas.Create("Filmstrip", 30_000);
        var size = canvas.Size / Columns;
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
