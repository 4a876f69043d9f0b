/*
 * Draws a named value on a track, in one of two ways. As a change, the fill covers what the old
 * and new values share and a coloured step covers the difference; otherwise the fill shows the new
 * value and a tick marks the other one. Create builds the line and leaves it empty, and the owner
 * then calls Grow with the running time to open it. Values are fractions of the track's width.
 */
namespace Quellor;

/// <summary>A number as a bar that grows. A change shows what was gained or lost; beside another thing, a stroke shows how far that one gets.</summary>
public sealed class BriefingBar : Component
{
    public const float Height = 36f;

    private const float NameWidth = 210f, ValueWidth = 150f, NarrowName = 150f, NarrowValue = 84f, Thick = 10f, Grows = 0.55f;

    private static readonly Color Good = new(0.45f, 0.9f, 0.55f), Bad = new(0.95f, 0.36f, 0.3f);

    private BriefStat _stat;
    private bool _isChange;
    private UiRect _fill = null!, _step = null!;
    private UiImage _tick = null!;

    /// <param name="narrow">Beside other things, where there is less room for words.</param>
    public static BriefingBar Create(UiRect parent, BriefStat stat, bool isChange, bool narrow = false)
    {
        var line = parent.Line(Height, 18f);
        var name = line.AddChild("Name");
        name.SizeDelta = new Vector2(narrow ? NarrowName : NameWidth, 0f);
        Word(name, stat.Name, TextAlign.Left, UiKit.Ink.WithAlpha(0.9f));
        var room = line.AddChild("Room");
        room.Grow = 1f;
        var left = new Vector2(0f, 0.5f);
        var track = UiKit.Image("Track", room, left, left, Vector2.Zero, new Vector2(0f, Thick), Color.White.WithAlpha(0.14f)).Rect;
        (track.AnchorMax, track.SizeDelta) = (new Vector2(1f, 0.5f), new Vector2(0f, Thick));
        var value = line.AddChild("Value");
        value.SizeDelta = new Vector2(narrow ? NarrowValue : ValueWidth, 0f);
        // The colour follows the sign of Change and not whether Now is longer than Before, so a
        // shorter bar can still be shown as a gain.
        var ink = stat.Change switch { > 0 => Good, < 0 => Bad, _ => UiKit.Ink };
        Word(value, $"{(stat.Change switch { > 0 => "▲ ", < 0 => "▼ ", _ => "" })}{stat.Text}", TextAlign.Right, ink);
        // A negative Before means that there is nothing to compare with: the bar is then neither a
        // change nor given a tick, and its anchor is held at 0.
        return line.Object.Add<BriefingBar>(bar =>
        {
            (bar._stat, bar._isChange) = (stat, isChange && stat.Before >= 0f);
            bar._fill = Part("Fill", UiTheme.Accent).Rect;
            bar._step = Part("Step", ink).Rect;
            bar._tick = Part("Tick", Color.White);
            (bar._tick.Rect.AnchorMin, bar._tick.Rect.AnchorMax) = (new Vector2(Math.Max(0f, stat.Before), 0.5f), new Vector2(Math.Max(0f, stat.Before), 0.5f));
            (bar._tick.Rect.SizeDelta, bar._tick.Enabled) = (new Vector2(4f, 2.2f * Thick), !isChange && stat.Before >= 0f);
            bar.Grow(0f);
        });

        UiImage Part(string part, Color color) => UiKit.Image(part, track, Vector2.Zero, new Vector2(0.5f), Vector2.Zero, Vector2.Zero, color);

        static void Word(UiRect place, string text, TextAlign align, Color ink)
        {
            var made = UiKit.Text("Text", place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, 22, align, ink, bold: true);
            made.Rect.Stretch();
            made.Text = text;
            MenuSkin.OneLine(made);
        }
    }

    /// <param name="time">Seconds since it has come.</param>
    public void Grow(float time)
    {
        // Waits 0.08 s, then grows until 0.63 s.
        var part = Maths.Rise(0.08f, 0.08f + Grows, time);
        // From 0.5 to 0.7 as a change, the fill ends at 0.5 and the step runs from 0.5 to 0.7.
        // From 0.6 down to 0.4, the fill ends at 0.4 and the step covers the lost part up to 0.6.
        // Without a change, the step has no width.
        var shared = _isChange ? Math.Min(_stat.Now, _stat.Before) : _stat.Now;
        Span(_fill, 0f, part * shared);
        Span(_step, part * shared, part * (_isChange ? Math.Max(_stat.Now, _stat.Before) : shared));
        _tick.Color = Color.White.WithAlpha(part);

        // Works by anchors alone, so the parts follow the track when its width changes.
        static void Span(UiRect rect, float from, float to) => (rect.AnchorMin, rect.AnchorMax) = (new Vector2(from, 0f), new Vector2(to, 1f));
    }
}
