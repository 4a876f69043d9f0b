using System.Text;

namespace Quellor;

// Where an enemy enters: a gate neither too near nor too far, then a point there that nobody sees, each in its turn.
public sealed partial class WaveDirector
{
    private const float NavDetour = 1.3f;

    /// <summary>Ways to the gates are looked for again once the squad has gone so many metres, but not before so many seconds.</summary>
    private const float WaysChangeWithin = 6f, WaysHoldFor = 4f;

    private const float FarSweetSpan = 40f;
    private const float NoReferenceDistance = 40f;
    private const float FlankTurn = -100f;
    private const float CoverFromTarget = 9f;
    private const float CoverFromSpot = 8f;

    private readonly Dictionary<Transform, float> _pointLastUse = new(48);
    private readonly Dictionary<Transform, int> _pointIds = new(48);
    private readonly List<Transform> _pointById = [];
    private readonly List<int> _pointRegion = [];
    private readonly List<int> _rotScratch = [];
    private readonly List<Combatant> _refs = new(4);
    private readonly List<Combatant> _humans = new(4);
    private readonly NavigationPath _navPath = new();

    /// <summary>To whom ways are still to be found from the gate that is looked at anew.</summary>
    private readonly Queue<(Vector3 Place, bool IsHuman)> _waysTo = new(16);

    private SpawnRegion[] _regions = [];
    private RegionEval[] _evals = [];
    private GateWay[] _ways = [];

    /// <summary>The gate that is looked at anew, and what is known of it by now.</summary>
    private int _newWayOf;
    private GateWay _newWay;
    private SpawnRotation? _rotation;
    private int _rotationSource = -1;
    private float _repeatWaitSince = -1f;
    private float _flankSide = 1f;

    /// <summary>Metres from the squad within which nobody comes out of a gate's room.</summary>
    private float _awayFromSquad = DirectorTuning.MinSpawnDistance;

    /// <summary>How good a region is right now.</summary>
    private struct RegionEval
    {
        public bool valid;
        public int validPoints;

        /// <summary>So many of them haven't had their turn yet: who else is sent here comes from elsewhere.</summary>
        public int freshPoints;

        /// <summary>Metres on foot from the gate to the nearest of the squad.</summary>
        public float navDist;

        /// <summary>Degrees, seen from the squad.</summary>
        public float bearing;

        public float score;
    }

    /// <summary>How far the squad has to walk to a gate, as it was some seconds ago.</summary>
    /// <param name="At">When that was found out, and where the squad was.</param>
    /// <param name="Nearest">Metres, from the nearest of the squad.</param>
    /// <param name="HumanSweet">How well the distance suits the players, all together.</param>
    private readonly record struct GateWay(float At, Vector3 Squad, float Nearest, float HumanSweet);

    internal static float SweetScore(float distance)
    {
        if (distance < DirectorTuning.SweetMin)
            return Maths.Clamp01((distance - DirectorTuning.MinSpawnDistance) / (DirectorTuning.SweetMin - DirectorTuning.MinSpawnDistance));
        return distance <= DirectorTuning.SweetMax ? 1f : Math.Clamp(1f - (distance - DirectorTuning.SweetMax) / FarSweetSpan, 0.05f, 1f);
    }

    private static string Landmark(SpawnRegion region)
    {
        if (region.landmark.Length > 0) return region.landmark;
        return region.zone.Length > 0 ? region.zone : region.Name;
    }

    private static void AppendZone(StringBuilder text, string zone)
    {
        for (var i = 0; i < zone.Length; i++)
        {
            if (i > 0 && char.IsUpper(zone[i])) text.Append('-');
            text.Append(char.ToUpperInvariant(zone[i]));
        }
    }

    private void FindRegions()
    {
        _regions = [.. Scenes.FindAll<SpawnRegion>()];
        _evals = new RegionEval[_regions.Length];
        _ways = [.. _regions.Select(static _ => new GateWay(float.NegativeInfinity, default, 0f, 0f))];
        if (_regions.Length == 0) Log.Warn("[WaveDirector] No SpawnRegions in the scene: enemies cannot spawn.");
    }

