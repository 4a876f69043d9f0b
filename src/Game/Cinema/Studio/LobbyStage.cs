namespace Quellor;

/// <summary>
/// Who goes into the next match, side by side: the player with his squad, or both players of a lobby with the companions they bring. Whoever comes walks
/// in, whoever goes walks out.
/// </summary>
public sealed class LobbyStage : Component
{
    /// <summary>Places. Alone, the last two are those of the second and third companion.</summary>
    public const int You = 0, YourCompanion = 1, Partner = 2, PartnerCompanion = 3;

    private const int Places = 4;

    /// <summary>Seconds for which somebody shows that he is ready.</summary>
    private const float ReadyFor = 1.5f;

    /// <summary>Metres beside the place at which somebody comes in; nearer when he takes somebody's place, further for a companion, who comes behind.</summary>
    private const float WalksIn = 3.4f, TakesOver = 2.55f, CompanionBehind = 1.1f, WalksOut = 4.6f;

    private const float LeavesFaster = 1.15f, CameraHeight = 1.2f;

    private readonly Seat[] _seats = new Seat[Places];
    private CineStage _stage = null!;
    private Layout _layout;
    private bool _quiet = true;

    /// <summary>The player and his squad; both players close together; both on a wide screen.</summary>
    public enum Layout { Alone, Pair, Wide }

    /// <summary>Who stands in a place.</summary>
    /// <param name="Unknown">Somebody is expected whom nobody knows yet: a dark figure.</param>
    /// <param name="Companion">Null for a player.</param>
    /// <param name="Outfit">Of a player; see <see cref="OutfitDefs"/>.</param>
    /// <param name="Gun">Of a player. Companions have their own.</param>
    public readonly record struct Occupant(bool Present, bool Unknown = false, CompanionKind? Companion = null, byte Outfit = 0, WeaponData? Gun = null, bool Ready = false)
    {
        public bool IsSameBody(in Occupant other) => (Present, Unknown, Companion) == (other.Present, other.Unknown, other.Companion);
    }

    private sealed class Seat(Vector3 at, float yaw, float side)
    {
        public readonly Vector3 At = at;
        public readonly float Yaw = yaw;

        /// <summary>From which he comes: -1 the left, 1 the right.</summary>
        public readonly float Side = side;

        public Occupant Who;
        public CineFigure? Figure, Leaving;

        /// <summary>Seconds for which he still shows that he is ready.</summary>
        public float ReadyLeft;
    }

    /// <param name="place">Filled by the picture.</param>
    public static LobbyStage Create(UiRect place, Layout layout) => place.Object.Add<LobbyStage>(made => made._layout = layout);

    /// <summary>Says who stands there. Saying it again changes nothing.</summary>
    public void Set(int place, in Occupant who)
    {
        var seat = _seats[place];
        if (seat.Who == who) return;
        var before = seat.Who;
        seat.Who = who;
        if (!before.IsSameBody(who))
        {
            Leave(seat, before);
            if (who.Present) Enter(seat, takesOver: before is { Present: true, Unknown: false });
        }
        else if (seat.Figure.Live() is { } figure && who.Companion is null && !who.Unknown)
        {
            figure.Wear(who.Outfit);
            if (who.Gun != before.Gun) Arm(seat);
        }

        // Whoever comes ready has shown it to nobody here.
        if (!who.Ready || !before.IsSameBody(who)) seat.ReadyLeft = 0f;
        else if (!before.Ready) seat.ReadyLeft = ReadyFor;
        Pose(seat);
    }

    /// <summary>Where somebody's feet are, in units of the picture's place, for a name below them.</summary>
    public Vector2 FeetOf(int place) => _stage.PlaceOf(_seats[place].At);

    /// <summary>Just above somebody's head.</summary>
    public Vector2 HeadOf(int place) => _stage.PlaceOf(_seats[place].At + Vector3.UnitY * 1.95f);

    protected override void OnCreated()
    {
        _stage = CineStage.Create(Object.Get<UiRect>()!);
        _stage.Watch(new Vector3(0f, CameraHeight, -6.4f), new Vector3(0f, 0.95f, 0.1f), 22f, WidthOf(_layout));
        _stage.Ground(new Vector3(0f, 0f, 0.2f), new Vector2(WidthOf(_layout) + 1f, 2.2f));
        foreach (var (i, seat) in SeatsOf(_layout).Index()) _seats[i] = seat;
    }

