/*
 * Shows a second camera's picture in a panel of the display. Begin builds the panel if there is
 * none, fills in the words, finds a free place and gives the camera a new render target; Tick then
 * moves and fades it with the pose and alpha it is handed; End hides the panel and destroys the
 * target. Panel and camera are kept for the next time, the target is not, so every Begin needs its
 * End.
 */
namespace Quellor;

/// <summary>A small live picture in the display that shows who has come, while the fight goes on.</summary>
internal sealed class CutPip(Transform owner)
{
    private const int Width = 384, Height = 216;

    /// <summary>Dots of the picture on phones, which draw it anew in every other frame.</summary>
    private const int PhoneWidth = 256, PhoneHeight = 144;

    private const float SlidesFrom = 40f, Far = 140f;

    private UiRect? _panel;
    /// <summary>
    /// Resting place of the panel, from the middle of the display's right edge to the panel's upper
    /// right corner.
    /// </summary>
    private Vector2 _at;
    /// <summary>
    /// These are null until Build has run, so they may be used only while the panel exists.
    /// </summary>
    private CanvasGroup _group = null!;
    private UiRawImage _view = null!;
    private LocText _kicker = null!, _title = null!, _job = null!, _counter = null!;
    private Camera? _eye;

    /// <summary>
    /// Holds for phones as well: 256 by 144 has the same 16 to 9 shape.
    /// </summary>
    public float Aspect => (float)Width / Height;

    public void Begin(UiRect hud, Camera own, EnemyIntel card, string name, string counter)
    {
        if (!_panel.Exists()) Build(hud);
        (_kicker.Text, _title.Text, _job.Text, _counter.Text) = (card.kicker, name, card.job, counter);
        // A name 475 wide is scaled to 0.8; shorter ones than 380 keep their size.
        _title.Rect.Scale = new Vector2(Math.Min(1f, 380f / Math.Max(_title.PreferredWidth, 1f)));
        // The 16 are a margin of 8 on both sides of the picture. Without a counter the panel is 24
        // lower, as its last row is empty.
        _panel!.SizeDelta = new Vector2(Width + 16f, counter.Length > 0 ? 336f : 312f);
        // From the right edge and the middle, as far as buttons leave room there.
        var (corner, size) = (new Vector2(hud.Size.X - 24f - HudEdges.Right, 0.5f * hud.Size.Y + 60f), _panel.SizeDelta);
        // The box is measured from the lower left corner, the panel from the right edge's middle.
        // In a display of 1920 by 1080 with no extra edge, the corner is (1896, 600), and if that
        // is free, it turns back into (-24, 60).
        var free = HudPlacement.Free(new HudBox(corner.X - size.X, corner.Y - size.Y, corner.X, corner.Y));
        _at = new Vector2(free.x1 - hud.Size.X, free.y1 - 0.5f * hud.Size.Y);
        if (!_eye.Exists()) _eye = new SceneObject("CutPipCam", owner).Add<Camera>(static eye => eye.Enabled = false);
        // Copies first, since the lines below replace some of the copied values, and the mask is
        // cut down from the copied one.
        _eye.CopyFrom(own);
        (_eye.Target, _eye.Order, _eye.Near, _eye.Far, _eye.Enabled) = (Device.IsMobile ? new RenderTarget(PhoneWidth, PhoneHeight, "CutPip") : new RenderTarget(Width, Height, "CutPip"), own.Order - 1, 0.1f, Far, true);
        (_eye.Shadows, _eye.Post, _eye.SmoothEdges) = (false, false, false);
        _eye.Mask &= ~(1 << GameLayers.ViewModel | 1 << GameLayers.Glare);
        _view.Texture = _eye.Target;
    }

    /// <param name="live">Otherwise the last picture stays.</param>
    public void Tick(CinematicMoments.Pose pose, float alpha, bool live)
    {
        if (!_panel.Exists() || !_eye.Exists()) return;
        _group.Alpha = alpha;
        // Slides in from the right as it appears: at an alpha of 0.25 it is still 30 units away,
        // at 1 it has arrived.
        _panel.Position = _at + new Vector2(SlidesFrom * (1f - alpha), 0f);
        pose.Apply(_eye);
        _eye.Enabled = live && (!Device.IsMobile || Clock.Frame % 2 == 0);
    }

    /// <summary>
    /// May be called again, or without a Begin: it stops where there is no camera or target.
    /// </summary>
    public void End()
    {
        if (_panel.Exists()) _group.Alpha = 0f;
        if (!_eye.Exists() || !_eye.Target.Exists()) return;
        // The view lets go of the target before it is destroyed, so that it doesn't hold a dead
        // texture.
        _view.Texture = null;
        _eye.Target.Destroy();
        (_eye.Target, _eye.Enabled) = (null, false);
    }

    private void Build(UiRect hud)
    {
        // Anchored to the middle of the right edge and hung by its upper right corner, so a change
        // of height in Begin moves only the lower edge.
        var (right, top, left) = (new Vector2(1f, 0.5f), Vector2.One, Vector2.UnitY);
        _panel = UiKit.Rect("CutPip", hud, right, top, new(-24f, 60f), new(Width + 16f, 336f));
        // Warnings and what is said of a partner lie over it, however late it is made.
        _panel.Transform.SiblingIndex = hud.Transform.Find("Ammo")!.SiblingIndex + 1;
        MarkRoom.KeepOff(_panel, whole: true);
        _group = _panel.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        UiKit.Image("Fill", _panel, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.PanelFill, UiKit.White).Rect.Stretch();
        _view = UiKit.Rect("View", _panel, top, top, new(-8f, -8f), new(Width, Height)).Object.Add<UiRawImage>();
        _view.IsTarget = false;
        _kicker = Line("Kicker", -232f, 15, UiTheme.Accent, bold: true);
        _title = Line("Title", -248f, 30, UiKit.Ink, bold: true);
        _job = Line("Job", -284f, 19, UiKit.Ink, bold: false);
        _counter = Line("Counter", -308f, 19, UiTheme.Accent, bold: true);
        UiTheme.FramePanel(_panel, 14f, -4f);
        UiTheme.Apply(_panel, hud: true);

        LocText Line(string name, float y, int size, Color color, bool bold) =>
            UiKit.Text(name, _panel, left, left, new(10f, y), new(Width, size + 6f), size, TextAlign.TopLeft, color, bold);
    }
}
