namespace Quellor;

/// <summary>The health of a boss at the top of the display: of the one whom the player looks at, when there are several.</summary>
[Order(late: 511)]
public sealed class BossBar : Component
{
    private const float Width = 580f, Height = 10f, TopY = -22f, BarY = -38f;
    private const float LooksEvery = 0.1f, SwitchAfter = 0.2f;

    /// <summary>Seconds that lost health still shows, and the share of the bar by which it then shrinks a second.</summary>
    private const float ChipHold = 0.45f, ChipRate = 0.8f;

    private static readonly Vector2 Top = new(0.5f, 1f), Left = new(0f, 0.5f), Middle = new(0.5f);
    private static readonly Color Track = new(0.02f, 0.02f, 0.03f, 0.72f), Chip = new(0.93f, 0.92f, 0.88f, 0.55f), Notch = new(0.93f, 0.92f, 0.88f, 0.5f);
    private static readonly Color Fill = new(0.86f, 0.43f, 0.16f), Shielded = new(0.74f, 0.79f, 0.86f);

    private UiRect? _block;
    private CanvasGroup _group = null!;
    private UiText _name = null!;
    private UiImage _fill = null!, _chip = null!;
    private BossMove? _boss, _other;
    private float _nextLook, _otherSince;
    private float _part = 1f, _chipPart = 1f, _chipUntil;

    /// <summary>Whose health it shows.</summary>
    [Live]
    public BossMove? Shown => _boss.Live();

    protected override void OnLateUpdate()
    {
        if (PlayerHud.Local.Live() is not { } hud || !hud.Root.Exists()) return;
        if (!_block.Exists()) Build(hud.Root);
        if (Clock.Time >= _nextLook)
        {
            _nextLook = Clock.Time + LooksEvery;
            Choose(hud);
        }

        var shows = Shown is { Enemy.IsDead: false } && GameSession.I.Live() is not { IsGameOver: true };
        _group.Alpha = Maths.MoveTowards(_group.Alpha, shows ? 1f : 0f, (shows ? 4f : 2f) * Clock.Delta);
        if (_group.Alpha <= 0f) return;
        _block!.Position = new Vector2(0f, TopY - HudEdges.Top);
        Follow(Shown?.Enemy.Health.Live()?.Fraction ?? 0f);
    }

    protected override void OnDestroyed()
    {
        if (_block.Exists()) _block.Object.Destroy();
    }

    private void Build(UiRect root)
    {
        _block = UiKit.Rect("BossBar", root, Top, Top, new(0f, TopY), new(Width, 60f));
        _group = _block.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        _name = UiKit.Text("Name", _block, Top, Top, Vector2.Zero, new(Width, 32f), 26, TextAlign.TopLeft, UiKit.Ink, bold: true);
        var track = UiKit.Image("Track", _block, Top, Top, new(0f, BarY), new(Width, Height), Track, UiKit.White).Rect;
        MenuSkin.Outline(track, Notch.WithAlpha(0.28f), 1.5f);
        _chip = UiKit.Image("Chip", track, Left, Left, Vector2.Zero, new(Width, Height), Chip, UiKit.White);
        _fill = UiKit.Image("Fill", track, Left, Left, Vector2.Zero, new(Width, Height), Fill, UiKit.White);
        UiKit.Image("Half", track, Middle, Middle, Vector2.Zero, new(1.5f, Height), Notch, UiKit.White);
    }

    /// <summary>A glance at another boss isn't enough to switch.</summary>
    private void Choose(PlayerHud hud)
    {
        var (eye, ahead) = PlayerCombat.Local.Live()?.rig.Live() is { } rig ? (rig.AimOrigin, rig.AimForward) : (hud.Transform.Position, hud.Transform.Forward);
        BossMove? nearest = null;
        var least = float.MaxValue;
        foreach (var boss in BossMove.All)
        {
            if (boss.Enemy is not { IsDead: false, Combatant: { } body }) continue;
            var angle = Look.Angle(ahead, body.ChestPoint - eye);
            if (angle >= least) continue;
            (nearest, least) = (boss, angle);
        }

        if (nearest != _other) (_other, _otherSince) = (nearest, Clock.Time);
        if (nearest is null || nearest == _boss) return;
        if (Shown is { Enemy.IsDead: false } && Clock.Time - _otherSince < SwitchAfter) return;
        _boss = nearest;
        _name.Text = WaveTitleCard.Name(nearest.Enemy).ToUpperInvariant();
        _part = _chipPart = nearest.Enemy.Health.Live()?.Fraction ?? 1f;
    }

    private void Follow(float part)
    {
        if (part < _part) _chipUntil = Clock.Time + ChipHold;
        _part = part;
        if (Clock.Time >= _chipUntil) _chipPart = Maths.MoveTowards(_chipPart, part, ChipRate * Clock.Delta);
        _chipPart = Math.Max(_chipPart, part);
        _fill.Rect.SizeDelta = new Vector2(Width * _part, Height);
        _chip.Rect.SizeDelta = new Vector2(Width * _chipPart, Height);
        _fill.Color = Shown is { IsInvincible: true } ? Shielded : Fill;
    }
}
