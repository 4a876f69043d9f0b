namespace Quellor;

/// <summary>Says that something new waits: a dot, or a number on one.</summary>
public sealed class NewsMark : Component
{
    private const float Dot = 14f, Disc = 30f;

    private UiImage _disc = null!;
    private UiText _count = null!;

    /// <param name="anchor">Of its middle.</param>
    public static NewsMark Create(UiRect parent, Vector2 anchor, Vector2 at)
    {
        var middle = new Vector2(0.5f);
        var disc = UiKit.Image("New", parent, anchor, middle, at, new Vector2(Dot), UiTheme.Accent, SettingsSkin.Knob);
        disc.Rect.Floats = true;
        var count = UiKit.Text("Count", disc.Rect, middle, middle, Vector2.Zero, new Vector2(2f * Disc, Disc), 19, TextAlign.Center, ButtonSkin.DarkInk, bold: true);
        (count.Raw, count.Object.Get<UiShadow>()!.Enabled) = (true, false);
        return disc.Object.Add<NewsMark>(mark => (mark._disc, mark._count) = (disc, count));
    }

    /// <param name="mark">Null hides it; without a number it is a dot.</param>
    public void Show(string? mark, float? x = null)
    {
        _disc.Enabled = _count.Enabled = mark is not null;
        if (mark is null) return;
        _count.Text = mark;
        var size = mark.Length == 0 ? Dot : Disc;
        _disc.Rect.SizeDelta = new Vector2(Math.Max(size, _count.PreferredWidth + 14f), size);
        if (x is { } left) _disc.Rect.Position = new Vector2(left + _disc.Rect.SizeDelta.X * 0.5f, 0f);
    }
}
