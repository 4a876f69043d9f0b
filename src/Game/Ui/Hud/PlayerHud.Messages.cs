namespace Quellor;

// Toasts below the crosshair, banners near the top. Each raise is a message in the queue; what it puts on screen is drawn here.
public sealed partial class PlayerHud
{
    private const float OutlineAlpha = 0.7f, BannerTop = -150f, ToastY = -190f;

    /// <summary>Narrower, a banner can't be read.</summary>
    private const float LeastBanner = 640f;

    /// <summary>Red enough to alarm, and light enough to be read before anything.</summary>
    internal static readonly Color WarnInk = new(1f, 0.42f, 0.34f);

    private UiText _toastText = null!;
    private UiRect _banner = null!;
    private CanvasGroup _bannerGroup = null!;
    private UiText _bannerTitle = null!;
    private UiText _bannerSub = null!;
    private UiImage _bannerRule = null!;
    private UiImage _bannerBand = null!;
    private UiImage _bannerSign = null!;
    private int _toastShown;
    private (int ticket, int version) _bannerShown;
    private float _bannerAge, _bannerHalf;

    /// <param name="SeenFor">Seconds, when it is told again.</param>
    private sealed record ToastMsg(string Text, int Font, Sprite? Icon = null, bool Warns = false, Func<bool>? Outdated = null, float SeenFor = 0f);

    /// <param name="Tint">Of the title; clear for the usual one.</param>
    /// <param name="Sub">The line below, asked for when it can be read.</param>
    private sealed record BannerMsg(string Title, Func<string> Sub, Color Tint, bool Warns);

    private static float BannerHeight => IsFull ? 140f : 100f;

    /// <summary>It hangs lower than the rest, beside other things.</summary>
    private float BannerFree => RoomBeside(Math.Max(_topCorner, _bannerCorner));

    private float BannerRoom => Math.Max(BannerFree, LeastBanner);

    /// <summary>Nothing is said in the middle, so that something large may come.</summary>
    public bool BannerIdle => _bannerGroup.Alpha <= 0.02f && !HudCentre.AnyImportant && HudCentre.ActiveOf(CentreChannel.ChallengeBanner) == 0;

    /// <summary>How far the words of a banner reach from the middle of the screen, or 0.</summary>
    public float BannerReach => _bannerGroup.Alpha > 0f ? _bannerHalf : 0f;

    /// <summary>How far down it comes from the upper edge, or 0.</summary>
    public float BannerFoot => _bannerGroup.Alpha > 0.05f && _cover == Cover.None ? BannerHeight - _banner.Position.Y : 0f;

    /// <summary>There is something to read below the crosshair.</summary>
    public bool ShowsToast => _toastText.Text.Length > 0;

    public void ShowToast(string message) => Toast(message, 2.2f, HudRules.ToastPrio(message));

    /// <param name="outdated">Whether what it tells of is over. Then nobody reads it any more.</param>
    public void ShowToast(string message, Func<bool> outdated) => Toast(message, 2.2f, HudRules.ToastPrio(message), outdated: outdated);

    /// <summary>Comes before anything else that is said there.</summary>
    /// <param name="outdated">Whether it has become untrue while it waited. Then nobody reads it.</param>
    public void ShowAlarm(string message, Func<bool> outdated) => Toast(message, 3f, CentrePrio.Danger, outdated: outdated);

    /// <param name="outdated">Whether it has become untrue while it waited. Then nobody reads it.</param>
    public int ShowNotice(string message, Func<bool> outdated) => Toast(message, 3f, CentrePrio.Reward, outdated: outdated);

    public void ShowBanner(string title, string sub, float seconds) => ShowBanner(title, sub, seconds, Color.Clear);

    /// <param name="prio">As urgent as its words sound, unless whoever sends it knows better.</param>
    /// <param name="outdated">Whether it has become untrue while it waited for its turn. Then nobody reads it.</param>
    public int ShowBanner(string title, string sub, float seconds, Color tint, CentrePrio? prio = null, Func<bool>? outdated = null) =>
        ShowBanner(title, () => sub, seconds, tint, prio, outdated);

    /// <param name="sub">For a line that changes while the banner waits.</param>
    public int ShowBanner(string title, Func<string> sub, float seconds, Color tint, CentrePrio? prio = null, Func<bool>? outdated = null)
    {
        if (title.Length == 0) return 0;
        PromotionHud.YieldLockup();
        var urgency = prio ?? HudRules.ToastPrio(title);
        return HudCentre.Push(CentreChannel.Banner, urgency, seconds, CentreRules.BannerKey(title), new BannerMsg(title, sub, tint, Warns: urgency == CentrePrio.Danger), outdated);
    }

