namespace Quellor.Engine;

/// <summary>Where a moving character touched something.</summary>
[Flags]
public enum Touch { None = 0, Sides = 1, Above = 2, Below = 4 }

/// <summary>
/// An upright capsule that walks: it slides along walls, climbs steps, follows slopes and never ends up inside anything.
/// Keep <see cref="CapsuleCollider.Center"/> at half the height, so that the object's origin stands between the feet.
/// </summary>
public sealed partial class CharacterController : CapsuleCollider
{
    private Vector3 _feet;
    private float _groundHeight;

    public CharacterController()
    {
        Radius = 0.35f;
        Height = 1.8f;
        Center = new Vector3(0f, 0.9f, 0f);
    }

    /// <summary>Metres that it can climb without jumping.</summary>
    public float StepHeight { get; set; } = 0.4f;

    /// <summary>Degrees; steeper ground makes it slide.</summary>
    public float SlopeLimit { get; set; } = 46f;

    /// <summary>The gap it keeps from everything.</summary>
    public float Skin { get; set; } = 0.01f;

    /// <summary>What it bumps into, besides the rules for layers and pairs.</summary>
    public int Mask { get; set; } = Physics.Everything;

    public bool IsGrounded { get; private set; }

    public Vector3 GroundNormal { get; private set; } = Vector3.UnitY;

    /// <summary>What the last move touched.</summary>
    public Touch Touching { get; private set; }

    /// <summary>The part of the last move by which it got out of what touched it.</summary>
    public Vector3 PutOff { get; private set; }

    private float WalkableCosine => MathF.Cos(SlopeLimit * Maths.DegreesToRadians);

    private QueryFilter Filter => new(Mask, Triggers.Ignore, this);

    /// <summary>
    /// Moves by this much, as far as the world allows. Call it as often as there are reasons to move: steps, falling, a blast.
    /// Without a downward part it stays on the ground where that drops by less than a step.
    /// </summary>
    public Touch Move(Vector3 displacement)
    {
        PutOff = Vector3.Zero;
        if (!Running || !Physics.Accepts(displacement, displacement, 0f)) return Touch.None;
        Physics.Follow();
        var origin = Transform.Position;
        var offset = Center with { Y = Center.Y - Height * 0.5f };
        _feet = origin + offset;
        Touching = Touch.None;
        Recover();
        PutOff = _feet - offset - origin;

        var wasGrounded = IsGrounded;
        if (displacement.Y > 0f)
        {
            wasGrounded = false;
            Rise(displacement.Y);
        }

        var sideways = displacement.Flat();
        if (sideways.LengthSquared() > 1e-10f) Walk(sideways, wasGrounded);
        if (displacement.Y <= 0f) Descend(-displacement.Y, wasGrounded);
        else IsGrounded = false;

        var moved = _feet - offset;
        if (moved != origin) Transform.Position = moved;
        return Touching;
    }

    /// <summary>It overlaps something on these layers that would stop it, as it may where it was put.</summary>
    public bool IsInside(int layers)
    {
        Physics.Follow();
        var feet = Transform.Position + Center with { Y = Center.Y - Height * 0.5f };
        return Physics.World.Deepest(new CapsuleVolume(Low(feet), High(feet), Radius), new QueryFilter(layers, Triggers.Ignore, this), out _, out _);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        IsGrounded = false;
        Touching = Touch.None;
    }

    private static Vector3 Up(float height) => new(0f, height, 0f);

    private Vector3 Low(Vector3 feet) => feet + Up(Radius);

    private Vector3 High(Vector3 feet) => feet + Up(Math.Max(Height - Radius, Radius + 1e-3f));

    private bool Cast(Vector3 feet, Vector3 direction, float reach, out RayHit hit) =>
        Physics.World.First(new CapsuleProbe(Low(feet), High(feet), Radius, direction, StartOverlap.Entering), reach, Filter, out hit);
}
