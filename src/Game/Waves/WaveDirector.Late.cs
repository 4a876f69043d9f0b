/*
 * Brings enemies onto the field who use no gate. Orders taken by LateDivert or added by
 * DropSoldiers wait in _late until LateTick, called from ActiveTick, finds them a place. A mortar
 * crew needs a pit, which is searched for at intervals and given up after a while; soldiers need a
 * helicopter, which is called, lets them down one by one and leaves. Those it can't bring go to
 * _queue as ordinary assault orders. LateClear, by way of ClearQueues, empties all of it.
 */
using System.Globalization;

namespace Quellor;

// Not everybody comes through a gate: mortar teams dig in far from the squad, and helicopters let soldiers down beside it.
public sealed partial class WaveDirector
{
    private const float PitAgain = 2f, NoPitFor = 20f;

    private static readonly RemoteCall<WaveDirector, (int id, Vector3 land, Vector3 heading)> HeliDrop =
        new(SendTo.Everyone, static (_, said) => EnemyHeliDrop.Create(said.id, said.land, said.heading));

    private static readonly RemoteCall<WaveDirector, (int id, EnemyRole role, int slot)> HeliSlide =
        new(SendTo.Everyone, static (_, said) => EnemyHeliDrop.Slide(said.id, said.role, said.slot));

    private static readonly RemoteCall<WaveDirector, int> HeliLeave = new(SendTo.Everyone, static (_, id) => EnemyHeliDrop.Leave(id));

    /// <summary>Who comes in place of a gunship that finds nobody.</summary>
    private static readonly EnemyRole[] InsteadOfGunship = [EnemyRole.Rusher, EnemyRole.Standard, EnemyRole.Rusher];

    /// <summary>
    /// The order counts: a soldier on a rope keeps his entry until he lands, so the first HeliDrop
    /// entries are those already sliding.
    /// </summary>
    private readonly List<SpawnOrder> _late = [];
    private LateSpots.Found? _pit;
    private int _dugIn;
    private float _nextPitSearch;
    private float _pitGivenUpAt;
    private Drop? _drop;
    private int _drops;

    /// <summary>A helicopter that brings soldiers.</summary>
    private sealed record Drop(int Id, Vector3 Land, Vector3 Heading, float CalledAt)
    {
        /// <summary>How many stand on the ground, and how many have taken a rope.</summary>
        public int Roped { get; set; }

        public int Sliding { get; set; }

        /// <summary>
        /// When the next soldier reaches the ground, not when he takes the rope; that is
        /// RopeTransport.Slide earlier.
        /// </summary>
        public float NextRope { get; set; } = CalledAt + LateSquads.HeliFlyIn + LateSquads.HeliSettle;

        public bool IsOver => IsOverIn(0f);

        public bool IsOverIn(float seconds) => Clock.Time + seconds >= CalledAt + LateSquads.HeliFlyIn + LateSquads.HeliMaxHover;
    }

    /// <summary>Whether the order is for a place of its own. It waits here until there is one.</summary>
    private bool LateDivert(SpawnOrder order)
    {
        // True hands the order over to _late. A pit order whose role Brings turns down is refused.
        var own = order.tactic == SpawnTactic.HeliDrop || (order.tactic == SpawnTactic.Pit && Brings(order.role));
        if (own) _late.Add(order);
        return own;
    }

    private void DropSoldiers()
    {
        foreach (var role in InsteadOfGunship) _late.Add(new SpawnOrder(role, SpawnTactic.HeliDrop, elite: false, EnemyVariant.None));
    }

    private void LateClear()
    {
        _late.Clear();
        (_pit, _dugIn, _nextPitSearch, _pitGivenUpAt) = (null, 0, 0f, 0f);
        SendHeliAway();
    }

    private void LateTick()
    {
        if (_late.Exists(static order => order.tactic == SpawnTactic.Pit)) TickPit();
        if (_drop is not null || _late.Exists(static order => order.tactic == SpawnTactic.HeliDrop)) TickHeli();
    }

    private void TickPit()
    {
        if (_pit is not { } pit)
        {
            LookForPit();
            return;
        }

        // The room is checked first: with a full field nothing is taken from _late, and the
        // crewman waits there. One man is placed in a call, and the places are used in turn; if
        // there were three, the fourth man would get the first again.
        if (EnemyAI.Alive.Count >= AliveCap || TakePending(SpawnTactic.Pit) is not { } order || Archetype(order.role) is not { } type) return;
        var facing = Look.Yaw(pit.yaw);
        SpawnAt(order, type, -1, pit.position + Vector3.Transform(MortarPit.CrewPlaces[_dugIn++ % MortarPit.CrewPlaces.Length], facing), facing);
    }

