namespace Quellor;

/// <summary>
/// The squad's challenges at the left, below wave and squad: what, for how much, and how far. It knows how they stand before there is a display,
/// and keeps quiet where the player wants few words.
/// </summary>
public sealed partial class ChallengeHud
{
    private const float Width = 270f, BackWidth = 560f, BarHeight = 4f, TimerHeight = 3f, Gap = 14f, RewardGap = 10f;
    private const float BackX = 18f, BackTop = 8f, BackBottom = 12f, Left = WaveHud.PanelX + BackX - 10f;

    /// <summary>How far its rows reach from what the left edge keeps free.</summary>
    internal const float Reach = Left + Width;

    private const float CompleteHold = 4f, FailedHold = 3f, FailedAlpha = 0.8f;
    private const float Rise = 5f, Fall = 2f;

    private readonly Row[] _rows = [.. Enumerable.Range(0, ChallengeRules.Slots).Select(static _ => new Row())];
    private ChallengeBanner? _banner;
    private UiRect? _panel;
    private CanvasGroup _group = null!;
    private UiImage _backing = null!;
    private UiText _ticker = null!;
    private float _tickerAge = 99f;

    /// <summary>What the ticker says was done; empty when it tells of a step.</summary>
    private string _done = "";

    private float _backHeight;
    private float _rowHeight;
    private (HudBox Usual, int Stamp, Vector2 Way) _clear;

    /// <summary>Seconds for which one could read what the squad was last set.</summary>
    private float _briefFor = 99f;

    /// <summary>Where the list stands, from the lower left of the display; null without one.</summary>
    public static HudBox? Box { get; private set; }

    /// <summary>How high above the lower edge of the display the list ends; no limit without one.</summary>
    public static float Foot => Box?.y0 ?? float.MaxValue;

    /// <summary>How one of the two stands.</summary>
    public ChallengeUpdate this[int slot] => _rows[slot].Shown;

    public void Build(PlayerHud hud)
    {
        var corner = Vector2.UnitY;
        var (label, count) = (HudScale.Font(21), HudScale.Font(16));
        _rowHeight = label + count + 20f;
        _panel = UiKit.Rect("Challenge", hud.Column, corner, corner, Vector2.Zero, new(Width, ChallengeRules.Slots * _rowHeight));
        _group = _panel.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        _backing = UiKit.Image("Backing", _panel, corner, corner, new(-BackX, BackTop), new(BackWidth, _rowHeight), Color.Black.WithAlpha(0.62f), HudArt.FadeRight);
        for (var i = 0; i < _rows.Length; i++) _rows[i].Build(_panel, i, label, count, _rowHeight);
        _ticker = UiKit.Text("ChallengeTicker", hud.Column, corner, corner, Vector2.Zero, new(440f, HudScale.Font(17) + 7f), HudScale.Font(17), TextAlign.TopLeft, UiKit.Ink, bold: true);
        _ticker.Enabled = false;
        MarkRoom.KeepOff(_ticker.Rect);
        _banner = new ChallengeBanner(hud.Root);
        UiTheme.Apply(_panel, hud: true);
        RefreshAll();
    }

    /// <summary>Another match.</summary>
    public void Clear()
    {
        foreach (var row in _rows) row.Clear();
        _tickerAge = 99f;
        _banner?.Clear();
    }

    /// <summary>Shows how a challenge stands now. True when it has just been done.</summary>
    public bool Apply(in ChallengeUpdate now)
    {
        if ((uint)now.slot >= (uint)_rows.Length) return false;
        var row = _rows[now.slot];
        var before = row.Shown;
        var active = now.state == ChallengeState.Active;
        var changed = before.kind != now.kind || before.state != now.state;
        if (active && changed && before.state == ChallengeState.Hidden) _briefFor = 0f;
        if (now.kind == ChallengeKind.Frenzy && (changed || now.progress != before.progress)) row.ChainAt = active && now.progress > 0 ? Clock.Time : -99f;
        row.Shown = now;
        if (changed) row.Age = 0f;
        var done = changed && now.state == ChallengeState.Complete;
        if (done || !changed && now.progress > before.progress) row.LastStep = Clock.UnscaledTime;
        Respond(row, before, changed);
        RefreshAll();
        return done;
    }

    public void Tick()
    {
        if (!_panel.Exists()) return;
        var delta = Clock.Delta;
        // Behind a film, a shelf or a pause nobody reads it.
        _briefFor += HudCentre.Delta;
        var show = HudRules.ChallengeList(HudPrefs.Mode, HudWave.Active, HudWave.Complete, _briefFor,
            scoreboard: PlayerCombat.Local.Live()?.input.Live() is { Frame.scoreHeld: true });
        PutBelowSquad();
        _banner!.Tick();
        var any = false;
        var used = Arrange();
        foreach (var row in _rows)
        {
            row.Tick(delta, _rowHeight);
            any |= row.Wanted > 0f;
        }

        var height = _rowHeight * Math.Max(1, used) + BackBottom;
        _backHeight = _backHeight <= 0f ? height : Maths.MoveTowards(_backHeight, height, 400f * delta);
        _backing.Rect.SizeDelta = new Vector2(BackWidth, _backHeight);
        var wanted = any && show ? 1f : 0f;
        _group.Alpha = Maths.MoveTowards(_group.Alpha, wanted, (wanted > _group.Alpha ? Rise : Fall) * delta);
        // Marks over the world may stand where there is no list.
        if (_panel.Object.ActiveSelf != _group.Alpha > 0f) _panel.Object.SetActive(_group.Alpha > 0f);
        Box = _group.Alpha > 0f ? Covered(PlayerHud.Local!.Root, _panel) : null;
        TickTicker(show);
    }

