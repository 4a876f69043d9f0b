namespace Quellor;

/// <summary>
/// Two men and their heavy gun, on the host. They carry it to where it sees the squad's stand, need six seconds to set it up, and when the gunner
/// falls, the other takes his place once.
/// </summary>
internal sealed class GunTeam
{
    private const float JoinWithin = 25f, FirstSearch = 0.6f, SearchEvery = 2f;
    private const float CarriesAtMost = 45f, SwapSeconds = 2.5f, SwapAtMost = 6.5f;

    /// <summary>Without a place for it: seconds after which they look for anybody, and metres within which he must be.</summary>
    private const float AnywhereAfter = 6f, AnywhereWithin = 40f;

    /// <summary>Seconds of work at most between two thoughts. Whoever thinks of nothing for longer is blinded, or runs from a grenade.</summary>
    private const float WorksAtMost = 2f * EnemyAI.ThinkInterval;

    /// <summary>Seconds that they stay at a gun before which nobody shows up.</summary>
    private const float WaitsFor = 45f;

    /// <summary>Metres between the two at their gun, at least, and by which it stands aside for that, at most.</summary>
    private const float Apart = 0.55f, MovesAside = 1f;

    private const float AtSocket = 1.2f, SameFloor = 1.6f, GuardAside = 7f, GuardFrom = 30f, GuardSearch = 12f;

    private static readonly List<GunTeam> All = new(2);
    private static int _lastId;

    private readonly int _id = ++_lastId;
    private readonly float _formedAt = Clock.Time;
    private float _foundAt, _nextSearch, _setupLeft, _workedAt, _swapAt, _swapBy, _busyAt;
    private bool _hasSpot, _guardSent, _swapped;

    public enum Phase : byte { Carry, Setup, Ready }

    public Phase Doing { get; private set; }

    /// <summary>The man at the gun, once it is ready.</summary>
    [Live]
    public GunCrew? Gunner { get; private set; }

    public Vector3 Spot { get; private set; }

    public float Yaw { get; private set; }

    // Whoever dies or is taken off the field has left before.
    [Live]
    private GunCrew? First { get; set; }

    [Live]
    private GunCrew? Second { get; set; }

    /// <summary>Was called away, and fights elsewhere.</summary>
    [Live]
    private EnemyAI? Strayed { get; set; }

    [Live]
    private GunCrew? Driver => First ?? Second;

    public static GunTeam Join(GunCrew man)
    {
        var team = All.Find(static one => one is { Second: null, First: not null, Doing: Phase.Carry } && Clock.Time - one._formedAt < JoinWithin);
        if (team is not null)
        {
            team.Second = man;
            return team;
        }

        team = new GunTeam { First = man };
        All.Add(team);
        return team;
    }

    public bool IsFirst(GunCrew man) => First == man;

    /// <summary>Where he belongs now.</summary>
    public Vector3 PlaceOf(GunCrew man)
    {
        if (!_hasSpot) return IsNearEnough(man) ? man.Transform.Position : man.Enemy.ThreatPos();
        var gunner = Doing == Phase.Ready ? Gunner is null || Gunner == man : First == man;
        return PlaceAt(Spot, Yaw, gunner ? HeavyGun.GunnerAt : HeavyGun.LoaderAt);
    }

    /// <summary>Metres to where he belongs, level. On another floor it is far, also right above him, on his way to the stairs.</summary>
    public float Away(GunCrew man)
    {
        var way = PlaceOf(man) - man.Transform.Position;
        return Math.Abs(way.Y) > SameFloor ? float.MaxValue : way.Flat().Length();
    }

    /// <summary>The fight is somewhere else.</summary>
    public bool WaitsInVain => Doing == Phase.Ready && Clock.Time - _busyAt > WaitsFor;

    public bool InArc(Vector3 point) => LateSquadRules.InGunArc(new Vector2(Spot.X, Spot.Z), Yaw, new Vector2(point.X, point.Z));

    /// <summary>Five times a second, by each of them.</summary>
    public void Think(GunCrew man)
    {
        if (Doing == Phase.Ready)
        {
            if (man.DefendsHimself || (man == Gunner && man.Enemy is { SeesTarget: true, Target: { } target } && InArc(target.Transform.Position))) _busyAt = Clock.Time;
            if (Gunner is null && Clock.Time >= _swapAt && (HasArrived(man) || Clock.Time >= _swapBy)) Man(man);
            return;
        }

        if (man != Driver) return;
        if (Doing == Phase.Carry)
        {
            Carry(man);
            return;
        }

        // One man alone needs twice as long.
        _setupLeft -= Math.Min(Clock.Time - _workedAt, WorksAtMost) * (Works(First) + Works(Second)) / 2f;
        _workedAt = Clock.Time;
        if (_setupLeft > 0f) return;
        (Doing, _busyAt) = (Phase.Ready, Clock.Time);
        HeavyGun.MakeReady(_id);
        Man(man);
    }

