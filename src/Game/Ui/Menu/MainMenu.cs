namespace Quellor;

/// <summary>The first page before and between matches: the ways on over a living scene, and how far the player has come.</summary>
public sealed partial class MainMenu : MenuScreen
{
    public enum Page { Hub, Maps, Host, Join, Profile }

    private const string MapKey = "zorvik.map";
    private const float PlateWidth = 560f, ColumnTop = 306f, ColumnFoot = 52f;

    /// <summary>Seconds in which the scene gets darker behind a page.</summary>
    private const float DimsIn = 0.3f;

    /// <summary>Seconds after which the page says anew what holds: news comes while it is open.</summary>
    private const double RefreshEvery = 1;

    private Canvas _shades = null!;
    private UiImage _scrim = null!;
    private UiImage _dim = null!;
    private HubView _hub = null!;
    private HubCard _card = null!;
    private LocText _trouble = null!;
    private double _refreshAt;

    /// <summary>The player's day. Whoever leaves the menu open comes back to it on another one, which has a supply of its own.</summary>
    private string _visitedOn = "";

    /// <summary>1 while a page is open over the scene, and darkens it.</summary>
    private float _paged;

    /// <summary>The map whose page opens with the menu; empty for none.</summary>
    public static string PendingMapSelect { get; set; } = "";

    /// <summary>Fingers get tiles in place of rows.</summary>
    public static bool PhoneHubOn => Device.IsMobile;

    public override string Stage => PhoneHubOn ? "Tiles" : "Hub";

    protected override int Layer => 0;

    protected override bool Stays => true;

