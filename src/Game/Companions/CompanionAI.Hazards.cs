namespace Quellor;

// Where nobody should stand. He gets out of it, doesn't walk into it, and waits at its rim until it is over.
public sealed partial class CompanionAI
{
    /// <summary>Metres beyond the rim to which he steps, and those ahead of him that he watches.</summary>
    private const float StepBeyond = 1.5f, LooksAhead = 1.5f;

    /// <summary>Metres by which he tries to get farther where each such step leads into another danger, and at most.</summary>
    private const float Farther = 2.5f, Farthest = 5f;

    /// <summary>Metres ahead that he watches after he has stepped out of a doorway to wait, and seconds for which he remembers why.</summary>
    private const float LooksThrough = 5f, WaitsOutside = 1f;

    private static readonly float[] StepAngles = [0f, 45f, -45f, 90f, -90f, 135f, -135f];

    private float _nextHazardStep;

    /// <summary>Something is about to happen on his way.</summary>
    private bool _waitsAtRim;

    /// <summary>Until then he waits beside a doorway that leads into danger.</summary>
    private float _outsideUntil = -99f;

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

    /// <summary>
    /// He has something to do in smoke, holds a place or his shield there, or is on his way to a clear place. Were he to turn back from it, he would come
    /// to it again and again.
    /// </summary>
    private bool BearsSmoke => Def.front || _order == CompanionCommand.Hold || _goal is CompanionGoal.Revive or CompanionGoal.Regroup or CompanionGoal.Resupply or CompanionGoal.Repair or CompanionGoal.Heal
        || (IsUnderway && !StepsAside && HazardAt(_destination!.Value) == Hazard.None);

    private void StepOutOfHazards()
    {
        if (_prone || Clock.Time < _nextHazardStep) return;
        var hazard = HazardAt(Place, out var centre, out var radius);
        if (hazard == Hazard.None || (hazard == Hazard.Smoke && BearsSmoke)) return;
        StopReviving();
        var away = (Place - centre).Flat();
        var step = Math.Max(radius - away.Length(), 0f) + StepBeyond;
        if (away.LengthSquared() < 0.01f) away = (Place - LeaderPlace).Flat();
        away = away.LengthSquared() < 0.01f ? -LeaderForward : away.Direction();
        for (var more = 0f; more <= Farthest; more += Farther)
            foreach (var angle in StepAngles)
            {
                if (!OnMesh(Place + Vector3.Transform(away, Look.Yaw(angle)) * (step + more), 1.5f, out var spot) || HazardAt(spot) == Hazard.Danger) continue;
                // So far he runs neither back through it nor around a house.
                if (more > 0f && (hazard == Hazard.Smoke || Math.Abs(angle) > 90f || !IsShortWalk(spot))) continue;
                StepAside(spot, Def.runSpeed, 0.8f);
                _nextHazardStep = Clock.Time + 0.3f;
                return;
            }
    }

    private void WatchTheWay()
    {
        var walks = HasWayToGo && !StepsAside;
        var ahead = walks && HazardAt(Place) != Hazard.Danger ? DangerAhead() : null;
        _waitsAtRim = ahead is not null;
        MindMines(walks ? MineOnTheWay() ?? ahead?.Source as PlantedBomb : null);
        if (_waitsAtRim && !IsBeforeMine) WaitOutside();
    }

    private DangerZone? DangerAhead()
    {
        if (DangerZone.At(Place + Walk.Ahead * Math.Min(LooksAhead, WayLeft)) is { } near) return near;
        if (Clock.Time >= _outsideUntil) return null;
        for (var metres = LooksAhead; metres <= LooksThrough; metres++)
            if (DangerZone.At(Walk.Along(metres)) is { } far) return far;
        return null;
    }

    /// <summary>Not in a doorway, through which others may want to run from it.</summary>
    private void WaitOutside()
    {
        if (Clock.Time < _outsideUntil) _outsideUntil = Clock.Time + WaitsOutside;
        if (!IsDoorway(Place) || BesideDoorway(-Walk.Ahead) is not { } spot) return;
        StepAside(spot, Def.walkSpeed, 0.9f);
        (_waitsAtRim, _outsideUntil) = (false, _aside + WaitsOutside);
    }

    /// <summary>Metres to where he goes, as the crow flies.</summary>
    private float WayLeft => Maths.FlatDistance(_destination!.Value, Place);
}
