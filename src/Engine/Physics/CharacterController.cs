namespace Quellor.Engine;

/// <summary>Where a moving character touched something.</summary>
[Flags]
public enum Touch { None = 0, Sides = 1, Above = 2, Below = 4 }

/// <summary>
/// An upright capsule that walks: it slides along walls, climbs steps, follows slopes and never ends up inside anything.
/// Keep <see cref="CapsuleCollider.Center"/> at half the height, so that the object's origin stands between the feet.
/// </summary>
public sealed class CharacterController : CapsuleCollider
{
    private const int MostPlanes = 5;

    private readonly RayHit[] _touched = new RayHit[8];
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

    /// <summary>The last move over its time.</summary>
    public Vector3 Velocity { get; private set; }

    /// <summary>What the last move ran into, for pushing things away.</summary>
    public ReadOnlySpan<RayHit> Touched => _touched.AsSpan(0, TouchedCount);

    private int TouchedCount { get; set; }

    private float WalkableCosine => MathF.Cos(SlopeLimit * Maths.DegreesToRadians);

    private QueryFilter Filter => new(Mask, Triggers.Ignore, this);

    /// <summary>Moves by this much, as far as the world allows.</summary>
    public Touch Move(Vector3 displacement)
    {
        if (!Running || !Physics.Accepts(displacement, displacement, 0f)) return Touch.None;
        Physics.Follow();
        var origin = Transform.Position;
        var offset = Center with { Y = Center.Y - Height * 0.5f };
        _feet = origin + offset;
        Touching = Touch.None;
        TouchedCount = 0;
        Recover();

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
        Velocity = Clock.Delta > 0f ? (moved - origin) / Clock.Delta : Vector3.Zero;
        if (moved != origin) Transform.Position = moved;
        return Touching;
    }

    /// <summary>Whether a capsule of this height fits where it stands.</summary>
    public bool HasRoom(float height)
    {
        Physics.Follow();
        var feet = Transform.Position + Center with { Y = Center.Y - Height * 0.5f };
        var radius = Radius - Skin * 0.5f;
        return !Physics.World.Deepest(new CapsuleVolume(feet + Up(Radius + Skin), feet + Up(Math.Max(height - Radius, Radius + Skin)), radius), Filter, out _, out var depth)
            || depth <= 1e-3f;
    }

    private static Vector3 Up(float height) => new(0f, height, 0f);

    private Vector3 Low(Vector3 feet) => feet + Up(Radius);

    private Vector3 High(Vector3 feet) => feet + Up(Math.Max(Height - Radius, Radius + 1e-3f));

    private bool Cast(Vector3 feet, Vector3 direction, float reach, out RayHit hit) =>
        Physics.World.First(new CapsuleProbe(Low(feet), High(feet), Radius, direction, StartOverlap.Entering), reach, Filter, out hit);

    private void Rise(float height)
    {
        var feet = _feet;
        if (Advance(ref feet, Vector3.UnitY, height, out var hit) && hit.Normal.Y < -0.3f) Touching |= Touch.Above;
        _feet = feet;
    }

    private void Walk(Vector3 sideways, bool wasGrounded)
    {
        var start = _feet;
        var along = sideways;
        // Follow the slope at the same speed over ground.
        if (wasGrounded && GroundNormal.Y > 0.2f && GroundNormal.Y >= WalkableCosine)
            along.Y = -Vector3.Dot(sideways, GroundNormal) / GroundNormal.Y;
        var blocked = Slide(ref _feet, along, wasGrounded, record: true);
        if (blocked && wasGrounded) StepUp(start, sideways);
    }

    /// <summary>Tries the same way from one step higher, and takes it only if it leads further onto ground one can stand on.</summary>
    private void StepUp(Vector3 start, Vector3 sideways)
    {
        var low = _feet;
        var lifted = start;
        // The lift may slide around a ledge beside the head.
        Slide(ref lifted, Up(StepHeight), onGround: false, record: false);
        var lift = lifted.Y - start.Y;
        if (lift <= 0.02f) return;
        Slide(ref lifted, sideways, onGround: true, record: false);
        var wanted = Vector3.Normalize(sideways);
        if (Vector3.Dot(lifted - start, wanted) <= Vector3.Dot(low - start, wanted) + 0.1f * sideways.Length()) return;
        if (!Cast(lifted, -Vector3.UnitY, lift + Skin * 2f, out var ground) || !IsWalkable(ground)) return;
        if (ground.Point.Y > _groundHeight + StepHeight + 0.02f) return;
        lifted.Y -= Math.Max(0f, ground.Distance - Skin);
        _feet = lifted;
    }

