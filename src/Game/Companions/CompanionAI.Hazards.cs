namespace Quellor;

// Where nobody should stand. He gets out of it, doesn't walk into it, and waits at its rim until it is over. A mine on his way he shoots.
public sealed partial class CompanionAI
{
    /// <summary>Metres beyond the rim to which he steps, and those ahead of him that he watches.</summary>
    private const float StepBeyond = 1.5f, LooksAhead = 1.5f;

    /// <summary>Metres around a mine.</summary>
    private const float MineRoom = 2f;

    /// <summary>Metres before a mine at which he stops to shoot it.</summary>
    private const float MineAhead = 5f;

    private static readonly float[] StepAngles = [0f, 45f, -45f, 90f, -90f, 135f, -135f];

    private float _nextHazardStep;

    /// <summary>Something is about to happen on his way.</summary>
    private bool _waitsAtRim;

    /// <summary>Lies on his way, where he sees it.</summary>
    private EnemyMine? _mine;

    internal bool IsBeforeMine => _mine.Exists();

    /// <summary>What is wrong with a place. In smoke one only sees nothing.</summary>
    internal enum Hazard { None, Smoke, Danger }

    internal static Hazard HazardAt(Vector3 point) => HazardAt(point, out _, out _);

    /// <param name="centre">Of whatever makes it dangerous.</param>
    /// <param name="radius">How far that reaches.</param>
    private static Hazard HazardAt(Vector3 point, out Vector3 centre, out float radius)
    {
        if (DangerZone.At(point) is { } zone)
        {
            (centre, radius) = (zone.Centre, zone.Radius);
            return Hazard.Danger;
        }

        for (var i = 0; i < SmokeScreen.Active.Count; i++)
        {
            var smoke = SmokeScreen.Active[i];
            (centre, radius) = (smoke.Transform.Position, smoke.Radius);
            if (smoke.Density > 0f && Math.Abs(centre.Y - point.Y) < 3.4f && Maths.FlatDistance(centre, point) < radius) return Hazard.Smoke;
        }

        (centre, radius) = (point, 0f);
        return Hazard.None;
    }

    private static float HazardPenalty(Vector3 point) => HazardAt(point) switch
    {
        Hazard.Danger => 3f,
        Hazard.Smoke => 1f,
        _ => EnemyMine.AnyNear(point, MineRoom) ? 3f : 0f,
    };

    private void StepOutOfHazards()
    {
        if (_prone || Clock.Time < _nextHazardStep) return;
        var hazard = HazardAt(Place, out var centre, out var radius);
        if (hazard == Hazard.None || (hazard == Hazard.Smoke && (_reviving || _goal == CompanionGoal.Revive))) return;
        StopReviving();
        var away = (Place - centre).Flat();
        var step = Math.Max(radius - away.Length(), 0f) + StepBeyond;
        if (away.LengthSquared() < 0.01f) away = (Place - LeaderPlace).Flat();
        away = away.LengthSquared() < 0.01f ? -LeaderForward : away.Direction();
        foreach (var angle in StepAngles)
        {
            if (!OnMesh(Place + Vector3.Transform(away, Look.Yaw(angle)) * step, 1.5f, out var spot) || HazardAt(spot) == Hazard.Danger) continue;
            StepAside(spot, Def.runSpeed, 0.8f);
            _nextHazardStep = Clock.Time + 0.3f;
            return;
        }
    }

    private void WatchTheWay()
    {
        var walks = HasWayToGo && Clock.Time >= _aside;
        _mine = walks ? MineOnTheWay() : null;
        _waitsAtRim = IsBeforeMine || (walks && HazardAt(Place) != Hazard.Danger && HazardAt(Place + Walk.Ahead * Math.Min(LooksAhead, WayLeft)) == Hazard.Danger);
    }

    /// <summary>Metres to where he goes, as the crow flies.</summary>
    private float WayLeft => Maths.FlatDistance(_destination!.Value, Place);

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

    /// <summary>Not while it would hurt a friend. Whoever is down already bears it, and not being reached would be worse.</summary>
    private void ShootMine(Vector3 eye, EnemyMine mine)
    {
        if (Current is not { IsEmpty: false, IsReloading: false } gun || !MayFire) return;
        var way = mine.AimPoint - eye;
        if (Look.Angle(_aimDirection, way) > 1f || FriendInLine(eye, way.Direction(), way.Length())) return;
        foreach (var friend in Combatant.PlayerSide)
            if (friend != Combatant && friend is { IsActive: true, IsDowned: false } && Vector3.Distance(friend.Transform.Position, mine.Transform.Position) < PlantedBomb.BlastRadius) return;
        Fire(gun, eye, way.Length());
    }
}
