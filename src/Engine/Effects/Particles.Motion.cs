/*
 * Steps the live particles, the first Count entries of _particles, through one slice of time: each
 * ages and is dropped at the end of its life, or else moves, perhaps bounces, and widens the
 * bounds, which are rebuilt on each step. Advance calls Move before it emits what is due, so
 * newborns widen bounds that are already fresh. EmitOne uses the two ray tests at birth:
 * ComesThroughRoof may take the newborn back, otherwise EndWhereItStrikes shortens its life.
 */
namespace Quellor.Engine;

/// <summary>How particles move, age and bounce.</summary>
public sealed partial class Particles
{
    private const float RestingSpeed = 0.15f;

    private Vector3 _low, _high;

    private void Move(float delta)
    {
        var push = (Physics.Gravity * Gravity + Force) * delta;
        // Exponential, so the loss doesn't depend on step length: with Drag 1, two steps of 0.5 s
        // keep 0.607 * 0.607 = 0.368, as one of 1 s does.
        var keep = Drag > 0f ? MathF.Exp(-Drag * delta) : 1f;
        _low = new Vector3(float.PositiveInfinity);
        _high = new Vector3(float.NegativeInfinity);
        for (var i = 0; i < Count; i++)
        {
            ref var particle = ref _particles[i];
            particle.Age += delta;
            if (particle.Age >= particle.Life)
            {
                // The last particle fills the gap, so order isn't kept; i steps back so that the
                // one moved in gets its turn too.
                _particles[i--] = _particles[--Count];
                continue;
            }

            if (!particle.Resting)
            {
                particle.Velocity = (particle.Velocity + push) * keep;
                // Drift and noise go into this step's way only; stored in Velocity they would add
                // up.
                var way = WayOf(particle);
                if (Noise > 0f) way += Stir(particle) * Noise;
                way *= delta;
                if (Collision is { } collision) Collide(ref particle, way, collision);
                else particle.Position += way;
                particle.Angles += particle.Spin * delta;
            }

            Cover(particle.Position, particle.Size);
        }
    }

    /// <summary>Metres a second: its own speed, and what carries it along.</summary>
    private Vector3 WayOf(in Particle particle)
    {
        var (low, high) = Drift;
        // Chance is fixed at birth, so a particle keeps its share of the drift.
        return low == Vector3.Zero && high == Vector3.Zero ? particle.Velocity : particle.Velocity + Vector3.Lerp(low, high, particle.Chance);
    }

    private bool ComesThroughRoof(in Particle particle)
    {
        const float Sky = 40f;
        var way = WayOf(particle);
        return way.Length() >= RestingSpeed && Physics.Ray(particle.Position, -way.Direction(), Sky, StopsAt, out _);
    }

    /// <summary>It lives no longer than until it strikes something.</summary>
    private void EndWhereItStrikes(ref Particle particle)
    {
        var way = WayOf(particle);
        var speed = way.Length();
        // At 10 m/s with a life of 2 s the ray is 20 m long; a hit at 5 m leaves 0.5 s. The speed
        // check also prevents dividing by zero.
        if (speed >= RestingSpeed && Physics.Ray(particle.Position, way / speed, speed * particle.Life, StopsAt, out var hit)) particle.Life = Math.Max(1e-4f, hit.Distance / speed);
    }

    /// <summary>A smooth random direction for each place and time.</summary>
    private Vector3 Stir(in Particle particle)
    {
        var at = particle.Position * NoiseScale;
        var shift = Clock.Time * NoiseSpeed + particle.Chance * 3f;
        return new Vector3(
            Engine.Noise.At(at.Y + shift, at.Z) - 0.5f, Engine.Noise.At(at.Z + 31.7f, at.X - shift) - 0.5f, Engine.Noise.At(at.X + 74.1f, at.Y - shift) - 0.5f) * 2f;
    }

    private static void Collide(ref Particle particle, Vector3 way, in ParticleCollision with)
    {
        var room = particle.Size.X * 0.5f * with.Radius;
        var length = way.Length();
        var normal = Vector3.Zero;
        var end = particle.Position + way;
        if (with.Plane.Exists())
        {
            var up = with.Plane.Up;
            var depth = Vector3.Dot(end - with.Plane.Position, up) - room;
            if (depth < 0f && Vector3.Dot(way, up) < 0f)
            {
                normal = up;
                // Depth is negative here, so this lifts the particle out.
                end -= up * depth;
            }
        }

        if (with.Mask != 0 && length > 1e-5f && Physics.Ray(particle.Position, way / length, length + room, with.Mask, out var hit))
        {
            normal = hit.Normal;
            // Replaces the plane's result if both were hit.
            end = hit.Point + normal * room;
        }

        particle.Position = end;
        if (normal == Vector3.Zero) return;
        var into = Vector3.Dot(particle.Velocity, normal);
        // With Bounce 0.5, an inward speed of 4 becomes 2 outward; 0 only stops it.
        if (into < 0f) particle.Velocity -= normal * (into * (1f + with.Bounce));
        particle.Velocity *= 1f - with.Damp;
        particle.Spin *= 1f - with.Damp;
        // Only on fairly level ground. Move then skips its motion, but it still ages.
        particle.Resting = normal.Y > 0.7f && particle.Velocity.LengthSquared() < RestingSpeed * RestingSpeed;
    }

    /// <summary>Widens the bounds, so that particles born since the last step are seen too.</summary>
    private void Cover(Vector3 position, Vector3 size)
    {
        var reach = new Vector3(Math.Max(size.X, Math.Max(size.Y, size.Z)) * 1.5f);
        _low = Vector3.Min(_low, position - reach);
        _high = Vector3.Max(_high, position + reach);
    }
}
