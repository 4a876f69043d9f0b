/*
 * Keeps the wave panel in step with the wave director. Ensure creates the one object for it, which
 * also carries RadarHud, BossBar and BossPlates. Each late update then builds the panel if there
 * is none, moves and fades it, lets Follow compare the director's state with _shown, and runs
 * Animate. Follow starts the pulses and calls Relayout only after a change, while Animate lets
 * _pulse, _tailPop and _centreAge run on from frame to frame.
 */
namespace Quellor;

/// <summary>
/// The panel at the upper left: the wave, how many enemies are left, the countdown of a break and the ready vote.
/// Every peer has one from the moment the wave director is known to all.
/// </summary>
[Order(late: 510)]
public sealed partial class WaveHud : Component
{
    internal const float PanelX = 50f;
    private const float PanelY = -268f;
    private const float BackPadX = 10f;
    private const float BackPadTop = 8f;
    private const int TailCount = 4;
    private const int CentreSeconds = 5;
    private const float CentrePop = 0.2f;

    private static readonly Vector2 TopLeft = Vector2.UnitY;
    private static WaveHud? _instance;

    private readonly UiImage[] _tailPips = new UiImage[TailCount];
    /// <summary>
    /// One for each pip: 1 when the count falls past it, then back to 0 within a fifth of a second.
    /// </summary>
    private readonly float[] _tailPop = new float[TailCount];
    private UiRect? _panel;
    private CanvasGroup _group = null!;
    private UiImage _backing = null!;
    private UiImage _edge = null!;
    private UiText _waveText = null!;
    private UiText _countText = null!;
    private UiText _subText = null!;
    private UiText _readyText = null!;
    private HudKeyPlate _hintKey = null!;
    private UiText _hintText = null!;
    private UiText _tailText = null!;
    private UiText _centreText = null!;
    private UiImage _pip = null!;
    private UiImage _readyBox = null!;
    private UiImage _readyFill = null!;
    /// <summary>
    /// What the panel was last laid out for. Relayout ignores language and palette; they are here
    /// so that a change of either makes the comparison in Follow fail and the panel is written
    /// anew.
    /// </summary>
    private (WavePhase phase, int wave, int count, int seconds, int ready, int humans, bool voted, string? key, string? language, int palette) _shown;
    /// <summary>
    /// An active wave's rows also come to 90, so StackBottomY starts at -268 - 90 + 8 = -350.
    /// </summary>
    private float _backHeight = 90f;
    private float _widest;
    private float _pulse;
    /// <summary>
    /// Beyond the 1.2 seconds allowed in Animate, so no centre number shows before CountSecond sets
    /// this to 0.
    /// </summary>
    private float _centreAge = 99f;

    /// <summary>Where the next piece below may begin, in canvas units from the top.</summary>
    public static float StackBottomY => PanelY - (_instance.Live()?._backHeight ?? 90f) + BackPadTop;

    /// <summary>Where its longest line ends, in canvas units from the left of its column.</summary>
    public static float StackRight => PanelX + (_instance.Live()?._widest ?? 0f);

    public static void Ensure()
    {
        if (_instance.Exists()) return;
        _instance = new SceneObject("[WaveHud]").Add<WaveHud>();
        _instance.Object.Add<RadarHud>();
        _instance.Object.Add<BossBar>();
        _instance.Object.Add<BossPlates>();
    }

    protected override void OnLateUpdate()
    {
        if (!_panel.Exists())
        {
            if (PlayerHud.Local.Live() is not { } hud || !hud.Root.Exists()) return;
            Build(hud);
        }

        if (WaveDirector.I.Live() is not { IsSpawned: true } director)
        {
            // Hidden at once, because the fade and Animate below aren't reached without a
            // director.
            _group.Alpha = 0f;
            Show(_centreText, false);
            return;
        }

        _panel!.Position = new Vector2(PanelX + HudEdges.ColumnLeft, PanelY - HudEdges.Top);
        var delta = Clock.Delta;
        var visible = director.Phase is WavePhase.Intermission or WavePhase.Active or WavePhase.WaveComplete;
        _group.Alpha = Maths.MoveTowards(_group.Alpha, visible ? 1f : 0f, 4f * delta);
        // While the panel fades out it keeps its last content.
        if (visible) Follow(director);
        Animate(director.Phase, delta);
    }

