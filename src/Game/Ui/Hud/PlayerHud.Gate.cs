namespace Quellor;

// Menus over the match. Most have the screen for themselves. A shop only silences what isn't needed for buying, and a menu behind which
// the match goes on leaves in sight what says whether one still lives.
public sealed partial class PlayerHud
{
    private const float RescanEvery = 0.5f;

    private static readonly HashSet<string> MenuHiddenLayers =
    [
        "Banner", "Toast", "ToastIcon", "ToastBand", "WaveTitleCard", "KillFeed", "Challenge", "ChallengeBanner", "ChallengeTicker", "SideNotice",
        "Promotion", "LastStand", "BossBar", "BossPlates", "WaveReport", "RadioSubtitle", "StationMarkers", "WorldMarkers", "GunPickupLight", "GunPickupIcon",
        "ReloadHint", "ReloadKey", "LowHpHint", "Prompt", "PromptLead", "PromptKey", "PromptBack", "PromptBg", "KillPopups", "KillFlash", "Crosshair",
        "RewardCard", "CheckpointUnlock",
    ];

    /// <summary>All that stays over a menu while the match goes on.</summary>
    private static readonly HashSet<string> MenuKeptLayers = ["Phys", "Vitals", "Ammo", "DmgArcs", "LowHp", "HurtFlash", "DownOverlay"];

    private readonly List<Canvas> _hidden = [];
    private Cover _cover;
    private float _rescan;

    private enum Cover : byte { None, Shop, LiveMenu, LivePage }

    /// <summary>A menu over the running fight keeps everything quiet that isn't needed for buying.</summary>
    public static Held<bool> Silenced { get; } = Held.Flag();

    /// <summary>Something that isn't seen through the player's own eyes covers all of it.</summary>
    public static Held<bool> Covered { get; } = Held.Flag();

    /// <summary>How much of it can be seen, 0 to 1. The lowest wish wins.</summary>
    public static Held<float> Opacity { get; } = Held.Lowest(1f);

    /// <summary>The player watches a film, or steers a missile: whatever he presses is meant for that.</summary>
    public static bool LooksElsewhere => Covered || Opacity <= 0f;

    private void MenuGate()
    {
        var session = GameSession.I.Live();
        var menu = session is { IsPaused: true } || SettingsMenu.IsOpen;
        var live = menu && GameSession.CoopRunning && session is not { IsGameOver: true };
        var covered = LooksElsewhere || (menu && !live) || session is { IsGameOver: true };
        if (_canvas!.Enabled == covered) _canvas.Enabled = !covered;
        _all.Alpha = Opacity;
        var order = live ? OverMenus : CanvasOrder;
        if (_canvas.Order != order) _canvas.Order = order;

        // Layers may come while a menu is open.
        var cover = live ? SettingsMenu.IsOpen || MenuScreen.Find<PrestigePage>() is not null ? Cover.LivePage : Cover.LiveMenu : Silenced ? Cover.Shop : Cover.None;
        _rescan -= Clock.UnscaledDelta;
        if (_cover == cover && (cover == Cover.None || _rescan > 0f)) return;
        if (_cover != cover)
        {
            foreach (var layer in _hidden)
                if (layer.Exists()) layer.Enabled = true;
            _hidden.Clear();
        }

        (_cover, _rescan) = (cover, RescanEvery);
        if (cover == Cover.None) return;
        Hide(Root);
        Hide(CanvasRoot);
        if (cover == Cover.Shop) Hide(Column);
        // What the menu itself tells, and what nobody uses in it, would lie on its words where the display is large.
        else foreach (var corner in (ReadOnlySpan<UiRect>)[_moneyText.Rect, _moneyChip.Rect, _feedRoot, _tray]) HideLayer(corner.Object);
    }

    private void Hide(UiRect parent)
    {
        foreach (var child in parent.Transform.Children)
        {
            var name = child.Object.Name;
            // Pages say at the lower right which keys they take. Beside buttons on the glass the rounds stand at the top, where menus have their names.
            if (_cover == Cover.Shop ? !MenuHiddenLayers.Contains(name) : MenuKeptLayers.Contains(name) && !(name == "Ammo" && (_cover == Cover.LivePage || HudPlacement.Active))) continue;
            HideLayer(child.Object);
        }
    }

    private void HideLayer(SceneObject shown)
    {
        var layer = shown.GetOrAdd<Canvas>();
        if (!layer.Enabled) return;
        layer.Enabled = false;
        _hidden.Add(layer);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetGate()
    {
        Silenced.ReleaseAll();
        Covered.ReleaseAll();
        Opacity.ReleaseAll();
    }
}