    private HudBox Covered(UiRect display, UiRect panel)
    {
        var top = panel.Size.Y + BackTop;
        var (from, to) = (display.From(panel, new Vector2(0f, top - _backHeight)), display.From(panel, new Vector2(Width, top)));
        return new HudBox(from.X, from.Y, to.X, to.Y);
    }

    private void PutBelowSquad()
    {
        var at = new Vector2(HudEdges.ColumnLeft + Left, SquadStrip.BottomY - Gap - BackTop);
        var (column, scale) = (_panel!.Parent!, _panel.Parent!.Scale.X);
        var corner = column.Position + scale * at + new Vector2(0f, column.Parent!.Size.Y);
        var usual = new HudBox(corner.X, corner.Y - scale * _panel.Size.Y, corner.X + scale * Width, corner.Y);
        if ((_clear.Usual, _clear.Stamp) != (usual, HudPlacement.Stamp)) _clear = (usual, HudPlacement.Stamp, HudPlacement.Clear(usual));
        at += _clear.Way / scale;
        if (_panel.Position != at) _panel.Position = _ticker.Rect.Position = at;
    }

    /// <summary>What was done stands first, then what is nearest to it; what fades stays where it is. Returns how many rows are in use.</summary>
    private int Arrange()
    {
        var (first, second) = (_rows[0], _rows[1]);
        var swap = first.Fades ? first.Place > 0 : second.Fades ? second.Place == 0 : second.Rank > first.Rank;
        (first.Place, second.Place) = swap ? (1, 0) : (0, 1);
        if (first.Rank < 0 && !second.Fades) second.Place = 0;
        if (second.Rank < 0 && !first.Fades) first.Place = 0;
        return Math.Max(first.Rank < 0 ? 0 : first.Place + 1, second.Rank < 0 ? 0 : second.Place + 1);
    }

    /// <summary>What the change sounds like, and who else shows it.</summary>
    private void Respond(Row row, in ChallengeUpdate before, bool changed)
    {
        var now = row.Shown;
        if (now.state == ChallengeState.Complete && changed)
        {
            row.Pulse = 1.4f;
            KillJuice.OnChallengeStep(now.kind, now.goal, now.goal);
            AudioPlayer.Play2D(Sfx.Buy, 0.55f, 0.9f);
            if (HudRules.ChallengeCentreBanner(HudPrefs.Mode)) _banner?.Show(now.kind, now.reward);
            else Say($"<color=#73E68C>{ChallengeRules.Label(now.kind)}  DONE  +${Numbers.Sum(now.reward)}</color>", done: true);
        }

        if (now.state != ChallengeState.Active) return;
        if (changed)
        {
            row.Pulse = 1f;
            AudioPlayer.Cue2D("UI/challenge__start", Sfx.Beep, 0.3f, 0.9f);
        }
        else if (now.progress > before.progress)
        {
            row.Pulse = 0.7f;
            AudioPlayer.Cue2D("UI/challenge__tick", Sfx.Beep, 0.2f, 1.25f);
            KillJuice.OnChallengeStep(now.kind, now.progress, now.goal);
            Say($"{ChallengeRules.Label(now.kind)}  <color=#FFB840>{Numbers.Of(now.progress)}/{Numbers.Of(now.goal)}</color>");
        }
        else if (now.progress < before.progress && now.kind is ChallengeKind.Frenzy or ChallengeKind.CleanStreak)
        {
            row.Pulse = 0.6f;
            AudioPlayer.Play2D(Sfx.Deny, 0.3f, 1.1f);
        }
    }

    /// <summary>What was done stays to be read: the same kill, or the next, often brings the other one on.</summary>
    private void Say(string text, bool done = false)
    {
        var isRead = _done.Length > 0 && _tickerAge < HudRules.TickerSeconds;
        if (!_panel.Exists() || (isRead && !done)) return;
        // One kill may do both.
        if (isRead && _tickerAge <= 0f) text = $"{_done}\n{text}";
        (_ticker.Text, _tickerAge, _done) = (text, 0f, done ? text : "");
    }

    /// <summary>One line in place of the list, once that has gone.</summary>
    private void TickTicker(bool listShown)
    {
        _tickerAge += HudCentre.Delta;
        _ticker.Enabled = _tickerAge < HudRules.TickerSeconds && !listShown && _group.Alpha <= 0f && HudRules.ChallengeTicker(HudPrefs.Mode, HudWave.Active);
        if (_ticker.Enabled) _ticker.Color = UiKit.Ink.WithAlpha(Maths.Clamp01(_tickerAge / 0.12f) * Maths.Clamp01((HudRules.TickerSeconds - _tickerAge) / 0.4f));
    }

    private void RefreshAll()
    {
        var hot = _rows.Where(static row => row.Shown is { state: ChallengeState.Active, progress: > 0 }).MaxBy(static row => (row.Share, row.LastStep));
        foreach (var row in _rows)
        {
            row.Hot = row == hot;
            if (_panel.Exists()) row.Refresh();
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Box = null;
}
