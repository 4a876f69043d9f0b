namespace Quellor.Engine;

/// <summary>Anything from one number to another; a single number converts by itself.</summary>
public readonly record struct Between(float Low, float High)
{
    public static implicit operator Between(float value) => new(value, value);

    public static implicit operator Between((float Low, float High) range) => new(range.Low, range.High);

    internal float Pick(Dice dice) => Low == High ? Low : dice.Range(Low, High);
}

public enum ParticleShape
{
    /// <summary>Turns to the camera.</summary>
    Facing,

    /// <summary>Drawn out along its way, see <see cref="Particles.Stretch"/>.</summary>
    Stretched,

    /// <summary>Keeps the turn that it was given, as a ring around a blast does; without one it lies on the ground.</summary>
    Flat,

    /// <summary>A little model, see <see cref="Particles.Meshes"/>.</summary>
    Mesh,
}

public enum EmitterForm { Point, Ball, Ring, Cone, Box }

/// <summary>Where particles of an emitting system begin and which way they go. Metres, in the object's space.</summary>
public readonly record struct Emitter(EmitterForm Form, Vector3 Size, float Angle = 0f, float Fill = 1f)
{
    public static Emitter Point { get; } = new(EmitterForm.Point, default);

    /// <summary>Moves the whole form.</summary>
    public Vector3 Center { get; init; }

    /// <summary>Outwards from somewhere in a ball.</summary>
    /// <param name="fill">1 for the whole volume, 0 for its skin only.</param>
    public static Emitter Ball(float radius, float fill = 1f, Vector3? squash = null) => new(EmitterForm.Ball, (squash ?? Vector3.One) * radius, 0f, fill);

    /// <summary>Outwards on the ground plane from somewhere in a disc.</summary>
    /// <param name="fill">1 for the whole disc, 0 for its rim only.</param>
    public static Emitter Ring(float radius, float fill = 1f) => new(EmitterForm.Ring, new Vector3(radius), 0f, fill);

    /// <summary>Along +z, spreading by up to this many degrees.</summary>
    public static Emitter Cone(float angle, float radius = 0f) => new(EmitterForm.Cone, new Vector3(radius), angle);

    /// <summary>Along +z from anywhere in a box.</summary>
    public static Emitter Box(Vector3 size) => new(EmitterForm.Box, size);

    internal (Vector3 Place, Vector3 Way) Pick(Dice dice)
    {
        switch (Form)
        {
            case EmitterForm.Ball:
                var outward = dice.OnSphere();
                return (Center + outward * Size * MathF.Cbrt(Depth(dice, 3)), outward);
            case EmitterForm.Ring:
                var turn = dice.Range(0f, MathF.Tau);
                var around = new Vector3(MathF.Cos(turn), 0f, MathF.Sin(turn));
                return (Center + around * Size * MathF.Sqrt(Depth(dice, 2)), around);
            case EmitterForm.Cone:
                var place = dice.InsideCircle();
                var lean = Size.X > 0f ? place : dice.InsideCircle();
                var way = new Vector3(lean * MathF.Tan(Angle * Maths.DegreesToRadians), 1f);
                return (Center + new Vector3(place * Size.X, 0f), way.Direction());
            case EmitterForm.Box:
                return (Center + new Vector3(dice.Range(-0.5f, 0.5f), dice.Range(-0.5f, 0.5f), dice.Range(-0.5f, 0.5f)) * Size, Vector3.UnitZ);
            default:
                return (Center, Vector3.UnitZ);
        }
    }

    /// <summary>Even over the filled part: a power of the share of the radius.</summary>
    private float Depth(Dice dice, int power) => dice.Range(MathF.Pow(1f - Maths.Clamp01(Fill), power), 1f);
}

/// <summary>Particles that come all at once.</summary>
/// <param name="At">Seconds after the start, and again in each round of a looping system.</param>
public readonly record struct ParticleBurst(float At, int Count);

/// <summary>What particles bounce off.</summary>
/// <param name="Mask">Layers of colliders; 0 for the plane only.</param>
/// <param name="Bounce">Share of the speed that a hit gives back.</param>
/// <param name="Damp">Share of all speed that a hit takes.</param>
/// <param name="Radius">Share of half a particle's size that keeps away from the surface.</param>
/// <param name="Plane">Everything below this transform's own ground is solid.</param>
public readonly record struct ParticleCollision(int Mask, float Bounce = 0.3f, float Damp = 0.5f, float Radius = 0.4f, Transform? Plane = null);
