/*
 * Draws a small box on the local player's HUD with the XP multiplier and the time left on it. Boot
 * creates the one component, and each late update looks up the HUD's root, builds the box if it is
 * gone or hangs under another root, and otherwise refreshes it every quarter of a second. Refresh
 * settles visibility first, then place and scale, then the texts. The clock is unscaled, so slowed
 * or stopped game time doesn't hold the refresh back.
 */
namespace Quellor;

/// <summary>Beside the radar: how strong the boost is, and for how long.</summary>
[Order(late: PlayerHud.LateOrder + 15)]
public sealed class DoubleXpHud : Component
{
    private const float Width = 150f, Height = 58f, RefreshEvery = 0.25f;

    private static readonly Vector2 TopLeft = Vector2.UnitY;

    private static DoubleXpHud? _inst;

    private UiRect? _box;
    private LocText _head = null!;
    private LocText _time = null!;
    private float _nextAt;
    /// <summary>
    /// What the texts say now, so that they are written only when the state or the whole second
    /// changes.
    /// </summary>
    private (XpUiState State, int Seconds) _shown;

    [LoadHook(LoadPhase.AfterFirstScene)]
    public static void Boot()
    {
        if (!_inst.Exists()) _inst = Services.Create<DoubleXpHud>();
    }

    protected override void OnLateUpdate()
    {
        if (PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
        // A box just built skips the waiting time and is filled in the same frame.
        if (!_box.Exists() || _box.Parent != root) Build(root);
        else if (Clock.UnscaledTime < _nextAt) return;
        _nextAt = Clock.UnscaledTime + RefreshEvery;
        Refresh(_box!);
    }

    private void Build(UiRect root)
    {
        _box = UiKit.Rect("DoubleXp", root, TopLeft, TopLeft, Vector2.Zero, new Vector2(Width, Height));
        UiKit.Image("Back", _box, TopLeft, TopLeft, Vector2.Zero, new Vector2(Width, Height), Color.Black.WithAlpha(0.5f), HudArt.FadeRight);
        UiKit.Image("Edge", _box, TopLeft, TopLeft, Vector2.Zero, new Vector2(3f, Height), UiKit.Accent);
        _head = UiKit.Text("Head", _box, TopLeft, TopLeft, new Vector2(12f, -4f), new Vector2(134f, 24f), 20, TextAlign.TopLeft, UiKit.Accent, bold: true);
        _time = UiKit.Text("Time", _box, TopLeft, TopLeft, new Vector2(12f, -26f), new Vector2(134f, 30f), 26, TextAlign.TopLeft, UiKit.Ink, bold: true);
        MenuSkin.OneLine(_time);
        // Forgets what the old texts said, or the new ones could stay empty until the next change.
        _shown = default;
        MarkRoom.KeepOff(_box, whole: true);
    }

    private void Refresh(UiRect box)
    {
        var state = XpBoost.UiState;
        var at = new Vector2(HudEdges.ColumnLeft + HudCoreLayout.RadarHudX + HudCoreLayout.RadarHudSize + 14f, HudCoreLayout.RadarHudY - HudEdges.Top);
        // BossTakes counts only while HudPlacement has no entry for this block, ChallengesTake
        // only when it has one with a box. The boss bar is taken as centred: on a HUD 1600 wide a
        // bar of 900 starts at 0.5 * (1600 - 900) = 350, and this box hides if its right edge lies
        // beyond that.
        var visible = HudPrefs.Mode != HudMode.Minimal && state != XpUiState.None && !BossTakes(box.Parent!, at.X + Width) && !ChallengesTake();
        if (box.Object.ActiveSelf != visible) box.Object.SetActive(visible);
        if (!visible) return;
        box.Scale = new Vector2(HudPlacement.Put(box, HudBlock.Xp, at));
        // Rounded up, so a last fraction such as 0.2 seconds still reads 0:01.
        var seconds = (int)MathF.Ceiling(XpBoost.StackSecondsLeft);
        if (_shown == (state, seconds)) return;
        _shown = (state, seconds);
        (_head.Text, _time.Text) = state is XpUiState.Armed or XpUiState.Running ? ("5X XP", DoubleXpUi.Clock(seconds)) : ("4X XP", "ALWAYS ON");
    }

    /// <summary>Where the screen is hardly wider than high, his bar reaches as far as here.</summary>
    private static bool BossTakes(UiRect hud, float to) => HudPlacement.Of(HudBlock.Xp) is null && hud.Transform.Find("BossBar") is { } bar
        && bar.Object.Get<CanvasGroup>() is { Alpha: > 0f } && 0.5f * (hud.Size.X - bar.Object.Get<UiRect>()!.SizeDelta.X) < to;

    /// <summary>Between buttons and large letters, the only room left may be theirs.</summary>
    private static bool ChallengesTake() => HudPlacement.Of(HudBlock.Xp) is { Box: var box } && ChallengeHud.Box is { } list && list.Overlaps(box, 0f);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}
