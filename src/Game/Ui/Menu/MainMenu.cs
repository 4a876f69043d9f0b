namespace Quellor;

/// <summary>
/// The menu before and between matches: a column over a live scene, and pages that it leads to. Everything is built when the scene
/// starts; only what it says is refreshed.
/// </summary>
public sealed partial class MainMenu : Component
{
    public enum Page { Hub, Maps, Host, Join, Profile }

    private const string MapKey = "zorvik.map";

    private readonly Dictionary<Page, UiRect> _pages = [];
    private readonly Dictionary<Page, UiSelectable> _first = [];

    private UiRect _safe = null!;
    private CanvasGroup _all = null!;
    private UiImage _dim = null!;
    private KeyHintBar _hints = null!;
    private Page _page;

    /// <summary>The map whose page opens with the menu; empty for none.</summary>
    public static string PendingMapSelect { get; set; } = "";

    public Page Shown => _page;

    protected override void OnCreated()
    {
        (Mouse.Locked, Mouse.Visible) = (false, true);
        GameSettings.Load();
        LoadingScreen.Ensure();
        if (MapCatalog.Playable(Preferences.GetString(MapKey, MatchConfig.mapId)) is { } map) MatchConfig.mapId = map.id;
        Build();
        UiEvents.Open(this);
    }

    protected override void OnStarted()
    {
        MenuMusic.Play();
        if (MapCatalog.Get(PendingMapSelect) is { } map)
        {
            MatchConfig.mapId = map.id;
            ShowPage(Page.Maps);
        }
        else
        {
            ShowPage(Page.Hub);
        }

        PendingMapSelect = "";
    }

    protected override void OnUpdate()
    {
        _all.Alpha = SettingsMenu.IsOpen ? 0f : 1f;
        MenuStage.I.Live()?.GoTo(SettingsMenu.IsOpen ? "Settings" : _page.ToString());
        if (Busy) return;
        GrowLadder(1);
        MenuInput.KeepFocus(_first[_page]);
        if (MenuInput.BackPressed()) Back();
        if (_page == Page.Hub && MenuInput.SettingsPressed()) OpenSettings();
        if (_page == Page.Maps) TickMaps();
        if (_page == Page.Host) RefreshLobby();
        if (_page == Page.Join) RefreshJoin();
    }

    protected override void OnDestroyed()
    {
        InputDevices.Typed -= TypeByKey;
        UiEvents.Close(this);
    }

    public void ShowPage(Page page)
    {
        if (page == Page.Host && !CoopUnlock.CanHost)
        {
            MenuSound.Refuse();
            ConfirmDialog.Notice(CoopUnlock.LockedTitle, CoopUnlock.LockedBody, "OK", null);
            return;
        }

        LeaveLobby(page);
        _page = page;
        foreach (var (key, root) in _pages) root.Object.SetActive(key == page);
        _dim.Color = Color.Black.WithAlpha(page == Page.Hub ? 0f : 0.28f);
        switch (page)
        {
            case Page.Hub:
                RefreshRankPlate();
                _hints.Set(KeyHintBar.Select, new KeyHintBar.Hint("SETTINGS", "O", "Y", Device.IsMobile ? null : OpenSettings));
                break;
            case Page.Maps:
                RefreshMapList();
                _hints.Set(new KeyHintBar.Hint(_mapForCoop ? "CHOOSE" : "PLAY", "ENTER", "A"), KeyHintBar.Back(Back));
                break;
            case Page.Host:
                OpenLobby();
                _hints.Set(KeyHintBar.Select, KeyHintBar.Back(Back));
                break;
            case Page.Join:
                OpenJoin();
                _hints.Set(KeyHintBar.Select, KeyHintBar.Back(Back));
                break;
            case Page.Profile:
                RefreshProfile();
                _hints.Set(new KeyHintBar.Hint("SCROLL", "↑ ↓", "↑ ↓"), KeyHintBar.Back(Back));
                break;
        }

        _pages[page].Object.GetOrAdd<PageFade>().Play();
        Choose(_first[page]);
    }

    public void Back()
    {
        if (Busy) return;
        if (_page == Page.Hub)
        {
            // A phone's own back leads out of the game.
            if (Device.IsMobile) AskQuit();
            return;
        }

        MenuSound.Back();
        var from = _page;
        var toLobby = from == Page.Maps && _mapForCoop;
        ShowPage(toLobby ? Page.Host : Page.Hub);
        Choose(toLobby ? _hostMap : from switch { Page.Maps => _play, Page.Host => _hostRow, Page.Join => _joinRow, _ => _profileRow });
    }

    /// <summary>Something lies over the menu and has the keys.</summary>
    private static bool Busy => ConfirmDialog.Blocking || SettingsMenu.Blocking || LoadingScreen.Visible || BootSplash.Showing;

    private void Build()
    {
        var root = MenuKit.Canvas("Canvas", 0, Object.Transform).Rect;
        UiTheme.MenuShade(root, 0.8f);
        UiKit.ScrimSide(root, left: true, width: 0.55f, alpha: 0.82f);
        _dim = MenuKit.FillImage("PageDim", root, Color.Black.WithAlpha(0.55f));
        _safe = MenuKit.Safe(root);
        _all = _safe.Object.Add<CanvasGroup>();
        BuildHub();
        BuildMaps();
        BuildHost();
        BuildJoin();
        BuildProfile();
        _hints = KeyHintBar.Create(_safe, new Vector2(1f, 0f), new Vector2(-64f, 40f), MenuKit.Compact ? 28 : 24);
        var version = UiKit.Text("Version", _safe, Vector2.Zero, Vector2.Zero, new Vector2(96f, 48f), new Vector2(400f, 24f), 18, TextAlign.BottomLeft, MenuKit.Muted);
        version.Raw = true;
        version.Text = $"QUELLOR  v{Device.AppVersion}";
        if (DataFolder.Trouble.Length == 0) return;
        UiKit.Text("Trouble", _safe, Vector2.Zero, Vector2.Zero, new Vector2(96f, 80f), new Vector2(1100f, 30f), 22, TextAlign.BottomLeft, UiTheme.Accent).Text = DataFolder.Trouble;
    }

    private UiRect NewPage(Page page)
    {
        var root = UiKit.Stretch(page.ToString(), _safe);
        root.Object.SetActive(false);
        return _pages[page] = root;
    }

    private void PageTitle(UiRect page, string title)
    {
        UiKit.Text("Title", page, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(96f, -64f), new Vector2(900f, 80f), 60, TextAlign.Left, UiKit.Ink, bold: true).Text = title;
        MenuKit.Rule_(page, "TitleRule", new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(98f, -152f), new Vector2(84f, 4f), UiTheme.Accent);
    }

    private static void Choose(UiSelectable control)
    {
        UiEvents.Select(null);
        UiEvents.Select(control.Object);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => PendingMapSelect = "";
}
