/*
 * Draws the queued cards on the local player's display, one at a time. Offer puts a card into the
 * queue, which alone decides when it shows and how strongly; Tick feeds the queue the time and
 * whatever stands in the way, then copies its state onto the panel. The panel is built once there
 * is both a card and a display, and again for another display, so the widget fields are null until
 * then. Fill has to run before the panel is placed, because it sets the size that the placing
 * reads.
 */
namespace Quellor;

/// <summary>A small card at the left of the display: who this new enemy is, what it does, and how to beat it.</summary>
internal sealed class IntelCard
{
    private const float Left = 40f, Top = 470f, MinWidth = 380f, MaxWidth = 600f, PadLeft = 18f, PadRight = 34f, SlidesFrom = 28f;

    /// <summary>Above it the squad's challenges tell of each step.</summary>
    private const float StepRoom = 60f;

    /// <summary>From their list, while that is shown.</summary>
    private const float Gap = 8f;

    private readonly IntelCardQueue _queue = new();
    private UiRect? _panel;
    private float _lower;
    private string _language = "";
    private CanvasGroup _group = null!;
    private UiImage _rule = null!;
    private LocText _kicker = null!, _name = null!, _job = null!, _tag = null!, _counter = null!;

    /// <summary>It can be seen.</summary>
    public bool Shows => _panel.Exists() && _group.Alpha > 0.03f;

    /// <summary>
    /// False only when the queue is full, so that the caller can tell of the enemy in another way;
    /// a card that shows or waits already counts as taken.
    /// </summary>
    public bool Offer(EnemyIntel card, string name, bool cue) =>
        _queue.Offer(new IntelCardQueue.IntelCardItem(card.id, card.kicker, name.ToUpperInvariant(), card.job, card.counter, cue && !card.silent));

    public void Clear()
    {
        _queue.Clear();
        // Tick returns early once the queue is empty, so the panel has to be made invisible here.
        if (_panel.Exists()) _group.Alpha = 0f;
    }

    public void Tick(float delta)
    {
        if (!_queue.Busy) return;
        if (GameSession.I.Live() is { IsGameOver: true } || ExtractionEvents.OutroActive)
        {
            Clear();
            return;
        }

        var hud = PlayerHud.Local.Live()?.Root.Live();
        // Without a display the queue is told that all is covered: no card starts and the clock of
        // the current one stands still, so none runs out unseen.
        _queue.Tick(delta, hud is null ? CardHold.Cover : HoldNow());
        if (hud is null) return;
        if (!_panel.Exists() || _panel.Parent != hud) Build(hud);
        if (_queue.Current is { } card && (_queue.Started || _language != Loc.Lang)) Fill(card);
        if (_queue is { Started: true, Current.Cue: true }) AudioPlayer.Cue2D("UI/notice__side", Sfx.Beep, 0.3f, 1.35f);
        _group.Alpha = _queue.Alpha;
        var settled = Maths.Clamp01(4f * _queue.Age);
        var (x, top, size) = (HudEdges.ColumnLeft + Left, hud.Size.Y - Top - HudEdges.Top, _panel!.Size);
        // It stays where it is when their list goes.
        _lower = Math.Max(_queue.Started ? 0f : _lower, top + Gap - ChallengeHud.Foot);
        // Heights count from the display's foot here. With top at 610 and their list ending at
        // 560, the card is lowered by 610 + 8 - 560 = 58 and begins at 552, 8 below the list.
        top -= _lower;
        var clear = HudPlacement.Clear(new HudBox(x, top - size.Y, x + size.X, top + StepRoom));
        (x, top) = (x + clear.X, top + clear.Y);
        // The panel hangs from the top left corner, so the height from the foot becomes a negative
        // offset. It slides in from 28 units further left during its first quarter second.
        _panel.Position = new Vector2(x - SlidesFrom * (1f - Maths.Rise(0f, 1f, settled)), top - hud.Size.Y);
        _rule.Rect.SizeDelta = new Vector2(120f * Maths.Rise(0.2f, 1f, settled), 2f);
    }

