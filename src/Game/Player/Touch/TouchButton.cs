namespace Quellor;

/// <summary>A round button on the glass. One finger holds it; others pass it by.</summary>
public sealed class TouchButton
{
    private const float PressedScale = 1.08f, ScaleRate = 14f;

    private const int Nobody = -1;

    private int _finger = Nobody;

    /// <summary>Since the last frame, perhaps right after another finger.</summary>
    private bool _hasLanded;

    /// <param name="place">The middle, from the lower left of the parent.</param>
    /// <param name="turns">A finger that drags it turns the view as well.</param>
    public TouchButton(UiRect parent, string name, Vector2 place, float diameter, float alpha, bool primary = false, bool turns = false)
    {
        Rect = UiKit.Rect(name, parent, Vector2.Zero, new Vector2(0.5f), place, new Vector2(diameter));
        Skin = new TouchSkin(Rect, diameter, alpha, primary);
        DragRotatesView = turns;
    }

    public UiRect Rect { get; }

    public TouchSkin Skin { get; }

    public bool DragRotatesView { get; }

    public bool IsDown { get; private set; }

    public bool PressedThisFrame { get; private set; }

    /// <summary>Pixels that its finger has moved in this frame.</summary>
    public Vector2 Drag { get; set; }

    public bool Visible => Rect.Object.ActiveSelf;

    public bool Owns(int finger) => finger == _finger;

    public bool TryClaim(int finger, Vector2 at)
    {
        if (_finger != Nobody || !Visible || !Rect.Contains(at)) return false;
        (_finger, _hasLanded) = (finger, true);
        return true;
    }

    public void Release() => _finger = Nobody;

    public void SetVisible(bool visible)
    {
        if (Visible == visible) return;
        Rect.Object.SetActive(visible);
        if (visible) return;
        Release();
        (IsDown, PressedThisFrame, Drag, Rect.Scale) = (false, false, Vector2.Zero, Vector2.One);
        Skin.SetPressed(false);
    }

    /// <summary>After all fingers have been followed.</summary>
    public void Tick()
    {
        var down = _finger != Nobody;
        (IsDown, PressedThisFrame, _hasLanded) = (down, down && _hasLanded, false);
        Skin.SetPressed(down);
        var (scale, wanted) = (Rect.Scale.X, down ? PressedScale : 1f);
        if (scale == wanted) return;
        scale += (wanted - scale) * Maths.Approach(ScaleRate, Clock.UnscaledDelta);
        Rect.Scale = new Vector2(Math.Abs(scale - wanted) < 0.002f ? wanted : scale);
    }
}
