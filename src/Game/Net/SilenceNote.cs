using System.Globalization;

namespace Quellor;

/// <summary>A line at the foot of the screen, over all menus and films: for how long the host has been silent, and when his match is given up.</summary>
public sealed class SilenceNote : Component
{
    private const int CanvasOrder = 9_000;

    private LocText _text = null!;
    private UiImage _plate = null!;
    private int _shown = -1;

    public string Text => Object.ActiveSelf ? _text.Text : "";

    public static SilenceNote Create(Transform parent)
    {
        var canvas = MenuKit.Canvas("SilenceNote", CanvasOrder, parent);
        var note = canvas.Object.Add<SilenceNote>();
        var foot = new Vector2(0.5f, 0f);
        note._plate = UiKit.Image("Plate", MenuKit.Safe(canvas.Rect), foot, foot, new Vector2(0f, 8f), new Vector2(0f, 40f), Color.Black.WithAlpha(0.82f), UiKit.White);
        note._text = UiKit.Text("Words", note._plate.Rect, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(1400f, 40f), 22, TextAlign.Center, PlayerHud.WarnInk, bold: true);
        canvas.Object.SetActive(false);
        return note;
    }

    /// <param name="silence">Seconds.</param>
    /// <param name="patience">Seconds of silence after which one is led back to the menu.</param>
    public void Show(double silence, double patience)
    {
        Object.SetActive(true);
        if ((int)silence == _shown) return;
        _shown = (int)silence;
        _text.Text = string.Create(CultureInfo.InvariantCulture, $"HOST NOT RESPONDING: {_shown} S  ·  BACK TO THE MENU IN {Math.Max(0, (int)patience - _shown)} S");
        _plate.Rect.SizeDelta = new Vector2(_text.PreferredWidth + 48f, 40f);
    }

    public void Hide() => Object.SetActive(false);
}
