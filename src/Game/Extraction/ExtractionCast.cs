namespace Quellor;

/// <summary>
/// Plays the squad in the last film: figures that look like everybody who fought run to the helicopter, sit down in its open door and fly away
/// with it. Each peer has its own, and they are gone with whoever made them.
/// </summary>
public sealed partial class ExtractionCast : Component
{
    /// <summary>The middle of the door along the cabin, and the cabin's floor, as the helicopter sees them.</summary>
    public const float DoorZ = 1.5f, FloorY = -0.78f;

    private const int Most = 6;

    private const int PlayerRank = 1;

    /// <summary>Metres from the middle of the cabin at which they arrive.</summary>
    private const float DoorSide = 1.6f;

    /// <summary>Everybody arrives a moment before the door closes on the run.</summary>
    private const float RunSeconds = OutroTimeline.BoardAt - 0.25f, UsualSpeed = 4.9f, Slowest = 2.4f, Fastest = 6.2f;

    /// <summary>Degrees a second by which they turn where their way does.</summary>
    private const float TurnRate = 240f;

    private const float Sight = 18f, MeshNear = 3f;

    /// <summary>Seconds of the film in which somebody may still be missing.</summary>
    private const float Latecomers = 0.5f;

    /// <summary>Metres behind whoever starts that the camera needs.</summary>
    private const float CameraRoom = 6f;

    /// <summary>Metres around the helicopter in which they run, and the camera behind them.</summary>
    internal const float RunsWithin = DoorSide + RunSeconds * UsualSpeed + CameraRoom;

    /// <summary>In the cabin, for a door on the right: two in it, three behind them, one at the back.</summary>
    private static readonly Vector3[] Seats =
    [
        new(0.82f, FloorY, 1.12f), new(0.82f, FloorY, 1.9f), new(0.02f, FloorY, 1.5f), new(0.02f, FloorY, 2.25f), new(0.02f, FloorY, 0.8f), new(-0.72f, FloorY, 1.15f),
    ];

    private static readonly Vector3 Eye = new(0f, 1.2f, 0f);

    private static readonly float[] StartAngles = [0f, 25f, -25f, 50f, -50f, 75f, -75f];

    private readonly List<Actor> _actors = new(Most);
    private readonly HashSet<Combatant> _squad = [];
    private readonly NavigationPath _path = new();
    private Vector3 _zone, _ahead, _right;
    private Transform? _ship;
    private bool _aboard;
    private int _made;

    /// <summary>1 for a door on the right, -1 for one on the left.</summary>
    public int DoorSign { get; private set; } = 1;

    private Vector3 Door => _zone + _ahead * DoorZ;

    /// <summary>Where they arrive.</summary>
    private Vector3 Sill => Door + _right * (DoorSign * DoorSide);

    private sealed class Actor
    {
        public required Action<SceneObject> Dress;

        /// <summary>As he stands there now, gun in hand.</summary>
        public required Func<PlayerBody.State> Holds;

        /// <summary>Who sits where: squad mates in the door, then players, whoever carries a shield at the back.</summary>
        public required int Rank;

        public readonly List<Vector3> Way = new(8);
        public PlayerBody.State State;
        public float Delay, Speed;
        public Vector3 Seat;
        public PlayerBody? Body;
        public CastSeat? Prop;
        public bool Runs;
    }

    /// <summary>Everybody who fights now. Their figures come one a frame, out of sight.</summary>
    /// <param name="heading">The way the helicopter faces, over the ground.</param>
    public static ExtractionCast Build(Transform owner, Vector3 zone, Vector3 heading)
    {
        var cast = new SceneObject("ExtractionCast", owner).Add<ExtractionCast>(made => (made._zone, made._ahead, made._right) = (zone, heading, Vector3.Cross(Vector3.UnitY, heading)));
        cast.Choose();
        return cast;
    }

    /// <summary>One step of their play.</summary>
    /// <param name="time">Of the film.</param>
    public void Play(float time, Transform? ship)
    {
        if (ship.Exists()) _ship = ship;
        // Somebody may have come or left since they were chosen.
        if (time < Latecomers && !_squad.SetEquals(Squad())) Choose();
        if (time >= OutroTimeline.BoardAt && !_aboard) Board();
        foreach (var actor in _actors)
        {
            if (actor.Body.Live() is not { } body) continue;
            if (!_aboard) Run(actor, body, time);
            body.Hidden.Release(this);
        }

        if (_aboard) TurnFace(time);
        Shine(time);
    }

    /// <summary>The one whose face is shown.</summary>
    [Live]
    public Transform? LeadHead => Lead?.Body.Live()?.Head;

    private Actor? Lead => _actors.Where(static actor => actor.Body.Exists()).MinBy(static actor => actor.Rank);