    /// <summary>He is dead, or no longer there.</summary>
    public void Leave(GunCrew man, bool killedByPlayers)
    {
        if (!man.Enemy.IsDead) Strayed = man.Enemy;
        if (First == man) First = null;
        if (Second == man) Second = null;
        if (Gunner == man)
        {
            Gunner = null;
            // Nobody takes over twice.
            (_swapAt, _swapBy) = _swapped ? (float.MaxValue, float.MaxValue) : (Clock.Time + SwapSeconds, Clock.Time + SwapAtMost);
            _swapped = true;
        }

        if (Driver is not null || !All.Remove(this)) return;
        if (Doing != Phase.Carry) HeavyGun.GiveUp(_id);
        if (killedByPlayers && Strayed is not { IsDead: false }) PresentationNet.Callout("GUN CREW DOWN", Doing == Phase.Carry ? "BEFORE IT WAS SET UP" : "", CalloutStyle.Boss);
    }

    private static Vector3 PlaceAt(Vector3 gun, float yaw, Vector3 place)
    {
        var at = gun + Vector3.Transform(place, Look.Yaw(yaw));
        return Navigation.Sample(at, 1.2f, out var ground) ? ground : at;
    }

    private static int Works(GunCrew? man) => man is { DefendsHimself: false } ? 1 : 0;

    private bool HasArrived(GunCrew man) => Away(man) <= AtSocket;

    /// <summary>Closer to the squad nobody would carry a gun that takes seconds to set up.</summary>
    private static bool IsNearEnough(GunCrew man) => Vector3.Distance(man.Enemy.ThreatPos(), man.Transform.Position) <= LateSquads.LaneMin;

    private void Man(GunCrew man)
    {
        Gunner = man;
        man.Enemy.Show(EnemySign.Revealed, true);
    }

    private void Carry(GunCrew driver)
    {
        var (now, age) = (Clock.Time, Clock.Time - _formedAt);
        if (age > FirstSearch && now >= _nextSearch && !CoversSquad(driver))
        {
            _nextSearch = now + SearchEvery;
            if (LateSpots.GunLane(driver.Transform.Position, driver.Transform.Position) is { } lane)
            {
                if (!_hasSpot) _foundAt = now;
                Choose(lane.position, lane.yaw);
            }
        }

        var ready = false;
        if (_hasSpot)
        {
            if (!_guardSent) SendGuard(age);
            ready = (First is null || HasArrived(First)) && (Second is null || HasArrived(Second));
            if (!ready && now - _foundAt < CarriesAtMost) return;
        }
        else if (age < CarriesAtMost && !(age > AnywhereAfter && (IsNearEnough(driver) || (driver.Enemy.SeesTarget && Vector3.Distance(driver.Enemy.Target!.Transform.Position, driver.Transform.Position) <= AnywhereWithin)))) return;

        if (!ready)
        {
            var here = driver.Transform.Position;
            var squad = driver.Enemy.Target.Live()?.Transform.Position ?? LateSpots.Holdout(here);
            var way = (driver.Enemy.SeesTarget ? squad : LateSpots.FirstCorner(here, squad)) - here;
            Choose(here, Look.YawOf(way.Flat().Length() > 0.1f ? way : driver.Transform.Forward));
        }

        (Doing, _setupLeft, _workedAt) = (Phase.Setup, HeavyGun.SetupSeconds, Clock.Time);
        HeavyGun.Place(_id, Spot, Yaw);
    }

    /// <summary>The gun is to stand here, or so far to its right that the loader has room between it and a wall: he would else kneel in the gunner.</summary>
    private void Choose(Vector3 at, float yaw)
    {
        (Spot, Yaw, _hasSpot) = (at, yaw, true);
        for (var aside = 0f; aside <= MovesAside; aside += 0.2f)
        {
            var gun = EnemyAI.AsFarAsGroundGoes(at, Look.Yaw(yaw).Right() * aside);
            if (Maths.FlatDistance(PlaceAt(gun, yaw, HeavyGun.GunnerAt), PlaceAt(gun, yaw, HeavyGun.LoaderAt)) < Apart) continue;
            Spot = gun;
            return;
        }
    }

    /// <summary>They have a place, and the squad hasn't left its front since.</summary>
    private bool CoversSquad(GunCrew driver) => _hasSpot && (WaveDirector.NearestHuman(driver.Transform.Position) is not { } human || InArc(human.Transform.Position));

    /// <summary>A rifleman watches the side from which the squad would come.</summary>
    private void SendGuard(float age)
    {
        EnemyAI? nearest = null;
        var least = GuardFrom;
        foreach (var enemy in EnemyAI.Alive)
            if (enemy is { Archetype.role: EnemyRole.Standard, Variant: EnemyVariant.None, IsDead: false, WoundedActive: false, HasApproachPoint: false } && Vector3.Distance(enemy.Transform.Position, Spot) is var away && away < least) (nearest, least) = (enemy, away);
        _guardSent = nearest is not null || age > GuardSearch;
        if (nearest is null) return;
        var side = Look.Yaw(Yaw).Right() * GuardAside;
        var post = LateSpots.NearestPlayerSide(Spot + side, standingHumans: true) <= LateSpots.NearestPlayerSide(Spot - side, standingHumans: true) ? Spot + side : Spot - side;
        if (Navigation.Sample(post, 4f, out var ground)) nearest.SetApproachPoint(ground);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        All.Clear();
        _lastId = 0;
    }
}