    private void Descend(float fall, bool wasGrounded)
    {
        IsGrounded = false;
        var snap = Math.Max(fall, wasGrounded ? StepHeight : 0f);
        var before = _feet;
        if (!Cast(_feet, -Vector3.UnitY, snap + Skin * 2f, out var ground))
        {
            _feet.Y -= fall;
            return;
        }

        Touching |= Touch.Below;
        if (IsWalkable(ground))
        {
            _feet.Y -= Math.Min(ground.Distance - Skin, snap + Skin);
            IsGrounded = true;
            GroundNormal = ground.Normal.Y >= WalkableCosine ? ground.Normal : Vector3.UnitY;
            _groundHeight = ground.Point.Y;
            return;
        }

        if (fall <= 0f) fall = 0.02f;
        Slide(ref _feet, Up(-fall), onGround: false, record: false);
        // Wedged between two slopes counts as standing, or there would be no jumping out.
        if (before.Y - _feet.Y >= fall * 0.02f || Vector3.DistanceSquared(before, _feet) >= 1e-6f) return;
        IsGrounded = true;
        GroundNormal = Vector3.UnitY;
        _groundHeight = _feet.Y;
    }

    /// <summary>The round bottom touches edges with slanted normals, so the real surface is read just behind the edge.</summary>
    private bool IsWalkable(in RayHit ground)
    {
        if (ground.Normal.Y >= WalkableCosine) return true;
        if (ground.Normal.Y < 0.02f) return false;
        var behind = -ground.Normal.Flat().Direction() * 0.02f;
        return Physics.World.Ray(ground.Point + behind + Up(0.06f), -Vector3.UnitY, 0.12f, Filter, out var surface)
            && surface.Normal.Y >= WalkableCosine;
    }

    /// <summary>Straight on, up to the skin's distance from what is in the way; true when something is.</summary>
    private bool Advance(ref Vector3 feet, Vector3 direction, float length, out RayHit hit)
    {
        if (!Cast(feet, direction, length + Skin, out hit))
        {
            feet += direction * length;
            return false;
        }

        feet += direction * Math.Clamp(hit.Distance - Skin / Math.Max(0.2f, -Vector3.Dot(hit.Normal, direction)), 0f, length);
        return true;
    }

    /// <summary>Moves and slides along up to five planes, never back against the wanted way. True when it was held up.</summary>
    /// <param name="feet">Where it stands, before and after.</param>
    /// <param name="wanted">The whole way.</param>
    /// <param name="onGround">Steep and overhanging surfaces count as upright walls.</param>
    /// <param name="record">Remember what was touched.</param>
    private bool Slide(ref Vector3 feet, Vector3 wanted, bool onGround, bool record)
    {
        Span<Vector3> planes = stackalloc Vector3[MostPlanes];
        var count = 0;
        var blocked = false;
        var rest = wanted;
        for (var i = 0; i < MostPlanes; i++)
        {
            var length = rest.Length();
            if (length < 1e-5f) break;
            var direction = rest / length;
            var from = feet;
            if (!Advance(ref feet, direction, length, out var hit)) break;
            rest = direction * Math.Max(0f, length - Vector3.Dot(feet - from, direction));
            var normal = hit.Normal;
            if (normal == default) break;
            if (record && TouchedCount < _touched.Length) _touched[TouchedCount++] = hit;
            if (MathF.Abs(normal.Y) < 0.7f) Touching |= Touch.Sides;
            if (onGround && normal.Y < WalkableCosine)
            {
                normal = normal.Flat();
                var flatLength = normal.Length();
                if (flatLength < 0.05f) break;
                normal /= flatLength;
                blocked = true;
                // Or its downward part keeps pressing into the slanted contact: frozen beside stairs.
                rest.Y = 0f;
            }

            planes[count++] = normal;
            if (!Clip(planes[..count], ref rest) || Vector3.Dot(rest, wanted) <= 0f) return true;
        }

        return blocked;
    }

    /// <summary>Takes out of a way what leads into the planes; false when nothing is left.</summary>
    private static bool Clip(ReadOnlySpan<Vector3> planes, ref Vector3 way)
    {
        foreach (var plane in planes)
        {
            var clipped = way - plane * Math.Min(0f, Vector3.Dot(way, plane));
            var free = true;
            foreach (var other in planes) free &= Vector3.Dot(clipped, other) >= -1e-5f;
            if (!free) continue;
            way = clipped;
            return true;
        }

        if (planes.Length != 2) return false;
        var crease = Vector3.Cross(planes[0], planes[1]);
        var length = crease.Length();
        if (length < 1e-4f) return false;
        crease /= length;
        way = crease * Vector3.Dot(crease, way);
        return true;
    }

    /// <summary>
    /// Gets out of whatever moved into it, and wins back the skin that grazing slides eat up:
    /// without it the way down from a step catches on edges beside the capsule.
    /// </summary>
    private void Recover()
    {
        var grazes = 0;
        for (var i = 0; i < 6; i++)
        {
            if (!Physics.World.Deepest(new CapsuleVolume(Low(_feet), High(_feet), Radius + Skin * 0.5f), Filter, out var normal, out var depth)) return;
            var overlap = depth - Skin * 0.5f;
            if (overlap > 1e-4f) _feet += normal * (overlap + 1e-3f);
            else if (++grazes > 2) return;
            else Advance(ref _feet, normal, depth + Skin * 0.4f, out _);
        }
    }
}