    protected override void OnDestroyed()
    {
        if (_instance == this) _instance = null;
        if (!_panel.Exists()) return;
        // The panel hangs on the player's HUD and not on this object, so it has to be destroyed
        // explicitly.
        _panel.Object.Destroy();
        _centreText.Object.Destroy();
    }

    /// <summary>
    /// -1 means no countdown: there is no break, or it is held. The time is rounded up, so 4.2
    /// seconds left read 5, and 0 appears only when the time is up.
    /// </summary>
    private static int SecondsLeft(WaveDirector director) =>
        director.Phase != WavePhase.Intermission || director.BreakHeld ? -1 : (int)MathF.Ceiling(director.IntermissionTimeLeft);

    private void Follow(WaveDirector director)
    {
        // At a shelf the same key buys.
        var key = PlayerHud.Silenced ? null : GameSettings.KeyText("Restart", "key/enter");
        var now = (director.Phase, director.CurrentWave, director.EnemiesRemaining, SecondsLeft(director), director.ReadyCount,
            Math.Max(1, director.HumansConnected), director.LocalReady, key, Loc.Lang, GameSettings.CurrentPalette);
        // It counts the waves.
        if (now.CurrentWave != _shown.wave) _goalAt = 0f;
        // FindGoal stands on the left so that it runs on every call. When it reports a new goal,
        // the layout is done again even though the snapshot is equal.
        if (!FindGoal(director) & now == _shown) return;
        var before = _shown;
        _shown = now;
        if (now.Phase == WavePhase.Active && before.phase == WavePhase.Active && now.EnemiesRemaining < before.count)
        {
            _pulse = 1f;
            // From 6 enemies down to 2, pips 2 and 3 pop, the same ones that PlaceTail turns
            // faint.
            for (var i = Math.Max(0, now.EnemiesRemaining); i < Math.Min(TailCount, before.count); i++) _tailPop[i] = 1f;
        }

        if (_shown.seconds != before.seconds && _shown.seconds >= 0) CountSecond(_shown.seconds);
        Relayout();
    }

    /// <summary>The last seconds of a break are heard, and seen in the middle.</summary>
    private void CountSecond(int seconds)
    {
        _pulse = seconds <= CentreSeconds ? 1f : 0.35f;
        // Second 0 and those above 5 pulse but make no sound. From 5 down to 1 the pitch climbs
        // from 1 to 1.3.
        if (seconds is < 1 or > CentreSeconds) return;
        var pitch = 1f + 0.075f * (CentreSeconds - seconds);
        AudioPlayer.Cue2D("UI/tick__count", Sfx.Beep, 0.45f, pitch, pitch);
        _centreText.Text = Numbers.Of(seconds);
        _centreAge = 0f;
    }

    private void Animate(WavePhase phase, float delta)
    {
        var active = phase == WavePhase.Active;
        _pulse = Maths.MoveTowards(_pulse, 0f, (active ? 4f : 3f) * delta);
        _countText.Rect.Scale = new Vector2(1f + (active ? 0.15f : 0.18f) * _pulse);
        for (var i = 0; i < TailCount; i++)
        {
            // The step that reached 0 also wrote a scale of 1, so a finished pip can be skipped.
            if (_tailPop[i] <= 0f) continue;
            _tailPop[i] = Maths.MoveTowards(_tailPop[i], 0f, 5f * delta);
            _tailPips[i].Rect.Scale = new Vector2(1f + 0.8f * _tailPop[i]);
        }

        _centreAge += delta;
        // A number that no other follows within 1.2 seconds goes away.
        var counts = phase == WavePhase.Intermission && _shown.seconds is >= 1 and <= CentreSeconds && _centreAge <= 1.2f;
        Show(_centreText, counts);
        if (!counts) return;
        // Squared below, so the number shrinks fast and then settles: scale 1.8 at the start, 1.2
        // after 0.1 seconds, 1 after 0.2.
        var rest = 1f - Maths.Clamp01(_centreAge / CentrePop);
        _centreText.Rect.Scale = new Vector2(1f + 0.8f * rest * rest);
        _centreText.Color = UiKit.Ink.WithAlpha(1f - 0.4f * Maths.Clamp01((_centreAge - CentrePop) / 0.8f));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}
