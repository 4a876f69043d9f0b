namespace Quellor;

/// <summary>
/// Two quiet lines at the upper right for what needs no attention, such as a saved run. A newer one replaces an older one, and one that
/// comes while a cleared wave is announced joins that.
/// </summary>
[Order(late: PlayerHud.LateOrder + 21)]
public sealed class CornerNotice : Component
{
    private const float Hold = 2.4f, FadeIn = 0.2f, FadeOut = 0.45f, Life = FadeIn + Hold + FadeOut;
    private const float Width = 320f, Height = 58f, Inset = 28f, SlidesFrom = 24f;

    /// <summary>By how much the band is wider than its words: its soft end needs room to fade.</summary>
    private const float Fades = 150f;

    private static CornerNotice? _instance;
    private static string? _pendingTitle;
    private static string _pendingSub = "";
    private static Func<bool>? _outdated;

    private UiRect? _panel;
    private CanvasGroup _group = null!;
    private UiImage _band = null!;
    private UiText _title = null!, _sub = null!;
    private float _age = -1f;

    /// <summary>Below the news of the fight.</summary>
    private float _lower;

    private int _ticket;

    /// <param name="outdated">For what everybody has to know: it waits until it can be read, unless it has become untrue by then.</param>
    public static void Show(string title, string? sub = null, Func<bool>? outdated = null)
    {
        (_pendingTitle, _pendingSub, _outdated) = (title, sub ?? "", outdated);
        if (!_instance.Exists()) _instance = new SceneObject("[CornerNotice]").Add<CornerNotice>();
    }

    protected override void OnLateUpdate()
    {
        if (!_panel.Exists())
        {
            if (PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
            Build(root);
        }

        if (_pendingTitle is not null && _outdated?.Invoke() == true)
        {
            _pendingTitle = null;
            if (_age < 0f) End();
        }

        if (_pendingTitle is not null && (_outdated is null || !HudCentre.Covered)) Begin(_pendingTitle);
        if (_age < 0f) return;

        // It also goes while the match is paused.
        _age += Clock.UnscaledDelta;
        _lower = Maths.MoveTowards(_lower, Math.Max(_lower, KillFeed.Reach), 400f * Clock.UnscaledDelta);
        _group.Alpha = Math.Min(Maths.Clamp01(Math.Min(_age / FadeIn, (Life - _age) / FadeOut)), HudCentre.Alpha(_ticket));
        _panel!.Position = new Vector2(SlidesFrom * (1f - Maths.Clamp01(_age / FadeIn)) - Inset - HudEdges.Right - HudPlacement.Corner, -Inset - HudEdges.Top - _lower);
        if (_age >= Life || !HudCentre.Live(_ticket)) End();
    }

    protected override void OnDestroyed()
    {
        if (_panel.Exists()) _panel.Object.Destroy();
        if (_instance == this) _instance = null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_instance, _pendingTitle, _pendingSub, _outdated) = (null, null, "", null);

    private void Begin(string title)
    {
        if (_age >= 0f) End();
        if (_ticket == 0)
        {
            if (HudCentre.MergeIntoCleared(title))
            {
                _pendingTitle = null;
                return;
            }

            _ticket = HudCentre.Push(CentreChannel.Corner, CentrePrio.Hint, Life);
        }

        if (HudCentre.Showing(_ticket))
        {
            (_title.Text, _sub.Text, _pendingTitle, _age, _lower) = (title, _pendingSub, null, 0f, KillFeed.Reach);
            _panel!.SizeDelta = new Vector2(Math.Max(Width, Math.Max(_title.PreferredWidth, _sub.PreferredWidth) + Fades), Height);
            _band.Rect.SizeDelta = _panel.SizeDelta + new Vector2(0f, 4f);
        }
        else if (!HudCentre.Live(_ticket)) (_pendingTitle, _ticket) = (_outdated is null ? null : title, 0);
    }

    private void End()
    {
        HudCentre.Finish(_ticket);
        (_age, _ticket, _group.Alpha) = (-1f, 0, 0f);
    }

    private void Build(UiRect root)
    {
        _panel = UiKit.Rect("CornerNotice", root, Vector2.One, Vector2.One, new(-Inset), new(Width, Height));
        MarkRoom.KeepOff(_panel);
        _group = _panel.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        _band = UiKit.Image("Band", _panel, Vector2.One, Vector2.One, Vector2.Zero, new(Width, Height + 4f), new Color(0.05f, 0.06f, 0.06f, 0.7f), SideNotice.Band);
        _title = Line("Title", 22, -4f, UiKit.Ink);
        _sub = Line("Sub", 17, -36f, UiKit.Ink.WithAlpha(0.8f));
        UiTheme.Apply(_panel, hud: true);

        UiText Line(string name, int font, float y, Color ink)
        {
            var size = HudScale.Font(font);
            return UiKit.Text(name, _panel!, Vector2.One, Vector2.One, new(-14f, y), new(Width - 24f, size + 5f), size, TextAlign.TopRight, ink, bold: true);
        }
    }
}
