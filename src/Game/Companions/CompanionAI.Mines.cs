namespace Quellor;

// Mines and charges on his way. He shoots them from where their blast doesn't reach him, and leaves his way for that when he has to.
public sealed partial class CompanionAI
{
    /// <summary>Metres around a mine, and before one at which he stops to shoot it.</summary>
    private const float MineRoom = 2f, MineAhead = 5f;

    /// <summary>Metres that he goes at most to shoot one, and seconds between two searches for a place.</summary>
    private const float FarthestToShoot = 20f, SearchesMineEvery = 1f;

    /// <summary>Seconds for which he goes on fighting before one, after which comrades who don't make room no longer keep him from it, and for which he has it in mind.</summary>
    private const float FightsOnFor = 2f, SparesFor = 3f, ClearsFor = 8f;

    /// <summary>Metres from one at which he looks for a place to shoot it, the best first.</summary>
    private static readonly float[] MineDistances = [5f, 7f, 3f];

    private static readonly NavigationPath MineWay = new();

    /// <summary>He shoots it from where he is.</summary>
    private PlantedBomb? _mine;

    /// <summary>He has left his way for it.</summary>
    private PlantedBomb? _clears;

    private float _clearsUntil, _nextMineSearch, _beforeMineSince;

    /// <summary>Before everybody whom he sees: he is needed behind it, or has fought on before it for a while.</summary>
    private bool _mineComesFirst;

    internal bool IsBeforeMine => _mine.Exists();

    /// <summary>One that he doesn't see keeps him from where he should be.</summary>
    private bool IsHeldUp => ClearsMine && !IsBeforeMine && HasWayToGo;

    private bool ClearsMine => Clock.Time < _clearsUntil && _clears.Live() is { Done: false } and not EnemyMine { Fading: true };

    private void MindMines(PlantedBomb? onTheWay)
    {
        var mine = ClearsMine ? _clears : onTheWay;
        _mine = mine.Exists() && MayShootFromHere(mine) ? mine : null;
        if (IsBeforeMine)
        {
            _waitsAtRim = true;
            _mineComesFirst = (_goal is CompanionGoal.Revive or CompanionGoal.Regroup || Clock.Time - _beforeMineSince > FightsOnFor) && HurtsNobody(mine!);
            return;
        }

        (_beforeMineSince, _mineComesFirst) = (Clock.Time, false);
        if (mine.Exists() && Clock.Time >= Math.Max(_aside, _nextMineSearch)) GoWhereHeSees(mine);
    }

    private EnemyMine? MineOnTheWay()
    {
        var ahead = Math.Min(MineAhead, WayLeft);
        foreach (var bomb in PlantedBomb.All)
        {
            if (bomb is not EnemyMine { Done: false, Fading: false } mine) continue;
            var way = mine.Transform.Position - Place;
            var along = Vector3.Dot(way, Walk.Ahead);
            if (along > 0f && along < ahead && Math.Abs(way.Y) < Storey && (way.Flat() - Walk.Ahead * along).Length() < MineRoom && Combatant.CanSee(Eye, mine.AimPoint)) return mine;
        }

        return null;
    }

    /// <summary>From farther off than its blast reaches, or from the best place that there is.</summary>
    private bool MayShootFromHere(PlantedBomb mine) =>
        (Maths.FlatDistance(Place, mine.Transform.Position) > PlantedBomb.BlastRadius || (mine == _clears && !StepsAside)) && Combatant.CanSee(Eye, mine.AimPoint);

    /// <summary>He is too near to it, or it lies around a corner.</summary>
    private void GoWhereHeSees(PlantedBomb mine)
    {
        if (!ClearsMine) (_clears, _clearsUntil) = (mine, Clock.Time + ClearsFor);
        _nextMineSearch = Clock.Time + SearchesMineEvery;
        if (PlaceToShoot(mine) is not var (place, metres)) return;
        StepAside(place, Def.runSpeed, metres / Def.runSpeed + 0.4f);
        _waitsAtRim = false;
    }

    /// <summary>The nearest one outside its blast, else the nearest at all, and the metres to it.</summary>
    private (Vector3 Place, float Metres)? PlaceToShoot(PlantedBomb mine)
    {
        const float turn = 30f;
        var at = mine.Transform.Position;
        foreach (var away in MineDistances)
        {
            var (best, least) = (Place, FarthestToShoot);
            for (var angle = 0f; angle < 360f; angle += turn)
            {
                if (!OnMesh(at + Look.Yaw(angle).Forward() * away, 1f, out var spot) || Math.Abs(spot.Y - at.Y) > Storey || Vector3.Distance(spot, Place) >= least) continue;
                if (HazardAt(spot) == Hazard.Danger || !Combatant.CanSee(spot + Vector3.UnitY * SniperOverwatch.EyeUp, mine.AimPoint)) continue;
                if (Navigation.LeastWay(Place, spot) >= least) continue;
                if (Navigation.FindPath(Place, spot, MineWay) && MineWay.Status == PathStatus.Complete && MineWay.Length < least && !Touches(MineWay.Corners, at)) (best, least) = (spot, MineWay.Length);
            }

            if (least < FarthestToShoot) return (best, least);
        }

        return null;
    }

    /// <summary>A way leads through the ring of a mine.</summary>
    private static bool Touches(List<Vector3> way, Vector3 mine)
    {
        for (var i = 1; i < way.Count; i++)
        {
            var (to, leg) = ((mine - way[i - 1]).Flat(), (way[i] - way[i - 1]).Flat());
            var along = Maths.Clamp01(Vector3.Dot(to, leg) / Math.Max(leg.LengthSquared(), 0.0001f));
            if ((to - leg * along).Length() < EnemyMine.Trigger) return true;
        }

        return false;
    }

    private void ShootMine(Vector3 eye, PlantedBomb mine)
    {
        if (Current is not { IsEmpty: false, IsReloading: false } gun || !MayFire) return;
        var way = mine.AimPoint - eye;
        if (Look.Angle(_aimDirection, way) <= 1f && !FriendInLine(eye, way.Direction(), way.Length(), orLies: false) && HurtsNobody(mine)) Fire(gun, eye, mine.AimPoint);
    }

    /// <summary>Whoever is down already bears it, and not being reached would be worse; so does a comrade who doesn't make room.</summary>
    private bool HurtsNobody(PlantedBomb mine)
    {
        foreach (var friend in Combatant.PlayerSide)
            if (friend != Combatant && friend is { IsActive: true, IsDowned: false } && (friend.isHuman || Clock.Time - _beforeMineSince < SparesFor)
                && Vector3.Distance(friend.Transform.Position, mine.Transform.Position) < PlantedBomb.BlastRadius) return false;
        return true;
    }
}
