/*
 * Carries the agent through the air without asking for ground until it lands. Walk calls Jump at a
 * ledge and from then on FallOn each step, while _drop is set.
 */
namespace Quellor.Engine;

/// <summary>Its way down a drop.</summary>
public sealed partial class NavigationAgent
{
    private Fall? _drop;

    /// <summary>A jump from a ledge: level speed, growing fall.</summary>
    private readonly record struct Fall(Vector3 From, Vector3 To, float Duration, float Time);

    private void Jump(Vector3 landing)
    {
        var way = landing - _place.Position;
        var fall = MathF.Sqrt(2f * Math.Max(0f, -way.Y) / 9.81f);
        // The longer time wins: 4.905 m down takes 1 s, but 3 m across at Speed 2 takes 1.5 s, so
        // the drop lasts 1.5 s.
        _drop = new Fall(_place.Position, landing, Math.Max(fall, way.Flat().Length() / Math.Max(Speed, 1f)), 0f);
    }

    private void FallOn(WalkableCells cells, Fall drop)
    {
        drop = drop with { Time = drop.Time + Clock.Delta };
        var part = Math.Min(1f, drop.Time / drop.Duration);
        if (part < 1f)
        {
            _drop = drop;
            _velocity = (drop.To - drop.From).Flat() / drop.Duration;
            var position = Vector3.Lerp(drop.From, drop.To, part);
            _place = _place with { Position = position with { Y = Maths.Lerp(drop.From.Y, drop.To.Y, part * part) } };
        }
        else
        {
            _drop = null;
            // With no ground in reach the place is lost, and the next FindPlace starts from the
            // body.
            if (!GroundQueries.Nearest(cells, drop.To, LandingReach, out _place)) _place = GroundPoint.None;
        }

        Turn();
        PlaceBody();
    }
}
