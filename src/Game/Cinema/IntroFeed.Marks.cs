/*
 * Puts corner brackets and names over the squad while the opening film looks down on them.
 * PaintMarks projects each person into the picture, takes the next box from a pool that only
 * grows, and hides the boxes left over, so no box belongs to a certain person. The names placed so
 * far in this frame are kept in order of height, and each new one is lifted clear of them; whoever
 * comes first in the list keeps his place.
 */
namespace Quellor;

/// <summary>Somebody of the squad, as the picture from above marks him.</summary>
internal readonly record struct IntroMark(Vector3 World, string Label, bool Self);

// A frame hunts for the player and locks on him; later his squad has frames too.
internal sealed partial class IntroFeed
{
    private const float LabelLift = 6f, LabelHeight = 26f;
    private const float MatesFrom = 0.95f, BlinksUntil = 1.2f, SaysLockedUntil = 1.65f;

    private static readonly Color Lock = new(1f, 0.72f, 0.25f), Mate = new(0.45f, 0.85f, 1f);

    private readonly UiRect _marks;
    private readonly LocText _lock;
    private readonly List<Box> _boxes = [];

    /// <summary>The lowest first: whoever is lifted over one may meet the next.</summary>
    private readonly List<(Vector2 At, float Width)> _labels = [];

    private void PaintMarks(float time, Camera view, List<IntroMark> people)
    {
        _lock.Enabled = false;
        var used = 0;
        _labels.Clear();
        foreach (var mark in people)
        {
            var seen = view.WorldToViewport(mark.World + Vector3.UnitY * 0.9f);
            if (seen.Z < 0.5f || (!mark.Self && time < MatesFrom)) continue;
            if (used == _boxes.Count) _boxes.Add(new Box(_marks));
            var locked = mark.Self && time >= MatchIntro.LockAt;
            var hunt = mark.Self ? 1f - Maths.Clamp01(time / MatchIntro.LockAt) : 0f;
            // The viewport runs from 0 to 1, so 0.75 on a width of 1920 lies 480 right of the
            // middle. The sway shrinks with hunt and is zero at LockAt, so the box comes to rest
            // on the player just as it locks.
            var at = (new Vector2(seen.X, seen.Y) - new Vector2(0.5f)) * _marks.Size + new Vector2(90f * MathF.Sin(7.3f * time), 60f * MathF.Cos(5.1f * time)) * hunt;
            // The height of 1.8 m at this depth, times 1.6 for room around it: at depth 100 and 60
            // degrees of view, 3110 / 115.5 gives 27. The next line raises that to at least 58 for
            // the player and 40 for a mate, so that far-off people can still be made out.
            var size = Math.Min(220f, 1.8f * 1.6f * 1080f / (seen.Z * 2f * MathF.Tan(view.FieldOfView * 0.5f * Maths.DegreesToRadians)));
            size = Maths.Lerp(Math.Max(size, mark.Self ? 58f : 40f), 260f, hunt) * (1f + 0.18f * MathF.Sin(MathF.PI * MatchIntro.Stage(time).Part));
            var blinks = locked && time < BlinksUntil && time % 0.12f < 0.06f;
            var color = mark.Self ? locked ? Lock.WithAlpha(blinks ? 0.25f : 1f) : Feed : Mate;
            var box = _boxes[used++];
            box.Show(at, size, color, mark.Self && !locked ? "ACQUIRING" : mark.Label, isName: !mark.Self);
            // The name's width is known only after Show. Stacked returns a height in the picture,
            // but Lift wants one above the box's top edge, so a name that meets no other ends up
            // at 6.
            box.Lift(Stacked(at + new Vector2(0f, size * 0.5f + LabelLift), box.LabelWidth) - at.Y - size * 0.5f);
            if (!locked || time >= SaysLockedUntil) continue;
            (_lock.Enabled, _lock.Rect.Position) = (true, at - new Vector2(0f, 22f + size * 0.5f));
        }

        for (var i = used; i < _boxes.Count; i++) _boxes[i].Hide();
    }

    /// <summary>High enough that no name covers another.</summary>
    private float Stacked(Vector2 at, float width)
    {
        // With names at 100 and 126 in the same column, a new one at 90 moves to 126 and then to
        // 152. One pass is enough because the heights in the list rise.
        foreach (var (other, otherWidth) in _labels)
            if (Math.Abs(other.X - at.X) < 0.5f * (width + otherWidth) && Math.Abs(other.Y - at.Y) < LabelHeight) at.Y = other.Y + LabelHeight;
        var place = _labels.Count;
        while (place > 0 && _labels[place - 1].At.Y > at.Y) place--;
        _labels.Insert(place, (at, width));
        return at.Y;
    }

    /// <summary>A corner at each corner.</summary>
    private static UiImage[] Brackets(UiRect frame, float length, Color color)
    {
        var lines = new UiImage[8];
        for (var i = 0; i < 4; i++)
        {
            // Integer division gives (0,0), (0,1), (1,0) and (1,1). The corner is anchor and pivot
            // at once, so both lines grow inwards.
            var corner = new Vector2(i / 2, i % 2);
            lines[2 * i] = UiKit.Image("BH", frame, corner, corner, Vector2.Zero, new(length, 3f), color, UiKit.White);
            lines[2 * i + 1] = UiKit.Image("BV", frame, corner, corner, Vector2.Zero, new(3f, length), color, UiKit.White);
        }

        return lines;
    }

    private sealed class Box
    {
        private readonly UiRect _frame;
        private readonly UiImage[] _lines;
        private readonly LocText _label;

        public Box(UiRect marks)
        {
            var middle = new Vector2(0.5f);
            _frame = UiKit.Rect("Mark", marks, middle, middle, Vector2.Zero, new(60f));
            _lines = Brackets(_frame, 16f, Lock);
            _label = UiKit.Text("Label", _frame, new(0.5f, 1f), new(0.5f, 0f), new(0f, LabelLift), new(240f, 24f), 20, TextAlign.Bottom, Lock, bold: true);
        }

        public void Show(Vector2 at, float size, Color color, string label, bool isName)
        {
            if (!_frame.Object.ActiveSelf) _frame.Object.SetActive(true);
            (_frame.Position, _frame.SizeDelta, _label.Color, _label.Raw, _label.Text) = (at, new Vector2(size), color, isName, label);
            foreach (var line in _lines) line.Color = color;
        }

        public float LabelWidth => _label.PreferredWidth;

        /// <summary>How far above the box its name stands.</summary>
        public void Lift(float height) => _label.Rect.Position = new Vector2(0f, height);

        public void Hide()
        {
            if (_frame.Object.ActiveSelf) _frame.Object.SetActive(false);
        }
    }
}
