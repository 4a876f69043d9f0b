namespace Quellor;

/// <summary>What rockets are filled with.</summary>
public enum Warhead : byte
{
    /// <summary>Rings on the ground tell where they will strike.</summary>
    Plain,

    /// <summary>Every other one sets the ground on fire. Whoever fires them warns by himself.</summary>
    Burning,

    /// <summary>Heavier, and all of them do.</summary>
    Missile,
}

// Where the rockets of a helicopter land, and whom they may be fired at.
public sealed partial class RocketSalvo
{
    /// <summary>Metres before a wall at which a rocket bursts. In the wall itself, its blast would also go to the other side.</summary>
    private const float OffWalls = 0.05f;

    /// <summary>When somebody was last fired at, by whichever helicopter.</summary>
    private static readonly Dictionary<Combatant, float> FiredAt = [];

    /// <summary>A rocket from there strikes the ground before somebody's feet, or something beside him.</summary>
    internal static bool Reaches(Vector3 from, Combatant body)
    {
        var feet = body.Transform.Position + Vector3.UnitY * 0.3f;
        return !Combatant.SightBlocked(from, feet, out var by) || Vector3.Distance(by.Point, feet) < InRing;
    }

    /// <summary>Host: for everybody.</summary>
    internal static void Fire(EnemyAI owner, Vector3[] impacts, float damageScale, Warhead filled = Warhead.Plain) => Fired.Send((owner.ObjectId, impacts, damageScale, filled, 0f));

    /// <summary>Host: fires at somebody, unless he has just been fired at.</summary>
    /// <param name="places">For each rocket, the metres behind him along the line of fire, and to the right of it.</param>
    internal static bool FireAt(Combatant target, KiteFlight flight, ReadOnlySpan<(float Along, float Across)> places, Warhead filled)
    {
        if (FiredAt.TryGetValue(target, out var last) && Clock.Time - last < AirUnitRules.SalvoTargetGap) return false;
        if (FiredAt.Count > 32) FiredAt.Clear();
        FiredAt[target] = Clock.Time;
        var craft = flight.Transform.Position;
        var at = Physics.Ray(target.Transform.Position + Vector3.UnitY * 1.5f, -Vector3.UnitY, 6f, Combatant.EnvMask, out var floor) ? floor.Point : target.Transform.Position;
        var way = (at - craft).Flat().LengthSquared() < 0.01f ? flight.Transform.Forward.Flat().Direction() : (at - craft).Flat().Direction();
        var side = new Vector3(way.Z, 0f, -way.X);
        var body = flight.Craft.Body.Live() as KiteGunship;
        var impacts = new Vector3[places.Length];
        for (var i = 0; i < impacts.Length; i++)
        {
            var point = at + way * places[i].Along + side * places[i].Across;
            if (Physics.Ray(point with { Y = at.Y + 4f }, -Vector3.UnitY, 12f, Combatant.EnvMask, out var ground)) point = ground.Point;
            // What would fly through a roof lands on it. A window stops nothing.
            var pod = body?.PodAt(i) ?? craft;
            var end = point + Vector3.UnitY * 0.15f;
            if (Combatant.SightBlocked(pod, end - (end - pod).Direction() * 0.3f, out var roof)) point = roof.Point + roof.Normal * OffWalls;
            impacts[i] = point;
        }

        Fire(flight.Craft, impacts, flight.DamageScale, filled);
        flight.Aim(at);
        return true;
    }
}