    protected override UiSelectable First => _hub.First;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Program, 90, "QUIT", AskQuit) { Name = "Quit", Shown = static () => !Device.IsMobile });

    protected override void BuildBackdrop()
    {
        _shades = MenuKit.Canvas("Shades", -10, Object.Transform);
        UiTheme.MenuShade(_shades.Rect, 0.8f);
        _scrim = UiKit.ScrimSide(_shades.Rect, left: true, width: 0.55f);
        _dim = MenuKit.FillImage("PageDim", _shades.Rect, Color.Clear);
        _still = BlurBackdrop.Create(Root, "Still", sharp: true);
    }

    protected override void Build()
    {
        GameSettings.Load();
        LoadingScreen.Ensure();
        if (MapCatalog.Playable(Preferences.GetString(MapKey, MatchConfig.mapId)) is { } map) MatchConfig.mapId = map.id;
        if (PhoneHubOn) BuildTiles();
        else BuildColumn();
        BuildFoot();
        Hints.Set(KeyHintBar.Select, new KeyHintBar.Hint("SETTINGS", "O", "Y", OpenSettings, "o", "north"));
    }

    private void BuildColumn()
    {
        _hub = HubColumn.Create(UiKit.Stretch("Column", Safe).Stretch(Margin, ColumnFoot, Margin, ColumnTop));
        var top = new Vector2(0f, 1f);
        UiTheme.EmblemImage(Safe, "Emblem", top, top, new Vector2(Margin - 8f, -118f), 124f);
        var title = UiKit.Text("Name", Safe, top, top, new Vector2(Margin + 132f, -116f), new Vector2(700f, 130f), 108, TextAlign.Left, UiKit.Ink, bold: true);
        (title.Raw, title.Tracking, title.Text) = (true, 0.06f, "QUELLOR");
        MenuKit.Rule_(Safe, "Line", top, top, new Vector2(Margin, -268f), new Vector2(HubColumn.Width, 2f), UiTheme.AccentA(0.6f));
        _card = HubCard.Create(Safe, rises: true);
        _card.Object.Get<UiRect>()!.Place(Vector2.One, Vector2.One, new Vector2(-64f, -64f), new Vector2(PlateWidth, 0f));
    }

    private void BuildTiles()
    {
        _card = HubCard.Create(Safe, rises: false, PhoneHubLayout.CardHeight);
        _hub = PhoneHub.Create(UiKit.Stretch("Tiles", Safe), _card.Object.Get<UiRect>()!);
        // Every one of them can be seen already.
        Hints.Object.SetActive(false);
    }

    protected override void OnStarted()
    {
        BeginVisit(continueDue: !_continueOffered);
        Open();
        MenuMusic.Play();
        ProfilePage.DrawIcons(this);
        Object.Add<FindCoop>();
        InviteService.MenuOpened();
        CodeService.MenuOpened();
        // After a match, both players of a room may come back here together.
        var inRoom = Net.IsRunning && NetSession.I.Live() is { Kind: not (SessionKind.None or SessionKind.Solo) };
        // The later start was picked for that room alone.
        if (!inRoom) CoopCheckpoint.Reset();
        if (inRoom) ShowPage(Net.IsServer ? Page.Host : Page.Join);
        else if (NetSession.HasWayBack) ShowPage(Page.Join);
        if (PendingMapSelect.Length == 0) return;
        // Whoever wanted another map gets to the maps, even if that one is unknown here.
        if (MapCatalog.Get(PendingMapSelect) is { } map) MatchConfig.mapId = map.id;
        PendingMapSelect = "";
        ShowPage(Page.Maps);
    }

    protected override void OnOpened()
    {
        Refresh();
        ComeIn();
    }

    protected override void OnUncovered() => Refresh();

    /// <summary>A phone's own back leads out of the game.</summary>
    protected override void Back()
    {
        if (Device.IsMobile) AskQuit();
    }

    protected override void Animate()
    {
        MenuStage.I.Live()?.GoTo(StageNow);
        var onPage = Find<MenuPage>().Exists();
        _paged = Maths.MoveTowards(_paged, onPage ? 1f : 0f, Clock.UnscaledDelta / DimsIn);
        _dim.Color = Color.Black.WithAlpha(0.28f * _paged);
        // Tiles stand on plates of their own.
        _scrim.Color = Color.Black.WithAlpha(PhoneHubOn ? 0.82f * _paged : 0.82f);
        HoldStill(onPage);
        // A slow frame mustn't ask anew what was just answered.
        if (!Ready || ConfirmDialog.Answering) return;
        if (!_continueOffered)
        {
            if (SupplyComesFirst) _refreshAt = 0;
            else RunSaveOfferContinue();
        }

        if (!Ready || Clock.RealTime < _refreshAt) return;
        Refresh();
        if (_visitedOn != LiveRuz.Today) BeginVisit(HubPopups.ContinueReserved);
        HubPopups.OpenNext();
    }

    private void BeginVisit(bool continueDue)
    {
        _visitedOn = LiveRuz.Today;
        HubPopups.NewVisit(continueDue);
    }

    private void Refresh()
    {
        _refreshAt = Clock.RealTime + RefreshEvery;
        _hub.Refresh();
        _card.Refresh();
        // A disk can fill up at any time.
        _trouble.Text = DataFolder.Trouble;
    }

    private void BuildFoot()
    {
        var (left, foot) = PhoneHubOn ? (PhoneHubLayout.Margin, 14f) : (Margin, 24f);
        var version = UiKit.Text("Version", Safe, Vector2.Zero, Vector2.Zero, new Vector2(left, foot), new Vector2(200f, 24f), 18, TextAlign.BottomLeft, MenuKit.Muted);
        version.Raw = true;
        version.Text = $"QUELLOR  v{Device.AppVersion}";
        _trouble = UiKit.Text("Trouble", Safe, Vector2.Zero, Vector2.Zero, new Vector2(left + 220f, foot - 2f), new Vector2(1000f, 30f), 22, TextAlign.BottomLeft, UiTheme.Accent);
        MenuSkin.OneLine(_trouble);
    }

    private static void OpenSettings()
    {
        MenuSound.Confirm();
        SettingsMenu.Open();
    }

    private static void AskQuit() => ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", Device.Quit, null, danger: true);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (PendingMapSelect, _continueOffered) = ("", false);
}