    /// <summary>Players may stand near every pit just now. A team that finds none for long stays at home.</summary>
    private void LookForPit()
    {
        var now = Clock.Time;
        if (now < _nextPitSearch) return;
        _nextPitSearch = now + PitAgain;
        _pit = LateSpots.MortarPit(_regions, Transform.Position);
        if (_pit is { } found)
        {
            Decide(string.Create(CultureInfo.InvariantCulture, $"Mortar team: pit at {found.position:0} ({found.How})"));
            return;
        }

        // The first failed search sets the deadline and later ones keep it. If it fails first at
        // 100 s, the team is left out by the first failed search from 120 s on.
        if (_pitGivenUpAt <= 0f) _pitGivenUpAt = now + NoPitFor;
        if (now < _pitGivenUpAt) return;
        _late.RemoveAll(static order => order.tactic == SpawnTactic.Pit);
        Decide("Mortar team: no fair pit on this map right now, left out of this wave");
    }

    private void TickHeli()
    {
        if (_drop is not { } drop)
        {
            CallHeli();
            return;
        }

        var now = Clock.Time;
        LetSlide(drop);
        if (now >= drop.NextRope && drop.Roped < drop.Sliding && TakePending(SpawnTactic.HeliDrop) is { } order) RopeDown(drop, order);
        // RopeDown sets NextRope one gap after a landing, so NextRope minus the gap is when the
        // last man landed, and the helicopter stays HeliLeaveDelay longer. If its hover time runs
        // out first, it leaves anyway and HeliToGates takes over whoever still waits.
        var done = !_late.Exists(static one => one.tactic == SpawnTactic.HeliDrop) && now >= drop.NextRope - LateSquads.HeliRopeGap + LateSquads.HeliLeaveDelay;
        if (!done && !drop.IsOver) return;
        SendHeliAway();
        HeliToGates();
    }

    /// <summary>Whoever is about to land is seen on his rope first. There is room for him on the field when he takes it.</summary>
    private void LetSlide(Drop drop)
    {
        var ahead = drop.Sliding - drop.Roped;
        // Nobody takes a rope if he would land after the hover ends, if it isn't his turn, or if
        // those on the ropes already fill the field. Say a landing is due at 50, with a gap of 1
        // and a slide of 2: the man behind that one may start at 49.
        if (drop.IsOverIn(RopeTransport.Slide) || Clock.Time < drop.NextRope + ahead * LateSquads.HeliRopeGap - RopeTransport.Slide || EnemyAI.Alive.Count + ahead >= AliveCap) return;
        foreach (var order in _late)
        {
            // Passes over those already sliding: with Sliding 3 and Roped 1, two entries are
            // skipped and the third gets the rope.
            if (order.tactic != SpawnTactic.HeliDrop || ahead-- > 0) continue;
            // He may have waited for room.
            if (drop.Sliding == drop.Roped) drop.NextRope = Clock.Time + RopeTransport.Slide;
            HeliSlide.Send(this, (drop.Id, order.role, drop.Sliding++));
            return;
        }
    }

    private void CallHeli()
    {
        if (LateSpots.RopePoint(_regions, Transform.Position) is not { } point)
        {
            HeliToGates();
            Decide("Helicopter drop: no rope point, the squad comes by a gate");
            return;
        }

        _drop = new Drop(++_drops, point.position, Look.Yaw(point.yaw).Forward(), Clock.Time);
        HeliDropRpc(_drop.Id, _drop.Land, _drop.Heading);
        Decide(string.Create(CultureInfo.InvariantCulture, $"Helicopter drop: rope point {point.position:0} ({point.How})"));
    }

    private void RopeDown(Drop drop, SpawnOrder order)
    {
        drop.NextRope = Clock.Time + LateSquads.HeliRopeGap;
        // Roped counts up just as Sliding did, so he lands at the slot that HeliSlide was sent for
        // him.
        var at = EnemyHeliDrop.RopeBottom(drop.Land, drop.Heading, drop.Roped++);
        if (Navigation.Sample(at, NearGround, out var ground)) at = ground;
        // A spot with no way to the squad is swapped for the middle of the landing place, if there
        // is ground near it.
        if (!LateSpots.Reaches(at, Transform.Position) && Navigation.Sample(drop.Land, NearGround, out var middle)) at = middle;
        var away = (at - drop.Land).Flat();
        if (Archetype(order.role) is { } type)
            SpawnAt(order with { tactic = SpawnTactic.Assault }, type, -1, at, Look.Along(away.Length() > 0.1f ? away : drop.Heading));
    }

    private void SendHeliAway()
    {
        if (_drop is { } drop) HeliLeaveRpc(drop.Id);
        _drop = null;
    }

    /// <summary>
    /// Region -1 names no gate, and the Assault tactic keeps LateDivert from claiming the order
    /// again.
    /// </summary>
    private void HeliToGates()
    {
        while (TakePending(SpawnTactic.HeliDrop) is { } order) _queue.Add(order with { tactic = SpawnTactic.Assault, region = -1 });
    }

    private SpawnOrder? TakePending(SpawnTactic tactic)
    {
        var at = _late.FindIndex(order => order.tactic == tactic);
        if (at < 0) return null;
        var order = _late[at];
        _late.RemoveAt(at);
        return order;
    }

    private void HeliDropRpc(int id, Vector3 land, Vector3 heading) => HeliDrop.Send(this, (id, land, heading));

    private void HeliLeaveRpc(int id) => HeliLeave.Send(this, id);
}
