/*
 * Turns a world point into a place on the overlay, measured from the middle of the root. Show
 * projects the target, then either hangs the arrow above it or pushes it out to a rim inside the
 * edges, and Shift moves arrow and label together out of the way of other marks. Nothing moves
 * between calls, so Show has to be repeated for the arrow to follow and pulse.
 */
namespace Quellor;

/// <summary>Points at whoever has just come, also when he is out of the picture, with the metres to him.</summary>
internal sealed class ArrivalArrow
{
    private const float Size = 46f, SideRoom = 90f, EndRoom = 110f, Above = 60f, Pulse = 9f;

    private static readonly Vector2 Middle = new(0.5f);

    private readonly UiRect _root;
    private readonly UiImage _glyph;
    private readonly UiText _metres;

    public ArrivalArrow(UiRect root)
    {
        _root = root;
        _glyph = UiKit.Image("BossArrow", root, Middle, Middle, Vector2.Zero, new(Size), UiKit.Danger, RadarBaker.Arrow);
        _metres = UiKit.Text("Dist", root, Middle, Middle, Vector2.Zero, new(200f, 26f), 20, TextAlign.Center, UiKit.Danger, bold: true);
        _glyph.Enabled = _metres.Enabled = false;
    }

    public void Hide() => _glyph.Enabled = _metres.Enabled = false;

    public void Show(Camera view, Vector3 target, float alpha, float metres)
    {
        _glyph.Enabled = _metres.Enabled = alpha > 0.01f;
        if (!_glyph.Enabled) return;
        var seen = view.WorldToViewport(target);
        var half = _root.Size * 0.5f;
        // Viewport 0.5 becomes 0, the middle. What lies behind the camera is projected mirrored,
        // so its sign is turned back.
        var at = (new Vector2(seen.X, seen.Y) * 2f - Vector2.One) * half * (seen.Z < 0f ? -1f : 1f);
        var room = half - new Vector2(SideRoom, EndRoom);
        float turn;
        Vector2 label;
        var atRim = seen.Z <= 0f || Math.Abs(at.X) >= room.X || Math.Abs(at.Y) >= room.Y;
        if (!atRim)
        {
            at.Y += Above;
            (turn, label) = (180f, at + new Vector2(0f, 42f));
        }
        else
        {
            // Almost in the middle there is no direction to push along, and normalizing zero would
            // spoil the label's place; up stands in.
            if (at.LengthSquared() < 1f) at = Vector2.UnitY;
            // Only what hangs overhead is found by looking up.
            if (Vector3.Transform(target, view.View) is { Z: < 0f } behind && behind.Y < -behind.Z) at = StationMarkers.WayBehind(behind);
            // The smaller ratio brings the place onto the rim without changing its direction: with
            // room 870 by 430, (1740, 430) is halved to (870, 215). The floor of 0.001 keeps a
            // zero axis from dividing.
            at *= Math.Min(room.X / Math.Max(Math.Abs(at.X), 0.001f), room.Y / Math.Max(Math.Abs(at.Y), 0.001f));
            (turn, label) = (MathF.Atan2(at.Y, at.X) * Maths.RadiansToDegrees - 90f, at - Vector2.Normalize(at) * 52f);
        }

        var shift = Shift(at, label, atRim);
        (at, label) = (at + shift, label + shift);
        (_glyph.Rect.Position, _glyph.Rect.Rotation, _glyph.Rect.Scale) = (at, turn, new Vector2(1f + 0.12f * MathF.Sin(Pulse * Clock.UnscaledTime)));
        _metres.Rect.Position = label;
        _glyph.Color = _metres.Color = GameSettings.EnemySign(UiKit.Danger).WithAlpha(alpha);
        _metres.Text = Numbers.Metres(metres);
    }

    /// <summary>It comes last, so it makes room for marks over comrades and for what is told, and at the rim for buttons on the glass.</summary>
    private Vector2 Shift(Vector2 at, Vector2 label, bool atRim)
    {
        if (PlayerHud.Local.Live()?.Root.Live() is not { } hud) return Vector2.Zero;
        MarkRoom.Open(hud);
        var (one, other, middle) = (OnDisplay(at), OnDisplay(label), 0.5f * hud.Size);
        var box = new HudBox(Math.Min(one.X - 24f, other.X - 36f), Math.Min(one.Y - 24f, other.Y - 13f), Math.Max(one.X + 24f, other.X + 36f), Math.Max(one.Y + 24f, other.Y + 13f));
        // The box is measured from the middle of the display, the buttons from its corner, hence
        // half the size added and taken off again.
        var free = atRim ? HudPlacement.BesideButtons(box.Moved(middle.X, middle.Y)).Moved(-middle.X, -middle.Y) : box;
        // Measured in units of the player's display, so the ratio of heights converts it to those
        // of the root.
        return new Vector2(free.x0 - box.x0, free.y0 - box.y0 + MarkRoom.Shift(free, atRim)) * (_root.Size.Y / hud.Size.Y);

        Vector2 OnDisplay(Vector2 place) => hud.FromScreen(_root.ToScreen(place + 0.5f * _root.Size)) - 0.5f * hud.Size;
    }
}
