namespace Quellor;

// Somebody stands on a crate or a wall, where no way leads: it leaps up, snaps at him, and falls back or lands beside him and comes down again.
public sealed partial class HoundAttack
{
    /// <summary>Metres above the dog from which it has to leap up.</summary>
    private const float Up = 0.5f;

    /// <summary>Metres a second through the air, seconds that it takes at least, and metres that it leaps higher than it has to.</summary>
    private const float AirSpeed = 8f, ShortestAir = 0.3f, Hop = 0.3f;

    /// <summary>Metres: before the prey it aims, what it lands on is no deeper below it, and the height and the half width of a dog in the air.</summary>
    private const float Before = 0.5f, Lands = 0.45f, Middle = 0.5f, Slim = 0.2f;

    private const float FallTime = 0.35f, DownTime = 0.4f;

    private Flight? _flight;

    /// <summary>Its body is where its legs can't take it.</summary>
    private bool _isOff;

    /// <summary>A way through the air.</summary>
    /// <param name="Rises">It gets up early and comes in level, so that its paws clear the edge.</param>
    private sealed record Flight(Vector3 From, Vector3 To, float Seconds, bool Rises)
    {
        public float Done { get; set; }

        public Vector3 At(float part)
        {
            var left = 1f - part;
            var height = Rises ? 1f - left * left * left : part * part;
            return Vector3.Lerp(From, To, part) with { Y = From.Y + (To.Y - From.Y) * height + (Rises ? 4f * Hop * part * left : 0f) };
        }
    }

    /// <summary>Or in a corner to which no way leads, such as a booth.</summary>
    private bool StandsOnSomething(Combatant target)
    {
        var at = target.Transform.Position;
        return (at.Y - Transform.Position.Y >= Up && (Navigation.Ray(Transform.Position, at, out var end) || at.Y - end.Position.Y >= Up))
            || (!Navigation.Sample(at, BiteReach, out _) && !GroundLeadsTo(target));
    }

    private Flight WayUpTo(Combatant target)
    {
        var (from, to) = (Transform.Position, target.Transform.Position);
        var way = (to - from).Flat();
        return new Flight(from, to - way.Direction() * Math.Min(Before, way.Length()), Math.Max(ShortestAir, way.Length() / AirSpeed), Rises: true);
    }

    private bool IsClearUpTo(Combatant target)
    {
        const int Parts = 4;
        var flight = WayUpTo(target);
        var at = flight.From + Vector3.UnitY * Middle;
        for (var i = 1; i <= Parts; i++)
        {
            var next = flight.At(i / (float)Parts) + Vector3.UnitY * Middle;
            var way = next - at;
            if (Physics.SphereCast(at, Slim, way.Direction(), way.Length(), Combatant.EnvMask, out _, StartOverlap.Report)) return false;
            at = next;
        }

        return true;
    }

    private void LeapUpTo(Combatant target)
    {
        _flight = WayUpTo(target);
        _isOff = true;
        if (Object.Get<NavigationAgent>() is { } legs) legs.MovesBody = false;
    }

    private void LeapThroughAir(float delta)
    {
        var from = Transform.Position;
        var isGoingUp = _flight!.Rises;
        var isOver = Fly(delta);
        if (isGoingUp && Met(from) is { } body) Bite(body);
        else if (!isOver) return;
        if (isGoingUp)
        {
            _flight = WayDown();
            EndLeap();
        }
        else
        {
            BackOnGround();
            Abort(Cooldown);
        }
    }

    /// <summary>Its place on the ground follows as far as it can, so that it comes down right there.</summary>
    /// <returns>True at the end of the way.</returns>
    private bool Fly(float delta)
    {
        var flight = _flight!;
        flight.Done = Math.Min(1f, flight.Done + delta / flight.Seconds);
        var next = flight.At(flight.Done);
        if (flight.Rises) Enemy.Walk.Step((next - Transform.Position).Flat());
        Transform.Position = next;
        if (flight.Done < 1f) return false;
        _flight = null;
        return true;
    }

    /// <summary>Onto what lies right below, or back to where it can walk.</summary>
    private Flight WayDown()
    {
        var at = Transform.Position;
        var onTop = Physics.Ray(at + Vector3.UnitY * Lands, -Vector3.UnitY, 2f * Lands, Combatant.EnvMask, out var top);
        return onTop ? new Flight(at, top.Point, FallTime / 2f, Rises: false) : new Flight(at, Enemy.Walk.Foothold, FallTime, Rises: false);
    }

    /// <summary>After its rest it jumps from what it has landed on.</summary>
    private bool LeapsDown()
    {
        if (!_isOff) return false;
        var ground = Enemy.Walk.Foothold;
        if (Vector3.Distance(ground, Transform.Position) < Up)
        {
            BackOnGround();
            return false;
        }

        _flight = new Flight(Transform.Position, ground, DownTime, Rises: false);
        Transform.Rotation = Look.Along((ground - Transform.Position).Flat().Direction(Transform.Forward));
        _phase.Value = Phase.Leap;
        return true;
    }

    private void BackOnGround()
    {
        if (!_isOff) return;
        (_isOff, _flight) = (false, null);
        if (Object.Get<NavigationAgent>() is { } legs) legs.MovesBody = true;
    }
}
