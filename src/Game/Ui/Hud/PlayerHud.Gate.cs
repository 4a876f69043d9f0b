namespace Quellor;

// Menus over the match. Most have the screen for themselves; a shop leaves health, money and ammunition in sight and only silences the rest.
public sealed partial class PlayerHud
{
    private const float RescanEvery = 0.5f;

    private static readonly HashSet<string> MenuHiddenLayers =
    [
        "Banner", "Toast", "WaveTitleCard", "KillFeed", "Challenge", "ChallengeBanner", "ChallengeTicker", "SideNotice", "Promotion", "LastStand",
        "BossBar", "BossPlates", "WaveReport", "RadioSubtitle", "StationMarkers", "WorldMarkers", "GunPickupPrompt", "GunPickupIcon",
        "ReloadHint", "LowHpHint", "Prompt", "PromptLead", "PromptKey", "PromptBack", "PromptBg", "KillPopups", "KillFlash", "Crosshair",
    ];

    private static readonly HashSet<object> Shops = [];

    private bool _isSilent;
    private float _rescan;

    public static bool IsSilenced => Shops.Count > 0;

    /// <summary>A menu over the running fight keeps everything quiet that isn't needed for buying, until it lets go.</summary>
    public static void HoldSilence(object menu) => Shops.Add(menu);

    public static void ReleaseSilence(object menu) => Shops.Remove(menu);

    private void MenuGate()
    {
        var covered = GameSession.I.Live() is { IsPaused: true } or { IsGameOver: true } || SettingsMenu.IsOpen;
        if (_canvas!.Enabled == covered) _canvas.Enabled = !covered;

        // Layers may come while a shop is open.
        _rescan -= Clock.UnscaledDelta;
        if (_isSilent == IsSilenced && (!_isSilent || _rescan > 0f)) return;
        (_isSilent, _rescan) = (IsSilenced, RescanEvery);
        Silence(Root);
        Silence(CanvasRoot);
    }

    private void Silence(UiRect parent)
    {
        foreach (var child in parent.Transform.Children)
            if (MenuHiddenLayers.Contains(child.Object.Name)) child.Object.GetOrAdd<Canvas>().Enabled = !_isSilent;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetGate() => Shops.Clear();
}