    protected override void OnUpdate()
    {
        // Whoever is there when the page opens has been there before.
        _quiet = false;
        foreach (var seat in _seats)
        {
            if (seat.Leaving is { Arrived: true } gone)
            {
                if (gone.Exists()) gone.Object.Destroy();
                seat.Leaving = null;
                if (seat.Who is { Present: true, Unknown: true } && !seat.Figure.Exists()) Enter(seat, takesOver: false);
            }

            if (seat.ReadyLeft <= 0f || !MenuCine.Live || (seat.ReadyLeft -= Clock.UnscaledDelta) > 0f) continue;
            Pose(seat);
        }
    }

    /// <summary>Metres from the outermost elbow to the other.</summary>
    private static float WidthOf(Layout layout) => layout switch { Layout.Alone => 5f, Layout.Wide => 6.8f, _ => 5.7f };

    private static Seat[] SeatsOf(Layout layout) => layout switch
    {
        Layout.Alone => [new(new(0.62f, 0f, 0f), 186f, -1f), new(new(-0.62f, 0f, 0.3f), 172f, -1f), new(new(-1.86f, 0f, 0.4f), 168f, -1f), new(new(1.86f, 0f, 0.4f), 192f, 1f)],
        Layout.Wide => [new(new(-0.95f, 0f, 0f), 174f, -1f), new(new(-2.75f, 0f, 0.3f), 166f, -1f), new(new(0.95f, 0f, 0f), 186f, 1f), new(new(2.75f, 0f, 0.3f), 194f, 1f)],
        _ => [new(new(-0.75f, 0f, 0f), 174f, -1f), new(new(-2.15f, 0f, 0.35f), 168f, -1f), new(new(0.75f, 0f, 0f), 186f, 1f), new(new(2.15f, 0f, 0.35f), 192f, 1f)],
    };

    /// <summary>Gun up while he shows that he is ready; a still keeps showing it.</summary>
    private static void Pose(Seat seat)
    {
        if (!seat.Figure.Exists()) return;
        var shows = seat.Who is { Ready: true, Unknown: false } && (seat.ReadyLeft > 0f || !MenuCine.Live);
        seat.Figure.AimAt(shows ? new Vector3(seat.At.X + 2.2f * seat.Side, 1.75f, seat.At.Z - 9f) : null);
    }

    /// <summary>The player's own gun looks as in his matches. Nobody is told here how others' do.</summary>
    private void Arm(Seat seat) => seat.Figure!.Take(seat.Who.Gun, camo: seat == _seats[You] ? GunProgress.CamoShown(seat.Who.Gun, pickedUp: false) : 0);

    private void Leave(Seat seat, in Occupant who)
    {
        var figure = seat.Figure;
        if (!figure.Exists()) return;
        if (seat.Leaving.Exists()) seat.Leaving.Object.Destroy();
        (seat.Leaving, seat.Figure) = (null, null);
        if (_quiet || !_stage.Moves || !who.Present || who.Unknown)
        {
            figure.Object.Destroy();
            _stage.Changed();
            return;
        }

        seat.Leaving = figure;
        figure.AimAt(null);
        figure.WalkTo(seat.At + new Vector3(WalksOut * seat.Side, 0f, 0.3f), speed: LeavesFaster * CineFigure.WalkSpeed);
    }

    private void Enter(Seat seat, bool takesOver)
    {
        var who = seat.Who;
        if (who.Unknown && seat.Leaving.Exists()) return;
        var figure = seat.Figure = who.Companion is { } kind ? CineFigure.Companion(_stage, kind) : CineFigure.Player(_stage, who.Outfit, who.Gun);
        if (who.Unknown) figure.Darken();
        if (who.Companion is null) Arm(seat);
        if (_quiet || !_stage.Moves || who.Unknown)
        {
            figure.Stand(seat.At, seat.Yaw);
            return;
        }

        var from = (takesOver ? TakesOver : WalksIn) + (who.Companion is null ? 0f : CompanionBehind);
        figure.Stand(seat.At + new Vector3(from * seat.Side, 0f, 0.25f), -90f * seat.Side);
        figure.WalkTo(seat.At, seat.Yaw);
    }
}