    /// <summary>Advice for new players; short where the player likes it quiet.</summary>
    /// <param name="outdated">Whether it is of no use any more.</param>
    public void ShowHint(HudHint hint, string full, Func<bool> outdated)
    {
        if (!HudHints.TryShow(hint)) return;
        if (IsFull) Toast(full, 2.2f, CentrePrio.Hint, outdated: outdated);
        else Toast(HudRules.HintText(hint), HudRules.HintSeconds, CentrePrio.Hint, HudRules.HintFont, outdated);
    }

    /// <summary>What the ammunition or the line below the crosshair already says isn't said twice.</summary>
    private int Toast(string message, float seconds, CentrePrio prio, int font = HudRules.ToastFont, Func<bool>? outdated = null) =>
        string.IsNullOrEmpty(message) || message == _prompt.line || (HudRules.CentreArbiter(HudPrefs.Mode) && message.Equals(_shownHint, StringComparison.OrdinalIgnoreCase))
            ? 0 : HudCentre.Push(CentreChannel.Toast, prio, seconds, message, prio == CentrePrio.Danger ? new ToastMsg(message, font, HudIcons.Get(HudIcons.Warning), Warns: true) : new ToastMsg(message, font), outdated);

    private void BuildMessages()
    {
        _toastText = UiKit.Text("Toast", Root, Middle, new(0.5f, 1f), new(0f, ToastY), new(800f, 30f), HudRules.ToastFont, TextAlign.Top, UiKit.Accent, bold: true);
        _toastText.Wrap = true;
        BuildToastIcon();
        var top = new Vector2(0.5f, 1f);
        _banner = UiKit.Rect("Banner", Root, top, top, new(0f, BannerTop), new(900f, BannerHeight));
        MarkRoom.KeepOff(_banner);
        MarkRoom.KeepOff(_toastText.Rect);
        _bannerGroup = _banner.Object.Add<CanvasGroup>();
        (_bannerGroup.Alpha, _bannerGroup.BlocksPointer) = (0f, false);
        _bannerBand = UiKit.Image("Band", _banner, top, top, new(0f, 14f), new(1100f, 170f), Color.Black.WithAlpha(0.42f), HudArt.CentreBand);
        _bannerTitle = UiKit.Text("Title", _banner, top, top, Vector2.Zero, new(900f, 80f), 72, TextAlign.Center, UiKit.Ink, bold: true);
        _bannerRule = UiKit.Image("Rule", _banner, top, Middle, new(0f, -90f), new(360f, 2f), UiKit.Accent.WithAlpha(0.8f), HudArt.Rule);
        _bannerSub = UiKit.Text("Sub", _banner, top, top, new(0f, -100f), new(900f, 40f), 26, TextAlign.Top, UiKit.Accent, bold: true);
        _bannerSign = UiKit.Image("Sign", _bannerTitle.Rect, top, new(1f, 0.5f), Vector2.Zero, Vector2.Zero, WarnInk, HudIcons.Get(HudIcons.Warning));
        _bannerSign.Object.Add<UiOutline>().Color = Color.Black.WithAlpha(OutlineAlpha);
    }

    /// <summary>Words over the fight stand before anything, also the sun.</summary>
    internal static void Outline(UiText text)
    {
        var outline = text.Object.GetOrAdd<UiOutline>();
        (outline.Width, outline.Color) = (2f, Color.Black.WithAlpha(OutlineAlpha));
    }

    /// <summary>The outline goes first, or dark letters would be left for a moment.</summary>
    private static void Fade(UiText text, Color colour, float alpha)
    {
        text.Color = colour.WithAlpha(alpha);
        text.Object.Get<UiOutline>()!.Color = Color.Black.WithAlpha(OutlineAlpha * alpha);
    }

    private void LayOutMessages()
    {
        UiTheme.Style(_bannerTitle, IsFull ? HudRules.BannerFontFull : HudRules.BannerFontClean, bold: true);
        UiTheme.Style(_bannerSub, HudScale.Font(IsFull ? HudRules.BannerSubFontFull : HudRules.BannerSubFontClean), bold: true);
        // The sign stands beside the title.
        var room = BannerRoom;
        _bannerTitle.Rect.SizeDelta = new Vector2(room - 2.4f * _bannerTitle.FontSize, IsFull ? 84f : 52f);
        _bannerSub.Rect.SizeDelta = new Vector2(room, 40f);
        PlaceBanner(room);
        MenuSkin.OneLine(_bannerTitle, 0.45f);
        MenuSkin.OneLine(_bannerSub);
        _bannerRule.Rect.Position = new Vector2(0f, IsFull ? -90f : -57f);
        _bannerSub.Rect.Position = new Vector2(0f, IsFull ? -100f : -64f);
        FitBand();
        _toastShown = -1;
    }

