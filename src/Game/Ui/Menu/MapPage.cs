using System.Globalization;

namespace Quellor;

/// <summary>Every map in a list, the chosen one on a card, and START.</summary>
public sealed partial class MapPage : MenuPage
{
    /// <summary>All rows together end above the player's rank.</summary>
    private const float RowsHeight = 720f, TallestRow = 72f, ListRoom = 540f;

    private const float RankAt = 76f, RankHeight = 92f;

    /// <summary>Beside the rows, for what marks them.</summary>
    private const float MarkRoom = 64f;

    /// <summary>A mouse that goes on to the right hasn't arrived.</summary>
    private const float PassSeconds = 0.12f;

    private readonly List<MapRow> _mapRows = [];
    private MenuList? _list;
    private MapInfo _focused = MapCatalog.Get(MapCatalog.DefaultId)!;
    private float _lockFlashUntil;
    private UiButton? _pointed;
    private double _passesUntil;
    private RankPlate _mapRank = null!;

    /// <summary>A lobby wants a map: choosing one leads back there.</summary>
    private bool _forLobby;

    private sealed record MapRow(MapInfo Map, UiButton Button, FocusVisual Look, UiText Name, UiText Tag, UiImage Chosen, UiImage Lock);

    public override string Stage => "Maps";

    protected override string Title => "SELECT MAP";

