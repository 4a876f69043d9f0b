namespace Quellor.Engine;

// The parts of a move: up, sideways with steps, and down.
public sealed partial class CharacterController
{
    /// <summary>Metres that it goes at least when it steps up. The moves of short frames are less than its skin, and would never take it over an edge.</summary>
    private const float ShortestStep = 0.075f;

    /// <summary>How upright the normal of an edge is at least on which it steps up below a wall: what hardly stands out of that is no rung.</summary>
    private const float Foothold = 0.2f;

    private void Rise(float height)
    {
        if (Advance(ref _feet, Vector3.UnitY, height, out var hit) && hit.Normal.Y < -0.3f) Touching |= Touch.Above;
    }

    private void Walk(Vector3 sideways, bool wasGrounded)
    {
        var start = _feet;
        var along = sideways;
        // Follow the slope at the same speed over ground.
        if (wasGrounded && GroundNormal.Y > 0.2f && GroundNormal.Y >= WalkableCosine)
            along.Y = -Vector3.Dot(sideways, GroundNormal) / GroundNormal.Y;
        var blocked = Slide(ref _feet, along, wasGrounded);
        if (!wasGrounded) return;
        var longer = ShortestStep / sideways.Length();
        var ahead = start;
        if (longer > 1f && Slide(ref ahead, along * longer, onGround: true) && StepUp(start, ahead, sideways * longer, ontoEdge: true)) return;
        if (blocked) StepUp(start, _feet, sideways, ontoEdge: false);
    }

    /// <summary>Tries the same way from one step higher, and takes it only if it leads further onto ground one can stand on.</summary>
    /// <param name="low">How far it leads without that.</param>
    /// <param name="ontoEdge">Only if a step is there: on a slope beside a wall it would be a way to go faster.</param>
    private bool StepUp(Vector3 start, Vector3 low, Vector3 sideways, bool ontoEdge)
    {
        var lifted = start;
        // The lift may slide around a ledge beside the head.
        Slide(ref lifted, Up(StepHeight), onGround: false);
        var lift = lifted.Y - start.Y;
        if (lift <= 0.02f) return false;
        Slide(ref lifted, sideways, onGround: true);
        var wanted = Vector3.Normalize(sideways);
        if (Vector3.Dot(lifted - start, wanted) <= Vector3.Dot(low - start, wanted) + 0.1f * sideways.Length()) return false;
        if (!Cast(lifted, -Vector3.UnitY, lift + Skin * 2f, out var ground) || !IsWalkable(ground) || (ground.Normal.Y < Foothold && !HasRoomBehind(ground))) return false;
        if (ground.Point.Y > _groundHeight + StepHeight + 0.02f) return false;
        lifted.Y -= Math.Max(0f, ground.Distance - Skin);
        if (ontoEdge && !IsStep(ground, lifted - start, sideways)) return false;
        _feet = lifted;
        return true;
    }

    private void Descend(float fall, bool wasGrounded)
    {
        IsGrounded = false;
        var snap = fall > 0f || !wasGrounded ? fall : StepHeight;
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
        Slide(ref _feet, Up(-fall), onGround: false);
        // Wedged between two slopes counts as standing, or there would be no jumping out.
        if (before.Y - _feet.Y >= fall * 0.02f || Vector3.DistanceSquared(before, _feet) >= 1e-6f) return;
        IsGrounded = true;
        GroundNormal = Vector3.UnitY;
        _groundHeight = _feet.Y;
    }

    /// <summary>The round bottom touches edges with slanted normals, so the real surface is read just behind the edge.</summary>
    private bool IsWalkable(in RayHit ground) =>
        !ground.Inside && (ground.Normal.Y >= WalkableCosine || (ground.Normal.Y >= 0.02f && SurfaceBehind(ground) >= WalkableCosine));

    /// <summary>
    /// An edge that rises more than the surface behind it: along the edge of a ramp it would take a step in each frame, and run at 20 metres a second.
    /// Nor may anything stand behind a narrow ledge, or it would be pushed down again, and climb up and down as it goes along.
    /// </summary>
    private bool IsStep(in RayHit ground, Vector3 way, Vector3 wanted)
    {
        var (away, surface) = (ground.Normal.Flat(), SurfaceBehind(ground));
        if (surface <= ground.Normal.Y + 0.02f || Vector3.Dot(way, away) > 0.95f * Vector3.Dot(wanted, away)) return false;
        return way.Y > way.Flat().Length() * MathF.Sqrt(1f - surface * surface) / surface + 0.02f;
    }

    /// <summary>Nothing stands above an edge, such as the end of a flight of steps that it just touches.</summary>
    private bool HasRoomBehind(in RayHit ground) =>
        !Physics.World.First(new CapsuleProbe(ground.Point + Up(0.05f), ground.Point + Up(0.2f), 0.03f, -ground.Normal.Flat().Direction(), StartOverlap.Entering), 0.15f, Filter, out _);

    /// <summary>How upright its normal is; 0 where there is none.</summary>
    private float SurfaceBehind(in RayHit ground)
    {
        var behind = -ground.Normal.Flat().Direction() * 0.02f;
        return Physics.World.Ray(ground.Point + behind + Up(0.06f), -Vector3.UnitY, 0.12f, Filter, out var surface) ? surface.Normal.Y : 0f;
    }
}
