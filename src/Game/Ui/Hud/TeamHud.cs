namespace Quellor;

/// <summary>
/// The own side: whoever is down is told so, with what is left of his time and how far his rescue is, and over each teammate stands a mark
/// that shows the way to him.
/// </summary>
[Order(late: PlayerHud.LateOrder + 5)]
public sealed partial class TeamHud : Component
{
    private const float BarLength = 420f;

    /// <summary>How high above the middle the headline and the line below it reach.</summary>
    private const float TitleTop = 238f, LineTop = 177f;

    private static readonly Vector2 Middle = new(0.5f);

    /// <summary>Where whoever is down is told so, from the middle of the display. Names over heads keep clear of it.</summary>
    private static readonly HudBox Told = new(-0.5f * BarLength - 10f, 100f, 0.5f * BarLength + 84f, 253f);

    /// <summary>How far to either side of the middle his words reach; 0 while he stands.</summary>
    private static float _toldHalf;

    private PlayerHud? _hud;
    private Downable? _down;
    private CanvasGroup? _overlay;
    private UiText _title = null!, _line = null!, _seconds = null!;
    private UiImage _bleed = null!, _revive = null!, _reviveBack = null!;
    private WorldMarkers _marks = null!;
    private int _shownSeconds = -1;

    /// <summary>Where something at the right edge stands clear of what whoever is down is told, counted from the upper edge.</summary>
    /// <param name="from">Where it begins, from the middle.</param>
    public static float Below(float top, float height, float from, float middle) =>
        from < _toldHalf && top < middle - Told.y0 && top + height > middle - Told.y1 ? middle - Told.y0 : top;

    protected override void OnStarted()
    {
        _hud = Object.Get<PlayerHud>();
        _down = Object.Get<Downable>();
    }

    protected override void OnLateUpdate()
    {
        if (_hud.Live()?.Root.Live() is not { } root) return;
        if (!_overlay.Exists()) Build(root);
        var down = _down.Live() is { IsDowned: true } && GameSession.I.Live() is not { IsGameOver: true };
        // The squad's table lies over it, and bright words would shine through.
        var alpha = Maths.MoveTowards(_overlay!.Alpha, down && Object.Get<Scoreboard>() is not { IsUp: true } ? 1f : 0f, 4f * Clock.Delta);
        if (_overlay.Alpha != alpha) _overlay.Alpha = alpha;
        _toldHalf = 0f;
        if (down)
        {
            ShowDown(_down!);
            _toldHalf = 0.5f * Math.Max(_title.PreferredWidth, _line.PreferredWidth);
            MarkRoom.Open(root);
            MarkRoom.Tell(Told);
        }

        MarkMates();
    }

    private void Build(UiRect root)
    {
        var overlay = UiKit.Stretch("DownOverlay", root);
        overlay.Transform.SiblingIndex = 0;
        _overlay = overlay.Object.Add<CanvasGroup>();
        (_overlay.Alpha, _overlay.BlocksPointer) = (0f, false);
        var dim = UiKit.Stretch("Dim", overlay).Object.Add<UiImage>();
        (dim.Sprite, dim.Color, dim.IsTarget) = (UiKit.Vignette, new Color(0.25f, 0f, 0f, 0.35f), false);
        UiKit.Image("Band", overlay, Middle, Middle, new(0f, 172f), new(1100f, 210f), Color.Black.WithAlpha(0.5f), HudArt.CentreBand);
        _title = UiKit.Text("Title", overlay, Middle, Middle, new(0f, 218f), new(900f, 70f), 56, TextAlign.Center, UiKit.Danger, bold: true);
        _title.Text = "YOU'RE DOWN";
        _line = UiKit.Text("Sub", overlay, Middle, Middle, new(0f, 168f), new(900f, 36f), 26, TextAlign.Center, UiKit.Ink, bold: true);
        _bleed = Bar("Bleed", 128f, UiKit.Danger, out var bleedBack);
        _revive = Bar("Revive", 108f, UiKit.Ok, out _reviveBack);
        _seconds = UiKit.Text("Seconds", bleedBack.Rect, new(1f, 0.5f), new(0f, 0.5f), new(14f, 0f), new(70f, 36f), 28, TextAlign.Left, UiKit.Ink, bold: true);
        UiTheme.Apply(overlay, hud: true);
        _marks = new WorldMarkers(root, "Mates");

        UiImage Bar(string name, float y, Color colour, out UiImage back)
        {
            back = UiKit.Image(name + "Bg", overlay, Middle, Middle, new(0f, y), new(BarLength, 10f), Color.Black.WithAlpha(0.55f), UiKit.White);
            return UiKit.Image(name, back.Rect, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(BarLength, 10f), colour, UiKit.White);
        }
    }

    private void ShowDown(Downable down)
    {
        // Where all letters are large, neither a banner, the title of a wave nor a new rank has room above them. The rank makes way, and the bars stay in any case.
        var above = 0.5f * _hud!.Root.Size.Y;
        if (above - PromotionHud.LockupFoot < TitleTop) PromotionHud.YieldLockup();
        var free = above - Math.Max(_hud.BannerFoot, PresentationManager.TitleFoot);
        (_title.Enabled, _line.Enabled) = (free > TitleTop, free > LineTop);
        var kit = Object.Get<PlayerEquipment>() is { HasSelfRevive: true };
        // The medic of a called team is none of the squad, but he may be at work. A partner who gets up by himself will come, too. Whoever can do that himself needn't wait for him.
        // Companions leave him there until he fires. A partner may come all the same.
        var idles = !kit && !down.IsWorthHelp && SquadStatus.HumanPartner(_hud.combat) is not { health.IsDead: false };
        (_line.Text, _line.Color) = DownLine(down.IsBeingRevived, down.IsHelped || HelpIsUp() || (!kit && GameSession.OthersStand(down.health!)), kit, idles);
        _bleed.Rect.SizeDelta = new Vector2(BarLength * down.BleedoutFraction, 10f);
        _revive.Rect.SizeDelta = new Vector2(BarLength * down.ReviveProgress, 10f);
        if (_reviveBack.Object.ActiveSelf != down.IsBeingRevived) _reviveBack.Object.SetActive(down.IsBeingRevived);
        var seconds = (int)MathF.Ceiling(down.BleedoutRemaining);
        if (seconds != _shownSeconds) _seconds.Text = Numbers.Of(_shownSeconds = seconds);
    }

    /// <summary>Somebody who could come is still on his feet.</summary>
    private bool HelpIsUp()
    {
        foreach (var mate in Combatant.PlayerSide)
            if (IsMate(mate) && !mate.IsDowned) return true;
        return false;
    }

    private bool IsMate(Combatant? body) => body.Live() is { IsActive: true, isHired: false } mate && mate.Object != Object;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _toldHalf = 0f;
}
