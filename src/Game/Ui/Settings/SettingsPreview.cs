namespace Quellor;

/// <summary>The scene behind the menu in a small frame, drawn with the options as they are now.</summary>
public sealed class SettingsPreview : Component
{
    /// <summary>Often enough to follow a slider, seldom enough to cost nothing.</summary>
    private const float Seconds = 0.25f;

    private UiRawImage _picture = null!;
    private Camera _eye = null!;
    private float _wait;

    /// <summary>There is something to look at.</summary>
    public static bool Possible => Camera.Main is not null;

    public static SettingsPreview Create(UiRect parent, Vector2 corner, Vector2 at, Vector2 size)
    {
        var frame = UiKit.Rect("Preview", parent, corner, corner, at, size);
        var picture = UiKit.Stretch("Picture", frame).Object.Add<UiRawImage>();
        (picture.IsTarget, picture.Enabled) = (false, false);
        var preview = frame.Object.Add<SettingsPreview>(made => made._picture = picture);
        UiTheme.FramePanel(frame);
        var top = new Vector2(0f, 1f);
        var tag = UiKit.Image("Tag", frame, top, top, Vector2.Zero, new Vector2(150f, 32f), UiTheme.Accent, SettingsSkin.Tag);
        tag.Mode = UiImageMode.Sliced;
        var text = UiKit.Text("Text", tag.Rect, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(14f, 0f), new Vector2(112f, 30f), 18, TextAlign.Left, ButtonSkin.DarkInk, bold: true);
        text.Object.Get<UiShadow>()!.Enabled = false;
        MenuSkin.OneLine(text);
        text.Text = "PREVIEW";
        return preview;
    }

    protected override void OnCreated()
    {
        _eye = new SceneObject("PreviewEye", Transform).Add<Camera>();
        _eye.Enabled = false;
    }

    protected override void OnEnabled() => _wait = 0f;

    protected override void OnLateUpdate()
    {
        _wait -= Clock.UnscaledDelta;
        if (_wait > 0f || Camera.Main is not { } main) return;
        _wait = Seconds;
        Fit();
        var target = _eye.Target;
        _eye.CopyFrom(main);
        // The menu's stage is framed by its own lens.
        var lens = PlayerCombat.Local.Exists() ? GameSettings.Fov : main.FieldOfView * GameSettings.Fov / GameSettings.FovDefault;
        (_eye.Target, _eye.FieldOfView, _eye.FixedAspect) = (target, lens, 0f);
        // The menu's own eye stands where words have room; this one where there is most to see.
        var from = MenuStage.I.Live()?.Find("Picture") is { } spot ? spot.pose : main.Transform;
        _eye.Transform.SetPose(from.Position, from.Rotation);
        _eye.RenderOnce();
        _picture.Enabled = true;
    }

    protected override void OnDestroyed() => _eye.Target.Live()?.Destroy();

    /// <summary>As coarse as the world itself is drawn.</summary>
    private void Fit()
    {
        var size = _picture.Rect.Size * (_picture.Rect.Canvas?.ScaleFactor ?? 1f) * RenderQuality.Scale;
        var (width, height) = ((int)size.X, (int)size.Y);
        if (_eye.Target.Live() is { } now)
        {
            if (now.Width == width && now.Height == height) return;
            now.Destroy();
        }

        _picture.Texture = _eye.Target = new RenderTarget(Math.Max(16, width), Math.Max(9, height), "SettingsPreview") { Wrap = TextureWrap.Clamp, Mipmaps = false };
    }
}
