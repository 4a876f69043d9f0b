using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>How it gets past others.</summary>
public sealed partial class NavigationAgent
{
    /// <summary>Share of both radii below which two who stand are too close, and the speed at which they part.</summary>
    private const float ElbowRoom = 0.8f, ShuffleSpeed = 0.5f;

    /// <summary>Seconds in which it tries past on the right and on the left, and the furthest out: with more, getting on slowly would count as being held up, and never end.</summary>
    private const float BothSides = 1.6f, FurthestOut = 1.5f;

    /// <summary>Share of the usual distance that it keeps: less and less while it is held up, so that in the end it squeezes through.</summary>
    private float Patience => Maths.Lerp(1f, 0.25f, (_heldUp - 0.25f) / 0.8f);

    /// <summary>Bends the wanted velocity around the others. Who is held up makes itself thinner, until it fits through.</summary>
    [SkipLocalsInit]
    internal void GiveWay(List<NavigationAgent> all)
    {
        if (!_place.Exists || Avoidance == AvoidanceQuality.None) return;
        if (_wanted == Vector3.Zero)
        {
            MakeRoom(all);
            return;
        }

        Span<(float Distance, int Index)> nearest = stackalloc (float, int)[(int)AvoidanceQuality.High];
        nearest = nearest[..FindNeighbours(all, nearest[..Math.Min((int)Avoidance, nearest.Length)])];
        Span<CrowdSteering.Line> lines = stackalloc CrowdSteering.Line[nearest.Length];
        for (var i = 0; i < nearest.Length; i++) lines[i] = PassBy(all[nearest[i].Index]);
        var steered = CrowdSteering.Solve(lines, Speed, Sidestep(alone: lines.IsEmpty));
        _wanted = new Vector3(steered.X, 0f, steered.Y);
    }

    /// <summary>Nobody stands in another's place: who does shuffles away, whether he was told to stop or not.</summary>
    private void MakeRoom(List<NavigationAgent> all)
    {
        if (_drop is not null) return;
        for (var i = 0; i < all.Count; i++)
        {
            var other = all[i];
            if (ReferenceEquals(other, this) || !other._place.Exists || other.Avoidance == AvoidanceQuality.None) continue;
            var way = _place.Position - other._place.Position;
            if (MathF.Abs(way.Y) > Height) continue;
            way = way.Flat();
            var room = ElbowRoom * (Radius + other.Radius);
            var apart = way.LengthSquared();
            if (apart >= room * room) continue;
            // Two on the very same spot part along a line that both know.
            _wanted += apart > 1e-4f ? way.Direction() : Vector3.UnitX * (all.IndexOf(this) < i ? 1f : -1f);
        }

        if (_wanted != Vector3.Zero) _wanted = _wanted.Direction() * ShuffleSpeed;
    }

    /// <summary>
    /// Two who meet head-on would wait for one another: who is held up tries past on the right, then on the left.
    /// Further out when nobody else is there: then its body hangs on something.
    /// </summary>
    private Vector2 Sidestep(bool alone)
    {
        var wanted = new Vector2(_wanted.X, _wanted.Z);
        if (_heldUp <= 0.1f) return wanted;
        var aside = new Vector2(wanted.Y, -wanted.X);
        var share = alone ? Math.Min(0.35f + Math.Max(0f, _heldUp - 0.5f), FurthestOut) : 0.35f;
        return wanted + aside * (_heldUp % BothSides < 0.5f * BothSides ? share : -share);
    }

    private int FindNeighbours(List<NavigationAgent> all, Span<(float Distance, int Index)> nearest)
    {
        const float farthest = 4f;
        var count = 0;
        for (var i = 0; i < all.Count; i++)
        {
            var other = all[i];
            if (ReferenceEquals(other, this) || !other._place.Exists || other.Avoidance == AvoidanceQuality.None) continue;
            var way = other._place.Position - _place.Position;
            if (way.Y > Height || -way.Y > other.Height) continue;
            var distance = way.Flat().LengthSquared();
            if (distance > farthest * farthest || (count == nearest.Length && distance >= nearest[^1].Distance)) continue;
            if (count < nearest.Length) count++;
            var at = count - 1;
            for (; at > 0 && nearest[at - 1].Distance > distance; at--) nearest[at] = nearest[at - 1];
            nearest[at] = (distance, i);
        }

        return count;
    }

    private CrowdSteering.Line PassBy(NavigationAgent other)
    {
        // Seconds ahead. The more important one goes straight on, and the other goes nearly all the way round.
        const float horizon = 1.4f;
        var share = other._ownWay == Vector3.Zero ? 1f : other.Priority == Priority ? 0.5f : other.Priority < Priority ? 0.85f : 0.15f;
        var way = other._place.Position - _place.Position;
        return CrowdSteering.Against(
            new Vector2(way.X, way.Z), new Vector2(_velocity.X, _velocity.Z), new Vector2(other._velocity.X, other._velocity.Z),
            (Radius + other.Radius) * Patience, horizon, Clock.Delta, share);
    }

    /// <summary>Somebody stands where it wants to go, and means to stay.</summary>
    private bool IsTaken(Vector3 place)
    {
        foreach (var other in AgentCrowd.All)
        {
            if (ReferenceEquals(other, this) || !other._place.Exists || other._ownWay != Vector3.Zero) continue;
            if (Vector3.DistanceSquared(other._place.Position, place) < (Radius + other.Radius) * (Radius + other.Radius)) return true;
        }

        return false;
    }
}