    /// <summary>Where the corners leave too little between them, it goes beside them.</summary>
    private void PlaceBanner(float room)
    {
        var (middle, top) = (0.5f * Root.Size.X, Root.Size.Y + BannerTop);
        var usual = new HudBox(middle - 0.5f * room, top - BannerHeight, middle + 0.5f * room, top);
        var free = room > BannerFree ? HudPlacement.Free(usual) : usual;
        _banner.Position = new Vector2(free.Cx - middle, free.y1 - Root.Size.Y);
    }

    private void TickMessages()
    {
        TellOpened();
        TickReward();
        var toast = HudCentre.ActiveOf(CentreChannel.Toast) is > 0 and var said ? said : HudCentre.ActiveOf(CentreChannel.Notice);
        if (toast != _toastShown)
        {
            _toastShown = toast;
            var message = HudCentre.DataOf(toast) as ToastMsg;
            if (message is not null) UiTheme.Style(_toastText, HudScale.Font(message.Font), bold: true);
            _toastText.Text = message?.Text ?? "";
            var height = _toastText.PreferredHeight;
            var half = 0.5f * Math.Min(_toastText.Rect.Width, _toastText.PreferredWidth);
            var top = ToastY + Crowding - SpeechDrop;
            _toastText.Rect.Position = new Vector2(Aside(half, 0.5f * Root.Size.Y + top - height, height), top);
            PlaceToastIcon(message?.Icon);
        }

        if (toast != 0)
        {
            Fade(_toastText, HudCentre.DataOf(toast) is ToastMsg { Warns: true } ? WarnInk : UiKit.Accent, HudCentre.Alpha(toast));
            _toastIcon.Color = _toastText.Color;
            _toastBand.Color = Color.Black.WithAlpha(0.55f * _toastText.Color.A);
        }

        TickBanner();
    }

    private void TickBanner()
    {
        var ticket = HudCentre.ActiveOf(CentreChannel.Banner);
        _bannerGroup.Alpha = HudCentre.Alpha(ticket);
        if (_bannerGroup.Alpha <= 0f) return;
        var now = (ticket, HudCentre.VersionOf(ticket));
        if (now != _bannerShown && HudCentre.DataOf(ticket) is BannerMsg said) SetBanner(said, HudCentre.ExtraOf(ticket), fresh: ticket != _bannerShown.ticket);
        _bannerShown = now;

        // The title shrinks into place while the rule grows under it.
        _bannerAge += HudCentre.Delta;
        var entered = Maths.Rise(0f, 0.45f, _bannerAge);
        _bannerRule.Rect.SizeDelta = new Vector2(40f + 380f * entered, 2f);
        _bannerTitle.Rect.Scale = new Vector2(1f + 0.12f * (1f - entered));
    }

    private void SetBanner(BannerMsg said, string? extra, bool fresh)
    {
        var sub = said.Sub();
        _bannerSub.Text = extra is null ? sub : sub.Length == 0 ? extra : $"{sub}  ·  {extra}";
        Show(_bannerRule, _bannerSub.Text.Length > 0);
        if (!fresh)
        {
            FitBand();
            return;
        }

        _bannerAge = 0f;
        _bannerTitle.Text = said.Title;
        _bannerTitle.Color = said.Tint.A > 0f ? said.Tint : said.Warns ? WarnInk : UiKit.Ink;
        _bannerSign.Enabled = said.Warns;
        FitBand();
    }

    /// <summary>As large as its words, with the sign before the first of them.</summary>
    private void FitBand()
    {
        var font = _bannerTitle.DrawnFontSize;
        var title = _bannerTitle.PreferredWidth * font / _bannerTitle.FontSize;
        _bannerHalf = 0.5f * Math.Max(title, _bannerSub.PreferredWidth);
        _bannerSign.Rect.SizeDelta = new Vector2(0.95f * font);
        _bannerSign.Rect.Position = new Vector2(-0.5f * title - 0.25f * font, -0.5f * _bannerTitle.Rect.Height);
        _bannerBand.Rect.SizeDelta = new Vector2(Math.Min(BannerRoom + 160f, Math.Max(title, _bannerSub.PreferredWidth) + 420f), IsFull ? 170f : 120f);
    }
}
