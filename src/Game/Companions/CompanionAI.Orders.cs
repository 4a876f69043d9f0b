namespace Quellor;

// What he was told. An order stands until the next one.
public sealed partial class CompanionAI
{
    private const float DefendWithin = 40f;

    /// <summary>A way from the leader that is longer than this share of the straight one, and some metres, goes around a whole building.</summary>
    private const float DetourShare = 2f, DetourMetres = 15f;

    private static readonly NavigationPath PostWay = new();

    /// <summary>Follow, hold or defend.</summary>
    private CompanionCommand _order = CompanionCommand.Follow;

    /// <summary>What he holds or defends.</summary>
    private Vector3 _post;

    private readonly Replicated<Vector3> _postShown = new();
    private readonly Replicated<byte> _orderShown = new((byte)CompanionCommand.Follow);
    private readonly Replicated<ulong> _focusShown = new();

    /// <summary>He was told to come, and isn't there yet.</summary>
    private bool _regroups;

    private EnemyAI? _focus;
    private float _focusSince;

    /// <summary>Where he holds or defends, for whoever shows it.</summary>
    public Vector3 PostShown => _postShown.Value;

    /// <summary>Follow, hold or defend, whatever else he is told to do first.</summary>
    public CompanionCommand StandingOrder => (CompanionCommand)_orderShown.Value;

    /// <summary>Whom he was told to shoot at.</summary>
    [Live]
    public EnemyAI? Focus => _focusShown.Value == 0 ? null : NetworkObject.Find(_focusShown.Value).Live()?.Object.Get<EnemyAI>();

    /// <summary>When this peer saw that he has heard an order.</summary>
    public float OrderedAt { get; private set; } = -99f;

    private void OnOrderSeen(byte before, byte now) => OrderedAt = Clock.Time;

    private void Obey(SquadOrder order)
    {
        if (order.Command == CompanionCommand.None || order.Issuer != Leader || IsTeam) return;
        if (!Health.IsAlive)
        {
            // Where the squad was told to be before, he would be alone once he is up again.
            if (order.Command != CompanionCommand.FocusTarget) _order = CompanionCommand.Follow;
            if (Health.IsDowned) Say(CompanionVoice.Line.DownedCant, Place);
            return;
        }

        _commandCount.Value++;
        if (order.Command == CompanionCommand.FocusTarget) TakeAim(order.Focus);
        else
        {
            (_regroups, _spot) = (order.Command == CompanionCommand.Regroup, null);
            _order = _regroups ? CompanionCommand.Follow : order.Command;
            switch (order.Command)
            {
                case CompanionCommand.Follow:
                    _focus = null;
                    Say(CompanionVoice.Line.AckFollow, Place);
                    break;
                case CompanionCommand.Hold:
                    _post = Place;
                    Halt();
                    Say(CompanionVoice.Line.AckHold, Place);
                    break;
                case CompanionCommand.Regroup:
                    ReleaseCover();
                    Say(CompanionVoice.Line.AckRegroup, Place);
                    break;
                case CompanionCommand.DefendHere:
                    _post = PostAt(order.At);
                    Say(CompanionVoice.Line.AckDefend, _post);
                    break;
            }

            _postShown.Value = _post;
        }

        // In the next frame, and nothing that he has begun holds him back. Out of danger he runs on.
        (_thinkIn, _goalSince, _aside, _nextHazardStep, _clears) = (0f, -99f, 0f, 0f, null);
    }

    /// <summary>Where somebody stands who defends this; what only a long way round leads to is defended from the leader's side.</summary>
    private Vector3 PostAt(Vector3 point)
    {
        const float step = 1.5f, above = 0.5f;
        var (home, way) = (GroundUnder(LeaderPlace), point - LeaderPlace);
        var away = Math.Min(way.Length(), DefendWithin);
        way = way.Direction();
        if (OnMesh(LeaderPlace + way * away, 4f, out var ground) && (MayHold(ground) || LiesPastSentry(ground, home))) return ground;
        for (away -= step; away > step; away -= step)
            if (Physics.Ray(LeaderPlace + way * away + Vector3.UnitY * above, -Vector3.UnitY, DefendWithin, Combatant.EnvMask, out var floor) && OnMesh(floor.Point, step, out ground) && MayHold(ground)) return ground;
        return home;

        bool MayHold(Vector3 post) => !IsBeyondHelp(post, home) && IsNear(home, post, DetourMetres);
    }

    /// <summary>Players climb onto things to which nobody can follow them: then others come as near as the ground leads.</summary>
    private static Vector3 GroundUnder(Vector3 place) => OnMesh(place, 6f, out var ground) ? ground : place;

    /// <summary>No long way round leads from one place to the other.</summary>
    private static bool IsNear(Vector3 from, Vector3 to, float detour)
    {
        var longest = DetourShare * Vector3.Distance(from, to) + detour;
        return Navigation.Joins(from, to) && Navigation.FindPath(from, to, PostWay, longest: longest) && PostWay.Status == PathStatus.Complete && PostWay.Length <= longest;
    }

    /// <summary>Straight on or around a corner. Behind a wall, the way to a place beside him may lead out of the house and past the enemy.</summary>
    private bool IsShortWalk(Vector3 to) => !IsBeyondHelp(to, Place) && (!Navigation.Ray(Place, to, out _) || IsNear(Place, to, AroundCorner));

    private void TakeAim(EnemyAI? enemy)
    {
        if (enemy.Live() is not { Combatant: not null } target)
        {
            Say(CompanionVoice.Line.FocusNone, Place);
            return;
        }

        (_focus, _focusSince) = (target, Clock.Time);
        var track = FindTrack(target) ?? Add(target);
        if (!track.visible) (track.lastKnown, track.lastHeard) = (target.Transform.Position, Clock.Time);
        Say(CompanionVoice.Line.AckFocus, target.Transform.Position);
    }

    /// <summary>The leader keeps pointing at whom he sees. After a while nobody remembers.</summary>
    private void MindFocus()
    {
        if (!_focus.Exists()) return;
        if (_focus.IsDead)
        {
            Say(CompanionVoice.Line.FocusDown, _focus.Transform.Position);
            _focus = null;
            return;
        }

        var track = FindTrack(_focus);
        if (track is { visible: true }) _focusSince = Clock.Time;
        else if (HasLeader && _focus.Combatant!.ShownTo(LeaderEye) is not null)
        {
            track ??= Add(_focus);
            (track.lastKnown, track.lastHeard, _focusSince) = (_focus.Transform.Position, Clock.Time, Clock.Time);
        }
        else if (Clock.Time - _focusSince > FocusLasts) _focus = null;
    }
}