    private Vector3 GatherRefs()
    {
        _refs.Clear();
        _humans.Clear();
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.IsActive) continue;
            _refs.Add(body);
            if (body.isHuman) _humans.Add(body);
        }

        var of = _humans.Count > 0 ? _humans : _refs;
        var sum = Vector3.Zero;
        foreach (var body in of) sum += body.Transform.Position;
        return of.Count > 0 ? sum / of.Count : sum;
    }

    /// <summary>On foot. Where no way leads it is as far as one gets, and from there as the crow flies, so that whoever walks comes nearer also where his way first leads away.</summary>
    private float NavDistance(Vector3 from, Vector3 to) =>
        !Navigation.FindPath(from, to, _navPath) ? Vector3.Distance(from, to) * NavDetour
        : _navPath.Corners.Count < 2 ? Vector3.Distance(from, to)
        : _navPath.Length + (_navPath.Status == PathStatus.Complete ? 0f : Vector3.Distance(_navPath.Corners[^1], to));

    private void EvaluateRegions()
    {
        var centre = GatherRefs();
        var spreadWeight = 0.25f + 0.45f * Maths.Clamp01((CurrentWave - 1) / 9f);
        for (var i = 0; i < _regions.Length; i++)
        {
            ref var eval = ref _evals[i];
            eval = new RegionEval { score = float.MinValue };
            if (!IsOpen(i)) continue;
            var region = _regions[i];
            foreach (var point in region.points)
            {
                if (!PointValid(point)) continue;
                eval.validPoints++;
                if (!_pointIds.TryGetValue(point, out var id) || _rotation!.IsFresh(id)) eval.freshPoints++;
            }

            if (eval.validPoints == 0) continue;
            eval.valid = true;
            var gate = region.GatePosition;
            eval.bearing = Look.YawOf(gate - centre);
            if (_ways[i].At < 0f) FindWay(i, centre);
            eval.navDist = _ways[i].Nearest;
            var sweet = SweetScore(eval.navDist);
            if (_humans.Count >= 2) sweet = 0.5f * sweet + 0.5f * _ways[i].HumanSweet / _humans.Count;
            var spread = _usedBearings.Count == 0 ? 1f : float.MaxValue;
            foreach (var used in _usedBearings) spread = Math.Min(spread, Math.Abs(Maths.DeltaAngle(used, eval.bearing)) / 180f);
            var rest = 0.5f * Maths.Clamp01((Clock.Time - region.LastUsedTime) / DirectorTuning.RegionCooldown);
            eval.score = sweet + rest + spreadWeight * spread + 0.1f * Dice.Rules.Value;
        }
    }

    /// <summary>
    /// Ways take long to find, from the far side of a wide map several milliseconds each. So while enemies are still to come, gates are looked at anew one
    /// by one, and for one of the squad a frame.
    /// </summary>
    private void KeepWaysFresh()
    {
        if (_queue.Count == 0 && _pushIndex >= _def!.pushes.Length) return;
        var centre = GatherRefs();
        if (_waysTo.Count == 0)
        {
            _newWayOf = OldestWay(centre);
            if (_newWayOf < 0) return;
            _newWay = AskForWays(centre);
        }

        if (_waysTo.TryDequeue(out var to)) _newWay = WithWay(_newWay, _newWayOf, to);
        if (_waysTo.Count == 0) _ways[_newWayOf] = _newWay;
    }

    /// <summary>The gate whose ways have been out of date for longest, or -1.</summary>
    private int OldestWay(Vector3 centre)
    {
        var oldest = -1;
        for (var i = 0; i < _ways.Length; i++)
        {
            var known = _ways[i].At >= 0f && (Clock.Time - _ways[i].At < WaysHoldFor || Vector3.Distance(centre, _ways[i].Squad) < WaysChangeWithin);
            if (!known && IsOpen(i) && (oldest < 0 || _ways[i].At < _ways[oldest].At)) oldest = i;
        }

        return oldest;
    }

    /// <summary>All at once, for a gate of which nothing is known yet.</summary>
    private void FindWay(int region, Vector3 centre)
    {
        _waysTo.Clear();
        var way = AskForWays(centre);
        while (_waysTo.TryDequeue(out var to)) way = WithWay(way, region, to);
        _ways[region] = way;
    }

    private GateWay AskForWays(Vector3 centre)
    {
        foreach (var body in _refs) _waysTo.Enqueue((body.Transform.Position, body.isHuman));
        return new GateWay(Clock.Time, centre, _refs.Count == 0 ? NoReferenceDistance : float.MaxValue, 0f);
    }

    private GateWay WithWay(GateWay known, int region, (Vector3 Place, bool IsHuman) to)
    {
        var distance = NavDistance(_regions[region].GatePosition, to.Place);
        return known with { Nearest = Math.Min(known.Nearest, distance), HumanSweet = known.HumanSweet + (to.IsHuman ? SweetScore(distance) : 0f) };
    }

    private bool IsOpen(int region) =>
        region >= 0 && region < _regions.Length && _regions[region].Exists() && _regions[region].points.Length > 0
        && (_regions[region].openFromWave <= 1 || CurrentWave >= _regions[region].openFromWave);

    private int RegionForTactic(SpawnTactic tactic, int avoid) => tactic switch
    {
        SpawnTactic.Flank => FlankRegion(-1),
        SpawnTactic.Overwatch => FarthestRegion(),
        _ => BestRegion(i => _evals[i].score - (i == avoid ? 0.5f : 0f), -1),
    };

    private int FlankRegion(int main)
    {
        var reference = main >= 0 ? _evals[main].bearing : _lastMainBearing;
        return BestRegion(i => 1f - Math.Abs(Math.Abs(Maths.DeltaAngle(reference, _evals[i].bearing)) - 100f) / 100f + 0.5f * SweetScore(_evals[i].navDist), main);
    }

    private int FarthestRegion() => BestRegion(i => Math.Min(_evals[i].navDist, 70f) + 5f * _evals[i].score, -1);

    private int BestRegion(Func<int, float> value, int otherwise)
    {
        var best = otherwise;
        var most = float.MinValue;
        for (var i = 0; i < _evals.Length; i++)
        {
            if (!_evals[i].valid || value(i) <= most) continue;
            most = value(i);
            best = i;
        }

        return best;
    }

    /// <summary>Free, rested, and out of everybody's sight.</summary>
    private bool PointValid(Transform? point)
    {
        if (!point.Exists() || (_pointLastUse.TryGetValue(point, out var used) && Clock.Time - used < DirectorTuning.PointReuseDelay)) return false;
        return IsHidden(point.Position, _awayFromSquad);
    }

    /// <summary>Somebody can turn up here: no enemy stands there, and the squad neither sees it nor is near.</summary>
    private static bool IsHidden(Vector3 position, float away = DirectorTuning.MinSpawnDistance)
    {
        foreach (var enemy in EnemyAI.Alive)
            if ((enemy.Transform.Position - position).Flat().LengthSquared() < DirectorTuning.PointOccupiedRadius * DirectorTuning.PointOccupiedRadius) return false;
        return IsUnseen(position, away);
    }

    /// <summary>Nobody of the squad is this near or would see somebody stand there.</summary>
    internal static bool IsUnseen(Vector3 position, float away)
    {
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.IsActive) continue;
            if (Vector3.DistanceSquared(body.Transform.Position, position) < away * away) return false;
            if (ShowsSomebody(body.EyePoint, position)) return false;
        }

        return true;
    }

    /// <summary>Whether anything of a soldier would be seen there: behind a lamp pole his shoulders are, and below washing his legs.</summary>
    private static bool ShowsSomebody(Vector3 eye, Vector3 feet)
    {
        const float Shin = 0.3f, Belt = 1f, Shoulder = 1.4f, Head = 1.7f, HalfWide = 0.3f;
        var aside = Vector3.Cross(Vector3.UnitY, (feet - eye).Flat().Direction()) * HalfWide;
        return Sees(Belt) || Sees(Head) || Sees(Shoulder, 1f) || Sees(Shoulder, -1f) || Sees(Shin);

        bool Sees(float up, float side = 0f) => Combatant.CanSee(eye, feet + Vector3.UnitY * up + aside * side);
    }

    private void EnsureRotation()
    {
        var count = 0;
        foreach (var region in _regions) count += region.points.Length;
        if (_rotation is not null && count == _rotationSource) return;
        _rotationSource = count;
        _pointIds.Clear();
        _pointById.Clear();
        _pointRegion.Clear();
        for (var i = 0; i < _regions.Length; i++)
            foreach (var point in _regions[i].points)
            {
                if (!_pointIds.TryAdd(point, _pointById.Count)) continue;
                _pointById.Add(point);
                _pointRegion.Add(i);
            }

        _rotation = new SpawnRotation(Dice.Rules.Range(1, int.MaxValue));
        _rotation.Init(_pointById.Count);
        _repeatWaitSince = -1f;
    }

    private Transform? PickRotated(int region, bool strict)
    {
        if (region < 0 || region >= _regions.Length) return null;
        _rotScratch.Clear();
        foreach (var point in _regions[region].points)
            if (_pointIds.TryGetValue(point, out var known) && PointValid(point)) _rotScratch.Add(known);
        var id = strict ? _rotation!.PickFresh(_rotScratch) : _rotation!.PickNotLast(_rotScratch);
        return id >= 0 ? _pointById[id] : null;
    }

    private void NoteSpawnPoint(Transform point)
    {
        if (_pointIds.TryGetValue(point, out var id)) _rotation?.Use(id);
    }

    /// <summary>A point for this order: in its own region, in another that suits it, or anywhere. The last used point only after some waiting.</summary>
    private bool PickSpawnPoint(SpawnOrder order, ref int region, out Transform? point, out float wait)
    {
        EnsureRotation();
        wait = BlockedRetry;
        point = order.role == EnemyRole.GunCrew ? PickRotated(region, strict: false) : null;
        for (var pass = 0; pass < 2 && !point.Exists(); pass++)
        {
            if (pass == 1) _rotation!.NewCycle();
            point = PickRotated(region, strict: true);
            if (point.Exists()) break;
            EvaluateRegions();
            var other = RegionForTactic(order.tactic, region);
            point = PickRotated(other, strict: true);
            if (point.Exists()) region = other;
            else if (BestFreshRegion(out point) is >= 0 and var best) region = best;
        }

        if (point.Exists())
        {
            _repeatWaitSince = -1f;
            return true;
        }

        var last = _rotation!.Last;
        if (last < 0 || !IsOpen(_pointRegion[last]) || !PointValid(_pointById[last]))
        {
            _repeatWaitSince = -1f;
            return false;
        }

        if (_repeatWaitSince < 0f) _repeatWaitSince = Clock.Time;
        if (Clock.Time - _repeatWaitSince < SpawnRotation.RepeatMaxWait)
        {
            wait = SpawnRotation.RepeatWait;
            return false;
        }

        (region, point, _repeatWaitSince) = (_pointRegion[last], _pointById[last], -1f);
        return true;
    }

    private int BestFreshRegion(out Transform? point)
    {
        point = null;
        var best = -1;
        for (var i = 0; i < _evals.Length; i++)
        {
            if (!_evals[i].valid || (best >= 0 && _evals[i].score <= _evals[best].score) || PickRotated(i, strict: true) is not { } found) continue;
            (best, point) = (i, found);
        }

        return best;
    }

    private Transform? HeavyEscapePoint(int region)
    {
        var last = _rotation!.Last;
        return last >= 0 && _pointRegion[last] == region && PointValid(_pointById[last]) ? _pointById[last] : null;
    }

    /// <summary>A place from which to come at somebody from the side; the sides take turns.</summary>
    private Vector3? FlankPoint(Combatant target, Vector3 entry)
    {
        var at = target.Transform.Position;
        var way = (entry - at).Flat();
        way = way.LengthSquared() < 0.01f ? Vector3.UnitZ : way.Direction();
        var spot = at + Vector3.Transform(way, Look.Yaw(_flankSide * FlankTurn)) * DirectorTuning.FlankOffset;
        _flankSide = -_flankSide;
        CoverPoint? best = null;
        var nearest = CoverFromSpot * CoverFromSpot;
        foreach (var cover in CoverPoint.All)
        {
            var distance = Vector3.DistanceSquared(cover.Transform.Position, spot);
            if (distance > nearest || !cover.IsFree || Vector3.DistanceSquared(cover.Transform.Position, at) < CoverFromTarget * CoverFromTarget) continue;
            best = cover;
            nearest = distance;
        }

        if (best.Exists()) return best.Transform.Position;
        return Navigation.Sample(spot, 6f, out var onGround) ? onGround : null;
    }

    private static Combatant? HumanByIndex(int index)
    {
        var count = Combatant.PlayerSide.Count(body => body is { isHuman: true, IsTargetable: true });
        return count == 0 ? null : Combatant.PlayerSide.Where(body => body is { isHuman: true, IsTargetable: true }).ElementAt(index % count);
    }

    internal static Combatant? NearestHuman(Vector3 from)
    {
        Combatant? nearest = null;
        var least = float.MaxValue;
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.isHuman || !body.IsTargetable) continue;
            var distance = Vector3.DistanceSquared(body.Transform.Position, from);
            if (distance >= least) continue;
            nearest = body;
            least = distance;
        }

        return nearest;
    }
}