    /// <summary>Where those run who are together, how far the last one is behind their middle, and the way of the first.</summary>
    public bool Runners(out Vector3 middle, out Vector3 way, out float rear)
    {
        (middle, way, rear) = (_zone, _ahead, 0f);
        PlayerBody? first = null;
        foreach (var actor in _actors)
            if (actor.Body.Live() is { } body && (first is null || Far(body) < Far(first))) first = body;
        if (first is null) return false;
        var (sum, count) = (Vector3.Zero, 0);
        foreach (var actor in _actors)
            if (actor.Body.Live() is { } body && Together(body)) (sum, count) = (sum + body.Transform.Position, count + 1);
        middle = sum / count;
        var to = (Door - middle).Flat().Direction();
        foreach (var actor in _actors)
            if (actor.Body.Live() is { } body && Together(body)) rear = Math.Max(rear, Vector3.Dot(to, middle - body.Transform.Position));
        way = first.Transform.Forward.Flat().Direction();
        return true;

        float Far(PlayerBody body) => Vector3.DistanceSquared(body.Transform.Position, Door);
        bool Together(PlayerBody body) => Vector3.Distance(body.Transform.Position, first!.Transform.Position) < 6f;
    }

    protected override void OnUpdate()
    {
        if (_made >= _actors.Count) return;
        var next = _actors[_made++];
        var figure = new SceneObject("Cast", Transform);
        figure.Transform.Position = _zone - Vector3.UnitY * 200f;
        next.Prop = figure.Add<CastSeat>();
        next.Dress(figure);
        next.Body = figure.Get<PlayerBody>()!;
        next.Body.Preview = next.State = next.Holds();
        next.Body.Hidden.Hold(this);
    }

    private void Choose()
    {
        Dismiss();
        foreach (var body in Squad())
        {
            _squad.Add(body);
            _actors.Add(body.Object.Get<CompanionAI>() is { } mate ? PlayMate(mate) : PlayPlayer(body.Object.Get<PlayerNet>()!, body.Object.Get<PlayerBody>()!));
        }

        var (from, door) = (OpenStart(), Sill);
        var abreast = Vector3.Cross(Vector3.UnitY, (from - door).Flat().Direction());
        var along = Vector3.Dot(abreast, _ahead) < 0f ? -_ahead : _ahead;
        for (var i = 0; i < _actors.Count; i++)
        {
            var actor = _actors[i];
            actor.Delay = i == 0 ? 0.25f : 0.08f * (i - 1);
            var side = i % 2 == 0 ? 1f : -1f;
            // Four fit into the door side by side; the others come behind them.
            var end = door + along * (side * (i / 2 == 1 ? 1.05f : 0.35f)) + _right * (i < 4 ? 0f : 0.9f * DoorSign);
            FindWay(actor, Ground(from + abreast * (side * (0.45f * i + 0.4f))), Ground(end), from);
            var seat = Seats[_actors.Count(other => other.Rank < actor.Rank || (other.Rank == actor.Rank && _actors.IndexOf(other) < i))];
            actor.Seat = seat with { X = seat.X * DoorSign };
        }
    }

    /// <summary>Players first. Whoever lies dead stands up as the film begins; hired teams have a way home of their own.</summary>
    private static IEnumerable<Combatant> Squad() => Combatant.PlayerSide
        .Where(static body => body.isHuman ? body.Object.Get<PlayerNet>().Exists() && body.Object.Get<PlayerBody>().Exists() : body.Object.Get<CompanionAI>() is { IsTeam: false })
        .OrderByDescending(static body => body.isHuman).Take(Most);

    private static Actor PlayPlayer(PlayerNet player, PlayerBody look) => new()
    {
        Dress = figure => figure.Add<PlayerBody>(made => (made.model, made.figure, made.outfit) = (look.model, look.figure with { Seed = player.ObjectId }, player.Outfit)),
        Holds = () => new PlayerBody.State(0, 0f, player.HeldWeaponIndex, player.HeldAttachmentMask, Camo: player.HeldCamo), Rank = PlayerRank,
    };

    private static Actor PlayMate(CompanionAI mate) => new()
    {
        Dress = figure => CompanionLook.Dress(figure, mate.Def), Holds = () => new PlayerBody.State(0, 0f, mate.WeaponShown), Rank = mate.Def.kind == CompanionKind.Shield ? 2 : 0,
    };

    private float Clearance(Vector3 way) => Physics.Ray(Door + way * DoorSide + Vector3.UnitY * 1.2f, way, Sight, Combatant.EnvMask, out var hit) ? hit.Distance : Sight;

    private static Vector3 Ground(Vector3 point) => Navigation.Sample(point, MeshNear, out var near) ? near : point;

