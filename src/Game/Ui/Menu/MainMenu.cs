namespace Quellor;

/// <summary>
/// The menu before and between matches: a column over a live scene, and pages that it leads to. Everything is built when the scene
/// starts; only what it says is refreshed.
/// </summary>
public sealed partial class MainMenu : MenuScreen
{
    public enum Page { Hub, Maps, Host, Join, Profile }

    private const string MapKey = "zorvik.map";
    private const float ColumnWidth = 480f;

    private readonly Dictionary<Page, UiRect> _pages = [];
    private readonly Dictionary<Page, UiSelectable> _first = [];

    /// <summary>Where keys and pads were on a page when it was left.</summary>
    private readonly Dictionary<Page, UiSelectable?> _left = [];

    private UiImage _dim = null!;
    private Page _page;

    /// <summary>The map whose page opens with the menu; empty for none.</summary>
    public static string PendingMapSelect { get; set; } = "";

    public Page Shown => _page;

    protected override int Layer => 0;

    protected override bool Stays => true;

    protected override UiSelectable? First => _first.GetValueOrDefault(_page);

    public void ShowPage(Page page)
    {
        if (page == Page.Host && !CoopUnlock.CanHost)
        {
            MenuSound.Refuse();
            ConfirmDialog.Notice(CoopUnlock.LockedTitle, CoopUnlock.LockedBody, "OK", null);
            return;
        }

        LeaveLobby(page);
        _left[_page] = Focused;
        _page = page;
        foreach (var (key, root) in _pages) root.Object.SetActive(key == page);
        _dim.Color = Color.Black.WithAlpha(page == Page.Hub ? 0f : 0.28f);
        switch (page)
        {
            case Page.Hub:
                RefreshHub();
                Hints.Set(KeyHintBar.Select, new KeyHintBar.Hint("SETTINGS", "O", "Y", OpenSettings, "o", "north"));
                break;
            case Page.Maps:
                RefreshMapList();
                RunSaveShowNotice();
                break;
            case Page.Host:
                OpenLobby();
                Hints.Set(KeyHintBar.Select, KeyHintBar.Back(Back));
                break;
            case Page.Join:
                OpenJoin();
                Hints.Set(KeyHintBar.Select, KeyHintBar.Back(Back));
                break;
            case Page.Profile:
                RefreshProfile();
                _hintsScroll = null;
                break;
        }

        _pages[page].Object.GetOrAdd<PageFade>().Play();
        Settle();
        Focus(First);
    }

    /// <summary>To where the page was opened from, and to the row that did.</summary>
    protected override void Back()
    {
        if (_page == Page.Hub)
        {
            // A phone's own back leads out of the game.
            if (Device.IsMobile) AskQuit();
            return;
        }

        MenuSound.Back();
        ShowPage(_page == Page.Maps && _mapForCoop ? Page.Host : Page.Hub);
        Focus(_left.GetValueOrDefault(_page) is { Running: true } row ? row : First);
    }

    protected override void BuildBackdrop()
    {
        UiTheme.MenuShade(Root, 0.8f);
        UiKit.ScrimSide(Root, left: true, width: 0.55f, alpha: 0.82f);
        _dim = MenuKit.FillImage("PageDim", Root, Color.Black.WithAlpha(0.55f));
    }

    protected override void Build()
    {
        GameSettings.Load();
        LoadingScreen.Ensure();
        if (MapCatalog.Playable(Preferences.GetString(MapKey, MatchConfig.mapId)) is { } map) MatchConfig.mapId = map.id;
        BuildHub();
        BuildMaps();
        BuildHost();
        BuildJoin();
        BuildProfile();
        var version = UiKit.Text("Version", Safe, Vector2.Zero, Vector2.Zero, new Vector2(Margin, 24f), new Vector2(200f, 24f), 18, TextAlign.BottomLeft, MenuKit.Muted);
        version.Raw = true;
        version.Text = $"QUELLOR  v{Device.AppVersion}";
        if (DataFolder.Trouble.Length == 0) return;
        var trouble = UiKit.Text("Trouble", Safe, Vector2.Zero, Vector2.Zero, new Vector2(Margin + 220f, 22f), new Vector2(1000f, 30f), 22, TextAlign.BottomLeft, UiTheme.Accent);
        MenuSkin.OneLine(trouble);
        trouble.Text = DataFolder.Trouble;
    }

    protected override void OnStarted()
    {
        Open();
        MenuMusic.Play();
        if (MapCatalog.Get(PendingMapSelect) is { } map) MatchConfig.mapId = map.id;
        // Whoever wanted another map gets to the maps, even if that one is unknown here.
        ShowPage(PendingMapSelect.Length > 0 ? Page.Maps : Page.Hub);
        PendingMapSelect = "";
    }

    protected override void Animate()
    {
        MenuStage.I.Live()?.GoTo(SettingsMenu.IsOpen ? "Settings" : MenuScreen.Find<OutfitPage>().Exists() ? "Outfit" : _page.ToString());
        GrowLadder(1);
        if (_page == Page.Hub) RunSaveOfferContinue();
        if (_page == Page.Maps) TickMaps();
        if (_page == Page.Host) RefreshLobby();
        if (_page == Page.Join) RefreshJoin();
        if (_page == Page.Profile) HintLadder();
    }

    private UiRect NewPage(Page page, string title)
    {
        var root = UiKit.Stretch(page.ToString(), Safe);
        root.Object.SetActive(false);
        if (title.Length > 0) MenuKit.PageTitle(root, title);
        return _pages[page] = root;
    }

    /// <summary>The rows and buttons of a page, one below the other from its left edge.</summary>
    private static UiRect Choices(UiRect page, float top, float width = ColumnWidth, float gap = 4f)
    {
        var corner = new Vector2(0f, 1f);
        var column = page.Column(gap).Place(corner, corner, new Vector2(Margin, -top), new Vector2(width, 0f));
        column.Object.Get<UiStack>()!.FitSelf = true;
        return column;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (PendingMapSelect, _continueOffered) = ("", false);
}
