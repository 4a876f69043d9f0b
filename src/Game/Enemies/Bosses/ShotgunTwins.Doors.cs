/*
 * Lets a running boss kick open a crate stack, a pane of glass or a door frame. While Phase is 0,
 * Steer asks FindsDoor, which casts rays along his run and keeps what it finds in the fields; on
 * true, Steer sets Phase to Kicks. Act then calls Kick, which turns him, deals one blow at KickAt
 * and sets Phase back to 0 at KickFor. Kicked carries place, way and width to everyone, where
 * ShowKick plays it.
 */
namespace Quellor;

// Doors, crates and panes in their way.
public sealed partial class ShotgunTwins
{
    private const float KickFor = 1f, KickAt = 0.45f, KickAgainAfter = 6f, KickDamage = 400f;

    /// <summary>Metres: how far ahead he looks, where the frame of a door must be then, and how far it is to its sides and its top at most.</summary>
    private const float LooksAhead = 2.4f, FrameAt = 1.5f, FrameSide = 1.25f, FrameTop = 1.5f;

    /// <summary>
    /// Metres above his position, and metres a second. With FrameTop, a lintel counts up to 1.25 +
    /// 1.5 = 2.75 m above his position.
    /// </summary>
    private const float EyesAt = 1.25f, RunsFrom = 2f;

    private static readonly RemoteCall<ShotgunTwins, (Vector3 at, Vector3 way, Metres width)> Kicked = new(SendTo.Everyone, static (_, kick) => ShowKick(kick.at, kick.way, kick.width));

    private float _nextKick;
    /// <summary>
    /// Kick runs many times in one phase; this lets the blow fall only once.
    /// </summary>
    private bool _hasKicked;
    private Destructible? _inTheWay;
    private Vector3 _doorAt, _doorWay;

    /// <summary>0 for something that isn't a door.</summary>
    private float _doorWidth;

    /// <summary>Something stands in the way of his run that a kick would open.</summary>
    private bool FindsDoor()
    {
        var way = Enemy.Walk.Velocity.Flat();
        // The speed check also keeps a zero vector from Direction below.
        if (Clock.Time < _nextKick || way.Length() < RunsFrom) return false;
        way = way.Direction();
        var eyes = Transform.Position + Vector3.UnitY * EyesAt;
        (_inTheWay, _doorWidth) = (null, 0f);
        if (Physics.Ray(eyes, way, LooksAhead, Combatant.EnvMask, out var hit))
        {
            _inTheWay = hit.Collider.Object.GetInParents<Destructible>();
            _doorAt = hit.Point;
            // A plain wall ends the search here; the frame is only tried where the ray ahead hits
            // nothing.
            if (_inTheWay is not { isBroken: false, kind: DestructibleKind.CrateStack or DestructibleKind.Glass }) return false;
        }
        else
        {
            var (frame, side) = (eyes + way * FrameAt, Vector3.Cross(Vector3.UnitY, way));
            // Two sides whose normals are within about 37 degrees of opposite, and a top, make a
            // frame.
            if (!Physics.Ray(frame, side, FrameSide, Combatant.EnvMask, out var right) || !Physics.Ray(frame, -side, FrameSide, Combatant.EnvMask, out var left)
                || !Physics.Ray(frame, Vector3.UnitY, FrameTop, Combatant.EnvMask, out var top) || Vector3.Dot(right.Normal, left.Normal) > -0.8f) return false;
            _doorWidth = right.Distance + left.Distance;
            _doorAt = ((right.Point + left.Point) * 0.5f) with { Y = top.Point.Y };
        }

        (_doorWay, _nextKick, _hasKicked) = (way, Clock.Time + KickAgainAfter, false);
        // The wait runs from the find, not the blow, so a kick broken off early uses it up too.
        return true;
    }

    private void Kick(float delta)
    {
        Enemy.Walk.TurnTo(_doorWay, 540f * delta);
        if (PhaseTime >= KickAt && !_hasKicked)
        {
            _hasKicked = true;
            // It may have been broken in the 0.45 seconds since it was found.
            if (_inTheWay is { isBroken: false, health: { } thing })
                thing.ApplyDamage(new DamageInfo { amount = KickDamage, point = _doorAt, direction = _doorWay, attacker = Object, origin = Transform.Position, attackerTeam = Team.Enemies, kind = DamageKind.Melee });
            Kicked.Send(this, (_doorAt, _doorWay, _doorWidth));
        }

        if (PhaseTime >= KickFor) Phase = 0;
    }

    private static void ShowKick(Vector3 at, Vector3 way, float width)
    {
        AudioPlayer.Cue3D("Boss/ShotgunTwins__door", Sfx.Explosion, at, 1f, 1.6f, 75f);
        CamShake.At(at, width > 0f ? 0.3f : 0.25f, 16f);
        if (width <= 0f)
        {
            Fx.Impact(at, -way, SurfaceType.Wood, decal: false, way, 3f, silent: true);
            return;
        }

        var side = Vector3.Cross(Vector3.UnitY, way);
        // Half the width to each side, with the normal pointing inwards: a width of 2 puts them 1
        // m from the middle.
        foreach (var jamb in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            Fx.Impact(at - Vector3.UnitY + side * width * jamb, -side * MathF.Sign(jamb), SurfaceType.Wood, decal: false, way, 3f, silent: true);
        Fx.Impact(at + way * 0.2f, -Vector3.UnitY, SurfaceType.Concrete, decal: false, way, 2f, silent: true);
        KickedDoor.Launch(at, way, width);
    }
}