    protected override UiSelectable First => (_mapRows.Find(static row => row.Map.id == MatchConfig.mapId) ?? _mapRows[0]).Button;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubEntry.Add(new(HubGroup.Play, 0, "PLAY", Play) { Name = "Solo", Icon = HudIcons.Chevron, Detail = Where });
        HubEntry.Add(new(HubGroup.Play, 10, "MAP", static () => Open<MapPage>())
        {
            Name = "MapCard", Shown = static () => MainMenu.PhoneHubOn, Says = static () => Chosen?.displayName.ToUpperInvariant() ?? "SELECT A MAP",
            Detail = static () => Chosen is { } map ? MapSlots.TierTag(map.tier) : "", Picture = static () => Chosen is { } map ? MenuArt.Card(map.id) : null,
        });
    }

    public static void OpenForLobby() => Open<MapPage>(prepare: static page => page._forLobby = true);

    protected override void Build()
    {
        var rows = MenuKit.ForFingers ? Scrolling() : Choices(190f, ListRoom, 6f);
        // Whatever the fire lights up behind them, ranks and names can be read.
        var plate = UiKit.Image("Plate", rows, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.012f, 0.014f, 0.017f, 0.72f), MenuSkin.SweepSprite(right: false));
        plate.Rect.Floats = true;
        plate.Rect.Stretch(-3f * Margin, -16f, -110f, -16f);
        plate.Enabled = !MenuKit.ForFingers;
        foreach (var map in MapSlots.All) _mapRows.Add(BuildMapRow(rows, map));
        _mapRank = RankPlate.Create(UiKit.Rect("YourRank", Safe, Vector2.Zero, Vector2.Zero, new Vector2(Margin, RankAt), new Vector2(ColumnWidth, RankHeight)));
        _mapRank.Object.Get<UiRect>()!.Stretch();
        BuildCard(Safe);
        SquadView.Create(UiKit.Stretch("SquadRoom", Safe).Stretch(Margin + ListRoom + 60f, HintRoom + 76f, CardWidth + 132f, 300f), _forLobby);
        MenuKit.Chain([.. _mapRows.Select(row => row.Button), _start]);
        foreach (var row in _mapRows) (row.Button.Walk, row.Button.Right) = (UiWalk.Explicit, _start);
        // Maps come while one looks at others.
        MapPackDelivery.Changed.Listen(this, _ => RefreshCard());
    }

    /// <summary>Rows for fingers are too high for all maps at once.</summary>
    private UiRect Scrolling()
    {
        var corner = new Vector2(0f, 1f);
        // Some phones keep their lower edge for themselves.
        var height = Math.Min(RowsHeight, Safe.Height - TitleRoom - RankAt - RankHeight);
        var place = UiKit.Image("Maps", Safe, corner, corner, new Vector2(Margin - MarkRoom, -TitleRoom), new Vector2(ListRoom + MarkRoom, height), new Color(0.012f, 0.014f, 0.017f, 0.5f), MenuSkin.SweepSprite(right: false)).Rect;
        _list = MenuList.Create(place, 6f, 240f);
        _list.Content.Object.Get<UiStack>()!.Padding = new Vector4(MarkRoom, 0f, 0f, 0f);
        return _list.Content;
    }

    protected override void OnOpened()
    {
        Refresh();
        MainMenu.RunSaveShowNotice();
        // The next press was meant for a map.
        if (ConfirmDialog.IsOpen) SettleUnread();
        _list.Live()?.Show(First.Object.Get<UiRect>()!);
        base.OnOpened();
    }

    private MapRow BuildMapRow(UiRect rows, MapInfo map)
    {
        var button = Row(rows, "Slot", "", () => SubmitMap(map));
        var rect = button.Object.Get<UiRect>()!;
        rect.SizeDelta = new Vector2(0f, MenuKit.TouchUnits(Math.Min(TallestRow, RowsHeight / MapSlots.All.Count) - 6f, MenuKit.FingerMm));
        // Passing it is not yet choosing it: see FollowMouse.
        button.Object.Get<HoverSelect>()!.Enabled = false;
        var look = button.Object.Get<FocusVisual>()!;
        look.onFocus = focused =>
        {
            if (!focused) return;
            _focused = map;
            RefreshCard();
        };
        var tag = UiKit.Text("Tag", rect, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-24f, 0f), new Vector2(300f, 30f), 20, TextAlign.Right, UiTheme.InkDim, bold: true);
        var chosen = UiKit.Image("Chosen", rect, new Vector2(0f, 0.5f), new Vector2(0.5f), new Vector2(-42f, 0f), new Vector2(12f), UiTheme.Accent);
        chosen.Rect.Rotation = 45f;
        var locked = UiKit.Image("Lock", rect, new Vector2(0f, 0.5f), new Vector2(0.5f), new Vector2(-42f, 0f), new Vector2(22f), UiTheme.InkFaint, HudIcons.Get(HudIcons.Lock));
        MenuKit.Rule_(rect, "Rule", Vector2.Zero, Vector2.Zero, new Vector2(0f, -3f), new Vector2(ListRoom, 1f), UiKit.Ink.WithAlpha(0.08f));
        return new MapRow(map, button, look, look.label!, tag, chosen, locked);
    }

    public void Refresh()
    {
        _mapRank.Refresh();
        foreach (var row in _mapRows)
        {
            var open = row.Map.Unlocked;
            row.Name.Text = open ? row.Map.displayName.ToUpperInvariant() : "CLASSIFIED";
            row.Look.locked = !open;
            row.Look.Apply();
            row.Lock.Enabled = !open && row.Lock.Sprite is not null;
            row.Chosen.Enabled = open && row.Map.id == MatchConfig.mapId;
            if (row.Map.id == MatchConfig.mapId) _focused = row.Map;
        }

        RefreshCard();
    }

    protected override void Animate()
    {
        var left = _lockFlashUntil - Clock.UnscaledTime;
        FollowMouse();
        _cardLock.Color = left > 0f ? Color.Lerp(UiKit.Danger, UiTheme.Accent, MathF.Abs(Maths.Repeat(left * 8f, 2f) - 1f)) : UiTheme.Accent;
    }

    /// <summary>On its way to the card of one map, a mouse passes the rows of others. Only where it rests or turns to them are they meant.</summary>
    private void FollowMouse()
    {
        if (Mouse.Delta.LengthSquared() >= 1f)
        {
            _pointed = _mapRows.Find(static row => row.Button.Hovered)?.Button;
            _passesUntil = Mouse.Delta.X > MathF.Abs(Mouse.Delta.Y) * 0.5f ? Clock.RealTime + PassSeconds : 0;
        }

        if (!Ready || _pointed.Live() is not { Hovered: true } row || Clock.RealTime < _passesUntil) return;
        _pointed = null;
        UiEvents.Select(row.Object);
    }

    /// <summary>Tiles show the map beside PLAY, so that it may lead right into a match.</summary>
    private static void Play()
    {
        if (MainMenu.PhoneHubOn && Chosen is not null) MainMenu.SubmitChosenMap();
        else Open<MapPage>();
    }

    private static MapInfo? Chosen => MapCatalog.Playable(MatchConfig.mapId);

    private static string Where()
    {
        if (Chosen is not { } map) return "";
        var name = map.displayName.ToUpperInvariant();
        if (RunSave.Peek(map.id) is { } run) return $"{RunSaveRules.ResumeLabel(run.wavesCleared)}  ·  {name}";
        return Profile.BestWave(map) is > 0 and var best ? string.Create(CultureInfo.InvariantCulture, $"{name}  ·  BEST WAVE {best}") : name;
    }

    /// <summary>A finger first looks at a map; keys and mouse go right in.</summary>
    private void SubmitMap(MapInfo map)
    {
        if (!map.Unlocked)
        {
            _lockFlashUntil = Clock.UnscaledTime + 0.6f;
            MenuSound.Refuse();
            return;
        }

        MainMenu.Choose(map);
        Refresh();
        if (MenuInput.Last != MenuDevice.Touch) ConfirmMap(fromRow: true);
    }

    /// <summary>Into the match, or back to the lobby that wanted a map.</summary>
    private void ConfirmMap(bool fromRow)
    {
        if (_forLobby)
        {
            if (_focused.Unlocked) MainMenu.Choose(_focused);
            Back();
        }
        else if (fromRow) MainMenu.SubmitChosenMap();
        else MainMenu.StartNewRun(_focused.id, card: 0);
    }
}