    /// <summary>Menus and films cover it; large words in the middle are read first.</summary>
    private static CardHold HoldNow()
    {
        if (CinematicDirector.HidesHud || MenuScreen.HasHands || LoadingScreen.Visible || GameSession.I.Live() is { IsPaused: true }) return CardHold.Cover;
        // Soft only delays a card that waits, for about five seconds in all; one that shows
        // already runs on.
        return PromotionHud.Busy || HudCentre.AnyLive(CentreChannel.Banner, CentreChannel.WaveCard) ? CardHold.Soft : CardHold.None;
    }

    private void Build(UiRect hud)
    {
        var corner = Vector2.UnitY;
        _panel = UiKit.Rect("IntelCard", hud, corner, corner, new(Left, -Top), new(MinWidth, 150f));
        MarkRoom.KeepOff(_panel, whole: true);
        _group = _panel.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        UiKit.Image("Wash", _panel, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Black.WithAlpha(0.56f), HudArt.FadeRight).Rect.Stretch();
        var edge = UiKit.Image("Edge", _panel, Vector2.Zero, Vector2.Zero, Vector2.Zero, new(3f, 0f), UiTheme.AccentA(0.9f), UiKit.White).Rect;
        edge.AnchorMax = Vector2.UnitY;
        _kicker = Line("Kicker", PadLeft, -10f, 16, UiTheme.Accent, bold: true);
        _name = Line("Name", PadLeft - 1f, -30f, 30, UiKit.Ink, bold: true);
        _rule = UiKit.Image("Rule", _panel, corner, corner, new(PadLeft, -72f), Vector2.Zero, UiTheme.Accent, UiKit.White);
        _job = Line("Job", PadLeft, -80f, 22, UiKit.Ink, bold: false);
        _tag = Line("CounterTag", PadLeft, -115f, 16, UiTheme.AccentA(0.85f), bold: true);
        _tag.Text = "COUNTER";
        _counter = Line("Counter", 128f, -110f, 22, UiTheme.Accent, bold: true);
        UiTheme.Apply(_panel, hud: true);

        LocText Line(string name, float x, float y, int size, Color color, bool bold) =>
            UiKit.Text(name, _panel, corner, corner, new(x, y), new(MaxWidth, size + 6f), size, TextAlign.TopLeft, color, bold);
    }

    private void Fill(IntelCardQueue.IntelCardItem item)
    {
        _language = Loc.Lang;
        (_kicker.Text, _name.Text, _job.Text, _counter.Text) = (item.Kicker, item.Name, item.Job, item.Counter);
        _tag.Enabled = _counter.Enabled = item.Counter.Length > 0;
        var tag = _tag.PreferredWidth + 12f;
        _counter.Rect.Position = new Vector2(PadLeft + tag, -110f);
        const float room = MaxWidth - PadLeft - PadRight;
        var widest = Math.Max(Math.Max(Fit(_kicker, room), Fit(_name, room)), Fit(_job, room));
        if (_counter.Enabled) widest = Math.Max(widest, tag + Fit(_counter, room - tag));
        // A widest line of 400 gives 452 units; one of 300 would give 352 and is raised to 380.
        // Without a counter its row falls away, 30 units.
        _panel!.SizeDelta = new Vector2(Math.Clamp(widest + PadLeft + PadRight, MinWidth, MaxWidth), _counter.Enabled ? 150f : 120f);
    }

    /// <summary>Smaller, if it must be; returns how wide it is then.</summary>
    private static float Fit(UiText text, float room)
    {
        // A text 685 wide in a room of 548 is scaled to 0.8. The lower bound of 1 keeps an empty
        // text from dividing by zero.
        var scale = Math.Min(1f, room / Math.Max(text.PreferredWidth, 1f));
        text.Rect.Scale = new Vector2(scale);
        return text.PreferredWidth * scale;
    }
}