    /// <summary>
    /// A place from which one runs to the door straight and on the level, if it can be with room for the camera on the way. The door is on
    /// that side.
    /// </summary>
    private Vector3 OpenStart()
    {
        var wide = Clearance(_right) >= Clearance(-_right) ? 1 : -1;
        foreach (var room in (ReadOnlySpan<float>)[2.6f, 1.8f, 1f, 0f])
            foreach (var side in (ReadOnlySpan<int>)[wide, -wide])
                foreach (var share in (ReadOnlySpan<float>)[1f, 0.7f, 0.45f])
                    foreach (var angle in StartAngles)
                    {
                        DoorSign = side;
                        var place = Sill + Vector3.Transform(_right * side, Look.Yaw(angle)) * (RunSeconds * UsualSpeed * share);
                        if (Navigation.Sample(place, 2f, out var ground) && !Physics.Line(Sill + Eye, ground + Eye, Combatant.EnvMask) && IsOpen(ground, room) && IsStraight(ground, Ground(Sill))) return ground;
                    }

        DoorSign = wide;
        return Ground(Sill + _right * (wide * 4f));
    }

    /// <summary>From behind the last runner to the door, above what lies about on the ground.</summary>
    private bool IsOpen(Vector3 start, float room)
    {
        var (up, way) = (Vector3.UnitY * (room + 1.2f), (start - Sill).Flat());
        return room <= 0f || !Physics.CheckCapsule(start + way.Direction() * CameraRoom + up, Sill + 0.3f * way + up, room, Combatant.EnvMask);
    }

    private bool IsStraight(Vector3 start, Vector3 end) => Navigation.FindPath(start, end, _path) && _path.Status == PathStatus.Complete
        && _path.Length < 1.15f * Vector3.Distance(start, end) + 0.5f && _path.Corners.TrueForAll(corner => MathF.Abs(corner.Y - end.Y) < 0.6f);

    /// <param name="sure">From where the way is known to be good.</param>
    private void FindWay(Actor actor, Vector3 start, Vector3 end, Vector3 sure)
    {
        if (IsStraight(start, end) || IsStraight(sure, end)) actor.Way.AddRange(_path.Corners);
        else actor.Way.AddRange([sure, end]);
        var length = 0f;
        for (var i = 1; i < actor.Way.Count; i++) length += Vector3.Distance(actor.Way[i - 1], actor.Way[i]);
        actor.Speed = Math.Clamp(length / (RunSeconds - actor.Delay), Slowest, Fastest);
    }

    private static void Run(Actor actor, PlayerBody body, float time)
    {
        var turns = actor.Runs ? TurnRate * Clock.Delta : 180f;
        // He was put where he starts from; that was no leap.
        if (actor.Runs) actor.Prop!.Rides = false;
        // The helicopter may have waited for long since he was made, and he has another gun in his hands.
        else actor.State = actor.Holds();
        actor.Runs = true;
        var left = actor.Speed * Math.Max(0f, time - actor.Delay);
        var (place, way) = (actor.Way[^1], Vector3.Zero);
        for (var i = 1; i < actor.Way.Count; i++)
        {
            var step = actor.Way[i] - actor.Way[i - 1];
            way = step;
            if (left > step.Length() && i < actor.Way.Count - 1)
            {
                left -= step.Length();
                continue;
            }

            place = actor.Way[i - 1] + step.Direction() * Math.Min(left, step.Length());
            break;
        }

        body.Transform.SetPose(place, way.Flat().Length() > 0.1f ? Look.RotateTowards(body.Transform.Rotation, Look.Along(way.Flat()), turns) : body.Transform.Rotation);
        body.Preview = actor.State with { Stance = actor.Speed > 4f ? PlayerNet.StanceSprint : 0 };
    }

    private void Board()
    {
        _aboard = true;
        if (!_ship.Exists()) return;
        foreach (var actor in _actors)
        {
            if (actor.Body.Live() is not { } body) continue;
            body.Transform.SetParent(_ship);
            body.Transform.SetLocalPose(actor.Seat, Look.Yaw(DoorSign * 90f));
            // Squad mates keep their guns on the yard as it falls away. There is no room for a shield.
            body.Preview = actor.State with { Stance = PlayerNet.StanceCrouch | (actor.Rank == PlayerRank ? 0 : PlayerNet.StanceAds) };
            body.Transform.FindDeep("Shield")?.Object.SetActive(false);
            actor.Prop!.Rides = true;
            body.Settle();
        }
    }

    private void TurnFace(float time)
    {
        if (!_ship.Exists() || Lead?.Prop.Live() is not { } seat) return;
        (seat.FaceTime, seat.Toward) = (time - OutroTimeline.FaceShot, _ship.Right * DoorSign + _ship.Forward * 0.9f);
    }

    private void Dismiss()
    {
        // Who sits in the helicopter doesn't belong to this object any more.
        foreach (var actor in _actors)
            if (actor.Body.Exists()) actor.Body.Object.Destroy();
        _actors.Clear();
        _squad.Clear();
        _made = 0;
    }

    protected override void OnDestroyed()
    {
        Dismiss();
        if (_lamp.Exists()) _lamp.Object.Destroy();
    }
}
