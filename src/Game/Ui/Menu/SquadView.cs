namespace Quellor;

/// <summary>Who comes along to the map that is being chosen, where a wide screen has room for them. For a lobby each player brings one.</summary>
public sealed class SquadView : Component
{
    private const float LeastRoom = 520f, MostWidth = 640f, HeaderHeight = 56f;

    private static readonly Vector2 Top = new(0f, 1f), Foot = new(0.5f, 0f);

    private UiRect _place = null!, _panel = null!, _figures = null!;
    private (LocText Name, LocText Line) _you, _mates;
    private LobbyStage? _stage;
    private bool _forLobby;

    /// <param name="place">All the room there is.</param>
    public static SquadView Create(UiRect place, bool forLobby) => place.Object.Add<SquadView>(view => (view._place, view._forLobby) = (place, forLobby));

    protected override void OnCreated()
    {
        _panel = UiKit.Image("Squad", _place, Foot, Foot, Vector2.Zero, Vector2.Zero, new Color(0.014f, 0.017f, 0.02f, 0.95f)).Rect;
        var title = UiKit.Text("Title", _panel, Top, Top, new Vector2(22f, -10f), new Vector2(400f, 40f), 26, TextAlign.Left, UiKit.Ink, bold: true);
        title.Text = "YOUR SQUAD";
        _figures = UiKit.Stretch("Figures", _panel).Stretch(0f, StagingView.PlateHeight, 0f, HeaderHeight);
        (_you, _mates) = (Plate("You", 0.5f), Plate("Mates", 0f));
        UiTheme.FramePanel(_panel, 22f, -6f);
        CompanionRoster.Changed.Listen(this, Refresh);
        PlayerOutfits.Changed.Listen(this, Refresh);
        Arrange();
    }

    protected override void OnUpdate() => Arrange();

    /// <summary>Companions stand on the left.</summary>
    private (LocText Name, LocText Line) Plate(string name, float from)
    {
        var room = UiKit.Rect(name, _panel, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero);
        (room.AnchorMin, room.AnchorMax) = (new Vector2(from, 0f), new Vector2(from + 0.5f, 0f));
        (room.OffsetMin, room.OffsetMax) = (new Vector2(12f, 0f), new Vector2(-12f, StagingView.PlateHeight));
        return (StagingView.Line(room, "Name", 26, 28f), StagingView.Line(room, "Line", 18, 66f));
    }

    /// <summary>The window may have become wider or narrower.</summary>
    private void Arrange()
    {
        var fits = _place.Width >= LeastRoom;
        _panel.Object.SetActive(fits);
        if (!fits) return;
        _panel.SizeDelta = new Vector2(Math.Min(_place.Width, MostWidth), _place.Height);
        if (!_stage.Exists())
        {
            _stage = LobbyStage.Create(UiKit.Stretch("Stage", _figures), LobbyStage.Layout.Alone);
            Refresh();
        }
    }

    private void Refresh()
    {
        if (!_stage.Exists()) return;
        var you = LobbyPresence.Local;
        CompanionDef[] mates = [.. CompanionRoster.Slots().Where(static place => place.Comes).Take(_forLobby ? 1 : SquadSlots.Max).Select(static place => CompanionDefs.Get(place.kind))];
        _stage.Set(LobbyStage.You, new(Present: true, Outfit: you.Outfit, Gun: EnemyLoadout.W(you.Weapon) ?? StagingView.Usual));
        for (var i = 0; i < SquadSlots.Max; i++) _stage.Set(LobbyStage.YourCompanion + i, new(Present: i < mates.Length, Companion: i < mates.Length ? mates[i].kind : null));
        (_you.Name.Raw, _you.Name.Text, _you.Line.Text) = (true, GameSettings.ReadCallsign(you.Callsign), Profile.RankTitleUpper(you.Rank));
        (_mates.Name.Raw, _mates.Name.Text) = (true, string.Join("  ·  ", mates.Select(static mate => mate.displayName.ToUpperInvariant())));
        _mates.Line.Text = mates is [var only] ? only.roleName : "";
        _mates.Name.Color = mates is [var one] ? one.accent : UiKit.Ink;
    }
}
