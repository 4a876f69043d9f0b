/*
 * Shows the player and the AI companions who would come along as figures side by side, with a name
 * and a second line under each. OnCreated builds the panel and its text rooms once. Arrange then
 * runs every frame to follow the size of the given place, and creates the LobbyStage the first
 * time there is room for it. Refresh fills stage and texts whenever the roster or the outfits
 * change, and does nothing while there is no stage. One index means the same person in _people and
 * on the stage.
 */
namespace Quellor;

/// <summary>Who comes along to the map that is being chosen, where a wide screen has room for them. For a lobby each player brings one.</summary>
public sealed class SquadView : Component
{
    private const float LeastRoom = 520f, MostWidth = 800f, HeaderHeight = 56f;

    private static readonly Vector2 Top = new(0f, 1f), Foot = new(0.5f, 0f);

    private UiRect _place = null!, _panel = null!, _figures = null!;
    /// <summary>
    /// Index 0 is the player, and index i from 1 up is the companion at mates[i - 1].
    /// </summary>
    private readonly (UiRect Room, LocText Name, LocText Line)[] _people = new (UiRect, LocText, LocText)[1 + SquadSlots.Max];
    private LocText _count = null!;
    private LobbyStage? _stage;
    private bool _forLobby;

    /// <param name="place">All the room there is.</param>
    public static SquadView Create(UiRect place, bool forLobby) => place.Object.Add<SquadView>(view => (view._place, view._forLobby) = (place, forLobby));

    protected override void OnCreated()
    {
        _panel = UiKit.Image("Squad", _place, Foot, Foot, Vector2.Zero, Vector2.Zero, new Color(0.014f, 0.017f, 0.02f, 0.95f)).Rect;
        var title = UiKit.Text("Title", _panel, Top, Top, new Vector2(22f, -10f), new Vector2(400f, 40f), 26, TextAlign.Left, UiKit.Ink, bold: true);
        title.Text = "YOUR SQUAD";
        _count = UiKit.Text("Count", _panel, Vector2.One, Vector2.One, new Vector2(-22f, -10f), new Vector2(300f, 40f), 18, TextAlign.Right, UiTheme.InkDim, bold: true);
        _figures = UiKit.Stretch("Figures", _panel).Stretch(0f, StagingView.PlateHeight, 0f, HeaderHeight);
        for (var i = 0; i < _people.Length; i++)
        {
            var room = UiKit.Rect("Person", _panel, Vector2.Zero, Foot, Vector2.Zero, new Vector2(0f, StagingView.PlateHeight));
            _people[i] = (room, StagingView.Line(room, "Name", 24, 28f), StagingView.Line(room, "Line", 17, 64f));
            // Four stand so close on a phone that nobody could read it.
            _people[i].Line.Enabled = !MenuKit.Compact;
        }

        UiTheme.FramePanel(_panel, 22f, -6f);
        CompanionRoster.Changed.Listen(this, Refresh);
        PlayerOutfits.Changed.Listen(this, Refresh);
        Arrange();
    }

    protected override void OnUpdate() => Arrange();

    /// <summary>The window may have become wider or narrower.</summary>
    private void Arrange()
    {
        // Below 520 wide the panel is switched off and nothing is laid out. An existing stage is
        // kept for when there is room again.
        var fits = _place.Width >= LeastRoom;
        _panel.Object.SetActive(fits);
        if (!fits) return;
        _panel.SizeDelta = new Vector2(Math.Min(_place.Width, MostWidth), _place.Height);
        // Calls of Refresh before this point returned early for want of a stage, so a new one has
        // to be filled here at once.
        if (!_stage.Exists())
        {
            _stage = LobbyStage.Create(UiKit.Stretch("Stage", _figures), LobbyStage.Layout.Alone);
            Refresh();
        }

        // A quarter of the panel less a gap: 800 wide gives rooms of 190, whose middles are then
        // held between 95 and 705 so that no text leaves the panel.
        var width = 0.25f * _panel.Width - 10f;
        for (var i = 0; i < _people.Length; i++)
        {
            _people[i].Room.SizeDelta = new Vector2(width, StagingView.PlateHeight);
            _people[i].Room.Position = new Vector2(Math.Clamp(_stage.FeetOf(i).X, 0.5f * width, _panel.Width - 0.5f * width), 0f);
        }
    }

    private void Refresh()
    {
        if (!_stage.Exists()) return;
        var you = LobbyPresence.Local;
        var mates = CompanionRoster.Coming(solo: !_forLobby);
        _count.Text = mates.Length > 0 ? $"AI SQUAD  ·  {Numbers.Of(mates.Length)}" : "";
        _stage.Set(LobbyStage.You, new(Present: true, Outfit: you.Outfit, Gun: EnemyLoadout.W(you.Weapon) ?? StagingView.Usual));
        (_people[0].Name.Raw, _people[0].Name.Text, _people[0].Line.Text) = (true, GameSettings.ReadCallsign(you.Callsign), Profile.RankTitleUpper(you.Rank));
        for (var i = 1; i < _people.Length; i++)
        {
            // Places beyond the last companion get null, which clears figure and texts. With one
            // companion, index 1 shows mates[0] and the others are emptied.
            var mate = i <= mates.Length ? mates[i - 1] : null;
            _stage.Set(i, new(Present: mate is not null, Companion: mate?.kind));
            (_people[i].Name.Text, _people[i].Name.Color, _people[i].Line.Text) = (mate?.displayName.ToUpperInvariant() ?? "", mate?.accent ?? UiKit.Ink, mate?.roleName ?? "");
        }
    }
}
