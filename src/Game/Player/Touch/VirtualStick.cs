/*
 * Turns the travel of one finger into a walking vector and a wish to sprint. TryClaim takes a
 * finger and makes its landing point the centre, Move follows it, and Release gives it up and
 * hides the stick. Move also counts the time for sprinting, so it has to run once per frame while
 * the finger is down, even if the finger rests.
 */
namespace Quellor;

/// <summary>The stick under the thumb that walks. It appears where the thumb lands; pushed all the way up for a moment, one runs.</summary>
public sealed class VirtualStick
{
    private readonly UiRect _root, _knob;
    private readonly UiImage _outline;
    /// <summary>
    /// -1 while no finger is claimed, which is what Active tests.
    /// </summary>
    private int _finger = -1;
    private Vector2 _origin;
    private float _pushedFor;

    public VirtualStick(UiRect parent)
    {
        const float size = 2f * TouchLayout.StickBaseRadius;
        _root = UiKit.Rect("VirtualStick", parent, Vector2.Zero, new Vector2(0.5f), Vector2.Zero, new Vector2(size));
        UiKit.Image("Base", _root, new(0.5f), new(0.5f), Vector2.Zero, new(size), new Color(0.08f, 0.09f, 0.1f, 0.22f), TouchSprites.SoftCircle);
        _outline = UiKit.Image("Outline", _root, new(0.5f), new(0.5f), Vector2.Zero, new(size), Color.White.WithAlpha(0.32f), TouchSprites.Ring);
        _knob = UiKit.Image("Knob", _root, new(0.5f), new(0.5f), Vector2.Zero, new(2f * TouchLayout.StickKnobRadius), UiKit.Ink.WithAlpha(0.55f), TouchSprites.SoftCircle).Rect;
        _root.Object.SetActive(false);
    }

    /// <summary>Right and forward; length at most 1.</summary>
    public Vector2 Value { get; private set; }

    public bool Active => _finger >= 0;

    public bool SprintHeld => _pushedFor >= TouchLayout.StickSprintHoldTime;

    public bool Owns(int finger) => finger == _finger;

    /// <param name="at">Pixels.</param>
    public bool TryClaim(int finger, Vector2 at)
    {
        var fromSide = at.X / Screen.Width;
        // Left-handed players have the zone on the right: a touch at 0.9 of the width counts as
        // 0.1.
        if (TouchLayout.LeftHanded) fromSide = 1f - fromSide;
        if (Active || at.Y > TouchLayout.StickZoneMaxYFraction * Screen.Height || fromSide >= TouchLayout.StickZoneFraction) return false;
        (_finger, _origin, Value, _pushedFor) = (finger, at, Vector2.Zero, 0f);
        _root.Position = _root.Parent!.FromScreen(at);
        _knob.Position = Vector2.Zero;
        _root.Object.SetActive(true);
        return true;
    }

    public void Move(Vector2 at)
    {
        // The finger moves in pixels but the radius is in canvas units, hence the scale factor; 1
        // is the rim.
        var way = (at - _origin) / (_root.Canvas!.ScaleFactor * TouchLayout.StickBaseRadius);
        if (way.Length() is var far and > 1f) way /= far;
        _knob.Position = way * TouchLayout.StickBaseRadius;
        // Scaling by the share beyond the dead zone starts from zero without a jump and still
        // reaches 1 at the rim. With a dead zone of 0.2, a push of 0.6 gives 0.6 * 0.5 = 0.3.
        Value = way * Math.Max(0f, (way.Length() - TouchLayout.StickDeadZone) / (1f - TouchLayout.StickDeadZone));
        // One frame at or below the threshold starts the count again from zero.
        _pushedFor = Value.Y > TouchLayout.StickSprintThreshold ? _pushedFor + Clock.UnscaledDelta : 0f;
        _outline.Color = SprintHeld ? UiKit.Accent.WithAlpha(0.9f) : Color.White.WithAlpha(0.32f);
    }

    public void Release()
    {
        if (!Active) return;
        (_finger, Value, _pushedFor) = (-1, Vector2.Zero, 0f);
        _root.Object.SetActive(false);
    }
}
